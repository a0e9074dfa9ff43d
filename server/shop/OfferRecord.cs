using System.Globalization;
using System.Text.Json.Serialization;
using Velmora.Protocol;
using static Velmora.Server.OwnRecord;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>What a player has bought for money.</summary>
public sealed class OfferRecord : IAwaiting
{
    private const int ChestCount = 3;

    /// <summary>The player has bought something for money, so the offer for the first purchase is over.</summary>
    public bool HasBought { get; set; }

    /// <summary>When the first offer was bought, in true UTC.</summary>
    public long TsFirstIAPOffer { get; set; } = -1;

    /// <summary>How often each gem pack was bought, by its place in the shop.</summary>
    public SortedDictionary<int, int> GemPacks { get; set; } = [];

    /// <summary>The last bundle that is open, in this season of them.</summary>
    public int BundleId { get; set; }
    public int BundleSeason { get; set; }

    /// <summary>How often each bundle was bought, until the counters begin anew by the server's clock.</summary>
    public int[] BoughtBundles { get; set; } = [];
    public long TsBundleReset { get; set; }

    // Old records hold none of these.
    public ClaimedPack Weekly { get; set => field = value ?? new(); } = new();
    public ClaimedPack Monthly { get; set => field = value ?? new(); } = new();

    /// <summary>The chests of the day.</summary>
    public List<DailyItem> Daily { get; set => field = value ?? NewChests(); } = NewChests();

    void IAwaiting.Correct(Clock clock)
    {
        TsBundleReset = Clock.Awaited(TsBundleReset, clock.Now);
        (Weekly.NextTimeCanClaim, Monthly.NextTimeCanClaim) = (Clock.Awaited(Weekly.NextTimeCanClaim, clock.Utc), Clock.Awaited(Monthly.NextTimeCanClaim, clock.Utc));
    }

    private static List<DailyItem> NewChests() => [.. Enumerable.Range(1, ChestCount).Select(static n => new DailyItem { Id = n.ToString(CultureInfo.InvariantCulture) })];

    /// <summary>A pack that is bought once and then claimed day by day. All times are true UTC.</summary>
    public sealed class ClaimedPack
    {
        public string Status { get; set; } = PackStatus.None;
        public long LastTimePurchase { get; set; }
        public long NextTimeCanClaim { get; set; }
        public long FinalTimeClaim { get; set; }

        /// <summary>How many days' gems are still to be claimed.</summary>
        public int Shares { get; set; }

        /// <summary>The gems of each day, as they were sold. 0 in packs that are older than this.</summary>
        public int Share { get; set; }
    }

    public sealed class DailyItem
    {
        public string Id { get; set; } = "";
        public string Status { get; set; } = PackStatus.None;

        /// <summary>True UTC.</summary>
        public long LastTimePurchase { get; set; }
    }
}

public static partial class PlayerRecords
{
    public static readonly Document<OfferRecord> Offer = new("offer", OfferJson.Default.OfferRecord);

    internal static readonly OwnPart[] OfferParts =
    [
        Offer.Part(Key.GemPackPurchaseCounts, static x => x.GemPacks.Select(static pack => (object?)new object?[] { pack.Key, pack.Value }).ToArray()),
        Offer.Part(Key.UserSpecialBundle, static x => Map((Key.CurrentId, x.BundleId), (Key.RewardUserSpecialBundles, List(x.BoughtBundles)), (Key.TsNextTimeReset, x.TsBundleReset))),
        Offer.Part(Key.IsCanShowFirstIAPOffer, static x => !x.HasBought),
        Offer.Part(Key.LastTimePurchase, static x => x.TsFirstIAPOffer),
        Offer.Part(Key.WeeklyGemPack, static x => ClaimedPack(x.Weekly)),
        Offer.Part(Key.MonthlyGemPack, static x => ClaimedPack(x.Monthly)),
        Offer.Part(Key.DailyChest, static x => Map((PackKey.Items, x.Daily.Select(DailyItem).ToArray()))),
    ];

    private static Dictionary<byte, object?> ClaimedPack(OfferRecord.ClaimedPack x) => Map(
        (PackKey.NextTimeCanClaim, x.NextTimeCanClaim), (PackKey.FinalTimeClaim, x.FinalTimeClaim), (PackKey.LastTimePurchase, x.LastTimePurchase), (PackKey.Status, x.Status));

    private static object? DailyItem(OfferRecord.DailyItem x) => Map(
        (PackKey.ItemId, x.Id), (PackKey.ItemLastTimePurchase, x.LastTimePurchase), (PackKey.Status, x.Status));
}

[JsonSerializable(typeof(OfferRecord))]
internal sealed partial class OfferJson : JsonSerializerContext;
