"""Second combat music: the theme in bars of 3 + 3 + 2 quavers, on marimba, plucked strings and hand drums."""

from band import Piece
from instruments import *
from notes import Line

piece = Piece(122, '''
    Dm | Dm | Dm | C |
    Dm | G/B | F/A | C | Dm | Bb | C | Dm |
    Dm | G/B | F/A | C/E | Dm/F | Bb | C | Dm |
    Bb | C/E | Am7 | Dm | Gm7 | C7/E | F | A |
    Dm | Dm | Dm | Dm | Gm | Gm | A7 | A7 |
    F | Bb/D | Dm | C | F | Dm | C/E | A7/C# |
    Dm | G/B | F/A | A/C# | Dm | Bb | C | Bb |
    Gm7 | C | F/A | Bb | Em7b5 | A7 | Dm | Dm ''')
for bar, name in {1: 'steps', 5: 'theme in threes', 13: 'two voices', 21: 'wish', 29: 'who is there?', 37: 'sunlight', 45: 'all',
                  53: 'away'}.items():
    piece.section(bar, name)

# The shared melody in the rhythm 3 + 3 + 2.
QUESTION = Line("D4q. E4 A4q | D5q. C5 B4q | C5q. A4 F4q | E4q. G4e E4h")
ANSWER = Line("D4q. E4 A4q | D5q. E5e F5e F5q. | E5q. D5 A4q | D5q. A4e D5h")
WISH = Line('''F5q. E5 D5q | E5q. C5 G4q | E5q. D5 C5q | D5q. A4e F4h | D5q. C5 Bb4q | C5q. Bb4 G4q | A4q. C5 F5q | E5h. rq''')
SUNNY = Line('''F4q. G4 C5q | F5q. E5 D5q | F5q. D5 A4q | G4q. C5e G4h | F4q. G4 C5q | F5q. G5e A5e A5q. | G5q. F5 E5q | E5h C#5''')

clarinet = piece.part(CLARINET, 'clarinet', 'melody', level=0)
flute = piece.part(FLUTE, 'flute', 'melody', level=-1)
marimba = piece.part(MARIMBA, 'marimba', level=-5)
xylophone = piece.part(XYLOPHONE, 'xylophone', level=-9)
guitar = piece.part(GUITAR, 'guitar', level=-8)
plucked = piece.part(PIZZICATO, 'plucked strings', level=-6)
violins = piece.part(VIOLINS, 'violins', 'melody', level=-1)
violas = piece.part(VIOLAS, 'violas', 'counter', level=-5)
trumpets = piece.part(TRUMPETS, 'trumpets', 'melody', level=-1)
horns = piece.part(HORNS, 'horns', 'counter', level=-5)
strokes = piece.part(STROKES, 'short strings', level=-6)
pad = piece.part(STRINGS, 'strings', level=-11)
bass = piece.part(BASS_GUITAR, 'bass', 'bass', level=-3)
taiko = piece.part(TAIKO, 'great drums', level=-7)
drums = piece.part(DRUMS, 'drums', level=-2)

STEPS = '1s 3 4 5 3 4 1 3 5 4 3 1 4 3 5 4'
SKIP = "1e' r 3s' 4' 3e' r 4' 1' 3'"
TRESILLO = '''
    kick   X..x..x.X..x..x.
    stick  ....x.......x..o
    shaker xo,oxo,oxo,oxo,o'''
DANCE = '''
    kick   X..x..x.X..x..x.
    snare  ....X..,....X.,o
    hat    x.oxx.ox.xo.x.ox
    shaker o,,,o,,,o,,,o,,,'''
SOFT = '''
    kick   X.....x.........
    stick  ........x.......
    ride   x..o..x.x..o..x.'''
FILL = '''
    shaker xo,oxo,oxo,oxo,o
    kick  X..x..x.X.......
    snare ....X..x..xx....
    high  ........xx......
    mid   ............Xx..
    floor ..............XX'''

# Introduction: marimba, then plucked strings.
marimba.arpeggio(1, 4, STEPS, 'D3', 'f')
bass.bass(1, 4, 'Rq. 5q. Rq', 'E1', 'f')
plucked.arpeggio(3, 4, SKIP, 'D4', 'mf')
guitar.voices(1, 4, 4, 'A3', 'F5', 'f', grid='X..x..x.,..x..x.')
drums.groove(1, 1, 'splash X...............').groove(1, 3, TRESILLO, 'f').groove(4, 4, FILL, 'f')

