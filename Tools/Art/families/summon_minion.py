"""The toy soldiers: they march with the rifle on the shoulder and take aim to shoot."""

import math

import numpy as np

from families._people import limb, posed, shy
from palette import GOLD, STEEL_RAMP, WOOD
from solids import Joint, Stage, ball, bone, cone

RED = ['#7A1430', '#B3202F', '#E23B35', '#FF6B4E', '#FFB08A']
BLUE = ['#101C40', '#1E3068', '#31509A', '#5678C4', '#93B2EC']
WHITES = ['#8C8FA8', '#C3C7DA', '#EDF0F8', '#FFFFFF']
FACE = ['#C97B5E', '#F0AC82', '#FFCFA5', '#FFE6C4']
LOCKS = ['#3A1B1E', '#5E2C22', '#8A4628', '#B86A38']
GROUND = -29

# The muzzle is where the game lets the shots begin: on the picture's edge, in the direction of the look.
STAND = {'hips': (0, 0, 0), 'bow': 0, 'twist': 0, 'nod': 0, 'left_foot': (5, 0, 1), 'right_foot': (-5, 0, -1), 'left_heel': 0, 'right_heel': 0,
         'aim': 0.0, 'kick': 0.0, 'plume': 0.0, 'swing': 0.0, 'eye': 0}


def soldier(heading, pose):
    stage = Stage(heading, ground=(0, GROUND))
    p = {**STAND, **pose}
    root = stage.root
    hips = root.child(p['hips'][0], 15 + p['hips'][1], p['hips'][2], p['bow'], p['twist'])
    for side, name in ((1, 'left'), (-1, 'right')):
        fx, fy, fz = p[name + '_foot']
        foot = root.child(fx, fy + 3.5, fz, p[name + '_heel'], side * 8)
        stage.add(Joint(), limb(hips.point(side * 4.5, 1, 0), foot.point(0, 2, -1), 13, root.axes @ [0, 0, 1], (4.8, 4.6, 4.4)), WHITES)
        stage.add(foot, ball(0, 0, 2, 4.8, 4.2, 6.4).cut_below(-3.5), BLUE)
    stage.add(hips, cone(0, -2, 16, 0, 10, 7.6, 0.85).grow(1), RED, [
        (lambda x, y, z: (np.abs(y - 3.5) < 1.6), WHITES), (lambda x, y, z: (np.abs(x) < 1.5) & (z > 0) & (np.abs(y - 3.5) < 1.7), GOLD[2]),
        (lambda x, y, z: (np.abs(np.abs(x) - (y - 3) * 0.42) < 1.2) & (y > 5), WHITES)])
    grip, support = rifle(stage, heading, hips, p)
    for side, hand in ((1, support), (-1, grip)):
        shoulder = hips.point(side * 8, 14, 0)
        arm = limb(shoulder, hand, 17, hips.axes @ [side * 0.9, -0.7, -0.4], (4, 4, 3.8))
        stage.add(Joint(), arm, RED)
        stage.add(Joint(hand), ball(0, 0, 0, 3.8), WHITES)
        stage.add(hips, ball(side * 8.4, 15.5, 0, 4, 2.2, 4), GOLD)
    head = stage.steady(hips.child(0, 18, 0).child(0, 11, 0, p['nod'] - 14, shy(heading) - 0.5 * p['twist']))
    eye = lambda x, y, z: (z > 0) & (((np.abs(x) - 5.4) / 2.3) ** 2 + ((y + 1.5) / (3.4 if not p['eye'] else 1.1)) ** 2 < 1)
    cheek = lambda x, y, z: (z > 0) & (((np.abs(x) - 9) / 2.8) ** 2 + ((y + 5) / 1.8) ** 2 < 1)
    smile = lambda x, y, z: (z > 0) & (np.abs(x) < 3.6) & (np.abs(y + 7.2 - x * x * 0.1) < 0.8)
    stage.add(head, ball(0, 0, 0, 14, 12.5, 13.4), FACE, [
        (lambda x, y, z: (z < 1 + 0.25 * y) & (y > -9), LOCKS), (cheek, '#FF9A86'), (eye, '#2A1426'), (smile, '#8C3A3A')], light=0.12)
    hat = head.child(0, 7.5, -1, -4)
    stage.add(hat, cone(0, 0, 12, 0, 12.6, 13.6).grow(0.8), BLUE, [(lambda x, y, z: y < 2.6, GOLD[2:4]), (lambda x, y, z: (np.hypot(x, y - 7.6) < 3.9) & (z > 0), GOLD[2:])])
    stage.add(hat.child(0, 0, 0, 14), ball(0, -0.6, 8.5, 9, 1.3, 7), BLUE[:3])
    stage.add(hat.child(0, 12, 6, -p['plume'], 0, 0), ball(0, 4, 0, 3.8, 6.4, 3.8), RED, light=0.06)
    return stage.draw()


