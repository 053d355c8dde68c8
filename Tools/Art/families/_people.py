"""The parts that all human figures share: bent limbs, face and hair."""

import math

import numpy as np

from palette import SKIN
from solids import ball, bone, chain

HEADINGS = {'south': 0, 'south-east': 45, 'east': 90, 'north-east': 135,
            'north': 180, 'north-west': 225, 'west': 270, 'south-west': 315}


def bent(start, end, length, towards):
    """The elbow or knee of a limb of that length: a point beside the middle, on the side given by `towards`."""
    start, end, towards = (np.array(p, float) for p in (start, end, towards))
    way = end - start
    reach = np.linalg.norm(way)
    side = towards - way * (towards @ way) / max(reach ** 2, 1e-6)
    side /= max(np.linalg.norm(side), 1e-6)
    return (start + end) / 2 + side * math.sqrt(max((length / 2) ** 2 - (reach / 2) ** 2, 0))


def limb(start, end, length, towards, radii):
    """A bent arm or leg as one solid; radii at start, joint and end."""
    middle = bent(start, end, length, towards)
    return bone(start, middle, radii[0], radii[1]).melt(bone(middle, end, radii[1], radii[2]), 1.5)


def around(x, z):
    """Degrees around the head: 0 in the middle of the face, positive to its left."""
    return np.degrees(np.arctan2(x, z))


def oval(degrees, height, wide, high):
    """A place on the face, on both sides: for the spots of the head."""
    return lambda x, y, z: ((np.abs(around(x, z)) - degrees) / wide) ** 2 + ((y - height) / high) ** 2 < 1


def mark(degrees, height, wide, high):
    """A place on the face on one side only."""
    return lambda x, y, z: ((around(x, z) - degrees) / wide) ** 2 + ((y - height) / high) ** 2 < 1


def posed(keys, time, rest):
    """The pose at a time between keys [(time, pose)]; what a pose doesn't name is as in `rest`."""
    before = max((k for k in keys if k[0] <= time), key=lambda k: k[0])
    after = min((k for k in keys if k[0] >= time), key=lambda k: k[0])
    t = (time - before[0]) / max(after[0] - before[0], 1e-9)

    def mixed(a, b):
        if isinstance(a, str):
            return a
        if isinstance(a, tuple):
            return tuple(p + (q - p) * t for p, q in zip(a, b))
        return a + (b - a) * t
    return {name: mixed(before[1].get(name, value), after[1].get(name, value)) for name, value in rest.items()}


BLUSH = ['#F08C74', '#F79A82', '#FFA98E', '#FFB79C']
DARK, RED = '#2A1426', '#8C3A3A'


def stroke(middle, height, wide, rise):
    """A thin line on the face whose ends are bent up by `rise` pixels."""
    return lambda x, y, z: (np.abs(around(x, z) - middle) < wide) & (
        np.abs(y - height - ((around(x, z) - middle) / wide) ** 2 * rise) < 0.75)


EYES = {
    'open': [(oval(25, -3, 11, 6), DARK), (oval(25, -5.6, 8, 2.6), '#A3562B'),
             (mark(20, -0.4, 5, 2.2), '#FFFFFF'), (mark(-30, -0.4, 5, 2.2), '#FFFFFF')],
    'shut': [(stroke(25, -5.5, 11, 2.5), DARK), (stroke(-25, -5.5, 11, 2.5), DARK)],
    'tight': [(lambda x, y, z: (np.abs(np.abs(around(x, z)) - 25) < 10) &
                               (np.abs(np.abs(y + 3.5) - (np.abs(around(x, z)) - 14) * 0.2) < 0.9), DARK)],
}
MOUTHS = {
    'smile': [(stroke(0, -10.8, 12, 2.2), RED)],
    'shout': [(lambda x, y, z: mark(0, -8.4, 14, 6.2)(x, y, z) & (y < -8.4), RED), (mark(0, -12.6, 8, 1.7), '#F08A78')],
    'small': [(mark(0, -10.8, 5, 1.4), RED)],
}


def face(stage, head, eyes='open', mouth='smile', skin=SKIN):
    """The bare head around its joint: 38 pixels wide, hair comes on top."""
    skull = ball(0, 0, 0, 19, 17.5, 18).melt(ball(0, -6, 2, 16.5, 11, 15), 4)
    stage.add(head, skull, skin, [(oval(43, -8, 9, 2.6), BLUSH)] + MOUTHS[mouth] + EYES[eyes], light=0.12)
    for side in (1, -1):
        stage.add(head, ball(side * 18.4, -4, 0, 3, 4, 3), skin, light=0.1)


def shy(heading):
    """Degrees by which a head looks back towards the viewer: both eyes are seen from more sides."""
    away = (heading + 180) % 360 - 180
    return -0.36 * away if abs(away) < 60 else -math.copysign(24, away) if abs(away) < 100 else 0


def on_head(around, up, sink=0):
    """A point on the hair's surface, in degrees; sink: pixels below it."""
    a, u = math.radians(around), math.radians(up)
    k = 1 - sink / 20
    return 21 * k * math.sin(a) * math.cos(u), 1.5 + 19.5 * k * math.sin(u), -1.5 + 20.5 * k * math.cos(a) * math.cos(u)


def lock(start, end, width, lift=1.2, tip=0.8):
    """A strand of hair from one place on the head to another, given as (degrees around, degrees up)."""
    points, radii = [], []
    for k in range(6):
        t = k / 5
        r = width * (0.75 + 0.6 * t) * (1 - t ** 3) + tip * t ** 3
        points.append(on_head(start[0] + (end[0] - start[0]) * t, start[1] + (end[1] - start[1]) * t, r - lift * (0.4 + t)))
        radii.append(r)
    return chain(points, radii)
