using System.Text.Json;
using System.Text.Json.Serialization.Metadata;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>When the timed features run. The answers to the questions after a login bring the same keys.</summary>
public sealed partial class PhotonNetworkAPI
{
    /// <summary>Gifts can be opened for 15 minutes after the end.</summary>
    private const long GiftingAfterglow = 900_000;

    private static readonly RecordMap<DataCenter> TournamentSeason = new RecordMap<DataCenter>()
        .Long(SeasonKey.StartRegister, static d => d.StartRegisterMillisecond, static (d, v) => d.StartRegisterMillisecond = v)
        .Long(SeasonKey.LastStartRegister, static d => d.LastStartRegisterMillisecond, static (d, v) => d.LastStartRegisterMillisecond = v)
        .Long(SeasonKey.StopRegister, static d => d.StopRegisterMillisecond, static (d, v) => d.StopRegisterMillisecond = v)
        .Long(SeasonKey.StartTournament, static d => d.StartTournamentMillisecond, static (d, v) => d.StartTournamentMillisecond = v)
        .Long(SeasonKey.StopTournament, static d => d.StopTournamentMillisecond, static (d, v) => d.StopTournamentMillisecond = v)
        .Long(SeasonKey.FinalResult, static d => d.FinalResultsAwardsGivenMillisecond, static (d, v) => d.FinalResultsAwardsGivenMillisecond = v)
        .Int(SeasonKey.Season, static d => d.TournamentSeason, static (d, v) => d.TournamentSeason = v)
        .Int(SeasonKey.OldTotalPlayerCount, static d => d.OldTotalPlayerCount, static (d, v) => d.OldTotalPlayerCount = v)
        .Long(SeasonKey.SmallOldTotalCoin, static d => d.OldTotalCoin, static (d, v) => d.OldTotalCoin = v)
        .Long(SeasonKey.OldTotalCoin, static d => d.OldTotalCoin, static (d, v) => d.OldTotalCoin = v)
        .Int(SeasonKey.OldTotalGem, static d => d.OldTotalGem, static (d, v) => d.OldTotalGem = v)
        .Int(SeasonKey.OldTotalPigSkin, static d => d.OldTotalPigSkin, static (d, v) => d.OldTotalPigSkin = v)
        .Int(SeasonKey.TotalPlayerCount, static d => d.TotalPlayerCount, static (d, v) => d.TotalPlayerCount = v)
        .Long(SeasonKey.SmallTotalCoin, static d => d.TotalCoin, static (d, v) => d.TotalCoin = v)
        .Long(SeasonKey.TotalCoin, static d => d.TotalCoin, static (d, v) => d.TotalCoin = v)
        .Int(SeasonKey.TotalGem, static d => d.TotalGem, static (d, v) => d.TotalGem = v)
        .Int(SeasonKey.TotalPigSkin, static d => d.TotalPigSkin, static (d, v) => d.TotalPigSkin = v);

    private static readonly RecordMap<DataCenter> RankSeason = new RecordMap<DataCenter>()
        .Long(SeasonKey.StartRank, static d => d.StartRankMillisecond, static (d, v) => d.StartRankMillisecond = v)
        .Long(SeasonKey.StopRank, static d => d.StopRankMillisecond, static (d, v) => d.StopRankMillisecond = v)
        .Bool(SeasonKey.IsInit, static d => d.IsRankInit, static (d, v) => d.IsRankInit = v)
        .Bool(SeasonKey.IsRepairing, static d => d.IsRankRepairing, static (d, v) => d.IsRankRepairing = v)
        .Int(SeasonKey.TimerForOneEnergy, static d => d.TimerForOneEnergy, static (d, v) => d.TimerForOneEnergy = v)
        .Int(SeasonKey.Season, static d => d.RankSeason, static (d, v) => d.RankSeason = v);

    private static readonly RecordMap<DataCenter> KrostelSeason = new RecordMap<DataCenter>()
        .Long(SeasonKey.StartKrostel, static d => d.StartKrostelMillisecond, static (d, v) => d.StartKrostelMillisecond = v)
        .Long(SeasonKey.StopKrostel, static d => d.StopKrostelMillisecond, static (d, v) => d.StopKrostelMillisecond = v)
        .Bool(SeasonKey.IsInit, static d => d.IsKrostelInit, static (d, v) => d.IsKrostelInit = v)
        .Int(SeasonKey.Season, static d => d.KrostelSeason, static (d, v) => d.KrostelSeason = v);

