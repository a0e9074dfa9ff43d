/*
 * Checks how the client applies OnPlayerInfomationChange events to its own player's data. Each
 * test sends maps of changed parts through the PlayedServer, then reads the client's singletons
 * and, where it matters, the callbacks raised or the messages sent back. The first test's cases
 * build on one another, while the rank test sets both ratings afresh for each case.
 */
using Avalonia.Headless.XUnit;
using Velmora.Client;
using Velmora.Protocol;
using Xunit;
using Key = Velmora.Protocol.PlayerParameterCode;
using Map = System.Collections.Generic.Dictionary<byte, object?>;

namespace Velmora.Tests;

/// <summary>What the server tells of the player himself while the game runs.</summary>
public sealed class OwnRecordTests : IDisposable
{
    private readonly List<string> log = [];
    private readonly PlayedServer server = new();

    private static PhotonNetworkAPI Api => PhotonNetworkAPI.instance;
    private static DataCenter Data => GameManager.instance.dataCenter;
    private static ApplicationUser Me => Data.applicationUser;

    [AvaloniaFact]
    public void Each_part_changes_what_it_names_and_a_fault_changes_nothing()
    {
        // Bans and the bundle are measured by this clock: a ban until 999 is over, and the next
        // daily reset is the following midnight, 86,400,000.
        Data.SetCurrentMillitime(1000);
        // Raised with the gain, not the total: going from 3 to 5 items logs 2, and falling from 5
        // to 4 logs nothing.
        Api.OnEventItemFound = (found, today) => log.Add($"found {found} today {today}");
        // The third number arrives one higher than it was sent, so 0 is logged as 1.
        Api.OnUpdateKrostelEvent = (a, b, c) => log.Add($"hunt {a} {b} {c}");
        (Me.UserEventItem.Item, Me.UserDailyQuest.LoginD0.IsDone, Me.UserCurrency.Gem) = (3, true, 7);
        var packs = IngameManager.instance.configGame.shopGemInAppPurchaseItems;
        // Has to stay 4: the counts sent for packs 99 and -1 match no pack and are passed over,
        // while pack 0 gets 2.
        packs[1].IAPCount = 4;
        var levels = IngameManager.instance.configGame.mainAchievementItems[0].ChildAchievementItems;
        // The cases below run in order and keep what earlier ones changed. "An" survives the next
        // two events, since an unknown role or a chat ban with only IsBan spoils the whole event,
        // the name included. A new avatar list replaces the old one, so 9 is lost when 10 arrives.
        // A device ban counts only if it names this device. Of the two popup cases, 999 opens
        // none, while long.MinValue opens one although it lies before the clock.
        Map Ban(long until) => new() { [Key.IsBan] = true, [Key.TsExpired] = until, [Key.Reason] = "spam" };
        (Map Told, string Raised, Func<object?> Is, object? Value)[] cases =
        [
            (new() { [Key.DisplayName] = "An", [Key.UserCurrency] = new Map { [Key.Coin] = 5L } }, "", () => (Me.DisplayName, Me.UserCurrency.Coin, Me.UserCurrency.Gem), ("An", 5L, 7)),
            (new() { [Key.DisplayName] = "Binh", [Key.UserRole] = "emperor" }, "", () => Me.DisplayName, "An"),
            (new() { [Key.DisplayName] = "Binh", [Key.UserBan] = new Map { [Key.BanChat] = new Map { [Key.IsBan] = true } } }, "", () => (Me.DisplayName, Me.UserBan.BanChat.IsBan), ("An", false)),
            (new() { [Key.UserEventItem] = new Map { [Key.Item] = 5, [Key.ItemToday] = 2 } }, "found 2 today 2", () => Me.UserEventItem.Item, 5),
            (new() { [Key.UserEventItem] = new Map { [Key.Item] = 4 } }, "", () => Me.UserEventItem.Item, 4),
            (new() { [Key.MilestoneRewards] = new object?[] { 5, 120, 0 } }, "hunt 5 120 1", () => Data.milestionRewardsData.pigCount, 120),
            (new() { [Key.UserDailyQuest] = new Map { [Key.LoginD0] = 1, [Key.LoginD0IsDone] = false } }, "", () => (Me.UserDailyQuest.LoginD0.Count, Me.UserDailyQuest.LoginD0.IsDone), (1, false)),
            (new() { [Key.UserAchievement] = new Map { [Key.AchievementProgress] = new object?[] { new object?[] { 0, 0 } } } }, "", () => (levels[0].IsDone, levels[1].IsDone), (true, false)),
            (new() { [Key.UserTournamentStatistic] = new Map { [Key.TopCoinWin] = 9 } }, "", () => Me.UserTournamentStatistic.TopCoinWin, 9L),
            (new() { [Key.GemPackPurchaseCounts] = new object?[] { new object?[] { 0, 2 }, new object?[] { 99, 2 }, new object?[] { -1, 2 } } }, "", () => (packs[0].IAPCount, packs[1].IAPCount), (2, 4)),
            (new() { [Key.UserPuzzle] = new Map { [0] = new object?[] { new object?[] { (byte)1, 2, 3, 4, 5L } } } }, "", () => Me.UserPuzzles[0], new UserPuzzle(1, 2, 3, 4, 5)),
            (new() { [Key.UserSpecialBundle] = new Map { [Key.CurrentId] = 2 } }, "", () => (Me.UserSpecialBundle.CurrentId, Me.UserSpecialBundle.TsNextTimeResetReward), (2, 0L)),
            (new() { [Key.UserSpecialBundle] = new Map { [Key.RewardUserSpecialBundles] = new object?[] { 1 } } }, "", () => Me.UserSpecialBundle.TsNextTimeResetReward, 86_400_000L),
            (new() { [Key.UserSelectAvatarItemJson] = new object?[] { 9 }, [Key.OwnedEmoji] = new object?[] { 0, 2 } }, "", () => Owned(9, 2), (true, true)),
            (new() { [Key.UserSelectAvatarItemJson] = new object?[] { 10 } }, "", () => Owned(9, 1), (false, false)),
            (new() { [Key.UserBan] = new Map { [Key.BanChatDevice] = new Map { [Key.IsBan] = true, [Key.Device] = "Android_other" } } }, "", () => Me.UserBan.BanChat.IsBan, false),
            (new() { [Key.UserBan] = new Map { [Key.BanChatDevice] = new Map { [Key.IsBan] = true, [Key.Device] = PhotonNetworkAPI.DeviceName } } }, "", () => Me.UserBan.BanChat.IsBan, true),
            (new() { [Key.UserBan] = new Map { [Key.BanNormal] = Ban(999) } }, "", () => PopupManager.currentPopup, null),
            (new() { [Key.UserBan] = new Map { [Key.BanNormal] = Ban(long.MinValue) } }, "", () => PopupManager.currentPopup?.popupType, PopupType.Ban),
        ];
        (bool, bool) Owned(int portrait, int emoji) =>
            (IngameManager.instance.avatarConfigGame.selectAvatarItems[portrait].Owned, IngameManager.instance.configGame.setEmojiItems[emoji].Owned);
        foreach (var (told, raised, actual, value) in cases)
        {
            // Emptied first, so an expected empty text means that this event raised neither
            // callback.
            log.Clear();
            server.SendEvent(EventCode.OnPlayerInfomationChange, told);
            Assert.Equal(raised, string.Join(", ", log));
            Assert.Equal(value, actual());
        }
    }

