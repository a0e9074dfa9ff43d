using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>
/// The hand that is played at the table, as the player has it before him: what the server has told of it, and what he has raised for his next play.
/// It knows no screen. The server judges what is played; here stands what can be said before it is asked.
/// </summary>
/// <param name="ownSeat">None for somebody who watches.</param>
/// <param name="hasWonLast">For who comes back to a hand.</param>
public sealed class LiveHand(byte? ownSeat, bool hasWonLast = false)
{
    private List<CustomCard> myCards = [];
    private readonly List<CustomCard> cardSelects = [];
    private int sortTypeId;
    private int lateTurns;
    private bool hasActed;

    /// <summary>The cards that the player holds, as they lie.</summary>
    public IReadOnlyList<CustomCard> MyCards => myCards;

    /// <summary>The raised ones, in the order in which they were.</summary>
    public IReadOnlyList<CustomCard> CardSelects => cardSelects;

    /// <summary>The plays on the table, the oldest first.</summary>
    public IReadOnlyList<CustomCardUpgrade> cardWasFights { get; private set; } = [];

    /// <summary>Whose turn it is, by the seat.</summary>
    public byte currentPlayerIdTurn { get; private set; } = byte.MaxValue;

    /// <summary>When that turn ends, by the server's clock.</summary>
    public long currentPlayerTimerTurn { get; private set; }

    /// <summary>What must be beaten; nothing for who leads.</summary>
    public ThirteenType currentType { get; private set; }

    /// <summary>How many were dealt in.</summary>
    public byte playerCountInThisGame { get; private set; }

    /// <summary>How many cards each seat holds, by the seat's number; null for one that is not in the hand. Nobody's are told while the hand is dealt.</summary>
    public IReadOnlyList<byte?>? CardCounts { get; private set; }

    public IReadOnlyList<EndTurnState> States { get; private set; } = [];

    /// <summary>How the last hand ended, by the seat's number; null for one that was not in it.</summary>
    public IReadOnlyList<SeatEnd?> Results { get; private set; } = [];

    /// <summary>The player won the last hand here, and begins the next one with any cards.</summary>
    public bool HasWonLast { get; private set; } = hasWonLast;

    /// <summary>The player was dealt in.</summary>
    public bool IsInHand { get; private set; }

    public bool IsMyTurn => currentPlayerIdTurn == ownSeat;

    /// <summary>The player let his turns run out: the server plays for him, until he shows that he is there.</summary>
    public bool IsAway => lateTurns >= SharedRules.LateTurnsOfAway;

    /// <summary>What is raised may be played.</summary>
    public bool CanFight => cardSelects.Count > 0 && PlayKind.Beats(cardSelects, currentType, LastPlay) && (!BeginsWithThree || cardSelects.Contains(BeatCheck.ThreeOfSpades));

    /// <summary>Who leads can't pass.</summary>
    public bool CanEndTurn => currentType != ThirteenType.None;

    /// <summary>The player holds nothing that beats the table.</summary>
    public bool MustEndTurn => CanEndTurn && !BeatCheck.CanBeat(myCards, currentType, LastPlay);

    /// <summary>The player begins because of the 3 of spades: the first play must hold it.</summary>
    private bool BeginsWithThree => IsMyTurn && !HasWonLast && myCards.Contains(BeatCheck.ThreeOfSpades) && CardCounts?.All(static c => c is null or Deck.HandSize) != false;

    private CustomCard[] LastPlay => cardWasFights is [.., var last] ? last.customCards : [];

    /// <summary>A hand is dealt, or one that runs already is told to who comes, or comes back.</summary>
    public void Start(CustomParameter data)
    {
        cardSelects.Clear();
        myCards = [.. CustomCard.Read(data.GetObjects(RoomKey.Cards))];
        IsInHand = data.ContainsKey(RoomKey.Cards);
        ReadTable(data);
        playerCountInThisGame = data.GetByte(RoomKey.DealtPlayers, playerCountInThisGame);
        (sortTypeId, lateTurns, hasActed) = (HandOrder.GroupsFirst, 0, false);
    }

