#!/usr/bin/python3
"""Checks the texts that the game tells: the tales of the monster codex and the opening story.

    check_stories.py          lists broken rules; status 1 when there are any
    check_stories.py --echo   also lists phrases that stand in two tales, for the writer to judge

The tales stand in Scripts/Data/Codex/MonsterCodexStories.cpp, the opening in Scripts/Tutorial/TutorialStoryTexts.cpp:
one raw string a text, a blank line between paragraphs. The heading of each letter names its power and the
words that every one of its tales must hold.
"""
import re
import sys
from collections import defaultdict
from pathlib import Path

SCRIPTS = Path(__file__).resolve().parents[2] / "Scripts"
TALES = SCRIPTS / "Data" / "Codex" / "MonsterCodexStories.cpp"
OPENING = SCRIPTS / "Tutorial" / "TutorialStoryTexts.cpp"

TIERS = 4
LENGTHS = range(350, 801)               # UTF-16 units
OPENING_LENGTHS = [116, 112, 128]
RANKS = ["小兵", "精锐", "魔将", "兵王"]
# Words that every tale must hold: the god's core, the relic, the enemy, the player.
FRAME = ["神核", "法宝", "魔王", "你"]
LETTER = re.compile(r"^// ==== ([a-t]) · (\S+) · (.+) ====$", re.M)
TEXT = re.compile(r'R"\((.*?)\)"', re.S)
ALLOWED = re.compile(r"[一-鿿A-Za-z，。、：；！？…「」『』 \n]")
# The shortest sentence and the shortest phrase, in characters, that count as repeated; cries like "「more。」" may recur.
SENTENCE, ECHO = 6, 9


def units(text):
    return len(text.encode("utf-16-le")) // 2


def plain_faults(text):
    strange = sorted({c for c in text if not ALLOWED.match(c)})
    if strange:
        yield "characters " + " ".join(strange)
    try:
        re.sub("[「」『』]", "", text).encode("gb2312")
    except UnicodeEncodeError as error:
        yield "not simplified Chinese: " + text[error.start:error.end]
    if text != text.strip() or "\n\n\n" in text or "  " in text:
        yield "stray blanks or lines"
    if text.count("「") != text.count("」"):
        yield "an open quotation"
    glued = re.search(r"[一-鿿][A-Za-z]|[A-Za-z][一-鿿]", text)
    if glued:
        yield "no blank between " + glued.group()


def tale_faults(text, tier, power, words):
    if units(text) not in LENGTHS:
        yield f"{units(text)} units long"
    yield from plain_faults(text)
    for needed in [power, RANKS[tier], *FRAME]:
        if needed not in text:
            yield "lacks " + needed
    for word in words:
        if not re.search(rf"\b{word}\b", text):
            yield "lacks " + word
    if "你" not in text.split("\n\n")[-1]:
        yield "doesn't end on the player"


def repeated(tales, pieces):
    """Pieces of text that several tales hold, each with the places."""
    places = defaultdict(list)
    for name, text in tales.items():
        for piece in pieces(text):
            places[piece].append(name)
    return {piece: names for piece, names in places.items() if len(names) > 1}


def sentences(text):
    return [s for s in re.split(r"[。！？…\n「」]+", text) if len(s) >= SENTENCE]


def turns(text):
    return {text[i:i + ECHO] for i in range(len(text) - ECHO) if not re.search(r"[\n「」]", text[i:i + ECHO])}


def main():
    findings = []
    parts = LETTER.split(TALES.read_text("utf-8"))[1:]
    tales = {}
    for letter, power, words, body in zip(*[iter(parts)] * 4):
        texts = TEXT.findall(body)
        if len(texts) != TIERS:
            findings.append(f"{letter}: {len(texts)} tales")
        for tier, text in enumerate(texts[:TIERS]):
            tales[f"{letter}{tier}"] = text
            findings += [f"{letter}{tier}: {fault}" for fault in tale_faults(text, tier, power, words.split(", "))]
    if "".join(parts[::4]) != "abcdefghijklmnopqrst":
        findings.append("the letters are not a to t in order")

    pages = TEXT.findall(OPENING.read_text("utf-8"))
    if [units(page) for page in pages] != OPENING_LENGTHS:
        findings.append(f"opening: {[units(page) for page in pages]} units, not {OPENING_LENGTHS}")
    for number, page in enumerate(pages, 1):
        tales[f"page {number}"] = page
        findings += [f"page {number}: {fault}" for fault in plain_faults(page)]
        if page.count("\n\n") != 1 or page.count("\n") != 2:
            findings.append(f"page {number}: not two paragraphs")

    findings += [f"{', '.join(names)}: {text}" for text, names in repeated(tales, sentences).items()]
    if "--echo" in sys.argv[1:]:
        for text, names in repeated(tales, turns).items():
            print(f"echo in {', '.join(names)}: {text}")
    for finding in findings:
        print(finding)
    print(f"{len(tales)} texts, {sum(map(units, tales.values()))} units, {len(findings)} faults")
    sys.exit(1 if findings else 0)


if __name__ == "__main__":
    main()
