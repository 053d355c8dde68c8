"""Third combat music, at a gallop: the theme on a fiddle, then a jig made from it, then both at once."""

from band import Piece
from instruments import *
from notes import Line

piece = Piece(112, '''
    Dm | C/D | Dm | Asus4 A |
    Dm | G/B | F/A | A/C# | Dm | Bb | C | Dm |
    Dm/F | G | F/A | C | Dm | Gm7/Bb | C | Dm/F |
    Bb | C C/E | Am7 | Dm | Gm7 | C7 | F | A |
    Dm | G/B | F/A | A/C# | Dm | Bb | C | Dm |
    Dm | G/B | F/A | A/C# | Dm | Bb | C | Bb |
    Gm7 | C | F/A | Bb | Gm | A7 | Dm | Dm ''')
for bar, name in {1: 'hooves', 5: 'fiddle', 13: 'flute joins', 21: 'wish', 29: 'jig', 37: 'both at once', 45: 'home'}.items():
    piece.section(bar, name)

# The shared melody in galloping rhythm: long and short notes instead of even ones.
QUESTION = Line('''D4qt E4et A4q A4qt B4et A4q | D5qt E5et D5qt C5et B4h | C5qt D5et C5qt A4et F4qt A4et G4q | E4h. rq''')
ANSWER = Line('''D4qt E4et A4q A4qt B4et A4q | D5qt E5et F5q F5qt G5et F5q | E5qt F5et E5qt D5et C5qt D5et E5qt C5et | D5h. rq''')
BROAD = Line('''D4q E4 A4h | D5q. C5e B4h | C5q A4 F4 G4 | E4w | D4q E4 A4h | D5q. E5e F5h | E5q. D5e C5q A4 | D5w''')
WISH = Line('''F5h. E5qt D5et | E5q. C5e G4h | E5h. D5qt C5et | D5q. A4e F4h |
               D5h. C5qt Bb4et | C5q. Bb4e G4h | A4q C5 F5h | E5h. rq''')
JIG = Line('''D5et E5 A5 D5 E5 A5 F5 E5 D5 A4 D5 F5 | G5 D5 B4 G4 B4 D5 G5 A5 B5 A5 G5 D5 |
              F5 C5 A4 F4 A4 C5 F5 G5 A5 G5 F5 C5 | E5 C#5 A4 E5 F5 E5 C#5 E5 A5 G5 E5 C#5 |
              D5 E5 A5 D5 E5 A5 F5 G5 A5 D6 A5 F5 | D6 Bb5 F5 D5 F5 Bb5 D6 C6 Bb5 F5 D5 F5 |
              E5 G5 C6 G5 E5 C5 E5 G5 C6 E6 C6 G5 | F5 E5 D5 A4 D5 E5 D5q rq''')

fiddle = piece.part(SOLO_VIOLIN, 'fiddle', 'melody', level=0)
flute = piece.part(FLUTE, 'flute', 'melody', level=-2)
violins = piece.part(VIOLINS, 'violins', 'melody', level=-1)
horns = piece.part(HORNS, 'horns', 'melody', level=-1)
trumpets = piece.part(TRUMPETS, 'trumpets', 'counter', level=-3)
cello = piece.part(CELLOS, 'cellos', 'counter', level=-4)
dulcimer = piece.part(DULCIMER, 'dulcimer', level=-5)
guitar = piece.part(GUITAR, 'guitar', level=-5)
harp = piece.part(HARP, 'harp', level=-7)
strokes = piece.part(STROKES, 'short strings', level=-6)
pad = piece.part(STRINGS, 'strings', level=-11)
bass = piece.part(PICKED_BASS, 'bass', 'bass', level=-4)
taiko = piece.part(TAIKO, 'great drums', level=-5)
drums = piece.part(DRUMS, 'drums', level=-3)

HOOVES = 'X.xx.xX.xx.o'
RIDE = '''
    kick       X.....x.xX..
    snare      ...X.....X.o
    tambourine x.ox.ox.ox.o'''
GALLOP = '''
    kick       X....xX.x...
    snare      ...X.o...X.o
    hat        x.xx.xx.xx.x
    tambourine ...x.....x..'''
WALK = '''
    kick  X.......x...
    stick ......x.....
    ride  x.ox.ox.ox.o'''
