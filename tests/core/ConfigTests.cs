/*
 * Tests the configuration tables from single JSON documents up to what a running game fetches from
 * its server. The first tests hand documents straight to a table and compare the values that the
 * game reads from Config before and after. Others go through World, which holds a game and a
 * server, publish a document there and let time pass until the client has it. The rest check
 * lookups such as ranks, stakes and hunter levels, and that the shipped files agree with each
 * other. Type stands for ConfigGameType here, not System.Type.
 */
using System.Globalization;
using System.Text.Json;
using Avalonia.Headless.XUnit;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Velmora.Server;
using Xunit;
using Type = Velmora.Protocol.ConfigGameType;

namespace Velmora.Tests;

/// <summary>The configuration tables: how documents are taken in, and whether those that the game ships with make sense together.</summary>
public sealed class ConfigTests : IDisposable
{
    /// <summary>
    /// Built anew for each test case, so documents set in one test don't leak into the next;
    /// Dispose takes it down again.
    /// </summary>
    private readonly World world = new();

    /// <summary>
    /// Looked up at each use, so a test reads the current instance even after the world has changed
    /// it.
    /// </summary>
    private static ConfigGame Config => IngameManager.instance.configGame;

    /// <summary>
    /// A field, row or version that a document leaves out keeps its value. The cases share their
    /// tables and run in order: the first sets Coin to 5 and the version to 7, and the second,
    /// which names neither, must still find both. Rows beyond the table's length are ignored, so 40
    /// ranks leave 21, and a reward for the unknown rank 99 is skipped.
    /// </summary>
    [AvaloniaFact]
    public void Every_form_of_table_lays_a_document_over_what_it_holds()
    {
        // These references are taken before any document is set. That the cases see new values
        // through them shows that rows are changed in place and not replaced.
        var (coin, rank, emoji) = (Config.shopCoinItems[1], Config.rankItems[3], Config.setEmojiItems[1]);
        // Remembered as shipped, to compare with after documents that don't mention them.
        var (price, discount) = (coin.Gem, Config.shopCoinItems[2].Discount);
        (Type Type, string Document, Func<object?> Shown, object? Expected)[] cases =
        [
            (Type.ShopCoinItemConfigVersion2, """{"Version": 7, "Content": [{}, {"Coin": 5.0}]}""", () => (coin.Coin, coin.Gem, Config.shopCoinItems[2].Discount), (5, price, discount)),
            (Type.ShopCoinItemConfigVersion2, """{"Content": [{"Gem": 3}]}""", () => (Config.shopCoinItems[0].Gem, coin.Coin, Version(Type.ShopCoinItemConfigVersion2)), (3, 5, 7)),
            (Type.RankItemConfigVersion, $$"""{"Content": [{{string.Join(',', Enumerable.Repeat("""{"BaseMMR": 9}""", 40))}}]}""", () => (Config.rankItems.Length, rank.BaseMMR), (21, 9)),
            (Type.RankItemSeasonFinalConfigVersion, """{"Content": [{}, {"Rewards": [{"CoinReward": 1}, {"RankId": 99}, {"RankId": 3, "KeyReward": 8}]}]}""", () => rank.SeasonFinalKeyReward, 8),
            (Type.ShopOtherConfigVersion, """{"Version": 3, "GemToChangeDisplayName": 200}""", () => (Config.gemToChangeDisplayName, Config.pigSkinToChangeDisplayName), (200, 1100)),
            (Type.SetEmojiItemConfigVersion, """{"Content": [{"EmojiItems": []}, {"EmojiItems": [{"AnimationName": "face/x"}]}]}""",
                () => (emoji.Rarity, emoji.emojiItems[0].spr, emoji.emojiItems[1].AnimationName), (TitleRarity.Common, "emoji/face/x.webp", emoji.emojiItems[1].AnimationName)),
            (Type.LuckyWheelSystemConfigVersion, """{"Content": [{"Id": 4, "Gifts": [{"GiftType": 6, "Value": 2}]}]}""",
                () => (Config.nextTimeSpinReward, Config.luckyWheelItems.Single().Gifts.Single()), (72_000_000, new Gift(GiftType.Key, 2))),
            (Type.ShopSpecialBundleItemConfigVersion, """{"Content": [{"CoinReward": 5000000000, "ProductId": "com.dorvik.velmora.bundle299usd"}, {}]}""",
                () => (Config.specialBundleItems[0].CoinReward, Config.specialBundleItems[0].ProductType, Config.specialBundleItems[1].ProductType), (5_000_000_000, IAPProductType._bundle299usd, IAPProductType._bundle1999usd)),
            (Type.EventItemSeasonFinalConfigVersion, """{"Content": [{"Rewards": [{"Max": 2}], "RewardVer2s": [{"Id": 0, "KeyReward": 3, "BadgeItemsReward": [{"Id": 7}]}]}]}""",
                () => (Config.rewardEventItems.Single().Max, Config.eventItemAnnouncementRewardItems[0].RankId, Config.eventItemAnnouncementRewardItems[0].Gifts[1]), (2, 1, new Gift(GiftType.Badge, 7))),
            (Type.LootBoxConfigVersion, """{"Content": [{"TypePercentage": {"Gem": 1.5}, "RarityPercentage": {}, "Rewards": {"Coin": {"Rare": 9}, "PigSkin": {}, "Gem": {}, "Item": {"Common": [], "Rare": [{"Type": 5, "Id": 2}], "Mythical": [], "Legendary": [], "Unique": []}}}]}""",
                () => (Config.gemTypePercentage, Config.mainLootBoxItems[0].RewardLst.Count, string.Join(' ', Config.mainLootBoxItems[1].RewardLst.Select(static g => g.Value))), (1.5f, 0, "2 9")),
            (Type.BadWordFilterVersion, """{"Content": "a,,b c"}""", () => string.Join('|', Config.messageBan), "a|b c"),
            (Type.LanguageFilterConfigVersion, """{"Message": ["x", ""]}""", () => (Config.displayNameBan.Count, string.Join('|', Config.messageBan)), (0, "x")),
            (Type.BlockMessageConfigVersion, """{"Content": [["x", "y"], ["z"]]}""", () => string.Join('|', Config.blockMessageBan.Select(static g => g.Length)), "2|1"),
            (Type.AnnouncementConfigVersion, """{"Version": 12}""", () => Config.AnnouncementConfigVersion, 12),
        ];
        foreach (var (type, document, shown, expected) in cases)
        {
            Table(type).SetDocument(document);
            // The type is on both sides so that a failure names its case.
            Assert.Equal((type, expected), (type, shown()));
            // The document is kept word for word, including parts that the table passed over.
            Assert.Equal(document, ConfigManager.GetConfigGameCacheServer(type));
        }
    }

