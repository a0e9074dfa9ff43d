using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>Who owes whom how much. Debts are counted in halves of the stake, and nobody pays more than he holds.</summary>
public static class Payments
{
    /// <summary>By how much a ranked hand changes the energy.</summary>
    public const int RankedEnergy = -2;

    private static readonly CardSet Red = CardSet.Of(26) | CardSet.Of(39);

    /// <summary>What one player owes after a hand, and to which place.</summary>
    /// <param name="dealt">The players of the hand, of whom some may be locked.</param>
    /// <param name="cards">Those that the player still holds.</param>
    public static (int Halves, int To) Debt(HandSetup setup, int dealt, int locked, int place, int cards) => (setup.Mode, place) switch
    {
        (_, 0) => (0, 0),
        (_, HandPlace.Unplaced) => (4, 0),
        (ThirteenCardGameMode.AnnihilationMode, _) => (2, 0),
        (ThirteenCardGameMode.CardCountMode, HandPlace.Locked) => (2 * 2 * Deck.HandSize, 0),
        (ThirteenCardGameMode.CardCountMode, _) => (2 * cards, 0),
        (_, HandPlace.Locked) => (4, 0),
        _ => (dealt, locked, place) switch
        {
            (4, 0, 3) => (2, 0),
            (4, <= 1, 2) => (1, 1),
            (3, 0, 1) => (1, 0),
            (3, 0, 2) => (2, 0),
            (2, _, _) => (2, 0),
            _ => (0, 0),
        },
    };

    /// <summary>What it costs to have these 2s beaten: red ones twice as much as black ones.</summary>
    public static int DebtForTwos(CardSet twos) => twos.Count + (twos & Red).Count;

    public static long Amount(int halves, long stake, long money) => (long)Int128.Clamp((Int128)stake * halves / 2, 0, Math.Max(0, money));

    /// <summary>By how much a ranked hand changes the rating.</summary>
    public static int Rating(int dealt, int locked, int place) => (dealt, locked, place) switch
    {
        (_, _, 0) => 25,
        (_, _, HandPlace.Locked) => -30,
        (4, _, 1) => 10,
        (4, _, 2) or (3, 0, 1) => -10,
        (3, _, 1) => 0,
        _ => -25,
    };
}
