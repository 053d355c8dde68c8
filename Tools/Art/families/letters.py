"""The letter monsters: capitals fight at arm's length, small letters shoot and form the word bosses.

Each letter is a beast that shows its ability, which stands beside its name. Gaps of the letter are mouths. Above all the
letter must stay readable."""

import string

from families._beasts import BODY, INK, LIMB, MARK, WHITE, Beast, bolt, crown, fan, spark
from families._strokes import body_of
from shapes import arc, box, circle, curve, ellipse, limb, polygon

BEASTS = {}
LITTLE = dict(size=7, y=-38)  # feet
WIDE = dict(size=8.5, pupil=0.55)  # eyes


def beast(dress):
    """Registers the function that dresses the letter it is named after."""
    BEASTS[dress.__name__] = dress
    return dress


# --- capitals ---

@beast
def A(b):  # no ability
    b.ears((-15, 34, -27, 54), (15, 34, 27, 54)).paws(-38, 38)
    b.maw(box(0, 0, 40, 30)).teeth((-5, -10), (5, -10), width=4, length=-9)
    b.eyes((-11, 28), (11, 28), size=10, look=(0.3, -0.6))


@beast
def B(b):  # hard to kill: rivets and horns
    b.horns((-28, 36, -46, 52), (12, 36, 30, 52), width=8).feet(-26, 16)
    b.maw(box(-2, -24, 40, 20)).teeth((-12, -34), (8, -34), length=-11)
    b.marks(*(circle(-31, y, 2.8) for y in (4, -12, -28, -42)), colour=LIMB[0])
    b.eyes((-18, 26), (4, 26), lid=0.25, tilt=0.25)


@beast
def C(b):  # explodes: a burning fuse
    b.behind(curve([(-16, 34), (-20, 46), (-33, 46)], 6)).feet(-14, 16)
    b.draw(spark(-42, 47, 13), WHITE, 2.5)
    b.maw(ellipse(4, -6, 26, 25)).teeth((2, 21), (16, 21), (28, 16)).teeth((6, -33), (20, -31), length=-10)
    b.eyes((-10, 29), size=11, look=(0.5, 0), pupil=0.35).eyes((13, 30), size=8, look=(0.3, 0.2), pupil=0.35)


@beast
def D(b):  # dodges: a headband, eyes to the side
    b.behind(curve([(-34, 26), (-48, 34), (-61, 28)], [8, 8, 3]), curve([(-34, 22), (-48, 20), (-58, 8)], [8, 8, 3])).feet(-24, 14)
    b.marks(curve([(-50, 25), (0, 27), (50, 18)], 17), colour=LIMB[2])
    b.eyes((-24, 25), (-6, 27), size=8, lid=0.35, tilt=0.2, look=(1, 0))


@beast
def E(b):  # dashes: flashes of lightning as ears
    b.behind(bolt(-30, 30, 27, -2.2), bolt(8, 30, 27, 2.2)).feet(-22, 20)
    b.maw(box(-4, 12, 26, 20)).teeth((-6, 21), (8, 21), (22, 21), length=10)
    b.eyes((-22, 29), (0, 29), size=10, lid=0.45, tilt=0.25, look=(0.9, 0))


@beast
def F(b):  # strikes fast: boxing gloves
    b.ears((-31, 38, -39, 54), (-12, 38, -4, 54), width=7).feet(-34, -14)
    b.eyes((-28, 25), (-10, 26), size=8.5, lid=0.35, tilt=0.35, look=(0.6, 0))
    for x, y in ((42, 31), (26, -11)):
        b.draw(circle(x, y, 12), BODY, 3).draw(arc(x - 3, y + 6, 6, 200, 350, 3))


@beast
def G(b):  # runs fast: wings at the head
    b.feet(-24, 14)
    for k in range(3):
        b.behind(limb((-24, 26 - 6 * k), (-56 + 5 * k, 46 - 12 * k), 7, 2.5))
    b.maw(ellipse(2, -2, 27, 22)).teeth((6, 21), (18, 21))
    b.eyes((-12, 28), (11, 29), size=10, look=(1, 0))


