using Avalonia.Input;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>What the player does with his cards: raising, sorting, playing them and passing.</summary>
public partial class ThirteenCardRoomPopup
{
    private const double SortAgain = 0.5;
    private const double TurnNotice = 2.5;
    private Routine? coShowEffectSort;

    /// <summary>The play and pass buttons are there.</summary>
    public bool HasTurn => fightBtn.IsVisible;
    public bool CanBeReady => readyGameBtn.IsVisible;

    /// <summary>A tap on a card of the hand: raises it and completes what it may belong to, or lowers it alone.</summary>
    public void PressCard(CustomCard card)
    {
        if (!Hand.MyCards.Contains(card))
        {
            return;
        }

        if (Hand.IsAway)
        {
            // The hand comes anew, and with it the full time.
            Hand.Return();
            notifyCardInvalidInroomController.Dequeue();
            Api.GetMyCardInRoom();
            return;
        }

        if (Hand.CardSelects.Contains(card))
        {
            Hand.OnUnSelectCard(card);
        }
        else
        {
            MusicManager.PlaySFS(MusicType.ChoosingCardsSFX);
            Hand.OnSelectCard(card);
        }

        FollowHand();
    }

    public void PressSort()
    {
        Hand.Sort();
        handRow.Show(Hand);
        ShowFight();
        coShowEffectSort?.Dispose();
        if (IsLive)
        {
            coShowEffectSort = Run(HoldSort());
        }
    }

    public void PressFight()
    {
        if (loadingTransf.IsVisible)
        {
            return;
        }

        if (Hand.CardSelects.Count == 0)
        {
            Refuse("popup_cardmove_invalid");
            return;
        }

        CustomCard[] sent = [.. Hand.CardSelects];
        Wait(isWaiting: true);
        Api.Fight(
            sent.OrderBy(static c => c.CardType).OrderBy(static c => c.CardValue).Select(static c => c.CardId),
            r => OnFought((RoomErrorCode)r.Result, sent),
            _ => Wait(isWaiting: false));
    }

    public void PressEndTurn()
    {
        if (!Hand.CanEndTurn || loadingTransf.IsVisible)
        {
            return;
        }

        Hand.UnSelectAll();
        FollowHand();
        Wait(isWaiting: true);
        Api.EndTurn(r => OnPassed((RoomErrorCode)r.Result), _ => Wait(isWaiting: false));
    }

    /// <summary>While the cards turn they are not sorted again.</summary>
    private IEnumerable<Wait> HoldSort()
    {
        sortBtn.IsBusy = true;
        yield return SortAgain;
        sortBtn.IsBusy = false;
    }

    private void OnCardsPressed(object? sender, PointerPressedEventArgs e)
    {
        // A double click means the card once: it would go down again at once.
        if (e.ClickCount != 2 && !dealingStage.IsDealing && handRow.CardAt(e.GetPosition(Cards)) is { } card)
        {
            PressCard(card);
        }
    }

    /// <summary>The cards and the buttons show what has become of the hand.</summary>
    private void FollowHand()
    {
        handRow.Follow(Hand);
        sortBtn.IsVisible &= Hand.MyCards.Count > 0;
        ShowFight();
    }

    /// <summary>The play button is golden when what is raised can be played.</summary>
    private void ShowFight() => fightBtn.Classes.Set("gold", Hand.CanFight);

    private void Wait(bool isWaiting)
    {
        loadingTransf.IsVisible = isWaiting;
        sortBtn.IsEnabled = !isWaiting;
    }

    private void OnFought(RoomErrorCode result, CustomCard[] sent)
    {
        Wait(isWaiting: false);
        if (result != RoomErrorCode.Ok)
        {
            MusicManager.PlaySFS(MusicType.WrongInvalidMoveSFX);
            TellRefusal(result, isPlay: true);
            return;
        }

        MusicManager.StopSFSRemainTime();
        hasSendGetMyCardInRoom = true;
        Hand.OnFought(sent);
        FollowHand();
        if (Hand.MyCards.Count == 0)
        {
            HideButtons();
        }

        MySeat?.SetTimeBar(0);
    }

    private void OnPassed(RoomErrorCode result)
    {
        Wait(isWaiting: false);
        if (result == RoomErrorCode.Ok)
        {
            Hand.OnPassed();
            MusicManager.StopSFSRemainTime();
            MySeat?.SetTimeBar(0);
        }
        else
        {
            TellRefusal(result, isPlay: false);
        }
    }

    private void Refuse(string key)
    {
        MusicManager.PlaySFS(MusicType.WrongInvalidMoveSFX);
        TellInvalid(key);
    }

    /// <summary>Shows the message right after the one on the screen: older ones that still wait are dropped.</summary>
    private void TellInvalid(string key)
    {
        notifyCardInvalidInroomController.Dequeue();
        notifyCardInvalidInroomController.Show(LocalizationManager.GetText(key));
    }

    private void TellRefusal(RoomErrorCode result, bool isPlay)
    {
        switch (result)
        {
            case RoomErrorCode.UserNotInRoom:
                PopupManager.TellError("popup_outtable_error");
                break;
            case RoomErrorCode.RoomNotExists:
                FloatingTextController.ShowFloatingText("popup_general_invalid_table");
                break;
            case RoomErrorCode.RoomNotStart:
                PopupManager.TellError("popup_table_play_error");
                break;
            case RoomErrorCode.NotMyTurn when isPlay:
                PopupManager.Tell("popup_outofturn_error");
                break;
            case RoomErrorCode.NotMyTurn:
                for1234NotifyController.SetMsg(LocalizationManager.GetText("popup_outofturn_error"), TurnNotice);
                break;
            case RoomErrorCode.CardInvalid when isPlay:
                TellInvalid("popup_cardmove_invalid");
                break;
            case RoomErrorCode.MustFightThreeSpace when isPlay:
                TellInvalid("popup_cardmove_incorrect");
                break;
        }
    }
}
