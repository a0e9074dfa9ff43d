"""Every sound effect of the game: the table `recipes` has one entry for each, named as the file is.

A recipe says how loud the effect stands beside the others (see LOUDNESS), and what is heard in it.
`length` is given where a sound has to last exactly so long, because it is repeated.
"""
from typing import Callable, NamedTuple

from studio import (METAL, at, band, coin, fade, fit, level, mix, noise, play, room, scatter, swish, tone)

# The loudest 0.4 s, in LUFS. What is heard every second stays in the background.
LOUDNESS = {"faint": -29, "quiet": -26, "light": -22.5, "plain": -19, "clear": -16.5, "grand": -14}


class Recipe(NamedTuple):
    loudness: str
    make: Callable
    length: float | None = None


# ---- Things that several effects are made of -----------------------------------------------------------------

def card(seconds=.13, bright=4200, seed=1):
    """A card slides over felt and lands."""
    landing = mix(tone(.05, 280, 160, .013), at(0, noise(.03, 900, 5000, .001, .006, seed), -6))
    return mix(band(swish(seconds, 1200, bright, 1800, seed), 600, 7000) * .7, at(seconds * .7, landing, -2))


def flick(seed):
    """The edge of one card slips off the thumb."""
    return mix(noise(.03, 1800, 6500, .0008, .005, seed), at(0, tone(.03, 620, 420, .006), -10))


def sparkle(count, seconds, seed=1):
    """Tiny bells high up."""
    notes = (2093, 2349, 2637, 3136, 3520, 4186)
    return scatter(lambda i, chance: tone(.4, chance.choice(notes), decay=.09, partials=((1, 1), (2.76, .25))), count, seconds, seed=seed)


def boom(seconds=1.1, start=130, end=36):
    """A soft, round explosion: more belly than bang."""
    return mix(tone(seconds, start, end, seconds * .3, ((1, 1), (2, .35)), .004),
               at(0, noise(seconds, 60, 900, .004, seconds * .16), -5), at(0, noise(.12, 900, 5000, .001, .02), -14))


def tick(hertz=1700):
    """The flap of the wheel over one peg."""
    return mix(tone(.045, hertz, hertz * .75, .007, ((1, 1), (2.4, .4)), .0008), at(0, noise(.02, 2500, 9000, .0005, .003), -12))


def splat(seed=1):
    """Something soft and wet bursts."""
    drops = scatter(lambda i, chance: tone(.06, chance.uniform(500, 1100), chance.uniform(900, 2000), .012), 9, .32, .6, seed)
    return mix(noise(.35, 150, 2600, .002, .05, seed), at(0, tone(.14, 210, 70, .04), -2), at(.04, drops, -9))


def claps(count, seconds, seed=1):
    def clap(i, chance):
        middle = chance.uniform(900, 1900)
        return noise(.05, middle * .7, middle * 1.8, .0008, .009, int(chance.integers(1 << 30)))
    return room(scatter(clap, count, seconds, seed=seed), .5, .25)


def pluck_run(notes, step=.05, **how):
    """A run over the zither's strings, left to ring."""
    return play("zither", notes, step, hold=.9, **how)


def coins(count, seconds, low=2500, high=3900, seed=1):
    return scatter(lambda i, chance: coin(chance.uniform(low, high), .3), count, seconds, seed=seed)


def horn(notes, step, **how):
    """A muted trumpet without its sharp edge."""
    return band(play("muted trumpet", notes, step, **how), 0, 4200)


def syllable(i):
    """The mascot says something: a little nose, a little belly, no word."""
    low = 250 * 2 ** ((i * 5 % 8 - 3) / 12)
    return band(tone(.1, low, low * (1.22 if i % 3 else .84), .035, ((1, 1), (2, .55), (3, .3), (4, .12)), .01), 150, 2200)


def slowing_ticks(pegs=24, seconds=4.0):
    """The wheel runs out: its angle eases out with the square of the time that is left."""
    return mix(*(at(seconds * (1 - (1 - peg / pegs) ** .5), tick(1700 - 12 * peg), -3 + 3 * peg / pegs) for peg in range(pegs)))


# ---- The table -----------------------------------------------------------------------------------------------

