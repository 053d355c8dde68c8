"""Recording, mixing and mastering: every part is played alone, set to its level, sent into one hall and joined.

Each part is recorded into an array that is longer than the piece, called a reel: it has some seconds before the first beat
and some after the end. In a loop these hold the end and the beginning of the piece. So the echo of the last bar is heard in
the first, and filters run over the seam as over any other place."""

import functools
import pathlib
import subprocess
import tempfile
from multiprocessing.pool import ThreadPool

import numpy as np

from band import LEAD_IN, midi

RATE = 44100
FONT = '/usr/share/sounds/sf2/FluidR3_GM.sf2'
LOUDNESS = -16.0               # LUFS of every finished piece
CEILING = -1.5                 # dBFS; packing to Vorbis adds a little
QUALITY = 4                    # of Vorbis: about 120 kbit/s
PLAYERS_AT_ONCE = 2

AHEAD = 3 * RATE               # samples on the reel before the first beat
EARLIER = 0.04                 # a loop is cut this many seconds before its first beat, where little sounds


# --- Playing ---

def play(piece, part):
    """What fluidsynth makes of one part, on a reel."""
    with tempfile.TemporaryDirectory() as folder:
        score, sound = pathlib.Path(folder, 'part.mid'), pathlib.Path(folder, 'part.raw')
        score.write_bytes(midi(piece, [part]))
        subprocess.run(['nice', 'fluidsynth', '-niq', '-R', '0', '-C', '0', '-g', '0.5', '-r', str(RATE), '-T', 'raw',
                        '-O', 'float', '-F', sound, FONT, score], check=True, stdout=subprocess.DEVNULL)
        heard = np.fromfile(sound, '<f4').reshape(-1, 2).astype(np.float32)

    ahead = round(LEAD_IN * 60 / piece.tempo[0][1] * RATE)
    reel = np.zeros((fast_length(samples(piece) + 2 * AHEAD), 2), np.float32)
    if not piece.loop:
        heard = heard[:len(reel) - AHEAD + ahead]
        reel[AHEAD - ahead:][:len(heard)] = heard
        return reel
    span = samples(piece)
    circle = np.zeros((span, 2), np.float32)
    for start in range(0, len(heard), span):
        lap = heard[start:start + span]
        circle[:len(lap)] += lap
    return np.take(circle, np.arange(ahead - AHEAD, ahead - AHEAD + len(reel)), axis=0, mode='wrap')


def samples(piece):
    return round(piece.seconds(piece.length) * RATE)


def fast_length(count):
    """The next length that has no prime factor above 5: others take the Fourier transform ten times as long."""
    return min(2 ** max(0, int(np.ceil(np.log2(count / odd)))) * odd
               for odd in (3 ** i * 5 ** j for i in range(8) for j in range(6)))


# --- Filters, as curves over the frequencies ---

def frequencies(count):
    return np.fft.rfftfreq(count, 1 / RATE)


def lowcut(frequency, corner):
    """12 dB per octave."""
    ratio = (frequency / corner) ** 2
    return (ratio / np.sqrt(1 + ratio ** 2)).astype(np.float32)


def shelf(frequency, corner, decibels):
    """Everything well above the corner gets so many dB."""
    share = frequency ** 2 / (frequency ** 2 + corner ** 2)
    return (10 ** (decibels * share / 20)).astype(np.float32)


def through(sound, curve):
    return np.fft.irfft(np.fft.rfft(sound, axis=0) * curve[:, None], len(sound), axis=0).astype(np.float32)


@functools.lru_cache(2)
def ear(count):
    """How strongly the loudness norm ITU-R BS.1770 counts each frequency."""
    z = np.exp(-2j * np.pi * frequencies(count) / RATE)

    k = np.tan(np.pi * 1681.9745 / RATE)                 # more above 2 kHz
    high, middle, q = 10 ** (3.99984 / 20), 10 ** (3.99984 / 20 * .49967), .7071752
    head = (high + middle * k / q + k * k) + 2 * (k * k - high) * z + (high - middle * k / q + k * k) * z * z
    head /= (1 + k / q + k * k) + 2 * (k * k - 1) * z + (1 - k / q + k * k) * z * z

    k, q = np.tan(np.pi * 38.13547 / RATE), .5003270     # less of the lowest
    low = (1 - z) ** 2 / (1 + 2 * (k * k - 1) / (1 + k / q + k * k) * z + (1 - k / q + k * k) / (1 + k / q + k * k) * z * z)
    return np.abs(head * low).astype(np.float32)


def loudness(sound):
    """LUFS."""
    count = fast_length(len(sound))
    return loudness_of(np.fft.rfft(sound, count, axis=0), count, len(sound))


