/*
 * Checks that player records and login data survive the trip between byte-keyed protocol maps and
 * client objects, and pins down rules of the members built on them. The central path runs from a
 * map through Keys.Fill into an object and back through Keys.Write, with ParameterText.Of turning
 * both sides into text for comparison. Whole supplies the full sample, helped by Ban and Quests,
 * while the login test takes its map from a test server. The remaining tests look at change
 * events, the time limits of daily offers and the choice of server.
 */
using Avalonia.Headless.XUnit;
using Microsoft.Extensions.Time.Testing;
using Velmora.Client;
using Velmora.Protocol;
using Xunit;
using Key = Velmora.Protocol.PlayerParameterCode;
using Map = System.Collections.Generic.Dictionary<byte, object?>;

namespace Velmora.Tests;

/// <summary>
/// Whole is one static map used by several tests, so none may change it. A copy made with new
/// Map(Whole) is shallow: nested maps and arrays stay shared, so a variation has to replace an
/// outer entry instead of writing into a nested one.
/// </summary>
public sealed class RecordTests
{
    /// <summary>Every key with a value of its own, each in the kind in which it is sent.</summary>
    private static readonly Map Whole = new()
    {
        [Key.UserId] = "u7",
        [Key.DisplayName] = "Ánh",
        [Key.UserAvatar] = new Map { [Key.AvatarType] = (byte)2, [Key.Value] = "https://x/y" },
        [Key.UserCurrency] = new Map { [Key.Coin] = 5_000_000_000L, [Key.Gem] = 1, [Key.Trophy] = 2, [Key.VipCoin] = 3, [Key.PigSkin] = 4, [Key.Key] = 5 },
        [Key.UserRole] = "Moderazor",
        [Key.UserSex] = "Female",
        [Key.UserVip] = new Map { [Key.Exp] = 6, [Key.FreeSpinAmountVipWheel] = 7 },
        [Key.UserTitle] = (byte)8,
        [Key.AvatarFrame] = 9,
        [Key.UserBadgeEquip] = new object?[] { new object?[] { 0, 10 }, new object?[] { 1, -1 } },
        [Key.UserTournamentInfo] = new Map { [Key.Chip] = 11, [Key.Point] = 12, [Key.TsLastRegister] = 13L, [Key.RegisterCount] = 14 },
        [Key.IsOnline] = true,
        [Key.TsLastSeen] = 15L,
        [Key.TsBirthday] = -16L,
        [Key.Bio] = "bio",
        [Key.City] = "Huế",
        [Key.UserStatistic] = new Map
        {
            [Key.OldMMR] = 17,
            [Key.MMR] = 18,
            [Key.VessokCount] = 19,
            [Key.HoldPigCount] = 20,
            [Key.WinCount] = 21,
            [Key.LoseCount] = 22,
            [Key.RankMMR] = 23,
            [Key.RankBattleCount] = 24,
            [Key.RankWinCount] = 25,
        },
        [Key.UserHunterGuild] = new Map { [Key.PigSkin] = 26 },
        [Key.Username] = "anh",
        [Key.Fullname] = "Đỗ Ánh",
        [Key.UserExternal] = new Map { [Key.GoogleId] = "g", [Key.AppleId] = "a", [Key.GoogleUserId] = "gu", [Key.FacebookId] = "f" },
        [Key.UserEnergy] = new Map { [Key.MaxEnergy] = 27, [Key.TsLastUpdate] = 28L, [Key.BonusEnergy] = 29, [Key.BonusMaxEnergy] = 30, [Key.BonusRefill] = 31 },
        [Key.UserPhoneNumber] = new Map { [Key.Value] = "09", [Key.IsConfirmed] = true },
        [Key.UserEmail] = new Map { [Key.Value] = "a@b", [Key.IsConfirmed] = true },
        [Key.TsDailyCoinBonus] = 32L,
        [Key.UserAchievement] = new Map
        {
            [Key.Vessok] = 33,
            [Key.BattleCount] = 34,
            [Key.CatchPig] = 35,
            [Key.FirstWin] = 36,
            [Key.GoWhite] = 37,
            [Key.GainCoin] = 38L,
            [Key.SpendGem] = 39,
            [Key.TournamentWin] = 40,
            [Key.HighestMMR] = 41,
        },
        [Key.UserDailyQuest] = Quests(),
        [Key.UserEventItem] = new Map { [Key.Item] = 42, [Key.TotalItem] = 43, [Key.RewardUserEventItems] = new object?[] { 44, 45 }, [Key.TsNextTimeReset] = 46L },
        [Key.UserPuzzle] = new Map { [0] = new object?[] { new object?[] { (byte)47, 48, 49, 50, 51L } } },
        [Key.ReferralCode] = "mine",
        [Key.UserReferralCode] = new Map { [Key.ReferralCode] = "theirs", [Key.UserId] = "u1" },
        [Key.UserTournamentStatistic] = new Map { [Key.BattleCount] = 52, [Key.TopWin] = 53, [Key.WinCount] = 54, [Key.TopCoinWin] = 55L },
        [Key.UserGifting] = new Map { [Key.GiftingPoint] = 56 },
        [Key.UserSpecialBundle] = new Map { [Key.CurrentId] = 57, [Key.RewardUserSpecialBundles] = new object?[] { 58 }, [Key.TsNextTimeReset] = 59L },
        [Key.UserBan] = new Map { [Key.BanNormal] = Ban(60), [Key.BanChat] = Ban(61) },
        [Key.UserLuckyWheel] = new Map { [Key.TsNextTimeFreeSpin] = 62L, [Key.TsNextTimeRewardSpin] = 63L },
        [Key.IsRate] = true,
        [Key.IsShowAnnihilation] = true,
        [Key.IsCanShowFirstIAPOffer] = true,
        [Key.LastTimePurchase] = 64L,
        [Key.WeeklyGemPack] = new Map { [3] = 65L, [5] = 66L, [2] = 67L, [4] = "Bought" },
        [Key.MonthlyGemPack] = new Map { [3] = 68L, [5] = 69L, [2] = 70L, [4] = "None" },
        [Key.DailyChest] = new Map { [6] = new object?[] { new Map { [3] = "chest", [5] = 71L, [4] = "Pending" } } },
    };

