/*
 * Keeps the lobby's table list current and turns presses on tabs, column buttons and the refresh
 * button into a new request, a new order or both. Requests go out through Refresh; the answer
 * arrives as Api.OnRecvRoomList, and ShowRooms then has Choose filter and sort Api.RoomInLobby
 * into tempRoomBases, from which the rows are drawn. Sorting works on the rooms already received,
 * while a change of tab also asks for new ones. Two times on the Loop.Time clock govern
 * refreshing: remainTimer holds the button back, and autoRemainTimer tells KeepFresh when to ask
 * by itself.
 */
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The list of all tables, by what the player can afford: to sit down, to watch, or to open one.</summary>
public partial class ThirteenCardSelectRoomPopup : PopupBase
{
    private const int countRoom = 50;

    /// <summary>Seconds until the player may ask for a fresh list, at first and again, and until it is asked for without him.</summary>
    private const double UntilFirstPress = 1;
    private const double UntilPress = 3;
    private const double UntilNext = 10;

    private SortType sortType = SortType.WAGERDOWN;
    private List<RoomBase> tempRoomBases = [];
    /// <summary>
    /// Matters beyond the wager sorts: Choose orders the stakes inside each mode by it when a mode
    /// sort is on.
    /// </summary>
    private bool lastSortCoinAsc;
    private bool isAutoChooseTab = true;
    private double remainTimer;
    private double autoRemainTimer;

    public ThirteenCardSelectRoomPopup()
    {
        InitializeComponent();
        list.Setup(static () => new ThirteenCardRoomItemController(), (row, i) => row.Item = tempRoomBases[i]);
        tabs.SelectionChanged += (_, _) => TabOnClick((TabType)tabs.SelectedIndex);
        modeBtn.Click += (_, _) => PressMode();
        coinBtn.Click += (_, _) => PressCoin();
        playerCountBtn.Click += (_, _) => PressPlayerCount();
        refreshBtn.Click += (_, _) => PressRefresh();
        createBtn.Click += static (_, _) => PressCreateRoom();
        empty.Pressed += PressCreateRoom;
        privateSwitch.OnValueChange += _ => PressSelectPrivate();
        shopCoinBtn.Click += static (_, _) => PressShopCoin();
        shopGemBtn.Click += static (_, _) => PressShopGem();
        cameraBtn.Click += static (_, _) => PressCamera();
        lobbyHandbookBtn.Click += static (_, _) => PressLobbyHandbook();
    }

    public TabType currentTabType { get; private set; }

    /// <summary>The next list is that of the hidden tables. Only administrators get it.</summary>
    public bool selectPrivate { get; private set; }

    private static ApplicationUser Player => Me;
    private static bool IsAdmin => Player.UserRole == UserRole.Administrator;
    /// <summary>
    /// Compares roles by number. Staff see the Admin tab, but Refresh asks for hidden tables only
    /// when the player is an Administrator.
    /// </summary>
    private static bool IsStaff => Player.UserRole <= UserRole.Moderazor;

    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        // A lock still running from the last refresh is kept; only an expired one gives way to the
        // one-second wait.
        if (remainTimer < Loop.Time)
        {
            remainTimer = Loop.Time + UntilFirstPress;
        }

