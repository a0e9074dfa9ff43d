"""Coins, gems, chips, chests, the piggy bank and the red envelope."""
import math
import random

import bpy

from studio import *

def front(height, span, lift=0.0):
    """The usual look at a standing thing whose middle is at the given height."""
    return ((-1.5, -7.2, 3.0 + height + lift), (0, 0, height), span)


def joined(things):
    """One mesh out of several things."""
    bpy.ops.object.select_all(action='DESELECT')
    for thing in things:
        thing.select_set(True)
        bpy.context.view_layer.objects.active = thing
    bpy.ops.object.convert(target='MESH')
    bpy.ops.object.join()
    return bpy.context.object


# ---------------------------------------------------------------- coins

def coin():
    """The game's own coin: a V in a ring of dots."""
    empty('y')
    side = metal('gold', -1.3, 1.0, 0.3)
    disc(1.14, 0.1, stuff(['#8a4306', '#b9650c', '#8a4306'], -1.2, 1.1, metal=0.6, rough=0.35, glow=0.1), (0, -0.08, -0.3), 0.05)
    disc(1.14, 0.1, side, (0, 0.04, -0.1), 0.05)
    ring(0.95, 1.14, 0.09, metal('gold', -1.1, 1.1, 0.18), 0.02, (0, 0.04))
    disc(0.96, 0.02, stuff(['#e27a08', '#fba31a', '#ffcb45'], -0.9, 0.95, metal=0.5, rough=0.4, glow=0.36), (0, 0.04, 0), 0.01)
    bright = stuff(['#ffc83a', '#ffe680', '#fffbe0'], -0.6, 0.7, metal=0.45, rough=0.22, glow=0.42)
    word('V', 1.72, bright, (0, 0.04, 0.0), 0.17, 0.05)
    for i in range(28):
        a = 2 * math.pi * i / 28
        ball(0.034, bright, (0.85 * math.cos(a), 0.04 + 0.85 * math.sin(a), 0.03))
    return {}


def coin_body():
    """A coin that can be piled up: radius 0.5."""
    body = stuff(['#ffa21a', '#ffc238'], 0, 1.4, metal=0.6, rough=0.27, glow=0.28)
    face = stuff(['#ffdc5e', '#fff0a0'], 0, 1.4, metal=0.5, rough=0.22, glow=0.38)
    outline = [(0.5, -0.05), (0.5, 0.05), (0.485, 0.062), (0.42, 0.062), (0.405, 0.045)]
    plain = lathe([(r, -z) for r, z in outline[::-1]][:-2] + outline, body, steps=48)
    letters, under = word('V', 0.72, face, (0, 0, 0.03), 0.05, 0.012), word('V', 0.72, face, (0, 0, 0.03), 0.05, 0.012)
    for part in under:
        part.rotation_euler = (0, math.pi, 0)
        part.location.z, part.location.x = -0.055, -part.location.x
    return joined(letters + under + [plain])


def heap(body, radius, tall, rng, deep=0.8, size=1.0, gap=0.72, lift=0.25, z=0.05):
    """A hill laid in rings from the ground up, like scales: each thing leans on the one below, its face outwards."""
    steps = max(3, round(math.hypot(radius, tall) / (0.4 * size)))
    for step in range(steps + 1):
        far = radius * (1 - step / steps) ** 0.85
        many = max(1, round(2 * math.pi * far * (1 + deep) / 2 / (gap * size)))
        slope = math.atan2(tall * 1.6 * (far / radius) ** 0.6, radius) - lift * (far > 0)
        for i in range(many):
            angle = 2 * math.pi * (i + 0.5 * (step % 2)) / many + rng.uniform(-0.08, 0.08)
            twin = body.copy()
            bpy.context.collection.objects.link(twin)
            twin.scale = (size, size, size)
            twin.location = (far * math.cos(angle), far * deep * math.sin(angle), z + tall * (1 - (far / radius) ** 1.6) + rng.uniform(0, 0.05) * size)
            leans = Matrix.Rotation(slope + rng.uniform(-0.12, 0.12), 4, Vector((-math.sin(angle), math.cos(angle), 0)))
            twin.rotation_euler = (leans @ Matrix.Rotation(rng.uniform(-0.14, 0.14), 4, 'X') @ Matrix.Rotation(rng.uniform(0, 6.28), 4, 'Z')).to_euler()
    body.hide_render = True


