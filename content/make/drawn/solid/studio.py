"""The small studio in which Blender takes the pictures of solid things: light, camera, materials and simple bodies.

Flat things (medals, rings, emblems) lie in the plane x, y and are seen from straight above, 100 picture units to one length.
Standing things (chest, piles) have z upwards and are seen from the front, a little from above.
"""
import json
import math
import os
import tempfile

import bpy
from mathutils import Matrix, Vector

HERE = os.path.dirname(os.path.abspath(__file__))
CONTENT = os.path.abspath(os.path.join(HERE, '../../..'))
SVG_PIXEL = 0.0282222 / 100

SUITS = {
    'spade': 'M0 -500C100 -250 355 -100 355 185A150 150 0 0 1 55 185A10 10 0 0 0 35 185C35 385 85 400 130 500L-130 500C-85 400 -35 385 -35 185A10 10 0 0 0 -55 185A150 150 0 0 1 -355 185C-355 -100 -100 -250 0 -500Z',
    'heart': 'M0 -300C0 -400 100 -500 200 -500C300 -500 400 -400 400 -250C400 0 0 400 0 500C0 400 -400 0 -400 -250C-400 -400 -300 -500 -200 -500C-100 -500 0 -400 0 -300Z',
    'diamond': 'M-400 0C-350 0 0 -450 0 -500C0 -450 350 0 400 0C350 0 0 450 0 500C0 450 -350 0 -400 0Z',
    'club': 'M30 150C35 385 85 400 130 500L-130 500C-85 400 -35 385 -30 150A10 10 0 0 0 -50 150A210 210 0 1 1 -124 -51A10 10 0 0 0 -110 -65A230 230 0 1 1 110 -65A10 10 0 0 0 124 -51A210 210 0 1 1 50 150A10 10 0 0 0 30 150Z',
}


def linear(hex_colour):
    """'#rrggbb' as the linear light that Blender reckons with."""
    parts = [int(hex_colour[i:i + 2], 16) / 255 for i in (1, 3, 5)]
    return [p / 12.92 if p <= 0.04045 else ((p + 0.055) / 1.055) ** 2.4 for p in parts] + [1]


# ---------------------------------------------------------------- scene

def empty(up):
    """An empty scene, lit from above along the axis 'y' (flat things) or 'z' (standing things)."""
    bpy.ops.wm.read_factory_settings(use_empty=True)
    scene = bpy.context.scene
    scene.render.engine = 'CYCLES'
    scene.cycles.samples = int(os.environ.get('ART_SAMPLES', '64'))
    scene.cycles.use_denoising = False
    scene.cycles.max_bounces = 5
    scene.cycles.sample_clamp_indirect = 3
    scene.render.threads_mode = 'FIXED'
    scene.render.threads = int(os.environ.get('ART_THREADS', '2'))
    scene.render.film_transparent = True
    scene.view_settings.view_transform = 'Standard'
    scene['up'] = up
    surround(scene, up)


def surround(scene, up):
    """A room that metal can mirror: bright ceiling, a dark band at eye level, a warm floor."""
    world = bpy.data.worlds.new('room')
    world.use_nodes = True
    scene.world = world
    nodes, links = world.node_tree.nodes, world.node_tree.links
    where, split, ramp = nodes.new('ShaderNodeTexCoord'), nodes.new('ShaderNodeSeparateXYZ'), nodes.new('ShaderNodeValToRGB')
    half = nodes.new('ShaderNodeMapRange')
    half.inputs['From Min'].default_value = -1
    links.new(where.outputs['Generated'], split.inputs[0])
    links.new(split.outputs['Y' if up == 'y' else 'Z'], half.inputs['Value'])
    links.new(half.outputs[0], ramp.inputs[0])
    shades = [(0, 0.30), (0.28, 0.55), (0.44, 0.42), (0.56, 0.8), (0.68, 1.5), (0.8, 0.8), (1, 1.5)]
    stops = ramp.color_ramp.elements
    while len(stops) < len(shades):
        stops.new(0.5)
    for stop, (place, light) in zip(stops, shades):
        stop.position = place
        stop.color = (light / 1.5, light / 1.5, light / 1.5, 1)
    background = nodes['Background']
    links.new(ramp.outputs[0], background.inputs[0])
    # metal sees a bright room, everything else gets a softer light from it
    path, strength = nodes.new('ShaderNodeLightPath'), nodes.new('ShaderNodeMapRange')
    strength.inputs['To Min'].default_value, strength.inputs['To Max'].default_value = 0.42, 1.0
    links.new(path.outputs['Is Glossy Ray'], strength.inputs['Value'])
    links.new(strength.outputs[0], background.inputs[1])


