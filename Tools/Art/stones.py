"""Pavements and rock faces: rounded stones that repeat from tile to tile."""

import numpy as np

from canvas import LIGHT
from noise import dice

SIZE = 64  # pixels of one tile


class Stones:
    """A pavement of rounded stones that repeats every tile; a variant reshuffles the stones in the middle."""

    def __init__(self, seed, cells, variant=None, merge=0.35, stretch=1.0):
        common, own = dice('stones', seed), dice('stones', seed, variant)
        step = SIZE / cells
        self.points, self.group, self.tone = [], [], []
        for j in range(cells):
            for i in range(cells):
                # The first row and column lie on the tile's edge: these stones are shared by all variants.
                inner = i > 0 and j > 0
                random = own if inner else common
                jitter = random.uniform(-0.24, 0.24, 2)
                self.points.append(((i + jitter[0]) * step, (j + jitter[1]) * step))
                joins = random.random() < merge and i > 1 and inner
                self.group.append(self.group[-1] if joins else len(self.points))
                tone = random.uniform(-1, 1) * (1 if inner else 0.5)
                self.tone.append(self.tone[-1] if joins else tone)
        self.points, self.group, self.tone = map(np.array, (self.points, self.group, self.tone))
        self.stretch = stretch

    def at(self, x, y):
        """For each pixel: the stone's tone -1..1, the distance to its joint, and the light on its curve."""
        dx = (x[..., None] - self.points[:, 0] + SIZE / 2) % SIZE - SIZE / 2
        dy = ((y[..., None] - self.points[:, 1] + SIZE / 2) % SIZE - SIZE / 2) * self.stretch
        away = np.hypot(dx, dy)
        nearest = away.argmin(-1)
        pick = lambda table: np.take_along_axis(table, nearest[..., None], -1)[..., 0]
        own_x, own_y, own = pick(dx), pick(dy), pick(away)
        others = np.where(self.group == self.group[nearest][..., None], 1e9, away)
        second = others.argmin(-1)[..., None]
        gap_x, gap_y = own_x - np.take_along_axis(dx, second, -1)[..., 0], own_y - np.take_along_axis(dy, second, -1)[..., 0]
        joint = (np.take_along_axis(others, second, -1)[..., 0] ** 2 - own ** 2) / (2 * np.hypot(gap_x, gap_y) + 1e-6)
        # The side that looks to the lamp is the one whose neighbour lies to the upper left.
        facing = (gap_x * LIGHT[0] - gap_y * LIGHT[1]) / (np.hypot(gap_x, gap_y) + 1e-6) / 0.784
        return self.tone[nearest], joint, facing


class Flagstones(Stones):
    """Worn flagstones of many sizes. Those that cross the tile's edge are shared by all variants, but reach inwards
    as each variant likes: where one tile ends and the next begins can't be seen."""

    EDGE = [(5, -5), (22, 5), (38, -4), (54, 6), (-6, 13), (5, 30), (-5, 45)]

    def __init__(self, seed, variant):
        self.stretch = 1.15
        common, own = dice('flagstones', seed), dice('flagstones', seed, variant)
        self.points = [tuple(p + common.uniform(-0.5, 0.5, 2)) for p in self.EDGE]
        tones = [common.uniform(-0.3, 0.3) for _ in self.points]
        space = own.uniform(12, 16)
        for _ in range(900):
            point = own.uniform(0, SIZE, 2)
            gap = space + own.uniform(-2.5, 2.5)
            away = [np.hypot(*((point - p + SIZE / 2) % SIZE - SIZE / 2)) for p in self.points]
            if min(away) >= gap and min(*point, *(SIZE - point)) > 5:
                self.points.append(tuple(point))
                tones.append(float(np.clip(own.normal(0, 0.42), -1, 1)))
        self.points = np.array(self.points)
        self.group = np.arange(len(self.points))
        self.tone = np.array(tones)
        # Some neighbours are one large stone; no stone joins two that cross the edge.
        for i in range(len(self.EDGE), len(self.points)):
            away = np.hypot(*((self.points - self.points[i] + SIZE / 2) % SIZE - SIZE / 2).T)
            away[i] = 99
            other = int(away.argmin())
            if own.random() < 0.42 and (self.group == self.group[other]).sum() < 3 and self.group[i] == i \
                    and (self.group == i).sum() == 1:
                self.group[i], self.tone[i] = self.group[other], self.tone[other]
