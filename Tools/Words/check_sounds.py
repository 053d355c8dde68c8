#!/usr/bin/python3
"""Compares our transcriptions with the pronouncing lexicon of the Debian package festlex-cmu.

    check_sounds.py [LETTER ...]          the words of these letters, or all
    check_sounds.py --lexicon FILE ...    another lexicon, one "WORD  W ER1 D" a line;
                                          such a one also tells main from side stress

Lists each word whose sounds, syllables or stress differ, or that the lexicon lacks, except
where sounds-decided.tsv holds the same transcription of the word, with the reason for it.
"""
import re
import sys
from collections import defaultdict
from pathlib import Path

sys.dont_write_bytecode = True
from make_books import Row  # noqa: E402

HERE = Path(__file__).resolve().parent
FESTIVAL = Path("/usr/share/festival/dicts/cmu/cmudict-0.4.out")

VOWELS = {
    "iː": "iy", "i": "iy", "ɪ": "ih", "e": "eh", "æ": "ae", "ɑː": "aa", "ɔː": "ao", "ʌ": "ah",
    "ʊ": "uh", "uː": "uw", "u": "uw", "ə": "ax", "ɝː": "er", "ɚ": "er", "ər": "er",
    "eɪ": "ey", "aɪ": "ay", "ɔɪ": "oy", "aʊ": "aw", "oʊ": "ow",
}
CONSONANTS = {
    "tʃ": "ch", "dʒ": "jh", "ð": "dh", "θ": "th", "ʃ": "sh", "ʒ": "zh", "ŋ": "ng", "ɡ": "g",
    "j": "y", "h": "hh", **{c: c for c in "bdfklmnprstvwz"},
}
OURS = re.compile("[ˈˌ]|" + "|".join(sorted([*VOWELS, *CONSONANTS], key=len, reverse=True)) + "|.")
BARE_R_COLOR = re.compile("ər(?![aeiouæɑɔəɚɝɪʊʌ])")  # wrong: ər is written only before a vowel, else ɚ
SHOWN = {phone: sign for sign, phone in [*VOWELS.items(), *CONSONANTS.items()]}
VOWEL_PHONES = set(VOWELS.values())

# Pairs of vowels that count as the same, since speakers and lexicons use either.
SAME_ANYWHERE = [{"aa", "ao"}]
SAME_BEFORE_R = [{"eh", "ae"}, {"eh", "ey"}, {"ih", "iy"}, {"uh", "uw"}, {"uh", "ao"}]
# In unstressed syllables also these: ˈbæskɪt and ˈbæskət, rɪˈpiːt and riˈpiːt, ɪnˈdʒɔɪ and enˈdʒɔɪ, ədˈvaɪs and
# ædˈvaɪs, ˈæktʃuəl and ˈæktʃəwəl; and ə for ʌ, which the lexicon doesn't have there.
SAME_WITHOUT_STRESS = [{"ax", "ih"}, {"ih", "iy"}, {"ih", "eh"}, {"ax", "ae"}, {"ax", "uw"}, {"uh", "uw"}, {"ah", "ax"}]
# British spellings are looked up as American ones.
SPELLINGS = [("our", "or"), ("tre$", "ter"), ("is(e|ed|es|ing|ation)$", r"iz\1"), ("yse$", "yze"),
             ("ogue$", "og"), ("ence$", "ense"), ("ll", "l"), ("mme$", "m"), ("gg", "g"),
             ("ey$", "ay"), ("tyre", "tire"), ("que$", "ck"), ("ph", "f"), ("ium$", "um")]

NONE, SIDE, MAIN, SOME = 0, 2, 1, 3  # SOME: Festival's lexicon doesn't tell main from side stress


def parse_ours(text):
    """A list of (phone, stress); None when a sign is not one that we use."""
    if BARE_R_COLOR.search(text):
        return None
    phones, stress = [], NONE
    for sign in OURS.findall(text):
        if sign in "ˈˌ":
            stress = MAIN if sign == "ˈ" else SIDE
        elif sign in VOWELS:
            phones.append((VOWELS[sign], stress))
            stress = NONE
        elif sign in CONSONANTS:
            phones.append((CONSONANTS[sign], NONE))
        else:
            return None
    return phones


