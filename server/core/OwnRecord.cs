using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>
/// The one place that writes a player's own record for the wire, each value in the exact kind that the client reads. The
/// login reply holds all of it; later, <see cref="Account.Tell"/> sends the parts that changed.
/// </summary>
public static class OwnRecord
{
    /// <summary>The rating of who has not played enough ranked hands for a rank.</summary>
    private const int NotPlaced = -10_000;

    private static readonly byte[] Everything =
    [
        Key.UserId, Key.Username, Key.DisplayName, Key.Fullname, Key.UserExternal, Key.UserAvatar, Key.UserCurrency, Key.UserEnergy, Key.UserRole, Key.UserSex,
        Key.UserVip, Key.UserTitle, Key.TsBirthday, Key.Bio, Key.City, Key.UserPhoneNumber, Key.UserEmail, Key.UserStatistic, Key.TsDailyCoinBonus, Key.TsCoinRefill,
        Key.UserAchievement, Key.UserHunterGuild, Key.UserDailyQuest, Key.UserEventItem, Key.OwnedEmoji, Key.AvatarFrame, Key.UserPuzzle, Key.OwnedBadges,
        Key.UserBadgeEquip, Key.ReferralCode, Key.UserReferralCode, Key.UserTournamentStatistic, Key.UserTournamentInfo, Key.UserGifting, Key.GemPackPurchaseCounts,
        Key.TsNextTimeRewardVideoCoin, Key.TsNextTimeRewardVideoGem, Key.TsNextTimeRewardVideoCoinInLobby, Key.TsNextTimeRewardVideoEnergy,
        Key.TsNextTimeRewardVideoInHome, Key.ResetBonusEnergy, Key.UserSpecialBundle, Key.UserBan, Key.UserLuckyWheel, Key.IsRate, Key.IsShowAnnihilation,
        Key.IsCanShowFirstIAPOffer, Key.LastTimePurchase, Key.WeeklyGemPack, Key.MonthlyGemPack, Key.DailyChest,
        Key.UserSelectAvatarItemJson, Key.UserAvatarFrameItemJson,
    ];

    public static Dictionary<byte, object?> All(Account a)
    {
        var map = Parts(a, Everything);

        // Only here: when it comes later, the client takes it for a change of rank, which it finds out by itself.
        ((Dictionary<byte, object?>)map[Key.UserStatistic]!)[Key.OldMMR] = a.Read(PlayerRecords.Statistic).OldMMR;
        return map;
    }

    /// <summary>What a player has none of is left out.</summary>
    public static Dictionary<byte, object?> Parts(Account a, params ReadOnlySpan<byte> keys)
    {
        var map = new Dictionary<byte, object?>();
        foreach (byte key in keys)
        {
            if (Part(a, key) is { } value)
            {
                map[key] = value;
            }
        }

        return map;
    }

