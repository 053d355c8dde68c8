"""First combat music: the theme on horns over running strings, with a calmer middle part."""

from band import Piece
from instruments import *
from theme import ANSWER, QUESTION, THEME, WISH

piece = Piece(116, '''
    Dm | Dm | C/D | Dm |
    Dm | G/B G | F Dm | Asus4 A | Dm | Bb | C | Dm |
    Dm | G/B | F/A Dm | C/E | Dm/F | Bb | C | Dm |
    Bb | C C/E | Am7 | Dm | Gm7 | C7 | F | Asus4 A |
    Gm | Gm | Dm/F | Dm/F | Ebmaj7 | Ebmaj7 | Asus4 | A7 |
    Dm | G/B | F/A F | A/C# | Dm | Bb | C | Bb |
    Gm7 | A7 | Dm | Dm/C | Bb | C | Dm | Asus4 A |
    Bb | C | Dm | Dm ''')
for bar, name in {1: 'start', 5: 'horns', 13: 'violins', 21: 'wish', 29: 'in the dark', 37: 'together', 45: 'chase',
                  53: 'end'}.items():
    piece.section(bar, name)

horns = piece.part(HORNS, 'horns', 'melody', level=0)
trumpets = piece.part(TRUMPETS, 'trumpets', 'counter', level=-4)
violins = piece.part(VIOLINS, 'violins', 'melody', level=-1)
violas = piece.part(VIOLAS, 'violas', 'counter', level=-5)
flute = piece.part(FLUTE, 'flute', 'counter', level=-6)
strokes = piece.part(STROKES, 'short strings', level=-4, pan=-.2)
plucked = piece.part(PIZZICATO, 'plucked strings', level=-9)
pad = piece.part(STRINGS, 'strings', level=-11)
harp = piece.part(HARP, 'harp', level=-8)
cellos = piece.part(STROKES, 'cellos', level=-6, pan=.35, lowcut=60)
bass = piece.part(PICKED_BASS, 'bass', 'bass', level=-4)
timpani = piece.part(TIMPANI, 'timpani', level=-7)
taiko = piece.part(TAIKO, 'great drums', level=-6)
drums = piece.part(DRUMS, 'drums', level=-2)

GALLOP = '1e 1s 1 3e 1 2e 1s 1 4e 3'
RUN = '1s 3 4 3 5 4 3 4 1 3 4 3 6 5 4 3'
MARCH = '''
    kick  X.....x.X.x.....
    snare ....X.......X..,
    hat   x,o,x,o,x,o,x,oo'''
STORM = '''
    kick  X..x..x.X.x...x.
    snare ....X..,.,..X..o
    ride  x.o.x.o.x.o.x.o.
    shaker o,,,o,,,o,,,o,,,'''
STRIDE = '''
    kick  X.........x.....
    snare ........X.......
    hat   x...o...x...o.o.'''
FILL = '''
    shaker o,,,o,,,o,,,o,,,
    kick  X.....x.X.......
    snare ....X..,x.xx....
    mid   ............XX..
    floor ..............XX'''

# Introduction: running strings.
strokes.arpeggio(1, 4, GALLOP, 'D4', 'f')
cellos.bass(1, 4, 'Re', 'D2', 'f')
bass.bass(1, 4, 'Rq. Re rq 8e 5', 'E1', 'f')
taiko.play(1, '''ff D2q. D2e rq G2e D2 | D2q. D2e rq D2s D2 G2 G2 | D2q. D2e rq G2e D2 | D2q. D2e G2s G2 D2 D2 ff C3 C3 G2 G2''')
timpani.play(1, 'ff D3h A2h | D3h rh | D3h A2h | f < D3s D3 D3 D3 D3 D3 D3 D3 A2 A2 A2 A2 ff A2 A2 A2 A2')
drums.groove(1, 1, 'crash X...............').groove(1, 3, MARCH, 'f').groove(4, 4, FILL, 'ff')
horns.play(3, 'mf rh D4e E4 A4q~ | A4h. rq')

