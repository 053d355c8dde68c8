#!/usr/bin/python3
"""A piece of cave, put together from the tiles by the game's own rules: cave_preview.py OUT.png [--seed N]"""

import argparse
import random
import sys

from PIL import Image

sys.dont_write_bytecode = True
from sheet import RESOURCES, at_game_size

ROOT = RESOURCES / 'Art/MapTiles/Cave/atlas_tiles_cave_a'
BRIGHTNESS, BEHIND = 0.8, '#121829'
TOP, BOTTOM, LEFT, RIGHT = [1, 2, 3, 4], [15, 16, 17, 18], [6, 8, 10, 12], [7, 9, 11, 13]
# Neighbours that are floor (1 above, 2 right, 4 below, 8 left) -> wall pieces to choose from.
GROUPS = {1: BOTTOM, 2: LEFT, 4: TOP, 8: RIGHT}
CONCAVE = {3: 'sw', 6: 'nw', 9: 'se', 12: 'ne'}
INNER = {3: 'bl', 6: 'tl', 9: 'br', 12: 'tr'}
# The quarters of a cell: the two sides they touch, the way to the corner, and their pixels. The lower ones are
# higher, because they hold the rock's face and its edge.
QUARTERS = {3: (1, 1, (32, 0, 64, 25)), 6: (1, -1, (32, 25, 64, 64)), 12: (-1, -1, (0, 25, 32, 64)), 9: (-1, 1, (0, 0, 32, 25))}


def picked(group, x, y, mask, salt=0):
    value = (x * 73856093) ^ (y * 19349663) ^ (mask * 83492791) ^ (salt * 265443576)
    value = (value + 2 ** 31) % 2 ** 32 - 2 ** 31
    return group[abs(value) % len(group)]


def cave(is_floor, columns, rows, seed=1):
    """A picture of the cells 0..columns, 0..rows; y points up."""
    load = lambda name: Image.open(ROOT / (name + '.png')).convert('RGBA')
    floors = [load(f'floor_16/slices_64/floor_{i:02}') for i in range(16)]
    walls = [load(f'wall_ring_20/slices_64/wall_{i:02}') for i in range(20)]
    dice = random.Random(seed)
    result = Image.new('RGBA', (columns * 64, rows * 64))
    for y in range(rows):
        for x in range(columns):
            put = lambda tile: result.alpha_composite(tile, (x * 64, (rows - 1 - y) * 64))
            if is_floor(x, y):
                put(dice.choice(floors))
                continue
            mask = is_floor(x, y + 1) + 2 * is_floor(x + 1, y) + 4 * is_floor(x, y - 1) + 8 * is_floor(x - 1, y)
            corners = [q for q, (dx, dy, _) in QUARTERS.items() if is_floor(x + dx, y + dy) and not mask & q]
            straight = lambda side: walls[GROUPS[side][0]]
            if mask == 0 and not corners:
                continue
            base = None
            if mask == 0:
                base = load('junction_64/wall_inner_' + INNER[corners[0]])
            elif mask in CONCAVE:
                base = load('concave_64/wall_concave_' + CONCAVE[mask])
            elif mask in GROUPS:
                base = walls[picked(GROUPS[mask], x, y, mask)]
            put(dice.choice(floors))
            if base and len(corners) == (mask == 0):
                put(base)
                continue
            for quarter, (_, _, pixels) in QUARTERS.items():
                touching = mask & quarter
                if touching == quarter:
                    piece = load('concave_64/wall_concave_' + CONCAVE[quarter])
                elif touching:
                    piece = base or straight(touching)
                elif quarter in corners:
                    piece = load('junction_64/wall_inner_' + INNER[quarter])
                elif quarter ^ 5 in corners:       # the rock of the next cell goes on here
                    piece = straight((quarter ^ 5) & 5)
                elif mask == 0 and quarter ^ 10 in corners:
                    piece = straight((quarter ^ 10) & 10)
                else:
                    piece = base
                result.alpha_composite(piece.crop(pixels), (x * 64 + pixels[0], (rows - 1 - y) * 64 + pixels[1]))
    return result


def seen(picture):
    """As the player sees it: darkened by the default brightness, before the colour behind the map."""
    r, g, b, a = picture.split()
    dim = Image.merge('RGBA', [c.point(lambda v: round(v * BRIGHTNESS)) for c in (r, g, b)] + [a])
    ground = Image.new('RGBA', dim.size, BEHIND)
    ground.alpha_composite(dim)
    return at_game_size(ground, ground.width / 16)


SAMPLE = """
####..############
####..############
#........####....#
#........####....#
#................#
#................#
#........####....#
#####.#######....#
#####.###########.
####...........##.
####..#.##.....##.
####...........##.
##################
""".split()


def main():
    arguments = argparse.ArgumentParser(description=__doc__)
    arguments.add_argument('out')
    arguments.add_argument('--seed', type=int, default=1)
    options = arguments.parse_args()
    rows, columns = len(SAMPLE), len(SAMPLE[0])
    is_floor = lambda x, y: 0 <= x < columns and 0 <= y < rows and SAMPLE[rows - 1 - y][x] == '.'
    seen(cave(is_floor, columns, rows, options.seed)).convert('RGB').save(options.out)


if __name__ == '__main__':
    main()
