"""Things that lie flat: avatar frames, VIP shields, rank emblems, badges."""
import math

from studio import *


def enamel(dark, middle, light, low=-1.0, high=1.0):
    return stuff([dark, middle, light], low, high, rough=0.25, glow=0.45, coat=0.5)


COLOURS = {
    'red': ('#9c0d20', '#e2283c', '#ff7d7d'), 'blue': ('#12378f', '#2c74ea', '#86bcff'), 'green': ('#07563a', '#19a367', '#7be8b2'),
    'purple': ('#431488', '#8440dc', '#cfa4ff'), 'pink': ('#c93a74', '#ff7aac', '#ffc8dc'), 'orange': ('#c24c08', '#ff8f1f', '#ffd07a'),
    'teal': ('#05606b', '#17b3ba', '#90f2ee'), 'white': ('#b9c3d4', '#eef2f8', '#ffffff'), 'black': ('#0d1019', '#2a3042', '#6a748c'),
    'yellow': ('#e08a08', '#ffc928', '#fff08a'), 'brown': ('#4f2410', '#8f4d22', '#c98547'), 'sky': ('#2b86d8', '#76cfff', '#dff6ff'),
}


def tint(name, low=-1.1, high=1.1):
    return enamel(*COLOURS[name], low, high)


# ---------------------------------------------------------------- parts that many emblems share

LEAF = 'M0 0C14 -15 52 -18 84 -3C90 0 90 2 84 4C54 16 16 13 0 0Z'
FLAME = 'M0 0C-16 -10 -15 -30 -4 -44C-4 -34 2 -33 4 -40C8 -50 6 -58 2 -66C20 -54 26 -32 20 -16C18 -6 10 0 0 0Z'
HEART, SPADE, CLUB, DIAMOND = (SUITS[name] for name in ('heart', 'spade', 'club', 'diamond'))


def around(count, radius, make, start=90.0, arc=360.0):
    """make(x, y, degrees) for places spread along a circle; the first at 'start'."""
    step = arc / count if arc == 360 else arc / (count - 1)
    for i in range(count):
        a = start + i * step
        make(radius * math.cos(math.radians(a)), radius * math.sin(math.radians(a)), a)


def outward(path, material, size, height=0.08, edge=0.02, z=0.0, tilt=0.0):
    """For around(): a plate whose top points away from the middle."""
    return lambda x, y, a: plate(path, material, height, edge, (x, y, z), size, (0, 0, math.radians(a - 90 + tilt)))


def stone(x, y, radius, colour, z=0.1, setting='gold'):
    """A set stone: a bright drop in a metal ring."""
    ring(radius * 0.82, radius * 1.22, 0.05, metal(setting), z, (x, y))
    dark, middle, light = COLOURS[colour]
    ball(radius, stuff([dark, middle, light], y - radius, y + radius, rough=0.06, glow=0.6, coat=1), (x, y, z), (1, 1, 0.62))
    ball(radius * 0.2, stuff(['#ffffff'], glow=0.9), (x - radius * 0.32, y + radius * 0.36, z + radius * 0.55), (1.3, 0.8, 0.4))


def wing(x, y, side, material, size=1.0, feathers=5, lift=62.0, fall=84.0, z=-0.08):
    """A wing that spreads to one side: the longest feather on top, the others below it, 'fall' degrees in all."""
    for i in range(feathers):
        angle = math.radians(lift - i * fall / feathers)
        made = plate(LEAF, material, 0.07, 0.022, (side * (x + i * 0.012), y - i * 0.03 * size, z - i * 0.012), size * (1 - i * 0.5 / feathers))
        made[0].scale = (side, 1, 1)
        made[0].rotation_euler.z = side * angle


def wings(x, y, material, **more):
    wing(x, y, 1, material, **more)
    wing(x, y, -1, material, **more)


def ring_wings(material, size=0.62, feathers=8):
    """Wings that hug a frame: feathers rooted along its sides, the upper ones longer."""
    for i in range(feathers):
        place, share = math.radians(-42 + i * 9.5), i / (feathers - 1)
        turn = place + math.radians(78 - 22 * share)
        for side in (-1, 1):
            made = plate(LEAF, material, 0.09, 0.025, (side * 0.99 * math.cos(place), 0.99 * math.sin(place), 0.12 - i * 0.012), size * (0.55 + 0.45 * share))
            made[0].scale = (side, 1, 1)
            made[0].rotation_euler.z = side * turn


def crown(x, y, size, setting='gold', jewel='red', z=0.1):
    body = metal(setting, y - 0.3 * size, y + 0.4 * size)
    plate('M-42 24L-50 -18L-25 4L0 -34L25 4L50 -18L42 24Q0 34 -42 24Z', body, 0.12, 0.03, (x, y, z), size)
    for px, py in ((-50, 22), (0, 38), (50, 22)):
        ball(0.065 * size, body, (x + px * size / 100, y + py * size / 100, z + 0.08))
    for px in (-22, 0, 22):
        ball((0.06 if px else 0.08) * size, stuff([COLOURS[jewel][1]], rough=0.08, glow=0.6, coat=1), (x + px * size / 100, y - 0.1 * size, z + 0.12), (1, 1, 0.5))


