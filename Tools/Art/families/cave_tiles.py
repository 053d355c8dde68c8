"""The cave: sixteen floors that fit side by side in any order, and the rock around them.

All wall pieces come from one rock pattern that repeats from tile to tile. A cell's neighbours decide
where its rock ends. So any two pieces that can lie side by side fit without a seam: variants differ
only in their middle."""

import numpy as np
from PIL import Image

from canvas import LIGHT, Canvas, blur
from noise import dice, turbulence
from palette import FLOOR, OUTLINE, mix, rgb
from shapes import box, distance_of_mask, ellipse, limb
from stones import SIZE, Flagstones, Stones

FREE = 12        # how far the hero's middle may step into a wall cell
HERO = 9, 7      # how much further rock keeps away beside and below a floor: there the hero's body needs room
FACE = 24        # height of the rock face that is seen above a floor
DEPTH = '#161E33'  # what the rock fades to; it meets the colour behind the map

FLOOR_SHADES = ['#162038', '#1B2741', '#202D4A', '#233252', '#28395C', '#304369']
TOP_SHADES = ['#1C2644', '#2B3A62', '#3A4D7E', '#4C639A', '#6680B8', '#8CA4D6']
FACE_SHADES = ['#10172B', '#1A2442', '#27365C', '#354879', '#475F96', '#6079B0']

ROOT = 'Art/MapTiles/Cave/atlas_tiles_cave_a/'


def shade(steps, shades):
    table = np.array([rgb(c) for c in shades])
    return table[np.clip(np.rint(steps), 0, len(shades) - 1).astype(int)]


def picture(colour, alpha):
    pixels = np.dstack([colour, alpha])
    pixels[alpha <= 0] = 0
    return Image.fromarray(np.rint(np.clip(pixels, 0, 1) * 255).astype(np.uint8), 'RGBA')


# --- floor ---

def floor(variant):
    """The same few stones repeat in every tile, so none may stand out: they have little contrast, and dust in some
    joints. What makes places look different lies on top of them."""
    y, x = np.mgrid[0:SIZE, 0:SIZE] + 0.5
    inward = np.minimum(np.minimum(x, SIZE - x), np.minimum(y, SIZE - y))
    middle = np.clip(inward / 9 - 0.4, 0, 1)
    tone, joint, facing = Flagstones('floor', variant).at(x, y)
    dust = 0.5 + (turbulence(('dust', variant), 16, 2, SIZE)(x, y) - 0.5) * middle
    clear = np.clip((0.68 - dust) * 5, 0.15, 1)
    steps = 2.5 + 0.75 * tone + np.where(joint < 2.4, 0.8 * facing * clear, 0)
    steps = np.where(joint < 0.8, 2.5 - 1.9 * clear, steps)
    grain = dice('grain').random((SIZE, SIZE))
    steps += np.where(grain > 0.985, -0.8, 0) + np.where(grain < 0.012, 0.8, 0)
    colour = shade(steps, FLOOR_SHADES)
    colour += np.array(rgb(FLOOR)) - colour.mean((0, 1))

    sheet = Canvas(SIZE, SIZE)
    sheet.colour, sheet.alpha = colour, np.ones((SIZE, SIZE))
    if variant in GROUND:
        kind, *where = GROUND[variant]
        kind(sheet, variant, joint, *where)
    return sheet.colour


# --- what lies on the floor ---
# Tiles are placed at random. Neighbours of the same kind join into patches and trails, so that each cave looks
# different. All of it is flat, dim and without outline: else players would try to pick it up or avoid it.

def spread(sheet, variant, joint, where, shades, reach, cover):
    """Fills the joints and creeps up to `reach` pixels over the stones. At the tile's edge only joints are filled, so
    that it neither ends there in a line nor leaves a gap to more of it."""
    x, y = sheet.x, sheet.y
    inward = SIZE / 2 - np.maximum(np.abs(x), np.abs(y))
    common, own = turbulence('spread', 16, 2, SIZE)(x, y), turbulence(('spread', variant), 8, 3, SIZE)(x, y)
    thick = common + (own - common) * np.clip(inward / 8, 0, 1)
    inside = np.clip(-where.distance(x, y) / 12, 0, 1) * np.clip(inward / 4, 0.45, 1)
    width = inside * (0.9 + reach * np.clip(thick - 0.3, 0, 1))
    sheet.put(joint < width, shade(0.1 + 1.4 * thick + 0.35 * (width - joint), shades), cover)


