using Velmora.Protocol;
using Velmora.Server;
using Xunit;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Tests;

/// <summary>Paying and being paid, on the server.</summary>
public sealed class TillTests : IDisposable
{
    private static readonly Gift Badge = new(GiftType.Badge, 5);

    private readonly TestServer server = new();
    private readonly string key;
    private readonly string id;
    private Caller caller;

    public TillTests()
    {
        caller = server.Call();
        var record = caller.Login();
        (id, key) = (record.GetString(Key.UserId)!, record.GetString(Key.SigningKey)!);
        caller.Events.Clear();
    }

    private Account Me => server.Game.Accounts.Find(id)!;
    private Till Till => server.Game.Get<Till>();
    private Gifts Gifts => server.Game.Get<Gifts>();

    public void Dispose() => server.Dispose();

    [Fact]
    public void Each_currency_pays_all_of_a_price_or_nothing()
    {
        CurrencyType[] money =
            [CurrencyType.Coin, CurrencyType.Gem, CurrencyType.PigSkin, CurrencyType.Key, CurrencyType.Trophy, CurrencyType.VipCoin, CurrencyType.EventItem];
        foreach (var currency in money)
        {
            Set(currency, 100);
            (int Price, short Code, int Left)[] cases = [(0, SaleCodes.Shop(null), 100), (-1, SaleCodes.Shop(null), 100), (101, SaleCodes.Shop(currency), 100), (60, 0, 40), (41, SaleCodes.Shop(currency), 40)];
            foreach (var (price, code, left) in cases)
            {
                var answer = Buy(currency, price);
                Assert.Equal((currency, price, code, left), (currency, price, answer.GetShort(Key.Result), (int)Me[currency]));
                Assert.Equal(code == 0, answer.ContainsKey(Key.OwnedBadges));
            }

            // The power fails when the price is taken and the goods are given, and again when that has been kept.
            server.Do(() => Me.Edit(PlayerRecords.Owned).Badges.Clear());
            server.Kill(() => Sell(currency, 10));
            Assert.Equal((40, false), ((int)Me[currency], Gifts.Has(Me, Badge)));
            Enter();
            Buy(currency, 10);
            server.Kill();
            Assert.Equal((30, true), ((int)Me[currency], Gifts.Has(Me, Badge)));
            Enter();
        }

        foreach (var currency in money)
        {
            Assert.Equal(Me[currency], server.Store.First("SELECT sum(amount) FROM log WHERE account=?1 AND what=?2", static r => r.GetInt64(0), id, currency.ToString()));
        }
    }

    [Fact]
    public void Each_kind_of_gift_is_given_and_told_of_once()
    {
        var offers = Me.Read(PlayerRecords.EventItem);
        string offersLeft = $"{{188:(object[])[{string.Concat(offers.ItemRewards.Select(static n => $"(int){n}, "))}]}}, {{177:(long){offers.TsItemReset}}}";
        (GiftType Kind, int Value, string Told)[] cases =
        [
            (GiftType.Coin, 7, "{23:(Dictionary<byte, object>){41:(long)50007}, }, "),
            (GiftType.Gem, 7, "{23:(Dictionary<byte, object>){42:(int)107}, }, "),
            (GiftType.PigSkin, 7, "{23:(Dictionary<byte, object>){45:(int)7}, }, "),
            (GiftType.Key, 7, "{23:(Dictionary<byte, object>){165:(int)8}, }, "),
            (GiftType.Trophies, 7, "{23:(Dictionary<byte, object>){203:(int)7}, }, "),
            (GiftType.VipCoin, 7, "{23:(Dictionary<byte, object>){204:(int)7}, }, "),
            (GiftType.VipExp, 7, "{26:(Dictionary<byte, object>){43:(int)7}, {206:(int)0}, }, "),
            (GiftType.EventItem, 7, $"{{186:(Dictionary<byte, object>){{187:(int)7}}, {{189:(int)7}}, {{193:(int)7}}, {offersLeft}, }}, "),
            (GiftType.AvatarItem, 9, "{213:(object[])[(int)0, (int)1, (int)2, (int)3, (int)4, (int)5, (int)6, (int)7, (int)9, ]}, "),
            (GiftType.EmojiItem, 2, "{121:(object[])[(int)0, (int)2, ]}, "),
            (GiftType.Badge, 4, "{179:(object[])[(int)4, ]}, "),
            (GiftType.AvatarFrame, 3, "{214:(object[])[(int)0, (int)3, ]}, "),
            (GiftType.AvatarFrame, 3, "{214:(object[])[(int)0, (int)3, ]}, "),
            (GiftType.AvatarFrame, -1, ""),
            (GiftType.Coin, -1, ""),
        ];
        foreach (var (kind, value, told) in cases)
        {
            server.Do(() => Gifts.Give(Me, [new(kind, value)], "Test"));
            caller.Hear();
            Assert.Equal((kind, told), (kind, string.Concat(caller.Events.Select(static e => ParameterText.Of(e.Parameters)))));
            caller.Events.Clear();
        }

        // What an answer takes along is not told again.
        string[] answers = [];
        server.Do(() =>
        {
            Gifts.Give(Me, [new(GiftType.Coin, 1), new(GiftType.PigSkin, 1), new(GiftType.Gem, 1), new(GiftType.Key, 1), new(GiftType.Badge, 1)], "Test");
            Gifts.GiveTableSet(Me, "TableSet_Moon", "Test");
            answers = [ParameterText.Of(Me.Changes.ToFly(Key.PigSkin, Key.UserEnergy)), ParameterText.Of(Me.Changes.ToStore(Key.Coin, Key.Gem)), ParameterText.Of(Me.Changes.ToFly(Key.UserCurrency))];
        });
        caller.Hear();
        Assert.Equal("{23:(Dictionary<byte, object>){45:(int)8}, }, ", answers[0]);
        Assert.Equal("""{212:(string){"Coin":50008,"Gem":108}}, """, answers[1]);
        Assert.Equal("{23:(Dictionary<byte, object>){165:(int)9}, }, ", answers[2]);
        Assert.Equal(
            """{179:(object[])[(int)1, (int)4, ]}, {211:(string){"EquippedTableSet":"TableSet_Default","PossessList":["TableSet_Default","TableSet_Moon"]}}, """,
            ParameterText.Of(Assert.Single(caller.Events).Parameters));
    }

