/*
 * Takes a player to a table, by a table of his own, by room number, by quick play or by the ranked
 * search. Requests that ask for a place pass IfFree first, which leads a player with a hand in
 * progress back to it and turns the rest away while the tables are closed. A handler checks the
 * wish before Stand gives up the old place, so a refusal leaves the player where he was. EnterNew
 * and Enter then seat him inside room.Run, drop a pending search and answer with a snapshot of the
 * table.
 */
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>The ways to a table: one of the player's own, one from the lobby's list, quick play, and the search for a ranked one.</summary>
internal sealed class Seating(Tables tables, GameServer server, Matchmaking matchmaking)
{
    /// <summary>
    /// Calling off a search does not go through IfFree, so it also works while the tables are
    /// closed.
    /// </summary>
    public IReadOnlyList<Operation> Operations =>
    [
        new(OperationCode.CreateRoom, r => IfFree(r, CreateRoom)),
        new(OperationCode.JoinRoom, r => IfFree(r, JoinRoom)),
        new(OperationCode.JoinOrCreateRoom, r => IfFree(r, JoinOrCreateRoom)),
        new(OperationCode.MatchMakingVer2, r => IfFree(r, MatchMaking)),
        new(OperationCode.CancelMatchMaking, CancelMatchMaking),
    ];

    /// <summary>A player who has cards is led back to them, whatever table was asked for.</summary>
    private void IfFree(Request request, Action<Request> action)
    {
        // The hand is looked for before IsOpen, so players can get back to running hands when no
        // new places are given.
        if (tables.HandOf(request.Account) is { } room)
        {
            Return(request, room);
        }
        else if (tables.IsOpen)
        {
            action(request);
        }
        else
        {
            request.Answer((short)RoomErrorCode.ServerClose, new() { [PlayerParameterCode.TsClose] = tables.TsClose });
        }
    }

    private void CreateRoom(Request request)
    {
        // Read turns a sound tournament wish into RoomKind.Tournament, so the check below catches
        // it whatever else the client sent.
        var kind = RoomKind.Read(request);
        if (kind.IsRank || kind.IsTournament)
        {
            throw Request.Malformed();
        }

        // Checked before Stand: a player who is too poor for the new table keeps his old one.
        if (request.Account[CurrencyType.Coin] < tables.Needed(kind))
        {
            request.Answer((short)RoomErrorCode.UserNotEnoughCoin);
        }
        else
        {
            Stand(request.Account);
            // The creator opens the table alone; quick play below brings computer players along at
            // once.
            EnterNew(request, kind, computers: 0);
        }
    }

    private void JoinRoom(Request request)
    {
        var account = request.Account;
        bool isLooker = request.Get<bool>(RoomKey.IsLooker);
        var room = tables.Find(request.Get<int>(RoomKey.RoomId));
        // A missing password reads as "" and so fits tables without one. A player's hidden table
        // got a random password from Lock, so its number alone does not open it.
        if (room == null || room.Kind.Password != request.Get(RoomKey.Password, ""))
        {
            request.Answer((short)(room == null ? RoomErrorCode.RoomNotExists : RoomErrorCode.PasswordWrong));
        }
        else if (tables.RoomOf(account) == room && (room.Find(account) != null) == !isLooker)
        {
            // He is here already in the role he asks for, so he is just shown the table again. A
            // seated player who asks to look on falls through to the checks below and changes his
            // role.
            Return(request, room);
        }
        else if (!(room.Kind.IsOpen || (isLooker && account.Role < UserRole.User)) || (!isLooker && (room.Kind.IsRank || room.Kind.IsTournament)))
        {
            // A closed table lets in lookers with a role below UserRole.User, and nobody else.
            // Seats at ranked and tournament tables are not given by number, open or not.
            request.Answer((short)RoomErrorCode.RoomNotOpen);
        }
        else if (room.CheckEntry(account, isLooker) is not RoomErrorCode.Ok and var fault)
        {
            request.Answer((short)fault);
        }
        else
        {
            // Passing the room tells Remove that the player comes back to this same table, as when
            // he moves from a seat to looking on.
            Stand(account, room);
            Enter(request, room, isLooker);
        }
    }

