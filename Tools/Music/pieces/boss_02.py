"""Second boss music, a waltz that is much too fast: the theme in G minor on brass, and a wild fiddle solo."""

from band import Piece
from instruments import *
from notes import Line

piece = Piece(184, beats=3, loop=True, scale='G A Bb C D Eb E F F#', chords='''
    Gm | Gm | Ab/G | Gm | Gm | Gm | Eb | D7 |
    Gm | Gm | C/E | C | Bb/D | Gm | D | D |
    Gm | Gm | Eb | Eb | F | F | Gm | Gm |
    Cm | Cm | Gm | Gm | D7/F# | D7 | Gm | G7/B |
    Cm | Ab | Gm/D | Eb | Am7b5 | D7 | Gm | Bb7 |
    Eb | Eb | F | F/A | Dm7 | Dm7 | Gm | Gm |
    Cm7 | Cm7 | F7 | F7/A | Bb | Bb | Dsus4 | D |
    Eb/D | D | Cm/D | D | Eb/D | F#dim7/D | D7 | D7 |
    Gm | Gm | C/E | C | Bb/D | Gm | D | D |
    Gm | Gm | Eb | Eb | F | F | Ab | D7 ''')
for bar, name in {1: 'midnight', 9: 'first dance', 25: 'fiddler', 41: 'wish', 57: 'door', 65: 'last dance'}.items():
    piece.section(bar, name)

# The shared melody in G minor, one of its bars to two of these.
QUESTION = Line('G4h A4q | D5h. | G5h F5q | E5h. | F5h D5q | Bb4h C5q | A4h. | A4h.', 3)
ANSWER = Line('G4h A4q | D5h. | G5h A5q | Bb5h. | A5h G5q | F5h D5q | G5h. | G5h.', 3)
LAST_ANSWER = Line('G4h A4q | D5h. | G5h A5q | Bb5h. | A5h G5q | F5h A5q | Ab5h C6q | A5h.', 3)
WISH = Line('''Bb5h. | A5q G5 Bb5 | A5h. | F5q C5 F5 | A5h. | G5q F5 A5 | G5h. | D5h Bb4q |
               G5h. | F5q Eb5 G5 | F5h. | Eb5q C5 A4 | D5q F5 Bb5~ | Bb5h. | A5h. | A5h F#5q''', 3)
FIDDLER = Line('''G5e F#5 G5 Ab5 G5 Eb5 | C5 Eb5 G5 C6 Eb6 C6 | D5 C#5 D5 Eb5 D5 Bb4 | G4 Bb4 D5 G5 D5 Bb4 |
                  A5 G#5 A5 Bb5 A5 F#5 | D5 F#5 A5 C6 A5 F#5 | G5 F#5 G5 A5 Bb5 D6 | F6 D6 B5 G5 F5 D5 |
                  Eb6 D6 Eb6 F6 Eb6 C6 | Ab5 C6 Eb6 Ab6 Eb6 C6 | D6 C#6 D6 Eb6 D6 Bb5 | G5 Bb5 Eb6 G6 Eb6 Bb5 |
                  C6 B5 C6 Eb6 C6 A5 | F#5 A5 C6 D6 C6 A5 | G5 Bb5 D6 G6 D6 Bb5 | Ab5 F5 D5 F5 Ab5 D6''', 3)

trumpets = piece.part(TRUMPETS, 'trumpets', 'melody', level=1)
trombones = piece.part(TROMBONES, 'trombones', 'counter', level=-3)
horns = piece.part(HORNS, 'horns', 'counter', level=-5)
tuba = piece.part(TUBA, 'tuba', level=-6)
fiddler = piece.part(SOLO_VIOLIN, 'fiddler', 'melody', level=1)
violins = piece.part(VIOLINS, 'violins', 'melody', level=0)
strokes = piece.part(STROKES, 'short strings', level=-7)
cellos = piece.part(STROKES, 'cellos', level=-7, pan=.35, lowcut=60)
choir = piece.part(CHOIR, 'choir', level=-10)
xylophone = piece.part(XYLOPHONE, 'xylophone', level=-9)
bells = piece.part(BELLS, 'bells', level=-7)
bass = piece.part(PICKED_BASS, 'bass', 'bass', level=-4)
timpani = piece.part(TIMPANI, 'timpani', level=-5)
taiko = piece.part(TAIKO, 'great drums', level=-4)
drums = piece.part(POWER_DRUMS, 'drums', level=-3)

WHIRL = '''
    kick  X.....x...x.
    snare ....X...X.oo
    ride  x...x.x.x.x.'''
STAMP = '''
    kick  X.....x.x...
    snare ....X.o.X.oo
    hat   x.x.x.x.x.x.'''
HEARTBEAT = '''
    kick  X.x.........
    floor ........x.x.'''
FILL = '''
    hat   x.x.x.x.x.x.
    kick  X...X...X...
    snare X.xxX.xx....
    mid   ........Xx..
    floor ..........Xx'''

