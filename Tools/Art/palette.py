"""Every colour that the game's pictures use. Change one here and run make.py."""

import colorsys


def rgb(text):
    """'#RRGGBB' as three floats in 0..1."""
    text = text.lstrip('#')
    return tuple(int(text[i:i + 2], 16) / 255 for i in (0, 2, 4))


def hex_of(colour):
    return '#' + ''.join(f'{round(max(0, min(1, c)) * 255):02X}' for c in colour[:3])


def mix(a, b, t):
    """The colour t of the way from a to b."""
    a, b = (rgb(c) if isinstance(c, str) else c for c in (a, b))
    return hex_of([p + (q - p) * t for p, q in zip(a, b)])


# The interface's own colours, so that pictures and panels belong together.
SURFACE_DEEP, SURFACE_MAIN, SURFACE_PANEL, SURFACE_CARD = '#121829', '#182238', '#202E4C', '#283D63'
SURFACE_HOVER, BORDER_STRONG, BORDER_HIGHLIGHT, BORDER_SOFT = '#38517D', '#040811', '#CDD1DB', '#334676'
SLATE, STEEL, MIST = '#42568D', '#7688BC', '#9FACD0'
BLUE, BLUE_DARK = '#1D9FFF', '#0073D2'
GREEN, GREEN_DARK = '#18B56F', '#129B5F'
AMBER, AMBER_DARK = '#FFBB33', '#E48700'
RED, RED_DARK = '#FF3D67', '#B82247'
WHITE, NEAR_WHITE, PALE, GREY = '#FFFFFF', '#F2F6FF', '#D7E3FF', '#8AA0CC'
VIOLET, VIOLET_DARK = '#8A5BFF', '#6C3DE1'
FIRE, FIRE_DARK = '#FF8A3D', '#D9681F'
TOXIC, TOXIC_DARK = '#C7FF4D', '#8BCF1F'
ICE, ICE_DARK = '#62F0FF', '#2CB6D1'
PINK, PINK_DARK = '#FF66C4', '#C93E95'
RELIC, RELIC_DARK = '#FFE9A3', '#C7A85B'

# What everything stands on, and the line around everything.
FLOOR = '#2B3B60'
OUTLINE = '#0B1020'


def ramp(base, steps=5, depth=0.62, lift=0.55):
    """Shades of a colour from dark to light, the base in the middle. Shadows lean towards the
    cave's blue and lights towards the lantern's yellow: that is what ties the pictures together."""
    h, l, s = colorsys.rgb_to_hls(*rgb(base))
    base = hex_of(colorsys.hls_to_rgb(h, l, s))
    dark = mix(mix(base, '#000000', depth), '#1B1F5A', 0.25 * depth)
    light = mix(base, '#FFF6D8', lift)
    half = (steps - 1) / 2
    return [mix(dark, base, i / half) if i <= half else mix(base, light, (i - half) / half)
            for i in range(steps)]


# A relic's quality tier, 1 to 8: what the interface writes its name in, so that a shot tells it as well.
TIERS = ['#8AA0CC', '#D7E3FF', '#69CFA1', '#18B56F', '#5CBAFF', '#1D9FFF', '#FF8A3D', '#FFBB33']

# Ramps that several families share. White things that the game tints stay without a hue.
TINTED = ['#6E6E6E', '#A0A0A0', '#CCCCCC', '#EEEEEE', '#FFFFFF']
STONE = ['#141C33', '#1D2844', '#2A3A5F', '#3F5482', '#6077A8']
SKIN = ['#8C4A45', '#C97B5E', '#F0AC82', '#FFCFA5', '#FFE6C4']
HAIR = ['#1B1428', '#33223B', '#55344A', '#7D4F55', '#A87362']
CLOTH = ['#123063', '#1A4C96', '#2673CC', '#4B9DF0', '#8CC7FF']
LEATHER = ['#3A1E22', '#613429', '#925234', '#BF7A45', '#E3A866']
WOOD = ['#3B2027', '#62362F', '#915637', '#BD7F48', '#E0AE6B']
GOLD = ['#7A3B12', '#B8660F', '#F0A01E', '#FFCB4A', '#FFF0A8']
STEEL_RAMP = ['#2A3556', '#4E5F8C', '#8497C0', '#BFCDE8', '#F4F8FF']
PAPER = ['#8A7358', '#BFA37A', '#E6D2A6', '#F7EBCB', '#FFFBEA']
FLAME = ['#A02318', '#E2501A', '#FF8A2B', '#FFC447', '#FFF3B0']


def livery(tier):
    """What belongs to a relic of this tier is painted in."""
    return ramp(TIERS[tier - 1], depth=0.55, lift=0.5)
