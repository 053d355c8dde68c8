#!/usr/bin/python3
"""Checks the word tables and writes the vocabulary books from them.

    make_books.py           check everything, then write the books
    make_books.py --check   only check, also that the books and recordings are those of the tables; ./check runs this
    make_books.py --reorder put the words of all books into a fresh order; never after a release
    make_books.py --above   only list the phrases that hold words above their book's level
    make_books.py --twins   only list the words with one meaning and the phrases with one pattern

A word's row in its book is its id on the learner's device. So a word that a committed
book holds keeps its row for good, and new words are added at the end.
With faults in the tables no book is written (status 1); with words missing in a book all are (status 2).
README.md describes the tables and how entries are written.
"""
import re
import subprocess
import sys
import zipfile
from difflib import SequenceMatcher
from itertools import combinations
from pathlib import Path
from typing import NamedTuple

HERE = Path(__file__).resolve().parent
ROOT = HERE.parent.parent
REGISTRY = ROOT / "Scripts/Data/Words/VocabRegistry.def"
# The file of each written book, by the digit that stands for the book in the tables: A is the tenth.
BOOKS = {f"{int(number):X}": file for number, file in
         re.findall(r'^VOCAB_BOOK\((\d+), .*"([^"]+)"\)', REGISTRY.read_text("utf-8"), re.M)}
# A book holds the words of the books below it, but college examines no word like "yummy".
BOOKS_OF_A_WORD = ["1234", "234", "34", "4", "123", "23", "3"]
BOOK_FOLDER = "StreamingAssets/dict"
WEAPONS = ROOT / "Scripts/Word/RelicDeliveryForms.def"


class Row(NamedTuple):
    """A line of words-?.tsv, with its columns in their order."""
    word: str
    books: str
    meaning: str
    sound: str
    pos: str
    phrase: str


class Sense(NamedTuple):
    """A line of senses.tsv, with its columns in their order."""
    word: str
    book: str
    meaning: str
    pos: str
    phrase: str


# The columns of a book: the title that the game looks for, and what it holds of a Row.
BOOK_COLUMNS = {"英文单词": "word", "汉语释义": "meaning", "音标": "sound", "词性": "pos", "短语示例": "phrase"}

WORD = re.compile(r"[A-Za-z.'-]+(?: [A-Za-z.'-]+)*")
SOUND = re.compile(r"/[a-zˈˌːæɑɒɔəɚɛɜɝɪʊʌɡŋðθʃʒ ]+/")
PHRASE = re.compile(r"[A-Za-z0-9 ,.'?!:%$-]+")
PARTS = "n v vt vi aux modal adj det adv prep conj pron num art int abbr".split()
POS = re.compile(r"(?:{0})\.(?:[/ ](?:{0})\.)*".format("|".join(PARTS)))
NOT_IN_MEANINGS = re.compile(r"[<>《》\",;:()?!\s]")

# Words that the game itself uses: the starter weapons, the first lessons, the volume preview.
MUST_HAVE = {"1": "head cat people mother is mr dog am in hello".split(), "2": ["be", "stick"]}
# Monsters, altars and shops ask for words of these lengths.
LENGTHS = [(1, 5), (6, 8), (9, 11), (11, 20), (1, 4), (5, 9), (10, 20), (1, 3), (4, 8), (9, 13)]
SEVERAL = 5
# A boss gets stronger with each character of its text; nobody could beat a longer one.
LONGEST_OF_SEVERAL_WORDS = 12
RARE_LENGTH, RARE_LENGTH_COUNT = (14, 20), 2
# Each book needs so many words for each weapon, and so many of them short enough to be learned early.
WEAPON_WORDS, SHORT_WEAPON_WORDS, SHORT = 10, 3, 6
SMALL_WORDS = set("a an the to of in on at for and with by from is are it's this that my your his her our".split())
# The letters that a player can equip, and how many different words must be mastered for that.
CAPACITY_STEPS = {24: 5227, 25: 6028, 26: 6889}

