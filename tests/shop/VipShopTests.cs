/*
 * Tests buying in the VIP and trophy shops and spinning the VIP wheel, from the server's books up
 * to the controls on the screen. The first four tests talk to a TestServer through a caller and
 * compare its answers with the account itself. The last two open the popups in the world of a
 * PlayedTable, click on them and compare what the client shows with the server's account. Accounts
 * are changed by work posted to the server's game, so a test has to let that queue run before it
 * looks at the result.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.Headless.XUnit;
using Avalonia.VisualTree;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Velmora.Server;
using Xunit;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Tests;

/// <summary>Both shops for portraits, frames and table sets, and the VIP wheel.</summary>
public class VipShopTests
{
    /// <summary>
    /// Runs the same steps on both shops, for the last item of each kind: one short of the price,
    /// then enough, then a second time.
    /// </summary>
    [Fact]
    public void Each_shop_sells_what_is_not_owned_and_takes_only_its_own_currency()
    {
        using var server = new TestServer();
        var caller = server.Call();
        var me = server.Game.Accounts.Find(caller.Login().GetString(Key.UserId)!)!;
        // The shops differ in the operation, in the key under which the request carries the item's
        // id and in the currency; all else below is shared.
        foreach (var (code, key, currency) in new[] { (OperationCode.BuyFrameAndAvatarByTrophy, ShopKey.Id, CurrencyType.Trophy), (OperationCode.BuyItemVipShopByVipCoin, ShopKey.Article, CurrencyType.VipCoin) })
        {
            var table = code == OperationCode.BuyFrameAndAvatarByTrophy ? ConfigGameType.TrophyShopConfigVersion : ConfigGameType.VipShopConfigVersion;
            var items = server.Game.Get<Configuration>().Rows(table, CosmeticItem.Keys);
            // A kind and id may stand only once in a shop's table.
            Assert.Equal(items.Length, items.DistinctBy(static i => (i.itemType, i.itemId)).Count());
            foreach (string type in new[] { CosmeticItem.Avatar, CosmeticItem.AvatarFrame, CosmeticItem.TableSet })
            {
                var item = items.Last(i => i.itemType == type);
                // One below the price has to be refused, and price plus 5 has to leave exactly 5.
                // With a price of 300 that is 299, then 305 - 300 = 5.
                Set(item.cost - 1);
                Refused(item.id, (short)(currency == CurrencyType.Trophy ? ShopErrorCode.UserNotEnoughTrophy : ShopErrorCode.UserNotEnoughVipCoin));
                Set(item.cost + 5);
                var answer = Buy(item.id);
                Assert.Equal((0, 5), (Result(answer), (int)me[currency]));
                // An item with a Worn gift is looked up as that gift. One without, as a table set
                // is, is looked for by its itemId in the owned record.
                Assert.True(item.Worn is { } worn ? Gifts.Has(me, worn) : me.Read(PlayerRecords.Owned).TableSets.Contains(item.itemId));
                // The answer must also carry the changed data for the kind bought, each kind under
                // its own key, so the client needn't ask again.
                Assert.True(new CustomParameter(answer.Parameters).ContainsKey(type switch { CosmeticItem.Avatar => Key.UserSelectAvatarItemJson, CosmeticItem.AvatarFrame => Key.UserAvatarFrameItemJson, _ => Key.TableSet }));
                // Three times the price is there, so the refusal can only come from the item being
                // owned already.
                Set(item.cost * 3);
                Refused(item.id, (short)ShopErrorCode.AlreadyPossess);
            }

            Refused("nothing", (short)ShopErrorCode.IdInvalid);

            // Brings the balance to the amount, whatever it was: the difference is added and may
            // be negative.
            void Set(long amount) => Do(() => server.Game.Get<Gifts>().AddCurrency(me, currency, amount - me[currency], "Test"));

            // The request names another user on purpose. The checks read the caller's own account,
            // so they hold only if the server goes by who is calling and not by the id sent.
            Message Buy(string id) => caller.Ask(code, new() { [key] = id, [ShopKey.UserId] = "somebody else" });

            // A refusal must give the expected code and leave the balance as it was. The id stands
            // on both sides only so that a failed comparison tells which item it was.
            void Refused(string id, short result)
            {
                long before = me[currency];
                Assert.Equal((id, result, before), (id, Result(Buy(id)), me[currency]));
            }
        }

        // A failure can come as the return code of the message or as a result among its
        // parameters. Both are brought to one number, the return code first, and 0 means that the
        // purchase went through.
        short Result(Message answer) => answer.ReturnCode != ErrorCode.Ok ? (short)answer.ReturnCode : new CustomParameter(answer.Parameters).GetShort(Key.Result);

        // Post only queues the action; RunPending carries it out, so the change is made when Do
        // returns.
        void Do(Action action)
        {
            server.Game.Post(action);
            server.Game.RunPending();
        }
    }

    /// <summary>The player couldn't put it on.</summary>
    [Fact]
    public void What_the_operator_has_taken_back_is_neither_sold_nor_in_a_loot_box()
    {
        using var server = new TestServer();
        var tables = server.Game.Get<Configuration>();
        foreach (var type in (ReadOnlySpan<ConfigGameType>)[ConfigGameType.SelectAvatarItemConfigVersion2, ConfigGameType.SetEmojiItemConfigVersion])
        {
            // The published rows hold nothing but the flag, no ids, so there have to be as many as
            // the table has now for the flag to reach each of them.
            var rows = Enumerable.Repeat("""{"IsRepairing": true}""", tables.Read(type, static d => d.Rows("Content").Length));
            server.Publish(type, $$"""{"Content": [{{string.Join(',', rows)}}]}""");
        }

        server.Pass(61);
        var caller = server.Call();
        var me = server.Game.Accounts.Find(caller.Login().GetString(Key.UserId)!)!;
        // The player gets plenty of both currencies, so that a refusal below isn't for want of
        // money and 200 boxes can be opened.
        server.Do(() =>
        {
            server.Game.Get<Gifts>().AddCurrency(me, CurrencyType.VipCoin, 10_000, "Test");
            server.Game.Get<Gifts>().AddCurrency(me, CurrencyType.Key, 200, "Test");
        });
        int owned = Owned();
        foreach (var item in tables.Rows(ConfigGameType.VipShopConfigVersion, CosmeticItem.Keys).Where(static i => i.itemType == CosmeticItem.Avatar))
        {
            // Here the refusal is looked for in the return code itself, where the exchange below
            // answers with a result among the parameters.
            Assert.Equal((int)ShopErrorCode.CannotBuy, (int)caller.Ask(OperationCode.BuyItemVipShopByVipCoin, new() { [ShopKey.Article] = item.id }).ReturnCode);
        }

        // Nor does the season's exchange take found items for it: a portrait and emoji.
        server.Do(() => server.Game.Get<Gifts>().AddCurrency(me, CurrencyType.EventItem, 500, "Test"));
        Assert.All([6, 7], offer => Assert.Equal((short)EventItemErrorCode.Limit, caller.Ask(OperationCode.ReceiveEventItemGift, new() { [Key.ChildId] = offer }).Parameters[Key.Result]));

        // Read after the gifts and the login, so that only the keys spent on boxes are counted.
        long keys = me[CurrencyType.Key];
        for (int box = 0; box < 200; box++)
        {
            caller.Ask(OperationCode.OpenLootBox, new() { [Key.ChildId] = 0, [ShopKey.LootBoxType] = 0 });
        }

        // Exactly 200 keys gone for 200 requests shows that each box was really opened and cost
        // one. Untouched VIP coins show that the refused purchases took nothing, and the same
        // count of portraits and emoji that no box gave one.
        Assert.Equal((10_000, 200, owned), (me[CurrencyType.VipCoin], keys - me[CurrencyType.Key], Owned()));

        // The var pattern matches whatever it is given. It only gives the record a name so that it
        // is read once, and the 0 is never returned.
        int Owned() => me.Read(PlayerRecords.Owned) is var all ? all.Portraits.Count + all.Emoji.Count : 0;
    }

    /// <summary>
    /// First checks the draw alone, with many spins and no account, then checks the booking with
    /// 1,000 spins asked of the server.
    /// </summary>
    [Fact]
    public void A_hundred_thousand_spins_end_where_the_chances_say_and_all_is_given()
    {
        // The last two mean 100 requests of 10 spins each. At 100 gems a spin they cost 100 * 10 *
        // 100 = 100,000 gems.
        const int spins = 100_000, paid = 100, many = 10;
        using var server = new TestServer();
        var fields = server.Game.Get<Configuration>().Rows(ConfigGameType.VipWheelRewardConfigVersion, VipWheelRewardItemData.Keys);
        // The fixed seed makes the draw come out the same in each run, so the test can't fail by
        // chance now and then.
        var random = new Random(4);
        // Counts how often each index was drawn. A field that was never drawn has no entry, so
        // reading its count below would throw.
        var drawn = Enumerable.Range(0, spins).CountBy(_ => VipWheel.Draw(fields, random)).ToDictionary();
        double whole = fields.Sum(static f => f.percentage);
        // Chances are taken as shares of their sum, so they needn't add up to 100. The margin is
        // 0.6 percentage points either way; for 100,000 draws the standard deviation is at most
        // about 0.16 points, reached at a chance of one half.
        Assert.All(fields, (f, i) => Assert.InRange(drawn[i] * 100.0 / spins, (f.percentage * 100 / whole) - 0.6, (f.percentage * 100 / whole) + 0.6));

        var caller = server.Call();
        var me = server.Game.Accounts.Find(caller.Login().GetString(Key.UserId)!)!;
        server.Game.Post(() =>
        {
            server.Game.Get<Gifts>().AddCurrency(me, CurrencyType.VipExp, 500_000, "Test");
            // Brings the gems to exactly the price of all the spins, whatever the account started
            // with, so that the balance must end at 0.
            server.Game.Get<Gifts>().AddCurrency(me, CurrencyType.Gem, (paid * many * 100) - me[CurrencyType.Gem], "Test");
        });
        server.Game.RunPending();
        CurrencyType[] kinds = [CurrencyType.Coin, CurrencyType.Key, CurrencyType.VipCoin];
        long[] before = [.. kinds.Select(c => me[c])];
        // Each result is a byte, the index of the field won, and is turned into that field's
        // reward. The collection expression runs all the requests here and now, in order, so the
        // balances below are those after the last spin.
        Gift[] won = [.. Enumerable.Range(0, paid).SelectMany(_ =>
            new CustomParameter(caller.Ask(OperationCode.VipWheelSpin, new() { [ClaimKey.Id] = many }).Parameters).GetObjects(ShopKey.Results)!.Select(r => fields[WireValue.Of<byte>(r)].rewardContent))];
        // 1,000 prizes and no gems left mean that no request was cut short and that each spin was
        // paid for in full.
        Assert.Equal((paid * many, 0), (won.Length, me[CurrencyType.Gem]));

        // Everybody hears of the rare ones.
        caller.Hear();
        // A set of gifts, not of fields: two fields with the same reward count as one.
        var rare = fields.Where(static f => f.isNotify).Select(static f => f.rewardContent).ToHashSet();
        // Chunk puts the prizes back into their requests of ten, which works only because each
        // gave exactly ten. Intersect drops duplicates, so one message is expected for each
        // different rare prize in a request: the same one won twice in ten spins is told once.
        Assert.Equal(
            won.Chunk(many).Sum(w => w.Intersect(rare).Count()),
            caller.Events.Count(static e => new CustomParameter(e.Parameters).GetCustomParameters(ChatKey.Texts)?.GetString(ChatKey.English)?.EndsWith("on the VIP wheel!", StringComparison.Ordinal) == true));
        // For each currency the prizes won must add up to what the account gained since before the
        // spins. Nothing may be lost, and nothing given twice.
        Assert.Equal(kinds.Select(c => won.Where(g => g._GiftType.Currency() == c).Sum(static g => (long)g.Value)), kinds.Zip(before).Select(c => me[c.First] - c.Second));
    }

    /// <summary>
    /// The free spins are those of the level's day less those already used. With 15,000 experience
    /// there is 1, and it is used; with 100,000 there are 3 a day, so 2 are left; after midnight it
    /// is 3 again.
    /// </summary>
    [Fact]
    public void A_higher_level_brings_its_free_spins_on_the_same_day()
    {
        // Just before midnight in Vietnam.
        using var server = new TestServer(new(new DateTimeOffset(2026, 3, 4, 16, 59, 58, TimeSpan.Zero)));
        var caller = server.Call();
        var me = server.Game.Accounts.Find(caller.Login().GetString(Key.UserId)!)!;
        Assert.Equal(0, Free(OperationCode.VipWheelRequestInfo));
        Rise(15_000);
        Assert.Equal(1, Free(OperationCode.VipWheelRequestInfo));
        // The answer to a spin carries the wheel's state as well, so the number is read from the
        // spin itself.
        Assert.Equal(0, Free(OperationCode.VipWheelSpin));
        Rise(100_000);
        Assert.Equal(2, Free(OperationCode.VipWheelRequestInfo));
        server.Pass(3);
        Assert.Equal(3, Free(OperationCode.VipWheelRequestInfo));

        // Brings the experience to the value given and doesn't add that much to it.
        void Rise(int exp)
        {
            server.Game.Post(() => server.Game.Get<Gifts>().AddCurrency(me, CurrencyType.VipExp, exp - me[CurrencyType.VipExp], "Test"));
            server.Game.RunPending();
        }

        // Both operations answer with the wheel's state as a JSON string within the parameters, so
        // it is parsed a second time. The request asks for one spin.
        int? Free(OperationCode code) =>
            ConfigJson.Parse(new CustomParameter(caller.Ask(code, new() { [ClaimKey.Id] = 1 }).Parameters).GetString(Key.VipWheel)!).Int("freeSpinAmount");
    }

    /// <summary>
    /// Buys one item on each tab by clicking, then steps backwards through the moods of a frame.
    /// </summary>
    [AvaloniaFact]
    public void What_was_bought_is_marked_at_once_and_shows_all_its_moods()
    {
        using var table = new PlayedTable(ThirteenCardGameMode.BasicMode);
        PopupManager.HideAllPopup();
        var (world, me) = (table.World, GameManager.instance.dataCenter.applicationUser);
        var server = world.Server.Game;
        server.Post(() => server.Get<Gifts>().AddCurrency(server.Accounts.Find(me.UserId)!, CurrencyType.Trophy, 20_000, "Test"));
        // The gift was only posted to the server; these steps let it run and the new balance reach
        // the client before the popup is opened.
        world.Step(4);
        var screen = (TrophyRoomPopup)PopupManager.ShowPopup(PopupType.TrophyRoom)!;
        screen.tutorial.IsVisible = false;
        world.Pass(0.5);
        var shop = screen.trophyShopController;
        for (int tab = 0; tab < 3; tab++)
        {
            shop.tabs.SelectedIndex = tab;
            world.Pass(0.3);
            // Takes the first row that is really on screen, can still be bought and lies wholly
            // within the list. The same row is looked at again after the purchase, so it must be
            // marked without the list being opened anew.
            var row = shop.list.GetVisualDescendants().OfType<CosmeticItemController>().First(r => r is { IsEffectivelyVisible: true, buyBtn.IsVisible: true } && IsInside(r));
            world.Click(row.buyBtn);
            world.Pass(0.3);
            // Buying asks back in a message box; its first option is the one that goes through
            // with it.
            world.Click(((MessageBoxPopup)PopupManager.currentPopup!).Options.Children[0]);
            world.Pass(0.5);
            Assert.True(row.goOwned.IsVisible, $"Tab {tab}");
            // The player's new balance must also stand in the first row of the ranking beside the
            // shop, with its thousands separated.
            Assert.Equal($"{me.UserCurrency.Trophy:N0}", ((SocialTopItemController)screen.rankEnhancedScroller.RowOf(0)!).scoreTxt.Text);
        }

        // A row at the edge can't be pressed.
        bool IsInside(CosmeticItemController row) => row.TranslatePoint(default, shop.list) is { Y: >= 0 } top && top.Y + row.Bounds.Height <= shop.list.Bounds.Height;

        // Back through all of them.
        shop.tabs.SelectedIndex = 1;
        // Finds the first frame that has moods, together with its position, which is then used as
        // the number of its row.
        var moving = shop.Shop!.GetListItemByItemType(CosmeticItem.AvatarFrame).Index().First(static i => new Ware(i.Item).Moods.Length > 0);
        shop.list.ScrollTo(1);
        world.Pass(0.3);
        world.Click(((CosmeticItemController)shop.list.RowOf(moving.Index)!).Main);
        world.Pass(0.3);
        // Each press goes one mood back and the last one arrives at Idle, so the moods go round in
        // a ring and don't stop at the first. The mood is the third part of the animation's name,
        // between underscores.
        Assert.Equal(["Lose", "Win", "Idle"], Enumerable.Range(0, 3).Select(_ =>
        {
            world.Click(shop.previousBtn);
            world.Pass(0.1);
            return shop.picture.GetVisualDescendants().OfType<SkeletonView>().First(static s => s.IsEffectivelyVisible).Playing!.Split('_')[2];
        }));
    }

    /// <summary>
    /// Follows the wheel through its time: the price is taken at once, the prize is shown when the
    /// wheel stands, and closing the popup at any moment must leave client and server with the same
    /// balances.
    /// </summary>
    [AvaloniaFact]
    public void The_wheel_stops_on_what_was_won_and_who_leaves_early_loses_nothing()
    {
        using var table = new PlayedTable(ThirteenCardGameMode.BasicMode);
        PopupManager.HideAllPopup();
        var (world, me) = (table.World, GameManager.instance.dataCenter.applicationUser);
        var server = world.Server.Game;
        var account = server.Accounts.Find(me.UserId)!;
        Do(() => server.Get<Gifts>().AddCurrency(account, CurrencyType.Gem, 90_000, "Test"));
        // Sets the experience to exactly 15,000, which is level 8: the next line expects the
        // extras of that level, and the pane then shows its one free spin.
        Do(() => server.Get<Gifts>().AddCurrency(account, CurrencyType.VipExp, 15_000 - account[CurrencyType.VipExp], "Test"));
        Assert.All(IngameManager.instance.vipConfigGame.GetVipLevelItemByLevel(8).Extras, g => Assert.True(Gifts.Has(account, g)));
        var pane = Open();
        Assert.Equal(1, IngameManager.instance.vipWheelManager.freeSpinAmount);
        for (int spin = 0; spin < 12; spin++)
        {
            // Read before the click, since the prize is later found by which of the server's
            // balances has grown.
            var (coins, keys, gems) = (account[CurrencyType.Coin], account[CurrencyType.Key], account[CurrencyType.Gem]);
            world.Click(spin == 0 ? pane.goSpinFree : pane.spinBtn);
            world.Pass(0.3);
            // Shortly after the click the client already shows the price taken: nothing for the
            // free first spin, 100 gems for each one after.
            Assert.Equal(spin == 0 ? gems : gems - 100, me.UserCurrency.Gem);
            world.Pass(5.2);
            // By now 5.5 seconds have gone since the click and the wheel stands, so its angle
            // tells which field is on top.
            var gift = IngameManager.instance.vipWheelManager.listVipWheelRewardItem[FieldOnTop(pane.wheel.Angle)].rewardContent;
            // The gift expected is built from the server's books: more coins, else more keys, else
            // it has to be VIP coins. In that last case only the kind is compared, as the amount
            // is copied from the gift itself.
            Assert.Equal(gift, account[CurrencyType.Coin] > coins ? new(GiftType.Coin, (int)(account[CurrencyType.Coin] - coins)) : account[CurrencyType.Key] > keys ? new(GiftType.Key, (int)(account[CurrencyType.Key] - keys)) : gift with { _GiftType = GiftType.VipCoin });
            world.Pass(1);
            Same();
        }

        // Left while it turns, and while ten results wait.
        world.Click(pane.spinBtn);
        world.Pass(1);
        PopupManager.HideAllPopup();
        // No time passes between closing and comparing, so closing itself has to bring the
        // client's balances up to date.
        Same();
        // The pane found at the start is used on after the popup was closed and opened again, so
        // the test relies on ShowPopup giving the same controls back.
        Open();
        world.Click(pane.spinManyBtn);
        world.Pass(1);
        Assert.True(pane.goRewards.IsVisible);
        PopupManager.HideAllPopup();
        Same();
        Open();
        // The ten results left behind have been settled, so they must not be shown again.
        Assert.False(pane.goRewards.IsVisible);
        world.Click(pane.spinManyBtn);
        world.Pass(3);
        world.Click(pane.claimBtn);
        world.Pass(1.5);
        Same();

        // The operator changes what can be won while the player looks, and once more while the wheel turns: it shows that when the prize has been seen.
        Change(7);
        world.Step();
        Assert.Equal("7", Shown());
        world.Click(pane.spinBtn);
        world.Pass(1);
        Change(8);
        world.Pass(5);
        // Six seconds after the click the new table must still wait, though the wheel has stopped;
        // two seconds later it must be shown.
        Assert.Equal("7", Shown());
        world.Pass(2);
        Assert.Equal("8", Shown());

        // Sets the document straight on the client's table, without the server. All twelve fields
        // get the same reward, so whichever field is looked at shows the number.
        void Change(int keys) => ConfigManager.instance.Find(ConfigGameType.VipWheelRewardConfigVersion)!.SetDocument(
            $$"""{"Content": [{{string.Join(',', Enumerable.Repeat($$"""{"rewardContent": "6,{{keys}}"}""", 12))}}]}""");

        string? Shown() => pane.wheel.listItem.GetVisualDescendants().OfType<TextBlock>().First().Text;

        VipWheelController Open()
        {
            var screen = (VipPopup)PopupManager.ShowPopup(PopupType.Vip)!;
            screen.tutorial.IsVisible = false;
            screen.tabs.SelectedIndex = 2;
            world.Pass(0.5);
            return screen.vipWheelController;
        }

        // Twelve fields of 30 degrees; turning the wheel forward brings lower positions from the
        // other side, hence 360 less the angle. An angle of 0 gives 360 / 30 = 12, which the
        // remainder makes field 0; 30 gives field 11; 725 is 5 after two full turns, and 355 / 30
        // rounds to 12, so field 0 again.
        static int FieldOnTop(double angle) => (int)Math.Round((360 - (angle % 360)) / 30) % 12;

        // Compares the server's account on the left with what the client holds on the right, in
        // one tuple so that a failure shows all five values.
        void Same() => Assert.Equal(
            (account[CurrencyType.Coin], (int)account[CurrencyType.Gem], (int)account[CurrencyType.VipCoin], (int)account[CurrencyType.Key], (int)account[CurrencyType.VipExp]),
            (me.UserCurrency.Coin, me.UserCurrency.Gem, me.UserCurrency.VipCoin, me.UserCurrency.Key, me.UserVip.Exp));

        // Unlike a bare Post, this also steps the world, so that the server runs the change and
        // the client hears of it before the next line.
        void Do(Action change)
        {
            server.Post(change);
            world.Step(4);
        }
    }
}
