using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>What a hand starts from. Coins or chips make no difference to the rules.</summary>
public sealed record HandSetup
{
    public ThirteenCardGameMode Mode { get; init; }

    /// <summary>Rating and energy change too.</summary>
    public bool IsRank { get; init; }

    /// <summary>What the table shows: in a series it grows with each hand.</summary>
    public required long Stake { get; init; }

    /// <summary>The seat that won the hand before at this table: it leads, if it is dealt in.</summary>
    public byte? LastWinner { get; init; }

    /// <summary>Two to four, the lowest seat first.</summary>
    public required IReadOnlyList<HandPlayer> Players { get; init; }

    /// <summary>See <see cref="Protocol.Deck"/>.</summary>
    public required byte[] Deck { get; init; }

    /// <summary>By the server's clock.</summary>
    public required long TsStart { get; init; }
}

/// <summary>A player who is dealt in, with the coins or chips he can pay with.</summary>
public readonly record struct HandPlayer(byte Seat, long Money);
