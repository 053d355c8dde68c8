"""The death cries of the letters: each says its own name, in a voice of its own. Small letters, which shoot, have the same
voice a fifth higher."""
from sound import noise, tone

# Letter: pitches at the start, at the top and at the end in Hz; vowels; what the voice is made of; what opens and closes it;
# trembling (times a second, depth); seconds.
VOICES = {
    'a': ((420, 620, 300), 'ei', 'reed', '', '', (0, 0), 0.34),
    'b': ((300, 520, 410), 'i', 'saw', 'b', '', (0, 0), 0.28),
    'c': ((560, 760, 380), 'i', 'triangle', 's', '', (0, 0), 0.36),
    'd': ((260, 390, 190), 'ii', 'square', 'b', '', (19, 0.7), 0.32),
    'e': ((700, 980, 520), 'i', 'reed', '', '', (13, 0.5), 0.30),
    'f': ((380, 430, 250), 'e', 'triangle', '', 'f', (0, 0), 0.36),
    'g': ((340, 640, 250), 'iə', 'saw', 'j', '', (27, 0.6), 0.36),
    'h': ((480, 560, 330), 'ei', 'triangle', 'h', 'j', (0, 0), 0.40),
    'i': ((360, 500, 820), 'ai', 'reed', '', '', (0, 0), 0.32),
    'j': ((280, 460, 330), 'ei', 'square', 'j', '', (9, 0.4), 0.34),
    'k': ((620, 700, 420), 'ei', 'saw', 'k', '', (0, 0), 0.27),
    'l': ((440, 400, 210), 'eu', 'triangle', '', '', (7, 0.6), 0.40),
    'm': ((230, 300, 200), 'em', 'saw', '', '', (0, 0), 0.38),
    'n': ((520, 430, 290), 'em', 'reed', '', '', (16, 0.4), 0.33),
    'o': ((330, 480, 160), 'ou', 'triangle', '', '', (0, 0), 0.38),
    'p': ((460, 860, 640), 'i', 'square', 'p', '', (0, 0), 0.25),
    'q': ((400, 900, 460), 'iu', 'reed', 'k', '', (0, 0), 0.36),
    'r': ((250, 330, 170), 'aɚ', 'saw', '', '', (31, 0.85), 0.40),
    's': ((640, 560, 430), 'e', 'reed', '', 's', (0, 0), 0.38),
    't': ((760, 660, 880), 'i', 'saw', 't', '', (0, 0), 0.25),
    'u': ((300, 700, 350), 'iu', 'square', '', '', (11, 0.5), 0.37),
    'v': ((350, 470, 280), 'i', 'reed', 'v', '', (23, 0.5), 0.33),
    'w': ((200, 420, 230), 'uəu', 'reed', '', '', (6, 0.6), 0.40),
    'x': ((540, 480, 360), 'e', 'saw', '', 'x', (0, 0), 0.34),
    'y': ((240, 560, 700), 'uai', 'triangle', '', '', (0, 0), 0.38),
    'z': ((460, 620, 240), 'i', 'square', 'z', '', (35, 0.7), 0.36),
}

# Breath and lips before or after the voice: band in Hz, seconds, strength.
BREATHS = {
    's': (4200, 9500, 0.07, 0.35), 'x': (3800, 9000, 0.08, 0.45), 'z': (3500, 8000, 0.06, 0.25), 'f': (1800, 7500, 0.08, 0.25),
    'v': (900, 4000, 0.04, 0.2), 'h': (900, 4500, 0.05, 0.3), 'j': (2200, 6000, 0.05, 0.45), 'k': (1500, 5000, 0.025, 0.6),
    't': (3000, 8000, 0.02, 0.6), 'p': (500, 2500, 0.02, 0.6), 'b': (200, 900, 0.015, 0.6),
}


def breath(sign):
    low, high, seconds, strength = BREATHS[sign]
    return noise(seconds).band(low, high).shape((0, 0.6), (seconds * 0.3, 1), (seconds, 0)).full() * strength


def cry(letter, height):
    (start, top, end), vowels, wave, opening, closing, (rate, depth), seconds = VOICES[letter]
    before = BREATHS[opening][2] * 0.8 if opening else 0.0
    after = BREATHS[closing][2] * 0.8 if closing else 0.0
    long = seconds - before - after
    pitches = [(0, start * height), (long * 0.3, top * height), (long, end * height)]
    voice = tone(long, pitches, wave, wobble=(8.5, 0.02))
    voice = voice.vowel(*vowels, size=0.72 / height ** 0.4, sharpness=6)
    voice = (voice + voice.high(1300) * 1.5).low(7000).even()
    if rate:
        voice = voice.throb(rate * height ** 0.5, depth)
    # A start like a plucked string: clear, yet not loud for long.
    voice = voice.shape((0, 0.3), (0.012, 1), (0.06, 0.5), (long * 0.7, 0.35), (long, 0)).full()
    total = voice.at(before)
    if opening:
        total += breath(opening)
    if closing:
        total += breath(closing).at(before + long * 0.92)
    return seconds, total


def named(letter, kind, height):
    def make():
        return cry(letter, height)
    make.__name__ = f'monster_death_{letter}_{kind}'
    return make


SOUNDS = [named(letter, kind, height) for letter in VOICES for kind, height in (('melee', 1.0), ('ranged', 1.5))]
