"""The hero: a student with a lantern, a scarf and a satchel full of books."""

import math

import numpy as np

from families._people import HEADINGS, face, limb, lock, posed, shy
from palette import CLOTH, GOLD, LEATHER, PAPER, SKIN, STEEL_RAMP
from shapes import circle, polygon
from solids import Joint, Solid, Stage, ball, bone, brick, chain, cone, hoop

COAT = ['#5A1630', '#8E2233', '#C93A34', '#EA5F3F', '#FF9A66']
SCARF = ['#A8763F', '#D9AC68', '#F6DC9E', '#FFF1CB', '#FFFFFF']
STRIPE = ['#7A3B12', '#B8660F', '#F0A01E', '#FFCB4A', '#FFE08A']
TROUSERS = ['#1C2547', '#2C3B6E', '#42568D', '#6580BE', '#8FA8DE']
HAIRS = ['#3A1B1E', '#6B3220', '#A45327', '#D8843B', '#F8B864']

# How the hero stands: places in pixels from where each part rests, angles in degrees. A pose may also name 'sword'
# (degrees around the hero and up) and 'stands', where the lantern is when the hand has left it.
STAND = {
    'hips': (0, 0, 0), 'bow': 0, 'twist': 0, 'lean': 0,
    'nod': 0, 'look': 0, 'tip': 0,
    'left_foot': (6, 0, 1.5), 'right_foot': (-6, 0, -1), 'left_heel': 0, 'right_heel': 0,
    'left_hand': (17, 8, 10), 'right_hand': (-16, 0, 2),
    'lantern': 0, 'bag': 0, 'scarf': 0, 'flow': 14, 'tuft': 0,
    'eyes': 'open', 'mouth': 'smile',
}


def hero(heading, pose):
    """A stage with the hero on it, not yet drawn. It also knows `palm`, where the free hand points, and `lantern_at`."""
    stage = Stage(heading)
    p = {**STAND, **pose}
    root = stage.root
    hips = root.child(p['hips'][0], 20 + p['hips'][1], p['hips'][2], p['bow'], p['twist'], p['lean'])
    head = stage.steady(hips.child(0, 23, 0).child(0, 17, 0, p['nod'] - 10, p['look'] + shy(heading), p['tip']))

    # Legs
    for side, name in ((1, 'left'), (-1, 'right')):
        fx, fy, fz = p[name + '_foot']
        foot = root.child(fx, fy + 4, fz, p[name + '_heel'], side * 10)
        leg = limb(hips.point(side * 5.5, 0, 0), foot.point(0, 2, -1), 17, root.axes @ [0, 0, 1], (5.5, 5, 4.5))
        stage.add(Joint(), leg, TROUSERS)
        stage.add(foot, ball(0, 0, 2.5, 5.4, 4.6, 7).melt(bone((0, 0, -1), (0, 4, -1), 5, 5.2), 2).cut_below(-4), LEATHER,
                  [(lambda x, y, z: y > 5.5, LEATHER[2:])])

    # Coat
    body = cone(0, -3, 20, 0, 13, 7.5, 0.82).grow(1)
    stage.add(hips, body, COAT, [(lambda x, y, z: y < -1.2, COAT[:3]),
                                 (lambda x, y, z: (abs(x) < 0.7) & (z > 0), COAT[0]),
                                 (lambda x, y, z: (abs(x + 3) < 1.1) & (abs((y + 1) % 7 - 3.5) < 1.1) & (z > 0) & (y < 13) & (y > -2), GOLD[3])])

    # Arms
    for side, name in ((1, 'left'), (-1, 'right')):
        hand = np.array(hips.point(p[name + '_hand'][0], 8 + p[name + '_hand'][1], p[name + '_hand'][2]))
        shoulder = hips.point(side * 8, 17, 0)
        if side == -1 and 'sword' in p:
            a = math.radians(p['sword'][0])
            hand = root.point(17 * math.sin(a) - 3, 27, 15 * math.cos(a) + 3)
        arm = limb(shoulder, hand, 18, hips.axes @ [side * 0.8, -0.5, -1], (4.4, 4.6, 4.8))
        stage.add(Joint(), arm, COAT)
        way = hand - shoulder
        fist = hand + way / np.linalg.norm(way) * 3.6
        stage.add(Joint(fist), ball(0, 0, 0, 4.2), SKIN, light=0.06)
        if side == -1 and 'sword' in p:
            sword(stage, fist, *p['sword'])
        elif side == -1:
            stage.palm = root.local(fist + way / np.linalg.norm(way) * 8)
        else:
            lantern(stage, heading, root.point(*p['stands']) if 'stands' in p else fist, p)

    scarf(stage, hips, p)
    satchel(stage, hips, p)
    face(stage, head, p['eyes'], p['mouth'])
    hair(stage, head, p)
    return stage


