using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Avalonia.Controls;
using Avalonia.Headless;
using Avalonia.Headless.XUnit;
using Avalonia.VisualTree;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Velmora.Server;
using Xunit;
using Key = Velmora.Protocol.PlayerParameterCode;
using Type = Velmora.Protocol.ConfigGameType;

namespace Velmora.Tests;

/// <summary>The operator changes tables while people play: what their games show is what the server takes and gives.</summary>
public sealed partial class OperatorTests : IDisposable
{
    private readonly World world = new();

    private static ConfigGame Config => IngameManager.instance.configGame;

    private static ChildHunterGuildItem Highest => Config.GetChildHunterGuildItemByLevel(15);

    private static RankItem Gold => Config.rankItems[5];

    public void Dispose() => world.Dispose();

    /// <summary>Each table is laid over with nothing, with a document that names one thing, with one that has a fault, and taken back.</summary>
    [AvaloniaFact]
    public void What_is_shown_is_what_is_paid_and_given_whatever_the_operator_publishes()
    {
        var server = world.Server;
        world.LogIn();
        (Type Table, string Empty, string Partial, string Faulty, Func<(long Price, long Gain)> Shown, CurrencyType Price, CurrencyType Gain, OperationCode Deal, (byte, object?)[] Asked)[] cases =
        [
            (Type.ShopCoinItemConfigVersion2, """{"Content": []}""", """{"Content": [{"Gem": 5}]}""", """{"Content": [{"Gem": 7}, {"Gem": "8"}]}""",
                static () => (Config.shopCoinItems[0].Gem, Config.shopCoinItems[0].AmountFor(IngameManager.instance.vipConfigGame.vipLevelItems[^1])), CurrencyType.Gem, CurrencyType.Coin,
                OperationCode.BuyCoinByCurrencyType, [(ShopKey.Id, 0), (ShopKey.Currency, (byte)CurrencyType.Gem)]),
            (Type.ShopOtherConfigVersion, "{}", """{"GemToChangeDisplayName": 7}""", """{"GemToChangeDisplayName": 9, "PigSkinToChangeDisplayName": []}""",
                static () => (Config.gemToChangeDisplayName, 0), CurrencyType.Gem, CurrencyType.Coin,
                OperationCode.ChangeDisplayNameVer2, [(Key.DisplayName, null), (ShopKey.Currency, (byte)CurrencyType.Gem)]),
            (Type.RankItemConfigVersion, """{"Content": []}""", """{"Content": [{}, {}, {}, {}, {}, {"CoinReward": 12345}]}""", """{"Content": [{}, {}, {}, {}, {}, {"CoinReward": 5, "NameKey": 5}]}""",
                static () => (0, Gold.RankUpCoinReward), CurrencyType.EventItem, CurrencyType.Coin,
                OperationCode.SetMMR, [(Key.OldMMR, Gold.BaseMMR)]),
            (Type.MainHunterGuildConfigVersion2, """{"Content": []}""", """{"Content": [{}, {}, {}, {}, {"ChildHunterGuildItems": [{}, {}, {"DailyGoldRefresh": 54321}]}]}""", """{"Content": [{"THGMissionItems": 1}]}""",
                static () => (0, Highest.DailyGoldRefresh), CurrencyType.EventItem, CurrencyType.Coin,
                OperationCode.ReceiveDailyCoinBonus, []),
            (Type.EventItemSeasonFinalConfigVersion, """{"Content": []}""", """{"Content": [{"Rewards": [{"ValueToDone": 3}]}]}""", """{"Content": [{"Rewards": [{"ValueToDone": 4}], "RewardVer2s": [{"Id": 7}]}]}""",
                static () => (Config.rewardEventItems[0].ValueToDone, Config.rewardEventItems[0].Gift.Value), CurrencyType.EventItem, CurrencyType.Coin,
                OperationCode.ReceiveEventItemGift, [(Key.ChildId, 0)]),
        ];
        foreach (var (table, empty, partial, faulty, shown, price, gain, deal, asked) in cases)
        {
            var (shipped, changed) = (shown(), default((long, long)?));
            foreach (var (name, document) in new[] { ("empty", empty), ("partial", partial), ("faulty", faulty), ("withdrawn", null) })
            {
                server.Publish(table, document);
                world.Pass(62);
                var seen = shown();
                changed ??= name == "partial" ? seen : null;
                Assert.Equal((table, name, name is "partial" or "faulty" ? changed!.Value : shipped), (table, name, seen));
                Assert.True(name != "partial" || seen != shipped);

                // Somebody who comes now, and can pay everything.
                var caller = server.Call();
                var account = server.Game.Accounts.Find(caller.Login().GetString(Key.UserId)!)!;
                server.Do(() => Prepare(account));
                var (paid, given) = (account[price], account[gain]);
                var answer = new CustomParameter(caller.Ask(deal, asked.ToDictionary(static p => p.Item1, object? (p) => p.Item2 ?? $"Bạn {name}")).Parameters);
                Assert.Equal((table, name, (short)0, seen), (table, name, answer.GetShort(Key.Result), (paid - account[price], account[gain] - given)));
            }

            Assert.Single(server.Lines, line => line.Contains($"{table}", StringComparison.Ordinal));
        }
    }

