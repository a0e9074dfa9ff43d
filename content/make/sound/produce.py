"""Plays each recipe and song, brings it to its loudness and writes it to content/sound."""
import pathlib
import sys
from concurrent.futures import ProcessPoolExecutor

from effects import LOUDNESS, recipes
from music import songs
from studio import fit, limit, loudness, save, trim

TARGET = pathlib.Path(__file__).resolve().parents[2] / "sound"
PEAK = 10 ** (-3.5 / 20)  # Vorbis may add a little: the file stays below -3 dB


def make(name):
    TARGET.mkdir(parents=True, exist_ok=True)
    if name in songs:
        song = songs[name]
        sound = song.make()
        sound = limit(sound * 10 ** ((song.loudness - loudness(sound)) / 20), PEAK, loop=True)
        save(sound, TARGET / f"{name}.ogg", quality=4)
        return name

    recipe = recipes[name]
    sound = recipe.make()
    sound = fit(sound, recipe.length) if recipe.length else trim(sound)
    sound -= sound.mean(0)
    sound = limit(sound * 10 ** ((LOUDNESS[recipe.loudness] - loudness(sound, .4)) / 20), PEAK)
    save(sound, TARGET / f"{name}.ogg", quality=5)
    return name


if __name__ == "__main__":
    with ProcessPoolExecutor() as workers:
        for done in workers.map(make, sys.argv[1:] or [*songs, *recipes]):
            print(done)
