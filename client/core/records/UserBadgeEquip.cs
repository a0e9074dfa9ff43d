using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>The badges that a player wears.</summary>
public sealed class UserBadgeEquip
{
    public event Action? OnUpdateUserBadgeEquip;

    /// <summary>By slot; what is empty is negative: -1 until the server has told, then <see cref="BadgeSlot.Empty"/>.</summary>
    public int[] ChildIds { get; private set => Observable.Set(ref field, value, OnUpdateUserBadgeEquip); } = [-1, -1, -1, -1];

    /// <summary>The first slot that waits for a badge; -1 while there is none. Slots fill from the left, so the player is led there.</summary>
    public int NextSlot => Array.IndexOf(ChildIds, BadgeSlot.Empty);

    /// <summary>Takes rows of slot and badge, in the order of the slots.</summary>
    public void SetChildId(object?[] rows) => Wear(Read(rows));

    internal void Wear(int[] badges) => ChildIds = badges;

    internal static int[] Read(object? rows) => WireValue.List(rows, static row => WireValue.Int(WireValue.Row(row, 2)[1]));

    internal object?[] Write() => [.. ChildIds.Select(static (badge, slot) => new object?[] { slot, badge })];
}