    /// <summary>Who has a screen open sees what it asks and brings now, not what that was when the screen opened.</summary>
    [AvaloniaFact]
    public void The_farm_and_the_wheel_follow_their_tables_while_they_are_open()
    {
        world.LogIn();
        var farm = (PigFarmPopup)PopupManager.ShowPopup(PopupType.PigFarm)!;
        world.Pass(1);
        Change(Type.PigFarmConfigVersion, "8000", "900000");
        Assert.EndsWith(" 900K", $"{((PigstyFarmController)farm.listPigstyFarm.Children[0]).actBtn.Content}", StringComparison.Ordinal);

        var board = (AnnouncementBoardPopup)PopupManager.ShowPopup(PopupType.AnnouncementBoard)!;
        board.tabs.SelectedIndex = 7;
        world.Pass(1);
        var wheel = board.GetVisualDescendants().OfType<WheelView>().Single();
        Change(Type.LuckyWheelSystemConfigVersion, " 20000}", " 30000}");
        Assert.Equal("30K", First());

        // A wheel that turns brings what was drawn before the change.
        wheel.Spin(0, isSpecial: false, static () => { });
        Change(Type.LuckyWheelSystemConfigVersion, " 20000}", " 40000}");
        world.Pass(5.5);
        Assert.Equal((true, "x30K", "30K"), (wheel.prize.IsVisible, wheel.prizeTxt.Text, First()));
        world.Pass(2);
        Assert.Equal((false, "40K"), (wheel.prize.IsVisible, First()));

        // A badge has a number, but there is only one.
        Change(Type.LuckyWheelSystemConfigVersion, "\"GiftType\": 0, \"Value\": 20000}", "\"GiftType\": 8, \"Value\": 17}");
        wheel.Spin(0, isSpecial: false, static () => { });
        world.Pass(5.5);
        Assert.Equal(("", ""), (wheel.prizeTxt.Text, First()));

        string? First() => wheel.listItem.GetVisualDescendants().OfType<TextBlock>().First().Text;

        void Change(Type table, string old, string now)
        {
            ConfigManager.instance.Find(table)!.SetDocument(ConfigManager.GetBuiltIn(table).Replace(old, now, StringComparison.Ordinal));
            world.Pass(0.1);
        }
    }

