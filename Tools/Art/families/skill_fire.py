"""The fireball: a ball that burns, its flare, its blast and the ground it leaves behind."""

from canvas import Canvas
from families._effects import LIGHT, at, joined, sparks, spikes
from noise import clouds, dice
from palette import FLAME
from shapes import circle, curve, limb


def ball(frame):
    """The head stands still, the tongues behind it dance."""
    canvas, random = Canvas(64, 64), dice('fireball', frame)
    tongues = []
    for y, length, width in ((0, 1, 25), (13, 0.72, 15), (-13, 0.72, 15), (22, 0.4, 10), (-22, 0.4, 10)):
        end = 8 - 38 * length * random.uniform(0.86, 1)
        lift = random.uniform(-4, 4)
        tongues.append(curve([(8, y * 0.6), ((8 + end) / 2, y + lift * 0.4), (end, y * 1.05 + lift)], [width, width * 0.72, 1]))
    whole = circle(9, 0, 20.5) | joined(tongues)
    canvas.paint(whole, FLAME[1], outline=2)
    canvas.paint(whole.grow(-2.6), FLAME[2])
    inner = circle(10, 0, 14.5) | joined(tongues[:3]).scale(0.62).move(3, 0)
    canvas.paint(inner, FLAME[3])
    return canvas.paint(circle(13, 1, 9), FLAME[4]).paint(circle(14, 2, 5), '#FFFFFF')


def flare(frame):
    canvas = Canvas(96, 96)
    tongue = lambda a, r, w: curve([at(10, a), at(r * 0.6, a + 10), at(r, a - 8)], [w, w * 0.7, 1])
    if frame == 0:
        shape = spikes('flare', 8, 15, 34, 0.9, 0.2)
    elif frame == 1:
        shape = joined(tongue(45 * k, 46 if k % 2 else 40, 24) for k in range(8)) | circle(0, 0, 22)
    elif frame == 2:
        shape = joined(tongue(45 * k + 16, 46 if k % 2 else 43, 15) for k in range(8)) - circle(0, 0, 22)
    else:
        shape = joined(limb(at(38, 45 * k + 30), at(44, 45 * k + 26), 3.4 if k % 2 else 2.4, 0.8) for k in range(8))
    canvas.paint(shape, LIGHT[1], outline=2.5)
    canvas.paint(shape.grow(-2), LIGHT[3])
    if frame < 2:
        canvas.paint(shape.scale(0.66), LIGHT[4])
    return canvas


def scorched(frame):
    """Cracks that glow in burnt ground and go out."""
    canvas, edge = Canvas(256, 256), clouds('scorch', 26)
    ground = circle(0, 0, 113).wobble(12, edge)
    strength = (0.9, 0.85, 0.65, 0.4)[frame]
    canvas.paint(ground, '#3C3C3C', alpha=strength)
    canvas.paint(ground.grow(-13).wobble(5, clouds('inner', 17)), '#282828', alpha=strength)
    random, cracks = dice('cracks'), []
    for k in range(9):
        angle, r, path = 40 * k + random.uniform(-10, 10), 14, []
        while r < random.uniform(88, 112):
            path.append(at(r, angle))
            r, angle = r + random.uniform(15, 24), angle + random.uniform(-17, 17)
        cracks += [limb(a, b, 4.2 - 0.6 * i, 3.6 - 0.6 * i) for i, (a, b) in enumerate(zip(path, path[1:])) if i < 6]
        if len(path) > 3:
            cracks.append(limb(path[2], at(22, angle + 50, *path[2]), 2.6, 0.6))
    glow = joined(cracks)
    canvas.paint(glow.grow((3, 2, 0.6, -0.4)[frame]), ('#9A9A9A', '#8A8A8A', '#777777', '#666666')[frame], alpha=strength)
    if frame < 3:
        canvas.paint(glow.grow((0.4, -0.4, -1.4)[frame]), ('#FFFFFF', '#F0F0F0', '#C8C8C8')[frame], alpha=strength)
    return canvas


def lick(low, high, angle, width, bend):
    """A flame that leaps away from the middle, pointed at both ends."""
    way = high - low
    return curve([at(low, angle - bend), at(low + way * 0.3, angle), at(low + way * 0.65, angle + bend * 0.6), at(high, angle - bend * 0.5)],
                 [2, width, width * 0.62, 0.6], 6)


# Each picture of the blast: where its flames start and end, how wide they are, how many of ten burn; how far it has burnt out.
BLAST = [(14, 92, 27, 10, 0), (26, 122, 42, 10, 0), (44, 127, 44, 10, 26), (56, 127, 38, 10, 54), (58, 127, 25, 10, 0), (70, 127, 18, 9, 0), (84, 127, 12, 7, 0), (98, 127, 7, 5, 0)]


def blast(frame):
    """A flash, a sun of flames that empties from the middle, single flames, embers."""
    canvas, random = Canvas(256, 256), dice('blast')
    low, high, width, burning, burnt = BLAST[frame]
    licks, core = [], []
    for k in range(17):
        tall = (1, 0.72, 0.88)[k % 3] * random.uniform(0.9, 1)
        near, size, fate, angle = random.uniform(0.8, 1.15), random.uniform(0.8, 1.25), random.uniform(0, 10), random.uniform(-8, 8)
        bend, top = 11 * min(1, (high - low) / 80), low + (high - low) * tall
        if fate < burning:
            licks.append(lick(low * near, top, 360 / 17 * k + angle - 5 * frame, width * size * (1.2 - 0.3 * tall), bend))
        if frame < 4:
            core.append(lick(low * near * 0.4, low + (top - low) * 0.62, 360 / 17 * k + angle + 6 - 5 * frame, width * size * 0.72, bend))
    hole = circle(0, 0, burnt).wobble(12, clouds('hole', 26)) if burnt else circle(0, 0, -99)
    if frame > 3:
        canvas.paint(sparks('embers', 15, 30, 120, 22, 7, (frame - 1) / 7), LIGHT[4], outline=2.5)
    fire = joined(licks) | circle(0, 0, low + 4) if frame < 4 else joined(licks)
    for inside, shade in ((0, LIGHT[1]), (4, LIGHT[2])):
        canvas.paint(fire.grow(-inside * min(1, width / 36)) - hole.grow(inside), shade, outline=0 if inside else 3)
    if core:
        inner = joined(core) | circle(0, 0, low * 0.9)
        canvas.paint(inner - hole.grow(5), LIGHT[3], outline=2, line=LIGHT[0])
        canvas.paint(inner.scale(0.62).turn(17) - hole.grow(9), LIGHT[4], outline=2, line=LIGHT[1])
    else:
        canvas.paint(fire.grow(-8 * min(1, width / 30)), LIGHT[4])
    return canvas


def pictures():
    folder = 'Art/VFX/Skills/fx_skill_fireball_'
    for frame in range(4):
        yield f'{folder}projectile_{frame + 1:02}', ball(frame)
        yield f'{folder}cast_{frame + 1:02}', flare(frame)
        yield f'{folder}dot_{frame + 1:02}', scorched(frame)
    for frame in range(8):
        yield f'{folder}hit_{frame + 1:02}', blast(frame)
