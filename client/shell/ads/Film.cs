/*
 * Holds the films that play in place of advertisements, as plain data: a film has shots, and a
 * shot has a scene, a sound and actors. OwnFilms starts at a random film in All and goes round
 * from there, so a film added to the list is played without further changes. FilmView plays the
 * shots in order, each for the same time, and looks up one text per shot by film name and number.
 * A new shot therefore needs its own text and makes the film longer.
 */
namespace Velmora.Client;

/// <summary>A film of some seconds: a short story in pictures of the game, with a line of text for each.</summary>
/// <param name="Name">Its texts are film_NAME_1 and so on.</param>
public sealed record Film(string Name, params Shot[] Shots)
{
    /// <summary>
    /// Places on either side of a large picture in the middle. The mascot, 330 wide, reaches 165 to
    /// each side, and the money bag, 130 wide at -250, ends at -185, so they don't touch.
    /// </summary>
    private const double Left = -250;
    private const double Right = 250;

    /// <summary>The 2 is called a pig at the table: none beats it, but for bombs.</summary>
    public static readonly Film[] All =
    [
        new(
            "pig",
            new("scene/night.webp", MusicType.RewardAppears, [Light, new("card/2H.webp", 0, 20, 190), new("object/crown.webp", 0, -160, 120) { FromY = -300, At = 0.6 }]),
            new(
                "scene/table.webp",
                MusicType.P2PThrowingSandalsSFX,
                [
                    new("card/KS.webp", -390, 60, 130) { FromX = 330, Turn = -50, At = 0.3 }, new("card/AD.webp", 390, 40, 130) { FromX = -330, Turn = 40, At = 0.8 },
                    new("card/QC.webp", -300, -130, 120) { FromX = 260, FromY = 130, Turn = -20, At = 1.3 }, new("card/2H.webp", 0, 0, 190), new("object/sunglasses.webp", 0, -20, 110) { FromY = -200, At = 1.6 },
                ]),
            new(
                "scene/warm.webp",
                MusicType.BombSFX,
                [
                    new("object/boom.webp", 0, 0, 460) { At = 0.5 }, new("card/2H.webp", 480, -190, 120) { FromX = -480, FromY = 190, FromScale = 1.6, Turn = 400, At = 0.5 },
                    new("card/7S.webp", -240, 20, 150) { FromY = -500, Turn = -9 }, new("card/7C.webp", -80, 0, 150) { FromY = -500, Turn = -3, At = 0.12 },
                    new("card/7D.webp", 80, 0, 150) { FromY = -500, Turn = 3, At = 0.24 }, new("card/7H.webp", 240, 20, 150) { FromY = -500, Turn = 9, At = 0.36 },
                ]),
            new(
                "scene/splash.webp",
                MusicType.WinningSFX,
                [
                    Light, new("ui/mascot.webp", 0, 10, 330), new("object/money-bag.webp", Left, 80, 130) { At = 0.4 }, new("object/trophy.webp", Right, 70, 150) { At = 0.6 },
                    new("object/party.webp", -380, -80, 110) { At = 0.8 }, new("object/confetti-ball.webp", 380, -90, 110) { At = 1 },
                ])),
        new(
            "dragon",
            new("scene/night.webp", MusicType.RewardAppears, [Light, new("portrait/mascot-wizard.webp", -150, 0, 250), new("object/crystal-ball.webp", 170, 40, 210) { At = 0.4 }]),
            new("scene/table.webp", MusicType.DealingCardsSFX, [.. Row("3S 4H 5C 6D 7S 8H 9C 10D JS QH KC AD")]),
            new(
                "scene/tet.webp",
                MusicType.LegendaryItemSFX,
                [Light, new("object/dragon.webp", 0, 0, 300) { FromX = -700, FromScale = 0.6 }, new("object/fire.webp", -330, 70, 150) { At = 0.7 }, new("object/fire.webp", 330, 70, 150) { At = 0.9 }]),
            new(
                "scene/splash.webp",
                MusicType.WinningSFX,
                [
                    Light, new("portrait/mascot-cool.webp", 0, 0, 270), new("object/star.webp", -320, -50, 150) { FromX = -200, FromY = -200, Turn = -14, At = 0.3 }, new("object/star.webp", 320, -50, 150) { FromX = 200, FromY = -200, Turn = 14, At = 0.6 },
                    new("ui/coins/3.webp", 0, 170, 190) { At = 0.8 },
                ])),
        new(
            "tea",
            new(
                "scene/warm.webp",
                MusicType.BubleTextinRoomSFX,
                [
                    new("portrait/05.webp", -390, -10, 170), new("portrait/44.webp", -130, -40, 170) { At = 0.3 }, new("portrait/63.webp", 130, -40, 170) { At = 0.6 },
                    new("portrait/12.webp", 390, -10, 170) { At = 0.9 }, new("object/tea.webp", 0, 150, 130) { At = 1.2 },
                ]),
            new("scene/table.webp", MusicType.ShuffleDeckSFX, [.. Row("QS 9H 2C 5D AS 7H"), new("object/noodles.webp", -450, 170, 120) { At = 1 }, new("object/bubble-tea.webp", 450, 160, 130) { At = 1.2 }]),
            new(
                "scene/night.webp",
                MusicType.RoseFlowerSFX,
                [new("portrait/44.webp", -150, 20, 230), new("object/speech.webp", 90, -110, 210) { At = 0.4 }, new("ui/cards.webp", 92, -122, 96) { At = 0.5 }, new("object/alarm-clock.webp", 300, 60, 160) { At = 0.8 }]),
            new(
                "scene/warm.webp",
                MusicType.P2PApplauseSFX,
                [
                    new("object/sun.webp", 0, -30, 290) { FromY = 400 }, new("object/chicken.webp", 300, 110, 160) { At = 0.6 }, new("portrait/05.webp", -330, 100, 140) { Turn = -90, At = 0.9 },
                    new("portrait/63.webp", -150, 150, 140) { Turn = 90, At = 1.1 },
                ])),
    ];

