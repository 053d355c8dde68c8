"""The ice drop: a block that falls, the frost it brings, the spikes it drives up, the shell around what it froze. And
the snowflake over everybody whom a field of frost slows down."""

from canvas import Canvas
from families._effects import LIGHT, at, cloud, joined, puffs, sparks, spikes
from noise import dice
from shapes import circle, limb, polygon, ring


def shell(frame):
    """Clear ice with bright edges around a letter; a gleam runs over it."""
    canvas = Canvas(96, 96)
    block = polygon([(-40, 22), (-24, 43), (18, 45), (41, 27), (44, -16), (27, -43), (-20, -45), (-43, -21)], 1)
    canvas.paint(block, '#D8D8D8', alpha=0.3)
    inner = polygon([(-26, 14), (-14, 27), (13, 28), (27, 15), (28, -12), (16, -27), (-14, -28), (-28, -13)])
    canvas.paint(block - inner, '#F0F0F0', alpha=0.28)
    canvas.paint(polygon([(-40, 22), (-24, 43), (18, 45), (13, 28), (-14, 27), (-26, 14)]), '#FFFFFF', alpha=0.5)
    x = (-62, -22, 16, 62)[frame]
    canvas.paint(polygon([(x - 9, -50), (x + 5, -50), (x + 35, 50), (x + 21, 50)]) & block, '#FFFFFF', alpha=0.55)
    edges = [limb(a, b, 1.3) for a, b in (((-40, 22), (-26, 14)), ((-24, 43), (-14, 27)), ((18, 45), (13, 28)), ((41, 27), (27, 15)),
                                          ((44, -16), (28, -12)), ((27, -43), (16, -27)), ((-20, -45), (-14, -28)), ((-43, -21), (-28, -13)))]
    canvas.paint(joined(edges), '#FFFFFF', alpha=0.8)
    canvas.paint(block.shell(4.5), '#FFFFFF')
    canvas.paint(block.grow(2.5).shell(2.2), '#1A1A1A')
    spot = [(-30, 30), (28, 30), (34, -24), (-32, -28)][frame]
    return canvas.paint(polygon([(0, 9), (2, 2), (9, 0), (2, -2), (0, -9), (-2, -2), (-9, 0), (-2, 2)]).move(*spot), '#FFFFFF', outline=1.5, line='#5A5A5A')


def snowflake(frame):
    """Small: one turns over every head, and the letters must be seen. It keeps above the bar of life."""
    flake = joined(limb((0, 0), at(17, a), 2) | limb(at(9, a), at(15, a + 26), 1.6) | limb(at(9, a), at(15, a - 26), 1.6) for a in range(0, 360, 60))
    return Canvas(96, 96).paint(flake.turn(15 * frame).move(0, 17 + (0, 1, 2, 1)[frame]), '#FFFFFF', outline=2.5)


def falling_block(frame):
    canvas = Canvas(96, 96)
    for k, x in enumerate((-34, -18, 2, 20, 35)):
        top = 47 - (k * 7 + frame * 9) % 20
        canvas.paint(limb((x, top), (x, top - 15 - 3 * (k % 2)), 0.8, 2.4), LIGHT[3], outline=2)
    block = polygon([(-33, 16), (-9, 25), (27, 18), (36, -6), (5, -46), (-27, -12)], 1)
    canvas.paint(block, LIGHT[2], outline=3)
    canvas.paint(polygon([(-33, 16), (-9, 25), (27, 18), (2, 2)]), LIGHT[4])
    canvas.paint(polygon([(-33, 16), (2, 2), (5, -46), (-27, -12)]), LIGHT[3])
    canvas.paint(polygon([(27, 18), (36, -6), (5, -46), (2, 2)]), LIGHT[0])
    canvas.paint(polygon([(27, 18), (2, 2), (17, -14), (36, -6)]), LIGHT[1])
    return canvas.paint(limb((-20, 4 - 2 * frame), (-15, -14 - 2 * frame), 2.4), '#FFFFFF')


