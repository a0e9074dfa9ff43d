/*
 * Shows who is online, who watches the staff member's table, and which tables are stuck. The first
 * two lists take a count from the answer in RowsOf and keep it in a field that the Total text
 * reads, so RowsOf has to run before that text is made. The stuck tables come in a nested shape
 * and are unpacked by their own RowsOf. Removing a table sends a separate command and then drops
 * its row from the rows on screen.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Who is online, and what everybody plays.</summary>
public sealed class GetCCUPopup : AdminList<OnlineRow>
{
    /// <summary>
    /// The server's own count, which can be larger than the number of rows: with 6200 online and a
    /// limit of 5000, the total line says 6200.
    /// </summary>
    private int online;

    public GetCCUPopup()
        : base("adtool_ccu")
    {
        Query = static () => new(AdminToolCommand.GetCCU) { [AdminKey.Limit] = 5000, [AdminKey.Skip] = 0 };
        Read = OnlineRow.Read;
        Pause = 5;
        (Total, Failure) = (_ => $"ONLINE: {online}", "ONLINE: Lỗi");
        // A player without a room gets "Sảnh" as the place and no mode. In a room the place is the
        // play mode, with "Rank" added to it for a ranked table.
        Columns =
        [
            new(2, Player(static r => r.UserId)) { Heading = "adtool_player" },
            new(1, Text(static r => r.Room?.GameMode.ToString())) { Heading = "report_mode" },
            new(1, Text(static r => r.Room is { } room ? $"{room.GamePlayMode}{(room.IsRank ? "Rank" : "")}" : "Sảnh")) { Heading = "report_place" },
        ];
    }

    /// <summary>
    /// The count is stored before the rows are read, even if the rows turn out to be null. It
    /// becomes 0 when the answer has no data, so an old number does not stay.
    /// </summary>
    protected override IEnumerable<OnlineRow>? RowsOf(CustomOperationResponse answer)
    {
        online = answer.ScriptData?.GetInt(AdminKey.Count) ?? 0;
        return base.RowsOf(answer);
    }
}

/// <summary>Who watches the table at which the staff member is.</summary>
public sealed class GetLookerRoomPopup : AdminList<string>
{
    private int lookers;

    public GetLookerRoomPopup()
        : base("report_lookers")
    {
        // Gives null instead of a request when the staff member is in no room, since there is no
        // room id to send.
        Query = static () => Api.Room is { } room ? new(AdminToolCommand.GetLookerRoom) { [AdminKey.RoomId] = room.RoomId } : null;
        Pause = 5;
        (Total, Failure) = (n => $"Lookers: {lookers} / {n}", "ONLINE: Lỗi");
        Columns = [new(1, Player(static id => id)) { Heading = "adtool_player" }];
    }

    /// <summary>
    /// The rows are bare ids, so they are taken directly without the base and without a Read.
    /// OfType skips entries that are not strings, null among them. Absent data gives null, while an
    /// empty list stays empty.
    /// </summary>
    protected override IEnumerable<string>? RowsOf(CustomOperationResponse answer)
    {
        lookers = answer.ScriptData?.GetInt(AdminKey.LookerCount) ?? 0;
        return answer.ScriptData?.GetObjects(AdminKey.Rows)?.OfType<string>();
    }
}

/// <summary>Tables at which nothing goes on any more.</summary>
public sealed class GetStuckedRoomsPopup : AdminList<StuckRoomRow>
{
    public GetStuckedRoomsPopup()
        : base("adtool_stuck_rooms")
    {
        Query = static () => new(AdminToolCommand.GetStuckedRoom);
        Read = StuckRoomRow.Read;
        (Loading, Total, Missing, Failure) = ("Total: 0", static n => $"Total: {n}", "Total: FAIL", "Total: FAIL");
        Opens = static _ => { };
        RowButton = ("report_remove", PressRemoveRoom);
        Columns =
        [
            new(1, Text(static r => $"{r.RoomId}")) { Heading = "report_room" },
            new(1, Text(static r => $"{r.TurnId}")) { Heading = "report_turn" },
            new(2, Text(static r => r.RoomName)) { Heading = "report_name" },
            new(1, Text(static r => $"{r.PlayerCount}")) { Heading = "report_seated" },
        ];
    }

    /// <summary>
    /// The rows lie one level deeper than in the other lists: under StuckRooms, at entry 0, as an
    /// array for each table. Without StuckRooms the result is null; with it but without rows it is
    /// an empty list, so "no stuck tables" and "no answer" stay apart.
    /// </summary>
    protected override IEnumerable<StuckRoomRow>? RowsOf(CustomOperationResponse answer) =>
        answer.ScriptData?.GetCustomParameters(AdminKey.StuckRooms) is { } rooms ? (rooms.GetObjects(0) ?? []).OfType<object?[]>().Select(StuckRoomRow.Read) : null;

    private void PressRemoveRoom(StuckRoomRow row) => new AdminCall(AdminToolCommand.RemoveStuckedRoom) { [AdminKey.RoomId] = row.RoomId }.Send(
        answer =>
        {
            // An answer counts as success only if it has RemovedRooms. The comparison with true
            // also catches absent data, so the lines below can use ScriptData without a check.
            if (answer.ScriptData?.ContainsKey(AdminKey.RemovedRooms) != true)
            {
                Fail();
                return;
            }

            FloatingTextController.ShowFloatingText("report_stuck_removed", ("count", answer.ScriptData.GetInt(AdminKey.RemovedRooms)));
            // The row is taken off the rows at hand, so no new request is needed. ToArray finishes
            // the filter before Take gets the result.
            Take(Shown.Where(r => r != row).ToArray());
        },
        static _ => Fail());

    private static void Fail() => FloatingTextController.ShowFloatingText("report_stuck_failed");
}
