using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>What a player is told when the server has answered to a change between two players.</summary>
internal static class FriendAnswers
{
    /// <param name="done">The key of what was meant to happen.</param>
    public static void Tell(CustomOperationResponse answer, string otherId, string done) => FloatingTextController.ShowFloatingText(
        answer.Result != 0 ? "popup_error_occur"

        // The other one had asked too: nobody waits for an answer any more.
        : done == "popup_add_friend" && Data.FriendDic.GetValueOrDefault(otherId)?.Status == FriendStatus.Ok ? "popup_accept_request"
        : done);
}
