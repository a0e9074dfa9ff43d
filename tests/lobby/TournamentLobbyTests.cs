/*
 * Pins down what TournamentState.At offers for a moment, a number of registrations and a stock of
 * chips, by flattening title, look, step and clock into one line per row.
 */
using Avalonia.Headless.XUnit;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Xunit;

namespace Velmora.Tests;

public sealed class TournamentLobbyTests
{
    /// <summary>
    /// The rows sit on the edges of these times: registration is open at 100 itself and closed at
    /// 250 itself, while the summary still holds at 350 and is gone at 351. Chips have an edge too:
    /// 10 still play, 9 do not.
    /// </summary>
    private static readonly EventTimes Times = new(Watch: 100, Start: 200, LastEntry: 250, Stop: 300, Final: 350);

    /// <summary>The button's text, look and way, and what the clock counts to.</summary>
    [Theory]
    [InlineData(99, int.MaxValue, 0, "tournament_new_tour_txt Grey None 100 button")]
    [InlineData(100, int.MaxValue, 0, "tournament_registerperiod Yellow Register 250 button")]
    [InlineData(249, int.MaxValue, 0, "tournament_registerperiod Yellow Register 250 button")]
    [InlineData(250, int.MaxValue, 0, "tournament_closed Grey None 300")]
    [InlineData(320, int.MaxValue, 0, "tournament_closed Grey None 320")]
    [InlineData(199, 1, 60, "tournament_starttime Yellow Leave 200 button")]
    [InlineData(200, 1, 60, "general_playnow_txt Blue Play 300")]
    [InlineData(299, 2, 10, "general_playnow_txt Blue Play 300")]
    [InlineData(250, 1, 9, "tournament_buyback Yellow BuyBack 300")]
    [InlineData(250, 2, 9, "tournament_eliminated Grey None 300")]
    [InlineData(250, 4, 0, "tournament_eliminated  None 300")]
    [InlineData(301, 1, 60, "tournament_summary Grey None 350")]
    [InlineData(350, 1, 60, "tournament_summary Grey None 350")]
    [InlineData(351, 1, 60, "tournament_closed Grey None")]
    public void Each_moment_offers_what_a_player_can_do(long now, long registerCount, int chip, string shown)
    {
        // Without a clock the line ends in a blank, which TrimEnd removes. An empty look stays
        // visible as two blanks in a row, as with four registrations.
        var state = TournamentState.At(Times, now, registerCount, chip);
        Assert.Equal(shown, $"{state.Title} {state.Look} {state.Step} {state.Clock?.End}{(state.Clock is { IsOnButton: true } ? " button" : "")}".TrimEnd());
    }
}