def lamp(place, target, power, size, colour='#ffffff'):
    data = bpy.data.lights.new('lamp', 'AREA')
    data.energy, data.size, data.color = power, size, linear(colour)[:3]
    thing = bpy.data.objects.new('lamp', data)
    thing.location = place
    thing.rotation_euler = (Vector(target) - Vector(place)).to_track_quat('-Z', 'Y').to_euler()
    bpy.context.collection.objects.link(thing)


def shoot(path, width=256, height=256, view=None):
    """Takes the picture at twice its size. Flat: 100 pixels to one length; standing: view = (from, to, how much width it shows)."""
    scene = bpy.context.scene
    data = bpy.data.cameras.new('camera')
    camera = bpy.data.objects.new('camera', data)
    bpy.context.collection.objects.link(camera)
    if view is None:
        data.type = 'ORTHO'
        data.ortho_scale = max(width, height) / 100
        camera.location = (0, 0, 10)
        lamp((-2.2, 3.2, 4.2), (0, 0, 0), 50, 2.2, '#fff8ea')
        lamp((3.4, 1.4, 2.2), (0, 0, 0), 14, 1.5, '#e8f2ff')
    else:
        source, target, span = view
        distance = (Vector(source) - Vector(target)).length
        camera.location = source
        camera.rotation_euler = (Vector(target) - Vector(source)).to_track_quat('-Z', 'Y').to_euler()
        data.angle = 2 * math.atan(span / 2 / distance)
        lamp((-3.5, -4.5, 6.5), (0, 0, 0.4), 170, 3, '#fff6e6')
        lamp((4.5, -2.5, 2.5), (0, 0, 0.4), 45, 2.5, '#e4efff')
        lamp((0.5, 4.5, 4), (0, 0, 0.6), 120, 2.5, '#fff0d8')
    scene.camera = camera
    scene.render.resolution_x, scene.render.resolution_y = width * 2, height * 2
    scene.render.filepath = path
    bpy.ops.render.render(write_still=True)


# ---------------------------------------------------------------- materials

def stuff(colours, low=-1.0, high=1.0, metal=0.0, rough=0.32, glow=0.0, coat=0.3):
    """A material that runs through its colours from low to high in the picture."""
    material = bpy.data.materials.new('stuff')
    material.use_nodes = True
    nodes, links = material.node_tree.nodes, material.node_tree.links
    body = nodes['Principled BSDF']
    body.inputs['Metallic'].default_value = metal
    body.inputs['Roughness'].default_value = rough
    body.inputs['Specular'].default_value = 0.25
    body.inputs['Clearcoat'].default_value = coat
    body.inputs['Clearcoat Roughness'].default_value = 0.12
    where, split = nodes.new('ShaderNodeNewGeometry'), nodes.new('ShaderNodeSeparateXYZ')
    reach, ramp = nodes.new('ShaderNodeMapRange'), nodes.new('ShaderNodeValToRGB')
    reach.inputs['From Min'].default_value, reach.inputs['From Max'].default_value = low, high
    links.new(where.outputs['Position'], split.inputs[0])
    links.new(split.outputs['Y' if bpy.context.scene['up'] == 'y' else 'Z'], reach.inputs['Value'])
    links.new(reach.outputs[0], ramp.inputs[0])
    stops = ramp.color_ramp.elements
    colours = colours if len(colours) > 1 else colours * 2
    while len(stops) < len(colours):
        stops.new(0.5)
    for i, colour in enumerate(colours):
        stops[i].position = i / (len(colours) - 1)
        stops[i].color = linear(colour)
    links.new(ramp.outputs[0], body.inputs['Base Color'])
    links.new(ramp.outputs[0], body.inputs['Emission'])
    body.inputs['Emission Strength'].default_value = glow
    return material


