#!/usr/bin/python3
"""Says every word of the four books and packs the recordings into StreamingAssets/dict/audio.zip.

    make_recordings.py              everything; a recording is made again only when its word's transcription has changed
    make_recordings.py word ...     only these, into build/recordings/, to listen to

Each word is said from its transcription in the book, so that both agree. Needs the Debian packages festival,
festvox-us-slt-hts, festlex-cmu, lame, python3-numpy, python3-scipy and python3-soundfile.
"""
import ast
import csv
import hashlib
import io
import json
import multiprocessing
import subprocess
import sys
import zipfile
from pathlib import Path

import numpy as np
import soundfile
from scipy import signal

sys.dont_write_bytecode = True
from check_sounds import FESTIVAL, MAIN, VOWEL_PHONES, look_up, parse_ours, read_festival  # noqa: E402
from make_books import recording_of  # noqa: E402
from voice import RATE, Voice  # noqa: E402

HERE = Path(__file__).resolve().parent
BOOKS = HERE.parents[1] / "StreamingAssets" / "dict"
PACK = BOOKS / "audio.zip"
FOLDER = HERE.parents[1] / "build" / "recordings"
PROGRAMS = ("make_recordings.py", "voice.py")

OUT_RATE = 24000
KBIT = 48
PEAK = 10 ** (-3 / 20)
LOUDNESS = -12.4          # dB, as `loudness` measures it
SHORTEST = 0.41           # seconds of a word without the silence around it
FULL_VOWELS = {"ey", "ay", "oy", "aw", "ae", "aa", "ao"}

# Festival only gives the voice model's labels, which describe each sound and its neighbours; voice.py speaks them.
PREAMBLE = """
(voice_cmu_us_slt_arctic_hts)
(define accented nil)
(define (number-of syllable)
  (let ((before (item.relation.prev syllable 'Syllable))) (if before (+ 1 (number-of before)) 0)))
(define (carries_accent syllable) (if (member (number-of syllable) accented) 1 0))
(set! int_accent_cart_tree '((lisp_carries_accent is 1) ((H*)) ((NONE))))
(defSynthType HTS
  (begin (mapcar (lambda (label) (format t "%s\\n" label)) (hts_dump_feats_string_list utt hts_feats_list)) utt))
(define (say name parts accents)
  (set! accented accents)
  (lex.add.entry (list name 'n (apply append (mapcar lex.syllabify.phstress parts))))
  (format t "#\\n")
  (utt.synth (eval (list 'Utterance 'Words (list name)))))
"""


def read_words():
    words = {}
    for path in sorted(BOOKS.glob("*.csv")):
        with path.open(encoding="utf-8", newline="") as file:
            for row in list(csv.reader(file))[1:]:
                words.setdefault(row[0], row[2])
    return words


def sounds(word, transcription, lexicon):
    """The word's parts as lists of (sound, stress)."""
    texts = transcription.strip("/").split()
    names = word.split() if len(word.split()) == len(texts) else [word] * len(texts)
    parts = []
    for name, text in zip(names, texts):
        phones = parse_ours(text)
        syllables = sum(phone in VOWEL_PHONES for phone, _ in phones)
        # Some syllables have a secondary stress that the books don't print; the lexicon tells which.
        weights = [[bool(s) for p, s in entry if p in VOWEL_PHONES] for entry in look_up(lexicon, name)]
        weights = next((w for w in weights if len(w) == syllables), [p in FULL_VOWELS for p, _ in phones if p in VOWEL_PHONES])
        weight, part = iter(weights), []
        for phone, stress in phones:
            if phone in VOWEL_PHONES:
                heavy = next(weight)
                if stress != MAIN:
                    alone = syllables == 1 and "ˈ" not in transcription
                    stress = MAIN if alone else 2 if stress or heavy or syllables == 1 else 0
            part.append((phone, stress))
        parts.append(part)
    return parts