    /// <summary>Nobody pays more than he has read, however long the dialog or the question has been open.</summary>
    [AvaloniaFact]
    public void An_open_dialog_follows_the_prices()
    {
        world.LogIn();
        (PopupType Dialog, object?[] Data, Type Table, string Document, Func<PopupBase, object?> Price)[] cases =
        [
            (PopupType.ConfirmBuyKey, [], Type.ShopKeyItemConfigVersion, """{"Content": [{"Gem": 77}]}""", static p => ((ConfirmBuyPackPopup)p).gemBtn.Content),
            (PopupType.RegisterTournament, [RegisterType.First], Type.TournamentSystemConfigVersion, """{"CoinToFirstRegister": 77}""", static p => ((RegisterTournamentPopup)p).coinTxt.Text),
            (PopupType.ChangeDisplayName, ["Bạn mới"], Type.ShopOtherConfigVersion, """{"GemToChangeDisplayName": 77}""", static p => ((ChangeDisplayNamePopup)p).buttonGem.Content),
        ];
        foreach (var (dialog, data, table, document, price) in cases)
        {
            PopupManager.ShowPopup(dialog, data);
            world.Server.Publish(table, document);
            world.Pass(62);
            Assert.Equal((table, "77"), (table, price(PopupManager.currentPopup!)));
        }

        ((ChangeDisplayNamePopup)PopupManager.currentPopup!).buttonGem.Press();
        var question = (MessageBoxPopup)PopupManager.currentPopup!;
        world.Server.Publish(Type.ShopOtherConfigVersion, """{"GemToChangeDisplayName": 88}""");
        world.Pass(62);
        ((GameButton)question.Options.Children[0]).Press();
        world.Pass(2);
        var me = GameManager.instance.dataCenter.applicationUser;
        Assert.Equal((100, false), (me.UserCurrency.Gem, me.DisplayName == "Bạn mới"));
        PopupManager.HideCurrentPopup();
        Assert.Equal("88", ((ChangeDisplayNamePopup)PopupManager.currentPopup!).buttonGem.Content);
    }

    [AvaloniaFact]
    public void Rewards_and_prices_that_are_looked_at_change_with_their_table()
    {
        world.LogIn();
        (PopupType Screen, int[] Tabs, Type Table, string Old, string New, string Shown)[] cases =
        [
            (PopupType.THG, [0], Type.MainHunterGuildConfigVersion2, "\"DailyGoldRefresh\": 600000", "\"DailyGoldRefresh\": 765000", "765K"),
            (PopupType.THG, [1], Type.MainHunterGuildConfigVersion2, "\"PigSkinReward\": 10", "\"PigSkinReward\": 77", "77"),
            (PopupType.Archievement, [0], Type.MainHunterGuildConfigVersion2, "\"PsRequireToTurnIn\": 50", "\"PsRequireToTurnIn\": 77", "0 / 77"),
            (PopupType.Archievement, [2], Type.AchievementConfigVersion, "\"GemReward\": 5", "\"GemReward\": 77", "77"),
            (PopupType.AnnouncementBoard, [1, 0], Type.EventItemSeasonFinalConfigVersion, "\"ValueToDone\": 10,", "\"ValueToDone\": 77,", "77"),
            (PopupType.AnnouncementBoard, [1, 0], Type.EventItemSeasonFinalConfigVersion, "\"ValueToDone\": 500", "\"ValueToDone\": 770", "770"),

            // The bar at the top.
            (PopupType.Setting, [], Type.VipLevelConfigVersion, "\"TotalExp\": 100,", "\"TotalExp\": 177,", "0/177"),
        ];
        foreach (var (type, tabs, table, old, now, shown) in cases)
        {
            var screen = PopupManager.ShowPopup(type)!;
            foreach (var (i, tab) in tabs.Index())
            {
                world.Pass(0.5);
                screen.GetVisualDescendants().OfType<Tabs>().Where(static t => t.IsEffectivelyVisible).ElementAt(i).SelectedIndex = tab;
            }

            world.Pass(0.5);
            string shipped = ConfigManager.GetBuiltIn(table);
            Assert.Equal((type, old, false), (type, old, IsSeen()));
            ConfigManager.instance.Find(table)!.SetDocument(shipped.Replace(old, now, StringComparison.Ordinal));
            world.Pass(0.1);
            Assert.Equal((type, old, true), (type, old, IsSeen()));
            ConfigManager.instance.Find(table)!.SetDocument(shipped);
            screen.Close();

            bool IsSeen() => world.Window.GetVisualDescendants().Where(static v => v.IsEffectivelyVisible).Any(v => (v as TextBlock)?.Text == shown || (v as Bar)?.Text == shown);
        }
    }

