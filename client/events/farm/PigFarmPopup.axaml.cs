using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>The player's pig farm: a row of pens. After each thing done there it is asked for anew.</summary>
public partial class PigFarmPopup : PopupBase
{
    public PigFarmPopup() => InitializeComponent();

    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        SetupMyFarm();
    }

    private void SetupMyFarm() => Api.CallPigFarmService(
        "GetMyFarmDetails",
        null,
        PigFarmJson.Default.FarmDetails,
        Setup,
        _ =>
        {
            foreach (var pen in listPigstyFarm.Children.Cast<PigstyFarmController>())
            {
                pen.Rest(false);
            }

            PopupManager.TellError();
        });

    internal void Setup(FarmDetails farm)
    {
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
