/*
 * Goes through the room list and the create dialog on a World with a seeded server. The
 * constructor logs in and waits for the season data, and Open leads from the play screen to the
 * list, so each test starts from the same two screens. The tests then press buttons and step the
 * world until Api or the top popup shows the result. The stake tests set the coins on the client
 * before they open the dialog, whose slider depends on them.
 */
using System.Text.Json.Nodes;
using Avalonia.Headless.XUnit;
using Velmora.Client;
using Velmora.Protocol;
using Xunit;
using TabType = Velmora.Client.ThirteenCardSelectRoomPopup.TabType;

namespace Velmora.Tests;

/// <summary>The way from the list to a table and back, with the real server.</summary>
public sealed class RoomListTests : IDisposable
{
    private readonly World world = new() { ServerSettings = new() { Seed = 3 } };

    public RoomListTests()
    {
        LocalizationManager.ChooseLanguage(SystemLanguage.English);
        world.Connect();
        PopupManager.ShowPopup(PopupType.SelectLogin);
        // The login and its data arrive over several steps. Opening the play screen earlier would
        // test it on a half-filled player.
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
        // Runs downwards so that the first tab is the chosen one at the end, and the row used
        // below comes from it.
        for (int tab = 2; tab >= 0; tab--)
        {
            screen.tabs.SelectedIndex = tab;
            world.Pass(2.5);
            Assert.True(screen.list.Count > 0, $"There is no table in tab {tab}.");
        }

        var row = (ThirteenCardRoomItemController)screen.list.RowOf(0)!;
        // Kept before the press, to compare it with the room that the server really lets the
        // player into.
        int id = row.Item!.RoomId;
        row.lookerBtn.Press();
        world.StepUntil(static () => Top == PopupType.ThirteenCardRoom, 5);
        Assert.Equal((id, true), (Api.Room!.RoomId, Api.IsLooker));

        var table = (ThirteenCardRoomPopup)PopupManager.currentPopup!;
        table.joinBtn.Press();
        // The player has to hold a seat before leaving. The way out is then that of a player, and
        // its long limit leaves time for a hand to end.
        world.StepUntil(static () => !Api.IsLooker, 5);
        table.PressExit();
        world.StepUntil(() => Top == PopupType.ThirteenCardSelectRoom, 600);
        // Works because Open put the play screen beneath the list.
        PopupManager.instance!.PressBack();
        Assert.Equal(PopupType.ThirteenCardPlayNow, Top);
    }

    [AvaloniaFact]
    public void Opens_a_duel_and_plays_it()
    {
        Open().createBtn.Press();
        var dialog = (ThirteenCardCreateRoomPopup)PopupManager.currentPopup!;
        // One step back from the first mode is expected to reach the annihilation mode, which has
        // no choice of four players.
        dialog.previousBtn.Press();
        Assert.False(dialog.fourPlayersBtn.IsVisible);
        dialog.okBtn.Press();
        world.StepUntil(static () => Top == PopupType.AnnihilationInstruction, 5);
        // The mode is stored as an object. The cast gives null for another type, so the comparison
        // fails instead of throwing.
        Assert.Equal(((byte)2, (byte?)ThirteenCardGameMode.AnnihilationMode), (Api.Room!.MaxPlayer, Api.Room.CustomRoomProperties![RoomProperty.GameMode] as byte?));
        ((AnnihilationInstructionPopup)PopupManager.currentPopup!).PressOk();
        // Starting needs an opponent, so the test waits until the server has brought a second
        // player to the table.
        world.StepUntil(static () => Api.Room.ClientsRoom.Count == 2, 30);
        ThirteenCardRoomPopup.PressStartGame();
        world.StepUntil(static () => Api.Room.IsStartGame, 30);
    }

    /// <summary>
    /// The coins needed aren't one fixed multiple of the stake: 200 coins allow 200, but 49_999
    /// allow no more than 2_000 in the same mode. In mode 2, 500 coins allow 100, and one coin less
    /// allows nothing.
    /// </summary>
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
        // When nothing is affordable, no room comes about and a message box opens. The missing
        // room counts as a stake of 0.
        Assert.Equal((highest, highest == 0), (Api.Room?.Coin ?? 0, Top == PopupType.MessageBox));
    }

    /// <summary>Nobody finds that he plays for more than he has chosen, or for a stake that there isn't any more.</summary>
    [AvaloniaFact]
    public void The_chosen_stake_stays_when_the_operator_changes_the_others()
    {
        Open();
        Purse.Coin = 49_999;
        var dialog = (ThirteenCardCreateRoomPopup)PopupManager.ShowPopup(PopupType.ThirteenCardCreateRoom)!;
        dialog.wagerSlider.Value = 3;
        // The results fit a search for the highest payable stake that isn't above the present one,
        // else the lowest. With owned at 100, a stake of 300 needs 30_000 of the 49_999 coins and
        // 900 would need 90_000, so 300 is left and the slider ends at 0.
        foreach (var (stakes, owned, shown, most) in new[] { ("500, 1000, 3000", 1, "1K", 2), ("300, 900, 3000", 1, "900", 2), ("300, 900, 3000", 100, "300", 0), ("2000, 4000", 1, "2K", 1) })
        {
            // Parsed anew from the built-in document each time, so a case replaces the stakes and
            // their requirements without keeping anything from the one before.
            var table = JsonNode.Parse(ConfigManager.GetBuiltIn(ConfigGameType.WagerLevelConfigVersion))!;
            (table["CuocLevelsBasicMode"], table["CuocRequireLevelsBasicMode"]) = (JsonNode.Parse($"[{stakes}]"), new JsonArray(owned));
            ConfigManager.instance.Find(ConfigGameType.WagerLevelConfigVersion)!.SetDocument(table.ToJsonString());
            world.Pass(0.1);
            // The stakes stand on both sides so that a failure names its case.
            Assert.Equal((stakes, shown, most), (stakes, dialog.wagerSliderTxt.Text, (int)dialog.wagerSlider.Maximum));
        }

        dialog.PressOk();
        world.Pass(0.5);
        // The room has to be opened for what the dialog showed last, 2K, and not for the stake
        // chosen at the beginning.
        Assert.Equal(2000, Api.Room!.Coin);
    }

    public void Dispose() => world.Dispose();

    /// <summary>
    /// Replaces all open popups first, so that what an earlier step left open can't lie under the
    /// list. The cast fails if the button leads elsewhere.
    /// </summary>
    private ThirteenCardSelectRoomPopup Open()
    {
        PopupManager.Replace(PopupType.ThirteenCardPlayNow, isAll: true);
        ((ThirteenCardPlayNowPopup)PopupManager.currentPopup!).roomsBtn.Press();
        world.Pass(1);
        return (ThirteenCardSelectRoomPopup)PopupManager.currentPopup!;
    }
}
