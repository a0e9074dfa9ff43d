using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>
/// What staff can do who look at the game as a player. He keeps his place, and neither he nor anybody else notices: so they read, and that is all.
/// Each <see cref="Operation"/> says whether it is for them.
/// </summary>
internal static class Viewing
{
    /// <param name="asked">What the body of the call asks for.</param>
    public static bool MayCall(string route, string asked) => route == "GetLeaderBoard" || (route == "Mail" && asked is "CheckNewMail" or "GetPlayerMail" or "GetListNews");

    /// <summary>Not of what would lead their client to the player's table, or out of the game with him.</summary>
    public static bool MayHear(EventCode code) => code is not (
        EventCode.OnMatchingOk or EventCode.OnMatchingCancel or EventCode.OnInviteJoinRoom or EventCode.OnLeaveRoom or EventCode.OnMasterClientKick or EventCode.OnServerRepairing);
}
