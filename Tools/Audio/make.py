#!/usr/bin/python3
"""Synthesises the game's sound effects into Resources/Audio/: all of them, or the families named.

make.py [--to FOLDER] [family ...]"""

import argparse
import importlib
import pathlib
import sys
import wave

import numpy as np
from scipy import ndimage

HERE = pathlib.Path(__file__).resolve().parent
sys.path.insert(0, str(HERE))
sys.dont_write_bytecode = True

import sound  # noqa: E402

PEAK = 10 ** (-1 / 20)    # no sample is higher
BASS = 110        # Hz; dozens of sounds play at once, below this they would only boom
AUDIBLE = 0.03    # of the peak; a sound starts where it first gets so loud

# How loud the sounds of each family are, in dB (Sound.loudness). A letter's death is two sounds, each played 2 dB
# louder than this, and a boss has to stand out from it.
LOUDNESS = {'basics': -16, 'bosses': -11, 'creatures': -18, 'interface': -19, 'rewards': -16, 'skills': -18,
            'weapons': -18.5}
# Softer than their family by so many dB: what sounds many times a second, or for many enemies at once.
SOFTER = {'weapon_fire_r2': 4, 'weapon_hit_r2': 3, 'weapon_hit_r5': 4, 'weapon_loop_r5': 8,
          'skill_summon_minion_fire': 3, 'skill_summon_minion_hit': 4, 'skill_summon_pet_fire': 3,
          'skill_summon_pet_hit': 4, 'skill_summon_turret_fire': 3, 'skill_summon_turret_hit': 4,
          'skill_chain_lightning_hit': 4}


def loudness_of(family, name):
    return LOUDNESS[family] - SOFTER.get(name, 0)


def families():
    return sorted(p.stem for p in (HERE / 'families').glob('*.py'))


def sounds_of(family):
    return importlib.import_module('families.' + family).SOUNDS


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


def limited(samples):
    """Turned down for a few milliseconds around each sample that would be above PEAK."""
    room = np.minimum(1, PEAK / np.maximum(np.abs(samples), 1e-9))
    width = int(0.004 * sound.RATE)
    window = np.hanning(2 * width + 1)
    room = ndimage.minimum_filter1d(room, 2 * width + 1, mode='wrap')  # a loop's end runs into its beginning
    return samples * ndimage.convolve1d(room, window / window.sum(), mode='wrap')


def at_loudness(samples, wanted):
    gain = 1.0
    for _ in range(10):  # the limiter takes away some of each gain
        gain *= 10 ** ((wanted - sound.Sound(limited(samples * gain)).loudness()) / 20)
    return limited(samples * gain)


def render(make, family):
    """The finished samples of one sound, as 16-bit numbers."""
    name = make.__name__
    sound.dice(name)
    seconds, raw = make()
    samples = (finish_loop if '_loop_' in name else finish_once)(seconds, raw)
    return np.round(at_loudness(samples, loudness_of(family, name)) * 32767).astype('<i2')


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
        sounds = sounds_of(family)
        for make in sounds:
            write(options.to / f'{make.__name__}.wav', render(make, family))
        print(f'{family}: {len(sounds)} sounds', flush=True)


if __name__ == '__main__':
    main()