# The theme on the horns, with long notes of the violas above.
horns.play(5, THEME, 'f')
strokes.arpeggio(5, 12, GALLOP, 'A3', 'mf')
cellos.bass(5, 12, 'Re', 'D2', 'mf')
bass.bass(5, 12, 'Rq. Re rq Re n', 'E1', 'f')
violas.play(5, '''mp F4w | G4h D4 | A4h F4 | D4h C#4 | F4w | F4h D4 | G4w | F4w''')
trumpets.play(8, '''mf rh rq A4e^ A4 | A4q' rh.''').play(12, '''mf rq A4e' A4' D5q E5''')
timpani.play(5, '''f D3q rh. | rw | rw | rh A2e A2 A2 A2 | D3q rh. | rw | rw | D3q rq A2e A2 D3 D3''')
drums.groove(5, 5, 'crash X...............').groove(5, 11, MARCH, 'f').groove(12, 12, FILL, 'f')

# The theme on the violins; the horns play a second melody.
violins.play(13, THEME.octave(1), 'f')
horns.play(13, '''mf F4h A4 | G4h. A4e B4 | C5h A4h | G4h. C5q | A4w | F4h Bb4 | G4h E4 | F4h. rq''')
strokes.arpeggio(13, 20, RUN, 'D3', 'mf')
pad.voices(13, 20, 3, 'A3', 'F5', 'mf')
bass.bass(13, 20, 'Rq. Re rq Re n', 'E1', 'f')
cellos.bass(13, 20, 'Re', 'D2', 'mf')
trumpets.play(16, '''mf rh G4e' G4' C5q''').play(20, '''f rh A4s A4 A4 A4 D5q''')
drums.groove(13, 13, 'crash X...............').groove(13, 19, STORM, 'f').groove(20, 20, FILL, 'ff')

# Middle part: longer notes and half as many drum strokes.
violins.play(21, WISH, 'mf')
flute.play(21, WISH.octave(1), 'mp')
horns.play(21, '''mp D4w | E4h C4 | C4w | F4h A4 | Bb4w | G4h Bb4 | < A4h C5 | f D5h C#5''')
violas.play(21, '''mp Bb3h F4 | G4w | G4h E4 | F4w | F4h D4 | E4w | F4w | E4w''')
harp.arpeggio(21, 28, '1e 2 3 4 5 6 5 4', 'D3', 'mf')
pad.voices(21, 28, 3, 'F3', 'D5', 'mp')
bass.bass(21, 28, 'Rh. 5q Rh Rq n', 'E1', 'mf')
drums.groove(21, 21, 'crash x...............').groove(21, 27, STRIDE, 'mf').groove(28, 28, FILL, 'f')

# Quiet part: the theme's first notes low on the horns, plucked strings, then a build-up.
cellos.play(29, '''mf G2e' G3' rq rh | G2e' G3' rq rh | F2e' F3' rq rh | F2e' F3' rq rh''')
plucked.arpeggio(29, 34, "1e 3 4 3 5 4 3 4", 'F3', 'mf')
horns.play(29, '''mp G3q A3 D4h | G4h. rq | rw | p A3q D4 A4h | mp G4q F4 Bb4h | D5h. rq | < A4w | f G4w''')
flute.play(31, '''mp D5q E5 A5h | D6h. C6q | Bb5h. rq | p G5h. rq''')
strokes.arpeggio(33, 36, '1s 1 1 1 3 3 1 1 1 1 1 1 4 4 3 3', 'G3', 'f').swell(33, -9, 37, 1)
pad.voices(29, 36, 3, 'F3', 'D5', 'mp').swell(33, -4, 37, 5)
bass.bass(29, 34, 'Rw', 'E1', 'mf').bass(35, 36, 'Re', 'E1', 'f')
timpani.play(29, '''p G2q rh. | rh G2e G2 rq | F2q rh. | rh F2e F2 rq | mp G2q rh. | G2q rq G2e G2 G2 G2 |
                    p < A2e A2 A2 A2 A2 A2 A2 A2 | A2s A2 A2 A2 A2 A2 A2 A2 A2 A2 A2 A2 ff A2 A2 A2 A2''')
drums.groove(29, 34, 'kick x.......o.......\nstick ....o.....o..o..\nshaker o.,.o.,.o.,.o.,.', 'mf')
drums.groove(35, 35, 'kick x...x...x...x...\nsnare ,.,.,.,.,,,,oooo', 'f').groove(36, 36, 'kick x.x.x.x.x.x.x.x.\nsnare ooooxxxxxxxxXXXX', 'f')

