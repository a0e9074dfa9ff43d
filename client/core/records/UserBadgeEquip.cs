namespace Velmora.Client;

/// <summary>The badges that a player wears.</summary>
public sealed class UserBadgeEquip
{
    public event Action? OnUpdateUserBadgeEquip;

    /// <summary>By slot; -1 is none.</summary>
    public int[] ChildIds { get; private set => Observable.Set(ref field, value, OnUpdateUserBadgeEquip); } = [-1, -1, -1, -1];

    /// <summary>Takes rows of slot and badge, in the order of the slots.</summary>
    public void SetChildId(object?[] rows) => Wear(Read(rows));

    internal void Wear(int[] badges) => ChildIds = badges;

    internal static int[] Read(object? rows) => WireValue.List(rows, static row => WireValue.Int(WireValue.Row(row, 2)[1]));

    internal object?[] Write() => [.. ChildIds.Select(static (badge, slot) => new object?[] { slot, badge })];
}
