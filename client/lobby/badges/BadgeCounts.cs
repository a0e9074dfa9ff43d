using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>How much waits for the player in each feature, from what the records and tables say.</summary>
public static class BadgeCounts
{
    /// <summary>Just after the end of the event the server still sorts its gifts.</summary>
    private const long GiftPause = 5000;

    /// <summary>
    /// Missions of the day whose reward can be taken. The one for having done all of them counts when no other is open. A mission that has
    /// just been reached says so, once.
    /// </summary>
    /// <param name="ofTheDay">All that the player has to do today.</param>
    public static int Missions(THGMissionItem[] missions, IEnumerable<THGMissionItem> ofTheDay, THGMissionItem all, UserDailyQuest quests)
    {
        all.ValueToDone = ofTheDay.Any(m => !m.IsDone && m.MainHunterGuildType <= quests.Tier) ? 1 : 0;
        int count = 0;
        foreach (var mission in missions.Union([all]).Where(static m => m is { IsRepairing: false, IsDone: false, ChildTHGMissionType: THGMissionType.Daily }))
        {
            bool isReached = (quests.Of(mission)?.Count ?? 0) >= mission.ValueToDone;
            bool isNews = isReached && !mission.NotifyIngame;
            mission.NotifyIngame = isReached;
            count += isReached ? 1 : 0;
            if (isNews)
            {
                mission.OnNotifyIngame?.Invoke();
            }
        }

        return count;
    }

    /// <summary>Achievements with a reward to take: one each, however many levels were reached.</summary>
    /// <param name="reached">What is counted for each, in their order.</param>
    public static int Achievements(MainAchievementItem[] rows, long[] reached)
    {
        int count = 0;
        foreach (var (i, row) in rows.Index())
        {
            long value = i < reached.Length ? reached[i] : 0;
            if (row.IsRepairing || !row.ChildAchievementItems.Any(level => !level.IsDone && value >= level.ValueToDone))
            {
                continue;
            }

            count++;
            var tell = row.HasNotifyGame ? null : row.OnNotifyIngame;
            (row.OnNotifyIngame, row.HasNotifyGame) = (null, true);
            tell?.Invoke();
        }

        return count;
    }

    public static int Mails(IEnumerable<MailItem> mails) => mails.Count(static m => !m.IsDelete && !(m.IsRead && m.IsRecv));

    /// <summary>Lines of news in the player's language that were not shown yet.</summary>
    public static int News(IEnumerable<NewsMessageItem> news, SystemLanguageShortCode language, Func<string, bool> wasShown) =>
        news.Count(n => n.LanguageShow == language && !n.IsRemove && !wasShown($"NEWS_{n.NewsId}"));

    public static int Gifts(DataCenter data) => VisibleGifts(data).Count(static g => !g.IsRecv);

    /// <summary>Gifts of the running season; after it those of the last two that were not opened.</summary>
    public static IEnumerable<GiftingItem> VisibleGifts(DataCenter data)
    {
        var (now, gifting) = (data.CurrentMillitime, data.GiftingEvent);
        bool isRunning = gifting.Start < now && now < gifting.Final;
        bool isPause = !isRunning && gifting.Start <= now && now <= gifting.Final + GiftPause;
        return !gifting.IsInit || isPause ? [] : data.GiftingItems.Where(g => !g.IsDelete && (isRunning ? g.Season == gifting.Season : !g.IsRecv && g.Season >= gifting.Season - 1 && g.Season <= gifting.Season));
    }

    /// <summary>1 from when the registration opens, and again from when the tournament starts, until the player has looked.</summary>
    /// <param name="seen">The start that the player has seen last.</param>
    public static int Tournament(DataCenter data, long seen)
    {
        var (now, tournament) = (data.CurrentMillitime, data.Tournament);
        long phase = PhaseOf(tournament, now);
        return tournament.IsInit && phase < now && seen != phase ? 1 : 0;
    }

    /// <summary>When play has begun; before that, when the registration opens.</summary>
    public static long PhaseOf(EventWindow tournament, long now) => tournament.Start < now ? tournament.Start : tournament.Watch;
}
