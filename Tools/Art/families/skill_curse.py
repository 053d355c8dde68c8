"""The broken shield that turns over a cursed enemy."""

import math

from canvas import Canvas
from families._effects import LIGHT, joined
from shapes import polygon

SMALL = 0.44  # of the picture: one hangs over every head, and the letters must be seen
UP = 17       # over the bar of life


def shield(frame):
    """It swings to both sides, so that the crack is always seen; its edge shows how far it has turned."""
    canvas, angle = Canvas(96, 96), math.radians(62 * math.sin(2 * math.pi * frame / 8))
    wide, edge, rise = math.cos(angle), 7 * math.sin(angle), 2 * math.cos(2 * math.pi * frame / 4)
    half = [(0, 41), (15, 35), (38, 32), (36, 2), (24, -23), (0, -42)]
    whole = polygon(half + [(-x, y) for x, y in half[-2:0:-1]]).scale(SMALL * wide, SMALL)
    front = whole.move(-edge / 2, rise + UP)
    canvas.paint(joined(whole.move(edge * k / 4 - edge / 2, rise + UP) for k in range(1, 5)) | front, LIGHT[1], outline=2.5)
    canvas.paint(front, LIGHT[4] if angle < 0.4 else LIGHT[3])
    crack = polygon([(0, 50), (-16, 10), (6, 8), (-14, -20), (-4, -50), (2, -18), (24, 16), (4, 20), (18, 50)])
    return canvas.paint(crack.scale(SMALL * wide, SMALL).move(-edge / 2, rise + UP) & front, '#141414')


def pictures():
    for frame in range(8):
        yield f'Art/VFX/Skills/fx_skill_curse_armor_break_status_{frame + 1:02}', shield(frame)