    /// <summary>
    /// The map goes into a new user and must come out with the same text. A value read into and
    /// written from the wrong member could still come out in its place, so a few members are also
    /// read directly afterwards.
    /// </summary>
    [Fact]
    public void A_record_is_written_as_it_was_read_every_key_in_its_kind()
    {
        var user = new ApplicationUser();
        ApplicationUser.Keys.Fill(user, Whole);
        Assert.Equal(ParameterText.Of(Whole), ParameterText.Of(ApplicationUser.Keys.Write(user)));
        // 5,000,000,000 does not fit in a 32-bit int, so this also shows that coins keep their
        // 64-bit width. The two bans differ only in their end time, 60 and 61, so the 61 proves
        // that BanChat was not filled from BanNormal.
        Assert.Equal((5_000_000_000L, 7, 10, 61L, true), (user.UserCurrency.Coin, user.FreeSpinAmountVipWheel, user.UserBadgeEquip.ChildIds[0], user.UserBan.BanChat.TsExpired, user.MonthlyGemPack.IsAvailable));
        // Quests writes the count 12 for i = 6. There 6 % 2 == 0 makes IsDone true, 6 % 3 == 1 is
        // false for IsDoneNormal, and 6 % 3 == 0 is true for IsDoneX2.
        Assert.Equal((12, true, false, true), (user.UserDailyQuest.GoWhiteW1.Count, user.UserDailyQuest.GoWhiteW1.IsDone, user.UserDailyQuest.GoWhiteW1.IsDoneNormal, user.UserDailyQuest.GoWhiteW1.IsDoneX2));
    }

    [Fact]
    public void The_servers_login_fills_record_and_store()
    {
        using var server = new TestServer();
        var reply = server.Call().Login().Parameters;
        var user = new ApplicationUser();
        ApplicationUser.Keys.Fill(user, reply);
        var written = ApplicationUser.Keys.Write(user);
        Assert.Equal(reply[Key.UserId], user.UserId);
        // A written key that the reply lacks is skipped, and so is a reply key that the record
        // does not write. The four groups in Except are not compared here. Each value is wrapped
        // in a map of one entry, which confines a mismatch to a single key.
        foreach (byte key in written.Keys.Where(reply.ContainsKey).Except([Key.UserStatistic, Key.UserAchievement, Key.UserDailyQuest, Key.UserEventItem]))
        {
            Assert.Equal(ParameterText.Of(new Map { [key] = reply[key] }), ParameterText.Of(new Map { [key] = written[key] }));
        }

        var store = new DataCenter();
        DataCenter.Keys.Fill(store, reply);
        // CurrentMillitime runs 7 hours, or 25,200,000 ms, ahead of UTC. Right after the fill the
        // UTC clock still equals the login time, because nothing has advanced it.
        Assert.Equal((7 * 60 * 60 * 1000, store.UTCTimeMilliseconds), (store.CurrentMillitime - store.UTCTimeMilliseconds, store.UTCLoginTimeMiliseconds));
    }

