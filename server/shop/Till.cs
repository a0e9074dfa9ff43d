using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>Takes what things cost.</summary>
public sealed class Till(GameServer server) : Feature(server)
{
    public override IReadOnlyList<Operation> Operations => [];

    /// <summary>
    /// Takes a price as the tables name it; in pig skins, hunters pay less. A price of 0 or less means that the thing isn't sold
    /// for that currency, and coins that are being played for buy nothing: they may be the winner's. Who can't buy is told so, and the
    /// operation ends here: nothing of it is kept, whatever it gave before.
    /// </summary>
    /// <param name="reason">For the log: what was bought, as "CoinPack 3".</param>
    /// <param name="codes">How the operation tells why nothing was sold, if not as <see cref="SaleCodes.Shop"/>.</param>
    public void Sell(Account account, CurrencyType currency, int price, string reason, Func<CurrencyType?, short>? codes = null)
    {
        codes ??= SaleCodes.Shop;
        int cost = currency == CurrencyType.PigSkin ? Server.Get<Privileges>().HunterRankOf(account).Discounted(price) : price;
        if (cost <= 0 || (currency == CurrencyType.Coin && Server.Get<Tables>().HandOf(account) is { Kind.IsTournament: false }))
        {
            throw new RefusedException(codes(null));
        }

        if (!account.Pay(currency, cost, Reasons.Sale + reason))
        {
            // The client thought that there was enough.
            Server.Post(() => account.TellParts(OwnRecord.PartOf(currency)));
            throw new RefusedException(codes(currency));
        }

        account.TellParts(OwnRecord.PartOf(currency));
        if (currency == CurrencyType.Gem)
        {
            CountGems(account, cost, reason);
        }
    }

    private void CountGems(Account account, int gems, string reason)
    {
        account.Edit(PlayerRecords.Achievement).SpendGem += gems;
        account.TellParts(Key.UserAchievement);
        Server.Get<SpentGems>().Spend(gems);
        Server.Post(() => Server.OnCounted(account));
        Server.Get<Gifts>().AddCurrency(account, CurrencyType.VipExp, gems, reason);
    }
}
