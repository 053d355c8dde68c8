"""Chords by their symbols, and how voices move from one to the next."""

import itertools

from notes import ScoreError, step_of

# Semitones above the root. The first tones are the ones a chord can't do without.
KINDS = {
    '': (4, 0, 7), 'm': (3, 0, 7), '5': (0, 7), 'sus4': (5, 0, 7), 'sus2': (2, 0, 7), 'dim': (3, 6, 0), 'aug': (4, 8, 0),
    '7': (4, 10, 0, 7), 'm7': (3, 10, 0, 7), 'maj7': (4, 11, 0, 7), '7sus4': (5, 10, 0, 7), 'm7b5': (3, 10, 6, 0),
    'dim7': (3, 6, 9, 0), '6': (4, 9, 0, 7), 'm6': (3, 9, 0, 7), 'add9': (4, 2, 0, 7), 'madd9': (3, 2, 0, 7),
    '7b9': (4, 10, 1, 7), 'm9': (3, 10, 2, 7), 'maj9': (4, 11, 2, 7),
}


class Chord:
    """C, Am7, G/B: root, kind and, after a slash, the tone in the bass."""

    def __init__(self, symbol):
        self.symbol = symbol
        upper, _, bass = symbol.partition('/')
        size = 2 if upper[1:2] in ('#', 'b') else 1
        if upper[size:] not in KINDS:
            raise ScoreError(f'unknown chord "{symbol}"')
        self.root = step_of(upper[:size])
        self.tones = [(self.root + step) % 12 for step in KINDS[upper[size:]]]
        self.bass = step_of(bass) if bass else self.root

    def __contains__(self, number):
        return number % 12 in self.tones or number % 12 == self.bass

    def stack(self, low, size):
        """Chord tones upwards, the first one the bass at or above low."""
        tones = [low + (self.bass - low) % 12]
        while len(tones) < size:
            tones.append(next(n for n in range(tones[-1] + 1, tones[-1] + 13) if n % 12 in self.tones))
        return tones

    def bass_tone(self, which, low):
        """R the bass, 3 and 5 above it, 8 its octave."""
        bass = low + (self.bass - low) % 12
        if which == 'R':
            return bass
        if which == '8':
            return bass + 12
        if which == '3':
            return next((n for n in range(bass + 2, bass + 6) if n % 12 in self.tones), bass + 12)
        return next((n for n in (bass + 7, bass + 5, bass + 8, bass + 6) if n % 12 in self.tones), bass + 12)


def progression(text, beats):
    """'Dm | G/B G' to (start, length, chord); the chords of a bar share it evenly, % repeats the one before."""
    chords, bar = [], 0
    for part in text.strip().strip('|').split('|'):
        symbols = part.split()
        for index, symbol in enumerate(symbols):
            share = beats / len(symbols)
            chord = chords[-1][2] if symbol == '%' else Chord(symbol)
            chords.append((bar * beats + index * share, share, chord))
        bar += 1
    return chords, bar * beats


def _voicings(chord, count, low, high):
    needed = chord.tones[:min(count, 2 if len(chord.tones) < 4 else 3)]
    tones = [n for n in range(low, high + 1) if n % 12 in chord.tones]
    for voicing in itertools.combinations(tones, count):
        steps = {n % 12 for n in voicing}
        if all(tone in steps for tone in needed) and all(b - a <= 12 for a, b in zip(voicing, voicing[1:])) \
                and not any(b - a in (1, 13) for a, b in itertools.combinations(voicing, 2)):
            yield voicing


def _unease(before, after, bass_before, bass_after):
    """How awkward a change is: wide steps, and fifths or octaves that move side by side."""
    unease = sum(abs(b - a) + (2 if abs(b - a) > 5 else 0) for a, b in zip(before, after))
    old, new = (bass_before, *before), (bass_after, *after)
    for i, j in itertools.combinations(range(len(old)), 2):
        same = (old[j] - old[i]) % 12
        if same in (0, 7) and same == (new[j] - new[i]) % 12 and old[j] != new[j] and (old[i] - new[i]) % 12:
            unease += 9
    return unease


def lead_voices(chords, count, low, high):
    """One voicing for each chord, so that all voices together move as smoothly as they can."""
    middle = (low + high) / 2
    paths = last = None
    for chord in chords:
        options = list(_voicings(chord, count, low, high))
        if not options:
            raise ScoreError(f'{chord.symbol} has no {count} voices between {low} and {high}')
        step = {}
        for voicing in options:
            strain = 0.25 * abs(sum(voicing) / count - middle)
            if paths is None:
                step[voicing] = (strain, [voicing])
                continue
            cost, path = min(((cost + _unease(v, voicing, last.bass, chord.bass), path)
                              for v, (cost, path) in paths.items()), key=lambda found: found[0])
            step[voicing] = (cost + strain, path + [voicing])
        paths, last = step, chord
    return min(paths.values(), key=lambda found: found[0])[1]
