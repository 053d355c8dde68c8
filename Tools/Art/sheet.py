#!/usr/bin/python3
"""Shows pictures as the player sees them: at game size on the cave floor.

sheet.py OUT.png PATH... [--width U] [--zoom N] [--tint RRGGBB] [--columns N]

PATH is a picture or folder below Resources/ (wildcards welcome) or any PNG file. --width is the
width in the world (u) at which the game shows it; without it 64 pixels are 1 u. --zoom 1 is the
ordinary view on a screen of 1080 lines, 2.3 the closest."""

import argparse
import pathlib
import sys

from PIL import Image, ImageChops

sys.dont_write_bytecode = True
import palette

RESOURCES = pathlib.Path(__file__).resolve().parents[2] / 'Resources'
PIXELS_PER_UNIT = 1080 / 28


def at_game_size(picture, width_in_units, zoom=1.0, tint=None):
    """Scaled as the game does it: hard pixels when enlarged, averaged when made smaller."""
    width = max(1, round(width_in_units * PIXELS_PER_UNIT * zoom))
    height = max(1, round(picture.height * width / picture.width))
    if tint:
        picture = ImageChops.multiply(picture, Image.new('RGBA', picture.size, '#' + tint + 'FF'))
    enlarged = max(1, -(-4 * width // picture.width)) if width > picture.width / 4 else 1
    picture = picture.convert('RGBa').resize((picture.width * enlarged, picture.height * enlarged), Image.NEAREST)
    return picture.resize((width, height), Image.BOX).convert('RGBA')


def found(paths):
    for text in paths:
        if pathlib.Path(text).is_file():
            yield pathlib.Path(text)
            continue
        matches = {p for pattern in (text, text + '.png') for p in RESOURCES.glob(pattern)}
        for match in sorted(matches):
            yield from sorted(match.rglob('*.png')) if match.is_dir() else [match]


def sheet(pictures, columns, gap=8, ground=palette.FLOOR):
    columns = min(columns, len(pictures))
    width, height = max(p.width for p in pictures) + gap, max(p.height for p in pictures) + gap
    rows = -(-len(pictures) // columns)
    result = Image.new('RGBA', (columns * width + gap, rows * height + gap), ground)
    for i, picture in enumerate(pictures):
        x, y = gap + i % columns * width, gap + i // columns * height
        result.alpha_composite(picture, (x + (width - gap - picture.width) // 2, y + (height - gap - picture.height) // 2))
    return result.convert('RGB')


def main():
    arguments = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    arguments.add_argument('out')
    arguments.add_argument('path', nargs='+')
    arguments.add_argument('--width', type=float)
    arguments.add_argument('--zoom', type=float, default=1)
    arguments.add_argument('--tint')
    arguments.add_argument('--columns', type=int, default=10)
    options = arguments.parse_args()
    files = list(found(options.path))
    if not files:
        arguments.error('no such picture')
    pictures = [Image.open(f).convert('RGBA') for f in files]
    sheet([at_game_size(p, options.width or p.width / 64, options.zoom, options.tint) for p in pictures],
          options.columns).save(options.out)


if __name__ == '__main__':
    main()