    [Fact]
    public void Absent_keys_keep_or_reset_as_told_and_a_fault_changes_nothing()
    {
        var user = new ApplicationUser();
        ApplicationUser.Keys.Fill(user, Whole);
        // Coin arrives as int, Gem as short and PigSkin as long, so a number is accepted when its
        // value fits, not by its exact type. Trophy, VipCoin and Key are left out to show what
        // absence does inside a nested map.
        var less = new Map(Whole) { [Key.UserCurrency] = new Map { [Key.Coin] = 1, [Key.Gem] = (short)2, [Key.PigSkin] = 3L } };
        foreach (byte key in (byte[])[Key.UserEnergy, Key.UserPuzzle, Key.IsRate, Key.LastTimePurchase, Key.WeeklyGemPack, Key.DailyChest])
        {
            less.Remove(key);
        }

        ApplicationUser.Keys.Fill(user, less);
        var money = user.UserCurrency;
        // Trophy and VipCoin are absent yet keep the 2 and 3 from Whole, while the absent Key
        // falls from 5 to 0.
        Assert.Equal((1, 2, 2, 3, 3, 0), (money.Coin, money.Gem, money.Trophy, money.VipCoin, money.PigSkin, money.Key));
        // Absence is decided key by key: energy, puzzles and the daily chest keep what Whole gave
        // them, whereas IsRate goes back to false and LastTimePurchase to -1.
        Assert.Equal((27, 1, false, -1, true, 1), (user.UserEnergy.MaxEnergy, user.UserPuzzles.Length, user.IsRate, user.FirstIAPOffer.LastTimePurchase, user.WeeklyGemPack.IsAvailable, user.userDailySpecialItem!.Length));

        string before = ParameterText.Of(ApplicationUser.Keys.Write(user));
        // Each map is Whole with one flaw: a required key missing, an unknown role name, a number
        // too large for its member, a puzzle row of one field instead of five, and a null name.
        Map[] faults =
        [
            new(Whole.Where(static e => e.Key != Key.UserBan)),
            new(Whole) { [Key.UserRole] = "King" },
            new(Whole) { [Key.AvatarFrame] = long.MaxValue },
            new(Whole) { [Key.UserPuzzle] = new Map { [0] = new object?[] { new object?[] { (byte)1 } } } },
            new(Whole) { [Key.DisplayName] = null },
        ];
        Assert.All(faults, fault => Assert.Throws<InvalidDataException>(() => ApplicationUser.Keys.Fill(user, fault)));
        // The user holds 1 coin at this point and each faulty map carries 5,000,000,000, so a Fill
        // that stored values before it found the flaw would show up as a changed text.
        Assert.Equal(before, ParameterText.Of(ApplicationUser.Keys.Write(user)));

        // Merge accepts a map without UserBan, which Fill rejects, and touches only what is sent:
        // Gem becomes 99 while Coin and PigSkin keep 1 and 3. The money variable was taken before
        // the call, so the currency object has to be updated in place, not replaced.
        ApplicationUser.Keys.Merge(user, new Map { [Key.UserCurrency] = new Map { [Key.Gem] = 99 } });
        Assert.Equal((1, 99, 3), (money.Coin, money.Gem, money.PigSkin));
    }

    /// <summary>
    /// Each case is a setter run twice with the same value. A count of 2 means that each assignment
    /// notifies, 1 that only a real change does, and 0 that none of the subscribed events fires.
    /// FacebookId gets a new string instance on each run, so its 1 requires comparison by content,
    /// not by reference.
    /// </summary>
    [Fact]
    public void Most_members_tell_every_set_and_some_only_a_change()
    {
        var user = new ApplicationUser();
        var friend = new FriendItem();
        int told = 0;
        void Tell() => told++;
        user.OnUpdateDisplayName += Tell;
        user.OnUpdateAvatarFrame += Tell;
        user.UserCurrency.OnUpdateCoin += Tell;
        user.UserExternal.onUpdateUserExternal += Tell;
        user.UserEmail.onUpdateEmail += Tell;
        user.UserStatistic.OnUpdateMMR += Tell;
        user.FirstIAPOffer.onIsCanShowFirstIAPOfferChanged += Tell;
        user.UserAvatar.OnUpdateTexture += Tell;
        friend.OnUpdateFriendStatus += Tell;
        (Action Set, int Times)[] cases =
        [
            (() => user.DisplayName = "a", 2),
            (() => user.UserCurrency.Coin = 0, 2),
            (() => user.UserStatistic.MMR = 5, 2),
            (() => friend.Status = FriendStatus.Ok, 2),
            (() => user.UserStatistic.OldMMR = 5, 0),
            (() => user.AvatarFrame = 3, 1),
            (() => user.UserExternal.FacebookId = new string('f', 2), 1),
            (() => user.UserEmail.IsConfirmed = true, 1),
            (() => user.FirstIAPOffer.isCanShowFirstIAPOffer = true, 1),
            (() => user.UserAvatar.nameSkin = "fox", 1),
        ];
        for (int i = 0; i < cases.Length; i++)
        {
            // The events share one counter, so it has to restart for each case. The index in the
            // asserted tuple tells which case failed.
            told = 0;
            cases[i].Set();
            cases[i].Set();
            Assert.Equal((i, cases[i].Times), (i, told));
        }
    }

