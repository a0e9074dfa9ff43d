/*
 * Tests how VIP levels are looked up by experience or number, what the built-in table must look
 * like and how a served document changes it. Each test gets its own World, created with the class
 * and disposed after it, while the table is reached through the static IngameManager. Serve puts a
 * document straight into the client's table, so the lookups can be checked right after it.
 */
using Avalonia.Headless.XUnit;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Xunit;

namespace Velmora.Tests;

public sealed class VipTests : IDisposable
{
    private readonly World world = new();

    private static VipConfigGame Vip => IngameManager.instance.vipConfigGame;

    [AvaloniaFact]
    public void Experience_tells_the_level()
    {
        (int Exp, int Level)[] cases = [(-1, 0), (0, 0), (99, 0), (100, 1), (299, 1), (300, 2), (399_999, 14), (400_000, 15), (int.MaxValue, 15)];
        // The cases lie on both sides of a limit: 99 is still level 0 and 100 already level 1.
        // Below 0 and beyond the last limit the nearest level is given, and the experience is kept
        // in the pairs so that a failure names it.
        Assert.Equal(cases, cases.Select(static c => (c.Exp, Vip.GetVipLevelItem(c.Exp).Level)));
        Assert.Equal((0, 15), (Vip.GetVipLevelItemByLevel(-3).Level, Vip.GetVipLevelItemByLevel(99).Level));
    }

    /// <summary>What the lookups and the progress bar of the VIP screen build on, and that rising never takes anything away.</summary>
    [AvaloniaFact]
    public void Every_level_of_the_game_is_better_than_the_one_before()
    {
        var levels = Vip.vipLevelItems;
        // Zip puts each level from the second on beside the one before it.
        Assert.All(levels.Skip(1).Zip(levels), static pair =>
        {
            var (level, last) = pair;
            // Levels have no gaps and TotalExp is the running sum of ExpRequire: level 2 starts at
            // 300 and level 1 at 100, so level 2 requires 200.
            Assert.Equal((last.Level + 1, last.TotalExp + level.ExpRequire), (level.Level, level.TotalExp));
            Assert.True(level.ExpRequire > last.ExpRequire && level.CoinConvertBonus > last.CoinConvertBonus && level.OutOfCoinRefill > last.OutOfCoinRefill);
            Assert.True(level.BonusMaxEnergy >= last.BonusMaxEnergy && level.Gifts.Length > 0);
        });
    }

    [AvaloniaFact]
    public void A_served_table_may_have_more_or_fewer_levels()
    {
        // Kept to compare at the end: the first row must still be the same object, so serving a
        // table fills existing rows and doesn't replace them.
        var first = Vip.vipLevelItems[0];
        Serve("""{"Version": 2, "Content": [{"Gifts": []}, {"TotalExp": 7, "Gifts": [{}]}]}""");
        // Two rows are served, so the list shrinks to two. An empty gift object is read as a gift
        // of 0 coins.
        Assert.Equal((2, 7, new Gift(GiftType.Coin, 0)), (Vip.vipLevelItems.Count, Vip.GetVipLevelItem(8).TotalExp, Vip.GetVipLevelItem(8).Gifts.Single()));
        Serve("""{"Version": 3, "Content": [{"Gifts": []}, {"Gifts": []}, {"Level": 2, "TotalExp": 9, "Gifts": []}]}""");
        // The second row of this document leaves out TotalExp and keeps the 7 from the document
        // before: what is left out stays as it was.
        Assert.Equal((3, 7, 9), (Vip.vipLevelItems.Count, Vip.vipLevelItems[1].TotalExp, Vip.GetVipLevelItem(10).TotalExp));

        // No gifts, no levels: the table stays as it is.
        Serve("""{"Version": 4, "Content": [{"Gifts": []}, {"TotalExp": 1}]}""");
        Serve("""{"Version": 4, "Content": []}""");
        // Both documents are refused as a whole, so the version stays at 3 too, though the first
        // one had a good row in it.
        Assert.Equal((3, 3), (Vip.vipLevelItems.Count, ConfigManager.instance.Find(ConfigGameType.VipLevelConfigVersion)!.Version));
        Assert.Same(first, Vip.vipLevelItems[0]);
    }

    public void Dispose() => world.Dispose();

    private static void Serve(string document) => ConfigManager.instance.Find(ConfigGameType.VipLevelConfigVersion)!.SetDocument(document);
}
