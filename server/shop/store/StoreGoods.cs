using System.Globalization;
using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>What a payment brings.</summary>
/// <param name="Give">Gives it and notes in the record that it was bought. The last one is who of the staff does it, if it wasn't paid for.</param>
/// <param name="Tell">What the buyer's client reads of it in the answer, also when it was given long ago.</param>
internal sealed record StoreGoods(Action<Account, OfferRecord, string, Account?> Give, Func<Account, Dictionary<byte, object?>> Tell)
{
    /// <summary>
    /// What a payment is worth, whatever has become of the tables since: what the product bought when it was paid, or else what it buys now.
    /// None when neither can be told.
    /// </summary>
    /// <param name="id">Tells which one is meant where several are sold as the same product.</param>
    /// <param name="sold">What the table said at that time, see <see cref="RowOf"/>.</param>
    public static StoreGoods? Of(GameServer server, IAPProductItem product, int id, string sold)
    {
        var places = PlacesOf(server, product);
        int at = places.Length == 1 ? 0 : Array.FindIndex(places, p => p.Place == id);
        return at >= 0 ? Read(server, product, places[at].Place, sold.Length > 0 ? sold : places[at].Row)
            : sold.Length > 0 ? Read(server, product, null, sold)
            : null;
    }

    /// <summary>What the tables say now of what a product buys. None when they don't sell it, and nothing when it can be one of several.</summary>
    public static string? RowOf(GameServer server, IAPProductItem product) => PlacesOf(server, product) switch
    {
        [] => null,
        [var (_, row)] => row,
        _ => "",
    };

    /// <summary>None when the product doesn't buy what is asked for.</summary>
    /// <param name="id">The number of the pack, bundle, puzzle or chest.</param>
    public static StoreGoods? Of(GameServer server, IAPProductItem product, int id) =>
        Array.Find(PlacesOf(server, product), p => p.Place == id) is { Row: { } row } ? Read(server, product, id, row) : null;

    /// <param name="place">Where the tables sell it now, if they do.</param>
    private static StoreGoods? Read(GameServer server, IAPProductItem product, int? place, string row)
    {
        var sold = ConfigJson.Parse(row);
        return product.Class switch
        {
            PurchaseClass.GemPack => GemPack(server, ShopGemInAppPurchaseItem.Keys.Build(sold), place),
            PurchaseClass.SpecialBundle => Bundle(server, SpecialBundleItem.Keys.Build(sold), place),
            PurchaseClass.PuzzleBundle => place is { } id ? Puzzle(id) : null,
            PurchaseClass.FirstOffer => FirstOffer(server, sold),
            PurchaseClass.WeeklyPack => ClaimedPack(server, GemPackPlan.Weekly, sold),
            PurchaseClass.MonthlyPack => ClaimedPack(server, GemPackPlan.Monthly, sold),
            _ => Chests(server, product, sold),
        };
    }

    /// <param name="place">Where it counts. None when it is no longer on sale: its place may be another pack's by now.</param>
    private static StoreGoods GemPack(GameServer server, ShopGemInAppPurchaseItem pack, int? place) => new(
        (account, offer, reason, by) =>
        {
            int bought = offer.GemPacks.GetValueOrDefault(place ?? pack.Id);
            if (place is { } id)
            {
                offer.GemPacks[id] = bought + 1;
            }

            Add(server, account, reason, by, (CurrencyType.Gem, pack.GemsFor(bought)));
        },
        account =>
        {
            account.TellParts(Key.Gem);
            var answer = account.Changes.ToFly();
            answer[Key.IAPCount] = account.Read(PlayerRecords.Offer).GemPacks.GetValueOrDefault(place ?? pack.Id);

            // The client may have an older table, in which the packs have other places.
            account.TellParts(Key.GemPackPurchaseCounts);
            return answer;
        });

    private static StoreGoods Bundle(GameServer server, SpecialBundleItem bundle, int? place) => new(
        (account, _, reason, by) =>
        {
            if (place is { } id)
            {
                server.Get<Bundles>().CountBundle(account, id);
            }

            Add(
                server,
                account,
                reason,
                by,
                (CurrencyType.Coin, bundle.CoinReward),
                (CurrencyType.Gem, bundle.GemReward),
                (CurrencyType.PigSkin, bundle.PigSkinReward),
                (CurrencyType.Key, bundle.KeyReward),
                (CurrencyType.EventItem, bundle.ItemReward));
            server.Get<Gifts>().Give(account, bundle.Gifts, reason, by);
        },
        account =>
        {
            account.TellParts(Key.UserCurrency, Key.UserSpecialBundle);
            if (bundle.Gifts.Length > 0)
            {
                account.TellParts(Key.UserSelectAvatarItemJson, Key.UserAvatarFrameItemJson);
            }

            return account.Changes.ToStore();
        });

    /// <summary>A puzzle that was bought before can be played as often again.</summary>
    private static StoreGoods Puzzle(int id) => new(
        (account, _, _, _) =>
        {
            var puzzles = account.Edit(PlayerRecords.Puzzle).Puzzles;
            if (puzzles.Find(p => p.Id == id) is { } known)
            {
                known.PlayCount = 0;
            }
            else
            {
                puzzles.Add(new() { Id = (byte)id });
            }
        },
        static account =>
        {
            account.TellParts(Key.UserPuzzle);
            return account.Changes.ToFly();
        });

