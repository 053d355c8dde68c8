"""What is worth picking up: gold, diamonds, chests and the carved tablets that carry words."""

import math

import numpy as np

from families._strokes import body_of
from noise import dice
from palette import GOLD, LEATHER, STEEL_RAMP, TIERS, WOOD, ramp
from shapes import box, curve, polygon, star
from solids import Solid, Stage, ball, brick, cone, facets, hoop

COIN = ['#8A4312', '#C97412', '#F2A51F', '#FFCB4A', '#FFEFA6']
GEM = ['#1447A8', '#1D78E0', '#3FA8FF', '#8FD6FF', '#E6FAFF']


def still(width=64, height=64, ground=(0, -22), tilt=32, **more):
    return Stage(0, width, height, ground, tilt, **more)


# --- gold ---

def coin(stage, x, y, z, nod=0, lean=0, r=9.5):
    where = stage.root.child(x, y, z, nod, 0, lean)
    raised = lambda px, py, pz: (py > 0) & (star(0, 0, 4, r * 0.5, r * 0.22).distance(px, pz) < 0)
    rim = lambda px, py, pz: (py > 0.8) & (np.hypot(px, pz) > r - 2.2) & (np.hypot(px, pz) < r - 1.2)
    stage.add(where, cone(0, -1.6, 1.6, 0, r, r), COIN, [(rim, COIN[1:3]), (raised, COIN[1:3])], light=0.1)


def heap(stage, name, wide, high, count, r):
    """A hill under a cover of coins."""
    random = dice('heap', name)
    stage.add(stage.root.child(), ball(0, 0, 0, wide - 2, high - 2, (wide - 2) * 0.7).cut_below(0), COIN[:3], line=False)
    for k in range(count):
        # Sunflower order covers the hill evenly, from the foot to the top.
        away, a = min(0.9, math.sqrt((count - k - 0.5) / count)), k * 2.39996 + 0.35
        x, z = wide * away * math.sin(a), wide * 0.7 * away * math.cos(a)
        y = high * math.sqrt(1 - away ** 2) + 1
        coin(stage, x, y, z, 38 * away * math.cos(a) + random.uniform(-14, 14), 38 * away * math.sin(a) + random.uniform(-14, 14), r)


def few_coins():
    stage = still(ground=(0, -8), tilt=36)
    coin(stage, -15, 2, -7, 4, 0, 14)
    coin(stage, 15, 2, -1, 0, 5, 14)
    coin(stage, -2, 6, 12, 14, -6, 14)
    return stage


def some_coins():
    stage = still(ground=(0, -10), tilt=36)
    for k in range(5):
        coin(stage, -13 + (k % 2), 2 + 3.8 * k, -8, 0, 0, 13)
    for k in range(3):
        coin(stage, 15 - (k % 2), 2 + 3.8 * k, -4, 0, 0, 13)
    coin(stage, 1, 3, 14, 12, -8, 13)
    return stage


def bag(stage, x=0, z=-3, size=1.0):
    place = stage.root.child(x, 0, z)
    sack = ball(0, 14 * size, 0, 20 * size, 15 * size, 17 * size).melt(cone(0, 20 * size, 36 * size, 0, 10 * size, 6 * size), 8).cut_below(0)
    sign = lambda px, py, pz: (pz > 0) & (star(0, 14 * size, 4, 9 * size, 4 * size).distance(px, py) < 0)
    stage.add(place, sack, LEATHER, [(sign, GOLD[2:4])], light=0.05)
    stage.add(place, hoop(0, 31 * size, 0, 7 * size, 2.2 * size), GOLD)
    stage.add(place, cone(0, 33 * size, 41 * size, 0, 6 * size, 11 * size).grow(0.6), LEATHER)


def bag_of_coins():
    stage = still(ground=(0, -20))
    bag(stage, size=1.15)
    coin(stage, -20, 2, 9, 6, 0, 9.5)
    coin(stage, 20, 2, 9, 0, 8, 9.5)
    return stage


def many_coins():
    stage = still(ground=(0, -19), tilt=36)
    for x, z, count in ((0, -13, 9), (-19, -8, 6), (19, -9, 4), (-9, 7, 3), (11, 8, 2)):
        for k in range(count):
            coin(stage, x + 0.8 * math.sin(2.1 * k + x), 2 + 3.8 * k, z, 0, 0, 10)
    return stage


