/*
 * Exercises the client's session state inside a test World: its two clocks, what a logout and the
 * next session keep or clear, portrait lookup, and the removal of fetched portraits. Tests change
 * state through Data or Cache, which reach the current GameManager, and the time-based ones move
 * the game loop or the world's clock before they read the result.
 */
using Avalonia;
using Avalonia.Headless.XUnit;
using Avalonia.Media.Imaging;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Xunit;

namespace Velmora.Tests;

public sealed class SessionTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new SessionTests for each test, so each one gets its own World, which
    /// Dispose ends.
    /// </summary>
    private readonly World world = new();

    /// <summary>
    /// Looked up through GameManager.instance on each use, since a stored static reference could
    /// outlive the world of its test.
    /// </summary>
    private static DataCenter Data => GameManager.instance.dataCenter;
    private static GameCache Cache => GameManager.instance.gameCache;

    public void Dispose() => world.Dispose();

    [AvaloniaFact]
    public void Both_clocks_run_by_real_time_also_while_the_game_stands_still()
    {
        Data.SetCurrentMillitime(25_200_000);
        Data.UTCTimeMilliseconds = 0;
        for (int frame = 0; frame < 3600; frame++)
        {
            // The second half of the frames runs at scale 0, and 3600 / 60 must still give 60
            // seconds. Dropping the fraction of each 16.67 ms frame would yield only 57,600 ms,
            // far outside the range below.
            world.Game.Loop.TimeScale = frame < 1800 ? 1 : 0;
            world.Game.Loop.Step(TimeSpan.FromSeconds(1d / 60));
        }

        Assert.InRange(Data.UTCTimeMilliseconds, 59_999, 60_001);
        Assert.Equal(25_200_000, Data.CurrentMillitime - Data.UTCTimeMilliseconds);
        Data.SetCurrentMillitime(1000);
        world.Game.Loop.Step(TimeSpan.FromSeconds(0.5));
        Assert.Equal(1500, Data.CurrentMillitime);
    }

    [AvaloniaFact]
    public void After_the_machine_slept_the_clock_is_right_again_at_once()
    {
        world.Connect();
        world.Pass(2);
        // These ten minutes are added outside the world.Pass calls, so a clock that merely summed
        // frame times would end about 600,000 ms behind.
        world.Time.Advance(TimeSpan.FromMinutes(10));
        world.Pass(2);
        Assert.InRange(Data.UTCTimeMilliseconds - world.Time.GetUtcNow().ToUnixTimeMilliseconds(), -100, 100);
    }

    [AvaloniaFact]
    public void A_logout_empties_the_record_in_place_and_another_player_finds_nothing_of_it()
    {
        var user = Data.applicationUser;
        int told = 0;
        user.UserCurrency.OnUpdateCoin += () => told++;
        Data.OnUpdateMatchMaking += () => told++;
        (user.UserId, user.UserCurrency.Coin, user.UserCurrency.Key, user.UserDailyQuest.BasicD0.IsDoneX2) = ("u", 5, 6, true);
        (user.WeeklyGemPack.IsAvailable, user.userDailySpecialItem) = (true, [new()]);
        (Data.TsClose, Data.IsMatching, NotificationManager.instance.MailNotSeeCount) = (7, true, 8);
        Data.MailItems.Add(new());
        Data.GiftingItems.Add(new());
        Data.FriendDic["f"] = new();
        // The assignments above can raise the same events, so the count restarts here and the 2
        // below belongs to Logout alone.
        told = 0;
        Data.Logout();
        Assert.Same(user, Data.applicationUser);
        // Logout clears selectively: id, coins and the quest flag go, while UserCurrency.Key stays
        // 6. The record object remains the same, so handlers attached earlier stay connected.
        Assert.Equal((2, "", 0, 6, false), (told, user.UserId, user.UserCurrency.Coin, user.UserCurrency.Key, user.UserDailyQuest.BasicD0.IsDoneX2));
        Assert.Equal((UserRole.User, -1, true, 1), (user.UserRole, user.UserStatistic.RankMMR, user.WeeklyGemPack.IsAvailable, user.userDailySpecialItem!.Length));
        Assert.Equal((0, false, 0), (Data.TsClose, Data.IsMatching, NotificationManager.instance.MailNotSeeCount));
        Assert.Equal((0, 0, 1), (Data.MailItems.Count, Data.GiftingItems.Count, Data.FriendDic.Count));

        // What Logout left survives BeginSession with the same id, even when repeated. A different
        // id then clears the key, gem pack, special items, gifts and friends.
        Data.BeginSession("u");
        Data.BeginSession("u");
        Assert.Equal((6, true), (user.UserCurrency.Key, user.WeeklyGemPack.IsAvailable));
        Data.GiftingItems.Add(new());
        Data.BeginSession("other");
        Assert.Equal((0, false, null, 0, 0), (user.UserCurrency.Key, user.WeeklyGemPack.IsAvailable, user.userDailySpecialItem, Data.GiftingItems.Count, Data.FriendDic.Count));
    }

    [AvaloniaFact]
    public async Task Portraits_fall_back_to_the_first_one()
    {
        var rows = IngameManager.instance.avatarConfigGame.selectAvatarItems;
        rows[3] = new SelectAvatarItem { Name = "portrait/04.webp@fox" };
        var avatar = new UserAvatar { Value = "2" };
        Assert.Same(rows[2].Spr, avatar.Spr);
        // Value is a row index in text form. A negative number, a non-number and an index one past
        // the end fall back to row 0, the same row that "0" names.
        foreach (string value in (string[])["-3", "x", $"{rows.Count}", "0"])
        {
            avatar.Value = value;
            Assert.Same(rows[0].Spr, avatar.Spr);
        }

        avatar.Value = "3";
        Assert.Equal(("fox", rows[3].Spr), (avatar.nameSkin, avatar.Spr));
        avatar.Value = "1";
        Assert.Equal(("", rows[1].Spr), (avatar.nameSkin, await avatar.GetSprite()));
    }

    [AvaloniaFact]
    public void Fetched_portraits_go_after_their_last_use_or_when_there_are_too_many()
    {
        Add("a", isBigSize: false);
        Add("big", isBigSize: true);
        // Queued without a picture in either dictionary, so expiry must cope with an entry that
        // has nothing to remove.
        Cache.EnqueueTextureFB("nobody", isBigSize: false);
        Pass(500);
        Cache.RefreshTimeStamp("a", isBigSize: false);
        Pass(99);
        Assert.True(Cache.textureFBBigSizeCache.ContainsKey("big"));
        // At 601 s the big picture, last used at 0, is gone, though it was there at 599 s. The
        // small one was refreshed at 500 s, so it is still present at 1398 s, aged 898, and gone
        // at 1401 s, aged 901.
        Pass(2);
        Assert.Equal((false, true), (Cache.textureFBBigSizeCache.ContainsKey("big"), Cache.textureFBCache.ContainsKey("a")));
        Pass(797);
        Assert.True(Cache.textureFBCache.ContainsKey("a"));
        Pass(3);
        Assert.Empty(Cache.textureFBCache);

        Add("0", isBigSize: true);
        for (int i = 0; i < 100; i++)
        {
            Add($"{i}", isBigSize: false);
        }

        // 101 pictures were added without time passing, so the oldest goes by count: big and small
        // share a limit of 100. The id 0 exists in both dictionaries, so the size has to decide
        // which one loses it.
        Assert.Equal((0, 100), (Cache.textureFBBigSizeCache.Count, Cache.textureFBCache.Count));
        // Removing the picture directly leaves its queue entry behind, which must not keep the
        // later ones from expiring.
        Cache.textureFBCache.Remove("0");
        Pass(901);
        world.Step(100);

        Assert.Empty(Cache.textureFBCache);
    }

    private static void Add(string id, bool isBigSize)
    {
        var pictures = isBigSize ? Cache.textureFBBigSizeCache : Cache.textureFBCache;
        pictures[id] = new CacheItem<Bitmap>(new RenderTargetBitmap(new PixelSize(1, 1)));
        Cache.EnqueueTextureFB(id, isBigSize);
    }

    /// <summary>
    /// Hands over the whole time as a single loop step, so 901 seconds is one long frame.
    /// </summary>
    private void Pass(double seconds) => world.Game.Loop.Step(TimeSpan.FromSeconds(seconds));
}
