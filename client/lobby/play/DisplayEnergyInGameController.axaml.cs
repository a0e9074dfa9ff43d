/*
 * Polls RankedEnergy.Current every half second while enabled, and shows the refill countdown or a
 * full text, with the total coloured by its share of the cap.
 */
using System.Globalization;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The energy at a ranked table: green, yellow below a half, red below a quarter.</summary>
public partial class DisplayEnergyInGameController : View
{
    private const double Interval = 0.5;

    public DisplayEnergyInGameController() => InitializeComponent();

    protected override void OnEnabled() => RunEvery(Interval, () => Refresh(RankedEnergy.Current));

    private void Refresh(RankedEnergy energy)
    {
        remainTimerEnergyTxt.Text = energy.IsRefilling ? energy.Countdown : LocalizationManager.GetText("playnow_rank_energy_full");
        remainEnergyTxt.Text = string.Create(CultureInfo.CurrentCulture, $"{energy.Total:N0}/{energy.Cap:N0}");
        // With a cap of 100, 24 is "bad", 25 to 49 "number" and 50 or more "good"; exactly one
        // class is set.
        bool isLow = energy.Total < energy.Cap / 4;
        bool isHalf = energy.Total < energy.Cap / 2;
        remainEnergyTxt.Classes.Set("bad", isLow);
        remainEnergyTxt.Classes.Set("number", isHalf && !isLow);
        remainEnergyTxt.Classes.Set("good", !isHalf);
    }
}
