"""The relic weapons: r1 rocket, r2 machine gun, r3 acid, r4 laser, r5 electricity, d mine, e black hole, f ice boomerang,
m1 sword, m3 shield."""
from sound import crackle, dice, noise, scatter, struck, thump, tone, wind


def weapon_fire_r1():
    ignition = noise(0.05).band(300, 2500).decay(0.012).full() + thump(0.1, (300, 150), 0.02) * 0.35
    jet = wind(0.4, [(0, 500), (0.12, 1300), (0.4, 2300)], 0.9).shape((0, 0.1), (0.07, 1), (0.2, 0.5), (0.4, 0))
    return 0.4, ignition + jet.full() * 0.8


def weapon_fire_r2():
    crack = noise(0.1).band(900, 7000).decay(0.009).full() + noise(0.1).band(300, 1100).decay(0.018).full() * 0.8
    return 0.1, crack + thump(0.08, (420, 190), 0.012) * 0.35


def weapon_fire_f():
    flight = wind(0.32, [(0, 1500), (0.1, 3200), (0.32, 1900)], 3).throb([(0, 34), (0.32, 22)], 0.8)
    flight = flight.shape((0, 0.2), (0.07, 1), (0.32, 0))
    return 0.32, flight + struck('glass', 1870, 0.3, ring=0.06, hardness=0.3) * 0.45


def weapon_fire_e():
    deep = tone(0.4, [(0, 250), (0.1, 125), (0.4, 165)], 'triangle').shape((0, 0), (0.05, 1), (0.18, 0.7), (0.4, 0))
    breath = noise(0.4).low([(0, 300), (0.1, 1100), (0.4, 250)]).shape((0, 0), (0.07, 1), (0.4, 0))
    return 0.4, deep + breath * 1.4


def weapon_fire_d():
    plate = struck('metal', 430, 0.3, ring=0.035, hardness=0.35) + struck('wood', 210, 0.2, ring=0.02, hardness=0.2) * 1.3
    armed = tone(0.05, 1760, 'triangle').shape((0, 0), (0.006, 1), (0.035, 0.9), (0.05, 0))
    return 0.3, plate + armed.at(0.15) * 0.35 + armed.at(0.22) * 0.35


def weapon_fire_m1():
    air = wind(0.25, [(0, 700), (0.09, 2700), (0.25, 1000)], 2.2).shape((0, 0.08), (0.085, 1), (0.25, 0))
    blade = struck('metal', 2350, 0.25, ring=0.09, hardness=0.2).shape((0, 0), (0.08, 1), (0.25, 0.2))
    return 0.25, air + blade * 0.13


def weapon_hit_r1():
    blast = noise(0.25).low([(0, 3800), (0.05, 1200), (0.25, 350)]).decay(0.045).full()
    return 0.25, blast + thump(0.25, (260, 135), 0.03) * 0.35


def weapon_hit_r2():
    return 0.08, struck('metal', 1650, 0.08, ring=0.022, hardness=0.5) + noise(0.05).band(1000, 4000).decay(0.003) * 0.8


def weapon_hit_f():
    cut = noise(0.15).band(3200, 9500).decay(0.014)
    ice = scatter(5, 0, 0.035, lambda place: struck('glass', dice().uniform(2300, 3900), 0.1, ring=0.022, hardness=0.3) * 0.4)
    return 0.15, cut + ice


def weapon_hit_e():
    pulse = tone(0.2, [(0, 190), (0.05, 140), (0.2, 122)], 'triangle').decay(0.04, attack=0.006)
    return 0.2, pulse * 0.7 + noise(0.2).ring((1300, 280), 3).decay(0.035, attack=0.004).full() * 0.8


def weapon_hit_d():
    def shard(place):
        return struck('metal', dice().uniform(900, 2600), 0.1, ring=0.014, hardness=0.5) * (0.9 - 0.5 * place)
    return 0.25, noise(0.2).band(400, 3500).decay(0.018) * 1.2 + scatter(9, 0, 0.16, shard, crowd=1.6)


def weapon_hit_m1():
    cloth = noise(0.18).band(500, 3200).throb(70, 0.55).shape((0, 1), (0.03, 0.7), (0.12, 0))
    return 0.18, cloth + noise(0.03).band(3500, 9000).decay(0.005) * 0.6 + thump(0.1, (260, 160), 0.016) * 0.25


def weapon_hit_m3():
    boom = struck('metal', 310, 0.2, ring=0.05, hardness=0.3) + struck('skin', 190, 0.2, ring=0.04, hardness=0.2)
    return 0.2, boom + noise(0.03).band(400, 2200).decay(0.007) * 0.8


def weapon_hit_r4():
    return 0.2, (noise(0.2).band(3500, 9000) * 0.6 + crackle(0.2, 700).band(2000, 9000) * 2).decay(0.05, attack=0.006)


