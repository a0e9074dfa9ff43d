using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>Decides what a computer player does. It knows only what a player at that seat can see.</summary>
public sealed class CardPlayer(Random random, Temperament temperament)
{
    /// <summary>With more cards than this nobody sees to the end.</summary>
    private const int MostForSight = 9;

    private readonly HandValue value = new(temperament);

    /// <summary>The cards to play, or none to pass.</summary>
    public CardSet Choose(HandView view)
    {
        Span<CardSet> space = stackalloc CardSet[Moves.Most];
        var moves = Moves.Find(view.Cards, view.ToBeat, space);
        var table = new Table(view);
        value.See(table.Unseen);
        var best = default(CardSet);
        double most = view.ToBeat.Type == ThirteenType.None ? double.NegativeInfinity : value.Of(view.Cards) - Danger(view.ToBeat.Cards, table) - (table.IsDuel ? temperament.Duel : 0) + Mood();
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

    /// <summary>Milliseconds that a person would think, times the pace. Whoever can't play sees that soon.</summary>
    public int ThinkingTime(HandView view, double pace)
    {
        Span<CardSet> space = stackalloc CardSet[Moves.Most];
        bool canPlay = Moves.Find(view.Cards, view.ToBeat, space).Length > 0;
        return (int)(random.Next(800, canPlay ? 2500 : 1400) * pace);
    }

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

        return score - Danger(move, table);
    }

    /// <summary>Whoever has as many cards as lie on the table may beat them and be out.</summary>
    private double Danger(CardSet play, Table table) => table.IsThereWith(play.Count) ? temperament.Danger * (1 - value.HeightOf(play)) / play.Count : 0;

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
        private readonly int counts;

        public Table(HandView view)
        {
            Unseen = view.Unseen;
            Fewest = Deck.HandSize;
            int others = 0;
            for (byte seat = 0; seat < CardSet.Suits; seat++)
            {
                int count = seat == view.Seat ? 0 : view.CountOf(seat);
                Fewest = count == 0 ? Fewest : Math.Min(Fewest, count);
                Most = Math.Max(Most, count);
                counts |= 1 << count;
                others += count == 0 ? 0 : 1;
            }

            IsDuel = others == 1;
        }

        public CardSet Unseen { get; }
        public int Fewest { get; }
        public int Most { get; }

        /// <summary>One opponent is left: whoever passes gives the lead away, and nobody else takes it back.</summary>
        public bool IsDuel { get; }

        /// <summary>Somebody has just so many cards.</summary>
        public bool IsThereWith(int count) => (counts & (1 << count)) != 0;
    }
}
