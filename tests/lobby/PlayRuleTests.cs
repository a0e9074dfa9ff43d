/*
 * Checks the arithmetic of ranked energy and the opening times of a season on plain records, with
 * the time passed in, so neither a server nor a screen is needed.
 */
using Velmora.Client;
using Xunit;

namespace Velmora.Tests;

/// <summary>What play follows from: energy and season.</summary>
public class PlayRuleTests
{
    /// <summary>
    /// The results fit floor(untilFull / 422_000) + 1 missing units. For 42_100_000 that is 99 + 1,
    /// so 0 are left, and the remaining 322 seconds show as 05:23, one second more.
    /// </summary>
    [Theory]
    [InlineData(-422_000, 100, false, "")]
    [InlineData(0, 99, true, "00:01")]
    [InlineData(211_000, 99, true, "03:32")]
    [InlineData(422_000, 98, true, "00:01")]
    [InlineData(42_100_000, 0, true, "05:23")]
    [InlineData(900_000_000, 0, true, null)]
    public void Energy_comes_back_by_itself(long untilFull, int regular, bool isRefilling, string? countdown)
    {
        var energy = RankedEnergy.At(new() { MaxEnergy = 100, TsLastUpdate = 5_000_000 + untilFull, BonusEnergy = 5 }, 5_000_000, 422_000);
        Assert.Equal((regular + 5, 100, isRefilling), (energy.Total, energy.Cap, energy.IsRefilling));
        if (isRefilling && countdown != null)
        {
            Assert.Equal(countdown, energy.Countdown);
        }
    }

    [Fact]
    public void A_bonus_makes_energy_quicker_but_not_endless()
    {
        // The bonus would leave 3_000 per unit, and then 5 units would be missing. The expected
        // 117 of 120 fits a unit of 5_000: two whole ones in 12_000, plus the one under way.
        UserEnergy record = new() { MaxEnergy = 100, BonusMaxEnergy = 20, BonusRefill = 419_000, TsLastUpdate = 12_000 };
        Assert.Equal((117, 120, "00:03"), (RankedEnergy.At(record, 0, 422_000).Total, RankedEnergy.At(record, 0, 422_000).Cap, RankedEnergy.At(record, 0, 422_000).Countdown));
        // Minutes run on past 60 instead of turning into hours.
        Assert.Equal("62:06", RankedEnergy.At(new() { MaxEnergy = 100, TsLastUpdate = 3_725_000 }, 0, 9_000_000).Countdown);
    }

    /// <summary>
    /// Start itself counts as open. Play closes 2_000 before Stop: 8_000 is still open, 8_001
    /// isn't.
    /// </summary>
    [Theory]
    [InlineData(99, false)]
    [InlineData(100, true)]
    [InlineData(8_000, true)]
    [InlineData(8_001, false)]
    public void A_season_is_open_until_its_last_moment(long now, bool isOpen) =>
        Assert.Equal(isOpen, PlayPopup.IsOpen(new(() => now) { IsInit = true, Start = 100, Stop = 10_000 }));
}