    /// <summary>Also when it is another table than what the player reads there.</summary>
    [AvaloniaFact]
    public void Who_looks_at_something_stays_there_when_a_table_changes()
    {
        world.LogIn();
        var goals = ((AchievementPopup)PopupManager.ShowPopup(PopupType.Archievement)!).achievementItemControllers;
        world.Pass(0.5);
        goals.ScrollTo(0.5);
        world.Pass(0.1);
        int first = goals.FirstVisible;
        Change(Type.ShopOtherConfigVersion, """{"GemToChangeDisplayName": 9}""");
        Assert.Equal((true, first), (first > 0, goals.FirstVisible));

        var shop = PopupManager.ShowPopup(PopupType.Shop, [(int)ShopGoods.Coins, 0])!;
        ((ShopPopup)shop).tabs.SelectedIndex++;
        world.Pass(0.5);
        var page = shop.GetVisualDescendants().OfType<ShopEmojiTabControllerV2>().Single();
        page.PressSet(ShopEmojiTabControllerV2.Sets[1]);
        Press(2);
        Change(Type.ShopOtherConfigVersion, """{"GemToChangeDisplayName": 8}""");
        Assert.Equal((1, 2), (page.details.sets.SelectedIndex, page.details.currentId));
        Change(Type.SetEmojiItemConfigVersion, """{"Content": [{}, {}, {"IsRepairing": true}]}""");
        Press(3);
        Assert.Equal((0, 3), (page.details.sets.SelectedIndex, page.details.currentId));

        var vip = (VipPopup)PopupManager.ShowPopup(PopupType.Vip)!;
        vip.tabs.SelectedIndex = 1;
        world.Pass(0.5);
        var wares = vip.vipShopController;
        int count = wares.list.Count;
        string looked = wares.Shop!.GetListItemByItemType(CosmeticItem.Avatar)[0].itemId;
        var rows = IngameManager.instance.avatarConfigGame.selectAvatarItems.Select(p => $"{p.Id}" == looked ? """{"IsRepairing": true}""" : "{}");
        Change(Type.SelectAvatarItemConfigVersion2, $$"""{"Content": [{{string.Join(',', rows)}}]}""");
        Assert.Equal(count - 1, wares.list.Count);

        var portraits = ((ChangeAvatarPopup)PopupManager.ShowPopup(PopupType.ChangeAvatar)!).mainSelectAvatarController.scroller;
        world.Pass(0.5);
        count = portraits.Count;
        Change(Type.SelectAvatarItemConfigVersion2, null);
        Assert.Equal(count + 1, portraits.Count);

        void Change(Type table, string? document)
        {
            world.Server.Publish(table, document);
            world.Pass(62);
        }

        void Press(int emoji) => ((Button)((Border)page.details.squares.Children[emoji]).Child!).RaiseEvent(new(Button.ClickEvent));
    }

