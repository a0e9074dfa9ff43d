/*
 * Lists ticked players in the same way as other admin lists: the constructor supplies a query for
 * up to 500 rows, TickRow.Read as the reader, and two columns built from a row.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>The players on whom the staff keep an eye.</summary>
public sealed class GetTickUserPopup : AdminList<TickRow>
{
    public GetTickUserPopup()
        : base("adtool_ticked")
    {
        Query = static () => new(AdminToolCommand.GetAllTickUser) { [AdminKey.Limit] = 500, [AdminKey.Skip] = 0, [AdminKey.SubType] = 0 };
        Read = TickRow.Read;
        Columns =
        [
            new(2, Player(static r => r.UserId)) { Heading = "adtool_player" },
            new(2, Date(static r => r.TsCreate, AdminTime.Second), By(static r => r.AdminUserId)) { Heading = "report_time" },
        ];
    }
}