@beast
def H(b):  # hits hard: two fists
    b.horns((-34, 32, -46, 52), (34, 32, 46, 52), width=9).paws(-34, 34, size=16, y=-45)
    b.teeth((-9, -15), (9, -15), length=11)
    b.eyes((-10, 5), (10, 5), size=9, lid=0.35, tilt=0.45)


@beast
def I(b):  # summons: a candle that calls others
    b.draw(polygon([(-8, 42), (-9, 47), (1, 56), (9, 47), (8, 42)], 2), WHITE, 3).draw(ellipse(0, 46, 3, 5), MARK)
    b.feet(-14, 14).eyes((-9, 30), (9, 30), size=8, look=(0, 0.5)).draw(ellipse(0, 14, 4, 5))


@beast
def J(b):  # hides: a hat, eyes turned away
    b.marks(*(limb((-8 + 10 * c, -22 + 10 * s), (-8 + 44 * c, -22 + 44 * s), 3.5) for c, s in ((-1, 0), (-0.8, -0.6), (-0.3, -0.95))))
    b.behind(box(24, 46, 20, 16, 3)).behind(limb((8, 41), (40, 41), 3)).feet(-8, 12)
    b.eyes((16, 26), (32, 26), size=8, lid=0.4, look=(-0.9, 0)).draw(curve([(17, 9), (24, 6), (31, 10)], 3))


@beast
def K(b):  # long reach: a large hand
    b.ears((-38, 34, -45, 54), (-22, 34, -16, 54), width=7).paws(-30, 38)
    b.behind(*fan(30, 28, 24, -8, 28, 62, 98, width=5, end=3.5), shades=BODY)
    b.eyes((-33, 18), (-12, 18), lid=0.45, tilt=0.3, look=(0.8, 0.2)).draw(curve([(-35, 1), (-28, -2), (-21, 2)], 3))


@beast
def L(b):  # shoots a fan: a crest of feathers
    b.behind(*fan(-25, 23, 28, 60, 90, 120, start=8, width=3, end=6)).feet(-20, 20)
    b.draw(polygon([(-30, 6), (-20, 6), (-25, -3)], 1), LIMB[2], 2)
    b.eyes((-32, 17), (-18, 17), size=7.5, look=(0.6, 0))


@beast
def M(b):  # shoots bursts: a row of teeth
    b.ears((-34, 32, -46, 54), (34, 32, 46, 54), width=10).paws(-40, 40)
    b.teeth((-13, -20), (0, -27), (13, -20), length=13)
    b.eyes((-13, 0), (13, 0), size=10, lid=0.35, tilt=0.35)


@beast
def N(b):  # immune to spells: sunglasses
    b.paws(-33, 33).draw(curve([(-36, 1), (-30, -1), (-25, 3)], 3))
    b.draw(polygon([(-44, 27), (-8, 27), (-9, 23), (-44, 23)], 1))
    for x in (-36, -18):
        b.draw(polygon([(x - 8, 26), (x + 8, 26), (x + 6, 13), (x - 6, 13)], 2)).draw(limb((x - 4, 18), (x, 22), 1.2), WHITE)


@beast
def O(b):  # slows by cold: icicles as teeth
    b.feet(-16, 16)
    b.maw(ellipse(0, -8, 32, 34)).teeth((-17, 16), (0, 21), (17, 16), width=5.5, length=15).teeth((-9, -32), (9, -32), length=-9)
    b.eyes((-13, 30), (13, 30), size=10, look=(0, -0.8))


@beast
def P(b):  # homing shots: eyes that follow
    b.feet(-37, -15).maw(ellipse(2, 10, 26, 14)).ears((-30, 36, -40, 54), (6, 38, 14, 55))
    b.eyes((-6, 11), (13, 11), size=8, look=(0.7, 0))


@beast
def Q(b):  # strengthens others: a queen's crown
    b.behind(crown(0, 36, 44, 20)).feet(-16, 10)
    b.maw(ellipse(0, -10, 32, 30)).teeth((-14, 18), (14, 18)).teeth((-16, -32), (-2, -34), length=-9)
    b.eyes((-12, 28), (12, 28), size=9.5, lid=0.3, tilt=0.3)


