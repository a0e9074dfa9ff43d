using System.Text.Json;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>Friends look after each other's farms: they feed a hungry pig, or hunt the boar that broke a pen. Each friend once a day, for a few skins to both.</summary>
internal sealed partial class PigFarm
{
    /// <summary>A chance of their own, so that what the server draws for its players does not depend on the farms of computer players.</summary>
    private readonly Random chance = new();

    private ComputerPlayers Computers => Server.Get<Tables>().Computers;

    private void Visit(Request request, string method, PigFarmTable table)
    {
        var account = request.Account;
        IEnumerable<Account> friends;
        if (method == "GetFriendsData")
        {
            friends = account.Read(FriendRecord.Document).Players.Where(static p => p.Value == FriendStatus.Ok).Select(p => Server.Accounts.Find(p.Key)).OfType<Account>();
        }
        else
        {
            bool isHelp = method == "Help";
            string id = request.Get<Dictionary<string, object?>>(PigFarmKey.Arguments).GetValueOrDefault(isHelp ? "friendId" : "targetUserId") as string ?? throw Request.Malformed();
            friends = [LookAfter(account, Server.Accounts.Find(id), isHelp, table)];
        }

        // Where something is to be done comes first, and who was visited last.
        var farms = friends.Select(friend => Describe(account, friend, table)).OrderByDescending(static f => f.NeedsHelp).ThenBy(static f => f.IsVisited);
        Reply(request, new FriendFarms { Friends = [.. farms], IsEnough = IsEnough(account, table) }, PigFarmJson.Default.FriendFarms);
    }

    private FriendFarm Describe(Account account, Account friend, PigFarmTable table)
    {
        Raise(friend, table);
        return new() { UserId = friend.Id, Pigsties = DescribeAll(friend, table), IsVisited = VisitedBy(account).Contains(friend.Id) };
    }

    private Account LookAfter(Account account, Account? friend, bool isHelp, PigFarmTable table)
    {
        if (friend == null || !Friends.Are(account, friend))
        {
            throw new RefusedException((short)PlayerInfomationErrorCode.UserIsNull);
        }

        var visited = VisitedBy(account);
        if (visited.Contains(friend.Id) || IsEnough(account, table))
        {
            throw new RefusedException((short)PlayerInfomationErrorCode.NoneLeftToday);
        }

        var wanted = isHelp ? PigstyStatus.Growing : PigstyStatus.Broken;
        int index = Enumerable.Range(0, table.Pigsties.Length).FirstOrDefault(i => StatusOf(friend, table, i) == wanted && (!isHelp || PenOf(friend, table, i).TsHungry <= Now), -1);
        if (index < 0)
        {
            // The owner, or another friend, was quicker.
            throw new RefusedException(Refused);
        }

        var pen = friend.Edit(FarmRecord.Document).Pens[index];
        if (isHelp)
        {
            Feed(friend, table, index, pen);
        }
        else
        {
            pen.IsBroken = false;
        }

        var own = account.Edit(FarmRecord.Document);
        (own.Visited, own.TsNextDay) = ([.. visited, friend.Id], Server.Clock.Tomorrow);
        foreach (var paid in (Account[])[account, friend])
        {
            Server.Get<Gifts>().AddCurrency(paid, CurrencyType.PigSkin, table.VisitPigSkin, "FarmVisit");
        }

        return friend;
    }

    private bool IsEnough(Account account, PigFarmTable table) => VisitedBy(account).Count >= table.VisitsADay;

    private HashSet<string> VisitedBy(Account account) => IsOfToday(account) ? account.Read(FarmRecord.Document).Visited : [];

    private bool IsOfToday(Account account) => Clock.Awaited(account.Read(FarmRecord.Document).TsNextDay, Now) > Now;

    /// <summary>Computer players raise pigs too, and forget some of them: each day there is something to do at their farms.</summary>
    private void Raise(Account account, PigFarmTable table)
    {
        if (!Computers.Has(account) || IsOfToday(account))
        {
            return;
        }

        var farm = account.Edit(FarmRecord.Document);
        int rank = Server.Get<Privileges>().HunterRankOf(account).HunterRankLevel;
        farm.TsNextDay = Server.Clock.Tomorrow;
        farm.Pens = [.. table.Pigsties.TakeWhile(p => p.HunterRankLevel <= rank).Select(_ => chance.Next(5) == 0
            ? new FarmRecord.Pen { IsOpen = true, IsBroken = true }
            : new()
            {
                IsOpen = true,
                IsGolden = chance.NextDouble() * 100 < table.GoldenPercentage,
                TsGrown = Now + (long)(chance.NextDouble() * table.GrowHours * Hour),
                TsHungry = Now + (long)((chance.NextDouble() - 0.5) * table.FeedPauseHours * Hour),
            })];
    }
}
