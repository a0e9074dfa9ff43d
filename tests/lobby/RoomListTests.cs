using Avalonia.Headless.XUnit;
using Velmora.Client;
using Velmora.Protocol;
using Xunit;
using SortType = Velmora.Client.ThirteenCardSelectRoomPopup.SortType;
using TabType = Velmora.Client.ThirteenCardSelectRoomPopup.TabType;

namespace Velmora.Tests;

/// <summary>Which tables the list shows, and in which order.</summary>
public class RoomRowTests
{
    private const ThirteenCardGameMode Basic = ThirteenCardGameMode.BasicMode;
    private const ThirteenCardGameMode Count = ThirteenCardGameMode.CardCountMode;
    private const ThirteenCardGameMode Duel = ThirteenCardGameMode.AnnihilationMode;

    /// <summary>By number: mode, stake, players, seats.</summary>
    private static readonly RoomBase[] Rooms =
    [
        Room(0, Basic, 500, 2, 4), Room(1, Count, 2_000, 3, 4), Room(2, Duel, 200, 1, 2), Room(3, Basic, 10_000, 4, 4), Room(4, Count, 500, 0, 4),
        Room(5, Basic, RankGoldTab.All[0].MaxGold[0], 1, 4), Room(6, Basic, RankGoldTab.All[1].MinGold[0], 3, 4), Room(7, Duel, 20_000_000_000, 2, 2),
        Room(8, (ThirteenCardGameMode)3, 500, 1, 4), new() { HasExists = true, CanShowInTableList = true, Coin = 500, CurrentPlayerCount = 1, MaxPlayer = 4 },
    ];

    [Theory]
    [InlineData(TabType.Beginner, SortType.WAGERDOWN, false, "5102")]
    [InlineData(TabType.Beginner, SortType.WAGERUP, false, "2015")]
    [InlineData(TabType.Beginner, SortType.PLAYERUP, false, "1025")]
    [InlineData(TabType.Beginner, SortType.PLAYERDOWN, false, "2501")]
    [InlineData(TabType.Beginner, SortType.CLASSIC, false, "5021")]
    [InlineData(TabType.Beginner, SortType.WTA, false, "1250")]
    [InlineData(TabType.Beginner, SortType.ANNIHILATION, false, "2150")]
    [InlineData(TabType.Nouv, SortType.WAGERDOWN, false, "6")]
    [InlineData(TabType.Rich, SortType.WAGERDOWN, false, "7")]
    [InlineData(TabType.Admin, SortType.WAGERUP, false, "2013567")]
    [InlineData(TabType.Beginner, SortType.WAGERUP, true, "20135")]
    [InlineData(TabType.Beginner, SortType.WTA, true, "142530")]
    [InlineData(TabType.Admin, SortType.WTA, true, "1726530")]
    public void Each_tab_shows_its_tables(TabType tab, SortType sort, bool isAdmin, string expected) =>
        Assert.Equal(expected, string.Concat(ThirteenCardSelectRoomPopup.Choose(Rooms, tab, sort, isCoinAsc: false, isAdmin).Select(static r => r.RoomId)));

    private static RoomBase Room(int id, ThirteenCardGameMode mode, long stake, byte players, byte seats) => new()
    {
        RoomId = id,
        HasExists = true,
        CanShowInTableList = true,
        Coin = stake,
        CurrentPlayerCount = players,
        MaxPlayer = seats,
        CustomRoomProperties = RoomBase.Wish(mode, isRank: false),
    };
}

/// <summary>The way from the list to a table and back, with the real server.</summary>
public sealed class RoomListTests : IDisposable
{
    private readonly World world = new() { ServerSettings = new() { Seed = 3 } };

    public RoomListTests()
    {
        LocalizationManager.ChooseLanguage(SystemLanguage.English);
        world.Connect();
        PopupManager.ShowPopup(PopupType.SelectLogin);
        world.StepUntil(static () => GameManager.instance.dataCenter.Rank.IsInit, 20);
        world.Pass(6);
    }

