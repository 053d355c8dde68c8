"""Leaving and arriving: the mark one returns to, and the body that bursts into shards."""

import numpy as np

from canvas import Canvas
from families._effects import LIGHT, at, glinting, glowing, joined, shattered, sparks, spikes, wedge
from families.hero import hero
from noise import dice
from shapes import arc, circle, distance_of_mask, limb, polygon, ring, sampled, star

# --- the mark ---

# Strokes of the runes in a field of 2 x 2.
RUNES = [
    [((-1, -1), (-1, 1)), ((-1, 1), (1, 0)), ((1, 0), (-1, -0.2))],
    [((0, -1), (0, 1)), ((-1, 0.4), (0, 1)), ((0, 1), (1, 0.4))],
    [((-1, -1), (1, 1)), ((-1, 1), (1, -1))],
    [((-0.8, -1), (-0.8, 1)), ((-0.8, 1), (0.8, -1)), ((0.8, -1), (0.8, 1))],
    [((0, 1), (1, 0)), ((1, 0), (0, -1)), ((0, -1), (-1, 0)), ((-1, 0), (0, 1))],
    [((-1, 1), (1, 1)), ((0, 1), (0, -1)), ((0, 0), (1, -0.6))],
    [((-1, -1), (0, 1)), ((0, 1), (1, -1)), ((0, -1), (0, 0))],
    [((1, 1), (-0.8, 0.1)), ((-0.8, 0.1), (0.8, -0.1)), ((0.8, -0.1), (-1, -1))],
]


def rune(k):
    """Upright for who stands in the middle, at its place on the ring."""
    strokes = joined(limb((8 * a[0], 8 * a[1]), (8 * b[0], 8 * b[1]), 2.2) for a, b in RUNES[k])
    return strokes.turn(45 * k - 90).move(*at(70, 45 * k))


RINGS = ring(0, 0, 90, 5.5) | ring(0, 0, 51, 4)
STARS = joined(star(*at(90, 45 * k + 22.5), 4, 10, 4, 45 * k + 22.5) for k in range(8))
ARROW = arc(0, 0, 25, 120, -150, 9) | polygon([(-15, 0), (7, 14), (7, -14)]).turn(32).move(*at(25, 124))
MARK = RINGS | STARS | ARROW | joined(rune(k) for k in range(8))


def drawn(canvas, shape):
    return glowing(canvas, shape, 2.5, 1.3)


def halo():
    """Only light: bands that thin out around the ring and towards the middle."""
    canvas = Canvas(192, 192)
    return canvas.fade(ring(0, 0, 62, 12), '#FFFFFF', 27, 0.5, 7).fade(circle(0, 0, 66), '#FFFFFF', 4, 0.14, 1)


def placed(frame):
    """A point of light runs around and leaves the circle behind it; then the arrow flashes up."""
    canvas, end = Canvas(192, 192), (70, 160, 250, 340, 360, 360, 360, 360)[frame]
    track = (RINGS | STARS) & wedges(90 - end, 90) if end < 360 else RINGS | STARS
    runes = joined(rune(k) for k in range(8) if (90 - 45 * k) % 360 < end - 20)
    drawn(canvas, track | runes)
    if end < 360:
        spark = star(0, 0, 4, 22, 5).move(*at(90, 90 - end)) | star(0, 0, 4, 13, 4).move(*at(51, 90 - end))
        return canvas.paint(spark, '#FFFFFF', outline=2.5)
    if frame == 4:
        return canvas.paint(spikes('mark', 8, 14, 46, 0.8, 0.2), '#FFFFFF', outline=2.5)
    return drawn(canvas, ARROW.grow((5, 2, 0)[frame - 5]))


def wedges(start, end):
    """A slice of any angle."""
    count = max(1, round((end - start) / 60))
    return joined(wedge(start + (end - start) * k / count - 0.2, start + (end - start) * (k + 1) / count + 0.2) for k in range(count))


def dissolved(frame):
    """The circle flares, cracks, and its pieces drift off."""
    canvas = Canvas(192, 192)
    if frame == 0:
        return canvas.paint(MARK.grow(3), LIGHT[3], outline=2.5).paint(MARK.grow(1), '#FFFFFF')
    cells = []
    for k in range(14):
        start, stop = 360 / 14 * k, 360 / 14 * (k + 1)
        for near, far, shift in ((0, 38, 0), (38, 60, 9), (60, 120, 0)):
            cells.append((wedge(start + shift, stop + shift) & circle(0, 0, far) - circle(0, 0, near), *at((near + far) / 2, (start + stop) / 2 + shift)))
    return glinting(canvas, shattered(MARK.grow(1.4), cells, (frame - 0.6) / 6.4, 30, 1.5, 86) & circle(0, 0, 93))


