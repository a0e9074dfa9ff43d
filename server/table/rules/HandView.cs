using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>A hand as the player at one seat sees it: no other way leads from here to the cards of the others.</summary>
public readonly struct HandView
{
    private readonly Hand hand;

    internal HandView(Hand hand, byte seat) => (this.hand, Seat) = (hand, seat);

    public byte Seat { get; }
    public ThirteenCardGameMode Mode => hand.Setup.Mode;
    public CardSet Cards => hand.Cards(Seat);
    public Combination ToBeat => hand.ToBeat;

    /// <summary>What the others may hold, or nobody.</summary>
    public CardSet Unseen => CardSet.All - hand.Played - Cards;
    public bool NeedsThreeOfSpades => hand.NeedsThreeOfSpades;

    /// <summary>How many cards somebody still holds who can play them.</summary>
    public int CountOf(byte seat) => hand.State(seat) is EndTurnState.BOLUOT or EndTurnState.DANGDANH ? hand.Cards(seat).Count : 0;
}
