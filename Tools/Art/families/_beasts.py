"""The parts that turn a letter into a beast: eyes, teeth in the letter's own gaps, ears, horns, hands and feet.

The letter itself stays the brightest; whatever else a beast has is a shade darker, so that the letter is read first.
All of it is grey, because the game tints monsters by rank."""

import math

from canvas import Canvas
from palette import OUTLINE
from shapes import Shape, box, ellipse, limb, polygon, star

BODY = ['#8A8A8A', '#B4B4B4', '#D8D8D8', '#ECECEC', '#FCFCFC']
LIMB = ['#626262', '#848484', '#A6A6A6', '#C2C2C2', '#DADADA']
MARK, TONGUE, WHITE = '#B4B4B4', '#9A9A9A', '#FFFFFF'
INK = '#10131F'
RIM, LINE = 4.3, 2


class Beast:
    """Takes the parts in any order and paints them from back to front.

    size: below 1, the letter shrinks towards its feet and leaves room above for ears and crowns."""

    def __init__(self, body, size=1.0):
        self.body, self.size = body, size
        self.back, self.gap, self.skin, self.front = [], [], [], []

    # --- behind the letter ---

    def behind(self, *shapes, shades=LIMB):
        self.back += [(shape, shades, RIM) for shape in shapes]
        return self

    def horns(self, *horns, width=6):
        """Each from its foot to its tip: (x, y, tip x, tip y)."""
        return self.behind(*(limb((x, y), (tip_x, tip_y), width, 1) for x, y, tip_x, tip_y in horns))

    def ears(self, *ears, width=8):
        """Triangles, each from the middle of its foot to its tip."""
        for x, y, tip_x, tip_y in ears:
            away = math.atan2(tip_y - y, tip_x - x) + math.pi / 2
            dx, dy = width * math.cos(away), width * math.sin(away)
            self.behind(polygon([(x + dx, y + dy), (tip_x, tip_y), (x - dx, y - dy)], 1.5))
        return self

    def feet(self, *places, size=8, y=-53):
        """Short feet that look outwards."""
        return self.behind(*(ellipse(x + math.copysign(size * 0.45, x), y, size, size * 0.62) for x in places))

    # --- in the letter's gaps: the letter covers the roots ---

    def maw(self, shape):
        self.gap.append((shape, INK, 0))
        return self

    def teeth(self, *roots, width=5, length=9):
        """A fang for each root (x, y); a negative length points upwards."""
        self.gap += [(polygon([(x - width, y), (x, y - length), (x + width, y)], 0.5), WHITE, LINE) for x, y in roots]
        return self

    # --- on the letter ---

    def marks(self, *shapes, colour=MARK):
        self.skin += [(shape & self.body.grow(-1), colour, 0) for shape in shapes]
        return self

    def draw(self, shape, colour=INK, outline=0):
        self.front.append((shape, colour, outline))
        return self

    def paws(self, *places, size=12, y=-48):
        """Big feet or hands at the ends of strokes, with toes."""
        for x in places:
            x += math.copysign(size * 0.3, x)
            self.draw(ellipse(x, y, size, size * 0.75), BODY, LINE)
            for toe in (x - size * 0.3, x + size * 0.3):
                self.draw(limb((toe, y - size * 0.6), (toe, y - size * 0.2), 1.3))
        return self

    def eyes(self, *places, size=9, lid=None, tilt=0.0, look=(0, -0.5), pupil=0.5):
        """lid: the upper lid's height, 1 open … -1 shut; tilt: how far lids fall towards the nose: angry, below 0 kind."""
        middle = sum(x for x, _ in places) / len(places)
        for x, y in places:
            ball = ellipse(x, y, size, size * 1.08)
            self.draw(ball, WHITE, LINE + 0.5)
            px, py, r = x + look[0] * size * 0.35, y + look[1] * size * 0.3, size * pupil
            self.draw(ellipse(px, py, r, r * 1.15) & ball)
            if r >= 4:
                self.draw(box(px - r * 0.4, py + r * 0.45, 2, 2), WHITE)
            if lid is not None:
                slope = math.copysign(tilt, (x - middle) * tilt) if tilt else 0
                over = Shape(lambda u, v, x=x, y=y, slope=slope: y + lid * size + slope * (u - x) - v)
                self.draw(ball & over, BODY[1]).draw(ball & over.shell(2.6))
        return self

    # --- painting ---

    def canvas(self):
        canvas = Canvas(128, 128, pixel=2)
        canvas.x, canvas.y = canvas.x / self.size, (canvas.y + 60) / self.size - 60
        for shape, shades, outline in self.back:
            canvas.paint(shape, shades, outline=outline)
        canvas.paint(self.body.grow(RIM), OUTLINE)
        for shape, colour, outline in self.gap:
            canvas.paint(shape, colour, outline=outline, line=INK)
        canvas.paint(self.body, BODY, outline=LINE, line=INK, round=11)
        for shape, colour, outline in self.skin + self.front:
            canvas.paint(shape, colour, outline=outline, line=INK)
        return canvas


def spark(x, y, size):
    return star(x, y, 4, size, size * 0.38)


def fan(x, y, length, *degrees, start=0, width=3, end=2):
    """Fingers, feathers, rays: strokes that spread from a point."""
    strokes = []
    for angle in degrees:
        c, s = math.cos(math.radians(angle)), math.sin(math.radians(angle))
        strokes.append(limb((x + c * start, y + s * start), (x + c * length, y + s * length), width, end))
    return strokes


def bolt(x, y, height, lean=1):
    """A flash of lightning that stands on (x, y)."""
    points = [(-5, 0), (-1, 0.42), (-6, 0.42), (3, 1), (1, 0.6), (6, 0.6), (4, 0)]
    return polygon([(x + lean * px, y + py * height) for px, py in points], 0.8)


def crown(x, y, width, height):
    w, h = width / 2, height
    return polygon([(x - w * 0.8, y), (x - w, y + h * 0.9), (x - w * 0.45, y + h * 0.5), (x, y + h),
                    (x + w * 0.45, y + h * 0.5), (x + w, y + h * 0.9), (x + w * 0.8, y)], 1)
