using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Who is online, and what everybody plays.</summary>
public sealed class GetCCUPopup : AdminList<OnlineRow>
{
    private int online;

    public GetCCUPopup()
        : base("adtool_ccu")
    {
        Query = static () => new(AdminToolCommand.GetCCU) { [AdminKey.Limit] = 5000, [AdminKey.Skip] = 0 };
        Read = OnlineRow.Read;
        Pause = 5;
        (Total, Failure) = (_ => $"ONLINE: {online}", "ONLINE: Lỗi");
        Columns =
        [
            new(2, Player(static r => r.UserId)) { Heading = "adtool_player" },
            new(1, Text(static r => r.Room?.GameMode.ToString())) { Heading = "report_mode" },
            new(1, Text(static r => r.Room is { } room ? $"{room.GamePlayMode}{(room.IsRank ? "Rank" : "")}" : "Sảnh")) { Heading = "report_place" },
        ];
    }

    protected override IEnumerable<OnlineRow>? RowsOf(CustomOperationResponse answer)
    {
        online = answer.ScriptData?.GetInt(AdminKey.Count) ?? 0;
        return base.RowsOf(answer);
    }
}
