using System.Text.Json.Serialization;
using Velmora.Protocol;

namespace Velmora.Server;

// The records of a player that travel with every login. All times are by the server's clock.

/// <summary>Who a player says to be, and how the player looks to others.</summary>
public sealed class ProfileRecord
{
    public const string UsualTableSet = "TableSet_Default";

    public string Fullname { get; set; } = "";
    public UserSex Sex { get; set; }
    public long TsBirthday { get; set; }
    public string Bio { get; set; } = "";
    public string City { get; set; } = "";
    public Proven PhoneNumber { get; set; } = new();
    public Proven Email { get; set; } = new();
    public UserAvatarType AvatarType { get; set; }

    /// <summary>The number of a built-in portrait, or where another one is found.</summary>
    public string Avatar { get; set; } = "0";
    public int AvatarFrame { get; set; }
    public byte Title { get; set; }

    /// <summary>How tables and cards look to the player.</summary>
    public string TableSet { get; set; } = UsualTableSet;

    /// <summary>The badge in each of the four slots; -1 is none.</summary>
    public int[] Badges { get; set; } = [-1, -1, -1, -1];

    /// <summary>The player who brought this one along.</summary>
    public string ReferredBy { get; set; } = "";
    public bool IsRate { get; set; }
    public bool IsShowAnnihilation { get; set; }

    /// <summary>Something that the player told and may have proven.</summary>
    public sealed class Proven
    {
        public string Value { get; set; } = "";
        public bool IsConfirmed { get; set; }
    }
}

/// <summary>The accounts elsewhere that open this one too.</summary>
public sealed class ExternalRecord
{
    public string GoogleId { get; set; } = "";
    public string AppleId { get; set; } = "";
    public string GoogleUserId { get; set; } = "";
    public string FacebookId { get; set; } = "";
}

/// <summary>What a player owns beyond the balances, by number.</summary>
public sealed class OwnedRecord
{
    public const int FreePortraits = 8;

    public SortedSet<int> Emoji { get; set; } = [0];
    public SortedSet<int> Badges { get; set; } = [];

    /// <summary>The built-in portraits; the first ones belong to everybody.</summary>
    public SortedSet<int> Portraits { get; set; } = [.. Enumerable.Range(0, FreePortraits)];
    public SortedSet<int> Frames { get; set; } = [0];
    public HashSet<string> TableSets { get; set; } = [ProfileRecord.UsualTableSet];
}

/// <summary>The results of all games.</summary>
public sealed class StatisticRecord
{
    /// <summary>The rating that the shown rank follows from.</summary>
    public int OldMMR { get; set; }

    /// <summary>Has played enough ranked hands to have a rank.</summary>
    public bool IsPlaced { get; set; }
    public int Vessok { get; set; }
    public int HoldPig { get; set; }
    public int Win { get; set; }
    public int Lose { get; set; }
    public int RankBattle { get; set; }
    public int RankWin { get; set; }
}

/// <summary>What counts for the achievements.</summary>
public sealed class AchievementRecord
{
    public int Vessok { get; set; }
    public int BattleCount { get; set; }
    public int CatchPig { get; set; }
    public int FirstWin { get; set; }
    public int GoWhite { get; set; }
    public long GainCoin { get; set; }
    public int SpendGem { get; set; }
    public int TournamentWin { get; set; }
    public int HighestMMR { get; set; }

    /// <summary>The achievements whose reward was taken: group and place in it.</summary>
    public List<int[]> Done { get; set; } = [];
}

/// <summary>The quests, each with its place among a player's counters.</summary>
public enum QuestType
{
    LoginD0,
    RewardVideoD0,
    CardCountD0,
    BasicD0,
    FirstWinW0,
    WinRankD1,
    GoWhiteW1,
    VessokD2,
    CatchPigD2,
    WinTournamentW2,
}

/// <summary>The quests of the day and of the week.</summary>
public sealed class QuestRecord
{
    /// <summary>By <see cref="QuestType"/>.</summary>
    public Quest[] Quests { get; set; } = [.. Enum.GetValues<QuestType>().Select(static _ => new Quest())];

    /// <summary>The reward for having done them all.</summary>
    public Quest All { get; set; } = new();
    public long TsNextDaily { get; set; }
    public long TsNextWeekly { get; set; }
    public int GuildPigSkin { get; set; }

    public sealed class Quest
    {
        public int Count { get; set; }
        public bool IsDone { get; set; }
        public bool IsDoneNormal { get; set; }
        public bool IsDoneX2 { get; set; }
    }
}

/// <summary>The energy that ranked games take.</summary>
public sealed class EnergyRecord
{
    public int Max { get; set; } = 100;

    /// <summary>When the energy is full again.</summary>
    public long TsFull { get; set; }
    public int Bonus { get; set; }
    public int BonusMax { get; set; }

    /// <summary>Milliseconds that each point comes back sooner.</summary>
    public int BonusRefill { get; set; }
}

/// <summary>When each free reward can be had again.</summary>
public sealed class RewardRecord
{
    public long TsDailyCoinBonus { get; set; }
    public long TsCoinRefill { get; set; }
    public long TsVideoCoin { get; set; }
    public long TsVideoGem { get; set; }
    public long TsVideoCoinInLobby { get; set; }
    public long TsVideoEnergy { get; set; }

