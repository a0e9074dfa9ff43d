using Avalonia;
using Avalonia.Input;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The cards that the player holds: choosing, sorting, playing them and passing.</summary>
public partial class ThirteenCardRoomPopup
{
    private const int FullHand = 13;
    private const double SortTime = 0.2;
    private const double SortAgain = 0.5;
    private const double CloseRanks = 0.15;
    private const double TurnNotice = 2.5;
    private readonly List<CustomCard> myCards = [];
    private readonly List<ThirteenCardItemController> CardSelects = [];
    private ThirteenCardItemController[] thirteenCardItemControllers = [];
    private Point viTriDanh;
    private int sortTypeId;
    private Routine? coShowEffectSort;

    /// <summary>The cards that the player holds, as they lie.</summary>
    public IReadOnlyList<CustomCard> MyCards => myCards;

    /// <summary>The raised ones.</summary>
    public IEnumerable<CustomCard> Selected => CardSelects.Select(static c => c.item!);

    /// <summary>The plays on the table, the oldest first.</summary>
    public IEnumerable<IReadOnlyList<CustomCard>> ShownPlays => displayCardInTableShows.Where(static p => p.IsShown).Select(static p => p.Cards.ToArray());

    public bool CanFight => fightBtn.IsVisible;
    public bool CanBeReady => readyGameBtn.IsVisible;

    private bool IsMyTurn => !IsLooker && Api.LocalPlayer?.PlayerId == currentPlayerIdTurn;
    private CustomCard[] LastPlay => cardWasFights.Count > 0 ? cardWasFights[^1].customCards : NoPlay;

    /// <summary>A tap on a card of the hand: raises it and completes what it may belong to, or lowers it alone.</summary>
    public void PressCard(CustomCard card)
    {
        if (ViewOf(card) is not { } view)
        {
            return;
        }

        if (lateTurns >= LateTurnsOfAway)
        {
            // The hand comes anew, and with it the full time.
            lateTurns = 0;
            notifyCardInvalidInroomController.Dequeue();
            Api.GetMyCardInRoom();
            return;
        }

        if (view.IsSelected)
        {
            view.UnSelect();
            OnUnSelectCard(view);
        }
        else
        {
            view.Select();
            OnSelectCard(view);
        }

        ShowFight();
    }

    public void PressSort()
    {
        UnSelectAll();
        sortTypeId = HandOrder.Next(sortTypeId);
        var sorted = HandOrder.Sort(myCards, sortTypeId);
        myCards.Clear();
        myCards.AddRange(sorted);
        ShowHand();
        foreach (var view in thirteenCardItemControllers.Take(myCards.Count))
        {
            view.Turn(SortTime);
        }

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

        if (CardSelects.Count == 0)
        {
            Refuse("popup_cardmove_invalid");
            return;
        }

        CustomCard[] sent = [.. Selected];
        viTriDanh = CardSelects[0].Place;
        Wait(isWaiting: true);
        Api.Fight(
            sent.OrderBy(static c => c.CardType).OrderBy(static c => c.CardValue).Select(static c => c.CardId),
            r => OnFought((RoomErrorCode)r.Result, sent),
            _ => Wait(isWaiting: false));
    }