    /// <summary>Each fault stands behind something good, of which nothing may be taken over.</summary>
    [AvaloniaFact]
    public void A_document_with_a_fault_changes_nothing()
    {
        (Type Type, string Document, Func<object?> Shown)[] cases =
        [
            (Type.RankItemConfigVersion, """{"Version": 9, "Content": [{"BaseMMR": 5}, {"BaseMMR": "7"}]}""", () => Config.rankItems[0].BaseMMR),
            (Type.RankItemConfigVersion, """{"Version": 9, "Content": [{"BaseMMR": 5}, 6]}""", () => Config.rankItems[0].BaseMMR),
            (Type.RankItemConfigVersion, """{"Version": 9, "Content": [{"BaseMMR": 5}""", () => Config.rankItems[0].BaseMMR),
            (Type.RankItemConfigVersion, """{"Version": 9, "Content": [{"BaseMMR": 5}, {"BaseMMR": 3000000000}]}""", () => Config.rankItems[0].BaseMMR),
            (Type.RankItemConfigVersion, """{"Version": 9, "Content": [{"BaseMMR": 5, "NameKey": "\ud800"}]}""", () => Config.rankItems[0].BaseMMR),
            (Type.RankItemConfigVersion, """{"Version": 9, "\ud800": 1, "Content": [{"BaseMMR": 5, "\ud800": 1, "NameKey": 4}]}""", () => Config.rankItems[0].BaseMMR),
            (Type.OtherConfigVersion, """{"Version": 9, "WinAfterMMR": 5, "TimerAdsReload": 1e999}""", () => Config.winAfterMMR),
            (Type.ShopKeyItemConfigVersion, """{"Version": 9}""", () => Config.shopKeyItems[0].Key),
            (Type.ShopOtherConfigVersion, """{"Version": 9, "GemToChangeDisplayName": 1, "PigSkinToChangeDisplayName": []}""", () => Config.gemToChangeDisplayName),
            (Type.WagerLevelConfigVersion, """{"Version": 9, "ContentBasicMode": [{}], "CuocLevelsBasicMode": [1], "CuocRequireLevelsBasicMode": [1]}""", () => Config.GetWagers(0, 0, ThirteenCardGameMode.BasicMode)[0]),
            (Type.AchievementConfigVersion, """{"Version": 9, "Content": [{"NameKey": "x", "ChildAchievementItems": [{"Level": 8}]}]}""", () => (Config.mainAchievementItems[0].NameKey, Config.mainAchievementItems[0].ChildAchievementItems[0].Level)),
            (Type.MainHunterGuildConfigVersion2, """{"Version": 9, "Content": [{"NameKey": "x", "ChildHunterGuildItems": []}]}""", () => Config.mainHunterGuildItems[0].NameKey),
            (Type.SetEmojiItemConfigVersion, """{"Version": 9, "Content": [{"NameKey": "x"}]}""", () => Config.setEmojiItems[0].NameKey),
            (Type.LootBoxConfigVersion, """{"Version": 9, "Content": [{"TypePercentage": {"Coin": 1}, "RarityPercentage": {}, "Rewards": {"Coin": {}, "PigSkin": {}, "Gem": {}, "Item": {}}}]}""", () => Config.coinTypePercentage),
            (Type.LanguageFilterConfigVersion, """{"Version": 9, "DisplayName": [], "Message": [1]}""", () => Config.displayNameBan.Count),
            (Type.BlockMessageConfigVersion, """{"Version": 9, "Content": [["x"], ["a(b"]]}""", () => Config.blockMessageBan.Count),
            (Type.EventItemSeasonFinalConfigVersion, """{"Version": 9, "Content": [{"Rewards": [], "RewardVer2s": 1}]}""", () => Config.rewardEventItems.Count),
        ];
        foreach (var (type, document, shown) in cases)
        {
            // Value, version and stored document are read first and must be the same afterwards.
            // The faults are of several kinds: a string where a number belongs, a cut-off text,
            // 3000000000 in an int field, half a surrogate pair, a missing Content, and "a(b",
            // which is no valid pattern. A table that wrote values while still reading would show
            // the good part in front of the fault.
            var held = (type, shown(), Version(type), ConfigManager.GetConfigGameCacheServer(type));
            // Called without a guard, so a faulty document must be turned down quietly: an
            // exception would fail the test.
            Table(type).SetDocument(document);
            Assert.Equal(held, (type, shown(), Version(type), ConfigManager.GetConfigGameCacheServer(type)));
        }
    }

