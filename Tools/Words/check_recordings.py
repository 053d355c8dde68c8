#!/usr/bin/python3
"""Checks StreamingAssets/dict/audio.zip: that each word has a recording, and its length, loudness, peak and the silence
before it; also whether it is much shorter or longer than words with as many sounds.

    check_recordings.py             needs the Debian packages python3-numpy, python3-scipy and python3-soundfile
    check_recordings.py --listen    also lets a speech recogniser guess each word among all (pocketsphinx,
                                    pocketsphinx-en-us, python3-pocketsphinx). It gets one word in ten wrong, mostly short
                                    ones, for which it hears a similar word; only other mistakes hint at a bad recording
"""
import csv
import io
import multiprocessing
import sys
import tempfile
import zipfile

import numpy as np
import soundfile
from scipy import signal

from check_sounds import VOWEL_PHONES, parse_ours
from make_books import recording_of
from make_recordings import BOOKS, heard, loudness, read_words

PACK = BOOKS / "audio.zip"
RECOGNISER = "/usr/share/pocketsphinx/model/en-us/en-us"


def measure(data):
    samples, rate = soundfile.read(io.BytesIO(data))
    first, last = heard(samples)
    return samples, rate, first / rate, (last - first) / rate


def phones(transcription):
    return [phone for text in transcription.strip("/").split() for phone, _ in parse_ours(text)]


def check(words):
    bad, measured = 0, {}
    with zipfile.ZipFile(PACK) as pack:
        names = {recording_of(word): word for word in words}
        for name in set(pack.namelist()) ^ set(names):
            print(f"{name}: {'no such word' if name not in names else 'missing'}")
            bad += 1
        for name in set(pack.namelist()) & set(names):
            samples, rate, silence, spoken = measure(pack.read(name))
            faults = []
            if samples.ndim != 1 or rate not in (24000, 44100):
                faults.append(f"{samples.shape}, {rate} Hz")
            if not 0.4 <= len(samples) / rate <= 2:
                faults.append(f"{len(samples) / rate:.2f} s long")
            if silence > 0.05:
                faults.append(f"{silence * 1000:.0f} ms of silence in front")
            peak = 20 * np.log10(np.max(np.abs(samples)))
            if not -7 < peak < -2:
                faults.append(f"peak {peak:.1f} dB")
            measured[names[name]] = (spoken, loudness(samples, rate), silence, peak, len(samples) / rate)
            for fault in faults:
                print(f"{names[name]}: {fault}")
            bad += len(faults)

    levels = np.array([m[1] for m in measured.values()])
    sounds = {word: phones(words[word]) for word in measured}
    # The usual length of a word by its number of vowels and consonants: a linear fit over all words.
    counts = np.array([[1, sum(p in VOWEL_PHONES for p in s), sum(p not in VOWEL_PHONES for p in s)] for s in sounds.values()])
    lengths = np.array([m[0] for m in measured.values()])
    usual = counts @ np.linalg.lstsq(counts, lengths, rcond=None)[0]
    for word, length, due, level in zip(measured, lengths, usual, levels):
        if not 0.55 < length / due < 1.6:
            print(f"{word}: {length:.2f} s instead of about {due:.2f}")
            bad += 1
        if abs(level - np.median(levels)) > 1.5:
            print(f"{word}: {level - np.median(levels):+.1f} dB against the others")
            bad += 1
    table = np.array(list(measured.values()))
    for title, column in zip(("spoken s", "loudness dB", "silence s", "peak dB", "length s"), table.T):
        print(f"{title:12} least {column.min():7.3f}  median {np.median(column):7.3f}  most {column.max():7.3f}")
    print(f"{len(measured)} recordings, {bad} faults")
    return bad


# The recogniser

def spelt(words, word):
    return " ".join("AH" if phone == "ax" else phone.upper() for phone in phones(words[word]))


def guess(some):
    from pocketsphinx import Decoder
    words = read_words()
    order = sorted(words)
    with tempfile.TemporaryDirectory() as folder:
        with open(f"{folder}/words.dict", "w") as file:
            file.writelines(f"w{i} {spelt(words, word)}\n" for i, word in enumerate(order))
        with open(f"{folder}/words.gram", "w") as file:
            file.write("#JSGF V1.0;\ngrammar words;\npublic <word> = " + " | ".join(f"w{i}" for i in range(len(order))) + ";\n")
        config = Decoder.default_config()
        for key, value in {"-hmm": RECOGNISER, "-dict": f"{folder}/words.dict", "-jsgf": f"{folder}/words.gram",
                           "-logfn": "/dev/null", "-cmn": "live"}.items():
            config.set_string(key, value)
        for key, value in {"-beam": 1e-60, "-pbeam": 1e-60, "-wbeam": 1e-40}.items():
            config.set_float(key, value)
        for key in ("-bestpath", "-remove_noise", "-remove_silence"):
            config.set_boolean(key, False)
        decoder = Decoder(config)
    guesses = []
    with zipfile.ZipFile(PACK) as pack:
        # The recogniser adapts to the voice while it listens: the guesses for the first 30 words don't count.
        for word in some[:30] + some:
            samples, rate, _, _ = measure(pack.read(recording_of(word)))
            samples = np.pad(signal.resample_poly(samples, 16000, rate), 4000) * 16000
            samples += np.random.default_rng(0).normal(0, 6, len(samples))
            decoder.start_utt()
            decoder.process_raw(samples.astype("<i2").tobytes(), False, False)
            decoder.end_utt()
            heard = decoder.hyp()
            guesses.append((word, order[int(heard.hypstr.split()[0][1:])] if heard and heard.hypstr else ""))
    return guesses[len(some[:30]):]


def listen(words):
    order = sorted(words)
    with multiprocessing.Pool(3) as pool:
        guesses = sum(pool.map(guess, [order[i::12] for i in range(12)]), [])
    wrong = [(word, heard) for word, heard in sorted(guesses) if not heard or spelt(words, word) != spelt(words, heard)]
    for word, heard in wrong:
        print(f"{word}: heard as {heard or 'nothing'}")
    missed = {word for word, _ in wrong}
    for path in sorted(BOOKS.glob("*.csv")):
        with path.open(encoding="utf-8", newline="") as file:
            book = words.keys() & {row[0] for row in csv.reader(file)}
        print(f"{path.name}: {1 - len(missed & book) / len(book):.1%} of {len(book)} words recognised")
    print(f"{1 - len(wrong) / len(words):.1%} of all {len(words)} words recognised")


if __name__ == "__main__":
    all_words = read_words()
    faults_found = check(all_words)
    if "--listen" in sys.argv:
        listen(all_words)
    sys.exit(1 if faults_found else 0)
