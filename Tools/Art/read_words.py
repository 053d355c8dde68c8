#!/usr/bin/python3
"""Lets a text recogniser read a book's words in monster letters, and tells which letters it takes for others.

Learners have to read these words at a glance in the middle of a fight. Run it when a letter was redrawn:

    sudo apt-get install tesseract-ocr
    Tools/Art/read_words.py [book]       # vocab_02_junior, as long as no other is named

The words stand as word bosses do: letters 0.88 u apart, 1.2 u wide. Monsters are seen nearer than bosses."""

import collections
import csv
import difflib
import multiprocessing
import os
import pathlib
import subprocess
import sys
import tempfile

from PIL import Image, ImageOps

sys.dont_write_bytecode = True
import palette
from sheet import PIXELS_PER_UNIT, RESOURCES, at_game_size

WIDTH, ADVANCE = 1.2, 0.88  # of a boss's letter, in units
BOOKS = RESOURCES.parent / 'StreamingAssets/dict'
ENLARGED = 2  # the recogniser is made for print, whose letters have more pixels
# Name, folder of the letters, how near they are and what the game tints them with.
LOOKS = [('small letters', 'lowercase_letter', 1.4, None),
         ('boss words', 'lowercase_letter', 1, palette.AMBER.lstrip('#')),
         ('capitals', 'upercase_letter', 1.4, None)]


def words_of(book):
    with open(BOOKS / f'{book}.csv', encoding='utf-8-sig') as rows:
        words = {row[0] for row in csv.reader(rows)}
    return sorted(w for w in words if w.isascii() and w.isalpha() and w.islower() and 3 <= len(w) <= 10)


def line_of(word, letters, zoom):
    """The word on the cave floor, then dark on light, as a page is."""
    advance, size = ADVANCE * PIXELS_PER_UNIT * zoom, letters[word[0]].width
    margin = size // 4
    line = Image.new('RGBA', (round(advance * (len(word) - 1)) + size + 2 * margin, size + 2 * margin), palette.FLOOR)
    for place, letter in enumerate(word):
        line.alpha_composite(letters[letter], (round(advance * place) + margin, margin))
    return ImageOps.invert(line.convert('L')).resize((line.width * ENLARGED, line.height * ENLARGED), Image.BICUBIC)


def recognised(pictures):
    with tempfile.TemporaryDirectory() as folder:
        names = [f'{folder}/{number}.png' for number in range(len(pictures))]
        for name, picture in zip(names, pictures):
            picture.save(name)
        pathlib.Path(folder, 'pages').write_text('\n'.join(names))
        command = ['tesseract', f'{folder}/pages', 'stdout', '--psm', '8']  # 8: each picture is one word
        pages = subprocess.run(command, env=os.environ | {'OMP_THREAD_LIMIT': '1'}, check=True, text=True,
                               stdout=subprocess.PIPE, stderr=subprocess.DEVNULL).stdout.split('\f')
    return [''.join(c for c in page if c.isalpha()) for page in pages[:len(pictures)]]


def mistaken(word, text):
    """The word's letters that weren't read, each with what stands there instead."""
    for change, start, end, other, other_end in difflib.SequenceMatcher(None, word, text, False).get_opcodes():
        if change in ('replace', 'delete'):
            for place in range(start, end):
                yield word[place], text[other:other_end][place - start:place - start + 1] or 'nothing'


def report(look, words, pool):
    name, folder, zoom, tint = look
    if folder == 'upercase_letter':
        words = [word.upper() for word in words]
    letters = {letter: at_game_size(Image.open(RESOURCES / f'Art/Monster/{folder}/{letter}.png').convert('RGBA'), WIDTH, zoom, tint)
               for letter in set(''.join(words))}
    lines = [line_of(word, letters, zoom) for word in words]
    texts = [text for part in pool.map(recognised, [lines[i:i + 100] for i in range(0, len(lines), 100)]) for text in part]
    texts = [text.upper() if words[0].isupper() else text.lower() for text in texts]

    print(f'{name}: {sum(map(str.__eq__, words, texts)) / len(words):.1%} of {len(words)} words are read')
    seen, missed = collections.Counter(''.join(words)), collections.defaultdict(collections.Counter)
    for word, text in zip(words, texts):
        for letter, other in mistaken(word, text):
            missed[letter][other] += 1
    for letter, others in sorted(missed.items(), key=lambda entry: -entry[1].total() / seen[entry[0]])[:6]:
        print(f'  {letter} missed {others.total() / seen[letter]:.1%} of {seen[letter]}: '
              + ', '.join(f'{other} {count}' for other, count in others.most_common(4)))


def main():
    words = words_of(sys.argv[1] if len(sys.argv) > 1 else 'vocab_02_junior')
    with multiprocessing.Pool(4) as pool:
        for look in LOOKS:
            report(look, words, pool)


if __name__ == '__main__':
    main()
