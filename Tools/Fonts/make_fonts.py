#!/usr/bin/python3
"""Writes the fonts of the game to Resources/, cut down to the characters that it can show.

Run it again when texts with new characters have come in: it reads all texts of the game itself."""

import re
from pathlib import Path

from fontTools.fontBuilder import FontBuilder
from fontTools.pens.ttGlyphPen import TTGlyphPen
from fontTools.subset import Options, Subsetter
from fontTools.ttLib import TTCollection, TTFont

from pixel_letters import LETTERS, contours

ROOT = Path(__file__).resolve().parents[2]
OUTPUT = ROOT / "Resources" / "Fonts"
LATIN_OUTPUT = ROOT / "Resources" / "Fonts & Materials"

CHINESE = Path("/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc")
PHONETIC = Path("/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf")
LATIN = Path("/usr/share/fonts/truetype/liberation2/LiberationSans-Regular.ttf")
LICENCES = Path("/usr/share/doc")

TEXT_FILES = {".json", ".txt", ".csv", ".h", ".cpp", ".def", ".md"}
ASCII = "".join(map(chr, range(0x20, 0x7F)))
PUNCTUATION = "【】（）《》「」『』〔〕〈〉＜＞、，。：；！？…—–·×→←↑↓°•‘’“”％＋－＝／～￥　"
SIGNS = "◆◇▶▼◀▲✓✗★☆●○■□→←↑↓•"
PHONETIC_LETTERS = (
    "ˈˌːˑəɚɝɨʉɪʏʊøœɐɑɒʌæɛɜɞɔɤɯẽĩũỹŋɱɲɳɴβðɸθʃʒɕʑçʝɣχʁħʕʜʢʋɹɻɰɥɫɬɮʎʟɡɢʔʡǃǀǁǂʘʤʧʣʦʰʲʷˠˤ"
    + "".join(map(chr, (0x303, 0x308, 0x30A, 0x329, 0x32F, 0x32A, 0x33A, 0x33B,
                        0x31C, 0x339, 0x31E, 0x31F, 0x320, 0x334))))
LATIN_LETTERS = "".join(map(chr, range(0xA0, 0x180)))      # as in café and naïve


def everyday_chinese():
    """The 6763 ideographs of GB 2312: whatever a modern Chinese text is likely to hold."""
    table = (bytes([high, low]) for high in range(0xB0, 0xF8) for low in range(0xA1, 0xFF))
    return "".join(pair.decode("gb2312", errors="ignore") for pair in table)


def characters_in(folder):
    found = set()
    for path in sorted(folder.rglob("*")):
        if path.suffix in TEXT_FILES and path.is_file():
            found.update(path.read_text(encoding="utf-8", errors="ignore"))
    return {c for c in found if c.isprintable() and ord(c) >= 0x20}


def cut(font, characters, features, hinting=False):
    """Leaves only these characters and drops what the engine never reads."""
    options = Options(hinting=hinting, layout_features=features, name_IDs=[0, 1, 2, 3, 4, 5, 6, 13, 14],
                      notdef_outline=True, glyph_names=False, legacy_kern=False)
    options.drop_tables += ["vhea", "vmtx", "VORG", "BASE", "FFTM", "DSIG"]
    subsetter = Subsetter(options)
    subsetter.populate(text="".join(characters))
    subsetter.subset(font)
    return font


def write_licence(package, licence, target, copyright_note):
    """The licence's text out of Debian's copyright file, with the font's own copyright line above it."""
    text = (LICENCES / package / "copyright").read_text(encoding="utf-8")
    section = re.search(rf"^License: {re.escape(licence)}\n((?: .*\n?)+)", text, re.M).group(1)
    lines = [line[1:] if line.strip() != "." else "" for line in section.rstrip("\n").split("\n")]
    target.write_text(copyright_note.strip() + "\n\n" + "\n".join(lines) + "\n", encoding="utf-8")