def ears(path, outer, inner, spread, tilt, size=1.0):
    """A pair of ears on top of a ring; path has its foot at the origin."""
    for side in (-1, 1):
        x, y = side * 0.96 * math.sin(math.radians(spread)), 0.96 * math.cos(math.radians(spread))
        turn = (0, 0, -side * math.radians(tilt))
        plate(path, outer, 0.14, 0.045, (x, y, -0.12), size, turn)
        plate(path, inner, 0.1, 0.03, (x, y + 0.03, -0.02), size * 0.62, turn)


# ---------------------------------------------------------------- avatar frames: the hole is 176 px wide

INNER = 0.88


def band(material, width=0.19, height=0.1, z=0.0):
    ring(INNER, INNER + width, height, material, z)


def lined(colour, setting='gold', width=0.22):
    """A coloured ring between two thin metal ones."""
    band(tint(colour), width, 0.08)
    ring(INNER - 0.005, INNER + 0.055, 0.11, metal(setting))
    ring(INNER + width - 0.035, INNER + width + 0.03, 0.1, metal(setting))


def beads(count, radius, size, material, z=0.06):
    around(count, radius, lambda x, y, a: ball(size, material, (x, y, z)))


def rope(colours, twists=34):
    for i in range(twists):
        a = 360 * i / twists
        m = math.radians(a)
        ball(0.13, colours[i % len(colours)], (1.0 * math.cos(m), 1.0 * math.sin(m), 0), (0.78, 1.25, 0.8), (0, 0, m + 0.75))


def flower(x, y, size, petal, heart, z=0.08, petals=5, turn=0.0):
    for i in range(petals):
        a = math.radians(90 + turn + 360 * i / petals)
        ball(0.1 * size, petal, (x + 0.1 * size * math.cos(a), y + 0.1 * size * math.sin(a), z), (1.15, 0.85, 0.42), (0, 0, a))
    ball(0.055 * size, heart, (x, y, z + 0.045 * size), (1, 1, 0.7))


def suits_frame():
    lined('green')
    for (name, colour), a in zip((('spade', 'black'), ('heart', 'red'), ('club', 'black'), ('diamond', 'red')), (90, 0, 270, 180)):
        x, y = 1.06 * math.cos(math.radians(a)), 1.06 * math.sin(math.radians(a))
        disc(0.19, 0.1, tint('white'), (x, y, 0.06))
        ring(0.165, 0.205, 0.04, metal('gold'), 0.14, (x, y))
        suit(name, 26, tint(colour), (x, y, 0.15), 0.05, 0.005)


def chip_frame():
    band(tint('red'), 0.2, 0.08)
    for i in range(12):
        a, b = math.radians(30 * i - 7), math.radians(30 * i + 7)
        r1, r2 = 89, 107
        plate(f'M{r1 * math.cos(a):.2f} {r1 * math.sin(a):.2f}L{r2 * math.cos(a):.2f} {r2 * math.sin(a):.2f}L{r2 * math.cos(b):.2f} {r2 * math.sin(b):.2f}L{r1 * math.cos(b):.2f} {r1 * math.sin(b):.2f}Z', tint('white'), 0.2, 0.02)
    ring(INNER - 0.005, INNER + 0.04, 0.11, metal('gold'))


def bamboo():
    green, light = tint('green'), enamel('#3f8f2f', '#86cf4d', '#d8f59a')
    for i in range(10):
        a = math.radians(36 * i + 18)
        box(0.58, 0.15, 0.15, light, (0.985 * math.cos(a), 0.985 * math.sin(a), 0), 0.06, (0, 0, a + math.pi / 2))
        b = math.radians(36 * i)
        ball(0.1, green, (1.02 * math.cos(b), 1.02 * math.sin(b), 0), (0.6, 1.05, 1), (0, 0, b + math.pi / 2))
    for a, t in ((40, 40), (40, -15), (220, 40), (220, -15)):
        outward(LEAF, green, 0.36, z=0.1, tilt=t + 60)(1.0 * math.cos(math.radians(a)), 1.0 * math.sin(math.radians(a)), a)


def candy():
    stripes = [tint('white'), tint('pink')]
    rope(stripes, 32)
    for x, y in ((-0.72, -0.82), (0.72, -0.82)):
        ball(0.15, tint('sky'), (x, y, 0.1))
        ring(0.06, 0.1, 0.03, tint('white'), 0.22, (x, y))


def laurel(setting='gold'):
    band(metal(setting), 0.12)
    for side in (-1, 1):
        for i in range(9):
            a = -90 + side * (16 + i * 17)
            m = math.radians(a)
            outward(LEAF, metal(setting), 0.42, 0.07, 0.02, 0.05, 90 - side * 62)(0.98 * math.cos(m), 0.98 * math.sin(m), a)
    stone(0, -1.03, 0.1, 'red', 0.12, setting)


