using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>Friends, and the requests that lead there. How two players stand to each other is noted at both, but computer players note only requests.</summary>
internal sealed class Friends(GameServer server) : Feature(server)
{
    private const int MostFriends = 200;
    private const int MostOpenRequests = 100;
    private const int MostRequestsADay = 100;

    /// <summary>In how many hands, on average, a computer player finds somebody worth knowing.</summary>
    private const int HandsToAsk = 12;

    /// <summary>The most open requests that a player gets from computer players.</summary>
    private const int MostFromCompany = 3;

    // A chance of its own, so that what the server draws for its players does not depend on it.
    private readonly Random random = new(server.Settings.Seed ?? Random.Shared.Next());

    public override IReadOnlyList<Operation> Operations =>
    [
        new(OperationCode.GetPlayerFriend, List, IsForViewers: true),
        new(OperationCode.FindFriend, Find, IsForViewers: true),
        new(OperationCode.AddFriend, Add),
        new(OperationCode.AcceptFriend, Accept),
        new(OperationCode.AddAndAcceptFriend, Accept),
        new(OperationCode.DenyFriend, Part),
        new(OperationCode.UnFriend, Part),
    ];

    public static bool Are(Account account, Account other) => account.Read(FriendRecord.Document)[other.Id] == FriendStatus.Ok;

    /// <summary>Computer players look at their requests now and then while they are there, and like everybody.</summary>
    public override void OnMinute()
    {
        foreach (var computer in Server.Get<Tables>().Computers.All.Where(Server.Get<Presence>().IsOnline))
        {
            foreach (var (id, status) in computer.Read(FriendRecord.Document).Players.ToArray())
            {
                if (status == FriendStatus.NotAccept && Server.Random.Next(3) == 0 && Server.Accounts.Find(id) is { } other)
                {
                    TakeUp(computer, other);
                }
            }
        }
    }

    /// <summary>Players who have played together may like each other: now and then a computer player asks to be friends.</summary>
    public void AfterHand(IEnumerable<Account> players)
    {
        var computers = Server.Get<Tables>().Computers;
        var company = players.Where(computers.Has).ToArray();
        foreach (var player in players.Except(company))
        {
            var mine = player.Read(FriendRecord.Document);
            if (company.Length > 0 && random.Next(HandsToAsk) == 0 && mine.CountPlayers(FriendStatus.NotAccept) < MostFromCompany
                && company[random.Next(company.Length)] is var one && mine[one.Id] == FriendStatus.Who && one.Read(FriendRecord.Document)[player.Id] == FriendStatus.Who)
            {
                Ask(one, player);
            }
        }
    }

    /// <summary>Accepts a request, unless it was taken back meanwhile.</summary>
    private void TakeUp(Account computer, Account other)
    {
        if (computer.Read(FriendRecord.Document)[other.Id] == FriendStatus.NotAccept)
        {
            Befriend(computer, other);
        }
    }

    private static void Answer(Request request, FriendStatus status) => request.Answer(0, new() { [FriendKey.Status] = (byte)status });

    private static void Refuse(Request request, FriendErrorCode code) => request.Answer((short)code);

    private static void Set(Account account, Account other, FriendStatus status) => account.Edit(FriendRecord.Document).Players[other.Id] = status;

    private static void Tell(Account account, Account about, FriendStatus status) =>
        account.Raise(EventCode.OnFriendUpdate, new() { [FriendKey.Status] = (byte)status, [FriendKey.OtherId] = about.Id });

    private static void List(Request request)
    {
        var rows = request.Account.Read(FriendRecord.Document).Players.Select(static p => (object?)new object?[] { p.Key, (byte)p.Value, true });
        request.Answer(0, new() { [FriendKey.Players] = rows.ToArray() });
    }

    /// <summary>By a part of the name, whatever the accents, or by the whole id. Who was here last comes first. All names are looked at: aside, so that nobody waits.</summary>
    private void Find(Request request)
    {
        string keyword = FoldedText.Of(request.Text(FriendKey.Keyword, 100).Trim());
        if (keyword.Length == 0)
        {
            Answer([]);
            return;
        }

        object?[] values = [keyword, request.Account.Id, Math.Clamp(request.Get<int>(FriendKey.Limit), 0, SharedRules.MostFound), Math.Max(0, request.Get<int>(FriendKey.Skip))];
        request.InBackground(
            () => Server.Store.ReadInBackground(
                """
                SELECT id FROM account WHERE (id=?1 OR instr(search_name, ?1) > 0) AND id<>?2
                ORDER BY search_name=?1 DESC, ts_last_seen DESC LIMIT ?3 OFFSET ?4
                """,
                static r => r.GetString(0),
                values),
            Answer);

        void Answer(List<string> found) => request.Answer(0, new() { [FriendKey.Players] = found.ToArray() });
    }