    /// <summary>Whatever the operator does to what he looks at: it gets other pictures, another price and place, is taken back, or nothing of its kind is sold any more.</summary>
    [AvaloniaFact]
    public void Who_looks_at_something_in_the_vip_shop_stays_there_when_it_sells_other_things()
    {
        LocalizationManager.ChooseLanguage(SystemLanguage.English);
        world.LogIn();
        var vip = (VipPopup)PopupManager.ShowPopup(PopupType.Vip)!;
        vip.tabs.SelectedIndex = 1;
        world.Pass(0.5);
        var shop = vip.vipShopController;
        shop.tabs.SelectedIndex = 2;
        Assert.Equal("scene/table-ocean.webp", shop.table.Address);
        world.Server.Publish(Type.TableSetConfigVersion, """{"Content": [{}, {}, {"SpriteTable": "scene/table-moon.webp"}]}""");
        world.Pass(62);
        Assert.Equal("scene/table-moon.webp", shop.table.Address);

        shop.tabs.SelectedIndex = 0;
        string[] sold = [.. shop.Shop!.GetListItemByItemType(CosmeticItem.Avatar).Select(static i => i.itemId)];
        shop.list.ScrollTo(1);
        world.Pass(0.5);
        int place = shop.list.LastVisible - 1;
        Assert.True(shop.list.FirstVisible > 8);
        ((CosmeticItemController)shop.list.RowOf(place)!).Main.RaiseEvent(new(Button.ClickEvent));
        shop.nextBtn.Press();
        Assert.Equal((place, "Winning"), (Chosen(), shop.moodTxt.Text));
        string? name = shop.nameTxt.Text;

        // Eight before it are gone: two lines.
        Sell(sold[8..]);
        Assert.Equal((place - 8, name, "Winning"), (Chosen(), shop.nameTxt.Text, shop.moodTxt.Text));
        Assert.Equal("7", ((CosmeticItemController)shop.list.RowOf(place - 8)!).buyBtn.Content);
        Sell(sold);
        Assert.Equal((place, name, "Winning"), (Chosen(), shop.nameTxt.Text, shop.moodTxt.Text));

        Sell([.. sold.Where((_, i) => i != place)]);
        Assert.Equal((place, false), (Chosen(), shop.nameTxt.Text == name));
        Sell([]);
        Assert.Equal((0, false), (shop.list.Count, shop.preview.IsVisible));
        Sell(sold);
        Assert.Equal((0, true), (Chosen(), shop.preview.IsVisible));

        int Chosen() => Enumerable.Range(0, shop.list.Count).Single(i => shop.list.RowOf(i) is CosmeticItemController row && row.frame.Classes.Contains("own"));

        void Sell(string[] portraits)
        {
            var rows = portraits.Select(static id => $$"""{"Id": "avatar-{{id}}", "ItemType": "Avatar", "ItemId": "{{id}}", "Cost": 7}""");
            world.Server.Publish(Type.VipShopConfigVersion, $$"""{"Content": [{{string.Join(',', rows)}}]}""");
            world.Pass(62);
        }
    }

    /// <summary>A reward of -1 is none: nobody loses a coin by rising in rank, or by coming daily.</summary>
    [AvaloniaFact]
    public void No_reward_takes_anything()
    {
        var server = world.Server;
        server.Publish(Type.RankItemConfigVersion, """{"Content": [{}, {}, {}, {}, {}, {"CoinReward": -1, "GemReward": -1, "PigSkinReward": -1, "KeyReward": -1}]}""");
        server.Publish(Type.MainHunterGuildConfigVersion2, """{"Content": [{}, {}, {}, {}, {"ChildHunterGuildItems": [{}, {}, {"DailyGoldRefresh": -1}]}]}""");
        server.Pass(62);
        var caller = server.Call();
        var account = server.Game.Accounts.Find(caller.Login().GetString(Key.UserId)!)!;
        server.Do(() => Prepare(account));
        CurrencyType[] all = [CurrencyType.Coin, CurrencyType.Gem, CurrencyType.PigSkin, CurrencyType.Key];
        long[] before = [.. all.Select(c => account[c])];
        Assert.Equal((short)0, caller.Ask(OperationCode.SetMMR, new() { [Key.OldMMR] = Gold.BaseMMR }).Parameters[Key.Result]);
        Assert.Equal((short)0, caller.Ask(OperationCode.ReceiveDailyCoinBonus).Parameters[Key.Result]);
        Assert.Equal(before, all.Select(c => account[c]));
    }

    /// <summary>Whatever the operator mistypes, in whatever table: it is taken in or refused, and nothing else happens.</summary>
    [AvaloniaFact]
    public void Every_table_can_be_mistyped()
    {
        string[] parts = ["null", "5", "\"x\"", "[]", "{}", "[null]", "[5]", "[[]]", "[{}]", "[{\"Rewards\": [null]}]", "{\"Gifts\": 1, \"GiftForMe\": [[]]}"];
        string[] documents = ["", "{", .. parts, .. parts.Select(static p => $$"""{"Content": {{p}}, "Rewards": {{p}}, "Version": {{p}}}""")];
        foreach (var type in Enum.GetValues<Type>().Where(static t => ConfigManager.GetBuiltIn(t) != ConfigManager.DEFAULT_JSON))
        {
            string shipped = ConfigManager.GetBuiltIn(type);
            Assert.True(JsonNode.DeepEquals(ConfigForms.Lay(type, shipped, shipped), ConfigForms.Lay(type, type == Type.ChatSetting ? "[]" : "{}", shipped)), $"{type}");
            foreach (string document in documents)
            {
                var fault = Record.Exception(() => ConfigForms.Lay(type, document, shipped));
                Assert.True(fault is null or InvalidDataException, $"{type} {document}: {fault}");
            }
        }

        // The server reckons with the strictest time of each puzzle.
        string puzzles = ConfigManager.GetBuiltIn(Type.PuzzleSystemConfigVersion);
        var timeless = JsonNode.Parse(puzzles)!;
        timeless["Content"]![0]!["Stars"] = new JsonArray();
        Assert.Throws<InvalidDataException>(() => ConfigForms.Lay(Type.PuzzleSystemConfigVersion, timeless.ToJsonString(), puzzles));
    }

