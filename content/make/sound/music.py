"""The game's three songs: chords, melodies and who plays them.

The melodies keep to the five tones of Vietnamese folk song and are plucked on a zither or blown on a bamboo flute;
the chords and the rhythm under them come from the lounge. Each song is a loop: what rings on after its last bar is
heard under its first.
"""
import re
from typing import Callable, NamedTuple

import numpy as np

from studio import DRUMS, RATE, Score, fit, mix, pitch

# The tones over the bass note that make a chord's colour, in semitones
COLOURS = {
    "69": (4, 7, 9, 14), "maj9": (4, 7, 11, 14), "9": (4, 7, 10, 14), "13": (4, 9, 10, 14), "13sus": (5, 9, 10, 14),
    "m7": (0, 3, 7, 10), "m9": (3, 7, 10, 14), "m6": (0, 3, 7, 9),
}


class Song(NamedTuple):
    loudness: float  # LUFS over the whole song
    make: Callable


class Band:
    """Musicians who read the same chord sheet. Bars count from 0 and have four beats."""

    def __init__(self, tempo, sheet, seed):
        self.beat = 60 / tempo
        self.chords = [bar.split() for bar in sheet.split("|")]
        self.score = Score()
        self.chance = np.random.default_rng(seed)

    def hire(self, instrument, **place):
        return self.score.part(instrument, **place)

    def hit(self, part, beat, length, key, velocity, slide=None):
        """One note, as a person plays it: never quite on the beat, never twice as loud."""
        late, force = self.chance.normal(0, .005), self.chance.normal(0, 3)
        part.note(max(0, beat * self.beat + late), length * self.beat, key, round(velocity + force), slide)

    def sing(self, part, bar, melody, velocity=88, up=0):
        """A melody such as "E5:1.5 ~G5:.5 -:2 | ...": note and beats, ~ slides up into the note, - is a rest."""
        for number, line in enumerate(melody.split("|")):
            beat = 0.0
            for word in line.split():
                name, length = word.split(":")
                if name != "-":
                    slide = (-2, 0, .09) if name[0] == "~" else None
                    accent = 5 if beat % 1 else 0  # the notes before the beat carry the swing
                    self.hit(part, (bar + number) * 4 + beat, float(length) * .95, pitch(name.lstrip("~")) + up, velocity + accent, slide)
                beat += float(length)
            assert beat == 4, f"bar {bar + number} has {beat} beats: {line}"

    def comp(self, part, bars, rhythm, velocity=60, centre=61, strum=.012):
        """Chords in a rhythm of (beat, length); each moves to the nearest place on the keys."""
        hand = None
        for bar, beat, length, chord in self._beats(bars, rhythm):
            hand = _nearest(chord, hand, centre)
            for finger, key in enumerate(hand):
                self.hit(part, bar * 4 + beat + finger * strum / self.beat, length, key, velocity)

    def pick(self, part, bars, order, step=.5, velocity=62, centre=61):
        """Broken chords: order names the fingers, lowest 0, one each step; - rests."""
        hand, rhythm = None, [(i * step, step * 2.2) for i in range(round(4 / step))]
        for bar, beat, length, chord in self._beats(bars, rhythm):
            hand = _nearest(chord, hand, centre)
            finger = order[round(beat / step) % len(order)]
            if finger != "-":
                self.hit(part, bar * 4 + beat, length, hand[int(finger)], velocity + (6 if beat % 2 == 0 else 0))

    def walk(self, part, bars, rhythm, velocity=88):
        """The bass: (beat, length, semitones over the root)."""
        for bar, beat, length, chord, over in self._beats(bars, rhythm):
            root = (pitch(_split(chord)[0] + "2") - 33) % 12 + 33
            over = over if root + over < 50 else over - 12
            self.hit(part, bar * 4 + beat, length, root + over, velocity - (0 if beat == 0 else 10))

    def groove(self, part, bars, **patterns):
        """Drums in sixteenths: a digit is the force, a dot rests."""
        for name, steps in patterns.items():
            for bar in bars:
                for step, force in enumerate(steps.replace(" ", "")):
                    if force != ".":
                        self.hit(part, bar * 4 + step / 4, .2, DRUMS[name.replace("_", " ")], 10 + 11 * int(force))

    def run(self, part, beat, notes, length=1.0, velocity=60):
        """A sweep over the strings that ends on the beat."""
        keys = [pitch(name) for name in notes.split()]
        for i, key in enumerate(keys):
            self.hit(part, beat - length + length * i / len(keys), 1.5, key, velocity + 2 * i)

    def loop(self, tail=4.0):
        """The song with its own end ringing under its beginning."""
        length = round(len(self.chords) * 4 * self.beat * RATE)
        sound = self.score.render(tail, hall=.55)
        return fit(mix(sound[:length], sound[length:]), length / RATE)

    def _beats(self, bars, rhythm):
        for bar in bars:
            chords = self.chords[bar]
            for beat, *rest in rhythm:
                yield bar, beat, rest[0], chords[int(beat * len(chords) // 4)], *rest[1:]


def _split(chord):
    return re.fullmatch(r"([A-G][#b]?)(.+)", chord).groups()


def _nearest(chord, hand, centre):
    """The four tones of a chord, laid so that the hand moves least and stays near its place."""
    root, colour = _split(chord)
    tones = sorted((pitch(root + "0") + tone) % 12 for tone in COLOURS[colour])
    lays = [sorted(tone + 12 * (octave + (i < turn)) for i, tone in enumerate(tones)) for octave in range(3, 7) for turn in range(4)]

    def effort(lay):
        muddy = 9 if lay[1] - lay[0] == 1 else 0  # two neighbours rub against each other least on top
        return muddy + abs(np.mean(lay) - centre) + (sum(abs(a - b) for a, b in zip(lay, hand)) if hand else 0)

    return min(lays, key=effort)


# ---- The welcome: bright, and with the tune that one whistles afterwards --------------------------------------

def intro():
    band = Band(108, """
        G69 | Cmaj9 | G69 | Am7 D13sus
        | G69 | Em9 | Am9 | D13sus | G69 | Cmaj9 | Am9 D13 | G69
        | G69 | Em9 | Am9 | D13sus | G69 | Cmaj9 | Am7 D13 | G69 G13
        | Cmaj9 | Bm7 | Am7 | G69 | Cmaj9 | Cm6 | Bm7 E9 | Am7 D13sus
        | G69 | Cmaj9 | Am9 D13 | G69 D13sus""", seed=1)
    opening, theme, again, bridge, home = range(4), range(4, 12), range(12, 20), range(20, 28), range(28, 32)
    zither = band.hire("zither", volume=104, pan=.15, reverb=60)
    flute = band.hire("pan flute", volume=92, pan=-.15, reverb=70)
    marimba = band.hire("marimba", volume=108, pan=.4, reverb=45)
    guitar = band.hire("guitar", volume=84, pan=-.4, reverb=35)
    strings = band.hire("strings", volume=58, reverb=70)
    bells = band.hire("glockenspiel", volume=96, pan=.5, reverb=70)
    bass = band.hire("bass", volume=88, reverb=10)
    drums = band.hire("brushes", volume=80, reverb=25)

    tune = """D5:.5 E5:.5 ~G5:1.5 E5:.5 D5:1 | B4:.5 D5:.5 E5:3 | A4:.5 B4:.5 ~D5:1.5 B4:.5 A4:1 | G4:.5 B4:.5 A4:3 |
        D5:.5 E5:.5 ~G5:1.5 A5:.5 B5:1 | A5:.5 G5:.5 E5:3 | G5:.5 E5:.5 D5:1 B4:.5 D5:.5 A4:1 | G4:3 -:1"""
    varied = """D5:.5 E5:.5 G5:1.5 E5:.5 D5:1 | B4:.5 D5:.5 E5:2 G5:.5 E5:.5 | D5:.5 E5:.5 D5:1.5 B4:.5 A4:1 | B4:.5 D5:.5 A4:3 |
        D5:.5 E5:.5 G5:1.5 A5:.5 B5:1 | D6:.5 B5:.5 A5:2 G5:.5 E5:.5 | G5:.5 A5:.5 C6:1 B5:.5 A5:.5 D5:1 | G5:3 -:1"""
    middle = """E5:1.5 G5:.5 ~B5:2 | A5:.5 B5:.5 A5:.5 F#5:.5 D5:2 | C5:1.5 E5:.5 ~G5:2 | E5:.5 G5:.5 E5:.5 D5:.5 B4:2 |
        E5:1.5 G5:.5 ~B5:2 | A5:1 G5:1 Eb5:2 | D5:.5 F#5:.5 A5:1 G#5:1 B5:1 | C6:1 B5:1 A5:1.5 -:.5"""
    ending = "D5:.5 E5:.5 ~G5:1.5 A5:.5 B5:1 | A5:.5 G5:.5 E5:3 | G5:.5 E5:.5 D5:1 B4:.5 D5:.5 A4:1 | G4:2 -:2"
    answers = """-:4 | -:1.5 B5:.5 G5:.5 E5:.5 D5:1 | -:4 | -:1.5 E5:.5 D5:.5 B4:.5 A4:1 |
        -:4 | -:1.5 E5:.5 G5:.5 A5:.5 B5:1 | -:4 | -:1 D5:.5 E5:.5 G5:.5 B5:.5 D6:1"""

    band.sing(zither, 0, "G5:1 -:3 | -:1 D5:.5 E5:.5 ~G5:.5 E5:.5 D5:1 | -:4 | -:1 B4:.5 D5:.5 ~E5:.5 D5:.5 A4:1", 82)
    band.sing(marimba, 0, " | ".join(["G4:.5 D5:.5 B4:.5 D5:.5 E5:.5 D5:.5 B4:.5 D5:.5"] * 3 + ["A4:.5 E5:.5 C5:.5 E5:.5 D5:.5 E5:.5 C5:.5 A4:.5"]), 62)
    band.sing(zither, theme[0], tune, 94)
    band.sing(marimba, theme[0], tune, 58, up=-12)
    band.sing(flute, again[0], varied, 88)
    band.sing(marimba, again[0], answers, 74)
    band.sing(flute, bridge[0], middle, 84)
    band.sing(zither, home[0], ending, 94)
    band.sing(flute, home[0], ending, 74)
    band.sing(bells, home[0], ending, 74, up=12)
    for bar, notes in ((4, "D4 E4 G4 A4 B4 D5"), (20, "G4 B4 D5 E5 G5 B5 D6"), (28, "D5 E5 F#5 A5 B5 C6"), (32, "D4 E4 G4 A4 B4 D5 E5")):
        band.run(zither, bar * 4, notes)

    band.comp(guitar, [*opening, *theme, *again, *home], [(0, .4), (1.5, .4), (2.5, .3), (3, .7)], 62)
    band.pick(guitar, bridge, "01232123", velocity=66)
    band.comp(strings, [*again, *bridge, *home], [(0, 3.9)], 58, centre=64, strum=0)
    band.walk(bass, [*opening, *theme, *again, *home], [(0, 1.4, 0), (1.5, .5, 7), (2, 1.4, 7), (3.5, .5, 0)])
    band.walk(bass, bridge, [(0, 1.9, 0), (2, 1.4, 7), (3.5, .4, 12)])
    band.groove(drums, [*opening, *bridge], shaker="4.2.5.2.4.2.5.2.", triangle="3...............")
    band.groove(drums, [*theme, *again, *home], shaker="4.2.5.2.4.2.5.2.", kick="6.....3.5.......", stick="....4.......4...",
                conga_high="..........3...3.", conga_low="..............4.")
    band.groove(drums, [11, 19, 27, 31], bongo_high="........4.4.3...", bongo_low="............5.4.")
    return band.loop()


# ---- The lobby: a bossa nova for looking round ----------------------------------------------------------------

def main_menu():
    band = Band(92, """
        F69 | Dm9 | Gm9 | C13 | Am7 | D9 | Gm7 | C13
        | Bbmaj9 | Bbm6 | Am7 | D9 | Gm9 | C13 | Fmaj9 | C13sus
        | F69 | Dm9 | Gm9 | C13 | Am7 | D9 | Gm7 | C13
        | Dm9 | G13 | Dm7 | G13 | Gm9 | Am7 | Bbmaj9 | C13sus""", seed=2)
    first, bridge, again, folk = range(8), range(8, 16), range(16, 24), range(24, 32)
    lead = band.hire("guitar", volume=127, pan=.1, reverb=50)
    vibes = band.hire("vibraphone", volume=112, pan=.3, reverb=60)
    flute = band.hire("flute", volume=70, pan=-.2, reverb=70)
    zither = band.hire("zither", volume=88, pan=.2, reverb=65)
    guitar = band.hire("guitar", volume=68, pan=-.45, reverb=30)
    rhodes = band.hire("rhodes", volume=66, pan=.35, reverb=40)
    strings = band.hire("strings", volume=48, reverb=75)
    bass = band.hire("bass", volume=80, reverb=10)
    drums = band.hire("brushes", volume=78, reverb=25)

    tune = """C5:1 D5:.5 A5:2.5 | G5:.5 F5:.5 D5:1 C5:2 | D5:1 F5:.5 A5:2.5 | G5:.5 F5:.5 D5:1 E5:2 |
        E5:1 G5:.5 C6:2.5 | A5:.5 C6:.5 A5:1 F#5:2 | G5:1 A5:.5 Bb5:1.5 A5:1 | G5:1 D5:1 E5:1 -:1"""
    middle = """D5:.5 F5:.5 A5:3 | G5:.5 F5:.5 Db5:3 | C5:.5 E5:.5 G5:3 | F#5:.5 E5:.5 C5:2 -:1 |
        Bb4:.5 D5:.5 F5:1 A5:2 | G5:.5 A5:.5 G5:.5 E5:.5 D5:2 | C5:1 D5:.5 A4:2.5 | -:4"""
    strings_song = """D5:.5 F5:.5 ~G5:1 A5:2 | G5:.5 A5:.5 G5:.5 F5:.5 ~D5:2 | C5:.5 D5:.5 ~F5:1 G5:1 A5:1 | G5:.5 F5:.5 ~D5:3 |
        D5:.5 F5:.5 ~G5:1 A5:1 C6:1 | A5:.5 C6:.5 A5:.5 G5:.5 E5:2 | D5:.5 F5:.5 ~A5:2 G5:.5 F5:.5 | G5:.5 F5:.5 D5:1 ~C5:2"""
    answers = """-:2 C6:.5 A5:.5 G5:1 | -:2 -:.5 F5:.5 A5:.5 C6:.5 | -:4 | -:2 -:.5 E5:.5 G5:.5 A5:.5 |
        -:4 | -:2 -:.5 A5:.5 C6:.5 D6:.5 | -:4 | -:3 C5:.5 D5:.5"""

    band.sing(lead, first[0], tune, 102)
    band.sing(flute, bridge[0], middle, 80)
    band.sing(vibes, again[0], tune, 92)
    band.sing(zither, again[0], answers, 62)
    band.sing(zither, folk[0], strings_song, 86)
    for bar, notes in ((16, "C5 D5 F5 G5 A5 C6"), (24, "A4 C5 D5 F5 G5 A5 C6"), (32, "C6 A5 G5 F5 D5 C5")):
        band.run(zither, bar * 4, notes, 1.5, 54)

    clave = [(0, .9), (1.5, .4), (2.5, 1.2)], [(0, .4), (1, .9), (2.5, .4), (3.5, .5)]  # two bars of bossa nova
    for odd in (0, 1):
        band.comp(guitar, [bar for bar in (*first, *bridge, *again, *folk) if bar % 2 == odd], clave[odd], 60)
    band.comp(rhodes, [*bridge, *folk], [(0, 3.8)], 54, centre=64)
    band.comp(strings, [*bridge, *again], [(0, 3.9)], 52, centre=66, strum=0)
    band.walk(bass, range(32), [(0, 1.4, 0), (1.5, .5, 7), (2, 1.4, 7), (3.5, .5, 0)], 84)
    band.groove(drums, [*first, *folk], shaker="3.2.4.2.3.2.4.2.", kick="4.....2.4.....2.")
    band.groove(drums, [*bridge, *again], shaker="3.2.4.2.3.2.4.2.", kick="4.....2.4.....2.", ride="3...2...3...2.2.")
    band.groove(drums, [bar for bar in range(32) if bar % 2 == 0], stick="4.....4.....4...")
    band.groove(drums, [bar for bar in range(32) if bar % 2 == 1], stick="....4.....4.....")
    return band.loop()


# ---- The card table: quiet company, with room between the phrases ---------------------------------------------

def in_room():
    band = Band(76, """
        C69 | Am9 | Fmaj9 | G13sus | Em7 | Am9 | Dm9 | G13sus
        | Fmaj9 | Fm6 | Em7 | Am9 | Dm9 | G13 | C69 | C69
        | Am7 | Em7 | Fmaj9 | C69 | Dm7 | Em7 | Fmaj9 | G13sus
        | C69 | Am7 | Fmaj9 | G13sus""", seed=3)
    first, second, third, rest = range(8), range(8, 16), range(16, 24), range(24, 28)
    marimba = band.hire("marimba", volume=112, pan=.25, reverb=60)
    zither = band.hire("zither", volume=108, pan=-.2, reverb=75)
    vibes = band.hire("vibraphone", volume=112, pan=.2, reverb=65)
    guitar = band.hire("guitar", volume=80, pan=-.3, reverb=45)
    rhodes = band.hire("rhodes", volume=66, pan=.15, reverb=50)
    bass = band.hire("bass", volume=84, reverb=10)
    drums = band.hire("brushes", volume=92, reverb=25)

    band.sing(marimba, first[0], """-:2 G4:.5 A4:.5 C5:1 | E5:2 -:2 | -:2 A4:.5 C5:.5 D5:1 | C5:1 D5:2 -:1 |
        -:2 D5:.5 E5:.5 G5:1 | E5:2 -:2 | -:1 A4:.5 C5:.5 D5:2 | -:4""", 76)
    band.sing(zither, second[0], """-:1 C5:.5 D5:.5 ~E5:2 | -:1 D5:.5 C5:.5 Ab4:2 | -:1 G4:.5 B4:.5 ~D5:2 | -:2 E5:.5 D5:.5 B4:1 |
        -:1 F4:.5 A4:.5 C5:2 | -:1 B4:.5 D5:.5 ~E5:2 | -:1 E5:.5 D5:.5 G4:2 | -:4""", 66)
    band.sing(vibes, third[0], """E5:1.5 D5:.5 C5:2 | D5:1.5 B4:.5 G4:2 | A4:1 C5:1 G5:2 | E5:3 -:1 |
        F5:1.5 E5:.5 C5:2 | B4:1 D5:1 G5:2 | A5:1.5 G5:.5 E5:2 | D5:3 -:1""", 75)
    band.run(zither, 28 * 4, "G4 A4 C5 D5 E5 G5", 2, 44)

    band.comp(rhodes, [*first, *second, *rest], [(0, 3.7)], 54, centre=58)
    band.comp(rhodes, third, [(0, 1.4), (2.5, 1.3)], 52, centre=58)
    band.pick(guitar, [*first, *rest], "0-213-21", velocity=56, centre=59)
    band.pick(guitar, second, "01-2-312", velocity=54, centre=59)
    band.pick(guitar, third, "0-2--13-", velocity=54, centre=59)
    band.walk(bass, [*first, *rest], [(0, 2.4, 0), (2.5, 1.4, 7)], 76)
    band.walk(bass, [*second, *third], [(0, 1.9, 0), (2, 1.4, 7), (3.5, .5, 12)], 74)
    band.groove(drums, [*first, *second], shaker="2...3...2...3.1.")
    band.groove(drums, third, shaker="2.1.3.1.2.1.3.1.", stick="....2.......2...", kick="3.........2.....")
    return band.loop()


songs = {"IntroBGM": Song(-16, intro), "MainMenuBGM": Song(-16.5, main_menu), "InRoomBGM": Song(-17.5, in_room)}
