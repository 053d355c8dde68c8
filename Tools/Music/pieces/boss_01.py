"""First boss music, threatening: the theme's first notes distorted in the low brass, over drums without a pause."""

from band import Piece
from instruments import *
from theme import ANSWER, QUESTION

piece = Piece(144, loop=True, scale='D Eb E F G A Bb B C C#', chords='''
    Dm | Dm | Eb/D | Dm | Dm | Dm | Eb | A7/C# |
    Dm | Bb/D | Gm/D | A7/C# | Dm | Bb | Eb | A7 |
    Dm | G/B G | F Dm | Asus4 A | Dm | Bb | C | Dm |
    Gm | Eb | Cm | D | Gm | Eb | Em7b5 | A7 |
    Bbm | Bbm | Gb | Gb | Ebm | Ebm | A7sus4 | A7 |
    Dm | G/B | Bb | A/C# | Dm | Bb | Eb | A7 ''')
for bar, name in {1: 'threat', 9: 'hunt', 17: 'theme against it', 25: 'it grows', 33: 'strange light', 41: 'last stand'}.items():
    piece.section(bar, name)

trombones = piece.part(TROMBONES, 'trombones', 'melody', level=0)
horns = piece.part(HORNS, 'horns', 'melody', level=0)
trumpets = piece.part(TRUMPETS, 'trumpets', 'melody', level=-1)
tuba = piece.part(TUBA, 'tuba', level=-6)
violins = piece.part(VIOLINS, 'violins', 'counter', level=-3)
strokes = piece.part(STROKES, 'short strings', level=-3)
cellos = piece.part(STROKES, 'cellos', level=-5, pan=.35, lowcut=60)
choir = piece.part(CHOIR, 'choir', level=-6)
pad = piece.part(TREMOLO, 'trembling strings', level=-9)
bass = piece.part(PICKED_BASS, 'bass', 'bass', level=-4)
bells = piece.part(BELLS, 'bells', level=-9)
timpani = piece.part(TIMPANI, 'timpani', level=-5)
taiko = piece.part(TAIKO, 'great drums', level=-4)
drums = piece.part(POWER_DRUMS, 'drums', level=-2)

CLAWS = 'D4e D4s D4 Eb4e D4 F4 D4s D4 Eb4e C#4'
HUNT = '1e 1s 1 3e 1 4 1s 1 3e 2'
ATTACK = '''
    kick  X.x...x.X.x...x.
    snare ....X..,....X..o
    hat   x.x.x.x.x.x.x.x.'''
FURY = '''
    kick  X.xxX.x.X.xxX.x.
    snare ....X..o.o..X..o
    ride  X.x.X.x.X.x.X.x.'''
PROWL = '''
    kick  X.....X.....X...
    floor ..x..x..x..x..x.
    low   ......o.......oo'''
FILL = '''
    hat   x.x.x.x.x.x.x.x.
    kick  X...X...X...X...
    snare X.xxX.xx........
    high  ........Xx......
    mid   ..........Xx....
    low   ............Xx..
    floor ..............Xx'''
WAR_DRUMS = '''D2q. D2e G2q D2 | D2e D2 rq G2q D2s D2 G2 G2'''

# Introduction: the theme's first notes with a lowered second step, on the trombones.
trombones.play(1, '''f D3q Eb3 A3h^ | Bb3q. A3e F3h | G3q. Bb3e G3h | F3q E3 D3h |
                     D3q Eb3 A3h^ | D4q. C4e A3h | < G3q. Bb3e Eb3q F3 | ff E3w''')
tuba.play(1, '''f D2w | D2w | D2w | D2w | D2w | D2w | Eb2w | C#2w''')
strokes.play(1, f'{CLAWS} | ' * 7 + 'C#4e C#4s C#4 E4e C#4 G4 E4s E4 A4e C#5', 'f')
cellos.bass(1, 8, "Re R R R R R R R", 'C#2', 'f')
bass.bass(1, 8, 'Rq. Re rq Re R', 'E1', 'f')
taiko.play(1, ' | '.join([WAR_DRUMS] * 4), 'ff')
timpani.play(1, '''ff D3q rh. | rh rq D3e D3 | D3q rh. | rh D3e D3 A2 A2 | D3q rh. | rh rq D3e D3 | D3q rh. | f < A2s A2 A2 A2 A2 A2 A2 A2 A2 A2 A2 A2 ff A2 A2 A2 A2''')
horns.play(4, 'f rh <D4,A4>e^ <D4,A4> rq').play(8, 'f <C#4,E4>h^ <E4,A4>')
drums.groove(1, 1, 'crash X...............').groove(1, 7, PROWL, 'f').groove(5, 7, 'snare ....X.......X...', 'f').groove(8, 8, FILL, 'f')