def copies(body, count):
    made = [body]
    for _ in range(count - 1):
        twin = body.copy()
        bpy.context.collection.objects.link(twin)
        made.append(twin)
    return made


def stack(bodies, x, y, rng, start=0.062):
    """Coins one on the other, not quite straight."""
    for i, body in enumerate(bodies):
        body.location = (x + rng.uniform(-0.035, 0.035), y + rng.uniform(-0.035, 0.035), start + i * 0.125)
        body.rotation_euler = (0, 0, rng.uniform(0, 6.28))


def leaning(body, x, y, turn, tilt=1.25):
    body.location = (x, y, 0.5 * math.sin(tilt) + 0.03)
    body.rotation_euler = (tilt, 0, turn)


def coins(kind):
    empty('z')
    rng = random.Random(kind)
    heaps = {1: [(0, 0, 5)], 2: [(-0.62, 0.1, 5), (0.5, 0.35, 9), (0.25, -0.75, 3)],
             3: [(-1.15, 0.2, 6), (0, 0.6, 13), (1.1, 0.35, 9), (-0.45, -0.55, 8), (0.62, -0.6, 5)]}
    if kind in heaps:
        all_coins = copies(coin_body(), sum(h for _, _, h in heaps[kind]) + (2 if kind > 1 else 1))
        rest = list(all_coins)
        for x, y, height in heaps[kind]:
            stack([rest.pop() for _ in range(height)], x, y, rng)
        leaning(rest.pop(), *{1: (0.62, -0.42, 0.35), 2: (-0.55, -0.75, -0.25), 3: (-1.3, -0.75, -0.3)}[kind])
        if rest:
            leaning(rest.pop(), *{2: (1.0, -0.45, 0.4), 3: (1.45, -0.62, 0.45)}[kind])
        return {'view': front(*{1: (0.36, 2.8), 2: (0.5, 3.5), 3: (0.65, 4.4)}[kind])}
    ball(1.0, stuff(['#b8640a', '#e8941a'], 0, 1.5, metal=0.4, glow=0.2), (0, 0, 0.2), (1.45, 1.15, 1.1))
    heap(coin_body(), 1.8, 1.5, rng)
    for i, (x, y, turn) in enumerate([(-1.35, -1.5, -0.35), (0.2, -1.85, 0.1), (1.42, -1.5, 0.5)]):
        leaning(coin_body(), x, y, turn, 1.1)
    return {'view': front(0.72, 4.9)}


def coin_spin():
    """Twelve pictures of a coin that turns once, side by side: for showers of coins."""
    empty('y')
    for i in range(12):
        body = coin_body() if i == 0 else bpy.data.objects['turning'].copy()
        if i == 0:
            body.name = 'turning'
        else:
            bpy.context.collection.objects.link(body)
        body.scale = (0.62, 0.62, 0.62)
        body.location = ((i - 5.5) * 0.64, 0, 0)
        body.rotation_euler = (-0.2, 2 * math.pi * i / 12, 0)
    return {'width': 768, 'height': 64}


# ---------------------------------------------------------------- gems

def gem_body(shades):
    """A cut stone, radius 0.5; each facet has a shade of its own."""
    steps, top, girdle, tip = 8, 0.2, 0.0, -0.5
    points = [(0.3 * math.cos(2 * math.pi * (i + 0.5) / steps), 0.3 * math.sin(2 * math.pi * (i + 0.5) / steps), top) for i in range(steps)]
    points += [(0.5 * math.cos(2 * math.pi * i / steps), 0.5 * math.sin(2 * math.pi * i / steps), girdle) for i in range(steps)]
    points.append((0, 0, tip))
    faces = [list(range(steps))]
    for i in range(steps):
        j = (i + 1) % steps
        faces += [(i, steps + i, steps + j), (i, steps + j, j), (steps + i, 2 * steps, steps + j)]
    stone = mesh(points, faces, stuff([shades[0]], rough=0.08, glow=0.45, coat=0.8), smooth=False)
    for shade in shades[1:]:
        stone.data.materials.append(stuff([shade], rough=0.08, glow=0.45, coat=0.8))
    order = random.Random(4)
    for face in stone.data.polygons:
        face.material_index = 1 if face.index == 0 else order.randrange(len(shades))
    edge = stone.modifiers.new('edge', 'BEVEL')
    edge.width, edge.segments = 0.012, 2
    return stone


