/*
 * Holds everything the client knows about its player and maps it to the protocol's parameter
 * codes. Keys is the table for both directions: it reads a field out when the record is written
 * and puts it back when the record is filled. Most parts are objects that are created once and
 * changed in place, so whoever holds one sees later values. Reset clears a chosen set of fields by
 * hand, while Forget runs a blank user through Keys, so a new field is covered by Forget only if
 * it has an entry there.
 */
using Velmora.Protocol;
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>
/// The player of this client. There is one record for the whole run: a login fills it, a logout empties it, and screens stay
/// subscribed to it.
/// </summary>
public sealed class ApplicationUser : UserBase
{
    /// <summary>
    /// Hides the base map of the same name and takes its entries in through And, so this one map
    /// covers both classes. Record entries have only a getter: the nested object is filled where it
    /// stands and must not be null. UserPuzzle and DailyChest pass the user itself to a small inner
    /// map, because their lists lie one level deeper, under Result and Items. The two FirstIAPOffer
    /// values go the other way and lie flat beside the user's own. The When on DailyChest guards
    /// its writer, which would otherwise be handed a null list.
    /// </summary>
    public static new readonly RecordMap<ApplicationUser> Keys = new RecordMap<ApplicationUser>()
        .And(UserBase.Keys)
        .Text(Code.Username, static u => u.Username, static (u, v) => u.Username = v)
        .Text(Code.Fullname, static u => u.Fullname, static (u, v) => u.Fullname = v)
        .Record(Code.UserExternal, static u => u.UserExternal, UserExternal.Keys)
        .Record(Code.UserEnergy, static u => u.UserEnergy, UserEnergy.Keys).OrKept()
        .Record(Code.UserPhoneNumber, static u => u.UserPhoneNumber, UserPhoneNumber.Keys)
        .Record(Code.UserEmail, static u => u.UserEmail, UserEmail.Keys)
        .Long(Code.TsDailyCoinBonus, static u => u.TsDailyCoinBonus, static (u, v) => u.TsDailyCoinBonus = v)
        .Record(Code.UserAchievement, static u => u.UserAchievement, UserAchievement.Keys)
        .Record(Code.UserDailyQuest, static u => u.UserDailyQuest, UserDailyQuest.Keys)
        .Record(Code.UserEventItem, static u => u.UserEventItem, UserEventItem.Keys).OrKept()
        .Record(Code.UserPuzzle, static u => u, new RecordMap<ApplicationUser>().Value(
            Code.Result,
            static u => WireValue.List(u.UserPuzzles, static p => p.Write()),
            static rows => WireValue.List(rows, UserPuzzle.Read),
            static (u, v) => u.UserPuzzles = v)).OrKept()
        .Text(Code.ReferralCode, static u => u.ReferralCode, static (u, v) => u.ReferralCode = v)
        .Record(Code.UserReferralCode, static u => u.UserReferralCode, UserReferralCode.Keys)
        .Record(Code.UserTournamentStatistic, static u => u.UserTournamentStatistic, UserTournamentStatistic.Keys).OrKept()
        .Record(Code.UserGifting, static u => u.UserGifting, UserGifting.Keys).OrKept()
        .Record(Code.UserSpecialBundle, static u => u.UserSpecialBundle, UserSpecialBundle.Keys).OrKept()
        .Record(Code.UserBan, static u => u.UserBan, UserBan.Keys)
        .Record(Code.UserLuckyWheel, static u => u.UserLuckyWheel, UserLuckyWheel.Keys).OrKept()
        .Bool(Code.IsRate, static u => u.IsRate, static (u, v) => u.IsRate = v).Or(false)
        .Bool(Code.IsShowAnnihilation, static u => u.IsShowAnnihilation, static (u, v) => u.IsShowAnnihilation = v).Or(false)
        .Bool(Code.IsCanShowFirstIAPOffer, static u => u.FirstIAPOffer.isCanShowFirstIAPOffer, static (u, v) => u.FirstIAPOffer.isCanShowFirstIAPOffer = v).Or(false)
        .Long(Code.LastTimePurchase, static u => u.FirstIAPOffer.LastTimePurchase, static (u, v) => u.FirstIAPOffer.LastTimePurchase = v).Or(-1)
        .Record(Code.WeeklyGemPack, static u => u.WeeklyGemPack, UserWeeklyMonthlyGemPack.Keys).OrKept().When(static u => u.WeeklyGemPack.IsAvailable)
        .Record(Code.MonthlyGemPack, static u => u.MonthlyGemPack, UserWeeklyMonthlyGemPack.Keys).OrKept().When(static u => u.MonthlyGemPack.IsAvailable)
        .Record(Code.DailyChest, static u => u, new RecordMap<ApplicationUser>().Value(
            PackKey.Items,
            static u => WireValue.List(u.userDailySpecialItem!, UserDailySpecialItem.Keys.Write),
            static items => WireValue.List(items, UserDailySpecialItem.Read),
            static (u, v) => u.userDailySpecialItem = v)).OrKept().When(static u => u.userDailySpecialItem != null);

    /// <summary>
    /// The record outlives each login, so a screen that subscribes and never unsubscribes is kept
    /// in memory by it.
    /// </summary>
    public event Action? OnUpdateFullname;
    public event Action? onInitedUserSpecialBundle;