LOCKS = [((-40, 58), (-66, -6), 5.4, 1.6), ((-24, 64), (-42, 9), 5.4, 1.4), ((-6, 66), (-18, 14), 5.2, 1.4),
         ((46, 56), (70, -6), 5.6, 1.6), ((26, 62), (44, 8), 5.6, 1.6), ((8, 64), (12, 13), 5.2, 1.4),
         ((90, 40), (96, -20), 6, 2), ((-88, 40), (-96, -20), 6, 2), ((122, 40), (124, -34), 6.4, 2.4),
         ((-120, 40), (-124, -34), 6.4, 2.4), ((155, 36), (152, -42), 6.4, 2.4), ((-155, 36), (-152, -42), 6.4, 2.4), ((180, 30), (181, -38), 6, 3)]


def hair(stage, head, p):
    """A cap that leaves the face free, strands over it, a tuft on top."""
    cap = ball(0, 1.5, -1.5, 20.4, 19, 19.8) - ball(0, -14, 20, 24, 25, 20)
    for start, end, width, lift in LOCKS:
        cap = cap.melt(lock(start, end, width, lift), 0.8)
    t = p['tuft']
    cap = cap.melt(chain([(0, 17, 0), (1, 21.5, 1), (4 - t * 0.5, 25.5, 1 - t), (9 - t * 0.3, 25.5, -2 * t)], [4.2, 3.6, 2.8, 0.8]), 1.5)
    stage.add(head, cap, HAIRS, light=-0.03)


def scarf(stage, hips, p):
    """Two tails behind the neck; `flow` lifts them in the wind, `scarf` is where their wave stands."""
    neck = hips.child(0, 19, 0, 6)
    stage.add(neck, hoop(0, 0.5, 0, 8.5, 4.0, 0.95), SCARF)
    for side, length in ((1, 5.2), (-1, 4.2)):
        x, y, z = side * 2.5, 0, -9
        points = [(x, y, z)]
        for k in range(1, 6):
            drop = math.radians(78 - p['flow'] * (1.25 - 0.13 * k) + (4 + p['flow'] * 0.7) * math.sin(p['scarf'] + k * 1.25 + side * 0.5))
            x, y, z = x + side * 0.9, y - length * math.sin(drop), z - length * math.cos(drop)
            points.append((x, y, z))
        stage.add(neck, chain(points, [2.8, 3.0, 3.2, 3.3, 3.4, 3.2]), SCARF)
        stage.add(neck, chain(points[3:5], [3.7, 3.7]) & ball(*((np.array(points[3]) + points[4]) / 2), 3.9, 3.9, 3.9), STRIPE, line=False)


def satchel(stage, hips, p):
    stage.add(hips.child(0, 9, 0, 0, 0, -40), hoop(0, 0, 0, 14.8, 1.5, 0.78), LEATHER)
    bag = hips.child(-14, 6, -1, p['bag'], -70, 0)
    stage.add(bag, brick(-2, -2, 1.5, 9, 10, 4, 0.6), CLOTH)
    stage.add(bag, brick(3, -3, 1.5, 5, 10, 3.6, 0.6), PAPER)
    stage.add(bag, brick(0, -8.5, 1.5, 16, 12, 7, 2.2), LEATHER,
              [(lambda x, y, z: (z > 3) & (np.abs(y + 9 - np.abs(x) * 0.35) < 0.7), LEATHER[0]),
               (lambda x, y, z: (z > 3) & (np.abs(x) < 1.5) & (np.abs(y + 9.5) < 1.6), GOLD[3])])