BLUE = ['#1478e8', '#5cc8ff', '#2a9cf5', '#0b5fd0', '#a6ecff']


def gems(kind):
    empty('z')
    rng = random.Random(kind + 3)
    # x, y, height of the tip, size; they stand on their tips as cut stones are drawn
    rows = {1: [(1, 0, 0, 1.0)], 2: [(2, 0.3, 0, 0.9), (1, -0.45, 0, 1.0)], 3: [(2, 0.8, 0.62, 0.9), (3, 0.35, 0.32, 0.95), (2, -0.4, 0.0, 1.0)],
            4: [(1, 1.5, 1.25, 1.0), (2, 1.1, 0.98, 1.0), (3, 0.7, 0.7, 1.0), (4, 0.2, 0.4, 1.0), (5, -0.4, 0.1, 1.0), (4, -0.95, -0.12, 1.0)]}[kind]
    places = [((i - (many - 1) / 2) * 0.86, y, z, size) for many, y, z, size in rows for i in range(many)]
    for body, (x, y, z, size) in zip(copies(gem_body(BLUE), len(places)), places):
        still = 0.0 if kind == 1 else 0.22
        body.location = (x + rng.uniform(-0.06, 0.06), y, z + 0.5 * size + rng.uniform(0, 0.06))
        body.rotation_euler = (0.12 + rng.uniform(-still, still), x * 0.1 + rng.uniform(-still, still), rng.uniform(0, 0.8))
        body.scale = (size, size, size)
    return {'view': front(*{1: (0.36, 1.12), 2: (0.38, 2.3), 3: (0.6, 3.0), 4: (0.85, 4.9)}[kind], -1.7)}


# ---------------------------------------------------------------- chips

CHIPS = {
    'red': ('#a30f22', '#e3283c', '#ff6a72'), 'blue': ('#123a9c', '#2f74ea', '#7fb4ff'), 'green': ('#0a6038', '#1fae68', '#7fe6ae'),
    'purple': ('#4b1a92', '#8a46dc', '#c79cff'), 'black': ('#11141d', '#2f3545', '#6b748a'),
}


def sector(inner, outer, middle, width):
    """Path data of a piece of a ring, in degrees and picture units."""
    a, b = math.radians(middle - width / 2), math.radians(middle + width / 2)
    p = [(outer, a), (outer, b), (inner, b), (inner, a)]
    q = [f'{r * math.cos(t):.2f} {r * math.sin(t):.2f}' for r, t in p]
    return f'M{q[0]}A{outer} {outer} 0 0 1 {q[1]}L{q[2]}A{inner} {inner} 0 0 0 {q[3]}Z'


def chip(colour):
    empty('y')
    body, cream = gloss(*CHIPS[colour]), gloss('#c9ced8', '#f4f5f8', '#ffffff')
    shade = stuff([CHIPS[colour][0]], rough=0.4, glow=0.2)
    disc(1.14, 0.12, shade, (0, -0.09, -0.4), 0.05)
    for i in range(6):
        plate(sector(70, 113, 60 * i + 30, 24), stuff(['#9aa1b0'], glow=0.2), 0.1, 0.01, (0, -0.09, -0.37))
    disc(1.14, 0.14, body, (0, 0.04, -0.1), 0.06)
    for i in range(6):
        plate(sector(80, 114, 60 * i + 30, 24), cream, 0.16, 0.03, (0, 0.04, -0.1))
    ring(0.74, 0.82, 0.05, metal('gold'), 0.05, (0, 0.04))
    disc(0.75, 0.03, cream, (0, 0.04, 0.02), 0.01)
    suit('spade', 84, body, (0, 0.05, 0.04), 0.08, 0.03)
    return {}