IRREGULAR = """
be am is are was were been being|have has had|do does did done|go goes went gone|a an
arise arose arisen|awake awoke awoken|bear bore borne born|beat beaten|become became
begin began begun|bend bent|bind bound|bite bit bitten|bleed bled|blow blew blown
break broke broken|breed bred|bring brought|build built|burn burnt|buy bought|can could
catch caught|choose chose chosen|cling clung|come came|creep crept|deal dealt|die dying
dig dug|draw drew drawn|dream dreamt|drink drank drunk|drive drove driven|dwell dwelt
eat ate eaten|fall fell fallen|feed fed|feel felt|fight fought|find found|flee fled|fling flung
fly flew flown|forbid forbade forbidden|foresee foresaw foreseen|forget forgot forgotten
forgive forgave forgiven|freeze froze frozen|get got gotten|give gave given|grind ground
grow grew grown|hang hung|hear heard|hide hid hidden|hold held|keep kept|kneel knelt|know knew known
lay laid|lead led|lean leant|leap leapt|learn learnt|leave left|lend lent|lie lay lain lying|light lit
lose lost|make made|may might|mean meant|meet met|mistake mistook mistaken|mow mown
overcome overcame|overtake overtook overtaken|pay paid|quit|read|ride rode ridden|ring rang rung
rise rose risen|run ran|saw sawn|say said|see saw seen|seek sought|sell sold|send sent|sew sewn
shake shook shaken|shall should|shine shone|shoot shot|show shown|shrink shrank shrunk|sing sang sung
sink sank sunk|sit sat|sleep slept|slide slid|smell smelt|sow sown|speak spoke spoken|speed sped
spell spelt|spend spent|spill spilt|spin spun|spit spat|split|spoil spoilt|spring sprang sprung
stand stood|steal stole stolen|stick stuck|sting stung|stride strode|strike struck stricken
strive strove striven|swear swore sworn|sweep swept|swell swollen|swim swam swum|swing swung
take took taken|teach taught|tear tore torn|tell told|think thought|throw threw thrown|tie tying
undergo underwent undergone|understand understood|undertake undertook undertaken|undo undid undone
wake woke woken|wear wore worn|weave wove woven|weep wept|will would|win won|wind wound
withdraw withdrew withdrawn|withstand withstood|write wrote written|rewrite rewrote rewritten
rebuild rebuilt|retell retold|foretell foretold
child children|foot feet|goose geese|man men|mouse mice|ox oxen|person people|tooth teeth|woman women
analysis analyses|appendix appendices|axis axes|bacterium bacteria|basis bases|crisis crises
criterion criteria|curriculum curricula|formula formulae|hypothesis hypotheses|medium media
phenomenon phenomena|radius radii|thesis theses|half halves|calf calves|knife knives|leaf leaves
life lives|loaf loaves|self selves|shelf shelves|thief thieves|wife wives|wolf wolves|scarf scarves
good better best|bad worse worst|far farther farthest further furthest|little less least
many more most|much more most
"""


def forms_table():
    table = {}
    for group in re.split(r"[|\n]+", IRREGULAR.strip()):
        word, *others = group.split()
        table.setdefault(word, set()).update(others)
    return table


FORMS = forms_table()


def inflections(word, compares=True):
    """Every form in which a phrase may hold the word, in lower case.

    Only words that compare have forms in -er and -est: jumper isn't a form of jump.
    """
    word = word.lower()
    forms = {word} | FORMS.get(word, set())
    if word.endswith("man"):
        forms.add(word[:-3] + "men")
    stems = {word}
    if word.endswith("e"):
        stems.add(word[:-1])
    if word.endswith("y"):
        stems.add(word[:-1] + "i")
    if re.search(r"[^aeiou][aeiou][^aeiouwxy]$", word) or re.search(r"[^aeiou]u?[aeiou][lpt]$", word):
        stems.add(word + word[-1])
    if word.endswith("c"):
        stems.add(word + "k")
    for stem in stems:
        forms.update(stem + end for end in ("s", "es", "d", "ed", "ing", "'s"))
        if compares:
            forms.update(stem + end for end in ("r", "er", "st", "est"))
    return forms


