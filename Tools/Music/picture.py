#!/usr/bin/python3
"""Draws a piece as a picture: which instrument plays what, chords, loudness and spectrum over time.

picture.py piece FILE.png [--from FOLDER] [--bars FIRST-LAST]"""

import argparse
import colorsys
import pathlib
import sys

sys.dont_write_bytecode = True

import numpy as np
from PIL import Image, ImageDraw

import make
import studio

WIDTH, LEFT = 2200, 110
LOW, HIGH, ROW = 24, 98, 9
NIGHT, GRID, TEXT = (18, 24, 41), (44, 54, 82), (220, 226, 240)


def roll(piece, first, last):
    start, end = piece.beat(first), piece.beat(last + 1)
    across = lambda beat: LEFT + (beat - start) * (WIDTH - LEFT) / (end - start)
    height = 40 + (HIGH - LOW) * ROW + 40
    image = Image.new('RGB', (WIDTH, height), NIGHT)
    draw = ImageDraw.Draw(image, 'RGBA')
    up = lambda pitch: 40 + (HIGH - pitch) * ROW

    for pitch in range(LOW, HIGH):
        if pitch % 12 == 0:
            draw.line((LEFT, up(pitch) + ROW, WIDTH, up(pitch) + ROW), GRID)
            draw.text((LEFT - 24, up(pitch) - 1), f'C{pitch // 12 - 1}', TEXT)
    for bar in range(first, last + 1):
        x = across(piece.beat(bar))
        draw.line((x, 24, x, height - 40), (90, 100, 140) if bar in piece.sections else GRID)
        draw.text((x + 2, 24), str(bar), GRID if (bar - 1) % 4 else TEXT)
        if bar in piece.sections:
            draw.text((x + 2, 2), piece.sections[bar], (255, 207, 92))
    for beat, _, chord in piece.harmony:
        if start <= beat < end:
            draw.text((across(beat) + 2, 12), chord.symbol, (140, 200, 255))

    order = sorted(range(len(piece.parts)), key=lambda i: piece.parts[i].role != '', reverse=False)
    for rank, index in enumerate(order):
        part = piece.parts[index]
        shade = .95 if part.role else .62
        colour = tuple(int(255 * c) for c in colorsys.hsv_to_rgb(index * .381 % 1, .75 if part.role else .45, shade))
        draw.text((2, 44 + 12 * index), part.name, colour)
        for note in part.notes:
            if start <= note.start < end:
                x, right = across(note.start), across(min(end, note.end))
                if part.instrument.drums:
                    y = height - 38 + (note.pitch * 7 % 36)
                    draw.rectangle((x, y, x + 2, y + 2), colour + (int(255 * min(1, note.force)),))
                else:
                    y = up(note.pitch)
                    draw.rectangle((x, y + (0 if part.role else 2), max(x + 2, right - 2), y + ROW - (2 if part.role else 4)),
                                   colour + (int(80 + 175 * min(1, note.force)),))
    return image


def sound(file):
    """Above: short-term loudness from -40 to -8 LUFS; below: the spectrum from 40 Hz to 16 kHz."""
    wave = studio.unpack(file).mean(1)
    columns, window = WIDTH - LEFT, 8192
    image = np.zeros((300, WIDTH, 3), np.uint8) + np.array(NIGHT, np.uint8)
    bands = np.geomspace(40, 16000, 201) * window / studio.RATE
    padded = np.pad(wave, window)
    shape = np.hanning(window)
    for column in range(columns):
        at = int(column / columns * len(wave)) + window // 2
        power = np.abs(np.fft.rfft(padded[at:at + window] * shape)) ** 2
        total = np.concatenate(([0], np.cumsum(power)))
        grid = np.interp(bands, np.arange(len(total)), total)
        level = np.clip((10 * np.log10(np.diff(grid) + 1e-6) + 15) / 65, 0, 1)[::-1]
        image[100:, LEFT + column] = np.stack((255 * level ** .8, 255 * level ** 2, 255 * np.sin(np.pi * level) * .7), 1)
        piece = padded[at - window // 2:][:2 * window]
        loud = 10 * np.log10((piece ** 2).mean() + 1e-9)
        image[int(np.clip((-8 - loud) / 32 * 98, 0, 98)):99, LEFT + column] = (255, 207, 92)
    return Image.fromarray(image)


def main():
    arguments = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    arguments.add_argument('piece', choices=make.names())
    arguments.add_argument('file')
    arguments.add_argument('--from', dest='folder', type=pathlib.Path, default=make.AUDIO)
    arguments.add_argument('--bars', help='only these, larger')
    options = arguments.parse_args()

    piece = make.load(options.piece)
    first, last = map(int, options.bars.split('-')) if options.bars else (1, piece.bars)
    pictures = [roll(piece, first, last)]
    file = options.folder / (options.piece + '.ogg')
    if file.exists() and not options.bars:
        pictures.append(sound(file))
    sheet = Image.new('RGB', (WIDTH, sum(p.height for p in pictures)))
    top = 0
    for picture in pictures:
        sheet.paste(picture, (0, top))
        top += picture.height
    sheet.save(options.file)


if __name__ == '__main__':
    main()
