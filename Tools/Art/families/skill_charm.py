"""The charm: lips that blow a kiss, and the ring of hearts where it lands."""

from canvas import Canvas
from families._effects import LIGHT, at, glowing, joined
from shapes import curve, heart, limb, polygon, ring


def lips(frame):
    """Pursed, kissing, open, gone into little hearts."""
    canvas, wide, high = Canvas(96, 96), (0.62, 1, 1.12, 0)[frame], (0.8, 1, 1.1, 0)[frame]
    if frame < 3:
        upper = polygon([(-41, 1), (-15, 21), (0, 13), (15, 21), (41, 1), (14, 2), (0, -1), (-14, 2)], 1).scale(wide, high)
        lower = polygon([(-41, -1), (-16, -21), (0, -25), (16, -21), (41, -1), (14, -3), (0, -5), (-14, -3)], 1).scale(wide, high)
        canvas.paint(upper | lower | limb((-34 * wide, 0), (34 * wide, 0), 2), LIGHT[0], outline=3)
        canvas.paint(upper.grow(-1), LIGHT[2:], round=9).paint(lower.grow(-1), LIGHT[2:], round=9, light=0.06)
        canvas.paint(curve([(-16 * wide, -13 * high), (-3 * wide, -17 * high), (9 * wide, -15 * high)], [1, 4, 1]), '#FFFFFF')
    if frame > 1:
        for k in range(5):
            x, y = at((0, 0, 37, 40)[frame], 72 * k + 18)
            canvas.paint(heart(x, y, (0, 0, 13, 17)[frame]), '#FFFFFF', outline=2.5)
    return canvas


def hearts(frame):
    """Hearts leap out of the middle into a ring, swell and float off."""
    canvas = Canvas(256, 256)
    if frame == 0:
        big = heart(0, 4, 150)
        return canvas.paint(big, LIGHT[1], outline=3).paint(big.grow(-6), LIGHT[3]).paint(heart(0, 4, 92), '#FFFFFF')
    radius, size = (0, 74, 96, 108)[frame], (0, 56, 48, 26)[frame]
    glowing(canvas, ring(0, 0, radius, (0, 12, 7, 2.5)[frame]), 2.5, 2)
    for k in range(8):
        x, y = at(radius, 45 * k + 90 + 8 * frame)
        s = size * (1 if k % 2 else 0.72)
        canvas.paint(heart(x, y, s), LIGHT[1:], outline=3, round=s * 0.2, light=0.05)
    small = joined(heart(*at((0, 36, 56, 72)[frame], 60 * k + 20), (0, 22, 19, 11)[frame]) for k in range(6))
    return canvas.paint(small, '#FFFFFF', outline=2.5)


def pictures():
    for frame in range(4):
        yield f'Art/VFX/Skills/fx_skill_charm_kiss_cast_{frame + 1:02}', lips(frame)
        yield f'Art/VFX/Skills/fx_skill_charm_kiss_hit_{frame + 1:02}', hearts(frame)
