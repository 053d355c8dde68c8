"""Potions and scrolls. They lie on the floor at half their size, so each is one bold shape with one bold sign."""

import math

from canvas import Canvas
from palette import GOLD, LEATHER, OUTLINE, PAPER, WHITE, ramp
from shapes import Shape, arc, box, circle, curve, ellipse, limb, polygon, star

FOLDER = 'Art/Items/Consumables/'
GLASS = ['#5F7FB8', '#8FB2E0', '#BFDCF6', '#E4F3FF', '#FFFFFF']
RED = ['#7A1238', '#B81E45', '#F03A5C', '#FF6F7E', '#FFB3AE']
BLUE = ['#123A8C', '#1A5FCB', '#2E92FF', '#6BBBFF', '#B9E2FF']
ORANGE = ['#8C2F14', '#CC5414', '#FF8A2B', '#FFB75A', '#FFE3A6']
ICE = ['#12587A', '#1C8CAD', '#3CC9DF', '#86EBF2', '#D2FDFF']
LINE = 3


def bottle(canvas, body, neck, level, liquid):
    """Glass of the given shape, filled up to a level; neck: x, y of its foot, width, height."""
    x, y, width, height = neck
    glass = body.melt(box(x, y + height / 2, width, height, 2), 4)
    canvas.paint(box(x, y + height + 4, width + 1, 10, 2), LEATHER, outline=LINE, round=4)
    canvas.paint(glass, GLASS, outline=LINE, light=0.05)
    inner = body.grow(-3.2)
    full = inner & Shape(lambda px, py: py - level)
    canvas.paint(full, liquid, round=14)
    canvas.paint(inner & Shape(lambda px, py: abs(py - level + 1) - 1.6), liquid[4])
    canvas.paint(box(x, y + height - 1, width + 7, 5.5, 2), GOLD, outline=2, round=3)


def shine(canvas, x, y, r):
    """Window light on round glass."""
    canvas.paint(arc(x, y, r, 118, 172, 3.6, 2.4), WHITE)
    canvas.paint(circle(x + r * math.cos(math.radians(98)), y + r * math.sin(math.radians(98)), 1.9), WHITE)


def potion(big, liquid):
    canvas = Canvas(64, 64)
    if big:
        bottle(canvas, circle(0, -7, 21.5), (0, 11, 12, 9), 4, liquid)
        shine(canvas, 0, -7, 14.5)
        canvas.paint(circle(6, -12, 2.6) | circle(-2, -18, 1.7) | circle(9, -3, 1.6), liquid[3])
    else:
        bottle(canvas, box(0, -10, 26, 32, 9).melt(circle(0, -14, 15), 3), (0, 5, 11, 8), -2, liquid)
        shine(canvas, 0, -12, 10)
        canvas.paint(circle(5, -17, 2.2), liquid[3])
    return canvas


def signed(body, level, liquid, sign, colour, y=-8):
    canvas = Canvas(64, 64)
    bottle(canvas, body, (0, 12, 12, 8), level, liquid)
    canvas.paint(sign.move(0, y), colour, outline=2, line=liquid[0])
    return canvas


def scroll(paper, ends, draw):
    """An open scroll; draw paints its sign around (0, 0)."""
    canvas = Canvas(64, 64)
    canvas.paint(box(0, 0, 39, 44, 1), paper, outline=LINE, round=7, light=0.08)
    canvas.paint(box(0, 15.5, 39, 2.5), paper[1])
    canvas.paint(box(0, -15.5, 39, 2.5), paper[1])
    for y in (22, -22):
        canvas.paint(box(0, y, 56, 7, 2.5), ends, outline=LINE, round=3)
        canvas.paint(box(0, y, 40, 11, 5), paper, outline=LINE, round=5.5)
    draw(canvas)
    return canvas


def sword(canvas):
    blade = polygon([(-3.2, -4), (-3.2, 14), (0, 19), (3.2, 14), (3.2, -4)]).turn(-40).move(-2, -1)
    canvas.paint(blade, ['#7D8FC0', '#B4C4E6', '#E9F1FF', '#FFFFFF'], outline=2)
    canvas.paint((limb((-7, -4.5), (7, -4.5), 2.2) | limb((0, -6), (0, -13), 2)).turn(-40).move(-2, -1), RED, outline=2)


