"""The twenty skills as signs of 64 pixels: one idea each, told apart by colour and outline at a glance."""

import math

import numpy as np

from canvas import Canvas
from palette import FLAME, GOLD, OUTLINE, STEEL_RAMP, WHITE, WOOD
from shapes import Shape, arc, box, circle, curve, ellipse, heart, limb, polygon, ring, star
from solids import Stage, ball, bone, brick, cone, hoop

ICE = ['#155E86', '#2395BD', '#4FD3EC', '#9DF2FA', '#F0FFFF']
BLUE = ['#12348C', '#1B62D6', '#2F9BFF', '#7CCBFF', '#DDF4FF']
VIOLET = ['#34147A', '#5A2BC0', '#8A5BFF', '#B694FF', '#E8DCFF']
GREEN = ['#1D5A1A', '#3F9422', '#7FD02C', '#BFF25A', '#F4FFC4']
RED = ['#7A1238', '#B81E45', '#F03A5C', '#FF7C88', '#FFD0CC']
PINK = ['#8A1F63', '#C93E95', '#FF66C4', '#FF9FDB', '#FFDDF4']
PALE = ['#5E7CB4', '#93B4DE', '#C4E0F6', '#EAF8FF', '#FFFFFF']
LINE = 2.5


def icon():
    return Canvas(64, 64)


def bolt(points, width):
    """A jagged stroke, thick in its middle."""
    return curve_of(points, [width * (0.45 + 0.55 * math.sin(math.pi * (0.15 + 0.7 * i / (len(points) - 1)))) for i in range(len(points))])


def curve_of(points, widths):
    result = None
    for a, b, wa, wb in zip(points, points[1:], widths, widths[1:]):
        piece = limb(a, b, wa / 2, wb / 2)
        result = result | piece if result else piece
    return result


def phase_dash():
    canvas = icon()
    head = circle(13, 17, 7)
    body = limb((8, 8), (2, -6), 5.5, 5)
    legs = curve([(2, -6), (13, -9), (12, -21)], [9, 8, 6]) | curve([(1, -6), (-7, -14), (-18, -12)], [9, 8, 5])
    arms = curve([(8, 7), (17, 2), (24, 7)], [7, 6, 5]) | curve([(6, 7), (-4, 6), (-8, -1)], [7, 6, 5])
    streaks = None
    for x, y, length in ((0, 18, 22), (-4, 11, 24), (-10, 3, 17), (-14, -4, 14), (-17, -20, 10)):
        piece = limb((x, y), (x - length, y), 2.2, 0.4)
        streaks = streaks | piece if streaks else piece
    canvas.paint(streaks, ICE[2], outline=LINE)
    canvas.paint(head | body | legs | arms, ICE, outline=LINE, round=5, light=0.08)
    canvas.paint(streaks, ICE[3])
    return canvas


def mark_return():
    canvas = icon()
    canvas.paint(ring(0, 0, 24, 4.5), GOLD, outline=LINE)
    for k in range(8):
        a = math.radians(45 * k + 22.5)
        canvas.paint(circle(24 * math.cos(a), 24 * math.sin(a), 3.4), GOLD[4], outline=1.2, line=GOLD[0])
    canvas.paint(arc(0, 0, 11.5, 130, -130, 7), GOLD, outline=LINE, light=0.08)
    x, y = 11.5 * math.cos(math.radians(130)), 11.5 * math.sin(math.radians(130))
    head = polygon([(-9, 0), (4, 8.5), (4, -8.5)]).turn(42).move(x - 1, y - 1)
    canvas.paint(head, GOLD, outline=LINE, light=0.08)
    return canvas


def cyclone():
    canvas = icon()
    for y, width, thick, shift in ((-24, 8, 6, 5), (-16, 17, 7, 1), (-7, 28, 7.5, -3), (3, 39, 8, 1), (14, 50, 9, -1)):
        canvas.paint(ellipse(shift, y + 3, width / 2 + 2, thick * 0.75), PALE, outline=LINE, light=-0.04)
    canvas.paint(ellipse(-1, 18.5, 20, 4.4), PALE[1])
    canvas.paint(ellipse(1, 18, 12, 2.4), PALE[0])
    for x, y, r in ((-26, -6, 3), (24, -12, 3.4), (-20, -20, 2.4)):
        canvas.paint(circle(x, y, r), PALE[3], outline=2)
    return canvas


