namespace Velmora.Server;

/// <summary>Decides what a computer player does. It knows only what a player at that seat can see.</summary>
public sealed class CardPlayer(Random random)
{
    /// <summary>The cards to play, or none to pass.</summary>
    public CardSet Choose(HandView view) => view.ToBeat.Type == Velmora.Protocol.ThirteenType.None ? view.Cards.Lowest : default;

    /// <summary>Milliseconds that a person would think about it; 0 with a pace of 0.</summary>
    public int ThinkingTime(HandView view, double pace) => (int)(random.Next(800, 2500) * pace);
}
