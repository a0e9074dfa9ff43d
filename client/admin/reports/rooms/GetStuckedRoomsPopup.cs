/*
 * Lists tables that have come to a standstill and lets staff remove them one at a time. The rows
 * lie deeper in the answer than a plain list, so RowsOf unpacks them itself. A removal that the
 * server confirms takes the row out at once, without a new query.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Tables at which nothing goes on any more.</summary>
public sealed class GetStuckedRoomsPopup : AdminList<StuckRoomRow>
{
    public GetStuckedRoomsPopup()
        : base("adtool_stuck_rooms")
    {
        Query = static () => new(AdminToolCommand.GetStuckedRoom);
        Read = StuckRoomRow.Read;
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
    /// The rows sit under key 0 of a nested set. If the set is missing the result is null; if only
    /// the list in it is missing, the result is empty.
    /// </summary>
    protected override IEnumerable<StuckRoomRow>? RowsOf(CustomOperationResponse answer) =>
        answer.ScriptData?.GetCustomParameters(AdminKey.StuckRooms) is { } rooms ? (rooms.GetObjects(0) ?? []).OfType<object?[]>().Select(StuckRoomRow.Read) : null;

    private void PressRemoveRoom(StuckRoomRow row) => new AdminCall(AdminToolCommand.RemoveStuckedRoom) { [AdminKey.RoomId] = row.RoomId }.Send(
        answer =>
        {
            // An answer can arrive and still not confirm anything: without script data or without
            // the count of removed rooms it is treated like a failed call.
            if (answer.ScriptData?.ContainsKey(AdminKey.RemovedRooms) != true)
            {
                Fail();
                return;
            }

            FloatingTextController.ShowFloatingText("report_stuck_removed", ("count", answer.ScriptData.GetInt(AdminKey.RemovedRooms)));
            TakeRows(Shown.Where(r => r != row).ToArray());
        },
        static _ => Fail());

    private static void Fail() => FloatingTextController.ShowFloatingText("report_stuck_failed");
}