def shield_shape(size):
    half = [(0, 27), (10, 23), (23, 21), (22, 2), (15, -15), (0, -27)]
    return polygon(half + [(-x, y) for x, y in half[-2:0:-1]]).scale(size)


def curse():
    canvas = icon()
    canvas.paint(shield_shape(1), VIOLET, outline=LINE, round=5)
    canvas.paint(shield_shape(0.74), VIOLET[1:4], outline=1, line=VIOLET[0], round=20, light=0.1)
    crack = polygon([(3, 30), (-7, 11), (2, 6), (-9, -8), (-1, -11), (-6, -30), (5, -8), (-1, -5), (10, 8), (1, 12), (10, 28)])
    canvas.paint(crack, OUTLINE)
    canvas.paint(curve_of([(3, 13), (7, 8), (-4, -6), (2, -9), (-3, -20)], [1.4] * 5), PINK[3])
    canvas.paint(curve_of([(8, 4), (14, 2), (19, 6)], [3, 2.4, 1]) | curve_of([(-7, -5), (-13, -3), (-16, -8)], [3, 2.4, 1]), OUTLINE)
    return canvas


def mana_surge():
    """A wave that rushes to the right and is about to break."""
    canvas = icon()
    wave = curve([(-30, -14), (-16, -10), (-5, 4), (4, 18), (17, 21), (26, 13), (24, 5)], [24, 26, 26, 17, 11, 8, 3], 12)
    base = polygon([(-28, -24), (27, -24), (20, -16), (9, -10), (4, -2), (-10, 4), (-28, -6)], 2)
    canvas.paint(wave.melt(base, 6) & box(0, 0, 58, 58, 8), BLUE, outline=LINE, round=9, light=0.04)
    canvas.paint(curve([(-26, -9), (-13, -3), (-5, 9), (5, 19), (17, 20)], [2, 3.4, 3.6, 3, 1.5]), BLUE[4])
    canvas.paint(curve([(-25, -18), (-9, -13), (2, -4)], [1.5, 3, 1]) | curve([(-12, -21), (4, -18), (14, -19)], [1.2, 2.6, 1]), BLUE[3])
    for x, y, r in ((26, -4, 3.4), (19, -9, 2.3), (27, 25, 2.4)):
        canvas.paint(circle(x, y, r), BLUE[3], outline=2)
    return canvas


def ultra_snipe():
    canvas = icon()
    canvas.paint(ring(3, 3, 19, 5.5), RED, outline=LINE)
    for a in range(0, 360, 90):
        canvas.paint(box(0, 21, 5, 11, 1).turn(a).move(3, 3), RED[3], outline=LINE)
    canvas.paint(limb((-27, -27), (14, 14), 1.5, 4) | polygon([(25, 25), (18, 4), (4, 18)]), GOLD, outline=LINE, light=0.12, round=4)
    canvas.paint(limb((-20, -20), (14, 14), 0.8, 1.3), WHITE)
    return canvas


def acid():
    canvas = icon()
    glob = ellipse(0, 9, 26, 17).melt(curve([(-15, 4), (-15, -9), (-15, -15)], [14, 8, 9]), 4)
    glob = glob.melt(curve([(2, 2), (2, -14), (2, -22)], [14, 8, 10]), 4).melt(curve([(17, 4), (17, -3), (17, -8)], [12, 7, 8]), 4)
    canvas.paint(glob, GREEN, outline=LINE, round=11)
    for x, y, r in ((-9, 12, 5.5), (9, 9, 4), (1, 0, 2.6)):
        canvas.paint(circle(x, y, r), GREEN[1], outline=1, line=GREEN[3])
    canvas.paint(arc(-3, 6, 17, 105, 160, 3.4, 2), GREEN[4])
    canvas.paint(curve([(17, -19), (17, -22), (17, -25)], [3, 6, 5]), GREEN[2], outline=2)
    return canvas


def ball_lightning():
    canvas = icon()
    canvas.paint(circle(0, 0, 20.5), VIOLET, outline=LINE, round=20, light=-0.02)
    bolts = None
    for a in (90, 210, 330):
        spark = curve_of([(2, 0), (10, 5.5), (13, -4), (21, 4), (22, -3), (30, 0)], [6, 6, 6, 5, 4, 1]).turn(a)
        bolts = bolts | spark if bolts else spark
    canvas.paint(bolts, '#FFD84F', outline=2)
    canvas.paint(bolts.grow(-1.2) | circle(0, 0, 5), '#FFFCE6')
    return canvas