def blossoms(petal, heart, ground):
    band(tint(ground), 0.1, 0.08)
    for i, (a, size) in enumerate([(35, 1.35), (58, 1.0), (14, 0.95), (215, 1.35), (238, 1.0), (194, 0.95), (80, 0.65), (260, 0.65), (-6, 0.6), (174, 0.6)]):
        m = math.radians(a)
        flower(1.05 * math.cos(m), 1.05 * math.sin(m), size, petal, heart, 0.12, turn=i * 20)


def lotus():
    lined('teal')
    petal = enamel('#e0487f', '#ff93b8', '#ffe3ee', -1.25, -0.8)
    for a, size in ((-72, 0.38), (72, 0.38), (-40, 0.42), (40, 0.42), (0, 0.44)):
        plate('M0 0C-26 -18 -30 -50 0 -84C30 -50 26 -18 0 0Z', petal, 0.08, 0.02, (0, -1.25, size * 0.3), size, (0, 0, math.radians(a)))


def flames():
    fire = enamel('#d81f0c', '#ff7a12', '#ffd84a')
    core = enamel('#ff8a12', '#ffcf3a', '#fff6a8')
    around(18, 0.98, outward(FLAME, fire, 0.5, 0.08, 0.02, -0.06))
    around(18, 0.98, outward(FLAME, core, 0.3, 0.08, 0.015, 0.0))
    band(metal('gold'), 0.12, 0.1)


def crystals():
    ice = enamel('#3f9fe8', '#a6e4ff', '#ffffff')
    shard = 'M-9 6L-11 -22L0 -42L11 -22L9 6Z'
    for i in range(18):
        around(1, 0.99, outward(shard, ice, (0.66, 0.42, 0.52)[i % 3], 0.1, 0.018, -0.04, (0, 12, -10)[i % 3]), 20 * i)
    lined('sky', 'platinum', 0.13)


def thunder():
    lined('purple', 'gold', 0.15)
    bolt = 'M8 -46L-20 6H-3L-10 44L21 -10H3Z'
    for a in (45, 135, 225, 315):
        around(1, 1.05, outward(bolt, tint('yellow'), 0.56, 0.1, 0.02, 0.1, 20), a)


def waves():
    lined('blue', 'silver', 0.15)
    curl = 'M-30 10C-26 -22 8 -32 24 -12C10 -18 2 -8 8 2C14 8 26 6 30 10Z'
    around(10, 1.08, outward(curl, enamel('#1f7fe0', '#7cd0ff', '#ffffff'), 0.5, 0.08, 0.018, 0.04))


def sun():
    around(24, 1.05, outward('M-9 4L0 -26L9 4Z', tint('orange'), 0.62, 0.08, 0.016, -0.06))
    around(24, 1.05, outward('M-8 4L0 -16L8 4Z', tint('yellow'), 0.62, 0.08, 0.016, -0.02), 97.5)
    band(metal('gold'), 0.18, 0.1)


def moonlight():
    lined('purple', 'silver', 0.16)
    plate('M0 -34A34 34 0 1 0 34 6A27 27 0 0 1 0 -34Z', metal('gold'), 0.12, 0.03, (0.74, 0.72, 0.12), 0.62)
    for a, size in ((150, 0.9), (172, 0.55), (128, 0.5), (250, 0.7), (290, 0.9), (330, 0.5)):
        around(1, 1.04, outward(star(5, 13, 6), tint('yellow'), size, 0.08, 0.015, 0.1), a)


def horns():
    lined('red', 'night', 0.17)
    for side in (-1, 1):
        made = plate('M-14 8C-20 -18 -8 -44 26 -56C16 -34 20 -14 18 8Z', enamel('#1a0f1e', '#4d3350', '#e8c9a8', 0.7, 1.25), 0.16, 0.05, (side * 0.62, 0.82, 0.05), 0.72)
        made[0].scale = (side, 1, 1)
        made[0].rotation_euler.z = -side * 0.45
    around(9, 1.05, outward('M-8 4L0 -18L8 4Z', metal('iron'), 0.9, 0.1, 0.02, -0.03), 200, 140)
    stone(0, 1.0, 0.11, 'red', 0.1, 'gold')


def winged(setting, jewel):
    ring_wings(metal(setting))
    lined(jewel, setting)
    stone(0, -1.06, 0.13, jewel, 0.12, setting)


def crowned():
    lined('red')
    beads(24, 0.965, 0.026, metal('gold'), 0.08)
    crown(0, 1.03, 0.58)
    stone(0, -1.0, 0.1, 'red')


def royal():
    ring_wings(enamel('#5a2bb0', '#a478ff', '#f0e4ff'))
    lined('purple', 'gold', 0.18)
    crown(0, 1.03, 0.58, jewel='purple')
    for a in (210, 240, 300, 330):
        stone(0.97 * math.cos(math.radians(a)), 0.97 * math.sin(math.radians(a)), 0.05, 'purple')
    stone(0, -1.05, 0.12, 'purple')


