using System.Diagnostics;
using System.Globalization;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>Plays hands among computer players as fast as it goes, and looks whether each was played by the rules.</summary>
public static class Simulation
{
    private const long Stake = 100;

    /// <summary>Plays so many hands on one core and tells how it went. True: without a fault.</summary>
    public static bool Run(int hands, TextWriter output, int seed = 1)
    {
        var random = new Random(seed);
        CardPlayer[] players = [.. Enumerable.Range(0, CardSet.Suits).Select(i => new CardPlayer(random, Temperament.All[i % Temperament.All.Count]))];
        var time = new Stopwatch();
        int faults = 0;
        for (int i = 0; i < hands; i++)
        {
            var setup = RandomSetup(random);
            try
            {
                time.Start();
                var hand = Play(setup, view => players[view.Seat].Choose(view));
                time.Stop();
                Check(HandRecord.Of(hand));
            }
            catch (Exception e) when (e is InvalidDataException or InvalidOperationException)
            {
                time.Stop();
                faults++;
                output.WriteLine($"Hand {i + 1} of seed {seed}: {e.Message}");
            }
        }

        output.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{hands} hands, {hands / time.Elapsed.TotalSeconds:0} a second on one core, {faults} faults"));
        return faults == 0;
    }

    /// <summary>Any hand that may come up: each mode, two to four players at any seats, some of them nearly broke.</summary>
    public static HandSetup RandomSetup(Random random)
    {
        var mode = (ThirteenCardGameMode)random.Next(3);
        byte[] seats = [0, 1, 2, 3];
        random.Shuffle(seats);
        int count = mode == ThirteenCardGameMode.AnnihilationMode ? 2 : random.Next(2, seats.Length + 1);
        return new()
        {
            Mode = mode,
            IsRank = mode == ThirteenCardGameMode.BasicMode && random.Next(3) == 0,
            Stake = Stake,
            LastWinner = random.Next(2) == 0 ? null : seats[0],
            Players = [.. seats[..count].Order().Select(seat => new HandPlayer(seat, random.Next(4) == 0 ? random.Next((int)Stake * 3) : Stake * 100))],
            Deck = Deck.Shuffle(random),
            TsStart = random.Next(),
        };
    }

    /// <summary>Plays one hand to its end. No cards are a pass; null lets the time run out.</summary>
    public static Hand Play(HandSetup setup, Func<HandView, CardSet?> choose)
    {
        var hand = new Hand(setup);
        while (hand.Result == null)
        {
            byte seat = hand.Turn;
            if (seat == Hand.NoSeat || choose(hand.ViewOf(seat)) is not { } cards)
            {
                hand.Advance(hand.Deadline);
                continue;
            }

            long now = hand.TurnEnd - SharedRules.TurnTime;
            var answer = cards.IsEmpty ? hand.Pass(seat, now) : hand.Play(seat, cards, now);
            if (answer.Code != RoomErrorCode.Ok)
            {
                throw new InvalidOperationException($"{cards} on {hand.ToBeat.Cards}: {answer.Code}");
            }
        }

        return hand;
    }

    /// <summary>
    /// Plays a hand again and throws at anything that can't be: cards from nowhere, a play that doesn't beat the last one, coins made
    /// or lost, more paid than a player holds.
    /// </summary>
    public static void Check(HandRecord record)
    {
        var held = record.Setup.Players.Select((p, i) => (p.Seat, Cards: CardsOf(record.Setup.Deck.AsSpan(i * Deck.HandSize, Deck.HandSize)))).ToDictionary();
        var money = record.Setup.Players.ToDictionary(static p => p.Seat, static p => p.Money);
        var onTable = default(Combination);
        record.Replay((_, news) =>
        {
            foreach (var item in news)
            {
                switch (item)
                {
                    case HandUpdate { Plays: [.., var play] } when play.Cards != onTable.Cards:
                        Require(held[play.Seat].Contains(play.Cards) && Combination.Of(play.Cards).Beats(onTable), $"{play.Cards} can't be played on {onTable.Cards}");
                        held[play.Seat] -= play.Cards;
                        onTable = Combination.Of(play.Cards);
                        break;
                    case HandUpdate { Plays.Count: 0 }:
                        onTable = default;
                        break;
                    case TwoBeaten two:
                        money[two.Loser] -= two.Amount;
                        money[two.Winner] += two.Amount;
                        break;
                }
            }
        });

        Require(CardsOf(record.Setup.Deck) == CardSet.All, "The deck isn't whole");
        Require(record.Result.Seats.All(s => s.Cards == held[s.Seat]), "Somebody holds other cards than he should");
        Require(record.Result.Seats.Sum(static s => s.Change) == 0, "Coins were made or lost");
        Require(record.Result.Seats.All(s => money[s.Seat] + s.Change >= 0), "Somebody paid more than he holds");
    }

    private static CardSet CardsOf(ReadOnlySpan<byte> ids) => CardSet.TryRead(ids.ToArray(), out var cards) ? cards : throw new InvalidDataException("A card is there twice");

    private static void Require(bool holds, string fault)
    {
        if (!holds)
        {
            throw new InvalidDataException(fault);
        }
    }
}