def fireball():
    canvas = icon()
    tail = None
    for a, b, w in (((-2, 2), (-27, 25), 20), ((4, 10), (-8, 29), 14), ((-9, -4), (-29, 8), 14)):
        piece = curve([a, ((a[0] + b[0]) / 2 + 2, (a[1] + b[1]) / 2 - 3), b], [w, w * 0.75, 1])
        tail = tail | piece if tail else piece
    whole = (circle(8, -8, 18.5) | tail)
    canvas.paint(whole, FLAME[1], outline=LINE)
    canvas.paint(whole.grow(-3.4), FLAME[2])
    canvas.paint((circle(8, -8, 12) | curve([(4, -3), (-7, 9), (-17, 17)], [15, 10, 1])), FLAME[3])
    canvas.paint(circle(10, -10, 7), FLAME[4])
    return canvas


def chain_lightning():
    canvas = icon()
    a, b, c = (-20, 19), (21, 10), (-6, -21)
    first = bolt([a, (-9, 11), (-3, 20), (6, 8), (11, 16), b], 8)
    second = bolt([b, (13, -1), (8, 3), (4, -11), (-1, -8), c], 8)
    canvas.paint(first | second, GOLD[3], outline=LINE)
    canvas.paint(first.grow(-1.5) | second.grow(-1.5), '#FFFBE0')
    for x, y in (a, b, c):
        canvas.paint(circle(x, y, 7.4), BLUE, outline=LINE)
        canvas.paint(circle(x, y, 3), WHITE)
    return canvas


def frost_field():
    canvas = icon()
    canvas.paint(ring(0, 0, 25.5, 4), BLUE, outline=LINE)
    flake = None
    for a in range(0, 360, 60):
        arm = limb((0, 0), (0, 19.5), 2.2) | limb((0, 10), (6, 16), 1.8) | limb((0, 10), (-6, 16), 1.8)
        arm = arm.turn(a)
        flake = flake | arm if flake else arm
    canvas.paint(flake, ICE[3], outline=LINE)
    canvas.paint(flake.grow(-0.9), WHITE)
    return canvas


def ice_drop():
    canvas = icon()
    for x, top, low in ((-21, 22, 8), (21, 25, 11), (-10, 28, 20), (9, 28, 21)):
        canvas.paint(limb((x, top), (x, low), 1.2, 2), ICE[2], outline=2)
    block = polygon([(-17, 13), (-4, 18), (15, 14), (19, -2), (2, -27), (-14, -8)], 1)
    canvas.paint(block, ICE[2], outline=LINE)
    canvas.paint(polygon([(-17, 13), (-4, 18), (15, 14), (1, 5)]), ICE[4])
    canvas.paint(polygon([(-17, 13), (1, 5), (2, -27), (-14, -8)]), ICE[3])
    canvas.paint(polygon([(15, 14), (19, -2), (2, -27), (1, 5)]), ICE[1])
    canvas.paint(polygon([(15, 14), (1, 5), (9, -8), (19, -2)]), ICE[2])
    canvas.paint(limb((-11, 6), (-8, -6), 1.6), WHITE)
    return canvas


def stun_hammer():
    canvas = icon()
    handle = limb((0, -25), (0, 6), 3.4).turn(-38)
    canvas.paint(handle.move(-5, -2), WOOD, outline=LINE)
    head = box(0, 11, 34, 19, 4).turn(-38).move(-5, -2)
    canvas.paint(head, GOLD, outline=LINE, round=6)
    canvas.paint((box(-13, 11, 4, 19) | box(13, 11, 4, 19)).turn(-38).move(-5, -2) & head, GOLD[1])
    for x, y, r in ((-19, 19, 8), (22, -9, 7), (-23, -2, 4.6)):
        canvas.paint(star(x, y, 5, r, r * 0.45), '#FFF3A0', outline=2)
    return canvas


def charm():
    canvas = icon()
    canvas.paint(heart(0, 2, 55), PINK, outline=LINE, round=10)
    upper = polygon([(-15, 0), (-5, 7), (0, 4.6), (5, 7), (15, 0), (0, -1)], 1)
    lower = curve([(-13, -1), (0, -6.5), (13, -1)], [2, 8.5, 2])
    canvas.paint(upper | lower, '#E0264E', outline=2, line='#7A1238', round=4)
    canvas.paint(curve([(-14, 0), (-4, -0.6), (0, -1.6), (4, -0.6), (14, 0)], 1.5), '#7A1238')
    canvas.paint(limb((-4, -6), (3, -6.4), 1), '#FF9AA8')
    canvas.paint(arc(-12, 12, 8, 100, 170, 3.4, 2), WHITE)
    return canvas


