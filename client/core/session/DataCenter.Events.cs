namespace Velmora.Client;

/// <summary>When the timed features run and which season it is. An "Init" flag tells that the server has set the feature up.</summary>
public sealed partial class DataCenter
{
    // By the server's clock.
    public bool IsLuckyEventInit;
    public int LuckyWheelSeason;
    public long StartLuckyWheelMillisecond, StopLuckyWheelMillisecond;

    public bool IsPuzzleEventInit, PuzzleIsRepairing;
    public int PuzzleSeason;
    public long StartPuzzleMillisecond, StopPuzzleMillisecond, StopWatchPuzzleMillisecond;

    public bool IsGiftingEventInit;
    public int GiftingEventSeason;
    public long StartGiftingEventMillisecond, StopGiftingEventMillisecond, EndStopGiftingEventMillisecond;

    public bool IsKrostelInit;
    public int KrostelSeason;
    public long StartKrostelMillisecond, StopKrostelMillisecond;

    public bool IsRankInit, IsRankRepairing;
    public int RankSeason;
    public long StartRankMillisecond, StopRankMillisecond;

    /// <summary>How many milliseconds a point of energy takes to come back.</summary>
    public int TimerForOneEnergy = 422_000;

    public bool IsTournamentInit, IsTournamentRepairing;
    public int TournamentSeason;
    public long LastStartRegisterMillisecond, StartRegisterMillisecond, StopRegisterMillisecond;
    public long StartTournamentMillisecond, StopTournamentMillisecond, FinalResultsAwardsGivenMillisecond;

    public bool IsEventItemInit;
    public int EventItemSeason;
    public long WatchEventItemMillisecond, StartEventItemMillisecond, StopEventItemMillisecond, FinalEventItemResultsAwardsGivenMillisecond;

    /// <summary>The text keys of what the event and its items are called.</summary>
    public string EventNameKey = "", EventItemNameKey = "";

    public bool IsSpecialBundleInit;
    public int SpecialBundleSeason;
    public long StartSpecialBundleMillisecond, StopSpecialBundleMillisecond, FinalSpecialBundleResultsAwardsGivenMillisecond;

    // By true UTC.
    public long StartEventCalendarCheckInMillisecond, StopEventCalendarCheckInMillisecond;
    public long StartNewYearChallengesMillisecond, StopNewYearChallengesMillisecond, FinalResultNewYearChallengesMillisecond;
    public long StartEventSpendGemsMillisecond, StopEventSpendGemsMillisecond, FinalResultEventSpendGemsMillisecond;

    public event Action? OnUpdateMyTournamentPos;
    public event Action? OnUpdateTotalPlayerCount;
    public event Action? OnUpdateTotalCoin;
    public event Action? OnUpdateTotalGem;
    public event Action? OnUpdateOldTotalPlayerCount;
    public event Action? OnUpdateOldTotalCoin;
    public event Action? OnUpdateOldTotalGem;

    // The tournament of this season, and the one before.
    public int MyTournamentPos { get; set => Observable.Set(ref field, value, OnUpdateMyTournamentPos); }
    public int TotalPlayerCount { get; set => Observable.Set(ref field, value, OnUpdateTotalPlayerCount); }
    public long TotalCoin { get; set => Observable.Set(ref field, value, OnUpdateTotalCoin); }
    public int TotalGem { get; set => Observable.Set(ref field, value, OnUpdateTotalGem); }
    public int TotalPigSkin { get; set; }
    public int OldTotalPlayerCount { get; set => Observable.Set(ref field, value, OnUpdateOldTotalPlayerCount); }
    public long OldTotalCoin { get; set => Observable.Set(ref field, value, OnUpdateOldTotalCoin); }
    public int OldTotalGem { get; set => Observable.Set(ref field, value, OnUpdateOldTotalGem); }
    public int OldTotalPigSkin { get; set; }

    public MilestionRewardsData milestionRewardsData { get; set; } = new();

    /// <summary>None before the server tells.</summary>
    public PlayerDataNewYearChallenges? playerDataNewYear { get; set; }
    public PlayerDataEventSpendGems? playerDataEventSpendGems { get; set; }
}
