"""What the word relics fire, hold and leave behind. Missiles and guns point to the right.

Painted parts have the colour of the relic's tier, and higher tiers have golden fittings."""

from canvas import Canvas
from families._effects import at, blast, bolt, joined, spikes
from palette import FLAME, GOLD, LEATHER, STEEL_RAMP, WOOD, livery, mix
from shapes import arc, box, circle, curve, ellipse, limb, polygon, ring, star

RED = ['#6E1030', '#A81C38', '#E23B45', '#FF6E62', '#FFB9A0']
CREAM = ['#8F7B72', '#C9B49A', '#F3E3C2', '#FFF5DE', '#FFFFFF']
ACID = ['#1D5A1A', '#3F9422', '#7FD02C', '#BFF25A', '#F4FFC4']
VOLT = ['#34147A', '#5A2BC0', '#8A5BFF', '#B694FF', '#E8DCFF']
SMOKE = ['#2B3350', '#46506F', '#6B7590', '#98A0B4', '#C6CBD6']
SPARK, HOT = '#FFD84F', '#FFFCE6'
TIERS = range(1, 9)


def fittings(tier):
    return GOLD if tier > 4 else STEEL_RAMP


# --- in flight ---

def rocket(tier, frame=0):
    """The flame flickers; the rocket's own outline stands still."""
    canvas, paint = Canvas(144, 64), livery(tier)
    reach = (-69, -64, -70, -61)[frame]
    wave = (0, 3, -2, 2)[frame]
    for shade, size in ((FLAME[1], 1), (FLAME[2], 0.76), (FLAME[3], 0.54), (FLAME[4], 0.32)):
        end = -22 + (reach + 22) * (0.35 + 0.65 * size)
        canvas.paint(curve([(-16, 0), (-32, 0), (-46, wave * 0.6), (end, wave)], [27 * size, 29 * size, 17 * size, 1]) |
                     curve([(-20, 4), (-36, 11 - wave), (end * 0.8, 13 - wave)], [13 * size, 10 * size, 1]) |
                     curve([(-20, -4), (-36, -11 - wave), (end * 0.86, -13 - wave)], [13 * size, 10 * size, 1]), shade)
    canvas.rim(2)
    for side in (1, -1):
        canvas.paint(polygon([(-24, side * 29), (-8, side * 27), (10, side * 12), (-20, side * 10)], 1), paint, outline=2)
    canvas.paint(box(-20, 0, 12, 24, 3), fittings(tier), outline=2)
    hull = curve([(-14, 0), (4, 0), (24, 0), (46, 0), (69, 0)], [32, 41, 42, 32, 1.5])
    canvas.paint(hull, CREAM, outline=2, round=17)
    canvas.paint(hull & box(64, 0, 52, 64), paint, round=17, light=0.05)
    canvas.paint(hull & box(-4, 0, 6, 64), paint, round=17)
    canvas.paint(limb((-18, 0), (-4, 0), 3.2), paint, outline=1.5, line=paint[0])
    canvas.paint(circle(20, 0, 9.5), GOLD, outline=1.5, line=GOLD[0])
    canvas.paint(circle(20, 0, 6), ['#1C5F9E', '#3FA9E8', '#A8E4FF'], light=0.05)
    return canvas


def bullet(tier):
    canvas, trace = Canvas(96, 24), livery(tier)
    canvas.paint(limb((-46, 0), (24, 0), 0.4, 7), trace[2])
    canvas.paint(limb((-44, 0), (26, 0), 0.3, 5), trace[3])
    canvas.paint(limb((-34, 0), (28, 0), 0.3, 3), HOT)
    canvas.rim(1.5)
    canvas.paint(curve([(28, 0), (36, 0), (45.5, 0)], [16, 14, 3]), STEEL_RAMP[1:], outline=2, light=0.1, round=7)
    return canvas.paint(box(25, 0, 8, 16, 1.5), GOLD, outline=2, round=7, light=0.1)


