"""What bursts are made of: puffs, sparks, shards, bolts.

Everything takes the time of its frame from 0 (the flash) to 1 (the last remains)."""

import functools
import math

from noise import dice
from shapes import Shape, circle, limb, polygon


def joined(shapes):
    return functools.reduce(Shape.__or__, shapes)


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
    kept = [circle(x, y, r * (1 - shrink)) for x, y, r in puffs]
    return joined(kept) if kept else Shape(lambda px, py: px * 0 + 1e3)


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
    return joined(result) if result else Shape(lambda px, py: px * 0 + 1e3)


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
