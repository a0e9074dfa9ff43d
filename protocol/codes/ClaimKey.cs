namespace Velmora.Protocol;

/// <summary>Keys that the younger features share: events, the VIP wheel, table sets, the tutorial.</summary>
public static class ClaimKey
{
    /// <summary>The player who asks; the server goes by the login.</summary>
    public const byte UserId = 0;

    /// <summary>What is meant, or how many.</summary>
    public const byte Id = 1;
    public const byte Day = 2;
    public const byte Step = 2;
}