def mine(tier):
    """From above: trigger knobs, a ring of warning stripes, a pressure plate, a lamp."""
    canvas = Canvas(160, 160)
    body = ['#2E3650', '#4A5678', '#6D7BA3', '#97A5C8', '#CBD6EA']
    for k in range(8):
        canvas.paint(circle(*at(71, 45 * k), 6.5), body, outline=2, light=0.05)
    canvas.paint(circle(0, 0, 71), body, outline=2, round=11)
    band = ring(0, 0, 54, 15)
    canvas.paint(band, livery(tier)[2:4], outline=2, line=body[0], round=40, light=-0.1)
    for k in range(12):
        canvas.paint(polygon([at(44, 30 * k), at(64, 30 * k + 15), at(64, 30 * k + 29), at(44, 30 * k + 14)]) & band, '#2A2C4A')
    canvas.paint(circle(0, 0, 43), body, outline=2, line=body[0], round=9, light=0.04)
    for k in range(4):
        canvas.paint(limb(at(30, 90 * k), at(36, 90 * k), 2.6), body[0])
    canvas.paint(circle(0, 0, 24), RED, outline=3, line='#3A0A22', light=0.06)
    return canvas.paint(ellipse(-8, 10, 8, 5).turn(35, (-8, 10)), '#FFE6DC')


def acid_glob(frame=0):
    """A heavy drop with a wet tail; it wobbles in flight."""
    canvas = Canvas(96, 96)
    sway, fat = (0, 5, 0, -5)[frame], (0, 2, 0, -2)[frame]
    tail = curve([(4, 0), (-18, sway * 0.3), (-34, sway)], [42, 20, 3])
    canvas.paint(ellipse(16, 0, 28 + fat, 27 - fat).melt(tail, 8), ACID, outline=3, round=18, light=0.02)
    for x, y, r in ((-31, 14 - sway, 5), (-43, -1 + sway, 3.4), (-27, -18 - sway, 4)):
        canvas.paint(circle(x, y, r), ACID[2:], outline=3)
    for x, y, r in ((24, -8, 6.5), (6, -10, 4), (10, 8, 3)):
        canvas.paint(circle(x, y, r), ACID[1], outline=1.5, line=ACID[3])
    return canvas.paint(arc(16, 0, 18, 95, 155, 6, 3), ACID[4])


def lightning_ball(frame=0):
    """Three bolts crackle over the ball and leap out of it, elsewhere in each frame."""
    canvas = Canvas(96, 96)
    canvas.paint(circle(0, 0, 28), VOLT, outline=3, round=26, light=0.02)
    path, radii = [(3, 0), (14, 8), (19, -6), (30, 6), (33, -5), (45.5, 0)], [4.6, 4.6, 4.4, 4, 3, 0.6]
    bolts = joined(limb(a, b, ra, rb).scale(1, 1 if (k + frame) % 2 else -1).turn(120 * k + 50 * frame + 10 * k * (frame % 2))
                   for k in range(3) for a, b, ra, rb in zip(path, path[1:], radii, radii[1:]))
    canvas.paint(bolts, SPARK, outline=2.5).paint(bolts.grow(-1.7), HOT)
    return canvas.paint(circle(0, 0, 9), HOT)


# --- in the hand ---

def muzzle_puff():
    canvas = Canvas(64, 64)
    canvas.paint(joined(circle(x, y, r) for x, y, r in ((-17, 10, 11), (-17, -10, 11), (-4, 15, 10), (-4, -15, 10), (-18, 0, 10))), SMOKE[2:], outline=3, round=9)
    flash = polygon([(-22, 0), (-10, 9), (2, 21), (6, 9), (29, 0), (6, -9), (2, -21), (-10, -9)])
    canvas.paint(flash, FLAME[2], outline=3)
    canvas.paint(flash.scale(0.72), FLAME[3])
    return canvas.paint(flash.scale(0.45), FLAME[4])


def machine_gun(tier):
    canvas, paint = Canvas(128, 64), livery(tier)
    canvas.paint(polygon([(-61, 8), (-38, 9), (-30, -2), (-42, -8), (-61, -12)], 1), WOOD, outline=2)
    canvas.paint(polygon([(-26, -4), (-14, -4), (-19, -27), (-31, -25)], 1), WOOD, outline=2)
    canvas.paint(polygon([(2, -4), (16, -4), (24, -23), (10, -28)], 2), GOLD, outline=2)
    for y in (-10, -15, -20):
        canvas.paint(limb((6 - y * 0.32, y), (15 - y * 0.38, y + 1.5), 0.9), GOLD[0])
    for y, light in ((8, 0.1), (1, 0)):
        canvas.paint(limb((20, y), (57, y), 3.6), STEEL_RAMP, outline=2, light=light)
    canvas.paint(box(56, 4.5, 10, 19, 3), STEEL_RAMP, outline=2)
    canvas.paint(box(33, 4.5, 6, 18, 2), STEEL_RAMP, outline=1.5, light=0.05)
    canvas.paint(box(-8, 3, 58, 20, 4), paint, outline=2, round=8)
    canvas.paint(box(-8, 8, 44, 3, 1), paint[4])
    canvas.paint(curve([(-20, 13), (-14, 22), (2, 22), (8, 13)], 4), STEEL_RAMP, outline=2)
    canvas.paint(circle(-8, 1, 4.5), fittings(tier), outline=1.5, line=paint[0])
    return canvas