def flash_in(frame):
    """Light gathers and closes to a point: somebody leaves."""
    canvas = Canvas(96, 96)
    if frame < 3:
        glowing(canvas, ring(0, 0, (44, 36, 25)[frame], (4, 7, 10)[frame]), 2.5, 1.6)
        glowing(canvas, spikes('in', 8, (6, 10, 17)[frame], (14, 26, 44)[frame], 0.6, 0.2), 2.5, 2)
        return canvas
    tall, wide = ((47, 15), (47, 9), (44, 5), (30, 3), (14, 2))[frame - 3]
    beam = polygon([(0, tall), (wide, 0), (0, -tall), (-wide, 0)]) | polygon([(-wide * 2.6, 0), (0, wide * 0.7), (wide * 2.6, 0), (0, -wide * 0.7)])
    return glowing(canvas, beam, 2.5, 2).paint(sparks('in', 8, 14, 45, 9, 5, (frame - 2) / 6), '#FFFFFF', outline=2)


def flash_out(frame):
    """The other way round: a point opens to a ring."""
    canvas = Canvas(96, 96)
    if frame < 2:
        tall, wide = ((40, 5), (47, 13))[frame]
        return glowing(canvas, polygon([(0, tall), (wide, 0), (0, -tall), (-wide, 0)]) | polygon([(-wide * 2, 0), (0, wide), (wide * 2, 0), (0, -wide)]), 2.5, 2)
    if frame < 4:
        glowing(canvas, spikes('out', 10, (20, 14)[frame - 2], (46, 30)[frame - 2], 0.8, 0.2), 2.5, 3)
    radius, width = ((26, 11), (34, 8), (39, 6), (42, 4), (44, 2.6), (45, 1.4))[frame - 2]
    glowing(canvas, ring(0, 0, radius, width), 2.5, width * 0.22)
    return canvas.paint(sparks('out', 9, 8, 34, 10, 5, (frame - 2) / 6), '#FFFFFF', outline=2) if frame > 3 else canvas


# --- the dash ---

def ghost():
    """The hero as a figure of light: its outline and how bright each pixel is."""
    figure = hero(0, {}).draw()
    cut = slice(0, 96), slice(16, 112)  # the figure's middle becomes the picture's
    light = figure.colour[cut] @ (0.35, 0.5, 0.15)
    return sampled(distance_of_mask(figure.alpha[cut] > 0.5), 1).grow(-1), np.where(light < 0.2, 0.35, np.clip(0.62 + 0.6 * light, 0, 1))


BODY, GLEAM = ghost()


def gleaming(canvas, pieces):
    """What is left of the hero, with face and coat."""
    canvas.paint(pieces, LIGHT[4]).put((pieces & BODY).distance(canvas.x, canvas.y) < -0.5, np.dstack([GLEAM] * 3))
    return canvas.rim(2)


def body_cells():
    """Pointed splinters that cover the body."""
    random, cells = dice('splinters'), []
    corner = {(i, j): (-39 + 17 * i + 8.5 * (j % 2) + random.uniform(-4, 4), -46 + 18 * j + random.uniform(-4, 4)) for i in range(6) for j in range(6)}
    for i in range(5):
        for j in range(5):
            a, b, c, d = (corner[p] for p in ((i, j), (i + 1, j), (i, j + 1), (i + 1, j + 1)))
            for three in ((a, b, d), (a, d, c)):
                cells.append((polygon(three), sum(p[0] for p in three) / 3 + random.uniform(-4, 4), sum(p[1] for p in three) / 3))
    return cells


CELLS = body_cells()


def burst(frame):
    """A white body, a flash, splinters."""
    canvas = Canvas(96, 96)
    if frame == 0:
        return gleaming(canvas, BODY)
    pieces = shattered(BODY, CELLS, (frame - 0.8) / 6.8, 26, 1.4)
    return gleaming(canvas, pieces) if frame < 3 else glinting(canvas, pieces)


def gathered(frame):
    """Splinters fly in, the body stands in a flash, the flash blows away."""
    canvas = Canvas(96, 96)
    if frame < 4:
        pieces = shattered(BODY, CELLS, (0.72, 0.44, 0.2, 0.05)[frame], 27, 1.4)
        return glinting(canvas, pieces) if frame < 2 else gleaming(canvas, pieces)
    if frame == 4:
        canvas.paint(spikes('gather', 12, 32, 47, 0.7, 0.2), LIGHT[2], outline=2.5)
        return canvas.stamp(gleaming(Canvas(96, 96), BODY))
    radius, width = ((35, 8), (41, 5), (44, 2))[frame - 5]
    glowing(canvas, ring(0, 0, radius, width), 2.5, width * 0.22)
    return canvas.paint(sparks('gather', 9, 20, 40, 9, 5, (frame - 4) / 4), '#FFFFFF', outline=2)


def pictures():
    folder = 'Art/VFX/Skills/fx_skill_'
    yield folder + 'mark_return_mark_01', drawn(Canvas(192, 192), MARK)
    yield folder + 'mark_return_glow_01', halo()
    for skill, phase, draw in (('mark_return', 'place', placed), ('mark_return', 'dissolve', dissolved), ('mark_return', 'cast', flash_in),
                               ('mark_return', 'arrive', flash_out), ('phase_dash', 'cast', burst), ('phase_dash', 'arrive', gathered)):
        for frame in range(8):
            yield f'{folder}{skill}_{phase}_{frame + 1:02}', draw(frame)
