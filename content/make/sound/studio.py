"""The studio: instruments, drawn sounds and the last polish.

A sound is a numpy array of shape (samples, 2) at 44.1 kHz. Everything here takes and gives such arrays,
so that a recipe reads like a list of what is heard and when. Each source gives a sound with a peak near 1; `at` sets
how loud it stands in the mix.
"""
import os
import pathlib
import re
import struct
import subprocess
import tempfile

import numpy as np

RATE = 44100
SOUNDFONT = os.environ.get("SOUNDFONT", "/usr/share/sounds/sf3/MuseScore_General_Full.sf3")

INSTRUMENTS = {
    "rhodes": 4, "celesta": 8, "glockenspiel": 9, "vibraphone": 11, "marimba": 12, "xylophone": 13,
    "bells": 14, "dulcimer": 15, "guitar": 24, "bass": 32, "pizzicato": 45, "harp": 46, "timpani": 47,
    "strings": 48, "choir": 52, "trumpet": 56, "trombone": 57, "muted trumpet": 59, "brass": 61,
    "flute": 73, "pan flute": 75, "zither": 107, "taiko": 116,
}
DRUMS = {
    "kick": 36, "stick": 37, "snare": 38, "clap": 39, "closed hat": 42, "open hat": 46, "crash": 49, "ride": 51,
    "bongo high": 60, "bongo low": 61, "conga mute": 62, "conga high": 63, "conga low": 64, "cabasa": 69,
    "maracas": 70, "claves": 75, "block high": 76, "block low": 77, "triangle mute": 80, "triangle": 81, "shaker": 82,
}


# ---- Notes ---------------------------------------------------------------------------------------------------

def pitch(name):
    """C4 is 60."""
    letter, sign, octave = re.fullmatch(r"([A-G])([#b]?)(-?\d)", name).groups()
    return 12 * (int(octave) + 1) + "C D EF G A B".index(letter) + {"#": 1, "b": -1, "": 0}[sign]


class Score:
    """Parts that play together, written in seconds and rendered by fluidsynth."""

    def __init__(self):
        self.events = []  # (millisecond, order, message): at one moment notes end, strings bend, notes begin
        self.channels = iter([c for c in range(16) if c != 9])
        self.end = 0.0

    def part(self, instrument, volume=100, pan=0.0, reverb=40):
        """A new part: pan from -1 (left) to 1 (right). "drums" and "brushes" are drum kits."""
        kit = {"drums": 0, "brushes": 40}.get(instrument)
        channel = next(self.channels) if kit is None else 9
        self._send(0, 0, 0xC0 | channel, INSTRUMENTS[instrument] if kit is None else kit)
        controls = {7: volume, 10: round(64 + 63 * pan), 91: reverb, 101: 0, 100: 0, 6: 12}  # the last three: bends reach an octave
        for number, value in controls.items():
            self._send(0, 0, 0xB0 | channel, number, value)
        return Part(self, channel)

    def _send(self, seconds, order, *message):
        self.events.append((max(0, round(seconds * 1000)), order, bytes(message)))

    def render(self, tail, hall=.2):
        """Plays the score in a hall (0 small, 1 large) and lets it ring on for `tail` seconds."""
        length = round((self.end + tail) * 1000)
        track, now = b"\x00\xff\x51\x03" + (500_000).to_bytes(3, "big"), 0  # 500 ticks a beat of half a second: 1 tick = 1 ms
        for time, _, message in sorted(self.events, key=lambda e: e[:2]):
            track += _variable_length(time - now) + message
            now = time
        track += _variable_length(max(0, length - now)) + b"\xff\x2f\x00"
        midi = b"MThd" + struct.pack(">IHHH", 6, 0, 1, 500) + b"MTrk" + struct.pack(">I", len(track)) + track
        with tempfile.TemporaryDirectory() as folder:
            source, target = f"{folder}/score.mid", f"{folder}/score.wav"
            pathlib.Path(source).write_bytes(midi)
            run("fluidsynth", "-q", "-ni", "-g", "0.35", "-r", RATE, "-o", "synth.dynamic-sample-loading=1",
                "-o", f"synth.reverb.room-size={hall}", "-o", "synth.reverb.damp=0.3", "-o", "synth.chorus.active=0",
                "-O", "float", "-F", target, SOUNDFONT, source)
            return fit(read(target), self.end + tail)


class Part:
    def __init__(self, score, channel):
        self.score, self.channel = score, channel

    def note(self, start, length, key, velocity=90, slide=None):
        """`slide` is (from, to, seconds): the bend in semitones, like a string pressed behind its bridge."""
        send = self.score._send
        if slide:
            first, last, seconds = slide
            for step in range(13):
                bend = round(8192 + 8191 * (first + (last - first) * step / 12) / 12)
                send(start + seconds * step / 12, 1, 0xE0 | self.channel, bend & 127, bend >> 7)
        send(start, 2, 0x90 | self.channel, key, int(np.clip(velocity, 1, 127)))
        send(start + length, 0, 0x80 | self.channel, key, 0)
        self.score.end = max(self.score.end, start + length)