METALS = {
    'gold': ['#ee8a0c', '#ffba28', '#ffe478'],
    'silver': ['#8b97ab', '#c3cddc', '#f4f8ff'],
    'bronze': ['#8a3f14', '#cf7a3a', '#f0b07a'],
    'iron': ['#3b4453', '#5f6b7f', '#97a3b8'],
    'rose': ['#b8405f', '#f08aa0', '#ffd3da'],
    'platinum': ['#5f8fb0', '#b4dcea', '#f2ffff'],
    'jade': ['#0b6b4a', '#2fbf86', '#b2f5d2'],
    'night': ['#1b1436', '#3c2f6e', '#8172c9'],
}


def metal(name, low=-1.1, high=1.1, rough=0.24):
    return stuff(METALS[name], low, high, metal=0.7, rough=rough, glow=0.2, coat=0.2)


def gloss(dark, middle, light, low=-1.0, high=1.0, rough=0.3):
    return stuff([dark, middle, light], low, high, rough=rough, glow=0.42, coat=0.22)


# ---------------------------------------------------------------- bodies

def own(thing, material, place=(0, 0, 0), turn=(0, 0, 0), size=(1, 1, 1)):
    thing.data.materials.clear()
    thing.data.materials.append(material)
    thing.location, thing.rotation_euler, thing.scale = place, turn, size
    return thing


def mesh(points, faces, material, place=(0, 0, 0), turn=(0, 0, 0), size=(1, 1, 1), smooth=True):
    data = bpy.data.meshes.new('mesh')
    data.from_pydata(points, [], faces)
    data.validate()
    for face in data.polygons:
        face.use_smooth = smooth
    data.use_auto_smooth, data.auto_smooth_angle = True, math.radians(40)
    thing = bpy.data.objects.new('mesh', data)
    bpy.context.collection.objects.link(thing)
    return own(thing, material, place, turn, size)


def lathe(outline, material, place=(0, 0, 0), turn=(0, 0, 0), size=(1, 1, 1), steps=128, closed=False, smooth=True):
    """Turns an outline of (radius, height) round the z axis; 'closed' joins its last point to its first."""
    count = len(outline)
    points = [(r * math.cos(2 * math.pi * s / steps), r * math.sin(2 * math.pi * s / steps), z) for s in range(steps) for r, z in outline]
    faces = []
    for s in range(steps):
        a, b = s * count, (s + 1) % steps * count
        for i in range(count if closed else count - 1):
            j = (i + 1) % count
            faces.append((a + i, b + i, b + j, a + j))
    if not closed:
        faces.append([s * count for s in range(steps)][::-1])
        faces.append([s * count + count - 1 for s in range(steps)])
    return mesh(points, faces, material, place, turn, size, smooth)


def ring(inner, outer, height, material, z=0.0, place=(0, 0), flat=2.4):
    """A ring with a rounded, slightly flattened section."""
    middle, half = (inner + outer) / 2, (outer - inner) / 2
    outline = []
    for i in range(24):
        a = 2 * math.pi * i / 24
        c, s = math.cos(a), math.sin(a)
        outline.append((middle + math.copysign(abs(c) ** (2 / flat), c) * half, math.copysign(abs(s) ** (2 / flat), s) * height))
    return lathe(outline, material, (place[0], place[1], z), closed=True)


def disc(radius, height, material, place=(0, 0, 0), edge=0.04, turn=(0, 0, 0), steps=128):
    """A round plate whose upper edge is rounded."""
    corner = [(radius - edge + edge * math.sin(a), height - edge + edge * math.cos(a)) for a in [math.pi / 2 * i / 6 for i in range(7)]]
    return lathe([(radius, 0)] + corner[::-1], material, place, turn, steps=steps)


