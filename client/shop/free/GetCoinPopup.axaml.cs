using System.Globalization;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Ways to new coins for somebody who has lost them all at a table.</summary>
public partial class GetCoinPopup : PopupBase
{
    /// <summary>The tab of the friends screen on which friends are invited.</summary>
    private const int InviteTab = 3;

    /// <summary>The reward is there: a second video would earn nothing.</summary>
    private bool hasRewardedVideo;

    public GetCoinPopup()
    {
        InitializeComponent();
        videoCoinBtn.Click += (_, _) => PressVideoCoin();
        shopBtn.Click += (_, _) => PressShop();
        shareBtn.Click += (_, _) => PressShare();
    }

    /// <summary>False when the player wants to hear no more of it, until the game is started again.</summary>
    public static bool CanShowPopup { get; private set; } = true;

    /// <summary>Somebody has too few coins for a table. Who wants no more such offers only reads that.</summary>
    public static void Offer()
    {
        if (CanShowPopup)
        {
            PopupManager.ShowPopup(PopupType.GetCoin);
        }
        else
        {
            FloatingTextController.ShowFloatingText("popup_general_insufficient_gold");
        }
    }

    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        hasRewardedVideo = false;
        dontReshowThisSessionToggle.InOnNoneInvoke = false;
        videoCoinBtn.IsVisible = !Api.InRoom;
    }

    public override void OnCustomForceClose() => PressClose();

    public void PressVideoCoin()
    {
        if (hasRewardedVideo)
        {
            return;
        }

        if (Data.CurrentMillitime < Data.TsNextTimeRewardVideoCoinInLobby)
        {
            FloatingTextController.ShowFloatingText("popup_noti_ads_null");
            return;
        }

        GameManager.instance.adsManager.Watch(nameof(GetCoinPopup), () =>
        {
            Deal.Claim(videoCoinBtn, static (ok, error) => Api.ReceiveRewardVideoCoinBonusVer2(ok, error), _ =>
            {
                hasRewardedVideo = true;
                MusicManager.PlaySFS(MusicType.CoinsBeingCollectedSFX);
            });
            PressClose();
        });
    }

    public void PressClose()
    {
        CanShowPopup = !dontReshowThisSessionToggle.IsOn;
        Close();
    }

    public void PressShop()
    {
        PressClose();
        PopupManager.ShowPopup(PopupType.Shop, [(int)ShopGoods.Coins, 3]);
        Track(nameof(PressShop));
    }

    public static void PressShare()
    {
        PopupManager.ShowPopup(PopupType.Friend, [InviteTab]);
        Track(nameof(PressShare));
    }

    protected override void OnTexts()
    {
        string amount = Config.coinRewardVideoInLobby.ToString("N0", CultureInfo.CurrentCulture);
        videoCoinBtn.Content = LocalizationManager.GetText("getcoin_video", ("amount", amount));
        wordsTxt.Text = LocalizationManager.GetText(Api.InRoom ? "getcoin_words_table" : "getcoin_words");
    }

    private static void Track(string method) => FabricTrackingManager.CustomEvent(nameof(GetCoinPopup), ("Method", method));
}
