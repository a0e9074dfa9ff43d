namespace Velmora.Client;

/// <summary>One play on the table: the cards, the top one last, and the seat that made it.</summary>
public readonly record struct CustomCardUpgrade(CustomCard[] customCards, byte playerId)
{
    /// <summary>As the server tells them, the oldest first.</summary>
    public static CustomCardUpgrade[] Read(object?[]? plays) => [.. (plays ?? []).OfType<object?[]>().Select(static play => new CustomCardUpgrade(
        CustomCard.Read([.. (play.ElementAtOrDefault(0) as object?[] ?? []).OfType<object?[]>().Select(static c => c.ElementAtOrDefault(0))]),
        play.ElementAtOrDefault(1) is byte player ? player : byte.MaxValue))];
}
