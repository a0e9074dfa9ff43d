/*
 * Turns presses on the buttons round the table into room requests, popups and changes to the
 * table's own panels. WireControls connects the controls to their handlers. A request to leave a
 * room is answered in OnLeft, which either leaves the screen or tells the player that leaving was
 * booked or cancelled. The option menu, the chat and the emoji panel exclude one another: opening
 * one puts the other two away.
 */
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The buttons round the table, except those of the hand.</summary>
public partial class ThirteenCardRoomPopup
{
    private const double ShortNotice = 2;

    /// <summary>How amounts of coins are written everywhere in the game.</summary>
    public static string ConvertIntToString(long value) => CommonHelper.CoinToString(value);

    /// <summary>
    /// The start, ready and unready buttons all end here, and the call carries no argument, so it
    /// does not say which state the player wants.
    /// </summary>
    public static void PressStartGame() => Api.Ready();

    /// <summary>Leaves now, or after the running hand; pressed again, stays.</summary>
    public void PressExit()
    {
        if (Api.InRoom)
        {
            // The menu is folded before the request, because the answer may leave the player at
            // the table.
            PressOptionOff();
            Api.LeaveRoomVer2(r => OnLeft((RoomErrorCode)r.Result, endTournament: false, isButton: true));
        }
        else
        {
            // Without a room there is no answer to wait for, so the screen is left at once.
            Leave(endTournament: false);
        }
    }

    /// <summary>The back key closes what is open at the table, the topmost first; the table itself is left with its own button.</summary>
    public override void OnCustomForceClose()
    {
        // One call closes one thing, in the order chat, emoji, option menu. PressChat and
        // PressEmoji use this too for their second press, so the focus comes back in the same way.
        if (chatInRoomController.IsVisible)
        {
            chatInRoomController.Hide();
        }
        else if (selectEmojiController.IsVisible)
        {
            selectEmojiController.Hide();
        }
        else
        {
            PressOptionOff();
        }

        // The button that has opened it would take the next Enter, which is to play the raised cards.
        Focus();
    }

    /// <summary>The player's play at this table is over.</summary>
    public void LeaveRoom(bool endTournament) => Api.LeaveRoomVer2(r => OnLeft((RoomErrorCode)r.Result, endTournament, isButton: false));

    /// <summary>A spectator takes a free seat.</summary>
    public void PressJoinRoom()
    {
        FabricTrackingManager.CustomEvent(nameof(ThirteenCardRoomPopup), ("ChatType", nameof(PressJoinRoom)));
        // IsKeptOut has already told the player why, so a refusal needs nothing more here.
        if (!IsKeptOut(roomId))
        {
            Join(isLooker: false);
        }
    }

    /// <summary>A player who was sent away from a table can't sit down there for a while, and is told so.</summary>
    public static bool IsKeptOut(int roomId)
    {
        // The dictionary holds, for each room, the time until which it stays closed to the player.
        // A room without an entry gives 0 and is open. With an entry of 5000 the player is kept
        // out at 4999 but let in at 5000, as the comparison is strict.
        bool isKeptOut = TIME_CAN_JOIN_ROOM_DIC.GetValueOrDefault(roomId) > Data.CurrentMillitime;
        if (isKeptOut)
        {
            PopupManager.Tell("popup_kicked_room_cd_txt");
        }

        return isKeptOut;
    }

    /// <summary>A player gives up the seat to watch.</summary>
    public void PressLookerJoinRoom()
    {
        // While a match is being sought the seat is kept and only a notice is shown.
        if (Data.IsMatching)
        {
            PopupManager.Tell("playnow_matchmaking_interrupt");
        }
        else
        {
            Join(isLooker: true);
        }
    }

