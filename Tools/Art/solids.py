"""Solid bodies in space, for figures that are seen from eight sides.

A figure stands on the ground at (0, 0, 0) and looks south, at the viewer: x points to its left hand,
y up, z forward. Lengths are pixels of the picture. A Stage turns it, looks at it slightly from above
and paints it in the house look: few shades, hard pixels, soft lines between the parts."""

import math

import numpy as np

from canvas import LIGHT, Canvas, shifted
from palette import rgb

TILT = 24  # degrees that the viewer looks down


class Solid:
    """A distance function of x, y, z and a ball around everything inside it."""

    def __init__(self, distance, centre, reach):
        self.distance, self.centre, self.reach = distance, np.array(centre, float), reach

    def __or__(self, other):
        return Solid(lambda *p: np.minimum(self.distance(*p), other.distance(*p)), *self._around(other))

    def __sub__(self, other):
        return Solid(lambda *p: np.maximum(self.distance(*p), -other.distance(*p)), self.centre, self.reach)

    def __and__(self, other):
        return Solid(lambda *p: np.maximum(self.distance(*p), other.distance(*p)), self.centre, self.reach)

    def melt(self, other, width):
        """Joined with a fillet of that width."""
        def distance(*p):
            a, b = self.distance(*p), other.distance(*p)
            h = np.clip(0.5 + 0.5 * (b - a) / width, 0, 1)
            return b + (a - b) * h - width * h * (1 - h)
        return Solid(distance, *self._around(other, width / 4))

    def grow(self, amount):
        return Solid(lambda *p: self.distance(*p) - amount, self.centre, self.reach + amount)

    def cut_below(self, height):
        return Solid(lambda x, y, z: np.maximum(self.distance(x, y, z), height - y), self.centre, self.reach)

    def _around(self, other, more=0.0):
        gap = np.linalg.norm(other.centre - self.centre)
        if gap + other.reach <= self.reach:
            return self.centre, self.reach + more
        if gap + self.reach <= other.reach:
            return other.centre, other.reach + more
        reach = (gap + self.reach + other.reach) / 2
        return self.centre + (other.centre - self.centre) * (reach - self.reach) / gap, reach + more


def ball(x, y, z, rx, ry=None, rz=None):
    """A ball or an egg."""
    ry, rz = ry or rx, rz or rx

    def distance(px, py, pz):
        dx, dy, dz = px - x, py - y, pz - z
        if rx == ry == rz:
            return np.sqrt(dx * dx + dy * dy + dz * dz) - rx
        k = np.sqrt((dx / rx) ** 2 + (dy / ry) ** 2 + (dz / rz) ** 2)
        slope = np.sqrt((dx / rx ** 2) ** 2 + (dy / ry ** 2) ** 2 + (dz / rz ** 2) ** 2)
        return np.where(slope < 1e-9, -min(rx, ry, rz), k * (k - 1) / np.maximum(slope, 1e-9))
    return Solid(distance, (x, y, z), max(rx, ry, rz))


def bone(a, b, ra, rb=None):
    """A round limb from a to b whose radius goes from ra to rb."""
    rb = ra if rb is None else rb
    a, b = np.array(a, float), np.array(b, float)
    axis = b - a
    length2 = max(float(axis @ axis), 1e-9)

    def distance(x, y, z):
        dx, dy, dz = x - a[0], y - a[1], z - a[2]
        t = np.clip((dx * axis[0] + dy * axis[1] + dz * axis[2]) / length2, 0, 1)
        return np.sqrt((dx - t * axis[0]) ** 2 + (dy - t * axis[1]) ** 2 + (dz - t * axis[2]) ** 2) - (ra + t * (rb - ra))
    return Solid(distance, (a + b) / 2, math.sqrt(length2) / 2 + max(ra, rb))


def chain(points, radii):
    """A soft limb through all points: scarves, tails, locks."""
    result = None
    for a, b, ra, rb in zip(points, points[1:], radii, radii[1:]):
        piece = bone(a, b, ra, rb)
        result = result | piece if result else piece
    return result


