using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>What the server tells of the running hand: whose turn it is, what lies on the table, how the seats stand.</summary>
public partial class ThirteenCardRoomPopup
{
    private const double TIMER_CAN_FIGHT = 15;
    private const double TIMER_FLY_ANIMATION = 0.3;
    private const double TIMER_DISPLAY_ANIMATION = 3.5;
    private const double PingTime = 0.2;
    private const double LastSeconds = 5;
    private const double TooLate = 0.5;
    private const int LateTurnsOfAway = 2;

    /// <summary>How large a play begins that comes from another seat.</summary>
    private const double SmallPlay = 0.6;
    private static readonly CustomCard[] NoPlay = [];
    private readonly List<DisplayCardInTableController> displayCardInTableShows = [];
    private List<CustomCardUpgrade> cardWasFights = [];
    private byte currentPlayerIdTurn;
    private long currentPlayerTimerTurn;
    private ThirteenType currentType;
    private byte playerCountInThisGame;
    private double nextTimerUpdatePing;
    private bool hasShow45SFX;
    private bool hasShow46SFX;
    private bool hasSendGetMyCardInRoom;
    private bool isInHand;

    /// <summary>The player won the last hand here, and begins the next one with any cards.</summary>
    private bool hasWonLast;

    /// <summary>The player begins because of the 3 of spades: the first play must hold it.</summary>
    private bool beginsWithThree;

    /// <summary>So many turns of the player's own in a row ran out in this hand.</summary>
    private int lateTurns;
    private bool hasActed;
    private long toldTurn;
    private Tween? hint;

    protected override void OnFrame()
    {
        if (Loop.Time >= nextTimerUpdatePing)
        {
            nextTimerUpdatePing = Loop.Time + PingTime;
            wifiImg.Sign = NetworkingPeer.RoundTripTime switch { < 500 => "wifi-3", < 750 => "wifi-2", _ => "wifi-1" };
        }

        if (Api.Room is not { IsStartGame: true } || SeatOf(currentPlayerIdTurn) is not { } seat)
        {
            return;
        }

        double left = (currentPlayerTimerTurn - Data.CurrentMillitime) / 1000d;
        seat.SetTimeBar(left / TIMER_CAN_FIGHT);
        if (!IsMyTurn)
        {
            return;
        }

        if (left < TooLate)
        {
            MusicManager.StopSFSRemainTime();
        }
        else if (left < LastSeconds)
        {
            MusicManager.PlaySFSRemainTime(MusicType.CountdownSFX);
        }
    }

    private static CustomCard[] CardsOf(object?[]? ids) => [.. (ids ?? []).OfType<byte>().Where(static id => id < CustomCard.All.Count).Select(static id => CustomCard.All[id])];

    private static List<CustomCardUpgrade> PlaysOf(object?[]? plays) => [.. (plays ?? []).OfType<object?[]>().Select(static play => new CustomCardUpgrade(
        CardsOf([.. (play.ElementAtOrDefault(0) as object?[] ?? []).OfType<object?[]>().Select(static c => c.ElementAtOrDefault(0))]),
        play.ElementAtOrDefault(1) is byte player ? player : byte.MaxValue))];

    private void OnStartGame(CustomParameter data)
    {
        Wait(isWaiting: false);
        HideOwnResult();
        UnSelectAll();
        (hasShow45SFX, hasShow46SFX) = (false, false);
        MusicManager.PlaySFS(MusicType.ShuffleDeckSFX);
        if (Api.LocalPlayer is { } me)
        {
            (me.IsStartGame, me.IsReady) = (!IsLooker, false);
        }

        HideStartButtons();
        cardWasFights = PlaysOf(data.GetObjects(RoomKey.Plays));
        myCards.Clear();
        myCards.AddRange(CardsOf(data.GetObjects(RoomKey.Cards)));
        ReadTurn(data);
        HandCount = data.GetByte(RoomKey.HandCount, HandCount);
        TotalHandCount = data.GetByte(RoomKey.TotalHandCount, TotalHandCount);
        playerCountInThisGame = data.GetByte(RoomKey.DealtPlayers, playerCountInThisGame);
        OnUpdateHandCount();

        var counts = data.GetObjects(RoomKey.CardCounts);
        (lateTurns, hasActed) = (0, false);
        beginsWithThree = counts == null && IsMyTurn && !hasWonLast && myCards.Contains(BeatCheck.ThreeOfSpades);
        SeatHand(counts);
        isInHand = data.ContainsKey(RoomKey.Cards);
        StartHand(isNew: counts == null);
        OnUpdateCardWasFight();
        CheckMyEndTurn();
        UpdateLookerStatus();
    }

    private void ReadTurn(CustomParameter data)
    {
        currentPlayerIdTurn = data.GetByte(RoomKey.Turn, byte.MaxValue);
        currentPlayerTimerTurn = data.GetLong(RoomKey.TurnEnd);
        currentType = (ThirteenType)data.GetByte(RoomKey.Type);
    }

