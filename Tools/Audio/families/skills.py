"""The skills: a wind-up each (…_cast), then what flies and what it does to the enemy."""
from sound import crackle, dice, noise, scatter, struck, thump, tone, wind


def skill_phase_dash_cast():
    rush = wind(0.35, [(0, 600), (0.35, 5200)], 2.5).shape((0, 0.1), (0.25, 1), (0.35, 0))
    streaks = tone(0.35, (520, 2100), 'triangle').throb(38, 0.9).shape((0, 0.2), (0.26, 1), (0.35, 0))
    return 0.35, rush.full() + streaks * 0.35


def skill_phase_dash_arrive():
    pop = tone(0.12, [(0, 340), (0.035, 1150), (0.12, 900)]).decay(0.028, attack=0.002)
    shards = scatter(7, 0.02, 0.16, lambda place: struck('glass', 3400 * 2 ** -place, 0.1, ring=0.018, hardness=0.2) * 0.3)
    return 0.3, pop + shards


def skill_mark_return_place():
    hum = tone(0.3, 294, 'triangle', wobble=(9, 0.012)) + tone(0.3, 440, 'triangle') * 0.7 + tone(0.3, 587) * 0.5
    return 0.3, hum.shape((0, 0), (0.05, 1), (0.18, 0.8), (0.3, 0)) + struck('chime', 1175, 0.3, ring=0.08, hardness=0.3) * 0.5


def skill_mark_return_teleport():
    tail = struck('chime', 880, 0.28, ring=0.08, hardness=0.4) + wind(0.28, (3800, 700), 2).decay(0.09).full() * 0.9
    return 0.3, tail.backwards() + noise(0.02).band(2000, 8000).decay(0.004).at(0.275) * 0.5


def skill_cyclone_burst_cast():
    air = wind(0.5, [(0, 450), (0.5, 1900)], 5).throb([(0, 7), (0.5, 24)], 0.8)
    return 0.5, air.shape((0, 0.15), (0.4, 1), (0.5, 0)).full() + wind(0.5, (900, 3600), 4).shape((0, 0), (0.42, 0.3), (0.5, 0))


def skill_cyclone_burst_hit():
    return 0.35, wind(0.35, [(0, 1700), (0.06, 950), (0.35, 420)], 1.4).throb(17, 0.45).shape((0, 0.6), (0.03, 1), (0.35, 0))


def bubbles(count, seconds, low, high):
    def one(place):
        pitch = dice().uniform(low, high)
        return tone(0.06, (pitch, pitch * 1.7)).decay(0.016, attack=0.004)
    return scatter(count, 0, seconds, one).full()


def skill_mana_surge_cast():
    swell = wind(0.55, [(0, 380), (0.55, 1500)], 1.6).shape((0, 0.1), (0.45, 1), (0.55, 0)).full()
    return 0.55, swell * 0.7 + bubbles(22, 0.46, 300, 900) * 0.7


def skill_mana_surge_fire():
    torrent = noise(0.65).band(350, 3200).throb(21, 0.35).shape((0, 0.3), (0.06, 1), (0.4, 0.7), (0.65, 0)).full()
    return 0.65, torrent + bubbles(30, 0.55, 380, 1200) * 0.45


def skill_mana_surge_hit():
    drops = bubbles(9, 0.2, 700, 1700) * 0.5
    return 0.3, noise(0.3).band(500, 4200).decay(0.035, attack=0.003).full() + drops.at(0.04) + thump(0.2, (330, 180), 0.03) * 0.3


def skill_ultra_snipe_cast():
    charge = tone(0.5, [(0, 330), (0.42, 1320), (0.5, 1320)], 'triangle', wobble=(13, 0.006)).shape((0, 0.1), (0.4, 1), (0.5, 0))
    bolt = struck('metal', 1250, 0.1, ring=0.014, hardness=0.5)
    return 0.5, bolt * 0.7 + bolt.at(0.07) * 0.9 + charge * 0.55


def skill_ultra_snipe_fire():
    crack = noise(0.1).band(1100, 10000).decay(0.012).full()
    rail = tone(0.5, [(0, 2600), (0.08, 900), (0.5, 260)], 'saw').low((7000, 700)).decay(0.09).full()
    return 0.5, crack + rail * 0.8 + wind(0.5, (3200, 900), 2).decay(0.11, attack=0.03) * 0.5


def skill_ultra_snipe_hit():
    pierce = struck('metal', 1180, 0.3, ring=0.06, hardness=0.65) + noise(0.05).band(1500, 9000).decay(0.006).full()
    return 0.3, pierce + tone(0.3, (2400, 500), 'triangle').decay(0.05).at(0.02) * 0.6


