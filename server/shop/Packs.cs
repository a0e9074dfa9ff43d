/*
 * Turns each purchase request into a payment at the Till followed by a grant through Gifts. The
 * lambdas in the operation table look up a row of the shop configuration, name the currency paid
 * and the currency received, and hand them to Sell. VIP experience and emoji sets have handlers of
 * their own, because they check or adjust something first. Refusals are thrown as
 * RefusedException. Payment must come before the grant, since the Till throws when the player
 * can't pay.
 */
using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>Sells packs of coins, keys, energy and VIP experience, and sets of emoji.</summary>
internal sealed class Packs(GameServer server) : Feature(server)
{
    private const int MostKeys = 100;

    public override IReadOnlyList<Operation> Operations =>
    [
        new(OperationCode.BuyCoinByCurrencyType, r => Sell(r, Pack(r, ConfigGameType.ShopCoinItemConfigVersion2, ShopCoinItem.Keys), PaidIn(r), CurrencyType.Coin)),
        new(OperationCode.BuyEnergyByCurrencyType, r => Sell(r, Pack(r, ConfigGameType.ShopEnergyItemConfigVersion2, ShopEnergyItem.Keys), PaidIn(r), CurrencyType.Energy)),
        new(OperationCode.BuyKeyByGemVer2, r => Sell(r, KeyPacks.ElementAtOrDefault(r.Get<int>(Key.ChildId)), PaidIn(r), CurrencyType.Key, SaleCodes.Player)),
        new(OperationCode.BuyKeyByGem, r => Sell(r, SingleKeys(r.Int(ShopKey.Count, 1, MostKeys)), CurrencyType.Gem, CurrencyType.Key, SaleCodes.Player)),
        new(OperationCode.BuyVipExpByGem, BuyVipExp),
        new(OperationCode.BuyEmojiVer2, BuyEmoji),
    ];

    private ShopKeyItem[] KeyPacks => Rows(ConfigGameType.ShopKeyItemConfigVersion, ShopKeyItem.Keys);

    private static CurrencyType PaidIn(Request request) => (CurrencyType)request.Get<byte>(ShopKey.Currency);

    /// <summary>
    /// The id in the request is the row's position in the table, counted from 0, not the Id stored
    /// in the row. A position outside the table gives null, which Sell refuses.
    /// </summary>
    private T? Pack<T>(Request request, ConfigGameType table, RowMap<T> keys)
        where T : class, new() => Rows(table, keys).ElementAtOrDefault(request.Get<int>(ShopKey.Id));

    private T[] Rows<T>(ConfigGameType table, RowMap<T> keys)
        where T : class, new() => Server.Get<Configuration>().Rows(table, keys);

    /// <summary>Each costs what the pack with a single key does.</summary>
    private ShopKeyItem? SingleKeys(int count)
    {
        // With a one-key row at 10 gems, a count of 5 makes Key 5 and Gem 50. Without such a row,
        // null goes on to Sell and is refused there.
        var pack = Array.Find(KeyPacks, static p => p.Key == 1);
        if (pack != null)
        {
            (pack.Key, pack.Gem) = (count, pack.Gem * count);
        }

        return pack;
    }

    private void BuyVipExp(Request request)
    {
        // The Till adds one VIP experience for each gem spent, so that much is taken off the row:
        // a pack of 120 for 100 gems is lowered to 20, and the other 100 come with the payment. If
        // the gems bring more than the pack holds, 0 is left rather than a negative amount.
        var pack = Pack(request, ConfigGameType.ShopVipExpItemConfigVersion, ShopVipExpItem.Keys);
        if (Server.Get<Privileges>().HasTopVipLevel(request.Account))
        {
            throw new RefusedException(SaleCodes.Shop(null));
        }

        // The gems that are spent bring their part of it.
        pack?.VipExp = Math.Max(0, pack.VipExp - pack.Gem);
        Sell(request, pack, CurrencyType.Gem, CurrencyType.VipExp);
    }

    private void BuyEmoji(Request request)
    {
        // The position of the set in the table is also the number of the gift.
        var (account, currency, place) = (request.Account, PaidIn(request), request.Get<int>(Key.ChildId));
        var (gift, reason) = (new Gift(GiftType.EmojiItem, place), $"EmojiSet {place}");
        if (Rows(ConfigGameType.SetEmojiItemConfigVersion, SetEmojiItem.Keys).ElementAtOrDefault(place) is not { IsRepairing: false } set)
        {
            throw new RefusedException(SaleCodes.Shop(null));
        }

        // Asked before the Till is reached, so a set that is already owned costs nothing.
        if (Gifts.Has(account, gift))
        {
            throw new RefusedException((short)ShopErrorCode.AlreadyPossess);
        }

        Server.Get<Till>().Sell(account, currency, set.PriceIn(currency), reason);
        Server.Get<Gifts>().Give(account, [gift], reason);
        request.Answer(0, account.Changes.ToFly());
    }

    /// <param name="pack">None when there is no such pack.</param>
    /// <param name="currency">What is in it.</param>
    private void Sell(Request request, ShopItem? pack, CurrencyType paidIn, CurrencyType currency, Func<CurrencyType?, short>? codes = null)
    {
        // The same function goes on to the Till, so a refusal there and one here draw on the same
        // set of codes.
        codes ??= SaleCodes.Shop;
        var (account, privileges) = (request.Account, Server.Get<Privileges>());
        // Pig skins are taken only from hunters whose guild rank allows it; the Till then works
        // out the discount from that rank.
        if (pack is not { IsRepairing: false } || (paidIn == CurrencyType.PigSkin && !privileges.HunterRankOf(account).PaysInPigSkins))
        {
            throw new RefusedException(codes(null));
        }

        // Reckoned before it is paid: that can raise the VIP level, and the player gets what was promised.
        long amount = pack.AmountFor(privileges.VipLevelOf(account));
        string reason = $"{currency}Pack {pack.Id}";
        Server.Get<Till>().Sell(account, paidIn, pack.PriceIn(paidIn), reason, codes);
        Server.Get<Gifts>().AddCurrency(account, currency, amount, reason);
        var answer = account.Changes.ToFly();

        // The time at which energy is full goes by this clock.
        answer[Key.CurrentMillitime] = Server.Clock.Now;
        request.Answer(0, answer);
    }
}
