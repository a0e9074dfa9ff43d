/*
 * Sets up the video button for gems: promised amount, next time and claim request.
 */
using Velmora.Protocol;

namespace Velmora.Client;

public sealed class FreeGemButtonController() : FreeButtonController(
    CurrencyType.Gem, static c => c.gemRewardVideoInShop, static d => d.TsNextTimeRewardVideoGem, static (ok, error) => Api.ReceiveRewardVideoGemBonus(ok, error));
