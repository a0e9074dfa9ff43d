using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>One currency of the player's record, for code that treats them all alike.</summary>
public sealed record Balance(Func<UserCurrency, long> Get, Action<UserCurrency, long> Set, Action<UserCurrency, Action> Hear, Action<UserCurrency, Action> Leave)
{
    public static readonly IReadOnlyDictionary<CurrencyType, Balance> All = new Dictionary<CurrencyType, Balance>
    {
        [CurrencyType.Coin] = new(static r => r.Coin, static (r, v) => r.Coin = v, static (r, a) => r.OnUpdateCoin += a, static (r, a) => r.OnUpdateCoin -= a),
        [CurrencyType.Gem] = new(static r => r.Gem, static (r, v) => r.Gem = (int)v, static (r, a) => r.OnUpdateGem += a, static (r, a) => r.OnUpdateGem -= a),
        [CurrencyType.Key] = new(static r => r.Key, static (r, v) => r.Key = (int)v, static (r, a) => r.OnUpdateKey += a, static (r, a) => r.OnUpdateKey -= a),
        [CurrencyType.PigSkin] = new(static r => r.PigSkin, static (r, v) => r.PigSkin = (int)v, static (r, a) => r.OnUpdatePigSkin += a, static (r, a) => r.OnUpdatePigSkin -= a),
        [CurrencyType.Exp] = new(static r => r.Exp, static (r, v) => r.Exp = (int)v, static (r, a) => r.OnUpdateExp += a, static (r, a) => r.OnUpdateExp -= a),
        [CurrencyType.GoldCard] = new(static r => r.GoldCard, static (r, v) => r.GoldCard = (int)v, static (r, a) => r.OnUpdateGoldCard += a, static (r, a) => r.OnUpdateGoldCard -= a),
        [CurrencyType.Trophy] = new(static r => r.Trophy, static (r, v) => r.Trophy = (int)v, static (r, a) => r.OnUpdateTrophy += a, static (r, a) => r.OnUpdateTrophy -= a),
        [CurrencyType.VipCoin] = new(static r => r.VipCoin, static (r, v) => r.VipCoin = (int)v, static (r, a) => r.OnUpdateVipCoin += a, static (r, a) => r.OnUpdateVipCoin -= a),
    };
}
