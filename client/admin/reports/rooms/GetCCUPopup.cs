/*
 * Lists up to 5000 players who are online, with the game mode and the kind of table of each.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Who is online, and what everybody plays.</summary>
public sealed class GetCCUPopup : AdminList<OnlineRow>
{
    public GetCCUPopup()
        : base("adtool_ccu")
    {
        Query = static () => new(AdminToolCommand.GetCCU) { [AdminKey.Limit] = 5000, [AdminKey.Skip] = 0 };
        Read = OnlineRow.Read;
        Pause = 5;
        // A player without a room is in the lobby: the mode stays empty and the place says so.
        // Both columns test Room before they read from it.
        Columns =
        [
            new(2, Player(static r => r.UserId)) { Heading = "adtool_player" },
            new(1, Word(static r => r.Room is { } room ? ModeLook.Of(room.GameMode).Name : "")) { Heading = "report_mode" },
            new(1, Word(static r => r.Room is { } room ? ModeLook.KindOf(room.IsRank, room.GamePlayMode == ThirteenCardGamePlayMode.Tournament, isVisible: true) : "report_lobby")) { Heading = "report_place" },
        ];
    }
}