    /// <summary>Ranks begin at 0, 600, 800, 920, 1000, 1080 ... and the last at 2900; one falls 40 below.</summary>
    [AvaloniaFact]
    public void The_shown_rank_follows_the_rating_step_by_step()
    {
        (int Shown, Map Told, int Then, int Rating, int? Sent, bool? IsGlad)[] cases =
        [
            (1000, new() { [Key.MMR] = 1079 }, 1000, 1079, null, null),
            (1000, new() { [Key.MMR] = 1080 }, 1080, 1080, 1080, true),
            (1000, new() { [Key.MMR] = 960 }, 1000, 960, null, null),
            (1000, new() { [Key.MMR] = 959 }, 920, 959, 920, false),
            (1000, new() { [Key.MMR] = 0 }, 1000, 0, null, null),
            (1000, new() { [Key.MMR] = -10_000 }, 1000, -10_000, null, null),
            (2620, new() { [Key.MMR] = 2900 }, 2620, 2900, null, true),
            (0, new() { [Key.OldMMR] = 1010 }, 1000, 1, null, null),
            (0, new() { [Key.OldMMR] = 1100 }, 0, 1, null, null),
            (1000, new() { [Key.OldMMR] = 1020 }, 1000, 1, null, null),
            (0, new() { [Key.OldMMR] = 2950 }, 2950, 1, null, null),
        ];
        // OldMMR is the rank shown, MMR the rating. From 1000, a rating of 1079 changes nothing
        // and 1080 rises; 960 still holds, being 1000 - 40, but 959 falls to 920. Ratings of 0 or
        // less are stored without moving the rank. Reaching 2900 sets the flag but neither moves
        // OldMMR nor sends it. When the server tells OldMMR itself, 1010 becomes 1000, 1100 leaves
        // 0 in place and 2950 is kept as it is.
        foreach (var (shown, told, then, rating, sent, isGlad) in cases)
        {
            (Me.UserStatistic.OldMMR, Me.UserStatistic.MMR) = (shown, 1);
            // Starts opposite to the expected value, so a rise must set it and a fall must clear
            // it; with no change expected it starts and stays false.
            RatePopup.NeedShowDailyRate = isGlad == false;
            server.Pass(2.1);
            // Throws away earlier messages, so that only this case's answer is counted below.
            server.TakeAll();
            server.SendEvent(EventCode.OnPlayerInfomationChange, new() { [Key.UserStatistic] = told });
            server.Step(5);
            Assert.Equal((then, rating), (Me.UserStatistic.OldMMR, Me.UserStatistic.MMR));
            Assert.Equal(sent, server.TakeAll().Select(static m => m.Parameters[Key.OldMMR] as int?).SingleOrDefault());
            Assert.Equal(isGlad ?? false, RatePopup.NeedShowDailyRate);
        }
    }

