using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>What staff can do who look at the game as a player. He keeps his place, and neither he nor anybody else notices: so they read, and that is all.</summary>
internal static class Viewing
{
    private static readonly HashSet<OperationCode> Questions =
    [
        OperationCode.Login, OperationCode.Logout, OperationCode.CheckAppVersion, OperationCode.GetServerAssetBundleVersion, OperationCode.CheckRepairing,
        OperationCode.GetConfigGame, OperationCode.GetListRoom, OperationCode.GetStats, OperationCode.GetTableSet, OperationCode.RequestTutorialInfo,
        OperationCode.GetUserUnitByUserId, OperationCode.GetUserBaseByUserId, OperationCode.GetUserOnlineStatus, OperationCode.CheckIsLinkedAccount,
        OperationCode.GetPlayerFriend, OperationCode.FindFriend, OperationCode.GetPlayerBlock, OperationCode.GetListChatWorld, OperationCode.GetListGifting,
        OperationCode.GetRankInfo, OperationCode.GetTournamentInfo, OperationCode.GetKrostelInfo, OperationCode.GetEventItemInfo, OperationCode.GetSpecialBundleInfo,
        OperationCode.GetGiftingEventInfo, OperationCode.GetLuckyWheelEventInfo, OperationCode.GetPuzzleEventInfo, OperationCode.GetPuzzleLeaderboard,
        OperationCode.GetGiftingPointLeaderboard, OperationCode.AttendanceRequestInfo, OperationCode.EventCalendarCheckInRequestInfo, OperationCode.VipWheelRequestInfo,
        OperationCode.NewYearChallengesRequestInfo, OperationCode.EventSpendGemsRequestInfo, OperationCode.MilestoneRewardsRequestInfo,
    ];

    /// <summary>Ends what isn't a question. The farm has one operation for what is looked at and what is done there.</summary>
    public static void Check(Request request)
    {
        if (!Questions.Contains(request.Code) && !(request.Code == OperationCode.PigFarmCall && request.Text(PigFarmKey.Method, 50) is "GetMyFarmDetails" or "GetFriendsData"))
        {
            throw new RefusedException(ErrorCode.OperationNotAuthorized);
        }
    }

    /// <param name="asked">What the body of the call asks for.</param>
    public static bool MayCall(string route, string asked) => route == "GetLeaderBoard" || (route == "Mail" && asked is "CheckNewMail" or "GetPlayerMail" or "GetListNews");

    /// <summary>Not of what would lead their client to the player's table, or out of the game with him.</summary>
    public static bool MayHear(EventCode code) => code is not (
        EventCode.OnMatchingOk or EventCode.OnMatchingCancel or EventCode.OnInviteJoinRoom or EventCode.OnLeaveRoom or EventCode.OnMasterClientKick or EventCode.OnServerRepairing);
}