    /// <summary>Players would see empty boxes, things for nothing and rewards of 0. Only over a row that the game ships does an empty one say something: that it stays.</summary>
    [AvaloniaFact]
    public void A_row_that_says_too_little_is_refused_with_its_place()
    {
        foreach (var type in Enum.GetValues<Type>().Where(static t => ConfigManager.GetBuiltIn(t) != ConfigManager.DEFAULT_JSON))
        {
            string shipped = ConfigManager.GetBuiltIn(type);
            var (whole, document) = (ConfigForms.Lay(type, shipped, shipped), JsonNode.Parse(shipped)!);
            foreach (var rows in Lists(document).Where(static l => l is [JsonObject, ..]).ToArray())
            {
                rows.Add((JsonNode)new JsonObject());
                JsonNode? laid = null;
                var fault = Record.Exception(() => laid = ConfigForms.Lay(type, document.ToJsonString(), shipped));
                string place = rows[^1]!.GetPath().TrimStart('$', '.');
                Assert.True(fault == null ? JsonNode.DeepEquals(whole, laid) : fault.Message == $"{place} is empty.", $"{type} {place}: {fault}");
                rows.RemoveAt(rows.Count - 1);
            }
        }

        (Type Table, string Document, string Fault)[] cases =
        [
            (Type.NewYearChallengesConfigVersion, """{"FinalRewards": [{"Reward": []}]}""", "FinalRewards[0].Day is missing."),
            (Type.NewYearChallengesConfigVersion, """{"FinalRewards": [{"Day": 0, "Reward": []}]}""", "FinalRewards[0].Day is 0, which is too few."),
            (Type.NewYearChallengesConfigVersion, """{"FinalRewards": [{"Day": 1, "Reward": [{"type": 1}]}]}""", "FinalRewards[0].Reward[0].amount is missing."),
            (Type.MilestoneRewardsConfigVersion, """{"Content": [{"Id": 1, "Rewards": []}]}""", "Content[0].EarnPoint is missing."),
            (Type.ShopSpecialBundleItemConfigVersion, """{"Content": [{"GemReward": 5}]}""", "Content[0].ProductId is missing."),
            (Type.LootBoxConfigVersion, """{"Content": [{"Rewards": {"Item": {"Common": [], "Rare": [], "Mythical": [], "Legendary": [], "Unique": []}}}]}""", "There is no Item for a loot box."),
            (Type.LootBoxConfigVersion, """{"Content": [{"Rewards": {"Coin": {"Rare": 0}, "PigSkin": {"Rare": 0}, "Gem": {"Rare": 0}}}]}""", "There is no amount for who owns a Rare thing."),
        ];
        Assert.All(cases, static c => Assert.Equal(c.Fault, Assert.Throws<InvalidDataException>(() => ConfigForms.Lay(c.Table, c.Document, ConfigManager.GetBuiltIn(c.Table))).Message));

        static IEnumerable<JsonArray> Lists(JsonNode? node) => node switch
        {
            JsonArray list => list.SelectMany(Lists).Prepend(list),
            JsonObject row => row.SelectMany(static p => Lists(p.Value)),
            _ => [],
        };
    }

