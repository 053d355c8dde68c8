"""What bursts are made of: puffs, sparks, shards, bolts.

Everything takes the time of its frame from 0 (the flash) to 1 (the last remains)."""

import functools
import math

from canvas import Canvas
from noise import dice
from shapes import Shape, circle, curve, limb, polygon

# What the game tints: bright, or the tint turns to mud.
LIGHT = ['#8A8A8A', '#BEBEBE', '#DCDCDC', '#F2F2F2', '#FFFFFF']
NOTHING = Shape(lambda px, py: px * 0 + py * 0 + 1e3)


def joined(shapes):
    return functools.reduce(Shape.__or__, shapes, NOTHING)


def at(r, degrees, x=0.0, y=0.0):
    """The point at a distance and angle from (x, y)."""
    return x + r * math.cos(math.radians(degrees)), y + r * math.sin(math.radians(degrees))


def out(t):
    """Fast at first, then slower: how everything flies apart."""
    return 1 - (1 - min(max(t, 0), 1)) ** 2.4


def puffs(seed, count, near, far, size, t, grow=0.55):
    """Balls of smoke or fire that fly apart, swell and shrink away; each dies at its own time.
    near, far: their distances at the end; size: the largest radius."""
    random, result = dice('puffs', seed), []
    for k in range(count):
        angle = 360 * (k + random.uniform(-0.35, 0.35)) / count
        r, s, end = random.uniform(near, far), random.uniform(0.62, 1) * size, random.uniform(0.8, 1.1)
        life = t / end
        if life < 1:
            radius = s * min(1, grow + life * 2.2) * (1 - life ** 2.5) ** 0.8
            if radius > 1.2:
                result.append((*at(r * (0.5 + 0.5 * out(t)), angle), radius))
    return result


def cloud(puffs, shrink=0.0):
    """The puffs as one shape, each made smaller by a share of its size."""
    return joined(circle(x, y, r * (1 - shrink)) for x, y, r in puffs)


def sparks(seed, count, near, far, length, width, t, spread=(0, 360)):
    """Needles of light that fly outwards and get shorter."""
    random, result = dice('sparks', seed), []
    for k in range(count):
        angle = spread[0] + (spread[1] - spread[0]) * (k + random.uniform(0.15, 0.85)) / count
        speed, size = random.uniform(0.6, 1), random.uniform(0.6, 1)
        head = near + (far - near) * speed * out(t)
        tail = max(head - length * size * (1 - t) ** 0.7, near * 0.6)
        if head - tail > 1:
            result.append(limb(at(head, angle), at(tail, angle), width * size * (1 - 0.6 * t), 0.3))
    return joined(result)


def spikes(seed, count, inner, outer, wide, ragged=0.3, turn=0.0):
    """A star whose rays differ in length: the first flash of a blow."""
    random, points = dice('spikes', seed), []
    for k in range(count):
        angle = turn + 360 * (k + random.uniform(-0.2, 0.2)) / count
        points += [at(inner, angle - wide * 180 / count), at(outer * random.uniform(1 - ragged, 1), angle)]
    return polygon(points)


def bolt(start, end, swing, seed, width, tip=0.6, joints=5):
    """A jagged flash between two points, thick in its middle."""
    random = dice('bolt', seed)
    (ax, ay), (bx, by) = start, end
    length = max(math.hypot(bx - ax, by - ay), 1e-6)
    nx, ny = -(by - ay) / length, (bx - ax) / length
    points = []
    for k in range(joints + 1):
        t = k / joints
        off = 0 if k in (0, joints) else swing * (1 if k % 2 else -1) * random.uniform(0.55, 1)
        points.append((ax + (bx - ax) * t + nx * off, ay + (by - ay) * t + ny * off,
                       tip + (width / 2 - tip) * math.sin(math.pi * min(0.9, 0.2 + 0.7 * t))))
    return joined(limb(a[:2], b[:2], a[2], b[2]) for a, b in zip(points, points[1:]))