# The theme on clarinet and xylophone.
clarinet.play(5, QUESTION + ANSWER, 'f')
xylophone.play(5, (QUESTION + ANSWER).octave(1).short(), 'mf')
marimba.arpeggio(5, 12, STEPS, 'D3', 'mf')
bass.bass(5, 12, 'Rq. 8q. Rq', 'E1', 'f')
plucked.arpeggio(5, 12, SKIP, 'F3', 'mf')
violas.play(8, '''mf rh C5e' A4' C5q | rw''').play(12, "mf rh F4e' A4' D5q")
drums.groove(5, 5, 'crash x...............').groove(5, 11, TRESILLO, 'f').groove(12, 12, FILL, 'f')

# The theme on the flute; the clarinet moves against it.
flute.play(13, (QUESTION + ANSWER).octave(1), 'f')
clarinet.play(13, '''mf F5q. E5 D5q | G4q. A4 B4q | C5q. D5 C5q | G4q. C5e G4h | A4q. G4 F4q | D4q. G4 Bb4q | G4q. Bb4 C5q | A4q. F4e A4h''')
marimba.arpeggio(13, 20, STEPS, 'D3', 'mf')
guitar.voices(13, 20, 4, 'A3', 'F5', 'mf', grid='X..x..x.,..x..x.')
strokes.arpeggio(17, 20, '1s 1 3 1 1 4 1 1 3 1 1 4 1 1 3 3', 'D4', 'f')
bass.bass(13, 20, 'Rq. 8q. Rq', 'E1', 'f')
drums.groove(13, 13, 'crash x...............').groove(13, 19, DANCE, 'f').groove(20, 20, FILL, 'f')

# Middle part on the violins, over lighter drums.
violins.play(21, WISH, 'f')
flute.play(21, '''mp rw | rh C6e E6 G6q | rw | rh A5e D6 F6q | rw | rh G5e Bb5 E6q | rh C6e F6 A6q | A6e E6 C#6 A5 E6h''')
horns.play(21, '''mp D4w | G4h E4 | C4h E4 | F4w | Bb3h D4 | E4h G4 | A4w | E4h C#4''')
guitar.arpeggio(21, 28, '1e 3 4 5 3 4 5 3', 'F2', 'f')
pad.voices(21, 28, 3, 'F3', 'D5', 'mf')
bass.bass(21, 28, 'Rq. Re 8q R', 'E1', 'mf')
drums.groove(21, 21, 'crash x...............').groove(21, 27, SOFT, 'f').groove(28, 28, FILL, 'f')

# Quiet part: clarinet and flute exchange the theme's first notes, then a build-up.
clarinet.play(29, '''mf D4e' E4' A4q' rh | rw | rh D4e' E4' A4e' D5' | rw | mp G4e' A4' D5q' rh | rw | mf E4e' G4' C#5q' rh | rw''')
flute.play(30, '''mf rh D5e' E5' A5q' | rw | D5e' E5' A5e' D6' rh | rw | rh G5e' A5' D6q' | rw | f C#6e E6 G6 E6 C#6 E6 A6q''')
marimba.play(29, '''mf rh rq D3s F3 A3 D4 | rw | A3e' rq. rh | rh rq D3s F3 A3 D4 | rw | rh rq G3s Bb3 D4 G4 | rw''')
marimba.arpeggio(36, 36, STEPS, 'A3', 'f')
plucked.arpeggio(29, 36, "1e' r r 1' r r 3' r", 'D3', 'f')
strokes.arpeggio(33, 36, '1s 1 1 1 3 1 1 3 1 1 3 1 4 1 3 4', 'G3', 'f').swell(33, -10, 37, 1)
pad.voices(33, 36, 3, 'G3', 'E5', 'mf').swell(33, -4, 37, 5)
bass.bass(29, 34, 'Rq. re rq 5', 'E1', 'f').bass(35, 36, 'Re', 'E1', 'f')
taiko.play(29, '''f D2q. D2 A2q | rh rq D2s D2 A2 D2 | D2q. D2 A2q | A2s A2 D2 D2 A2 D2 D2 A2 D2e D2 A2q |
                  D2q. D2 A2q | rh rq D2s D2 A2 D2 | D2q. D2 A2q | < A2s A2 D2 D2 A2 D2 D2 A2 D2 D2 A2 A2 ff D2 D2 A2 A2''')
drums.groove(29, 34, 'kick X.....x.........\nstick ......x.....x..o\nshaker xo,oxo,oxo,oxo,o\nblock ...x.....x......', 'f')
drums.groove(35, 35, 'kick X...X...X...X...\nsnare ,,o,,o,,o,,o,,oo', 'f').groove(36, 36, FILL, 'ff')

