using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>As the wire counts them; a tie goes to the higher one.</summary>
public enum CardType : byte
{
    Spade, Clubs, Diamonds, Hearts,
}

/// <summary>As the wire counts them. In play a 2 stands above the ace.</summary>
public enum CardValue : byte
{
    Two = 2, Three, Four, Five, Six, Seven, Eight, Nine, Ten, Jack, Queen, King, Aces,
}

/// <summary>One of the 52 cards; there is one object for each.</summary>
public sealed class CustomCard
{
    private const int SmallWidth = 150;

    private CustomCard(int id)
    {
        CardId = (byte)id;
        CardType = (CardType)(id / CardSet.Ranks);
        CardValue = (CardValue)((id % CardSet.Ranks) + 2);
        Name = Deck.NameOf(CardId);
    }

    /// <summary>By id.</summary>
    public static IReadOnlyList<CustomCard> All { get; } = [.. Enumerable.Range(0, 52).Select(static id => new CustomCard(id))];

    /// <summary>As the wire tells them. What is no card is left out.</summary>
    public static CustomCard[] Read(object?[]? ids) => [.. (ids ?? []).OfType<byte>().Where(static id => id < All.Count).Select(static id => All[id])];

    public byte CardId { get; }
    public CardType CardType { get; }
    public CardValue CardValue { get; }

    /// <summary>As "10H".</summary>
    public string Name { get; }

    /// <summary>Its picture for so many pixels of width: the small one as long as that is sharp, for a deck of large ones takes 30 MB.</summary>
    public string AddressFor(double pixels) => $"card/{(pixels <= SmallWidth ? "half/" : "")}{Name}.webp";

    public bool IsTwo => CardValue == CardValue.Two;

    /// <summary>Compares the values as they are numbered, where a 2 is the lowest. Rules by which a 2 is the highest check for it themselves.</summary>
    public bool IsAbove(CustomCard other) => CardValue > other.CardValue || (CardValue == other.CardValue && CardType > other.CardType);

    public override string ToString() => Name;
}