    /// <summary>
    /// Rays that grow from the middle of the picture. FilmView adds actors in the order of the
    /// array and later ones cover earlier ones, so this has to come first in a shot or it would lie
    /// over the others.
    /// </summary>
    private static Actor Light => new("ui/fx/rays.webp", 0, 0, 760);

    /// <summary>Cards fall side by side, one after the other.</summary>
    private static IEnumerable<Actor> Row(string cards)
    {
        // Each word is the file name of a card's picture. Exactly one space may stand between two,
        // since a second would give an empty name and an address without a card.
        string[] names = cards.Split(' ');
        for (int i = 0; i < names.Length; i++)
        {
            // Distance from the middle of the row, counted in cards: six cards get -2.5 to 2.5.
            // Dividing by 2.0 keeps the half, without which an even number of cards would stand
            // off centre.
            double place = i - ((names.Length - 1) / 2.0);
            // Dividing by the number of cards keeps a row within the same width, height and time
            // however many there are. The square lowers both ends alike, which makes an arch. The
            // first of 12 cards has place -5.5: X is about -376, Y about 101 and the turn -13.75
            // degrees. The last one starts at about 1.19 s, early enough to land before the shot
            // ends.
            yield return new($"card/{names[i]}.webp", place * 820 / names.Length, place * place * 480 / (names.Length * names.Length), 130) { FromY = -400, Turn = place * 30 / names.Length, At = i * 1.3 / names.Length };
        }
    }
}

/// <summary>One picture of a film.</summary>
/// <param name="Scene">Stands behind it.</param>
public sealed record Shot(string Scene, MusicType Sound, Actor[] Actors);

/// <summary>Something that comes into a picture and stays. Places are counted from the middle of the picture.</summary>
/// <param name="Picture">People come in their gold rings.</param>
public sealed record Actor(string Picture, double X, double Y, double Width)
{
    /// <summary>Where it comes from, measured from its place. Without it, it grows in its place.</summary>
    public double FromX { get; init; }
    public double FromY { get; init; }
    /// <summary>
    /// Size at the start, as a share of the final size. An actor that grows in its place starts
    /// from this, by default from nothing. For one with FromX or FromY, FilmView uses at least 1,
    /// so there only larger values count: 1.6 lets the thrown 2 shrink as it flies.
    /// </summary>
    public double FromScale { get; init; }

    /// <summary>In degrees.</summary>
    public double Turn { get; init; }

    /// <summary>Seconds after the picture has begun.</summary>
    public double At { get; init; }
}