def skill_stun_hammer_cast():
    swing = wind(0.4, [(0, 350), (0.3, 1100), (0.4, 800)], 3).throb([(0, 8), (0.4, 15)], 0.7).shape((0, 0.2), (0.3, 1), (0.4, 0))
    return 0.4, struck('metal', 520, 0.4, ring=0.11, hardness=0.25) * 0.7 + swing.full() * 0.8


def skill_stun_hammer_fire():
    turns = wind(0.36, (700, 1500), 2.2).throb(19, 0.95).shape((0, 0.5), (0.05, 1), (0.36, 0)).full()
    return 0.36, turns + struck('wood', 330, 0.1, ring=0.016, hardness=0.3) * 0.6


def skill_stun_hammer_hit():
    bonk = struck('wood', 265, 0.3, ring=0.05, hardness=0.25) + struck('metal', 700, 0.3, ring=0.045, hardness=0.4) * 0.5
    birds = scatter(5, 0.12, 0.36, lambda place: tone(0.05, (1900, 2700)).shape((0, 0), (0.02, 1), (0.05, 0)) * 0.25)
    return 0.45, bonk + birds


def skill_chain_lightning_cast():
    sparks = crackle(0.42, [(0, 40), (0.42, 900)]).band(1500, 9000).shape((0, 0.5), (0.38, 1), (0.42, 0)).full()
    return 0.42, sparks + tone(0.42, (110, 220), 'reed').band(600, 5000).shape((0, 0.1), (0.37, 1), (0.42, 0)).full() * 0.5


def skill_chain_lightning_hit():
    zap = tone(0.2, [(0, 1500), (0.05, 320), (0.2, 180)], 'saw').throb(90, 0.7).band(500, 7000).decay(0.028).full()
    return 0.2, zap * 0.8 + crackle(0.2, 500).band(2500, 10000).decay(0.04).full() * 0.6


def skill_fireball_cast():
    strike = noise(0.05).band(1800, 6000).decay(0.012).full() * 0.5
    flare = noise(0.45).low([(0, 400), (0.2, 2400), (0.45, 800)]).throb(23, 0.3).shape((0, 0.1), (0.2, 1), (0.45, 0)).full()
    return 0.45, strike + flare + crackle(0.45, 60).band(1200, 6000) * 0.4


def skill_fireball_fire():
    return 0.4, noise(0.4).low([(0, 3200), (0.4, 600)]).high(220).throb(31, 0.4).shape((0, 0.4), (0.03, 1), (0.4, 0)).full() + \
        thump(0.2, (380, 190), 0.03) * 0.3


def skill_fireball_hit():
    blast = noise(0.6).low([(0, 5500), (0.07, 1700), (0.6, 500)]).decay(0.085, attack=0.003).full()
    return 0.6, blast + crackle(0.6, [(0, 150), (0.6, 25)]).band(900, 6000).shape((0, 0), (0.08, 1), (0.6, 0)) * 0.9 + \
        thump(0.3, (300, 140), 0.04) * 0.3


def skill_ice_drop_cast():
    def crystal(place):
        return struck('glass', 900 * 2 ** (1.5 * place), 0.2, ring=0.03, hardness=0.35) * (0.4 + 0.6 * place)
    return 0.45, scatter(16, 0, 0.36, crystal).full() + noise(0.45).band(5000, 11000).shape((0, 0), (0.36, 1), (0.45, 0)) * 0.3


def skill_ice_drop_hit():
    def shard(place):
        pitch = dice().uniform(1000, 2600) * 2 ** (place * 0.7)
        return struck('glass', pitch, 0.25, ring=0.045, hardness=0.35) * (0.9 - 0.6 * place)
    crash = noise(0.1).band(800, 6000).decay(0.016).full() + struck('wood', 420, 0.1, ring=0.02, hardness=0.5) * 0.7
    return 0.5, crash + scatter(18, 0.015, 0.36, shard, crowd=1.7).full() * 0.8


def skill_charm_kiss_cast():
    harp = 0
    for number, pitch in enumerate((659.3, 784, 987.8, 1174.7, 1318.5, 1568)):
        harp += struck('string', pitch, 0.3, ring=0.10, hardness=0.25).at(0.042 * number)
    return 0.45, harp


def skill_charm_kiss_hit():
    smack = noise(0.05).ring([(0, 900), (0.05, 2600)], 5).shape((0, 0.2), (0.025, 1), (0.05, 0)).full()
    chime = struck('chime', 1318.5, 0.4, ring=0.11, hardness=0.25) + struck('chime', 1661, 0.4, ring=0.11, hardness=0.25).at(0.05)
    return 0.4, smack * 0.5 + chime.at(0.05) * 0.6


# The three companions

