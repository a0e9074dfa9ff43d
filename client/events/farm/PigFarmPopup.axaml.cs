/*
 * Shows the player's own pens, and a text that depends on the chosen tab. Each showing asks the
 * server for the farm, and Setup gives every pen its details by index. A pen that raises
 * eventUpdateFarm starts the same request again.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>The player's pig farm: a row of pens. After each thing done there it is asked for anew.</summary>
public partial class PigFarmPopup : PopupBase
{
    public PigFarmPopup()
    {
        InitializeComponent();
        tabs.SelectionChanged += (_, _) => OnTexts();
    }

    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        tabs.SelectedIndex = 0;
        SetupMyFarm();
    }

    protected override void OnTexts() => aboutTxt.Text = tabs.SelectedIndex == 0
        ? LocalizationManager.GetText("farm_txt")
        : LocalizationManager.GetText("farm_friends_txt", ("skins", Config.pigFarm.VisitPigSkin));

    private void SetupMyFarm() => Api.CallPigFarmService(
        "GetMyFarmDetails",
        null,
        PigFarmJson.Default.FarmDetails,
        Setup,
        _ =>
        {
            // Without an answer no Setup follows that would free a pen's button after a deed, so
            // it is done here.
            foreach (var pen in listPigstyFarm.Children.Cast<PigstyFarmController>())
            {
                pen.Rest(false);
            }

            PopupManager.TellError();
        });

    internal void Setup(FarmDetails farm)
    {
        // Pens are added but not removed, which keeps each index and subscribes once per pen: with
        // 3 there and 5 told, 3 and 4 are added.
        while (listPigstyFarm.Children.Count < farm.Pigsties.Length)
        {
            var pen = new PigstyFarmController { indexPigsty = listPigstyFarm.Children.Count };
            pen.eventUpdateFarm += SetupMyFarm;
            listPigstyFarm.Children.Add(pen);
        }

        foreach (var (i, pen) in farm.Pigsties.Index())
        {
            ((PigstyFarmController)listPigstyFarm.Children[i]).Setup(pen);
        }
    }
}