    /// <summary>The game's own table names neither of both keys in these rows.</summary>
    [AvaloniaFact]
    public void What_the_operator_takes_back_is_gone_from_running_games()
    {
        world.LogIn();
        var (first, ninth) = (IngameManager.instance.avatarConfigGame.selectAvatarItems[0], IngameManager.instance.avatarConfigGame.selectAvatarItems[8]);
        foreach (string? document in (string?[])["""{"Content": [{"IsRepairing": true}, {}, {}, {}, {}, {}, {}, {}, {"IsFree": true}]}""", null])
        {
            world.Server.Publish(Type.SelectAvatarItemConfigVersion2, document);
            world.Pass(62);
            Assert.Equal((document != null, document != null), (first.IsRepairing, ninth.Owned));
        }
    }

    [AvaloniaFact]
    public void New_prices_do_not_wait_for_texts_that_are_slow_to_come()
    {
        world.LogIn();
        var web = Http.Local!;
        Http.Local = (method, address, body, options) => address.AbsolutePath.Contains("localization", StringComparison.Ordinal)
            ? new TaskCompletionSource<HttpReply>().Task
            : web(method, address, body, options);
        world.Server.Publish(Type.LocalizationConfigVersion, """{"Version": 1000}""");
        world.Server.Publish(Type.ShopOtherConfigVersion, """{"GemToChangeDisplayName": 9}""");
        world.Pass(62);
        Assert.Equal(9, Config.gemToChangeDisplayName);
    }

    [AvaloniaFact]
    public void Who_stays_while_the_server_is_started_anew_has_its_new_tables()
    {
        world.LogIn();
        world.Server.Publish(Type.ShopOtherConfigVersion, """{"GemToChangeDisplayName": 9}""");
        world.Server.Kill();
        world.Pass(15);
        Assert.True(NetworkingPeer.connected);
        Assert.Equal(9, Config.gemToChangeDisplayName);
    }

    /// <summary>A newer server may pay in ways, and sell things so rare, that this game has never heard of.</summary>
    [AvaloniaTheory]
    [InlineData("board-8-wheel-0new", Type.LuckyWheelSystemConfigVersion)]
    [InlineData("board-8-wheel-prize", Type.LuckyWheelSystemConfigVersion)]
    [InlineData("board-2-items-0new", Type.EventItemSeasonFinalConfigVersion)]
    [InlineData("offer-2-bundles-some", Type.ShopSpecialBundleItemConfigVersion)]
    [InlineData("vip-2-shop", Type.SelectAvatarItemConfigVersion2)]
    [InlineData("trophy-1-shop-frames", Type.AvatarFrameItemConfigVersion2)]
    [InlineData("vip-3-wheel-won", Type.VipWheelRewardConfigVersion)]
    [InlineData("look-1-avatar-locked", Type.SelectAvatarItemConfigVersion2)]
    public void Screens_show_also_what_only_a_newer_game_knows(string screen, Type table)
    {
        string newer = Kind().Replace(ConfigManager.GetBuiltIn(table), "${name}99");
        ConfigManager.instance.Find(table)!.SetDocument(newer);
        Assert.Equal(newer, ConfigManager.GetConfigGameCacheServer(table));
        Sample.All.First(s => s.Name == screen).Show(world);
        world.Pass(10);
        world.Window.CaptureRenderedFrame()!.Dispose();

        // The operator of this version's own server has mistyped it.
        world.Connect();
        world.Server.Publish(table, newer);
        world.Pass(62);
        Assert.Single(world.Server.Lines, line => line.Contains($"{table}", StringComparison.Ordinal));
    }

    [GeneratedRegex("""(?<name>"(GiftType|Rarity)": ?|"rewardContent": ?")\d+""")]
    private static partial Regex Kind();

    private void Prepare(Account account)
    {
        // With the highest VIP level spending brings nothing more.
        world.Server.Game.Get<Gifts>().AddCurrency(account, CurrencyType.VipExp, 500_000, "Test");
        account.ChangeBalance(CurrencyType.Gem, 10_000, "Test");
        account.ChangeBalance(CurrencyType.MMR, 2_000, "Test");
        world.Server.Game.Get<Gifts>().AddCurrency(account, CurrencyType.EventItem, 1_000, "Test");
        account.Edit(PlayerRecords.Quest).GuildPigSkin = 50_000;
        var statistic = account.Edit(PlayerRecords.Statistic);
        (statistic.IsPlaced, statistic.OldMMR) = (true, 1_000);
    }
}