    /// <summary>A hand that is dealt now is dealt before the player's eyes; one that runs already is laid out at once.</summary>
    private void StartHand(bool isNew)
    {
        sortBtn.IsVisible = false;
        sortTypeId = HandOrder.GroupsFirst;
        if (isInHand && (!isNew || !IsAnimated))
        {
            SetStateGroupEffect(false);
            HideDeck();
            ReadyHand();
            return;
        }

        // The turn can begin when the cards lie in the player's hand.
        ClearViews();
        ShowTurnButtons(isShown: false);
        StartEffectShuffling();
    }

    private void SeatHand(object?[]? counts)
    {
        for (int i = 0; i < SeatCount; i++)
        {
            var seat = thirteenCardPlayerIdControllers[i];
            if (counts == null)
            {
                if (seat.Item is { } player)
                {
                    (player.IsReady, player.IsStartGame) = (false, true);
                }

                seat.SetRemainCard(null);
                seat.ShowRemainCard(FullHand);
                seat.SetActiveRemainCard(false);
            }
            else
            {
                ShowCount(seat, counts.ElementAtOrDefault(i));
            }

            seat.HidePosition();
            seat.SetEndTurnState(EndTurnState.DANGDANH, -1, thirteenCardGameMode);
            if (IsAnnihilation || Api.Room is { IsVisible: false })
            {
                Refresh(seat, isHideKickButton: !IsAnnihilation);
            }
        }
    }

    private static void ShowCount(ThirteenCardPlayerController seat, object? count)
    {
        if (count is byte cards)
        {
            seat.ShowRemainCard(cards);
        }
        else
        {
            seat.HideRemainCard();
        }
    }

    private void CheckTurn()
    {
        ShowTurnButtons(IsMyTurn);
        if (IsMyTurn)
        {
            AskForHand();
        }
    }

    private void ShowTurnButtons(bool isShown)
    {
        fightBtn.IsVisible = endTurnBtn.IsVisible = isShown;
        endTurnBtn.IsEnabled = currentType != ThirteenType.None;
        ShowFight();
    }

    private void HideButtons()
    {
        sortBtn.IsVisible = false;
        ShowTurnButtons(isShown: false);
    }

    /// <summary>It is the player's turn but the table holds no cards: asks for the hand, once.</summary>
    private void AskForHand()
    {
        if (myCards.Count == 0 && !hasSendGetMyCardInRoom)
        {
            hasSendGetMyCardInRoom = true;
            Api.GetMyCardInRoom(_ => hasSendGetMyCardInRoom = false, _ => hasSendGetMyCardInRoom = false);
        }
    }

    private void OnUpdateGame(CustomParameter data)
    {
        if (data.GetObjects(RoomKey.CardCounts) is not { } counts || data.GetObjects(RoomKey.States) is not { } states)
        {
            return;
        }

        // Whatever was asked has been decided by now, also if the answer was lost.
        Wait(isWaiting: false);
        bool wasMyTurn = IsMyTurn;
        beginsWithThree = false;
        ReadTurn(data);
        CountLateTurns(wasMyTurn);
        if (data.ContainsKey(RoomKey.ServerTime))
        {
            Data.SetCurrentMillitime(data.GetLong(RoomKey.ServerTime));
        }

        int held = cardWasFights.Count;
        cardWasFights = PlaysOf(data.GetObjects(RoomKey.Plays));
        if (cardWasFights.Count > 0 && (currentType == ThirteenType.None ? held > 0 : held != cardWasFights.Count))
        {
            MusicManager.PlaySFS(MusicType.DealingCardsSFX);
        }

        UpdateSeats(counts, states);
        DropPlayed(data);
        UpdateTurn(wasMyTurn);
        OnUpdateCardWasFight();
        CheckMyEndTurn();
    }

    /// <summary>After two of them the server plays for the player, until he shows that he is there.</summary>
    private void CountLateTurns(bool wasMyTurn)
    {
        if (!wasMyTurn || IsMyTurn)
        {
            return;
        }

        lateTurns = hasActed ? 0 : lateTurns + 1;
        hasActed = false;
        if (lateTurns >= LateTurnsOfAway)
        {
            // Again after each turn: whoever was away didn't see the first notice.
            TellInvalid("ingame_away_notice");
        }
    }

    private void UpdateSeats(object?[] counts, object?[] states)
    {
        var reached = new List<EndTurnState>();
        for (int i = 0; i < SeatCount; i++)
        {
            var state = states.ElementAtOrDefault(i) is byte known ? (EndTurnState)known : EndTurnState.DANGXEM;
            var seat = thirteenCardPlayerIdControllers[i];
            ShowCount(seat, counts.ElementAtOrDefault(i));
            seat.SetEndTurnState(state, playerCountInThisGame, thirteenCardGameMode);
            seat.SetTimeBar(0);
            reached.Add(state);
        }

        if (thirteenCardGameMode == ThirteenCardGameMode.BasicMode)
        {
            TellFinished(reached.Contains(EndTurnState.NHAT), reached.Contains(EndTurnState.NHI), reached.Count(static s => s == EndTurnState.CONG));
        }
    }

