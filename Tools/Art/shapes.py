"""Shapes as distance functions: pixels from the edge, negative inside.

Coordinates are those of the game: the picture's centre is (0, 0), x points right, y up, angles are
degrees counter-clockwise. Distances make growing, joining, outlining and rounding one-liners."""

import functools
import math

import numpy as np
from PIL import Image, ImageDraw, ImageFont


class Shape:
    def __init__(self, distance):
        self.distance = distance

    def __or__(self, other):
        return Shape(lambda x, y: np.minimum(self.distance(x, y), other.distance(x, y)))

    def __and__(self, other):
        return Shape(lambda x, y: np.maximum(self.distance(x, y), other.distance(x, y)))

    def __sub__(self, other):
        return Shape(lambda x, y: np.maximum(self.distance(x, y), -other.distance(x, y)))

    def melt(self, other, width):
        """Joined like two drops of water, with a fillet of that width."""
        def distance(x, y):
            a, b = self.distance(x, y), other.distance(x, y)
            h = np.clip(0.5 + 0.5 * (b - a) / width, 0, 1)
            return b + (a - b) * h - width * h * (1 - h)
        return Shape(distance)

    def grow(self, pixels):
        return Shape(lambda x, y: self.distance(x, y) - pixels)

    def shell(self, width):
        """Only a line of that width along the edge."""
        return Shape(lambda x, y: np.abs(self.distance(x, y)) - width / 2)

    def move(self, dx, dy):
        return Shape(lambda x, y: self.distance(x - dx, y - dy))

    def turn(self, degrees, about=(0, 0)):
        c, s = math.cos(math.radians(degrees)), math.sin(math.radians(degrees))
        ax, ay = about
        return Shape(lambda x, y: self.distance(ax + (x - ax) * c + (y - ay) * s,
                                                ay - (x - ax) * s + (y - ay) * c))

    def scale(self, sx, sy=None):
        sy = sx if sy is None else sy
        return Shape(lambda x, y: self.distance(x / sx, y / sy) * min(abs(sx), abs(sy)))

    def mirror(self):
        return self.scale(-1, 1)

    def wobble(self, amount, noise):
        """An edge made uneven by a noise function of x and y (see noise.py)."""
        return Shape(lambda x, y: self.distance(x, y) + amount * (2 * noise(x, y) - 1))


def circle(x, y, r):
    return Shape(lambda px, py: np.hypot(px - x, py - y) - r)


def ellipse(x, y, rx, ry):
    def distance(px, py):
        dx, dy = px - x, py - y
        k = np.hypot(dx / rx, dy / ry)
        slope = np.hypot(dx / rx ** 2, dy / ry ** 2)
        return np.where(slope < 1e-9, -min(rx, ry), k * (k - 1) / np.maximum(slope, 1e-9))
    return Shape(distance)


def box(x, y, width, height, round=0):
    """A box around its centre, with rounded corners."""
    hx, hy = width / 2 - round, height / 2 - round

    def distance(px, py):
        qx, qy = np.abs(px - x) - hx, np.abs(py - y) - hy
        return np.hypot(np.maximum(qx, 0), np.maximum(qy, 0)) + np.minimum(np.maximum(qx, qy), 0) - round
    return Shape(distance)


def limb(a, b, ra, rb=None):
    """A stroke from a to b whose radius goes from ra to rb: arms, legs, tails, rays."""
    rb = ra if rb is None else rb
    (ax, ay), (bx, by) = a, b
    length2 = max((bx - ax) ** 2 + (by - ay) ** 2, 1e-9)

    def distance(px, py):
        t = np.clip(((px - ax) * (bx - ax) + (py - ay) * (by - ay)) / length2, 0, 1)
        return np.hypot(px - ax - t * (bx - ax), py - ay - t * (by - ay)) - (ra + t * (rb - ra))
    return Shape(distance)


def polygon(points, round=0):
    points = [(float(x), float(y)) for x, y in points]

    def distance(px, py):
        nearest = np.full(np.broadcast(px, py).shape, 1e18)
        inside = np.zeros(nearest.shape, bool)
        for (ax, ay), (bx, by) in zip(points, points[1:] + points[:1]):
            ex, ey, wx, wy = bx - ax, by - ay, px - ax, py - ay
            t = np.clip((wx * ex + wy * ey) / max(ex * ex + ey * ey, 1e-9), 0, 1)
            nearest = np.minimum(nearest, (wx - t * ex) ** 2 + (wy - t * ey) ** 2)
            if ay != by:
                crosses = (ay > py) != (by > py)
                inside ^= crosses & (px < ax + (py - ay) * ex / ey)
        return np.where(inside, -1, 1) * np.sqrt(nearest) - round
    return Shape(distance)


