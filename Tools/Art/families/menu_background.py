"""The library in the cave, behind the main menu. The left and the middle stay quiet: panels lie on them."""

import numpy as np

from canvas import Canvas
from families import letters
from families._props import lantern
from noise import dice, turbulence
from palette import LEATHER, PAPER, WOOD, ramp, rgb
from shapes import box, curve, ellipse, limb
from stones import Stones

WIDTH, HEIGHT, PIXEL = 1440, 1080, 3
ROCK = ['#2A3352', '#3C4A74', '#51649A', '#6C82BC', '#8FA5DA']
COVERS = [ramp(c, 4, 0.5, 0.3) for c in ('#9C3848', '#2F7F86', '#B07E35', '#5B4AA3', '#3F7D56', '#34568F', '#8C4F2C', '#6F7E9C')]
FAR_COVERS = ['#2B3A62', '#33305A', '#3B3F55']
# Where a spine carries its gold, as parts of its height.
BANDS = [(0.12, 0.84), (0.2, 0.72), (0.5,), (0.1, 0.18, 0.8)]
EMBERS = ['#24101C', '#C9641F', '#F59A33', '#FFC860', '#FFF6D0']
LAMP = (452, -206)
# Small candles on the shelves: x, y, reach.
CANDLES = [(-566, 158, 95), (-402, -116, 90), (610, 296, 95)]


def fill(canvas, left, bottom, right, top, colour):
    """An upright rectangle: thousands of them make a library, so it skips the distances."""
    columns = slice(round((left + WIDTH / 2) / PIXEL), round((right + WIDTH / 2) / PIXEL))
    rows = slice(round((HEIGHT / 2 - top) / PIXEL), round((HEIGHT / 2 - bottom) / PIXEL))
    canvas.colour[rows, columns], canvas.alpha[rows, columns] = rgb(colour), 1


def book(canvas, random, x, y, width, height):
    cover = COVERS[random.integers(len(COVERS))]
    fill(canvas, x, y, x + width, y + height, cover[1])
    fill(canvas, x + 3, y, x + width - 6, y + height, cover[2])
    fill(canvas, x + 3, y, x + 6, y + height, cover[3])
    fill(canvas, x + width - 3, y, x + width, y + height, '#0E1224')
    band = '#D9B45C' if random.random() < 0.6 else cover[0]
    for part in BANDS[random.integers(len(BANDS))]:
        fill(canvas, x + 3, y + height * part, x + width - 3, y + height * part + 4, band)


def row_of_books(canvas, random, left, right, y, room, free=None):
    """Fills a board; free: a gap of that middle and width left for something else."""
    x = left + 3
    while x < right - 12:
        if free and x + 12 > free[0] - free[1] / 2 and x < free[0] + free[1] / 2:
            x = free[0] + free[1] / 2
            continue
        kind = random.random()
        if kind < 0.06:
            x += random.integers(4, 10) * 3
        elif kind < 0.13 and x < right - 84:
            # A few lie flat.
            height = y
            for _ in range(random.integers(2, 5)):
                width, cover = random.integers(20, 27) * 3, COVERS[random.integers(len(COVERS))]
                fill(canvas, x, height, x + width, height + 15, cover[1])
                fill(canvas, x, height + 6, x + width - 3, height + 12, cover[2])
                fill(canvas, x + width - 9, height + 3, x + width - 3, height + 12, '#E6D2A6')
                fill(canvas, x, height, x + width, height + 3, '#0E1224')
                height += 15
            x += 84
        else:
            width = min(random.integers(5, 11) * 3, right - 3 - x)
            if width < 12:
                break
            book(canvas, random, x, y, width, min(room - 9, random.integers(24, 36) * 3))
            x += width


