/*
 * Sells one cosmetic item for a currency of the game. Both operations run through Sell and differ
 * in the table, the currency, the key that holds the item's id and the form of the answer. Sell
 * makes its own checks first, then lets Till take the price, and only then has Gifts hand over the
 * item.
 */
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>Sells portraits, frames and table sets: one shop takes trophies, the other VIP coins.</summary>
internal sealed class Cosmetics(GameServer server) : Feature(server)
{
    private const int LongestId = 50;

    public override IReadOnlyList<Operation> Operations =>
    [
        new(OperationCode.BuyFrameAndAvatarByTrophy, r => r.Answer(0, Sell(r, ShopKey.Id, ConfigGameType.TrophyShopConfigVersion, CurrencyType.Trophy).ToFly())),
        new(OperationCode.BuyItemVipShopByVipCoin, r => r.Answer(0, Sell(r, ShopKey.Article, ConfigGameType.VipShopConfigVersion, CurrencyType.VipCoin).ToStore())),
    ];

    private Changes Sell(Request request, byte key, ConfigGameType table, CurrencyType currency)
    {
        var (account, id) = (request.Account, request.Text(key, LongestId));
        if (Array.Find(Server.Get<Configuration>().Rows(table, CosmeticItem.Keys), i => i.id == id) is not { } item)
        {
            throw new RefusedException((short)ShopErrorCode.IdInvalid);
        }

        // An item without Worn is a table set, which is looked up and given by its itemId and not
        // by the id that the client sent.
        bool isOwned = item.Worn is { } worn ? Gifts.Has(account, worn) : account.Read(PlayerRecords.Owned).TableSets.Contains(item.itemId);
        if (isOwned)
        {
            throw new RefusedException((short)ShopErrorCode.AlreadyPossess);
        }

        if (item.Worn is { } look && Server.Get<Gifts>().IsWithdrawn(look))
        {
            throw new RefusedException((short)ShopErrorCode.CannotBuy);
        }

        string reason = $"{currency}Shop {id}";
        // Comes after the checks above, so that an item already owned or withdrawn costs nothing.
        Server.Get<Till>().Sell(account, currency, item.cost, reason);
        if (item.Worn is { } gift)
        {
            Server.Get<Gifts>().Give(account, [gift], reason);
        }
        else
        {
            Server.Get<Gifts>().GiveTableSet(account, item.itemId, reason);
        }

        return account.Changes;
    }
}
