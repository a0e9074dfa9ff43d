using System.Globalization;
using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>The quests of the day and the week: they begin anew at midnight, even for players who are playing then, and pay once.</summary>
internal sealed class Quests : Feature
{
    private const int All = -1;

    /// <summary>What is counted for each, by tier and number.</summary>
    private static readonly Dictionary<(int Tier, int Id), QuestType> Counted = new()
    {
        [(0, 0)] = QuestType.LoginD0,
        [(0, 1)] = QuestType.RewardVideoD0,
        [(0, 2)] = QuestType.CardCountD0,
        [(0, 3)] = QuestType.BasicD0,
        [(0, 4)] = QuestType.FirstWinW0,
        [(1, 0)] = QuestType.WinRankD1,
        [(1, 1)] = QuestType.GoWhiteW1,
        [(2, 0)] = QuestType.VessokD2,
        [(2, 1)] = QuestType.CatchPigD2,
        [(2, 2)] = QuestType.WinTournamentW2,
    };

    private static readonly QuestType[] OfTheWeek = [QuestType.FirstWinW0, QuestType.GoWhiteW1, QuestType.WinTournamentW2];

    /// <summary>Held here, or it would be collected before its time.</summary>
    private ITimer? midnight;

    public Quests(GameServer server)
        : base(server) => server.Post(WaitForMidnight);

    public override IReadOnlyList<Operation> Operations =>
    [
        new(OperationCode.ReceiveMissionDailyQuest, Claim),
        new(OperationCode.CompleteAndReceiveMissionDailyQuest, Complete),
    ];

    public override IReadOnlyList<ConsoleCommand> ConsoleCommands =>
        [new("hours PLAYER N", "let so many hours pass for a player's check-ins, quests, guild chest and pig farm", LetPass)];

    public override void OnLogin(Account account, Dictionary<byte, object?> reply)
    {
        Refresh(account);
        account.Edit(PlayerRecords.Quest).Quests[(int)QuestType.LoginD0].Count = 1;
        reply[Key.UserDailyQuest] = OwnRecord.Parts(account, Key.UserDailyQuest)[Key.UserDailyQuest];
    }

    /// <summary>In case that the clock was set meanwhile.</summary>
    public override void OnMinute() => RefreshAll();

    /// <summary>A video was watched to the end, wherever: all that counts them follows.</summary>
    public void CountVideo(Account account)
    {
        account.Edit(PlayerRecords.Quest).Count(QuestType.RewardVideoD0);
        account.Tell(Key.UserDailyQuest);
        Server.Post(() => Server.OnCounted(account));
    }

    private void WaitForMidnight()
    {
        midnight?.Dispose();
        midnight = Server.After(TimeSpan.FromMilliseconds(Server.Clock.Tomorrow - Server.Clock.Now), () =>
        {
            RefreshAll();
            WaitForMidnight();
        });
    }

    private void RefreshAll() => Server.Each(Server.Online, RefreshOnline);

    private void RefreshOnline(Account account)
    {
        if (Refresh(account))
        {
            account.Edit(PlayerRecords.Quest).Quests[(int)QuestType.LoginD0].Count = 1;
            account.Tell(Key.UserDailyQuest);
        }
    }

    private string? LetPass(string[] words)
    {
        if (words is not [var who, var count] || Server.Accounts.Find(who) is not { } account || !ushort.TryParse(count, NumberStyles.None, CultureInfo.InvariantCulture, out ushort hours))
        {
            return null;
        }

        long time = hours * Clock.Day / 24;
        var quests = account.Edit(PlayerRecords.Quest);
        (quests.TsNextDaily, quests.TsNextWeekly) = (quests.TsNextDaily - time, quests.TsNextWeekly - time);
        account.Edit(PlayerRecords.Reward).TsDailyCoinBonus -= time;
        foreach (var board in account.Edit(AttendanceRecord.Document).Boards.Values)
        {
            board.TsLast -= time;
        }

        foreach (var pen in account.Edit(FarmRecord.Document).Pens.Where(static p => p.TsGrown > 0))
        {
            (pen.TsGrown, pen.TsHungry) = (pen.TsGrown - time, pen.TsHungry - time);
        }

        account.Tell(Key.TsDailyCoinBonus);
        RefreshOnline(account);
        return $"{account.DisplayName}: {hours} hours have passed";
    }

