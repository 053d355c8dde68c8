"""What stands and lies in the cave: the altar where words are spelled, the rune springs, the crystals."""

import math

import numpy as np

from canvas import Canvas
from families._strokes import CAPITALS, body_of
from noise import dice, turbulence
from palette import GOLD, PAPER, rgb
from shapes import circle, curve, ellipse
from solids import Stage, ball, brick, chain, cone, facets

ROCK = ['#232E55', '#3B4A7C', '#5A6EA8', '#8497CC', '#B8C6EC']
CRYSTAL = ['#123A94', '#1D63D0', '#2F95F5', '#74CBFF', '#DDF6FF']
FEATURES = 'Art/Tiles/Cave/Features/'


# --- spelling altar ---

def altar():
    """A lectern of old stone; the open book on it gives the light."""
    stage = Stage(0, 192, 256, (0, -92), 26, pixel=2)
    root = stage.root
    for y, width, depth, height in ((7, 164, 96, 16), (21, 136, 78, 14)):
        stage.add(root.child(0, y, 0), brick(0, 0, 0, width, height, depth, 4), ROCK, [(joints(width, y), ROCK[:3])], light=-0.04)
    rune = body_of('A').scale(0.46).move(0, -14)
    glow = lambda grow: lambda x, y, z: (z > 0) & (rune.distance(x, y) < grow)
    stage.add(root.child(0, 80, 0), brick(0, 0, 0, 62, 118, 46, 6), ROCK, [(glow(4), ROCK[0]), (glow(0), ['#FFA733', '#FFD766', '#FFF3B0'])], light=-0.04)
    for x in (-1, 1):
        stage.add(root.child(x * 31, 28, 14), cone(0, 0, 108, 0, 9, 7.5), ROCK, light=0.02)
        stage.add(root.child(x * 31, 30, 14), cone(0, 0, 9, 0, 12, 12).grow(1), GOLD)
        stage.add(root.child(x * 31, 122, 14), cone(0, 0, 9, 0, 12, 12).grow(1), GOLD)
        candle(stage, root.child(x * 57, 28, 10), 20 + 7 * x)
        candle(stage, root.child(x * 70, 14, 32), 14 - 4 * x)
    desk = root.child(0, 146, 6, 34)
    stage.add(desk, brick(0, 0, 0, 128, 15, 84, 5), ROCK)
    stage.add(desk, brick(0, 2, 40, 128, 18, 8, 3), GOLD)
    book(stage, desk)
    stage.shine(desk.point(0, 34, 6), 74, 0.5)
    canvas = stage.draw(4)
    x, y = stage.seen(desk.point(0, 12, 0))
    return canvas.fade(ellipse(x, y + 6, 52, 30), '#FFC75A', 44, 0.5, 4)


def candle(stage, place, height):
    stage.add(place, cone(0, 0, height, 0, 5.5, 5), PAPER)
    stage.add(place, chain([(0, height + 5, 0), (0, height + 9, 0), (1, height + 17, 0)], [5, 4.4, 0.8]), '#FF9E2E',
              [(lambda x, y, z: (x / 2.8) ** 2 + ((y - height - 6) / 4) ** 2 < 1, '#FFF3B0')], glows=True, line=False)


def joints(width, seed):
    cuts = [width * t for t in (-0.28, 0.05, 0.3)] if seed < 10 else [width * t for t in (-0.14, 0.2)]
    return lambda x, y, z: np.logical_or.reduce([np.abs(x - c) < 1.3 for c in cuts])


def book(stage, desk):
    """Open pages that arch from the middle; their letters burn."""
    stage.add(desk, brick(0, 9.5, -2, 106, 5, 70, 2), ['#5A1630', '#8E2233', '#C93A34', '#EA5F3F', '#FF9A66'])
    lines = lambda x, y, z: (np.abs((z + 40) % 9 - 4.5) < 1.4) & (np.abs(z + 2) < 24) & (np.abs(np.abs(x) - 25) < 16)
    for side in (-1, 1):
        page = ball(side * 25, 4, -2, 27, 18, 80) & brick(side * 25, 14, -2, 49, 30, 62, 1)
        stage.add(desk, page, ['#E0A640', '#FFD98A', '#FFF1C4', '#FFFBEA', '#FFFFFF'], [(lines, '#D9801F')], light=0.14, glows=True)


# --- rune springs ---

