using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>What the two play screens share: both start games without a room list, and show how the player stands in ranked play.</summary>
public abstract class PlayPopup : PopupBase
{
    /// <summary>Quick play wants more coins than this, whatever the mode.</summary>
    private const long CoinsTooFew = 9_999;
    private const long BasicStake = 10_000;
    private const long CardCountStake = 2_000;
    private const byte Seats = 4;

    private const int EnergyOfGame = 2;
    private const double Interval = 0.5;
    private static readonly TimeSpan LastMoment = TimeSpan.FromSeconds(2);

    /// <summary>Both screens have the same name in the analytics.</summary>
    private const string Screen = "ThirteenCardPlayNowPopup";

    private MainScreenLeaderboardController board = null!;
    private SeasonView season = null!;
    private EnergyView energy = null!;
    private GameButton playRankButton = null!;
    private GameButton lobbyHandbookBtn = null!;
    private ButtonInPlayNowController playRankLabel = null!;

    /// <summary>When ranked play may again offer energy to a player who has little: once a day, by the device's clock.</summary>
    public static long NextTimeCanShowEnergyShopType1
    {
        get => Preferences.Current.GetLong(nameof(NextTimeCanShowEnergyShopType1));
        set => Preferences.Current.Set(nameof(NextTimeCanShowEnergyShopType1), value);
    }

