using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A reward for giving cards: the points that it takes, what it brings, and how far the player is.</summary>
public partial class GiftGiftingEventAnnouncementItemController : View
{
    public GiftGiftingEventAnnouncementItemController() => InitializeComponent();

    public void Show(GiftForMeItem tier, int points)
    {
        rewardWordTxt.Text = $"{tier.GiftingPoint:N0} {LocalizationManager.GetText("gifting_points_txt")}";
        progressImg.Value = Math.Clamp(points / (double)tier.GiftingPoint, 0, 1);
        progressImg.Text = $"{Math.Min(points, tier.GiftingPoint):N0}/{tier.GiftingPoint:N0}";
        GiftMailItemController.ShowAll(gifts, tier.Gifts);
    }
}
