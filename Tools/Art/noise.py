"""Random values that come out the same on every run and every machine."""

import numpy as np


def dice(*seed):
    """A generator for one picture: pass its name or number."""
    number = 0x9E3779B9
    for part in seed:
        for byte in str(part).encode() + b'/':
            number = (number ^ byte) * 0x01000193 & 0xFFFFFFFF
    return np.random.Generator(np.random.PCG64(number))


def clouds(seed, size, period=None):
    """Smooth noise in 0..1 as a function of x and y, with blobs of `size` pixels.
    With a period in pixels (a multiple of the size) it repeats without a seam."""
    cells = round(period / size) if period else 256
    table = dice('clouds', seed).random((cells, cells))

    def value(x, y):
        u, v = np.asarray(x) / size, np.asarray(y) / size
        i, j = np.floor(u).astype(int), np.floor(v).astype(int)
        fu, fv = u - i, v - j
        fu, fv = fu * fu * (3 - 2 * fu), fv * fv * (3 - 2 * fv)
        at = lambda a, b: table[b % cells, a % cells]
        return ((at(i, j) * (1 - fu) + at(i + 1, j) * fu) * (1 - fv)
                + (at(i, j + 1) * (1 - fu) + at(i + 1, j + 1) * fu) * fv)
    return value


def turbulence(seed, size, octaves=3, period=None):
    """Clouds within clouds, 0..1."""
    layers = [clouds((seed, k), size / 2 ** k, period) for k in range(octaves)]
    total = sum(0.5 ** k for k in range(octaves))
    return lambda x, y: sum(0.5 ** k * layer(x, y) for k, layer in enumerate(layers)) / total