# ---------------------------------------------------------------- chests

# by rarity, in the colours that rewards of that rarity have everywhere: body, fittings, stone
CHESTS = {
    1: (('#5a2a12', '#8f4d22', '#b87238'), 'iron', '#a9b6c8'), 2: (('#0c5a34', '#1d9a5c', '#5fd496'), 'silver', '#86DB82'),
    3: (('#7a0a68', '#cf1fae', '#ff86e6'), 'silver', '#ffb3f2'), 4: (('#b05e08', '#f5a01e', '#ffdc7a'), 'platinum', '#5cc8ff'),
    5: (('#7d0c18', '#d02436', '#ff7a70'), 'gold', '#FAA335'),
}


def arch(half, tall, width, material, x, hinge, edge=0.04):
    """A slice of the lid: half a barrel, seen from the side, drawn out along x."""
    path = f'M{-half * 100} 0V{-tall * 30}C{-half * 100} {-tall * 118} {half * 100} {-tall * 118} {half * 100} {-tall * 30}V0Z'
    made = plate(path, material, width, edge)[0]
    made.matrix_world = hinge @ Matrix.Translation((x, 0, 0)) @ Matrix(((0, 0, 1, 0), (1, 0, 0, 0), (0, 1, 0, 0), (0, 0, 0, 1)))
    return made


def chest(rarity, is_open):
    empty('z')
    wood_colours, trim, gem = CHESTS[rarity]
    wood = stuff(list(wood_colours), 0, 1.7, rough=0.38, glow=0.35, coat=0.25)
    trim = metal(trim, 0, 1.6)
    dark = stuff(['#1a0a06'], rough=0.8)
    width, depth, tall = 2.1, 1.4, 0.86
    if is_open:
        for y, t in ((-depth / 2 + 0.05, 0.1), (depth / 2 - 0.05, 0.1)):
            box(width, t, tall, wood, (0, y, tall / 2), 0.04)
        for x in (-width / 2 + 0.05, width / 2 - 0.05):
            box(0.1, depth, tall, wood, (x, 0, tall / 2), 0.04)
        box(width - 0.1, depth - 0.1, 0.4, dark, (0, 0, 0.2), 0.01)
    else:
        box(width, depth, tall, wood, (0, 0, tall / 2), 0.07)
    for z in (0.3, 0.57):
        box(width + 0.006, depth + 0.006, 0.022, stuff([wood_colours[0]], glow=0.1), (0, 0, z), 0.005)
    for x in (-0.66, 0.66):
        box(0.2, 0.06, tall, trim, (x, -depth / 2 - 0.01, tall / 2), 0.03)
        for z in (0.14, tall - 0.16):
            ball(0.045, trim, (x, -depth / 2 - 0.05, z))
    for x in (-width / 2, width / 2):
        for y in (-depth / 2, depth / 2):
            box(0.16, 0.16, tall + 0.02, trim, (x * 0.98, y * 0.98, tall / 2), 0.04)
    box(width + 0.08, 0.1, 0.11, trim, (0, -depth / 2, tall - 0.04), 0.035)
    box(0.1, depth, 0.11, trim, (-width / 2, 0, tall - 0.04), 0.035)
    box(0.1, depth, 0.11, trim, (width / 2, 0, tall - 0.04), 0.035)
    box(width + 0.12, depth + 0.12, 0.1, trim, (0, 0, 0.05), 0.04)

    swing = math.radians(-78 if is_open else 0)
    hinge = Matrix.Translation((0, depth / 2, tall)) @ Matrix.Rotation(swing, 4, 'X') @ Matrix.Translation((0, -depth / 2, 0))
    arch(depth / 2, 0.66, width, wood, 0, hinge, 0.05)
    for x in (-0.66, 0.66):
        arch(depth / 2 + 0.035, 0.70, 0.2, trim, x, hinge, 0.03)
    for x in (-width / 2 + 0.04, width / 2 - 0.04):
        arch(depth / 2 + 0.04, 0.70, 0.15, trim, x, hinge, 0.03)
    if is_open:
        inner = arch(depth / 2 - 0.1, 0.52, width - 0.3, dark, 0, hinge @ Matrix.Translation((0, 0, -0.012)), 0.01)
        inner.data.offset = 0
        treasure(width, depth, tall, gem)
    else:
        plate('M-22 -26H22Q27 -26 27 -20V8Q27 26 0 36Q-27 26 -27 8V-20Q-27 -26 -22 -26Z', trim, 0.1, 0.035, (0, -depth / 2 - 0.02, tall), turn=(math.pi / 2, 0, 0))
        ball(0.1, stuff([gem], glow=0.7, rough=0.1, coat=1), (0, -depth / 2 - 0.12, tall + 0.03), (1, 0.55, 1.15))
    return {'view': front(0.95, 3.2)}


