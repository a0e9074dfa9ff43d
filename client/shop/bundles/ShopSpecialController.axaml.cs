using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>The bundles of a season side by side, with the time that it still lasts. Each that is bought opens the next.</summary>
public partial class ShopSpecialController : ShopPage
{
    public ShopSpecialController()
    {
        InitializeComponent();
        list.Setup(static () => new SpecialBundleItemController(), static (card, i) => card.Item = Bundles[i]);
    }

    private static SpecialBundleItem[] Bundles => Config.specialBundleItems;

    protected override void OnEnabled()
    {
        list.ScrollTo(0);
        textTimeRemaining.Start(static () => Data.SpecialBundle.Left);
    }

    protected override void OnTexts() => list.Refresh(Bundles.Length);
}