def shelf(canvas, name, left, right, bottom, boards, room):
    """A bookcase in a niche of the rock, under a round arch."""
    random = dice('shelf', name)
    top, middle = bottom + boards * room, (left + right) / 2
    niche = box(middle, (top + bottom) / 2, right - left, top - bottom) | ellipse(middle, top, (right - left) / 2, 74)
    canvas.paint(niche.grow(24), ROCK, round=16)
    canvas.paint(niche.grow(9), '#131A33')
    canvas.paint(niche, '#1A2140')
    for k in range(boards):
        y = bottom + k * room
        gap = next(((cx, 54) for cx, cy, _ in CANDLES if left < cx < right and y < cy < y + room), None)
        row_of_books(canvas, random, left + 12, right - 12, y + 12, room - 12, gap)
    for k in range(boards + 1):
        y = bottom + k * room
        fill(canvas, left, y, right, y + 12, WOOD[2])
        fill(canvas, left, y + 9, right, y + 12, WOOD[4])
        fill(canvas, left, y, right, y + 3, WOOD[0])
        fill(canvas, left, y - 9, right, y, '#10152B')
    for x in (left, right - 12):
        fill(canvas, x, bottom, x + 12, top + 12, WOOD[1])
        fill(canvas, x, bottom, x + 3, top + 12, WOOD[3])


def scenery():
    canvas = Canvas(WIDTH, HEIGHT, PIXEL)
    x, y = canvas.x, canvas.y

    # The back wall.
    tone, joint, facing = Stones('library', 5).at(x / 5 + 3, -y / 5)
    steps = 1.5 + 0.7 * tone + np.where(joint < 3, 0.8 * facing, 0) - np.where(joint < 0.9, 1.5, 0)
    table = np.array([rgb(c) for c in ROCK])
    canvas.put(np.full(x.shape, True), table[np.clip(np.rint(steps), 0, 4).astype(int)] * 0.72)

    # A passage leads on, towards the next hall.
    def passage(px, width, height, floor):
        return box(px, floor + height / 2, width, height) | ellipse(px, floor + height, width / 2, width * 0.42)
    canvas.paint(passage(-20, 330, 330, -300).grow(30).wobble(10, turbulence('arch', 30)), ROCK, round=26)
    canvas.paint(passage(-20, 330, 330, -300), '#1D2644')
    canvas.paint(passage(-20, 250, 260, -285), '#18203B')
    for px in (-112, 72):
        for k in range(5):
            fill(canvas, px - 32, -270 + k * 62, px + 32, -264 + k * 62, '#2C3357')
            for i in range(8):
                left, height = px - 30 + i * 7.5, 24 + (i * 7 + k * 5) % 4 * 6
                fill(canvas, left, -264 + k * 62, left + 5, -264 + k * 62 + height, FAR_COVERS[(i + k) % 3])
    canvas.paint(passage(-20, 108, 170, -270), '#121A32')

    shelf(canvas, 'left', -690, -294, -300, 5, 138)
    shelf(canvas, 'right', 270, 690, -300, 5, 138)

    # The floor, seen flat, with the light of the passage on it.
    ground = y < -312
    depth = 5.5 - 2.6 * np.clip((-312 - y) / 230, 0, 1)
    tone, joint, facing = Stones('library floor', 5).at(x / 7 * (depth / 5.5), -(y + 312) / 3.2)
    steps = 2.1 + 0.7 * tone + np.where(joint < 2.4, 0.8 * facing, 0) - np.where(joint < 0.8, 1.8, 0)
    canvas.put(ground, table[np.clip(np.rint(steps), 0, 4).astype(int)] * 0.85)
    canvas.put(ground & (y > -324), rgb('#161D38'))

    # Stalactites and the dark mouth of the cave around the picture.
    random = dice('stalactites')
    for px in np.linspace(-700, 700, 21):
        px += random.uniform(-22, 22)
        length, width = random.uniform(30, 190) * (0.35 + abs(px) / 800), random.uniform(15, 30)
        icicle = curve([(px, 540), (px + 2, 510 - length * 0.45), (px + 5, 505 - length)], [width * 2, width, 2])
        canvas.paint(icicle, ROCK, outline=6, light=-0.1)
    canvas.paint(limb((-760, 546), (760, 546), 34).wobble(26, turbulence('roof', 60)), ROCK, outline=6, light=-0.1)

    desk(canvas)
    return canvas


