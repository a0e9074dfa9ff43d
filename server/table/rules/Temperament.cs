namespace Velmora.Server;

/// <summary>
/// How a computer player weighs things, counted in turns. The numbers were found by letting players with different ones play many
/// thousand hands against each other.
/// </summary>
public sealed record Temperament
{
    public static readonly Temperament Steady = new();

    /// <summary>Goes for the lead and for every 2.</summary>
    public static readonly Temperament Bold = new() { Lead = 0.7, Greed = 1.2, Mood = 0.15 };

    /// <summary>Holds on to what is good.</summary>
    public static readonly Temperament Careful = new() { Lead = 0.35, Special = 2.2, Danger = 1, Mood = 0.15 };

    /// <summary>Has other things in mind too.</summary>
    public static readonly Temperament Dreamy = new() { Mood = 0.7 };

    public static readonly IReadOnlyList<Temperament> All = [Steady, Bold, Careful, Dreamy];

    /// <summary>What the highest single and the highest pair give back of the turn in which they are played, and how fast that falls with the rank.</summary>
    public double Single { get; init; } = 1.4;
    public double SingleBend { get; init; } = 8;
    public double Pair { get; init; } = 1.1;
    public double PairBend { get; init; } = 1.2;

    /// <summary>The same for the lowest triple, and what better ranks add.</summary>
    public double Triple { get; init; } = 0.2;
    public double TripleRank { get; init; } = 0.85;

    /// <summary>The same for the shortest and lowest straight.</summary>
    public double Straight { get; init; } = 0.15;
    public double StraightRank { get; init; } = 0.5;
    public double StraightLength { get; init; } = 0.03;

    /// <summary>What a special combination is good for: more than a free turn, since it beats 2s.</summary>
    public double Special { get; init; } = 1.5;

    /// <summary>What it is worth to have the lead next.</summary>
    public double Lead { get; init; } = 0.45;

    /// <summary>What it is worth to get rid of one more card in a turn of one's own.</summary>
    public double Card { get; init; } = 0.08;

    /// <summary>How much a player who is about to go out is to be hindered.</summary>
    public double Danger { get; init; } = 0.5;

    /// <summary>How much it matters to have played at all before somebody is out.</summary>
    public double Lock { get; init; } = 2;

    /// <summary>How many turns a pass costs when only one opponent is left.</summary>
    public double Duel { get; init; } = 1.5;

    /// <summary>How much the coins for a beaten 2 tempt.</summary>
    public double Greed { get; init; } = 0.6;

    /// <summary>How far a choice may be off by mood.</summary>
    public double Mood { get; init; }
}