FILL = '''
    tambourine x.ox.ox.ox.o
    kick  X..X..X..X..
    snare ...X.xxxx...
    mid   .........X..
    low   ..........x.
    floor ...........X'''
FRAME_DRUM = 'D2qt D2et G2qt D2et D2qt D2et G2et G2 D2'

# Introduction: galloping guitar and drums.
guitar.voices(1, 4, 4, 'A3', 'F5', 'f', grid=HOOVES)
dulcimer.arpeggio(1, 4, '1et 3 4 5 4 3 1 3 4 6 4 3', 'D3', 'f')
bass.bass(1, 4, 'Rqt Ret Rq 5qt 5et Rq', 'E1', 'f')
taiko.play(1, ' | '.join([FRAME_DRUM] * 4), 'ff')
fiddle.play(3, '''mf < A4h. B4qt C#5et | f D5h C#5''')
drums.groove(1, 1, 'crash X...........').groove(1, 3, RIDE, 'f').groove(4, 4, FILL, 'f')

# The theme on the fiddle.
fiddle.play(5, QUESTION + ANSWER, 'f')
guitar.voices(5, 12, 4, 'A3', 'F5', 'f', grid=HOOVES)
bass.bass(5, 12, 'Rqt Ret Rq 8qt Ret Rq', 'E1', 'f')
cello.play(5, '''mf F3h A3 | G3h D4 | C4h A3 | E3h A3 | F3h A3 | F3h Bb3 | G3h E3 | F3w''')
taiko.play(5, ' | '.join([FRAME_DRUM] * 8), 'f')
dulcimer.play(8, 'f rh A4et C#5 E5 A5q').play(12, 'f rh A4et D5 F5 A5q')
drums.groove(5, 5, 'crash x...........').groove(5, 11, RIDE, 'f').groove(12, 12, FILL, 'f')

# The theme on the flute; the fiddle plays a second melody.
flute.play(13, (QUESTION + ANSWER).octave(1), 'f')
fiddle.play(13, '''mf A4q C5 F5h | B4q. C5e D5h | A4q C5 A4 Bb4 | G4et C5 E5 G5 E5 C5 E5q C5 |
                   F4q A4 D5h | F5q. G5e D5h | C5q E5 G5 E5 | A5et F5 C5 A4 C5 F5 A5h''')
horns.play(13, '''mp A3w | D4w | C4h A3 | E4w | F4w | D4h Bb3 | G4h E4 | D4h F4''')
dulcimer.arpeggio(13, 20, '1et 3 4 5 4 3 1 3 4 6 4 3', 'D3', 'mf')
guitar.voices(13, 20, 4, 'A3', 'F5', 'mf', grid=HOOVES)
pad.voices(13, 20, 3, 'F3', 'D5', 'mf')
bass.bass(13, 20, 'Rqt Ret Rq 8qt Ret Rq', 'E1', 'f')
drums.groove(13, 13, 'crash x...........').groove(13, 19, GALLOP, 'f').groove(20, 20, FILL, 'f')

# Middle part on the violins, with a calmer rhythm.
violins.play(21, WISH, 'f')
horns.play(21, '''mf D4w | E4h C4 | C4h E4 | F4w | Bb3h D4 | E4h Bb4 | A4w | E4h C#4''')
cello.play(21, '''mf Bb3w | G3w | G3h E3 | A3w | G3w | E3h G3 | F3h A3 | C#4w''')
flute.play(22, '''mp rh G5et C6 E6 G6q | rw | rh F5et A5 D6 F6q | rw | rh E5et G5 Bb5 E6q | rw | rh E5et A5 C#6 E6q''')
harp.arpeggio(21, 28, '1et 3 4 5 6 7 8 7 6 5 4 3', 'F2', 'f')
pad.voices(21, 28, 3, 'F3', 'D5', 'mf')
bass.bass(21, 28, 'Rh. Rq', 'E1', 'f')
drums.groove(21, 21, 'crash x...........').groove(21, 27, WALK, 'f').groove(28, 28, FILL, 'f')