def brick(x, y, z, width, height, depth, round=1.0):
    hx, hy, hz = width / 2 - round, height / 2 - round, depth / 2 - round

    def distance(px, py, pz):
        qx, qy, qz = np.abs(px - x) - hx, np.abs(py - y) - hy, np.abs(pz - z) - hz
        outside = np.sqrt(np.maximum(qx, 0) ** 2 + np.maximum(qy, 0) ** 2 + np.maximum(qz, 0) ** 2)
        return outside + np.minimum(np.maximum(np.maximum(qx, qy), qz), 0) - round
    return Solid(distance, (x, y, z), math.hypot(width, height, depth) / 2)


def cone(x, low, high, z, r_low, r_high, squash=1.0):
    """An upright cone or barrel with flat ends; squash flattens it from front to back."""
    slope = (r_high - r_low) / (high - low)
    lean = 1 / math.hypot(1, slope)

    def distance(px, py, pz):
        away = np.sqrt((px - x) ** 2 + ((pz - z) / squash) ** 2)
        side = (away - r_low - slope * (py - low)) * lean * min(squash, 1)
        return np.maximum(side, np.maximum(low - py, py - high))
    widest = max(r_low, r_high) * max(1, squash)
    return Solid(distance, (x, (low + high) / 2, z), math.hypot(widest, (high - low) / 2))


def hoop(x, y, z, r, width, squash=1.0):
    """A level ring of round section."""
    def distance(px, py, pz):
        away = np.sqrt((px - x) ** 2 + ((pz - z) / squash) ** 2) - r
        return (np.sqrt(away ** 2 + (py - y) ** 2) - width) * min(squash, 1)
    return Solid(distance, (x, y, z), r * max(1, squash) + width)


def facets(planes, reach):
    """A cut stone or a box with slanted sides: planes are (x, y, z, distance from the middle)."""
    sides = [np.array(p, float) / np.linalg.norm(p[:3]) for p in [(*p[:3], p[3] * np.linalg.norm(p[:3])) for p in planes]]

    def distance(x, y, z):
        return np.maximum.reduce([a * x + b * y + c * z - d for a, b, c, d in sides])
    return Solid(distance, (0, 0, 0), reach)


class Joint:
    """A place in space with its own axes; parts are drawn around it."""

    def __init__(self, origin=(0, 0, 0), axes=None):
        self.origin, self.axes = np.array(origin, float), np.eye(3) if axes is None else axes

    def child(self, x=0, y=0, z=0, nod=0, turn=0, lean=0):
        """A joint that hangs on this one. Degrees: nod bows forward, turn looks to the left, lean tips to the left."""
        return Joint(self.point(x, y, z), self.axes @ turned(nod, turn, lean))

    def point(self, x, y, z):
        return self.origin + self.axes @ np.array([x, y, z], float)

    def local(self, point):
        return self.axes.T @ (np.array(point, float) - self.origin)


def turned(nod, turn, lean):
    n, t, l = (math.radians(a) for a in (nod, turn, lean))
    about_x = np.array([[1, 0, 0], [0, math.cos(n), -math.sin(n)], [0, math.sin(n), math.cos(n)]])
    about_y = np.array([[math.cos(t), 0, math.sin(t)], [0, 1, 0], [-math.sin(t), 0, math.cos(t)]])
    about_z = np.array([[math.cos(l), math.sin(l), 0], [-math.sin(l), math.cos(l), 0], [0, 0, 1]])
    return about_y @ about_x @ about_z


def calm(values, mine):
    """Values of the pixels `mine`, each averaged with its neighbours among them: shades form areas, not specks."""
    total = np.zeros(mine.shape)
    total[mine] = values
    sums = sum(shifted(total, dx, dy) for dx in (-1, 0, 1) for dy in (-1, 0, 1))
    count = sum(shifted(mine.astype(float), dx, dy) for dx in (-1, 0, 1) for dy in (-1, 0, 1))
    return (sums[mine] / count[mine] + values) / 2


class Part:
    def __init__(self, joint, solid, shades, spots, light, line, glows):
        self.joint, self.solid, self.spots, self.light, self.glows = joint, solid, spots, light, glows
        self.flat = isinstance(shades, str)
        self.shades = np.array([rgb(c) for c in ([shades] if self.flat else shades)])
        self.line = rgb(line) if isinstance(line, str) else self.shades[0] if line else None