def weapon_hit_r3():
    def bubble(place):
        pitch = dice().uniform(420, 950)
        return tone(0.045, (pitch, pitch * 1.9)).decay(0.013, attack=0.003) * (0.8 - 0.4 * place)
    splash = noise(0.22).band(700, 4500).decay(0.020, attack=0.002)
    splash += noise(0.22).band(4500, 9000).decay(0.055, attack=0.03) * 0.25
    return 0.22, splash + scatter(8, 0.01, 0.17, bubble)


def weapon_hit_r5():
    snap = tone(0.12, 124, 'reed').band(900, 8000).throb(62, 0.6) + crackle(0.12, 900).band(1500, 9000) * 1.2
    return 0.12, snap.decay(0.022).full() + noise(0.01).band(2500, 11000).decay(0.002)


def blast(seconds, weight):
    """A flash, a body that darkens as it spreads, and a low knock. weight: 1 light, above 1 heavier and longer."""
    flash = noise(0.05).band(1200, 9000).decay(0.010).full()
    fire = noise(seconds).low([(0, 4200 / weight), (0.1, 1300 / weight), (seconds, 420)]).decay(0.13 * weight, attack=0.004)
    return flash * 0.6 + fire.full() + thump(seconds, (270 / weight, 122), 0.06 * weight) * 0.4


def weapon_explode_r1():
    return 0.7, blast(0.7, 1.0) + crackle(0.7, [(0, 60), (0.7, 12)]).band(700, 4000).shape((0, 0), (0.12, 1), (0.7, 0)) * 0.7


def weapon_explode_d():
    def stone(place):
        return struck('wood', dice().uniform(260, 620), 0.12, ring=0.014, hardness=0.3) * 0.5 * (1 - 0.6 * place)
    earth = noise(0.9).band(180, 900).throb(13, 0.5).shape((0, 0), (0.1, 1), (0.9, 0))
    return 0.9, blast(0.9, 1.5) + earth * 0.45 + scatter(15, 0.22, 0.8, stone) * 0.7


# Loops: two rounds of 1.5 s, every rate a whole number of turns in each.

def again(make):
    once = make()
    return once + once.at(1.5)


def weapon_loop_r4():
    hum = tone(3, 220, 'saw') + tone(3, 222, 'saw') * 0.8 + tone(3, 442, 'triangle') * 0.7
    beam = hum.low(1500).throb(8, 0.2) + tone(3, 1760, wobble=(6, 0.004)) * 0.09
    return 1.5, beam


def weapon_loop_e():
    rumble = again(lambda: noise(1.5)).band(150, 560).throb(4, 0.45) * 1.6
    depth = tone(3, 124, 'triangle').throb(2, 0.4) * 0.35 + tone(3, 186, 'triangle').throb(2, 0.5, phase=0.5) * 0.25
    return 1.5, rumble + depth + again(lambda: noise(1.5)).ring(760, 5).throb(2, 0.9) * 0.35


def weapon_loop_f():
    air = again(lambda: noise(1.5)).band(1100, 4200, order=1).throb(14, 0.9)
    return 1.5, air + tone(3, 1320, wobble=(14, 0.03)).throb(14, 0.85) * 0.12


def weapon_loop_r5():
    sparks = again(lambda: crackle(1.5, 70)).band(1400, 8000, order=1) * 2.2
    arc = tone(3, 100, 'reed').band(700, 5000).throb(6, 0.8, phase=0.2) * 0.35
    return 1.5, sparks + arc + again(lambda: noise(1.5)).band(2500, 7000).throb(10, 0.9) * 0.12


def weapon_m3_block():
    return 0.2, struck('metal', 880, 0.2, ring=0.09, hardness=0.5, damping=0.55) + noise(0.01).band(2500, 9000).decay(0.002)


def combat_crit_layer():
    crack = noise(0.03).band(1800, 11000).decay(0.004) * 1.4
    ring = struck('metal', 1900, 0.2, ring=0.035, hardness=0.55) + struck('chime', 2637, 0.2, ring=0.05, hardness=0.5) * 0.7
    return 0.2, crack + crack.at(0.022) * 0.6 + ring * 0.6


def combat_kill_shatter():
    def shard(place):
        return struck('glass', dice().uniform(1300, 4300), 0.2, ring=0.035, hardness=0.4) * (0.75 - 0.5 * place)
    return 0.4, noise(0.05).band(2000, 10000).decay(0.010) * 1.3 + scatter(26, 0, 0.32, shard, crowd=1.9)


SOUNDS = [weapon_fire_r1, weapon_fire_r2, weapon_fire_f, weapon_fire_e, weapon_fire_d, weapon_fire_m1,
          weapon_hit_r1, weapon_hit_r2, weapon_hit_f, weapon_hit_e, weapon_hit_d, weapon_hit_m1, weapon_hit_m3,
          weapon_hit_r4, weapon_hit_r3, weapon_hit_r5, weapon_explode_r1, weapon_explode_d,
          weapon_loop_r4, weapon_loop_e, weapon_loop_f, weapon_loop_r5,
          weapon_m3_block, combat_crit_layer, combat_kill_shatter]
