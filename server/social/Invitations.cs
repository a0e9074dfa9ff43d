using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>Friends ask each other to their tables. Computer players come when they are free, and ask too.</summary>
internal sealed class Invitations(GameServer server) : Feature(server)
{
    private const int MostInvited = 20;
    private const int FirstFriends = 5;

    /// <summary>How many minutes pass on average until a friend asks a player who sits at no table.</summary>
    private const int MinutesToAsk = 12;

    /// <summary>By who asks whom.</summary>
    private readonly Quota asked = new(server.Time, TimeSpan.FromSeconds(10));

    // A chance of its own, so that what the server draws for its players does not depend on it.
    private readonly Random random = new(server.Settings.Seed ?? Random.Shared.Next());

    public override IReadOnlyList<Operation> Operations => [new(OperationCode.InviteFriendJoinRoom, Invite)];

    public override IReadOnlyList<ConsoleCommand> ConsoleCommands =>
    [
        new("invite PLAYER", "let a friend ask the player to a table now", words =>
            words is not [var id] || Server.Accounts.Find(id) is not { } player ? null
            : !player.IsOnline ? $"{player.DisplayName} is not online."
            : Ask(player) ? "A friend has asked." : "No friend is free."),
    ];

    private Tables Tables => Server.Get<Tables>();
    private ComputerPlayers Computers => Tables.Computers;

    /// <summary>Gives a new player some computer players as first friends.</summary>
    public override void OnLogin(Account account, Dictionary<byte, object?> reply)
    {
        if (account.Read(FriendRecord.Document).HasCompany)
        {
            return;
        }

        account.Edit(FriendRecord.Document).HasCompany = true;
        Account[] some = [.. Computers.All.OrderBy(_ => random.Next())];

        // Some of them are there now, and free.
        foreach (var friend in some.Where(c => Tables.RoomOf(c) == null && Computers.HabitsOf(c).IsThere).Take(2).Concat(some).Distinct().Take(FirstFriends))
        {
            Server.Get<Friends>().Befriend(account, friend);
        }
    }

    public override void OnMinute()
    {
        // Nobody is called away before the first hand.
        foreach (var player in Server.Online.Where(a =>
            Tables.RoomOf(a) == null && a.Read(PlayerRecords.Statistic) is not { Win: 0, Lose: 0 } && random.Next(MinutesToAsk) == 0))
        {
            Ask(player);
        }
    }

    private void Invite(Request request)
    {
        var account = request.Account;
        if (Tables.RoomOf(account) is not { } room)
        {
            request.Answer((short)RoomErrorCode.UserNotInRoom);
            return;
        }

        request.Answer();
        foreach (string id in request.Get<object?[]>(RoomKey.FriendIds).OfType<string>().Distinct().Take(MostInvited))
        {
            // With this invitation a spectator of the table gets a seat.
            if (Server.Accounts.Find(id) is not { } friend || !Friends.Are(account, friend) || room.Find(friend) != null || Blocks.Has(friend, account)
                || !asked.TryUse($"{account.Id} {id}"))
            {
                continue;
            }

            if (Computers.Has(friend))
            {
                Server.After(TimeSpan.FromSeconds((2 + (random.NextDouble() * 6)) * Server.Settings.ComputerPace), () => Come(friend, room));
            }
            else
            {
                Tell(friend, account, room);
            }
        }
    }

    private static void Tell(Account friend, Account by, Room room) => friend.Raise(EventCode.OnInviteJoinRoom, new()
    {
        [RoomKey.UserId] = by.Id,
        [RoomKey.DisplayName] = by.DisplayName,
        [RoomKey.RoomId] = room.Id,
        [RoomKey.Password] = room.Kind.Password,
        [RoomKey.CustomRoomProperties] = room.Properties(),
    });

    private void Come(Account friend, Room room)
    {
        if (!room.IsClosed && room.FreeSeats > 0 && !room.Kind.IsRank && !room.Kind.IsTournament && Computers.TakePlayer(friend, Tables.Needed(room.Kind)))
        {
            room.Run(() => room.Sit(friend));
        }
    }

    /// <summary>
    /// A friend who sits at a table with a free seat wants the player there; if nobody does, a free one sits down at one first. Never to a
    /// duel: the seat would be taken before the player has looked round.
    /// </summary>
    private bool Ask(Account player)
    {
        if (!Tables.IsOpen)
        {
            return false;
        }

        bool Fits(Room? room) => room is { Kind: { IsForAll: true, MaxPlayer: > 2 } } && room.CheckEntry(player, isLooker: false) == RoomErrorCode.Ok;
        Account[] friends = [.. Computers.All.Where(c => Friends.Are(player, c) && !Blocks.Has(player, c))];
        var friend = Array.Find(friends, c => Fits(Tables.RoomOf(c)));
        if (friend == null && Tables.Waiting.FirstOrDefault(r => r.FreeSeats > 1 && Fits(r)) is { } room)
        {
            friend = Array.Find(friends, c => Computers.TakePlayer(c, Tables.Needed(room.Kind)));
            if (friend != null)
            {
                room.Run(() => room.Sit(friend));
            }
        }

        if (friend == null)
        {
            return false;
        }

        Tell(player, friend, Tables.RoomOf(friend)!);
        return true;
    }
}