def ask_festival(words):
    """For each word, given as its parts, the labels of its sounds; pauses at both ends."""
    script = [PREAMBLE]
    for number, parts in enumerate(words):
        vowels = [stress for part in parts for phone, stress in part if phone in VOWEL_PHONES]
        accents = " ".join(str(i) for i, stress in enumerate(vowels) if stress == MAIN)
        spelt = " ".join("(" + " ".join(p + (str(min(s, 1)) if p in VOWEL_PHONES else "") for p, s in part) + ")" for part in parts)
        script.append(f'(say "zq{number}" \'({spelt}) \'({accents}))')
    path = FOLDER / "say.scm"
    path.write_text("\n".join(script))
    answer = subprocess.run(["festival", "-b", str(path)], capture_output=True, text=True, check=True).stdout
    groups = [[line.split(None, 2)[2] for line in group.splitlines() if line.strip()] for group in answer.split("#\n")[1:]]
    if len(groups) != len(words):
        sys.exit(f"festival answered {len(groups)} of {len(words)} words")
    return groups


def find_labels(words, lexicon):
    """(labels, phones) by word, for words given with their transcriptions."""
    found, names = {}, list(words)
    for start in range(0, len(names), 500):
        some = names[start:start + 500]
        spoken = [sounds(word, words[word], lexicon) for word in some]
        for word, parts, labels in zip(some, spoken, ask_festival(spoken)):
            phones = [("pau", 0), *sum(parts, []), ("pau", 0)]
            if len(labels) != len(phones):
                sys.exit(f"{word}: {len(phones)} sounds, {len(labels)} labels")
            found[word] = labels, phones
        print(f"labels: {start + len(some)} of {len(names)}", flush=True)
    return found


# Loudness

def weighted(samples, rate):
    """The samples with 4 dB more above 1.5 kHz, as broadcasters weight them before they measure loudness."""
    return samples + 0.585 * signal.sosfilt(signal.butter(1, 1500, "highpass", fs=rate, output="sos"), samples)


