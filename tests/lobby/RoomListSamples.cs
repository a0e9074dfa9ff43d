/*
 * Registers samples of the room list and of the create dialog. List shows the screen and fills the
 * rooms of the lobby with invented values worked out from their index, so each run gives the same
 * picture; the dialog samples open on top of such a list.
 */
using System.Runtime.CompilerServices;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Tests;

/// <summary>The list of tables, and the dialog that opens one.</summary>
internal static class RoomListSamples
{
    private static PhotonNetworkAPI Api => PhotonNetworkAPI.instance;

    [ModuleInitializer]
    internal static void Add()
    {
        Sample.Add(
            new Sample("rooms-1-list", static _ => List(24)) { Large = true },
            new("rooms-2-empty", static _ => List(0)),
            new("rooms-3-staff", static _ =>
            {
                // The role changes after the list is shown, and then the tab with index 3 is
                // chosen.
                var screen = List(24);
                GameManager.instance.dataCenter.applicationUser.UserRole = UserRole.Administrator;
                screen.tabs.SelectedIndex = 3;
            }));
        // Each turn of the loop has its own variable, so each sample keeps its mode even though it
        // runs later. The mode is reached by pressing the button that many times.
        foreach (int mode in Enumerable.Range(0, 3))
        {
            Sample.Add(new Sample($"rooms-4-create-{mode}", _ =>
            {
                List(24);
                var dialog = (ThirteenCardCreateRoomPopup)PopupManager.ShowPopup(PopupType.ThirteenCardCreateRoom)!;
                for (int i = 0; i < mode; i++)
                {
                    dialog.nextBtn.Press();
                }

                (dialog.wagerSlider.Value, dialog.visibleBtns.SelectedIndex) = (3, mode == 1 ? 1 : 0);
            }));
        }
    }

    private static ThirteenCardSelectRoomPopup List(int rooms)
    {
        MainScreenSamples.Be("Nguyễn Thảo Vy", "7", 5_200, 2_128_450, 1_260);
        IngameManager.instance.configGame.HandbookButtonEnable = true;
        var screen = (ThirteenCardSelectRoomPopup)PopupManager.ShowPopup(PopupType.ThirteenCardSelectRoom)!;
        // Changes the room objects of the lobby in place. With 0 rooms nothing is touched, and the
        // screen stays empty.
        foreach (var (i, room) in Api.RoomInLobby.Take(rooms).Index())
        {
            // Marks the rooms 6, 13 and 20 of 24 as ranked. Every third room, from 0 on, is not
            // visible, and the stakes grow by 1.3 for 14 rooms and then begin again.
            bool isRank = i % 7 == 6;
            (room.HasExists, room.CanShowInTableList, room.IsVisible, room.RoomId, room.Coin) = (true, true, i % 3 > 0, 1_024 + (i * 37), (long)(20_000 * Math.Pow(1.3, i % 14)));
            // Comes before the number of players, which is worked out from it. A table for 4 gets
            // 1 to 3 players and a table for 2 gets 1, so none is full.
            room.MaxPlayer = i % 3 == 2 ? (byte)2 : (byte)4;
            (room.CurrentPlayerCount, room.CurrentLookerCount, room.tableRankType) = ((byte)(1 + (i % (room.MaxPlayer - 1))), (byte)(i * 5 % 17), TableRankType.Skilled);
            room.CustomRoomProperties = RoomBase.Wish((ThirteenCardGameMode)(i % 3), isRank);
        }

        // The screen is already open, so it has to be told once the rooms are complete. This also
        // happens for an empty list.
        Api.OnRecvRoomList!();
        return screen;
    }
}
