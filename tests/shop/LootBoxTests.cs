/*
 * Checks loot boxes at both ends: the draw from the server's table, by statistics, and the popup
 * against a running server. The second test opens boxes by clicks and compares the client's
 * balances with the server's account, also when something newer is told or the player leaves
 * early.
 */
using Avalonia.Headless.XUnit;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

/// <summary>Loot boxes, from the draw to the balances.</summary>
public class LootBoxTests
{
    [Fact]
    public void A_hundred_thousand_boxes_hold_what_the_chances_say()
    {
        const int boxes = 100_000;
        using var server = new TestServer();
        var table = server.Game.Get<Configuration>().Read(ConfigGameType.LootBoxConfigVersion, LootBoxTable.ReadAll);
        // The fixed seed makes each run draw the same boxes, so the statistics cannot fail by
        // chance now and then.
        var random = new Random(4);
        var drawn = Enumerable.Range(0, boxes).Select(_ => table.Draw(random)).ToArray();
        foreach (var row in table.mainLootBoxItems)
        {
            Near(row.RarityPercentage, drawn.Count(d => d.Rarity == row.Rarity));
            Assert.All(drawn.Where(d => d.Rarity == row.Rarity), d => Assert.Contains(d.Gift, row.RewardLst));
        }

        Near(table.coinTypePercentage, drawn.Count(static d => d.Gift._GiftType == GiftType.Coin));
        Near(table.pigSkinTypePercentage, drawn.Count(static d => d.Gift._GiftType == GiftType.PigSkin));
        Near(table.gemTypePercentage, drawn.Count(static d => d.Gift._GiftType == GiftType.Gem));
        // Gifts without a currency are the items, such as avatars and frames.
        Near(table.itemTypePercentage, drawn.Count(static d => d.Gift._GiftType.Currency() == null));

        // The limit is 0.6 percentage points, or 600 boxes: a chance of 10 % passes with 9,400 to
        // 10,600 of them.
        static void Near(float percent, int count) => Assert.InRange(count * 100.0 / boxes, percent - 0.6, percent + 0.6);
    }

    [AvaloniaFact]
    public void A_box_costs_a_key_and_what_was_won_counts_unless_something_newer_was_told()
    {
        using var table = new PlayedTable(ThirteenCardGameMode.BasicMode);
        PopupManager.HideAllPopup();
        var (world, me) = (table.World, GameManager.instance.dataCenter.applicationUser);
        var server = world.Server.Game;
        var account = server.Accounts.Find(me.UserId)!;
        // Giving the difference makes it 40 keys whatever the account held before.
        Tell(() => server.Get<Gifts>().AddCurrency(account, CurrencyType.Key, 40 - account[CurrencyType.Key], "Test"));
        var screen = (LootBoxPopup)PopupManager.ShowPopup(PopupType.LootBox)!;
        screen.tutorial.IsVisible = false;
        world.Step(3);
        for (int box = 1; box <= 12; box++)
        {
            // The first box opens with one button and the later ones with the other, whichever is
            // visible.
            world.Click(screen.openBtn.IsVisible ? screen.openBtn : screen.reopenBtn);
            table.StepUntil(() => screen.receiveBtn.IsVisible, 6);
            // The key is gone on both sides as soon as the gains are shown: 39 are left after the
            // first box and 28 after the twelfth.
            Assert.Equal((40 - box, 40 - box), (me.UserCurrency.Key, (int)account[CurrencyType.Key]));
        }

        // Something is paid while the gains still wait.
        Tell(() => account.Pay(CurrencyType.Coin, 1_000, "Test"));
        // The client hears of the lower coins before it takes its gains. Receiving them must not
        // bring back the older total.
        Tell(() => account.TellParts(PlayerParameterCode.Coin));
        world.Click(screen.receiveBtn);
        world.Pass(2);
        Assert.True(screen.openBtn.IsVisible);
        Same();

        // The player leaves before the answer has come.
        world.Click(screen.openBtn);
        screen.OnCustomForceClose();
        world.Pass(2);
        Same();

        // Taking away as many keys as there are leaves 0. The click below must then send nothing,
        // so the button stays visible and is not busy.
        Tell(() => server.Get<Gifts>().AddCurrency(account, CurrencyType.Key, -account[CurrencyType.Key], "Test"));
        PopupManager.ShowPopup(PopupType.LootBox);
        world.Step(3);
        world.Click(screen.openBtn);
        Assert.True(screen.openBtn is { IsVisible: true, IsBusy: false });

        void Same() => Assert.Equal(
            (account[CurrencyType.Coin], account[CurrencyType.Gem], account[CurrencyType.PigSkin], account[CurrencyType.Key]),
            (me.UserCurrency.Coin, me.UserCurrency.Gem, me.UserCurrency.PigSkin, me.UserCurrency.Key));

        void Tell(Action change)
        {
            // The change runs in the server's own loop, and the steps let it happen and its
            // message reach the client.
            server.Post(change);
            world.Step(3);
        }
    }
}
