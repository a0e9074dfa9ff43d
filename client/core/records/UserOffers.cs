using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>A pack of gems that is bought once and then claimed day by day, by UTC.</summary>
public sealed class UserWeeklyMonthlyGemPack
{
    public static readonly RecordMap<UserWeeklyMonthlyGemPack> Keys = new RecordMap<UserWeeklyMonthlyGemPack>()
        .Long(PackKey.NextTimeCanClaim, static r => r.NextTimeCanClaim, static (r, v) => r.NextTimeCanClaim = v)
        .Long(PackKey.FinalTimeClaim, static r => r.FinalTimeClaim, static (r, v) => r.FinalTimeClaim = v)
        .Long(PackKey.LastTimePurchase, static r => r.LastTimePurchase, static (r, v) => r.LastTimePurchase = v)
        .Text(PackKey.Status, static r => r.Status, static (r, v) => (r.Status, r.IsAvailable) = (v, true));

    /// <summary>Raised by whoever buys or claims.</summary>
    public Action<UserWeeklyMonthlyGemPack>? onUserWeeklyMonthlyGemPackChanged;

    public long NextTimeCanClaim { get; set; }
    public long FinalTimeClaim { get; set; }
    public long LastTimePurchase { get; set; }

    /// <summary>"None" or "Bought".</summary>
    public string Status { get; set; } = "None";

    /// <summary>The shop offers it to this player.</summary>
    public bool IsAvailable { get; set; }

    /// <summary>Bought, and not over.</summary>
    public bool isRunning => Status == "Bought" && Now < FinalTimeClaim;

    public bool isCanClaim => isRunning && Now >= NextTimeCanClaim;

    private static long Now => Data.UTCTimeMilliseconds;
}

/// <summary>The offer for a player's very first purchase.</summary>
public sealed class FirstIAPOffer
{
    public event Action? onIsCanShowFirstIAPOfferChanged;

    public bool isCanShowFirstIAPOffer { get; set => Observable.Change(ref field, value, onIsCanShowFirstIAPOfferChanged); }
    public long LastTimePurchase { get; set; }
}

/// <summary>An item of the daily shop.</summary>
public sealed class UserDailySpecialItem
{
    public static readonly RecordMap<UserDailySpecialItem> Keys = new RecordMap<UserDailySpecialItem>()
        .Text(PackKey.ItemId, static r => r.ID, static (r, v) => r.ID = v)
        .Long(PackKey.ItemLastTimePurchase, static r => r.LastTimePurchase, static (r, v) => r.LastTimePurchase = v)
        .Text(PackKey.Status, static r => r.Status, static (r, v) => r.Status = v);

    private const long QuarterOfAnHour = 15 * 60 * 1000;

    /// <summary>Raised by the shop.</summary>
    public Action? onUserDailySpecialItemChanged;

    public string ID { get; set; } = "";
    public long LastTimePurchase { get; set; }

    /// <summary>"None", "Pending" or "Bought".</summary>
    public string Status { get; set; } = "None";
    public long NextTimeCanBuy { get; set; }

    /// <summary>By the server's UTC. Also true for what was never bought.</summary>
    public bool lastTimePurchaseIsToday => LastTimePurchase <= 0 || CustomDateTime.Tomorrow0hMillitime(LastTimePurchase) > Now;

    public bool lastTimePurchaseOver15Minutes => LastTimePurchase > 0 && Now - LastTimePurchase >= QuarterOfAnHour;

    public bool isBoughtToday => Status == "Bought" && lastTimePurchaseIsToday;

    private static long Now => Data.UTCTimeMilliseconds;

    public static UserDailySpecialItem Read(object? value)
    {
        var item = new UserDailySpecialItem();
        Keys.Fill(item, WireValue.Of<Dictionary<byte, object?>>(value));
        return item;
    }
}