    public void PressEndTurn()
    {
        // A free lead can't be passed.
        if (currentType == ThirteenType.None || loadingTransf.IsVisible)
        {
            return;
        }

        UnSelectAll();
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

    private void MakeHand()
    {
        for (int i = 0; i < SeatCount; i++)
        {
            arrayCardsDeco[i] = Cards.Add(new Sprite(Art.Of(TableSet.CardBack))
            {
                Width = TablePlaces.PileWidth,
                X = TablePlaces.Middle.X + (i * 2),
                Y = TablePlaces.Middle.Y - (i * 3),
                Z = 40,
                Rotation = -6,
                IsVisible = false,
            });
            arrayGroupCardEffect[i] = new(Cards, TablePlaces.Dealt[i]);
        }

        thirteenCardItemControllers = [.. Enumerable.Range(0, FullHand).Select(i => new ThirteenCardItemController(Cards, TablePlaces.HandWidth, 100 + i))];
        Cards.PointerPressed += OnCardsPressed;
        textInTableController.ButtonsFade += clear => canvasGroupButtonFightEndturn.Opacity = clear;
    }

    /// <summary>The deck and the cards that are being dealt.</summary>
    private void PaintBacks()
    {
        var back = Art.Of(TableSet.CardBack);
        Array.ForEach(arrayCardsDeco, c => c.Art = back);
        Array.ForEach(arrayGroupCardEffect, d => d.Back = back);
    }

    private void OnCardsPressed(object? sender, PointerPressedEventArgs e)
    {
        // A double click means the card once: it would go down again at once.
        if (e.ClickCount != 2 && Cards.SpriteAt(e.GetPosition(Cards))?.Tag is ThirteenCardItemController view && thirteenCardItemControllers.Contains(view) && dealing.TrueForAll(static r => r.Ended))
        {
            PressCard(view.item!);
        }
    }

    private void OnSelectCard(ThirteenCardItemController view)
    {
        if (!CardSelects.Contains(view))
        {
            CardSelects.Add(view);
        }

        MusicManager.PlaySFS(MusicType.ChoosingCardsSFX);
        foreach (var card in new AutoSelection(myCards, [.. Selected], view.item!, LastPlay).Complete(currentType))
        {
            if (ViewOf(card) is { IsSelected: false } other)
            {
                other.Select();
                CardSelects.Add(other);
            }
        }
    }

    private void OnUnSelectCard(ThirteenCardItemController view) => CardSelects.Remove(view);

    private void UnSelectAll()
    {
        CardSelects.ForEach(static v => v.UnSelect());
        CardSelects.Clear();
        ShowFight();
    }

    private ThirteenCardItemController? ViewOf(CustomCard card) => Array.Find(thirteenCardItemControllers, v => v.IsShown && v.item == card);

    private void ReadyHand()
    {
        PressSort();
        CheckTurn();
        TellTurn();
        sortBtn.IsVisible = myCards.Count > 0;
    }

    private void ClearHand()
    {
        HideButtons();
        myCards.Clear();
        cardWasFights.Clear();
        ClearViews();
        if (Api.Room is { IsStartGame: true })
        {
            HideDeck();
        }
        else
        {
            SetDefaultEffectShuffling();
        }
    }

    private void ClearViews()
    {
        CardSelects.Clear();
        Array.ForEach(thirteenCardItemControllers, static v => v.Hide());
    }

    private void ShowHand()
    {
        for (int i = 0; i < FullHand; i++)
        {
            var view = thirteenCardItemControllers[i];
            if (i < myCards.Count)
            {
                view.Item = myCards[i];
                view.Lie(TablePlaces.Hand(i, myCards.Count));
            }
            else
            {
                view.Hide();
            }
        }
    }

    /// <summary>The play button is golden when what is raised can be played.</summary>
    private void ShowFight() => fightBtn.Classes.Set("gold", CardSelects.Count > 0 && PlayKind.Beats([.. Selected], currentType, LastPlay)
        && (!beginsWithThree || Selected.Contains(BeatCheck.ThreeOfSpades)));

    private void DropCards(CustomCard[] cards)
    {
        foreach (var card in cards)
        {
            myCards.Remove(card);
            if (ViewOf(card) is { } view)
            {
                viTriDanh = view.Place;
                CardSelects.Remove(view);
                view.Hide();
            }
        }

        if (cards.Length > 0)
        {
            int i = 0;
            foreach (var view in thirteenCardItemControllers.Where(static v => v.IsShown))
            {
                view.Lie(TablePlaces.Hand(i++, myCards.Count), CloseRanks);
            }

            ShowFight();
        }
    }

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
        (hasSendGetMyCardInRoom, hasActed) = (true, true);
        DropCards([.. sent.Intersect(myCards)]);

        // Also what was tapped while the play was under way.
        UnSelectAll();
        if (myCards.Count == 0)
        {
            HideButtons();
        }

        SeatOf(OwnSeat)?.SetTimeBar(0);
    }

    private void OnPassed(RoomErrorCode result)
    {
        Wait(isWaiting: false);
        if (result == RoomErrorCode.Ok)
        {
            hasActed = true;
            MusicManager.StopSFSRemainTime();
            SeatOf(OwnSeat)?.SetTimeBar(0);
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