def loudness(samples, rate):
    """dB of the loud parts: the mean over windows of 0.1 s, without those 10 dB below the loudest."""
    block = rate // 10
    energy = np.concatenate([[0], np.cumsum(weighted(samples, rate) ** 2)])
    power = (energy[block:] - energy[:-block])[::block // 4] / block
    return 10 * np.log10(np.mean(power[power > power.max() / 10]))


def limited(samples, gain, rate):
    """The samples times the gain, with a limiter that holds the peaks at 1: it turns down 5 ms before each."""
    samples = samples * gain
    over = np.maximum(1, np.abs(samples))
    reach = rate // 200
    windows = np.lib.stride_tricks.sliding_window_view(np.pad(over, reach, mode="edge"), 2 * reach + 1)
    held = windows.max(axis=1)
    smooth = signal.fftconvolve(np.pad(1 / held, reach, mode="edge"), np.ones(2 * reach + 1) / (2 * reach + 1), "valid")
    return np.clip(samples * smooth, -1, 1)


def levelled(samples, rate, peak):
    """The samples at LOUDNESS, with no peak above the given one."""
    low, high = 0.7, 8.0
    samples = samples / np.max(np.abs(samples))
    for _ in range(12):
        gain = (low * high) ** 0.5
        if loudness(limited(samples, gain, rate) * peak, rate) < LOUDNESS:
            low = gain
        else:
            high = gain
    return limited(samples, low, rate) * peak


def trimmed(samples, rate):
    block = rate // 200
    count = len(samples) // block
    power = np.sqrt(np.mean(samples[:count * block].reshape(count, block) ** 2, axis=1))
    first = np.nonzero(power > power.max() * 0.018)[0][0]
    last = np.nonzero(power > power.max() * 0.006)[0][-1]
    samples = samples[max(0, first - 1) * block:(last + 5) * block].copy()
    samples[:block] *= np.linspace(0, 1, block)
    samples[-4 * block:] *= np.linspace(1, 0, 4 * block) ** 2
    return samples


def encoded(samples):
    """As an MP3. The encoder puts 46 ms of silence in front; the first frame holds nothing else and is left out."""
    sound = np.round(np.clip(samples, -1, 1) * 32767).astype("<i2").tobytes()
    command = ["lame", "--quiet", "-r", "-s", str(OUT_RATE / 1000), "--bitwidth", "16", "--signed", "--little-endian", "-m", "m",
               "-b", str(KBIT), "-q", "0", "-t", "--nores", "-", "-"]
    frames = subprocess.run(command, input=sound, capture_output=True, check=True).stdout
    return frames[72 * KBIT * 1000 // OUT_RATE:]


def heard(samples):
    """The first and last sample that are loud enough to be heard."""
    loud = np.abs(samples) > 0.015 * np.max(np.abs(samples))
    return np.argmax(loud), len(loud) - np.argmax(loud[::-1])


def spoken(voice, labels, phones, more):
    samples, ends = voice.say(labels, phones, more)
    samples = signal.resample_poly(samples[:int((ends[-2] + 0.05) * RATE)], OUT_RATE, RATE)
    # Phones' loudspeakers can't play frequencies below 320 Hz well; with less of them the rest can be louder.
    samples = samples - 0.45 * signal.sosfilt(signal.butter(1, 320, fs=OUT_RATE, output="sos"), samples)
    return trimmed(samples, OUT_RATE)


def record(voice, word, labels, phones):
    # Words that are too short to be understood get more frames until they last SHORTEST.
    for more in range(0, 60, 4):
        samples = spoken(voice, labels, phones, more)
        first, last = heard(samples)
        if last - first >= SHORTEST * OUT_RATE:
            break
    peak = PEAK
    for _ in range(6):
        data = encoded(levelled(samples, OUT_RATE, peak))
        reached = np.max(np.abs(soundfile.read(io.BytesIO(data))[0]))
        if reached < PEAK * 1.06:
            break
        peak *= PEAK / reached   # the encoder can raise a peak
    (FOLDER / recording_of(word)).write_bytes(data)


def work(task):
    word, labels, phones = task
    record(work.voice, word, labels, phones)
    return word


def prepare(examples):
    work.voice = Voice()
    work.voice.warm_up(examples)


def git(*arguments):
    return subprocess.run(["git", "-C", str(HERE), *arguments], capture_output=True, check=True).stdout.decode()


def hash_of(sources):
    """A hash of these programs without comments and docstrings, which don't change how a word sounds."""
    code = hashlib.md5()
    for source in sources:
        tree = ast.parse(source)
        for node in ast.walk(tree):
            if isinstance(node, (ast.Module, ast.ClassDef, ast.FunctionDef)) and ast.get_docstring(node) is not None:
                node.body = node.body[1:]
        code.update(ast.dump(tree).encode())
    return code.hexdigest()


def unpacked(programs):
    """Unpacks the committed recordings in a fresh checkout, if the programs that made them are still the same."""
    made_at = git("log", "-1", "--format=%H", "--", str(PACK)).strip()
    if not made_at or hash_of(git("show", f"{made_at}:./{name}") for name in PROGRAMS) != programs:
        return {}
    with zipfile.ZipFile(PACK) as pack:
        pack.extractall(FOLDER)
        return {entry.filename: [entry.comment.decode("utf-8"), programs] for entry in pack.infolist()}


def main():
    FOLDER.mkdir(parents=True, exist_ok=True)
    words = read_words()
    wanted = sys.argv[1:] or list(words)
    unknown = [word for word in wanted if word not in words]
    if unknown:
        sys.exit("in none of the books: " + ", ".join(unknown))

    # A recording is kept as long as the word's transcription and the programs that say it are the same.
    programs = hash_of((HERE / name).read_text("utf-8") for name in PROGRAMS)
    index = FOLDER / "index.json"
    done = json.loads(index.read_text()) if index.exists() else unpacked(programs)
    due = [word for word in wanted
           if done.get(recording_of(word)) != [words[word], programs] or not (FOLDER / recording_of(word)).exists()]
    examples = sorted(words)[::37]
    spoken = find_labels({word: words[word] for word in [*due, *examples]}, read_festival(FESTIVAL))
    tasks = [(word, *spoken[word]) for word in due]
    with multiprocessing.Pool(3, prepare, ([spoken[word] for word in examples],)) as pool:
        for number, word in enumerate(pool.imap_unordered(work, tasks), 1):
            done[recording_of(word)] = [words[word], programs]
            if number % 200 == 0 or number == len(tasks):
                index.write_text(json.dumps(done))
                print(f"{number} of {len(tasks)} words", flush=True)
    if sys.argv[1:]:
        return

    # Sorted and without dates: the same recordings always give the same file, and a new one adds little to the history.
    with zipfile.ZipFile(PACK, "w", zipfile.ZIP_STORED) as pack:
        for word in sorted(words):
            entry = zipfile.ZipInfo(recording_of(word))
            entry.comment = words[word].encode("utf-8")
            pack.writestr(entry, (FOLDER / entry.filename).read_bytes())
    print(f"{len(words)} recordings, {PACK.stat().st_size / 1e6:.1f} MB")


if __name__ == "__main__":
    main()
