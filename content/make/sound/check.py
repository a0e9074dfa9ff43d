"""Measures every finished sound and names what would be heard as a fault."""
import sys

import numpy as np

from effects import recipes
from produce import TARGET
from music import songs
from studio import RATE, loudness, read

LONGEST = {"music": 90, "effect": 4.2}


def faults(name, sound, decibels):
    seconds, peak = len(sound) / RATE, np.abs(sound).max()
    loop = name in songs or recipes[name].length
    if decibels(peak) > -2.5:
        yield "too high a peak"
    if np.abs(sound.mean(0)).max() > .002:
        yield "off centre"
    if np.flatnonzero(np.abs(sound).max(1) > .02 * peak)[0] > .01 * RATE and name not in songs:
        yield "starts late"
    if seconds > LONGEST["music" if name in songs else "effect"]:
        yield "too long"
    # What a repeat jumps by at its seam, against the steps the sound takes anyway in the 50 ms round it
    near = np.concatenate([sound[-2205:], sound[:2205]])
    steps = np.abs(np.diff(near, axis=0)).max(1)
    if loop and steps[2204] > max(.002, 1.2 * np.delete(steps, 2204).max()):
        yield "clicks at the seam"
    if not loop and max(np.abs(sound[0]).max(), np.abs(sound[-1]).max()) > .01:
        yield "cut off"


def main():
    def decibels(value):
        return 20 * np.log10(value + 1e-9)

    bad, size = 0, 0
    print(f"{'':28}{'s':>7}{'peak':>7}{'rms':>7}{'LUFS':>7}{'KB':>6}")
    for name in [*songs, *recipes]:
        path = TARGET / f"{name}.ogg"
        sound = read(path)
        found = list(faults(name, sound, decibels))
        bad, size = bad + len(found), size + path.stat().st_size
        loud = loudness(sound, None if name in songs else .4)
        print(f"{name:28}{len(sound) / RATE:7.2f}{decibels(np.abs(sound).max()):7.1f}{decibels(np.sqrt((sound ** 2).mean())):7.1f}"
              f"{loud:7.1f}{path.stat().st_size / 1024:6.0f}  {', '.join(found)}")
    print(f"{len(songs) + len(recipes)} sounds, {size / 2 ** 20:.1f} MB, {bad} faults")
    sys.exit(bad > 0)


if __name__ == "__main__":
    main()