# The theme in F major on the trumpets.
trumpets.play(37, SUNNY, 'f')
horns.play(37, '''f A3q. C4 F4q | F4w | F4h A4 | E4w | A3q. C4 F4q | A4w | C5h G4 | G4h E4''')
violins.play(37, '''f C6q. A5e F5h | Bb5q. F5e D5h | A5q. F5e D5h | G5s C6 E6 C6 G5 C6 E6 G6 E6q C6 |
                    C6q. A5e C6h | D6q. A5e F6h | E6q. C6e G5q C6 | A5s C#6 E6 G6 E6 C#6 A5 C#6 E6h''')
marimba.arpeggio(37, 44, STEPS, 'F3', 'f')
guitar.voices(37, 44, 4, 'A3', 'F5', 'f', grid='X..x..x.,..x..x.')
pad.voices(37, 44, 3, 'A3', 'F5', 'mf')
bass.bass(37, 44, 'Rq. 8q. Rq', 'E1', 'f')
drums.groove(37, 37, 'crash X...............').groove(37, 43, DANCE, 'f').groove(44, 44, FILL, 'ff')

# The theme with all players.
trumpets.play(45, QUESTION + ANSWER, 'f')
violins.play(45, (QUESTION + ANSWER).octave(1), 'ff')
flute.play(45, '''f A6s F6 D6 F6 A6 F6 D6 F6 A6q F6 | G6s D6 B5 D6 G6 D6 B5 D6 G6q D6 | F6s C6 A5 C6 F6 C6 A5 C6 F6q A6 |
                  E6s C#6 A5 C#6 E6 C#6 A5 C#6 E6q A6 | A6s F6 D6 F6 A6 F6 D6 F6 A6q F6 | F6s D6 Bb5 D6 F6 D6 Bb5 D6 F6q D6 |
                  G6s E6 C6 E6 G6 E6 C6 E6 G6q E6 | F6s D6 Bb5 D6 F6 D6 Bb5 D6 F6h''')
horns.play(45, '''f F4h A4 | G4w | F4h C5 | E4h A4 | F4h A4 | D4h F4 | G4w | F4w''')
marimba.arpeggio(45, 52, STEPS, 'D3', 'f')
strokes.arpeggio(45, 52, '1e 1s 3 1 1 4e 1 1s 3 1e 4', 'D4', 'f')
bass.bass(45, 52, 'Rq. 8q. nq', 'E1', 'ff')
taiko.play(45, ' | '.join(['D2q. D2 A2q | D2q. D2e A2s A2 D2 D2 A2q'] * 4), 'f')
drums.groove(45, 45, 'crash X...............').groove(49, 49, 'crash2 X...............')
drums.groove(45, 51, DANCE, 'ff').groove(52, 52, FILL, 'ff')

# Ending: falling lines, and a last hit on the first beat.
clarinet.play(53, '''f D5q. F5 D5q | C5q. E5 C5q | C5q. F5 A5q | Bb5q. F5 D5q''')
flute.play(53, '''f Bb5q. A5 G5q | G5q. Bb5 G5q | A5q. C6 F6q | F6q. D6 Bb5q | Bb5q. G5 E5q | G5q. E5 C#5q | D6q. A5 F5q''')
violins.play(57, '''f G5q. Bb5 E5q | C#5q. E5 G5q | F5q. F5 A5q | D5e' rq. rh''')
trumpets.play(57, '''f E4q. G4 Bb4q | A4q. C#5 E5q | D5q. D5 D5q | D5e' rq. rh''')
marimba.arpeggio(53, 59, STEPS, 'D3', 'f').play(60, "<D3,A3,D4,F4>e rq. rh", 'ff')
guitar.voices(53, 59, 4, 'A3', 'F5', 'f', grid='X..x..x.,..x..x.')
strokes.arpeggio(57, 59, '1e 1s 3 1 1 4e 1 1s 3 1e 4', 'D4', 'f').play(60, "<D3,A3,D4,F4>e' rq. rh", 'ff')
bass.bass(53, 59, 'Rq. 8q. Rq', 'E1', 'f').play(60, 'D2q. re rh', 'ff')
taiko.play(60, 'D2q rq rh', 'ff')
drums.groove(53, 53, 'crash x...............').groove(53, 58, DANCE, 'f').groove(59, 59, FILL, 'ff')
drums.groove(60, 60, 'crash X...............\nkick X...............\nsnare X...............', 'ff')