    /// <summary>Never 0: that hides the reward on the main screen.</summary>
    public long TsVideoInHome { get; set; } = 1;
    public int VideoEnergyCount { get; set; }
    public long TsVideoEnergyReset { get; set; }
    public long TsFreeSpin { get; set; }
    public long TsRewardSpin { get; set; }
    public int VipWheelFreeSpins { get; set; }
}

/// <summary>What a player has done in the events of the season.</summary>
public sealed class EventRecord
{
    public int Item { get; set; }
    public int TotalItem { get; set; }

    /// <summary>How often each reward was taken.</summary>
    public int[] ItemRewards { get; set; } = [];
    public long TsItemReset { get; set; }
    public int GiftingPoint { get; set; }
    public List<Puzzle> Puzzles { get; set; } = [];

    public sealed class Puzzle
    {
        public byte Id { get; set; }
        public int PlayCount { get; set; }
        public int HighestTimer { get; set; }
        public int StarId { get; set; }
        public long TsNextTimeReset { get; set; }
    }
}

/// <summary>The tournaments: the running one and all together.</summary>
public sealed class TournamentRecord
{
    public int Chip { get; set; }
    public int Point { get; set; }
    public long TsLastRegister { get; set; }
    public int RegisterCount { get; set; }
    public int BattleCount { get; set; }
    public int TopWin { get; set; }
    public int WinCount { get; set; }
    public long TopCoinWin { get; set; }
}

/// <summary>What a player has bought from the changing offers of the shop.</summary>
public sealed class OfferRecord
{
    /// <summary>How often each gem pack was bought, by its place in the shop.</summary>
    public SortedDictionary<int, int> GemPacks { get; set; } = [];
    public bool IsCanShowFirstIAPOffer { get; set; }
    public long TsFirstIAPOffer { get; set; } = -1;
    public int BundleId { get; set; }
    public int[] BoughtBundles { get; set; } = [];
    public long TsBundleReset { get; set; }

    /// <summary>None before the shop offers them.</summary>
    public ClaimedPack? Weekly { get; set; }
    public ClaimedPack? Monthly { get; set; }
    public List<DailyItem>? Daily { get; set; }

    /// <summary>A pack that is bought once and then claimed day by day.</summary>
    public sealed class ClaimedPack
    {
        public string Status { get; set; } = "None";
        public long LastTimePurchase { get; set; }
        public long NextTimeCanClaim { get; set; }
        public long FinalTimeClaim { get; set; }
    }

    public sealed class DailyItem
    {
        public string Id { get; set; } = "";
        public string Status { get; set; } = "None";
        public long LastTimePurchase { get; set; }
    }
}

/// <summary>From what a player is shut out.</summary>
public sealed class BanRecord
{
    /// <summary>As the end of a ban: never.</summary>
    public const long Forever = long.MinValue;

    public Ban Normal { get; set; } = new();
    public Ban Chat { get; set; } = new();

    public sealed class Ban
    {
        public bool IsBan { get; set; }
        public long TsExpired { get; set; }
        public string Reason { get; set; } = "";

        public bool Holds(long now) => IsBan && (TsExpired == Forever || now < TsExpired);
    }
}

/// <summary>The kinds of these records.</summary>
public static class PlayerRecords
{
    public static readonly Document<ProfileRecord> Profile = new("profile", PlayerJson.Default.ProfileRecord);
    public static readonly Document<ExternalRecord> External = new("external", PlayerJson.Default.ExternalRecord);
    public static readonly Document<OwnedRecord> Owned = new("owned", PlayerJson.Default.OwnedRecord);
    public static readonly Document<StatisticRecord> Statistic = new("statistic", PlayerJson.Default.StatisticRecord);
    public static readonly Document<AchievementRecord> Achievement = new("achievement", PlayerJson.Default.AchievementRecord);
    public static readonly Document<QuestRecord> Quest = new("quest", PlayerJson.Default.QuestRecord);
    public static readonly Document<EnergyRecord> Energy = new("energy", PlayerJson.Default.EnergyRecord);
    public static readonly Document<RewardRecord> Reward = new("reward", PlayerJson.Default.RewardRecord);
    public static readonly Document<EventRecord> Event = new("event", PlayerJson.Default.EventRecord);
    public static readonly Document<TournamentRecord> Tournament = new("tournament", PlayerJson.Default.TournamentRecord);
    public static readonly Document<OfferRecord> Offer = new("offer", PlayerJson.Default.OfferRecord);
    public static readonly Document<BanRecord> Ban = new("ban", PlayerJson.Default.BanRecord);
}

[JsonSerializable(typeof(ProfileRecord))]
[JsonSerializable(typeof(ExternalRecord))]
[JsonSerializable(typeof(OwnedRecord))]
[JsonSerializable(typeof(StatisticRecord))]
[JsonSerializable(typeof(AchievementRecord))]
[JsonSerializable(typeof(QuestRecord))]
[JsonSerializable(typeof(EnergyRecord))]
[JsonSerializable(typeof(RewardRecord))]
[JsonSerializable(typeof(EventRecord))]
[JsonSerializable(typeof(TournamentRecord))]
[JsonSerializable(typeof(OfferRecord))]
[JsonSerializable(typeof(BanRecord))]
internal sealed partial class PlayerJson : JsonSerializerContext;
