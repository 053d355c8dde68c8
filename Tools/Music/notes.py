"""Lines of notes, written as text.

    Line('mf D4q E4 A4h | D5q. C5e B4h | <F4,A4>w')

A note is a letter with # or b, an octave (C4 is middle C) and a length: w h q e s for whole to sixteenth, with dots
for dotted and t for a triplet. A length holds until the next one. r is a rest, | checks that a bar is full.
Behind a note: ' short, ^ accented, ~ tied to the next note of the same pitch.
Between notes: ppp … fff set the force, < and > lead to the next one step by step."""

import dataclasses
import re

FORCE = {'ppp': .26, 'pp': .36, 'p': .46, 'mp': .56, 'mf': .66, 'f': .77, 'ff': .88, 'fff': .97}
LENGTH = {'w': 4.0, 'h': 2.0, 'q': 1.0, 'e': 0.5, 's': 0.25}
STEP = {'C': 0, 'D': 2, 'E': 4, 'F': 5, 'G': 7, 'A': 9, 'B': 11}
NAMES = ('C', 'C#', 'D', 'Eb', 'E', 'F', 'F#', 'G', 'Ab', 'A', 'Bb', 'B')

TOKEN = re.compile(r"(?P<what>r|[A-G][#b]?\d|<[^>\s]+>)(?P<length>[whqes]t?\.*)?(?P<marks>['^~]*)$")


class ScoreError(Exception):
    pass


def step_of(name):
    return (STEP[name[0]] + {'': 0, '#': 1, 'b': -1}[name[1:]]) % 12


def pitch(name):
    """MIDI number: D4 is 62."""
    return STEP[name[0]] + {'': 0, '#': 1, 'b': -1}[name[1:-1]] + 12 * (int(name[-1]) + 1)


def pitch_name(number):
    return NAMES[number % 12] + str(number // 12 - 1)


def length(text):
    beats = LENGTH[text[0]]
    if 't' in text:
        beats *= 2 / 3
    return beats * (2 - 0.5 ** text.count('.'))


@dataclasses.dataclass
class Note:
    start: float               # in beats
    length: float
    pitch: int
    force: float | None = None   # 0 to 1; None takes that of the place where the line is played
    short: bool = False
    accent: bool = False

    @property
    def end(self):
        return self.start + self.length


class Line:
    """Notes and the time they take. Lines are added and repeated like lists; none is ever changed."""

    def __init__(self, text='', beats=4):
        self.notes, self.length = [], 0.0
        if text:
            self._read(text, beats)

    def _read(self, text, beats):
        now, size, force, tied = 0.0, 1.0, None, set()
        ramp = None                                      # (index of its first note, force there)
        for token in text.split():
            if token == '|':
                if abs(now / beats - round(now / beats)) > 1e-6:
                    raise ScoreError(f'bar {now // beats + 1:g} of this line ends at beat {now % beats:g}: {text.strip()}')
            elif token in FORCE:
                if ramp:
                    self._lead(*ramp, FORCE[token])
                force, ramp = FORCE[token], None
            elif token in '<>':
                ramp = (len(self.notes), force)
            else:
                match = TOKEN.match(token)
                if not match:
                    raise ScoreError(f'what is "{token}"?')
                size = length(match['length']) if match['length'] else size
                marks = match['marks']
                names = [] if match['what'] == 'r' else match['what'].strip('<>').split(',')
                held = set()
                for name in names:
                    number = pitch(name)
                    if number in tied:
                        last = next(n for n in reversed(self.notes) if n.pitch == number)
                        last.length += size
                    else:
                        self.notes.append(Note(now, size, number, force, "'" in marks, '^' in marks))
                    if '~' in marks:
                        held.add(number)
                tied = held
                now += size
        self.length = now

    def _lead(self, first, start, end):
        notes = self.notes[first:]
        span = notes[-1].end - notes[0].start if notes else 0
        for note in notes:
            note.force = start + (end - start) * (note.start - notes[0].start) / span

    def _with(self, notes, span):
        line = Line()
        line.notes, line.length = notes, span
        return line

    def _each(self, **change):
        return self._with([dataclasses.replace(n, **{k: f(n) for k, f in change.items()}) for n in self.notes],
                          self.length)

    def __add__(self, other):
        later = [dataclasses.replace(n, start=n.start + self.length) for n in other.notes]
        return self._with(self.notes + later, self.length + other.length)

    def __mul__(self, times):
        line = Line()
        for _ in range(times):
            line = line + self
        return line

    def up(self, semitones):
        return self._each(pitch=lambda n: n.pitch + semitones)

    def octave(self, count):
        return self.up(12 * count)

    def slower(self, factor):
        line = self._each(start=lambda n: n.start * factor, length=lambda n: n.length * factor)
        line.length = self.length * factor
        return line

    def short(self):
        return self._each(short=lambda n: True)

    def part(self, start, end):
        """The notes that begin between two beats, counted from 0."""
        chosen = [dataclasses.replace(n, start=n.start - start, length=min(n.length, end - n.start))
                  for n in self.notes if start <= n.start < end]
        return self._with(chosen, end - start)
