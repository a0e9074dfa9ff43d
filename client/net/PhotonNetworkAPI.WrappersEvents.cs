/*
 * Turns claims, quests, gifts, puzzles and event queries into operations for the server. A method
 * packs its arguments into a dictionary keyed by bytes, often through Claim, Mine or PigFarm, and
 * hands it to Call, which adds the guard against double taps and the optional analytics event.
 * Joining and leaving a tournament go through Send instead, without that guard and without telling
 * listeners. Analytics are recorded once the request is handed over, not when it succeeds, so they
 * count attempts. What an answer means is left to the caller's callback and the listeners.
 */
using System.Globalization;
using Velmora.Protocol;
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>Rewards, quests and events.</summary>
public sealed partial class PhotonNetworkAPI
{
    /// <summary>
    /// The flag goes to the server as a bool but to the analytics as the text "True" or "False".
    /// </summary>
    public void ReceiveDailyCoinBonus(bool x2, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.ReceiveDailyCoinBonus, new() { [Code.X2] = x2 }, onCallbackSuccess, onCallbackError, retryTime, track: [("X2", x2.ToString())]);

    /// <summary>The player has watched a video; the server knows what for, how much and how often.</summary>
    public void ReceiveRewardVideoCoinBonus(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.ReceiveRewardVideoCoinBonus, new() { [Code.IsRewardVideo] = true }, onCallbackSuccess, onCallbackError, retryTime, track: []);

    /// <summary>
    /// The empty track isn't the same as none: Call skips the analytics only for null, so this
    /// records an event with the operation's name and no values.
    /// </summary>
    public void ReceiveRewardVideoCoinBonusVer2(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.ReceiveRewardVideoCoinBonusVer2, new() { [Code.IsRewardVideo] = true }, onCallbackSuccess, onCallbackError, retryTime, track: []);

    public void ReceiveRewardVideoGemBonus(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.ReceiveRewardVideoGemBonus, new() { [Code.IsRewardVideo] = true }, onCallbackSuccess, onCallbackError, retryTime, track: []);

    public void ReceiveRewardVideoEnergyBonus(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.ReceiveRewardVideoEnergyBonus, new() { [Code.IsRewardVideo] = true }, onCallbackSuccess, onCallbackError, retryTime, track: []);

    /// <summary>
    /// The request has no argument of the caller's in it, so a second call within the usual window
    /// is a double tap and gets an empty response through onCallbackError.
    /// </summary>
    public void ReceiveRewardVideoBonusInHome(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1)
    {
        Call(OperationCode.ReceiveRewardVideoBonusInHome, new() { [Code.IsRewardVideo] = true }, onCallbackSuccess, onCallbackError, retryTime);
        // Recorded by hand because track can only use the operation's name, and this event has
        // another. Passing track above as well would record two events.
        FabricTrackingManager.CustomEvent("ReceiveRewardVideoChestBonus");
    }

    /// <summary>
    /// With (3, 2, true, false) the server gets all four values, while the analytics hear MainId 3,
    /// ChildId 2 and X2 "True"; isWatchAds isn't tracked.
    /// </summary>
    public void ReceiveAchievementGift(
        int mainId, int childId, bool x2, bool isWatchAds, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) => Call(
        OperationCode.ReceiveAchievementGift,
        Claim(mainId, childId, x2, isWatchAds),
        onCallbackSuccess, onCallbackError, retryTime, track: [("MainId", mainId), ("ChildId", childId), ("X2", x2.ToString())]);

    /// <summary>
    /// The count is part of what the guard compares: 5 and then 5 again within the window is one
    /// request, 5 and then 6 are two.
    /// </summary>
    public void TurnInPigSkin(int pigSkinCount, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.TurnInPigSkin, new() { [Code.PigSkin] = pigSkinCount }, onCallbackSuccess, onCallbackError, retryTime, track: [("PigSkin", pigSkinCount)]);

    /// <summary>
    /// Offers no retryTime, so Call's default of 1 holds and silence isn't followed by another try.
    /// </summary>
    public void GetStats(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null) =>
        Call(OperationCode.GetStats, [], onCallbackSuccess, onCallbackError);

    public void ReceiveMissionDailyQuest(
        int mainId, int childId, bool x2, bool isWatchAds, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1)
    {
        Call(OperationCode.ReceiveMissionDailyQuest, Claim(mainId, childId, x2, isWatchAds), onCallbackSuccess, onCallbackError, retryTime);
        // Only a doubled claim is recorded as a video; isWatchAds goes to the server but has no
        // say here.
        if (x2)
        {
            TrackQuestVideo(mainId, childId);
        }
    }