def play(instrument, notes, step=.12, hold=None, velocity=95, swell=0, slide=None, tail=.9, pan=0.0, reverb=55):
    """Plays "C5 E5 G5+C6 - C6": one after the other each `step` seconds, + together, - a rest."""
    score = Score()
    part = score.part(instrument, pan=pan, reverb=reverb)
    for i, chord in enumerate(notes.split()):
        for name in chord.split("+") if chord != "-" else ():
            key = DRUMS.get(name.replace("_", " ")) or pitch(name)
            part.note(i * step, hold or step * 1.5, key, velocity + swell * i, slide)
    return level(score.render(tail))


def _variable_length(value):
    out = [value & 127]
    while value := value >> 7:
        out.insert(0, value & 127 | 128)
    return bytes(out)


# ---- Drawn sounds --------------------------------------------------------------------------------------------

def noise(seconds, low, high, attack=.003, decay=None, seed=1):
    """A puff of air between low and high Hz."""
    hiss = np.random.default_rng(seed).standard_normal((round(seconds * RATE), 1))
    hiss = band(np.repeat(hiss, 2, 1), low, high)
    return hiss / (np.abs(hiss).max() + 1e-9) * envelope(seconds, attack, decay or seconds / 5)


def swish(seconds, start, top, end, seed=1):
    """Something flies by: a band of air that climbs from start to top Hz and falls to end."""
    time = np.linspace(0, 1, round(seconds * RATE))
    centre = np.interp(time, [0, .35, 1], np.log2([start, top, end]))
    sound = np.zeros((len(time), 2))
    for i, octave in enumerate(np.arange(np.log2(min(start, end)) - 1, np.log2(top) + 1, .33)):
        loudness = np.exp(-((octave - centre) / .5) ** 2) * np.sin(np.pi * time ** .65) ** 1.3
        sound += noise(seconds, 2 ** octave, 2 ** (octave + .33), 0, 1e9, seed + i) * loudness[:, None]
    return sound / np.abs(sound).max()


def tone(seconds, start, end=None, decay=None, partials=((1, 1),), attack=.002):
    """A tone that glides from start to end Hz; partials are (ratio, loudness), higher ones die sooner."""
    time = np.arange(round(seconds * RATE)) / RATE
    glide = start * ((end or start) / start) ** (time / seconds)
    phase = 2 * np.pi * np.cumsum(glide) / RATE
    decay = decay or seconds / 5
    wave = sum(loud * np.sin(phase * ratio) * envelope(seconds, attack, decay / ratio ** .5)[:, 0] for ratio, loud in partials)
    return np.repeat(wave[:, None], 2, 1) / sum(loud for _, loud in partials)


METAL = ((1, 1), (1.55, .7), (2.13, .5), (2.83, .35))


def coin(hertz=3150, seconds=.35):
    return tone(seconds, hertz, decay=seconds / 5, partials=METAL, attack=.001)


def scatter(make, count, seconds, crowd=1.0, seed=1):
    """`make(i, chance)` many times, strewn over the time; crowd below 1 crowds the start, above 1 the end."""
    chance = np.random.default_rng(seed)
    starts = seconds * (np.arange(count) / count) ** (1 / crowd)
    return mix(*(at(start + chance.uniform(0, .6) * seconds / count, make(i, chance), chance.uniform(-7, 0), chance.uniform(-.5, .5))
                 for i, start in enumerate(starts)))


# ---- Shaping -------------------------------------------------------------------------------------------------

def at(start, sound, decibels=0.0, pan=0.0):
    """Moves a sound later, louder or softer, to the left (-1) or right (1)."""
    sides = np.array([min(1, 1 - pan), min(1, 1 + pan)]) * 10 ** (decibels / 20)
    return np.concatenate([np.zeros((round(start * RATE), 2)), sound * sides])


def mix(*sounds):
    total = np.zeros((max(map(len, sounds)), 2))
    for sound in sounds:
        total[:len(sound)] += sound
    return total


def level(sound):
    """As loud as its peak allows: makes sounds from different sources comparable before they are mixed."""
    return sound / (np.abs(sound).max() + 1e-9)


def fit(sound, seconds):
    length = round(seconds * RATE)
    return np.pad(sound[:length], ((0, max(0, length - len(sound))), (0, 0)))


def fade(sound, into=0.0, out=0.0):
    sound = sound.copy()
    a, b = round(into * RATE), min(len(sound), round(out * RATE))
    sound[:a] *= np.linspace(0, 1, a)[:, None]
    if b:
        sound[-b:] *= (np.cos(np.linspace(0, np.pi, b)) / 2 + .5)[:, None]
    return sound


def envelope(seconds, attack, decay):
    time = np.arange(round(seconds * RATE)) / RATE
    rise = np.clip(time / attack, 0, 1) if attack else 1
    last = np.clip((seconds - time) / .008, 0, 1)
    return (rise * np.exp(-time / decay) * last)[:, None]


