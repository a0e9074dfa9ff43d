/*
 * Keeps what the gem event asks and pays together with how far the player is. The constructor
 * registers a reader for the config table and a handler for the progress that the server sends,
 * which is stored in playerDataEventSpendGems. Tiers joins the two whenever it is read, and the
 * two calls at the end ask for the progress and claim a tier.
 */
using System.Globalization;
using System.Text.Json.Serialization;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>The event that gives something back for spent gems: what it asks and pays, and how far the player is.</summary>
public sealed class SpentGems
{
    private EventGoal[] tiers = [];

    public SpentGems()
    {
        EventGoals.Table(ConfigGameType.EventSpendGemsConfigVersion, document =>
        {
            // Read before the returned action assigns it, so a document that makes ReadTiers throw
            // leaves the present tiers as they are.
            var read = EventGoal.ReadTiers(document, "gems");
            return () => tiers = read;
        });
        Api.AddEvent(
            TimedEvent.SpendGems,
            static d => d.SpendGems,
            PlayerParameterCode.EventSpendGems,
            SpentGemsJson.Default.PlayerDataEventSpendGems,
            static told => Data.playerDataEventSpendGems = told,
            static e => Api.OnEventSpendGemsUpdate?.Invoke(e));
    }

    /// <summary>
    /// Joined by id as text: tier 2 of the progress belongs to the goal "2". A goal without
    /// progress, or any goal before the server has told, counts 0 and is unclaimed.
    /// </summary>
    public Goal[] Tiers =>
        [.. tiers.Select(static t => Data.playerDataEventSpendGems?.tiers.Find(d => d.tier.ToString(CultureInfo.InvariantCulture) == t.Id) is { } told ? new Goal(t, told.achievedCount, told.isClaimed) : new(t, 0, false))];
}

/// <summary>How far the player is. It travels as JSON with these very names.</summary>
public sealed class PlayerDataEventSpendGems
{
    public int todaySpendGems { get; set; }
    /// <summary>
    /// Empty if the JSON leaves it out, while an explicit null fails to deserialize under
    /// RespectNullableAnnotations. Tiers can therefore search it without a null check.
    /// </summary>
    public List<TierData> tiers { get; set; } = [];

    public sealed record TierData(int tier, int achievedCount, bool isClaimed);
}

[JsonSourceGenerationOptions(RespectNullableAnnotations = true)]
[JsonSerializable(typeof(PlayerDataEventSpendGems))]
public sealed partial class SpentGemsJson : JsonSerializerContext;

public sealed partial class IngameManager
{
    public SpentGems spentGems { get; } = new();
}

public sealed partial class DataCenter
{
    /// <summary>
    /// Made on the first read and kept, so later readers share one window.
    /// </summary>
    public EventWindow SpendGems => field ??= Window(TimedEvent.SpendGems);

    /// <summary>None before the server tells.</summary>
    public PlayerDataEventSpendGems? playerDataEventSpendGems { get; set => Observable.Set(ref field, value, OnUpdateEventProgress); }
}

public sealed partial class PhotonNetworkAPI
{
    public Action<CustomParameter>? OnEventSpendGemsUpdate;

    public void EventSpendGemsRequestInfo(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.EventSpendGemsRequestInfo, Mine(), onCallbackSuccess, onCallbackError, retryTime);

    public void EventSpendGemsClaimTier(byte tier, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.EventSpendGemsClaimTier, Mine(tier), onCallbackSuccess, onCallbackError, retryTime);
}