    /// <summary>A video in the place of what is left to do.</summary>
    public void QuickCompleteDailyQuest(int mainId, int childId, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1)
    {
        // Not doubled, but marked as paid for with a video. The operation completes and claims in
        // one step, so no ReceiveMissionDailyQuest call is made here.
        Call(OperationCode.CompleteAndReceiveMissionDailyQuest, Claim(mainId, childId, x2: false, isWatchAds: true), onCallbackSuccess, onCallbackError, retryTime);
        // Uses the same event name as a doubled claim of that quest, so the analytics add the two
        // together.
        TrackQuestVideo(mainId, childId);
    }

    public void ReceiveEventItemGift(int childId, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.ReceiveEventItemGift, new() { [Code.ChildId] = childId }, onCallbackSuccess, onCallbackError, retryTime);

    /// <summary>
    /// The message counts for the guard too: the same gift to the same friend with another text is
    /// a new request.
    /// </summary>
    public void GivingGift(string friendUserId, int giftId, string message, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) => Call(
        OperationCode.GivingGift,
        new() { [GiftingKey.FriendId] = friendUserId, [GiftingKey.GiftId] = giftId, [GiftingKey.Message] = message },
        onCallbackSuccess, onCallbackError, retryTime);

    /// <summary>
    /// Only the gift's GiftOId is sent. Since it differs from gift to gift, taking several in quick
    /// succession isn't held back as a double tap, and no spinner comes up in between.
    /// </summary>
    public void ReceiveGift(GiftingItem gift, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.ReceiveGifting, new() { [GiftingKey.GiftOId] = gift.GiftOId }, onCallbackSuccess, onCallbackError, retryTime, isShowLoading: false, track: [("UserId", Me)]);

    /// <summary>A gift that was thrown into the chat, for whoever is first.</summary>
    public void LootGifting(string giftOId, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.LootGifting, new() { [GiftingKey.GiftOId] = giftOId }, onCallbackSuccess, onCallbackError, retryTime);

    /// <summary>
    /// Skip and limit are part of the compared content, so the next page can be asked for at once,
    /// while the same page again within the window is refused.
    /// </summary>
    public void GetGiftingPointLeaderboard(int skip, int limit, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.GetGiftingPointLeaderboard, new() { [PageKey.Skip] = skip, [PageKey.Limit] = limit }, onCallbackSuccess, onCallbackError, retryTime);

    public void StartPuzzleMiniGame(int id, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.StartPuzzleMiniGame, new() { [PuzzleKey.Id] = id }, onCallbackSuccess, onCallbackError, retryTime);

    /// <summary>
    /// The pieces are passed on as they are. They must be of kinds the protocol can write, as the
    /// whole request is turned into a frame for the guard even before it is sent.
    /// </summary>
    public void EndPuzzleMiniGame(int id, object?[] puzzleArray, int step, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.EndPuzzleMiniGame, new() { [PuzzleKey.Id] = id, [PuzzleKey.Pieces] = puzzleArray, [PuzzleKey.Steps] = step }, onCallbackSuccess, onCallbackError, retryTime);

    /// <summary>
    /// Pages with the puzzle's own keys, not with those of PageKey that the gifting leaderboard
    /// uses.
    /// </summary>
    public void GetPuzzleLeaderboard(int id, int skip, int limit, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) => Call(
        OperationCode.GetPuzzleLeaderboard,
        new() { [PuzzleKey.Id] = id, [PuzzleKey.Skip] = skip, [PuzzleKey.Limit] = limit },
        onCallbackSuccess, onCallbackError, retryTime, isShowLoading: false);

    /// <summary>
    /// Shares one operation with HuntPig; the method name in the parameters tells the server which
    /// is meant, and keeps the guard from taking one for the other.
    /// </summary>
    public void GetFriendsPigFarm(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.PigFarmCall, PigFarm("GetFriendsData"), onCallbackSuccess, onCallbackError, retryTime, isShowLoading: false);

    public void HuntPig(string targetUserId, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.PigFarmCall, PigFarm("Hunt", ("targetUserId", targetUserId)), onCallbackSuccess, onCallbackError, retryTime, isShowLoading: false);

