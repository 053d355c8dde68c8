"""Bodies with joints. A rig says where parts hang; a pose says how they are turned and moved."""

import math

from shapes import Shape

DIRECTIONS = ['south', 'south-east', 'east', 'north-east', 'north', 'north-west', 'west', 'south-west']


class Place:
    """Where a part sits: its joint and its angle."""

    def __init__(self, x=0.0, y=0.0, degrees=0.0):
        self.x, self.y, self.degrees = x, y, degrees

    def point(self, x, y):
        """A point of the part, in the picture."""
        c, s = math.cos(math.radians(self.degrees)), math.sin(math.radians(self.degrees))
        return self.x + x * c - y * s, self.y + x * s + y * c

    def put(self, shape: Shape) -> Shape:
        """A shape drawn around the joint (0, 0), in the picture."""
        return shape.turn(self.degrees).move(self.x, self.y)


class Rig:
    """parts: name -> (name of the parent or None, x, y of the joint in the parent)."""

    def __init__(self, parts):
        self.parts = parts

    def places(self, pose):
        """pose: name -> angle, or (angle, dx, dy). Returns name -> Place; parents come first."""
        result = {}
        for name, (parent, x, y) in self.parts.items():
            change = pose.get(name, 0)
            angle, dx, dy = change if isinstance(change, tuple) else (change, 0, 0)
            base = result[parent] if parent else Place()
            px, py = base.point(x + dx, y + dy)
            result[name] = Place(px, py, base.degrees + angle)
        return result


def between(a, b, t):
    """The pose t of the way from a to b."""
    full = lambda change: change if isinstance(change, tuple) else (change, 0, 0)
    return {name: tuple(p + (q - p) * t for p, q in zip(full(a.get(name, 0)), full(b.get(name, 0))))
            for name in {**a, **b}}


def keyed(keys, t):
    """The pose at time t of a list of (time, pose)."""
    if t <= keys[0][0]:
        return keys[0][1]
    for (t0, a), (t1, b) in zip(keys, keys[1:]):
        if t <= t1:
            return between(a, b, ease((t - t0) / (t1 - t0)))
    return keys[-1][1]


def ease(t):
    """0..1 with a soft start and end."""
    return t * t * (3 - 2 * t)


def swing(frame, frames, amplitude, phase=0.0):
    """A value that swings once per loop of frames; phase in turns."""
    return amplitude * math.sin(2 * math.pi * (frame / frames + phase))
