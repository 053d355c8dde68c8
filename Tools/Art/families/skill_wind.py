"""The cyclone: a whirl that opens, a ring of wind that runs outwards, dust, and the swirl under quick feet."""

import math

from canvas import Canvas
from families._effects import LIGHT, at, cloud, glowing, joined, puffs, whirl
from shapes import box, circle, ellipse


# Each picture of the ring: its radius, the width of its strokes, how far each reaches around.
RING = [(26, 20, 130), (50, 25, 125), (72, 25, 112), (88, 22, 100), (99, 18, 88), (107, 13, 74), (113, 9, 58), (118, 5, 40)]


def ring_of_wind(frame):
    canvas = Canvas(256, 256)
    radius, width, sweep = RING[frame]
    turn = -26 * frame
    behind = joined(whirl(radius * 0.62, radius * 0.86, turn + 120 * k - 60, -sweep * 0.8, width * 0.55) for k in range(3))
    if frame < 7:
        glowing(canvas, behind, 2.5, width * 0.1, (LIGHT[0], LIGHT[2]))
    if frame > 1:
        chips = joined(circle(*at(min(radius + 13 + 5 * (k % 2), 121), turn + 45 * k + 17), 5 - 0.45 * frame) for k in range(8))
        canvas.paint(chips, '#FFFFFF', outline=2.5)
    front = joined(whirl(radius * 0.9, min(radius + width * 0.3, 122 - width / 2), turn + 120 * k, -sweep, width) for k in range(3))
    glowing(canvas, front, 3, width * 0.16)
    return canvas


# Each picture of the storm: how high its foot and its rim stand, how wide it is; how thick the bands are that remain of it.
STORM = [(-40, -14, 0.75, 1), (-42, 16, 0.95, 1), (-42, 31, 1, 1), (-42, 32, 1, 1), (-34, 33, 1.03, 0.75), (-20, 34, 1.06, 0.5), (0, 35, 1.08, 0.32), (14, 36, 1.1, 0.18)]


def funnel(frame):
    """A little storm that winds up, widens, and is blown away from below in bands."""
    canvas = Canvas(96, 96)
    foot, rim, grown, thick = STORM[frame]

    def level(y):
        """Where the storm's middle is at that height, and how wide it is."""
        return 5 * math.sin(y / 12 + 1.9 * frame), (5 + 0.0052 * (y + 44) ** 2 + 0.08 * (y + 44)) * grown

    def band(y, height):
        x, wide = level(y)
        return (ellipse(x, y, wide, 2 + wide * 0.2) & box(0, y - 12, 96, 24)) - ellipse(x + 1, y + height, wide * 1.05, 2 + wide * 0.2)

    turns = [y for y in range(-50 + 4 * (frame % 3), 40, 12) if foot < y < rim - 3]
    if thick == 1:
        body = joined(ellipse(level(y)[0], y, level(y)[1], 2 + level(y)[1] * 0.2) for y in range(foot, rim + 1, 3))
        canvas.paint(body, LIGHT[1:], outline=2.5, round=12, light=0.1)
        canvas.paint(joined(band(y, 3.4) for y in turns), LIGHT[0])
        x, wide = level(rim)
        canvas.paint(ellipse(x, rim + 0.5, wide - 3.5, wide * 0.2 - 1), LIGHT[0])
        canvas.paint(ellipse(x + 2, rim - 0.5, wide * 0.55, wide * 0.1), '#4A4A4A')
    else:
        canvas.paint(joined(band(y, 9 * thick) for y in turns + [rim]), '#FFFFFF', outline=2.5)
    return canvas


def swirl(frame):
    """Flat on the ground; the game turns it, so it is round."""
    canvas = Canvas(96, 96)
    arms = joined(whirl(13, 43, 120 * k - 30 * frame, -150, 10.5 + (frame % 2)) for k in range(3))
    return glowing(canvas, arms, 2.5, 2)


def dust(frame):
    canvas, t = Canvas(48, 48), (0.08, 0.3, 0.55, 0.8)[frame]
    balls = [(x * 0.9 + 2 * frame, y * 0.7, r) for x, y, r in puffs('dust', 6, 11, 17, 9, t, 0.8)] + ([(0, 0, 9)] if not frame else [])
    return canvas.paint(cloud(balls), LIGHT[:4], outline=2.5, round=6, light=0.1)


def pictures():
    folder = 'Art/VFX/Skills/fx_skill_cyclone_burst_'
    for frame in range(8):
        yield f'{folder}burst_{frame + 1:02}', ring_of_wind(frame)
        yield f'{folder}cast_{frame + 1:02}', funnel(frame)
    for frame in range(4):
        yield f'{folder}wind_{frame + 1:02}', swirl(frame)
        yield f'{folder}dust_{frame + 1:02}', dust(frame)
