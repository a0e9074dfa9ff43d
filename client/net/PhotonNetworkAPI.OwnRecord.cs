using Velmora.Protocol;
using Velmora.Runtime;
using Code = Velmora.Protocol.PlayerParameterCode;
using Map = System.Collections.Generic.Dictionary<byte, object?>;

namespace Velmora.Client;

/// <summary>What changes of the player's own record while the game runs. All of an event is read before any of it is stored.</summary>
public sealed partial class PhotonNetworkAPI
{
    private static readonly RecordMap<UserBan> BanChanges = new RecordMap<UserBan>()
        .Value(Code.BanNormal, static _ => null, ReadBan, static (b, ban) => ChangeBan(b.BanNormal, ban, isShown: true))
        .Value(Code.BanChat, static _ => null, ReadBan, static (b, ban) => ChangeBan(b.BanChat, ban, isShown: false))
        .Value(Code.BanChatDevice, static _ => null, ReadDeviceBan, static (b, isBan) => b.BanChat.IsBan = isBan ?? b.BanChat.IsBan);

    /// <summary>The parts of the record that the server sends when they change, most of them in the same form as at the login.</summary>
    private RecordMap<ApplicationUser> OwnChanges => field ??= new RecordMap<ApplicationUser>()
        .And(Own(Code.DisplayName))
        .And(Own(Code.UserGifting))
        .And(Own(Code.UserCurrency))
        .And(Own(Code.UserEnergy))
        .Record(Code.UserStatistic, static u => u.UserStatistic, StatisticChanges)
        .And(Own(Code.UserEventItem)).Then(static _ => LoginPopup.CheckAnnouncementNotify())
        .Value(Code.MilestoneRewards, static _ => null, ReadHunt, (_, hunt) => ChangeHunt(hunt))
        .And(Own(Code.UserAchievement)).Then(static _ => LoginPopup.CheckAchievementNotify())
        .And(Own(Code.UserDailyQuest)).Then(static u => OwnedMarks.Mirror(Config, u.UserDailyQuest))
        .Then(static _ => LoginPopup.CheckTHGNotify())
        .And(Own(Code.UserTournamentStatistic))
        .And(Own(Code.UserTournamentInfo))
        .Record(Code.UserBan, static u => u.UserBan, BanChanges)
        .And(Own(Code.UserVip))
        .And(Own(Code.UserHunterGuild)).Then(static _ => LoginPopup.CheckTHGNotify())
        .And(Own(Code.UserRole)).Then(static u => CachedRole.Value = Data.IsLogInAs ? CachedRole.Value : u.UserRole)
        .Value(Code.GemPackPurchaseCounts, static _ => null, OwnedMarks.ReadPairs, static (_, counts) => CountPacks(counts))
        .And(Own(Code.UserPuzzle))
        .And(Own(Code.UserSpecialBundle))
        .And(Own(Code.IsCanShowFirstIAPOffer))
        .And(Own(Code.UserLuckyWheel))
        .And(Own(Code.TsDailyCoinBonus)).Then(static _ => LoginPopup.CheckTHGNotify());

    /// <summary>The clocks, and when the next things can be had.</summary>
    private static readonly RecordMap<DataCenter> TimeChanges = new RecordMap<DataCenter>()
        .And(DataCenter.Keys.Where(static k => k.Key != Code.UTCTimeMilliseconds))
        .Long(Code.UTCTimeMilliseconds, static d => d.UTCTimeMilliseconds, static (d, v) => d.UTCTimeMilliseconds = v);

    private static IEnumerable<IRecordKey<ApplicationUser>> Own(byte key) => ApplicationUser.Keys.Where(k => k.Key == key);

    /// <summary>Takes over whatever parts of the player's record an answer tells.</summary>
    internal void TakeRecord(Map told)
    {
        OwnedMarks.Changes.Merge(Config, told);
        OwnChanges.Merge(Data.applicationUser, told);
        TimeChanges.Merge(Data, told);
    }

    private void ChangeOwnRecord(CustomParameter e)
    {
        var user = Data.applicationUser;
        int items = user.UserEventItem.Item;
        TakeRecord(e.Parameters);
        TellListeners(e);
        if (user.UserEventItem.Item > items)
        {
            OnEventItemFound?.Invoke(user.UserEventItem.Item - items, e.GetCustomParameters(Code.UserEventItem)!.GetInt(Code.ItemToday));
        }

        if (e.GetCustomParameters(Code.UserSpecialBundle) is { } bundle && bundle.ContainsKey(Code.RewardUserSpecialBundles))
        {
            BuyBundle(user.UserSpecialBundle, bundle);
        }
    }

    /// <summary>Only the packs that are told of.</summary>
    private static void CountPacks((int Pack, int Count)[] counts)
    {
        var packs = Config.shopGemInAppPurchaseItems;
        foreach (var (pack, count) in counts.Where(c => c.Pack >= 0 && c.Pack < packs.Length))
        {
            packs[pack].IAPCount = count;
        }
    }

    private static void BuyBundle(UserSpecialBundle bundles, CustomParameter told)
    {
        if (!told.ContainsKey(Code.TsNextTimeReset))
        {
            bundles.TsNextTimeResetReward = CustomDateTime.Tomorrow0hMillitime(Data.CurrentMillitime);
        }

        FloatingTextController.ShowFloatingText("popup_bundles_purchase_successful");
    }

    /// <summary>
    /// Pigs caught now and in all, and the place in the season. In answers this key holds the whole progress as text, which <see cref="EventGoals"/>
    /// takes in.
    /// </summary>
    private static int[] ReadHunt(object? value) => value is string ? [] : WireValue.List(WireValue.Row(value, 3), WireValue.Int);

    private void ChangeHunt(int[] hunt)
    {
        if (hunt.Length == 0)
        {
            return;
        }

        Data.milestionRewardsData.pigCount = hunt[1];
        Data.OnUpdateEventProgress?.Invoke();
        OnUpdateKrostelEvent?.Invoke(hunt[0], hunt[1], hunt[2] + 1);
    }

    /// <summary>A ban is told whole or not at all.</summary>
    private static UserBan.Ban ReadBan(object? value)
    {
        var ban = new UserBan.Ban();
        UserBan.Ban.Keys.Fill(ban, WireValue.Of<Map>(value));
        return ban;
    }

    /// <summary>Whether this device is banned from chatting, whoever plays on it; null when another device is meant.</summary>
    private static bool? ReadDeviceBan(object? value)
    {
        var ban = new CustomParameter(WireValue.Of<Map>(value));
        var (isBan, device) = (ban.Need<bool>(Code.IsBan), ban.Need<string>(Code.Device));
        return device == DeviceName ? isBan : null;
    }

    private static void ChangeBan(UserBan.Ban stored, UserBan.Ban ban, bool isShown)
    {
        (stored.IsBan, stored.TsExpired, stored.Reason) = (ban.IsBan, ban.TsExpired, ban.Reason);
        if (isShown && ban.Holds(Data.CurrentMillitime))
        {
            PopupManager.ShowPopup(PopupType.Ban);
        }
    }
}
