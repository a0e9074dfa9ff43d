namespace Velmora.Client;

/// <summary>How much waits for the player in each place; the badges of all screens follow it. Every set raises its event, even with an equal count.</summary>
public sealed class NotificationManager
{
    private int mailCount;

    public static NotificationManager instance = null!;

    public Action? OnUpdateAchievementDoneCount;
    public Action? OnUpdateSocialCount;
    public Action? OnUpdateMailCount;
    public Action? OnUpdateTHGCount;
    public Action? OnUpdateTournamentNotify;
    public Action? OnUpdateAnnouncementCount;
    public Action? OnUpdateGiftingCount;

    public int AchievementDontCount { get; set => Observable.Set(ref field, value, OnUpdateAchievementDoneCount); }
    public int ChatNotSeeCount { get; set => Observable.Set(ref field, value, OnUpdateSocialCount); }
    public int NewsNotSeeCount { get; set => Observable.Set(ref field, value, OnUpdateMailCount); }
    public int THGDailyCoinBonusCount { get; set => Observable.Set(ref field, value, OnUpdateTHGCount); }
    public int THGMissionCount { get; set => Observable.Set(ref field, value, OnUpdateTHGCount); }
    public int TournamentCount { get; set => Observable.Set(ref field, value, OnUpdateTournamentNotify); }
    public int MailNotSeeCount { get; set => Observable.Set(ref field, value, OnUpdateMailCount); }
    public int FriendCount { get; set => Observable.Set(ref field, value, OnUpdateSocialCount); }
    public int AnnouncementCount { get; set => Observable.Set(ref field, value, OnUpdateAnnouncementCount); }
    public int GiftingCount { get; set => Observable.Set(ref field, value, OnUpdateGiftingCount); }

    /// <summary>Reading it adds the mails that were not seen. News doesn't count.</summary>
    public int MailCount { get => MailNotSeeCount + mailCount; set => Observable.Set(ref mailCount, value, OnUpdateMailCount); }

    public int THGCount => THGDailyCoinBonusCount + THGMissionCount;
    public int SocialCount => FriendCount;
}