    [Fact]
    public void Spent_gems_raise_the_vip_level_and_each_level_pays_once()
    {
        var answer = Buy(CurrencyType.Gem, 100);
        Assert.Equal(
            (0, 100, 100, 100_000L),
            (answer.GetCustomParameters(Key.UserCurrency)!.GetInt(Key.Gem, -1), answer.GetCustomParameters(Key.UserAchievement)!.GetInt(Key.SpendGem),
                answer.GetCustomParameters(Key.UserVip)!.GetInt(Key.Exp), answer.GetCustomParameters(Key.UserCurrency)!.GetLong(Key.Coin)));

        // Three levels at once, down again, and up a second time.
        Set(CurrencyType.VipExp, 1_500);
        Set(CurrencyType.VipExp, 0);
        Assert.Equal(0, Me.Read(PlayerRecords.Energy).BonusMax);
        Set(CurrencyType.VipExp, 1_500);
        Assert.Equal((650_000L, 3L, 10), (Me[CurrencyType.Coin], Me[CurrencyType.Key], Me.Read(PlayerRecords.Energy).BonusMax));
    }

    [Fact]
    public void Hunters_pay_less_in_pig_skins_and_never_nothing()
    {
        (int Discount, int Price, int Cost)[] cases = [(10, 250, 225), (10, 5, 4), (10, 15, 14), (25, 1100, 825), (0, 7, 7), (10, 0, 0), (25, -1, -1)];
        Assert.Equal(cases, cases.Select(static c => (c.Discount, c.Price, new ChildHunterGuildItem { ShopDiscount = c.Discount }.Discounted(c.Price))));

        Set(CurrencyType.PigSkin, 1_000);
        server.Do(() => Me.Edit(PlayerRecords.Quest).GuildPigSkin = 50_000);
        Buy(CurrencyType.PigSkin, 1_100);
        Assert.Equal(175, Me[CurrencyType.PigSkin]);
    }

    [Fact]
    public void Who_is_too_poor_hears_it_where_the_operation_tells_its_results_and_gets_the_true_balance()
    {
        Sell(CurrencyType.VipCoin, 1, OperationCode.BuyItemVipShopByVipCoin);
        Assert.Equal((ErrorCode)ShopErrorCode.UserNotEnoughVipCoin, Assert.Single(caller.Hear()).ReturnCode);
        Assert.Equal("{23:(Dictionary<byte, object>){204:(int)0}, }, ", ParameterText.Of(Assert.Single(caller.Events).Parameters));
    }

    [Fact]
    public void The_console_sets_balances_and_gives_things()
    {
        (string Line, Func<object> Is, object Value)[] cases =
        [
            ("balance ID coin 5000000000", () => Me[CurrencyType.Coin], 5_000_000_000L),
            ("balance ID vipexp 300", () => (Me[CurrencyType.VipExp], Me[CurrencyType.Coin]), (300L, 5_000_150_000L)),
            ("balance ID energy 250", () => Energy.Now(Me.Read(PlayerRecords.Energy), server.Game.Clock.Now), 250),
            ("guild ID 700", () => (Me.Read(PlayerRecords.Quest).GuildPigSkin, Me.Read(PlayerRecords.Energy).BonusMax), (700, 15)),
            ("give ID badge 5", () => Gifts.Has(Me, Badge), true),
        ];
        foreach (var (line, actual, value) in cases)
        {
            Assert.DoesNotContain("PLAYER", Run(line.Replace("ID", id)), StringComparison.Ordinal);
            Assert.Equal(value, actual());
        }

        Assert.Equal("There is no player 1.", Run("balance 1 coin 5"));
        Assert.All(["balance ID chip 5", "balance ID coin -5", "give ID 12 1", "give ID badge 3000000000", "give"], line => Assert.StartsWith($"{line.Split(' ')[0]} PLAYER", Run(line.Replace("ID", id)), StringComparison.Ordinal));

        string Run(string line)
        {
            string answer = "";
            server.Do(() => answer = new ServerConsole(server.Game).Run(line));
            return answer;
        }
    }

    private void Sell(CurrencyType currency, int price, OperationCode operation = OperationCode.BuyEmojiVer2)
    {
        var request = new Request(Me.Session!, Message.Request(operation, []));
        server.Game.Answer(request, () =>
        {
            Gifts.Give(Me, [Badge], "Badge 5");
            Till.Sell(Me, currency, price, "Badge 5");
            request.Answer(0, Me.Changes.ToFly());
        });
        server.Game.RunPending();
    }

    private CustomParameter Buy(CurrencyType currency, int price)
    {
        Sell(currency, price);
        return new(Assert.Single(caller.Hear()).Parameters);
    }

    private void Set(CurrencyType currency, int balance) => server.Do(() => Gifts.AddCurrency(Me, currency, balance - Me[currency], "Test"));

    private void Enter()
    {
        caller = server.Call();
        caller.Login((Key.SigningKey, key));
    }
}
