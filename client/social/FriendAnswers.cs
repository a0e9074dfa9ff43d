using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Changes between two players, and what the player is told when the server has answered.</summary>
internal static class FriendAnswers
{
    /// <summary>One of the calls of <see cref="PhotonNetworkAPI"/> that change how two players stand to each other.</summary>
    public delegate void Wish(string userId, AnswerCallback? onAnswer, ErrorCallback? onError, int retryTime);

    /// <summary>The lists of friends follow the answer, whatever the screen shows by then.</summary>
    /// <param name="done">The key of what was meant to happen; without one only a refusal is told.</param>
    public static void Relate(Wish send, string otherId, string? done = null) => send(
        otherId,
        answer =>
        {
            if (TextOf(answer, otherId, done) is { } text)
            {
                FloatingTextController.ShowFloatingText(text);
            }

            Data.OnUpdateFriendDic?.Invoke();
        },
        static _ => PopupManager.MentionError(),
        1);

    private static string? TextOf(CustomOperationResponse answer, string otherId, string? done) => (FriendErrorCode)answer.Result switch
    {
        // The other one had asked too: nobody waits for an answer any more.
        FriendErrorCode.Ok => done == "popup_add_friend" && Data.IsFriend(otherId) ? "popup_accept_request" : done,
        FriendErrorCode.UserDoesNotExists => "friends_refused_unknown",
        FriendErrorCode.RequestNotExists => "friends_refused_gone",
        FriendErrorCode.TooManyFriends => "friends_refused_full",
        FriendErrorCode.TooManyRequests => "friends_refused_requests",
        FriendErrorCode.TooManyBlocks => "friends_refused_mutes",
        _ => "popup_error_occur",
    };
}
