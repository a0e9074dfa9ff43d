using System.Security.Cryptography;

namespace Velmora.Protocol;

/// <summary>
/// The 52 ids in the order of the deal: the first 13 for the player at the lowest seat, the next 13 for the one after, and so on.
/// </summary>
public static class Deck
{
    public const int HandSize = 13;

    private const string Values = "2 3 4 5 6 7 8 9 10 J Q K A";
    private const string Suits = "SCDH";

    private static readonly string[] Names = [.. Suits.SelectMany(static suit => Values.Split(' ').Select(value => value + suit))];

    public static string NameOf(byte id) => Names[id];

    /// <summary>Ids of cards written as in <see cref="CardSet.ToString"/>, in the given order.</summary>
    public static byte[] Read(string names) => [.. names.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(ReadCard)];

    /// <summary>Without a source of chance nobody can foretell the cards; with a seeded one they come again.</summary>
    public static byte[] Shuffle(Random? random = null)
    {
        byte[] deck = [.. Enumerable.Range(0, Names.Length).Select(static id => (byte)id)];
        if (random == null)
        {
            RandomNumberGenerator.Shuffle<byte>(deck);
        }
        else
        {
            random.Shuffle(deck);
        }

        return deck;
    }

    /// <summary>
    /// A deck stacked by hand, to look at something on purpose. Each line names cards of one player, the lowest seat first: up to 13,
    /// as in "3S 10C QD 2H" (spades, clubs, diamonds, hearts), dealt in this order. The shuffle fills what is missing; a line with only a
    /// dash leaves a player to chance. Empty lines and what follows a # don't count.
    /// </summary>
    public static byte[] Stack(string text, Random? random = null)
    {
        byte[]?[] hands = [.. text.Split('\n').Select(static line => line.Split('#')[0].Trim()).Where(static line => line.Length > 0).Select(ReadHand)];
        var named = hands.SelectMany(static hand => hand!).ToArray();
        if (hands.Length > CardSet.Suits || !CardSet.TryRead(named, out var taken))
        {
            throw new FormatException("A stacked deck has at most four hands and each card once.");
        }

        var rest = new Queue<byte>(Shuffle(random).Where(id => !taken.Contains(CardSet.Of(id))));
        return [.. Enumerable.Range(0, CardSet.Suits).SelectMany(i => Fill(hands.ElementAtOrDefault(i) ?? [], rest))];
    }

    private static byte[] Fill(byte[] hand, Queue<byte> rest) => [.. hand, .. Enumerable.Range(0, HandSize - hand.Length).Select(_ => rest.Dequeue())];

    private static byte[] ReadHand(string line)
    {
        byte[] hand = line == "-" ? [] : Read(line);
        return hand.Length <= HandSize ? hand : throw new FormatException($"These are more than {HandSize} cards: {line}");
    }

    private static byte ReadCard(string name) =>
        Array.IndexOf(Names, name.ToUpperInvariant()) is >= 0 and int id ? (byte)id : throw new FormatException($"There is no card {name}.");
}
