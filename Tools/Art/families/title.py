"""The game's name as glowing metal, with a quill."""

import numpy as np

from canvas import Canvas
from families._props import lantern
from noise import turbulence
from palette import FIRE, FLAME, OUTLINE, rgb
from shapes import Shape, circle, curve, ellipse, glyph, limb

FONT = ('/usr/share/fonts/opentype/noto/NotoSansCJK-Black.ttc', 2)  # the face for simplified Chinese

# Metal from top to bottom of a sign: each row is a ramp from shadow to light.
GLOWING = [['#C9852B', '#F3BE4B', '#FFE58A', '#FFF6CC', '#FFFFFF'],
           ['#B9661C', '#EC9C2C', '#FFCB4F', '#FFE48C', '#FFFBE0'],
           ['#A34A17', '#DD7A1F', '#FFA733', '#FFC95E', '#FFF0B0'],
           ['#8A2F17', '#C9541B', '#F57F27', '#FFA845', '#FFE08A'],
           ['#6E1D1B', '#AB3519', '#E25A1E', '#FF8530', '#FFC766']]
PALE = [['#8FA6D6', '#C4D4F4', '#F2F6FF', '#FFFFFF', '#FFFFFF'],
        ['#7088C4', '#A9BDEB', '#DDE7FF', '#F6F9FF', '#FFFFFF'],
        ['#5468A8', '#8A9FDA', '#C0CFF8', '#E4ECFF', '#FFFFFF']]


def forged(canvas, sign, rows, top, bottom, round):
    """Fills a sign with metal that cools towards its top."""
    distance = sign.distance(canvas.x, canvas.y)
    table = np.array([[rgb(c) for c in row] for row in rows])
    wave = turbulence('metal', 60, 2)(canvas.x, canvas.y) - 0.5
    row = np.clip(((top - canvas.y) / (top - bottom) + 0.22 * wave) * len(rows), 0, len(rows) - 1).astype(int)
    step = np.clip(canvas.shading(distance, round) * 5.2 - 0.3, 0, 4).astype(int)
    canvas.put(distance < 0, table[row, step])


def quill(canvas, tip, end):
    """A feather from its point to its end, still glowing where it wrote."""
    (ax, ay), (bx, by) = tip, end
    at = lambda t, side=0: (ax + (bx - ax) * t - (by - ay) * side, ay + (by - ay) * t + (bx - ax) * side + 40 * t * (1 - t))
    vane = curve([at(0.22), at(0.45, 0.02), at(0.75, 0.02), at(1)], [6, 66, 78, 4], 12)
    cuts = [limb(at(t, 0.3 * s), at(t - 0.1, 0.02 * s), 5, 0) for t, s in ((0.5, 1), (0.78, 1), (0.62, -1), (0.9, -1))]
    for cut in cuts:
        vane = vane - cut
    canvas.paint(vane, ['#3F5AA8', '#6E8BDB', '#A9C0FA', '#E0EAFF', '#FFFFFF'], outline=9, round=30)
    canvas.paint(curve([at(0), at(0.25), at(0.6), at(0.96)], [7, 9, 7, 2]), '#FFF6D8', outline=2.5, line='#3F5AA8')
    canvas.paint(curve([at(0), at(0.1), at(0.2)], [3, 10, 9]), FLAME, outline=8)


def spark(canvas, x, y, size):
    """A burning drop."""
    drop = curve([(x, y - size * 0.3), (x - size * 0.06, y + size * 0.3), (x + size * 0.1, y + size)], [size * 1.25, size * 0.75, 2])
    canvas.paint(drop, '#E2501A', outline=9)
    canvas.paint(drop.grow(-size * 0.16), '#FFA733')
    canvas.paint(circle(x, y - size * 0.3, size * 0.32), '#FFF0A8')


def pictures():
    canvas = Canvas(1600, 480, pixel=2)
    first = [glyph(c, FONT, 292, -408 + 300 * i, 82, weight=2, detail=1) for i, c in enumerate('字阵奇旅')]
    second = [glyph(c, FONT, 156, -268 + 190 * i, -151, weight=1.5, detail=1) for i, c in enumerate('烬灯秘匣')]

    # The plate behind everything: dark, with a burning edge.
    plate = Shape(lambda x, y: np.minimum.reduce([s.distance(x, y) for s in first]))
    small = Shape(lambda x, y: np.minimum.reduce([s.distance(x, y) for s in second]))
    canvas.paint(plate.grow(17) | small.grow(13), OUTLINE)
    canvas.paint(plate.grow(13) | small.grow(10), '#A8481A')
    canvas.paint(plate.grow(9) | small.grow(7), OUTLINE)

    for sign in first:
        forged(canvas, sign, GLOWING, 222, -58, 13)
    for sign in second:
        forged(canvas, sign, PALE, -78, -226, 8)

    lantern(canvas, -690, -40)
    spark(canvas, 716, 128, 40)
    spark(canvas, 716, 6, 40)
    quill(canvas, (452, -216), (776, -74))
    canvas.fade(ellipse(-690, -56, 62, 96), FIRE, 46, 0.42, steps=3)
    yield 'Art/UI/title_brisk_lore_ember_quill', canvas