def phoenix():
    ring_wings(enamel('#c8160c', '#ff7a12', '#ffe05a'), 0.68, 9)
    around(7, 0.98, outward(FLAME, tint('orange'), 0.36, 0.08, 0.02, -0.05), 60, 60)
    lined('red')
    crown(0, 1.03, 0.58)
    for a in (200, 225, 315, 340):
        stone(0.97 * math.cos(math.radians(a)), 0.97 * math.sin(math.radians(a)), 0.055, 'yellow')
    stone(0, -1.07, 0.14, 'red')


def dragon_scale():
    scale = 'M-14 8C-16 -8 -8 -18 0 -24C8 -18 16 -8 14 8Z'
    around(20, 1.02, outward(scale, tint('teal'), 0.85, 0.09, 0.02, -0.05))
    around(20, 0.96, outward(scale, tint('green'), 0.72, 0.09, 0.02, 0.0), 99)
    band(metal('gold'), 0.07, 0.1)
    for side in (-1, 1):
        made = plate('M0 8C-4 -16 10 -34 34 -40C22 -28 28 -14 14 8Z', metal('gold'), 0.12, 0.03, (side * 0.4, 0.9, 0.1), 0.6)
        made[0].scale = (side, 1, 1)
    stone(0, 1.02, 0.12, 'teal')


def small_hearts():
    lined('pink', 'rose')
    for a, size in ((90, 34), (60, 25), (120, 25), (270, 30), (295, 22), (245, 22)):
        m = math.radians(a)
        suit('heart', size, tint('red'), (1.06 * math.cos(m), 1.06 * math.sin(m), 0.1), 0.12, 0.014, (0, 0, m - math.pi / 2 if a < 180 else m + math.pi / 2))


def small_stars():
    lined('blue')
    for a, size in ((90, 1.5), (62, 1.0), (118, 1.0), (38, 0.7), (142, 0.7)):
        around(1, 1.03, outward(star(5, 14, 6.6), tint('yellow'), size, 0.1, 0.02, 0.1), a)


def riveted():
    band(metal('iron'), 0.19, 0.09)
    beads(12, 0.975, 0.045, metal('bronze'), 0.07)


def pearls():
    band(metal('gold'), 0.08, 0.08)
    beads(30, 1.03, 0.088, stuff(['#d8c8d8', '#fff6f4', '#ffffff'], rough=0.15, glow=0.35, coat=1), 0)


def animal(skin, inside, ear, spread, tilt, size):
    ears(ear, tint(skin), tint(inside), spread, tilt, size)
    band(tint(skin), 0.16, 0.1)


PIG_EAR = 'M-22 10C-30 -14 -22 -38 -2 -40C16 -40 28 -14 22 10Z'
CAT_EAR = 'M-26 10C-24 -14 -14 -32 -4 -40Q0 -43 4 -40C16 -30 26 -12 26 10Z'
BUNNY_EAR = 'M-12 10C-22 -14 -18 -44 0 -46C18 -44 22 -14 12 10Z'

def clovers():
    lined('green')
    for a, size in ((90, 42), (0, 30), (180, 30), (270, 34)):
        m = math.radians(a)
        suit('club', size, metal('gold'), (1.05 * math.cos(m), 1.05 * math.sin(m), 0.1), 0.12, 0.014, (0, 0, m - math.pi / 2))


def coins():
    band(tint('brown'), 0.12, 0.06)
    around(18, 1.0, lambda x, y, a: (disc(0.15, 0.07, metal('gold'), (x, y, 0.03 + 0.03 * (int(a / 20) % 2))), ring(0.1, 0.125, 0.02, metal('bronze'), 0.12, (x, y))))


def snow():
    lined('sky', 'silver', 0.16)
    flake = star(6, 16, 5)
    for a, size in ((90, 1.3), (60, 0.8), (122, 0.9), (215, 1.0), (240, 0.7), (300, 1.1), (330, 0.7), (20, 0.7), (160, 0.6)):
        around(1, 1.05, outward(flake, tint('white'), size, 0.07, 0.014, 0.1), a)


def autumn():
    band(tint('brown'), 0.1, 0.08)
    colours = [enamel('#c8320c', '#f5761c', '#ffc25a'), enamel('#a81c14', '#e0432a', '#ff9a6a'), enamel('#d88a08', '#ffc62e', '#fff0a0')]
    for i in range(20):
        around(1, 0.9, outward(LEAF, colours[i % 3], 0.42, 0.08, 0.02, 0.04 + 0.02 * (i % 2), 40 if i % 2 else 78), 18 * i)


def arrows():
    lined('brown', 'bronze', 0.16)
    head = 'M0 -34L13 -8L5 -11V26L0 20L-5 26V-11L-13 -8Z'
    around(12, 1.03, outward(head, metal('silver'), 0.62, 0.1, 0.02, 0.08, 34))
    stone(0, -1.02, 0.1, 'green', 0.12, 'bronze')


def comet():
    lined('blue', 'gold', 0.15)
    for i in range(12):
        around(1, 1.0 + 0.004 * i, outward(star(5, 12, 5.6), tint('yellow'), 0.42 + 0.07 * i, 0.08, 0.015, 0.08), -30 + 12 * i)
    around(1, 1.05, outward(star(5, 20, 9), metal('gold'), 1.25, 0.12, 0.03, 0.16), 118)