def loudness_of(spectrum, count, heard, coarse=1):
    """LUFS from a spectrum of so many samples: blocks of 0.4 s, those far below the others left out.
    Coarse 2 hears half of the frequencies in half of the time."""
    cut = slice(count // coarse // 2 + 1)
    wave = np.fft.irfft(spectrum[cut] * ear(count)[cut, None], count // coarse, axis=0) / coarse
    total = np.concatenate(([0], np.cumsum((wave[:heard // coarse] ** 2).sum(1))))
    block, step = int(.4 * RATE / coarse), int(.1 * RATE / coarse)
    starts = np.arange(0, len(total) - block, step)
    blocks = (total[starts + block] - total[starts]) / block
    level = lambda chosen: -0.691 + 10 * np.log10(chosen.mean() + 1e-12) if len(chosen) else -100.0
    blocks = blocks[blocks > 10 ** ((-70 + .691) / 10)]
    return level(blocks[blocks > 10 ** ((level(blocks) - 10 + .691) / 10)])


# --- The hall ---

def hall(count):
    """The answer of a stone vault to a clap, as a spectrum for each ear: first walls, then a dense fading."""
    chance = np.random.default_rng(7)
    time = np.arange(int(2.6 * RATE)) / RATE
    answer = np.zeros((len(time), 2))
    for low, high, seconds, share in ((120, 400, 1.9, .8), (400, 1600, 1.7, 1), (1600, 5000, 1.2, .8), (5000, 11000, .7, .45)):
        noise = np.fft.rfft(chance.standard_normal(answer.shape), axis=0)
        frequency = frequencies(len(time))
        noise *= np.exp(-.5 * (np.log2((frequency + 1) / np.sqrt(low * high)) / (.5 * np.log2(high / low))) ** 4)[:, None]
        band = np.fft.irfft(noise, len(time), axis=0)
        answer += share * band / band.std() * (10 ** (-3 * time / seconds))[:, None]
    answer *= np.minimum(1, time / .05)[:, None]
    for wall in range(14):
        at = int((.011 + .0065 * wall + .003 * chance.random()) * RATE)
        answer[at, wall % 2] += 9 * .88 ** wall * chance.choice((-1, 1))
    answer /= np.sqrt((answer ** 2).sum(0))

    ahead = int(.018 * RATE)
    padded = np.zeros((count, 2), np.float32)
    padded[ahead:ahead + len(answer)] = answer[:count - ahead]
    return np.fft.rfft(padded, axis=0).astype(np.complex64)


# --- Mixing ---

def seated(sound, pan):
    """Moves a player to a side and keeps some of the width of the recording."""
    middle, side = sound.mean(1), (sound[:, 0] - sound[:, 1]) / 2
    angle = (pan + 1) * np.pi / 4
    left, right = np.sqrt(2) * np.cos(angle), np.sqrt(2) * np.sin(angle)
    return np.stack((left * middle + .7 * side, right * middle - .7 * side), 1).astype(np.float32)


def mix(piece, report=None):
    """All parts together. A part's level counts from its own loudness while it plays."""
    dry = wet = None
    with ThreadPool(PLAYERS_AT_ONCE) as pool:
        for part, sound in zip(piece.parts, pool.imap(lambda part: play(piece, part), piece.parts)):
            player, frequency, count = part.instrument, frequencies(len(sound)), len(sound)
            curve = lowcut(frequency, player.lowcut) * shelf(frequency, 5000, player.air)
            spectrum = np.fft.rfft(seated(sound, player.pan), axis=0).astype(np.complex64) * curve[:, None]
            own = loudness_of(spectrum, count, count, coarse=2)
            spectrum *= np.float32(10 ** ((part.level - 20 - own) / 20))
            if dry is None:
                dry, wet = np.zeros_like(spectrum), np.zeros_like(spectrum)
            dry += spectrum
            wet += spectrum * np.float32(10 ** ((player.room + piece.room) / 20))
            if report:
                report(part, own)
    return np.fft.irfft(dry + wet * hall(count), count, axis=0).astype(np.float32)


# --- Mastering ---

def _evenly(values, width):
    """A running mean; behind the end it goes on at the beginning, as a loop does."""
    window = np.hanning(2 * width + 3)[1:-1]
    padded = np.pad(values, width, 'wrap')
    return np.convolve(padded, window / window.sum(), 'valid')


def _gain(sound, block, decibels):
    """A gain per block, joined by straight lines."""
    centres = (np.arange(len(decibels)) + .5) * block
    return (sound * (10 ** (np.interp(np.arange(len(sound)), centres, decibels) / 20))[:, None]).astype(np.float32)


def _blocks(sound, block):
    return np.pad(sound, ((0, -len(sound) % block), (0, 0))).reshape(-1, block, 2)


def glue(sound):
    """Passages louder than the average come down by a third of the difference."""
    power = (_blocks(sound, 441) ** 2).mean((1, 2))
    level = 10 * np.log10(_evenly(power, 15) + 1e-9)
    usual = 10 * np.log10(power.mean() + 1e-9)
    return _gain(sound, 441, _evenly(-np.maximum(0, level - usual - 1) / 3, 10))


def limit(sound):
    """No peak above the ceiling; the gain sinks before a peak comes."""
    peaks = np.abs(_blocks(sound, 64)).max((1, 2))
    need = np.minimum(0, CEILING - 20 * np.log10(peaks + 1e-9))
    reach = 24                                           # blocks, 35 ms
    padded = np.pad(need, reach + 1, 'wrap')
    lowest = np.lib.stride_tricks.sliding_window_view(padded, 2 * reach + 3).min(1)
    return _gain(sound, 64, _evenly(lowest, reach))


def master(piece, reel):
    reel = glue(through(reel, lowcut(frequencies(len(reel)), 28)))
    start = AHEAD - int(EARLIER * RATE) * piece.loop
    sound = reel[start:start + samples(piece)].copy()
    if not piece.loop:
        sound[:88] *= np.linspace(0, 1, 88)[:, None]
        fade = int(.4 * RATE)
        sound[-fade:] *= (np.cos(np.linspace(0, np.pi, fade)) / 2 + .5)[:, None]
    for _ in range(3):                                   # the limiter takes some loudness away again
        sound = sound * np.float32(10 ** ((LOUDNESS - loudness(sound)) / 20))
        sound = limit(sound)
    return sound


def pack(sound, file):
    subprocess.run(['sox', '-t', 'f32', '-r', str(RATE), '-c', '2', '-', '--comment', '', '-C', str(QUALITY), file],
                   input=sound.astype('<f4').tobytes(), check=True)


def unpack(file):
    raw = subprocess.run(['sox', file, '-t', 'f32', '-'], check=True, capture_output=True).stdout
    return np.frombuffer(raw, '<f4').reshape(-1, 2)
