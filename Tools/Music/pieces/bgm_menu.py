"""Music of the menu, a slow waltz: the theme on a music box, its middle part on a cello, then the theme on strings."""

from band import Piece
from instruments import *
from theme import WALTZ_ANSWER, WALTZ_QUESTION, WALTZ_WISH

piece = Piece(94, beats=3, loop=True, room=3, chords='''
    Dm | G/B | F/A | A/C# | Dm | Bb | C | Dm |
    Dm/F | G | F | C | Dm | Gm7/Bb | C | F |
    Bb | C/E | Am7 | Dm | Gm7 | C7/E | F | A7/C# |
    Ebmaj7 | Gm7/D | Dm7 | Bbmaj7 | Em7b5 | Gm6/Bb | A7sus4 | A7 |
    Dm | G/B | F/A | A/C# | Dm | Bb | C | Bbmaj7 |
    Gm7 | C | F/A | Bb | Em7b5 | Asus4 | Dm | A7/C# ''')
piece.section(1, 'music box')
piece.section(9, 'theme, accompanied')
piece.section(17, 'wish')
piece.section(25, 'calls from afar')
piece.section(33, 'strings')
piece.section(41, 'farewell')
piece.breathe(8, 16, 24, 32, 40)
piece.breathe(47, 48, share=.9)

box = piece.part(MUSIC_BOX, 'music box', 'melody', level=0)
celesta = piece.part(CELESTA, 'celesta', level=-6)
harp = piece.part(HARP, 'harp', level=-5)
flute = piece.part(FLUTE, 'flute', 'counter', level=-4)
clarinet = piece.part(CLARINET, 'clarinet', 'counter', level=-6)
cello = piece.part(SOLO_CELLO, 'cello', 'melody', level=-1)
violins = piece.part(VIOLINS, 'violins', 'melody', level=-2, late=80)
pad = piece.part(SOFT_STRINGS, 'soft strings', level=-9)
bass = piece.part(PLUCKED_BASS, 'plucked bass', 'bass', level=-6, pan=.2, room=-14)

# The theme on the music box, with a few bass notes of the harp.
box.play(1, WALTZ_QUESTION.octave(1), 'mp').play(5, WALTZ_ANSWER.octave(1), 'mf')
harp.arpeggio(1, 7, '1h. 1q 3 5', 'A2', 'p')
harp.play(8, 'p D3q A3 D4')

# The theme again, with ornaments and accompaniment.
box.play(9, '''mf D5q E5 A5 | D6q. C6e B5 C6 | C6q. A5e F5 G5 | E5q G5 C6 |
                    D5q E5 A5 | D6q. E6e F6 E6 | E6q. D6e C6 A5 | D6q C6h''')
harp.arpeggio(9, 16, '1e 2 3 4 5 4 1 3 4 5 4 3', 'A2', 'p')
clarinet.play(9, '''p F4h. | G4h D4q | A4h G4e A4 | G4h. | F4h E4q | D4h G4q | G4h < Bb4q | mp A4h.''')
pad.voices(9, 16, 3, 'A3', 'E5', 'pp')
bass.bass(9, 16, 'Rh. Rh 5q', 'D2', 'p')

# Middle part on the cello; the flute fills its long notes.
cello.play(17, WALTZ_WISH.octave(-1), 'mf')
flute.play(17, '''p rh. | rq rq C6e Bb5 | A5h rq | rq F5e G5 A5 D6 |
                       Bb5h rq | rq G5e A5 Bb5 C6 | A5h. | G5h rq''')
harp.arpeggio(17, 24, '1e 3 4 5 6 5', 'F2', 'p')
pad.voices(17, 24, 3, 'F3', 'D5', 'p')
bass.bass(17, 24, 'Rh. Rq 5 R', 'D2', 'p')

# The first notes of the theme in distant keys, each answered by the celesta.
box.play(25, '''mp G5q A5 D6 | G6h. | F5q A5 C6 | F6h. | E5q G5 Bb5 | E6q. D6e Bb5q | A5q D6 E6 | C#6h.''')
celesta.play(25, '''p rh. | rq D6e G6 Bb6 D7 | rh. | rq D6e F6 A6 D7 |
                         rh. | rq Bb5e D6 E6 G6 | rh. | re A5 C#6 E6 G6 A6''')
clarinet.play(25, '''p Bb3h. | D4h. | F4h. | D4h F4q | G4h. | Bb4h G4q | < G4h. | mp G4h E4q''')
pad.voices(25, 32, 4, 'G3', 'F5', 'p').swell(29, 0, 33, 4)
harp.arpeggio(25, 30, '1q. 3e 5q', 'G2', 'p')
harp.play(31, 'p A2e D3 E3 G3 A3 D4 | < E4 A3 C#4 E4 G4 mp C#5', 'p')

# The theme on the violins; the music box plays around it.
violins.play(33, WALTZ_QUESTION + WALTZ_ANSWER, 'mf')
box.play(33, '''mp rq A5e D6 F6 D6 | rq G5e B5 D6 G6 | rq C6e A5 F5 C6 | rq E5e A5 C#6 E6 |
                     rq A5e D6 F6 A6 | rq D6e F6 Bb6 F6 | rq G5e C6 E6 G6 | F6e D6 Bb5 A5 F5 A5''')
flute.play(33, '''mp F5h. | G5h. | A5h F5q | E5h A5q | A5h. | Bb5h D6q | C6h G5q | A5h.''')
cello.play(33, '''mp A3h. | D4h B3q | C4h A3q | E4h C#4q | F3h A3q | D4h Bb3q | G3h C4q | D4h.''', 'p')
pad.voices(33, 40, 3, 'A3', 'E5', 'p')
harp.arpeggio(33, 40, '1e 3 4 5 6 5', 'A2', 'p')
bass.play(33, '''D3h A2q | B2h G2q | A2h F2q | C#3h A2q | D3h C3q | Bb2h F2q | C3h E3q | Bb2h.''', 'mp')

# Ending, softer and softer, back to the solo music box of the beginning.
flute.play(41, '''mp Bb5q C6 D6 | G5h. | A5q Bb5 C6 | > F5h. | G5q A5 Bb5 | A5h G5q | p F5h. | rh.''')
violins.play(41, '''p Bb4h. | G4h. | F4h. | D4h. | G4h. | D4h. | D4h. | E4h.''')
box.play(43, '''p rq r C6e F6 | D6h. | rq r G5e Bb5 | A5h. | pp D5q E5 A5 | G5h.''')
pad.voices(41, 48, 3, 'G3', 'D5', 'p').swell(45, 0, 49, -6)
harp.arpeggio(41, 46, '1e 3 4 5 6 5', 'G2', 'p')
harp.play(47, 'pp D3q A3 F4 | C#3q A3 E4', 'p')
bass.bass(41, 46, 'Rh. Rh 5q', 'D2', 'p')