def champion():
    laurel()
    crown(0, 1.04, 0.5, jewel='blue')


def peacock():
    feather = enamel('#05606b', '#17b3ba', '#90f2ee')
    eye = enamel('#12378f', '#2c74ea', '#86bcff')

    def fan(x, y, a):
        outward('M0 6C-15 -6 -15 -30 0 -42C15 -30 15 -6 0 6Z', feather, 0.72, 0.07, 0.02, -0.04)(x, y, a)
        m = math.radians(a)
        ball(0.075, metal('gold'), (x + 0.19 * math.cos(m), y + 0.19 * math.sin(m), 0.06), (1, 1, 0.4))
        ball(0.05, eye, (x + 0.19 * math.cos(m), y + 0.19 * math.sin(m), 0.1), (1, 1, 0.5))
    around(15, 1.0, fan, -16, 212)
    lined('teal', 'gold', 0.15)
    stone(0, -1.03, 0.11, 'blue')


def jewelled(colour, setting, count=10):
    lined(colour, setting, 0.2)
    around(count, 0.985, lambda x, y, a: stone(x, y, 0.06, colour, 0.08, setting))
    stone(0, 1.04, 0.13, colour, 0.12, setting)


def rosy():
    lined('pink', 'rose', 0.18)
    beads(28, 0.97, 0.03, stuff(['#f3d9e4', '#ffffff'], rough=0.12, glow=0.4, coat=1), 0.08)
    for a, size in ((90, 1.25), (62, 0.85), (118, 0.85)):
        m = math.radians(a)
        flower(1.05 * math.cos(m), 1.05 * math.sin(m), size, enamel('#e8608c', '#ff9dba', '#ffe3ee'), metal('gold'), 0.12, turn=a)


def nightfall():
    ring_wings(metal('night'))
    lined('purple', 'silver')
    for a, size in ((205, 0.5), (230, 0.7), (310, 0.7), (335, 0.5)):
        around(1, 1.0, outward(star(5, 13, 6), tint('white'), size, 0.08, 0.015, 0.1), a)
    stone(0, -1.06, 0.13, 'purple', 0.12, 'silver')


def diamonds():
    around(16, 1.02, outward('M0 -30L12 -14L0 8L-12 -14Z', enamel('#7fc6e8', '#d8f6ff', '#ffffff'), 0.7, 0.12, 0.02, -0.02))
    lined('white', 'platinum', 0.16)
    crown(0, 1.03, 0.56, 'platinum', 'sky')
    stone(0, -1.04, 0.12, 'sky', 0.12, 'platinum')


def legend():
    ring_wings(metal('platinum'), 0.66, 9)
    lined('teal', 'gold', 0.18)
    crown(0, 1.03, 0.6, jewel='green')
    for a in (205, 235, 305, 335):
        stone(0.97 * math.cos(math.radians(a)), 0.97 * math.sin(math.radians(a)), 0.055, 'teal')
    stone(0, -1.07, 0.14, 'green')


def emperor():
    around(20, 1.02, outward('M-7 6L0 -34L7 6Z', metal('gold'), 0.72, 0.08, 0.018, -0.08))
    ring_wings(enamel('#8a0d1c', '#e2283c', '#ffb27a'), 0.7, 9)
    lined('red', 'gold', 0.2)
    crown(0, 1.04, 0.66, jewel='red')
    for a in (200, 225, 250, 290, 315, 340):
        stone(0.97 * math.cos(math.radians(a)), 0.97 * math.sin(math.radians(a)), 0.055, 'red')
    stone(0, -1.08, 0.16, 'red')


FRAMES = [
    ('bronze', lambda: band(metal('bronze'))), ('silver', lambda: band(metal('silver'))), ('gold', lambda: band(metal('gold'))),
    ('green', lambda: lined('green')), ('red', lambda: lined('red')), ('blue', lambda: lined('blue')),
    ('rivets', riveted), ('rope', lambda: rope([tint('brown'), enamel('#7c4a22', '#c98547', '#f0c48a')])), ('candy', candy), ('pearls', pearls),
    ('bamboo', bamboo), ('chip', chip_frame), ('suits', suits_frame), ('stars', small_stars), ('hearts', small_hearts),
    ('pig', lambda: animal('pink', 'red', PIG_EAR, 38, 32, 1.0)), ('cat', lambda: animal('orange', 'pink', CAT_EAR, 38, 32, 0.95)),
    ('rabbit', lambda: animal('white', 'pink', BUNNY_EAR, 30, 20, 0.95)),
    ('apricot-blossom', lambda: blossoms(tint('yellow'), tint('orange'), 'brown')), ('peach-blossom', lambda: blossoms(enamel('#f06a94', '#ffabc4', '#ffe8ef'), tint('yellow'), 'brown')),
    ('lotus', lotus), ('waves', waves), ('laurel', laurel), ('sun', sun), ('moon', moonlight), ('ice', crystals), ('thunder', thunder), ('fire', flames),
    ('horns', horns), ('dragon', dragon_scale), ('crown', crowned), ('silver-wings', lambda: winged('silver', 'blue')), ('gold-wings', lambda: winged('gold', 'green')),
    ('royal', royal), ('phoenix', phoenix),

    # For trophies
    ('clovers', clovers), ('coins', coins), ('snow', snow), ('autumn', autumn), ('arrows', arrows), ('comet', comet), ('champion', champion), ('peacock', peacock),

    # For VIP coins
    ('rosy', rosy), ('emerald', lambda: jewelled('green', 'gold')), ('sapphire', lambda: jewelled('blue', 'silver')), ('ruby', lambda: jewelled('red', 'gold', 12)),
    ('amethyst', lambda: jewelled('purple', 'platinum', 12)), ('gem-stars', lambda: (jewelled('sky', 'platinum', 8), around(6, 1.07, outward(star(5, 13, 6), metal('gold'), 0.8, 0.1, 0.02, 0.1), 30))),
    ('nightfall', nightfall), ('diamonds', diamonds),
]