def make_pixel_font(target):
    """The letters are 8 of an em's 15 pixels high, and raised so that they stand in the middle of their line."""
    pixel, em, lift = 100, 15, 2
    names = {ord(" "): "space"} | {ord(c): f"pixel{ord(c):02X}" for c in LETTERS}
    glyphs, widths = {}, {}
    pen = TTGlyphPen(None)
    for name in (".notdef", "space"):
        glyphs[name], widths[name] = pen.glyph(), (4 * pixel, 0)
    for letter, rows in LETTERS.items():
        pen = TTGlyphPen(None)
        for contour in contours(rows):
            points = [(x * pixel, (y + lift) * pixel) for x, y in contour]
            pen.moveTo(points[0])
            for point in points[1:]:
                pen.lineTo(point)
            pen.closePath()
        name = names[ord(letter)]
        glyphs[name], widths[name] = pen.glyph(), ((len(rows[0]) + 1) * pixel, 0)

    builder = FontBuilder(em * pixel, isTTF=True)
    builder.setupGlyphOrder(list(glyphs))
    builder.setupCharacterMap(names)
    builder.setupGlyf(glyphs)
    builder.setupHorizontalMetrics(widths)
    builder.setupHorizontalHeader(ascent=13 * pixel, descent=-2 * pixel)
    builder.setupNameTable({"familyName": "Vellumkeep Damage", "styleName": "Regular"})
    builder.setupOS2(sTypoAscender=13 * pixel, sTypoDescender=-2 * pixel,
                     usWinAscent=13 * pixel, usWinDescent=2 * pixel)
    builder.setupPost()
    builder.font["head"].created = builder.font["head"].modified = 0
    builder.font.recalcTimestamp = False
    builder.save(target)


def main():
    in_texts = set().union(*(characters_in(ROOT / name) for name in ("Resources", "StreamingAssets", "Scripts")))
    wanted = in_texts | set(ASCII + PUNCTUATION + SIGNS + LATIN_LETTERS + PHONETIC_LETTERS)

    OUTPUT.mkdir(parents=True, exist_ok=True)
    LATIN_OUTPUT.mkdir(parents=True, exist_ok=True)

    family = TTCollection(CHINESE).fonts
    chinese = next(font for font in family if font["name"].getDebugName(1) == "Noto Sans CJK SC")
    phonetic = TTFont(PHONETIC, recalcTimestamp=False)
    chinese.recalcTimestamp = False
    has_chinese, has_phonetic = set(chinese.getBestCmap()), set(phonetic.getBestCmap())
    missing = sorted(c for c in wanted if ord(c) not in has_chinese | has_phonetic)
    if missing:
        print("No font has:", " ".join(f"{c} U+{ord(c):04X}" for c in missing))

    # Without the few phonetic letters that the Chinese font has, all letters of a transcription come from one font.
    # Hints keep small ideographs sharp.
    cut(chinese, (wanted | set(everyday_chinese())) - set(PHONETIC_LETTERS), ["kern", "pwid", "ccmp"], hinting=True)
    chinese.save(OUTPUT / "NotoSansSC-Regular.otf")
    write_licence("fonts-noto-cjk", "SIL-1.1", OUTPUT / "NotoSansSC-Regular.licence.txt",
                  "Noto Sans CJK SC, cut down to the characters used here.\n" + chinese["name"].getDebugName(0))

    ideographs = set(everyday_chinese())
    cut(phonetic, {c for c in wanted if c not in ideographs}, ["kern", "mark", "mkmk", "ccmp"])
    phonetic.save(OUTPUT / "DejaVuSans.ttf")
    write_licence("fonts-dejavu-core", "bitstream-vera", OUTPUT / "DejaVuSans.licence.txt",
                  "DejaVu Sans, cut down to the characters used here.\n" + phonetic["name"].getDebugName(0))

    # Its licence reserves the name for the unchanged font.
    (LATIN_OUTPUT / "LiberationSans SDF.ttf").write_bytes(LATIN.read_bytes())
    write_licence("fonts-liberation2", "SIL-OFL-1.1", LATIN_OUTPUT / "LiberationSans SDF.licence.txt",
                  "Liberation Sans, unchanged.\n" + TTFont(LATIN)["name"].getDebugName(0).replace(
                      "Red Hat, Inc.", "Red Hat, Inc. with Reserved Font Name Liberation."))

    make_pixel_font(OUTPUT / "vellumkeep-damage.ttf")

    for path in sorted([*OUTPUT.glob("*.?tf"), *LATIN_OUTPUT.glob("*.ttf")]):
        print(f"{path.stat().st_size / 1024:7.0f} KB  {path.relative_to(ROOT)}  "
              f"{len(TTFont(path).getBestCmap())} characters")


if __name__ == "__main__":
    main()
