using System.Globalization;

namespace Velmora.Client;

public enum SeasonPhase
{
    Upcoming,
    Open,
    Finished,
}

/// <summary>Where the ranked season stands.</summary>
public static class SeasonClock
{
    /// <summary>Nobody starts to look for a table in the last moment of a season, in ms.</summary>
    private const int LastMoment = 2_000;

    public static SeasonPhase Current => At(Data.CurrentMillitime, Data.Rank.Start, Data.Rank.Stop);

    private static DataCenter Data => GameManager.instance.dataCenter;

    public static SeasonPhase At(long now, long start, long stop) =>
        now < start && now < stop ? SeasonPhase.Upcoming
        : now <= stop - LastMoment ? SeasonPhase.Open
        : SeasonPhase.Finished;

    /// <summary>The time to the next change, or that there is none.</summary>
    public static string Remaining(SeasonPhase phase)
    {
        if (phase == SeasonPhase.Finished)
        {
            return LocalizationManager.GetText("rank_play_finished_txt");
        }

        var left = Data.Rank.Left;
        return LocalizationManager.GetText("rank_play_remaining_txt")
            .Replace("#day", left.Days.ToString("00", CultureInfo.CurrentCulture), StringComparison.Ordinal)
            .Replace("#hour", left.Hours.ToString("00", CultureInfo.CurrentCulture), StringComparison.Ordinal)
            .Replace("#minute", left.Minutes.ToString("00", CultureInfo.CurrentCulture), StringComparison.Ordinal);
    }
}
