using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Shows the running hand as the server tells it: whose turn it is, what lies on the table, how the seats stand.</summary>
public partial class ThirteenCardRoomPopup
{
    private const double TIMER_CAN_FIGHT = SharedRules.TurnTime / 1000d;
    private const double TIMER_FLY_ANIMATION = 0.3;
    private const double TIMER_DISPLAY_ANIMATION = 3.5;
    private const double PingTime = 0.2;
    private const double LastSeconds = 5;
    private const double TooLate = 0.5;

    /// <summary>How large a play begins that comes from another seat.</summary>
    private const double SmallPlay = 0.6;
    private readonly FinishingSounds finishingSounds = new();
    private double nextTimerUpdatePing;
    private bool hasSendGetMyCardInRoom;
    private long toldTurn;
    private Tween? hint;

    protected override void OnFrame()
    {
        if (Loop.Time >= nextTimerUpdatePing)
        {
            nextTimerUpdatePing = Loop.Time + PingTime;
            wifiImg.Sign = NetworkingPeer.RoundTripTime switch { < 500 => "wifi-3", < 750 => "wifi-2", _ => "wifi-1" };
        }

        if (Api.Room is not { IsStartGame: true } || SeatOf(Hand.currentPlayerIdTurn) is not { } seat)
        {
            return;
        }

        double left = (Hand.currentPlayerTimerTurn - Data.CurrentMillitime) / 1000d;
        seat.SetTimeBar(left / TIMER_CAN_FIGHT);
        if (!Hand.IsMyTurn)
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

    private void OnStartGame(CustomParameter data)
    {
        Wait(isWaiting: false);
        HideOwnResult();
        finishingSounds.StartHand();
        MusicManager.PlaySFS(MusicType.ShuffleDeckSFX);
        if (Api.LocalPlayer is { } me)
        {
            (me.IsStartGame, me.IsReady) = (!IsLooker, false);
        }

        HideStartButtons();
        Hand.Start(data);
        if (Hand.IsInHand)
        {
            PopupManager.StepAside();
        }

        HandCount = data.GetByte(RoomKey.HandCount, HandCount);
        TotalHandCount = data.GetByte(RoomKey.TotalHandCount, TotalHandCount);
        OnUpdateHandCount();
        SeatHand();
        StartHand();
        OnUpdateCardWasFight();
        CheckMyEndTurn();
        UpdateLookerStatus();
    }

    /// <summary>A hand that is dealt now is dealt before the player's eyes; one that runs already is laid out at once.</summary>
    private void StartHand()
    {
        sortBtn.IsVisible = false;
        if (Hand.IsInHand && (Hand.CardCounts != null || !IsAnimated))
        {
            dealingStage.Stop();
            dealingStage.HideDeck();
            ReadyHand();
            return;
        }

        // The turn can begin when the cards lie in the player's hand.
        handRow.Hide();
        ShowTurnButtons(isShown: false);
        StartEffectShuffling();
    }

    private void SeatHand()
    {
        for (int i = 0; i < SeatCount; i++)
        {
            var seat = thirteenCardPlayerIdControllers[i];
            if (Hand.CardCounts == null)
            {
                if (seat.Item is { } player)
                {
                    (player.IsReady, player.IsStartGame) = (false, true);
                }

                seat.SetRemainCard(null);
                seat.ShowRemainCard(Deck.HandSize);
                seat.SetActiveRemainCard(false);
            }
            else
            {
                ShowCount(i);
            }

            seat.HidePosition();
            seat.SetEndTurnState(EndTurnState.DANGDANH, -1, thirteenCardGameMode);
            if (IsAnnihilation || Api.Room is { IsVisible: false })
            {
                Refresh(seat);
            }
        }
    }

    private void ShowCount(int playerId)
    {
        if (Hand.CardCounts?.ElementAtOrDefault(playerId) is { } cards)
        {
            thirteenCardPlayerIdControllers[playerId].ShowRemainCard(cards);
        }
        else
        {
            thirteenCardPlayerIdControllers[playerId].HideRemainCard();
        }
    }

    /// <summary>The cards lie before the player.</summary>
    private void ReadyHand()
    {
        PressSort();
        CheckTurn();
        TellTurn();
        sortBtn.IsVisible = Hand.MyCards.Count > 0;
    }

    private void CheckTurn()
    {
        ShowTurnButtons(Hand.IsMyTurn);
        if (Hand.IsMyTurn)
        {
            AskForHand();
        }
    }

    private void ShowTurnButtons(bool isShown)
    {
        fightBtn.IsVisible = endTurnBtn.IsVisible = isShown;
        endTurnBtn.IsEnabled = Hand.CanEndTurn;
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
        if (Hand.MyCards.Count == 0 && !hasSendGetMyCardInRoom)
        {
            hasSendGetMyCardInRoom = true;
            Api.GetMyCardInRoom(_ => hasSendGetMyCardInRoom = false, _ => hasSendGetMyCardInRoom = false);
        }
    }

    private void OnUpdateGame(CustomParameter data)
    {
        if (data.GetObjects(RoomKey.CardCounts) == null || data.GetObjects(RoomKey.States) == null)
        {
            return;
        }

        // Whatever was asked has been decided by now, also if the answer was lost.
        Wait(isWaiting: false);
        int held = Hand.cardWasFights.Count;
        if (Hand.Update(data) && Hand.IsAway && Hand.MyCards.Count > 0)
        {
            // Again after each turn: whoever was away didn't see the first notice.
            TellInvalid("ingame_away_notice");
        }

        if (data.ContainsKey(RoomKey.ServerTime))
        {
            Data.SetCurrentMillitime(data.GetLong(RoomKey.ServerTime));
        }

        int plays = Hand.cardWasFights.Count;
        if (plays > 0 && (Hand.currentType == ThirteenType.None ? held > 0 : held != plays))
        {
            MusicManager.PlaySFS(MusicType.DealingCardsSFX);
        }

        UpdateSeats();
        FollowHand();
        UpdateTurn();
        OnUpdateCardWasFight();
        CheckMyEndTurn();
    }

    private void UpdateSeats()
    {
        for (int i = 0; i < SeatCount; i++)
        {
            ShowCount(i);
            var seat = thirteenCardPlayerIdControllers[i];
            seat.SetEndTurnState(i < Hand.States.Count ? Hand.States[i] : EndTurnState.DANGXEM, Hand.playerCountInThisGame, thirteenCardGameMode);
            seat.SetTimeBar(0);
        }

        if (thirteenCardGameMode == ThirteenCardGameMode.BasicMode)
        {
            finishingSounds.FollowStates(Hand.States, Hand.playerCountInThisGame);
        }
    }

    private void UpdateTurn()
    {
        MusicManager.StopSFSRemainTime();
        if (!Hand.IsMyTurn)
        {
            ShowTurnButtons(isShown: false);
            YourTurn.IsVisible = false;
        }
        else if (!dealingStage.IsDealing)
        {
            // A hand that is still being dealt shows the buttons when it is done.
            CheckTurn();
            TellTurn();
        }

        if (Hand.cardWasFights.Count == 0)
        {
            textInTableController.Hide();
        }
    }

    /// <summary>A turn of the player's own is told once, however often its picture comes.</summary>
    private void TellTurn()
    {
        if (!Hand.IsMyTurn || toldTurn == Hand.currentPlayerTimerTurn)
        {
            return;
        }

        toldTurn = Hand.currentPlayerTimerTurn;
        PopupManager.StepAside();
        MusicManager.PlaySFS(MusicType.BeginturnSFX);
        YourTurn.IsVisible = true;
        YourTurn.Play("show");
    }

    private void OnUpdateCardWasFight() => playPiles.Show([.. Hand.cardWasFights.Select(ComeFrom)], TIMER_FLY_ANIMATION, TIMER_DISPLAY_ANIMATION);

    /// <summary>Plays come from the seat that made them, the player's own from his hand.</summary>
    private (CustomCard[] Cards, Avalonia.Point From, double Scale) ComeFrom(CustomCardUpgrade play)
    {
        var seat = SeatOf(play.playerId);
        if (seat != null && seat == MySeat)
        {
            return (play.customCards, handRow.viTriDanh, TablePlaces.HandWidth / TablePlaces.PileWidth);
        }

        return (play.customCards, seat == null ? TablePlaces.Middle : TablePlaces.Dealt[Array.IndexOf(thirteenCardPlayerControllers, seat)], SmallPlay);
    }

    /// <summary>The pass button offers itself when nothing in the hand beats the table.</summary>
    private void CheckMyEndTurn()
    {
        if (IsLooker)
        {
            SetEndTurnEnable(false);
        }
        else if (Api.InRoom && Hand.IsMyTurn)
        {
            SetEndTurnEnable(Hand.MustEndTurn);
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
}