    private void Add(Request request)
    {
        var (account, other) = (request.Account, Other(request));
        if (other == null || other == account)
        {
            Refuse(request, FriendErrorCode.UserDoesNotExists);
            return;
        }

        var mine = account.Read(FriendRecord.Document);
        if (mine[other.Id] is FriendStatus.Ok or FriendStatus.NotOk)
        {
            Answer(request, mine[other.Id]);
        }
        else if (mine[other.Id] == FriendStatus.NotAccept || other.Read(FriendRecord.Document)[account.Id] == FriendStatus.NotOk)
        {
            // Both want it.
            Agree(request, other);
        }
        else if (!MayAsk(account) || other.Read(FriendRecord.Document).CountPlayers(FriendStatus.NotAccept) >= MostOpenRequests)
        {
            Refuse(request, FriendErrorCode.TooManyRequests);
        }
        else
        {
            Ask(account, other);
            Answer(request, FriendStatus.NotOk);
        }
    }

    private bool MayAsk(Account account)
    {
        var mine = account.Read(FriendRecord.Document);
        return mine.CountPlayers(FriendStatus.NotOk) < MostOpenRequests && (mine.RequestsToday < MostRequestsADay || Server.Clock.Now >= mine.TsNextCount);
    }

    private void Ask(Account account, Account other)
    {
        var mine = account.Edit(FriendRecord.Document);
        if (Server.Clock.Now >= mine.TsNextCount)
        {
            (mine.RequestsToday, mine.TsNextCount) = (0, Server.Clock.Tomorrow);
        }

        mine.RequestsToday++;
        Set(account, other, FriendStatus.NotOk);

        // A blocked player does not learn it: the request just stays open.
        if (!Blocks.Has(other, account))
        {
            Set(other, account, FriendStatus.NotAccept);
            Tell(other, account, FriendStatus.NotAccept);
            if (Server.Get<Tables>().Computers.Has(other))
            {
                // A computer player who is away hears of the request too, and answers soon.
                Server.After(TimeSpan.FromMinutes(2 + (random.NextDouble() * 6)), () => TakeUp(other, account));
            }
        }
    }

    private void Accept(Request request)
    {
        var (account, other) = (request.Account, Other(request));
        var status = other == null ? FriendStatus.Who : account.Read(FriendRecord.Document)[other.Id];
        if (status == FriendStatus.NotAccept)
        {
            Agree(request, other!);
        }
        else if (status == FriendStatus.Ok)
        {
            Answer(request, status);
        }
        else
        {
            Refuse(request, FriendErrorCode.RequestNotExists);
        }
    }

    private void Agree(Request request, Account other)
    {
        if (Befriend(request.Account, other))
        {
            Answer(request, FriendStatus.Ok);
            return;
        }

        Refuse(request, FriendErrorCode.TooManyFriends);
    }

    /// <summary>False: one of them has too many friends already.</summary>
    internal bool Befriend(Account account, Account other)
    {
        if (!HasRoom(account) || !HasRoom(other))
        {
            return false;
        }

        Note(account, other);
        Note(other, account);
        Tell(other, account, FriendStatus.Ok);
        return true;
    }

    /// <summary>Everybody begins with computer players as friends. Theirs would have no end, so only their friends note it.</summary>
    private void Note(Account account, Account friend)
    {
        if (Server.Get<Tables>().Computers.Has(account))
        {
            account.Edit(FriendRecord.Document).Players.Remove(friend.Id);
        }
        else
        {
            Set(account, friend, FriendStatus.Ok);
        }
    }

    private bool HasRoom(Account account) => Server.Get<Tables>().Computers.Has(account) || account.Read(FriendRecord.Document).CountPlayers(FriendStatus.Ok) < MostFriends;

    /// <summary>Ends a friendship, or takes back or denies a request.</summary>
    private void Part(Request request)
    {
        string id = request.PlayerId(FriendKey.OtherId);
        if (request.Account.Read(FriendRecord.Document)[id] != FriendStatus.Who)
        {
            Part(request.Account, id, Server.Accounts.Find(id));
        }

        request.Answer();
    }

    /// <param name="other">None if that player is gone.</param>
    internal static void Part(Account account, string id, Account? other)
    {
        account.Edit(FriendRecord.Document).Players.Remove(id);
        if (other?.Edit(FriendRecord.Document).Players.Remove(account.Id) == true)
        {
            Tell(other, account, FriendStatus.Who);
        }
    }

    private Account? Other(Request request) => Server.Accounts.Find(request.PlayerId(FriendKey.OtherId));
}
