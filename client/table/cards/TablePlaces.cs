using Avalonia;

namespace Velmora.Client;

/// <summary>Where cards lie on the table, in units of the stage. Screen seats count from the player's own, at the bottom, round the table.</summary>
internal static class TablePlaces
{
    public const double HandWidth = 142;
    public const double PileWidth = 100;
    public const double BackWidth = 44;

    private const double HandX = 632;
    private const double HandY = 646;
    private const double HandStep = 58;
    private const double HandTurn = 1.5;
    private const double HandArc = 1.15;

    /// <summary>The deck before the deal, and where plays lie.</summary>
    public static readonly Point Middle = new(640, 318);
    public static readonly Point Newest = new(640, 386);
    public static readonly Point Older = new(640, 272);

    /// <summary>The middle of the player's own cards.</summary>
    public static readonly Point MyHand = new(HandX, HandY);

    /// <summary>The count beside each portrait: dealt cards end there, plays of others begin there.</summary>
    public static readonly Point[] Dealt = [new(167, 605), new(1102, 289), new(707, 65), new(176, 289)];

    private const double RevealedWidth = 66;
    private const double RevealedStep = 21;

    /// <summary>The row of cards that a seat reveals: where its first card lies, and the step to the next; at the right the last one lies there. The own one lies larger, where the hand lay; the one at the top ends before the buttons, of which a tournament has one more.</summary>
    private static readonly (double X, double Y, double Step)[] Rows = [(352, 612, 48), (1064, 300, RevealedStep), (750, 66, 20), (216, 300, RevealedStep)];

    public static double RemainWidth(int screenSeat) => screenSeat == 0 ? HandWidth * 0.75 : RevealedWidth;

    public static (double X, double Y, double Rotation) Revealed(int screenSeat, int index, int count)
    {
        var (x, y, step) = Rows[screenSeat];
        return (x + ((screenSeat == 1 ? index - count + 1 : index) * step), y, 0);
    }

    /// <summary>The place and turn of card <paramref name="index"/> in a hand of <paramref name="count"/>.</summary>
    public static (double X, double Y, double Rotation) Hand(int index, int count)
    {
        double from = index - ((count - 1) / 2d);
        return (HandX + (from * HandStep), HandY + (from * from * HandArc), from * HandTurn);
    }

    /// <summary>Closer together, the more cards a play has.</summary>
    public static double PileStep(int count) => count <= 6 ? 50 : 42;
}