class Stage:
    """Gathers the parts of one frame and paints them."""

    def __init__(self, facing=0, width=128, height=128, ground=(0, -23), tilt=TILT, pixel=1):
        """facing: degrees from south towards east; ground: where the figure stands in the picture."""
        self.canvas, self.ground = Canvas(width, height, pixel), ground
        self.root = Joint(axes=turned(0, facing, 0))
        t = math.radians(tilt)
        self.view = np.array([[1, 0, 0], [0, math.cos(t), -math.sin(t)], [0, math.sin(t), math.cos(t)]])
        self.parts, self.films, self.lamp = [], [], None

    def add(self, joint, solid, shades, spots=(), light=0.0, line=True, glows=False):
        """shades: a ramp, or one flat colour. spots: (function of the joint's x, y, z -> where, colour or ramp) painted on
        the surface. line: a soft line around the part where it covers others, or that line's colour."""
        self.parts.append(Part(joint, solid, shades, spots, light, line, glows))

    def film(self, joint, solid, colour, alpha=1.0):
        """Something without weight or outline, like the trace of a blade; hidden where parts stand before it."""
        self.films.append((lambda x, y: self._meet(Part(joint, solid, colour, (), 0, None, True), x, y), colour, alpha))

    def flash(self, point, shape, colour, alpha=1.0):
        """A flat shape, drawn around a point in space, that faces the viewer."""
        x, y, depth = self.view @ np.array(point, float)
        self.films.append((lambda px, py: np.where(shape.distance(px - x, py - y) < 0, depth, -1e9), colour, alpha))

    def shine(self, point, reach, strength=0.3):
        """A lamp at a point in space that lights what is near."""
        self.lamp = np.array(point, float), reach, strength

    def seen(self, point):
        """Where a point in space lies in the picture: x, y."""
        x, y, _ = self.view @ np.array(point, float)
        return x + self.ground[0], y + self.ground[1]

    def steady(self, joint):
        """Moves a joint to whole pixels, so that what is drawn around it does not flicker from frame to frame."""
        x, y, depth = self.view @ joint.origin
        return Joint(self.view.T @ np.array([round(x), round(y), depth]), joint.axes)

    def draw(self, outline=2):
        """Paints everything; returns the canvas."""
        canvas = self.canvas
        sx, sy = canvas.x - self.ground[0], canvas.y - self.ground[1]
        depth = np.full(sx.shape, -1e9)
        owner = np.full(sx.shape, -1)
        for i, part in enumerate(self.parts):
            near = self._meet(part, sx, sy)
            better = near > depth
            depth[better], owner[better] = near[better], i

        colour, solid = np.zeros(sx.shape + (3,)), owner >= 0
        for i, part in enumerate(self.parts):
            mine = owner == i
            if mine.any():
                colour[mine] = self._lit(part, mine, sx[mine], sy[mine], depth[mine])
        self._lines(colour, owner, depth)
        canvas.put(solid, colour)
        if outline:
            canvas.rim(outline)
        for meet, colour, alpha in self.films:
            near = meet(sx, sy)
            canvas.put(near > depth, rgb(colour), alpha)
            canvas.under(rgb(colour), np.where(near > -1e8, alpha, 0.0))
        return canvas

    def _meet(self, part, sx, sy):
        """How near to the viewer each pixel's ray meets the part; -1e9 where it misses."""
        result = np.full(sx.shape, -1e9)
        cx, cy, cz = self.view @ part.joint.point(*part.solid.centre)
        reach = part.solid.reach + 0.5
        candidates = np.nonzero((sx - cx) ** 2 + (sy - cy) ** 2 < reach ** 2)
        if not len(candidates[0]):
            return result
        to_local = part.joint.axes.T @ self.view.T
        offset = part.joint.axes.T @ part.joint.origin
        x, y = sx[candidates], sy[candidates]
        start = np.stack([x, y, np.full(x.shape, cz + reach)])
        position = to_local @ start - offset[:, None]
        ray = -to_local[:, 2]
        gone, live = np.zeros(x.shape), np.arange(len(x))
        hit = np.zeros(x.shape, bool)
        for _ in range(60):
            d = part.solid.distance(*(position[:, live] + ray[:, None] * gone[live]))
            hit[live[d < 0.03]] = True
            gone[live] += np.maximum(d, 0.02)
            live = live[(d >= 0.03) & (gone[live] < 2 * reach)]
            if not len(live):
                break
        depth = np.where(hit, cz + reach - gone, -1e9)
        result[candidates] = depth
        return result

    def _lit(self, part, mine, sx, sy, depth):
        screen = np.stack([sx, sy, depth])
        world = self.view.T @ screen
        x, y, z = part.joint.axes.T @ (world - part.joint.origin[:, None])
        if part.flat and not part.spots:
            return np.broadcast_to(part.shades[0], (len(sx), 3)).copy()
        e, distance = 1.2, part.solid.distance
        normal = np.stack([distance(x + e, y, z) - distance(x - e, y, z),
                           distance(x, y + e, z) - distance(x, y - e, z),
                           distance(x, y, z + e) - distance(x, y, z - e)])
        normal = part.joint.axes @ (normal / np.maximum(np.linalg.norm(normal, axis=0), 1e-6))
        facing = self.view @ normal
        lit = 0.42 + 0.49 * (facing[0] * LIGHT[0] + facing[1] * LIGHT[1] + facing[2] * LIGHT[2]) + part.light
        if not part.glows:
            lit -= 0.26 * self._crowded(world, normal, part)
        warm = np.zeros(len(sx))
        if self.lamp and not part.glows:
            point, reach, strength = self.lamp
            way = point[:, None] - world
            far = np.linalg.norm(way, axis=0)
            warm = strength * np.clip((way * normal).sum(0) / far + 0.2, 0, 1) * np.clip(1.4 - far / reach, 0, 1)
        lit = calm(lit + warm, mine)

        result = np.empty((len(sx), 3))
        self._shade(result, np.full(len(sx), True), part.shades, lit)
        for where, shades in part.spots:
            shades = np.array([rgb(c) for c in ([shades] if isinstance(shades, str) else shades)])
            self._shade(result, where(x, y, z), shades, lit)
        glow = (np.ceil(np.clip(warm * 2.2, 0, 1) * 3) / 3 * 0.3)[:, None]
        return result * (1 - glow) + np.minimum(result * 1.1 + 0.1, 1) * np.array([1.0, 0.86, 0.58]) * glow

    @staticmethod
    def _shade(result, where, shades, lit):
        step = np.clip((lit * len(shades)).astype(int), 0, len(shades) - 1)
        result[where] = shades[step][where]

    def _crowded(self, world, normal, own):
        """0..1: how much other parts keep the light from a point."""
        free = np.full(world.shape[1], 1.0)
        for reach in (3.0, 7.0):
            probe = world + reach * (0.5 * normal + 0.5 * (self.view.T @ LIGHT)[:, None])
            for part in self.parts:
                if part.glows or part is own:
                    continue
                local = part.joint.axes.T @ (probe - part.joint.origin[:, None])
                centre = part.solid.centre[:, None]
                close = np.nonzero(np.linalg.norm(local - centre, axis=0) < part.solid.reach + reach)[0]
                if len(close):
                    free[close] = np.minimum(free[close], part.solid.distance(*local[:, close]) / (0.6 * reach))
        return 1 - np.clip(free, 0, 1)

    def _lines(self, colour, owner, depth):
        """Where a part covers another, the one behind carries the front one's darkest shade."""
        best = np.full(owner.shape, -1e9)
        for dx, dy in ((1, 0), (-1, 0), (0, 1), (0, -1)):
            front, its_depth = shifted(owner + 1, dx, dy) - 1, shifted(depth, dx, dy)
            edge = (owner >= 0) & (front >= 0) & (front != owner) & (its_depth > depth + 0.8) & (its_depth > best)
            for i in np.unique(front[edge]):
                if self.parts[i].line is not None:
                    where = edge & (front == i)
                    colour[where], best[where] = self.parts[i].line, its_depth[where]