# The theme with all players.
horns.play(37, QUESTION + ANSWER, 'ff')
trumpets.play(37, QUESTION + ANSWER, 'f')
violins.play(37, '''f A5q. D6e A5h | B5q. A5e G5h | A5q. C6e A5q F5 | E5s A5 C#6 E6 A5 C#6 E6 A6 E6q C#6 |
                    A5q. D6e A5h | Bb5q. C6e D6h | G5q. G5e C6q E6 | D6s C6 Bb5 A5 Bb5 A5 G5 F5 D5q rq''')
violas.play(37, '''f F4w | G4w | F4h A4 | A4w | F4w | D4h F4 | E4h G4 | F4w''')
strokes.arpeggio(37, 44, GALLOP, 'D4', 'f')
cellos.bass(37, 44, 'Re', 'D2', 'f')
bass.bass(37, 44, 'Rq. Re 8q Re n', 'E1', 'ff')
pad.voices(37, 44, 3, 'A3', 'F5', 'f')
timpani.play(37, '''f D3q rh A2q | G2q rh. | A2q rh. | A2q rq A2e A2 A2 A2 | D3q rh A2q | Bb2q rh. | C3q rh. | Bb2q rq Bb2e Bb2 Bb2 Bb2''')
taiko.play(37, ("D2q. D2e rq G2e D2 | D2q. D2e rq D2s D2 G2 G2 | " * 4).rstrip('| '), 'f')
drums.groove(37, 37, 'crash X...............').groove(41, 41, 'crash2 X...............')
drums.groove(37, 43, STORM, 'ff').groove(44, 44, FILL, 'ff')

# The theme's first notes pass between violins and trumpets.
violins.play(45, '''f G4e A4 D5 G5 Bb5h | A5e G5 E5 C#5 E5h | D5e E5 A5 D6 F6h | E6e D6 A5 F5 A5h |
                    D5e F5 Bb5 D6 F6h | E6e C6 G5 C6 E6h | A5s D6 A5 F5 D5 F5 A5 D6 F6q D6 | E6h C#6''')
trumpets.play(45, '''f rh D4e G4 Bb4 D5 | C#5h. rq | rh D4e F4 A4 D5 | F5h. rq | rh F4e Bb4 D5 F5 | E5h. rq | rh A4e' A4' D5q | D5h C#5''')
horns.play(45, '''f D4h Bb3 | C#4h E4 | F4h A4 | F4w | F4h D4 | G4h E4 | A4h F4 | E4w''')
strokes.arpeggio(45, 52, RUN, 'D3', 'f')
cellos.bass(45, 52, 'Re', 'D2', 'f')
bass.bass(45, 52, 'Re R 8 R R R 8 n', 'E1', 'ff')
drums.groove(45, 45, 'crash X...............').groove(45, 51, STORM, 'ff').groove(52, 52, FILL, 'ff')

# Ending, with a last hit on the first beat.
horns.play(53, '''ff D5q. E5e F5h | E5q. D5e C5q A4 | D5w | D4e' rq. rh''')
trumpets.play(53, '''ff D5q. E5e F5h | E5q. D5e C5q G4 | A4w | A4e' rq. rh''')
violins.play(53, '''ff F5s Bb5 D6 F6 D6 F6 F6 Bb5 D6h | G5s C6 E6 G6 E6 G6 E6 C6 E6h | D6w | D5e' rq. rh''')
strokes.arpeggio(53, 55, GALLOP, 'D4', 'f').play(56, "<D3,A3,D4,F4>e' rq. rh", 'ff')
cellos.bass(53, 55, 'Re', 'D2', 'f').play(56, "D2e' rq. rh", 'ff')
bass.bass(53, 55, 'Rq. Re 8q Re n', 'E1', 'ff').play(56, 'D2q. re rh', 'ff')
pad.voices(53, 55, 3, 'A3', 'F5', 'f')
timpani.play(53, '''ff Bb2q rq rh | C3q rh C3q | D3s D3 D3 D3 D3 D3 D3 D3 A2 A2 A2 A2 D3 D3 A2 A2 | D3e rq. rh''')
taiko.play(56, 'D2q rq rh', 'ff')
drums.groove(53, 53, 'crash X...............').groove(53, 54, STORM, 'ff').groove(55, 55, FILL, 'ff')
drums.groove(56, 56, 'crash X...............\ncrash2 X...............\nkick X...............', 'ff')
