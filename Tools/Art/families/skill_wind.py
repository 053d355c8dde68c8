"""The cyclone: a whirl that opens, a ring of wind that runs outwards, dust, and the swirl under quick feet."""

from canvas import Canvas
from families._effects import LIGHT, at, cloud, glowing, joined, puffs, whirl
from shapes import circle, ellipse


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


# Each picture of the storm: how wide it is, how many of its rings stand, how thick they are.
STORM = [(0.5, (0, 2), 1), (0.8, (0, 4), 1), (1, (0, 5), 1), (1, (0, 5), 1), (1.04, (1, 5), 0.7), (1.08, (2, 5), 0.5), (1.1, (3, 5), 0.32), (1.1, (4, 5), 0.18)]


def funnel(frame):
    """A little storm of flat rings that winds up, widens and is blown away from below."""
    canvas = Canvas(96, 96)
    grown, (low, high), thick = STORM[frame]
    for k in range(low, high):
        y, wide = -34 + 16.5 * k, min((9 + 8.2 * k) * grown, 43)
        x = 4.5 * (1, 0.3, -0.8, -0.8, 0.3)[(k + frame) % 5]
        band = ellipse(x, y, wide, 8.5)
        if thick < 1:
            lean = 2.5 if frame % 2 else -2.5
            band = band - ellipse(x + lean, y + 2 + 2 * thick, wide * (1 - 0.14 * thick), 8.5 - 6 * thick)
        canvas.paint(band, LIGHT[1:], outline=2.5, round=4, light=0.06)
        if thick == 1 and k == high - 1:
            canvas.paint(ellipse(x, y + 2.2, wide * 0.72, 3.6), LIGHT[0])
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
