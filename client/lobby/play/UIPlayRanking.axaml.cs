namespace Velmora.Client;

/// <summary>Ranked play: the same as quick play, with the player's rank in the middle.</summary>
public partial class UIPlayRanking : PlayPopup
{
    public UIPlayRanking()
    {
        InitializeComponent();
        Use(mainScreenLeaderboardController, Season, Energy, playRankButton, lobbyHandbookBtn);
        cardCountBtn.Click += static (_, _) => PressModeCardCount();
        Link(roomsBtn, nameof(PressSelectRoom), PressSelectRoom);
        Link(shopBtn, nameof(PressShopCoin), PressShopCoin);
        Link(cameraBtn, "PressCamera", ShareManager.Share);
    }

    public static void PressModeCardCount() => PlayNow(isDemLa: true);
}
