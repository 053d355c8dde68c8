"""A piece of music: chords, players and what they play; written to MIDI."""

import bisect
import dataclasses
import functools
import math
import pathlib
import random
import re
import struct

from harmony import lead_voices, progression
from notes import FORCE, Line, Note, ScoreError, length, pitch

TICKS = 480                    # per beat
LEAD_IN = 1                    # beats before the first bar: slow instruments begin ahead of the beat

# Keys of the General MIDI drum kits.
DRUM = {'kick': 36, 'stick': 37, 'snare': 38, 'clap': 39, 'hat': 42, 'pedal': 44, 'open': 46, 'floor': 41, 'low': 45,
        'mid': 47, 'high': 50, 'crash': 49, 'ride': 51, 'bell': 53, 'tambourine': 54, 'crash2': 57, 'shaker': 70,
        'block': 76, 'triangle': 81, 'china': 52, 'splash': 55}

TUNING = pathlib.Path(__file__).with_name('tuning.txt')      # written by tune.py

STROKE = {'X': 1.18, 'x': 1.0, 'o': .72, ',': .5}          # how hard, against the force asked for


@functools.cache
def tuning():
    """{program: {key: cents by which the sound font is too high}}"""
    lines = TUNING.read_text().splitlines() if TUNING.exists() else []
    return {int(line.split()[0]): {pitch(name): int(cents) for name, cents in re.findall(r'(\S+?\d)([+-]\d+)', line)}
            for line in lines}


class Piece:
    """Bars are counted from 1. All accompaniments follow the chords; room is how much more of the hall there is, in dB."""

    def __init__(self, bpm, chords, beats=4, loop=False, room=0.0, scale='D E F G A Bb B C'):
        self.beats, self.loop, self.room = beats, loop, room
        self.harmony, self.length = progression(chords, beats)
        self.bars = round(self.length / beats)
        self.scale = {pitch(name + '4') % 12 for name in scale.split()}
        self.tempo = [(0.0, bpm)]
        self.parts, self.sections, self.name = [], {}, ''

    def section(self, bar, name):
        self.sections[bar] = name

    def beat(self, bar, beat=1):
        return (bar - 1) * self.beats + beat - 1

    def pace(self, bar, bpm):
        """Another tempo from this bar on."""
        self.tempo = sorted([t for t in self.tempo if t[0] != self.beat(bar)] + [(self.beat(bar), bpm)])

    def breathe(self, *bars, share=.94):
        """The end of these bars is taken a little slower, as players do before a new phrase."""
        for bar in bars:
            bpm = self._bpm_at(self.beat(bar))
            half = self.beat(bar) + self.beats / 2
            self.tempo += [(half, bpm * (1 + share) / 2), (half + self.beats / 4, bpm * share), (self.beat(bar + 1), bpm)]
        self.tempo.sort()

    def _bpm_at(self, beat):
        return self.tempo[bisect.bisect_right([start for start, _ in self.tempo], beat + 1e-9) - 1][1]

    def seconds(self, beat):
        total, changes = 0.0, self.tempo + [(float('inf'), 0)]
        for (start, bpm), (end, _) in zip(changes, changes[1:]):
            if beat > start:
                total += (min(beat, end) - start) * 60 / bpm
        return total

    def chord_at(self, beat):
        return self.harmony[self._chord_index(beat)][2]

    def _chord_index(self, beat):
        return bisect.bisect_right([start for start, _, _ in self.harmony], beat % self.length + 1e-6) - 1

    def next_chord(self, beat):
        return self.harmony[(self._chord_index(beat) + 1) % len(self.harmony)][2]

    def part(self, instrument, name, role='', level=0.0, **seat):
        """role: 'melody', 'counter' or 'bass' for what the ear follows; level in dB against the other parts."""
        part = Part(self, dataclasses.replace(instrument, **seat), name, role, level)
        self.parts.append(part)
        return part


