using System.Globalization;

namespace Velmora.Protocol;

/// <summary>How many free spins a VIP level brings each day.</summary>
public sealed class VipWheelBonusFreeSpinItemData
{
    public static readonly RowMap<VipWheelBonusFreeSpinItemData> Keys = new RowMap<VipWheelBonusFreeSpinItemData>()
        .Int("id", static (r, v) => r.id = v)
        .Int("vipLevel", static (r, v) => r.vipLevel = v, absent: 0)
        .Int("spinAmount", static (r, v) => r.spinAmount = v, absent: 0);

    public int id { get; set; }
    public int vipLevel { get; set; }
    public int spinAmount { get; set; }

    /// <summary>By the last row that the level reaches.</summary>
    public static int AmountFor(IEnumerable<VipWheelBonusFreeSpinItemData> rows, int level) => rows.LastOrDefault(r => r.vipLevel <= level)?.spinAmount ?? 0;
}

/// <summary>A field of the VIP wheel. The first one is on top, the others follow clockwise.</summary>
public sealed class VipWheelRewardItemData
{
    public static readonly RowMap<VipWheelRewardItemData> Keys = new RowMap<VipWheelRewardItemData>()
        .Int("id", static (r, v) => r.id = v)
        .Float("percentage", static (r, v) => r.percentage = v)
        .Bool("isNotify", static (r, v) => r.isNotify = v, absent: false)
        .Value(ReadGift, static (r, v) => r.rewardContent = v);

    public int id { get; set; }
    public float percentage { get; set; }

    /// <summary>Everybody hears of it.</summary>
    public bool isNotify { get; set; }
    public Gift rewardContent { get; set; } = new(GiftType.Coin, 0);

    private static Gift ReadGift(ConfigJson json) => json.Text("rewardContent")?.Split(',') is [var type, var value]
        && int.TryParse(type, NumberStyles.None, CultureInfo.InvariantCulture, out int kind)
        && int.TryParse(value, NumberStyles.None, CultureInfo.InvariantCulture, out int amount)
            ? new(json.Known((GiftType)kind), amount)
            : throw new InvalidDataException($"This is no field of the wheel: {json}");
}
