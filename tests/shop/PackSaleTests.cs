/*
 * Sells in-game goods for in-game currency against a TestServer, with no client in between. The
 * constructor logs a player in through Enter, and Buy sends one purchase for him and hands back
 * the answer. The refusal test first calls Publish, which alters one price table and logs in
 * again, so caller and me must not be kept from before it. It then compares State before and after
 * each purchase, while the other server test reads balances straight from the account. Set
 * prepares balances and is run inside server.Do.
 */
using System.Text.Json.Nodes;
using Velmora.Protocol;
using Velmora.Runtime;
using Velmora.Server;
using Xunit;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Tests;

/// <summary>What the server sells, and when it doesn't.</summary>
public sealed class PackSaleTests : IDisposable
{
    /// <summary>
    /// Row of the altered table that Publish marks as under repair. Rows 0 and 4 keep their shipped
    /// content, which is why the cases about money use those.
    /// </summary>
    private const int Repaired = 1;
    private const int Unsold = 2;
    private static readonly CurrencyType[] Balances = [CurrencyType.Coin, CurrencyType.Gem, CurrencyType.PigSkin, CurrencyType.Key, CurrencyType.VipExp];
    private readonly TestServer server = new();
    private Caller caller = null!;
    private Account me = null!;

    public PackSaleTests() => Enter();

    public void Dispose() => server.Dispose();

    /// <summary>
    /// The last three numbers are the results expected for too few gems, too few pig skins and
    /// goods not for sale, and they differ by operation. The VIP sale is not tried with pig skins,
    /// so its second number is not used.
    /// </summary>
    [Theory]
    [InlineData(OperationCode.BuyCoinByCurrencyType, ConfigGameType.ShopCoinItemConfigVersion2, 1, 6, 8)]
    [InlineData(OperationCode.BuyEnergyByCurrencyType, ConfigGameType.ShopEnergyItemConfigVersion2, 1, 6, 8)]
    [InlineData(OperationCode.BuyKeyByGemVer2, ConfigGameType.ShopKeyItemConfigVersion, 21, 18, 24)]
    [InlineData(OperationCode.BuyVipExpByGem, ConfigGameType.ShopVipExpItemConfigVersion, 1, 1, 8)]
    [InlineData(OperationCode.BuyEmojiVer2, ConfigGameType.SetEmojiItemConfigVersion, 1, 6, 8)]
    public void What_cannot_be_sold_changes_nothing(OperationCode sale, ConfigGameType table, short noGems, short noPigSkins, short notSold)
    {
        Publish(table);
        var gifts = server.Game.Get<Gifts>();
        server.Do(() => Set(gems: 9, pigSkins: 9, guild: 700));
        Refuses("too few gems", sale == OperationCode.BuyEmojiVer2 ? 4 : 0, CurrencyType.Gem, noGems);
        if (sale != OperationCode.BuyVipExpByGem)
        {
            Refuses("too few pig skins", 4, CurrencyType.PigSkin, noPigSkins);
        }

        // There is plenty of money from here on, so a refusal can't come from an empty purse.
        // Guild 699 is one short of the 700 with which pig skins are accepted elsewhere, so "no
        // hunter" fails on the guild alone.
        server.Do(() => Set(gems: 5_000, pigSkins: 50_000, guild: 699));
        Refuses("unknown", 99, CurrencyType.Gem, notSold);
        Refuses("below the first", -1, CurrencyType.Gem, notSold);
        Refuses("under repair", Repaired, CurrencyType.Gem, notSold);
        Refuses("not for gems", Unsold, CurrencyType.Gem, notSold);
        switch (sale)
        {
            case OperationCode.BuyEmojiVer2:
                server.Do(() => gifts.Give(me, [new(GiftType.EmojiItem, 3)], "Test"));
                Refuses("owned already", 3, CurrencyType.Gem, (short)ShopErrorCode.AlreadyPossess);
                break;
            case OperationCode.BuyVipExpByGem:
                // This much experience puts the player at the highest VIP level, where even the
                // untouched row 0 is refused.
                server.Do(() => gifts.AddCurrency(me, CurrencyType.VipExp, 400_000, "Test"));
                Refuses("at the top", 0, CurrencyType.Gem, notSold);
                break;
            default:
                Refuses("no hunter", 4, CurrencyType.PigSkin, notSold);
                Refuses("no such money", 0, CurrencyType.Coin, notSold);
                break;
        }

        void Refuses(string name, int place, CurrencyType paidIn, short code)
        {
            string was = State();
            // Tuple elements are evaluated from left to right, so the second State() is read after
            // the purchase. The name is in both tuples only to show in a failure which case broke.
            Assert.Equal((name, code, was), (name, Buy(sale, place, paidIn).GetShort(Key.Result), State()));
        }
    }

