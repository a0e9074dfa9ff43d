/*
 * Holds the player's balances and tells views when one is stored, through a separate event for
 * each. Keys routes server data through the same setters, which use Observable.Set and so raise
 * the event even for an equal amount. Events come while a map is still being stored: a listener to
 * OnUpdateCoin can still see the old Gem.
 */
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>What a player can spend.</summary>
public sealed class UserCurrency
{
    /// <summary>
    /// The fallbacks differ in a whole record. Without Trophy or VipCoin the old amount stays and
    /// no event is raised; without Key, a player who had 3 drops to 0 and OnUpdateKey is raised.
    /// </summary>
    public static readonly RecordMap<UserCurrency> Keys = new RecordMap<UserCurrency>()
        .Long(Code.Coin, static r => r.Coin, static (r, v) => r.Coin = v)
        .Int(Code.Gem, static r => r.Gem, static (r, v) => r.Gem = v)
        .Int(Code.Trophy, static r => r.Trophy, static (r, v) => r.Trophy = v).OrKept()
        .Int(Code.VipCoin, static r => r.VipCoin, static (r, v) => r.VipCoin = v).OrKept()
        .Int(Code.PigSkin, static r => r.PigSkin, static (r, v) => r.PigSkin = v)
        .Int(Code.Key, static r => r.Key, static (r, v) => r.Key = v).Or(0);

    public event Action? OnUpdateCoin;
    public event Action? OnUpdateGem;
    public event Action? OnUpdateGoldCard;
    public event Action? OnUpdatePigSkin;
    public event Action? OnUpdateExp;
    public event Action? OnUpdateKey;
    public event Action? OnUpdateTrophy;
    public event Action? OnUpdateVipCoin;

    public long Coin { get; set => Observable.Set(ref field, value, OnUpdateCoin); }
    public int Gem { get; set => Observable.Set(ref field, value, OnUpdateGem); }
    /// <summary>
    /// Like Exp, it has no line in Keys, so server maps filled through Keys do not touch it.
    /// </summary>
    public int GoldCard { get; set => Observable.Set(ref field, value, OnUpdateGoldCard); }

    /// <summary>The currency of the hunt.</summary>
    public int PigSkin { get; set => Observable.Set(ref field, value, OnUpdatePigSkin); }
    public int Exp { get; set => Observable.Set(ref field, value, OnUpdateExp); }

    /// <summary>Opens loot boxes.</summary>
    public int Key { get; set => Observable.Set(ref field, value, OnUpdateKey); }
    public int Trophy { get; set => Observable.Set(ref field, value, OnUpdateTrophy); }
    public int VipCoin { get; set => Observable.Set(ref field, value, OnUpdateVipCoin); }
}
