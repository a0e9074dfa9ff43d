using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>Decides what a computer player does. It knows only what a player at that seat can see.</summary>
public sealed class CardPlayer(Random random, Temperament temperament)
{
    public CardPlayer(Random random)
        : this(random, Temperament.Steady)
    {
    }

    /// <summary>With so few cards left somebody may be out at any moment.</summary>
    private const int Few = 3;

    /// <summary>With more cards than this nobody sees to the end.</summary>
    private const int MostForSight = 9;

    private readonly HandValue value = new(temperament);

    /// <summary>The cards to play, or none to pass.</summary>
    public CardSet Choose(HandView view)
    {
        Span<CardSet> space = stackalloc CardSet[Moves.Most];
        var moves = Moves.Find(view.Cards, view.ToBeat, space);
        var table = new Table(view);
        var best = default(CardSet);
        double most = view.ToBeat.Type == ThirteenType.None ? double.NegativeInfinity : value.Of(view.Cards) + Mood();
        foreach (var move in moves)
        {
            if (view.NeedsThreeOfSpades && !move.Contains(CardSet.ThreeOfSpades))
            {
                continue;
            }

            if (WinsSurely(view.Cards, move, table))
            {
                return move;
            }

            double score = Score(view, move, table) + Mood();
            if (score > most)
            {
                (best, most) = (move, score);
            }
        }

        return best;
    }

    /// <summary>Milliseconds that a person would think, times the pace.</summary>
    public int ThinkingTime(HandView view, double pace) => (int)(random.Next(800, 2500) * pace);

    private double Mood() => temperament.Mood == 0 ? 0 : temperament.Mood * random.NextDouble();

    private double Score(HandView view, CardSet move, Table table)
    {
        double chance = value.Chance(move);
        double score = value.Of(view.Cards - move) + (temperament.Lead * chance);
        if (view.ToBeat.Type == ThirteenType.None)
        {
            score += temperament.Card * move.Count;
        }
        else if (CardSet.Twos.Contains(view.ToBeat.Cards) && Combination.Power(Combination.Of(move).Type) > 0)
        {
            score += temperament.Greed * Payments.DebtForTwos(view.ToBeat.Cards);
        }

        if (view.Cards.Count == Deck.HandSize && view.Mode != ThirteenCardGameMode.AnnihilationMode)
        {
            score += temperament.Lock * (Deck.HandSize - table.Fewest) / Deck.HandSize;
        }

        // Whoever is about to go out must not get a chance to.
        if (table.Fewest <= Few)
        {
            score += temperament.Danger * (move.Count > table.Fewest ? 1 : chance) * (view.ToBeat.Type == ThirteenType.None ? 2 : 1);
        }

        return score;
    }

    /// <summary>After this play nothing can come between: each further one is beaten by nobody, or is the last.</summary>
    private static bool WinsSurely(CardSet hand, CardSet move, Table table)
    {
        var rest = hand - move;
        if (rest.IsEmpty)
        {
            return true;
        }

        if (rest.Count > MostForSight || Moves.CanBeat(table.Unseen, table.Most, move))
        {
            return false;
        }

        if (Combination.Of(rest).Type != ThirteenType.None)
        {
            return true;
        }

        Span<CardSet> space = stackalloc CardSet[Moves.Most];
        foreach (var next in Moves.Find(rest, default, space))
        {
            if (WinsSurely(rest, next, table))
            {
                return true;
            }
        }

        return false;
    }

    /// <summary>What is known of the others.</summary>
    private readonly struct Table
    {
        public Table(HandView view)
        {
            Unseen = view.Unseen;
            Fewest = Deck.HandSize;
            for (byte seat = 0; seat < CardSet.Suits; seat++)
            {
                int count = seat == view.Seat ? 0 : view.CountOf(seat);
                Fewest = count == 0 ? Fewest : Math.Min(Fewest, count);
                Most = Math.Max(Most, count);
            }
        }

        public CardSet Unseen { get; }
        public int Fewest { get; }
        public int Most { get; }
    }
}
