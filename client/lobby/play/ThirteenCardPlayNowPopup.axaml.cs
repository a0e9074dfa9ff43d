using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Quick play: one tap leads to a table.</summary>
public partial class ThirteenCardPlayNowPopup : PlayPopup
{
    public ThirteenCardPlayNowPopup()
    {
        InitializeComponent();
        Use(mainScreenLeaderboardController, Season, Energy, playRankButton, lobbyHandbookBtn);
        playBtn.Click += (_, _) => PressPlayNow(isDemLa: false);
        cardCountBtn.Click += (_, _) => PressPlayNow(isDemLa: true);
        buttonHuyDiet.Click += static (_, _) => FloatingTextController.ShowFloatingText("playnow_annihilation_where");
        Link(roomsBtn, nameof(PressSelectRoom), PressSelectRoom);
        Link(shopBtn, nameof(PressShopCoin), PressShopCoin);
        Link(cameraBtn, "PressCamera", ShareManager.Share);
        Link(chatBtn, "PressChat", static () => PopupManager.ShowPopup(PopupType.Chat));
        Link(socialBtn, "PressSocial", static () => PopupManager.ShowPopup(PopupType.Social, [SocialPopup.FriendsTab]));
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Run(Greet());
    }

    /// <param name="isDemLa">The card-count mode, else the basic one.</param>
    public static void PressPlayNow(bool isDemLa) => PlayNow(isDemLa);

    /// <summary>The pig is glad to see the player, and then leaves the screen at rest.</summary>
    private IEnumerable<Wait> Greet()
    {
        yield return 1;
        normalIdleSkeletonGraphic.JumpTo(0, 0, height: 18, jumps: 2, seconds: 0.7);
    }
}