    private static object? Part(Account a, byte key)
    {
        var profile = a.Read(PlayerRecords.Profile);
        var reward = a.Read(PlayerRecords.Reward);
        var offer = a.Read(PlayerRecords.Offer);
        return key switch
        {
            Key.UserId => a.Id,
            Key.Username => a.Username ?? "",
            Key.DisplayName => a.DisplayName,
            Key.Fullname => profile.Fullname,
            Key.UserExternal => External(a.Read(PlayerRecords.External)),
            Key.UserAvatar => Map((Key.AvatarType, (byte)profile.AvatarType), (Key.Value, profile.Avatar)),
            Key.UserCurrency => Currency(a),
            Key.UserEnergy => Energy(a.Read(PlayerRecords.Energy)),
            Key.UserRole => a.Role.ToString(),
            Key.UserSex => profile.Sex.ToString(),
            Key.UserVip => Map((Key.Exp, (int)a[CurrencyType.VipExp]), (Key.FreeSpinAmountVipWheel, reward.VipWheelFreeSpins)),
            Key.UserTitle => profile.Title,
            Key.TsBirthday => profile.TsBirthday,
            Key.Bio => profile.Bio,
            Key.City => profile.City,
            Key.UserPhoneNumber => Proven(profile.PhoneNumber),
            Key.UserEmail => Proven(profile.Email),
            Key.UserStatistic => Statistic(a, a.Read(PlayerRecords.Statistic)),
            Key.TsDailyCoinBonus => reward.TsDailyCoinBonus,
            Key.TsCoinRefill => reward.TsCoinRefill,
            Key.UserAchievement => Achievement(a.Read(PlayerRecords.Achievement)),
            Key.UserHunterGuild => Map((Key.PigSkin, a.Read(PlayerRecords.Quest).GuildPigSkin)),
            Key.UserDailyQuest => Quests(a.Read(PlayerRecords.Quest)),
            Key.UserEventItem => EventItem(a.Read(PlayerRecords.Event)),
            Key.OwnedEmoji => List(a.Read(PlayerRecords.Owned).Emoji),
            Key.AvatarFrame => profile.AvatarFrame,
            Key.UserPuzzle => Map((Key.Result, a.Read(PlayerRecords.Event).Puzzles.Select(Puzzle).ToArray())),
            Key.OwnedBadges => List(a.Read(PlayerRecords.Owned).Badges),
            Key.UserSelectAvatarItemJson => List(a.Read(PlayerRecords.Owned).Portraits),
            Key.UserAvatarFrameItemJson => List(a.Read(PlayerRecords.Owned).Frames),
            Key.UserBadgeEquip => profile.Badges.Select(static (badge, slot) => (object?)new object?[] { slot, badge }).ToArray(),
            Key.ReferralCode => a.Id,
            Key.UserReferralCode => Map((Key.ReferralCode, profile.ReferredBy), (Key.UserId, profile.ReferredBy)),
            Key.UserTournamentStatistic => TournamentStatistic(a.Read(PlayerRecords.Tournament)),
            Key.UserTournamentInfo => TournamentInfo(a.Read(PlayerRecords.Tournament)),
            Key.UserGifting => Map((Key.GiftingPoint, a.Read(PlayerRecords.Event).GiftingPoint)),
            Key.GemPackPurchaseCounts => offer.GemPacks.Select(static pack => (object?)new object?[] { pack.Key, pack.Value }).ToArray(),
            Key.TsNextTimeRewardVideoCoin => reward.TsVideoCoin,
            Key.TsNextTimeRewardVideoGem => reward.TsVideoGem,
            Key.TsNextTimeRewardVideoCoinInLobby => reward.TsVideoCoinInLobby,
            Key.TsNextTimeRewardVideoEnergy => reward.TsVideoEnergy,
            Key.TsNextTimeRewardVideoInHome => reward.TsVideoInHome,
            Key.ResetBonusEnergy => Map((Key.BonusCount, reward.VideoEnergyCount), (Key.TsNextTimeReset, reward.TsVideoEnergyReset)),
            Key.UserSpecialBundle => Map((Key.CurrentId, offer.BundleId), (Key.RewardUserSpecialBundles, List(offer.BoughtBundles)), (Key.TsNextTimeReset, offer.TsBundleReset)),
            Key.UserBan => Map((Key.BanNormal, Ban(a.Read(PlayerRecords.Ban).Normal)), (Key.BanChat, Ban(a.Read(PlayerRecords.Ban).Chat))),
            Key.UserLuckyWheel => Map((Key.TsNextTimeFreeSpin, reward.TsFreeSpin), (Key.TsNextTimeRewardSpin, reward.TsRewardSpin)),
            Key.IsRate => profile.IsRate,
            Key.IsShowAnnihilation => profile.IsShowAnnihilation,
            Key.IsCanShowFirstIAPOffer => offer.IsCanShowFirstIAPOffer,
            Key.LastTimePurchase => offer.TsFirstIAPOffer,
            Key.WeeklyGemPack => ClaimedPack(offer.Weekly),
            Key.MonthlyGemPack => ClaimedPack(offer.Monthly),
            Key.DailyChest => offer.Daily == null ? null : Map((PackKey.Items, offer.Daily.Select(DailyItem).ToArray())),
            _ => throw new ArgumentException($"Key {key} is no part of a player's own record."),
        };
    }

    private static Dictionary<byte, object?> External(ExternalRecord x) => Map(
        (Key.GoogleId, x.GoogleId), (Key.AppleId, x.AppleId), (Key.GoogleUserId, x.GoogleUserId), (Key.FacebookId, x.FacebookId));

    private static Dictionary<byte, object?> Currency(Account a) => Map(
        (Key.Coin, a[CurrencyType.Coin]),
        (Key.Gem, (int)a[CurrencyType.Gem]),
        (Key.Trophy, (int)a[CurrencyType.Trophy]),
        (Key.VipCoin, (int)a[CurrencyType.VipCoin]),
        (Key.PigSkin, (int)a[CurrencyType.PigSkin]),
        (Key.Key, (int)a[CurrencyType.Key]));

    private static Dictionary<byte, object?> Energy(EnergyRecord x) => Map(
        (Key.MaxEnergy, x.Max), (Key.TsLastUpdate, x.TsFull), (Key.BonusEnergy, x.Bonus), (Key.BonusMaxEnergy, x.BonusMax), (Key.BonusRefill, x.BonusRefill));

