using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>How many reports the player may still send today, by the clock of this machine.</summary>
internal static class ReportLimits
{
    private const int MostADay = 5;
    private const string NumberKey = "Report_Number";
    private const string NextTimeKey = "Report_NextTime";

    private static long Now => CustomDateTime.CurrentMillitime();
    private static long Tomorrow => CustomDateTime.Tomorrow0hMillitime();

    /// <summary>When the count begins anew.</summary>
    private static long NextTime => Preferences.Current.GetLong(NextTimeKey, Tomorrow);

    private static int Number => NextTime < Now ? 0 : Preferences.Current.GetInt(NumberKey);

    /// <summary>The key of the reason why this player can't be reported now; none if that is possible.</summary>
    public static string? Refuse(string userId) =>
        Number >= MostADay ? "general_report_reachlimit"
        : Now < Preferences.Current.GetLong(KeyOf(userId)) ? "general_report_alreadydid"
        : null;

    public static void Count(string userId)
    {
        var (number, next) = (Number, NextTime);
        Preferences.Current.Set(NumberKey, number + 1);
        Preferences.Current.Set(NextTimeKey, next < Now ? Tomorrow : next);
        Preferences.Current.Set(KeyOf(userId), Tomorrow);
    }

    private static string KeyOf(string userId) => $"Report_{userId}";
}
