"""Speaks single words with the voice model of the Debian package festvox-us-slt-hts.

For each sound and its neighbours the model gives the length, the spectrum over time and whether it is voiced. The
package's own synthesiser reads sentences well but single words badly: they differ in loudness by ten decibels, and their
pitch doesn't tell which syllable is stressed. So only lengths, spectra and voicing come from the model; pitch, pulses and
noise are made here.
"""
import re
from pathlib import Path

import numpy as np
from scipy.linalg import solveh_banded

MODEL = Path("/usr/share/festival/voices/us/cmu_us_slt_arctic_hts/hts/cmu_us_slt_arctic_hts.htsvoice")

RATE = 32000
FRAME = 160              # samples: 5 ms
STATES = 5
WARP = 0.50              # of the frequency axis: the mel scale at 32 kHz (the file says 0.45, which raises all formants)
SIZE = 1024              # samples of one pulse of the voice

SPEED = 0.88             # of the recorded speaker's, who read too fast for learners
RELEASE = 0.4            # nepers by which a t at the end is raised; it is too short to be heard otherwise

VOWELS = set("aa ae ah ao aw ax ay eh er ey ih iy ow oy uh uw".split())
SHORT = {"ih", "eh", "ah", "uh"}
VOICELESS = set("p t k ch f th s sh hh".split())
HELD = set("m n ng l r w y v z zh dh f s sh th hh".split())             # consonants that can be lengthened
FAINT = {"th": 0.7, "f": 0.5, "hh": 0.35, "dh": 0.3}                    # nepers by which they are raised, to be heard in a game
RUSTLING = {"z": 0.65, "zh": 0.65, "jh": 0.6, "v": 0.4, "dh": 0.35}   # voiced consonants with much noise: its share

# The pitch in Hz: before the stressed syllable, on one with secondary stress, on the stressed one, after it, at last.
BEFORE, SIDE, PEAK, AFTER, END = 186, 204, 236, 176, 152


class Tree:
    """A decision tree of the model: its questions about a sound and its neighbours lead to one of the distributions."""

    def __init__(self, nodes, questions):
        self.nodes, self.questions = nodes, questions

    def find(self, label):
        at = 0
        while not isinstance(at, str):
            question, no, yes = self.nodes[at]
            at = yes if self.questions[question].match(label) else no
        return int(at.rsplit("_", 1)[1]) - 1


def read_trees(text):
    questions = {}
    for name, patterns in re.findall(r'^\s*QS (\S+) \{(.*)\}', text, re.M):
        choices = [re.escape(p).replace(r"\*", ".*").replace(r"\?", ".") for p in re.findall(r'"([^"]*)"', patterns)]
        questions[name] = re.compile("(?:" + "|".join(choices) + r")\Z", re.S)
    trees = []
    for body in re.findall(r"^\s*\{\*\}\[\d+\]\s*\{(.*?)\n\s*\}", text, re.M | re.S):
        nodes = {}
        for line in body.strip().splitlines():
            number, question, no, yes = line.split()
            nodes[int(number)] = (question, *(c.strip('"') if c.startswith('"') else int(c) for c in (no, yes)))
        trees.append(Tree(nodes, questions))
    return trees