def read_festival(path):
    lexicon = defaultdict(list)
    entry = re.compile(r'\("([^"]+)" \S+ \((.*)\)\)')
    for line in path.read_text("latin-1").splitlines():
        found = entry.match(line)
        if not found:
            continue
        phones = []
        for syllable, stress in re.findall(r"\(\(([a-z ]+)\) ([01])\)", found[2]):
            phones += [(p, SOME if stress == "1" and p in VOWEL_PHONES else NONE) for p in syllable.split()]
        lexicon[found[1].lower()].append(phones)
    return lexicon


def read_plain(path):
    lexicon = defaultdict(list)
    for line in path.read_text("latin-1").splitlines():
        if not line[:1].isalpha():
            continue
        word, *sounds = line.split()
        phones = []
        for sound in sounds:
            phone, stress = sound.rstrip("012").lower(), sound[-1]
            phone = "ax" if sound == "AH0" else phone
            phones.append((phone, int(stress) if stress in "012" else NONE))
        if [stress for _, stress in phones].count(MAIN) > 1:
            phones = [(phone, SOME if stress else NONE) for phone, stress in phones]
        lexicon[re.sub(r"\(\d+\)$", "", word).lower()].append(phones)
    return lexicon


def same_vowel(a, b, before_r):
    (ours, our_stress), (theirs, their_stress) = a, b
    pair = {ours, theirs}
    if len(pair) == 1 or pair in SAME_ANYWHERE or (before_r and pair in SAME_BEFORE_R):
        return True
    return our_stress != MAIN and NONE in (our_stress, their_stress) and pair in SAME_WITHOUT_STRESS


def same_stress(ours, theirs):
    if theirs == SOME:
        return True
    return (ours == MAIN) == (theirs == MAIN)


def agree(ours, theirs, with_stress):
    """Whether both are the same pronunciation.

    Compares phone by phone. Where the first ones differ, either side may leave out or replace a phone as speakers do:
    the words at the lines below are examples.
    """
    if not ours or not theirs:
        return not ours and not theirs
    a, b = ours[0], theirs[0]
    if a[0] in VOWEL_PHONES and b[0] in VOWEL_PHONES:
        before_r = ours[1:2] == [("r", NONE)] or theirs[1:2] == [("r", NONE)]
        fits = same_vowel(a, b, before_r) and (not with_stress or same_stress(a[1], b[1]))
    else:
        nasal = {a[0], b[0]} == {"n", "ng"} and ours[1:2] and ours[1][0] in "kg"  # include
        sh_for_ch = (a[0], b[0]) == ("sh", "ch")  # ancient
        fits = a[0] == b[0] or nasal or sh_for_ch
    if fits and agree(ours[1:], theirs[1:], with_stress):
        return True

    for one, other in ((ours, theirs), (theirs, ours)):
        first = one[0]
        following = one[1][0] if len(one) > 1 else ""
        rest = None
        if first[0] in ("ax", "ih") and first[1] == NONE and following in ("r", "l", "m", "n"):
            rest = one[1:]                    # family, bottle
        elif first == ("er", NONE):
            rest = [("r", NONE)] + one[1:]    # every
        elif first[0] == "er" and following in VOWEL_PHONES and other[0][0] != "er":
            rest = [("ah", first[1]), ("r", NONE)] + one[1:]  # courage
        elif first[0] == "y" and following in ("uw", "uh", "ax", "er"):
            rest = one[1:]                    # new
        elif first == ("iy", NONE) and following in VOWEL_PHONES:
            rest = [("y", NONE)] + one[1:]    # union
        elif first[0] == "hh" and following == "w":
            rest = one[1:]                    # when
        elif first[0] == "w" and following in ("ax", "ah") and other[0][0] == "ax":
            rest = one[1:]                    # actual
        elif first[0] == "t" and following == "s" and other[0][0] == "s":
            rest = one[1:]                    # fence
        if rest is not None and agree(*((rest, other) if one is ours else (other, rest)), with_stress):
            return True
    return False