def frost(frame):
    """A cloud that gathers, stands and thins out, with crystals in it."""
    canvas, t = Canvas(128, 128), (0.05, 0.2, 0.45, 0.74)[frame]
    for k in range(6 if frame else 0):
        x, y = at((0, 51, 53, 56)[frame], 60 * k + 15 + 8 * frame)
        flake = joined(limb((0, 0), at((0, 7, 9, 7)[frame], a), 1.4) for a in range(0, 360, 60))
        canvas.paint(flake.move(x, y), '#FFFFFF', outline=2.5)
    mist = puffs('frost', 10, (44, 44, 34, 34)[frame], 48, 19, t, 0.9) + ([(0, 0, (24, 34)[frame])] if frame < 2 else [])
    canvas.paint(cloud(mist), LIGHT, outline=2.5, round=13)
    return canvas.paint(cloud([(x - 2, y + 3, r * 0.5) for x, y, r in mist]), '#FFFFFF')


def spike(r, angle, length, wide):
    """A crystal on the ground at that distance: its lit half and its dark half."""
    foot, tip = at(r, angle), at(r + length, angle)
    left, right = at(r + length * 0.3, angle + 57 * wide / (r + length * 0.3)), at(r + length * 0.3, angle - 57 * wide / (r + length * 0.3))
    return polygon([foot, left, tip, right]), polygon([foot, left, tip]) if 45 < angle % 360 < 225 else polygon([foot, right, tip])


# Each picture of the burst: where the crystals stand, how long and wide they are; how wide the ring of frost is.
SPIKES = [None, (30, 92, 17, 70), (40, 87, 19, 88), (44, 83, 18, 96), (52, 72, 14, 102), (70, 46, 10, 0), (86, 30, 7, 0), (100, 18, 4, 0)]


def burst(frame):
    """Crystals shoot up all around, stand for a moment and break."""
    canvas = Canvas(256, 256)
    if frame == 0:
        flash = spikes('ice', 12, 34, 112, 0.5, 0.3)
        canvas.paint(flash, LIGHT[1], outline=3).paint(flash.scale(0.8), LIGHT[3])
        return canvas.paint(circle(0, 0, 42), '#FFFFFF')
    near, length, wide, frost_ring = SPIKES[frame]
    if frame > 4:
        canvas.paint(sparks('splinters', 14, 50, 124, 15, 7, (frame - 3) / 6), '#FFFFFF', outline=2.5)
    if frost_ring:
        canvas.paint(circle(0, 0, frost_ring), '#FFFFFF', alpha=0.22)
        canvas.paint(ring(0, 0, frost_ring, 7 - frame), '#FFFFFF', alpha=0.7)
    random = dice('crystals')
    crystals = []
    for k in range(16):
        tall, shift, size, fate = (1 if k % 2 else 0.68) * random.uniform(0.86, 1), random.uniform(-5, 5), random.uniform(0.8, 1.1), random.random()
        crystals.append((k % 2, 22.5 * k + shift, tall, size, fate))
    for _, angle, tall, size, fate in sorted(crystals, key=lambda c: c[0]):
        if frame > 4 and fate < 0.12 * (frame - 4):
            continue
        whole, lit = spike(near * (1 if frame < 5 else 0.8 + 0.25 * fate), angle + (0 if frame < 5 else 14 * (fate - 0.5)), length * tall, wide * size)
        canvas.paint(whole, LIGHT[1], outline=3).paint(lit & whole.grow(-0.5), LIGHT[4])
    if frame < 3:
        canvas.paint(circle(0, 0, (0, 34, 20)[frame]), '#FFFFFF')
    return canvas


def pictures():
    folder = 'Art/VFX/Skills/fx_skill_ice_drop_'
    for frame in range(4):
        yield f'{folder}status_{frame + 1:02}', shell(frame)
        yield f'Art/VFX/Skills/fx_skill_frost_field_status_{frame + 1:02}', snowflake(frame)
        yield f'{folder}travel_{frame + 1:02}', falling_block(frame)
        yield f'{folder}cast_{frame + 1:02}', frost(frame)
    for frame in range(8):
        yield f'{folder}hit_{frame + 1:02}', burst(frame)