def treasure(width, depth, tall, gem):
    """A heap of coins and stones that fills an open chest, with light in it."""
    rng = random.Random(6)
    box(width - 0.14, depth - 0.14, 0.3, stuff(['#d8850c'], metal=0.4, glow=0.4), (0, 0, tall - 0.28), 0.02)
    for body in copies(coin_body(), 60):
        body.scale = (0.5, 0.5, 0.5)
        body.location = (rng.uniform(-width / 2 + 0.3, width / 2 - 0.3), rng.uniform(-depth / 2 + 0.3, depth / 2 - 0.3), tall - 0.1 + rng.uniform(0, 0.06))
        body.rotation_euler = (rng.uniform(-0.2, 0.3), rng.uniform(-0.25, 0.25), rng.uniform(0, 6.28))
    heap(coin_body(), 0.8, 0.42, rng, deep=0.55, size=0.52, z=tall - 0.06)
    for i, body in enumerate(copies(gem_body([gem, '#ffffff', gem, gem]), 5)):
        body.scale = (0.36, 0.36, 0.36)
        body.location = (-0.7 + i * 0.35, -0.3 + 0.12 * (i % 2), tall + 0.2 - abs(i - 2) * 0.05)
        body.rotation_euler = (rng.uniform(0.3, 0.8), rng.uniform(-0.4, 0.4), rng.uniform(0, 6))
    lamp((0, -0.2, tall + 1.2), (0, 0, tall), 16, 0.6, '#ffe9a0')


# ---------------------------------------------------------------- piggy bank, red envelope

def melted(parts, material, fine=0.035, soft=10):
    """Several bodies that flow into one another like clay."""
    body = joined(parts)
    remesh = body.modifiers.new('clay', 'REMESH')
    remesh.mode, remesh.voxel_size, remesh.use_smooth_shade = 'VOXEL', fine, True
    smooth = body.modifiers.new('soft', 'SMOOTH')
    smooth.iterations, smooth.factor = soft, 0.6
    body.data.materials.clear()
    body.data.materials.append(material)
    return body


def piggy():
    empty('z')
    pink = stuff(['#e2557f', '#ff8fb0', '#ffc2d3'], 0, 1.9, rough=0.28, glow=0.3, coat=0.5)
    deep = stuff(['#d2416c'], rough=0.4, glow=0.3)
    black = stuff(['#20141c'], rough=0.15, coat=1)
    parts = [ball(0.86, pink, (0.1, 0, 0.95), (1.12, 0.92, 0.9)), ball(0.5, pink, (-0.72, -0.1, 1.1), (1, 1, 0.98))]
    parts += [ball(0.25, pink, (x, y, 0.3), (1, 1, 1.2)) for x in (-0.38, 0.62) for y in (-0.42, 0.42)]
    parts += [ball(0.24, pink, (-0.66, y, 1.56), (0.42, 0.8, 1.05), (side * 0.5, -0.35, 0)) for y, side in ((-0.42, 1), (0.26, -1))]
    melted(parts, pink)
    ball(0.25, stuff(['#f0648c', '#ff9dba'], 0.8, 1.4, glow=0.3), (-1.2, -0.16, 1.03), (0.55, 1.05, 0.85), (0, 0, 0.12))
    for y in (-0.25, -0.06):
        ball(0.05, deep, (-1.335, y, 1.05), (0.5, 0.8, 1.3))
    for x, y, z in ((-0.93, -0.5, 1.24), (-1.13, 0.16, 1.24)):
        ball(0.068, black, (x, y, z), (0.8, 0.8, 1.15))
        ball(0.02, stuff(['#ffffff'], glow=1), (x - 0.035, y - 0.05, z + 0.035))
    ball(0.1, deep, (-0.72, -0.585, 1.0), (1, 0.25, 0.7), (0, 0, -0.1))
    box(0.66, 0.13, 0.1, stuff(['#7d1f3f'], rough=0.7), (0.15, 0, 1.71), 0.03)
    money = coin_body()
    money.location, money.rotation_euler = (0.15, 0, 1.98), (math.pi / 2, 0.3, 0)
    money.scale = (0.82, 0.82, 0.82)
    curl = [(0.07 * math.cos(t * 1.3) + 1.12 + t * 0.022, 0.07 * math.sin(t * 1.3), 1.05 + t * 0.03) for t in range(9)]
    for place in curl:
        ball(0.05, pink, place)
    return {'view': ((-3.4, -6.6, 3.0), (-0.08, 0, 1.16), 2.85)}


