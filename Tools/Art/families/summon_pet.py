"""The golden dog: it trots, leaps and bites; its paw print calls it and a puff of light brings it."""

import math

from canvas import Canvas
from families._effects import LIGHT, at, cloud, glowing, joined, puffs, sparks, spikes, wedge
from families._people import limb, posed
from shapes import circle, curve, ellipse, polygon, ring, star
from solids import Joint, Stage, ball, chain, hoop

FUR = ['#8A4A14', '#C97A1E', '#F2AE3A', '#FFD166', '#FFF0B0']
CREAM = ['#D9A860', '#F6DC9E', '#FFF1CB', '#FFFFFF']
EARS = ['#6E3510', '#A65C18', '#D98A28', '#F2B04A']
SCARF = ['#7A1430', '#B3202F', '#E23B35', '#FF6B4E', '#FFB08A']
DARK = '#2A1426'

STAND = {'at': (0, 0, 0), 'bow': 0, 'head': (0, 0, 0), 'nod': 0, 'jaw': 0.12, 'front': (0, 0), 'back': (0, 0), 'tail': 0, 'ears': 0, 'leap': 0.0, 'shift': (0, 0)}


def dog(heading, pose):
    """shift moves the picture of the whole dog: the leap of a bite."""
    p = {**STAND, **pose}
    stage = Stage(heading, 96, 96, (p['shift'][0], (-25, -23, -27, -23)[heading // 90] + p['shift'][1]), 26)
    body = stage.root.child(p['at'][0], 15 + p['at'][1], p['at'][2] - 2, p['bow'])
    trunk = ball(0, 0, 5, 9.5, 9.5, 10).melt(ball(0, -0.5, -8, 8.6, 8.6, 9), 6)
    stage.add(body, trunk, FUR, [(lambda x, y, z: (y < -3) & (z > 0), CREAM)])
    for side in (1, -1):
        for z, (swing, lift) in ((8, p['front']), (-11, p['back'])):
            s = swing * side
            hip, foot = body.point(side * 5.5, -4, z), stage.root.point(side * 5.5 + p['at'][0], max(0, lift * side) + max(0, p['at'][1]) * 0.8 + 2.6, z + s + p['at'][2] - 2)
            stage.add(Joint(), limb(hip, foot, 12.5, stage.root.axes @ [0, 0, 1 if z > 0 else -1], (4.6, 3.8, 3.6)), FUR)
            stage.add(Joint(foot, stage.root.axes), ball(0, -0.4, 1.4, 4, 3, 4.8), CREAM)
    t = math.radians(p['tail'])
    tail = [(0, 3, -15), (3 * math.sin(t), 9, -20), (8 * math.sin(t), 16, -21), (11 * math.sin(t), 21, -18)]
    stage.add(body, chain(tail, [3, 3.8, 3.8, 1.6]), FUR, light=0.05)
    stage.add(body.child(0, 6, 11, 40), hoop(0, 0, 0, 8.4, 2.6), SCARF)

    head = stage.steady(body.child(p['head'][0], 15 + p['head'][1], 14 + p['head'][2], p['nod'] - 4, (0, -14, 0, 14)[heading // 90]))
    eye = lambda x, y, z: (z > 0) & (((abs(x) - 6) / 2.2) ** 2 + ((y - 2) / 3.2) ** 2 < 1)
    glint = lambda x, y, z: (z > 0) & ((abs(x) - 5.4) ** 2 + (y - 3.4) ** 2 < 1)
    blaze = lambda x, y, z: (z > 0) & (abs(x) < 2.4) & (y > 0)
    stage.add(head, ball(0, 0, 0, 14, 12.4, 12), FUR, [(blaze, CREAM), (eye, DARK), (glint, '#FFFFFF')], light=0.06)
    stage.add(head, ball(0, -4, 10, 7, 5, 7), CREAM)
    stage.add(head, ball(0, -1.4, 16.4, 3.1, 2.4, 2.2), DARK)
    jaw = head.child(0, -7, 6, 55 * p['jaw'])
    if p['jaw'] > 0.3:
        stage.add(jaw, ball(0, 0.6, 4.6, 4.6, 1.6, 6), ['#C93E5A', '#F0627A', '#FF98A4'])
    stage.add(jaw, ball(0, -1.5, 4, 5.6, 2.4, 7), CREAM[:3])
    for side in (1, -1):
        root = head.child(side * 10, 8, -2, 0, 0, side * (22 + p['ears']))
        stage.add(root, ball(side * 2, 0, 0, 4.6, 4.6, 5).melt(ball(side * 4, -8, 1, 3.6, 8, 5), 4), EARS)
    return stage.draw()


def trotting(frame):
    if not frame:
        return {'tail': 15}
    a = math.radians((None, 40, 130, 220, 310)[frame])
    s, c = math.sin(a), math.cos(a)
    return {'at': (0, (0, 0, 2.5, 0, 2.5)[frame], 0), 'front': (6.5 * s, 4.5 * c), 'back': (-6.5 * s, -4.5 * c), 'head': (0, (0, -1, 1, -1, 1)[frame], 0),
            'tail': (0, 35, -10, -35, 10)[frame], 'ears': (0, 4, 26, 4, 26)[frame], 'jaw': 0.4}


# The bite falls with the first picture: the mouth is where the game lets it hit.
BITE = [
    (0, {'jaw': 1, 'nod': -12, 'at': (0, 4, 3), 'head': (0, 0, 4), 'front': (0, 0), 'ears': 34, 'tail': 20, 'leap': 1.0}),
    (1, {'jaw': 0.1, 'nod': 10, 'at': (0, 3, 4), 'head': (0, -1, 5), 'ears': 10, 'tail': -30, 'leap': 1.0}),
    (2, {'jaw': 0.1, 'nod': 16, 'at': (0, 1, 2), 'head': (0, -3, 3), 'ears': -6, 'tail': 30, 'leap': 0.8}),
    (3, {'jaw': 0.3, 'nod': 4, 'at': (0, 2, 0), 'head': (0, 0, 1), 'ears': 16, 'tail': -25, 'leap': 0.4}),
    (4, {'jaw': 0.3, 'tail': 20, 'leap': 0.1}),
]
LEAP = {0: (0, -9), 90: (5, -3), 180: (0, 17), 270: (-5, -3)}


def biting(heading, frame):
    pose = posed(BITE, frame, STAND)
    if not heading:
        # Towards the viewer it bites low, or its mouth would be seen far above its prey.
        x, y, z = pose['head']
        pose['head'], pose['bow'] = (x, y - 11 * pose['leap'], z + 7 * pose['leap']), 12 * pose['leap']
    return {**pose, 'shift': tuple(v * pose['leap'] for v in LEAP[heading])}


# --- how it comes and how it bites ---

def print_of_paw(x, y, size):
    pad = ellipse(0, -7, 15, 12).melt(circle(-8, -12, 7) | circle(8, -12, 7), 4)
    toes = joined(ellipse(tx, ty, 6.2, 8.4).turn(a, (tx, ty)) for tx, ty, a in ((-20, 6, 24), (-7.5, 17, 8), (7.5, 17, -8), (20, 6, -24)))
    return (pad | toes).scale(size).move(x, y)


def call(frame):
    """A circle of small prints closes around a big one."""
    canvas = Canvas(192, 192)
    small = joined(print_of_paw(0, 0, 0.52).turn(-60 * k).move(*at(70, 90 - 60 * k)) for k in range((2, 4, 6, 6)[frame]))
    glowing(canvas, (ring(0, 0, 90, 6.5) | ring(0, 0, 51, 4.5)) & wedges(frame), 2.5, 1.3)
    glowing(canvas, small, 2.5, 1)
    if frame:
        paw = print_of_paw(0, 2, (0, 0.8, 1.6, 1.3)[frame])
        canvas.paint(paw, LIGHT[1], outline=3).paint(paw.grow(-2.5), LIGHT[4])
    return canvas


def wedges(frame):
    return joined(wedge(90 - 60 * (k + 1) - 0.3, 90 - 60 * k + 0.3) for k in range((2, 4, 6, 6)[frame]))


def arrival(frame):
    """Light bursts upon the floor and drifts away as puffs and stars."""
    canvas, t = Canvas(192, 192), (0, 0.2, 0.46, 0.74)[frame]
    if frame == 0:
        flash = spikes('pet', 10, 42, 92, 0.9, 0.25)
        return canvas.paint(flash, LIGHT[1], outline=3).paint(flash.scale(0.82), LIGHT[3]).paint(flash.scale(0.6), '#FFFFFF')
    balls = puffs('pet', 11, 56, 72, 32, t, 0.9) + ([(0, 0, 44)] if frame == 1 else [])
    canvas.paint(cloud(balls), LIGHT, outline=3, round=17).paint(cloud([(x - 3, y + 4, r * 0.5) for x, y, r in balls]), '#FFFFFF')
    for k in range(6):
        x, y = at((0, 70, 78, 84)[frame], 60 * k + 10 * frame)
        canvas.paint(star(x, y, 5, (0, 13, 14, 9)[frame], (0, 6, 6.5, 4)[frame], 90 + 20 * frame), '#FFFFFF', outline=2.5)
    return canvas


# How far the jaws stand open in each picture, and how much of them is left.
JAWS = [(24, 0.72), (44, 1), (30, 1), (0, 1), (0, 1), (0, 0.72), (0, 0.4), (0, 0.12)]


def jaw(gap, left):
    """The upper row of teeth, open to the right; pointed at both ends."""
    gum = curve([(-82, 2), (-52, 28), (-4, 40), (44, 32), (84, 10)], [3, 16 * left, 20 * left, 16 * left, 3])
    teeth = joined(polygon([(x - w, y + 4), (x + w, y + 4), (x + 3, y - long * left)])
                   for x, y, w, long in ((-56, 22, 9, 21), (-34, 31, 10, 27), (-8, 35, 11, 33), (20, 33, 11, 33), (45, 25, 10, 36), (66, 15, 7, 19)))
    return (gum | teeth).turn(gap * 0.45, (-82, 0)).move(0, gap * 0.34 - 4)


def bite(frame):
    """Jaws open, snap together, and leave their marks."""
    canvas = Canvas(192, 192)
    gap, left = JAWS[frame]
    if frame == 3:
        flash = spikes('snap', 12, 56, 94, 0.55, 0.2)
        canvas.paint(flash, LIGHT[1], outline=3).paint(flash.scale(0.86), LIGHT[3])
    if frame > 3:
        canvas.paint(sparks('snap', 12, 66, 94, 22, 8, (frame - 3) / 5), '#FFFFFF', outline=2.5)
    upper = jaw(gap, left)
    for row in (upper.scale(1, -1).move(7, 0), upper):
        canvas.paint(row, LIGHT[0] if frame < 5 else LIGHT[1], outline=3).paint(row.grow(-2.4), LIGHT[4])
    return canvas


def pictures():
    folder = 'Art/VFX/Skills/fx_skill_summon_pet_'
    for side in range(4):
        for frame in range(5):
            yield f'{folder}move_{side + 1:02}_{frame + 1:02}', dog(90 * side, trotting(frame))
            yield f'{folder}attack_{side + 1:02}_{frame + 1:02}', dog(90 * side, biting(90 * side, frame))
    for frame in range(4):
        yield f'{folder}cast_{frame + 1:02}', call(frame)
        yield f'{folder}spawn_{frame + 1:02}', arrival(frame)
    for frame in range(8):
        yield f'{folder}bite_{frame + 1:02}', bite(frame)
