using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>What comes of a play, a pass or a turn that ran out. Refused: nothing changed, nothing happened.</summary>
public readonly record struct HandAnswer(RoomErrorCode Code, IReadOnlyList<HandNews> News);

/// <summary>Something that everybody at the table sees. News come in the order in which they are to be told.</summary>
public abstract record HandNews;

/// <summary>How the table stands: a whole picture, not a difference.</summary>
/// <param name="Turn">The seat on turn, or <see cref="Hand.NoSeat"/>.</param>
/// <param name="Type">What is to be beaten; none is a free lead.</param>
/// <param name="Plays">Those of the running trick, the oldest first.</param>
/// <param name="Counts">By seat: the cards left; null for a player who is out of cards or not in this hand.</param>
/// <param name="States">By seat; null for a seat that is not in this hand.</param>
/// <param name="Auto">The card that the clock played for the seat, which only that seat's player is told.</param>
public sealed record HandUpdate(
    byte Turn, long TurnEnd, ThirteenType Type, IReadOnlyList<HandPlay> Plays, IReadOnlyList<byte?> Counts, IReadOnlyList<EndTurnState?> States, AutoPlay? Auto) : HandNews;

/// <summary>Cards on the table and who played them.</summary>
public readonly record struct HandPlay(byte Seat, CardSet Cards);

/// <summary>A card that the clock played.</summary>
public readonly record struct AutoPlay(byte Seat, byte Card);

/// <summary>A special combination beat one or more 2s, which is paid at once.</summary>
/// <param name="Amount">What the loser pays the winner.</param>
/// <param name="PigSkins">What the winner gets on top, from nobody.</param>
public sealed record TwoBeaten(byte Loser, byte Winner, long Amount, int PigSkins) : HandNews;

/// <summary>The hand is over.</summary>
/// <param name="IsWhite">Won before a card was played.</param>
/// <param name="Seats">Those who were dealt in, the lowest seat first.</param>
public sealed record HandResult(bool IsWhite, IReadOnlyList<SeatResult> Seats) : HandNews
{
    public byte Winner => Seats.First(static s => s.Place == 0).Seat;
}

/// <summary>How the hand ended for one player.</summary>
/// <param name="Place">0 to 3; <see cref="HandPlace.Unplaced"/> or <see cref="HandPlace.Locked"/>.</param>
/// <param name="Change">Coins or chips, without what beaten 2s cost or brought.</param>
/// <param name="Cards">Those still held.</param>
/// <param name="Rating">Only in ranked hands, like the energy.</param>
public readonly record struct SeatResult(byte Seat, int Place, long Change, CardSet Cards, int? Rating, int? Energy);