def minion():
    """A toy soldier who presents his rifle."""
    stage = Stage(-16, 64, 64, (3, -13), 14)
    head = stage.root.child(0, 12, 0, -6)
    red = ['#7A1430', '#B3202F', '#E23B35', '#FF6B4E', '#FFB08A']
    coat = ball(0, -10, 0, 17, 13, 12) - brick(0, -24, 0, 60, 18, 60)
    stage.add(stage.root, coat, red, [(lambda x, y, z: (np.abs(x) < 1.6) & (z > 0), GOLD[3]), (lambda x, y, z: (np.abs(np.abs(x) - 7) < 1.5) & (z > 0), '#FFF6D8')])
    round_face(stage, head)
    hat = head.child(0, 6, 0)
    stage.add(hat, cone(0, 0, 17, 0, 12.5, 14).grow(0.8), ['#0F1830', '#1D2C55', '#2F4680', '#4C69AE', '#86A2DC'],
              [(lambda x, y, z: y < 3, GOLD[2:4]), (lambda x, y, z: (np.hypot(x, y - 9) < 4.4) & (z > 0), GOLD[2:])])
    stage.add(hat, ball(0, 19, 6, 4, 5, 4), red)
    rifle = stage.root.child(-20, 0, 10, 0, 0, -4)
    stage.add(rifle, bone((0, -13, 0), (0, 2, 0), 3.4, 2.8), WOOD)
    stage.add(rifle, bone((0, 2, 0), (0, 32, 0), 2), STEEL_RAMP)
    stage.add(stage.root.child(-18, -5, 13), ball(0, 0, 0, 5), red)
    return stage.draw()


def round_face(stage, head):
    """A round face for figures too small for the people's own."""
    eye = lambda x, y, z: (z > 0) & (((np.abs(x) - 4.6) / 2.0) ** 2 + ((y - 0.5) / 3.2) ** 2 < 1)
    cheek = lambda x, y, z: (z > 0) & (((np.abs(x) - 8) / 2.6) ** 2 + ((y + 4) / 1.7) ** 2 < 1)
    smile = lambda x, y, z: (z > 0) & (np.abs(x) < 4.4) & (np.abs(y + 6.4 - x * x * 0.09) < 0.8)
    stage.add(head, ball(0, 0, 0, 12.5, 11.5, 12), ['#C97B5E', '#F0AC82', '#FFCFA5', '#FFE6C4'], [(cheek, '#FF9A86'), (eye, '#2A1426'), (smile, '#8C3A3A')], light=0.14)


def turret():
    """A squat mortar with its mouth to the upper right."""
    stage = Stage(0, 64, 64, (0, -15), 20)
    green = ['#1E3A34', '#2F5C4C', '#4A8768', '#78B68C', '#BCE2B4']
    stage.add(stage.root, brick(0, 0, 0, 46, 10, 30, 3), WOOD)
    barrel = stage.root.child(-4, 9, 0, 16, 0, 34)
    tube = cone(0, -6, 30, 0, 14, 12.5).grow(1.5) - cone(0, 20, 40, 0, 8.6, 8.6)
    stage.add(barrel, tube, green, [(lambda x, y, z: np.hypot(x, z) < 9.2, '#0B1020')], light=0.04)
    stage.add(barrel, hoop(0, 29, 0, 12.6, 3), GOLD)
    stage.add(barrel, hoop(0, 8, 0, 13.6, 2), GOLD)
    for x in (-1, 1):
        wheel = stage.root.child(x * 19, 1, 12, 90)
        stage.add(wheel, cone(0, -2.5, 2.5, 0, 9, 9).grow(0.6), STEEL_RAMP, [(lambda px, py, pz: np.hypot(px, pz) < 3.4, GOLD[2]), (lambda px, py, pz: np.abs(np.hypot(px, pz) - 6.4) < 0.8, STEEL_RAMP[0])])
    return stage.draw()


