using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>What the client asks for right after a login: when the timed features run.</summary>
public sealed partial class PhotonNetworkAPI
{
    private const double LongestPause = 30;

    /// <summary>An older server sends only the shorter form of these sums. When they are missing, what that form has told stays.</summary>
    private static readonly byte[] WholeSums = [SeasonKey.TotalCoin, SeasonKey.OldTotalCoin];

    public void GetTournamentInfo(AnswerCallback? onCallbackSuccess = null) =>
        Pull(OperationCode.GetTournamentInfo, Data.Tournament, static answer => MergeWhole(TournamentSeason, answer, WholeSums), TellTournament, onCallbackSuccess);

    public void GetRankInfo(AnswerCallback? onCallbackSuccess = null) =>
        Pull(OperationCode.GetRankInfo, Data.Rank, static answer => MergeWhole(RankSeason, answer), () => OnRankUpdate?.Invoke(), onCallbackSuccess);

    public void GetKrostelInfo(AnswerCallback? onCallbackSuccess = null) =>
        Pull(OperationCode.GetKrostelInfo, Data.Krostel, TakeKrostel, () => OnKrostelUpdate?.Invoke(), onCallbackSuccess);

    public void GetEventItemInfo(AnswerCallback? onCallbackSuccess = null) => Pull(
        OperationCode.GetEventItemInfo,
        Data.EventItem,
        static answer => MergeWhole(EventItemSeason, answer, SeasonKey.WatchEventItem, SeasonKey.Season),
        () => OnEventItemUpdate?.Invoke(),
        onCallbackSuccess);

    public void GetSpecialBundleInfo(AnswerCallback? onCallbackSuccess = null) =>
        Pull(OperationCode.GetSpecialBundleInfo, Data.SpecialBundle, static answer => MergeWhole(SpecialBundleSeason, answer, SeasonKey.Season), static () => { }, onCallbackSuccess);

    public void GetGiftingEventInfo(AnswerCallback? onCallbackSuccess = null) => Pull(
        OperationCode.GetGiftingEventInfo, Data.GiftingEvent, static answer => GiftingSeason.Merge(Data, answer.Parameters), () => OnGiftingEventUpdate?.Invoke(), onCallbackSuccess);

    public void GetLuckyWheelEventInfo(AnswerCallback? onCallbackSuccess = null) => Pull(
        OperationCode.GetLuckyWheelEventInfo, Data.LuckyWheel, static answer => LuckyWheelSeason.Merge(Data, answer.Parameters), () => OnLuckyWheelUpdate?.Invoke(), onCallbackSuccess);

    public void GetPuzzleEventInfo(AnswerCallback? onCallbackSuccess = null) => Pull(
        OperationCode.GetPuzzleEventInfo, Data.Puzzle, static answer => PuzzleSeason.Merge(Data, answer.Parameters), () => OnPuzzleUpdate?.Invoke(), onCallbackSuccess);

    /// <summary>Milestones that wait to be claimed are known from the login on.</summary>
    private static void TakeKrostel(CustomParameter answer)
    {
        var rewards = ReadProgress(answer, PlayerParameterCode.MilestoneRewards, EventProgressJson.Default.MilestionRewardsData);
        MergeWhole(KrostelSeason, answer);
        Data.milestionRewardsData = rewards ?? Data.milestionRewardsData;
        LoginPopup.CheckAnnouncementNotify();
    }

    /// <summary>
    /// Takes over a whole season. A key that the server leaves out counts as 0, false or empty, except for those in <paramref name="kept"/>.
    /// </summary>
    private static void MergeWhole(RecordMap<DataCenter> season, CustomParameter answer, params byte[] kept)
    {
        var whole = new Dictionary<byte, object?>(answer.Parameters);
        foreach (var key in season.Where(k => !kept.Contains(k.Key)))
        {
            whole.TryAdd(key.Key, NoneOf(key.Write(Data)));
        }

        season.Merge(Data, whole);
    }

    private static object NoneOf(object? known) => known switch
    {
        bool => false,
        string => "",
        _ => 0,
    };

    /// <summary>Raises the event only for the first answer that finds a screen listening.</summary>
    private void TellTournament()
    {
        if (isFirstCallTournamentUpdate && OnTournamentUpdate is { } told)
        {
            isFirstCallTournamentUpdate = false;
            told();
        }
    }

    /// <summary>
    /// Asks until there is an answer, as long as the same login lasts: at once after silence, with longer and longer pauses while
    /// the server refuses. A server that doesn't know the question is not asked again.
    /// </summary>
    private void Pull(OperationCode code, EventWindow window, Action<CustomParameter> take, Action tell, AnswerCallback? onCallbackSuccess, double pause = 1)
    {
        var login = (Me.UserId, Data.UTCLoginTimeMiliseconds);
        void Again(double nextPause)
        {
            if (login == (Me.UserId, Data.UTCLoginTimeMiliseconds))
            {
                Pull(code, window, take, tell, onCallbackSuccess, nextPause);
            }
        }

        new CustomOperationRequest(code).Send(response =>
        {
            switch (response.ReturnCode)
            {
                case ErrorCode.Ok:
                    if (response.ScriptData!.GetBool(SeasonKey.IsInit))
                    {
                        take(response.ScriptData);
                    }
                    else
                    {
                        window.IsInit = false;
                    }

                    tell();
                    window.TellChange();
                    onCallbackSuccess?.Invoke(response);
                    break;
                case ErrorCode.OperationTimeout:
                    Again(pause);
                    break;
                case not (ErrorCode.OperationInvalid or ErrorCode.OperationInvalidInServer):
                    Loop.Current.Start(After(pause, () => Again(Math.Min(pause * 2, LongestPause))));
                    break;
            }
        });
    }

    private static IEnumerable<Wait> After(double seconds, Action action)
    {
        yield return seconds;
        action();
    }
}
