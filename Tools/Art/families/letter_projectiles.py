"""What letters throw: an ember with the monster's letter, and the word bosses' comets.

The game turns the comets to their flight and gives each letter a hue, so they are white."""

import string

from canvas import Canvas
from families._effects import LIGHT
from families._strokes import body_of
from palette import FLAME
from shapes import circle, curve

INK = '#4A0F14'
# Height, middle and width of the small letters' bodies: what makes them fill a ball.
TALL, DEEP = 'bdfhijklt', 'gjpqy'


def letter(name, x, y, size):
    """The small letter as a shape of about that height around (x, y)."""
    top = 46 if name in TALL else 22
    bottom = -57 if name in DEEP else -34
    scale = size / max(top - bottom, 76)
    return body_of(name).grow(1 if name in 'aegs' else 2.5).move(0, -(top + bottom) / 2).scale(scale).move(x, y)


def ember(name):
    canvas = Canvas(64, 64)
    canvas.paint(circle(0, 0, 28.5), FLAME[1:4], outline=3.5)
    canvas.paint(circle(-1, 1, 22), FLAME[3])
    canvas.paint(circle(-2, 2, 18), FLAME[4])
    return canvas.paint(letter(name, 0, 0, 38), INK)


def comet(name):
    canvas = Canvas(128, 64)
    # Three tongues of flame stream back from the head, the middle one to the picture's edge.
    tongues = [[(34, 12), (12, 15), (-10, 13), (-28, 17), (-40, 22)],
               [(34, -12), (12, -15), (-6, -13), (-20, -17), (-32, -23)],
               [(34, 0), (6, 2), (-22, -2), (-44, 2), (-60, -3)]]
    for shrink, shade in ((0, LIGHT[1]), (7, LIGHT[2]), (15, LIGHT[4])):
        for tongue in tongues:
            length = 1 - shrink * 0.024
            points = [(34 + (x - 34) * length, y * (1 - shrink * 0.02)) for x, y in tongue]
            canvas.paint(curve(points, [max(w - shrink, 0.5) for w in (28, 25, 19, 10, 1)]), shade)
    for x, y, r in ((-52, 16, 3.2), (-45, -15, 2.6)):
        canvas.paint(circle(x, y, r), LIGHT[3])
    canvas.rim(3)
    canvas.paint(circle(34, 0, 26.5), ['#B4B4B4', '#DADADA', '#F4F4F4', '#FFFFFF'], outline=3.5, light=0.08)
    return canvas.paint(letter(name, 34, 0, 35), '#10131F')


def pictures():
    for name in string.ascii_lowercase:
        yield 'Art/Monster/projectile/project_' + name, ember(name)
        yield 'Art/Monster/projectile/project_boss_' + name, comet(name)