# Trumpets lead, horns answer on the off-beats.
trumpets.play(9, '''f A4q. A4e D5h | D5q. C5e Bb4h | Bb4q. A4e G4q Bb4 | A4h. rq |
                    D5q E5 F5h | F5q. E5e D5h | < G5q. F5e Eb5q D5 | ff C#5w''')
horns.play(9, '''f rq F4e^ F4 A4q F4 | rq F4e^ F4 Bb4q F4 | rq D4e^ D4 G4q D4 | rq E4e^ E4 G4q C#5 |
                  rq A4e^ A4 D5q A4 | rq D4e^ D4 F4q Bb4 | G4h Bb4 | A4w''')
trombones.play(9, '''f F3h D3 | F3w | D3h G3 | E3w | F3h A3 | Bb3h F3 | G3w | G3w''')
tuba.bass(9, 16, 'Rh. 5q', 'C#2', 'f')
strokes.arpeggio(9, 16, HUNT, 'A3', 'f')
cellos.bass(9, 16, 'Re', 'C#2', 'f')
bass.bass(9, 16, 'Rq. Re Rq Re n', 'E1', 'f')
violins.play(13, '''f A5w | Bb5h D6 | G5h Bb5 | A5s C#6 E6 G6 E6 C#6 A5 G5 A5 C#6 E6 G6 A6q''')
timpani.play(9, ('D3q rq A2e A2 D3q | ' * 3) + 'A2q rq A2e A2 A2 A2 | D3q rq A2e A2 D3q | Bb2q rh. | Eb3q rh. | A2q A2e A2 A2s A2 A2 A2 A2 A2 A2 A2', 'f')
drums.groove(9, 9, 'crash X...............').groove(13, 13, 'crash2 X...............')
drums.groove(9, 15, ATTACK, 'f').groove(16, 16, FILL, 'ff')

# The whole theme on horns and trumpets.
horns.play(17, QUESTION + ANSWER, 'ff')
trumpets.play(17, QUESTION, 'f').play(21, ANSWER, 'ff')
violins.play(17, '''f A5s F5 D5 F5 A5 D6 A5 F5 A5q F5 | B5s G5 D5 G5 B5 D6 B5 G5 B5q D6 | C6s A5 F5 A5 C6 F6 C6 A5 A5q F5 |
                       A5s E5 C#5 E5 A5 C#6 A5 E5 A5 C#6 E6 A6 E6q | F6s D6 A5 D6 F6 D6 A5 F5 A5q D6 |
                       D6s Bb5 F5 Bb5 D6 F6 D6 Bb5 D6q F6 | E6s C6 G5 C6 E6 G6 E6 C6 G5q C6 | F6s D6 A5 F5 D5 F5 A5 D6 F6h''')
trombones.play(17, '''f F3h A3 | G3h D3 | F3h A3 | D3h C#3 | F3h A3 | F3h Bb3 | G3w | F3e^ F3 rq A3e^ A3 rq''')
tuba.bass(17, 24, 'Rh. 5q', 'C#2', 'f')
choir.voices(17, 24, 3, 'A3', 'F5', 'f')
strokes.arpeggio(17, 24, HUNT, 'A3', 'f')
cellos.bass(17, 24, 'Re', 'C#2', 'f')
bass.bass(17, 24, 'Re R 8 R 5 R 8 n', 'E1', 'f')
taiko.play(17, ' | '.join([WAR_DRUMS] * 4), 'f')
drums.groove(17, 17, 'crash X...............').groove(21, 21, 'crash2 X...............')
drums.groove(17, 23, FURY, 'f').groove(24, 24, FILL, 'ff')

# The distorted notes again, higher each time.
trombones.play(25, '''f G3q Ab3 D4h^ | Eb4q. D4e Bb3h | C4q. Bb3e G3h | F#3h A3 | G3q Ab3 D4h^ | G4q. F4e Eb4h | < E4q. D4e Bb3q G3 | ff A3w''')
trumpets.play(26, '''f rh Bb4e^ Bb4 G4q | Eb5q^ rq rh | rh A4e^ A4 D5q | rh. G4e A4 | Bb4h^ G4 | Bb4h D5 | C#5h E5''')
horns.play(25, '''f Bb3h D4 | G3h Bb3 | Eb4h G3 | A3h D4 | Bb3h D4 | Bb3h G4 | G4w | G4w''')
strokes.arpeggio(25, 32, '1s 1 2 1 3 1 2 1 4 1 3 1 2 1 3 4', 'G3', 'f')
cellos.bass(25, 32, 'Re', 'C#2', 'f')
bass.bass(25, 32, 'Rq. Re Rq Re n', 'E1', 'f')
violins.play(29, '''mf D6w | Eb6w | < E6h G6 | ff A6h G6''')
pad.voices(25, 32, 3, 'G4', 'Eb6', 'f')
taiko.play(25, ' | '.join([WAR_DRUMS] * 4), 'ff')
drums.groove(25, 25, 'crash X...............').groove(25, 28, PROWL, 'f').groove(29, 31, ATTACK, 'f').groove(32, 32, FILL, 'ff')

