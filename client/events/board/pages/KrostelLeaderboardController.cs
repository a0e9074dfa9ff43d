/*
 * Switches by the clock between the running season's board, asked for anew at each Ask, and the
 * final board of the season before, which is asked for only until it has come. Places are numbered
 * from 1 here, so TakeBoard takes 1 off.
 */
using System.Globalization;

namespace Velmora.Client;

/// <summary>The best hunters: of this season until a while after its end, then of the one before.</summary>
public sealed class KrostelLeaderboardController() : SeasonBoard("object/pig.webp", "event_board_empty")
{
    /// <summary>
    /// In milliseconds, added to Window.Stop: 960,000 / 60,000 = 16 minutes.
    /// </summary>
    private const long Afterglow = 960_000;

    /// <summary>Whose final board has come.</summary>
    private int finalSeason;

    protected override EventWindow Window => Data.Krostel;
    protected override string Title => IsOfThisSeason ? "announcement_information_06b01" : "announcement_information_06b01b";

    private bool IsOfThisSeason => Data.CurrentMillitime is var now && Window.Start <= now && now < Window.Stop + Afterglow;

    protected override void Forget()
    {
        base.Forget();
        finalSeason = 0;
    }

    protected override void Ask()
    {
        if (IsOfThisSeason)
        {
            LeaderBoardManager.SendRequest_GetLeaderBoard(Velmora.Protocol.BoardType.Hunt, 0, Places, "", false, packet => TakeBoard(packet, "PigCount", 1));
        }
        else if (finalSeason != Window.Season - 1)
        {
            int season = Window.Season - 1;
            LeaderBoardManager.SendRequest_GetLeaderBoard(Velmora.Protocol.BoardType.LastHunt, 0, Places, season.ToString(CultureInfo.InvariantCulture), false, packet =>
            {
                TakeBoard(packet, "PigCount", 1);
                // An error or no packet keeps the old value, so the next Ask tries again. The
                // season stored is the one asked for, even if the window has moved on.
                finalSeason = packet is { Error: null } ? season : finalSeason;
            });
        }
    }
}
