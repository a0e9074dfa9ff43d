using Avalonia.Controls;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Offers energy to a player who wants to play ranked and has too little. Opened with the reason.</summary>
public partial class EnergyShopPopup : PopupBase
{
    /// <summary>The titles, by the reason: asked for, too little for a game, below half.</summary>
    private static readonly string[] Titles = ["popup_energy_shop_txt", "popup_out_of_energy_txt", "popup_low_energy_txt"];
    private int reason;

    public EnergyShopPopup()
    {
        InitializeComponent();
        packs.Kinds = [PackKind.Energy];
    }

    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        reason = data is [int told] && told >= 0 && told < Titles.Length ? told : reason;
        OnTexts();
        packs.list.ScrollTo(0);
    }

    public override Control? Counter(CurrencyType currency) => packs.Counter(currency);

    protected override void OnTexts() => panel.Header = LocalizationManager.GetText(Titles[reason]);
}