class Voice:
    def __init__(self):
        head, data = MODEL.read_bytes().split(b"[DATA]\n", 1)
        places = {}
        for name, first, last in re.findall(r"^(\S+?):(\d+)-(\d+)", head.decode("latin-1"), re.M):
            places[name] = data[int(first):int(last) + 1]
        trees = {name: read_trees(places[name].decode()) for name in ("DURATION_TREE", "STREAM_TREE[MCP]", "STREAM_TREE[LF0]")}
        self.duration_tree = trees["DURATION_TREE"][0]
        self.spectrum_trees, self.pitch_trees = trees["STREAM_TREE[MCP]"], trees["STREAM_TREE[LF0]"]

        def numbers(name, states, width):
            raw = places[name]
            counts = np.frombuffer(raw[:4 * states], "<i4")
            values = np.frombuffer(raw[4 * states:], "<f4").reshape(-1, width)
            return np.split(values.astype(float), np.cumsum(counts)[:-1])

        self.durations = numbers("DURATION_PDF", 1, 2 * STATES)[0]
        self.spectra = numbers("STREAM_PDF[MCP]", STATES, 270)
        self.pitches = numbers("STREAM_PDF[LF0]", STATES, 7)
        # How much each coefficient varies in real speech; averaged models vary less and sound muffled.
        self.liveliness = numbers("GV_PDF[MCP]", 1, 90)[0][:, :45].mean(axis=0)
        self.middle, self.stretch = np.zeros(45), np.ones(45)
        self.released = None     # the label of a t before a vowel, for `burst`

        frequency = np.linspace(0, np.pi, SIZE // 2 + 1)
        warped = frequency + 2 * np.arctan(WARP * np.sin(frequency) / (1 - WARP * np.cos(frequency)))
        self.basis = np.exp(-1j * np.outer(np.arange(45), warped))
        self.hertz = frequency / np.pi * RATE / 2
        # High frequencies of a pulse are delayed by up to 2 ms, as in a real voice; without that it buzzes.
        late = 0.002 * self.hertz / (self.hertz + 1000)
        self.spreading = np.exp(-2j * np.pi * np.cumsum(late) * self.hertz[1])

    # --- From the model ---

    def lengths(self, labels, phones, more=0):
        """The number of frames of each state of each sound; the word gets `more` frames than the model gives it."""
        rows = np.array([self.durations[self.duration_tree.find(label)] for label in labels])
        means, spread = rows[:, :STATES], rows[:, STATES:]
        frames = means + means.sum() * (1 / SPEED - 1) / spread.sum() * spread
        names = [name for name, _ in phones]
        last = max(i for i, name in enumerate(names) if name in VOWELS)
        for i, (name, stress) in enumerate(phones):
            if name not in VOWELS:
                continue
            # A vowel is cut short by the voiceless sounds after it; that tells "seat" from "seed".
            if i == last and VOICELESS & set(names[i:]):
                frames[i] *= 0.85
            least = 9 if stress != 1 else 17 if name in SHORT else 28 if i == last else 21
            frames[i] *= max(1, least / frames[i].sum())
        # Most of the added frames go to the last vowel and the sounds after it.
        shares = np.array([0 if name == "pau" else 1 if i == last else 0.5 if i > last else 0.35 if name in HELD else 0.15
                           for i, name in enumerate(names)])
        frames *= 1 + (more * shares / shares.sum() / frames.sum(axis=1))[:, None]
        frames = np.maximum(1, np.round(frames)).astype(int)
        if self.burst(phones):
            frames[-2] = np.maximum(frames[-2], [5, 6, 0, 0, 0])
            frames[-2, 2:] = 2, 3, 4
        return frames

    def burst(self, phones):
        """The label by which a t at the end is said, absent for other sounds: the model's own t can hardly be heard there."""
        return self.released if phones[-2][0] == "t" else None

    def spectrum(self, label, state):
        return self.spectra[state][self.spectrum_trees[state].find(label)]

    def trajectory(self, labels, phones, frames):
        """The spectrum's 45 coefficients in each frame. The model gives mean and variance of each coefficient and of its
        first and second difference; this is the most likely course, the solution of a banded linear system."""
        rows, released = [], self.burst(phones)
        for number, (label, states) in enumerate(zip(labels, frames)):
            for state, count in enumerate(states):
                spectrum = self.spectrum(label, state)
                if number == len(labels) - 2 and state >= 2 and released:
                    spectrum = self.spectrum(released, state).copy()
                    spectrum[0] += RELEASE
                rows.append(np.repeat(spectrum[None], count, axis=0))
                rows[-1][:, 0] += FAINT.get(phones[number][0], 0)
        rows = np.concatenate(rows)
        mean, weight = rows[:, :135].reshape(-1, 3, 45), 1 / rows[:, 135:].reshape(-1, 3, 45)
        # At both ends the differences would need frames outside the word.
        weight[[0, -1], 1:] = 0
        count = len(rows)
        windows = ((0, 1, 0), (-0.5, 0, 0.5), (1, -2, 1))
        path = np.empty((count, 45))
        for c in range(45):
            band, right = np.zeros((3, count)), np.zeros(count)
            for w, window in enumerate(windows):
                strength, wanted = weight[:, w, c], weight[:, w, c] * mean[:, w, c]
                for i in range(3):
                    for j in range(i, 3):
                        if window[i] and window[j]:
                            # The window at frame t covers the frames t - 1 + i and t - 1 + j.
                            row = np.arange(max(0, 1 - i), min(count, count + 1 - j))
                            band[2 - (j - i), row - 1 + j] += strength[row] * window[i] * window[j]
                    if window[i]:
                        row = np.arange(max(0, 1 - i), min(count, count + 1 - i))
                        right[row - 1 + i] += wanted[row] * window[i]
            path[:, c] = solveh_banded(band, right)
        return path

    def warm_up(self, words):
        """Call it first, with some words as (labels, phones): it measures how much less the model's spectra vary than real
        speech, which `say` makes up for."""
        self.released = next(labels[1] for labels, phones in words if phones[1][0] == "t" and phones[2][0] in VOWELS)
        speech = []
        for labels, phones in words:
            frames = self.lengths(labels, phones)
            pause = frames[0].sum(), -frames[-1].sum()
            speech.append(self.trajectory(labels, phones, frames)[pause[0]:pause[1]])
        self.middle = np.concatenate(speech).mean(axis=0)
        inside = np.mean([path.var(axis=0) for path in speech], axis=0)
        self.stretch = (self.liveliness / inside) ** 0.35   # 0.5 would make up for all of it, but sounds harsh
        self.stretch[0] = 1

    def voiced(self, labels, phones, frames):
        result = []
        for label, (phone, _), states in zip(labels, phones, frames):
            for state, count in enumerate(states):
                is_voiced = self.pitches[state][self.pitch_trees[state].find(label)][6] > 0.5
                if phone in VOICELESS or phone == "pau":
                    is_voiced = False
                elif phone in VOWELS and 1 <= state:
                    is_voiced = True
                result += [is_voiced] * count
        return np.array(result)

    # --- Made here ---

    def melody(self, phones, starts, ends):
        """The pitch in each frame, in Hz: it rises to the stressed syllable and falls from there."""
        main = next(i for i, (_, stress) in enumerate(phones) if stress == 1)
        vowels = [i for i, (phone, _) in enumerate(phones) if phone in VOWELS]
        last = max(i for i, (phone, _) in enumerate(phones) if phone != "pau")
        points = [(starts[1], BEFORE)]
        for i in vowels:
            middle = (starts[i] + ends[i]) / 2
            if i < main:
                points.append((middle, SIDE if phones[i][1] else BEFORE))
            elif i == main:
                late = 0.30 if i == vowels[-1] else 0.55
                points += [(starts[i], (BEFORE + PEAK) / 2), (starts[i] + late * (ends[i] - starts[i]), PEAK)]
            elif i != vowels[-1]:
                points.append((middle, AFTER))
        points.append((ends[last], END))
        points = sorted({time: value for time, value in points}.items())
        times, values = zip(*points)
        contour = np.interp(np.arange(ends[-1]), times, np.log(values))
        for i, (phone, _) in enumerate(phones):
            # In real speech the pitch is higher right after a voiceless consonant and lower during a voiced one.
            if phone in VOICELESS and i + 1 < len(phones) and phones[i + 1][0] != "pau":
                after = np.arange(ends[i], min(ends[i] + 12, ends[-1]))
                contour[after] += 0.05 * np.exp(-(after - ends[i]) / 5)
            elif phone in RUSTLING or phone in ("b", "d", "g"):
                contour[starts[i]:ends[i]] -= 0.03
        window = np.hanning(15)
        smooth = np.convolve(np.pad(contour, 7, mode="edge"), window / window.sum(), "valid")
        return np.exp(smooth)

    def breath(self, phones, frames):
        """The share of noise in each frame of voiced sounds, by frequency: most above 6 kHz."""
        base = 1 / (1 + np.exp(-(self.hertz - 6200) / 1100)) * 0.75 + 0.01
        rows = []
        for (phone, _), states in zip(phones, frames):
            share = base
            if phone in RUSTLING:
                share = np.maximum(base, RUSTLING[phone] / (1 + np.exp(-(self.hertz - 1800) / 350)) * 1.4).clip(0, 0.97)
            rows += [share] * states.sum()
        return np.array(rows)

    def say(self, labels, phones, more=0):
        """labels: the model's description of each sound; phones: its (name, stress), with stress 0 none, 1 main, 2 secondary;
        both with a pause at either end; more: frames beyond the usual length. Returns the samples and the second at which
        each sound ends."""
        chance = np.random.default_rng(len(labels))
        frames = self.lengths(labels, phones, more)
        ends = np.cumsum(frames.sum(axis=1))
        starts = ends - frames.sum(axis=1)
        path = self.middle + (self.trajectory(labels, phones, frames) - self.middle) * self.stretch
        voiced = self.voiced(labels, phones, frames)
        noisy = np.where(voiced[:, None], self.breath(phones, frames), 1.0)
        pitch = self.melody(phones, starts, ends)
        count = len(path) * FRAME
        result = np.zeros(count + 2 * SIZE)

        # The voice: a pulse for each period of the pitch, shaped by the spectrum of its frame.
        frame = np.arange(count) / FRAME
        turns = np.cumsum(np.interp(frame, np.arange(len(pitch)), pitch)) / RATE
        beats = np.searchsorted(turns, np.arange(1, int(turns[-1])))
        beats = beats[voiced[np.minimum(beats // FRAME, len(voiced) - 1)]]
        if len(beats):
            share = np.clip(beats / FRAME - 0.5, 0, len(path) - 1)
            left = share.astype(int)
            right, part = np.minimum(left + 1, len(path) - 1), (share - left)[:, None]
            envelope = np.exp((path[left] * (1 - part) + path[right] * part) @ self.basis)
            clean = np.sqrt(1 - noisy[beats // FRAME])
            height = np.sqrt(RATE / pitch[np.minimum(beats // FRAME, len(pitch) - 1)])
            pulses = np.fft.irfft(envelope * clean * self.spreading, SIZE) * height[:, None]
            for beat, pulse in zip(beats, pulses):
                result[beat:beat + SIZE] += pulse

        # The noise in consonants and breath, in overlapping windows.
        wide, step = 320, 80
        hiss = chance.normal(0, 1, count + 2 * wide)
        # In voiced sounds the noise swells with each pulse.
        puffs = (1 + 0.8 * np.cos(2 * np.pi * (turns - 0.0017 * pitch[frame.astype(int)]))) / 1.15
        hiss[wide // 2:wide // 2 + count] *= np.where(voiced[frame.astype(int)], puffs, 1)
        window = np.hanning(wide + 1)[:-1]
        places = np.arange(0, count, step)
        pieces = np.stack([hiss[p:p + wide] for p in places]) * window
        rows = places // FRAME
        shaped = np.fft.rfft(pieces, SIZE) * np.exp(path[rows] @ self.basis) * np.sqrt(noisy[rows])
        for place, piece in zip(places, np.fft.irfft(shaped, SIZE)):
            start = place - wide // 2
            if start >= 0:
                result[start:start + SIZE] += piece / (wide / step / 2)
        return result[:count], ends * FRAME / RATE