def desk(canvas):
    """Where the teacher works at night: lantern, open book, ink."""
    fill(canvas, 330, -540, 720, -372, WOOD[1])
    for k in range(4):
        fill(canvas, 330, -414 - k * 42, 720, -411 - k * 42, WOOD[0])
    canvas.paint(box(530, -366, 430, 30, 6), WOOD, outline=6, round=9)
    fill(canvas, 326, -390, 720, -381, '#1B1222')
    # A pile under the lamp, another at the wall.
    for px, y, width, cover in ((452, -338, 150, 0), (458, -314, 132, 3), (640, -338, 130, 1), (652, -314, 104, 2), (636, -290, 118, 5)):
        canvas.paint(box(px, y, width, 24, 5), COVERS[cover], outline=4, round=8)
        fill(canvas, px + width / 2 - 15, y - 7, px + width / 2 - 3, y + 7, PAPER[3])
    # Quill in its pot.
    canvas.paint(curve([(372, -330), (362, -270), (340, -214)], [5, 26, 3]), ['#7E93C8', '#B9C9EE', '#E6EEFF', '#FFFFFF'], outline=4)
    canvas.paint(ellipse(374, -338, 19, 16), LEATHER, outline=4)


def lit(canvas):
    """Cool dusk everywhere, warm rings of light around the flames."""
    x, y, colour = canvas.x, canvas.y, canvas.colour
    wave = 1 + 0.16 * (turbulence('light', 90)(x, y) - 0.5)

    def glow(cx, cy, reach):
        near = 1 / (1 + (np.hypot(x - cx, (y - cy) * 1.05) * wave / reach) ** 2)
        return np.ceil(near * 14) / 14
    warm = 1.75 * glow(*LAMP, 235) + sum(0.85 * glow(cx, cy, reach * 0.62) for cx, cy, reach in CANDLES)
    # The passage answers with the cave's own blue.
    cool = 0.34 + 0.16 * glow(-20, -60, 190)
    light = cool[..., None] * np.array([0.66, 0.82, 1.35]) + warm[..., None] * np.array([1.0, 0.66, 0.36])
    canvas.colour = np.clip(colour * light, 0, 1) * 0.94 + np.array(rgb('#0B1020')) * 0.06


def pictures():
    canvas = scenery()
    lit(canvas)
    for x, y, _ in CANDLES:
        fill(canvas, x - 9, y - 40, x + 9, y - 12, '#E8D6AE')
        fill(canvas, x - 9, y - 40, x - 3, y - 12, '#FFF4D2')
        canvas.paint(curve([(x, y - 10), (x + 1, y), (x, y + 16)], [8, 14, 2]), '#FFB03A')
        canvas.paint(ellipse(x, y - 3, 4, 7), '#FFF3B0')
    lantern(canvas, LAMP[0], LAMP[1] + 4, 0.62)

    # Young letters drift up from the lamp. From top to bottom they read "word".
    for name, px, py in (('w', 388, 268), ('o', 536, 172), ('r', 396, 78), ('d', 560, 2)):
        beast = letters.draw(name)
        rows, columns = beast.alpha.shape
        top, left = round((HEIGHT / 2 - py) / PIXEL) - rows // 2, round((px + WIDTH / 2) / PIXEL) - columns // 2
        field = slice(top, top + rows), slice(left, left + columns)
        seen = beast.alpha > 0
        glow = [np.interp(beast.colour[..., 0], (0.1, 0.55, 0.75, 0.9, 1), part) for part in zip(*map(rgb, EMBERS))]
        canvas.colour[field][seen] = np.dstack(glow)[seen]
    yield 'Art/UI/main_menu_bg', canvas
