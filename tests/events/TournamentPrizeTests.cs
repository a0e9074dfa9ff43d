/*
 * Checks how a prize table becomes shares and how shares cut a pool into prizes, without a server.
 * Lines of text go through ReadGrid to a grid, Percentages picks the shares for a number of
 * players, and Split divides a pool by them. One test uses the table that ships, the others small
 * tables written in place.
 */
using Velmora.Protocol;
using Xunit;

namespace Velmora.Tests;

public sealed class TournamentPrizeTests
{
    private static readonly string[] Shipped = File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "content", "config", "TournamentParticipantsConfigVersion.csv")).Split('\n');

    [Fact]
    public void Any_number_of_players_shares_the_whole_pool_and_no_place_gets_more_than_a_better_one()
    {
        string[,]? grid = TournamentPrizes.ReadGrid(Shipped);
        for (int players = TournamentPrizes.LeastPlayers; players < 3000; players++)
        {
            float[] shares = TournamentPrizes.Percentages(grid, players)!;
            // Small pools leave much of the sum to rounding, and 5,000,000,001 doesn't fit in 32
            // bits; the prizes must add up exactly in both cases.
            foreach (long pool in new[] { 0, 7, 53, 7_650_003, 5_000_000_001 })
            {
                long[] prizes = TournamentPrizes.Split(pool, shares);
                Assert.Equal((players, pool), (players, prizes.Sum()));
                Assert.Equal(prizes.OrderDescending(), prizes);
            }
        }
    }

    [Theory]
    [InlineData(50, 10, "30 20")]
    [InlineData(100, 10, "30 20")]
    [InlineData(101, 10, "25 15")]
    [InlineData(999, 40, "20 10 10")]
    [InlineData(1000, 40, "20 10 10")]
    [InlineData(1001, 40, "10")]
    public void The_number_of_players_chooses_a_column_and_how_many_are_paid(int players, int places, string percentages)
    {
        // A header cell is the highest number of players for its column: 100 still reads the
        // first, 101 the second, and 1001 falls to More. There TakeWhile stops at the zero, so
        // only "10" is told.
        string[] table = ["Rank,100,300,1000,More", ",,,,", "1,0.3,0.25,0.2,0.1", "2,0.2,0.15,0.1,0", "3,0,0,0.1,0.5", .. Enumerable.Repeat("9,0,0,0,0", 37)];
        float[] shares = TournamentPrizes.Percentages(TournamentPrizes.ReadGrid(table), players)!;
        Assert.Equal((places, percentages), (shares.Length, string.Join(' ', shares.TakeWhile(static s => s > 0).Select(static s => (int)Math.Round(s)))));
    }

    [Fact]
    public void A_table_that_makes_no_sense_shares_nothing()
    {
        Assert.Null(TournamentPrizes.Percentages(TournamentPrizes.ReadGrid(["a,b", "1,2,3"]), 50));
        Assert.Null(TournamentPrizes.Percentages(TournamentPrizes.ReadGrid([""]), 50));
        Assert.Null(TournamentPrizes.Percentages(TournamentPrizes.ReadGrid(["Rank,50,More"]), 100));
        // A blank row under a proper header gives shares of zero, not null.
        Assert.All(TournamentPrizes.Percentages(TournamentPrizes.ReadGrid(["Rank,50,More", ",,"]), 50)!, static s => Assert.Equal(0, s));
    }
}
