"""Objects that appear in several pictures."""

from palette import GOLD
from shapes import box, curve, ellipse, limb, polygon, ring


def lantern(canvas, x, y, size=1.0):
    """A brass lantern with a burning flame, about 360 x 180 pixels at size 1, around the middle of its glass."""
    at = lambda dx, dy: (x + dx * size, y + dy * size)
    line = 9 * size
    flame = lambda points, widths: curve([at(*p) for p in points], [w * size for w in widths])

    canvas.paint(ring(*at(0, 186), 30 * size, 11 * size), GOLD, outline=line)
    roof = [at(-30, 160), at(30, 160), at(84, 104), at(-84, 104)]
    canvas.paint(polygon(roof, 6 * size), GOLD, outline=line, round=16 * size)
    glass = [at(-62, 104), at(62, 104), at(74, -96), at(-74, -96)]
    canvas.paint(polygon(glass, 4 * size), '#5B1F1A', outline=line)
    canvas.paint(ellipse(*at(0, -16), 58 * size, 84 * size), '#9E3A1B')
    canvas.paint(ellipse(*at(0, -24), 46 * size, 66 * size), '#E2661F')
    canvas.paint(flame([(0, -74), (-4, -34), (8, 16), (-3, 62)], [44, 74, 38, 3]), '#FFA733')
    canvas.paint(flame([(1, -72), (-1, -40), (4, -4), (2, 26)], [30, 48, 22, 2]), '#FFDE6E')
    canvas.paint(flame([(1, -68), (1, -46), (3, -22)], [16, 26, 3]), '#FFFBE0')
    for side in (-1, 1):
        canvas.paint(limb(at(side * 60, 104), at(side * 72, -96), 7 * size), GOLD, outline=4 * size)
    canvas.paint(limb(at(-44, 62), at(-50, -20), 4 * size), '#FFE9A3')
    canvas.paint(box(*at(0, -112), 176 * size, 34 * size, 8 * size), GOLD, outline=line, round=12 * size)
    canvas.paint(box(*at(0, -142), 132 * size, 26 * size, 8 * size), GOLD, outline=line, round=10 * size, light=-0.15)
