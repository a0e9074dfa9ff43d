/*
 * Shows one table as a row of the list and sends the request to join or to watch it. Setting Item
 * redraws the row through OnChangeItem, which also runs when the texts change. Both buttons lead
 * to PressJoinRoom, which differs only by the flag for watching.
 */
using System.Globalization;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A table in the list, with the ways to a seat and to watch.</summary>
public partial class ThirteenCardRoomItemController : View
{
    public ThirteenCardRoomItemController()
    {
        InitializeComponent();
        joinBtn.Click += (_, _) => PressJoinRoom(isLooker: false);
        lookerBtn.Click += (_, _) => PressJoinRoom(isLooker: true);
    }

    public RoomBase? Item
    {
        get;
        set
        {
            // There is no check for an unchanged value, so setting the same room again redraws its
            // counts too.
            field = value;
            OnChangeItem();
        }
    }

    public void PressJoinRoom(bool isLooker)
    {
        // IsKeptOut is asked only for sitting down; a watcher gets past it.
        if (Item is not { } room || (!isLooker && ThirteenCardRoomPopup.IsKeptOut(room.RoomId)))
        {
            return;
        }

        if (Data.IsMatching)
        {
            PopupManager.Tell("playnow_matchmaking_interrupt");
            return;
        }

        Api.JoinRoom(room.RoomId, room.Password ?? "", isLooker, JoinResults.On(isLooker ? JoinRoad.ListLooker : JoinRoad.List));
    }

    protected override void OnTexts() => OnChangeItem();

    private void OnChangeItem()
    {
        IsVisible = Item is { HasExists: true };
        // A row without an existing table is hidden and keeps its old texts, since the lines below
        // need an Item that isn't null.
        if (!IsVisible)
        {
            return;
        }

        var (room, properties) = (Item!, new CustomParameter(Item!.CustomRoomProperties ?? []));
        var mode = ModeLook.Of((ThirteenCardGameMode)properties.GetByte(RoomProperty.GameMode));
        (modeImg.Source, modeTxt.Text) = (Runtime.Content.Picture(mode.Picture), LocalizationManager.GetText(mode.Name));
        wagerTxt.Text = ThirteenCardRoomPopup.ConvertIntToString(room.Coin);
        lookerCountTxt.Text = room.CurrentLookerCount.ToString("N0", CultureInfo.CurrentCulture);
        foreach (var (i, seat) in playerCountImgs.Children.Index())
        {
            // With MaxPlayer 4 and 3 players, seats 0 to 3 are visible and 0 to 2 are marked as
            // taken.
            seat.IsVisible = i < room.MaxPlayer;
            seat.Classes.Set("taken", i < room.CurrentPlayerCount);
        }

        adminTxts.IsVisible = rankTxt.IsVisible = Data.applicationUser.UserRole == UserRole.Administrator;
        roomIdTxt.Text = room.RoomId.ToString("N0", CultureInfo.CurrentCulture);
        visibleTxt.Text = LocalizationManager.GetText(room.IsVisible ? "rooms_public" : "rooms_private");
        rankTxt.Text = properties.GetBool(RoomProperty.IsRank) ? $"{LocalizationManager.GetText("ingame_tabletype_ranked")}\n{room.tableRankType}"
            : properties.GetByte(RoomProperty.PlayMode) == (byte)ThirteenCardGamePlayMode.Tournament ? LocalizationManager.GetText("ingame_tabletype_tournament")
            : "";
    }
}