def sword(stage, fist, angle, up):
    hilt = Joint(fist, stage.root.axes).child(turn=angle).child(nod=90 - up)
    stage.add(hilt, bone((0, -5, 0), (0, 4, 0), 1.7), LEATHER)
    stage.add(hilt, brick(0, 4.5, 0, 11, 2.8, 3.4, 1), GOLD)
    stage.add(hilt, brick(0, 18, 0, 6.4, 26, 2, 0.8) | bone((0, 30, 0), (0, 35, 0), 2.6, 0.5), STEEL_RAMP, light=0.15)


def lantern(stage, heading, fist, p):
    """It always shows the viewer the same side, and so does its flame."""
    swing, h = p['lantern'], math.radians(heading)
    hook = Joint(fist).child(0, -2.5, 0, swing * math.cos(h), 0, swing * math.sin(h))
    stage.add(hook, chain([(-4, -5, 0), (-3, -1, 0), (0, 0.8, 0), (3, -1, 0), (4, -5, 0)], [0.9] * 5), GOLD)
    stage.add(hook, cone(0, -9, -5, 0, 7, 2.4), GOLD)
    stage.add(hook, cone(0, -18, -8, 0, 5.0, 5.6), '#C4451A',
              [(lambda x, y, z: (x / 3.2) ** 2 + ((y + 13.5) / 4.6) ** 2 < 1, '#FFA733'),
               (lambda x, y, z: (x / 1.9) ** 2 + ((y + 14.2) / 3.2) ** 2 < 1, '#FFF3B0'),
               (lambda x, y, z: np.abs(x) > 4.3, GOLD[3])], glows=True)
    stage.add(hook, cone(0, -21, -18, 0, 6.4, 6.2).grow(0.3), GOLD)
    stage.shine(hook.point(0, -12, 0), 30)
    stage.lantern_at = stage.seen(hook.point(0, -13, 0))


# --- movements ---

# Where in its cycle of 360 degrees each walking frame is taken; the first one shows the hero standing.
STRIDE = [None, 48, 108, 205, 280]


def step(phase):
    """A foot's place in its cycle: forward, height, heel."""
    a = math.radians(phase)
    rising = math.cos(a) > 0
    return 10.5 * math.sin(a), 5.5 * max(0, math.cos(a)), (26 if math.sin(a) < 0.2 else -16) * rising + (24 if math.sin(a) < -0.8 else 0)


def walking(frame):
    if not frame:
        return {}
    phase = STRIDE[frame]
    side = math.sin(math.radians(phase))
    lz, ly, lheel = step(phase)
    rz, ry, rheel = step(phase + 180)
    late = lambda lag: math.sin(math.radians(phase - lag))
    return {
        'hips': (0, [0, 0.5, -2, 1.5, -2][frame], 0), 'bow': 6, 'twist': 12 * side, 'look': -10 * side, 'nod': -4,
        'left_foot': (5, ly, lz), 'left_heel': lheel, 'right_foot': (-5, ry, rz), 'right_heel': rheel,
        'right_hand': (-15, 1 + 3 * side ** 2, 2 + 10 * side), 'left_hand': (17, 8 + late(60), 10 - 2 * side),
        'lantern': 6 + 13 * late(80), 'bag': 6 + 9 * late(70),
        'flow': [0, 22, 34, 30, 24][frame], 'scarf': math.radians(-phase), 'tuft': [0, 1, -1, 2, -1][frame],
    }


# Seven frames: a short swing back, the thrust with its flash, a soft return.
CAST = [
    (0, {'twist': -26, 'bow': -5, 'hips': (0, -1.5, -2), 'right_hand': (-15, 13, -9), 'look': 22, 'flow': 6, 'lantern': -8}),
    (1, {'twist': 8, 'bow': 8, 'hips': (0, -1, 2), 'right_hand': (-9, 14, 13), 'look': -6, 'flow': 20, 'lantern': 8,
         'right_foot': (-6, 3, 6), 'mouth': 'shout', 'nod': -10}),
    (2, {'twist': 30, 'bow': 15, 'hips': (0, -3, 5), 'right_hand': (-5, 15, 19), 'look': -26, 'flow': 44, 'lantern': 24, 'bag': 16,
         'right_foot': (-6, 0, 11), 'left_foot': (6, 0, -6), 'left_heel': 24, 'mouth': 'shout', 'nod': -10, 'tuft': 2}),
    (3, {'twist': 26, 'bow': 13, 'hips': (0, -3, 5), 'right_hand': (-5, 16, 18), 'look': -22, 'flow': 50, 'lantern': 14, 'bag': 10,
         'right_foot': (-6, 0, 11), 'left_foot': (6, 0, -6), 'left_heel': 24, 'mouth': 'shout', 'nod': -10, 'tuft': 3}),
    (6, {'twist': 4, 'bow': 2, 'right_hand': (-15, 3, 5), 'flow': 22, 'lantern': -8}),
]