    /// <summary>
    /// Must run once for each popup, since a second run would add every handler again and one click
    /// would then act twice.
    /// </summary>
    private void WireControls()
    {
        Cards.PointerPressed += OnCardsPressed;
        textInTableController.ButtonsFade += clear => canvasGroupButtonFightEndturn.Opacity = clear;
        buttonExit.Click += (_, _) => PressExit();
        startGameBtn.Button.Click += (_, _) => PressStartGame();
        readyGameBtn.Click += (_, _) => PressStartGame();
        unReadyGameBtn.Click += (_, _) => PressStartGame();
        startGameBtn.Failed += RefreshButtons;
        startGameTempBtn.Failed += RefreshButtons;
        // Stays disabled and gets no Click handler here; only its Failed event is listened to.
        startGameTempBtn.Button.IsEnabled = false;
        joinBtn.Click += (_, _) => PressJoinRoom();
        lookerJoinBtn.Click += (_, _) => PressLookerJoinRoom();
        fightBtn.Click += (_, _) => PressFight();
        endTurnBtn.Click += (_, _) => PressEndTurn();
        sortBtn.Click += (_, _) => PressSort();
        // A second handler on the same click, run after the first. Tracking sits here and not
        // beside the PressSort call, so that only clicks on the button are reported from this
        // line.
        sortBtn.Click += static (_, _) => FabricTrackingManager.CustomEvent(nameof(ThirteenCardRoomPopup), ("Method", nameof(PressSort)));
        optionBtn.Click += (_, _) => PressOptionOn();
        closeOptionBtn.Click += (_, _) => PressOptionOff();
        soundToggle.OnValueChange += OnClickMuteSound;
        chatToggle.OnValueChange += OnClickMuteChat;
        emojiBtn.Click += (_, _) => PressEmoji();
        chatBtn.Click += (_, _) => PressChat();
        messageBtn.Click += (_, _) => Open("PressMessage", PopupType.Chat);
        socialBtn.Click += (_, _) => Open("PressSocial", PopupType.Social, SocialPopup.FriendsTab);
        settingBtn.Click += (_, _) => Open("PressSetting", PopupType.Setting);
        handbookBtn.Click += (_, _) => Open("PressIngameHandbook", PopupType.IngameHandbook);
        // Shown without Open, so this click neither folds the option menu nor sends a tracking
        // event.
        tournamentLeaderboardBtn.Click += (_, _) => PopupManager.ShowPopup(PopupType.TournamentLeaderboard);
        cameraBtn.Click += (_, _) => PressCamera();
        getLookerBtn.Click += (_, _) => PressGetLookerPopup();
        destroyRoomBtn.Click += (_, _) => PressDestroyRoom();
    }

    /// <summary>For the staff: who watches here.</summary>
    private void PressGetLookerPopup()
    {
        PressOptionOff();
        PopupManager.ShowPopup(PopupType.A_GetLookerRoom);
    }

    /// <summary>For administrators.</summary>
    private void PressDestroyRoom()
    {
        PressOptionOff();
        // The room is read at the moment of the press; if there is none by then, only the menu is
        // folded.
        if (Api.Room is { } room)
        {
            PopupManager.ShowPopup(PopupType.A_DestroyRoom, [room.RoomId]);
        }
    }

    /// <summary>
    /// The shared path for screens opened from the table: fold the menu, track, show. The method
    /// text is only the name reported to tracking and need not match a method here; data goes on to
    /// the screen, as with the friends tab for the social popup.
    /// </summary>
    private void Open(string method, PopupType screen, params object?[] data)
    {
        PressOptionOff();
        FabricTrackingManager.CustomEvent(nameof(ThirteenCardRoomPopup), ("Method", method));
        PopupManager.ShowPopup(screen, data);
    }

    private void PressOptionOn()
    {
        selectEmojiController.Hide();
        chatInRoomController.Hide();
        optionBtn.IsVisible = false;

        // The settings, which open from here too, have the same switch.
        soundToggle.InOnNoneInvoke = NewSettingPopup.IS_SOUND_ON;
        toggleHolder.IsVisible = true;
        lookersGate.Show();
        destroyGate.Show();
        FabricTrackingManager.CustomEvent(nameof(ThirteenCardRoomPopup), ("Method", "PressOption"));
    }

    /// <summary>
    /// Sets both flags whatever they were, so handlers may call it without checking whether the
    /// menu is open.
    /// </summary>
    private void PressOptionOff()
    {
        optionBtn.IsVisible = true;
        toggleHolder.IsVisible = false;
    }

