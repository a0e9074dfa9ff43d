/*
 * Leads to the lists of senders and receivers, which are one popup opened with different commands,
 * and to a statistic of the gifts. The statistic is asked for on the press, turned into lines of
 * text and shown as a message.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>The menu of the gifts that players give each other.</summary>
public sealed class ToolAdminGiftingEventPopup : AdminMenu
{
    public ToolAdminGiftingEventPopup()
        : base("adtool_gifting") => Groups =
    [
        new(null,
            new("adtool_gifting_statistic", PressGetGiftingStatistic),
            new("adtool_gifting_senders", PopupType.A_GetGiftingUserLeaderboard, AdminToolCommand.GetGiftingUserSendLeaderboard),
            new("adtool_gifting_receivers", PopupType.A_GetGiftingUserLeaderboard, AdminToolCommand.GetGiftingUserRecvLeaderboard)),
    ];

    /// <summary>How often each gift was given, and its part of all. The rows may come in any order, and without some.</summary>
    internal static string Tell(IEnumerable<GiftCountRow> rows)
    {
        var counts = new SortedDictionary<int, int>();
        int total = 0;
        foreach (var row in rows)
        {
            counts[row.GiftId] = row.Count;
            total += row.Count;
        }

        // The keys are sorted, so the last is the highest id. Counts of 1 for gift 0 and 3 for
        // gift 2 make a total of 4 and lines for 0, 1 and 2, where 1 has none. A total of zero
        // leaves only the first line, and Last isn't called on an empty set.
        var cards = total == 0 ? [] : Enumerable.Range(0, counts.Keys.Last() + 1);
        return AdminLines.Write([("adtool_all", AdminLines.Of(total)), .. cards.Select(id => ($"{LocalizationManager.GetText("report_card")} {id}", AdminLines.Part(counts.GetValueOrDefault(id), total)))]);
    }

    private static void PressGetGiftingStatistic() => new AdminCall(AdminToolCommand.GetGiftingStatistic) { [AdminKey.Skip] = 0, [AdminKey.Limit] = 200 }.Send(
        static answer => AdminCall.TellStaff(answer.ScriptData!.GetObjects(AdminKey.Rows) is { } rows ? Tell(rows.OfType<object?[]>().Select(GiftCountRow.Read)) : ""),
        static _ => PopupManager.TellError("popup_action_failed"));
}