def wedge(start, end):
    """A slice of the plane between two angles."""
    return polygon([(0, 0), at(900, start), at(900, (start + end) / 2), at(900, end)])


def shattered(shape, cells, t, far, shrink=1.5, edge=1e9):
    """The shape broken into cells [(its outline, x, y of its middle)]; the pieces fly away from (0, 0), get smaller and
    go out one after the other; none leaves the circle `edge`."""
    pieces = []
    for k, (cell, x, y) in enumerate(cells):
        random = dice('piece', k)
        way, speed, life = max(math.hypot(x, y), 1), random.uniform(0.5, 1), random.uniform(0.6, 1.2)
        if t < life:
            go = min(far * speed * out(t), max(edge - way, 0))
            pieces.append((shape & cell).grow(-shrink * t / life - 0.7).move(x / way * go, y / way * go))
    return joined(pieces)


def whirl(start, end, angle, sweep, width, steps=7):
    """A stroke of wind that winds from one radius to another, thin at both ends."""
    points = [at(start + (end - start) * k / (steps - 1), angle + sweep * k / (steps - 1)) for k in range(steps)]
    return curve(points, [max(width * math.sin(math.pi * min(1, 0.06 + 0.94 * k / (steps - 1))) ** 0.7, 0.5) for k in range(steps)], 5)


def glowing(canvas, shape, outline=2.5, edge=2.0, shades=(LIGHT[1], LIGHT[4])):
    """A bright shape with a softer edge and the house outline."""
    return canvas.paint(shape, shades[0], outline=outline).paint(shape.grow(-edge), shades[1])


def glinting(canvas, pieces):
    """Splinters that may be smaller than a pixel: only what is seen gets an outline."""
    return canvas.paint(pieces, '#FFFFFF').rim(2)


def blast(width, stage, fire, smoke, seed, needles=16):
    """An explosion that fills a square picture; stage 0 is the white flash, 1 the largest ball of fire, 7 the last smoke.
    fire, smoke: ramps of five shades."""
    canvas, scale = Canvas(width, width), width / 288
    line, sized = max(2, 3 * scale), lambda found: [(x * scale, y * scale, r * scale) for x, y, r in found]
    if stage == 0:
        flash = spikes(seed, 11, 66 * scale, 140 * scale, 0.95, 0.35)
        for size, shade in ((1, fire[2]), (0.84, fire[3]), (0.66, '#FFFFFF')):
            canvas.paint(flash.scale(size), shade, outline=line if size == 1 else 0)
        return canvas.paint(circle(0, 0, 66 * scale), '#FFFFFF')
    t = (stage - 1) / 6.5
    rays = sparks(seed, needles, 92 * scale, 142 * scale, 60 * scale, 8 * scale, t)
    canvas.paint(rays, fire[3], outline=line).paint(rays.grow(-1.6 * scale), fire[4])
    hole = circle(0, 0, (14 + 110 * (t - 0.3)) * scale) if t > 0.4 else circle(0, 0, -9)
    canvas.paint(cloud(sized(puffs((seed, 'smoke'), 13, 92, 112, 46, 0.1 + t * 0.88, 0.9))) - hole,
                 smoke[:4] if t < 0.5 else smoke[1:], outline=line, round=24 * scale)
    flames = puffs((seed, 'fire'), 11, 62, 92, 60, 0.12 + t * 1.25, 1) + ([(0, 0, 84 * (1 - 2.2 * t))] if t < 0.4 else [])
    heat = 4 if t < 0.4 else 3 if t < 0.6 else 2
    for shrink, shade in [(0, fire[1]), (0.14, fire[2]), (0.34, fire[3]), (0.6, fire[4])][:heat]:
        canvas.paint(cloud(sized(flames), shrink), shade, outline=0 if shrink else line * 0.7, line=fire[0])
    return canvas.paint(circle(0, 0, (66 - 240 * t) * scale), '#FFFFFF')