    private bool Refresh(Account account)
    {
        var (clock, known) = (Server.Clock, account.Read(PlayerRecords.Quest));
        if (clock.Now < known.TsNextDaily && clock.Now < known.TsNextWeekly)
        {
            return false;
        }

        var record = account.Edit(PlayerRecords.Quest);
        bool isNewWeek = clock.Now >= record.TsNextWeekly;
        foreach (var quest in Enum.GetValues<QuestType>())
        {
            if (isNewWeek || !OfTheWeek.Contains(quest))
            {
                record.Quests[(int)quest] = new();
            }
        }

        (record.All, record.TsNextDaily, record.TsNextWeekly) = (new(), clock.Tomorrow, clock.NextWeek);
        return true;
    }

    /// <summary>What a player of this rank has to do each day.</summary>
    private THGMissionItem[] MissionsOf(Account account, MainHunterGuildItem[] tiers)
    {
        int last = Server.Get<Privileges>().HunterRankOf(account).MainHunterGuildType;
        return [.. tiers.Take(last + 1).SelectMany(static t => t.THGMissionItems).Where(static m => m is { IsRepairing: false, ChildTHGMissionType: THGMissionType.Daily })];
    }

    private (THGMissionItem Mission, QuestRecord.Quest Quest, bool IsReached) Asked(Request request)
    {
        var (account, tier, id) = (request.Account, request.Get<int>(Key.MainId), request.Get<int>(Key.ChildId));
        Refresh(account);
        var config = Server.Get<Configuration>();
        var missions = MissionsOf(account, config.Rows(ConfigGameType.MainHunterGuildConfigVersion2, MainHunterGuildItem.Keys));
        var record = account.Edit(PlayerRecords.Quest);
        if (tier == All)
        {
            var all = config.Read(ConfigGameType.MainHunterGuildConfigVersion2, static d => THGMissionItem.Keys.Build(d.Object("AllTHGMisstionItem")));
            return (all, record.All, missions.All(m => QuestOf(record, m).IsDone));
        }

        var mission = Array.Find(missions, m => m.MainHunterGuildType == tier && m.Id == id) ?? throw new RefusedException((short)PlayerInfomationErrorCode.ItemInvalid);
        return (mission, QuestOf(record, mission), QuestOf(record, mission).Count >= mission.ValueToDone);
    }

    private static QuestRecord.Quest QuestOf(QuestRecord record, THGMissionItem mission) => record.Quests[(int)Counted[(mission.MainHunterGuildType, mission.Id)]];

    /// <summary>
    /// After a video the client claims twice. The first claim pays all that is open, and the second nothing more: so it doesn't matter if it
    /// is lost. A repeated one is answered like the first.
    /// </summary>
    private void Claim(Request request)
    {
        var (account, hasWatched) = (request.Account, request.Get<bool>(Key.X2));
        var (mission, quest, isReached) = Asked(request);
        if (!isReached)
        {
            throw new RefusedException((short)PlayerInfomationErrorCode.ItemInvalid);
        }

        int bonus = Server.Get<Privileges>().HunterRankOf(account).DailyQuestPsBonus;
        string reason = $"Quest {mission.MainHunterGuildType}-{mission.Id}";
        if (!quest.IsDoneNormal)
        {
            quest.IsDone = quest.IsDoneNormal = true;
            Server.Get<Gifts>().Give(account, [new(GiftType.Coin, More(mission.CoinReward)), new(GiftType.Gem, mission.GemReward), new(GiftType.PigSkin, More(mission.PigSkinReward))], reason);
        }

        if (hasWatched && !quest.IsDoneX2)
        {
            quest.IsDoneX2 = true;
            CountVideo(account);
            Server.Get<Gifts>().Give(account, [new(GiftType.PigSkin, More(mission.PigSkinReward))], reason);
        }

        account.Tell(Key.UserDailyQuest);
        request.Answer(0, account.Changes.ToFly());

        int More(int reward) => reward + (int)((long)reward * bonus / 100);
    }

    /// <summary>A video in place of what is left to do: the reward is still to be taken.</summary>
    private void Complete(Request request)
    {
        var (mission, quest, _) = Asked(request);
        if (mission.MainHunterGuildType == All)
        {
            throw new RefusedException((short)PlayerInfomationErrorCode.ItemInvalid);
        }

        CountVideo(request.Account);
        quest.Count = Math.Max(quest.Count, mission.ValueToDone);
        request.Account.Tell(Key.UserDailyQuest);
        request.Answer(0, request.Account.Changes.ToFly());
    }
}
