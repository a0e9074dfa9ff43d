using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Who watches the table at which the staff member is.</summary>
public sealed class GetLookerRoomPopup : AdminList<string>
{
    private int lookers;

    public GetLookerRoomPopup()
        : base("report_lookers")
    {
        Query = static () => Api.Room is { } room ? new(AdminToolCommand.GetLookerRoom) { [AdminKey.RoomId] = room.RoomId } : null;
        Pause = 5;
        (Total, Failure) = (n => $"Lookers: {lookers} / {n}", "ONLINE: Lỗi");
        Columns = [new(1, Player(static id => id)) { Heading = "adtool_player" }];
    }

    protected override IEnumerable<string>? RowsOf(CustomOperationResponse answer)
    {
        lookers = answer.ScriptData?.GetInt(AdminKey.LookerCount) ?? 0;
        return answer.ScriptData?.GetObjects(AdminKey.Rows)?.OfType<string>();
    }
}
