"""The word boss: it appears with a growl and falls apart into its letters."""
from sound import dice, noise, scatter, struck, thump, tone


def boss_appear():
    throat = tone(1.15, [(0, 92), (0.35, 128), (0.8, 110), (1.15, 76)], 'saw', wobble=(7, 0.05))
    throat = throat.throb([(0, 24), (0.5, 31), (1.15, 19)], 0.75) + noise(1.15).band(300, 2500).throb(27, 0.8) * 0.35
    growl = throat.vowel('u', 'o', 'a', 'o', size=0.9, sharpness=6).drive(2.2)
    growl = growl.shape((0, 0), (0.12, 0.6), (0.45, 1), (0.8, 0.8), (1.15, 0)).full()

    def drum(strength):
        skin = struck('skin', 136, 0.4, ring=0.07, hardness=0.45) + thump(0.3, (260, 130), 0.035) * 0.5
        return (skin.full() + noise(0.08).band(400, 2500).decay(0.014).full() * 0.5) * strength
    return 1.5, growl.at(0.14) + drum(0.7) + drum(0.45).at(0.16) + drum(0.85).at(0.98)


def boss_death():
    burst = noise(0.5).low([(0, 5000), (0.1, 1400), (0.5, 300)]).decay(0.10, attack=0.002).full()
    groan = tone(0.6, (230, 88), 'saw').throb(26, 0.7).vowel('a', 'u', size=0.9).shape((0, 0.3), (0.08, 1), (0.6, 0)).full()

    def letter(place):
        # Tiles of stone, each a little lower than the last; they bounce once.
        pitch = 900 * 2 ** (-1.3 * place) * dice().uniform(0.85, 1.18)
        tile = struck('wood', pitch, 0.2, ring=0.022, hardness=0.5) + noise(0.01).band(2000, 7000).decay(0.003) * 0.4
        return (tile + tile.at(dice().uniform(0.05, 0.09)) * 0.4) * (0.9 - 0.35 * place)
    return 1.5, burst + groan * 0.55 + scatter(17, 0.25, 1.3, letter, crowd=0.9) * 0.7


SOUNDS = [boss_appear, boss_death]