def hoard():
    """A hill of gold with a cup and a ruby."""
    stage = still(ground=(0, -15))
    heap(stage, 'hoard', 25, 23, 25, 8.5)
    cup = stage.root.child(-9, 21, 0, 0, 0, -14)
    stage.add(cup, cone(0, -4, 3, 0, 4.5, 2) | cone(0, 3, 16, 0, 5, 8.5) , GOLD, [(lambda x, y, z: np.hypot(x, z) < 6.8, COIN[0])], light=0.1)
    jewel(stage, 13, 20, 6, 10, RUBY)
    return stage


def bars():
    stage = still(ground=(0, -17), tilt=30)
    bar = facets([(0, 1, 0, 4.6), (0, -1, 0, 4.6), (1, 0.3, 0, 12.4), (-1, 0.3, 0, 12.4), (0, 0.3, 1, 7.4), (0, 0.3, -1, 7.4)], 18)
    stamp = lambda x, y, z: (y > 4) & (np.abs(x) < 6) & (np.abs(z) < 2.4)
    for x, y, z in ((-13.5, 5, -9), (13.5, 5, -9), (-13.5, 5, 8), (13.5, 5, 8), (0, 14.8, -8), (0, 14.8, 7), (0, 24.6, -1)):
        stage.add(stage.root.child(x, y, z, 0, 3 * math.sin(x + z)), bar, COIN, [(stamp, COIN[2:4])], light=0.06)
    return stage


# --- diamonds ---

def jewel(stage, x, y, z, size, shades=GEM, lean=0, turn=12, nod=8):
    """A brilliant: table, crown and point."""
    k = size / 12
    planes = [(0, 1, 0, 6.5 * k)]
    for i in range(8):
        a = math.radians(45 * i + 22.5)
        planes += [(math.sin(a), 0.95, math.cos(a), 9.6 * k), (math.sin(a), -1.05, math.cos(a), 8.2 * k)]
    place = stage.root.child(x, y, z, nod, turn, lean)
    stage.add(place, facets(planes, 14 * k), shades, line=shades[0], light=0.04)


def gleam(stage, canvas, x, y, r):
    canvas.paint(polygon([(x + r, y), (x + r * 0.2, y + r * 0.2), (x, y + r), (x - r * 0.2, y + r * 0.2),
                          (x - r, y), (x - r * 0.2, y - r * 0.2), (x, y - r), (x + r * 0.2, y - r * 0.2)]), '#FFFFFF')
    return canvas


def few_diamonds():
    stage = still(ground=(0, 0), tilt=20)
    jewel(stage, 0, -1, 0, 24)
    return gleam(stage, stage.draw(), 13, 15, 9)


def many_diamonds():
    stage = still(ground=(0, -6), tilt=24)
    jewel(stage, -13, 0, 0, 15, lean=-16)
    jewel(stage, 14, 0, 3, 15, lean=16, turn=30)
    jewel(stage, 0, 15, -6, 16)
    return gleam(stage, stage.draw(), 8, 18, 8)


def heap_of_diamonds():
    stage = still(ground=(0, -13), tilt=28)
    for x, y, z, size, lean in ((-18, 1, -4, 11, -20), (18, 1, -4, 11, 22), (-9, 3, 8, 12, -8), (10, 3, 8, 12, 10), (0, 9, -6, 13, 0),
                                (-12, 14, -8, 12, -14), (12, 14, -8, 12, 14), (0, 24, -8, 14, 0)):
        jewel(stage, x, y, z, size, lean=lean, turn=x * 3)
    return gleam(stage, gleam(stage, stage.draw(), 8, 22, 8), -17, 6, 6)


# --- chests ---

def chest(body, band, lock, bands, shut='#2A1426'):
    """A closed chest as wide as the picture; bands: (from the middle, half width) of its metal."""
    stage = Stage(-27, 64, 64, (1, -18), 32)
    root = stage.root
    belt = lambda x: np.logical_or.reduce([np.abs(np.abs(x) - middle) < half for middle, half in bands] + [np.abs(x) > 99])
    edges = lambda x, y, z: belt(x) | (y < 3) | (np.abs(y - 19) < 2) | ((np.abs(x) > 20) & (np.abs(z) > 12))
    planks = lambda x, y, z: np.abs((y - 3) % 8 - 0.4) < 0.8
    stage.add(root.child(), brick(0, 10.5, 0, 46, 21, 30, 1.5), body, [(planks, body[:2]), (edges, band)], light=-0.06)
    # The lid is half a barrel, a little wider than the box.
    barrel = cone(0, -23.6, 23.6, 0, 16, 16).grow(0.4)
    lid = Solid(lambda x, y, z: np.maximum(barrel.distance(x, y, z), x), (0, 0, 0), barrel.reach)
    seams = lambda x, y, z: np.abs((np.degrees(np.arctan2(z, -x)) + 9) % 36 - 18) < 3
    rims = lambda x, y, z: belt(y) | (np.abs(y) > 21.4) & (np.hypot(x, z) > 12.5) | (x > -2.6)
    stage.add(root.child(0, 20, 0, lean=90), lid, body, [(seams, body[:2]), (rims, band)], light=0.02)
    hole = lambda x, y, z: (np.hypot(x, y - 1.4) < 2) | ((np.abs(x) < 1.1) & (y < 1) & (y > -4))
    stage.add(root.child(0, 17, 16.5), brick(0, 0, 0, 12, 13, 4, 1.5), lock, [(hole, shut)], light=0.1)
    return stage


