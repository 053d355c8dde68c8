"""The letter monsters: capitals fight at arm's length, small letters shoot and form the word bosses.

Each letter is a soft body along pen strokes. The game tints them by rank, so they are drawn in
greys. First of all they must be read: what makes a creature of them stays small, dark, or inside
the strokes."""

import string

from canvas import Canvas
from families._strokes import body_of
from shapes import Shape, ellipse, polygon

BODY = ['#6F6F6F', '#A2A2A2', '#D2D2D2', '#F0F0F0', '#FFFFFF']
HORN = ['#6A6A6A', '#8E8E8E', '#B8B8B8', '#DADADA']
DARK = '#10131F'
RIM = 4

# Where each creature looks from. fangs: middle and upper end of a pair of teeth that hangs into a gap;
# mouth: a small one on a stem; horns: left x, right x, foot; stalks: one eye on each arm instead of a pair.
CAPITAL_FACES = {
    'A': dict(eyes=(0, 21), fangs=(0, -31), horns=(-11, 11, 40)),
    'B': dict(eyes=(-9, 27), fangs=(-6, 21), horns=(-26, 9, 39)),
    'C': dict(eyes=(-4, 28), fangs=(0, 21), horns=(-22, 14, 38)),
    'D': dict(eyes=(-6, 27), fangs=(-3, 21), horns=(-25, 12, 39)),
    'E': dict(eyes=(-6, 28), fangs=(2, 21), horns=(-24, 12, 40)),
    'F': dict(eyes=(-4, 28), fangs=(4, 21), horns=(-22, 14, 40)),
    'G': dict(eyes=(-4, 28), fangs=(0, 21), horns=(-22, 14, 38)),
    'H': dict(eyes=(0, -5), fangs=(0, -16), horns=(-33, 33, 40)),
    'I': dict(eyes=(0, 25), mouth=(0, 6), horns=(-17, 17, 40)),
    'J': dict(eyes=(13, 27), mouth=(24, 7), horns=(-4, 25, 40)),
    'K': dict(eyes=(-22, 15), mouth=(-29, -7), horns=(-36, -22, 40)),
    'L': dict(eyes=(-23, 16), mouth=(-26, -4), horns=(-33, -19, 40)),
    'M': dict(eyes=(0, -10), fangs=(0, -30), horns=(-36, 36, 40)),
    'N': dict(eyes=(-21, 20), mouth=(-32, -2), horns=(-36, 33, 40)),
    'O': dict(eyes=(0, 28), fangs=(0, 21), horns=(-17, 17, 38)),
    'P': dict(eyes=(-7, 27), fangs=(-3, 21), horns=(-25, 12, 39)),
    'Q': dict(eyes=(0, 28), fangs=(0, 21), horns=(-17, 17, 38)),
    'R': dict(eyes=(-7, 27), fangs=(-3, 21), horns=(-25, 12, 39)),
    'S': dict(eyes=(-3, 28), fangs=(3, 21), horns=(-20, 13, 38)),
    'T': dict(eyes=(0, 27), mouth=(0, 8), horns=(-17, 17, 40)),
    'U': dict(eyes=(0, 22), stalks=34),
    'V': dict(eyes=(0, 23), stalks=34),
    'W': dict(eyes=(0, 9), horns=(-44, 44, 40)),
    'X': dict(eyes=(0, -3), fangs=(0, -24), horns=(-36, 36, 37)),
    'Y': dict(eyes=(0, 23), stalks=33),
    'Z': dict(eyes=(0, 28), fangs=(-6, 21), horns=(-18, 18, 40)),
}

SMALL_FACES = {
    'a': dict(eyes=(2, 15)),
    'b': dict(eyes=(5, 15)),
    'c': dict(eyes=(-1, 15)),
    'd': dict(eyes=(-5, 15)),
    'e': dict(eyes=(0, 15)),
    'f': dict(eyes=(1, 14)),
    'g': dict(eyes=(-4, 15)),
    'h': dict(eyes=(3, 14)),
    'i': dict(eyes=(0, 36)),
    'j': dict(eyes=(8, 36)),
    'k': dict(eyes=(-14, -3)),
    'l': dict(eyes=(0, 28)),
    'm': dict(eyes=(0, 14)),
    'n': dict(eyes=(3, 14)),
    'o': dict(eyes=(0, 15)),
    'p': dict(eyes=(5, 15)),
    'q': dict(eyes=(-5, 15)),
    'r': dict(eyes=(-7, 13)),
    's': dict(eyes=(-1, 15)),
    't': dict(eyes=(-5, 14)),
    'u': dict(eyes=(0, -26)),
    'v': dict(eyes=(0, -17)),
    'w': dict(eyes=(0, 7)),
    'x': dict(eyes=(0, -6)),
    'y': dict(eyes=(2, -16)),
    'z': dict(eyes=(0, 15)),
}


def draw(letter):
    canvas = Canvas(128, 128)
    capital = letter.isupper()
    face = (CAPITAL_FACES if capital else SMALL_FACES)[letter]
    body = body_of(letter)
    ex, ey = face['eyes']

    # Behind the body: whatever sticks out of it.
    if 'fangs' in face:
        x, y = face['fangs']
        for side in (-1, 1):
            canvas.paint(polygon([(x + side * 7 - 4, y + 2), (x + side * 7, y - 11), (x + side * 7 + 4, y + 2)], 0.5), '#FFFFFF', outline=2)

    canvas.paint(body, BODY, outline=RIM, round=12)

    if 'horns' in face:
        left, right, foot = face['horns']
        for x, lean in ((left, -3), (right, 3)):
            canvas.paint(polygon([(x - 5, foot - 5), (x + lean, 47), (x + 5, foot - 5)], 1), HORN, outline=2.5)

    if 'mouth' in face:
        x, y = face['mouth']
        canvas.paint(ellipse(x, y, 7, 5), DARK)
        canvas.paint(polygon([(x - 4, y + 5), (x - 1.5, y - 1), (x + 1, y + 5)]), '#FFFFFF')
    gap, size = (11, 9) if capital else (8, 6.5)
    gap = face.get('stalks', gap)
    for side in (-1, 1):
        x, y = ex + side * gap, ey
        ball = ellipse(x, y, size, size * 1.1)
        if capital:
            # A lid that falls towards the nose: they mean business.
            ball = ball & Shape(lambda px, py, x=x, y=y, side=side: (py - y - size * 0.5 - 0.55 * side * (px - x)) * 0.87)
        canvas.paint(ball, '#FFFFFF', outline=2.5 if capital else 2, line=DARK)
        canvas.paint(ellipse(x - side * 1.5, y - 2, size * 0.48, size * 0.58) & ball, DARK)
    return canvas


def pictures():
    for letter in string.ascii_uppercase:
        yield 'Art/Monster/upercase_letter/' + letter, draw(letter)
    for letter in string.ascii_lowercase:
        yield 'Art/Monster/lowercase_letter/' + letter, draw(letter)