def sparkle(stage, point, size):
    """The flash at a casting hand."""
    if size <= 0:
        return
    ray = lambda r, w: polygon([(r, 0), (w, w), (0, r), (-w, w), (-r, 0), (-w, -w), (0, -r), (w, -w)])
    stage.flash(point, ray(size, size * 0.2).turn(45).scale(0.62) | ray(size, size * 0.24), '#FFB33A')
    stage.flash(point, ray(size * 0.72, size * 0.2), '#FFF3B0')
    stage.flash(point, circle(0, 0, size * 0.25), '#FFFFFF')


def casting(heading, frame):
    pose = posed(CAST, frame, STAND)
    if 90 < heading < 270:
        # Seen from behind the hand reaches out beside the head, where its flash is seen.
        beside = (4, 18, 25) if heading == 225 else (-26, 15, 6)
        reach = [0, 0.6, 1, 1, 0.6, 0.3, 0][frame]
        pose['twist'] *= 1 - 0.8 * reach
        pose['right_hand'] = tuple(a + (b - a) * reach for a, b in zip(pose['right_hand'], beside))
    stage = hero(heading, pose)
    sparkle(stage, stage.root.point(*stage.palm), [0, 7, 19, 15, 8, 0, 0][frame])
    return stage


# The last walk: a blow, down to the knees, over, and still. The lantern stays alight beside the hand.
FALL = [
    (0, {'hips': (0, -1, -3), 'bow': -14, 'nod': -12, 'left_hand': (20, 17, 6), 'right_hand': (-20, 18, 4), 'eyes': 'tight', 'mouth': 'shout',
         'right_foot': (-7, 2, 6), 'flow': -8, 'lantern': 26, 'tuft': -3}),
    (1, {'hips': (0, -7, -1), 'bow': 10, 'nod': 10, 'left_hand': (17, 5, 8), 'right_hand': (-14, 2, 6), 'eyes': 'tight', 'mouth': 'small',
         'left_foot': (7, 1, -8), 'right_foot': (-7, 1, -8), 'left_heel': 45, 'right_heel': 45, 'flow': 30, 'lantern': -14, 'tuft': 3}),
    (2, {'hips': (0, -11, 0), 'bow': 24, 'nod': 18, 'left_hand': (14, -1, 10), 'right_hand': (-12, -3, 6), 'eyes': 'shut', 'mouth': 'small',
         'left_foot': (7, 1, -12), 'right_foot': (-7, 1, -12), 'left_heel': 75, 'right_heel': 75, 'flow': 8, 'lantern': 0}),
    (3, {'hips': (0, -10, -4), 'bow': 56, 'nod': 8, 'look': -20, 'left_hand': (15, 12, 8), 'right_hand': (-15, 12, 4), 'eyes': 'shut', 'mouth': 'small',
         'left_foot': (7, 1, -18), 'right_foot': (-7, 1, -18), 'left_heel': 80, 'right_heel': 80, 'flow': -10}),
    (4, {'hips': (0, -11, -12), 'bow': 82, 'nod': 0, 'look': -62, 'left_hand': (15, 24, 3), 'right_hand': (-17, 12, 3), 'eyes': 'shut', 'mouth': 'small',
         'left_foot': (7, 3, -28), 'right_foot': (-7, 1, -27), 'left_heel': 85, 'right_heel': 80, 'flow': -16, 'tuft': 3}),
    (5, {'hips': (0, -12, -12), 'bow': 86, 'nod': 0, 'look': -66, 'left_hand': (15, 24, 3), 'right_hand': (-17, 12, 3), 'eyes': 'shut', 'mouth': 'small',
         'left_foot': (7, 1, -28), 'right_foot': (-7, 0, -27), 'left_heel': 80, 'right_heel': 80, 'flow': -16}),
]


