#!/usr/bin/python3
"""Draws sounds as pictures, pitch upwards and time to the right, side by side on the same scale.

sheet.py PICTURE NAME-PATTERN ...      sheet.py /tmp/sheet.png 'ui_*' pickup_gold"""

import fnmatch
import pathlib
import sys

import numpy as np
from PIL import Image, ImageDraw
from scipy import signal

from check import FOLDER, read

HEIGHT, WIDE, SECONDS = 150, 1500, 0.0045     # pixels of a picture, of the sheet; seconds a pixel
LOWEST, HIGHEST = 60, 16000


def picture(samples, rate):
    hop = int(SECONDS * rate)
    _, _, power = signal.stft(np.pad(samples, (0, 2048)), rate, nperseg=1024, noverlap=1024 - hop, nfft=4096, boundary='zeros')
    rows = np.geomspace(HIGHEST, LOWEST, HEIGHT) / (rate / 4096)
    level = 20 * np.log10(np.abs(power[rows.astype(int)]) + 1e-6)
    level = np.clip((level + 80) / 55, 0, 1)[:, :int(len(samples) / hop) + 2]
    colour = np.stack([level ** 1.2, level ** 2 * 0.9, 0.25 + 0.5 * np.sin(level * 3)], axis=-1)
    image = Image.fromarray((np.clip(colour, 0, 1) * 255).astype('u1'))
    strip = Image.new('RGB', (image.width, HEIGHT + 44), (12, 14, 24))
    strip.paste(image, (0, 12))
    draw = ImageDraw.Draw(strip)
    for x in range(image.width):
        part = samples[x * hop:(x + 1) * hop]
        if len(part):
            draw.line([(x, HEIGHT + 28 - 28 * part.max()), (x, HEIGHT + 28 - 28 * part.min())], (150, 220, 170))
    for pitch in (250, 1000, 4000):
        y = 12 + HEIGHT * np.log(HIGHEST / pitch) / np.log(HIGHEST / LOWEST)
        draw.line([(0, y), (3, y)], (255, 255, 255))
    return strip


def main():
    target, *patterns = sys.argv[1:]
    names = sorted(p.stem for p in pathlib.Path(FOLDER).glob('*.wav') if any(fnmatch.fnmatch(p.stem, x) for x in patterns))
    places, x, y = [], 0, 0
    for name in names:
        strip = picture(*read(name))
        width = max(strip.width, len(name) * 6) + 8
        if x + width > WIDE:
            x, y = 0, y + HEIGHT + 50
        places.append((strip, name, x, y))
        x += width
    sheet = Image.new('RGB', (WIDE, y + HEIGHT + 50), (40, 44, 60))
    draw = ImageDraw.Draw(sheet)
    for strip, name, x, y in places:
        sheet.paste(strip, (x, y))
        draw.text((x + 1, y), name, (255, 255, 255))
    sheet.save(target)


if __name__ == '__main__':
    main()
