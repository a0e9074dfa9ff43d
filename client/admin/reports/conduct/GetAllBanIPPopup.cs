/*
 * Lists banned addresses with the reason, the state and the start of each ban. The constructor
 * hands the base list everything it needs: one query for up to 200 rows from the first on, a
 * reader for the rows, and the columns.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Addresses from which nobody comes in.</summary>
public sealed class GetAllBanIPPopup : AdminList<AddressBanRow>
{
    public GetAllBanIPPopup()
        : base("adtool_ban_ip_list")
    {
        Query = static () => new(AdminToolCommand.GetAllBanIP) { [AdminKey.Skip] = 0, [AdminKey.Limit] = 200 };
        Read = AddressBanRow.Read;
        // The empty action leaves a row with nothing to open.
        Opens = static _ => { };
        Columns =
        [
            new(1.4, Text(static r => r.IPAddress)) { Heading = "adtool_ip" },
            new(2.4, Text(static r => r.Reason, lines: 2), By(static r => r.UserId)) { Heading = "adtool_reason" },
            new(2, Word(static r => r.Enable ? "report_ban_holds" : "report_ban_over"), Date(static r => r.TsCreate, AdminTime.Second, "report_since")) { Heading = "report_time" },
        ];
    }
}
