/*
 * Draws the ranked energy when PlayPopup's refresh calls Show, and swaps to the closed panel when
 * ranked play isn't open.
 */
using System.Globalization;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The energy for ranked play, while it is open.</summary>
public partial class EnergyView : View
{
    public EnergyView() => InitializeComponent();

    public void Show(bool isOpen)
    {
        (energyPanel.IsVisible, closedPanel.IsVisible) = (isOpen, !isOpen);
        var energy = RankedEnergy.Current;
        remainTimerEnergyTxt.IsVisible = energy.IsRefilling;
        remainTimerEnergyTxt.Text = LocalizationManager.GetText("playnow_rank_energy_regen", ("remainingtime", energy.Countdown));
        remainEnergyTxt.Text = string.Create(CultureInfo.CurrentCulture, $"{energy.Total:N0}/{energy.Cap:N0}");
        // The cast keeps the fraction: 30 of 120 gives 0.25, where whole-number division would
        // give 0.
        energyProcessbarImg.Value = (double)energy.Total / energy.Cap;
    }
}
