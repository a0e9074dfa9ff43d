namespace Velmora.Protocol;

/// <summary>The places in which a player wears badges.</summary>
public static class BadgeSlot
{
    public const int Count = 4;

    /// <summary>Stands for the badge of an empty slot, and takes a badge off.</summary>
    public const int Empty = int.MinValue;
}
