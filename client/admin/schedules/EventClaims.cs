using System.Text.Json;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Where the claims of an event come from.</summary>
/// <param name="Send">Asks for those of a player.</param>
/// <param name="Key">Under which they lie in the answer, as JSON.</param>
/// <param name="Nothing">The result for a player who has never claimed anything, where there is one.</param>
/// <param name="Read">What each row says.</param>
internal sealed record EventClaims(
    Action<AdminToolCommand, string, AnswerCallback, ErrorCallback> Send, byte Key, short Nothing, Func<JsonElement, IEnumerable<string>> Read)
{
    public static readonly EventClaims NewYear = new(
        static (command, id, ok, error) => Api.NewYearChallengesRequestInfoLog(command, id, ok, error),
        PlayerParameterCode.NewYearChallenges,
        (short)NewYearChallengesReturnCode.PlayerDataNull,
        static told => Rows(told, "daysClaimed").Select(static r => $"{Day(r)}\n{End(r)}")
            .Concat(Rows(told, "questsClaimed").Select(static r => $"{QuestOf(r)}\n{End(r)}")));

    public static readonly EventClaims SpentGems = new(
        static (command, id, ok, error) => Api.EventSpendGemsRequestInfoLog(command, id, ok, error),
        PlayerParameterCode.EventSpendGems,
        (short)SpendGemsReturnCode.Ok,
        static told => Rows(told, "TierClaimed").Select(static r => $"{Day(r)}\n{LocalizationManager.GetText("adtool_tier", ("tier", Number(r, "tier")))}\n{End(r)}"));

    private static readonly Dictionary<EventQuestType, string> Quests = new()
    {
        [EventQuestType.PlayPublicMatch] = "hands",
        [EventQuestType.WinPublicMatch] = "wins",
        [EventQuestType.FinishFirstInRankedPlay] = "ranked",
        [EventQuestType.CatchPig] = "pigs",
        [EventQuestType.WatchVideo] = "videos",
    };

    /// <summary>What a quest asks for, as players read it.</summary>
    /// <param name="quantity">How much of it, where that is known.</param>
    internal static string QuestOf(string name, object? quantity = null) =>
        Texts.Has($"newyear_quest_{name}") ? LocalizationManager.GetText($"newyear_quest_{name}", ("quantity", quantity ?? "…")) : name;

    private static string QuestOf(JsonElement row)
    {
        var type = (EventQuestType)Number(row, "questType");
        return QuestOf(Quests.GetValueOrDefault(type, $"{type}"), Number(row, "goalCount"));
    }

    private static string Day(JsonElement row) => LocalizationManager.GetText("adtool_day", ("day", Number(row, "day")));

    private static string End(JsonElement row) => $"{Rewards(row)}\n{AdminTime.Write(Number(row, "timeClaim"), EventClock.Utc)}";

    /// <summary>A claim must have its list of rewards, even an empty one: without it the row makes no sense.</summary>
    private static string Rewards(JsonElement row) => string.Join(", ",
        (Find(row, "rewards") ?? throw new InvalidDataException("A claim has no rewards.")).EnumerateArray().Select(static g => AdminLines.Of((GiftType)Number(g, "type"), Number(g, "value"))));

    private static IEnumerable<JsonElement> Rows(JsonElement told, string name) => Find(told, name) is { ValueKind: JsonValueKind.Array } rows ? rows.EnumerateArray() : [];

    private static long Number(JsonElement row, string name) => Find(row, name)?.GetInt64() ?? 0;

    private static JsonElement? Find(JsonElement row, string name) =>
        row.EnumerateObject().Where(m => m.Name.Equals(name, StringComparison.OrdinalIgnoreCase)).Select(static m => (JsonElement?)m.Value).FirstOrDefault();
}