def moss(sheet, variant, joint, where, reach=13):
    spread(sheet, variant, joint, where, DIM_MOSS, reach, 0.85)


def trodden(sheet, variant, joint, where):
    """Where many feet went, dust has levelled the stones."""
    spread(sheet, variant, joint, where, DUST, 13, 0.55)


def puddle(sheet, variant, joint, where):
    moss(sheet, variant, joint, ellipse(0, 0, 44, 44), 8)
    depth = 22 * (turbulence('lake', 16, 2, SIZE)(sheet.x, sheet.y) - 0.5) - where.distance(sheet.x, sheet.y)
    sheet.put(depth > 0, shade(np.where(depth < 1.2, 0, np.where(depth < 4, 1, 2)), WATER))
    for x, y, length in ((-7, 3, 9), (-1, -1, 6)):
        sheet.paint(box(x, y + 0.5, length, 1), WATER[3])


def pages(sheet, _variant, _joint, *places):
    """Loose pages of a book; each is (x, y, degrees)."""
    for x, y, degrees in places:
        page = box(x, y, 11, 14).turn(degrees, (x, y))
        sheet.paint(page.move(1, -1), PAGE[0]).paint(page, PAGE[2])
        for line, length in enumerate((7, 7, 7, 4)):
            sheet.paint(box(x - (7 - length) / 2, y + 4 - 2.8 * line, length, 1).turn(degrees, (x, y)), PAGE[1])


def crack(sheet, _variant, _joint, *lines):
    """Each a row of (x, y, half its width)."""
    for shape_of, colour in ((lambda gap: gap.move(1, -1), CRACK[1]), (lambda gap: gap, CRACK[0])):
        for line in lines:
            for (ax, ay, a), (bx, by, b) in zip(line, line[1:]):
                sheet.paint(shape_of(limb((ax, ay), (bx, by), a, b)), colour)


DIM_MOSS = ['#1C3549', '#20404F', '#274D56', '#2F5A5C']
DUST = ['#353F63', '#3B4568', '#434C6F', '#4B5477']
WATER = ['#1C2E50', '#1C3559', '#213C63', '#2F5480']
PAGE = ['#1F2B4A', '#323E5D', '#3A4769']
CRACK = ['#1C2643', '#303D62']

# By variant; the others are bare stones. Variant 0 has to be, because corners of the rock show a part of it.
GROUND = {
    2: (moss, ellipse(0, 0, 48, 44)),
    3: (moss, ellipse(6, 2, 34, 48)),
    4: (moss, ellipse(-12, 8, 40, 36)),
    5: (moss, ellipse(14, -10, 36, 40)),
    6: (moss, ellipse(0, 0, 44, 44), 5),
    7: (moss, ellipse(0, 0, 46, 46), 3),
    8: (trodden, ellipse(0, 0, 44, 42)),
    9: (trodden, ellipse(-2, 0, 24, 56)),
    10: (trodden, ellipse(0, 2, 56, 24)),
    11: (puddle, ellipse(0, 0, 19, 13)),
    12: (pages, (-7, 5, 24), (12, -10, -35)),
    13: (crack, [(-27, 16, 0.3), (-14, 8, 0.7), (-9, 11, 0.9), (0, 0, 1.5), (6, 2, 1.2), (13, -10, 0.8), (26, -14, 0.3)],
         [(0, 0, 1.1), (-4, -9, 0.8), (-14, -16, 0.3)], [(6, 2, 0.9), (15, 9, 0.6), (18, 19, 0.3)]),
}

MOSS = ['#1C3647', '#264B57', '#336267', '#4A8078']
GLOW = ['#1D5C78', '#2A8CA3', '#4CC3C9', '#A5F2E6']


# --- rock ---