def boot(canvas):
    shoe = polygon([(-5, 9), (4, 9), (4, -2), (12, -5), (13, -11), (-6, -11)], 1.2)
    canvas.paint(shoe, BLUE, outline=2)
    canvas.paint(box(3.5, -11, 19, 2.6, 1), GOLD[2])
    for k, (length, y) in enumerate(((12, 7.5), (10, 3.5), (7.5, 0))):
        canvas.paint(curve([(-3, y - 3), (-8, y - 1), (-4 - length, y + 3.5)], [4.5, 5.5, 1.5]), WHITE, outline=1.6, line=BLUE[0])


def question(canvas):
    hook = curve([(-7, 6), (-4, 11), (3, 11.5), (7.5, 7), (5, 1.5), (0.5, -1.5), (0, -5)], 5.6)
    canvas.paint(hook | circle(0, -11.5, 3.2), ['#8A4A10', '#C97612', '#F09A1E', '#FFBB33'], outline=1.6, line='#5A2A10')


def phoenix(canvas):
    """Wings up, tail down, rising from a flame."""
    fire = ['#B8321C', '#EE6A1F', '#FFA733', '#FFD766', '#FFF6C8']
    wing = curve([(1, -3), (7, 1), (12, 7), (13, 13)], [6, 8, 6, 1.5]) | curve([(3, -3), (11, 0), (16, 4)], [5, 6, 1.5])
    tail = curve([(0, -2), (-1.5, -8), (-5, -13)], [6, 4.5, 1]) | curve([(0, -2), (1.5, -8), (5, -13)], [6, 4.5, 1]) | curve([(0, -4), (0, -14)], [5, 1])
    bird = wing | wing.mirror() | tail | ellipse(0, 0, 4.2, 6.5) | circle(0, 8, 3.8) | polygon([(2, 10), (7, 7.4), (2, 6)])
    canvas.paint(bird, fire, outline=2, line='#4A1236', round=5, light=0.05)
    canvas.paint(circle(1, 8.8, 1), OUTLINE)


def experience(canvas):
    canvas.paint(star(0, -0.5, 5, 14.5, 6.8), GOLD, outline=2, line='#5A2A10', light=0.08, round=6)
    canvas.paint(circle(-2.5, 2.5, 1.8), WHITE)


def arrows():
    chevron = polygon([(-5, -9), (1, -9), (9, 0), (1, 9), (-5, 9), (3, 0)])
    return chevron.move(-6, 0).scale(0.95) | chevron.move(5.5, 0).scale(0.95)


def shield(size):
    top = polygon([(0, 13), (11, 9), (11, 0), (6, -8), (0, -13), (-6, -8), (-11, 0), (-11, 9)])
    return top.scale(size)


def pictures():
    yield FOLDER + 'smallhealthpotion', potion(False, RED)
    yield FOLDER + 'bighealthpotion', potion(True, RED)
    yield FOLDER + 'smallmanapotion', potion(False, BLUE)
    yield FOLDER + 'bigmanapotion', potion(True, BLUE)
    yield FOLDER + 'attackspeed', signed(circle(0, -8, 21).melt(box(0, -18, 34, 20, 8), 3), 5, ORANGE, arrows(), WHITE, -10)
    yield FOLDER + 'defensivepotion', signed(shield(1.8).grow(1).move(0, -5), 9, ICE, shield(0.95), WHITE, -6)
    yield FOLDER + 'attackscroll', scroll(PAPER, RED, sword)
    yield FOLDER + 'speedscroll', scroll(PAPER, BLUE, boot)
    yield FOLDER + 'infoscroll', scroll(PAPER, GOLD, question)
    yield FOLDER + 'rebornscroll', scroll(ramp('#9A6BFF'), GOLD, phoenix)
    yield FOLDER + 'XPscroll', scroll(ramp('#2FBF7C'), GOLD, experience)