    private static readonly RecordMap<DataCenter> EventItemSeason = new RecordMap<DataCenter>()
        .Bool(SeasonKey.IsInit, static d => d.IsEventItemInit, static (d, v) => d.IsEventItemInit = v)
        .Long(SeasonKey.WatchEventItem, static d => d.WatchEventItemMillisecond, static (d, v) => d.WatchEventItemMillisecond = v)
        .Long(SeasonKey.StartEventItem, static d => d.StartEventItemMillisecond, static (d, v) => d.StartEventItemMillisecond = v)
        .Long(SeasonKey.StopEventItem, static d => d.StopEventItemMillisecond, static (d, v) => d.StopEventItemMillisecond = v)
        .Long(SeasonKey.FinalResult, static d => d.FinalEventItemResultsAwardsGivenMillisecond, static (d, v) => d.FinalEventItemResultsAwardsGivenMillisecond = v)
        .Text(SeasonKey.EventNameKey, static d => d.EventNameKey, static (d, v) => d.EventNameKey = v)
        .Text(SeasonKey.EventItemNameKey, static d => d.EventItemNameKey, static (d, v) => d.EventItemNameKey = v)
        .Int(SeasonKey.Season, static d => d.EventItemSeason, static (d, v) => d.EventItemSeason = v);

    private static readonly RecordMap<DataCenter> SpecialBundleSeason = new RecordMap<DataCenter>()
        .Bool(SeasonKey.IsInit, static d => d.IsSpecialBundleInit, static (d, v) => d.IsSpecialBundleInit = v)
        .Long(SeasonKey.StartSpecialBundle, static d => d.StartSpecialBundleMillisecond, static (d, v) => d.StartSpecialBundleMillisecond = v)
        .Long(SeasonKey.StopSpecialBundle, static d => d.StopSpecialBundleMillisecond, static (d, v) => d.StopSpecialBundleMillisecond = v)
        .Long(SeasonKey.FinalResult, static d => d.FinalSpecialBundleResultsAwardsGivenMillisecond, static (d, v) => d.FinalSpecialBundleResultsAwardsGivenMillisecond = v)
        .Int(SeasonKey.Season, static d => d.SpecialBundleSeason, static (d, v) => d.SpecialBundleSeason = v);

    private static readonly RecordMap<DataCenter> GiftingSeason = new RecordMap<DataCenter>()
        .Long(SeasonKey.StartGiftingEvent, static d => d.StartGiftingEventMillisecond, static (d, v) => d.StartGiftingEventMillisecond = v)
        .Long(SeasonKey.StopGiftingEvent, static d => d.StopGiftingEventMillisecond, static (d, v) => (d.StopGiftingEventMillisecond, d.EndStopGiftingEventMillisecond) = (v, v + GiftingAfterglow))
        .Int(SeasonKey.Season, static d => d.GiftingEventSeason, static (d, v) => d.GiftingEventSeason = v);

    private static readonly RecordMap<DataCenter> LuckyWheelSeason = new RecordMap<DataCenter>()
        .Long(SeasonKey.StartLuckyWheel, static d => d.StartLuckyWheelMillisecond, static (d, v) => d.StartLuckyWheelMillisecond = v)
        .Long(SeasonKey.StopLuckyWheel, static d => d.StopLuckyWheelMillisecond, static (d, v) => d.StopLuckyWheelMillisecond = v)
        .Int(SeasonKey.Season, static d => d.LuckyWheelSeason, static (d, v) => d.LuckyWheelSeason = v);

