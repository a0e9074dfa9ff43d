/*
 * Sends the claims for achievements and daily quests, turns in pig skins and asks for the
 * statistics. Claims share one set of parameters, built by Claim, and go out through Call. Quest
 * videos are also reported to tracking, separately from the request.
 */
using System.Globalization;
using Velmora.Protocol;
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>Achievements, the hunter guild and its quests.</summary>
public sealed partial class PhotonNetworkAPI
{
    /// <summary>
    /// The claim's values go to tracking as well, where the doubling is sent as text.
    /// </summary>
    public void ReceiveAchievementGift(
        int mainId, int childId, bool x2, bool isWatchAds, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) => Call(
        OperationCode.ReceiveAchievementGift,
        Claim(mainId, childId, x2, isWatchAds),
        onCallbackSuccess, onCallbackError, retryTime, track: [("MainId", mainId), ("ChildId", childId), ("X2", x2.ToString())]);

    public void TurnInPigSkin(int pigSkinCount, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.TurnInPigSkin, new() { [Code.PigSkin] = pigSkinCount }, onCallbackSuccess, onCallbackError, retryTime, track: [("PigSkin", pigSkinCount)]);

    public void GetStats(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null) =>
        Call(OperationCode.GetStats, [], onCallbackSuccess, onCallbackError, isShowLoading: false);

    public void ReceiveMissionDailyQuest(
        int mainId, int childId, bool x2, bool isWatchAds, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1)
    {
        Call(OperationCode.ReceiveMissionDailyQuest, Claim(mainId, childId, x2, isWatchAds), onCallbackSuccess, onCallbackError, retryTime);
        // Only a doubled claim is reported as a video. This happens outside the callbacks, so the
        // event counts requests and not successful answers.
        if (x2)
        {
            TrackQuestVideo(mainId, childId);
        }
    }

    /// <summary>Completes a quest for a video, whatever is left to do.</summary>
    public void QuickCompleteDailyQuest(int mainId, int childId, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1)
    {
        // Nothing is doubled here, yet the video is always reported, because this way of
        // completing a quest always claims one.
        Call(OperationCode.CompleteAndReceiveMissionDailyQuest, Claim(mainId, childId, x2: false, isWatchAds: true), onCallbackSuccess, onCallbackError, retryTime);
        TrackQuestVideo(mainId, childId);
    }

    /// <summary>
    /// The ids are a pair: the child id is sent together with the main id it belongs to.
    /// </summary>
    private static Dictionary<byte, object?> Claim(int mainId, int childId, bool x2, bool isWatchAds) =>
        new() { [Code.MainId] = mainId, [Code.ChildId] = childId, [Code.X2] = x2, [Code.IsWatchAds] = isWatchAds };

    /// <summary>
    /// The ids become part of the event's name: main 2 and child 5 give
    /// ReceiveRewardVideoDQBonus_2_5. The invariant culture keeps that name the same whatever the
    /// player's regional settings are.
    /// </summary>
    private static void TrackQuestVideo(int mainId, int childId) =>
        FabricTrackingManager.CustomEvent(string.Create(CultureInfo.InvariantCulture, $"ReceiveRewardVideoDQBonus_{mainId}_{childId}"));
}
