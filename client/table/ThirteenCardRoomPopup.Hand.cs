using Avalonia;
using Avalonia.Input;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The hand: its deal, the turns and the plays on the table, and what the player does about them.</summary>
public partial class ThirteenCardRoomPopup
{
    private const int FullHand = 13;
    private const double TIMER_CAN_FIGHT = 15;
    private const double TIMER_FLY_ANIMATION = 0.3;
    private const double TIMER_DISPLAY_ANIMATION = 3.5;
    private const double BetweenCards = 0.2;
    private const double CardFlight = 0.4;
    private const double AfterDeal = 1;
    private const double DecoTime = 2;
    private const double SortTime = 0.2;
    private const double CloseRanks = 0.15;
    private const double PingTime = 0.2;
    private const double LastSeconds = 5;
    private const double TooLate = 0.5;
    private const double TurnNotice = 2.5;

    /// <summary>How large a play begins that comes from another seat.</summary>
    private const double SmallPlay = 0.6;
    private static readonly CustomCard[] NoPlay = [];

    private readonly List<CustomCard> myCards = [];
    private readonly List<ThirteenCardItemController> CardSelects = [];
    private readonly List<DisplayCardInTableController> displayCardInTableShows = [];
    private readonly List<Routine> dealing = [];
    private readonly Sprite[] arrayCardsDeco = new Sprite[SeatCount];
    private readonly ThirteenCardEffectDealingController[] arrayGroupCardEffect = new ThirteenCardEffectDealingController[SeatCount];
    private List<CustomCardUpgrade> cardWasFights = [];
    private ThirteenCardItemController[] thirteenCardItemControllers = [];
    private byte currentPlayerIdTurn;
    private long currentPlayerTimerTurn;
    private ThirteenType currentType;
    private byte playerCountInThisGame;
    private Point viTriDanh;
    private int sortTypeId;
    private double nextTimerUpdatePing;
    private bool hasShow45SFX;
    private bool hasShow46SFX;
    private bool hasSendGetMyCardInRoom;
    private bool isSetDefaultShuffling;
    private bool isInHand;
    private long toldTurn;
    private Tween? hint;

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

    private void MakeHand()
    {
        for (int i = 0; i < SeatCount; i++)
        {
            arrayCardsDeco[i] = Cards.Add(new Sprite(Art.Of("card/half/back-red.webp"))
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

    private void OnCardsPressed(object? sender, PointerPressedEventArgs e)
    {
        if (Cards.SpriteAt(e.GetPosition(Cards))?.Tag is ThirteenCardItemController view && thirteenCardItemControllers.Contains(view) && dealing.TrueForAll(static r => r.Ended))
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

    private void SetDefaultEffectShuffling()
    {
        isSetDefaultShuffling = true;
        SetStateGroupEffect(false);
        foreach (var card in arrayCardsDeco)
        {
            card.IsVisible = true;
        }
    }

    private void HideDeck() => Array.ForEach(arrayCardsDeco, static c => c.IsVisible = false);

    /// <summary>Ends a deal that is under way, or makes room for one.</summary>
    private void SetStateGroupEffect(bool isTrue)
    {
        dealing.ForEach(static r => r.Dispose());
        dealing.Clear();
        if (!isTrue)
        {
            Array.ForEach(arrayGroupCardEffect, static s => s?.Hide());
        }
    }

    private void StartEffectShuffling()
    {
        SetDefaultEffectShuffling();
        isSetDefaultShuffling = false;
        if (!IsLive)
        {
            return;
        }

        int numPlayer = 0;
        for (int i = 0; i < SeatCount; i++)
        {
            bool isOwn = i == 0 && !IsLooker;
            if (!isOwn && thirteenCardPlayerControllers[i].Item != null)
            {
                dealing.Add(Run(arrayGroupCardEffect[i].StartEffect(ShowCounts)));
            }

            numPlayer += thirteenCardPlayerControllers[i].Item != null ? 1 : 0;
        }

        if (isInHand)
        {
            dealing.Add(Run(IEShowMyCard()));
        }

        Run(IEHideCardDeco(numPlayer));
    }

    private void ShowCounts()
    {
        HideDeck();
        foreach (var seat in thirteenCardPlayerControllers.Where(static s => s is { Item: not null, IsLooker: false }))
        {
            seat.SetActiveRemainCard(true);
        }
    }

    private IEnumerable<Wait> IEHideCardDeco(int numPlayer)
    {
        for (int i = 0; i < numPlayer; i++)
        {
            yield return DecoTime / numPlayer;
            arrayCardsDeco[^(i + 1)].IsVisible = false;
        }
    }

    private IEnumerable<Wait> IEShowMyCard()
    {
        for (int i = 0; i < myCards.Count; i++)
        {
            var view = thirteenCardItemControllers[i];
            view.Item = myCards[i];
            view.Lie(TablePlaces.Hand(i, myCards.Count));
            view.Put(TablePlaces.Middle.X, TablePlaces.Middle.Y, 45, 0.72);
            view.FlyHome(CardFlight);
            yield return BetweenCards;
        }

        ShowCounts();
        yield return AfterDeal;

        // The hand can be used from here on.
        dealing.Clear();
        ReadyHand();
    }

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

    /// <summary>The play button is golden when what is raised can be played.</summary>
    private void ShowFight()
    {
        bool beats = CardSelects.Count > 0 && PlayKind.Beats([.. Selected], currentType, LastPlay);
        fightBtn.Classes.Set("gold", beats);
        fightBtn.Classes.Set("green", !beats && CardSelects.Count > 0);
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
        ReadTurn(data);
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
        YourTurn.SetSkin(LocalizationManager.GetSkinName("your-turn"));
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

    /// <summary>However often it is tried: what still waits to be read is forgotten.</summary>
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
                Box("popup_error_title", "popup_outtable_error");
                break;
            case RoomErrorCode.RoomNotExists:
                FloatingTextController.ShowFloatingText("popup_general_invalid_table");
                break;
            case RoomErrorCode.RoomNotStart:
                Box("popup_error_title", "popup_table_play_error");
                break;
            case RoomErrorCode.NotMyTurn when isPlay:
                Box("popup_notification_title", "popup_outofturn_error");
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

    private static void Box(string title, string text) => PopupManager.MessageBox(LocalizationManager.GetText(title), LocalizationManager.GetText(text), true);

    /// <summary>One play on the table.</summary>
    private readonly record struct CustomCardUpgrade(CustomCard[] customCards, byte playerId);
}

public sealed partial class IngameManager
{
    /// <summary>False while the hand of a table to which the player came back runs: it is not dealt again.</summary>
    public bool isCanStartAnimShuffling { get; set; } = true;
}
