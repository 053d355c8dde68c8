"""What the player gets: coins, gems, chests, relics, levels, and the shop's bell."""
from sound import dice, noise, scatter, struck, thump, tone, wind


def pickup_gold():
    def clink(pitch):
        return struck('coin', pitch, 0.25, ring=0.055, hardness=0.45, detune=0.01)
    return 0.25, clink(2640) * 0.8 + clink(3330).at(0.045) + noise(0.01).band(4000, 12000).decay(0.002) * 0.3


def pickup_diamond():
    chime = struck('glass', 1568, 0.25, ring=0.06, hardness=0.4) + struck('glass', 2349, 0.25, ring=0.07, hardness=0.4).at(0.05)
    return 0.25, chime + struck('chime', 4699, 0.2, ring=0.05, hardness=0.3).at(0.09) * 0.3


def mana_empty():
    hollow = noise(0.25).ring([(0, 620), (0.08, 430), (0.25, 260)], 9).decay(0.08, attack=0.004) * 2.2
    fizzle = noise(0.25).band(2500, 7500).throb([(0, 55), (0.25, 18)], 1, 'pulse').decay(0.07, attack=0.01)
    return 0.25, hollow + fizzle * 0.5 + thump(0.2, (420, 240), 0.02) * 0.4


def brass(seconds, pitch):
    """Two players, not quite together, whose tone brightens as they blow."""
    horn = tone(seconds, pitch, 'saw', wobble=(5.2, 0.004)) + tone(seconds, pitch * 1.004, 'saw', wobble=(4.6, 0.005))
    bright = [(0, pitch * 1.5), (0.05, pitch * 6), (seconds, pitch * 3)]
    return horn.low(bright).shape((0, 0), (0.02, 1), (seconds - 0.05, 0.75), (seconds, 0))


def level_up():
    call = brass(0.12, 392) + brass(0.12, 523.3).at(0.12) + brass(0.14, 659.3).at(0.24)
    chord = sum(brass(0.95, pitch) for pitch in (392, 523.3, 659.3, 784)) * 0.45
    stars = scatter(14, 0.42, 1.1, lambda place: struck(
        'chime', 1046.5 * (1, 1.26, 1.5, 2, 2.52, 3)[dice().integers(6)], 0.4, ring=0.10, hardness=0.3) * 0.22)
    drum = struck('skin', 150, 0.3, ring=0.09, hardness=0.4) * 0.4
    return 1.5, call + chord.at(0.4).decay(0.9, attack=0.0) + stars * 1.4 + drum.at(0.4)


def chest_open():
    # Wood that sticks and slips, quicker as the lid swings up.
    slips = tone(0.36, [(0, 38), (0.2, 62), (0.36, 105)], 'reed', wobble=(11, 0.09)).high(120)
    creak = (slips.ring(690, 7) + slips.ring((1180, 1500), 8) * 0.8 + slips.ring(2350, 6) * 0.4)
    creak = creak.shape((0, 0.3), (0.06, 1), (0.26, 0.8), (0.36, 0)).full() * 0.75
    lid = struck('wood', 240, 0.2, ring=0.03, hardness=0.3) * 0.5
    glitter = scatter(17, 0.32, 0.62, lambda place: struck(
        'glass', 1400 * 2 ** (1.6 * place) * dice().uniform(0.97, 1.03), 0.25, ring=0.07, hardness=0.15))
    return 0.8, creak + lid.at(0.33) + glitter.full() * 0.8


def relic_drop():
    body = struck('gong', 131, 0.7, ring=0.55, hardness=0.42, damping=0.6, detune=0.006)
    twin = struck('gong', 132.6, 0.7, ring=0.5, hardness=0.35, damping=0.6)
    shimmer = noise(0.7).band(3000, 7500).shape((0, 0), (0.16, 1), (0.7, 0.05)).throb(9, 0.5)
    return 0.7, body + twin * 0.7 + shimmer * 0.30 + struck('chime', 1570, 0.5, ring=0.2, hardness=0.3).at(0.08) * 0.3


def npc_shop_open():
    def ting(strength):
        return struck('bell', 1480, 0.4, ring=0.11, hardness=0.35, detune=0.003) * strength
    return 0.5, ting(1) + ting(0.7).at(0.085) + ting(0.85).at(0.17) + ting(0.4).at(0.25) + \
        wind(0.05, 2500).decay(0.01) * 0.12


SOUNDS = [pickup_gold, pickup_diamond, mana_empty, level_up, chest_open, relic_drop, npc_shop_open]
