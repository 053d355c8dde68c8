"""Buttons and panels: short dry sounds of wood and paper."""
from sound import noise, scatter, struck, wind, dice


def tick(pitch, ring=0.010, hardness=0.45):
    touch = noise(0.02).band(pitch * 0.7, min(pitch * 5, 12000)).decay(0.0025)
    return struck('wood', pitch, 0.2, ring, hardness, detune=0.02) + touch * (0.3 + hardness)


def ui_click():
    return 0.06, tick(1180, 0.009, 0.6) + struck('wood', 520, 0.05, 0.008, 0.2) * 0.6


def ui_click_secondary():
    return 0.05, tick(2100, 0.004, 0.2) * 0.3 + noise(0.05).band(2600, 7000).shape((0, 0.2), (0.012, 1), (0.04, 0)) * 0.9


def ui_select():
    return 0.09, tick(880, 0.016, 0.2) + tick(1320, 0.014, 0.2).at(0.018) * 0.7


def ui_tab_switch():
    page = noise(0.12).ring((1900, 4600), 1.2).shape((0, 0.2), (0.045, 1), (0.075, 0))
    return 0.12, page + tick(1400, 0.007).at(0.068) * 0.55


def ui_panel_open():
    sheet = wind(0.2, (900, 3600), 1.3).shape((0, 0.35), (0.08, 1), (0.18, 0))
    return 0.25, sheet * 0.6 + tick(620, 0.014) * 0.7 + tick(930, 0.022).at(0.13)


def ui_panel_close():
    sheet = wind(0.14, (3400, 800), 1.3).shape((0, 0.6), (0.05, 1), (0.13, 0))
    return 0.22, sheet * 0.6 + tick(780, 0.010) * 0.5 + tick(430, 0.022, 0.3).at(0.11)


def ui_confirm():
    return 0.26, tick(784, 0.035, 0.35) + tick(1175, 0.055, 0.45).at(0.07) + noise(0.01).band(4000, 9000).decay(0.002) * 0.2


def ui_cancel():
    return 0.17, (tick(392, 0.022, 0.15) + tick(294, 0.030, 0.1).at(0.055) * 0.9).low(1500)


def ui_equip():
    catch = struck('metal', 1450, 0.2, ring=0.018, hardness=0.6) + noise(0.01).band(2000, 8000).decay(0.002)
    latch = struck('metal', 1020, 0.2, ring=0.030, hardness=0.5) + struck('wood', 340, 0.2, ring=0.018, hardness=0.3) * 1.2
    return 0.25, catch * 0.55 + latch.at(0.075)


def ui_purchase():
    def coin(place):
        return struck('coin', 2500 * dice().uniform(0.92, 1.3), 0.14, ring=0.030, hardness=0.5) * (1 - 0.45 * place)
    return 0.3, coin(0) + scatter(6, 0.03, 0.19, coin) + struck('wood', 420, 0.1, ring=0.014, hardness=0.3) * 0.8


SOUNDS = [ui_click, ui_click_secondary, ui_tab_switch, ui_panel_open, ui_panel_close,
          ui_confirm, ui_cancel, ui_select, ui_equip, ui_purchase]