# Introduction: bells strike as at midnight.
bells.play(1, 'ff G4h. | rh. | G4h. | rh. | G4h. | rh. | Eb5h. | D5h.')
cellos.play(1, '''f G2e G2 D3 G2 Eb3 D3 | G2 G2 D3 G2 F#3 G3 | Ab3 Ab3 G2 Ab3 G3 Eb3 | D3 G2 D3 G2 Bb2 A2 |
                  G2 G2 D3 G2 Eb3 D3 | G2 G2 D3 G2 F#3 G3 | Eb3 Eb3 Bb3 Eb3 G3 Bb3 | D3 D3 F#3 D3 A3 C4''')
strokes.voices(5, 8, 3, 'G3', 'Eb5', 'f', grid='..x.x.')
trombones.play(3, '''f Ab3h. | G3h. | G3h Ab3q | D4h. | < Eb4h Bb3q | ff C4h.''')
horns.play(5, '''f rh. | rq G3 Ab3 | G4h Eb4q | F#4h.''')
bass.bass(1, 8, 'Rq. Re Rq', 'E1', 'f')
timpani.play(1, '''ff G2h. | rh D3q | G2h. | rh D3q | G2q D3 G2 | G2q D3 G2 | Eb3q rh | < D3s D3 D3 D3 D3 D3 D3 D3 ff D3 D3 D3 D3''')
drums.groove(1, 1, 'crash X...........').groove(1, 4, HEARTBEAT, 'ff').groove(5, 7, STAMP, 'f').groove(8, 8, FILL, 'ff')

# The theme on the trumpets.
trumpets.play(9, QUESTION + ANSWER, 'f')
horns.play(9, '''f Bb3h. | Bb3h F4q | E4h G4q | G4h. | D4h F4q | G4h. | F#4h. | D4q F#4 A4 | Bb4h. | Bb4h F4q | Eb4h G4q | G4h. | C4h F4q | A4h. | Bb4h. | Bb4q A4 G4''')
trombones.play(15, '''f rq D3e^ D3 A3q | D4h.''').play(23, '''f rq D3e^ D3 G3q | Bb3h.''')
strokes.voices(9, 24, 3, 'G3', 'Eb5', 'f', grid='..x.x.')
cellos.arpeggio(9, 24, '1e 1 2 1 3 2', 'G2', 'f')
bass.bass(9, 24, 'Rq. Re 8q', 'E1', 'f')
violins.play(17, '''f D6h. | Bb5h D6q | G6h. | Eb6h G5q | C6h. | A5h C6q | Bb5e D6 G6 D6 Bb5 D6 | G6e F6 D6 Bb5 G5 D5''')
timpani.play(9, ' | '.join(['G2q rh | rh D3q | C3q rh | rh. | D3q rh | rh G2q | D3q rh | D3q D3 D3'] * 1 + ['G2q rh | rh D3q | Eb3q rh | rh. | F2q rh | rh F2q | G2q rh | G2q D3 G2']), 'f')
drums.groove(9, 9, 'crash X...........').groove(9, 15, STAMP, 'f').groove(16, 16, FILL, 'f')
drums.groove(17, 17, 'crash X...........').groove(17, 23, WHIRL, 'f').groove(24, 24, FILL, 'ff')

# Fiddle solo.
fiddler.play(25, FIDDLER, 'ff')
xylophone.double(fiddler, first=33, last=40, share=.8)
strokes.voices(25, 40, 3, 'G3', 'Eb5', 'f', grid='..x.x.')
bass.bass(25, 40, 'Rh 8q', 'E1', 'f')
horns.play(33, '''f Eb4h. | Eb4h C4q | D4h. | Eb4h G4q | Eb4h. | F#4h. | G4h Bb4q | Ab4h.''')
trombones.play(31, '''f rq G3e^ G3 Bb3q | rq F3e^ F3 G3q | C4h. | C4h Ab3q | Bb3h. | Bb3h Eb4q | C4h. | C4h A3q | Bb3h. | D4h.''')
taiko.play(33, ' | '.join(['D2q. D2e G2q | D2q D2e D2 G2q'] * 4), 'f')
drums.groove(25, 25, 'crash X...........').groove(25, 31, 'kick X...........\ntambourine ....x...x...\nhat x.x.x.x.x.x.', 'f')
drums.groove(32, 32, FILL, 'f').groove(33, 39, WHIRL, 'f').groove(40, 40, FILL, 'f')

