"""The mortar: squat on its wheels, barrel to the sky; its shell, its muzzle fire and its blast."""

import math

import numpy as np

from canvas import Canvas
from families._effects import LIGHT, blast, joined, spikes
from palette import GOLD, STEEL_RAMP, WOOD
from shapes import box, circle, curve, limb, polygon
from solids import Stage, ball, bone, brick, cone, hoop

GREEN = ['#1E3A34', '#2F5C4C', '#4A8768', '#78B68C', '#BCE2B4']
RED = ['#6E1030', '#A81C38', '#E23B45', '#FF6E62', '#FFB9A0']
SMOKE = ['#7C7C7C', '#9E9E9E', '#BBBBBB', '#D2D2D2', '#E4E4E4']
# The shells leave the barrel 79 pixels above the picture's centre.
MOUTH, GROUND = 79, -78


def mortar():
    tilt = 13  # lower than elsewhere, or the mouth's rim would leave the picture
    stage = Stage(0, 192, 192, (0, GROUND), tilt)
    root, high = stage.root, (MOUTH - GROUND) / math.cos(math.radians(tilt))
    plank = lambda x, y, z: (np.abs(x % 22 - 11) < 1) & (z > 0)
    stage.add(root, brick(0, 22, 0, 128, 26, 62, 6), WOOD, [(plank, WOOD[0])])
    stage.add(root, brick(0, 36, 0, 136, 8, 68, 3), STEEL_RAMP, [(lambda x, y, z: np.hypot(np.abs(x) % 40 - 20, y - 36) < 2.6, STEEL_RAMP[0])])
    barrel = cone(0, 34, high - 40, 0, 62, 53).melt(cone(0, high - 46, high - 2, 0, 48, 45), 8) - cone(0, high - 60, high + 20, 0, 32, 32)
    stage.add(root, barrel, GREEN, [(lambda x, y, z: np.hypot(x, z) < 33, '#0B1020')], light=0.02)
    for y, r, w in ((high - 4, 40, 7), (high - 44, 53, 5), (56, 60, 6.5)):
        stage.add(root, hoop(0, y, 0, r, w), GOLD)
    stage.add(root, ball(0, 84, 54, 17, 17, 7), GOLD, [(lambda x, y, z: np.hypot(x, (y - 84) * 1.0) < 9, RED)], light=0.05)
    for side in (1, -1):
        stage.add(root, bone((side * 66, 36, 18), (side * 52, 92, 14), 5.5), STEEL_RAMP)
        wheel = root.child(side * 62, 30, 44, 90)
        stage.add(wheel, cone(0, -6, 6, 0, 27, 27).grow(2), STEEL_RAMP, [
            (lambda x, y, z: (np.hypot(x, z) < 21) & (y > 0), WOOD),
            (lambda x, y, z: (np.hypot(x, z) < 21) & (y > 0) & (np.minimum(np.abs(x), np.abs(z)) < 2.6), WOOD[4]),
            (lambda x, y, z: (np.hypot(x, z) < 7) & (y > 0), GOLD)])
    return stage.draw()


def shell():
    canvas = Canvas(32, 32)
    for side in (1, -1):
        canvas.paint(polygon([(-14, side * 9), (-5, side * 7), (-3, 0), (-13, 0)]), GOLD, outline=2)
    canvas.paint(curve([(-8, 0), (2, 0), (14, 0)], [9, 18, 4]), GREEN[1:], outline=2, light=0.08, round=8)
    return canvas.paint(box(-2, 0, 3, 16) & curve([(-8, 0), (2, 0), (14, 0)], [9, 18, 4]), GOLD[3])


def muzzle_fire(frame):
    """A tongue of fire out of the barrel, then a ring of smoke."""
    canvas = Canvas(64, 64)
    if frame < 2:
        size = (0.78, 1)[frame]
        fire = (spikes('mortar', 9, 12, 24, 0.9, 0.2).move(-6, 0) | polygon([(-14, 13), (31, 0), (-14, -13)])).scale(size)
        return canvas.paint(fire, LIGHT[1], outline=2.5).paint(fire.grow(-3), LIGHT[3]).paint(fire.grow(-6), '#FFFFFF')
    x, r = ((4, 8.5), (13, 5))[frame - 2]
    balls = joined(circle(x + dx, dy, r * s) for dx, dy, s in ((0, 17, 1), (-5, 7, 0.9), (-5, -7, 0.9), (0, -17, 1)))
    canvas.paint(balls, LIGHT[:4], outline=2.5, round=6, light=0.06)
    if frame == 2:
        canvas.paint(limb((8, 0), (27, 0), 4, 0.6), '#FFFFFF', outline=2.5)
    return canvas


def pictures():
    folder = 'Art/VFX/Skills/fx_skill_summon_turret_'
    yield folder + 'unit_01', mortar()
    yield folder + 'projectile_01', shell()
    for frame, stage in enumerate((0, 2, 4, 6)):
        yield f'{folder}launch_{frame + 1:02}', muzzle_fire(frame)
        yield f'{folder}hit_{frame + 1:02}', blast(192, stage, LIGHT, SMOKE, 'mortar')
