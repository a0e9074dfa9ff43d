/*
 * Sets up the video button for energy and adds a cap on the number of rewards.
 */
using Velmora.Protocol;

namespace Velmora.Client;

public sealed class FreeEnergyButtonController() : FreeButtonController(
    CurrencyType.Energy, static c => c.energyRewardVideoInShop, static d => d.TsNextTimeRewardVideoEnergy, static (ok, error) => Api.ReceiveRewardVideoEnergyBonus(ok, error))
{
    /// <summary>
    /// With a maximum of 5, a count of 5 blocks only until the reset time; after it the old count
    /// no longer matters.
    /// </summary>
    protected override bool IsDayOver =>
        Data.CurrentMillitime < Data.TsNextTimeResetVideoEnergy && Data.BonusCountVideoEnergy >= Config.maxBonusCountVideoEnergy;
}