    /// <summary>Somebody has played or passed, or his time was over.</summary>
    /// <returns>A turn of the player's own is over.</returns>
    public bool Update(CustomParameter data)
    {
        var (wasMyTurn, hadToBeat) = (IsMyTurn, CanEndTurn);
        ReadTable(data);
        States = [.. (data.GetObjects(RoomKey.States) ?? []).Select(static s => s is byte known ? (EndTurnState)known : EndTurnState.DANGXEM)];

        // Who comes while the hand runs was not told at its start.
        playerCountInThisGame = (byte)States.Count(static s => s != EndTurnState.DANGXEM);

        // What lies on the table, or was played for the player, is not in his hand: also when the answer to his own play was lost.
        Drop(cardWasFights.Where(p => p.playerId == ownSeat).SelectMany(static p => p.customCards));
        Drop(CustomCard.Read([data.GetByte(RoomKey.AutoCard, byte.MaxValue)]));

        // Who was the last to pass may lead at once: that is another turn.
        bool isOver = wasMyTurn && (!IsMyTurn || (hadToBeat && !CanEndTurn));
        if (isOver)
        {
            cardSelects.Clear();
            lateTurns = hasActed ? 0 : lateTurns + 1;
            hasActed = false;
        }

        return isOver;
    }

    /// <summary>The hand is over. What the player has won counts for the next one.</summary>
    public void End(CustomParameter data)
    {
        playerCountInThisGame = data.GetByte(RoomKey.DealtPlayers, playerCountInThisGame);
        Results = SeatEnd.Read(data.GetObjects(RoomKey.Results));
        HasWonLast = ownSeat is { } own && Results.ElementAtOrDefault(own)?.Place == 0;
        (cardWasFights, IsInHand) = ([], false);
        myCards.Clear();
        cardSelects.Clear();
    }

    /// <summary>Raises a card, and with it what it may belong to.</summary>
    public void OnSelectCard(CustomCard card)
    {
        cardSelects.Add(card);
        var more = new AutoSelection(myCards, cardSelects, card, LastPlay).Complete(currentType);
        cardSelects.AddRange(more.Except(cardSelects).ToArray());
    }

    public void OnUnSelectCard(CustomCard card) => cardSelects.Remove(card);

    public void UnSelectAll() => cardSelects.Clear();

    /// <summary>Lays the cards in the next order.</summary>
    public void Sort()
    {
        cardSelects.Clear();
        sortTypeId = HandOrder.Next(sortTypeId);
        myCards = HandOrder.Sort(myCards, sortTypeId);
    }

    /// <summary>The server has taken the player's play.</summary>
    public void OnFought(IReadOnlyCollection<CustomCard> sent)
    {
        hasActed = true;
        Drop(sent);

        // Also what was tapped while the play was under way.
        cardSelects.Clear();
    }

    /// <summary>The server has taken that the player passes.</summary>
    public void OnPassed() => hasActed = true;

    /// <summary>The player shows that he is there.</summary>
    public void Return() => lateTurns = 0;

    private void ReadTable(CustomParameter data)
    {
        currentPlayerIdTurn = data.GetByte(RoomKey.Turn, byte.MaxValue);
        currentPlayerTimerTurn = data.GetLong(RoomKey.TurnEnd);
        currentType = (ThirteenType)data.GetByte(RoomKey.Type);
        cardWasFights = CustomCardUpgrade.Read(data.GetObjects(RoomKey.Plays));
        CardCounts = data.GetObjects(RoomKey.CardCounts)?.Select(static c => c as byte?).ToArray();
    }

    private void Drop(IEnumerable<CustomCard> cards)
    {
        foreach (var card in cards)
        {
            myCards.Remove(card);
            cardSelects.Remove(card);
        }
    }
}
