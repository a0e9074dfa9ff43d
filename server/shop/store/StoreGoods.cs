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
    /// What a payment is worth, whatever has become of the tables since: what the product buys now, or else what it bought when it was paid.
    /// None when neither can be told.
    /// </summary>
    /// <param name="id">Tells which one is meant where several are sold as the same product.</param>
    /// <param name="sold">The row of the table at that time.</param>
    public static StoreGoods? Of(GameServer server, IAPProductItem product, int id, string sold) =>
        Of(server, product, id)
        ?? (PlacesOf(server, product) is [var (place, _)] ? Of(server, product, place) : null)
        ?? (sold.Length == 0 ? null
            : product.Class == PurchaseClass.GemPack ? GemPack(server, ShopGemInAppPurchaseItem.Keys.Build(ConfigJson.Parse(sold)), null)
            : Bundle(server, SpecialBundleItem.Keys.Build(ConfigJson.Parse(sold)), null));

    /// <summary>The row of a table that sells the product now, as it stands there. Empty for products without one.</summary>
    public static string RowOf(GameServer server, IAPProductItem product) =>
        product.Class is PurchaseClass.GemPack or PurchaseClass.SpecialBundle && PlacesOf(server, product) is [var (_, row), ..] ? row : "";

    /// <summary>None when the product doesn't buy what is asked for.</summary>
    /// <param name="id">The number of the pack, bundle, puzzle or chest.</param>
    public static StoreGoods? Of(GameServer server, IAPProductItem product, int id) => product.Class switch
    {
        PurchaseClass.GemPack => GemPack(server, product, id),
        PurchaseClass.SpecialBundle => Bundle(server, product, id),
        PurchaseClass.PuzzleBundle => Puzzle(server, product, id),
        PurchaseClass.FirstOffer => FirstOffer(server),
        PurchaseClass.WeeklyPack => ClaimedPack(server, GemPackPlan.Weekly),
        PurchaseClass.MonthlyPack => ClaimedPack(server, GemPackPlan.Monthly),
        _ => Chests(server, product, id),
    };

    private static StoreGoods? GemPack(GameServer server, IAPProductItem product, int id)
    {
        var pack = server.Get<Configuration>().Rows(ConfigGameType.ShopGemInAppPurchaseItemConfigVersion, ShopGemInAppPurchaseItem.Keys).ElementAtOrDefault(id);
        return pack?.ProductType == product.iapProductType ? GemPack(server, pack, id) : null;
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

    private static StoreGoods? Bundle(GameServer server, IAPProductItem product, int id)
    {
        var bundle = server.Get<Configuration>().Rows(ConfigGameType.ShopSpecialBundleItemConfigVersion, SpecialBundleItem.Keys).ElementAtOrDefault(id);
        return bundle?.ProductId == product.productId ? Bundle(server, bundle, id) : null;
    }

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
    private static StoreGoods? Puzzle(GameServer server, IAPProductItem product, int id)
    {
        if (server.Get<Configuration>().Rows(ConfigGameType.PuzzleSystemConfigVersion, PuzzleMiniGame.Keys).ElementAtOrDefault(id)?.ProductId != product.productId)
        {
            return null;
        }

        return new(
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
            account =>
            {
                account.TellParts(Key.UserPuzzle);
                return account.Changes.ToFly();
            });
    }

    private static StoreGoods FirstOffer(GameServer server)
    {
        var table = new FirstIAPOfferConfig();
        server.Get<Configuration>().Read(ConfigGameType.FirstIAPOfferConfigVersion, table.Read)();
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

    private static StoreGoods ClaimedPack(GameServer server, GemPackPlan plan)
    {
        var table = plan.Table(server);
        return new(
            (account, offer, reason, by) =>
            {
                plan.Extend(plan.Of(offer), server.Clock.Utc);
                Add(server, account, reason, by, (CurrencyType.Gem, table.GemClaimNow));
            },
            account =>
            {
                account.TellParts(Key.Gem, plan.Key);
                return account.Changes.ToFly();
            });
    }

    /// <summary>All of them are sold as number 0.</summary>
    private static int ChestOf(IAPProductItem product) => product.iapProductType == IAPProductType._dailyChest499 ? 0 : product.iapProductType - IAPProductType._dailyChest099 + 1;

    /// <summary>Where the tables sell a product now, with the rows as they stand there.</summary>
    private static (int Place, string Row)[] PlacesOf(GameServer server, IAPProductItem product)
    {
        return product.Class switch
        {
            PurchaseClass.GemPack => Find(ConfigGameType.ShopGemInAppPurchaseItemConfigVersion, ShopGemInAppPurchaseItem.Keys, r => r.ProductType == product.iapProductType),
            PurchaseClass.SpecialBundle => Find(ConfigGameType.ShopSpecialBundleItemConfigVersion, SpecialBundleItem.Keys, r => r.ProductId == product.productId),
            PurchaseClass.PuzzleBundle => Find(ConfigGameType.PuzzleSystemConfigVersion, PuzzleMiniGame.Keys, r => r.ProductId == product.productId),
            PurchaseClass.DailyChest => [(ChestOf(product), "")],
            _ => [],
        };

        (int, string)[] Find<T>(ConfigGameType type, RowMap<T> keys, Func<T, bool> sells)
            where T : class, new() =>
            server.Get<Configuration>().Read(type, d => d.Rows("Content").Select(static (row, i) => (Place: i, Row: row)).Where(r => sells(keys.Build(r.Row))).Select(static r => (r.Place, r.Row.ToString())).ToArray());
    }

    private static StoreGoods? Chests(GameServer server, IAPProductItem product, int id)
    {
        if (id != ChestOf(product))
        {
            return null;
        }

        var table = new DailySpecialItemConfig();
        server.Get<Configuration>().Read(ConfigGameType.DailySpecialItemConfigVersion, table.Read)();
        string name = id.ToString(CultureInfo.InvariantCulture);
        if (!table.itemConfigs.Exists(c => name == DailySpecialItemConfig.AllChests || c.ID == name))
        {
            return null;
        }

        return new(
            (account, offer, reason, by) =>
            {
                foreach (var chest in offer.Daily.Where(IsMeant))
                {
                    (chest.Status, chest.LastTimePurchase) = (PackStatus.Bought, server.Clock.Utc);
                    var content = table.itemConfigs.Find(c => c.ID == chest.Id);
                    Add(server, account, reason, by, (CurrencyType.Gem, content?.Gem ?? 0), (CurrencyType.Coin, content?.Gold ?? 0));
                }
            },
            account =>
            {
                var chest = account.Read(PlayerRecords.Offer).Daily.First(IsMeant);
                account.TellParts(Key.UserCurrency);
                var answer = account.Changes.ToStore();
                answer[Key.DailyChest] = OwnRecord.Map((PackKey.ItemId, name), (PackKey.Status, chest.Status), (PackKey.ItemLastTimePurchase, chest.LastTimePurchase));
                return answer;
            });

        bool IsMeant(OfferRecord.DailyItem chest) => name == DailySpecialItemConfig.AllChests || chest.Id == name;
    }

    private static void Add(GameServer server, Account account, string reason, Account? by, params ReadOnlySpan<(CurrencyType Currency, long Amount)> amounts)
    {
        foreach (var (currency, amount) in amounts)
        {
            server.Get<Gifts>().AddCurrency(account, currency, Math.Max(0, amount), reason, by);
        }
    }
}