        MusicManager.PlayBGM(MusicType.IntroBGM, true);
    }

    public override void OnCustomForceClose() => PopupManager.Replace(PopupType.ThirteenCardPlayNow);

    public static void PressCreateRoom() => Open(PopupType.ThirteenCardCreateRoom, nameof(PressCreateRoom));
    public static void PressShopCoin() => Open(PopupType.Shop, nameof(PressShopCoin), (int)ShopGoods.Coins, 3);
    public static void PressShopGem() => Open(PopupType.Shop, nameof(PressShopGem), (int)ShopGoods.Gems, 3);

    public static void PressCamera()
    {
        ShareManager.Share();
        Track(nameof(PressCamera));
    }

    public static void PressLobbyHandbook()
    {
        PopupManager.ShowPopup(PopupType.LobbyHandbook);
        FabricTrackingManager.LogContentView($"{nameof(ThirteenCardSelectRoomPopup)} LobbyHandbook", "");
    }

    /// <summary>Puts the tables of the next mode first.</summary>
    public void PressMode() => Sort(sortType switch
    {
        SortType.WTA => SortType.ANNIHILATION,
        SortType.CLASSIC => SortType.WTA,
        _ => SortType.CLASSIC,
    });

    public void PressCoin()
    {
        // A press on the active wager sort reverses it. From another sort it takes the opposite of
        // the last wager direction: after WAGERUP and then PressMode, lastSortCoinAsc is true, so
        // the next press gives WAGERDOWN.
        bool isUp = sortType switch
        {
            SortType.WAGERDOWN => true,
            SortType.WAGERUP => false,
            _ => !lastSortCoinAsc,
        };
        lastSortCoinAsc = isUp;
        Sort(isUp ? SortType.WAGERUP : SortType.WAGERDOWN);
    }

    public void PressPlayerCount() => Sort(sortType == SortType.PLAYERDOWN ? SortType.PLAYERUP : SortType.PLAYERDOWN);

    public void PressRefresh()
    {
        if (remainTimer <= Loop.Time)
        {
            RefreshInTime();
            list.ScrollTo(0);
            Track(nameof(PressRefresh));
        }
    }

    /// <summary>
    /// Flips the flag without reading the switch and sends nothing; the next Refresh uses it.
    /// </summary>
    public void PressSelectPrivate() => selectPrivate = !selectPrivate;

    protected override void OnEnabled()
    {
        // Held in a local so that the handlers are removed from the object they were added to,
        // even if Me returns another player by then.
        var player = Player;
        Listen(OnRecvRoomList, h => Api.OnRecvRoomList += h, h => Api.OnRecvRoomList -= h);
        ListenAndCall(OnUpdateUserRole, h => player.OnUpdateUserRole += h, h => player.OnUpdateUserRole -= h);
        ListenAndCall(OnUpdateEnableConfig, h => Config.OnUpdateEnableConfig += h, h => Config.OnUpdateEnableConfig -= h);
        // Only the first enabling picks a tab by the player's coins; later ones keep the selected
        // tab.
        if (isAutoChooseTab)
        {
            isAutoChooseTab = false;
            AutoChoseTab();
        }

        Run(KeepFresh());
    }

    private static void Open(PopupType type, string method, params object?[] data)
    {
        PopupManager.ShowPopup(type, data);
        Track(method);
    }

    private static void Track(string method) => FabricTrackingManager.CustomEvent(nameof(ThirteenCardSelectRoomPopup), ("Method", method));

    /// <summary>The richest tab whose tables the player can pay.</summary>
    private void AutoChoseTab() => tabs.SelectedIndex = Array.FindLastIndex(RankGoldTab.All, static tab => tab.MinCoinRequire == 0 || Player.UserCurrency.Coin > tab.MinCoinRequire);

    private void TabOnClick(TabType tab)
    {
        (currentTabType, selectPrivate) = (tab, tab == TabType.Admin);
        privateSwitch.InOnNoneInvoke = selectPrivate;
        // Leaves both times alone, so a change of tab asks even while the refresh button is held
        // back. ShowRooms then fills the new tab from the rooms already known until the answer
        // comes.
        Refresh();
        ShowRooms();
        list.ScrollTo(0);
    }

    private void Sort(SortType sort)
    {
        sortType = sort;
        ShowRooms();
        list.ScrollTo(0);
    }

    private IEnumerable<Wait> KeepFresh()
    {
        while (true)
        {
            if (autoRemainTimer <= Loop.Time)
            {
                RefreshInTime();
            }

            // PressRefresh can move autoRemainTimer on during this wait. Refreshed at 0 and again
            // at 4, the loop wakes at 10, finds that 14 is the time and waits 4 seconds more.
            yield return autoRemainTimer - Loop.Time;
        }
    }

    /// <summary>
    /// Refreshed at 20, the button works again from 23 and the loop asks at 30.
    /// </summary>
    private void RefreshInTime()
    {
        (remainTimer, autoRemainTimer) = (Loop.Time + UntilPress, Loop.Time + UntilNext);
        Refresh();
    }

    private void Refresh() => Api.GetListRoom(GameRoomType.Velmora, 0, countRoom, 0, SharedRules.HighestStake, !IsAdmin || !selectPrivate);

    private void OnRecvRoomList()
    {
        waiting.IsVisible = false;
        ShowRooms();
    }

    private void ShowRooms()
    {
        Mark(modeSign, sortType <= SortType.ANNIHILATION ? "arrow-down" : null);
        Mark(coinSign, sortType == SortType.WAGERUP ? "arrow-up" : sortType == SortType.WAGERDOWN ? "arrow-down" : null);
        // The arrow follows the numbers down the list, so PLAYERDOWN, with the fewest first,
        // points up.
        Mark(playerCountSign, sortType == SortType.PLAYERDOWN ? "arrow-up" : sortType == SortType.PLAYERUP ? "arrow-down" : null);

        // Before the first answer nobody knows that there is no table.
        if (!waiting.IsVisible)
        {
            // Replaced before list.Refresh, as the rows read this list by index.
            tempRoomBases = Choose(Api.RoomInLobby, currentTabType, sortType, lastSortCoinAsc, IsAdmin);
            list.Refresh(tempRoomBases.Count);
        }
    }

    /// <summary>Shows by which column the list is sorted.</summary>
    private static void Mark(Icon sign, string? way)
    {
        sign.Sign = way ?? "sort";
        sign.Classes.Set("on", way != null);
    }

    private void OnUpdateUserRole()
    {
        adminTab.IsVisible = IsStaff;
        toolAdminComponents.Show();
        if (!IsStaff)
        {
            selectPrivate = false;
            // The tab was hidden just above, so another has to be selected; that change runs
            // TabOnClick, which loads its tables.
            if (currentTabType == TabType.Admin)
            {
                AutoChoseTab();
            }
        }
    }

    private void OnUpdateEnableConfig() => lobbyHandbookBtn.IsVisible = Config.HandbookButtonEnable;
}