# Middle part on the violins, softer and more like a real waltz.
violins.play(41, WISH, 'f')
horns.play(41, '''mf G4h. | G4h Eb4q | F4h. | C4h F4q | F4h. | D4h F4q | D4h. | Bb3h D4q | Eb4h. | G4h Eb4q | Eb4h. | C4h Eb4q | F4h. | F4h D4q | G4h. | F#4h.''')
choir.voices(41, 56, 3, 'G3', 'Eb5', 'f')
strokes.voices(41, 56, 3, 'G3', 'Eb5', 'mf', grid='..x.x.')
trumpets.play(54, '''mf rq F4e F4 Bb4q | < G4h D5q | f D5h.''')
cellos.arpeggio(41, 56, '1e 3 4 5 4 3', 'C2', 'f')
bass.bass(41, 56, 'Rh 8q', 'E1', 'f')
timpani.play(55, '''mf < D3e D3 D3 D3 D3 D3 | D3s D3 D3 D3 D3 D3 D3 D3 ff D3 D3 D3 D3''')
drums.groove(41, 41, 'crash X...........').groove(41, 55, 'kick X...........\nstick ....o...o...\nride x...x...x.o.', 'f').groove(56, 56, FILL, 'f')

# Build-up: trombones and drums, louder and louder.
trombones.play(57, '''ff G3h Ab3q | D4h. | Eb4h C4q | D4h. | G3h Ab3q | C4h Eb4q | D4h. | C4h.''')
trumpets.play(58, '''f rq A4e^ A4 F#4q | rh. | rq A4e^ A4 D5q | Bb4h. | C5h. | D5h F#5q | A5h.''')
horns.play(57, '''f Bb3h. | A3h. | G4h Eb4q | F#4h. | G4h Bb4q | A4h. | F#4h A4q | F#4h.''')
strokes.arpeggio(57, 64, '1s 1 2 1 3 1 2 1 4 1 3 2', 'D4', 'f').swell(57, -4, 65, 3)
bass.bass(57, 64, 'Re', 'E1', 'f')
taiko.play(57, ' | '.join(['D2q. D2e G2q | D2q D2e D2 G2e G2'] * 4), 'ff')
timpani.play(57, 'ff D3h. | rq D3e D3 D3q | D3h. | rq D3e D3 D3q | D3q D3 D3 | D3q D3 D3 | f < D3s D3 D3 D3 D3 D3 D3 D3 D3 D3 D3 D3 | D3s D3 D3 D3 D3 D3 D3 D3 ff D3 D3 D3 D3')
drums.groove(57, 57, 'crash X...........').groove(57, 60, HEARTBEAT, 'ff').groove(61, 63, STAMP, 'f').groove(64, 64, FILL, 'ff')

# The theme with all players.
trumpets.play(65, QUESTION + LAST_ANSWER, 'ff')
trombones.play(65, (QUESTION + LAST_ANSWER).octave(-1).part(0, 42), 'ff').play(79, 'ff Ab3h C4q | C4h.')
horns.play(65, '''ff Bb3h. | Bb3h F4q | E4h G4q | G4h. | D4h F4q | G4h. | F#4h. | D4q F#4 A4 | Bb4h. | Bb4h F4q | Eb4h G4q | G4h. | C4h F4q | A4h. | Eb4h Ab4q | F#4h.''')
violins.play(65, '''f G5e F#5 G5 A5 Bb5 D6 | G6e D6 Bb5 G5 Bb5 D6 | E6 D#6 E6 F6 G6 E6 | C6 E6 G6 E6 G6 E6 | D6 C#6 D6 F6 Bb5 D6 | G5 Bb5 D6 G6 Bb5 D6 |
                    A5 G#5 A5 D6 A5 F#5 | D5 F#5 A5 D6 F#6 A6 | G6 F#6 G6 D6 Bb5 D6 | G5 Bb5 D6 G6 D6 Bb5 | Eb6 D6 Eb6 G6 Eb6 Bb5 | G5 Bb5 Eb6 G6 Bb5 Eb6 |
                    F6 E6 F6 A6 F6 C6 | A5 C6 F6 A6 C6 F6 | Ab5 C6 Eb6 Ab6 Eb6 C6 | D6 F#6 A6 F#6 D6 C6''')
xylophone.double(violins, first=65, last=80, share=.8)
choir.voices(65, 80, 3, 'G3', 'Eb5', 'ff')
strokes.voices(65, 80, 3, 'G3', 'Eb5', 'f', grid='x.x.x.')
cellos.arpeggio(65, 80, '1e 1 2 1 3 2', 'G2', 'f')
tuba.bass(65, 80, 'Rh 5q', 'E1', 'f')
bass.bass(65, 80, 'Rq. Re 8q', 'E1', 'ff')
taiko.play(65, ' | '.join(['D2q. D2e G2q | D2q D2e D2 G2q'] * 8), 'f')
bells.play(65, 'f G4h. | rh. | E5h. | rh. | D5h. | rh. | D5h. | rh. | G4h. | rh. | Eb5h. | rh. | C5h. | rh. | Ab4h. | D5h.')
drums.groove(65, 65, 'crash X...........').groove(73, 73, 'crash2 X...........')
drums.groove(65, 71, WHIRL, 'ff').groove(72, 72, FILL, 'ff').groove(73, 79, WHIRL, 'ff').groove(80, 80, FILL, 'ff')