def pool(size=1.0):
    """Light that wells up in a ring of carved letters, seen from above; 128 pixels are 8 units."""
    canvas = Canvas(128, 128)
    x, y = canvas.x / size, canvas.y / size
    away = np.hypot(x, y)
    wave = turbulence('spring', 14)(x, y) - 0.5

    # The floor around it is wet with light, thinning out in steps.
    inside = np.hypot(canvas.x, canvas.y)
    wet = np.clip((62 - inside - 8 * wave) / 27, 0, 1) ** 1.7
    canvas.put(inside < 64, rgb('#8FDCDC'), np.ceil(wet * 5) / 5 * 0.36)

    # The carved ring, darker where it faces the lamp from below.
    canvas.put(away < 36, rgb('#DDFBF6'))
    canvas.put(away < 34.8, rgb('#2F5470'))
    canvas.put((away < 34.8) & (away > 33) & (y > x * 0.6), rgb('#1D3550'))
    for k, name in enumerate('SPRING'):
        turn = 90 - 60 * k
        place = math.radians(turn)
        for stroke in CAPITALS[name]:
            line = curve([(px * 0.125, (py + 6) * 0.115) for px, py in stroke], 1.9)
            carved = line.turn(turn - 90).move(27.6 * math.cos(place), 27.6 * math.sin(place))
            canvas.paint(carved.scale(size), '#C9FFF3')
        dot = math.radians(turn - 30)
        canvas.paint(circle(28 * math.cos(dot), 28 * math.sin(dot), 1.6).scale(size), '#7FD8D6')

    # Water: rings that run outwards, brightest where it rises.
    water = np.array([rgb(c) for c in ('#4FA9BC', '#72C9CF', '#A0E6E2', '#D4FBF3', '#FFFFFF')])
    level = 3.6 - away / 7.5 + 0.95 * np.cos((away + 4 * wave) / 2.9) * (away > 4)
    canvas.put(away < 21.5, rgb('#DDFBF6'))
    canvas.put(away < 20.3, water[np.clip(level, 0, 4).round().astype(int)])
    return canvas


def halo():
    canvas = Canvas(128, 128)
    away = np.hypot(canvas.x, canvas.y)
    light = np.clip(1 - away / 62, 0, 1) ** 1.4
    canvas.put(away < 62, (1, 1, 1), np.ceil(light * 12) / 12 * 0.85)
    return canvas


# --- crystals ---

def prism(stage, x, z, lean, nod, radius, length, shades):
    """Six sides and a slanted point, rooted in the ground."""
    planes = [(0, -1, 0, 2)]
    for k in range(6):
        a = math.radians(60 * k + 12)
        planes.append((math.sin(a), 0, math.cos(a), radius * (1.0 if k % 2 else 0.86)))
        planes.append((math.sin(a), 0.85, math.cos(a), 0.648 * length * (1.0 if k % 3 else 0.94)))
    stage.add(stage.root.child(x, 0, z, nod, 0, lean), facets(planes, length + 4), shades, line=shades[0], light=0.02)


CLUSTERS = {
    # tier's frame: (x, z, lean, nod, radius, length) of each crystal; the first ones stand behind
    2: [(2, -3, 4, -6, 6, 25), (-9, 1, -26, 4, 4.6, 17), (10, 2, 28, 6, 4.4, 15)],
    1: [(-4, -5, -8, -8, 6.4, 33), (8, -4, 16, -6, 5.6, 27), (-13, 1, -32, 4, 5, 20), (15, 2, 38, 6, 4.6, 18), (2, 6, 4, 18, 4.8, 15)],
    0: [(-1, -6, -2, -8, 7.4, 41), (11, -5, 18, -6, 6, 32), (-12, -4, -18, -4, 6, 33), (-15, 2, -40, 6, 4.6, 18), (15, 2, 40, 6, 4.6, 18), (6, 7, 12, 20, 5, 18), (-6, 7, -12, 20, 4.6, 15)],
    3: [(0, -6, 0, -8, 8.4, 47), (10, -6, 14, -8, 6.6, 38), (-10, -6, -14, -8, 6.6, 39), (15, -1, 34, 0, 5.6, 24), (-15, -1, -34, 0, 5.6, 25), (9, 7, 16, 20, 5.6, 22), (-9, 7, -16, 20, 5.6, 21), (0, 10, 0, 28, 5, 15)],
}
PURITY = {2: ['#1B2F6E', '#2A4FA0', '#3F78CC', '#6FA6E6', '#B4D6F8'], 1: ['#153A8C', '#2160BE', '#3A90E8', '#72BEF8', '#C4E8FF'],
          0: CRYSTAL, 3: ['#0F55C0', '#1E8CF0', '#52C0FF', '#A8EAFF', '#FFFFFF']}


def cluster(frame):
    stage = Stage(0, 64, 64, (0, -18), 24)
    random = dice('rubble', frame)
    for k in range(7 + 2 * len(CLUSTERS[frame])):
        a = k * 2.4
        r = (9 + 1.9 * len(CLUSTERS[frame])) * math.sqrt(random.uniform(0.4, 1))
        stage.add(stage.root.child(r * math.sin(a), 0, 0.6 * r * math.cos(a)), ball(0, 0, 0, random.uniform(2.5, 5), 3.4, 4), ROCK[:4], light=-0.1)
    for crystal in CLUSTERS[frame]:
        prism(stage, *crystal, PURITY[frame])
    return stage.draw()


def pictures():
    yield 'Art/Map/spelling_altar', altar()
    whole = pool()
    picture = whole.image()
    for k, corner in enumerate(((0, 0), (64, 0), (0, 64), (64, 64))):
        yield f'{FEATURES}cave_rune_spring_static_{k:02}', picture.crop((*corner, corner[0] + 64, corner[1] + 64))
    # The game lays it over the tiles at 0.74 of their size, and it must meet them.
    yield FEATURES + 'cave_rune_spring_static_128', pool(1 / 0.74)
    yield FEATURES + 'cave_rune_spring_mana_128', halo()
    for frame in range(4):
        yield f'{FEATURES}cave_prop_crystal_cluster_anim_{frame:02}', cluster(frame)