    /// <summary>Nobody starts to look for a table in the last moment of a season.</summary>
    public static bool IsOpen(EventWindow season) => season.IsRunning && season.Left >= LastMoment;

    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        Api.GetUserBaseFromUserId(Data.applicationUser.UserId, getRankMMR: true, TakeOwnRecord);
        board.Show();
    }

    public override void OnCustomForceClose() => PopupManager.Replace(PopupType.MainScreen);

    /// <summary>Ranked play; while the player waits for opponents, the way out of it.</summary>
    public void PressMode1234()
    {
        if (Data.IsMatching)
        {
            MatchMakingManager.CancelMatchMaking();
            return;
        }

        if (!Data.Rank.IsInit)
        {
            return;
        }

        if (Data.Rank.IsRepairing)
        {
            FloatingTextController.ShowFloatingText("popup_currently_is_repairing_txt");
            return;
        }

        int rating = Data.applicationUser.UserStatistic.MMR;
        if (rating is <= 0 and not SharedRules.NotPlaced)
        {
            PopupManager.Tell("popup_rankedplay_eliminated");
        }
        else if (HasEnergy())
        {
            Api.MatchMaking("Rank", "3", Seats, false, true, BasicStake, RoomBase.Wish(ThirteenCardGameMode.BasicMode, isRank: true), GameRoomType.Velmora, JoinResults.On(JoinRoad.Ranked));
            Track(nameof(PressMode1234));
        }
    }

    protected override void OnEnabled()
    {
        ListenAndCall(OnUpdateEnableConfig, h => Config.OnUpdateEnableConfig += h, h => Config.OnUpdateEnableConfig -= h);
        RunEvery(Interval, Refresh);
        RunEvery(ButtonInPlayNowController.Interval, playRankLabel.Refresh);
    }

    protected override void OnTexts()
    {
        Refresh();
        playRankLabel.Refresh();
    }

    /// <summary>Binds the parts that stand elsewhere in each of the screens.</summary>
    protected void Use(MainScreenLeaderboardController board, SeasonView season, EnergyView energy, GameButton playRankButton, GameButton lobbyHandbookBtn)
    {
        (this.board, this.season, this.energy, this.playRankButton, this.lobbyHandbookBtn) = (board, season, energy, playRankButton, lobbyHandbookBtn);
        playRankLabel = new(playRankButton);
        playRankButton.Click += (_, _) => PressMode1234();
        season.detailsBtn.Click += (_, _) => PopupManager.ShowPopup(PopupType.SeasonDetails);
        season.trophyBtn.Click += (_, _) => PopupManager.Replace(PopupType.TrophyRoom);
        energy.buyBtn.Click += (_, _) => PopupManager.ShowPopup(PopupType.EnergyShop, [0]);
        lobbyHandbookBtn.Click += (_, _) => PressLobbyHandbook();
    }

    /// <summary>Binds a button that only leads elsewhere.</summary>
    protected static void Link(GameButton button, string method, Action open) => button.Click += (_, _) =>
    {
        open();
        Track(method);
    };

    protected static void PressShopCoin() => PopupManager.ShowPopup(PopupType.Shop, [(int)ShopGoods.Coins, 2]);

    protected static void PressSelectRoom() => PopupManager.Replace(PopupType.ThirteenCardSelectRoom);

    /// <summary>Quick play, after the mode's warning as long as the player wants it.</summary>
    /// <param name="isDemLa">The card-count mode, else the basic one.</param>
    protected static void PlayNow(bool isDemLa)
    {
        if (isDemLa ? IngameManager.instance.IsWarningWTA : IngameManager.instance.IsWarning1234)
        {
            PopupManager.ShowPopup(isDemLa ? PopupType.WarningWTA : PopupType.Warning1234, [(Action)(() => JoinNow(isDemLa))]);
        }
        else
        {
            JoinNow(isDemLa);
        }
    }

    private static void JoinNow(bool isDemLa)
    {
        if (Data.IsMatching)
        {
            PopupManager.Tell("playnow_matchmaking_interrupt");
            return;
        }

        if (Data.applicationUser.UserCurrency.Coin <= CoinsTooFew)
        {
            // A player without coins can't sit down at a table, where refills are offered too, so the offer comes here.
            if (RefillCoinPopup.IsDue)
            {
                PopupManager.ShowPopup(PopupType.RefillCoin);
            }
            else
            {
                GetCoinPopup.Offer();
            }

            return;
        }

        var mode = isDemLa ? ThirteenCardGameMode.CardCountMode : ThirteenCardGameMode.BasicMode;
        Api.JoinOrCreateRoom(
            "Random", "", Seats, true, true, isDemLa ? CardCountStake : BasicStake, RoomBase.Wish(mode, isRank: false), GameRoomType.Velmora, JoinResults.On(JoinRoad.QuickPlay));
        Track("PressModeCardCount");
    }

    /// <summary>Offers energy to a player with too little for a game, and once a day to one who has little.</summary>
    private static bool HasEnergy()
    {
        var energy = RankedEnergy.Current;
        if (energy.Total < energy.Cap / 2 && !CustomDateTime.IsPutOff(NextTimeCanShowEnergyShopType1))
        {
            NextTimeCanShowEnergyShopType1 = CustomDateTime.Tomorrow0hMillitime();
            PopupManager.ShowPopup(PopupType.EnergyShop, [2]);
            return false;
        }

        if (energy.Total < EnergyOfGame)
        {
            PopupManager.ShowPopup(PopupType.EnergyShop, [1]);
            return false;
        }

        return true;
    }

    private static void TakeOwnRecord(UserBase fresh)
    {
        var own = Data.applicationUser;
        if (fresh.UserId != own.UserId)
        {
            return;
        }

        own.UserStatistic.TakeRank(fresh.UserStatistic);
        own.UserCurrency.Coin = fresh.UserCurrency.Coin;
    }

    private static void PressLobbyHandbook()
    {
        PopupManager.ShowPopup(PopupType.LobbyHandbook);
        FabricTrackingManager.LogContentView($"{Screen} LobbyHandbook", null);
    }

    private static void Track(string method) => FabricTrackingManager.CustomEvent(Screen, ("Method", method));
    private void OnUpdateEnableConfig() => lobbyHandbookBtn.IsVisible = Config.HandbookButtonEnable;

    private void Refresh()
    {
        bool isOpen = IsOpen(Data.Rank);
        season.Show(Data.Rank, isOpen);
        energy.Show(isOpen);
        playRankButton.IsEnabled = isOpen;
        if (!isOpen && Data.IsMatching)
        {
            MatchMakingManager.CancelMatchMaking();
        }
    }
}