@beast
def R(b):  # stuns: a star above it
    b.behind(limb((-8, 38), (-8, 48), 2.5)).paws(-28, 37).draw(spark(-8, 51, 10), WHITE, 2.5)
    b.maw(ellipse(2, 11, 24, 12)).teeth((-2, 3), (12, 3), length=-8)
    b.eyes((-20, 27), (4, 27), size=10.5, pupil=0.3)


@beast
def S(b):  # makes others faster: a snake
    b.behind(limb((34, 18), (49, 14), 2), limb((49, 14), (58, 21), 2), limb((49, 14), (57, 5), 2), shades=LIMB[2:])
    b.marks(*(curve(points, 6) for points in (((-42, 8), (-30, 10), (-22, 18)), ((-20, -10), (-14, -2), (-12, 8)),
                                              ((8, -20), (12, -10), (12, 0)), ((18, -28), (30, -26), (44, -26)),
                                              ((8, -58), (6, -44), (8, -34)), ((-20, -54), (-18, -42), (-12, -32)))))
    b.eyes((4, 33), (24, 28), size=9.5, lid=0.4, tilt=0.3, look=(0.8, 0))


@beast
def T(b):  # heals others: a tree with leaves
    b.behind(limb((0, 38), (0, 48), 2.5), ellipse(-14, 49, 13, 6.5).turn(-22, (-14, 49)), ellipse(14, 50, 13, 6.5).turn(22, (14, 50)))
    b.feet(-11, 11).marks(limb((0, -20), (0, -34), 1.5), limb((-6, -30), (-6, -40), 1.5))
    b.eyes((-8, 28), (8, 28), size=7.5, lid=0.4, tilt=-0.35).draw(curve([(-6, 11), (0, 7), (6, 11)], 3))


@beast
def U(b):  # fragile, strikes hard and fast: blades as horns
    b.horns((-34, 32, -34, 56), (34, 32, 34, 56), width=11).feet(-14, 14)
    b.teeth((-8, -34), (8, -34), length=-10)
    b.eyes((-17, -27), (17, -27), size=10, lid=0.2, tilt=0.4)


@beast
def V(b):  # fast, dashes: a bat
    b.ears((-38, 24, -60, 44), (38, 24, 60, 44), (-36, 30, -44, 54), (36, 30, 44, 54), width=8)
    b.teeth((-7, -20), (7, -20)).eyes((-14, 0), (14, 0), size=10.5, lid=0.35, tilt=0.4)


@beast
def W(b):  # slow and hard to kill: a walrus
    b.feet(-26, 26).teeth((-9, -8), (9, -8), width=5, length=24)
    b.eyes((-11, 14), (11, 14), size=10, lid=0.3, tilt=0.2).draw(ellipse(0, -3, 5, 4))


@beast
def X(b):  # very fast blows: a scar with stitches
    b.paws(-36, 36).teeth((-6, -20), (6, -20), length=11)
    b.draw(limb((16, 14), (30, 28), 1.2)).draw(limb((18, 24), (26, 16), 1.2)).draw(limb((24, 30), (32, 22), 1.2))
    b.eyes((-13, 3), (13, 3), size=10, lid=0.3, tilt=0.4)


@beast
def Y(b):  # strong in everything: a king's crown
    b.behind(crown(0, 8, 38, 32)).feet(-11, 11)
    b.eyes((-12, -3), (12, -3), size=9.5, lid=0.4, tilt=0.3).draw(curve([(-6, -22), (0, -19), (6, -22)], 3))


@beast
def Z(b):  # the strongest: horns and teeth
    b.horns((-22, 36, -38, 54), (14, 36, 30, 54), width=8).paws(-30, 34, y=-47)
    b.teeth((-22, 21), (-8, 21), (6, 21), length=12)
    b.eyes((-15, 30), (9, 30), size=10, lid=0.35, tilt=0.4)


# --- small letters: the same beasts, younger and narrower, because they stand close together in a word ---

@beast
def a(b):
    b.ears((-14, 18, -22, 32), (10, 20, 19, 33), width=6).feet(-12, 24, **LITTLE)
    b.eyes((-9, 14), (9, 14), **WIDE)


