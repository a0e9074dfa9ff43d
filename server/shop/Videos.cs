using System.Globalization;
using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>Pays for videos that players have watched, and gives coins to those who have lost everything.</summary>
public sealed class Videos(GameServer server) : Feature(server)
{
    /// <summary>In the chest on the main screen lie up to so many handfuls of coins, and in one chest of so many a gem.</summary>
    private const int MostHandfuls = 3;
    private const int ChestsToGem = 4;

    /// <summary>Milliseconds: each takes a little longer.</summary>
    private const long ShortestVideo = 9_000;

    /// <summary>All that a player must know to see when there is another one.</summary>
    private static readonly byte[] Times =
    [
        Key.TsNextTimeRewardVideoCoin, Key.TsNextTimeRewardVideoGem, Key.TsNextTimeRewardVideoCoinInLobby, Key.TsNextTimeRewardVideoEnergy,
        Key.TsNextTimeRewardVideoInHome, Key.ResetBonusEnergy,
    ];

    private static readonly Video Energy = new(
        OperationCode.ReceiveRewardVideoEnergyBonus, static (c, _) => [(CurrencyType.Energy, c.energyRewardVideoInShop)], static c => c.nextTimePigSkinRewardVideoInShop,
        static r => r.TsVideoEnergy, static (r, next) => r.TsVideoEnergy = next);

    /// <summary>The chest: its time is true UTC, those of the others go by the server's clock.</summary>
    private static readonly Video InHome = new(
        OperationCode.ReceiveRewardVideoBonusInHome, Fill, static c => c.timeCoolDownRewardVideoInHome, static r => r.TsVideoInHome, static (r, next) => r.TsVideoInHome = next);

    private static readonly Video[] All =
    [
        new(OperationCode.ReceiveRewardVideoCoinBonus, static (c, _) => [(CurrencyType.Coin, c.coinRewardVideoInShop)], static c => c.nextTimeCoinRewardVideoInShop,
            static r => r.TsVideoCoin, static (r, next) => r.TsVideoCoin = next),
        new(OperationCode.ReceiveRewardVideoGemBonus, static (c, _) => [(CurrencyType.Gem, c.gemRewardVideoInShop)], static c => c.nextTimeGemRewardVideoInShop,
            static r => r.TsVideoGem, static (r, next) => r.TsVideoGem = next),
        new(OperationCode.ReceiveRewardVideoCoinBonusVer2, static (c, _) => [(CurrencyType.Coin, c.coinRewardVideoInLobby)], static c => c.timeCoolDownRewardVideoInHome,
            static r => r.TsVideoCoinInLobby, static (r, next) => r.TsVideoCoinInLobby = next),
        Energy,
        InHome,
    ];

    public override IReadOnlyList<Operation> Operations => [.. All.Select(v => new Operation(v.Code, r => Pay(r, v))), new(OperationCode.RefillCoin, Refill)];

    public override IReadOnlyList<ConsoleCommand> ConsoleCommands =>
        [new("videos PLAYER N", "begin the player's day of videos anew, as if N had been watched; the refill is due again", SetDay)];

    /// <summary>What the clock was a minute ago.</summary>
    private bool wasSteady;

    private Clock Clock => Server.Clock;

    private ConfigSettings Settings => Server.Get<Configuration>().Read(ConfigGameType.AdsRewardedConfigVersion, static document => ConfigSettings.AdsRewarded.Build(document));

    /// <summary>Once a clock that was ahead is right again, players are told what they need not wait for any more.</summary>
    public override void OnMinute()
    {
        foreach (var account in Clock.IsSteady && !wasSteady ? Server.Online : [])
        {
            account.TellParts([Key.UserEnergy, .. PlayerRecords.RewardParts.Select(static p => p.Key)]);
        }

        wasSteady = Clock.IsSteady;
    }

    private static (CurrencyType Currency, int Amount)[] Fill(ConfigSettings settings, Random random) =>
    [
        (CurrencyType.Coin, settings.coinRewardVideoInLobby * random.Next(1, MostHandfuls + 1)),
        (CurrencyType.Gem, random.Next(ChestsToGem) == 0 ? settings.gemRewardVideoInShop : 0),
    ];