    [AvaloniaFact]
    public void At_a_table_a_new_rank_waits_and_costs_nothing_else_of_the_event()
    {
        Api.Room = new Room();
        server.SendEvent(EventCode.OnPlayerInfomationChange, new() { [Key.UserStatistic] = new Map { [Key.OldMMR] = 1000 } });
        Assert.NotNull(Api.OnRankChange);
        // The rating passes into a higher rank, yet OldMMR stays 1000 at the table, while the wins
        // and the VIP Exp in the same event still arrive.
        server.SendEvent(EventCode.OnPlayerInfomationChange, new() { [Key.UserStatistic] = new Map { [Key.MMR] = 1500, [Key.WinCount] = 3 }, [Key.UserVip] = new Map { [Key.Exp] = 4 } });
        Assert.Null(Api.OnRankChange);
        Assert.Equal((1000, 1500, 3, 4), (Me.UserStatistic.OldMMR, Me.UserStatistic.MMR, Me.UserStatistic.WinCount, Me.UserVip.Exp));

        // The next player at this device is not told of it.
        server.SendEvent(EventCode.OnPlayerInfomationChange, new() { [Key.UserStatistic] = new Map { [Key.OldMMR] = 600 } });
        Assert.NotNull(Api.OnRankChange);
        Api.OnLogoutSuccess();
        Assert.Null(Api.OnRankChange);
    }

    /// <summary>
    /// xUnit builds a new instance for each test, so each has its own server, closed here.
    /// </summary>
    public void Dispose() => server.Dispose();
}