@beast
def b(b):
    b.horns((16, 16, 31, 28), width=6).feet(-16, 12, **LITTLE)
    b.marks(*(circle(-28, y, 2.2) for y in (34, 22, 10)), colour=LIMB[0])
    b.maw(ellipse(3, -7, 20, 13)).teeth((-4, -20), (10, -20), width=4, length=-8)
    b.eyes((-6, 15), (12, 15), **WIDE, lid=0.4, tilt=0.15)


@beast
def c(b):
    b.behind(curve([(-14, 14), (-18, 26), (-28, 28)], 5)).draw(spark(-33, 29, 10), WHITE, 2).feet(-12, 12, **LITTLE)
    b.eyes((-28, 3), (-15, 5), size=6, look=(0.5, 0))


@beast
def d(b):
    b.behind(curve([(-22, 10), (-33, 19), (-41, 16)], [6, 6, 3])).feet(-12, 16, **LITTLE)
    b.marks(curve([(-34, 8), (-6, 15), (14, 14)], 12), colour=LIMB[0])
    b.maw(ellipse(-3, -8, 20, 13)).teeth((6, 8), width=4, length=8)
    b.eyes((-13, 13), (5, 13), **WIDE, lid=0.4, look=(1, 0))


@beast
def e(b):
    b.behind(bolt(-14, 14, 20, -0.9), bolt(12, 14, 20, 0.9)).feet(-12, 14, **LITTLE)
    b.eyes((-9, 13), (9, 13), **WIDE, look=(0.9, 0))


@beast
def f(b):
    b.feet(-10, 2, **LITTLE).draw(circle(27, 33, 8), BODY, 2.5).draw(arc(25, 37, 4, 200, 350, 2.5))
    b.eyes((-18, 12), (-4, 12), size=6.5, look=(0.6, 0))


@beast
def g(b):
    b.behind(*(limb((-18, 10 - 5 * k), (-40 + 4 * k, 24 - 9 * k), 5, 2) for k in range(3)))
    b.maw(ellipse(-3, -6, 20, 12)).teeth((4, 8), width=4, length=8)
    b.eyes((-11, 15), (7, 15), **WIDE, look=(1, 0))


@beast
def h(b):
    b.horns((18, 14, 33, 27), width=6).paws(-26, 27, size=10, y=-27)
    b.eyes((-8, 13), (10, 13), **WIDE, lid=0.4, tilt=0.35)


@beast
def i(b):
    b.draw(polygon([(-5, 40), (0, 47), (5, 40)], 2), WHITE, 2).draw(ellipse(0, 35, 3, 4), MARK)
    b.feet(-12, 12, **LITTLE).eyes((-15, 13), (0, 13), size=7, look=(0, 0.6)).draw(ellipse(0, -9, 3.5, 4.5))


@beast
def j(b):
    b.marks(curve([(-14, 14), (4, 13), (20, 12)], 13), colour=INK)
    b.eyes((-4, 12), (14, 12), **WIDE, lid=0.4, look=(-0.9, 0))


@beast
def k(b):
    b.ears((-36, 36, -40, 47), (-24, 36, -20, 47), width=5).paws(-28, 31, size=10, y=-27)
    b.behind(*fan(23, 12, 16, -15, 25, 65, 105, width=4, end=3), shades=BODY)
    b.eyes((-30, 10), (-12, 10), **WIDE, lid=0.5, tilt=0.2, look=(0.8, 0.2))


@beast
def l(b):
    b.behind(*fan(15, -22, 16, 60, 90, 120, start=6, width=3, end=3.5)).feet(4, 18, **LITTLE)
    b.eyes((9, -21), (21, -22), size=6.5, look=(0.5, 0)).draw(polygon([(29, -24), (37, -27), (29, -30)], 1), LIMB[1], 1.5)


@beast
def m(b):
    b.ears((-30, 16, -38, 31), (26, 16, 34, 31), width=7).feet(-28, 28, **LITTLE)
    b.teeth((-9, 4), (9, 4), width=4, length=9).eyes((-10, 13), (10, 13), **WIDE, lid=0.45, tilt=0.2)


