using System.Numerics;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Velmora.Protocol;

/// <summary>
/// Some of the 52 cards, as one bit each. The bits stand in the order of strength (3 to ace, then 2; among equals spades, clubs,
/// diamonds, hearts), so that the highest bit is the strongest card.
/// </summary>
[JsonConverter(typeof(CardSetConverter))]
public readonly record struct CardSet(ulong Bits)
{
    public const int Suits = 4;
    public const int Ranks = 13;

    /// <summary>The ranks as they count here: from 0 for a 3 to 12 for a 2.</summary>
    public const int Two = 12;

    public static readonly CardSet All = new((1UL << (Suits * Ranks)) - 1);
    public static readonly CardSet Twos = OfRank(Two);
    public static readonly CardSet ThreeOfSpades = new(1);

    private const ulong LowestOfEach = 0x1111111111111;

    public int Count => BitOperations.PopCount(Bits);
    public bool IsEmpty => Bits == 0;
    public CardSet Lowest => new(Bits & (~Bits + 1));
    public CardSet Highest => IsEmpty ? default : new(1UL << (63 - BitOperations.LeadingZeroCount(Bits)));
    public int LowestRank => BitOperations.TrailingZeroCount(Bits) / Suits;
    public int HighestRank => BitOperations.Log2(Bits) / Suits;

    /// <summary>How many cards there are of each rank, in the four bits of that rank.</summary>
    public ulong Counts => (Bits & LowestOfEach) + ((Bits >> 1) & LowestOfEach) + ((Bits >> 2) & LowestOfEach) + ((Bits >> 3) & LowestOfEach);

    public static CardSet operator |(CardSet a, CardSet b) => new(a.Bits | b.Bits);
    public static CardSet operator &(CardSet a, CardSet b) => new(a.Bits & b.Bits);
    public static CardSet operator -(CardSet a, CardSet b) => new(a.Bits & ~b.Bits);

    public static CardSet OfRank(int rank) => new(0xFUL << (rank * Suits));

    /// <summary>The card with this id, as clients know it: suit x 13 + value - 2, where the ace is 14.</summary>
    public static CardSet Of(byte id) => new(1UL << ((((id % Ranks) + Two) % Ranks * Suits) + (id / Ranks)));

    /// <summary>The lowest bit of each rank that has at least so many cards.</summary>
    public ulong RanksWith(int count) => ((Counts + ((ulong)(8 - count) * LowestOfEach)) >> 3) & LowestOfEach;

    /// <summary>
    /// The lowest bit of each rank from which on so many ranks follow one another, each with at least so many cards. A 2 follows nothing.
    /// </summary>
    public ulong RunsOf(int ranks, int count)
    {
        ulong run = (ranks == 1 ? this : this - Twos).RanksWith(count);
        for (int i = 1; i < ranks; i++)
        {
            run &= run >> Suits;
        }

        return run;
    }

    /// <summary>Cards that a client names. False: one of them doesn't exist or is named twice.</summary>
    public static bool TryRead(IEnumerable<byte> ids, out CardSet cards)
    {
        cards = default;
        foreach (byte id in ids)
        {
            if (id >= Suits * Ranks || cards.Contains(Of(id)))
            {
                return false;
            }

            cards |= Of(id);
        }

        return true;
    }

    public bool Contains(CardSet cards) => (cards.Bits & ~Bits) == 0;

    /// <summary>The ids, the strongest card last: so clients expect the cards of a play.</summary>
    public byte[] ToIds()
    {
        byte[] ids = new byte[Count];
        ulong rest = Bits;
        for (int i = 0; i < ids.Length; i++, rest &= rest - 1)
        {
            int strength = BitOperations.TrailingZeroCount(rest);
            ids[i] = (byte)((strength % Suits * Ranks) + (((strength / Suits) + 1) % Ranks));
        }

        return ids;
    }

    /// <summary>As people write cards: "3S 10C QD 2H" are spades, clubs, diamonds and hearts.</summary>
    public override string ToString() => string.Join(' ', ToIds().Select(Deck.NameOf));

    /// <summary>Throws a <see cref="FormatException"/> that tells what is no card, or is there twice.</summary>
    public static CardSet Parse(string text) => TryRead(Deck.Read(text), out var cards) ? cards : throw new FormatException($"A card is there twice: {text}");
}

public sealed class CardSetConverter : JsonConverter<CardSet>
{
    public override CardSet Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options) => CardSet.Parse(reader.GetString() ?? "");
    public override void Write(Utf8JsonWriter writer, CardSet value, JsonSerializerOptions options) => writer.WriteStringValue(value.ToString());
}
