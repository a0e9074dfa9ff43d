/*
 * Answers who is online and tells friends and table companions when that changes. Real players are
 * announced at login and on leaving; computer players have neither, so OnMinute compares who is
 * there with the minute before. IsOnline and LastSeen hide that difference from callers by adding
 * Habits for computer players. Other features use TellOthers to pass on a new name, look or badge.
 */
using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>Who is there, and at which table.</summary>
internal sealed class Presence(GameServer server) : Feature(server)
{
    /// <summary>
    /// Ids beyond this number are left out of the answer without an error.
    /// </summary>
    private const int MostAsked = 500;

    /// <summary>
    /// The computer players who were there at the last OnMinute; null until it has run once.
    /// </summary>
    private HashSet<Account>? company;

    public override IReadOnlyList<Operation> Operations => [new(OperationCode.GetUserOnlineStatus, GetUserOnlineStatus, IsForViewers: true)];

    public override IReadOnlyList<ConsoleCommand> ConsoleCommands =>
    [
        new("players", "who is online", _ => string.Join('\n', Server.Online.Select(static a => $"{a.Id} {a.DisplayName}").Prepend($"{Server.Online.Count} online"))),
        new("elsewhere PLAYER", "tell the player that the account was opened elsewhere", words =>
        {
            if (words is not [var id] || Server.Accounts.Find(id) is not { } account)
            {
                return null;
            }

            account.Raise(EventCode.OnOtherPlayerConnect, []);
            return "The player was told.";
        }),
    ];

    public override void OnLogin(Account account, Dictionary<byte, object?> reply) => TellOthers(account, new() { [Key.IsOnline] = true });

    public override void OnLeave(Account account) => TellOthers(account, new() { [Key.IsOnline] = false });

    private ComputerPlayers Computers => Server.Get<Tables>().Computers;

    /// <summary>Computer players come and go without a login: their friends hear of it all the same.</summary>
    public override void OnMinute()
    {
        var old = company;
        company = [.. Computers.All.Where(IsOnline)];
        // Those who came, then those who went: from {A, B} to {B, C} gives C and A. The first run
        // only fills the set, or everybody present would be announced as newly come.
        var changed = old == null ? [] : company.Except(old).Concat(old.Except(company)).ToArray();
        foreach (var player in Server.Online)
        {
            foreach (var computer in changed.Where(c => Friends.Are(player, c)))
            {
                player.Raise(EventCode.OnOtherPlayerInfomationChange, new() { [Key.UserId] = computer.Id, [Key.IsOnline] = company.Contains(computer) });
            }
        }
    }

    /// <summary>
    /// A computer player counts as online in a room at any hour; the habits matter only outside
    /// one.
    /// </summary>
    public bool IsOnline(Account account) =>
        account.IsOnline || (Computers.Has(account) && (Server.Get<Tables>().RoomOf(account) != null || Computers.HabitsOf(account).IsThere));

    public long LastSeen(Account account) => Computers.Has(account) ? Math.Max(account.TsLastSeen, Computers.HabitsOf(account).LastSeen) : account.TsLastSeen;

    /// <summary>Tells friends, and whoever is at the same table, what has changed of a player.</summary>
    public void TellOthers(Account account, Dictionary<byte, object?> changes)
    {
        // Writes into the caller's dictionary, and the same one is raised to everybody, so pass
        // one that is not used elsewhere.
        changes[Key.UserId] = account.Id;
        var friends = account.Read(FriendRecord.Document).Players.Where(static p => p.Value == FriendStatus.Ok).Select(p => Server.Accounts.FindOnline(p.Key)).OfType<Account>();
        // Union counts a friend at the same table once, so nobody is told twice. Friends who are
        // offline were dropped above by OfType.
        foreach (var other in friends.Union(Server.Get<Tables>().RoomOf(account)?.Everyone ?? []).Where(a => a != account))
        {
            other.Raise(EventCode.OnOtherPlayerInfomationChange, changes);
        }
    }

    private void GetUserOnlineStatus(Request request)
    {
        // The rows are made only by ToArray below. A single id that is not a text refuses the
        // whole request, with no partial answer.
        var rows = request.Get<object?[]>(Key.UserIds).Take(MostAsked).Select(id => (object?)Row(request.Account, id as string ?? throw Request.Malformed()));
        request.Answer(0, new() { [Key.OnlineStatuses] = rows.ToArray() });
    }

    /// <summary>With the table's password one can follow a player there: only friends and the staff get it.</summary>
    private object?[] Row(Account viewer, string id)
    {
        var account = Server.Accounts.Find(id);
        if (account == null || !IsOnline(account))
        {
            // An unknown id looks like an offline player last seen at 0.
            return [(byte)OnlineStatus.Offline, account == null ? 0L : LastSeen(account)];
        }

        // A viewer who is neither a friend nor of a role below User gets the same row as for a
        // player at no table.
        if (Server.Get<Tables>().RoomOf(account) is not { } room || (!Friends.Are(viewer, account) && viewer.Role >= UserRole.User))
        {
            return [(byte)OnlineStatus.OnlineNotInRoom];
        }

        // Somebody can be in the room without being found as a player: that is a looker.
        var status = room.Find(account) == null ? OnlineStatus.OnlineInRoomAsLooker : OnlineStatus.OnlineInRoomAsPlayer;
        // The length of a row depends on its status: two values when offline, one without a room,
        // seven with it. The order is what the client reads by.
        return [(byte)status, room.Id, room.Kind.Password, (byte)room.Kind.Mode, (byte)room.Kind.PlayMode, room.Kind.Stake, room.Kind.IsRank];
    }
}