def forms_in_phrases(word, pos):
    compares = any(name in pos for name in ("adj", "adv", "det"))
    return {form for part in word.split() for form in inflections(part, compares)} | {"ca", "wo"}  # can't, won't


def tells_word(meaning, word):
    """Whether the English in a meaning, which players read while they spell the word, gives away much of it.

    Irregular forms have to name their verb or noun (做，制作（make的过去式）), and a letter or two may recur (X光, 卡拉OK).
    """
    word, meaning = word.lower(), meaning.lower()
    stems = set(re.findall("([a-z]+)的(?:过去式|过去分词|复数)", meaning)) - {word}
    for english in set(re.findall("[a-z]+", meaning)) - stems:
        shared = SequenceMatcher(None, english, word).find_longest_match().size
        if shared > min(3, len(word) / 2) or shared == len(english) == 3:
            return True
    return False


class Table:
    """All words-?.tsv and senses.tsv, and what is wrong with them."""

    def __init__(self):
        self.findings = []  # faults in the tables, with file and line
        self.gaps = []      # words that a book lacks
        self.words = {}     # Row by word in lower case
        self.senses = {}    # Sense by (word in lower case, book)
        self.places = {}    # file and line by word in lower case
        for path in sorted(HERE.glob("words-?.tsv")):
            self.read_words(path)
        self.read_senses(HERE / "senses.tsv")

    def report(self, place, text):
        self.findings.append(f"{place}: {text}")

    def rows(self, path, kind):
        """Each line as a Row or Sense, with file and line."""
        last = ""
        text = path.read_bytes().decode("utf-8")
        if "\r" in text or not text.endswith("\n"):
            self.report(path.name, "lines must end in a bare line feed, the last one too")
        for number, line in enumerate(text.splitlines(), 1):
            place = f"{path.name}:{number}"
            cells = line.split("\t")
            if len(cells) != len(kind._fields):
                self.report(place, f"{len(cells)} columns, not {len(kind._fields)}: {line[:60]}")
                continue
            if any(cell != cell.strip() or "  " in cell for cell in cells):
                self.report(place, "a stray blank")
            row = kind(*cells)
            if row.word.lower() < last:
                self.report(place, f"{row.word} stands after {last}: sort by word, capitals ignored")
            last = row.word.lower()
            yield place, row

    def read_words(self, path):
        letter = path.stem[-1]
        for place, row in self.rows(path, Row):
            word, key = row.word, row.word.lower()
            if key in self.words:
                self.report(place, f"{word} stands in {self.places[key]} too")
                continue
            self.words[key], self.places[key] = row, place
            letters = sum(c.isalpha() for c in word)
            if not WORD.fullmatch(word) or not 1 <= letters <= 20 or len(word) > 22:
                self.report(place, f"{word}: characters or length")
            if key[:1] != letter:
                self.report(place, f"{word} belongs in another file")
            if " " in word and len(word) > LONGEST_OF_SEVERAL_WORDS:
                self.report(place, f"{word}: several words and more than {LONGEST_OF_SEVERAL_WORDS} characters")
            if row.books not in BOOKS_OF_A_WORD:
                self.report(place, f"{word}: books {row.books!r} aren't among BOOKS_OF_A_WORD")
            if not SOUND.fullmatch(row.sound) or len(row.sound) > 30:
                self.report(place, f"{word}: transcription {row.sound}")
            self.check_sense(place, row)

    def read_senses(self, path):
        for place, sense in self.rows(path, Sense):
            key = sense.word.lower()
            if (key, sense.book) in self.senses:
                self.report(place, f"{sense.word} has two senses for book {sense.book}")
            if key not in self.words:
                self.report(place, f"{sense.word} is not in the table")
            elif sense.book not in BOOKS or sense.book not in self.words[key].books:
                self.report(place, f"{sense.word} is not in book {sense.book}")
            self.senses[key, sense.book] = sense
            self.check_sense(place, sense)

    def check_sense(self, place, row):
        word, meaning, pos, phrase = row.word, row.meaning, row.pos, row.phrase
        if not 1 <= len(meaning) <= 30:
            self.report(place, f"{word}: meaning of {len(meaning)} characters")
        if NOT_IN_MEANINGS.search(meaning) or not re.search("[一-鿿]", meaning):
            self.report(place, f"{word}: characters of the meaning {meaning}")
        if tells_word(meaning, word):
            self.report(place, f"{word}: the meaning {meaning} tells the word")
        if re.search("^[；，]|[；，]$|[；，]{2}", meaning):
            self.report(place, f"{word}: an empty part in the meaning {meaning}")
        try:
            meaning.encode("gb2312")
        except UnicodeEncodeError as error:
            self.report(place, f"{word}: not simplified Chinese: {meaning[error.start:error.end]}")
        if not POS.fullmatch(pos) or len(set(re.split("[/ ]", pos))) != len(re.split("[/ ]", pos)):
            self.report(place, f"{word}: parts of speech {pos}")
        if not PHRASE.fullmatch(phrase) or len(phrase) > 70:
            self.report(place, f"{word}: characters or length of the phrase {phrase}")
        if not 2 <= len(phrase.split()) <= 8:
            self.report(place, f"{word}: {len(phrase.split())} words in the phrase {phrase}")
        spoken = " " + re.sub(r"[,?!:]|\.(?= |$)", "", phrase.lower()) + " "
        if not any(f" {form.rstrip('.')} " in spoken for form in inflections(word)):
            self.report(place, f"the phrase lacks {word}: {phrase}")

    def entry(self, key, book):
        """The word's Row as this book shows it."""
        row, sense = self.words[key], self.senses.get((key, book))
        return row._replace(meaning=sense.meaning, pos=sense.pos, phrase=sense.phrase) if sense else row

    def of_book(self, book):
        return [key for key, row in self.words.items() if book in row.books]

    def check_repeated_phrases(self):
        """Two phrases are the same when only small words and signs tell them apart."""
        seen = {}
        for key, row in self.words.items():
            words = re.sub(r"[.,?!]", "", row.phrase.lower()).split()
            other = seen.setdefault(frozenset(words) - SMALL_WORDS or row.phrase, row)
            if other is not row:
                self.report(self.places[key], f"{row.word} has the phrase of {other.word}: {row.phrase}")

    def above_level(self, book):
        """Phrases of the book with their words that the book doesn't have, names aside."""
        ordinary = {form for key, row in self.words.items() if row.word == key
                    for form in forms_in_phrases(key, row.pos)}
        in_book = {form for key in self.of_book(book) for form in forms_in_phrases(key, self.words[key].pos)}
        for key in self.of_book(book):
            phrase = self.entry(key, book).phrase
            spoken = [re.sub(r"n't$|'(m|s|re|ll|d|ve)?$", "", word) for word in re.findall(r"[A-Za-z][A-Za-z'-]*", phrase)]
            unknown = [word for word in spoken if word.lower() not in in_book
                       and (word.islower() or word.lower() in ordinary)]
            if unknown:
                yield key, phrase, unknown

    def twin_words(self):
        """Words of one book and one part of speech with the same meaning, whatever the order of its parts."""
        groups = {}
        for book in BOOKS:
            for key in self.of_book(book):
                row = self.entry(key, book)
                senses = frozenset(re.split("[；，]", row.meaning))
                for part in re.split("[/ ]", row.pos):
                    groups.setdefault((book, part, senses), []).append(f"{row.word} {row.meaning}")
        return sorted({" | ".join(group) for group in groups.values() if len(group) > 1})

    def twin_phrases(self):
        """Phrases that share two thirds of their words, articles and endings aside, in the same order."""
        plain = {form: key for key in self.words for form in inflections(key)} | {key: key for key in self.words}
        phrases = sorted({(row.word, self.entry(key, book).phrase)
                          for key, row in self.words.items() for book in row.books})
        spoken = [[plain.get(word, word) for word in re.findall("[a-z0-9'-]+", phrase.lower())
                   if word not in ("a", "an", "the")] for _, phrase in phrases]
        holders = {}
        for number, words in enumerate(spoken):
            for word in set(words) - SMALL_WORDS:
                holders.setdefault(word, []).append(number)
        for one, other in sorted({pair for numbers in holders.values() for pair in combinations(numbers, 2)}):
            if (phrases[one][0] != phrases[other][0]
                    and SequenceMatcher(None, spoken[one], spoken[other]).ratio() >= 2 / 3):
                yield " | ".join(": ".join(phrases[number]) for number in (one, other))

    def check_recordings(self):
        """No two words may share the name of their recordings, also on disks that ignore capitals."""
        seen = {}
        for key, row in self.words.items():
            other = seen.setdefault(recording_of(key), row)
            if other is not row:
                self.report(self.places[key], f"{row.word} shares its recording's name with {other.word}")

    def check_books(self):
        for book in sorted(set("".join(BOOKS_OF_A_WORD)) - BOOKS.keys()):
            self.report("BOOKS_OF_A_WORD", f"book {book} has no file in {REGISTRY.name}")
        for book, name in BOOKS.items():
            keys = self.of_book(book)
            letters = [sum(c.isalpha() for c in key) for key in keys]
            for word in MUST_HAVE.get(book, []):
                if word not in keys:
                    self.gaps.append(f"{name}: {word} is missing")
            if len(keys) < 600:
                self.gaps.append(f"{name}: only {len(keys)} words")
            for low, high in LENGTHS:
                count = sum(low <= n <= high for n in letters)
                if count < SEVERAL:
                    self.gaps.append(f"{name}: only {count} words of {low} to {high} letters")
            for letter in weapon_letters():
                count = sum(key.startswith(letter) for key in keys)
                short = sum(key.startswith(letter) and n <= SHORT for key, n in zip(keys, letters))
                if count < WEAPON_WORDS or short < SHORT_WEAPON_WORDS:
                    self.gaps.append(f"{name}: only {count} words with {letter.upper()}, {short} of them short")
        low, high = RARE_LENGTH
        if sum(low <= sum(c.isalpha() for c in key) <= high for key in self.words) < RARE_LENGTH_COUNT:
            self.gaps.append(f"all books: fewer than {RARE_LENGTH_COUNT} words of {low} to {high} letters")

    def check_primary(self):
        """primary.txt lists the words of book 1; the tables must have just these in it."""
        primary = {line.lower() for line in (HERE / "primary.txt").read_text("utf-8").splitlines()
                   if line and not line.startswith("#")}
        for word in sorted(primary - self.words.keys()):
            self.gaps.append(f"primary.txt: {word} is not written yet")
        for key, row in self.words.items():
            if (key in primary) != ("1" in row.books):
                self.report(self.places[key], f"{row.word}: book 1 and primary.txt disagree")

    def check_shipped(self):
        """The books and recordings in StreamingAssets must be those of the tables."""
        for book, name in BOOKS.items():
            path = ROOT / BOOK_FOLDER / name
            shipped = path.read_bytes().decode("utf-8") if path.exists() else ""
            if shipped != book_text(self, book, words_of(shipped)):
                self.report(name, "isn't what the tables make: run Tools/Words/make_books.py")
        with zipfile.ZipFile(ROOT / BOOK_FOLDER / "audio.zip") as pack:
            recorded = {entry.filename: entry.comment.decode("utf-8") for entry in pack.infolist()}
        if recorded != {recording_of(row.word): row.sound for row in self.words.values()}:
            self.report("audio.zip", "has other words or transcriptions: run Tools/Words/make_recordings.py")


