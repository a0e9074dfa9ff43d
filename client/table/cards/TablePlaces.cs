using Avalonia;

namespace Velmora.Client;

/// <summary>Where cards lie on the table, in units of the stage. Screen seats count from the player's own, at the bottom, round the table.</summary>
internal static class TablePlaces
{
    public const double HandWidth = 146;
    public const double PileWidth = 108;
    public const double RemainWidth = 62;
    public const double BackWidth = 44;

    private const double HandX = 640;
    private const double HandY = 646;
    private const double HandStep = 61;
    private const double HandTurn = 1.5;
    private const double HandArc = 1.15;

    /// <summary>The deck before the deal, and where plays lie.</summary>
    public static readonly Point Middle = new(640, 318);
    public static readonly Point Newest = new(640, 392);
    public static readonly Point Older = new(640, 262);

    /// <summary>Beside each portrait: plays start here, dealt cards end here, and the revealed rest begins.</summary>
    public static readonly Point[] Remaining = [new(640, 470), new(1020, 214), new(640, 196), new(260, 214)];

    /// <summary>The place and turn of card <paramref name="index"/> in a hand of <paramref name="count"/>.</summary>
    public static (double X, double Y, double Rotation) Hand(int index, int count)
    {
        double from = index - ((count - 1) / 2d);
        return (HandX + (from * HandStep), HandY + (from * from * HandArc), from * HandTurn);
    }

    /// <summary>Closer together, the more cards a play has.</summary>
    public static double PileStep(int count) => count <= 6 ? 50 : 42;
}