    /// <summary>Quick play: the fullest table that fits, or a new one.</summary>
    private void JoinOrCreateRoom(Request request)
    {
        var account = request.Account;
        var kind = RoomKind.Read(request);
        if (kind.IsRank)
        {
            throw Request.Malformed();
        }

        // A tournament has its own entry check; elsewhere the coins must cover what the table
        // needs.
        var fault = kind.IsTournament ? server.Get<Tournaments>().CheckPlayer(account) : account[CurrencyType.Coin] < tables.Needed(kind) ? RoomErrorCode.UserNotEnoughCoin : RoomErrorCode.Ok;
        if (fault != RoomErrorCode.Ok)
        {
            request.Answer((short)fault);
            return;
        }

        // The old place is given up before the search, so the tables are compared as they stand
        // without him.
        Stand(account);
        // Kinds are compared as records with the name evened out, so stake, mode, size, password
        // and the rest must agree. Full tables stay in when they can make way. A table without a
        // hand goes first, even with one human against three at a table in play; then more humans,
        // then fewer free seats.
        var room = tables.All
            .Where(r => r.Kind with { Name = kind.Name } == kind && r.CheckEntry(account, isLooker: false) is var fault && (fault == RoomErrorCode.Ok || (fault == RoomErrorCode.RoomIsFull && r.CanMakeWay)))
            .OrderBy(static r => r.Hand != null).ThenByDescending(static r => r.Players.Count(static p => !p.IsComputer)).ThenBy(static r => r.FreeSeats)
            .FirstOrDefault();
        if (room == null)
        {
            // At a table for all, computers fill the other seats: three at a table for four, one
            // at a table for two.
            EnterNew(request, kind, kind.IsForAll ? kind.MaxPlayer - 1 : 0);
            return;
        }

        if (room.FreeSeats == 0)
        {
            // First throws when no computer sits here, so this relies on CanMakeWay having let the
            // full table through.
            room.Remove(room.Players.First(static p => p.IsComputer).Account);
        }

        Enter(request, room, isLooker: false);
    }

    private void EnterNew(Request request, RoomKind kind, int computers)
    {
        // A search that goes on could find him a second table.
        matchmaking.Cancel(request.Account);
        var room = tables.Open(kind.Lock());
        room.Run(() =>
        {
            // All sit down in one call before the answer, so the snapshot already shows the
            // computer players.
            room.Sit([request.Account, .. tables.Computers.TakePlayers(computers, tables.Needed(kind))]);
            request.Answer(0, room.Snapshot(request.Account));
        });
    }

    private void Enter(Request request, Room room, bool isLooker) => room.Run(() =>
    {
        matchmaking.Cancel(request.Account);
        if (isLooker)
        {
            room.Watch(request.Account);
        }
        else
        {
            room.Sit(request.Account);
        }

        // The answer brings the table first; the events of a running hand build on it.
        request.Answer(0, room.Snapshot(request.Account));
        room.Hand?.Show(request.Account);
    });

    /// <summary>The client is not at the table where its player sits.</summary>
    private static void Return(Request request, Room room) => room.Run(() =>
    {
        // A looker has no Player here and gets the snapshot and the hand without a change of
        // state.
        if (room.Find(request.Account) is { } player)
        {
            // The client begins anew with an exit that nobody has pressed.
            (player.IsLost, player.IsLeaving) = (false, false);
            room.Hand?.Return(player);
        }

        if (request.Code == OperationCode.MatchMakingVer2)
        {
            // Its answer opens no table.
            request.Answer((short)RoomErrorCode.MatchingOk);
            request.Account.Raise(EventCode.OnMatchingOk, room.Snapshot(request.Account));
        }
        else
        {
            request.Answer(0, room.Snapshot(request.Account));
        }

        room.Hand?.Show(request.Account);
    });

    /// <summary>Gives up the old place.</summary>
    private void Stand(Account account, Room? next = null)
    {
        if (tables.RoomOf(account) is { } room)
        {
            // True only for a move within the same table; with no next room it is false, and the
            // player leaves for good.
            room.Run(() => room.Remove(account, comesBack: room == next));
        }
    }

    private void MatchMaking(Request request)
    {
        Stand(request.Account);
        matchmaking.Enter(request, request.Account);
    }

    private void CancelMatchMaking(Request request)
    {
        // The answer is the same whether or not a search was running.
        matchmaking.Cancel(request.Account);
        request.Answer();
    }
}
