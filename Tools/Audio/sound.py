"""What the game's sounds are made of: tones, noise, struck bodies, voices, and what can be done to them.

A Sound is a row of samples that grows by layers: `a + b` plays both, `a * 0.5` is softer, `a.at(0.1)` comes later.
Wherever a pitch or a frequency is asked for, a number stays, a pair `(from, to)` glides over the whole sound and a list
`[(second, value), ...]` goes from point to point.
"""

import zlib

import numpy as np
from scipy import signal

RATE = 44100

_dice = np.random.default_rng(0)


def dice(name=None):
    """The random generator for noise and scattered sounds. A name seeds it, so that a sound is the same on every run."""
    global _dice
    if name is not None:
        _dice = np.random.default_rng(zlib.crc32(name.encode()))
    return _dice


def _count(seconds):
    return int(round(seconds * RATE))


def _path(value, count):
    """The value at each sample; pitches move in equal steps to the ear."""
    if np.isscalar(value):
        return np.full(count, float(value))
    if isinstance(value, tuple):
        return np.geomspace(value[0], value[1], count)
    seconds, values = zip(*value)
    return np.exp(np.interp(np.arange(count) / RATE, seconds, np.log(values)))


class Sound:
    def __init__(self, samples):
        self.samples = np.asarray(samples, dtype=float)

    @property
    def seconds(self):
        return len(self.samples) / RATE

    # Layers

    def __add__(self, other):
        if not other:  # so that sum() works
            return self
        long, short = sorted((self.samples, other.samples), key=len, reverse=True)
        mixed = long.copy()
        mixed[:len(short)] += short
        return Sound(mixed)

    __radd__ = __add__

    def __mul__(self, gain):
        """Softer or louder; with another sound or an envelope, both shape each other."""
        if isinstance(gain, Sound):
            count = min(len(self.samples), len(gain.samples))
            return Sound(self.samples[:count] * gain.samples[:count])
        return Sound(self.samples * gain)

    __rmul__ = __mul__

    def full(self):
        """Brought to a peak of 1, so that layers can be weighed against each other."""
        return self * (1 / (np.max(np.abs(self.samples)) or 1))

    def at(self, second):
        return Sound(np.concatenate([np.zeros(_count(second)), self.samples]))

    def cut(self, seconds):
        """Exactly so long, with silence at the end if need be."""
        count = _count(seconds)
        return Sound(np.pad(self.samples[:count], (0, max(0, count - len(self.samples)))))

    def last(self, seconds):
        return Sound(self.samples[-_count(seconds):])

    def backwards(self):
        return Sound(self.samples[::-1])

    def loudness(self):
        """In dB, as the ear hears it: the mean of the loudest tenth of a second, with high tones weighted more."""
        samples = np.pad(self.samples, (0, _count(0.1)))
        pitches = np.fft.rfftfreq(len(samples), 1 / RATE) / 1500
        weight = np.sqrt((1 + 2.5 * pitches ** 2) / (1 + pitches ** 2))
        energy = np.cumsum(np.fft.irfft(np.fft.rfft(samples) * weight, len(samples)) ** 2)
        window = _count(0.1)
        return 10 * np.log10(np.max(energy[window:] - energy[:-window]) / window + 1e-12)

    # Loudness over time

    def decay(self, seconds, attack=0.0005):
        """Rises within the attack, then falls to a third in the given time, again and again."""
        t = np.arange(len(self.samples)) / RATE
        rise = 0.5 - 0.5 * np.cos(np.pi * np.clip(t / max(attack, 1e-5), 0, 1))
        return Sound(self.samples * rise * np.exp(-np.maximum(0, t - attack) / seconds))

    def shape(self, *points):
        """Follows the loudness given as (second, gain) points, with soft corners."""
        seconds, gains = zip(*points)
        envelope = np.interp(np.arange(len(self.samples)) / RATE, seconds, gains)
        width = min(_count(0.004), len(envelope) // 4)
        if width > 1:
            window = np.hanning(width + 2)[1:-1]
            padded = np.pad(envelope, (width // 2, width - 1 - width // 2), mode='edge')
            envelope = np.convolve(padded, window / window.sum(), mode='valid')
        return Sound(self.samples * envelope)

    def even(self, seconds=0.02):
        """Equally loud all the time: removes the swells of a pitch that passed through resonances."""
        power = np.convolve(self.samples ** 2, np.hanning(_count(seconds)), 'same')
        return Sound(self.samples / np.sqrt(power + 1e-3 * power.max()))

    def throb(self, rate, depth, wave='sine', phase=0.0):
        """Loudness that swings between 1 and 1 - depth, starting at its peak."""
        turns = np.cumsum(_path(rate, len(self.samples))) / RATE + phase
        swing = 0.5 + 0.5 * np.cos(2 * np.pi * turns)
        if wave == 'pulse':
            swing = swing ** 4
        return Sound(self.samples * (1 - depth + depth * swing))

    # Colour

    def _sos(self, order, edge, kind):
        return Sound(signal.sosfilt(signal.butter(order, edge, kind, fs=RATE, output='sos'), self.samples))

    def low(self, frequency, order=2):
        """Keeps what lies below."""
        if np.isscalar(frequency):
            return self._sos(order, frequency, 'lowpass')
        return self._moving('low', frequency, 0.75)

    def high(self, frequency, order=2):
        """Keeps what lies above."""
        return self._sos(order, frequency, 'highpass')

    def band(self, low, high, order=2):
        return self._sos(order, [low, high], 'bandpass')

    def ring(self, frequency, sharpness=4.0):
        """A resonance that may move: whistling wind, a throat, a pipe."""
        return self._moving('band', frequency, sharpness)

    def _moving(self, kind, frequency, sharpness):
        """The filter is set anew every 32 samples and keeps its state."""
        step = 32
        samples, state = self.samples, np.zeros(2)
        centres = np.clip(_path(frequency, len(samples)), 20, RATE * 0.45)
        result = np.empty_like(samples)
        for start in range(0, len(samples), step):
            turn = 2 * np.pi * centres[start] / RATE
            alpha, cosine = np.sin(turn) / (2 * sharpness), np.cos(turn)
            if kind == 'low':
                b = [(1 - cosine) / 2, 1 - cosine, (1 - cosine) / 2]
            else:
                b = [alpha, 0.0, -alpha]
            a = [1 + alpha, -2 * cosine, 1 - alpha]
            result[start:start + step], state = signal.lfilter(b, a, samples[start:start + step], zi=state)
        return Sound(result)

    def drive(self, amount):
        """Presses the peaks together: warmer, denser, louder for the same peak."""
        peak = np.max(np.abs(self.samples)) or 1.0
        return Sound(np.tanh(self.samples / peak * amount) / np.tanh(amount))

    def vowel(self, *vowels, size=1.0, sharpness=9.0):
        """A mouth that moves evenly through the vowels; a small creature has a small size."""
        count = len(vowels)
        total = 0
        for formant in range(3):
            heights = [VOWELS[v][formant] / size for v in vowels]
            steps = [(i * self.seconds / max(1, count - 1), h) for i, h in enumerate(heights)]
            total += self.ring(steps if count > 1 else heights[0], sharpness) * (1.0, 0.8, 0.45)[formant]
        return total + self * 0.04


# First three resonances of a grown-up's mouth, in Hz.
VOWELS = {
    'i': (280, 2250, 2950), 'e': (480, 1950, 2600), 'a': (760, 1250, 2550), 'o': (480, 850, 2450),
    'u': (320, 800, 2300), 'ə': (520, 1450, 2450), 'ɚ': (480, 1300, 1650), 'm': (250, 1050, 2150),
}


def tone(seconds, pitch, wave='sine', wobble=None):
    """wave: sine, triangle, saw, square or reed (a narrow pulse). wobble: (times a second, share of the pitch)."""
    frequency = _path(pitch, _count(seconds))
    if wobble:
        rate, depth = wobble
        frequency = frequency * (1 + depth * np.sin(2 * np.pi * rate * np.arange(len(frequency)) / RATE))
    step = frequency / RATE
    turns = np.cumsum(step) - step[0]
    if wave == 'sine':
        return Sound(np.sin(2 * np.pi * turns))
    if wave == 'triangle':
        return Sound(sum((-1) ** i * np.sin(2 * np.pi * k * turns) / k ** 2 for i, k in enumerate((1, 3, 5, 7, 9))))

    def saw(turns):
        place = turns % 1.0
        value = 2 * place - 1
        # The jump is rounded off over two samples, so that no false tones appear.
        after, before = place < step, place > 1 - step
        value[after] -= 2 * (place / step)[after] - (place / step)[after] ** 2 - 1
        back = ((place - 1) / step)[before]
        value[before] -= back ** 2 + 2 * back + 1
        return value

    if wave == 'saw':
        return Sound(saw(turns))
    width = {'square': 0.5, 'reed': 0.18}[wave]
    pulse = (saw(turns) - saw(turns + width)) / 2
    return Sound(pulse - pulse.mean())


def noise(seconds):
    return Sound(dice().normal(0, 0.33, _count(seconds)))


def crackle(seconds, rate):
    """Single clicks of chance strength, so many a second."""
    count = _count(seconds)
    hits = dice().random(count) < _path(rate, count) / RATE
    return Sound(hits * dice().uniform(0.3, 1.0, count) * dice().choice([-1, 1], count))


# How bodies ring: the pitches of their partials against the lowest one.
BODIES = {
    'wood': (1, 2.76, 5.40, 8.93),
    'skin': (1, 1.59, 2.14, 2.30, 2.65, 2.92, 3.50),
    'bell': (0.5, 1, 1.19, 1.5, 2, 2.51, 2.66, 3.01, 4.1, 5.4),
    'chime': (1, 2.0, 3.01, 4.02, 6.30, 9.1),
    'glass': (1, 2.32, 4.25, 6.63, 9.38),
    'metal': (1, 1.47, 2.09, 2.56, 3.21, 3.87, 4.43, 5.61, 6.78, 8.2),
    'coin': (1, 1.34, 1.72, 2.31, 2.89),
    'gong': (1, 1.52, 1.96, 2.44, 3.08, 3.56, 4.21, 5.03, 5.87, 7.11, 8.6),
    'string': (1, 2, 3.01, 4.02, 5.04, 6.07),
}


def struck(body, pitch, seconds, ring, hardness=0.5, damping=0.8, detune=0.0):
    """A body hit with something soft (hardness 0) to hard (1). ring: seconds in which its lowest partial falls to a third;
    damping: how much sooner the high ones die."""
    t = np.arange(_count(seconds)) / RATE
    total = np.zeros(len(t))
    for number, ratio in enumerate(BODIES[body]):
        frequency = pitch * ratio * (1 + detune * dice().uniform(-1, 1))
        if frequency > 17000:
            continue
        strength = max(1, ratio) ** (-2.2 * (1 - hardness)) / (1 + 0.25 * number) * min(1, ratio)
        total += strength * np.exp(-t * max(1, ratio) ** damping / ring) * np.sin(2 * np.pi * frequency * t)
    return Sound(total)


def scatter(count, first, last, make, crowd=1.0):
    """Many small sounds between two moments, unevenly but without heaps. make(share) gets how far along each one is,
    0 to 1; crowd above 1 gathers them near the beginning."""
    total = 0
    for place in ((np.arange(count) + dice().random(count)) / count) ** crowd:
        total += make(place).at(first + (last - first) * place)
    return total


def wind(seconds, pitch, sharpness=2.5):
    """Rushing air with its centre at the pitch."""
    return noise(seconds).ring(pitch, sharpness) * 1.6


def thump(seconds, pitch, ring):
    """The body of a blow: a tone that falls at once."""
    top, bottom = pitch
    return tone(seconds, [(0, top), (ring, bottom), (seconds, bottom * 0.92)]).decay(ring, attack=0.0015)
