using System.Text.Json.Serialization;
using Velmora.Protocol;
using static Velmora.Server.OwnRecord;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>What a player has bought from the changing offers of the shop.</summary>
public sealed class OfferRecord
{
    /// <summary>How often each gem pack was bought, by its place in the shop.</summary>
    public SortedDictionary<int, int> GemPacks { get; set; } = [];
    public bool IsCanShowFirstIAPOffer { get; set; }
    public long TsFirstIAPOffer { get; set; } = -1;
    public int BundleId { get; set; }
    public int[] BoughtBundles { get; set; } = [];
    public long TsBundleReset { get; set; }

    /// <summary>None before the shop offers them.</summary>
    public ClaimedPack? Weekly { get; set; }
    public ClaimedPack? Monthly { get; set; }
    public List<DailyItem>? Daily { get; set; }

    /// <summary>A pack that is bought once and then claimed day by day.</summary>
    public sealed class ClaimedPack
    {
        public string Status { get; set; } = "None";
        public long LastTimePurchase { get; set; }
        public long NextTimeCanClaim { get; set; }
        public long FinalTimeClaim { get; set; }
    }

    public sealed class DailyItem
    {
        public string Id { get; set; } = "";
        public string Status { get; set; } = "None";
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
        Offer.Part(Key.IsCanShowFirstIAPOffer, static x => x.IsCanShowFirstIAPOffer),
        Offer.Part(Key.LastTimePurchase, static x => x.TsFirstIAPOffer),
        Offer.Part(Key.WeeklyGemPack, static x => ClaimedPack(x.Weekly)),
        Offer.Part(Key.MonthlyGemPack, static x => ClaimedPack(x.Monthly)),
        Offer.Part(Key.DailyChest, static x => x.Daily == null ? null : Map((PackKey.Items, x.Daily.Select(DailyItem).ToArray()))),
    ];

    private static Dictionary<byte, object?>? ClaimedPack(OfferRecord.ClaimedPack? x) => x == null ? null : Map(
        (PackKey.LastTimePurchase, x.LastTimePurchase), (PackKey.NextTimeCanClaim, x.NextTimeCanClaim), (PackKey.Status, x.Status), (PackKey.FinalTimeClaim, x.FinalTimeClaim));

    private static object? DailyItem(OfferRecord.DailyItem x) => Map(
        (PackKey.ItemId, x.Id), (PackKey.Status, x.Status), (PackKey.ItemLastTimePurchase, x.LastTimePurchase));
}

[JsonSerializable(typeof(OfferRecord))]
internal sealed partial class OfferJson : JsonSerializerContext;
