/*
 * Holds the wheel's fields and the free-spin bonuses, both tied to configuration tables, and the
 * player's remaining free spins. The count arrives through the listener for the VipWheel
 * parameter; VipWheelController listens to onChangedFreeSpinAmount to redraw its buttons.
 */
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The VIP wheel's fields, what each level gets free, and the free spins that the player has left today.</summary>
public sealed class VipWheelManager
{
    private readonly List<VipWheelRewardItemData> fields = [];
    private readonly List<VipWheelBonusFreeSpinItemData> bonuses = [];

    public VipWheelManager()
    {
        Catalogue.Table(ConfigGameType.VipWheelRewardConfigVersion, fields, VipWheelRewardItemData.Keys);
        Catalogue.Table(ConfigGameType.VipWheelBonusFreeSpinConfigVersion, bonuses, VipWheelBonusFreeSpinItemData.Keys);
        Api.AddPlayerParameterListener(PlayerParameterCode.VipWheel, OnReceiveVipWheelInfo);
    }

    public event Action? onChangedFreeSpinAmount;

    public int freeSpinAmount { get; private set => Observable.Set(ref field, value, onChangedFreeSpinAmount); }

    /// <summary>
    /// Gives out the list itself, not a copy, so readers see later changes to it.
    /// </summary>
    public IReadOnlyList<VipWheelRewardItemData> listVipWheelRewardItem => fields;

    public int GetAmountFreeSpinBonus(int levelVip) => VipWheelBonusFreeSpinItemData.AmountFor(bonuses, levelVip);

    private void OnReceiveVipWheelInfo(object? value)
    {
        Log.Info($"[OnReceiveVipWheelInfo]: {value}");
        // The value is JSON text. Without a freeSpinAmount in it the old count stays, so an empty
        // object leaves 3 at 3.
        freeSpinAmount = ConfigJson.Parse(WireValue.Of<string>(value)).Int("freeSpinAmount") ?? freeSpinAmount;
    }
}

public sealed partial class IngameManager
{
    public VipWheelManager vipWheelManager { get; } = new();
}