# A jig made from the theme's first notes, on the fiddle.
fiddle.play(29, JIG, 'f')
strokes.voices(29, 36, 3, 'A3', 'F5', 'f', grid='x..x..x..x.x')
cello.play(33, '''f A3h D4 | F4h D4 | E4h C4 | D4w''')
dulcimer.play(32, 'f rh. A4et C#5 E5')
bass.bass(29, 32, "Rq' Rq' Rq' Rq'", 'E1', 'f').bass(33, 36, 'Rqt Ret Rq 8qt Ret Rq', 'E1', 'f')
taiko.play(29, ' | '.join([FRAME_DRUM] * 8), 'ff')
drums.groove(29, 32, 'kick X..x..X..x..\ntambourine x.ox.ox.ox.o', 'f').groove(33, 35, RIDE, 'f').groove(36, 36, FILL, 'ff')

# Jig and theme at once: the theme in long notes on horns and trumpets.
horns.play(37, BROAD, 'ff')
trumpets.play(37, BROAD.part(0, 28), 'f').play(44, 'f D5qt D5et D5q F5qt F5et F5q')
fiddle.play(37, JIG.part(0, 28), 'f').play(44, 'f F5et D5 Bb4 D5 F5 Bb5 D6 Bb5 F5 D6 Bb5 F5')
violins.play(37, JIG.part(0, 28), 'f').play(44, 'f F5et D5 Bb4 D5 F5 Bb5 D6 Bb5 F5 D6 Bb5 F5')
cello.play(37, '''f F3h A3 | G3h D4 | C4h A3 | E3h A3 | F3h A3 | F3h Bb3 | G3h E3 | F3w''')
guitar.voices(37, 44, 4, 'A3', 'F5', 'f', grid=HOOVES)
strokes.voices(37, 44, 3, 'A3', 'F5', 'f', grid='x..x..x..x.x')
pad.voices(37, 44, 3, 'A3', 'F5', 'f')
bass.bass(37, 44, 'Rqt Ret Rq 8qt Ret Rq', 'E1', 'ff')
taiko.play(37, ' | '.join([FRAME_DRUM] * 8), 'f')
drums.groove(37, 37, 'crash X...........').groove(41, 41, 'crash2 X...........')
drums.groove(37, 43, GALLOP, 'ff').groove(44, 44, FILL, 'ff')

# Ending, with a last hit on the first beat.
fiddle.play(45, '''f Bb5qt A5et G5qt A5et Bb5q D6 | E5et G5 C6 G5 E5 C5 C6q E6 | A5qt G5et F5qt G5et A5q C6 | D6et Bb5 F5 D5 F5 Bb5 D6q F6 |
                   G5et Bb5 D6 G6 D6 Bb5 G5 Bb5 D6 G6q | E6et C#6 A5 E5 A5 C#6 E6 C#6 A5 G5 E5 C#5 | D5et E5 A5 D6 A5 F5 D5 E5 A5 D6q | D6e' rq. rh''')
flute.play(45, '''f D5h G5 | E5h G5 | C5h F5 | F5h Bb5 | Bb5h D6 | C#6h E6 | F6w | D6e' rq. rh''')
horns.play(45, '''f G4h D4 | E4h G4 | F4h C4 | D4h F4 | D4q G4 Bb4h | A4h C#5 | D4q E4 A4 D5 | D4e' rq. rh''')
trumpets.play(49, '''f rh G4qt Bb4et D5q | C#5h E5 | A4q A4 D5 F5 | A4e' rq. rh''')
guitar.voices(45, 51, 4, 'A3', 'F5', 'f', grid=HOOVES).play(52, '<D3,A3,D4,F4>e rq. rh', 'ff')
strokes.voices(45, 51, 3, 'A3', 'F5', 'f', grid='x..x..x..x.x').play(52, "<D3,A3,D4,F4>e' rq. rh", 'ff')
pad.voices(45, 51, 3, 'A3', 'F5', 'f')
bass.bass(45, 51, 'Rqt Ret Rq 8qt Ret Rq', 'E1', 'f').play(52, 'D2q. re rh', 'ff')
taiko.play(45, ' | '.join([FRAME_DRUM] * 7 + ['D2q rq rh']), 'ff')
drums.groove(45, 45, 'crash x...........').groove(45, 50, GALLOP, 'ff').groove(51, 51, FILL, 'ff')
drums.groove(52, 52, 'crash X...........\nkick X...........\nsnare X...........', 'ff')
