"""Music of the loadout, calm: the theme in F major on a celesta over plucked strings, its middle part on a clarinet."""

from band import Piece
from instruments import *
from theme import QUESTION, SUNNY_ANSWER, SUNNY_QUESTION, WISH

piece = Piece(82, loop=True, room=3, chords='''
    F | Bb/F | F | C7/F |
    F | Bb/D Bb | Am F | C | F | Dm | C/E | F |
    Bb | C C/E | Am7 | Dm | Gm7 | C7 | F | Asus4 A |
    Dm | G/B G | F/A Dm | C/E |
    F | Bb/D Bb | Am F/A | Gm7 C | F | Dm | Bb C | F C7/E ''')
for bar, name in {1: 'ticking', 5: 'sunny theme', 13: 'wish', 21: 'a shadow', 25: 'all together'}.items():
    piece.section(bar, name)
piece.breathe(12, 20, 24, 32)

celesta = piece.part(CELESTA, 'celesta', 'melody', level=0)
box = piece.part(MUSIC_BOX, 'music box', 'melody', level=-1)
harp = piece.part(HARP, 'harp', level=-6)
plucked = piece.part(PIZZICATO, 'plucked strings', level=-6, pan=.25)
flute = piece.part(FLUTE, 'flute', 'counter', level=-5)
clarinet = piece.part(CLARINET, 'clarinet', 'melody', level=-1)
violins = piece.part(VIOLINS, 'violins', 'melody', level=-1, late=80)
violas = piece.part(VIOLAS, 'violas', 'counter', level=-7, late=80)
cello = piece.part(SOLO_CELLO, 'cello', 'counter', level=-7)
pad = piece.part(SOFT_STRINGS, 'soft strings', level=-9)
bass = piece.part(PLUCKED_BASS, 'plucked bass', 'bass', level=-5, pan=-.1, room=-14)
triangle = piece.part(DRUMS, 'triangle', level=-24, room=-8)

TICK = "re 3' 4' 3' re 3' 5' 4'"
BROOK = '1e 3 4 5 6 5 4 3'

# Introduction: harp and plucked strings in even quavers.
harp.play(1, '''p F3e C4 F4 A4 C5 A4 F4 C4 | F3 Bb3 D4 F4 Bb4 F4 D4 Bb3 | F3 C4 F4 A4 C5 A4 F4 C4 | F3 Bb3 E4 G4 < C5 G4 E4 mp Bb3''')
plucked.play(1, '''mp rq A4e' rq. C5e' r | rw''').arpeggio(3, 4, TICK, 'F3', 'mp')
celesta.play(2, '''mp rh D6e F6 Bb6q | rw | rh. C6e E6''')
triangle.groove(1, 4, 'triangle x.......', 'p')
pad.voices(3, 4, 3, 'F3', 'D5', 'pp')

# The theme in F major on the celesta.
celesta.play(5, (SUNNY_QUESTION + SUNNY_ANSWER).octave(1), 'mf')
harp.arpeggio(5, 12, BROOK, 'C3', 'p')
plucked.arpeggio(5, 12, TICK, 'F3', 'mp')
bass.bass(5, 12, "Rh 5q' Rq'", 'D2', 'mp')
clarinet.play(8, '''mp rq C5e D5 E5q G4 | A4w''')
clarinet.play(12, '''mp rq A4e Bb4 C5q A4''')
cello.play(5, '''p A3w | F3h D4 | C4h F3h | E3w | A3w | A3h D4 | G3h E3 | A3w''')
pad.voices(9, 12, 3, 'F3', 'D5', 'p')

# Middle part: clarinet, answered by the flute.
clarinet.play(13, WISH, 'mf')
flute.play(13, '''p rw | rh rq G5e A5 | C6h. B5e A5 | F5h. rq | rw | rh rq E5e G5 | A5h C6 | < D6h mp C#6''')
violas.play(13, '''p D4w | E4h C4 | C4w | F4w | Bb3h D4 | E4w | C4h A3 | D4h C#4''')
harp.arpeggio(13, 20, '1e 3 4 5 6 5 7 5', 'F2', 'p')
bass.bass(13, 20, "Rh Rq n", 'D2', 'mp')
pad.voices(13, 20, 3, 'F3', 'D5', 'p')
triangle.groove(13, 20, 'triangle x...............', 'p')

# The first half of the theme in D minor, as the menu's music box plays it.
box.play(21, QUESTION.octave(1), 'mf')
plucked.arpeggio(21, 24, "1e' r 3' r 4' r 3' r", 'D3', 'mp')
cello.play(21, '''mp F3w | G3h B3 | C4h A3 | G3h < Bb3q mf C4''')
pad.voices(21, 24, 4, 'F3', 'F5', 'pp').swell(23, 0, 25, 5)
harp.play(24, '''p E3e G3 C4 E4 G4 C5 E5 G5''')
triangle.groove(21, 24, 'triangle x.......o.......', 'p')

# The theme in F major again, on the violins, with all players.
violins.play(25, SUNNY_QUESTION.part(0, 12), 'mf').play(28, 'mf G4h. Bb4q | F4q G4 C5h | F5q. G5e A5h | > F5q. D5e E5q G5 | mp F5h G5')
celesta.play(25, '''mp rq C6e F6 A6h | rq D6e F6 Bb6h | rq C6e E6 A6q F6 | G6q D6e Bb5 C6h |
                    rq C6e F6 A6h | rq D6e A6 F6h | Bb6q F6e D6 E6q C6 | A5e C6 F6 A6 G6q Bb5''')
flute.play(25, '''mp A5w | Bb5h F5 | E5h F5 | Bb5h E5 | A5w | F5h A5 | Bb5h G5 | > A5h p Bb5''')
cello.play(25, '''mp C4w | D4h Bb3 | C4h A3 | D4h E4 | C4h A3 | A3h D4 | D4h C4 | A3h C4''')
harp.arpeggio(25, 32, BROOK, 'C3', 'mp')
plucked.arpeggio(25, 31, TICK, 'F3', 'mp')
bass.bass(25, 31, "Rh 5q' Rq'", 'D2', 'mp').play(32, 'F2h E2', 'p')
pad.voices(25, 32, 3, 'F3', 'D5', 'p').swell(31, 0, 33, -6)
triangle.groove(25, 31, 'triangle x.......o.......', 'p')
