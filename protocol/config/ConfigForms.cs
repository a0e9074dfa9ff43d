/*
 * Merges an operator's edited JSON document with the shipped one of the same table and proves that
 * the result can be read. Lay parses both, fills in keys and nested objects with AddMissing, runs
 * the table's own Lay step for rows or seasons, then hands the merged text to its Read step in
 * strict mode. Read steps are run only for what they throw; the objects they build are dropped,
 * and the merged node is returned. The order matters: the row and season steps expect Content to
 * be there already, and Read must see the finished document.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using Type = Velmora.Protocol.ConfigGameType;

namespace Velmora.Protocol;

/// <summary>How the operator's document of each table lies over the one that the game ships with, and how it is read: a line for each table.</summary>
public static class ConfigForms
{
    private const string Content = "Content";
    private const string Rewards = "Rewards";

    /// <summary>Both wheels have room for so many fields.</summary>
    private const int WheelFields = 12;

    /// <summary>
    /// A key named twice makes the parser throw a JsonException, which Lay passes on as an
    /// InvalidDataException. The merge looks values up by key, so it needs one value for each.
    /// </summary>
    private static readonly JsonDocumentOptions EachKeyOnce = new() { AllowDuplicateProperties = false };

    /// <summary>
    /// Lay indexes this directly, so a type passed to it, other than ChatSetting, needs a line
    /// here; a KeyNotFoundException is not among those that Lay converts. A line without a second
    /// step gets only the merge of AddMissing, so a list that the document names replaces the
    /// shipped list whole. Even where the read step is empty, the document must still be a JSON
    /// object without duplicate keys.
    /// </summary>
    private static readonly Dictionary<Type, Form> All = new()
    {
        [Type.AchievementConfigVersion] = Rows(MainAchievementItem.Keys, RowCount.AsShipped),
        [Type.MainHunterGuildConfigVersion2] = Rows(MainHunterGuildItem.Keys, RowCount.AsShipped),
        [Type.RankItemConfigVersion] = Rows(RankItem.Keys, RowCount.AsShipped),
        [Type.SetEmojiItemConfigVersion] = Rows(SetEmojiItem.Keys, RowCount.AsShipped),
        [Type.ShopCoinItemConfigVersion2] = Rows(ShopCoinItem.Keys, RowCount.AsShipped),
        [Type.ShopEnergyItemConfigVersion2] = Rows(ShopEnergyItem.Keys, RowCount.AsShipped),
        [Type.ShopGemInAppPurchaseItemConfigVersion] = Rows(ShopGemInAppPurchaseItem.Keys, RowCount.AsShipped),
        [Type.ShopKeyItemConfigVersion] = Rows(ShopKeyItem.Keys, RowCount.AsShipped),
        [Type.ShopVipExpItemConfigVersion] = Rows(ShopVipExpItem.Keys, RowCount.AsShipped),

        // Players own these by their place, so none may go.
        [Type.SelectAvatarItemConfigVersion2] = Rows(AvatarRow.Map<AvatarRow>(), RowCount.NoFewer),
        [Type.AvatarFrameItemConfigVersion2] = Rows(AvatarFrameRow.Map<AvatarFrameRow>(), RowCount.NoFewer),
        [Type.UserTitleItemConfigVersion2] = Rows(UserTitleRow.Map<UserTitleRow>(), RowCount.NoFewer),
        [Type.BadgeItemConfigVersion2] = Rows(BadgeRow.Map<BadgeRow>(), RowCount.NoFewer),
        [Type.BadgeTitleItemConfigVersion] = Rows(BadgeTitleRow.Map<BadgeTitleRow>(), RowCount.NoFewer),
        [Type.TableSetConfigVersion] = Rows(TableSetRow.Map<TableSetRow>(), RowCount.NoFewer),

        [Type.CalendarConfigVersion] = Rows(CalendarItem.Keys),
        [Type.DailySpecialItemConfigVersion] = Rows(DailySpecialItemConfig.Keys),
        [Type.TrophyShopConfigVersion] = Rows(CosmeticItem.Keys),
        [Type.VipShopConfigVersion] = Rows(CosmeticItem.Keys),
        [Type.VipLevelConfigVersion] = Rows(VipLevelItem.Keys, least: 1),
        [Type.VipWheelBonusFreeSpinConfigVersion] = Rows(VipWheelBonusFreeSpinItemData.Keys),
        [Type.VipWheelRewardConfigVersion] = Rows(VipWheelRewardItemData.Keys, least: 1, most: WheelFields),

        // A list of these stands for itself: what a row doesn't name is nothing.
        [Type.ShopSpecialBundleItemConfigVersion] = new(static d => SpecialBundleItem.Keys.Build(d.Rows(Content))),
        [Type.LuckyWheelSystemConfigVersion] = new(static d => Check(LuckyWheelItem.Keys.Build(d.Rows(Content)).Length, 1, WheelFields)),
        [Type.VipWheelFreeSpinDataConfigVersion] = new(static d => d.Rows(Content)),
        [Type.WagerLevelConfigVersion] = new(static d => WagerTable.ReadAll(d)),
        [Type.PuzzleSystemConfigVersion] = new(static d => PuzzleMiniGame.ReadAll(d)),
        [Type.PuzzleSeasonFinalRewardConfigVersion] = new(static d => PuzzlePrizes.Read(d)),
        [Type.EventSpendGemsConfigVersion] = new(static d => EventGoal.ReadTiers(d, "gems")),
        [Type.MilestoneRewardsConfigVersion] = new(static d => EventGoal.ReadMilestones(d)),
        [Type.EventCalendarCheckInConfigVersion] = new(static d => Check(EventGoal.ReadEnvelopes(d).Length, 1)),
        [Type.NewYearChallengesConfigVersion] = new(static d =>
        {
            EventGoal.ReadQuests(d);
            EventGoal.ReadDays(d);
        }),

        // A list of seasons, of which one counts: the last, or the first.
        [Type.RankItemSeasonFinalConfigVersion] = new(static d => RankItem.SeasonFinal.Build(d.Rows(Content)[^1].Rows(Rewards)), static (d, shipped) =>
            LaySeason(d, shipped, ^1, static (season, below) => LayNamed(season[Rewards], below[Rewards], "RankId"))),
        [Type.EventItemSeasonFinalConfigVersion] = new(
            static d =>
            {
                // LaySeason has left one season by now, so the index from the end always finds it,
                // even if the operator sent an empty list.
                RewardEventItem.Keys.Build(d.Rows(Content)[^1].Rows(Rewards));
                // This list has no merge by row: if the season names it, it stands as written, and
                // if not, AddMissing has put the shipped one there.
                EventItemAnnouncementRewardItem.Keys.Build(d.Rows(Content)[^1].Rows("RewardVer2s"));
            },
            static (d, shipped) => LaySeason(d, shipped, ^1, static (season, below) => RewardEventItem.Keys.Complete(season[Rewards], below[Rewards], RowCount.AsNamed))),
        [Type.KrostelSeasonFinalRewardConfigVersion] = new(static d => KrostelSeasonFinalRewardItem.Keys.Build(d.Rows(Content)[0].Rows(Rewards)), static (d, shipped) => LaySeason(d, shipped, 0)),
        [Type.LootBoxConfigVersion] = new(static d => LootBoxTable.ReadAll(d), static (d, shipped) => LaySeason(d, shipped, 0)),

        [Type.GiftingEventSystemConfigVersion] = new(
            static d =>
            {
                GiftForMeItem.Keys.Build(d.Object(Content).Rows("GiftForMe"));
                GiftForMyFriendItem.Keys.Build(d.Object(Content).Rows("GiftForMyFriend"));
            },
            static (d, shipped) =>
            {
                // AddMissing doesn't go into lists, so the rows of both lists are completed here.
                // It has run before, so a document that leaves out one of the lists already holds
                // a copy of the shipped one.
                GiftForMeItem.Keys.Complete(d[Content]!["GiftForMe"], shipped[Content]!["GiftForMe"], RowCount.AsNamed);
                GiftForMyFriendItem.Keys.Complete(d[Content]!["GiftForMyFriend"], shipped[Content]!["GiftForMyFriend"], RowCount.AsNamed);
            }),
        [Type.PigFarmConfigVersion] = new(static d => PigFarmTable.Read(d), static (d, shipped) => PigFarmTable.Keys.Complete(d[Content]!.AsObject(), shipped[Content]!.AsObject())),

        [Type.AdsRewardedConfigVersion] = new(static d => ConfigSettings.AdsRewarded.Build(d)),
        [Type.OtherConfigVersion] = new(static d => ConfigSettings.Other.Build(d)),
        [Type.ShopOtherConfigVersion] = new(static d => ConfigSettings.ShopOther.Build(d)),
        [Type.TournamentSystemConfigVersion] = new(static d => ConfigSettings.TournamentSystem.Build(d)),
        [Type.FirstIAPOfferConfigVersion] = new(static d => new FirstIAPOfferConfig().Read(d)),
        [Type.WeeklyGemPackConfigVersion] = new(static d => new GemPackConfig().ReadWeekly(d)),
        [Type.MonthlyGemPackConfigVersion] = new(static d => new GemPackConfig().ReadMonthly(d)),
        [Type.SendRateConfigVersion] = new(static d => Array.ForEach(["SendRate", "QuickResendAttempts", "SentCountAllowance"], key => d.Int(key, least: 1))),

        [Type.LanguageFilterConfigVersion] = new(static d => Array.ForEach(["DisplayName", "Message"], key => d.Texts(key))),
        [Type.BadWordFilterVersion] = new(static d => d.Text(Content)),
        [Type.BlockMessageConfigVersion] = new(static d => _ = new BlockedLines(d.TextLists(Content))),

        [Type.AnnouncementConfigVersion] = new(static _ => { }),
        [Type.LocalizationConfigVersion] = new(static _ => { }),
        [Type.TournamentParticipantsConfigVersion] = new(static _ => { }),
    };

    /// <summary>
    /// The document with every key named: what it leaves out is as the game ships it. One that can't be read to its end then throws an
    /// <see cref="InvalidDataException"/>.
    /// </summary>
    public static JsonNode Lay(Type type, string document, string shipped)
    {
        try
        {
            // This table is a bare list, not an object with Content, so it can't go through the
            // forms below. Settings are matched by Name, and the strict read then demands a Value
            // of 0 or more in each row, shipped rows included.
            if (type == Type.ChatSetting)
            {
                var settings = Parse(document).AsArray();
                LayNamed(settings, Parse(shipped), "Name");
                Array.ForEach(ConfigJson.ParseRows(settings.ToJsonString(), isStrict: true), static s => s.Int("Value", least: 0));
                return settings;
            }

            var form = All[type];
            var (over, below) = (Parse(document).AsObject(), Parse(shipped).AsObject());
            AddMissing(over, below);
            // The table's step comes after AddMissing because it dereferences Content, which the
            // operator may have left out.
            form.Lay?.Invoke(over, below);
            // Reading goes over the merged text, so a fault is found wherever it came from. Strict
            // mode gives the place in the message, such as "Content[2].Value is missing."
            form.Read(ConfigJson.Parse(over.ToJsonString(), isStrict: true));
            return over;
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException)
        {
            // Malformed text gives a JsonException, and AsObject or AsArray on another kind of
            // node an InvalidOperationException. Callers get one type for both; an
            // InvalidDataException from a read step passes through as it is.
            throw new InvalidDataException(e.Message, e);
        }
    }

    /// <summary>Adds what is not named here, as the game ships it.</summary>
    internal static void AddMissing(JsonObject named, JsonObject? shipped)
    {
        foreach (var (key, value) in shipped ?? [])
        {
            if (named[key] is JsonObject inner && value is JsonObject below)
            {
                AddMissing(inner, below);
            }
            else
            {
                named[key] ??= value?.DeepClone();
            }
        }
    }

    private static JsonNode Parse(string text) => JsonNode.Parse(text, null, EachKeyOnce) ?? throw new InvalidDataException("There is nothing in it.");

    private static Form Rows<T>(RowMap<T> keys, RowCount count = RowCount.AsNamed, int least = 0, int most = int.MaxValue)
        where T : class, new() => new(d => Check(keys.Build(d.Rows(Content)).Length, least, most), (d, shipped) => keys.Complete(d[Content], shipped[Content], count));

    private static void Check(int number, int least, int most = int.MaxValue)
    {
        if (number < least || number > most)
        {
            throw new InvalidDataException($"{number} is too {(number < least ? "few" : "many")}.");
        }
    }

    private static void LaySeason(JsonObject document, JsonObject shipped, Index place, Action<JsonObject, JsonObject>? lay = null)
    {
        var (seasons, below) = (document[Content]!.AsArray(), shipped[Content]!.AsArray()[place]!.AsObject());
        var season = (seasons.Count == 0 ? null : seasons[place])?.DeepClone().AsObject() ?? [];
        AddMissing(season, below);
        lay?.Invoke(season, below);
        document[Content] = new JsonArray(season);
    }

    /// <summary>Each object over the shipped one that has the same name, wherever it stands. Those that are not named stay.</summary>
    private static void LayNamed(JsonNode? list, JsonNode? shipped, string name)
    {
        var named = list!.AsArray();
        foreach (var below in shipped!.AsArray().OfType<JsonObject>())
        {
            if (named.OfType<JsonObject>().LastOrDefault(n => JsonNode.DeepEquals(n[name], below[name])) is { } over)
            {
                AddMissing(over, below);
            }
            else
            {
                named.Add(below.DeepClone());
            }
        }
    }

    /// <param name="Read">Throws at a fault.</param>
    /// <param name="Lay">What there is to do beyond the keys at the top and the objects under them.</param>
    private sealed record Form(Action<ConfigJson> Read, Action<JsonObject, JsonObject>? Lay = null);
}