    [AvaloniaFact]
    public void Each_stage_and_each_server_has_its_own_copies()
    {
        // Home has to be the address that the world starts with, or the last case would not find
        // the first document again.
        var (server, home) = (GameManager.instance.serverConfig, new ServerAddress(new("127.0.0.1", 4540)));
        LocalizationManager.UpdateLocalizationFromAssetBundle();
        // Stored for the stage and server in use now. The shipped price is 115, so 7 tells this
        // copy from the built-in table.
        Table(Type.ShopOtherConfigVersion).SetDocument("""{"GemToChangeDisplayName": 7}""");
        // Both languages get the same text, so the result doesn't depend on which one is chosen.
        LocalizationManager.EnglishContent = LocalizationManager.VietnameseContent = "<t><g><s name=\"general_cancel_btn\">Nope</s></g></t>";
        (Action Go, int Price, bool IsNamed)[] cases =
        [
            (() => { }, 7, true),
            (() => server.SetPreviewMode(true), 115, false),
            (() => server.SetPreviewMode(false), 7, true),
            (() => server.SetServer(new(new("127.0.0.1", 5000))), 115, false),
            (() => server.SetServer(home), 7, true),
        ];
        // Order matters: each switch away must show the shipped values, and each switch back must
        // find the stored copy untouched by the visit elsewhere.
        foreach (var (i, (go, price, isNamed)) in cases.Index())
        {
            go();
            // The switch alone is not relied on; this call reads the tables again for the stage
            // and server now chosen.
            Config.UpdateConfig();
            // The texts are compared after the loop has run on, not straight after the switch.
            world.Step(2);
            Assert.Equal((i, price, isNamed), (i, Config.gemToChangeDisplayName, LocalizationManager.GetText("general_cancel_btn") == "Nope"));
        }
    }