def rock(floors, variant=0):
    """A wall cell. floors: the neighbours that are floor, as (column, row) steps, right and down."""
    span = 3 * SIZE
    row, column = np.mgrid[0:span, 0:span]
    x, y = column % SIZE + 0.5, row % SIZE + 0.5
    ground = np.zeros((span, span), bool)
    for i, j in floors:
        ground[(j + 1) * SIZE:(j + 2) * SIZE, (i + 1) * SIZE:(i + 2) * SIZE] = True

    beside, below = HERO
    for _ in range(beside):
        ground[:, 1:] |= ground[:, :-1]
        ground[:, :-1] |= ground[:, 1:]
    for _ in range(below):
        ground[1:] |= ground[:-1]

    # The rock's foot: an uneven line, the same in all pieces where tiles meet.
    common, own = turbulence('foot', 16, 2, SIZE), turbulence(('foot', variant), 8, 2, SIZE)
    middle = np.clip(np.minimum(np.minimum(x, SIZE - x), np.minimum(y, SIZE - y)) / 8 - 0.6, 0, 1)
    uneven = 5 * (common(x, y) - 0.5) + 5 * middle * (own(x, y) - 0.5)
    solid = blur(distance_of_mask(ground), 3) - FREE + uneven > 0

    # Where floor lies below, the rock shows its face; the rest is its upper side.
    top = solid.copy()
    top[:-FACE] &= solid[FACE:]
    face = solid & ~top
    edge = distance_of_mask(top)
    inward = -edge

    tone, joint, facing = Stones('rock', 5, variant, 0.25).at(x, y)
    steps = 3.1 + 0.6 * tone + np.where(joint < 3, 0.9 * facing, 0) - np.where(joint < 1, 1.6, 0)
    down, right = np.gradient(blur(edge, 2))
    lip = 4.3 + 0.9 * (right * LIGHT[0] - down * LIGHT[1])
    steps = np.where(inward < 2.2, lip, np.where(inward < 3.4, 1.5, steps))
    colour = shade(steps, TOP_SHADES)
    growth = turbulence('moss', 8, 2, SIZE)(x, y) * middle
    if variant == 1:
        mossy = top & (inward < 26 * growth - 6)
        colour[mossy] = 0.4 * colour[mossy] + 0.6 * shade(0.8 + 2.6 * growth, MOSS)[mossy]
    fade = np.clip((inward + 2.5 * tone - 5) / 21, 0, 1)
    fade = np.where(inward > 26, 1, np.rint(fade * 6) / 6)[..., None]
    colour = colour * (1 - fade) + np.array(rgb(DEPTH)) * fade

    tone, joint, facing = Stones('face', 6, variant, 0.4, 1.25).at(x, y)
    height = sum(np.pad(solid[k:], ((0, k), (0, 0))).astype(int) for k in range(1, FACE + 1))  # above the foot
    steps = 2.8 + 0.55 * tone + np.where(joint < 2.5, 1.0 * facing, 0) - np.where(joint < 0.9, 2.0, 0)
    steps += np.where(height < 3, -1.4, np.where(height < 8, -0.6, 0)) + np.where(height > FACE - 3, -1.0, 0)
    colour = np.where(face[..., None], shade(steps, FACE_SHADES), colour)
    if variant == 1:
        hanging = face & (FACE - height < 26 * growth - 5)
        colour[hanging] = 0.4 * colour[hanging] + 0.6 * shade(2.6 * growth, MOSS)[hanging]

    # A dark line at the foot and a shadow on the floor to the right of and below the rock.
    foot = distance_of_mask(solid)
    alpha = solid.astype(float)
    colour[solid & (foot > -1.1)] = rgb(OUTLINE)
    cast = np.zeros(solid.shape, bool)
    for k in range(1, 5):
        cast[k:, k:] |= solid[:-k, :-k]
    shadow = ~solid & (cast | (foot < 1.5))
    colour[shadow] = rgb('#080C1A')
    alpha[shadow] = 0.42

    cut = slice(SIZE, 2 * SIZE)
    colour, alpha = colour[cut, cut], alpha[cut, cut]
    if variant > 1:
        sheet = Canvas(SIZE, SIZE)
        sheet.colour, sheet.alpha = colour, alpha
        i, j = floors[1]
        if (i, j) == BELOW and variant == 2:
            bookshelf(sheet, 0, FREE - SIZE / 2 + 5)
        elif (i, j) != BELOW and variant == 3:
            toadstools(sheet, i * (12 - HERO[0]), -j * (11 - HERO[1]) - 3)
        colour, alpha = sheet.colour, sheet.alpha
    return colour, alpha