# Quiet contrast in a distant key: choir, with the theme's first notes on the horns.
choir.play(33, '''f <Bb3,F4,Db5>w | <Bb3,F4,Db5>w | <Bb3,Gb4,Db5>w | <Db4,Gb4,Bb4>w | <Bb3,Gb4,Bb4>w | <Eb4,Gb4,Bb4>w |
                  < <D4,E4,A4>w | ff <C#4,G4,A4>w''')
horns.play(33, '''f Bb3q C4 F4h | Bb4q. Ab4e F4h | Gb4q Ab4 Db5h | Bb4w | Eb4q F4 Bb4h | Eb5q. Db5e Bb4h | < A4q D5 E5h | ff C#5w''')
bells.play(33, 'mf F5h rh | rw | Db5h rh | rw | Bb4h rh | rw | E5h rh | E5h rh')
pad.voices(33, 40, 4, 'F3', 'Db5', 'f').swell(37, 0, 41, 4)
bass.bass(33, 38, 'Rh. Rq', 'E1', 'f').bass(39, 40, 'Re', 'E1', 'f')
strokes.arpeggio(37, 40, '1s 1 1 1 2 2 1 1 3 3 1 1 2 2 1 1', 'Eb4', 'f').swell(37, -12, 41, 2)
timpani.play(33, '''mp Bb2q rh. | rh. Bb2e Bb2 | Gb2q rh. | rh. Gb2e Gb2 | mf Eb3q rh. | Eb3q rq Eb3e Eb3 Eb3 Eb3 |
                    < A2e A2 A2 A2 A2 A2 A2 A2 | A2s A2 A2 A2 A2 A2 A2 A2 A2 A2 A2 A2 ff A2 A2 A2 A2''')
drums.groove(33, 33, 'crash X...............').groove(33, 38, 'kick X.........x.....\nstick ........x.......\nride x...o...x...o...', 'f')
drums.groove(39, 39, 'kick x...x...x...x...\nsnare ,,,,,,,,oooooooo', 'f').groove(40, 40, FILL, 'ff')

# The theme at full strength, with all players.
horns.play(41, '''ff D4q E4 A4h | D5q. C5e B4h | D5q. C5e Bb4q F4 | E4h A4 | D4q E4 A4h | D5q. E5e F5h | G4q. Bb4e Eb5q Bb4 | A4w''')
trumpets.play(41, '''ff D4q E4 A4h | D5q. C5e B4h | D5q. C5e Bb4q F4 | E5w | D5q E5 A5h | D5q. E5e F5h | G5q. F5e Eb5q D5 | C#5h E5''')
trombones.play(41, '''ff F3h A3 | G3h D3 | F3h Bb3 | E3h A3 | F3h A3 | D4h Bb3 | G3h Bb3 | G3w''')
tuba.bass(41, 48, 'Rh. 5q', 'C#2', 'ff')
violins.play(41, '''ff D6h F6 | D6h G6 | F6h D6 | E6s C#6 A5 C#6 E6 A6 E6 C#6 E6q A6 | F6h D6 | Bb5h F6 | G6h Eb6 |
                    E6s C#6 Bb5 G5 Bb5 C#6 E6 G6 Bb5 C#6 E6 G6 A6q''')
choir.voices(41, 48, 3, 'A3', 'F5', 'ff')
strokes.arpeggio(41, 48, HUNT, 'A3', 'ff')
cellos.bass(41, 48, 'Re', 'C#2', 'ff')
bass.bass(41, 48, 'Re R 8 R 5 R 8 n', 'E1', 'ff')
bells.play(41, 'f D5h rh | rw | F5h rh | rw | D5h rh | rw | Eb5h rh | rw')
taiko.play(41, ' | '.join([WAR_DRUMS] * 4), 'ff')
timpani.play(41, 'ff D3q rh A2q | B2q rh. | Bb2q rh. | C#3q rq A2e A2 A2 A2 | D3q rh A2q | Bb2q rh. | Eb3q rh. | A2s A2 A2 A2 A2 A2 A2 A2 A2 A2 A2 A2 A2 A2 A2 A2')
drums.groove(41, 41, 'crash X...............').groove(45, 45, 'crash2 X...............')
drums.groove(41, 47, FURY, 'ff').groove(48, 48, FILL, 'ff')
