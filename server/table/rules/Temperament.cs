namespace Velmora.Server;

/// <summary>How a computer player weighs things, counted in turns. Found by letting many hands be played.</summary>
public sealed record Temperament
{
    public static readonly Temperament Steady = new();

    public static readonly IReadOnlyList<Temperament> All = [Steady];

    /// <summary>The chance that nobody beats the highest single or pair, and how fast it falls with the rank.</summary>
    public double Single { get; init; } = 0.8;
    public double SingleBend { get; init; } = 4;
    public double Pair { get; init; } = 0.95;
    public double PairBend { get; init; } = 2.5;

    /// <summary>The same for a triple of 3s, and what better ranks add.</summary>
    public double Triple { get; init; } = 0.5;
    public double TripleRank { get; init; } = 0.45;

    /// <summary>The same for the shortest and lowest straight.</summary>
    public double Straight { get; init; } = 0.3;
    public double StraightRank { get; init; } = 0.5;
    public double StraightLength { get; init; } = 0.1;

    /// <summary>What a special combination is good for: more than a free turn, since it beats 2s.</summary>
    public double Special { get; init; } = 1.3;

    /// <summary>What it is worth to have the lead next.</summary>
    public double Lead { get; init; } = 0.6;

    /// <summary>What it is worth to get rid of one more card in a turn of one's own.</summary>
    public double Card { get; init; } = 0.1;

    /// <summary>How much a player who is about to go out is to be hindered.</summary>
    public double Danger { get; init; } = 0.6;

    /// <summary>How much it matters to have played at all before somebody is out.</summary>
    public double Lock { get; init; } = 1;

    /// <summary>How much the coins for a beaten 2 tempt.</summary>
    public double Greed { get; init; } = 0.5;

    /// <summary>How far a choice may be off by mood.</summary>
    public double Mood { get; init; }
}
