namespace Velmora.Client;

/// <summary>What belongs to the session: who plays, and what keeps players out.</summary>
public sealed partial class DataCenter
{
    /// <summary>The end of a repair, by the server's clock.</summary>
    public long TsRepairing { get; set; }

    /// <summary>The player has no account of the game's own yet, and is offered one at the main screen.</summary>
    public bool isShowPopupCreateDorvikAccount { get; set; }

    /// <summary>The player has not seen the main screen since the login.</summary>
    internal bool IsNewHere { get; set; }

    /// <summary>The server knows made-up accounts from elsewhere.</summary>
    public bool HasTestIdentities { get; set; }

    /// <summary>The newest login that was accepted, as long as it lasts.</summary>
    internal SessionStart? SessionStart
    {
        get;
        set
        {
            field = value;
            OnUpdateSession?.Invoke();
        }
    }

    internal Action? OnUpdateSession;

    /// <summary>Staff look at the game as another player. Neither that account nor their own, whose key lies on this device, changes by it.</summary>
    internal bool IsLogInAs => SessionStart?.IsLogInAs == true;

    /// <summary>The player who logged in last. A logout does not change it.</summary>
    internal string LastUserId { get; private set; } = "";

    /// <summary>Another player comes in than before: a feature forgets what it knows of the old one.</summary>
    internal event Action? OnOtherPlayer;

    /// <summary>Another player comes in than before: nothing of the old one may seem to be his.</summary>
    internal void BeginSession(string userId)
    {
        if (LastUserId.Length > 0 && LastUserId != userId)
        {
            applicationUser.Forget();
            TableSetManager.Forget();
            FinishedChapters = null;
            FriendDic.Clear();
            FriendsFind.Clear();
            BlockItemDic.Clear();
            MailItems.Clear();
            GiftingItems.Clear();
            mainLeaderboardItemDic.Clear();
            NotificationManager.instance.FriendCount = 0;
            (milestionRewardsData, playerEventCalendarCheckInData) = (new(), null);
            OnOtherPlayer?.Invoke();
        }

        LastUserId = userId;
    }
}
