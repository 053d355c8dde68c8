#!/usr/bin/python3
"""Plays the game's music and writes it to Resources/Audio: all pieces, or those named.

make.py [--to FOLDER] [--midi FOLDER] [--mix] [piece ...]"""

import argparse
import importlib
import pathlib
import sys

HERE = pathlib.Path(__file__).resolve().parent
sys.path.insert(0, str(HERE))
sys.dont_write_bytecode = True

import band
import studio
from notes import ScoreError

AUDIO = HERE.parents[1] / 'Resources' / 'Audio'


def names():
    return sorted(p.stem for p in (HERE / 'pieces').glob('*.py'))


def load(name):
    """The piece that pieces/NAME.py writes down."""
    try:
        piece = importlib.import_module('pieces.' + name).piece
    except ScoreError as fault:
        sys.exit(f'{name}: {fault}')
    piece.name = name
    return piece


def main():
    arguments = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    arguments.add_argument('piece', nargs='*', help='one of: ' + ', '.join(names()))
    arguments.add_argument('--to', type=pathlib.Path, default=AUDIO)
    arguments.add_argument('--midi', type=pathlib.Path, help='write the scores there and play nothing')
    arguments.add_argument('--mix', action='store_true', help='tell how loud each part came from its player')
    options = arguments.parse_args()
    unknown = set(options.piece) - set(names())
    if unknown:
        arguments.error('no such piece: ' + ', '.join(sorted(unknown)))

    for name in options.piece or names():
        piece = load(name)
        if options.midi:
            options.midi.mkdir(parents=True, exist_ok=True)
            (options.midi / (name + '.mid')).write_bytes(band.midi(piece))
            continue
        report = (lambda part, own: print(f'  {part.name:14} {own:6.1f} LUFS, set to {part.level:+g}')) if options.mix else None
        sound = studio.master(piece, studio.mix(piece, report))
        file = options.to / (name + '.ogg')
        file.parent.mkdir(parents=True, exist_ok=True)
        studio.pack(sound, file)
        print(f'{name}: {len(sound) / studio.RATE:.1f} s, {studio.loudness(sound):.1f} LUFS, {file.stat().st_size / 1e6:.2f} MB',
              flush=True)


if __name__ == '__main__':
    main()
