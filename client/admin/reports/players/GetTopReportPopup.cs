/*
 * Ranks up to 500 players by how many reports they have drawn.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Who is reported most.</summary>
public sealed class GetTopReportPopup : AdminList<TopRow>
{
    public GetTopReportPopup()
        : base("adtool_top_reports")
    {
        // No Order is set here, so this class leaves the ranking to the answer.
        Query = static () => new(AdminToolCommand.GetTopReport) { [AdminKey.Limit] = 500, [AdminKey.Skip] = 0 };
        Read = TopRow.Read;
        Pause = 10;
        Columns = [new(2, Player(static r => r.UserId)) { Heading = "adtool_player" }, new(1, Number(static r => r.Score)) { Heading = "adtool_reports" }];
    }
}
