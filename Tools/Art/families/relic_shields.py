"""The shields that circle the hero, seen from eight sides: steel and gold within a rim of the tier's colour outside, wood
and straps inside. They grow from tier to tier, and every other one adds points to the upper edge, so that the tier shows
from behind, too."""

import numpy as np

from families._people import HEADINGS
from palette import GOLD, LEATHER, STEEL_RAMP, WOOD, livery
from shapes import polygon
from solids import Solid, Stage, ball, chain

BEND = 92  # radius of the plate's curve around the hero


def outline(tier):
    crest, corner = (54 if tier < 3 else 65), (53 if tier < 5 else 62)
    half = [(0, crest), (13, 52), (40, 48), (63, corner), (73, 38), (71, 6), (53, -31), (25, -52), (0, -60)]
    if tier > 6:  # barbs
        half[5:6] = [(65, 20), (74, 4), (66, -8)]
    return polygon(half + [(-x, y) for x, y in half[-2:0:-1]], 2).scale(0.75 + 0.026 * tier)


def plate(thick, shape):
    """A board bent around the upright axis, cut to the shield's outline."""
    def distance(x, y, z):
        away = np.sqrt(x * x + (z + BEND) ** 2)
        along = np.arctan2(x, z + BEND) * BEND
        return np.maximum(np.abs(away - BEND) - thick / 2, np.minimum(shape.distance(along, y), 50)) * 0.6
    return Solid(distance, (0, 0, -18), 98)


def shield(heading, tier):
    stage = Stage(heading, 144, 144, (0, -7), 18)
    shape = outline(tier)
    along = lambda x, z: np.arctan2(x, z + BEND) * BEND
    outside = lambda x, z: np.hypot(x, z + BEND) > BEND
    field, stripe = shape.grow(-11), shape.grow(-18)
    within = lambda shape, x, y, z: shape.distance(along(x, z), y) < 0
    rivet = lambda x, y, z: np.hypot(np.abs(along(x, z)) - 44, (y - 10) - 24 * np.sign(y - 10)) < 4.5
    stage.add(stage.root, plate(8, shape), livery(tier), [
        (lambda x, y, z: within(field, x, y, z) & outside(x, z), STEEL_RAMP),
        (lambda x, y, z: within(stripe, x, y, z) & outside(x, z), livery(tier)),
        (lambda x, y, z: rivet(x, y, z) & outside(x, z), GOLD[3]),
        (lambda x, y, z: (shape.distance(along(x, z), y) < -5) & ~outside(x, z), WOOD),
        (lambda x, y, z: (shape.distance(along(x, z), y) < -5) & ~outside(x, z) & (np.abs(along(x, z) % 24 - 12) < 0.9), WOOD[0]),
    ], light=0.05)
    boss = stage.root.child(0, 4, 1)
    front = Solid(lambda x, y, z: np.maximum(0, 2 - z), (0, 0, 0), 40)
    stage.add(boss, ball(0, 0, 0, 25, 25, 8) & front, STEEL_RAMP, light=0.04)
    stage.add(boss, ball(0, 0, 2, 16, 16, 14) & front, GOLD, light=0.06)
    for side in (1, -1):
        stage.add(stage.root, chain([(side * 20, 30, -8), (side * 21, 16, -19), (side * 21, -8, -19), (side * 20, -22, -8)], [4, 4, 4, 4]), LEATHER)
    return stage.draw()


def pictures():
    for name, heading in HEADINGS.items():
        for tier in range(1, 9):
            yield f'Art/VFX/RelicProjectiles/fx_melee_m3_shield_{name}_q{tier}', shield(heading, tier)
