using System.Text.Json;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Statistics of the game. They show in a box, those of two events beside the buttons.</summary>
public sealed class ToolAdminGetStatisticsPopup : AdminMenu
{
    private const string Day = "Day ";

    // In the order in which the server counts them. More than one word stand beside each other.
    private static readonly string[][] RoomLabels =
    [
        ["adtool_all"],
        ["playnow_classic_txt", "rooms_public"], ["playnow_cardcount_txt", "rooms_public"],
        ["playnow_classic_txt", "rooms_private"], ["playnow_cardcount_txt", "rooms_private"],
        ["ingame_tabletype_ranked"], ["ingame_tabletype_tournament"],
        ["playnow_annihilation_txt", "rooms_public"], ["playnow_annihilation_txt", "rooms_private"],
    ];

    /// <summary>How often each rarity came up, and then how often each kind of reward did.</summary>
    private static readonly string[] LootBoxLabels =
    [
        .. Enum.GetValues<TitleRarity>().Select(RarityLook.NameOf), "currency_Coin", "currency_PigSkin", "currency_Gem", "adtool_lootbox_things", "adtool_lootbox_frames",
    ];

    public ToolAdminGetStatisticsPopup()
        : base("adtool_statistics") => Groups =
    [
        new("adtool_statistics_play",
            Count("adtool_statistics_hands", AdminToolCommand.GetRoomStatistic, 2, Hands),
            Count("adtool_statistics_rooms", AdminToolCommand.GetCurrentRoomStatistic, RoomLabels.Length, Rooms),
            Count("adtool_statistics_lootbox", AdminToolCommand.GetLootBoxStatistic, LootBoxLabels.Length, LootBoxes)),
        new("adtool_statistics_events",
            new("adtool_event_newyear", () => Total(AdminToolCommand.GetChallengesEventStatistic, NewYear)),
            new("adtool_event_gems", () => Total(AdminToolCommand.GetEventSpendGemsStatistic, SpentGems))),
    ];

    /// <param name="counts">Hands won at once, hands won plainly, hands with a beaten 2, and players who were locked.</param>
    internal static string Hands(int[] counts)
    {
        var (white, plain, beaten, locked) = (counts[0], counts[1], counts.ElementAtOrDefault(2), counts.ElementAtOrDefault(3));
        int total = white + plain + beaten;
        return AdminLines.Write(
            ("adtool_all", AdminLines.Of(total)),
            ("adtool_hands_white", AdminLines.Part(white, total)),
            ("adtool_hands_beaten", AdminLines.Part(beaten, total)),
            ("adtool_hands_plain", AdminLines.Part(plain, total)),
            ("adtool_hands_locked", AdminLines.Part(locked, total)));
    }

    internal static string Rooms(int[] counts) =>
        AdminLines.Write(RoomLabels.Zip(counts, static (words, count) => (string.Join(", ", words.Select(LocalizationManager.GetText)), AdminLines.Of(count))));

    internal static string LootBoxes(int[] counts)
    {
        int total = counts[..5].Sum();
        return AdminLines.Write([("adtool_all", AdminLines.Of(total)), .. LootBoxLabels.Zip(counts, (label, count) => (label, AdminLines.Part(count, total)))]);
    }

    internal static string NewYear(JsonElement told) =>
        Tell(told, "dailyQuests", static quest => EventClaims.QuestOf(quest), static day => DayOf(day), "adtool_claimed", "rewardsClaimed");

    internal static string SpentGems(JsonElement told) =>
        Tell(told, "Tiers", static day => DayOf(day), static tier => LocalizationManager.GetText("adtool_tier", ("tier", tier)), "adtool_top_spendgem", "Days");

    /// <summary>Counts in groups, and then those of whole days.</summary>
    private static string Tell(JsonElement told, string groups, Func<string, string> group, Func<string, string> entry, string dayHeading, string days) => string.Join("\n\n",
    [
        AdminLines.Write(("adtool_season", $"{Find(told, "Season")?.GetInt32() ?? 0}")),
        .. Members(Find(told, groups)).Select(g => $"{group(g.Name)}\n{Counts(g.Value, entry)}"),
        $"{LocalizationManager.GetText(dayHeading)}\n{Counts(Find(told, days), DayOf)}",
    ]);

    private static string Counts(JsonElement? counts, Func<string, string> name) =>
        Members(counts).Any() ? AdminLines.Write(Members(counts).Select(m => (name(m.Name), AdminLines.Of(m.Value.GetInt64())))) : "-";

    private static string DayOf(string told) => LocalizationManager.GetText("adtool_day", ("day", told.Replace(Day, "", StringComparison.Ordinal)));

    private static IEnumerable<JsonProperty> Members(JsonElement? told) => told is { ValueKind: JsonValueKind.Object } map ? map.EnumerateObject() : [];

    private static JsonElement? Find(JsonElement told, string name) =>
        told.EnumerateObject().Where(m => m.Name.Equals(name, StringComparison.OrdinalIgnoreCase)).Select(static m => (JsonElement?)m.Value).FirstOrDefault();

    /// <param name="least">How many numbers the answer must have at least.</param>
    private MenuButton Count(string caption, AdminToolCommand command, int least, Func<int[], string> write) => new(caption, () =>
    {
        Words = null;
        var call = new AdminCall(command);
        if (command == AdminToolCommand.GetLootBoxStatistic)
        {
            call[AdminKey.Selector] = 0;
        }

        call.Send(
            answer => AdminCall.TellStaff(
                answer.ScriptData!.GetObjects(AdminKey.Rows) is { } counts && counts.Length >= least && counts.All(static c => c is int) ? write([.. counts.Cast<int>()]) : "adtool_failed", caption),
            static _ => AdminCall.TellStaff("adtool_failed"));
    });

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
                AdminCall.TellStaff("adtool_failed");
            }
        },
        static _ => AdminCall.TellStaff("adtool_failed"));
}