    [AvaloniaFact]
    public void A_newer_document_reaches_the_running_game_and_a_broken_one_does_not()
    {
        world.Connect();
        // The server knows the player from here on; the configuration is asked for after the
        // login.
        new CustomOperationRequest(OperationCode.Login).Send(static _ => { });
        world.Pass(1);
        bool isDone = false;
        Config.GetServerConfig(() => isDone = true);
        world.StepUntil(() => isDone, 5);
        // Waiting for the callback first makes sure that these limits are read after the fetch has
        // ended.
        Assert.Equal((3, 20), (IngameManager.instance.configBanChat.minHandsForChatInRoom, IngameManager.instance.configBanChat.minHandsForChatWorld));

        // The operator need not count; a document for an older game than this one is no longer meant.
        (string Document, int Price)[] cases =
        [
            ("""{"Version": 5, "GemToChangeDisplayName": 6}""", 6),
            ("""{"Version": 5, "GemToChangeDisplayName": 7}""", 7),
            ("""{"Version": 7, "GemToCh""", 7),
            ("""{"Version": 0, "GemToChangeDisplayName": 1}""", 115),
        ];
        // Version 5 comes twice with different prices, and the second must win, so an equal number
        // is no reason to skip a document. The broken version 7 leaves the price at 7. Version 0
        // is older than the shipped table and brings back the built-in 115.
        foreach (var (document, price) in cases)
        {
            world.Server.Publish(Type.ShopOtherConfigVersion, document);
            // The test asks for nothing itself: the running game must notice the change within
            // this time.
            world.Pass(62);
            Assert.Equal((document, price), (document, Config.gemToChangeDisplayName));
        }
    }