def weapon_letters():
    """The first letters, in lower case, of the words that are weapons."""
    letters = re.findall(r"^WEAPON_FORM\(\w+, '([A-Z])'", WEAPONS.read_text("utf-8"), re.M)
    return [letter.lower() for letter in letters] or sys.exit(f"{WEAPONS.name} has another form than expected")


def recording_of(word):
    """The name of the word's file in audio.zip, whose comment there is the transcription that it was made from."""
    return re.sub(r"[^\w-]", "_", word) + ".mp3"


def words_of(text):
    """The words of a book's text in the order of their rows, in lower case."""
    return [line.split(",")[0].lower() for line in text.splitlines()[1:]]


def published(name):
    """The words of the committed book in the order of their rows; empty before the first commit."""
    path = f"{BOOK_FOLDER}/{name}"
    # Outside a repository git fails here and so does this program: new rows could take the ids of published words.
    if not git("ls-tree", "HEAD", "--", path):
        return []
    return words_of(git("show", f"HEAD:{path}"))


def git(*arguments):
    return subprocess.run(["git", "-C", ROOT, *arguments], stdout=subprocess.PIPE, check=True).stdout.decode("utf-8")


def book_text(table, book, first):
    """The book's text: the words of `first` in their order, then all others by the alphabet."""
    keys = set(table.of_book(book))
    lines = [",".join(BOOK_COLUMNS)]
    for key in dict.fromkeys([*(key for key in first if key in keys), *sorted(keys)]):
        row = table.entry(key, book)
        cells = [getattr(row, field) for field in BOOK_COLUMNS.values()]
        lines.append(",".join(f'"{cell}"' if "," in cell else cell for cell in cells))
    return "\n".join(lines) + "\n"