# Given with the highest VIP levels: far behind, so that there is room for others.
VIP_FRAMES = [('legend', legend), ('emperor', emperor)]
FIRST_VIP_FRAME = 70


def frame(make):
    empty('y')
    make()
    return {}


# ---------------------------------------------------------------- VIP shields

SHIELD = 'M0 -92C22 -78 48 -72 74 -74Q80 -74 80 -66V-4C80 44 46 76 0 98C-46 76 -80 44 -80 -4V-66Q-80 -74 -74 -74C-48 -72 -22 -78 0 -92Z'
VIP = [('iron', 'black'), *[('bronze', c) for c in ('brown', 'orange', 'red')], *[('silver', c) for c in ('teal', 'blue', 'green')],
       *[('gold', c) for c in ('green', 'blue', 'purple')], *[('gold', c) for c in ('teal', 'pink', 'red')], *[('gold', c) for c in ('purple', 'black', 'red')]]


def vip(level):
    empty('y')
    setting, colour = VIP[level]
    tier = (level + 2) // 3
    size = 1.1 if tier < 3 else 0.9 if tier < 4 else 0.84
    y = 0 if tier < 4 else -0.16
    if tier >= 3:
        wings(0.5, y - 0.3, metal(setting) if tier < 5 else enamel('#e08a08', '#ffd85a', '#fff6c8'), size=(0, 0, 0, 1.0, 1.08, 1.2)[tier], feathers=tier + 2, lift=58 + tier * 2)
    plate(SHIELD, metal(setting), 0.2, 0.06, (0, y, -0.05), size * 1.12)
    plate(SHIELD, tint(colour), 0.16, 0.04, (0, y, 0.06), size * 0.92)
    white, gold = stuff(['#ffd25a', '#fff3b0', '#ffffff'], -0.2, 0.7, glow=0.5), stuff(['#ffffff'], glow=0.55)
    word('VIP', 0.44 * size, white, (0, y + 0.34 * size, 0.2), 0.08, 0.01)
    word(str(level), 0.78 * size, gold, (0, y - 0.22 * size, 0.2), 0.1, 0.012)
    if tier >= 4:
        crown(0, y + 0.95 * size, 0.62 if tier == 4 else 0.74, jewel=colour if colour != 'black' else 'blue')
    if level:
        for i in range((level - 1) % 3 + 1):
            x = (i - (level - 1) % 3 / 2) * 0.25 * size
            plate(star(5, 14, 6.6), tint('yellow', y - 1, y - 0.4), 0.08, 0.015, (x, y - 0.68 * size + abs(x) * 0.25, 0.2), size * 0.95)
    return {}


# ---------------------------------------------------------------- ranks: from piglet to king boar

def pig(size, skin, y=0.0, z=0.2, boar=0, eyes='black'):
    """A pig's head; with 'boar' it grows tusks and a look that means it."""
    dark, middle, light = COLOURS[skin]
    fur = enamel(dark, middle, light, y - size, y + size)
    deep = enamel(dark, dark, middle, y - size, y + size)
    for side in (-1, 1):
        made = plate('M-20 14C-26 -12 -12 -34 20 -40C30 -20 26 2 14 16Z', fur, 0.12, 0.045, (side * 0.62 * size, y + 0.6 * size, z - 0.05), size * 1.1)
        made[0].scale = (side, 1, 1)
        made = plate('M-20 14C-26 -12 -12 -34 20 -40C30 -20 26 2 14 16Z', deep, 0.1, 0.03, (side * 0.64 * size, y + 0.61 * size, z + 0.03), size * 0.6)
        made[0].scale = (side, 1, 1)
    ball(0.78 * size, fur, (0, y, z), (1.08, 0.96, 0.42))
    ball(0.34 * size, enamel(middle, light, '#ffffff', y - 0.5 * size, y + 0.3 * size), (0, y - 0.2 * size, z + 0.3 * size), (1.15, 0.8, 0.6))
    for side in (-1, 1):
        ball(0.07 * size, deep, (side * 0.14 * size, y - 0.2 * size, z + 0.5 * size), (0.8, 1.25, 0.6))
        ball(0.11 * size, stuff([COLOURS[eyes][0] if eyes == 'black' else COLOURS[eyes][1]], rough=0.1, coat=1, glow=0 if eyes == 'black' else 0.9), (side * 0.36 * size, y + 0.19 * size, z + 0.28 * size), (0.85, 1.1, 0.6))
        ball(0.035 * size, stuff(['#ffffff'], glow=1), (side * 0.36 * size - 0.03 * size, y + 0.24 * size, z + 0.36 * size))
        if boar:
            tusk = plate('M-7 10C-16 -6 -10 -30 12 -40C4 -24 6 -6 9 8Z', enamel('#cdb184', '#fff3d8', '#ffffff', y - 0.6 * size, y), 0.1, 0.03, (side * 0.46 * size, y - 0.42 * size, z + 0.26 * size), size * (0.8 + boar * 0.25))
            tusk[0].scale = (side, 1, 1)
            brow = box(0.36 * size, 0.09 * size, 0.08, deep, (side * 0.36 * size, y + 0.36 * size, z + 0.32 * size), 0.03, (0, 0, side * 0.35))
            brow.scale.z = 1


