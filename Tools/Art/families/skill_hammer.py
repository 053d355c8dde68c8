"""The stun hammer in flight, its blow, and the stars over a stunned head."""

import math

from canvas import Canvas
from families._effects import LIGHT, at, glowing, joined, spikes
from shapes import arc, box, circle, curve, ellipse, limb, polygon, star


def stars(frame):
    """Four stars circle; a loop of four pictures moves each to the next one's place."""
    canvas, places = Canvas(128, 64), []
    canvas.paint(ellipse(0, 0, 45, 14).shell(2.6), LIGHT[2], outline=1.6, line='#3A3A3A')
    for k in range(4):
        a = math.radians(90 * k + 22.5 * frame + 10)
        places.append((math.sin(a), 45 * math.cos(a), 14 * math.sin(a)))
    for back, x, y in sorted(places, reverse=True):
        size = 14.5 - 3.5 * back
        shape = star(x, y, 5, size, size * 0.5, 90 + 12 * back)
        canvas.paint(shape, LIGHT[1] if back > 0.3 else LIGHT[2], outline=3)
        canvas.paint(star(x - 0.5, y + 0.5, 5, size * 0.72, size * 0.36, 90 + 12 * back), LIGHT[3] if back > 0.3 else LIGHT[4])
    return canvas


def hammer(frame):
    """A quarter turn with each picture."""
    canvas, turn = Canvas(64, 64), 45 - 90 * frame
    trail = arc(0, 0, 27, turn + 88, turn + 150, 5, 0.5) | arc(0, 0, 27, turn + 268, turn + 320, 4, 0.5)
    canvas.paint(trail, LIGHT[3], outline=1.5)
    canvas.paint(limb((0, -25), (0, 4), 3.6).turn(turn), LIGHT[:4], outline=2.5)
    head = box(0, 11, 37, 20, 4).turn(turn)
    canvas.paint(head, LIGHT[1:], outline=2.5, round=6, light=0.05)
    return canvas.paint((box(-13, 11, 3, 20) | box(13, 11, 3, 20)).turn(turn) & head, LIGHT[0])


def flash(frame):
    """Leaves the hand to the right: a star with one long ray, then the air it has struck."""
    canvas = Canvas(96, 96)
    if frame < 2:
        size = (0.66, 1)[frame]
        shape = (spikes('throw', 9, 17, 38, 0.9, 0.25).move(-9, 0) | polygon([(-10, 13), (47, 0), (-10, -13)])).scale(size)
        return canvas.paint(shape, LIGHT[1], outline=3).paint(shape.grow(-4), LIGHT[3]).paint(shape.grow(-8), LIGHT[4])
    waves = [crescent(r, w) for r, w in (((26, 13), (43, 9)) if frame == 2 else ((45, 5),))]
    return glowing(canvas, joined(waves), 2.5, 1.6)


def crescent(r, width):
    """A crescent that flies to the right."""
    return curve([at(r, a, -12) for a in (62, 32, 0, -32, -62)], [0.6, width * 0.7, width, width * 0.7, 0.6])


def shock(frame):
    """A star that bursts into smaller ones."""
    canvas = Canvas(96, 96)
    if frame < 2:
        shape = star(0, 0, 8, (30, 46)[frame], (15, 23)[frame], 12)
        canvas.paint(shape, LIGHT[1], outline=3).paint(shape.scale(0.78), LIGHT[3]).paint(shape.scale(0.5), '#FFFFFF')
    else:
        glowing(canvas, circle(0, 0, (0, 0, 33, 42)[frame]).shell((0, 0, 8, 3)[frame]), 2.5, 1.4)
    if frame:
        for k in range(5):
            x, y = at((0, 36, 37, 41)[frame], 72 * k + 30 + 6 * frame)
            size = (0, 9, 10.5, 6)[frame]
            canvas.paint(star(x, y, 5, size, size * 0.48, 90 + 30 * frame), '#FFFFFF', outline=2.5)
    return canvas


def pictures():
    for phase, draw in (('status', stars), ('travel', hammer), ('cast', flash), ('hit', shock)):
        for frame in range(4):
            yield f'Art/VFX/Skills/fx_skill_stun_hammer_{phase}_{frame + 1:02}', draw(frame)