    /// <summary>The name of the account; empty for a guest.</summary>
    public string Username { get; set; } = "";
    /// <summary>
    /// The initial "" goes straight to the backing field, so creating a user tells nobody. Later
    /// assignments, those from Keys, Reset and Forget included, pass through Observable.Set with
    /// the event.
    /// </summary>
    public string Fullname { get; set => Observable.Set(ref field, value, OnUpdateFullname); } = "";
    public UserExternal UserExternal { get; } = new();
    public UserPhoneNumber UserPhoneNumber { get; } = new();
    public UserEmail UserEmail { get; } = new();
    public UserBirthday UserBirthday { get; } = new();

    /// <summary>When the next daily coins can be taken.</summary>
    public long TsDailyCoinBonus { get; set; }
    public UserBan UserBan { get; } = new();
    public UserAchievement UserAchievement { get; } = new();
    public UserDailyQuest UserDailyQuest { get; } = new();
    public UserReferralCode UserReferralCode { get; } = new();
    public UserTournamentStatistic UserTournamentStatistic { get; } = new();
    public SystemLanguage UserSystemLanguage { get; set; }
    public UserEnergy UserEnergy { get; } = new();
    public UserEventItem UserEventItem { get; } = new();
    /// <summary>
    /// Only assigning a whole new object passes through this setter. Keys fills the present object
    /// in place and doesn't come by here.
    /// </summary>
    public UserSpecialBundle UserSpecialBundle { get; set => Observable.Set(ref field, value, onInitedUserSpecialBundle); } = new();
    public UserLuckyWheel UserLuckyWheel { get; } = new();

    /// <summary>The code by which the player invites others to the game.</summary>
    public string ReferralCode { get; set; } = "";
    public bool IsRate { get; set; }

    /// <summary>The player has seen how the annihilation mode is played.</summary>
    public bool IsShowAnnihilation { get; set; }
    public UserGifting UserGifting { get; } = new();
    /// <summary>
    /// Filling replaces the whole array, so fetch it from here each time instead of holding on to
    /// it.
    /// </summary>
    public UserPuzzle[] UserPuzzles { get; set; } = [];
    /// <summary>
    /// Shares its map with MonthlyGemPack; the code under which each is entered in Keys tells them
    /// apart.
    /// </summary>
    public UserWeeklyMonthlyGemPack WeeklyGemPack { get; } = new();
    public UserWeeklyMonthlyGemPack MonthlyGemPack { get; } = new();
    public FirstIAPOffer FirstIAPOffer { get; } = new();

    /// <summary>None before the shop offers them.</summary>
    public UserDailySpecialItem[]? userDailySpecialItem { get; set; }

    /// <summary>
    /// Called at a logout. What is not reset here stays until the next login. If that is another player's, <see cref="Forget"/> is called first.
    /// </summary>
    public void Reset()
    {
        (UserId, Username, DisplayName, Fullname) = ("", "", "", "");
        (UserExternal.GoogleId, UserExternal.DeviceId, UserExternal.FacebookId) = ("", "", "");
        (UserCurrency.Coin, UserCurrency.Gem, UserCurrency.Exp, UserCurrency.PigSkin, UserCurrency.GoldCard) = (0, 0, 0, 0, 0);
        // Roles belong to the account, so one from the last login must not outlast it.
        UserRole = UserRole.User;
        (UserPhoneNumber.IsConfirmed, UserPhoneNumber.Value) = (false, "");
        (UserEmail.Value, UserEmail.IsConfirmed) = ("", false);
        (UserStatistic.VessokCount, UserStatistic.HoldPigCount, UserStatistic.WinCount, UserStatistic.LoseCount) = (0, 0, 0, 0);
        // Goes back to -1, unlike the counts above, which go back to 0.
        UserStatistic.RankMMR = -1;
        TsDailyCoinBonus = 0;
        UserAchievement.Reset();
        // A separate number from the PigSkin in UserCurrency that is cleared above; each needs its
        // own line.
        UserHunterGuild.PigSkin = 0;
        UserDailyQuest.Reset();
        AvatarFrame = 0;
        (ReferralCode, UserReferralCode.ReferralCode, UserReferralCode.UserId) = ("", "", "");
        (UserTournamentStatistic.BattleCount, UserTournamentStatistic.TopWin) = (0, 0);
        (UserTournamentStatistic.WinCount, UserTournamentStatistic.TopCoinWin) = (0, 0);
        (UserTournamentInfo.Chip, UserTournamentInfo.Point) = (0, 0);
        (UserTournamentInfo.TsLastRegister, UserTournamentInfo.RegisterCount) = (0, 0);
    }

    /// <summary>Puts the whole record back to what it is before anybody has logged in.</summary>
    public void Forget()
    {
        // A new user supplies the starting values, and writing it out and filling this record from
        // the result copies them over without replacing the object, so subscriptions and
        // references to nested records stay valid. Entries whose When fails are left out of what
        // the blank user writes: its userDailySpecialItem is null, for one, so Fill would leave an
        // old list standing. That is why the fields behind the three When conditions are set by
        // hand afterwards. An entry added to Keys with a When needs the same here.
        Keys.Fill(this, Keys.Write(new ApplicationUser()));
        (WeeklyGemPack.IsAvailable, MonthlyGemPack.IsAvailable, userDailySpecialItem) = (false, false, null);
    }
}
