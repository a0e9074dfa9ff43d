using System.Globalization;
using System.Text;
using System.Text.Json;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Statistics of the game. They show in a box, those of two events beside the buttons.</summary>
public sealed class ToolAdminGetStatisticsPopup : AdminMenu
{
    private const string Line = "--------------------------------\n";

    private static readonly string[] RoomLabels =
    [
        "TỔNG SỐ PHÒNG: ", "\n normalPublic1234: ", "\n normalPublicDemLa: ", "\n normalPrivate1234: ", "\n normalPrivateDemLa: ", "\n rankPrivate1234: ", "\n tournamentPrivate1234: ",
        "\n normalPublicAnnihilation: ", "\n normalPrivateAnnihilation: ",
    ];

    // Each line tells how often a rarity came up, and then how often a kind of reward did.
    private static readonly (string Label, int Count)[] LootBoxLabels =
    [
        ("\n CommonRatio: ", 0), ("%\t CoinRatio: ", 5), ("%\n RareRatio: ", 1), ("%\t PigSkinRatio: ", 6), ("%\n MythicalRatio: ", 2), ("%\t GemRatio: ", 7), ("%\n LegendaryRatio: ", 3),
        ("%\t ItemRatio: ", 8), ("%\n UniqueRatio: ", 4), ("%\t UniqueFrameRatio: ", 9),
    ];

    public ToolAdminGetStatisticsPopup()
        : base("adtool_statistics") => Groups =
    [
        new("adtool_statistics_play",
            new("adtool_statistics_hands", () => Count(AdminToolCommand.GetRoomStatistic, 2, Hands)),
            new("adtool_statistics_rooms", () => Count(AdminToolCommand.GetCurrentRoomStatistic, RoomLabels.Length, Rooms)),
            new("adtool_statistics_lootbox", () => Count(AdminToolCommand.GetLootBoxStatistic, LootBoxLabels.Length, LootBoxes))),
        new("adtool_statistics_events",
            new("adtool_event_newyear", () => Total(AdminToolCommand.GetChallengesEventStatistic, NewYear)),
            new("adtool_event_gems", () => Total(AdminToolCommand.GetEventSpendGemsStatistic, SpentGems))),
    ];

    /// <param name="counts">Hands won at once, hands won plainly, hands with a beaten 2, and players who were locked.</param>
    internal static string Hands(int[] counts)
    {
        var (white, plain, beaten, locked) = (counts[0], counts[1], counts.ElementAtOrDefault(2), counts.ElementAtOrDefault(3));
        int total = Math.Max(1, white + plain + beaten);
        return $"HÀNG: {N(beaten)}\n CÓNG: {N(locked)}\n TỚI TRẮNG: {N(white)}\n TỚI THƯỜNG: {N(plain)}\n TỔNG CỘNG: {N(total)}"
            + $"\n TỈ LỆ HÀNG: {Percent(beaten, total)}%\n TỈ LỆ TỚI TRẮNG: {Percent(white, total)}%\n TỈ LỆ CÓNG: {Percent(locked, total)}%";
    }

    internal static string Rooms(int[] counts) => string.Concat(RoomLabels.Zip(counts, static (label, count) => label + N(count)));

    internal static string LootBoxes(int[] counts)
    {
        int total = counts[..5].Sum();
        return $"Slot: {N(total)}{string.Concat(LootBoxLabels.Select(l => l.Label + Percent(counts[l.Count], total)))}%";
    }

    internal static string NewYear(JsonElement told)
    {
        var text = Begin(told);
        foreach (var quest in Members(told, "dailyQuests"))
        {
            text.Append($"{quest.Name}:\n");
            Write(text, quest.Value).Append('\n');
        }

        text.Append($"{Line}Reward claimed:\n");
        return Write(text, Find(told, "rewardsClaimed")).ToString();
    }

    internal static string SpentGems(JsonElement told)
    {
        var text = Begin(told);
        foreach (var group in Members(told, "Tiers"))
        {
            text.Append($"{group.Name}:\n");
            Write(text, group.Value, "Tier ").Append('\n');
        }

        text.Append($"{Line}Total Day Spend Gems:\n");
        return Write(text, Find(told, "Days")).ToString();
    }

    private static string N(int count) => count.ToString("N0", CultureInfo.CurrentCulture);

    private static string Percent(int count, int total) => (total == 0 ? 0 : (float)count / total * 100).ToString("F2", CultureInfo.CurrentCulture);

    private static StringBuilder Begin(JsonElement told) => new($"Season: {Find(told, "Season")?.GetInt32() ?? 0}\n\n");

    private static StringBuilder Write(StringBuilder text, JsonElement? counts, string label = "")
    {
        foreach (var (name, value) in counts is { ValueKind: JsonValueKind.Object } map ? map.EnumerateObject().Select(static m => (m.Name, m.Value.GetInt64())) : [])
        {
            text.Append($"{label}{name}: {value}\n");
        }

        return text;
    }

    private static IEnumerable<JsonProperty> Members(JsonElement told, string name) => Find(told, name) is { ValueKind: JsonValueKind.Object } map ? map.EnumerateObject() : [];

    private static JsonElement? Find(JsonElement told, string name) =>
        told.EnumerateObject().Where(m => m.Name.Equals(name, StringComparison.OrdinalIgnoreCase)).Select(static m => (JsonElement?)m.Value).FirstOrDefault();

    /// <param name="least">How many numbers the answer must have at least.</param>
    private void Count(AdminToolCommand command, int least, Func<int[], string> write)
    {
        Words = null;
        var call = new AdminCall(command);
        if (command == AdminToolCommand.GetLootBoxStatistic)
        {
            call[AdminKey.Selector] = 0;
        }

        call.Send(
            answer => AdminCall.Tell(answer.ScriptData!.GetObjects(AdminKey.Rows) is { } counts && counts.Length >= least && counts.All(static c => c is int) ? write([.. counts.Cast<int>()]) : "FAIL"),
            static _ => AdminCall.Tell("FAIL"));
    }

    private void Total(AdminToolCommand command, Func<JsonElement, string> write) => new AdminCall(command) { [AdminKey.Selector] = 0 }.Send(
        answer =>
        {
            try
            {
                using var told = JsonDocument.Parse(answer.ScriptData!.GetString(AdminKey.Rows) ?? "");
                Words = write(told.RootElement);
            }
            catch (Exception e) when (e is JsonException or InvalidOperationException or FormatException)
            {
                AdminCall.Tell("FAIL");
            }
        },
        static _ => AdminCall.Tell("FAIL"));
}