@beast
def n(b):
    b.paws(-26, 27, size=10, y=-27)
    for x in (-9, 9):
        lens = polygon([(x - 9, 11), (x + 9, 11), (x + 6, -3), (x - 6, -3)], 1.5)
        b.draw(lens).draw(lens.shell(2.2), WHITE).draw(limb((x - 3, 3), (x + 2, 7), 1.3), WHITE)


@beast
def o(b):
    b.feet(-12, 12, **LITTLE).maw(ellipse(0, -6, 22, 14)).teeth((-6, -20), (6, -20), width=4, length=-7)
    b.eyes((-9, 19), (9, 19), size=7.5, look=(0, -0.8))


@beast
def p(b):
    b.ears((-28, 17, -36, 31), (14, 16, 22, 31), width=6).maw(ellipse(3, -6, 22, 14))
    b.eyes((-6, -5), (11, -5), size=7.5, look=(0.7, 0))


@beast
def q(b):
    b.behind(crown(-5, 16, 32, 17)).maw(ellipse(-3, -7, 20, 13)).teeth((-12, 7), (4, 7), width=4, length=8)
    b.eyes((-14, 12), (4, 12), **WIDE, lid=0.45, tilt=0.2)


@beast
def r(b):
    b.behind(limb((-8, 16), (-8, 28), 2)).draw(spark(-8, 31, 8), WHITE, 2).feet(-24, -12, **LITTLE)
    b.eyes((-17, 10), (2, 10), size=9.5, pupil=0.35)


@beast
def s(b):
    b.behind(limb((26, 8), (37, 6), 1.8), limb((37, 6), (42, 11), 1.8), limb((37, 6), (42, 0), 1.8), shades=LIMB[2:])
    b.marks(*(curve(points, 4.5) for points in (((-34, 2), (-18, 4)), ((2, -16), (6, 4)), ((16, -30), (24, -14)), ((-14, -38), (-12, -18)))))
    b.eyes((0, 16), (18, 14), **WIDE, lid=0.5, tilt=0.2, look=(0.8, 0))


@beast
def t(b):
    b.behind(ellipse(-15, 41, 9, 4.5).turn(-25, (-15, 41)), ellipse(5, 42, 9, 4.5).turn(25, (5, 42))).feet(4, 22, **LITTLE)
    b.eyes((-14, 12), (4, 12), **WIDE, lid=0.4, tilt=-0.3).draw(curve([(-9, -4), (-5, -7), (0, -4)], 2.5))


@beast
def u(b):
    b.horns((-28, 14, -28, 32), (28, 14, 28, 32), width=8).feet(-12, 12, **LITTLE)
    b.eyes((-10, -18), (10, -18), **WIDE, lid=0.4, tilt=0.3)


@beast
def v(b):
    b.ears((-32, 12, -42, 30), (32, 12, 42, 30), width=7).eyes((-10, -6), (10, -6), **WIDE, lid=0.5, tilt=0.3)


@beast
def w(b):
    b.feet(-18, 18, **LITTLE).teeth((-6, -6), (6, -6), width=4, length=15).eyes((-9, 9), (9, 9), **WIDE, lid=0.45, tilt=0.15)


@beast
def x(b):
    b.feet(-28, 28, **LITTLE).teeth((0, -16), width=4, length=9).eyes((-10, -3), (10, -3), **WIDE, lid=0.4, tilt=0.3)


@beast
def y(b):
    b.behind(crown(0, -6, 26, 26)).eyes((-7, -14), (10, -14), **WIDE, lid=0.5, tilt=0.2)


@beast
def z(b):
    b.horns((-16, 18, -28, 31), (14, 18, 26, 31), width=5).feet(-20, 22, **LITTLE)
    b.teeth((-16, 9), width=4, length=9).eyes((-9, 15), (9, 15), **WIDE, lid=0.45, tilt=0.3)


def draw(letter):
    creature = Beast(body_of(letter), 0.93 if letter.isupper() else 1)
    BEASTS[letter](creature)
    return creature.canvas()


def pictures():
    for letter in string.ascii_uppercase:
        yield 'Art/Monster/upercase_letter/' + letter, draw(letter)
    for letter in string.ascii_lowercase:
        yield 'Art/Monster/lowercase_letter/' + letter, draw(letter)