def acid_sprayer():
    canvas = Canvas(128, 64)
    canvas.paint(polygon([(-36, -6), (-22, -6), (-28, -28), (-42, -26)], 2), LEATHER, outline=2)
    canvas.paint(curve([(-48, 2), (-56, -12), (-36, -22), (-10, -16)], 5), ['#2A3556', '#4E5F8C', '#8497C0'], outline=2)
    tank = limb((-42, 8), (0, 8), 17.5)
    canvas.paint(tank, ACID, outline=2, round=15)
    for x in (-33, -8):
        canvas.paint(tank & box(x, 8, 6, 50), STEEL_RAMP, round=15)
    canvas.paint(circle(-20, 8, 4) | circle(-26, 1, 2.4), ACID[3])
    canvas.paint(limb((-38, 17), (-6, 17), 1.8), ACID[4])
    canvas.paint(box(24, 4, 16, 18, 3), STEEL_RAMP, outline=2)
    canvas.paint(limb((30, 4), (46, 4), 5), STEEL_RAMP, outline=2, light=0.06)
    canvas.paint(polygon([(44, 9), (59, 15), (59, -7), (44, -1)], 1.5), GOLD, outline=2)
    canvas.paint(curve([(58, -7), (58, -14), (58, -19)], [3, 6, 5]), ACID[2], outline=2)
    return canvas


def ray_gun(tier):
    canvas = Canvas(64, 32)
    blue = ['#12348C', '#1B62D6', '#2F9BFF', '#7CCBFF', '#DDF4FF']
    canvas.paint(polygon([(-20, 0), (-9, 0), (-13, -13), (-23, -12)], 1), WOOD, outline=2)
    canvas.paint(polygon([(-28, 12), (-14, 9), (-14, 0), (-25, 1)], 0.6), livery(tier), outline=2)
    canvas.paint(limb((8, 4), (24, 4), 3), STEEL_RAMP, outline=2, light=0.08)
    canvas.paint(ellipse(-6, 4, 15, 8.5), CREAM, outline=2, round=8)
    for x in (11, 17):
        canvas.paint(box(x, 4, 3.4, 14, 1.2), GOLD, outline=1.5)
    canvas.paint(circle(26, 4, 4.2), blue[2:], outline=2, light=0.15)
    return canvas.paint(ellipse(-6, 4, 7, 3.4), blue[1:], outline=1, line=blue[0], light=0.1)


def coil():
    """Copper windings behind a ball that throws sparks."""
    canvas = Canvas(64, 64)
    canvas.paint(bolt((12, 9), (29, 22), 4, 1, 6, 0.8, 4) | bolt((12, -9), (29, -22), 4, 2, 6, 0.8, 4) | bolt((18, 0), (30, 0), 3.4, 3, 6, 0.8, 3), SPARK, outline=2.5)
    canvas.paint(polygon([(-24, -4), (-12, -4), (-15, -27), (-27, -25)], 2), WOOD, outline=2.5)
    canvas.paint(box(-20, 0, 19, 24, 4), STEEL_RAMP, outline=2.5)
    canvas.paint(box(-4, 0, 18, 14), ['#7A3B12', '#B8660F'], outline=2.5)
    for x in (-9, -3.5, 2):
        canvas.paint(box(x, 0, 4, 20, 2), ['#8A3A14', '#D06A25', '#F79A4C', '#FFD09A'], outline=1.2, line='#5A2410')
    return canvas.paint(circle(12, 0, 10), VOLT, outline=2.5, light=0.08).paint(circle(9, 3, 3), HOT)


# --- where it lands ---

def spark_net(frame):
    """Two states of the same net, so that it flickers; open in the middle, where a letter must be read."""
    canvas = Canvas(96, 96)
    turn, lines = 36 * frame, []
    corners = [at((43, 36)[(k + frame) % 2], 60 * k + turn) for k in range(6)]
    for k in range(6):
        lines.append(bolt(corners[k], corners[(k + 1) % 6], 6, ('rim', frame, k), 6.4, 1, 4))
    for k in range(0, 6, 2):
        lines.append(bolt(corners[k], at(27, 60 * k + turn + 14), 4, ('in', frame, k), 5, 0.6, 3))
    net = joined(lines)
    canvas.paint(net, SPARK, outline=2.5, line=VOLT[0])
    canvas.paint(net.grow(-1.2), HOT)
    for x, y in corners:
        canvas.paint(circle(x, y, 4.4), HOT, outline=2, line=VOLT[2])
    return canvas