def write_book(table, book, rows_hold):
    name = BOOKS[book]
    keys = table.of_book(book)
    first = published(name) if rows_hold else []
    gone = [word for word in first if word not in keys]
    if gone:
        sys.exit(f"{name}: published words can't leave the book: {', '.join(gone)}")

    path = ROOT / BOOK_FOLDER / name
    path.write_text(book_text(table, book, first), encoding="utf-8", newline="\n")
    print(f"{name}: {len(keys)} words, {len(keys) - len(first)} of them new")


def main():
    options = set(sys.argv[1:])
    if options - {"--check", "--reorder", "--above", "--twins"}:
        sys.exit(__doc__)
    table = Table()
    if "--above" in options:
        for book, name in BOOKS.items():
            for word, phrase, unknown in table.above_level(book):
                print(f"{name}: {word}: {phrase}\t{', '.join(unknown)}")
        return
    if "--twins" in options:
        print(*table.twin_words(), *table.twin_phrases(), sep="\n")
        return
    table.check_repeated_phrases()
    table.check_recordings()
    table.check_primary()
    table.check_books()
    if "--check" in options:
        table.check_shipped()
    for finding in table.findings + table.gaps:
        print(finding)

    size = len(table.words)
    letters = max((n for n, least in CAPACITY_STEPS.items() if size >= least), default="fewer than 24")
    print(f"{len(table.findings)} faults, {len(table.gaps)} gaps; "
          f"{size} different words, enough for {letters} letter cells")
    if table.findings:
        sys.exit(1)
    if "--check" not in options:
        for book in BOOKS:
            write_book(table, book, rows_hold="--reorder" not in options)
    sys.exit(2 if table.gaps else 0)


if __name__ == "__main__":
    main()