def spears(setting, size=1.0):
    """Two crossed hunting spears behind the shield."""
    for side in (-1, 1):
        turn = -side * math.radians(42)
        dx, dy = math.sin(-turn), math.cos(turn)
        box(0.075, 2.2 * size, 0.07, tint('brown'), (0, 0, -0.2 - 0.04 * side), 0.03, (0, 0, turn))
        plate('M0 -30C12 -12 12 2 6 14H-6C-12 2 -12 -12 0 -30Z', metal(setting), 0.1, 0.03, (dx * 1.08 * size, dy * 1.08 * size, -0.2), 0.9, (0, 0, turn))


ROUND = 'M0 -84A84 84 0 1 1 -0.1 -84Z'
HEXAGON = 'M0 -92L74 -48Q80 -44 80 -38V38Q80 44 74 48L6 88Q0 92 -6 88L-74 48Q-80 44 -80 38V-38Q-80 -44 -74 -48L-6 -88Z'


def rank(level):
    empty('y')
    setting, colour, skin, shape, size = [
        ('bronze', 'brown', 'pink', ROUND, 1.0), ('bronze', 'green', 'pink', ROUND, 1.02), ('bronze', 'red', 'pink', SHIELD, 1.08),
        ('silver', 'teal', 'pink', SHIELD, 0.95), ('silver', 'blue', 'orange', SHIELD, 0.95), ('silver', 'purple', 'brown', SHIELD, 0.93),
        ('gold', 'green', 'brown', SHIELD, 0.86), ('gold', 'blue', 'brown', SHIELD, 0.84), ('gold', 'red', 'black', SHIELD, 0.82),
        ('platinum', 'purple', 'white', HEXAGON, 0.78), ('gold', 'black', 'black', HEXAGON, 0.78), ('gold', 'red', 'yellow', HEXAGON, 0.78)][level - 1]
    y = 0.0 if level < 9 else -0.16
    if level in (2, 5, 6, 8):
        spears(setting if level > 2 else 'iron', 0.92)
    if level >= 7:
        feathers = metal(setting) if level < 11 else enamel('#7a0c18', '#e83a2c', '#ffb45a') if level == 11 else enamel('#f08a08', '#ffd85a', '#fffbe0')
        wings(0.48, -0.3 + y, feathers, size=(0.9, 0.98, 1.05, 1.1, 1.16, 1.22)[level - 7], feathers=(4, 5, 5, 6, 7, 8)[level - 7], lift=54 + level)
    if level == 12:
        around(16, 0.72, outward('M-7 4L0 -40L7 4Z', tint('yellow'), 0.9, 0.06, 0.015, -0.3))
    plate(shape, metal(setting), 0.2, 0.06, (0, y, -0.08), size * 1.1)
    plate(shape, tint(colour), 0.16, 0.04, (0, y, 0.02), size * 0.9)
    pig(0.66 * size, skin, y + 0.08, 0.2, boar=0 if level < 5 else 1 if level < 10 else 2, eyes='black' if level < 11 else 'red')
    if level >= 9:
        crown(0, y + 0.93 * size, (0.56, 0.64, 0.7, 0.8)[level - 9], 'gold' if setting != 'platinum' else 'platinum', 'red' if level != 10 else 'purple')
    stars = (level - 1) % 3 + 1
    for i in range(stars):
        x = (i - (stars - 1) / 2) * 0.26 * size
        plate(star(5, 14, 6.5), tint('yellow'), 0.1, 0.025, (x, y - 0.72 * size + abs(x) * 0.3, 0.2), size)
    return {}


# ---------------------------------------------------------------- badges

