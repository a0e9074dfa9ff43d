/*
 * Lists the earlier names of one player with the time of each, so it needs that player as an
 * argument.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>What a player was called before.</summary>
public sealed class GetHistoryChangeDisplayNameUserPopup : AdminList<FormerNameRow>
{
    public GetHistoryChangeDisplayNameUserPopup()
        : base("adtool_names")
    {
        NeedsArguments = true;
        Query = () => About(new(AdminToolCommand.GetHistoryChangeDisplayNameUser) { [AdminKey.Limit] = 0, [AdminKey.Skip] = 0 });
        Read = FormerNameRow.Read;
        // Sorted here with the newest first, so the order of the answer does not matter.
        Order = static rows => rows.OrderByDescending(static r => r.TsCreate);
        Columns = [new(2, Text(static r => r.DisplayName)) { Heading = "report_name" }, new(1, Date(static r => r.TsCreate, AdminTime.Minute)) { Heading = "report_time" }];
    }
}