def bookshelf(sheet, x, y):
    """A niche in the rock with books and a candle; y is its floor."""
    niche = box(x, y + 6.5, 29, 13, 3)
    for reach, strength in ((16, 0.06), (11, 0.08), (6, 0.10)):
        glow = ellipse(x + 4, y + 6, 12 + reach, 5 + reach * 0.8).distance(sheet.x, sheet.y) < 0
        sheet.put(glow & (sheet.alpha == 1), rgb('#FFA95C'), strength)
    sheet.paint(niche.grow(1), FACE_SHADES[5])
    sheet.paint(niche, '#0E1428')
    sheet.paint(box(x + 8.5, y + 6, 10, 11, 3) & niche, '#3A2C3C')
    sheet.paint(box(x + 8.5, y + 5, 6, 8, 2) & niche, '#6B4638')
    for offset, height, colour in ((-12, 9, '#8E3B54'), (-9, 10, '#3F7C8C'), (-6, 8, '#A9793C'), (-3, 10, '#5A4C9C'), (0, 9, '#3C7F62')):
        left = x + offset
        sheet.paint(box(left, y + height / 2, 3, height), colour)
        sheet.paint(box(left - 1, y + height / 2, 1, height), mix(colour, '#FFFFFF', 0.3))
        sheet.paint(box(left, y + height - 2.5, 3, 1), mix(colour, '#FFE9A3', 0.6))
    sheet.paint(box(x + 8.5, y + 2, 3, 4), '#D9CBA8')
    sheet.paint(ellipse(x + 8.5, y + 6, 1.3, 2.3), '#FFC447')
    sheet.paint(box(x + 8.5, y + 5.5, 1, 2), '#FFF3B0')


def toadstools(sheet, x, y):
    for dx, dy, r in ((5, 0, 2.8), (-2, 1, 4.2)):
        sheet.paint(limb((x + dx, y + dy - r), (x + dx, y + dy), 1.2), '#A9C6D0', outline=1)
        sheet.paint(ellipse(x + dx, y + dy + 1.5, r, r * 0.72) - box(x + dx, y + dy - 3, 12, 7), GLOW[:4], outline=1)
        sheet.paint(box(x + dx - 1, y + dy + 2.5, 1, 1), GLOW[3])


ABOVE, RIGHT, BELOW, LEFT = (0, -1), (1, 0), (0, 1), (-1, 0)


def side(direction):
    """The neighbours of a straight wall: a whole row or column of floor."""
    i, j = direction
    return [(i + k * (i == 0), j + k * (j == 0)) for k in (-1, 0, 1)]


CONCAVE = {'sw': (ABOVE, RIGHT), 'nw': (RIGHT, BELOW), 'se': (ABOVE, LEFT), 'ne': (BELOW, LEFT)}
INNER = {'bl': (1, -1), 'tl': (1, 1), 'br': (-1, -1), 'tr': (-1, 1)}


def pictures():
    floors = [floor(variant) for variant in range(16)]
    whole = np.ones((SIZE, SIZE))
    for variant, colour in enumerate(floors):
        yield f'{ROOT}floor_16/slices_64/floor_{variant:02}', picture(colour, whole)

    corners = {name: rock(side(a) + side(b)) for name, (a, b) in CONCAVE.items()}
    ring = [corners['nw'], *(rock(side(BELOW), v) for v in range(4)), corners['ne']]
    for v in range(4):
        ring += [rock(side(RIGHT), v), rock(side(LEFT), v)]
    ring += [corners['sw'], *(rock(side(ABOVE), v) for v in range(4)), corners['se']]
    for index, piece in enumerate(ring):
        yield f'{ROOT}wall_ring_20/slices_64/wall_{index:02}', picture(*piece)
    for name, piece in corners.items():
        yield f'{ROOT}concave_64/wall_concave_{name}', picture(*piece)

    for name, corner in INNER.items():
        colour, alpha = rock([corner])
        alpha = alpha[..., None]
        yield f'{ROOT}junction_64/wall_inner_{name}', picture(colour * alpha + floors[0] * (1 - alpha), whole)
