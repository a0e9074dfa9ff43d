using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>Players who wait for a ranked table. Whoever waits with them comes along, computer players take the other seats.</summary>
internal sealed class Matchmaking(Tables tables, GameServer server)
{
    private readonly Dictionary<Account, ITimer> waiting = [];

    public void Enter(Request request, Account account)
    {
        var result = Check(account);
        request.Answer((short)result);
        if (result == RoomErrorCode.WaitingMatching)
        {
            Cancel(account);
            waiting[account] = server.After(TimeSpan.FromSeconds(3 + (server.Random.NextDouble() * 5)), () => Match(account));
        }
    }

    public void Cancel(Account account)
    {
        if (waiting.Remove(account, out var timer))
        {
            timer.Dispose();
        }
    }

    private RoomErrorCode Check(Account account) =>
        !tables.IsOpen ? RoomErrorCode.ServerClose
        : !server.Get<Ladder>().IsOpen ? RoomErrorCode.RankUnStart
        : account[CurrencyType.Coin] < tables.Needed(RoomKind.Ranked) ? RoomErrorCode.UserNotEnoughCoin
        : Ranking.HasLost(account) ? RoomErrorCode.UserNotEnoughMMR
        : !Ranking.HasEnergy(account, server.Clock.Now) ? RoomErrorCode.UserNotEnoughEnergy
        : RoomErrorCode.WaitingMatching;

    private void Match(Account first)
    {
        if (!waiting.ContainsKey(first))
        {
            return;
        }

        int rating = Ranking.Of(first);
        var people = waiting.Keys.OrderBy(a => a == first ? -1 : Math.Abs(Ranking.Of(a) - rating)).Take(Room.Seats).ToList();
        people.ForEach(Cancel);
        server.OnFailure(() => people.ForEach(static a => a.Raise(EventCode.OnMatchingCancel, [])));
        foreach (var unable in people.Where(a => Check(a) != RoomErrorCode.WaitingMatching).ToArray())
        {
            people.Remove(unable);
            unable.Raise(EventCode.OnMatchingCancel, []);
        }

        if (people.Count == 0)
        {
            return;
        }

        var room = tables.Open(RoomKind.Ranked);
        server.OnFailure(room.Close);
        var computers = tables.Computers.TakePlayers(Room.Seats - people.Count, tables.Needed(RoomKind.Ranked), rating);
        room.Sit(people.Concat(computers));
        if (room.Players.Count() == 1)
        {
            room.Remove(people[0]);
            people[0].Raise(EventCode.OnMatchingCancel, []);
            return;
        }

        foreach (var account in people)
        {
            account.Raise(EventCode.OnMatchingOk, room.Snapshot(account));
        }
    }
}
