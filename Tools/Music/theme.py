"""The melody that all pieces share, in its plain form. It begins with the rising notes D E A D.

    question    Dm | G/B G | F Dm | Asus4 A
    answer      Dm | Bb | C | Dm
    wish        Bb | C C/E | Am7 | Dm | Gm7 | C7 | F | Asus4 A        the middle part

Pieces play it in other metres, keys and places; where they change its rhythm, they write it out."""

from notes import Line

CALL = Line('D4q E4 A4 D5')
QUESTION = Line('D4q E4 A4h | D5q. C5e B4h | C5q. A4e F4q G4 | E4w')
ANSWER = Line('D4q E4 A4h | D5q. E5e F5h | E5q. D5e C5q A4 | D5w')
THEME = QUESTION + ANSWER
WISH = Line('''F5h. E5e D5 | E5q. C5e G4h | E5h. D5e C5 | D5q. A4e F4h |
               D5h. C5e Bb4 | C5q. Bb4e G4h | A4q C5 F5h | E5w''')

# In bars of three beats.
WALTZ_QUESTION = Line('D4q E4 A4 | D5q. C5e B4q | C5q. A4e F4q | E4h.', 3)
WALTZ_ANSWER = Line('D4q E4 A4 | D5q. E5e F5q | E5q. D5e C5q | D5h.', 3)
WALTZ_WISH = Line('''F5h E5e D5 | E5q. C5e G4q | E5h D5e C5 | D5q. A4e F4q |
                     D5h C5e Bb4 | C5q. Bb4e G4q | A4q C5 F5 | E5h.''', 3)

# In F major: F | Bb/D Bb | Am F | C | F | Dm | C/E | F.
SUNNY_QUESTION = Line('F4q G4 C5h | F5q. E5e D5h | E5q. C5e A4q Bb4 | G4w')
SUNNY_ANSWER = Line('F4q G4 C5h | F5q. G5e A5h | G5q. F5e E5q C5 | F5w')
