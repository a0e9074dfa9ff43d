using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Puts badges on and takes them off. What is worn changes when the server has agreed.</summary>
internal static class BadgeSlots
{
    private static readonly Results Refusals = new() { [PlayerInfomationErrorCode.ItemInvalid] = Results.Error("popup_error_iteminfo_incorrect") };

    public static UserBadgeEquip Worn => Me.UserBadgeEquip;

    /// <summary>What the player can wear, in the order of the table.</summary>
    public static IEnumerable<BadgeItem> Owned => IngameManager.instance.badgeConfigGame.badgeItems.Where(static b => b is { Owned: true, IsRepairing: false });

    /// <summary>The first slot without a badge; -1 when all are taken.</summary>
    public static int GetSlotIdEmpty() => Array.FindIndex(Worn.ChildIds, static badge => badge < 0);

    /// <summary>Where a badge is worn; -1 when it isn't.</summary>
    public static int GetSlotIdByIdItem(int badge) => Array.IndexOf(Worn.ChildIds, badge);

    /// <param name="badge"><see cref="BadgeSlot.Empty"/> takes off what is there.</param>
    public static void Equip(int slot, int badge, Action? onEnd = null) => Refusals.Send(
        (ok, error) => Api.EquipUserBadge(slot, badge, ok, error),
        answer =>
        {
            if (answer.ScriptData?.GetObjects(PlayerParameterCode.UserBadgeEquip) is { } rows)
            {
                Worn.SetChildId(rows);
            }

            onEnd?.Invoke();
        },
        onEnd);
}
