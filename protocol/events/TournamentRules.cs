namespace Velmora.Protocol;

/// <summary>What client and server know alike about tournaments.</summary>
public static class TournamentRules
{
    /// <summary>How often somebody has registered who hasn't: the number tells it in the player's record. 1 may buy back once, 2 has done so.</summary>
    public const int NotRegistered = int.MaxValue;

    /// <summary>Who has fewer chips can't sit down.</summary>
    public const int Stake = 10;

    /// <summary>What the boards rank by. A point comes from each player who ends a hand on a lower place; chips count at the end for a fifth.</summary>
    public static float Score(int chips, int points) => (chips / 5f) + points;
}
