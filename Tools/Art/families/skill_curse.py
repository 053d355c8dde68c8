"""The broken shield that turns over a cursed enemy."""

import math

from canvas import Canvas
from families._effects import LIGHT, joined
from shapes import limb, polygon


def shield(frame):
    """It swings to both sides, so that the crack is always seen; its edge shows how far it has turned."""
    canvas, angle = Canvas(96, 96), math.radians(62 * math.sin(2 * math.pi * frame / 8))
    wide, edge, rise = math.cos(angle), 11 * math.sin(angle), 2 * math.cos(2 * math.pi * frame / 4)
    half = [(0, 41), (15, 35), (38, 32), (36, 2), (24, -23), (0, -42)]
    whole = polygon(half + [(-x, y) for x, y in half[-2:0:-1]])
    front = whole.scale(wide, 1).move(-edge / 2, rise)
    canvas.paint(joined(whole.scale(wide, 1).move(edge * k / 4 - edge / 2, rise) for k in range(1, 5)) | front, LIGHT[1], outline=3)
    canvas.paint(front, LIGHT[3] if angle < 0.4 else LIGHT[2])
    canvas.paint(whole.scale(0.76 * wide, 0.76).move(-edge / 2, rise), LIGHT[4] if angle < 0.4 else LIGHT[3], outline=1.6, line=LIGHT[0])
    crack = polygon([(6, 48), (-8, 17), (6, 9), (-11, -12), (2, -17), (-6, -48), (8, -12), (-2, -8), (14, 12), (1, 18), (14, 48)])
    canvas.paint(crack.scale(wide, 1).move(-edge / 2, rise), '#141414')
    chips = joined(limb(a, b, 1.8, 0.6) for a, b in (((12, 6), (27, 12)), ((-10, -8), (-22, -4)), ((-6, 17), (-20, 24))))
    return canvas.paint(chips.scale(wide, 1).move(-edge / 2, rise), '#141414')


def pictures():
    for frame in range(8):
        yield f'Art/VFX/Skills/fx_skill_curse_armor_break_status_{frame + 1:02}', shield(frame)
