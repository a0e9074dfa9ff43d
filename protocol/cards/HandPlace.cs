namespace Velmora.Protocol;

/// <summary>What the result of a hand tells of players who have no place in it. Those who have one count from 0.</summary>
public static class HandPlace
{
    /// <summary>Lost to an instant win.</summary>
    public const int Unplaced = 4;

    /// <summary>Had played no card when the first player was out.</summary>
    public const int Locked = 5;
}
