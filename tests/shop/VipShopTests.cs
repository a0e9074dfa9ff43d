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
    [Fact]
    public void Each_shop_sells_what_is_not_owned_and_takes_only_its_own_currency()
    {
        using var server = new TestServer();
        var caller = server.Call();
        var me = server.Game.Accounts.Find(caller.Login().GetString(Key.UserId)!)!;
        foreach (var (code, key, currency) in new[] { (OperationCode.BuyFrameAndAvatarByTrophy, ShopKey.Id, CurrencyType.Trophy), (OperationCode.BuyItemVipShopByVipCoin, ShopKey.Article, CurrencyType.VipCoin) })
        {
            var table = code == OperationCode.BuyFrameAndAvatarByTrophy ? ConfigGameType.TrophyShopConfigVersion : ConfigGameType.VipShopConfigVersion;
            var items = server.Game.Get<Configuration>().Rows(table, CosmeticItem.Keys);
            Assert.Equal(items.Length, items.DistinctBy(static i => (i.itemType, i.itemId)).Count());
            foreach (string type in new[] { CosmeticItem.Avatar, CosmeticItem.AvatarFrame, CosmeticItem.TableSet })
            {
                var item = items.Last(i => i.itemType == type);
                Set(item.cost - 1);
                Refused(item.id, (short)(currency == CurrencyType.Trophy ? ShopErrorCode.UserNotEnoughTrophy : ShopErrorCode.UserNotEnoughVipCoin));
                Set(item.cost + 5);
                var answer = Buy(item.id);
                Assert.Equal((0, 5), (Result(answer), (int)me[currency]));
                Assert.True(item.Worn is { } worn ? Gifts.Has(me, worn) : me.Read(PlayerRecords.Owned).TableSets.Contains(item.itemId));
                Assert.True(new CustomParameter(answer.Parameters).ContainsKey(type switch { CosmeticItem.Avatar => Key.UserSelectAvatarItemJson, CosmeticItem.AvatarFrame => Key.UserAvatarFrameItemJson, _ => Key.TableSet }));
                Set(item.cost * 3);
                Refused(item.id, (short)ShopErrorCode.AlreadyPossess);
            }

            Refused("nothing", (short)ShopErrorCode.IdInvalid);

            void Set(long amount) => Do(() => server.Game.Get<Gifts>().Add(me, currency, amount - me[currency], "Test"));

            Message Buy(string id) => caller.Ask(code, new() { [key] = id, [ShopKey.UserId] = "somebody else" });

            void Refused(string id, short result)
            {
                long before = me[currency];
                Assert.Equal((id, result, before), (id, Result(Buy(id)), me[currency]));
            }
        }

        short Result(Message answer) => answer.ReturnCode != ErrorCode.Ok ? (short)answer.ReturnCode : new CustomParameter(answer.Parameters).GetShort(Key.Result);

        void Do(Action action)
        {
            server.Game.Post(action);
            server.Game.RunPending();
        }
    }

    [AvaloniaFact]
    public void The_wheel_stops_on_what_was_won_and_who_leaves_early_loses_nothing()
    {
        using var table = new PlayedTable(ThirteenCardGameMode.BasicMode);
        PopupManager.HideAllPopup();
        var (world, me) = (table.World, GameManager.instance.dataCenter.applicationUser);
        var server = world.Server.Game;
        var account = server.Accounts.Find(me.UserId)!;
        Do(() => server.Get<Gifts>().Add(account, CurrencyType.Gem, 90_000, "Test"));
        Do(() => server.Get<Gifts>().Add(account, CurrencyType.VipExp, 15_000 - account[CurrencyType.VipExp], "Test"));
        Assert.All(IngameManager.instance.vipConfigGame.GetVipLevelItemByLevel(8).Extras, g => Assert.True(Gifts.Has(account, g)));
        var pane = Open();
        Assert.Equal(1, IngameManager.instance.vipWheelManager.freeSpinAmount);
        for (int spin = 0; spin < 12; spin++)
        {
            var (coins, keys, gems) = (account[CurrencyType.Coin], account[CurrencyType.Key], account[CurrencyType.Gem]);
            world.Click(spin == 0 ? pane.goSpinFree : pane.spinBtn);
            world.Pass(0.3);
            Assert.Equal(spin == 0 ? gems : gems - 100, me.UserCurrency.Gem);
            world.Pass(5.2);
            var gift = IngameManager.instance.vipWheelManager.listVipWheelRewardItem[FieldOnTop(pane.wheel.Angle)].rewardContent;
            Assert.Equal(gift, account[CurrencyType.Coin] > coins ? new(GiftType.Coin, (int)(account[CurrencyType.Coin] - coins)) : account[CurrencyType.Key] > keys ? new(GiftType.Key, (int)(account[CurrencyType.Key] - keys)) : gift with { _GiftType = GiftType.VipCoin });
            world.Pass(1);
            Same();
        }

        // Left while it turns, and while ten results wait.
        world.Click(pane.spinBtn);
        world.Pass(1);
        PopupManager.HideAllPopup();
        Same();
        Open();
        world.Click(pane.spinManyBtn);
        world.Pass(1);
        Assert.True(pane.goRewards.IsVisible);
        PopupManager.HideAllPopup();
        Same();
        Open();
        Assert.False(pane.goRewards.IsVisible);
        world.Click(pane.spinManyBtn);
        world.Pass(3);
        world.Click(pane.claimBtn);
        world.Pass(1.5);
        Same();

        VipWheelController Open()
        {
            var screen = (VipPopup)PopupManager.ShowPopup(PopupType.Vip)!;
            screen.tutorial.IsVisible = false;
            screen.tabs.SelectedIndex = 2;
            world.Pass(0.5);
            return screen.vipWheelController;
        }

        static int FieldOnTop(double angle) => (int)Math.Round((360 - (angle % 360)) / 30) % 12;

        void Same() => Assert.Equal(
            (account[CurrencyType.Coin], (int)account[CurrencyType.Gem], (int)account[CurrencyType.VipCoin], (int)account[CurrencyType.Key], (int)account[CurrencyType.VipExp]),
            (me.UserCurrency.Coin, me.UserCurrency.Gem, me.UserCurrency.VipCoin, me.UserCurrency.Key, me.UserVip.Exp));

        void Do(Action change)
        {
            server.Post(change);
            world.Step(4);
        }
    }
}
