using System.Globalization;
using Avalonia.Controls;
using Avalonia.Interactivity;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>
/// The card table. The server decides everything: this screen shows what it is told. Here is how it opens, what its buttons depend on,
/// and how it closes; the hand, its end, the room's events and the controls stand in parts of their own.
/// </summary>
public partial class ThirteenCardRoomPopup : PopupBase
{
    public static ThirteenCardRoomPopup? instance;

    /// <summary>Until when the player may not sit down at a table again, by the table's number.</summary>
    public static readonly Dictionary<int, long> TIME_CAN_JOIN_ROOM_DIC = [];

    private const int SeatCount = 4;
    private const double NoticeTime = 3.5;
    private const byte DefaultHands = 5;
    private readonly ThirteenCardPlayerController[] thirteenCardPlayerControllers;
    private readonly ThirteenCardPlayerController[] thirteenCardPlayerIdControllers = new ThirteenCardPlayerController[SeatCount];
    private ThirteenCardGameMode thirteenCardGameMode;
    private ThirteenCardGamePlayMode gamePlayMode;
    private bool isRank;
    private int roomId;
    private byte HandCount;
    private byte TotalHandCount = DefaultHands;
    private bool isCanJoinRoom = true;
    private bool isQuickMatch;
    private bool canStartGame = true;
    private bool alreadyCalledOutRoom;
    private bool hasShowAnnihilationInstruction;
    private readonly DealingStage dealingStage;
    private readonly HandRow handRow;
    private readonly PlayPiles playPiles;
    private readonly List<Action> atLeaving = [];
    private Task<Art[]>? deck;

    public ThirteenCardRoomPopup()
    {
        InitializeComponent();
        instance = this;
        thirteenCardPlayerControllers = [.. Seats.Children.Cast<ThirteenCardPlayerController>()];
        for (int i = 0; i < SeatCount; i++)
        {
            thirteenCardPlayerControllers[i].Place(Cards, i);
            thirteenCardPlayerControllers[i].tomatoShowController.Layer = Thrown;
            ((Button)groupSeat.Children[i]).Click += (_, _) => OnClickOpenSeat();
        }

        (dealingStage, handRow, playPiles) = (new(this, Cards), new(Cards), new(Cards, textInTableController));
        WireControls();
    }

    /// <summary>What is known of the hand that is played, and what the player has raised.</summary>
    public LiveHand Hand { get; private set; } = new(null);

    /// <summary>The plays on the table, the oldest first.</summary>
    public IEnumerable<IReadOnlyList<CustomCard>> ShownPlays => playPiles.Shown;

    /// <summary>The back key leaves the table open: the exit button is the way out.</summary>
    public override bool CanClose => false;

    private static bool IsLooker => Api.IsLooker;
    private static bool IsAnimated => IngameManager.instance.isCanStartAnimShuffling;

    /// <summary>The player's own seat, at the bottom; none for a spectator.</summary>
    private ThirteenCardPlayerController? MySeat => IsLooker ? null : thirteenCardPlayerControllers[0];

    private bool IsAnnihilation => thirteenCardGameMode == ThirteenCardGameMode.AnnihilationMode;
    private bool IsTournament => gamePlayMode == ThirteenCardGamePlayMode.Tournament;

    /// <summary>The player holds cards of the running hand, or is ready for the next one.</summary>
    private bool TakesPart => Hand.IsInHand || Api.LocalPlayer is { IsReady: true } or { IsStartGame: true };

    /// <summary>A seat by its number of the server; none for numbers that no seat has.</summary>
    public ThirteenCardPlayerController? SeatOf(int playerId) => (uint)playerId < SeatCount ? thirteenCardPlayerIdControllers[playerId] : null;

    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        isCanJoinRoom = data.ElementAtOrDefault(1) as bool? ?? true;
        isQuickMatch = data.ElementAtOrDefault(2) as bool? ?? false;
        if (Api.Room is not { } room)
        {
            OnOutRoom(false);
            return;
        }

