"""The hunter piglet that waits in the lobby, in parts for its skeleton: all on one canvas of 384 x 384, so that each part lies at 0, 0."""

from emblems import LEAF, enamel, tint
from studio import *

PART_SIZE = {'width': 384, 'height': 384}
EAR = 'M-20 14C-26 -12 -12 -34 20 -40C30 -20 26 2 14 16Z'


def skin():
    return enamel('#e8608c', '#ff9dba', '#ffd3de', -1.7, 1.5)


def body():
    coat = enamel('#0a5a3a', '#1c9a62', '#5fd49a', -1.6, 0)
    for side in (-1, 1):
        ball(0.3, skin(), (side * 0.36, -1.55, -0.2), (1.05, 0.72, 0.8))
        ball(0.16, tint('brown', -1.8, -1.4), (side * 0.38, -1.68, 0.02), (1.3, 0.6, 0.8))
    ball(0.8, coat, (0, -0.92, -0.1), (1.0, 0.92, 0.5))
    ball(0.52, skin(), (0, -0.92, 0.16), (0.78, 1.18, 0.42))
    box(1.36, 0.15, 0.1, tint('brown', -1.4, -1.0), (0, -1.12, 0.34), 0.04)
    ring(0.08, 0.15, 0.05, metal('gold', -1.3, -0.9), 0.42, (0, -1.12))


def arm(side):
    ball(0.27, enamel('#0a5a3a', '#1c9a62', '#5fd49a', -1.6, 0), (side * 0.82, -0.78, 0.2), (0.74, 1.15, 0.7), (0, 0, side * 0.5))
    ball(0.19, skin(), (side * 0.98, -1.04, 0.28), (1, 1, 0.8))
    if side > 0:
        leaf = 'M-30 -44H30Q36 -44 36 -38V38Q36 44 30 44H-30Q-36 44 -36 38V-38Q-36 -44 -30 -44Z'
        plate(leaf, stuff(['#dfe3ec', '#ffffff'], -1.4, -0.4, glow=0.4), 0.05, 0.015, (1.26, -0.86, 0.34), 1.0, (0, 0, -0.3))
        suit('heart', 42, tint('red', -1.2, -0.4), (1.26, -0.86, 0.39), 0.04, 0.012, (0, 0, -0.3))


def head():
    dark = enamel('#d84f7c', '#f07ba0', '#ff9dba', 0, 1.4)
    for side in (-1, 1):
        for path, colour, size, z in ((EAR, skin(), 1.15, -0.1), (EAR, dark, 0.66, 0.02)):
            made = plate(path, colour, 0.14, 0.045, (side * 0.74, 0.72, z), size)[0]
            made.scale = (side, 1, 1)
    ball(0.95, skin(), (0, 0.22, 0), (1.08, 0.93, 0.5))
    ball(0.36, enamel('#f27ba0', '#ffaec5', '#ffd9e3', -0.4, 0.3), (0, -0.02, 0.46), (1.2, 0.82, 0.6))
    for side in (-1, 1):
        ball(0.07, enamel('#b8406a', '#c9507a', '#d9628a'), (side * 0.15, -0.02, 0.68), (0.8, 1.3, 0.5))
        ball(0.14, enamel('#ff7aa0', '#ff86a8', '#ff9ab6'), (side * 0.68, -0.02, 0.34), (1.1, 0.7, 0.3))


LIPS = ['#8a1f3c']


def smile():
    plate('M-26 0Q0 22 26 0Q16 30 0 30Q-16 30 -26 0Z', stuff(LIPS, glow=0.2), 0.06, 0.012, (0, -0.37, 0.4), 0.9)


def frown():
    """Corners that hang, and a lip that is about to tremble."""
    plate('M-27 26Q-23 2 0 2Q23 2 27 26Q28 32 22 30Q14 15 0 15Q-14 15 -22 30Q-28 32 -27 26Z', stuff(LIPS, glow=0.2), 0.06, 0.012, (0, -0.37, 0.4), 0.9)


def snarl():
    """Clenched teeth."""
    plate('M-30 26Q-32 4 -16 3Q0 -1 16 3Q32 4 30 26Q29 32 22 30Q0 24 -22 30Q-29 32 -30 26Z', stuff(LIPS, glow=0.2), 0.06, 0.012, (0, -0.37, 0.4), 0.9)
    for x in (-15, -5, 5, 15):
        plate(f'M{x - 4} 8H{x + 4}V{24 if abs(x) > 10 else 22}H{x - 4}Z', stuff(['#ffffff'], glow=0.6), 0.05, 0.01, (0, -0.37, 0.45), 0.9)


def brows(turn, height):
    """The inner ends up for sorrow, down for anger."""
    for side in (-1, 1):
        plate('M-21 0Q-20 -9 0 -9Q20 -9 21 0Q20 7 0 5Q-20 7 -21 0Z', stuff(['#5a1f34'], glow=0.1), 0.06, 0.014, (side * 0.4, height, 0.46), 1.0, (0, 0, side * turn))


def eyes():
    for side in (-1, 1):
        ball(0.15, stuff(['#1c1218'], rough=0.1, coat=1), (side * 0.42, 0.34, 0.45), (0.82, 1.15, 0.5))
        ball(0.05, stuff(['#ffffff'], glow=1), (side * 0.42 - 0.04, 0.42, 0.53))


def shut():
    line = 'M-17 -4Q0 14 17 -4Q19 0 16 5Q0 22 -16 5Q-19 0 -17 -4Z'
    for side in (-1, 1):
        plate(line, stuff(['#5a1f34'], glow=0.1), 0.04, 0.008, (side * 0.42, 0.34, 0.5), 1.0)


def hat():
    felt, band = enamel('#0b4d33', '#178a58', '#49c48a', 0.9, 1.8), tint('brown', 0.9, 1.3)
    ball(0.62, felt, (0.06, 1.22, 0.1), (1.0, 0.64, 0.5))
    ball(0.9, felt, (0.04, 0.92, 0.26), (1.02, 0.2, 0.42), (0, 0, -0.05))
    box(1.16, 0.14, 0.1, band, (0.06, 1.06, 0.46), 0.04, (0, 0, -0.05))
    plate(LEAF, enamel('#d81f2c', '#ff5a4a', '#ffc07a', 1.0, 1.8), 0.06, 0.02, (0.5, 1.06, 0.5), 0.78, (0, 0, 1.15))


def part(*makers):
    def shoot():
        empty('y')
        for make in makers:
            make()
        return dict(PART_SIZE)
    return shoot


LEFT, RIGHT = (lambda: arm(-1)), (lambda: arm(1))
SORROW, ANGER = (lambda: brows(-0.42, 0.63)), (lambda: brows(0.46, 0.57))
MASCOT = {
    'skel/pig/body': part(body), 'skel/pig/arm-left': part(LEFT), 'skel/pig/arm-right': part(RIGHT), 'skel/pig/head': part(head),
    'skel/pig/eyes': part(eyes), 'skel/pig/eyes-shut': part(shut), 'skel/pig/hat': part(hat),
    'skel/pig/mouth': part(smile), 'skel/pig/mouth-sad': part(frown), 'skel/pig/mouth-angry': part(snarl),
    'skel/pig/brows-sad': part(SORROW), 'skel/pig/brows-angry': part(ANGER),
    'ui/mascot': part(body, LEFT, RIGHT, head, smile, eyes, hat),
}
