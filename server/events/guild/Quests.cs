/*
 * Keeps the counts of the daily and weekly quests, renews them when their time is over and pays
 * for them. Refresh does the renewing; login, the minute tick and both operations go through it
 * first, so that they work on the current day. Asked then finds the mission in the guild table and
 * returns a function that tells how it stands on a given day, which Claim uses for today and for
 * the day before. The counts lie in the quest record by QuestType, and Counted ties the missions
 * to them.
 */
using System.Globalization;
using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>The quests of the day and the week: they begin anew at midnight, even for players who are playing then, and pay once.</summary>
internal sealed class Quests(GameServer server) : Feature(server)
{
    /// <summary>
    /// Sent in place of a tier: the quest of having done all the others of the day.
    /// </summary>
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

    /// <summary>
    /// These keep their counts and done marks until the week is over, while Refresh renews the
    /// others with each new day.
    /// </summary>
    private static readonly QuestType[] OfTheWeek = [QuestType.FirstWinW0, QuestType.GoWhiteW1, QuestType.WinTournamentW2];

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
        // Set to 1 and not added to, so a second login on the same day changes nothing. It must
        // follow Refresh, which would wipe it.
        account.Edit(PlayerRecords.Quest).Quests[(int)QuestType.LoginD0].Count = 1;
        reply[Key.UserDailyQuest] = OwnRecord.Parts(account, Key.UserDailyQuest)[Key.UserDailyQuest];
    }

    public override void OnMinute() => Server.Each(Server.Online, RefreshOnline);

    /// <summary>Called by what counts the videos of the day.</summary>
    public void CountVideo(Account account)
    {
        account.Edit(PlayerRecords.Quest).CountQuest(QuestType.RewardVideoD0);
        account.TellParts(Key.UserDailyQuest);
        Server.Post(() => Server.OnCounted(account));
    }

    private void RefreshOnline(Account account)
    {
        if (Refresh(account))
        {
            // Who plays on past midnight doesn't log in again, so the login of the new day is
            // noted here.
            account.Edit(PlayerRecords.Quest).Quests[(int)QuestType.LoginD0].Count = 1;
            account.TellParts(Key.UserDailyQuest);
        }
    }

    private string? LetPass(string[] words)
    {
        if (words is not [var who, var count] || Server.Accounts.Find(who) is not { } account || !ushort.TryParse(count, NumberStyles.None, CultureInfo.InvariantCulture, out ushort hours))
        {
            return null;
        }

        // The player's stored times are moved back and the clock stays as it is, so no other
        // account is touched. 24 hours make one Clock.Day.
        long time = hours * Clock.Day / 24;
        var quests = account.Edit(PlayerRecords.Quest);
        (quests.TsNextDaily, quests.TsNextWeekly) = (quests.TsNextDaily - time, quests.TsNextWeekly - time);
        account.Edit(PlayerRecords.Reward).TsDailyCoinBonus -= time;
        foreach (var board in account.Edit(AttendanceRecord.Document).Boards.Values)
        {
            board.TsLast -= time;
        }

        var farm = account.Edit(FarmRecord.Document);
        farm.TsNextDay -= time;
        // 0 marks a pen without a pig. Moved below 0 it would no longer be taken for empty, and
        // StatusOf would show a pig ready to harvest.
        foreach (var pen in farm.Pens.Where(static p => p.TsGrown > 0))
        {
            (pen.TsGrown, pen.TsHungry) = (pen.TsGrown - time, pen.TsHungry - time);
        }

        account.TellParts(Key.TsDailyCoinBonus);
        RefreshOnline(account);
        return $"{account.DisplayName}: {hours} hours have passed";
    }

    private bool Refresh(Account account)
    {
        var (clock, known) = (Server.Clock, account.Read(PlayerRecords.Quest));
        // One of the two times being over is enough to go on; if it is only the week's, the daily
        // quests are renewed as well.
        if (clock.Now < known.TsNextDaily && clock.Now < known.TsNextWeekly)
        {
            return false;
        }

        var record = account.Edit(PlayerRecords.Quest);
        // The old day is kept only if it ended at the last midnight, so that it is yesterday's;
        // after two days away this is null. It must be taken before the loop renews the quests.
        record.Before = record.TsNextDaily == clock.Tomorrow - Clock.Day ? record.Today : null;
        bool isNewWeek = clock.Now >= record.TsNextWeekly;
        foreach (var quest in Enum.GetValues<QuestType>())
        {
            if (isNewWeek || !OfTheWeek.Contains(quest))
            {
                record.Quests[(int)quest] = new();
            }
        }

        (record.All, record.Tier, record.TsNextDaily, record.TsNextWeekly) = (new(), TierOf(account), clock.Tomorrow, clock.NextWeek);
        return true;
    }

    /// <summary>What is to be done each day up to this tier of the guild.</summary>
    private static THGMissionItem[] MissionsOf(MainHunterGuildItem[] tiers, int last) =>
        [.. tiers.Take(last + 1).SelectMany(static t => t.THGMissionItems).Where(static m => m is { IsRepairing: false, ChildTHGMissionType: THGMissionType.Daily })];

    private int TierOf(Account account) => Server.Get<Privileges>().HunterRankOf(account).MainHunterGuildType;

    /// <summary>The quest that the player means, and how it stands on a day.</summary>
    private (THGMissionItem Mission, Func<QuestRecord.Day, (QuestRecord.Quest Quest, bool IsReached)> Stands) Asked(Request request)
    {
        var (account, tier, id) = (request.Account, request.Get<int>(Key.MainId), request.Get<int>(Key.ChildId));
        // Without this, a claim just after midnight could come before the minute tick and find
        // yesterday's quests as today's.
        Refresh(account);
        var config = Server.Get<Configuration>();
        var tiers = config.Rows(ConfigGameType.MainHunterGuildConfigVersion2, MainHunterGuildItem.Keys);
        if (tier == All)
        {
            var all = config.Read(ConfigGameType.MainHunterGuildConfigVersion2, static d => THGMissionItem.Keys.Build(d.Object("AllTHGMisstionItem")));
            // This goes by IsDone, which Claim sets, so the others must have been claimed and not
            // only reached. day.Tier was noted when the day was renewed: a tier gained since then
            // adds no missions here.
            return (all, day => (day.All, MissionsOf(tiers, day.Tier).All(m => QuestOf(day, m).IsDone)));
        }

        var mission = Array.Find(MissionsOf(tiers, TierOf(account)), m => m.MainHunterGuildType == tier && m.Id == id) ?? throw new RefusedException((short)PlayerInfomationErrorCode.ItemInvalid);
        return (mission, day => (QuestOf(day, mission), QuestOf(day, mission).Count >= mission.ValueToDone));
    }

    /// <summary>
    /// A daily mission that has no entry in Counted makes this throw, so a new one in the table
    /// needs its line there.
    /// </summary>
    private static QuestRecord.Quest QuestOf(QuestRecord.Day day, THGMissionItem mission) => day.Quests[(int)Counted[(mission.MainHunterGuildType, mission.Id)]];

    /// <summary>
    /// After a video the client claims twice. The first claim pays all that is open, and the second nothing more: so it doesn't matter if it
    /// is lost. A repeated one is answered like the first. For some minutes after midnight the day before is paid first to
    /// who has watched a video, and to others where today's quest is not done yet.
    /// </summary>
    private void Claim(Request request)
    {
        var (account, hasWatched) = (request.Account, request.Get<bool>(Key.X2));
        var (mission, stands) = Asked(request);
        var record = account.Edit(PlayerRecords.Quest);
        var (quest, isReached) = stands(record.Today);
        // With X2, yesterday's quest is taken while it is unpaid. With IsWatchAds alone it is
        // taken if its video reward has been paid, so that the second claim is answered from it
        // and pays nothing of today's. With neither, it is taken only if it is unpaid and today's
        // is not reached.
        if (record.Before is { } before && Server.Clock.Now % Clock.Day < Clock.Late && stands(before) is { IsReached: true } late
            && (hasWatched ? !late.Quest.IsDoneNormal : request.Get(Key.IsWatchAds, false) ? late.Quest.IsDoneX2 : !isReached && !late.Quest.IsDoneNormal))
        {
            (quest, isReached) = late;
        }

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

        // Only the skins are paid again: for 20 skins without a bonus, a first claim with a video
        // gives 20 and another 20, but coins and gems once.
        if (hasWatched && !quest.IsDoneX2)
        {
            quest.IsDoneX2 = true;
            Server.Get<Videos>().CountWatched(account);
            Server.Get<Gifts>().Give(account, [new(GiftType.PigSkin, More(mission.PigSkinReward))], reason);
        }

        account.TellParts(Key.UserDailyQuest);
        request.Answer(0, account.Changes.ToFly());

        // The bonus is cut to whole numbers: 15 with a bonus of 10 gives 16. The product is a long
        // because it could overflow an int.
        int More(int reward) => reward + (int)((long)reward * bonus / 100);
    }

    /// <summary>A video in place of what is left to do: the reward is still to be taken. Who hasn't heard the answer asks again, and hears the same.</summary>
    private void Complete(Request request)
    {
        var (mission, stands) = Asked(request);
        if (mission.MainHunterGuildType == All)
        {
            throw new RefusedException((short)PlayerInfomationErrorCode.ItemInvalid);
        }

        var (quest, isReached) = stands(request.Account.Edit(PlayerRecords.Quest).Today);
        // Once the goal is met no video is counted, so asking again doesn't count a second one.
        if (!isReached)
        {
            Server.Get<Videos>().CountWatched(request.Account);
            // A count of 1 with a goal of 3 becomes 3, which is enough for Claim; the done marks
            // stay as they are.
            quest.Count = Math.Max(quest.Count, mission.ValueToDone);
        }

        request.Account.TellParts(Key.UserDailyQuest);
        request.Answer(0, request.Account.Changes.ToFly());
    }
}