def bugle(seconds, pitch):
    horn = tone(seconds, pitch, 'reed', wobble=(6, 0.004)).band(350, 4200)
    return horn.shape((0, 0), (0.008, 1), (0.04, 0.55), (seconds - 0.03, 0.45), (seconds, 0)).full()


def skill_summon_minion_cast():
    return 0.42, bugle(0.09, 587.3) + bugle(0.09, 587.3).at(0.10) + bugle(0.2, 880).at(0.20)


def skill_summon_minion_spawn():
    def rattle(place):
        return noise(0.05).band(900, 5500).decay(0.010) * (0.5 + 0.5 * place)
    heels = struck('wood', 520, 0.1, ring=0.014, hardness=0.5) + noise(0.02).band(700, 3000).decay(0.004)
    return 0.35, scatter(9, 0, 0.2, rattle).full() * 0.6 + heels.at(0.24) * 1.1


def skill_summon_minion_fire():
    return 0.11, noise(0.11).band(1300, 6500).decay(0.010).full() + struck('wood', 640, 0.1, ring=0.012, hardness=0.4) * 0.6


def skill_summon_minion_hit():
    tick = struck('wood', 1500, 0.1, ring=0.010, hardness=0.6).full()
    return 0.1, tick * 0.8 + noise(0.02).band(600, 2500).decay(0.004).full() * 0.5


def skill_summon_turret_cast():
    def tooth(place):
        return struck('metal', 900 + 500 * place, 0.06, ring=0.009, hardness=0.5) * (0.6 + 0.4 * place)
    ratchet = sum(tooth(n / 8).at(0.052 * n - 0.0016 * n * n) for n in range(9))
    return 0.45, ratchet


def skill_summon_turret_spawn():
    clank = struck('metal', 370, 0.4, ring=0.07, hardness=0.45) + noise(0.03).band(900, 5000).decay(0.005)
    bolt = struck('metal', 560, 0.3, ring=0.04, hardness=0.4)
    return 0.45, clank.full() + bolt.at(0.16) * 0.5 + thump(0.2, (260, 150), 0.025) * 0.4


def skill_summon_turret_fire():
    tube = noise(0.3).ring([(0, 420), (0.3, 330)], 6).decay(0.045, attack=0.002).full()
    return 0.3, tube + thump(0.2, (330, 150), 0.035) * 0.6 + noise(0.03).band(1500, 6000).decay(0.006).full() * 0.3


def skill_summon_turret_hit():
    blast = noise(0.4).low([(0, 4800), (0.05, 1500), (0.4, 480)]).high(240).decay(0.05).full()
    def dirt(place):
        return noise(0.03).band(600, 3000).decay(0.006) * (1 - 0.7 * place)
    return 0.4, blast + scatter(12, 0.07, 0.34, dirt).full() * 0.35


def skill_summon_pet_cast():
    # The whistle that calls a dog.
    call = tone(0.17, [(0, 1500), (0.17, 2250)]) + tone(0.2, [(0, 1500), (0.09, 1900), (0.2, 1350)]).at(0.2)
    lips = call * 0.9 + noise(0.4).ring(2000, 3) * 0.12
    return 0.42, lips.shape((0, 0), (0.01, 1), (0.05, 0.4), (0.15, 0.4), (0.175, 0),
                            (0.2, 0), (0.21, 0.8), (0.25, 0.4), (0.34, 0.3), (0.4, 0))


def bark(seconds, pitch, size):
    throat = tone(seconds, [(0, pitch), (0.04, pitch * 1.5), (seconds, pitch * 0.75)], 'saw') + noise(seconds) * 0.5
    return throat.vowel('o', 'a', 'o', size=size, sharpness=5).shape((0, 0), (0.015, 1), (0.07, 0.8), (seconds, 0)).full()


def skill_summon_pet_spawn():
    return 0.36, bark(0.13, 330, 0.75) + bark(0.15, 360, 0.75).at(0.19)


def skill_summon_pet_fire():
    throat = tone(0.3, [(0, 135), (0.3, 165)], 'saw').throb(33, 0.85) + noise(0.3) * 0.25
    return 0.3, throat.vowel('ə', 'ɚ', size=0.8, sharpness=6).shape((0, 0), (0.05, 1), (0.2, 0.8), (0.3, 0))


def skill_summon_pet_hit():
    snap = struck('wood', 780, 0.1, ring=0.010, hardness=0.6) + noise(0.03).band(1500, 7000).decay(0.005)
    return 0.2, bark(0.06, 260, 0.8) * 0.4 + snap.full().at(0.035) + noise(0.1).band(400, 1800).decay(0.02).at(0.045) * 0.8


SOUNDS = [make for name, make in list(globals().items()) if name.startswith('skill_')]