def falling(heading, frame, frames=5):
    times = [0, 1, 2, 3, 3.6, 4, 5] if frames == 7 else [0, 1.6, 3, 4, 5]
    time = times[frame]
    pose = posed(FALL, time, STAND)
    # Everybody ends up lying across the picture, with the face to the viewer.
    left = 180 < heading < 360
    side = 280 if left else 80
    turn = min(1, time / 3.5)
    if left:
        pose['look'] = -pose['look']
    if time >= 3:
        pose['stands'] = (23 if left else -23, 23.5, -9)
    return hero(heading + (side - heading) * turn, pose)


# Where the blade points in each frame, in degrees around the hero, and where its trace begins.
SWEEP = [(-128, None), (-95, None), (-5, -112), (78, -68), (108, 30), (70, None), (-10, None)]


def slashing(heading, frame):
    angle, trace = SWEEP[frame]
    pose = {**STAND, 'twist': [-34, -26, 6, 34, 38, 16, 4][frame], 'bow': [-2, 4, 12, 12, 10, 5, 2][frame], 'hips': (0, -2, [-2, 0, 4, 4, 3, 1, 0][frame]),
            'look': [26, 18, -6, -28, -30, -12, -2][frame], 'nod': -10 if 0 < frame < 5 else 0,
            'mouth': 'shout' if 0 < frame < 5 else 'smile',
            'right_foot': (-7, 0, [-5, -2, 9, 9, 8, 4, -1][frame]), 'left_foot': (7, 0, [4, 3, -6, -6, -5, -2, 1][frame]),
            'flow': [10, 16, 40, 52, 40, 26, 16][frame], 'lantern': [-6, -14, 10, 24, 14, 0, -6][frame], 'bag': [0, -8, 8, 16, 10, 4, 0][frame],
            'tuft': [0, -1, 1, 3, 2, 1, 0][frame]}
    pose['sword'] = angle, [34, 14, -4, -6, -8, 20, 40][frame]
    stage = hero(heading, pose)
    if trace is not None:
        wind(stage, trace, angle)
    return stage


def wind(stage, start, end):
    """The trace of the blade: a crescent that thins out towards its start."""
    pivot = stage.root.child(0, 26, 2, 0, 0, 0)

    def distance(inner, outer, tail):
        def inside(x, y, z):
            away, t = np.hypot(x, z), np.clip((np.degrees(np.arctan2(x, z)) - start) / (end - start), -0.01, 1.01)
            low = outer - (outer - inner) * np.clip(t, 0, 1) ** tail
            off = np.maximum(np.maximum(low - away, away - outer), np.maximum(-t, t - 1) * 1000)
            return np.maximum(off * 0.5, np.abs(y) - 0.8)
        return inside
    for inner, outer, tail, colour in ((24, 53, 1.0, '#8FD3FF'), (32, 52, 1.3, '#DDF4FF'), (42, 52, 1.6, '#FFFFFF')):
        stage.film(pivot, Solid(distance(inner, outer, tail), (0, 0, 0), 54), colour)


def lit(stage):
    """The finished picture, with the lantern's light in the air."""
    return stage.draw().fade(circle(*stage.lantern_at, 5), '#FFB347', 20, 0.4, 5)


def pictures():
    body, blade = 'Art/Characters/Hero/pixelpack_a6/', 'Art/Characters/Hero/blade_m1/'
    for name, heading in HEADINGS.items():
        for frame in range(5):
            yield f'{body}move_{name}_{frame:02}', lit(hero(heading, walking(frame)))
        for frame in range(7):
            yield f'{body}attack_{name}_{frame:02}', lit(casting(heading, frame))
            yield f'{blade}blade_{name}_{frame:02}', lit(slashing(heading, frame))
        frames = 7 if name == 'south' else 5
        for frame in range(frames):
            yield f'{body}gameover_{name}_{frame:02}', lit(falling(heading, frame, frames))
