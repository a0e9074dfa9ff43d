namespace Velmora.Client;

/// <summary>What beaten 2s have cost the player at a seat, or brought him, as the server tells it.</summary>
/// <param name="Change">In coins, or in the chips of a tournament.</param>
/// <param name="Total">What he has now.</param>
/// <param name="PigSkins">What he has got on top.</param>
public sealed record SeatPayment(byte Seat, long Change, long? Total, int? PigSkins, int? TotalPigSkins)
{
    public static SeatPayment? Read(object? told) => told is object?[] row && row.ElementAtOrDefault(0) is byte seat && MoneyAt(row, 1) is { } change
        ? new(seat, change, MoneyAt(row, 2), row.ElementAtOrDefault(3) as int?, row.ElementAtOrDefault(4) as int?)
        : null;

    /// <summary>Chips are counted in ints, coins in longs.</summary>
    internal static long? MoneyAt(object?[] row, int index) => row.ElementAtOrDefault(index) switch { int chips => chips, long coins => coins, _ => null };
}