    /// <summary>
    /// The item takes the current time from the data center, so the test moves that clock instead
    /// of passing a time in.
    /// </summary>
    [AvaloniaFact]
    public void Daily_offers_know_their_day_and_quarter_of_an_hour()
    {
        using var world = new World();
        var data = GameManager.instance.dataCenter;
        long evening = new DateTimeOffset(2026, 3, 1, 23, 59, 0, TimeSpan.Zero).ToUnixTimeMilliseconds();
        var item = new UserDailySpecialItem();
        (long Bought, long After, bool IsToday, bool IsOld)[] cases =
            [(0, 0, true, false), (evening, 59_999, true, false), (evening, 60_000, false, false), (evening, 899_999, false, false), (evening, 900_000, false, true)];
        // The variable evening is 23:59:00 UTC, so 59,999 ms later is still the same day and
        // 60,000 ms later is midnight. The 15-minute limit is inclusive: 899,999 ms is not yet
        // over it, 900,000 ms is. A purchase time of 0 counts as today and as not old, however far
        // it lies from the clock.
        foreach (var c in cases)
        {
            (item.LastTimePurchase, data.UTCTimeMilliseconds) = (c.Bought, evening + c.After);
            // The with expression keeps the inputs, so a failure shows purchase time and offset
            // beside the two flags.
            Assert.Equal(c, c with { IsToday = item.lastTimePurchaseIsToday, IsOld = item.lastTimePurchaseOver15Minutes });
        }
    }

    [Fact]
    public void The_stage_chooses_the_server()
    {
        var config = new ServerConfig { previewServerAddress = "preview.example", liveServerAddress = "::1" };
        // A new config starts on the live stage, and the IPv6 address ::1 counts as loopback.
        Assert.Equal(("live", "::1", true), (config.stage, config.serverAddress, config.IsLoopback));
        config.SetPreviewMode(true);
        Assert.Equal(("dev", "preview.example", false), (config.stage, config.serverAddress, config.IsLoopback));
        config.SetSendRate(30, 300, 7);
        Assert.Equal((30, 44, 7), (config.sendRate, config.quickResendAttempts, config.sentCountAllowance));
        config.SetServer(new(new("127.0.0.1", 5000), new("http://127.0.0.1:5001")));
        Assert.Equal(("127.0.0.1", 5000, "http://127.0.0.1:5001"), (config.serverAddress, config.port, config.webAddress));
    }

    private static Map Ban(long until) => new() { [Key.IsBan] = true, [Key.TsExpired] = until, [Key.Reason] = "r" };

    /// <summary>
    /// Ten quests take four keys each: 96 + 2i for the count, 97 + 2i for IsDone, 2i for
    /// IsDoneNormal and 2i + 1 for IsDoneX2. For i = 9 these are 114, 115, 18 and 19, so the two
    /// blocks do not overlap.
    /// </summary>
    private static Map Quests()
    {
        var map = new Map();
        for (int i = 0; i < 10; i++)
        {
            map[(byte)(96 + (2 * i))] = 2 * i;
            // Flags cannot be unique as the counts are, so their patterns repeat at different
            // periods, 2 here and 3 below. The last two are never true together, which exposes a
            // swap wherever one of them is set.
            map[(byte)(97 + (2 * i))] = i % 2 == 0;
            map[(byte)(2 * i)] = i % 3 == 1;
            map[(byte)((2 * i) + 1)] = i % 3 == 0;
        }

        map[QuestKey.Tier] = 2;
        map[Key.TsNextDaily] = 1L;
        map[Key.TsNextWeekly] = 2L;
        return map;
    }
}