    private static readonly RecordMap<DataCenter> PuzzleSeason = new RecordMap<DataCenter>()
        .Long(SeasonKey.StartPuzzle, static d => d.StartPuzzleMillisecond, static (d, v) => d.StartPuzzleMillisecond = v)
        .Long(SeasonKey.StopPuzzle, static d => d.StopPuzzleMillisecond, static (d, v) => d.StopPuzzleMillisecond = v)
        .Long(SeasonKey.StopWatchPuzzle, static d => d.StopWatchPuzzleMillisecond, static (d, v) => d.StopWatchPuzzleMillisecond = v)
        .Int(SeasonKey.Season, static d => d.PuzzleSeason, static (d, v) => d.PuzzleSeason = v)
        .Bool(SeasonKey.IsRepairing, static d => d.PuzzleIsRepairing, static (d, v) => d.PuzzleIsRepairing = v);

    private static readonly RecordMap<DataCenter> CalendarSeason = new RecordMap<DataCenter>()
        .Long(SeasonKey.StartEventCalendarCheckIn, static d => d.StartEventCalendarCheckInMillisecond, static (d, v) => d.StartEventCalendarCheckInMillisecond = v)
        .Long(SeasonKey.StopEventCalendarCheckIn, static d => d.StopEventCalendarCheckInMillisecond, static (d, v) => d.StopEventCalendarCheckInMillisecond = v);

    private static readonly RecordMap<DataCenter> NewYearSeason = new RecordMap<DataCenter>()
        .Long(SeasonKey.StartNewYearChallenges, static d => d.StartNewYearChallengesMillisecond, static (d, v) => d.StartNewYearChallengesMillisecond = v)
        .Long(SeasonKey.StopNewYearChallenges, static d => d.StopNewYearChallengesMillisecond, static (d, v) => d.StopNewYearChallengesMillisecond = v)
        .Long(SeasonKey.FinalResultNewYearChallenges, static d => d.FinalResultNewYearChallengesMillisecond, static (d, v) => d.FinalResultNewYearChallengesMillisecond = v);

    private static readonly RecordMap<DataCenter> SpendGemsSeason = new RecordMap<DataCenter>()
        .Long(SeasonKey.StartEventSpendGems, static d => d.StartEventSpendGemsMillisecond, static (d, v) => d.StartEventSpendGemsMillisecond = v)
        .Long(SeasonKey.StopEventSpendGems, static d => d.StopEventSpendGemsMillisecond, static (d, v) => d.StopEventSpendGemsMillisecond = v)
        .Long(SeasonKey.FinalResultEventSpendGems, static d => d.FinalResultEventSpendGemsMillisecond, static (d, v) => d.FinalResultEventSpendGemsMillisecond = v);

    private void ChangeKrostel(CustomParameter e)
    {
        var rewards = ReadProgress(e, PlayerParameterCode.MilestoneRewards, EventProgressJson.Default.MilestionRewardsData);
        KrostelSeason.Merge(Data, e.Parameters);
        if (rewards != null)
        {
            Data.milestionRewardsData = rewards;
            OnMilestoneRewardsUpdate?.Invoke(e);
        }

        OnKrostelUpdate?.Invoke();
    }

    private void ChangeNewYear(CustomParameter e)
    {
        var progress = ReadProgress(e, PlayerParameterCode.NewYearChallenges, EventProgressJson.Default.PlayerDataNewYearChallenges);
        NewYearSeason.Merge(Data, e.Parameters);
        if (Data.UTCTimeMilliseconds >= Data.StopNewYearChallengesMillisecond)
        {
            NewYearChallengesManager.ForgetNotices();
        }

        Data.playerDataNewYear = progress;
        OnNewYearChallengesUpdate?.Invoke(e);
    }

    private void ChangeSpendGems(CustomParameter e)
    {
        var progress = ReadProgress(e, PlayerParameterCode.EventSpendGems, EventProgressJson.Default.PlayerDataEventSpendGems);
        SpendGemsSeason.Merge(Data, e.Parameters);
        Data.playerDataEventSpendGems = progress;
        OnEventSpendGemsUpdate?.Invoke(e);
    }

    /// <summary>The player's own progress travels as JSON; none when the key is absent.</summary>
    private static T? ReadProgress<T>(CustomParameter e, byte key, JsonTypeInfo<T> form)
        where T : class => e.ContainsKey(key) ? JsonSerializer.Deserialize(e.Need<string>(key), form) : null;
}
