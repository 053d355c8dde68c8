"""The small signs over heads under an aura: seen at a third of their size, so each is one bold shape."""

from canvas import Canvas
from shapes import arc, box, circle, curve, limb, polygon

BLUE = ['#12348C', '#1B62D6', '#2F9BFF', '#7CCBFF', '#DDF4FF']
LINE = 6


def snail():
    canvas = Canvas(64, 64)
    body = curve([(-24, -19), (2, -20), (16, -17), (20, -2), (21, 5)], [7, 13, 13, 11, 12])
    horns = limb((19, 8), (13, 20), 2.6) | limb((23, 8), (26, 19), 2.6)
    canvas.paint(body | horns, BLUE[3:], outline=LINE)
    canvas.paint(circle(-5, 2, 18.5), BLUE[1:4], outline=LINE, round=14)
    return canvas.paint(arc(-5, 2, 10, 200, -90, 5, 4), BLUE[4])


def arrows():
    canvas = Canvas(64, 64)
    arrow = polygon([(-22, 25), (-8, 25), (8, 0), (-8, -25), (-22, -25), (-7, 0)], 1)
    return canvas.paint(arrow.move(-3, 0) | arrow.move(18, 0), ['#14A060', '#1FD07E', '#5CF0A4', '#C4FFDC'], outline=LINE, round=7)


def cross():
    canvas = Canvas(64, 64)
    shape = box(0, 0, 19, 50, 3) | box(0, 0, 50, 19, 3)
    return canvas.paint(shape, ['#B01238', '#F02A50', '#FF4A66', '#FF9AA0'], outline=LINE, round=7)


def fist():
    """Clenched and raised."""
    canvas = Canvas(64, 64)
    orange = ['#C85A14', '#F27D1E', '#FF9A35', '#FFC77A']
    canvas.paint(box(1, -21, 25, 14, 3) | box(0, 2, 45, 36, 9), orange, outline=LINE)
    canvas.paint(box(1, -21, 25, 14, 3), orange, round=6)
    for k in range(4):
        canvas.paint(box(-16.5 + 11 * k, 10, 11, 23, 5), orange, outline=1.6, line='#7A3413', round=5, light=0.1)
    return canvas.paint(limb((-15, -7), (7, -6), 6.4, 6), orange, outline=2, line='#7A3413', round=6, light=0.12)


def pictures():
    for name, draw in (('slow', snail), ('speed', arrows), ('heal', cross), ('empower', fist)):
        yield 'Art/VFX/Status/fx_aura_status_' + name, draw()