recipes = {
    # Buttons and small signs
    "ButtonClickSFX": Recipe("quiet", lambda: mix(
        tone(.07, 760, 520, .013, ((1, 1), (2.7, .2)), .002), at(0, noise(.02, 1500, 6000, .001, .004), -14))),
    "BubleTextinRoomSFX": Recipe("quiet", lambda: mix(
        tone(.08, 420, 980, .025, attack=.004), at(.06, tone(.06, 760, 1300, .014, attack=.003), -6))),
    "TalkingSFX": Recipe("quiet", lambda: mix(*(at(i * .115, syllable(i), -3 * (i % 2)) for i in range(36) if i % 9 != 8))),
    "WrongInvalidMoveSFX": Recipe("plain", lambda: mix(
        play("marimba", "E3+F3 - C3+Db3", .09, velocity=105, tail=.35, reverb=15),
        at(0, tone(.09, 165, 155, .05, ((1, 1), (3, .3))), -10), at(.18, tone(.14, 131, 120, .06, ((1, 1), (3, .3))), -10))),
    "TakeScreenshotSFX": Recipe("light", lambda: mix(
        tick(2600), noise(.04, 1800, 9000, .0008, .008), at(.02, noise(.07, 700, 3000, .02, .03, 2), -12),
        at(.1, noise(.05, 1200, 6500, .0008, .01, 3), -2), at(.1, tone(.05, 420, 260, .012), -8))),

    # Cards and the turn
    "ShuffleDeckSFX": Recipe("light", lambda: mix(
        scatter(lambda i, chance: flick(i + 1), 26, .62, 1.25, 3), at(.72, scatter(lambda i, chance: flick(i + 50), 22, .34, .8, 4), -4),
        at(1.08, card(.16, 4200, 9)))),
    "ChoosingCardsSFX": Recipe("faint", lambda: mix(
        noise(.05, 1800, 7000, .006, .012), at(.012, tone(.05, 880, 1080, .01, attack=.003), -8))),
    "DealingCardsSFX": Recipe("quiet", card),
    "BeginturnSFX": Recipe("clear", lambda: mix(
        play("marimba", "G4 C5 E5+G5", .1, velocity=100, tail=.6), at(.2, play("vibraphone", "G5+C6", hold=.4, tail=.6), -7))),
    "CountdownSFX": Recipe("light", lambda: mix(
        play("drums", "block_high", tail=.25, reverb=0), at(0, tone(.12, 1320, decay=.03), -8),
        at(.5, play("drums", "block_low", tail=.25, reverb=0), -5)), length=1.0),
    "BombSFX": Recipe("grand", lambda: mix(
        swish(.28, 500, 3200, 1800), at(.2, boom(1.5)), at(.2, play("taiko", "C3 C2", .16, velocity=120, tail=1.2), -3),
        at(.2, play("brass", "C4+G4+C5 - C4+Eb4+G4+C5", .15, hold=.2, velocity=112, tail=.9), -6),
        at(.2, play("drums", "crash", velocity=90, tail=1.4), -12))),
    "HaiHeoSFX": Recipe("clear", lambda: mix(
        play("taiko", "C3 C3", .22, velocity=118, tail=.8), at(0, play("brass", "D4+A4 F4+C5", .22, hold=.16, velocity=108, tail=.7), -4),
        at(.22, pluck_run("D5 F5 A5 C6", .04, tail=.5), -8))),
    "BaHeoSFX": Recipe("grand", lambda: mix(
        play("taiko", "C3 C3 C3", .2, velocity=115, swell=5, tail=1), at(.4, boom(.8), -8),
        at(0, play("brass", "D4+A4 F4+C5 A4+D5+F5", .2, hold=.17, velocity=106, swell=6, tail=.9), -4),
        at(.4, pluck_run("D5 F5 G5 A5 C6 D6", .04, tail=.8), -8))),

    # The end of a hand
    "WinningSFX": Recipe("grand", lambda: mix(
        pluck_run("G4 A4 C5 D5 E5 G5", .035, tail=.5), at(.2, play("brass", "G4 G4 G4+E5", .12, hold=.1, velocity=108, tail=.4), -3),
        at(.56, play("brass", "C4+G4+C5+E5", hold=1.1, velocity=112, tail=.8), -2), at(.56, play("strings", "C4+E4+G4+C5", hold=1.2, tail=.8), -8),
        at(.56, play("timpani", "C3", velocity=105, tail=1.2), -7), at(.56, play("drums", "crash", velocity=85, tail=1.6), -11),
        at(.66, play("glockenspiel", "E6 G6 C7 G6 C7", .11, tail=.9), -8), at(.7, sparkle(14, 1.1), -15))),
    "LosingSFX": Recipe("plain", lambda: mix(
        play("marimba", "G4 E4 D4 C4", .19, velocity=88, tail=.9), at(.57, play("strings", "A3+C4+E4", hold=.7, velocity=62, tail=.7), -9),
        at(.57, play("bass", "A2", hold=.7, tail=.5), -7))),
    "TieSFX": Recipe("plain", lambda: mix(
        play("vibraphone", "D5+G5 - D5+G5", .16, hold=.5, tail=.8), at(0, play("guitar", "G3+D4 - G3+D4+A4", .16, hold=.6, tail=.7), -6))),
    "FinishDuringGameSFX": Recipe("clear", lambda: mix(
        play("trumpet", "C5 E5 G5", .1, hold=.12, velocity=92, tail=.6), at(.2, play("glockenspiel", "G6 C7", .1, tail=.8), -6),
        at(0, claps(16, .9), -13))),
    "PlayerLockedSFX": Recipe("clear", lambda: mix(
        tone(.3, 820, decay=.04, partials=METAL), at(.05, noise(.06, 500, 3500, .001, .014), -3), at(.16, tone(.35, 540, decay=.05, partials=METAL)),
        at(.16, tone(.16, 130, 80, .05)), at(.3, play("trombone", "E3 Eb3", .2, hold=.2, velocity=80, tail=.5), -5))),
    "TolvaskWinnerSFX": Recipe("clear", lambda: mix(
        play("trumpet", "G4 C5+E5", .13, hold=.14, velocity=108, tail=.4), at(.26, play("trumpet", "E5+G5", hold=.4, velocity=112, tail=.6), -1),
        at(.13, play("taiko", "C3 C3", .13, velocity=105, tail=.5), -6), at(.36, coins(8, .5), -11))),
    "TolvaskLoserSFX": Recipe("clear", lambda: mix(
        horn("Bb4 A4", .24, hold=.2, velocity=95, slide=(0, -.6, .2), tail=.3),
        at(.48, horn("Ab4", .1, hold=.75, velocity=100, slide=(0, -3, .75), tail=.3)), at(.48, tone(.3, 120, 60, .08), -7))),

    # Things that are collected
    "CoinsBeingCollectedSFX": Recipe("light", lambda: mix(coins(13, .7), at(.5, coin(3520, .45), -2))),
    "GemCollect": Recipe("light", lambda: mix(
        play("celesta", "E6 A6 C#7", .065, velocity=90, tail=.7), at(.05, sparkle(9, .4, 2), -10))),
    "KeysBeingCollectedSFX": Recipe("light", lambda: mix(
        scatter(lambda i, chance: tone(.22, chance.uniform(1700, 2900), decay=.035, partials=METAL), 8, .32, seed=6),
        at(.3, play("glockenspiel", "D6 G6", .09, tail=.6), -4))),
    "VipExpBeingCollectedSFX": Recipe("plain", lambda: mix(
        play("harp", "C5 E5 G5 B5 D6", .06, hold=.5, tail=.8), at(.22, play("celesta", "G6+D7", tail=.7), -9))),
    "ClaimAchievementSFX": Recipe("clear", lambda: mix(
        play("harp", "G4 B4 D5 G5 B5 D6", .045, hold=.5, tail=.7), at(.27, play("brass", "G4+B4+D5", hold=.7, velocity=88, tail=.7), -5),
        at(.27, play("bells", "G5", hold=.9, velocity=75, tail=1), -9), at(.3, sparkle(10, .7, 3), -13))),
    "Avatar_FrameClaim": Recipe("clear", lambda: mix(
        pluck_run("D5 E5 G5 A5 B5 D6", .04, tail=.7), at(.24, play("vibraphone", "G5+B5+D6", hold=.6, tail=.7), -5), at(.24, sparkle(8, .5, 4), -13))),
    "RewardAppears": Recipe("light", lambda: mix(
        tone(.09, 380, 900, .03, attack=.003), at(.05, play("glockenspiel", "G6", velocity=80, tail=.45), -5))),

    # Ranks and VIP levels
    "RankUpSFX": Recipe("grand", lambda: mix(
        play("strings", "C4+E4 F4+A4 G4+B4+D5", .22, hold=.24, tail=.3), at(0, play("timpani", "C3 C3 C3 C3 C3 C3", .11, velocity=55, swell=8, tail=.3), -7),
        at(.66, play("brass", "C4+G4+E5+C5", hold=1.2, velocity=112, tail=.9), -1), at(.66, play("timpani", "C3", velocity=115, tail=1), -6),
        at(.66, play("drums", "crash", velocity=85, tail=1.6), -11), at(.72, play("harp", "C5 E5 G5 C6 E6 G6 C7", .05, hold=.6, tail=.9), -6))),
    "RankDownSFX": Recipe("plain", lambda: mix(
        play("strings", "C5+E5 B4+D5 A4+C5", .26, hold=.3, velocity=78, tail=.3), at(.78, play("strings", "F4+A4+C5", hold=.8, velocity=70, tail=.8), -2),
        at(0, play("harp", "C6 B5 A5 F5 E5 C5 A4", .13, hold=.6, velocity=72, tail=.9), -7))),
    "RankUp": Recipe("clear", lambda: mix(
        play("trumpet", "G4 C5 E5", .1, hold=.11, velocity=100, tail=.3), at(.3, play("brass", "C4+E4+G4+C5", hold=.8, velocity=105, tail=.7), -1),
        at(.3, play("taiko", "C3", velocity=110, tail=.8), -6), at(.34, play("glockenspiel", "G6 C7 E7", .08, tail=.8), -9))),
    "VipLevelUpSFX": Recipe("clear", lambda: mix(
        play("harp", "F4 A4 C5 E5 G5 A5 C6 E6", .045, hold=.7, tail=.7), at(.36, play("choir", "F4+A4+C5+E5", hold=.9, velocity=85, tail=.8), -5),
        at(.36, play("celesta", "E6 G6 C7", .09, hold=.5, tail=.9), -6), at(.4, sparkle(14, .9, 5), -13))),

    # The treasure chest: each rarity adds notes, instruments and time
    "OpenLootBoxSceneSFX": Recipe("plain", lambda: mix(
        play("choir", "D4+A4 D4+A4+E5", .7, hold=.9, velocity=80, tail=.9),
        at(0, pluck_run("D4 E4 G4 A4 B4 D5 E5 G5 A5", .09, velocity=70, swell=3, tail=.9), -4),
        at(.9, sparkle(8, .7, 6), -14))),
    "OpenLootBoxSFX": Recipe("clear", lambda: mix(
        tone(.2, 900, decay=.03, partials=METAL), at(.02, noise(.05, 500, 4000, .001, .012), -3),
        at(.12, fade(band(tone(.34, 210, 330, 1, ((1, 1), (2, .6), (3, .5), (5, .3))), 300, 1800), .08, .1), -17),
        at(.4, swish(.4, 500, 5000, 2500), -6), at(.46, boom(.5, 160, 60), -8), at(.5, play("harp", "C5 G5 C6 E6 G6", .04, hold=.6, tail=.8), -3),
        at(.55, sparkle(14, .8, 7), -11))),
    "OpenLootBoxAgainSFX": Recipe("clear", lambda: mix(
        scatter(lambda i, chance: mix(noise(.05, 300, 2500, .001, .012, i + 1), at(0, tone(.09, 240, 170, .02))), 7, .42, seed=8),
        at(.45, swish(.35, 500, 5000, 2500), -6), at(.5, play("harp", "D5 A5 D6 F#6 A6", .04, hold=.6, tail=.7), -3), at(.56, sparkle(10, .6, 8), -11))),
    "CommonItemSFX": Recipe("light", lambda: play("marimba", "G5 C6", .09, velocity=90, tail=.5)),
    "RareItemSFX": Recipe("plain", lambda: mix(
        play("vibraphone", "E5 G5 C6", .09, hold=.4, tail=.7), at(.18, play("glockenspiel", "E6", velocity=80, tail=.6), -8))),
    "MythicalItemSFX": Recipe("clear", lambda: mix(
        play("harp", "A4 C5 E5 G5 B5 E6", .06, hold=.7, tail=.8), at(.3, play("celesta", "E6 B6", .1, hold=.5, tail=.9), -5),
        at(.3, play("strings", "A4+C5+E5", hold=.7, velocity=75, tail=.7), -9), at(.35, sparkle(9, .6, 9), -13))),
    "LegendaryItemSFX": Recipe("grand", lambda: mix(
        pluck_run("C5 D5 E5 G5 A5 C6 D6 E6", .045, tail=.6), at(.36, play("brass", "F4+A4+C5 G4+C5+E5", .24, hold=.26, velocity=105, tail=.3), -2),
        at(.84, play("brass", "C4+G4+C5+E5", hold=.8, velocity=110, tail=.8), -1), at(.84, play("drums", "crash", velocity=85, tail=1.4), -11),
        at(.84, play("timpani", "C3", velocity=108, tail=.9), -7), at(.9, play("glockenspiel", "G6 C7 E7", .1, tail=.9), -8),
        at(.9, sparkle(14, .9, 10), -13))),
    "UniqueItemSFX": Recipe("grand", lambda: mix(
        play("timpani", "G2 " * 12, .06, velocity=45, swell=6, tail=.3), at(.1, swish(.75, 300, 5500, 4000), -9),
        at(0, play("harp", "G3 B3 D4 G4 B4 D5 G5 B5 D6 G6", .07, hold=.6, tail=.5), -5),
        at(.76, play("brass", "Eb4+G4+Bb4 F4+A4+C5", .34, hold=.36, velocity=108, tail=.3), -2),
        at(.76, play("timpani", "Eb3 F3", .34, velocity=105, tail=.4), -6),
        at(1.44, play("brass", "G3+D4+G4+B4+D5", hold=1.4, velocity=118, tail=.8)), at(1.44, play("choir", "G4+B4+D5+G5", hold=1.4, velocity=105, tail=.8), -3),
        at(1.44, play("drums", "crash", velocity=105, tail=2), -8), at(1.44, play("timpani", "G2", velocity=120, tail=1.2), -5),
        at(1.44, boom(1.0, 110, 45), -10),
        at(1.52, play("bells", "G5 D6 B5 G6", .22, hold=.7, velocity=80, tail=1), -8),
        at(1.5, play("glockenspiel", "D7 B6 G6 D7 B6 G6 D7 G7", .11, tail=.8), -10), at(1.5, sparkle(26, 1.6, 11), -12))),

    # The wheels of fortune
    "LuckyWheelStartSpinSFX": Recipe("plain", lambda: mix(
        *(at(.3 * (1 - (1 - i / 7) ** .6), tick(1100 + 90 * i), -6) for i in range(7)), at(.08, swish(.5, 350, 2600, 1500), -2))),
    "LuckyWheelSpinningSFX": Recipe("quiet", tick, length=.1),
    "LuckyWheelSpinningVer2SFX": Recipe("quiet", slowing_ticks, length=4.0),
    "LuckyWheelPickNormal": Recipe("plain", lambda: mix(
        play("vibraphone", "G5 C6+E6", .11, hold=.4, tail=.8), at(0, play("marimba", "G4 C5", .11, tail=.4), -4))),
    "LuckyWheelPickSpecial": Recipe("grand", lambda: mix(
        play("trumpet", "C5 C5 E5+G5", .11, hold=.11, velocity=102, tail=.3), at(.33, play("brass", "C4+G4+C5+E5", hold=.7, velocity=108, tail=.8), -1),
        at(.33, play("drums", "crash", velocity=80, tail=1.2), -12), at(.36, play("glockenspiel", "C7 G6 C7 E7 G7", .09, tail=.8), -7),
        at(.4, coins(10, .8), -14))),

    # Small games
    "PuzzleStartSFX": Recipe("plain", lambda: mix(
        play("pizzicato", "C4 E4 G4 A4 C5", .09, velocity=100, tail=.6), at(.36, play("xylophone", "C6", velocity=85, tail=.4), -7))),
    "PuzzleEndSFX": Recipe("plain", lambda: mix(
        play("pizzicato", "G4 E4 F4 D4 B3+D4 C4+E4", .11, velocity=100, tail=.7), at(.55, play("vibraphone", "E5+G5+C6", hold=.5, tail=.8), -4))),

    # Thrown from seat to seat. The knife is only its flight: every thrown thing starts with it.
    "P2PThrowingKnifeSFX": Recipe("light", lambda: mix(
        swish(.2, 700, 3800, 1500), at(.15, swish(.2, 800, 3400, 1300, 20), -3), at(.3, swish(.22, 800, 3000, 1100, 40), -6))),
    "P2PThrowingTomatoSFX": Recipe("plain", splat),
    "P2PThrowingPoopSFX": Recipe("plain", lambda: mix(
        tone(.2, 330, 95, .07, ((1, 1), (2, .3)), .004), at(.06, noise(.3, 120, 900, .01, .07, 3), -6),
        at(.2, tone(.16, 110, 380, .06, attack=.01), -3), at(.36, tone(.07, 520, 800, .02, attack=.003), -8))),
    "P2PThrowingEggSFX": Recipe("plain", lambda: mix(
        scatter(lambda i, chance: noise(.02, 2200, 9000, .0004, .003, i + 3), 9, .1, .7, 3), tone(.05, 900, 500, .008),
        at(.09, splat(5), -6), at(.2, tone(.2, 300, 160, .06, attack=.02), -10))),
    "P2PThrowingBombSFX": Recipe("clear", lambda: mix(
        fade(tone(.24, 1500, 500, 1), .01, .05) * .2, at(.22, boom(1.2)),
        at(.55, scatter(lambda i, chance: noise(.05, 300, 2000, .001, .012, i), 10, .6, .7, 5), -14))),
    "P2PThrowingGrenadeSFX": Recipe("clear", lambda: mix(
        tone(.14, 2300, decay=.02, partials=METAL) * .4, at(.09, tone(.14, 1900, decay=.02, partials=METAL) * .3), at(.24, boom(.9, 190, 48)),
        at(.24, noise(.35, 400, 4500, .001, .05, 4), -6), at(.36, boom(.7, 120, 40), -5))),
    "P2PKissingSFX": Recipe("light", lambda: mix(
        fade(noise(.13, 1500, 3600, .05, .2, 2), .03, .01) * .25, fade(tone(.14, 780, 1500, 1, attack=.05), .03, .01) * .25,
        at(.13, tone(.07, 1250, 620, .014, attack=.001)), at(.13, noise(.03, 1500, 6000, .0005, .005), -7),
        at(.25, play("celesta", "E6 G6", .08, velocity=70, tail=.5), -11))),
    "P2PThrowingCornSFX": Recipe("plain", lambda: mix(
        tone(.1, 420, 240, .02, ((1, 1), (2.3, .5))), noise(.05, 600, 3500, .0008, .012),
        at(.08, scatter(lambda i, chance: tone(.05, chance.uniform(700, 1500), chance.uniform(1100, 2100), .009, attack=.0008), 13, .5, .7, 7), -5))),
    "P2PThrowingSandalsSFX": Recipe("plain", lambda: room(mix(
        noise(.09, 700, 6500, .0005, .014), tone(.08, 300, 170, .018) * .6, at(.17, noise(.09, 600, 5500, .0005, .014, 2), -3),
        at(.17, tone(.08, 260, 150, .018), -8)), .3, .2)),
    "P2PThrowingBaoSFX": Recipe("plain", lambda: mix(
        tone(.2, 190, 85, .05, ((1, 1), (2, .25)), .005), noise(.12, 150, 1300, .004, .03) * .6, at(.13, tone(.13, 260, 430, .04, attack=.015), -7),
        at(.27, tone(.12, 300, 400, .03, attack=.012), -13))),
    "P2PThrowingTrash": Recipe("plain", lambda: room(mix(
        tone(.4, 410, decay=.06, partials=METAL), noise(.15, 500, 5000, .001, .03),
        at(.1, scatter(lambda i, chance: tone(.3, chance.uniform(380, 1100), decay=.045, partials=METAL), 9, .6, .75, 9), -3)), .3, .12)),
    "P2PThrowingParty": Recipe("plain", lambda: mix(
        noise(.06, 600, 6000, .0005, .014), tone(.08, 500, 180, .02),
        at(.1, horn("A4 A4", .2, hold=.15, velocity=100, slide=(-2, 0, .07), tail=.2), -3),
        at(.5, horn("D5", .1, hold=.4, velocity=105, slide=(-3, 1, .35), tail=.3), -3),
        at(.08, scatter(lambda i, chance: noise(.03, 3000, 10000, .001, .006, i), 34, 1.0, .8, 4), -17))),
    "P2PApplauseSFX": Recipe("plain", lambda: fade(mix(claps(150, 2.0), at(.1, fit(level(claps(90, 1.6, 2)), 2), -6)), .05, .7)),
    "RoseFlowerSFX": Recipe("plain", lambda: mix(
        play("harp", "G4 B4 D5 E5 G5 B5 D6 E6 G6", .055, hold=.8, velocity=78, swell=2, tail=1), at(.5, play("celesta", "D7", velocity=60, tail=.7), -12))),
}
