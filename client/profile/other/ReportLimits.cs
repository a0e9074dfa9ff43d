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

    public static void Count(string userId) => Store(Number + 1, userId, Tomorrow);

    /// <summary>Takes back what <see cref="Count"/> has noted.</summary>
    public static void Forget(string userId) => Store(Math.Max(0, Number - 1), userId, 0);

    private static void Store(int number, string userId, long until)
    {
        long next = NextTime;
        Preferences.Current.Set(NumberKey, number);
        Preferences.Current.Set(NextTimeKey, next < Now ? Tomorrow : next);
        Preferences.Current.Set(KeyOf(userId), until);
    }

    private static string KeyOf(string userId) => $"Report_{userId}";
}
