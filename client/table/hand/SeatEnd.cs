using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>How a hand has ended for the player at a seat, as the server tells it.</summary>
/// <param name="Place">From 0; <see cref="HandPlace.Unplaced"/> and above did not place.</param>
/// <param name="Change">In coins, or in the chips of a tournament.</param>
/// <param name="Total">What he has now.</param>
/// <param name="Cards">Those that he still held.</param>
/// <param name="Rating">By how much it changes, like the energy.</param>
public sealed record SeatEnd(int Place, long Change, long? Total, CustomCard[] Cards, int? Rating, int? Energy, int? PigSkins)
{
    /// <summary>By the seat's number; null for one that was not in the hand.</summary>
    public static SeatEnd?[] Read(object?[]? results) => [.. (results ?? []).Select(static r => r is object?[] row && row.ElementAtOrDefault(0) is int place
        ? new SeatEnd(
            place,
            SeatPayment.MoneyAt(row, 1) ?? 0,
            SeatPayment.MoneyAt(row, 2),
            CustomCard.Read(row.ElementAtOrDefault(3) as object?[]),
            row.ElementAtOrDefault(4) as int?,
            row.ElementAtOrDefault(5) as int?,
            row.ElementAtOrDefault(6) as int?)
        : null)];
}