    private static StoreGoods FirstOffer(GameServer server, ConfigJson sold)
    {
        var table = new FirstIAPOfferConfig();
        table.Read(sold)();
        return new(
            (account, offer, reason, by) =>
            {
                offer.TsFirstIAPOffer = server.Clock.Utc;
                Add(server, account, reason, by, (CurrencyType.Gem, table.Gem), (CurrencyType.Coin, table.Gold), (CurrencyType.Key, table.Key));
            },
            static account =>
            {
                account.TellParts(Key.UserCurrency);
                return account.Changes.ToStore();
            });
    }

    private static StoreGoods ClaimedPack(GameServer server, GemPackPlan plan, ConfigJson sold)
    {
        var table = plan.Read(sold);
        return new(
            (account, offer, reason, by) =>
            {
                plan.Extend(plan.Of(offer), server.Clock.Utc, table.GemPerDay);
                Add(server, account, reason, by, (CurrencyType.Gem, table.GemClaimNow));
            },
            account =>
            {
                account.TellParts(Key.Gem, plan.Key);
                return account.Changes.ToFly();
            });
    }

    private static string[] ChestsOf(IAPProductItem product) =>
        product.iapProductType == IAPProductType._dailyChest499 ? [.. new OfferRecord().Daily.Select(static c => c.Id)] : [NumberOf(product).ToString(CultureInfo.InvariantCulture)];

    /// <summary>All chests together are sold as number 0.</summary>
    private static int NumberOf(IAPProductItem product) => product.iapProductType == IAPProductType._dailyChest499 ? 0 : product.iapProductType - IAPProductType._dailyChest099 + 1;

    /// <summary>Where the tables sell a product now, with what they say of it: the row, or all of a table that holds only this.</summary>
    private static (int Place, string Row)[] PlacesOf(GameServer server, IAPProductItem product)
    {
        return product.Class switch
        {
            PurchaseClass.GemPack => Find(ConfigGameType.ShopGemInAppPurchaseItemConfigVersion, ShopGemInAppPurchaseItem.Keys, r => r.ProductType == product.iapProductType),
            PurchaseClass.SpecialBundle => Find(ConfigGameType.ShopSpecialBundleItemConfigVersion, SpecialBundleItem.Keys, r => r.ProductId == product.productId),
            PurchaseClass.PuzzleBundle => Find(ConfigGameType.PuzzleSystemConfigVersion, PuzzleMiniGame.Keys, r => r.ProductId == product.productId),
            PurchaseClass.FirstOffer => [(1, Whole(ConfigGameType.FirstIAPOfferConfigVersion))],
            PurchaseClass.WeeklyPack => [(1, Whole(GemPackPlan.Weekly.Table))],
            PurchaseClass.MonthlyPack => [(1, Whole(GemPackPlan.Monthly.Table))],
            _ when ChestsOf(product).Except(server.Get<Configuration>().Rows(ConfigGameType.DailySpecialItemConfigVersion, DailySpecialItemConfig.Keys).Select(static c => c.ID)).Any() => [],
            _ => [(NumberOf(product), Whole(ConfigGameType.DailySpecialItemConfigVersion))],
        };

        string Whole(ConfigGameType type) => server.Get<Configuration>().Read(type, static d => d.ToString());

        (int, string)[] Find<T>(ConfigGameType type, RowMap<T> keys, Func<T, bool> sells)
            where T : class, new() =>
            server.Get<Configuration>().Read(type, d => d.Rows("Content").Select(static (row, i) => (Place: i, Row: row)).Where(r => sells(keys.Build(r.Row))).Select(static r => (r.Place, r.Row.ToString())).ToArray());
    }

    private static StoreGoods Chests(GameServer server, IAPProductItem product, ConfigJson sold)
    {
        var table = new DailySpecialItemConfig();
        table.Read(sold)();
        string[] chests = ChestsOf(product);
        return new(
            (account, offer, reason, by) =>
            {
                foreach (var chest in offer.Daily.Where(c => chests.Contains(c.Id)))
                {
                    (chest.Status, chest.LastTimePurchase) = (PackStatus.Bought, server.Clock.Utc);
                    var content = table.itemConfigs.Find(c => c.ID == chest.Id);
                    Add(server, account, reason, by, (CurrencyType.Gem, content?.Gem ?? 0), (CurrencyType.Coin, content?.Gold ?? 0));
                }
            },
            account =>
            {
                var chest = account.Read(PlayerRecords.Offer).Daily.First(c => chests.Contains(c.Id));
                account.TellParts(Key.UserCurrency);
                var answer = account.Changes.ToStore();
                answer[Key.DailyChest] = OwnRecord.Map((PackKey.ItemId, NumberOf(product).ToString(CultureInfo.InvariantCulture)), (PackKey.Status, chest.Status), (PackKey.ItemLastTimePurchase, chest.LastTimePurchase));
                return answer;
            });
    }

    private static void Add(GameServer server, Account account, string reason, Account? by, params ReadOnlySpan<(CurrencyType Currency, long Amount)> amounts)
    {
        foreach (var (currency, amount) in amounts)
        {
            server.Get<Gifts>().AddCurrency(account, currency, Math.Max(0, amount), reason, by);
        }
    }
}