    /// <summary>Checks in, or only asks how far the player is: the operation says which.</summary>
    public void EventCalendarCheckIn(OperationCode operationCode, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(operationCode, Mine(), onCallbackSuccess, onCallbackError, retryTime);

    public void NewYearChallengesRequestInfo(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.NewYearChallengesRequestInfo, Mine(), onCallbackSuccess, onCallbackError, retryTime);

    public void NewYearChallengesClaimDailyQuest(string idQuest, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.NewYearChallengesClaimDailyQuest, Mine(idQuest), onCallbackSuccess, onCallbackError, retryTime);

    /// <summary>
    /// Copies the dictionary from Mine and adds the day under its own key. Mine(day) would put it
    /// under ClaimKey.Id, where the quest claim has its id.
    /// </summary>
    public void NewYearChallengesClaimFinalReward(int day, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.NewYearChallengesClaimFinalReward, new(Mine()) { [ClaimKey.Day] = day }, onCallbackSuccess, onCallbackError, retryTime);

    public void EventSpendGemsRequestInfo(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.EventSpendGemsRequestInfo, Mine(), onCallbackSuccess, onCallbackError, retryTime);

    /// <summary>
    /// Mine takes an object, so the tier stays a boxed byte and isn't widened to int. Changing the
    /// parameter's type would change the type of the value that is sent.
    /// </summary>
    public void EventSpendGemsClaimTier(byte tier, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.EventSpendGemsClaimTier, Mine(tier), onCallbackSuccess, onCallbackError, retryTime);

    public void MilestoneRewardsRequestInfo(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.MilestoneRewardsRequestInfo, Mine(), onCallbackSuccess, onCallbackError, retryTime);

    public void MilestoneRewardsClaim(int id, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.MilestoneRewardsClaim, Mine(id), onCallbackSuccess, onCallbackError, retryTime);

    /// <summary>
    /// Goes the direct way: two quick calls send two requests, no spinner is shown, and only
    /// silence is tried again, up to retryTime tries in all.
    /// </summary>
    public void RegisterTournament(RegisterType registerType, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1)
    {
        // NobodyHears stands in for a missing onCallbackError because TellFailure may open an
        // error box when the callback is null. With it, a failure passes quietly.
        Send(new(OperationCode.RegisterTournament, new() { [TournamentKey.RegisterType] = (byte)registerType })
        {
            RetryTime = retryTime,
            OnSuccess = onCallbackSuccess,
            OnError = onCallbackError ?? NobodyHears,
        });
        // Runs right after sending, so a registration that the server refuses is recorded as well.
        FabricTrackingManager.CustomEvent(nameof(RegisterTournament), ("RegisterType", registerType.ToString()));
    }

    public void UnRegisterTournament(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1)
    {
        // Sends no parameters; failures are kept quiet in the same way as when registering.
        Send(new(OperationCode.UnRegisterTournament, []) { RetryTime = retryTime, OnSuccess = onCallbackSuccess, OnError = onCallbackError ?? NobodyHears });
        FabricTrackingManager.CustomEvent(nameof(UnRegisterTournament));
    }

    /// <summary>
    /// Shared by the achievement and daily quest claims. The two flags are sent even when false, so
    /// the server gets four keys every time.
    /// </summary>
    private static Dictionary<byte, object?> Claim(int mainId, int childId, bool x2, bool isWatchAds) =>
        new() { [Code.MainId] = mainId, [Code.ChildId] = childId, [Code.X2] = x2, [Code.IsWatchAds] = isWatchAds };

    /// <summary>
    /// The arguments travel as a dictionary by name inside the parameters: a hunt gives "Hunt" and
    /// { targetUserId: id }, while a call without arguments still sends an empty one. Names must
    /// differ, or ToDictionary throws.
    /// </summary>
    private static Dictionary<byte, object?> PigFarm(string method, params (string Name, object? Value)[] arguments) =>
        new() { [Method] = method, [Arguments] = arguments.ToDictionary(static a => a.Name, static a => a.Value) };

    /// <summary>
    /// The ids are part of the event's name: 12 and 3 give ReceiveRewardVideoDQBonus_12_3. The
    /// invariant culture keeps that name the same whatever the device's language.
    /// </summary>
    private static void TrackQuestVideo(int mainId, int childId) =>
        FabricTrackingManager.CustomEvent(string.Create(CultureInfo.InvariantCulture, $"ReceiveRewardVideoDQBonus_{mainId}_{childId}"));
}