        if (IsAnimated)
        {
            DataRateAppController.ResetPointPlayingSession();
        }

        StopVisit();
        Hand = new(IsLooker ? null : Api.LocalPlayer?.PlayerId, !IsAnimated && Hand.HasWonLast);
        canStartGame = true;
        (HandCount, roomId) = (0, room.RoomId);
        MusicManager.StopBGM();
        SetEndTurnEnable(false);
        Subscribe();
        ReadProperties(room);
        ShowAnnihilationNote();
        ShowFurniture();
        ClearTable(room);
        SeatPlayers(room);
        OnUpdateCardWasFight();
        RefreshStartButtons();
        UpdateLookerStatus();
        TellWatcher(room);
        OnTexts();
        CheckAfterJoinRoomPrivate();
        selectEmojiController.Hide();
        chatInRoomController.Hide();
        inviteFriendInroomController.Hide();
    }

    protected override void OnEnabled()
    {
        var (stage, game) = (this.FindStage()!, IngameManager.instance);
        Listen(Sharpen, h => stage.Fitted += h, h => stage.Fitted -= h);
        ListenAndCall(dealingStage.PaintBacks, h => game.onChangeTableSet += h, h => game.onChangeTableSet -= h);

        // Reads the pictures of all cards before they are dealt, without making the frame wait.
        deck = Art.Load(CustomCard.All.Select(c => c.AddressFor(TablePlaces.PileWidth * stage.Scale)));
        Loop.Current.Start(TidyUp());
    }

    public override void OnCustomHide()
    {
        base.OnCustomHide();
        deck = null;
        MusicManager.StopSFSRemainTime();
        MusicManager.PlayBGM(MusicType.IntroBGM, true);
        StopVisit();
        ChatManager.inGameChatChannel.Clear();
        (hasShowAnnihilationInstruction, hasSendGetMyCardInRoom) = (false, false);
        foreach (var seat in thirteenCardPlayerControllers)
        {
            seat.Item = null;
        }

        OnOutRoom(false);
        (canStartGame, alreadyCalledOutRoom) = (true, false);

        // A hand to which the player had come back may never have ended before his eyes.
        IngameManager.instance.isCanStartAnimShuffling = true;
    }

    protected override void OnTexts()
    {
        if (Api?.Room is not { } room)
        {
            return;
        }

        modeTxt.Text = LocalizationManager.GetText(ModeLook.Of(thirteenCardGameMode).Name);
        typeTxt.Text = LocalizationManager.GetText(ModeLook.KindOf(isRank, IsTournament, room.IsVisible));
        roomIdTxt.Text = "#" + room.RoomId.ToString("N0", CultureInfo.CurrentCulture);
        OnUpdateHandCount();
        OnUpdateLookerCount();
        OnUpdateRankBattleCount();
    }

    /// <summary>A hand never rests: what the screens before it have left goes now, once they have given up their pictures.</summary>
    private static IEnumerable<Wait> TidyUp()
    {
        yield return 0.1;
        Task.Run(LiveDriver.TidyUp);
    }

    /// <summary>The window has another size.</summary>
    private void Sharpen()
    {
        foreach (var card in Cards.Sprites.Select(static s => s.Tag).OfType<ThirteenCardItemController>())
        {
            card.Sharpen();
        }
    }

    /// <summary>Ends what the last visit, or the last opening of this one, left running.</summary>
    private void StopVisit()
    {
        atLeaving.ForEach(static action => action());
        atLeaving.Clear();
        coEndGame?.Dispose();
        HideOwnResult();
        dealingStage.Stop();
        notifyAchievementInroomController.Dequeue();
        krostelUIIngame.Dequeue();
    }

    /// <summary>Until the visit ends, also while another screen covers the table.</summary>
    private void Subscribe()
    {
        var (api, config, statistic) = (Api, Config, Data.applicationUser.UserStatistic);
        Hear(OnMasterClientKick, h => api.OnMasterClientKick += h, h => api.OnMasterClientKick -= h);
        Hear(OnInviteJoinRoom, h => api.OnInviteJoinRoom += h, h => api.OnInviteJoinRoom -= h);
        Hear(OnStartGame, h => api.OnStartGame += h, h => api.OnStartGame -= h);
        Hear(OnUpdateGame, h => api.OnUpdateGame += h, h => api.OnUpdateGame -= h);
        Hear(OnEndGame, h => api.OnEndGame += h, h => api.OnEndGame -= h);
        Hear(OnLeaveRoom, h => api.OnLeaveRoom += h, h => api.OnLeaveRoom -= h);
        Hear(OnBlockTwo, h => api.OnBlockTwo += h, h => api.OnBlockTwo -= h);
        Hear(OnMasterClientSwitch, h => api.OnMasterClientSwitch += h, h => api.OnMasterClientSwitch -= h);
        Hear(OnPlayerJoinRoom, h => api.OnPlayerJoinRoom += h, h => api.OnPlayerJoinRoom -= h);
        Hear(OnPlayerLeaveRoom, h => api.OnPlayerLeaveRoom += h, h => api.OnPlayerLeaveRoom -= h);
        Hear(OnSendRPCForRoom, h => api.OnSendRPCForRoom += h, h => api.OnSendRPCForRoom -= h);
        Hear(OnRoomChat, h => api.OnRoomChat += h, h => api.OnRoomChat -= h);
        Hear(OnLookerJoinRoom, h => api.OnLookerJoinRoom += h, h => api.OnLookerJoinRoom -= h);
        Hear(OnLookerLeaveRoom, h => api.OnLookerLeaveRoom += h, h => api.OnLookerLeaveRoom -= h);
        Hear(OnRoomDestroy, h => api.OnRoomDestroy += h, h => api.OnRoomDestroy -= h);
        Hear(OnPlayerReady, h => api.OnPlayerReady += h, h => api.OnPlayerReady -= h);
        Hear(OnCustomRoomPropertiesChange, h => api.OnCustomRoomPropertiesChange += h, h => api.OnCustomRoomPropertiesChange -= h);
        Hear(itemFoundInroomController.Show, h => api.OnEventItemFound += h, h => api.OnEventItemFound -= h);
        Hear(krostelUIIngame.Show, h => api.OnUpdateKrostelEvent += h, h => api.OnUpdateKrostelEvent -= h);
        Hear(OnUpdateNewYearEvent, h => api.OnNewYearChallengesUpdate += h, h => api.OnNewYearChallengesUpdate -= h);
        Hear(OnUpdateRankBattleCount, h => statistic.OnUpdateRankBattleCount += h, h => statistic.OnUpdateRankBattleCount -= h);

        var missions = config.mainHunterGuildItems.SelectMany(static t => t.THGMissionItems).ToArray();
        foreach (var row in config.mainAchievementItems)
        {
            row.OnNotifyIngame = () => Congratulate("inroom_achievement_txt", row.NameKey);
        }

        foreach (var mission in missions)
        {
            mission.OnNotifyIngame = () =>
            {
                mission.OnNotifyIngame = null;
                Congratulate("inroom_quest_txt", mission.MissionNameKey);
            };
        }

        atLeaving.Add(() =>
        {
            Array.ForEach(config.mainAchievementItems, static row => row.OnNotifyIngame = null);
            Array.ForEach(missions, static mission => mission.OnNotifyIngame = null);
        });
    }

    private void Hear<T>(T handler, Action<T> subscribe, Action<T> unsubscribe)
        where T : Delegate
    {
        subscribe(handler);
        atLeaving.Add(() => unsubscribe(handler));
    }

    /// <summary>An achievement or a mission was reached during play.</summary>
    private void Congratulate(string kind, string name) =>
        notifyAchievementInroomController.Show($"{LocalizationManager.GetText(kind)}: {LocalizationManager.GetText(name)}");

    /// <summary>Each quest that was reached is told once a day of the event.</summary>
    private void OnUpdateNewYearEvent(CustomParameter told)
    {
        foreach (var goal in NewYearChallengesManager.NewlyReached())
        {
            notifyAchievementInroomController.Show(
                $"{LocalizationManager.GetText("inroom_challenge_txt")}: {LocalizationManager.GetText(goal.Description, ("quantity", CommonHelper.CoinToString(goal.GoalCount)))}");
        }
    }

    private void ReadProperties(Room room)
    {
        var properties = new CustomParameter(room.CustomRoomProperties ?? []);
        thirteenCardGameMode = (ThirteenCardGameMode)properties.GetByte(RoomProperty.GameMode);
        gamePlayMode = (ThirteenCardGamePlayMode)properties.GetByte(RoomProperty.PlayMode);
        isRank = properties.GetBool(RoomProperty.IsRank);
        HandCount = properties.GetByte(RoomProperty.HandCount);
        TotalHandCount = properties.GetByte(RoomProperty.TotalHandCount, TotalHandCount);
    }

    /// <summary>How the annihilation mode goes, until the player has confirmed it.</summary>
    private void ShowAnnihilationNote()
    {
        hasShowAnnihilationInstruction |= !IsAnimated;
        if (IsAnnihilation && !IsLooker && !hasShowAnnihilationInstruction && !Data.applicationUser.IsShowAnnihilation)
        {
            hasShowAnnihilationInstruction = true;
            PopupManager.ShowPopup(PopupType.AnnihilationInstruction);
        }
    }

    private void ShowFurniture()
    {
        PaintExit(isLeaving: false);
        PressOptionOff();
        chatToggle.InOnNoneInvoke = !IngameManager.instance.IsMuteChatInroom;
        iconCurrency.Source = Runtime.Content.Picture(IsTournament ? "ui/chip/red.webp" : "object/coin.webp");
        tournamentLeaderboardBtn.IsVisible = IsTournament;
        emojiBtn.IsVisible = !IsLooker;
        displayEnergyInGameController.IsVisible = isRank && !IsLooker;
        goNotifyChatInroom.IsVisible = YourTurn.IsVisible = false;
        Wait(isWaiting: false);
    }

    /// <summary>Nothing of a hand is there yet: one that runs is told in a moment.</summary>
    private void ClearTable(Room room)
    {
        HideButtons();
        handRow.Hide();
        if (room.IsStartGame)
        {
            dealingStage.HideDeck();
        }
        else
        {
            dealingStage.SetDefaultEffectShuffling();
        }
    }

    /// <summary>The player sits at the bottom, the others follow round the table. A spectator has seat 0 there.</summary>
    private void SeatPlayers(Room room)
    {
        int bottom = IsLooker ? 0 : Api.LocalPlayer?.PlayerId ?? 0;
        var players = room.ClientsRoom.Values.ToDictionary(static p => (int)p.PlayerId);
        for (int i = 0; i < SeatCount; i++)
        {
            int id = (i + bottom) % SeatCount;
            var seat = thirteenCardPlayerIdControllers[id] = thirteenCardPlayerControllers[i];
            seat.SetRemainCard(null);
            seat.HidePosition();
            seat.SetTimeBar(0);
            seat.Item = players.GetValueOrDefault(id);
            bool isWatching = room.IsStartGame && seat.Item is { IsReady: false, IsStartGame: false };
            seat.SetEndTurnState(isWatching ? EndTurnState.DANGXEM : EndTurnState.DANGDANH, -1, thirteenCardGameMode);
            seat.SetTournament(IsTournament);
            Refresh(seat);
            if (!room.IsStartGame)
            {
                seat.HideRemainCard();
            }

            if (seat.Item is { } player)
            {
                Api.GetUserBaseFromUserId(player.UserUnit.UserId);
            }
        }

        thirteenCardPlayerControllers[0].SetIsLooker(IsLooker);
    }

    /// <summary>Host's mark, kick button and ready mark of a seat. While a hand runs nobody can be put out.</summary>
    private void Refresh(ThirteenCardPlayerController seat)
    {
        seat.OnMasterClientSwitch(Api.Room?.MasterClientRoom, thirteenCardGameMode, HandCount, gamePlayMode, isRank, isHideKickButton: Api.Room is { IsStartGame: true });
        seat.OnPlayerReady(thirteenCardGameMode, HandCount);
    }

    private void TellWatcher(Room room)
    {
        string? key = !IsLooker ? null
            : isRank || IsTournament ? "ingame_spectate_ranked_noti"
            : !room.IsVisible && !isCanJoinRoom ? "ingame_spectate_private_noti"
            : null;
        if (key != null)
        {
            for1234NotifyController.SetMsg(LocalizationManager.GetText(key), NoticeTime);
        }
    }

    private void HideStartButtons()
    {
        foreach (Control button in (Control[])[startGameBtn, startGameTempBtn, readyGameBtn, unReadyGameBtn])
        {
            button.IsVisible = false;
        }
    }

    /// <summary>The host starts, the others see when; in annihilation mode each of the two says that they are ready.</summary>
    private void RefreshStartButtons()
    {
        if (Api.Room is not { IsStartGame: false, CurrentPlayerCount: >= 2 })
        {
            HideStartButtons();
            return;
        }

        bool isReady = Api.LocalPlayer?.IsReady != false;
        startGameBtn.IsVisible = !IsLooker && !IsAnnihilation && Api.IsMasterClient;
        startGameTempBtn.IsVisible = !IsAnnihilation && (IsLooker || !Api.IsMasterClient);
        readyGameBtn.IsVisible = !IsLooker && IsAnnihilation && !isReady;
        unReadyGameBtn.IsVisible = !IsLooker && IsAnnihilation && isReady;
    }

    /// <summary>A spectator may take a free seat, a player may watch instead.</summary>
    private void UpdateLookerStatus()
    {
        if (Api.Room is not { } room)
        {
            return;
        }

        joinBtn.IsVisible = IsLooker && !isRank && !IsTournament && room.CurrentPlayerCount < room.MaxPlayer && (room.IsVisible || isCanJoinRoom);
        lookerJoinBtn.IsVisible = !IsLooker && room.CurrentLookerCount < room.MaxLooker && !(room.IsStartGame && TakesPart) && room.CurrentPlayerCount >= 2;
    }

    /// <summary>At a private table friends can be asked to the free seats.</summary>
    private void CheckAfterJoinRoomPrivate()
    {
        bool canInvite = Api.Room is { IsVisible: false } && !joinBtn.IsVisible && isCanJoinRoom && !isRank && !IsTournament && !IsLooker;
        int free = canInvite ? Api.Room!.MaxPlayer - thirteenCardPlayerControllers.Count(static s => s.Item != null) : 0;
        for (int i = 0; i < SeatCount; i++)
        {
            groupSeat.Children[i].IsVisible = thirteenCardPlayerControllers[i].Item == null && free-- > 0;
        }
    }

    private void OnUpdateHandCount()
    {
        if (Api.Room is not { } room)
        {
            return;
        }

        starTransf.IsVisible = HandCount != 0;
        remainingHandTxt.Text = $"{HandCount}/{TotalHandCount}";
        coinWagerTxt.Text = IsTournament ? "10" : ConvertIntToString(room.Coin * Math.Max(1, (int)HandCount));
    }

    private void OnUpdateLookerCount()
    {
        if (Api.Room is { } room)
        {
            lookerCountTxt.Text = room.CurrentLookerCount.ToString("N0", CultureInfo.CurrentCulture);
        }
    }

    /// <summary>How many hands are still missing to the first rank.</summary>
    private void OnUpdateRankBattleCount()
    {
        int played = Data.applicationUser.UserStatistic.RankBattleCount;
        int wanted = Config.winAfterMMR;
        unlockRankTransf.IsVisible = isRank && !IsLooker && played < wanted;
        unlockRankTxt.Text = LocalizationManager.GetText("playnow_shieldunlock_content", ("hands", $"{played:N0}"), ("totalhands", $"{wanted:N0}"));
    }
}
