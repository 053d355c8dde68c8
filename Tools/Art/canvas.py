"""The canvas that shapes are painted on: hard pixels, few shades, light from the upper left."""

import numpy as np
from PIL import Image

import palette
from palette import rgb

LIGHT = np.array([-0.48, 0.62, 0.62])  # towards the lamp: x right, y up, z to the viewer


def blur(values, radius):
    """A soft box blur; keeps the borders."""
    radius = int(round(radius))
    if radius < 1:
        return values
    for axis in (0, 1):
        for _ in range(2):
            padded = np.pad(values, [(radius + 1, radius) if a == axis else (0, 0) for a in (0, 1)], 'edge')
            total = np.cumsum(padded, axis)
            n = 2 * radius + 1
            values = (np.take(total, range(n, total.shape[axis]), axis)
                      - np.take(total, range(0, total.shape[axis] - n), axis)) / n
    return values


class Canvas:
    """width and height are the file's pixels. With pixel=2 every drawn pixel covers 2 x 2 of
    them; sizes and positions stay in the file's pixels either way."""

    def __init__(self, width, height, pixel=1):
        self.width, self.height, self.pixel = width, height, pixel
        columns, rows = width // pixel, height // pixel
        self.x, self.y = np.meshgrid((np.arange(columns) + 0.5) * pixel - width / 2,
                                     height / 2 - (np.arange(rows) + 0.5) * pixel)
        self.colour = np.zeros((rows, columns, 3))
        self.alpha = np.zeros((rows, columns))

    # --- painting ---

    def paint(self, shape, shades, outline=0, line=None, round=None, light=0.0, texture=None, alpha=1.0):
        """Paints a shape as a solid body.

        shades:  a ramp from dark to light, or one flat colour
        outline: width of the dark line outside its edge
        line:    its colour (default: the house outline; a ramp's darkest shade makes a soft inner line)
        round:   pixels from the edge over which the surface curves (default: all the way, like a ball)
        light:   moves the shading: +0.2 is about one step brighter
        texture: function of x and y, 0..1, that roughens the light by up to one step
        """
        distance = shape.distance(self.x, self.y)
        if outline:
            self.put(distance < outline, rgb(line or palette.OUTLINE), alpha)
        inside = distance < 0
        if isinstance(shades, str):
            self.put(inside, rgb(shades), alpha)
        elif inside.any():
            lit = self.shading(distance, round) + light
            if texture:
                lit = lit + 0.25 * (texture(self.x, self.y) - 0.5)
            table = np.array([rgb(c) for c in shades])
            step = np.clip((lit * len(shades)).astype(int), 0, len(shades) - 1)
            self.put(inside, table[step], alpha)
        return self

    def fade(self, shape, colour, reach, strength=1.0, steps=4):
        """Light around a shape: bands of alpha that thin out over `reach` pixels, under what is there."""
        near = np.clip(1 - np.maximum(shape.distance(self.x, self.y), 0) / reach, 0, 1) ** 1.5
        self.under(rgb(colour), np.ceil(near * steps) / steps * strength)
        return self

    def rim(self, width=1, colour=palette.OUTLINE, alpha=1.0):
        """The dark line around everything painted so far: last step of every figure."""
        solid = self.alpha > 0.5
        reach = max(1, int(-(-width // self.pixel)))
        grown = solid.copy()
        for dy in range(-reach, reach + 1):
            for dx in range(-reach, reach + 1):
                if dx * dx + dy * dy <= (width / self.pixel + 0.3) ** 2:
                    grown |= shifted(solid, dx, dy)
        self.under(rgb(colour), np.where(grown, alpha, 0.0))
        return self

    def erase(self, shape):
        self.alpha[shape.distance(self.x, self.y) < 0] = 0
        return self

    def stamp(self, other):
        """Lays another canvas of the same size over this one."""
        self.put(other.alpha > 0, other.colour, other.alpha)
        return self

    # --- light ---

    def shading(self, distance, round=None):
        """Brightness 0..1 of a rounded surface with that outline."""
        depth = max(float(-distance.min()), 1e-6)
        round = min(round or depth, depth) if depth > 0 else 1
        inward = np.clip(-distance / round, 0, 1)
        soft = blur(distance, max(1, min(3, depth / self.pixel / 4)))
        down, right = np.gradient(soft, self.pixel)
        tilt = np.sqrt(1 - inward ** 2) if round > 2 * self.pixel else 1 - inward
        nx, ny = right * tilt, -down * tilt
        nz = np.sqrt(np.clip(1 - nx ** 2 - ny ** 2, 0, 1))
        return 0.5 + 0.5 * (nx * LIGHT[0] + ny * LIGHT[1] + nz * LIGHT[2]) * 0.98 - 0.08

    # --- result ---

    def image(self):
        """Straight alpha, colours kept only where something is seen."""
        pixels = np.dstack([self.colour, self.alpha])
        pixels[self.alpha <= 0] = 0
        picture = Image.fromarray(np.rint(np.clip(pixels, 0, 1) * 255).astype(np.uint8), 'RGBA')
        return picture.resize((self.width, self.height), Image.NEAREST) if self.pixel > 1 else picture

    def put(self, where, colour, alpha=1.0):
        """Colours, one or one for each pixel, over what is there."""
        top = np.where(where, alpha, 0.0)
        rest = self.alpha * (1 - top)
        total = top + rest
        weight = np.divide(top, total, out=np.zeros_like(total), where=total > 0)[..., None]
        self.colour = np.where(total[..., None] > 0, colour * weight + self.colour * (1 - weight), 0)
        self.alpha = total

    def under(self, colour, alpha):
        below = alpha * (1 - self.alpha)
        total = self.alpha + below
        weight = np.divide(below, total, out=np.zeros_like(total), where=total > 0)[..., None]
        self.colour = np.where(total[..., None] > 0, np.array(colour) * weight + self.colour * (1 - weight), 0)
        self.alpha = total


def shifted(values, dx, dy):
    """The picture moved right and down, empty where nothing comes from."""
    result = np.zeros_like(values)
    h, w = values.shape[:2]
    result[max(dy, 0):h + min(dy, 0), max(dx, 0):w + min(dx, 0)] = \
        values[max(-dy, 0):h + min(-dy, 0), max(-dx, 0):w + min(-dx, 0)]
    return result
