/*
 * Sends the requests of the season's events: item gifts, the lucky wheel, the calendar, the new
 * year quests and the milestones. Each method picks an operation code, builds the parameters and
 * leaves sending and callbacks to Call. The wheel alone handles its answer here before the caller
 * gets it; elsewhere the callbacks are passed on as they are.
 */
using Velmora.Protocol;
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>What the events of the season ask and give.</summary>
public sealed partial class PhotonNetworkAPI
{
    /// <summary>
    /// The gift is named by its child id alone, without the main id that achievement gifts need.
    /// </summary>
    public void ReceiveEventItemGift(int childId, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.ReceiveEventItemGift, new() { [Code.ChildId] = childId }, onCallbackSuccess, onCallbackError, retryTime);

    /// <param name="isFree">The free spin; otherwise one for a video.</param>
    /// <param name="onDrawn">Called before the answer is: the field, and whether it is a special one.</param>
    public void SpinLuckyWheel(bool isFree, Action<int, bool> onDrawn, AnswerCallback onCallbackSuccess, ErrorCallback onCallbackError) => Call(
        OperationCode.SpinLuckyWheel,
        new() { [LuckyWheelKey.IsFree] = isFree },
        answer =>
        {
            // An answer without data skips onDrawn but still reaches onCallbackSuccess, so a
            // caller must not rely on onDrawn having run.
            if (answer.ScriptData is { } told)
            {
                // The field has to be read before the keys are removed below.
                onDrawn(told.GetInt(LuckyWheelKey.Field), told.GetBool(LuckyWheelKey.IsSpecial));

                // In a player's record these keys mean something else.
                told.Parameters.Remove(LuckyWheelKey.Field);
                told.Parameters.Remove(LuckyWheelKey.IsSpecial);
            }

            // The caller gets the same answer object, now without the two wheel keys; whoever
            // needs the field later must keep it from onDrawn.
            onCallbackSuccess(answer);
        },
        onCallbackError,
        isShowLoading: false);

    /// <summary>Checks in, or only asks how far the player is: the operation says which.</summary>
    public void EventCalendarCheckIn(OperationCode operationCode, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(operationCode, Mine(), onCallbackSuccess, onCallbackError, retryTime);

    public void NewYearChallengesRequestInfo(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.NewYearChallengesRequestInfo, Mine(), onCallbackSuccess, onCallbackError, retryTime);

    public void NewYearChallengesClaimDailyQuest(string idQuest, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.NewYearChallengesClaimDailyQuest, Mine(idQuest), onCallbackSuccess, onCallbackError, retryTime);

    /// <summary>
    /// Copies the parameters from Mine into a new dictionary and sets the day there, so the one
    /// that Mine returned is not changed.
    /// </summary>
    public void NewYearChallengesClaimFinalReward(int day, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.NewYearChallengesClaimFinalReward, new(Mine()) { [ClaimKey.Day] = day }, onCallbackSuccess, onCallbackError, retryTime);

    public void MilestoneRewardsRequestInfo(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.MilestoneRewardsRequestInfo, Mine(), onCallbackSuccess, onCallbackError, retryTime);

    public void MilestoneRewardsClaim(int id, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.MilestoneRewardsClaim, Mine(id), onCallbackSuccess, onCallbackError, retryTime);
}
