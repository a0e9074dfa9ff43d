using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>How many reports the player may still send today, by the clock of this machine.</summary>
internal static class ReportLimits
{
    private const string NumberKey = "Report_Number";
    private const string NextTimeKey = "Report_NextTime";

    private static int Number => CustomDateTime.IsPutOff(Preferences.Current.GetLong(NextTimeKey)) ? Preferences.Current.GetInt(NumberKey) : 0;

    /// <summary>The key of the reason why this player can't be reported now; none if that is possible.</summary>
    public static string? Refuse(string userId) =>
        Number >= SharedRules.ReportsADay ? "general_report_reachlimit"
        : CustomDateTime.IsPutOff(Preferences.Current.GetLong(KeyOf(userId))) ? "general_report_alreadydid"
        : null;

    public static void CountReport(string userId)
    {
        long tomorrow = CustomDateTime.Tomorrow0hMillitime();
        Preferences.Current.Set(NumberKey, Number + 1);
        Preferences.Current.Set(NextTimeKey, tomorrow);
        Preferences.Current.Set(KeyOf(userId), tomorrow);
    }

    private static string KeyOf(string userId) => $"Report_{userId}";
}
