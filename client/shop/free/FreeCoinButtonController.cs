/*
 * Sets up the video button for coins: promised amount, next time and claim request.
 */
using Velmora.Protocol;

namespace Velmora.Client;

public sealed class FreeCoinButtonController() : FreeButtonController(
    CurrencyType.Coin, static c => c.coinRewardVideoInShop, static d => d.TsNextTimeRewardVideoCoin, static (ok, error) => Api.ReceiveRewardVideoCoinBonus(ok, error));
