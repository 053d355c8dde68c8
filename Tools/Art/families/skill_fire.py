"""The fireball: a ball that burns, its flare, its blast, the flames on whom it hit and the ground it leaves behind."""

import math

from canvas import Canvas
from families._effects import LIGHT, at, joined, puffs, sparks, spikes
from noise import clouds, dice
from palette import FLAME
from shapes import circle, curve, limb


def ball(frame):
    """The head stands still, the tongues behind it dance."""
    canvas, random = Canvas(64, 64), dice('fireball', frame)
    tongues = []
    for y, length, width in ((0, 1, 25), (13, 0.72, 15), (-13, 0.72, 15), (22, 0.4, 10), (-22, 0.4, 10)):
        end = 8 - 38 * length * random.uniform(0.86, 1)
        lift = random.uniform(-4, 4)
        tongues.append(curve([(8, y * 0.6), ((8 + end) / 2, y + lift * 0.4), (end, y * 1.05 + lift)], [width, width * 0.72, 1]))
    whole = circle(9, 0, 20.5) | joined(tongues)
    canvas.paint(whole, FLAME[1], outline=2)
    canvas.paint(whole.grow(-2.6), FLAME[2])
    inner = circle(10, 0, 14.5) | joined(tongues[:3]).scale(0.62).move(3, 0)
    canvas.paint(inner, FLAME[3])
    return canvas.paint(circle(13, 1, 9), FLAME[4]).paint(circle(14, 2, 5), '#FFFFFF')


def burning(frame):
    """Flames that lick up around the feet of a letter: its face stays free."""
    canvas, random, tongues = Canvas(64, 64), dice('burning', frame), []
    for k, (x, tall) in enumerate(((-24, 34), (-17, 22), (-8, 15), (1, 18), (10, 13), (17, 24), (24, 31))):
        tall *= (1 if (k + frame) % 2 else 0.66) * random.uniform(0.92, 1.05)
        sway, foot = (3, -3)[(k + frame) % 2], -27 + 0.017 * x * x
        tongues.append(curve([(x * 0.9, foot), (x + sway, foot + tall * 0.5), (x - sway, foot + tall)], [8, 7.5, 0.8]))
    whole = joined(tongues)
    canvas.paint(whole, FLAME[2]).paint(whole.grow(-1.6), FLAME[3])
    return canvas.paint(whole.grow(-3), FLAME[4])


def flare(frame):
    canvas = Canvas(96, 96)
    tongue = lambda a, r, w: curve([at(10, a), at(r * 0.6, a + 10), at(r, a - 8)], [w, w * 0.7, 1])
    if frame == 0:
        shape = spikes('flare', 8, 15, 34, 0.9, 0.2)
    elif frame == 1:
        shape = joined(tongue(45 * k, 46 if k % 2 else 40, 24) for k in range(8)) | circle(0, 0, 22)
    elif frame == 2:
        shape = joined(tongue(45 * k + 16, 46 if k % 2 else 43, 15) for k in range(8)) - circle(0, 0, 22)
    else:
        shape = joined(limb(at(38, 45 * k + 30), at(44, 45 * k + 26), 3.4 if k % 2 else 2.4, 0.8) for k in range(8))
    canvas.paint(shape, LIGHT[1], outline=2.5)
    canvas.paint(shape.grow(-2), LIGHT[3])
    if frame < 2:
        canvas.paint(shape.scale(0.66), LIGHT[4])
    return canvas


def scorched(frame):
    """Cracks that glow in burnt ground and go out."""
    canvas, edge = Canvas(256, 256), clouds('scorch', 26)
    ground = circle(0, 0, 113).wobble(12, edge)
    strength = (0.9, 0.85, 0.65, 0.4)[frame]
    canvas.paint(ground, '#3C3C3C', alpha=strength)
    canvas.paint(ground.grow(-13).wobble(5, clouds('inner', 17)), '#282828', alpha=strength)
    random, cracks = dice('cracks'), []
    for k in range(9):
        angle, r, path = 40 * k + random.uniform(-10, 10), 14, []
        while r < random.uniform(88, 112):
            path.append(at(r, angle))
            r, angle = r + random.uniform(15, 24), angle + random.uniform(-17, 17)
        cracks += [limb(a, b, 4.2 - 0.6 * i, 3.6 - 0.6 * i) for i, (a, b) in enumerate(zip(path, path[1:])) if i < 6]
        if len(path) > 3:
            cracks.append(limb(path[2], at(22, angle + 50, *path[2]), 2.6, 0.6))
    glow = joined(cracks)
    canvas.paint(glow.grow((3, 2, 0.6, -0.4)[frame]), ('#9A9A9A', '#8A8A8A', '#777777', '#666666')[frame], alpha=strength)
    if frame < 3:
        canvas.paint(glow.grow((0.4, -0.4, -1.4)[frame]), ('#FFFFFF', '#F0F0F0', '#C8C8C8')[frame], alpha=strength)
    return canvas


def flames(found, shrink=0.0):
    """Balls of fire, each with a tip that curls away from the middle."""
    shapes = []
    for x, y, r in found:
        r, way = r * (1 - shrink), math.degrees(math.atan2(y, x))
        tip = at(r * 1.85, way + 26, x, y)
        shapes.append(curve([(x, y), at(r * 1.1, way + 4, x, y), tip], [2 * r, 1.25 * r, 0.8], 5))
    return joined(shapes)


def blast(frame):
    """A flash, a ball of flames that empties from the middle, single flames that go out between embers."""
    canvas, t = Canvas(256, 256), (frame - 1) / 6.6
    if frame == 0:
        flash = spikes('fireball', 12, 62, 124, 0.95, 0.3)
        for size, shade in ((1, LIGHT[2]), (0.8, LIGHT[3]), (0.6, LIGHT[4])):
            canvas.paint(flash.scale(size), shade, outline=0 if size < 1 else 3)
        return canvas
    embers = sparks('embers', 17, 70, 124, 26, 8, t)
    canvas.paint(embers, LIGHT[4], outline=2.5)
    found = puffs('fireball', 12, 68, 82, 35, 0.1 + 0.9 * t, 1)
    # The heart burns first, and empties before the flames part.
    heart = 74 if t < 0.45 else -99
    hole = circle(0, 0, 210 * (t - 0.2)).wobble(9, clouds('hole', 24)) if 0.2 < t < 0.45 else circle(0, 0, -99)
    for k, (shrink, shade) in enumerate(((0, '#A8A8A8'), (0.17, '#D8D8D8'), (0.48, '#FFFFFF'))):
        canvas.paint((flames(found, shrink) | circle(0, 0, heart - 7 * k)) - hole.grow(5 * k), shade, outline=0 if k else 3)
    return canvas


def pictures():
    folder = 'Art/VFX/Skills/fx_skill_fireball_'
    for frame in range(4):
        yield f'{folder}projectile_{frame + 1:02}', ball(frame)
        yield f'{folder}burn_{frame + 1:02}', burning(frame)
        yield f'{folder}cast_{frame + 1:02}', flare(frame)
        yield f'{folder}dot_{frame + 1:02}', scorched(frame)
    for frame in range(8):
        yield f'{folder}hit_{frame + 1:02}', blast(frame)
