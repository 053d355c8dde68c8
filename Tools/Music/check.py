#!/usr/bin/python3
"""Checks the scores and the finished pieces: wrong notes, awkward harmony, length, loudness, silence, the loop's seam.

check.py [--scores] [--from FOLDER] [piece ...]"""

import argparse
import itertools
import pathlib
import sys

sys.dont_write_bytecode = True

import numpy as np

import make
import studio
from notes import pitch_name

# Seconds, as the game needs them.
LENGTH = {'bgm': (60, 120), 'combat': (90, 150), 'boss': (60, 90)}


# --- The score ---

def place(piece, beat):
    return f'bar {beat // piece.beats + 1:g}, beat {beat % piece.beats + 1:.3g}'


def strong(piece, beat):
    accents = (0, 2) if piece.beats == 4 else (0,)
    return any(abs(beat % piece.beats - accent) < .01 for accent in accents)


def strangers(piece):
    """Notes of a melody that fall on a strong beat, don't belong to the chord and don't step into it."""
    for part in piece.parts:
        if part.role not in ('melody', 'counter'):
            continue
        notes = sorted(part.notes, key=lambda n: n.start)
        for note, after in itertools.zip_longest(notes, notes[1:]):
            if note.length < .5 or not strong(piece, note.start) or note.pitch in piece.chord_at(note.start):
                continue
            if after and after.start - note.end < .3 and 0 < abs(after.pitch - note.pitch) <= 2 \
                    and after.pitch in piece.chord_at(after.start):
                continue
            yield f'{place(piece, note.start)}: {part.name} {pitch_name(note.pitch)} over {piece.chord_at(note.start).symbol}'


def parallels(piece):
    """The outer voices, highest melody and bass, going from fifth to fifth or from octave to octave."""
    basses = [n for part in piece.parts if part.role == 'bass' for n in part.notes]
    melodies = [(n, part) for part in piece.parts if part.role == 'melody' for n in part.notes]
    before = None
    for beat in range(int(piece.length)):
        above = [(n.pitch, part.name) for n, part in melodies if n.start <= beat + .01 < n.end - .01]
        below = [n.pitch for n in basses if n.start <= beat + .01 < n.end - .01]
        now = (*max(above), min(below)) if above and below else None
        if now and before and now[1] == before[1] and now[0] != before[0] and (now[2] - before[2]) % 12:
            gap = (now[0] - now[2]) % 12
            if gap in (0, 7) and gap == (before[0] - before[2]) % 12:
                yield f'{place(piece, beat)}: {now[1]} and bass in parallel {"fifths" if gap else "octaves"}'
        before = now or before


def frictions(piece):
    """Semitones between two players that last or stand on a strong beat."""
    notes = sorted(((n, part) for part in piece.parts if not part.instrument.drums and part.instrument.program != 116
                    for n in part.notes), key=lambda p: p[0].start)
    for index, (a, one) in enumerate(notes):
        for b, other in notes[index + 1:]:
            if b.start >= a.end:
                break
            overlap = min(a.end, b.end) - b.start
            chord = piece.chord_at(b.start)
            if min(a.pitch, b.pitch) % 12 == chord.bass and chord.bass not in chord.tones:
                continue                                 # the chords move over a bass that stays
            if abs(a.pitch - b.pitch) in (1, 13) and overlap >= (.9 if strong(piece, b.start) else 1.9):
                yield (f'{place(piece, b.start)}: {one.name} {pitch_name(a.pitch)} against {other.name} '
                       f'{pitch_name(b.pitch)} for {overlap:g} beats over {chord.symbol}')


# --- The sound ---

def silence(sound):
    """Seconds below -50 dBFS at the beginning and at the end."""
    loud = np.flatnonzero(np.abs(sound).max(1) > 10 ** (-50 / 20))
    return loud[0] / studio.RATE, (len(sound) - 1 - loud[-1]) / studio.RATE


def seam(sound):
    """How unusual the step from the last to the first sample, and the change of colour there, are in this piece: 1 is
    the strongest change anywhere."""
    step = np.abs(np.diff(sound, axis=0)).max(1)
    jump = np.abs(sound[0] - sound[-1]).max() / np.quantile(step, .9999)

    window = 2048
    shape = np.hanning(window)[:, None]
    colour = lambda start: np.log10(np.abs(np.fft.rfft(np.take(sound, range(start, start + window), 0, mode='wrap') * shape,
                                                       axis=0)).mean(1)[2:400] + 1e-3)
    change = lambda start: np.abs(colour(start - window) - colour(start)).mean()
    usual = [change(int(start)) for start in np.linspace(window, len(sound) - 2 * window, 400)]
    return jump, change(0) / max(usual)


def hear(name, loop, file):
    sound = studio.unpack(file)
    seconds, loud, peak = len(sound) / studio.RATE, studio.loudness(sound), 20 * np.log10(np.abs(sound).max())
    head, tail = silence(sound)
    print(f'{name}: {seconds:.2f} s, {loud:.1f} LUFS, peak {peak:.1f} dBFS, {file.stat().st_size / 1e6:.2f} MB, '
          f'silent {head:.2f} s before and {tail:.2f} s after')
    low, high = LENGTH[name.split('_')[0]]
    if not low <= seconds <= high:
        yield f'{seconds:.0f} s is not within {low} to {high}'
    if abs(loud - studio.LOUDNESS) > .5:
        yield f'{loud:.1f} LUFS'
    if peak > -.1:
        yield 'clips'
    if head > .06:
        yield 'begins late'
    if loop:
        jump, colour = seam(sound)
        print(f'    seam: step {jump:.2f}, colour {colour:.2f} of the strongest change elsewhere')
        if jump > 1 or colour > 1:
            yield 'the seam can be heard'
    elif tail > .6:
        yield 'a hole before the next piece'


def main():
    arguments = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    arguments.add_argument('piece', nargs='*')
    arguments.add_argument('--scores', action='store_true', help='only read the scores')
    arguments.add_argument('--from', dest='folder', type=pathlib.Path, default=make.AUDIO)
    options = arguments.parse_args()

    found = 0
    for name in options.piece or make.names():
        piece = make.load(name)
        faults = [*strangers(piece), *parallels(piece), *frictions(piece)]
        if not options.scores:
            faults += hear(name, piece.loop, options.folder / (name + '.ogg'))
        print(f'{name}: {len(faults) or "no"} faults', *faults, sep='\n    ')
        found += len(faults)
    sys.exit(found > 0)


if __name__ == '__main__':
    main()