def envelope():
    empty('y')
    red, flap = gloss('#b30d1c', '#e02335', '#ff5a52', -1.1, 1.1), gloss('#c91528', '#f0353f', '#ff7a62', 0, 1.1)
    gold = metal('gold')
    leaf = 'M-78 -112H78Q86 -112 86 -104V104Q86 112 78 112H-78Q-86 112 -86 104V-104Q-86 -112 -78 -112Z'
    plate(leaf, red, 0.12, 0.04)
    plate('M-86 -106Q-86 -112 -78 -112H78Q86 -112 86 -106L86 -62Q40 -10 0 -6Q-40 -10 -86 -62Z', gold, 0.04, 0.015, (0, 0, 0.11))
    plate('M-86 -107Q-86 -112 -78 -112H78Q86 -112 86 -107L86 -68Q40 -16 0 -12Q-40 -16 -86 -68Z', flap, 0.06, 0.02, (0, 0, 0.12))
    plate('M-74 -40V100H74V-40M-69 -40V95H69V-40Z', gold, 0.03, 0.008, (0, 0, 0.1))
    ring(0.27, 0.36, 0.06, gold, 0.2, (0, 0.08))
    disc(0.3, 0.05, metal('gold'), (0, 0.08, 0.16))
    for i in range(5):
        a = math.pi / 2 + 2 * math.pi * i / 5
        ball(0.075, red, (0.1 * math.cos(a), 0.08 + 0.1 * math.sin(a), 0.21), (1, 1, 0.5))
    ball(0.04, gold, (0, 0.08, 0.25))
    return {}


# ---------------------------------------------------------------- what players collect

def pig_skin():
    empty('y')
    hide = 'M0 -92C16 -92 22 -76 34 -74C48 -72 62 -92 80 -84C98 -74 92 -50 78 -40C64 -30 62 -16 66 0C70 16 68 26 80 38C94 52 96 74 80 84C64 92 50 76 36 74C22 72 12 84 0 98C-12 84 -22 72 -36 74C-50 76 -64 92 -80 84C-96 74 -94 52 -80 38C-68 26 -70 16 -66 0C-62 -16 -64 -30 -78 -40C-92 -50 -98 -74 -80 -84C-62 -92 -48 -72 -34 -74C-22 -76 -16 -92 0 -92Z'
    plate(hide, gloss('#b3446a', '#d9628a', '#f08cac'), 0.1, 0.04, (0, -0.04, -0.1), 1.24)
    plate(hide, gloss('#e8648f', '#ff97b5', '#ffcbd9', -1.1, 1.1), 0.16, 0.06, (0, 0.02, 0), 1.2)
    spot = gloss('#d95580', '#f47fa3', '#ffa9c2')
    for x, y, r in ((-0.3, 0.36, 0.15), (0.34, 0.1, 0.19), (-0.22, -0.34, 0.2), (0.3, -0.5, 0.1), (0.12, 0.55, 0.08)):
        ball(r, spot, (x, y, 0.14), (1.15, 0.9, 0.16))
    return {}