class Part:
    def __init__(self, piece, instrument, name, role, level):
        self.piece, self.instrument, self.name, self.role, self.level = piece, instrument, name, role, level
        self.notes, self.swells, self.tuned = [], [], True

    # --- Ways to write a part ---

    def play(self, bar, line, force='mf', beat=1):
        line = line if isinstance(line, Line) else Line(line, self.piece.beats)
        start = self.piece.beat(bar, beat)
        for note in line.notes:
            self._add(start + note.start, note.length, note.pitch, note.force or FORCE[force], note.short, note.accent)
        return self

    def voices(self, first, last, count, low, high, force='mf', grid=None):
        """Chords whose voices move smoothly: held, or struck in the rhythm of the grid (see groove)."""
        chords = [(s, l, c) for s, l, c in self.piece.harmony if self._span(first, last)[0] <= s < self._span(first, last)[1]]
        voicings = lead_voices([c for _, _, c in chords], count, pitch(low), pitch(high))
        if grid:
            strokes = self._grid(first, last, grid)
            for (start, span, _), voicing in zip(chords, voicings):
                for beat, size, stroke in strokes:
                    if start <= beat + 1e-6 < start + span:
                        for number in voicing:
                            self._add(beat, min(size, start + span - beat), number, FORCE[force] * stroke)
            return self
        held = {}
        for (start, span, _), voicing in zip(chords, voicings):
            for number in voicing:
                if number in held and held[number].length < 2 * self.piece.beats:
                    held[number].length += span          # a tone that stays is not struck again
                else:
                    held[number] = self._add(start, span, number, FORCE[force])
            held = {number: held[number] for number in voicing}
        return self

    def arpeggio(self, first, last, pattern, low, force='mf'):
        """'1e 2 3 4': tones of the chord of the moment, counted upwards from its bass; repeated to the end."""
        def tone(which, beat):
            return self.piece.chord_at(beat).stack(pitch(low), int(which))[-1]
        return self._pattern(first, last, pattern, force, tone)

    def bass(self, first, last, pattern, low, force='mf'):
        """'Rq 5 8 n': the bass, its fifth, its octave, and n, a step towards the next chord."""
        def tone(which, beat):
            if which != 'n':
                return self.piece.chord_at(beat).bass_tone(which, pitch(low))
            here = self.piece.chord_at(beat).bass_tone('R', pitch(low))
            goal = self.piece.next_chord(beat).bass_tone('R', pitch(low))
            steps = [n for n in (goal - 1, goal + 1, goal - 2, goal + 2) if n % 12 in self.piece.scale and n >= pitch(low)]
            return min(steps, key=lambda n: (n == here, abs(n - here)))
        return self._pattern(first, last, pattern, force, tone)

    def groove(self, first, last, grid, force='mf'):
        """Lines like 'kick X...x...': a bar cut into as many steps as there are signs. X hard, x plain, o soft, , barely."""
        for row in grid.strip().splitlines():
            name, steps = row.split()
            for beat, size, stroke in self._grid(first, last, steps):
                self._add(beat, min(size, .5), DRUM[name], FORCE[force] * stroke)
        return self

    def double(self, other, up=0, first=1, last=None, share=1.0):
        """Plays along with another part."""
        start, end = self._span(first, last or self.piece.bars)
        for note in other.notes:
            if start <= note.start < end:
                self.notes.append(dataclasses.replace(note, pitch=note.pitch + up, force=note.force * share))
        return self

    def swell(self, bar, start, to_bar, end):
        """Louder or softer between the beginnings of two bars, in dB; back to 0 afterwards."""
        self.swells.append((self.piece.beat(bar), start, self.piece.beat(to_bar), end))
        return self

    def _span(self, first, last):
        return self.piece.beat(first), self.piece.beat(last + 1)

    def _add(self, start, span, number, force, short=False, accent=False):
        if not self.instrument.reaches(number):
            raise ScoreError(f'{self.name} can\'t reach {number} in bar {start // self.piece.beats + 1:g}')
        self.notes.append(Note(start, span, number, force, short, accent))
        return self.notes[-1]

    def _grid(self, first, last, steps):
        """(beat, length until the next stroke, strength); '-' holds, '.' is silent."""
        size, strokes = self.piece.beats / len(steps.replace('|', '')), []
        start, end = self._span(first, last)
        steps, beat = steps.replace('|', ''), start
        while beat < end - 1e-6:
            for index, sign in enumerate(steps):
                if sign in STROKE:
                    held = 1 + len(steps[index + 1:]) - len(steps[index + 1:].lstrip('-'))
                    strokes.append((beat + index * size, held * size, STROKE[sign]))
            beat += self.piece.beats
        return strokes

    def _pattern(self, first, last, pattern, force, tone):
        beat, end = self._span(first, last)
        size, tokens, index = 1.0, pattern.split(), 0
        while beat < end - 1e-6:
            token = tokens[index % len(tokens)]
            index += 1
            which, rest = (token[0], token[1:]) if not token[:2].isdigit() else (token[:2], token[2:])
            short = rest.endswith("'")
            size = length(rest.strip("'")) if rest.strip("'") else size
            if which != 'r':
                self._add(beat, min(size, end - beat), tone(which, beat), FORCE[force], short)
            beat += size
        return self

    # --- Playing it ---

    def strokes(self):
        """(beat to start, beat to end, pitch, velocity), with small random differences, as a human plays."""
        chance = random.Random(f'{self.piece.name} {self.name}')
        player, notes = self.instrument, sorted(self.notes, key=lambda n: (n.start, n.pitch))
        per_ms = lambda beat: self.piece._bpm_at(beat) / 60000
        mean = sum(n.pitch for n in notes) / max(1, len(notes))
        drift, last_start, rank = 0.0, None, 0
        for note in notes:
            rank = rank + 1 if note.start == last_start else 0
            if not rank:
                drift = .7 * drift + chance.gauss(0, .7 * player.loose)
            last_start = note.start
            late = drift + chance.gauss(0, 1.5) + rank * player.spread - player.late
            start = note.start + late * per_ms(note.start)

            in_bar = note.start % self.piece.beats
            weight = 1.03 if in_bar < .01 else 1.0 if abs(in_bar - round(in_bar)) < .01 else .95
            rise = 0 if player.drums else .004 * (note.pitch - mean)
            force = note.force * weight * (1.15 if note.accent else 1) * (1 + rise) * chance.gauss(1, .03)

            span = note.length * (.45 if note.short else .97 if note.length < 1 else .99)
            yield start, max(start + .05, note.start + span), note.pitch, max(8, min(127, round(127 * force)))

    def loudness_at(self, beat):
        for start, low, end, high in self.swells:
            if start <= beat < end:
                return low + (high - low) * (beat - start) / (end - start)
        return 0.0

    def _breath(self, beat, singing):
        """A long note gets louder over its first third and softer at its end."""
        index = bisect.bisect_right([n.start for n in singing], beat) - 1
        if index < 0 or singing[index].length < 1.4 or beat > singing[index].end:
            return 0.0
        place = (beat - singing[index].start) / singing[index].length
        return -3.5 * (1 - place / .35) if place < .35 else -3.0 * (place - .35) / .65

    def events(self, channel):
        """(tick, order, message) of this part."""
        tick = lambda beat: max(0, round((beat + LEAD_IN) * TICKS))
        player, out = self.instrument, []
        channel = 9 if player.drums else channel
        control = lambda beat, number, value: out.append((tick(beat), 1, bytes([0xB0 | channel, number, value])))

        out.append((0, 0, bytes([0xC0 | channel, player.program])))
        control(-LEAD_IN, 7, 100)
        for generator, factor in ((34, player.attack), (38, player.release)):
            if factor != 1.0:
                cents = 8192 + round(600 * math.log2(factor))
                for number, value in ((99, 120), (98, generator), (38, cents & 127), (6, cents >> 7)):
                    out.append((0, 1, bytes([0xB0 | channel, number, value])))

        keys = tuning().get(player.program, {}) if self.tuned and not player.drums else {}
        if keys:
            out.append((0, 1, _retune(channel, keys)))
            for number, value in ((101, 0), (100, 3), (6, channel)):
                out.append((0, 2, bytes([0xB0 | channel, number, value])))

        for start, end, number, velocity in self.strokes():
            out.append((tick(start), 3, bytes([0x90 | channel, number, velocity])))
            out.append((tick(end), 2, bytes([0x80 | channel, number, 0])))

        notes = sorted(self.notes, key=lambda n: n.start)
        alone = all(b.start >= a.end - .01 for a, b in zip(notes, notes[1:]))
        singing = notes if player.sings and alone else []
        last = None
        for step in range(round(self.piece.length * 8)):
            decibels = self.loudness_at(step / 8) + (self._breath(step / 8, singing) if singing else 0)
            value = max(1, min(127, round(112 * 10 ** (decibels / 40))))
            if value != last:
                control(step / 8, 11, value)
                last = value
        return out


