"""The players: which sound of the General MIDI font, what they can reach, where they sit and how they start a note."""

import dataclasses

from notes import pitch


@dataclasses.dataclass(frozen=True)
class Instrument:
    program: int
    low: str                   # what a player can reach
    high: str
    late: int = 0              # ms until a note is heard after it began; it begins so much earlier
    pan: float = 0.0           # -1 left to 1 right
    room: float = -12.0        # dB into the hall; far players have more
    lowcut: int = 90           # Hz; below it is the bass's and the drums' place
    air: float = 0.0           # dB added above 5 kHz
    sings: bool = False        # a long note swells and fades
    attack: float = 1.0        # of the font's own times: short strokes out of long samples
    release: float = 1.0
    spread: int = 0            # ms from tone to tone of a chord
    loose: int = 7             # ms by which a player misses the beat
    drums: bool = False

    def reaches(self, number):
        return pitch(self.low) <= number <= pitch(self.high)


def player(program, low, high, **more):
    return Instrument(program, low, high, **more)


MUSIC_BOX = player(10, 'C4', 'C8', pan=.15, room=-9, lowcut=180, air=-1, spread=14)
CELESTA = player(8, 'C4', 'C8', pan=-.2, room=-10, lowcut=180, spread=8)
GLOCKENSPIEL = player(9, 'G5', 'C8', pan=.3, room=-10, lowcut=400, air=-2)
VIBRAPHONE = player(11, 'F3', 'F6', pan=-.3, room=-10, lowcut=140)
MARIMBA = player(12, 'C2', 'C7', pan=.3, room=-13, lowcut=110)
XYLOPHONE = player(13, 'F4', 'C8', pan=.35, room=-11, lowcut=250)
BELLS = player(14, 'C4', 'F5', pan=.1, room=-7, lowcut=150)
HARP = player(46, 'C1', 'G7', pan=-.35, room=-10, lowcut=70, spread=18)
GUITAR = player(24, 'E2', 'B5', pan=.3, room=-13, lowcut=90, spread=14)
DULCIMER = player(15, 'E2', 'D6', pan=-.4, room=-11, lowcut=130, spread=10)
KALIMBA = player(108, 'C4', 'C6', pan=-.25, room=-10, lowcut=180)

VIOLINS = player(48, 'G3', 'A6', late=45, pan=-.4, room=-9, lowcut=170, sings=True, release=.6, air=1)
VIOLAS = player(48, 'C3', 'E6', late=45, pan=.2, room=-9, lowcut=130, sings=True, release=.6)
CELLOS = player(48, 'C2', 'A5', late=45, pan=.4, room=-10, lowcut=65, sings=True, release=.6)
STRINGS = player(48, 'C2', 'A6', late=45, room=-8, lowcut=110, release=.8)
SOFT_STRINGS = player(49, 'C2', 'A6', late=120, room=-7, lowcut=120, release=.8)
STROKES = player(48, 'C2', 'A6', late=18, room=-11, lowcut=110, attack=.35, release=.22, air=1.5)
TREMOLO = player(44, 'C2', 'A6', late=45, room=-9, lowcut=110, release=.6)
PIZZICATO = player(45, 'C2', 'A6', late=4, pan=-.15, room=-11, lowcut=80)
SOLO_VIOLIN = player(40, 'G3', 'A7', late=41, pan=-.25, room=-10, lowcut=180, sings=True, attack=.6)
SOLO_CELLO = player(42, 'C2', 'C6', late=110, pan=.3, room=-10, lowcut=65, sings=True, attack=.5)
DOUBLE_BASS = player(43, 'C1', 'G3', late=60, pan=.2, room=-14, lowcut=35, attack=.5)
PLUCKED_BASS = player(32, 'E1', 'C4', late=4, room=-20, lowcut=35)
BASS_GUITAR = player(33, 'B0', 'G3', late=6, room=-26, lowcut=32)
PICKED_BASS = player(34, 'B0', 'G3', late=14, room=-26, lowcut=32)

FLUTE = player(73, 'C4', 'D7', late=50, pan=-.1, room=-9, lowcut=230, sings=True)
RECORDER = player(74, 'C5', 'D7', late=34, pan=-.15, room=-9, lowcut=230, sings=True)
OBOE = player(68, 'Bb3', 'A6', late=25, pan=.1, room=-9, lowcut=200, sings=True)
CLARINET = player(71, 'D3', 'Bb6', late=35, pan=.2, room=-10, lowcut=130, sings=True)
BASSOON = player(70, 'Bb1', 'Eb5', late=11, pan=.25, room=-10, lowcut=55, sings=True)

HORNS = player(60, 'B1', 'F5', late=34, pan=-.3, room=-6, lowcut=90, sings=True, attack=.6)
TRUMPETS = player(56, 'F#3', 'D6', late=4, pan=.2, room=-8, lowcut=160, sings=True)
TROMBONES = player(57, 'E2', 'Bb4', late=34, pan=.35, room=-8, lowcut=70, sings=True, attack=.6)
TUBA = player(58, 'D1', 'F4', late=20, pan=.25, room=-10, lowcut=38)
BRASS = player(61, 'E2', 'D6', late=15, room=-8, lowcut=90)
CHOIR = player(52, 'C3', 'A5', late=80, room=-5, lowcut=130, attack=.6)

TIMPANI = player(47, 'C2', 'C4', pan=.15, room=-8, lowcut=38)
TAIKO = player(116, 'C2', 'C5', room=-8, lowcut=38)
DRUMS = player(0, 'C1', 'C6', room=-18, lowcut=32, loose=4, drums=True)
POWER_DRUMS = player(16, 'C1', 'C6', room=-15, lowcut=32, loose=4, drums=True)
ORCHESTRA_DRUMS = player(48, 'C1', 'C6', room=-8, lowcut=36, loose=5, drums=True)
