namespace Velmora.Protocol;

/// <summary>One reward: an amount, or the number of what is given.</summary>
public sealed record Gift(GiftType _GiftType, int Value);