    private static Dictionary<byte, object?> Proven(ProfileRecord.Proven x) => Map((Key.Value, x.Value), (Key.IsConfirmed, x.IsConfirmed));

    private static Dictionary<byte, object?> Statistic(Account a, StatisticRecord x) => Map(
        (Key.MMR, x.IsPlaced ? (int)a[CurrencyType.MMR] : NotPlaced),
        (Key.VessokCount, x.Vessok),
        (Key.HoldPigCount, x.HoldPig),
        (Key.WinCount, x.Win),
        (Key.LoseCount, x.Lose),
        (Key.RankBattleCount, x.RankBattle),
        (Key.RankWinCount, x.RankWin));

    private static Dictionary<byte, object?> Achievement(AchievementRecord x) => Map(
        (Key.Vessok, x.Vessok),
        (Key.BattleCount, x.BattleCount),
        (Key.CatchPig, x.CatchPig),
        (Key.FirstWin, x.FirstWin),
        (Key.GoWhite, x.GoWhite),
        (Key.GainCoin, x.GainCoin),
        (Key.SpendGem, x.SpendGem),
        (Key.TournamentWin, x.TournamentWin),
        (Key.HighestMMR, x.HighestMMR),
        (Key.AchievementProgress, x.Done.Select(static pair => (object?)List(pair)).ToArray()));

    /// <summary>Each quest has a counter with its done flag behind it, and two flags for the rewards taken.</summary>
    private static Dictionary<byte, object?> Quests(QuestRecord x)
    {
        var map = Map((Key.AllDIsDone, x.All.IsDone), (Key.TsNextDaily, x.TsNextDaily), (Key.TsNextWeekly, x.TsNextWeekly));
        for (int i = 0; i < x.Quests.Length; i++)
        {
            map[(byte)(Key.LoginD0 + (2 * i))] = x.Quests[i].Count;
            map[(byte)(Key.LoginD0IsDone + (2 * i))] = x.Quests[i].IsDone;
            map[(byte)(2 * i)] = x.Quests[i].IsDoneNormal;
            map[(byte)((2 * i) + 1)] = x.Quests[i].IsDoneX2;
        }

        map[QuestKey.AllIsDoneNormal] = x.All.IsDoneNormal;
        map[QuestKey.AllIsDoneX2] = x.All.IsDoneX2;
        return map;
    }

    private static Dictionary<byte, object?> EventItem(EventRecord x) => Map(
        (Key.Item, x.Item), (Key.TotalItem, x.TotalItem), (Key.RewardUserEventItems, List(x.ItemRewards)), (Key.TsNextTimeReset, x.TsItemReset));

    private static object? Puzzle(EventRecord.Puzzle x) => new object?[] { x.Id, x.PlayCount, x.HighestTimer, x.StarId, x.TsNextTimeReset };

    private static Dictionary<byte, object?> TournamentStatistic(TournamentRecord x) => Map(
        (Key.BattleCount, x.BattleCount), (Key.TopWin, x.TopWin), (Key.WinCount, x.WinCount), (Key.TopCoinWin, x.TopCoinWin));

    private static Dictionary<byte, object?> TournamentInfo(TournamentRecord x) => Map(
        (Key.Chip, x.Chip), (Key.Point, x.Point), (Key.TsLastRegister, x.TsLastRegister), (Key.RegisterCount, x.RegisterCount));

    private static Dictionary<byte, object?> Ban(BanRecord.Ban x) => Map((Key.IsBan, x.IsBan), (Key.TsExpired, x.TsExpired), (Key.Reason, x.Reason));

    private static Dictionary<byte, object?>? ClaimedPack(OfferRecord.ClaimedPack? x) => x == null ? null : Map(
        (PackKey.LastTimePurchase, x.LastTimePurchase), (PackKey.NextTimeCanClaim, x.NextTimeCanClaim), (PackKey.Status, x.Status), (PackKey.FinalTimeClaim, x.FinalTimeClaim));

    private static object? DailyItem(OfferRecord.DailyItem x) => Map(
        (PackKey.ItemId, x.Id), (PackKey.Status, x.Status), (PackKey.ItemLastTimePurchase, x.LastTimePurchase));

    private static object?[] List(IEnumerable<int> numbers) => [.. numbers];

    private static Dictionary<byte, object?> Map(params ReadOnlySpan<(byte Key, object? Value)> entries)
    {
        var map = new Dictionary<byte, object?>(entries.Length);
        foreach (var (key, value) in entries)
        {
            map[key] = value;
        }

        return map;
    }
}
