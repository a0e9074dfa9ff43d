/*
 * Lists the watchers of the room the staff member is in; the rows are bare player ids.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Who watches the table at which the staff member is.</summary>
public sealed class GetLookerRoomPopup : AdminList<string>
{
    public GetLookerRoomPopup()
        : base("report_lookers")
    {
        // The room is taken at each query. Outside a room the query is null.
        Query = static () => Api.Room is { } room ? new(AdminToolCommand.GetLookerRoom) { [AdminKey.RoomId] = room.RoomId } : null;
        Pause = 5;
        Columns = [new(1, Player(static id => id)) { Heading = "adtool_player" }];
    }

    /// <summary>
    /// Entries that are not text are skipped.
    /// </summary>
    protected override IEnumerable<string>? RowsOf(CustomOperationResponse answer) => answer.ScriptData?.GetObjects(AdminKey.Rows)?.OfType<string>();
}
