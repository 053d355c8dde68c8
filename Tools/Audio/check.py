#!/usr/bin/python3
"""Checks the sound effects in Resources/Audio/: all there, format, loudness, length, no silence in front, loops without a
seam, little bass, no two alike.

check.py [--likes]      also lists each sound's nearest neighbour"""

import pathlib
import string
import sys
import wave

import numpy as np
from scipy import signal

import make
from sound import Sound

FOLDER = pathlib.Path(__file__).resolve().parents[2] / 'Resources' / 'Audio'

# Shortest and longest time in seconds. {a,b} in a name stands for each of the values.
LENGTHS = {
    'hit_normal character_shoot': (0.12, 0.12),
    'spelling_ok': (0.8, 0.8), 'spelling_bad': (0.5, 0.5),
    'ui_{click,click_secondary,tab_switch,panel_open,panel_close,confirm,cancel,select,equip,purchase}': (0.05, 0.3),
    'pickup_gold pickup_diamond mana_empty': (0.25, 0.25),
    'level_up': (1.5, 1.5), 'chest_open': (0.8, 0.8), 'relic_drop': (0.7, 0.7), 'npc_shop_open': (0.5, 0.5),
    'boss_appear boss_death': (1.5, 1.5),
    'weapon_fire_{r1,r2,f,e,d,m1}': (0.1, 0.4),
    'weapon_hit_{r1,r2,f,e,d,m1,m3,r4,r3,r5}': (0.08, 0.25),
    'weapon_explode_r1': (0.7, 0.7), 'weapon_explode_d': (0.9, 0.9),
    'weapon_loop_{r4,e,f,r5}': (1.5, 1.5),
    'weapon_m3_block combat_crit_layer': (0.2, 0.2), 'combat_kill_shatter': (0.4, 0.4),
    'skill_{phase_dash,cyclone_burst,mana_surge,ultra_snipe,stun_hammer,chain_lightning,fireball,ice_drop,charm_kiss,'
    'summon_minion,summon_turret,summon_pet}_cast': (0.3, 0.6),
    'skill_phase_dash_arrive skill_mark_return_place skill_mark_return_teleport': (0.3, 0.3),
    'skill_{mana_surge,ultra_snipe,fireball,stun_hammer}_{fire,hit}': (0.2, 0.7),
    'skill_{cyclone_burst,chain_lightning,ice_drop,charm_kiss}_hit': (0.2, 0.5),
    'skill_summon_{minion,turret,pet}_{spawn,fire,hit}': (0.1, 0.5),
    'monster_death_{%s}_{melee,ranged}' % ','.join(string.ascii_lowercase): (0.25, 0.4),
}
ALIKE = 3.0     # dB, by difference(): two sounds that differ less are reported; equal ones have 0, similar ones about 5


def spelt_out(pattern):
    if ' ' in pattern:
        return [name for part in pattern.split() for name in spelt_out(part)]
    if '{' not in pattern:
        return [pattern]
    before, rest = pattern.split('{', 1)
    choices, after = rest.split('}', 1)
    return [name for choice in choices.split(',') for name in spelt_out(before + choice + after)]


def wanted():
    return {name: limits for pattern, limits in LENGTHS.items() for name in spelt_out(pattern)}


def read(name):
    with wave.open(str(FOLDER / f'{name}.wav')) as file:
        form = (file.getnchannels(), file.getsampwidth(), file.getframerate())
        if form != (1, 2, 44100):
            raise ValueError(f'{form} instead of mono, 16 bit, 44100 Hz')
        return np.frombuffer(file.readframes(file.getnframes()), '<i2') / 32768, 44100


def faults(name, samples, rate, loudness, shortest, longest):
    seconds, peak = len(samples) / rate, np.max(np.abs(samples))
    if not shortest - 0.001 <= seconds <= longest + 0.001:
        yield f'{seconds:.3f} s instead of {shortest} to {longest}'
    if peak > make.PEAK + 0.001:
        yield f'peak {20 * np.log10(peak):.1f} dB'
    if abs(Sound(samples).loudness() - loudness) > 0.3:
        yield f'{Sound(samples).loudness():.1f} dB loud instead of {loudness:.1f}'
    if np.argmax(np.abs(samples) > 0.02 * peak) > 0.003 * rate:
        yield 'silence in front'
    power = np.abs(np.fft.rfft(samples)) ** 2
    bass = power[:int(100 * seconds)].sum() / power.sum()
    if bass > 0.05:
        yield f'{bass:.0%} of its power below 100 Hz'
    if '_loop_' in name:
        # A click is a sharper bend of the wave at the seam than anywhere else.
        turns = np.abs(np.diff(np.concatenate([samples, samples[:8]]), 2))
        if turns[-9:].max() > 1.05 * turns[:-9].max():
            yield 'a click at the seam'
        ends = [np.sqrt(np.mean(part ** 2)) for part in (samples[:rate // 20], samples[-rate // 20:])]
        if max(ends) > 2.5 * min(ends):
            yield 'louder at one end than at the other'
    elif np.max(np.abs(samples[-8:])) > 0.01:
        yield 'breaks off at the end'


def portrait(samples, rate):
    """Loudness in 24 bands every 10 ms, as the ear would compare it."""
    samples = np.pad(samples, (0, 1024))
    _, _, spectrum = signal.stft(samples, rate, nperseg=1024, noverlap=1024 - rate // 100, boundary=None)
    edges = np.unique((np.geomspace(120, 14000, 25) / (rate / 1024)).astype(int))
    power = np.add.reduceat(np.abs(spectrum) ** 2, edges, axis=0)[:-1]
    return np.maximum(10 * np.log10(power + 1e-12), -75).T


def difference(one, other):
    """Mean difference in dB for as long as the longer one sounds."""
    one, other = sorted((one, other), key=len)
    rest = np.full((len(other) - len(one), one.shape[1]), -75.0)
    return np.abs(np.concatenate([one, rest]) - other).mean()


def main():
    bad, portraits = 0, {}
    loudness = {sound.__name__: make.loudness_of(family, sound.__name__)
                for family in make.families() for sound in make.sounds_of(family)}
    for name, limits in wanted().items():
        try:
            samples, rate = read(name)
        except (OSError, ValueError) as problem:
            print(f'{name}: {problem}')
            bad += 1
            continue
        for fault in faults(name, samples, rate, loudness[name], *limits):
            print(f'{name}: {fault}')
            bad += 1
        portraits[name] = portrait(samples, rate)
    for path in FOLDER.glob('*.wav'):
        if path.stem not in wanted():
            print(f'{path.name}: nobody plays this')
            bad += 1

    for name, face in portraits.items():
        apart, nearest = min((difference(face, other), who) for who, other in portraits.items() if who != name)
        if '--likes' in sys.argv:
            print(f'{apart:5.1f}  {name} - {nearest}')
        if apart < ALIKE:
            print(f'{name}: sounds like {nearest}')
            bad += 1
    print(f'{len(portraits)} sounds, {bad} faults')
    sys.exit(1 if bad else 0)


if __name__ == '__main__':
    main()
