/*
 * Shows staff the tables and players of the moment, and lets them close a table. All of it comes
 * from the running Tables and Online state, except the played hands, which HandLogs reads from the
 * store. Both ways of closing go through Close, which logs the closing for each seated player
 * first; they differ in who may use them and in what they do about a table that isn't found.
 */
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>Staff see who is online, who watches a table and what has been played, and close tables.</summary>
internal sealed class RoomReports(GameServer server) : Feature(server)
{
    private const int MostOnline = 5000;
    private const int MostHands = 100;

    /// <summary>A table is stuck so many milliseconds after the end of a turn. The clock moves a sound table on long before.</summary>
    private const long Stuck = 60_000;

    public override IReadOnlyList<Operation> Operations => [];

    public override IReadOnlyList<StaffCommand> StaffCommands =>
    [
        new(AdminToolCommand.GetCCU, GetOnline),
        new(AdminToolCommand.GetLookerRoom, GetLookers),
        new(AdminToolCommand.DestroyRoom, Destroy, UserRole.Administrator),
        new(AdminToolCommand.GetStuckedRoom, GetStuck),
        new(AdminToolCommand.RemoveStuckedRoom, RemoveStuck),
        new(AdminToolCommand.GetUserHandLog, GetHands),
    ];

    public override IReadOnlyList<ConsoleCommand> ConsoleCommands =>
    [
        new("stall PLAYER", "stop the clock of the player's table, as if it was stuck", words =>
        {
            // Too many or too few words, or an unknown player, give null instead of a message.
            if (words is not [var id] || Server.Accounts.Find(id) is not { } account)
            {
                return null;
            }

            if (Tables.RoomOf(account) is not { } room)
            {
                return $"{account.DisplayName} sits at no table.";
            }

            room.Stall();
            return $"Nothing goes on at table {room.Id}.";
        }),
    ];

    private Tables Tables => Server.Get<Tables>();

    private void GetOnline(Request request)
    {
        var (skip, limit) = request.Page(MostOnline);
        // Union counts an account once even if it is in both sources. The array fixes the list, so
        // the page and the count agree; the count is of all online, not of the page.
        Account[] online = [.. Server.Online.Union(Tables.Computers.All.Where(Server.Get<Presence>().IsOnline))];
        request.Answer(0, new()
        {
            [AdminKey.Rows] = online.Skip(skip).Take(limit).Select(a => (object?)new OnlineRow(a.Id, TableOf(a)).Wire).ToArray(),
            [AdminKey.Count] = online.Length,
        });
    }

    private OnlineRow.Table? TableOf(Account account) => Tables.RoomOf(account)?.Kind is { } kind ? new(kind.Mode, kind.PlayMode, kind.IsRank) : null;

    private void GetLookers(Request request)
    {
        // Whoever is in the room but not found among its seats is a looker. An unknown room gives
        // an empty list, no error.
        object?[] lookers = Find(request) is { } room ? [.. room.Everyone.Where(a => room.Find(a) == null).Select(static a => a.Id)] : [];
        request.Answer(0, new() { [AdminKey.Rows] = lookers, [AdminKey.LookerCount] = lookers.Length });
    }

    private void Destroy(Request request)
    {
        // An unknown room is refused before anything is answered; the answer then goes out before
        // the table closes.
        var room = Find(request) ?? throw Staff.Invalid();
        request.Answer();
        Close(room, request.Account);
    }

    /// <summary>
    /// Row needs a hand, and the ! relies on IsStuck being false for a room without one.
    /// </summary>
    private void GetStuck(Request request) => request.Answer(0, new()
    {
        [AdminKey.StuckRooms] = new Dictionary<byte, object?> { [0] = Tables.All.Where(IsStuck).Select(static r => (object?)Row(r, r.Hand!).Wire).ToArray() },
    });

    /// <summary>Closes only tables that are stuck, so it needs no administrator.</summary>
    private void RemoveStuck(Request request)
    {
        var room = Find(request);
        // Tested once and kept, so the number answered and the closing can't disagree.
        bool isStuck = room != null && IsStuck(room);
        request.Answer(0, new() { [AdminKey.RemovedRooms] = isStuck ? 1 : 0 });
        if (isStuck)
        {
            Close(room!, request.Account);
        }
    }

    /// <summary>The hand that runs is not among them: its cards are nobody's business yet.</summary>
    private void GetHands(Request request)
    {
        var (skip, limit) = request.Page(MostHands);
        // OfType drops the nulls of tables without a running hand or log. HandLogs.Of gets skip
        // and limit itself, so the answer must not page again.
        var running = Tables.All.Select(static r => r.Hand?.Log?.Id).OfType<long>();
        request.AnswerRows(HandLogs.Of(Server.Store, Staff.Target(request).Id, skip, limit, running).Select(static h => new PlayedHandRow(h.Id, h.TsCreate).Wire));
    }

    /// <summary>
    /// Without a hand the comparison with null is false. Exactly 60,000 already counts as stuck.
    /// </summary>
    private static bool IsStuck(Room room) => room.Hand?.Overdue >= Stuck;

    private static StuckRoomRow Row(Room room, TableHand hand) => new(
        room.Id, hand.Rules.Picture().Turn, room.HandCount, hand.Id, true, room.Kind.Name, room.Players.Count(), hand.TsStart,
        string.Join(' ', room.Players.Where(static p => p.IsLost).Select(static p => p.Account.Id)));

    private Room? Find(Request request)
    {
        int id = request.Get<int>(AdminKey.RoomId);
        return Tables.All.FirstOrDefault(r => r.Id == id);
    }

    private void Close(Room room, Account by)
    {
        // Logged while the room still has its players and its hand. The entry has amount 0, the
        // room as value and the hand's id as reason; its name is no currency, which keeps it out
        // of the currency lists.
        foreach (var player in room.Players)
        {
            Server.Accounts.Log(player.Account, "RoomClosed", 0, room.Id, room.Hand?.Id ?? "", by);
        }

        room.Run(room.Close);
    }
}
