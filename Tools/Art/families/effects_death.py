"""The stars into which a beaten word boss dissolves."""

import math

from canvas import Canvas
from noise import dice
from palette import GOLD
from shapes import star

FRAMES = 7


def pictures():
    for frame in range(FRAMES):
        yield f'Art/VFX/EnemyDeath/vfx_enemy_dissolve_stars_{frame:02}', draw(frame)


def draw(frame):
    canvas = Canvas(256, 128)
    t = frame / (FRAMES - 1)
    random = dice('death stars')
    for _ in range(26):
        x, y = random.uniform(-92, 92), random.uniform(-26, 26)
        angle, speed, size, spin = random.uniform(0, 360), random.uniform(8, 30), random.uniform(7, 15), random.uniform(-90, 90)
        x += speed * (1 - (1 - t) ** 2) * math.cos(math.radians(angle)) * 1.1
        y += speed * (1 - (1 - t) ** 2) * math.sin(math.radians(angle)) + 8 * t - 14 * t * t
        grown = min(1, 0.7 + frame * 0.3) * (1 - t ** 3 * 0.75)
        canvas.paint(star(x, y, 5, size * grown, size * grown * 0.48, 90 + spin * t), GOLD, outline=2, round=size * 0.5)
    return canvas
