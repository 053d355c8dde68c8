#!/usr/bin/python3
"""Synthesises the game's sound effects into Resources/Audio/: all of them, or the families named.

make.py [--to FOLDER] [family ...]"""

import argparse
import importlib
import pathlib
import sys
import wave

import numpy as np

HERE = pathlib.Path(__file__).resolve().parent
sys.path.insert(0, str(HERE))
sys.dont_write_bytecode = True

import sound  # noqa: E402

PEAK = 10 ** (-6 / 20)
BASS = 110        # Hz; dozens of sounds play at once, below this they would only boom
AUDIBLE = 0.03    # of the peak; a sound starts where it first gets so loud


def families():
    return sorted(p.stem for p in (HERE / 'families').glob('*.py'))


def finish_once(seconds, raw):
    """Cut to length, without silence in front and with a soft end."""
    samples = raw.high(BASS, order=3).samples
    loud = np.abs(samples) > AUDIBLE * np.max(np.abs(samples))
    samples = sound.Sound(samples[max(0, np.argmax(loud) - 8):]).cut(seconds).samples
    head, tail = 8, int(min(0.25 * seconds, 0.06) * sound.RATE)
    samples[:head] *= np.linspace(0, 1, head, endpoint=False)
    samples[-tail:] *= 0.5 + 0.5 * np.cos(np.linspace(0, np.pi, tail))
    return samples


def finish_loop(seconds, raw):
    """The last of several equal rounds: filters have settled, so the end runs into the beginning."""
    rounds = np.tile(raw.last(seconds).samples, 3)
    return sound.Sound(rounds).high(BASS, order=3).last(seconds).samples


def render(make):
    """The finished samples of one sound, as 16-bit numbers."""
    name = make.__name__
    sound.dice(name)
    seconds, raw = make()
    samples = (finish_loop if '_loop_' in name else finish_once)(seconds, raw)
    return np.round(samples * (PEAK * 32767 / np.max(np.abs(samples)))).astype('<i2')


def write(path, samples):
    with wave.open(str(path), 'wb') as file:
        file.setnchannels(1)
        file.setsampwidth(2)
        file.setframerate(sound.RATE)
        file.writeframes(samples.tobytes())


def main():
    arguments = argparse.ArgumentParser(description=__doc__)
    arguments.add_argument('family', nargs='*', help='one of: ' + ', '.join(families()))
    arguments.add_argument('--to', type=pathlib.Path, default=HERE.parents[1] / 'Resources' / 'Audio')
    options = arguments.parse_args()
    unknown = set(options.family) - set(families())
    if unknown:
        arguments.error('no such family: ' + ', '.join(sorted(unknown)))
    options.to.mkdir(parents=True, exist_ok=True)
    for family in options.family or families():
        sounds = importlib.import_module('families.' + family).SOUNDS
        for make in sounds:
            write(options.to / f'{make.__name__}.wav', render(make))
        print(f'{family}: {len(sounds)} sounds', flush=True)


if __name__ == '__main__':
    main()