    [AvaloniaFact]
    public void String_tables_come_before_the_tables_and_count_only_together()
    {
        world.Connect();
        // The world's own handler is kept, so that the one put in its place can pass requests on.
        var fetch = Http.Local!;
        string lost = "English.xml";
        // While lost names a file, requests for it fail as with a broken connection. The lambda
        // reads the variable at each call, so clearing it later lets them through without a new
        // handler.
        Http.Local = (method, address, body, options) => lost.Length > 0 && address.AbsolutePath.Contains(lost, StringComparison.Ordinal)
            ? Task.FromException<HttpReply>(new HttpRequestException("lost"))
            : fetch(method, address, body, options);
        world.Server.Publish(Type.LocalizationConfigVersion, """{"Version": 4}""");
        world.Server.Publish(Type.TournamentParticipantsConfigVersion, """{"Version": 4}""");
        world.Pass(62);
        // The participants table has reached version 4, but the texts stay at 0: the Vietnamese
        // file alone doesn't count without the English one.
        Assert.Equal(0, Refresh(4));
        lost = "";
        Assert.Equal(4, Refresh(4));
        // The first line may still carry a byte order mark, which would spoil the comparison.
        Assert.StartsWith("Rank,", ConfigManager.GetCSVConfigGameCacheServer(Type.TournamentParticipantsConfigVersion)[0].TrimStart('\uFEFF'), StringComparison.Ordinal);
        Assert.NotEqual("", LocalizationManager.EnglishContent);

        // Taken back, the game's own texts hold again.
        world.Server.Publish(Type.LocalizationConfigVersion, null);
        // Publishing null withdraws a document, after which the participants fall back to the
        // shipped version 2.
        world.Server.Publish(Type.TournamentParticipantsConfigVersion, null);
        world.Pass(62);
        // Tuple parts are evaluated from left to right, so the texts are read after Refresh has
        // done its work.
        Assert.Equal((0, ""), (Refresh(2), LocalizationManager.EnglishContent));

        int Refresh(int expected)
        {
            bool isDone = false;
            Config.GetServerConfig(() => isDone = true);
            // Waits for the participants table and not for the texts, as their version may rightly
            // stay behind. Since texts are fetched before tables, their outcome is settled once
            // the table has its version.
            world.WaitUntil(() => isDone && Version(Type.TournamentParticipantsConfigVersion) == expected);

            // The same again at once would count as a double tap.
            world.Pass(3);
            return Version(Type.LocalizationConfigVersion);
        }
    }

    [AvaloniaFact]
    public void Every_rating_has_its_rank_and_none_falls_between_two()
    {
        var ranks = Config.rankItems;
        // Tries each whole rating from 0 to 3099. The rank found must contain it between its two
        // bounds, so a gap between neighbouring ranks would show.
        Assert.All(Enumerable.Range(0, 3100), rating =>
        {
            var rank = Config.GetCurrentRankItem(rating);
            Assert.InRange(rating, rank.MMRToFallDownToPreviousRank, rank.MMRReqToMoveUpToNextRank);
        });
        // A rank's Id must equal its place in the array, and its base rating must lead back to the
        // same rank.
        Assert.All(ranks, rank => Assert.Equal((rank.Id, rank.Id), (Array.IndexOf(ranks, rank), Config.GetCurrentRankItem(rank.BaseMMR).Id)));
        int last = ranks.Length - 1;
        // Ratings outside the table are held at its ends: -1 gives the first rank, the largest int
        // the last.
        Assert.Equal((0, last), (Config.GetCurrentRankItem(-1).Id, Config.GetCurrentRankItem(int.MaxValue).Id));
        // The rank below: 5 gives 4, and 0 stays at 0. One past the end falls back to the first
        // rank, not to the last.
        Assert.Equal([0, 0, 4, last - 1, 0], new[] { 0, 1, 5, last, last + 1 }.Select(id => Config.GetLastRankItemByLevel(id).Id));
        // The rank above, where the last rank stays at itself.
        Assert.Equal([1, 2, last, last], new[] { 0, 1, last - 1, last }.Select(id => Config.GetNextRankItemByLevel(id).Id));
    }

    /// <summary>Staff may use emoji that this game doesn't have yet.</summary>
    [AvaloniaTheory]
    [InlineData(2, 3, 2, 3)]
    [InlineData(99, 3, 0, 3)]
    [InlineData(2, 99, 2, 0)]
    [InlineData(99, 99, 0, 0)]
    public void An_unknown_emoji_is_replaced_by_the_nearest(int set, int emoji, int shownSet, int shown) =>
        Assert.Same(Config.setEmojiItems[shownSet].emojiItems[shown], Config.GetEmojiItem(set, emoji));