def count_syllables(phones):
    return sum(phone in VOWEL_PHONES for phone, _ in phones)


def lacks_schwa(phones):
    """Whether an l, m or n forms a syllable without a vowel, as in ˈbɑːtl; we write ˈbɑːtəl."""
    names = [phone for phone, _ in phones] + [""]
    for before, name, after in zip(names, names[1:], names[2:]):
        alone = before not in VOWEL_PHONES | {"r", "l", "w", "y"} and after not in VOWEL_PHONES
        if alone and (name == "l" or (name in ("m", "n") and before not in ("m", "n"))):
            return True
    return False


def look_up(lexicon, word):
    """The word's pronunciations; for a compound that the lexicon lacks, like birdcage, those of its two parts joined."""
    word = word.lower().strip(".")
    if word in lexicon:
        return lexicon[word]
    for british, american in SPELLINGS:
        other = re.sub(british, american, word)
        if other != word and other in lexicon:
            return lexicon[other]
    splits = [word.split("-")] if "-" in word else [[word[:i], word[i:]] for i in range(3, len(word) - 2)]
    compounds = [sum((lexicon[part][0] for part in parts), [])
                 for parts in splits if all(part in lexicon for part in parts)]
    return [[(phone, SOME if stress else NONE) for phone, stress in phones] for phones in compounds]


def show(phones):
    signs = {NONE: "", MAIN: "ˈ", SIDE: "ˌ", SOME: "ˈ"}
    return "".join(signs[stress] + SHOWN.get(phone, phone) for phone, stress in phones)


def compare(lexicon, word, sound):
    """What is wrong with the transcription, as a text; empty when nothing is."""
    words, sounds = word.split(), sound.strip("/").split()
    if len(words) != len(sounds):
        return "as many parts as the word has"
    for part, text in zip(words, sounds):
        ours = parse_ours(text)
        if ours is None:
            return "a sign that README.md doesn't list"
        if lacks_schwa(ours):
            return "write the ə before l, m or n"
        syllables = count_syllables(ours)
        marks = text.count("ˈ")
        if syllables == 1 and marks and len(words) == 1:
            return "a stress mark on one syllable"
        if syllables > 1 and marks != 1 and len(words) == 1:
            return "no single main stress"
        theirs = look_up(lexicon, part)
        if not theirs:
            return "not in the lexicon"
        stressed = syllables > 1 and marks == 1
        if not any(agree(ours, t, stressed) for t in theirs):
            kind = "stress" if any(agree(ours, t, False) for t in theirs) else "sounds"
            return kind + "\t" + " ".join(show(t) for t in theirs)
    return ""


def main():
    arguments = sys.argv[1:]
    lexicon = None
    if arguments[:1] == ["--lexicon"]:
        lexicon, arguments = read_plain(Path(arguments[1])), arguments[2:]
    elif FESTIVAL.exists():
        lexicon = read_festival(FESTIVAL)
    else:
        sys.exit("install the package festlex-cmu")

    decided_path = HERE / "sounds-decided.tsv"
    decided = set()
    if decided_path.exists():
        for line in decided_path.read_text("utf-8").splitlines():
            decided.add(tuple(line.split("\t")[:2]))

    count = differing = 0
    for path in sorted(HERE.glob("words-?.tsv")):
        if arguments and path.stem[-1] not in arguments:
            continue
        for number, line in enumerate(path.read_text("utf-8").splitlines(), 1):
            cells = line.split("\t")
            if len(cells) != len(Row._fields):
                continue  # make_books.py reports it
            count += 1
            row = Row(*cells)
            difference = compare(lexicon, row.word, row.sound)
            if difference and (row.word, row.sound) not in decided:
                differing += 1
                print(f"{path.name}:{number}\t{row.word}\t{row.sound}\t{difference}")
    print(f"{count} words, {differing} to decide")
    sys.exit(1 if differing else 0)


if __name__ == "__main__":
    main()