def bullet_spark():
    canvas = Canvas(48, 48)
    shape = spikes('bullet', 7, 8, 22.5, 0.9, 0.3, 20)
    return canvas.paint(shape, FLAME[2], outline=3).paint(shape.scale(0.7), FLAME[3]).paint(shape.scale(0.42), '#FFFFFF')


def burning_spot():
    canvas = Canvas(48, 48)
    canvas.paint(spikes('laser', 9, 12, 23, 0.8, 0.3), '#2F9BFF', outline=2)
    canvas.paint(spikes('laser', 9, 10, 17, 0.8, 0.3), '#8FE6FF')
    return canvas.paint(circle(0, 0, 8), '#FFFFFF')


def acid_splash():
    canvas = Canvas(64, 64)
    blob = circle(0, 2, 16)
    for a, r, w in ((20, 25, 5), (75, 23, 4), (125, 26, 5.4), (180, 25, 4.6), (215, 21, 4), (325, 22, 4.4)):
        blob = blob.melt(limb((0, 2), at(r - 4, a, 0, 2), 6, 2.6) | circle(*at(r, a, 0, 2), w), 4)
    blob = blob.melt(curve([(-4, -8), (-5, -18), (-5, -25)], [9, 5, 7]), 4)
    canvas.paint(blob, ACID, outline=3, round=9)
    for x, y, r in ((5, -3, 4), (-7, 0, 2.6)):
        canvas.paint(circle(x, y, r), ACID[1], outline=1.4, line=ACID[3])
    return canvas.paint(arc(0, 2, 10, 95, 160, 3.6, 2), ACID[4])


def blade_mark():
    """One clean cut from the upper right to the lower left."""
    canvas = Canvas(96, 96)
    cut = polygon([(46, 46), (10, 3), (-8, -16), (-46, -46), (-16, -4), (4, 14)])
    canvas.paint(cut, '#8FD3FF', outline=3)
    canvas.paint(polygon([(43, 43), (8, 4), (-8, -12), (-40, -40), (-12, -4), (4, 12)]), '#FFFFFF')
    for x, y, r in ((-22, 16, 5), (20, -20, 6), (2, -34, 3.6)):
        canvas.paint(star(x, y, 4, r * 1.4, r * 0.5), '#FFFFFF', outline=2)
    return canvas


def shield_star():
    canvas = Canvas(64, 64)
    shape = star(0, 0, 8, 30, 12, 22.5) | star(0, 0, 4, 30, 9, 90)
    canvas.paint(shape, '#9FC4EE', outline=3).paint(shape.scale(0.76), '#DDF1FF')
    return canvas.paint(shape.scale(0.5), '#FFFFFF')


def pictures():
    folder = 'Art/VFX/RelicProjectiles/fx_'
    for tier in TIERS:
        for name, draw in {'proj_r1_travel': rocket, 'proj_r2_travel': bullet, 'proj_d_travel': mine,
                           'proj_r2_cast': machine_gun, 'proj_r4_cast': ray_gun}.items():
            yield f'{folder}{name}_q{tier}', draw(tier)
        for frame in range(1, 4):
            yield f'{folder}proj_r1_travel_{frame + 1:02}_q{tier}', rocket(tier, frame)
        smoke = [mix(shade, colour, 0.6) for shade, colour in zip(SMOKE, livery(tier))]
        for frame in range(8):
            yield f'{folder}proj_r1_hit_q{tier}_{frame + 1:02}', blast(288, frame, FLAME, smoke, 'rocket')
    for name, draw in {
        'proj_r3_travel': acid_glob, 'proj_r5_travel': lightning_ball,
        'proj_r1_cast': muzzle_puff, 'proj_r3_cast': acid_sprayer, 'proj_r5_cast': coil,
        'proj_r2_hit': bullet_spark, 'proj_r4_hit': burning_spot, 'proj_r3_adhere': acid_splash, 'melee_m3_hit': shield_star,
    }.items():
        yield f'{folder}{name}_q1', draw()
    for set_, draw in (('r3', acid_glob), ('r5', lightning_ball)):
        for frame in range(1, 4):
            yield f'{folder}proj_{set_}_travel_{frame + 1:02}_q1', draw(frame)
    for frame in range(2):
        yield f'{folder}proj_r5_hit_q1_{frame + 1:02}', spark_net(frame)
    yield folder + 'melee_m1_blade_mark', blade_mark()