def band(sound, low, high):
    """Keeps what lies between low and high Hz, with soft edges."""
    spectrum = np.fft.rfft(sound, axis=0)
    hertz = np.fft.rfftfreq(len(sound), 1 / RATE) + 1e-9
    gain = 1 / np.sqrt((1 + (low / hertz) ** 6) * (1 + (hertz / high) ** 6))
    return np.fft.irfft(spectrum * gain[:, None], len(sound), axis=0)


def room(sound, seconds=.8, wet=.2):
    """Puts a dry sound into a warm room."""
    chance = np.random.default_rng(5)
    length = round(seconds * RATE)
    echo = chance.standard_normal((length, 2)) * np.exp(-np.arange(length) / RATE * 6.9 / seconds)[:, None]
    echo = band(echo, 250, 5000)
    echo /= np.sqrt((echo ** 2).sum(0))
    size = len(sound) + length
    tail = np.fft.irfft(np.fft.rfft(sound, size, axis=0) * np.fft.rfft(echo, size, axis=0), size, axis=0)
    return mix(sound, tail * wet)


# ---- The last polish -----------------------------------------------------------------------------------------

def loudness(sound, window=None):
    """LUFS as the ear weighs it (ITU-R BS.1770): the loudest `window` seconds, or the whole."""
    hertz = np.exp(-2j * np.pi * np.fft.rfftfreq(len(sound), 1 / RATE) / RATE)

    def filtered(frequency, quality, gain):
        k = np.tan(np.pi * frequency / RATE)
        bottom = (1 + k / quality + k * k, 2 * (k * k - 1), 1 - k / quality + k * k)
        if gain is None:
            top = (1, -2, 1)
        else:
            v, w = 10 ** (gain / 20), 10 ** (gain / 20 * .4996667741545416)
            top = (v + w * k / quality + k * k, 2 * (k * k - v), v - w * k / quality + k * k)
        return np.polyval(top[::-1], hertz) / np.polyval(bottom[::-1], hertz)

    weights = filtered(1681.97, .7071752, 3.99984) * filtered(38.1355, .5003270, None)
    power = (np.fft.irfft(np.fft.rfft(sound, axis=0) * weights[:, None], len(sound), axis=0) ** 2).sum(1)
    if window:
        sums = np.cumsum(np.concatenate([[0], power, np.zeros(round(window * RATE))]))
        mean = (sums[round(window * RATE):] - sums[:-round(window * RATE)]).max() / (window * RATE)
    else:
        mean = power.mean()
    return -.691 + 10 * np.log10(mean + 1e-12)


def limit(sound, ceiling, loop=False):
    """Turns down the few milliseconds round a peak that is too high, instead of clipping it."""
    block = 64
    count = -(-len(sound) // block)
    peaks = np.abs(np.pad(sound, ((0, count * block - len(sound)), (0, 0)))).reshape(count, -1).max(1)
    wanted = np.minimum(1, ceiling / np.maximum(peaks, 1e-9))
    edge = "wrap" if loop else "edge"
    held = np.lib.stride_tricks.sliding_window_view(np.pad(wanted, 12, mode=edge), 25).min(1)
    smooth = np.convolve(np.pad(held, 8, mode=edge), np.hanning(19)[1:-1] / np.hanning(19).sum(), "valid")
    gain = np.interp(np.arange(len(sound)), (np.arange(count) + .5) * block, smooth)
    return np.clip(sound * gain[:, None], -ceiling, ceiling)


def trim(sound):
    """Starts with the first audible sample and ends where the sound has died away."""
    heard = np.flatnonzero(np.abs(sound).max(1) > np.abs(sound).max() * .003)
    sound = fade(sound[heard[0]:heard[-1] + 1], into=.0005, out=min(.15, len(sound) / RATE / 4))
    return at(.002, sound)  # the encoder smears a hard beginning over what stands before it


def save(sound, target, quality):
    """Writes Ogg Vorbis; a sound that is the same on both sides becomes mono."""
    mono = np.abs(sound[:, 0] - sound[:, 1]).max() < 1e-6
    data = (sound[:, :1] if mono else sound).astype("<f4").tobytes()
    run("ffmpeg", "-v", "error", "-y", "-f", "f32le", "-ar", RATE, "-ac", 1 if mono else 2, "-i", "-",
        "-c:a", "libvorbis", "-q:a", quality, "-map_metadata", "-1", "-fflags", "+bitexact", "-flags:a", "+bitexact", target, data=data)


def read(path):
    raw = run("sox", path, "-t", "f32", "-r", RATE, "-c", 2, "-")
    return np.frombuffer(raw, "<f4").reshape(-1, 2).astype(float)


def run(*command, data=None):
    done = subprocess.run([str(part) for part in command], input=data, capture_output=True)
    if done.returncode:
        raise RuntimeError(f"{command[0]}: {done.stderr.decode()}")
    return done.stdout
