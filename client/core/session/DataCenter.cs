using Velmora.Protocol;
using Velmora.Runtime;
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>
/// What the client knows while it runs: the player, the server's two clocks, the social lists and the windows of the events.
/// The lists' events are raised by whoever changes them.
/// </summary>
public sealed partial class DataCenter
{
    /// <summary>The seconds that a maintenance takes where nothing else is said.</summary>
    public const int UsualMaintenance = 3600;

    /// <summary>What a login tells beside the player's own record.</summary>
    public static readonly RecordMap<DataCenter> Keys = new RecordMap<DataCenter>()
        .Long(Code.TsClose, static d => d.TsClose, static (d, v) => d.TsClose = v).Or(0)
        .Int(Code.EstimateMaintenanceTime, static d => d.EstimateMaintenanceTimeInSeconds, static (d, v) => d.EstimateMaintenanceTimeInSeconds = v).OrKept()
        .Long(Code.CurrentMillitime, static d => d.CurrentMillitime, static (d, v) => d.SetCurrentMillitime(v))
        .Long(Code.UTCTimeMilliseconds, static d => d.UTCTimeMilliseconds, static (d, v) => d.UTCTimeMilliseconds = d.UTCLoginTimeMiliseconds = v).OrKept()
        .Long(Code.TsCoinRefill, static d => d.TsCoinRefill, static (d, v) => d.TsCoinRefill = v).OrKept()
        .Long(Code.TsNextTimeRewardVideoCoin, static d => d.TsNextTimeRewardVideoCoin, static (d, v) => d.TsNextTimeRewardVideoCoin = v)
        .Long(Code.TsNextTimeRewardVideoGem, static d => d.TsNextTimeRewardVideoGem, static (d, v) => d.TsNextTimeRewardVideoGem = v)
        .Long(Code.TsNextTimeRewardVideoCoinInLobby, static d => d.TsNextTimeRewardVideoCoinInLobby, static (d, v) => d.TsNextTimeRewardVideoCoinInLobby = v).OrKept()
        .Long(Code.TsNextTimeRewardVideoEnergy, static d => d.TsNextTimeRewardVideoEnergy, static (d, v) => d.TsNextTimeRewardVideoEnergy = v).OrKept()
        .Long(Code.TsNextTimeRewardVideoInHome, static d => d.TsNextTimeRewardVideoInHome, static (d, v) => d.TsNextTimeRewardVideoInHome = v).OrKept()
        .Record(Code.ResetBonusEnergy, static d => d, new RecordMap<DataCenter>()
            .Int(Code.BonusCount, static d => d.BonusCountVideoEnergy, static (d, v) => d.BonusCountVideoEnergy = v)
            .Int(Code.VideoCount, static d => d.VideoCount, static (d, v) => d.VideoCount = v)
            .Long(Code.TsNextTimeReset, static d => d.TsNextTimeResetVideoEnergy, static (d, v) => d.TsNextTimeResetVideoEnergy = v)).OrKept();

    private readonly RunningClock vietnamClock = new();
    private readonly RunningClock utcClock = new();

    public Action? OnUpdateFriendDic;
    public Action? OnUpdateFriendsFind;
    public Action? OnUpdateBlockDic;
    public Action? OnUpdateMailItems;
    public Action? OnUpdateGiftingItems;
    public Action? OnUpdateNewsMessageItem;
    public Action? OnUpdateMMRMemberDic;
    public Action? OnUpdateTrophiesMemberDic;
    public Action? OnUpdateGiftingMemberDic;

    /// <summary>Raised by whoever changes <see cref="IsMatching"/>.</summary>
    public Action? OnUpdateMatchMaking;

    public ApplicationUser applicationUser { get; } = new();

    /// <summary>
    /// The server's clock: the wall time of Vietnam (UTC+7) in epoch milliseconds. Nearly every time that the server tells is by
    /// this clock; compare it with no other.
    /// </summary>
    public long CurrentMillitime => vietnamClock.Milliseconds;

    /// <summary>True UTC in epoch milliseconds, as the server knows it: for the few times that are told in UTC.</summary>
    public long UTCTimeMilliseconds { get => utcClock.Milliseconds; set => utcClock.Milliseconds = value; }

    /// <summary>The server has told its time in this run of the game.</summary>
    public bool HasServerTime => utcClock.IsSet;

    /// <summary>True UTC at the login.</summary>
    public long UTCLoginTimeMiliseconds { get; set; }

    /// <summary>Friends and those who asked to be, by user id.</summary>
    public Dictionary<string, FriendItem> FriendDic { get; } = [];

    /// <summary>What the search for friends has found.</summary>
    public List<FriendItem> FriendsFind { get; } = [];
    public Dictionary<string, BlockItem> BlockItemDic { get; } = [];

    public bool IsFriend(string userId) => FriendDic.GetValueOrDefault(userId)?.Status == FriendStatus.Ok;

    /// <summary>The player does not want to hear from this one. Administrators are always heard.</summary>
    public bool IsSilenced(string userId) => BlockItemDic.GetValueOrDefault(userId) is { UserRole: not UserRole.Administrator };

    public List<MailItem> MailItems { get; } = [];
    public List<GiftingItem> GiftingItems { get; } = [];
    public List<NewsMessageItem> NewsMessageItemLst { get; } = [];

    /// <summary>The ratings of those who chat, by user id.</summary>
    public Dictionary<string, MMRMember> MMRMemberDic { get; } = [];
    public SocialTopItem MineTrophiesMember { get; } = new();
    public Dictionary<string, SocialTopItem> TrophiesMemberDic { get; } = [];
    public SocialTopItem MineGiftingMember { get; } = new();
    public Dictionary<string, SocialTopItem> GiftingMemberDic { get; } = [];
    public Dictionary<LeaderboardType, MainLeaderboardItem> mainLeaderboardItemDic { get; } = [];

    /// <summary>When the server closes, by its clock; 0 is never.</summary>
    public long TsClose { get; set; }

    /// <summary>How long it will be closed; 0 when nobody knows.</summary>
    public int EstimateMaintenanceTimeInSeconds { get; set; } = UsualMaintenance;

    // When the next video earns something, by the server's clock.
    public long TsNextTimeRewardVideoCoin { get; set; }
    public long TsNextTimeRewardVideoGem { get; set; }
    public long TsNextTimeRewardVideoCoinInLobby { get; set; }
    public long TsNextTimeRewardVideoEnergy { get; set; }
    public long TsNextTimeRewardVideoInHome { get; set; }
    public int BonusCountVideoEnergy { get; set; }

    /// <summary>How many videos were watched since the counters last began anew, see <see cref="TsNextTimeResetVideoEnergy"/>.</summary>
    public int VideoCount { get; set; }
    public long TsNextTimeResetVideoEnergy { get; set; }
    public long TsCoinRefill { get; set; }

    /// <summary>The player waits for an opponent.</summary>
    public bool IsMatching { get; set; }

    /// <summary>Since when, by <see cref="Loop.Time"/>.</summary>
    public double StartMatchingAtFloat { get; set; }

    public void SetCurrentMillitime(long milliseconds) => vietnamClock.Milliseconds = milliseconds;

    /// <summary>Called at a logout. Drops what belongs to the player alone; friends and blocked players stay until the next login.</summary>
    public void Logout()
    {
        TsClose = 0;
        SessionStart = null;
        applicationUser.Reset();
        IsMatching = false;
        OnUpdateMatchMaking?.Invoke();
        NotificationManager.instance.MailNotSeeCount = 0;
        MailItems.Clear();
        GiftingItems.Clear();
    }
}