RUBY = ['#7A1238', '#B81844', '#EE3A60', '#FF7A8C', '#FFCED0']
CRYSTAL = ['#1D55B0', '#2E8BE0', '#55BDFF', '#9CE4FF', '#F2FDFF']


# --- relic tablets ---

def tablet(tier):
    """A slab with a carved letter; better ones get a groove, corners, stones and light."""
    shades = ramp(TIERS[tier - 1], depth=0.55, lift=0.45)
    stage = Stage(0, 112, 112, (0, -4), 12)
    slab = stage.root.child(nod=-4)
    letter = body_of('A').scale(0.56).move(0, 3)
    cut = letter.grow(2.2)
    front = lambda shape: lambda x, y, z: (z > 0) & (shape.distance(x, y) < 0)
    carved = [(front(cut), shades[4] if tier < 3 else shades[0]),
              (lambda x, y, z: front(cut)(x, y, z) & (cut.distance(x - 1.8, y + 2) > 0), shades[0] if tier < 3 else '#0B1020'),
              (front(letter), '#1B2444' if tier == 1 else '#33509A' if tier == 2 else '#FFFFFF')]
    if tier == 1:
        crack = curve([(35, 20), (26, 12), (29, 2), (22, -6)], [3, 2.4, 2, 0.6]) | curve([(-22, -46), (-18, -36), (-23, -30)], [3, 2, 0.6])
        carved.insert(0, (front(crack), shades[0]))
    if tier > 2:
        carved.insert(0, (front(box(0, 0, 58, 80, 6).shell(2.6)), shades[:3]))
    stage.add(slab, brick(0, 0, 0, 70, 92, 14, 9), shades, carved, light=-0.1)
    if tier > 4:
        metal = STEEL_RAMP if tier < 7 else GOLD if tier == 7 else ['#B8660F', '#F0A01E', '#FFE08A', '#FFF6D0', '#FFFFFF']
        for x in (-1, 1):
            for y in (-1, 1):
                stage.add(slab, brick(x * 28, y * 39, 0, 18, 18, 19, 4) - brick(x * 21, y * 32, 0, 12, 12, 30, 3), metal, light=0.05)
                if tier == 8:
                    jewel(stage, x * 29, y * 38, 12, 7, RUBY, nod=60)
    if tier > 5:
        jewel(stage, 0, 46, 5, 12, GEM if tier == 6 else RUBY, nod=50)
    return stage.draw(3)


def pictures():
    gold, gems, boxes = 'Art/Items/Gold/', 'Art/Items/Diamond/', 'Art/Items/Chests/'
    for name, draw in (('fewcoin', few_coins), ('somecoin', some_coins), ('abagcoin', bag_of_coins), ('manycoins', many_coins),
                       ('abighoardcoins', hoard), ('astackofgoldbars', bars)):
        yield gold + name, draw().draw()
    for name, draw in (('fewdiamond', few_diamonds), ('manydiamond', many_diamonds), ('somanydiamond', heap_of_diamonds)):
        yield gems + name, draw()
    yield boxes + 'simplebox', chest(WOOD, WOOD[:3], STEEL_RAMP, []).draw()
    yield boxes + 'advancebox', chest(WOOD, STEEL_RAMP, GOLD, [(12, 2.6)]).draw()
    yield boxes + 'goldbox', chest(GOLD, ['#8E2233', '#C93A34', '#EA5F3F'], STEEL_RAMP, [(12, 2)]).draw()
    yield boxes + 'diamondbox', chest(CRYSTAL, GOLD, GOLD, [(12, 1.6)]).draw()
    for tier in range(1, 9):
        yield f'Art/Items/RelicDrop/relic_drop_t{tier}', tablet(tier)
