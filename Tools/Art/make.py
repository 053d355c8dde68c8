#!/usr/bin/python3
"""Redraws the game's pictures into Resources/: all of them, or the families named.

make.py [--to FOLDER] [family ...]"""

import argparse
import importlib
import multiprocessing
import pathlib
import sys

HERE = pathlib.Path(__file__).resolve().parent
sys.path.insert(0, str(HERE))
sys.dont_write_bytecode = True


def families():
    return sorted(p.stem for p in (HERE / 'families').glob('*.py') if not p.stem.startswith('_'))


def pictures(family):
    """(path below Resources without extension, picture) of a family."""
    for path, picture in importlib.import_module('families.' + family).pictures():
        yield path, picture.image() if hasattr(picture, 'image') else picture


def write(family, target):
    count = size = 0
    for path, picture in pictures(family):
        file = target / (path + '.png')
        file.parent.mkdir(parents=True, exist_ok=True)
        picture.convert('RGBA').save(file, optimize=True)
        count, size = count + 1, size + file.stat().st_size
    return f'{family}: {count} pictures, {size / 1024:.0f} KB'


def main():
    arguments = argparse.ArgumentParser(description=__doc__)
    arguments.add_argument('family', nargs='*', help='one of: ' + ', '.join(families()))
    arguments.add_argument('--to', type=pathlib.Path, default=HERE.parents[1] / 'Resources')
    options = arguments.parse_args()
    unknown = set(options.family) - set(families())
    if unknown:
        arguments.error('no such family: ' + ', '.join(sorted(unknown)))
    with multiprocessing.Pool(4) as pool:
        tasks = [pool.apply_async(write, (f, options.to)) for f in options.family or families()]
        for task in tasks:
            print(task.get(), flush=True)


if __name__ == '__main__':
    main()