    [AvaloniaFact]
    public void Loot_boxes_are_counted_by_what_they_held_and_how_rare_it_was()
    {
        var tally = new LootBoxTally();
        // Two coin rewards of 2,000,000,000 make 4,000,000,000, more than an int can hold, so the
        // sum needs a long.
        tally.Add(TitleRarity.Common, new(GiftType.Coin, 2_000_000_000));
        tally.Add(TitleRarity.Rare, new(GiftType.Coin, 2_000_000_000));
        tally.Add(TitleRarity.Rare, new(GiftType.AvatarItem, 7));
        // Amounts and counts are kept apart: two coin rewards count as 2 whatever they are worth.
        // Rarity is counted across kinds, so a coin and an avatar reward make two rare ones.
        Assert.Equal((3, 4_000_000_000, 2, 1, 2), (tally.totalCount, tally.totalGold, tally.totalCountGold, tally.totalCountAvatarRare, tally.rareCount));
        Assert.Equal((0, 0, 0), (tally.totalCountAvatarCommon, tally.totalFrame, tally.uniqueCount));
    }

    [AvaloniaFact]
    public void Every_stake_on_offer_can_be_paid()
    {
        Assert.All(Enum.GetValues<ThirteenCardGameMode>(), static mode =>
        {
            // Grows by half plus 7, as in 1000, 1507, 2267, which spreads uneven amounts over the
            // whole range up to a trillion in few steps.
            for (long coins = 1000; coins < 1_000_000_000_000; coins = (coins * 3 / 2) + 7)
            {
                var level = Config.GetCurrentWagerLevel(coins, mode);
                var stakes = Config.GetWagers(level.LowestCuoc, level.HighestCuoc, mode);
                // The last stake is the highest on offer. Losing it costs at most the stake times
                // its required card count, which the player's coins must cover; the lower bound of
                // 1 rules out a product of zero.
                Assert.InRange(stakes[^1] * Config.GetCuocRequireLevelCardCount(stakes[^1], mode), 1, coins);
            }
        });
        var table = new WagerTable([new()], [100, 500, 2000], [1, 2, 3]);
        // A stake takes the requirement of the highest entry not above it: 499 counts as 100 and
        // gives 1, while 500 gives 2. Below the first entry, as with 50, the last requirement, 3,
        // holds.
        Assert.Equal([3, 1, 2, 3], new[] { 50L, 499, 500, 2000 }.Select(table.GetRequirement));
        // No stake lies between 1 and 10, yet the list must not be empty: the two highest come
        // instead.
        Assert.Equal([500, 2000], table.GetStakes(1, 10));
    }

    [AvaloniaFact]
    public void Hunters_rise_with_the_pig_skins_they_turn_in()
    {
        // A level begins exactly at its threshold: 49 is still level 1 and 50 is level 2. Negative
        // counts are held at level 1.
        Assert.Equal([1, 1, 1, 2, 14, 15], new[] { -5, 0, 49, 50, 49_999, 50_000 }.Select(static p => Config.GetChildHunterGuildItem(p).HunterRankLevel));
        // Levels 1 to 15 give themselves; the unknown 16 gives level 1.
        Assert.Equal([.. Enumerable.Range(1, 15), 1], Enumerable.Range(1, 16).Select(static level => Config.GetChildHunterGuildItemByLevel(level).HunterRankLevel));
    }