    private void TellFinished(bool isFirstOut, bool isSecondOut, int locked)
    {
        switch (playerCountInThisGame)
        {
            case 4 when locked == 1:
                Once(ref hasShow46SFX, MusicType.PlayerLockedSFX);
                break;
            case 4 when locked == 0 && isFirstOut:
                Once(ref hasShow46SFX, MusicType.FinishDuringGameSFX);
                if (isSecondOut)
                {
                    Once(ref hasShow45SFX, MusicType.FinishDuringGameSFX);
                }

                break;
            case 3 when locked == 0 && isFirstOut:
                Once(ref hasShow45SFX, MusicType.FinishDuringGameSFX);
                break;
        }
    }

    private static void Once(ref bool isDone, MusicType sound)
    {
        if (!isDone)
        {
            isDone = true;
            MusicManager.PlaySFS(sound);
        }
    }

    /// <summary>What lies on the table, or was played for the player, is not in the hand: also when the answer to the own play was lost.</summary>
    private void DropPlayed(CustomParameter data)
    {
        IEnumerable<CustomCard> gone = IsLooker ? [] : cardWasFights.Where(static p => p.playerId == OwnSeat).SelectMany(static p => p.customCards);
        if (data.ContainsKey(RoomKey.AutoCard))
        {
            gone = gone.Concat(CardsOf([data.GetByte(RoomKey.AutoCard, byte.MaxValue)]));
        }

        DropCards([.. gone.Intersect(myCards)]);
    }

    private void UpdateTurn(bool wasMyTurn)
    {
        MusicManager.StopSFSRemainTime();
        if (IsMyTurn)
        {
            // A hand that is still being dealt shows the buttons when it is done.
            if (dealing.TrueForAll(static r => r.Ended))
            {
                CheckTurn();
                TellTurn();
            }
        }
        else
        {
            ShowTurnButtons(isShown: false);
            YourTurn.IsVisible = false;
            if (wasMyTurn)
            {
                UnSelectAll();
            }
        }

        if (cardWasFights.Count == 0)
        {
            textInTableController.Hide();
        }
    }

    /// <summary>A turn of the player's own is told once, however often its picture comes.</summary>
    private void TellTurn()
    {
        if (!IsMyTurn || toldTurn == currentPlayerTimerTurn)
        {
            return;
        }

        toldTurn = currentPlayerTimerTurn;
        MusicManager.PlaySFS(MusicType.BeginturnSFX);
        YourTurn.IsVisible = true;
        YourTurn.Play("show");
    }

    private void OnUpdateCardWasFight()
    {
        while (displayCardInTableShows.Count < cardWasFights.Count)
        {
            displayCardInTableShows.Add(new(Cards, displayCardInTableShows.Count, textInTableController));
        }

        for (int i = 0; i < displayCardInTableShows.Count; i++)
        {
            if (i >= cardWasFights.Count)
            {
                displayCardInTableShows[i].Hide();
                continue;
            }

            var (cards, player) = cardWasFights[i];
            bool isOwn = !IsLooker && player == Api.LocalPlayer?.PlayerId;
            int seat = Array.IndexOf(thirteenCardPlayerControllers, SeatOf(player));
            var from = isOwn ? viTriDanh : seat >= 0 ? TablePlaces.Dealt[seat] : TablePlaces.Middle;
            double scale = isOwn ? TablePlaces.HandWidth / TablePlaces.PileWidth : SmallPlay;
            displayCardInTableShows[i].SetDisplayCard(cards, from, scale, i < cardWasFights.Count - 1, TIMER_FLY_ANIMATION, TIMER_DISPLAY_ANIMATION);
        }
    }

    /// <summary>The pass button offers itself when nothing in the hand beats the table.</summary>
    private void CheckMyEndTurn()
    {
        if (IsLooker)
        {
            SetEndTurnEnable(false);
        }
        else if (Api.InRoom && IsMyTurn)
        {
            SetEndTurnEnable(currentType != ThirteenType.None && !BeatCheck.CanBeat(myCards, currentType, LastPlay));
        }
    }

    private void SetEndTurnEnable(bool isScale)
    {
        endTurnBtn.Classes.Set("gold", isScale);
        hint?.Kill();
        Pose.Of(endTurnBtn).Scale = 1;
        if (isScale && IsLive)
        {
            hint = endTurnBtn.ScaleTo(1.06, 0.45).Repeat(6);
        }
    }

    /// <summary>One play on the table.</summary>
    private readonly record struct CustomCardUpgrade(CustomCard[] customCards, byte playerId);
}
