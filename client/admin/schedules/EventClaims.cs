using System.Text.Json;
using Velmora.Protocol;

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
        static told => Rows(told, "daysClaimed").Select(static r => $"day: {Number(r, "day")}\n{End(r)}")
            .Concat(Rows(told, "questsClaimed").Select(static r => $"{(EventQuestType)Number(r, "questType")}\n{End(r)}")));

    public static readonly EventClaims SpentGems = new(
        static (command, id, ok, error) => Api.EventSpendGemsRequestInfoLog(command, id, ok, error),
        PlayerParameterCode.EventSpendGems,
        (short)SpendGemsReturnCode.Ok,
        static told => Rows(told, "TierClaimed").Select(static r => $"day: {Number(r, "day")}\ntier: {Number(r, "tier")}\n{End(r)}"));

    private static string End(JsonElement row) => $"reward: {Rewards(row)}\n{AdminTime.Write(Number(row, "timeClaim"), AdminTime.Minute)}";

    /// <summary>A claim must have its list of rewards, even an empty one: without it the row makes no sense.</summary>
    private static string Rewards(JsonElement row) => string.Concat(
        (Find(row, "rewards") ?? throw new InvalidDataException("A claim has no rewards.")).EnumerateArray().Select(static g => $"{CommonHelper.CoinToString(Number(g, "value"))} {(GiftType)Number(g, "type")}, "));

    private static IEnumerable<JsonElement> Rows(JsonElement told, string name) => Find(told, name) is { ValueKind: JsonValueKind.Array } rows ? rows.EnumerateArray() : [];

    private static long Number(JsonElement row, string name) => Find(row, name)?.GetInt64() ?? 0;

    private static JsonElement? Find(JsonElement row, string name) =>
        row.EnumerateObject().Where(m => m.Name.Equals(name, StringComparison.OrdinalIgnoreCase)).Select(static m => (JsonElement?)m.Value).FirstOrDefault();
}
