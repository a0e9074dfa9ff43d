using System.Globalization;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The gifting event on the board: when it runs, and what giving brings.</summary>
public partial class GiftingEventAnnoucementController : View
{
    public GiftingEventAnnoucementController()
    {
        InitializeComponent();
        period.Window = GameManager.instance.dataCenter.GiftingEvent;
        receivedBtn.Click += static (_, _) => PopupManager.ShowPopup(PopupType.GiftingUser);
    }

    private static UserGifting Mine => GameManager.instance.dataCenter.applicationUser.UserGifting;
    private static GiftingEventConfigGame Config => IngameManager.instance.giftingEventConfigGame;

    protected override void OnEnabled()
    {
        var (mine, config) = (Mine, Config);
        Listen(() => mine.OnUpdateGiftingPoint += Draw, () => mine.OnUpdateGiftingPoint -= Draw);
        Listen(() => config.OnUpdateGifting += Draw, () => config.OnUpdateGifting -= Draw);
        Draw();
    }

    protected override void OnTexts() => Draw();

    private void Draw()
    {
        int points = Mine.GiftingPoint;
        cardImg.Asset = Config.CardNameSpr;
        giftingPointTxt.Text = points.ToString("N0", CultureInfo.CurrentCulture);
        while (giftTransformLst.Children.Count < Config.GiftForMeItemLst.Count)
        {
            giftTransformLst.Children.Add(new GiftGiftingEventAnnouncementItemController());
        }

        foreach (var (i, row) in giftTransformLst.Children.Cast<GiftGiftingEventAnnouncementItemController>().Index())
        {
            row.IsVisible = i < Config.GiftForMeItemLst.Count;
            if (row.IsVisible)
            {
                row.Show(Config.GiftForMeItemLst[i], points);
            }
        }
    }
}