    [AvaloniaFact]
    public void The_shipped_documents_are_whole()
    {
        // Taken from the content itself, so a newly added document is checked without a change
        // here.
        string[] documents = [.. Content.Addresses.Where(static a => a.StartsWith("config/", StringComparison.Ordinal) && a.EndsWith(".json", StringComparison.Ordinal))];
        var texts = new Dictionary<string, string>();
        StringTable.Add(texts, Content.Text("text/English.xml")!);
        Assert.All(documents, address =>
        {
            var document = JsonElement.Parse(Content.Text(address)!);
            // File names must be names of the enum, or this throws.
            var type = Enum.Parse<Type>(Path.GetFileNameWithoutExtension(address));
            // Some documents belong to types without a table, for which Find gives null; those
            // skip the version check but not the one for names.
            if (ConfigManager.instance.Find(type) is { } table && type != Type.BadWordFilterVersion)
            {
                Assert.Equal(document.GetProperty("Version").GetInt32(), table.Version);
            }

            // Names walks through the whole document, nested parts included. Strings under a
            // property ending in "Key" must be text keys and those ending in "Spr" must be
            // content; empty ones are passed over, and so are the two skeleton keys, which are
            // checked against the skeleton below. Comparing with an empty list makes a failure
            // print the missing names.
            Assert.Equal([], Names(document).Where(n => !(n.Key.EndsWith("Key", StringComparison.Ordinal) ? texts.ContainsKey(n.Name) : Content.Exists(n.Name))).Select(static n => n.Name));
        });
        // The four kinds of reward share one draw, so their chances must add up to 100, as must
        // the rarities below.
        Assert.Equal(100, Config.coinTypePercentage + Config.pigSkinTypePercentage + Config.gemTypePercentage + Config.itemTypePercentage);
        Assert.Equal(100, Config.mainLootBoxItems.Sum(static r => r.RarityPercentage));
        var emblem = Skeleton.Find("emblem")!;
        // Ranks and VIP levels are drawn with the same skeleton, so the skins and animations of
        // both are looked up in it.
        Assert.All(
            Config.rankItems.Select(static r => (r.SkinName, r.AnimationName)).Concat(IngameManager.instance.vipConfigGame.vipLevelItems.Select(static l => (l.SkeletonSkinKey, l.SkeletonAnimKey))),
            look => Assert.True(emblem.Skins.ContainsKey(look.Item1) && emblem.Animation(look.Item2) != null, $"{look}"));
        Assert.Equal([1, 2, 3, 10, 25, 50, 100], Config.eventItemAnnouncementRewardItems.Select(static r => r.LastPlace));
        Assert.All(Config.setEmojiItems.SelectMany(static s => s.emojiItems), static e => Assert.True(Content.Exists(e.spr), e.AnimationName));

        // Joining the list must give back the shipped text, which fails if that has empty entries,
        // since reading drops them.
        Assert.Equal(string.Join(',', Config.messageBan), ConfigJson.Parse(ConfigManager.GetBuiltIn(Type.BadWordFilterVersion)).Text("Content"));

        // The first two lines and empty ones are no data. Column 0 is left out of the sums below.
        string[][] shares = [.. ConfigManager.GetCSVConfigGameCacheServer(Type.TournamentParticipantsConfigVersion).Skip(2).Where(static l => l.Length > 0).Select(static l => l.Split(','))];
        // Each column must share out exactly one whole; comparing to 9 decimals allows for
        // rounding in the doubles.
        Assert.All(Enumerable.Range(1, shares[0].Length - 1), column => Assert.Equal(1, shares.Sum(line => double.Parse(line[column], CultureInfo.InvariantCulture)), 9));
    }

    public void Dispose() => world.Dispose();

    /// <summary>
    /// For types known to have a table: Find gives null for others, and the test would stop with a
    /// NullReferenceException.
    /// </summary>
    private static ConfigTable Table(Type type) => ConfigManager.instance.Find(type)!;

    private static int Version(Type type) => Table(type).Version;

    /// <summary>The texts and pictures that a document names.</summary>
    private static IEnumerable<(string Key, string Name)> Names(JsonElement json) => json.ValueKind switch
    {
        JsonValueKind.Array => json.EnumerateArray().SelectMany(Names),
        JsonValueKind.Object => json.EnumerateObject().SelectMany(static p => p.Value.ValueKind != JsonValueKind.String ? Names(p.Value)
            : p.Name is "SkeletonSkinKey" or "SkeletonAnimKey" ? []
            : p.Name.EndsWith("Key", StringComparison.Ordinal) || p.Name.EndsWith("Spr", StringComparison.Ordinal) ? [(p.Name, p.Value.GetString()!)] : []).Where(static n => n.Name.Length > 0),
        _ => [],
    };
}