    [Fact]
    public void A_bonus_is_paid_to_the_coin()
    {
        (int Coin, float Discount, float Vip, long Amount)[] cases =
            [(200, 10, 5, 230), (1_000, 10, 5, 1_150), (333, 0, 10, 366), (5_000_000, 30, 1, 6_550_000), (1_000, 2.3f, 0, 1_023), (1_000, 0, 0.5f, 1_000)];
        // The two percentages are added before they are applied: 200 coins with 10 and 5 give 200
        // * 1.15 = 230. Fractions of a coin are dropped, as 333 * 1.10 = 366.3 becomes 366. A
        // discount of 2.3 counts in full, but a VIP bonus of 0.5 adds nothing.
        Assert.Equal(cases, cases.Select(static c => (c.Coin, c.Discount, c.Vip, new ShopCoinItem { Coin = c.Coin, Discount = c.Discount }.AmountFor(new() { CoinConvertBonus = c.Vip }))));
    }

    [Fact]
    public void Each_pack_brings_what_it_promises()
    {
        // The coins of the pack with a tenth on top, and the gift for the VIP level that the gems bring.
        Assert.Equal(0, Buy(OperationCode.BuyCoinByCurrencyType, 3, CurrencyType.Gem).GetShort(Key.Result));
        Assert.Equal((0L, 50_000L + 550_000 + 50_000, 100L), (me[CurrencyType.Gem], me[CurrencyType.Coin], me[CurrencyType.VipExp]));

        server.Do(() => Set(gems: 1_000, pigSkins: 1_000, guild: 700));
        Buy(OperationCode.BuyKeyByGemVer2, 1, CurrencyType.PigSkin);
        Buy(OperationCode.BuyKeyByGem, 2, CurrencyType.Gem);
        // Three keys cost 853 pig skins and the two single keys 60 gems. The guild of 700 set
        // above is what lets the pig skins through.
        Assert.Equal((1L + 3 + 2, 1_000L - 853, 940L), (me[CurrencyType.Key], me[CurrencyType.PigSkin], me[CurrencyType.Gem]));

        Buy(OperationCode.BuyVipExpByGem, 0, CurrencyType.Gem);
        Assert.Equal((890L, 260L), (me[CurrencyType.Gem], me[CurrencyType.VipExp]));

        int energy = Energy.Now(me.Read(PlayerRecords.Energy), server.Game.Clock.Now);
        var answer = Buy(OperationCode.BuyEnergyByCurrencyType, 3, CurrencyType.PigSkin);
        Assert.Equal((energy + 20, server.Game.Clock.Now), (Energy.Now(me.Read(PlayerRecords.Energy), server.Game.Clock.Now), answer.GetLong(Key.CurrentMillitime)));

        Assert.True(Buy(OperationCode.BuyEmojiVer2, 1, CurrencyType.Gem).ContainsKey(Key.OwnedEmoji));
        Assert.Equal((830L, true), (me[CurrencyType.Gem], Gifts.Has(me, new(GiftType.EmojiItem, 1))));
    }

    private void Enter()
    {
        caller = server.Call();
        me = server.Game.Accounts.Find(caller.Login().GetString(Key.UserId)!)!;
    }

    private CustomParameter Buy(OperationCode sale, int place, CurrencyType paidIn)
    {
        // Operations name the goods under different keys. For BuyKeyByGem the number is a count of
        // keys and not a row.
        byte key = sale switch
        {
            OperationCode.BuyKeyByGemVer2 or OperationCode.BuyEmojiVer2 => Key.ChildId,
            OperationCode.BuyKeyByGem => ShopKey.Count,
            _ => ShopKey.Id,
        };
        return new(caller.Ask(sale, new() { [key] = place, [ShopKey.Currency] = (byte)paidIn }).Parameters);
    }

    /// <summary>The game's own table, with one row under repair and one that has no price.</summary>
    private void Publish(ConfigGameType table)
    {
        var document = JsonNode.Parse(Content.Text($"config/{table}.json")!)!;
        document["Version"] = 2;
        document["Content"]![Repaired]!["IsRepairing"] = true;
        document["Content"]![Unsold]!["Gem"] = -1;
        server.Publish(table, document.ToJsonString());
        // The clock moves on after publishing and before the new login, so that the sale meets the
        // altered table.
        server.Pass(61);
        Enter();
    }

    /// <summary>
    /// Everything a refused sale might touch, as one text: five balances, the energy bonus and the
    /// owned emoji.
    /// </summary>
    private string State() => string.Join(' ', Balances.Select(c => me[c])) + $" {me.Read(PlayerRecords.Energy).Bonus} {string.Join(',', me.Read(PlayerRecords.Owned).Emoji)}";

    private void Set(int gems, int pigSkins, int guild)
    {
        var gifts = server.Game.Get<Gifts>();
        // AddCurrency takes a difference, which may be negative: from 100 gems to a target of 9 it
        // is given -91.
        gifts.AddCurrency(me, CurrencyType.Gem, gems - me[CurrencyType.Gem], "Test");
        gifts.AddCurrency(me, CurrencyType.PigSkin, pigSkins - me[CurrencyType.PigSkin], "Test");
        me.Edit(PlayerRecords.Quest).GuildPigSkin = guild;
    }
}