def star(x, y, points, outer, inner, degrees=90):
    """A star whose first tip points to the given angle."""
    return polygon([(x + r * math.cos(a), y + r * math.sin(a))
                    for i in range(2 * points)
                    for r, a in [((inner if i % 2 else outer), math.radians(degrees + 180 * i / points))]])


def ring(x, y, r, width):
    return circle(x, y, r).shell(width)


def spline(points, steps):
    """Points along a soft line through the given ones. Each may carry more numbers than its place."""
    nodes = [points[0], *points, points[-1]]
    path = [tuple(0.5 * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * b - a - 3 * c + d) * t ** 3)
                  for a, b, c, d in zip(p0, p1, p2, p3))
            for p0, p1, p2, p3 in zip(nodes, nodes[1:], nodes[2:], nodes[3:]) for t in (i / steps for i in range(steps))]
    return path + [points[-1]]


def curve(points, widths, steps=8):
    """A soft stroke through all points; widths is one number or one for each point."""
    if isinstance(widths, (int, float)):
        widths = [widths] * len(points)
    samples = spline([(x, y, w) for (x, y), w in zip(points, widths)], steps)
    return functools.reduce(Shape.__or__, [limb(a[:2], b[:2], max(a[2], 0) / 2, max(b[2], 0) / 2)
                                           for a, b in zip(samples, samples[1:])])


def arc(x, y, r, start, end, width, end_width=None):
    """Part of a ring, from one angle to the other; the width may taper."""
    end_width = width if end_width is None else end_width
    n = max(3, int(abs(end - start) / 15) + 1)
    steps = [i / (n - 1) for i in range(n)]
    return curve([(x + r * math.cos(math.radians(start + (end - start) * t)),
                   y + r * math.sin(math.radians(start + (end - start) * t))) for t in steps],
                 [width + (end_width - width) * t for t in steps], 4)


def heart(x, y, size):
    r = size / 4
    lobes = circle(x - r, y + r * 0.6, r * 1.08) | circle(x + r, y + r * 0.6, r * 1.08)
    return lobes | polygon([(x - 1.93 * r, y + 0.1 * r), (x, y - 2.1 * r), (x + 1.93 * r, y + 0.1 * r), (x, y + r)])


def distance_of_mask(inside):
    """Exact signed distances for a picture of True and False (rows from the top)."""
    def to_nearest(mask):
        cost = np.where(mask, 0.0, 1e9)
        for _ in range(2):
            index = np.arange(cost.shape[0], dtype=float)
            cost = np.array([np.min(cost + ((index - i) ** 2)[:, None], axis=0) for i in index]).T
        return np.sqrt(cost)
    return to_nearest(inside) - to_nearest(~inside) + np.where(inside, 0.5, -0.5)


def glyph(text, font, size, x=0, y=0, weight=0, detail=2):
    """Letters of a font file (or (file, face number)), centred on (x, y); weight fattens them.
    detail: samples per pixel; 1 is enough for big letters."""
    path, face = font if isinstance(font, tuple) else (font, 0)
    font = ImageFont.truetype(path, size * detail, index=face)
    left, top, right, bottom = font.getbbox(text)
    margin = size * detail // 4
    picture = Image.new('L', (right - left + 2 * margin, bottom - top + 2 * margin))
    ImageDraw.Draw(picture).text((margin - left, margin - top), text, 255, font)
    return sampled(distance_of_mask(np.asarray(picture) > 127) / detail, 1 / detail, x, y).grow(weight)


def sampled(distances, step, x=0, y=0):
    """A shape from a table of distances whose cells are `step` pixels wide, centred on (x, y)."""
    height, width = distances.shape

    def distance(px, py):
        u = np.clip((px - x) / step + width / 2 - 0.5, 0, width - 1.001)
        v = np.clip((y - py) / step + height / 2 - 0.5, 0, height - 1.001)
        i, j = u.astype(int), v.astype(int)
        fu, fv = u - i, v - j
        outside = np.hypot(np.maximum(np.abs(px - x) - width * step / 2, 0), np.maximum(np.abs(py - y) - height * step / 2, 0))
        return ((distances[j, i] * (1 - fu) + distances[j, i + 1] * fu) * (1 - fv)
                + (distances[j + 1, i] * (1 - fu) + distances[j + 1, i + 1] * fu) * fv) + outside
    return Shape(distance)