SCALLOP = star(16, 92, 82)
BADGES = [
    ('first-win', 'play', 'bronze', 'green'), ('ten-wins', 'star', 'bronze', 'blue'), ('hundred-wins', 'trophy', 'silver', 'purple'), ('champion', 'crown', 'gold', 'red'),
    ('pig-hunter', 'piggy', 'silver', 'pink'), ('bomber', 'fire', 'gold', 'orange'), ('quick-hand', 'lightning', 'silver', 'blue'), ('sharp-eye', 'aim', 'silver', 'teal'),
    ('four-suits', 'cards', 'gold', 'green'), ('spades', 'suit-spade', 'silver', 'black'), ('hearts', 'suit-heart', 'gold', 'pink'), ('diamonds', 'suit-diamond', 'gold', 'red'),
    ('clubs', 'suit-club', 'silver', 'green'), ('rich', 'coin', 'gold', 'purple'), ('jeweller', 'gem', 'platinum', 'blue'), ('good-friend', 'friends', 'bronze', 'teal'),
    ('generous', 'gift', 'bronze', 'red'), ('night-owl', 'moon', 'silver', 'purple'), ('defender', 'shield', 'gold', 'blue'), ('veteran', 'medal', 'gold', 'black'),
]


def badge(icon, setting, colour, number):
    empty('y')
    shape = (SCALLOP, HEXAGON, ROUND, star(8, 96, 78))[number % 4]
    for side in (-1, 1):
        plate('M-17 0H17V62L0 50L-17 62Z', tint('red' if colour != 'red' else 'blue', -1.2, -0.5), 0.05, 0.012, (side * 0.34, -0.55, -0.25), 1.05, (0, 0, side * 0.3))
    y = 0.16
    plate(shape, metal(setting), 0.2, 0.06, (0, y, -0.1), 1.05)
    disc(0.75, 0.08, tint(colour), (0, y, 0.06), 0.03)
    ring(0.70, 0.80, 0.06, metal(setting), 0.13, (0, y))
    mark = stuff(['#ffcf5a', '#fff3c0', '#ffffff'], y - 0.5, y + 0.5, rough=0.25, glow=0.45)
    scale = 4.1  # the sign's field is 24 wide and starts in its corner
    plate(sign(icon), mark, 0.1, 0.008, (-0.12 * scale, y + 0.12 * scale, 0.13), scale)
    return {}


# ---------------------------------------------------------------- ranks of the hunter guild: what a hunter carries, on a shield that grows richer

HUNTERS = [
    ('student', 'book', 'iron', 'brown'), ('trapper', 'lock', 'bronze', 'brown'), ('tracker', 'search', 'bronze', 'green'), ('junior', 'map', 'bronze', 'teal'),
    ('hunter', 'target', 'silver', 'green'), ('skilled', 'lightning', 'silver', 'blue'), ('marksman', 'aim', 'silver', 'teal'), ('elite', 'shield', 'silver', 'purple'),
    ('captain', 'flag', 'gold', 'green'), ('night-hunter', 'moon', 'gold', 'blue'), ('bane', 'piggy', 'gold', 'pink'), ('master', 'sword', 'gold', 'red'),
    ('elder', 'laurel', 'gold', 'purple'), ('guildmaster', 'medal', 'gold', 'black'), ('legend', 'fire', 'gold', 'red'),
]


def hunter(level):
    empty('y')
    _, icon, setting, colour = HUNTERS[level - 1]
    size = 1.0 if level < 5 else 0.94 if level < 9 else 0.86
    y = 0.0 if level < 13 else -0.16
    if level >= 5:
        spears(setting, 0.94)
    if level >= 9:
        feathers = metal('gold') if level < 13 else enamel('#e08a08', '#ffd85a', '#fff6c8') if level < 15 else enamel('#7a0c18', '#e83a2c', '#ffb45a')
        wings(0.48, y - 0.3, feathers, size=0.86 + (level - 9) * 0.05, feathers=4 + (level - 9) // 2, lift=56 + level)
    plate(SHIELD, metal(setting), 0.2, 0.06, (0, y, -0.05), size * 1.12)
    plate(SHIELD, tint(colour), 0.16, 0.04, (0, y, 0.06), size * 0.92)
    if level >= 13:
        crown(0, y + 0.95 * size, 0.58 + (level - 13) * 0.08, jewel='blue' if colour == 'red' else 'red')
    scale = 4.3 * size
    plate(sign(icon), stuff(['#ffcf5a', '#fff3c0', '#ffffff'], y - 0.5, y + 0.5, rough=0.25, glow=0.45), 0.1, 0.008, (-0.12 * scale, y + 0.06 + 0.12 * scale, 0.2), scale)
    return {}


EMBLEMS = {f'ui/frame/{i:02}-{name}': lambda make=make: frame(make) for i, (name, make) in [*enumerate(FRAMES, 1), *enumerate(VIP_FRAMES, FIRST_VIP_FRAME)]}
EMBLEMS |= {f'ui/vip/{i}': lambda i=i: vip(i) for i in range(16)}
EMBLEMS |= {f'ui/rank/{i:02}': lambda i=i: rank(i) for i in range(1, 13)}
EMBLEMS |= {f'ui/badge/{i:02}-{name}': lambda icon=icon, s=s, c=c, i=i: badge(icon, s, c, i) for i, (name, icon, s, c) in enumerate(BADGES, 1)}
EMBLEMS |= {f'ui/hunter/{i:02}-{name}': lambda i=i: hunter(i) for i, (name, *_) in enumerate(HUNTERS, 1)}