def _retune(table, keys):
    """The MIDI Tuning Standard's message: in this table, these keys sound at other pitches."""
    data = bytes([0x7F, 0x7F, 8, 2, table, len(keys)])
    for key, cents in keys.items():
        whole, part = divmod(round((key - cents / 100) * 16384), 16384)
        data += bytes([key, whole, part >> 7, part & 127])
    return b'\xF0' + _number(len(data) + 1) + data + b'\xF7'


def _number(value):
    """MIDI's variable length."""
    digits = [value & 127]
    while value := value >> 7:
        digits.insert(0, value & 127 | 128)
    return bytes(digits)


def _track(events):
    data, now = b'', 0
    for tick, _, message in sorted(events, key=lambda e: e[:2]):
        data += _number(tick - now) + message
        now = tick
    return b'MTrk' + struct.pack('>I', len(data) + 4) + data + b'\0\xff\x2f\0'


def midi(piece, parts=None):
    """A MIDI file of the piece or of some of its parts, with one beat ahead and three seconds of echo behind."""
    parts = parts or piece.parts
    tick = lambda beat: round((beat + LEAD_IN) * TICKS) if beat else 0
    conductor = [(tick(beat), 0, b'\xff\x51\x03' + round(6e7 / bpm).to_bytes(3, 'big')) for beat, bpm in piece.tempo]
    conductor.append((0, 0, bytes([0xff, 0x58, 4, piece.beats, 2, 24, 8])))
    end = tick(piece.length + 8 * piece.tempo[-1][1] / 60)
    tracks, free = [_track(conductor)], [c for c in range(16) if c != 9]
    for part in parts:
        title = part.name.encode()
        channel = 9 if part.instrument.drums else free.pop(0)
        tracks.append(_track([(0, 0, b'\xff\x03' + _number(len(title)) + title), *part.events(channel),
                              (end, 4, bytes([0xB0 | channel, 7, 100]))]))
    return b'MThd' + struct.pack('>IHHH', 6, 1, len(tracks), TICKS) + b''.join(tracks)
