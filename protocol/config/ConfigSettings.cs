namespace Velmora.Protocol;

/// <summary>Single numbers that staff can tune. Times are in milliseconds unless they say otherwise.</summary>
public class ConfigSettings
{
    /// <summary>Videos that earn something.</summary>
    public static readonly RowMap<ConfigSettings> AdsRewarded = new RowMap<ConfigSettings>()
        .Int("NextTimeCoinRewardVideoInShop", static (c, v) => c.nextTimeCoinRewardVideoInShop = v)
        .Int("CoinRewardVideoInShop", static (c, v) => c.coinRewardVideoInShop = v)
        .Int("NextTimeGemRewardVideoInShop", static (c, v) => c.nextTimeGemRewardVideoInShop = v)
        .Int("GemRewardVideoInShop", static (c, v) => c.gemRewardVideoInShop = v)
        .Int("NextTimePigSkinRewardVideoInShop", static (c, v) => c.nextTimePigSkinRewardVideoInShop = v)
        .Int("EnergyRewardVideoInShop", static (c, v) => c.energyRewardVideoInShop = v)
        .Int("CoinRewardVideoInLobby", static (c, v) => c.coinRewardVideoInLobby = v)
        .Int("MaxAdsOneDay", static (c, v) => c.maxAdsOneDay = v)
        .Int("TimeCoolDownRewardVideoInHome", static (c, v) => c.timeCoolDownRewardVideoInHome = v)
        .Int("MinTotalPlayedToShowButtonRewardAdInHome", static (c, v) => c.minTotalPlayedToShowButtonRewardAdInHome = v)
        .Int("TimeCooldownAdsCase_1", static (c, v) => c.timeCooldownAdsCase_1 = v)
        .Int("TimeCooldownAdsCase_2", static (c, v) => c.timeCooldownAdsCase_2 = v)
        .Int("LimitAdsCase_1", static (c, v) => c.limitAdsCase_1 = v)
        .Int("LimitAdsCase_2", static (c, v) => c.limitAdsCase_2 = v)
        .Int("AdsTotalHandCase_1", static (c, v) => c.adsTotalHandCase_1 = v)
        .Int("AdsTotalHandCase_2", static (c, v) => c.adsTotalHandCase_2 = v);

    /// <summary>What a new name costs.</summary>
    public static readonly RowMap<ConfigSettings> ShopOther = new RowMap<ConfigSettings>()
        .Int("GemToChangeDisplayName", static (c, v) => c.gemToChangeDisplayName = v)
        .Int("PigSkinToChangeDisplayName", static (c, v) => c.pigSkinToChangeDisplayName = v);

    public static readonly RowMap<ConfigSettings> Other = new RowMap<ConfigSettings>()
        .Int("WinAfterMMR", static (c, v) => c.winAfterMMR = v)
        .Int("MaxRetryTimeAdsFailed", static (c, v) => c.maxRetryTimeAdsFailed = v)
        .Float("TimerAdsReload", static (c, v) => c.timerAdsReload = v);

    /// <summary>What a tournament costs, and the chips that it gives.</summary>
    public static readonly RowMap<ConfigSettings> TournamentSystem = new RowMap<ConfigSettings>()
        .Int("ChipFirstRegister", static (c, v) => c.chipFirstRegister = v)
        .Int("ChipSecondRegister", static (c, v) => c.chipSecondRegister = v)
        .Int("CoinToFirstRegister", static (c, v) => c.coinToFirstRegister = v)
        .Int("CoinToSecondRegister", static (c, v) => c.coinToSecondRegister = v)
        .Int("GemToSecondRegister", static (c, v) => c.gemToSecondRegister = v);

    public int nextTimeCoinRewardVideoInShop { get; private set; } = 3_600_000;
    public int coinRewardVideoInShop { get; private set; } = 30_000;
    public int nextTimeGemRewardVideoInShop { get; private set; } = 10_800_000;
    public int gemRewardVideoInShop { get; private set; } = 1;
    public int nextTimePigSkinRewardVideoInShop { get; private set; } = 300_000;
    public int energyRewardVideoInShop { get; private set; } = 4;

    /// <summary>For a player who has run out of coins.</summary>
    public int coinRewardVideoInLobby { get; private set; } = 10_000;
    public int maxAdsOneDay { get; private set; } = 20;

    /// <summary>The chest of the main screen.</summary>
    public int timeCoolDownRewardVideoInHome { get; private set; } = 10_000;
    public int minTotalPlayedToShowButtonRewardAdInHome { get; private set; } = 100;

    // A player who has played few hands sees fewer videos. The first case holds up to the first number of hands, the second up to the other.
    public int timeCooldownAdsCase_1 { get; private set; } = 3_600_000;
    public int timeCooldownAdsCase_2 { get; private set; } = 1_800_000;
    public int limitAdsCase_1 { get; private set; } = 5;
    public int limitAdsCase_2 { get; private set; } = 10;
    public int adsTotalHandCase_1 { get; private set; } = 10;
    public int adsTotalHandCase_2 { get; private set; } = 22;

    /// <summary>Videos for energy before their time of reset.</summary>
    public int maxBonusCountVideoEnergy => 5;

    public int gemToChangeDisplayName { get; private set; } = 115;

    /// <summary>Before the hunter's discount.</summary>
    public int pigSkinToChangeDisplayName { get; private set; } = 1100;

    /// <summary>Ranked hands before a player is shown a rating.</summary>
    public int winAfterMMR { get; private set; } = 10;
    public int maxRetryTimeAdsFailed { get; private set; } = 3;

    /// <summary>In seconds.</summary>
    public float timerAdsReload { get; private set; } = 5;

    public int chipFirstRegister { get; private set; } = 60;
    public int chipSecondRegister { get; private set; } = 30;
    public int coinToFirstRegister { get; private set; } = 1_000_000;
    public int coinToSecondRegister { get; private set; }
    public int gemToSecondRegister { get; private set; } = 10;
}
