using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Whether selected cards can be played, by the same rule as the server's.</summary>
public static class PlayKind
{
    /// <summary>True when the cards can be played: on a free table any combination, else one that beats the play.</summary>
    public static bool Beats(IEnumerable<CustomCard> cards, ThirteenType type, IEnumerable<CustomCard> play) =>
        Combination.Of(SetOf(cards)).Beats(type == ThirteenType.None ? default : Combination.Of(SetOf(play)));

    private static CardSet SetOf(IEnumerable<CustomCard> cards) => cards.Aggregate(default(CardSet), static (set, card) => set | CardSet.Of(card.CardId));
}
