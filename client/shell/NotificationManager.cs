namespace Velmora.Client;

/// <summary>How much waits for the player, where: the badges of all screens follow it. Every set is told, also of an equal count.</summary>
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

    public int AchievementDontCount { get; set => Store(ref field, value, OnUpdateAchievementDoneCount); }
    public int ChatNotSeeCount { get; set => Store(ref field, value, OnUpdateSocialCount); }
    public int NewsNotSeeCount { get; set => Store(ref field, value, OnUpdateMailCount); }
    public int THGDailyCoinBonusCount { get; set => Store(ref field, value, OnUpdateTHGCount); }
    public int THGMissionCount { get; set => Store(ref field, value, OnUpdateTHGCount); }
    public int TournamentCount { get; set => Store(ref field, value, OnUpdateTournamentNotify); }
    public int MailNotSeeCount { get; set => Store(ref field, value, OnUpdateMailCount); }
    public int FriendCount { get; set => Store(ref field, value, OnUpdateSocialCount); }
    public int AnnouncementCount { get; set => Store(ref field, value, OnUpdateAnnouncementCount); }
    public int GiftingCount { get; set => Store(ref field, value, OnUpdateGiftingCount); }

    /// <summary>Reads with the mails that were not seen; news is not part of it.</summary>
    public int MailCount { get => MailNotSeeCount + mailCount; set => Store(ref mailCount, value, OnUpdateMailCount); }

    public int THGCount => THGDailyCoinBonusCount + THGMissionCount;
    public int SocialCount => FriendCount;

    private static void Store(ref int count, int value, Action? told)
    {
        count = value;
        told?.Invoke();
    }
}