    private static PhotonNetworkAPI Api => PhotonNetworkAPI.instance;
    private static UserCurrency Purse => GameManager.instance.dataCenter.applicationUser.UserCurrency;
    private static PopupType? Top => PopupManager.currentPopup?.popupType;

    [AvaloniaFact]
    public void Watches_a_table_takes_a_seat_and_comes_back_to_the_list()
    {
        var screen = Open();
        Assert.Equal(TabType.Beginner, screen.currentTabType);
        for (int tab = 2; tab >= 0; tab--)
        {
            screen.tabs.SelectedIndex = tab;
            world.Pass(2.5);
            Assert.True(screen.list.Count > 0, $"There is no table in tab {tab}.");
        }

        var row = (ThirteenCardRoomItemController)screen.list.RowOf(0)!;
        int id = row.Item!.RoomId;
        row.lookerBtn.Press();
        world.StepUntil(static () => Top == PopupType.ThirteenCardRoom, 5);
        Assert.Equal((id, true), (Api.Room!.RoomId, Api.IsLooker));

        var table = (ThirteenCardRoomPopup)PopupManager.currentPopup!;
        table.joinBtn.Press();
        world.StepUntil(static () => !Api.IsLooker, 5);
        table.PressExit();
        world.StepUntil(() => Top == PopupType.ThirteenCardSelectRoom, 600);
        PopupManager.instance!.PressBack();
        Assert.Equal(PopupType.ThirteenCardPlayNow, Top);
    }

    [AvaloniaFact]
    public void Opens_a_duel_and_plays_it()
    {
        Open().createBtn.Press();
        var dialog = (ThirteenCardCreateRoomPopup)PopupManager.currentPopup!;
        dialog.previousBtn.Press();
        Assert.False(dialog.fourPlayersBtn.IsVisible);
        dialog.okBtn.Press();
        world.StepUntil(static () => Top == PopupType.AnnihilationInstruction, 5);
        Assert.Equal(((byte)2, (byte?)ThirteenCardGameMode.AnnihilationMode), (Api.Room!.MaxPlayer, Api.Room.CustomRoomProperties![RoomProperty.GameMode] as byte?));
        ((AnnihilationInstructionPopup)PopupManager.currentPopup!).PressOk();
        world.StepUntil(static () => Api.Room.ClientsRoom.Count == 2, 30);
        ThirteenCardRoomPopup.PressStartGame();
        world.StepUntil(static () => Api.Room.IsStartGame, 30);
    }

    [AvaloniaTheory]
    [InlineData(49_999, 0, 2_000)]
    [InlineData(200, 0, 200)]
    [InlineData(500, 2, 100)]
    [InlineData(499, 2, 0)]
    public void The_highest_stake_is_the_one_the_player_can_just_pay(long coins, int mode, long highest)
    {
        Open();
        Purse.Coin = coins;
        var dialog = (ThirteenCardCreateRoomPopup)PopupManager.ShowPopup(PopupType.ThirteenCardCreateRoom)!;
        for (int i = 0; i < mode; i++)
        {
            dialog.nextBtn.Press();
        }

        dialog.wagerSlider.Value = dialog.wagerSlider.Maximum;
        dialog.PressOk();
        world.Pass(0.5);
        Assert.Equal((highest, highest == 0), (Api.Room?.Coin ?? 0, Top == PopupType.MessageBox));
    }

    public void Dispose() => world.Dispose();

    private ThirteenCardSelectRoomPopup Open()
    {
        PopupManager.Replace(PopupType.ThirteenCardPlayNow, isAll: true);
        ((ThirteenCardPlayNowPopup)PopupManager.currentPopup!).roomsBtn.Press();
        world.Pass(1);
        return (ThirteenCardSelectRoomPopup)PopupManager.currentPopup!;
    }
}