def rifle(stage, heading, hips, p):
    """Between the shoulder (0) and the aim (1); returns where the hands are."""
    h = math.radians(heading)
    look = np.array([math.sin(h), -math.cos(h)])
    reach = 61.5 / max(abs(look)) * (1 if heading % 90 == 0 else 0.98)
    tip = look * min(reach, 67 if heading % 90 else 62) * (1 - 0.09 * p['kick'])
    # The muzzle lies on the line of fire in the picture; how near to the viewer it is only decides what covers what.
    aimed_tip = stage.view.T @ np.array([tip[0], tip[1] - GROUND, 30 * math.cos(h) + 4])
    aimed_butt = np.array(hips.point(-6.5, 13, 5 - 3 * p['kick']))
    carried_tip, carried_butt = np.array(hips.point(-17, 40, -9)), np.array(hips.point(-12, -2, 10))
    a = p['aim']
    tip, butt = carried_tip + (aimed_tip - carried_tip) * a, carried_butt + (aimed_butt - carried_butt) * a
    along = lambda t: butt + (tip - butt) * t
    stage.add(Joint(), bone(along(0), along(0.2), 4.4, 3.2), WOOD)
    stage.add(Joint(), bone(along(0.2), along(0.6), 3.2, 2.9), WOOD)
    stage.add(Joint(), bone(along(0.55), along(1), 2.3, 2.3), STEEL_RAMP, light=0.1)
    stage.add(Joint(), bone(along(0.59), along(0.63), 3.7), GOLD)
    # Aiming, the hands hold it from below, so that it lies free.
    free, below = np.array(hips.point(13, 1, 3 + p['swing'])), np.array([0, -4 * a, 0])
    return along(0.05 + 0.14 * a) + below, free + (along(0.2 + 11 / np.linalg.norm(tip - butt)) + below - free) * a


def marching(frame):
    """Knees up: five pictures for both steps, the first one stands."""
    if not frame:
        return {}
    phase = (None, 55, 125, 235, 305)[frame]
    a = math.radians(phase)
    foot = lambda s: (9 * math.sin(a) * s, 6 * max(0, math.cos(a) * s))
    (lz, ly), (rz, ry) = foot(1), foot(-1)
    return {'hips': (0, (0, 1.5, 0, 1.5, 0)[frame], 0), 'bow': 4, 'twist': 9 * math.sin(a), 'left_foot': (5, ly, lz), 'right_foot': (-5, ry, rz),
            'left_heel': -18 if ly > 1 else 0, 'right_heel': -18 if ry > 1 else 0, 'plume': (0, 14, 4, 14, 4)[frame], 'swing': -11 * math.sin(a)}


# The shot falls with the first picture.
SHOT = [
    (0, {'aim': 1, 'kick': 0, 'bow': 8, 'nod': 2, 'eye': 1, 'left_foot': (5, 0, 6), 'right_foot': (-6, 0, -5)}),
    (1, {'aim': 1, 'kick': 1, 'bow': -5, 'hips': (0, -1, -3), 'nod': -6, 'eye': 1, 'left_foot': (5, 0, 6), 'right_foot': (-6, 0, -5), 'plume': -22}),
    (2, {'aim': 1, 'kick': 0.4, 'bow': 2, 'left_foot': (5, 0, 6), 'right_foot': (-6, 0, -5), 'plume': 16}),
    (3, {'aim': 1, 'kick': 0.1, 'bow': 4, 'left_foot': (5, 0, 5), 'right_foot': (-6, 0, -4), 'plume': 4}),
    (4, {'aim': 0, 'bow': 2, 'swing': 4, 'plume': -6, 'left_foot': (5, 0, 3), 'right_foot': (-5, 0, -2)}),
]


def pictures():
    for side in range(8):
        for frame in range(5):
            name = f'{side + 1:02}_{frame + 1:02}'
            yield 'Art/VFX/Skills/fx_skill_summon_minion_move_' + name, soldier(45 * side, marching(frame))
            yield 'Art/VFX/Skills/fx_skill_summon_minion_attack_' + name, soldier(45 * side, posed(SHOT, frame, STAND))
