using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Counts anew what waits for the player; the badges follow. Call them whenever something has changed, as often as you like.</summary>
public static partial class LoginPopup
{
    private static NotificationManager Badges => NotificationManager.instance;

    /// <summary>The preference that holds the start of the last tournament that the player has looked at.</summary>
    public static string TournamentSeenKey => "TournamnetNotiAt" + (GameManager.instance.serverConfig.previewMode ? "_preview" : "_live");

    /// <summary>What is counted for each achievement, in their order.</summary>
    public static long[] AchievementCounts => Data.applicationUser.UserAchievement.Counts(Data.applicationUser.UserStatistic.RankBattleCount >= Config.winAfterMMR);

    public static void CheckMailNotify() => Badges.MailCount = BadgeCounts.Mails(Data.MailItems);

    public static void CheckNewsNotSeeCountNotify() =>
        Badges.NewsNotSeeCount = BadgeCounts.News(Data.NewsMessageItemLst, LocalizationManager.SystemLanguageShortCode, Preferences.Current.Has);

    public static void CheckGiftingCountNotify() => Badges.GiftingCount = BadgeCounts.Gifts(Data);

    public static void CheckAnnouncementNotify() =>
        Badges.AnnouncementCount = IngameManager.instance == null ? 0 : BoardTab.CountNews(static key => Preferences.Current.GetInt(key, -1));

    public static void CheckTourmanetNotify() => Badges.TournamentCount = BadgeCounts.Tournament(Data, Preferences.Current.GetLong(TournamentSeenKey));

    /// <summary>The player looks at the tournament: the badge calls again when its next phase begins.</summary>
    public static void SeeTournament()
    {
        if (BadgeCounts.Tournament(Data, Preferences.Current.GetLong(TournamentSeenKey)) > 0)
        {
            Preferences.Current.Set(TournamentSeenKey, BadgeCounts.PhaseOf(Data.Tournament, Data.CurrentMillitime));
            CheckTourmanetNotify();
        }
    }

    public static void CheckAchievementNotify() => Badges.AchievementDontCount = BadgeCounts.Achievements(Config.mainAchievementItems, AchievementCounts);

    public static void CheckTHGNotify()
    {
        Badges.THGDailyCoinBonusCount = Data.applicationUser.TsDailyCoinBonus < Data.CurrentMillitime ? 1 : 0;
        Badges.THGMissionCount = BadgeCounts.Missions(Config.mainHunterGuildItems[0].THGMissionItems, Config.DailyMissions(), Config.allTHGMissionItem, Data.applicationUser.UserDailyQuest);
    }
}