def gold_card():
    empty('y')
    leaf = 'M-58 -92H58Q70 -92 70 -80V80Q70 92 58 92H-58Q-70 92 -70 80V-80Q-70 -92 -58 -92Z'
    turn = (0, 0, math.radians(-9))
    plate(leaf, stuff(['#9c5206', '#c87a10'], metal=0.6, glow=0.2), 0.08, 0.03, (0.05, -0.07, -0.14), 1.22, turn)
    plate(leaf, metal('gold'), 0.12, 0.04, (0, 0, 0), 1.2, turn)
    plate(leaf, stuff(['#f39a14', '#ffc83c', '#fff0a0'], -1, 1, metal=0.5, rough=0.2, glow=0.35), 0.05, 0.015, (0, 0, 0.1), 1.04, turn)
    suit('spade', 112, gloss('#8a3f06', '#b8640a', '#d98a1c', -0.6, 0.6), (0, 0, 0.14), 0.08, 0.02, turn)
    return {}


def vip_coin():
    empty('y')
    disc(1.14, 0.1, stuff(['#2c0c5c', '#4b1a92', '#2c0c5c'], rough=0.35, glow=0.2), (0, -0.08, -0.3), 0.05)
    disc(1.14, 0.1, metal('gold'), (0, 0.04, -0.1), 0.05)
    ring(0.93, 1.14, 0.09, metal('gold', rough=0.18), 0.02, (0, 0.04))
    disc(0.95, 0.03, gloss('#5a1fb0', '#8f4ce4', '#c9a0ff'), (0, 0.04, 0), 0.01)
    word('VIP', 0.98, stuff(['#ffc83a', '#ffe680', '#fffbe0'], -0.4, 0.5, metal=0.4, rough=0.22, glow=0.4), (0, 0.04, 0.02), 0.16, 0.035)
    return {}


def energy():
    empty('y')
    bolt = 'M18 -100L-56 14Q-60 22 -50 22H-10L-28 92Q-28 100 -20 94L58 -18Q62 -26 52 -26H14L30 -94Q30 -104 18 -100Z'
    plate(bolt, stuff(['#b8580a', '#d97a10'], glow=0.3), 0.14, 0.05, (0.03, -0.07, -0.16), 1.2)
    plate(bolt, gloss('#ff9a12', '#ffcb2e', '#fff27a', -1.1, 1.1), 0.22, 0.08, (0, 0, 0), 1.18)
    return {}


def experience():
    empty('y')
    body = 'M0 -96L82 -48V48L0 96L-82 48V-48Z'
    plate(body, metal('gold'), 0.16, 0.05, (0, 0, -0.1), 1.2)
    plate(body, gloss('#0f57b8', '#2f8cf5', '#8ed0ff'), 0.1, 0.03, (0, 0, 0.05), 1.0)
    plate('M0 -62L64 0L42 22L0 -18L-42 22L-64 0Z', gloss('#dfeaf8', '#ffffff', '#ffffff'), 0.1, 0.025, (0, 0.1, 0.13), 0.9)
    plate('M0 -62L64 0L42 22L0 -18L-42 22L-64 0Z', gloss('#b8d4f4', '#e4f1ff', '#ffffff'), 0.1, 0.025, (0, -0.32, 0.13), 0.9)
    return {}


THINGS = {'ui/coin': coin, 'ui/piggy': piggy, 'ui/red-envelope': envelope, 'ui/fx/coin-spin': coin_spin}
THINGS |= {'ui/currency/pig-skin': pig_skin, 'ui/currency/gold-card': gold_card, 'ui/currency/vip-coin': vip_coin, 'ui/currency/energy': energy, 'ui/currency/experience': experience}
THINGS |= {f'ui/coins/{i}': lambda i=i: coins(i) for i in (1, 2, 3, 4)}
THINGS |= {f'ui/gems/{i}': lambda i=i: gems(i) for i in (1, 2, 3, 4)}
THINGS |= {f'ui/chip/{name}': lambda name=name: chip(name) for name in CHIPS}
THINGS |= {f'ui/chest/{i}-{"open" if o else "closed"}': lambda i=i, o=o: chest(i, o) for i in CHESTS for o in (False, True)}