    /// <summary>
    /// The endTournament flag counts only when the answer is Ok, and isButton only when leaving was
    /// booked or cancelled.
    /// </summary>
    private void OnLeft(RoomErrorCode result, bool endTournament, bool isButton)
    {
        switch (result)
        {
            case RoomErrorCode.Ok:
                Leave(endTournament);
                break;
            // The player stays at the table for now; pressing exit again brings one of the
            // unregister codes below, which takes the booking back.
            case RoomErrorCode.UserRegisterLeaveRoom or RoomErrorCode.UserRegisterLeaveAnnihilation:
                TellLeaving(isLeaving: true, isButton);
                break;
            case RoomErrorCode.UserUnRegisterLeaveRoom or RoomErrorCode.UserUnRegisterLeaveAnnihilation:
                TellLeaving(isLeaving: false, isButton);
                break;
            // With any other code the player stays where they are and is told that leaving failed.
            default:
                FloatingTextController.ShowFloatingText("popup_general_cant_exit_table");
                break;
        }
    }

    private void TellLeaving(bool isLeaving, bool isButton)
    {
        registerLeaveRoomController.SetState(isLeaving, thirteenCardGameMode, ShortNotice);
        // Only the exit button's own requests repaint it; a request made through LeaveRoom shows
        // the notice and leaves the colour alone.
        if (isButton)
        {
            PaintExit(isLeaving);
        }
    }

    /// <summary>Red while the player is going to leave after the hand.</summary>
    private void PaintExit(bool isLeaving) => buttonExit.Classes.Set("red", isLeaving);

    private void Join(bool isLooker)
    {
        if (Api.Room is { } room)
        {
            // Watching is tested first, so someone who gives up a tournament seat to watch takes
            // the Watch road, not TournamentSeat. The road selects the handler for the answer.
            var road = isLooker ? JoinRoad.Watch : IsTournament ? JoinRoad.TournamentSeat : JoinRoad.Seat;
            Api.JoinRoom(room.RoomId, room.Password ?? "", isLooker, JoinResults.On(road));
        }
    }

    private void OnClickMuteSound(bool isOn)
    {
        // The value is kept in NewSettingPopup, from which PressOptionOn reads it back when the
        // menu opens again.
        NewSettingPopup.IS_SOUND_ON = isOn;
        MusicManager.SetVolumeSFS(isOn);
        registerLeaveRoomController.SetMsg(LocalizationManager.GetText(isOn ? "settings_room_sound_on" : "settings_room_sound_off"), ShortNotice);
    }

    private void OnClickMuteChat(bool isOn)
    {
        // The switch says whether chat is on while the flag says whether it is muted, hence the
        // inversion: isOn true stores false.
        IngameManager.instance.IsMuteChatInroom = !isOn;
        registerLeaveRoomController.SetMsg(LocalizationManager.GetText(isOn ? "settings_room_p2p_on" : "settings_room_p2p_off"), ShortNotice);
    }

    /// <summary>A second press puts the emoji away, as it does the chat.</summary>
    private void PressEmoji()
    {
        if (selectEmojiController.IsVisible)
        {
            // The chat is checked first there, but it was hidden when the emoji panel opened, so
            // it is the emoji panel that closes.
            OnCustomForceClose();
            return;
        }

        FabricTrackingManager.CustomEvent(nameof(ThirteenCardRoomPopup), ("Method", nameof(PressEmoji)));
        PressOptionOff();
        chatInRoomController.Hide();
        selectEmojiController.Show();
    }

    private void PressChat()
    {
        if (chatInRoomController.IsVisible)
        {
            OnCustomForceClose();
            return;
        }

        FabricTrackingManager.CustomEvent(nameof(ThirteenCardRoomPopup), ("Method", nameof(PressChat)));
        PressOptionOff();
        // The player is about to see the chat, so the mark for it goes out.
        goNotifyChatInroom.IsVisible = false;
        selectEmojiController.Hide();
        chatInRoomController.Show(gamePlayMode);
    }

    private void PressCamera()
    {
        PressOptionOff();
        FabricTrackingManager.CustomEvent(nameof(ThirteenCardRoomPopup), ("Method", "PressCamera"));
        ShareManager.Share();
    }

    private void OnClickOpenSeat() => inviteFriendInroomController.Show();
}