    /// <summary>
    /// A video was watched to its end, wherever: all that counts them follows. Refuses one that can't have been watched, since the last one was
    /// just now or the last of the day.
    /// </summary>
    internal void CountWatched(Account account)
    {
        var (settings, record) = (Settings, account.Edit(PlayerRecords.Reward));
        if (record.TsVideoEnergyReset <= Clock.Now)
        {
            (record.VideoCount, record.VideoEnergyCount, record.TsVideoEnergyReset) = (0, 0, Clock.Tomorrow);
        }

        if (record.VideoCount >= settings.maxAdsOneDay || Clock.Awaited(record.TsVideo + ShortestVideo, Clock.Utc, ShortestVideo) > Clock.Utc)
        {
            throw new RefusedException((short)PlayerInfomationErrorCode.TimeInvalid);
        }

        record.VideoCount++;
        record.TsVideo = Clock.Utc;
        CloseDay(record, settings);
        Server.Get<Quests>().CountVideo(account);
        account.TellParts(Times);
    }

    private void Pay(Request request, Video video)
    {
        var (account, settings) = (request.Account, Settings);
        var record = account.Edit(PlayerRecords.Reward);
        if (NowOf(video) < video.Next(record))
        {
            // The client thought that it was time.
            request.Answer((short)PlayerInfomationErrorCode.TimeInvalid, OwnRecord.Parts(account, Times));
            return;
        }

        CountWatched(account);
        foreach (var (currency, amount) in video.Gives(settings, Server.Random))
        {
            Server.Get<Gifts>().AddCurrency(account, currency, amount, video.Code.ToString());
        }

        record.VideoEnergyCount += video == Energy ? 1 : 0;
        video.Wait(record, NowOf(video) + Math.Min(Clock.Day, video.Pause(settings)));
        CloseDay(record, settings);
        var answer = account.Changes.ToFly();
        answer[Key.UTCTimeMilliseconds] = Clock.Utc;
        request.Answer(0, answer);
    }

    /// <summary>After the last one of the day the next is tomorrow's, so that nobody watches for nothing.</summary>
    private void CloseDay(RewardRecord record, ConfigSettings settings)
    {
        foreach (var video in All)
        {
            if (record.VideoCount >= settings.maxAdsOneDay || (video == Energy && record.VideoEnergyCount >= settings.maxBonusCountVideoEnergy))
            {
                video.Wait(record, NowOf(video) + Clock.Tomorrow - Clock.Now);
            }
        }
    }

    private long NowOf(Video video) => video == InHome ? Clock.Utc : Clock.Now;

    /// <summary>Gives coins once a day to a player who can't pay the lowest stake. How many depends on the VIP level.</summary>
    private void Refill(Request request)
    {
        var account = request.Account;
        int coins = Server.Get<Privileges>().VipLevelOf(account).OutOfCoinRefill;
        long least = Server.Get<Configuration>().Read(ConfigGameType.WagerLevelConfigVersion, WagerTable.ReadAll)[ThirteenCardGameMode.BasicMode].LeastCoins;
        if (coins <= 0 || account[CurrencyType.Coin] + Server.Get<Tournaments>().RefundOf(account) >= least || Clock.Now < account.Read(PlayerRecords.Reward).TsCoinRefill)
        {
            throw new RefusedException((short)PlayerInfomationErrorCode.TimeInvalid);
        }

        account.Edit(PlayerRecords.Reward).TsCoinRefill = Clock.Tomorrow;
        Server.Get<Gifts>().AddCurrency(account, CurrencyType.Coin, coins, nameof(OperationCode.RefillCoin));
        account.TellParts(Key.TsCoinRefill);
        request.Answer(0, account.Changes.ToFly());
    }

    private string? SetDay(string[] words)
    {
        if (words.Length != 2 || Server.Accounts.Find(words[0]) is not { } account || !int.TryParse(words[1], NumberStyles.None, CultureInfo.InvariantCulture, out int count))
        {
            return null;
        }

        var record = account.Edit(PlayerRecords.Reward);
        (record.VideoCount, record.VideoEnergyCount, record.TsVideoEnergyReset, record.TsCoinRefill) = (count, 0, Clock.Tomorrow, 0);
        record.TsVideo = 0;
        Array.ForEach(All, v => v.Wait(record, 1));
        CloseDay(record, Settings);
        account.TellParts([Key.TsCoinRefill, .. Times]);
        return $"{account.DisplayName}: {count} of {Settings.maxAdsOneDay} videos";
    }

    /// <summary>What a video is watched for.</summary>
    /// <param name="Pause">Milliseconds until there is another one.</param>
    private sealed record Video(
        OperationCode Code,
        Func<ConfigSettings, Random, (CurrencyType Currency, int Amount)[]> Gives,
        Func<ConfigSettings, int> Pause,
        Func<RewardRecord, long> Next,
        Action<RewardRecord, long> Wait);
}
