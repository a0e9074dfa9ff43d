/*
 * Fetches one puzzle's leaderboard and passes it to the season board as pairs of player and time,
 * with the player's own place and time beside them. Times are in milliseconds and are written by
 * PuzzleConfigGame. Administrators also get an action that deletes a row after a question.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>The best times of one puzzle.</summary>
public sealed class PuzzleLeaderboardAnnouncementController(int id) : SeasonBoard("object/puzzle-piece.webp", "event_board_empty")
{
    protected override Func<int, string> Write => PuzzleConfigGame.Write;
    protected override EventWindow Window => Data.Puzzle;

    protected override void Ask() => Api.GetPuzzleLeaderboard(id, 0, Places, answer =>
    {
        // Any other result skips TakeBoard, so no new rows are handed over.
        if (answer.Result == 0)
        {
            // Without an own entry the time is 0, which PuzzleConfigGame.Write turns into "--".
            object?[] own = answer.ScriptData!.GetObjects(PuzzleKey.Own) ?? [LeaderBoardManager.NoRank, 0];
            // Missing rows become an empty list.
            TakeBoard(
                [.. (answer.ScriptData.GetObjects(PuzzleKey.Rows) ?? []).Select(static row => WireValue.Row(row, 2)).Select(static row => (WireValue.Of<string>(row[0]), WireValue.Int(row[1])))],
                (WireValue.Int(own[0]), WireValue.Int(own[1])));
        }
    });

    /// <summary>Staff take a time off that nobody can have played.</summary>
    protected override Action<SocialTopItem>? Delete => Me.UserRole != UserRole.Administrator ? null : row => PopupManager.Ask(
        "popup_adtool_delete_time",
        () => Api.AdminTool(
            AdminToolCommand.DeletePuzzleRecordLeaderboard,
            new() { [PuzzleKey.Player] = row.UserId, [PuzzleKey.Puzzle] = id },
            static answer => PopupManager.Tell(answer.Result == 0 ? "popup_adtool_changecurr_success" : "popup_adtool_changecurr_fail"),
            static _ => PopupManager.Tell("popup_adtool_changecurr_fail")),
        values: [("name", Api.GetUserUnitFromUserId(row.UserId).DisplayName), ("id", row.UserId), ("puzzle", id + 1)]);
}
