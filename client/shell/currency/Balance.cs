/*
 * Maps a currency to the functions that read, write and watch it in a player's record, so that
 * callers need no switch over the types. Most balances sit in UserCurrency and are built by Of;
 * VipExp and EventItem sit in parts of their own and are written out in full. Except for Coin,
 * values are stored as int, so what is passed to Set must fit in one.
 */
using Velmora.Protocol;
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>One balance of a player's record, for code that treats them all alike.</summary>
/// <param name="Part">The part of the record in which the server tells it.</param>
/// <param name="Key">Its key there; 0 when it only comes by name.</param>
public sealed record Balance(
    byte Part, byte Key, Func<ApplicationUser, long> Get, Action<ApplicationUser, long> Set, Action<ApplicationUser, Action> Hear, Action<ApplicationUser, Action> Leave)
{
    /// <summary>
    /// Not every currency has an entry: Chip, Star and Energy have pictures but no balance here,
    /// and indexing with them throws. Where the type is not known beforehand, use TryGetValue.
    /// </summary>
    public static readonly IReadOnlyDictionary<CurrencyType, Balance> All = new Dictionary<CurrencyType, Balance>
    {
        [CurrencyType.Coin] = Of(Code.Coin, static r => r.Coin, static (r, v) => r.Coin = v, static (r, a) => r.OnUpdateCoin += a, static (r, a) => r.OnUpdateCoin -= a),
        [CurrencyType.Gem] = Of(Code.Gem, static r => r.Gem, static (r, v) => r.Gem = (int)v, static (r, a) => r.OnUpdateGem += a, static (r, a) => r.OnUpdateGem -= a),
        [CurrencyType.Key] = Of(Code.Key, static r => r.Key, static (r, v) => r.Key = (int)v, static (r, a) => r.OnUpdateKey += a, static (r, a) => r.OnUpdateKey -= a),
        [CurrencyType.PigSkin] = Of(Code.PigSkin, static r => r.PigSkin, static (r, v) => r.PigSkin = (int)v, static (r, a) => r.OnUpdatePigSkin += a, static (r, a) => r.OnUpdatePigSkin -= a),
        [CurrencyType.Exp] = Of(0, static r => r.Exp, static (r, v) => r.Exp = (int)v, static (r, a) => r.OnUpdateExp += a, static (r, a) => r.OnUpdateExp -= a),
        [CurrencyType.GoldCard] = Of(0, static r => r.GoldCard, static (r, v) => r.GoldCard = (int)v, static (r, a) => r.OnUpdateGoldCard += a, static (r, a) => r.OnUpdateGoldCard -= a),
        [CurrencyType.Trophy] = Of(Code.Trophy, static r => r.Trophy, static (r, v) => r.Trophy = (int)v, static (r, a) => r.OnUpdateTrophy += a, static (r, a) => r.OnUpdateTrophy -= a),
        [CurrencyType.VipCoin] = Of(Code.VipCoin, static r => r.VipCoin, static (r, v) => r.VipCoin = (int)v, static (r, a) => r.OnUpdateVipCoin += a, static (r, a) => r.OnUpdateVipCoin -= a),
        [CurrencyType.VipExp] = new(
            Code.UserVip, Code.Exp, static u => u.UserVip.Exp, static (u, v) => u.UserVip.Exp = (int)v, static (u, a) => u.UserVip.OnUpdateExp += a, static (u, a) => u.UserVip.OnUpdateExp -= a),
        [CurrencyType.EventItem] = new(
            Code.UserEventItem, Code.Item, static u => u.UserEventItem.Item, SetEventItems, static (u, a) => u.UserEventItem.OnUpdateItem += a, static (u, a) => u.UserEventItem.OnUpdateItem -= a),
    };

    /// <summary>
    /// Wraps functions on UserCurrency into functions on the whole user. The part is looked up at
    /// each call, so Leave removes a handler only if the user still has the same UserCurrency
    /// object as at Hear, and only if it gets an equal delegate.
    /// </summary>
    private static Balance Of(byte key, Func<UserCurrency, long> get, Action<UserCurrency, long> set, Action<UserCurrency, Action> hear, Action<UserCurrency, Action> leave) => new(
        Code.UserCurrency, key, u => get(u.UserCurrency), (u, v) => set(u.UserCurrency, v), (u, a) => hear(u.UserCurrency, a), (u, a) => leave(u.UserCurrency, a));

    /// <summary>
    /// Event items need a second step after the count is stored, the check of the announcement
    /// mark. Code that writes Item directly skips it.
    /// </summary>
    private static void SetEventItems(ApplicationUser user, long count)
    {
        user.UserEventItem.Item = (int)count;
        LoginPopup.CheckAnnouncementNotify();
    }
}
