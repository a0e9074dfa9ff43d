/*
 * Sends the requests of the puzzle game: each method packs its arguments under PuzzleKey entries
 * and hands them, with its operation code, to the Call that this class shares. Nothing is returned
 * or kept here, so a caller learns the outcome only through its callbacks.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>The puzzles of the season.</summary>
public sealed partial class PhotonNetworkAPI
{
    public void StartPuzzleMiniGame(int id, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.StartPuzzleMiniGame, new() { [PuzzleKey.Id] = id }, onCallbackSuccess, onCallbackError, retryTime);

    public void EndPuzzleMiniGame(int id, object?[] puzzleArray, int step, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.EndPuzzleMiniGame, new() { [PuzzleKey.Id] = id, [PuzzleKey.Pieces] = puzzleArray, [PuzzleKey.Steps] = step }, onCallbackSuccess, onCallbackError, retryTime);

    /// <summary>
    /// The one request here that turns isShowLoading off; skip and limit go out as given, without a
    /// range check.
    /// </summary>
    public void GetPuzzleLeaderboard(int id, int skip, int limit, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) => Call(
        OperationCode.GetPuzzleLeaderboard,
        new() { [PuzzleKey.Id] = id, [PuzzleKey.Skip] = skip, [PuzzleKey.Limit] = limit },
        onCallbackSuccess, onCallbackError, retryTime, isShowLoading: false);
}
