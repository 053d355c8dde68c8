#!/usr/bin/python3
"""Measures every key of every instrument and writes to tuning.txt by how many cents the sound font is out of tune.

Some of its samples are a quarter tone sharp or flat. band.py sets them right. Run this again after a change of font, or
when a player gets another program."""

import sys

sys.dont_write_bytecode = True

import numpy as np

import band
import instruments
import studio
from notes import pitch, pitch_name

HARMONICS = (1, 2, 3, 4)
FINE = 1 << 19                 # points of the spectrum
AUDIBLE = 3                    # cents


def off(sound, number):
    """Cents by which a note is too high: where most of the power of its harmonics lies."""
    power = np.abs(np.fft.rfft(sound * np.hanning(len(sound)), FINE)) ** 2
    cents = np.arange(-90, 91)
    found = np.zeros(len(cents))
    for harmonic in HARMONICS:
        place = 440 * 2 ** ((number - 69 + cents / 100) / 12) * harmonic * FINE / studio.RATE
        found += np.interp(place, np.arange(len(power)), power, right=0)
    best = found.argmax()
    near = slice(max(0, best - 25), best + 26)
    return round((cents[near] * found[near]).sum() / (found[near].sum() + 1e-20))


def keys_of(player):
    """{key: cents} of a player, each key held for a second and a half."""
    keys = range(pitch(player.low), pitch(player.high) + 1)
    piece = band.Piece(60, 'C |' * len(keys) + 'C')
    part = piece.part(player, 'tuner')
    part.tuned = False
    for index, number in enumerate(keys):
        part.play(index + 1, f'{pitch_name(number)}q. rh r', 'f')
    sound = studio.play(piece, part).mean(1)
    starts = [studio.AHEAD + int((4 * index + .12) * studio.RATE) for index in range(len(keys))]
    return {number: off(sound[start:][:int(1.3 * studio.RATE)], number) for number, start in zip(keys, starts)}


def main():
    programs = {}
    for player in vars(instruments).values():
        if isinstance(player, instruments.Instrument) and not player.drums and player != instruments.TAIKO:
            programs.setdefault(player.program, {}).update(keys_of(player))
    with band.TUNING.open('w') as file:
        for program, keys in sorted(programs.items()):
            wrong = [f'{pitch_name(number)}{cents:+}' for number, cents in sorted(keys.items()) if abs(cents) >= AUDIBLE]
            if wrong:
                print(program, *wrong, file=file)


if __name__ == '__main__':
    main()