def ball(radius, material, place=(0, 0, 0), size=(1, 1, 1), turn=(0, 0, 0)):
    bpy.ops.mesh.primitive_uv_sphere_add(segments=48, ring_count=24, radius=radius)
    bpy.ops.object.shade_smooth()
    return own(bpy.context.object, material, place, turn, size)


def box(width, depth, height, material, place=(0, 0, 0), edge=0.04, turn=(0, 0, 0)):
    bpy.ops.mesh.primitive_cube_add(size=1)
    thing = bpy.context.object
    thing.scale = (width, depth, height)
    bpy.ops.object.transform_apply(location=False, rotation=False, scale=True)
    bevel = thing.modifiers.new('edge', 'BEVEL')
    bevel.width, bevel.segments = edge, 4
    for face in thing.data.polygons:
        face.use_smooth = True
    thing.data.use_auto_smooth, thing.data.auto_smooth_angle = True, math.radians(60)
    return own(thing, material, place, turn)


def plate(path, material, height=0.08, edge=0.03, place=(0, 0, 0), size=1.0, turn=(0, 0, 0)):
    """A plate cut along SVG path data given in picture units, y downwards, with a rounded edge; it stands on 'place'."""
    with tempfile.NamedTemporaryFile('w', suffix='.svg', delete=False) as file:
        file.write(f'<svg xmlns="http://www.w3.org/2000/svg" width="100" height="100" viewBox="0 0 100 100"><path d="{path}"/></svg>')
    before = set(bpy.data.objects)
    bpy.ops.import_curve.svg(filepath=file.name)
    os.unlink(file.name)
    made = [thing for thing in bpy.data.objects if thing not in before]
    for thing in made:
        # the importer measures in metres and puts the page's lower edge at zero
        scale = 1 / SVG_PIXEL / 100
        thing.data.transform(Matrix.Translation((0, -1, 0)) @ Matrix.Scale(scale, 4))
        thing.data.transform(Matrix.Diagonal((size, size, 1, 1)))
        for point in (p for line in thing.data.splines for p in line.bezier_points):
            point.radius = 1  # the transform above scaled it too, and with it every edge
        thing.data.dimensions = '2D'
        thing.data.fill_mode = 'BOTH'
        thing.data.resolution_u = 16
        thing.data.bevel_resolution = 4
        thing.data.bevel_depth = edge
        thing.data.extrude = max(0.0, height / 2 - edge)
        thing.data.offset = -edge
        own(thing, material, (place[0], place[1], place[2] + height / 2), turn)
    return made


def suit(name, pixels, material, place=(0, 0, 0), height=0.1, edge=0.03, turn=(0, 0, 0)):
    return plate(SUITS[name], material, height, edge, place, pixels / 1000, turn)


def word(text, size, material, place=(0, 0, 0), height=0.06, edge=0.015):
    """A text in solid letters, its ink centred on 'place'. The outlines come from the file that ART_LETTERS names."""
    with open(os.environ['ART_LETTERS'], encoding='utf-8') as file:
        letters = json.load(file)
    scale = size / 100
    width = sum(letters[c]['advance'] for c in text) + 4 * (len(text) - 1)
    tall = max(letters[c]['height'] for c in text)
    made, x = [], -width / 2
    for c in text:
        made += plate(letters[c]['path'], material, height, edge, (place[0] + x * scale, place[1] - tall / 2 * scale, place[2]), size)
        x += letters[c]['advance'] + 4
    return made


def star(points, outer, inner, turn=-90.0):
    """Path data of a star in picture units."""
    corners = []
    for i in range(points * 2):
        radius, angle = (inner if i % 2 else outer), math.radians(turn + 180 * i / points)
        corners.append(f'{radius * math.cos(angle):.2f} {radius * math.sin(angle):.2f}')
    return 'M' + 'L'.join(corners) + 'Z'


def sign(name):
    """Path data of one of the game's small signs, on a field of 24 x 24."""
    with open(os.path.join(CONTENT, 'sign/signs.tsv'), encoding='utf-8') as file:
        return next(line.rstrip('\n').split('\t')[1] for line in file if line.startswith(name + '\t'))