def pet():
    stage = Stage(-14, 64, 64, (1, -4), 12)
    fur = ['#8A4A14', '#C97A1E', '#F2AE3A', '#FFD166', '#FFF0B0']
    cream = ['#D9A860', '#F6DC9E', '#FFF1CB', '#FFFFFF']
    head = stage.root.child(0, 2, 0, -4)
    eye = lambda x, y, z: (z > 0) & (((np.abs(x) - 9) / 3) ** 2 + ((y - 3) / 4.4) ** 2 < 1)
    glint = lambda x, y, z: (z > 0) & (np.hypot(np.abs(x) - 8, y - 5) < 1.3)
    blaze = lambda x, y, z: (z > 0) & (np.abs(x) < 3.4 + 0.12 * (y - 6) ** 2 * (y < 6)) & (y > 0)
    stage.add(head, ball(0, 0, 0, 22, 19, 18), fur, [(blaze, cream), (eye, '#2A1426'), (glint, WHITE)], light=0.05)
    stage.add(head, ball(0, -8, 14, 12, 9, 9), cream, [(lambda x, y, z: (np.abs(x) < 0.9) & (y < -7) & (y > -12), '#7A3B2A')])
    stage.add(head, ball(0, -3.4, 22.5, 4.6, 3.4, 3), '#2A1426')
    stage.add(head, ball(1, -17, 15, 4.6, 6.5, 3), ['#C93E5A', '#F0627A', '#FF98A4'])
    for x in (-1, 1):
        stage.add(head, ball(x * 12, 14, 0, 8, 7, 8).melt(ball(x * 22, 2, 2, 6, 14, 7), 6), fur[:4], light=-0.06)
    return stage.draw()


def focus():
    canvas = icon()
    for a in range(0, 360, 45):
        canvas.paint(limb((0, 22), (0, 28), 2.2, 0.8).scale(1, 0.92).turn(a), BLUE[3], outline=2)
    lens = circle(0, -13, 29) & circle(0, 13, 29)
    canvas.paint(lens, PALE[2:], outline=LINE, round=8)
    canvas.paint(circle(0, 0, 12.5), BLUE, outline=1.5, line=BLUE[0], round=12)
    canvas.paint(circle(0, 0, 6), OUTLINE)
    canvas.paint(circle(-4, 4.5, 3.4), WHITE)
    canvas.paint(circle(4.5, -4.5, 1.7), BLUE[4])
    return canvas


def mana():
    canvas = icon()
    teal = ['#0C5560', '#148C8C', '#22C9B4', '#7FF0D4', '#E6FFF6']
    canvas.paint(ring(0, 0, 25.5, 4.4), teal, outline=LINE)
    drop = circle(0, -5, 12.5).melt(polygon([(-7, 0), (0, 20), (7, 0)]), 2)
    canvas.paint(drop, teal, outline=LINE, round=11, light=0.05)
    canvas.paint(arc(0, -5, 8, 130, 195, 3), WHITE)
    for a in (45, 135, 225, 315):
        canvas.paint(circle(25.5 * math.cos(math.radians(a)), 25.5 * math.sin(math.radians(a)), 4), teal[4], outline=2)
    return canvas


def pulse():
    canvas = icon()
    for k in range(12):
        canvas.paint(limb((0, 24), (0, 26.5 if k % 3 else 27.5), 1.2 if k % 3 else 2).turn(30 * k), RED[3], outline=1.6)
    canvas.paint(circle(0, 0, 22.5), RED, outline=LINE, round=5)
    canvas.paint(circle(0, 0, 17), '#FFF1E6', outline=1.4, line=RED[0])
    canvas.paint((circle(0, 0, 17) & Shape(lambda x, y: np.maximum(-x, -y))), '#FFC2B8')
    canvas.paint(limb((0, 0), (0, 13), 2) | limb((0, 0), (9, 0), 2), RED[0])
    canvas.paint(circle(0, 0, 3.8), RED, outline=1.2, line=RED[0])
    return canvas


ICONS = {
    'PhaseDash': phase_dash, 'MarkReturn': mark_return, 'CycloneBurst': cyclone, 'CurseArmorBreak': curse, 'ManaSurge': mana_surge,
    'UltraSnipe': ultra_snipe, 'AcidVenom': acid, 'BallLightning': ball_lightning, 'Fireball': fireball, 'ChainLightning': chain_lightning,
    'FrostField': frost_field, 'IceDrop': ice_drop, 'StunHammer': stun_hammer, 'CharmKiss': charm, 'SummonMinion': minion,
    'SummonTurret': turret, 'SummonPet': pet, 'AuraFocus': focus, 'AuraMana': mana, 'AuraPulse': pulse,
}


def pictures():
    for name, draw in ICONS.items():
        yield f'Art/Skills/{name}_64', draw()
