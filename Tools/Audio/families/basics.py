"""The most frequent sounds: a hit, a shot, and a word spelt right or wrong."""
from sound import noise, struck, thump, tone


def hit_normal():
    knock = struck('wood', 285, 0.12, ring=0.022, hardness=0.35)
    return 0.12, knock + thump(0.12, (330, 190), 0.022) * 0.7 + noise(0.03).band(500, 1600).decay(0.006) * 0.5


def character_shoot():
    pew = tone(0.12, [(0, 1350), (0.03, 820), (0.12, 430)], 'triangle').decay(0.030, attack=0.003).low(3800)
    return 0.12, pew + noise(0.05).band(2200, 6000).decay(0.009, attack=0.002) * 0.22


def spelling_ok():
    chime = 0
    for number, pitch in enumerate((784.0, 987.8, 1174.7)):
        chime += struck('chime', pitch, 0.8, ring=0.17, hardness=0.5).at(0.09 * number) * (0.75 + 0.2 * number)
    return 0.8, chime + struck('chime', 2349, 0.5, ring=0.12, hardness=0.5).at(0.27) * 0.3


def spelling_bad():
    def buzz(pitch):
        reeds = tone(0.17, pitch, 'square') + tone(0.17, pitch * 1.012, 'saw') * 0.6
        return reeds.low(950).shape((0, 0), (0.008, 1), (0.12, 0.8), (0.17, 0))
    return 0.5, buzz(196) + buzz(155.6).at(0.22)


SOUNDS = [hit_normal, character_shoot, spelling_ok, spelling_bad]
