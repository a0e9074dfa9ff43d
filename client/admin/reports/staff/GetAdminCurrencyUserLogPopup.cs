/*
 * Lists up to 1000 balance changes made by staff. Each row joins the player and the staff member
 * with a Change, which holds the amount, the balances, the reason and the time.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Which balances the staff have changed, of everybody or of one player.</summary>
public sealed class GetAdminCurrencyUserLogPopup : AdminList<StaffCurrencyLogRow>
{
    public GetAdminCurrencyUserLogPopup()
        : base("adtool_staff_currencies")
    {
        Query = () => About(new(AdminToolCommand.GetAdminCurrencyLogUser) { [AdminKey.Limit] = 1000, [AdminKey.Skip] = 0 });
        Read = StaffCurrencyLogRow.Read;
        // The player comes from the row, the amount from its Change. The balances before and after
        // share one column, the earlier one on top, and the staff member stands under the reason.
        Columns =
        [
            new(2, Player(static r => r.UserId)) { Heading = "adtool_player" },
            new(1.2, Currency(static r => r.Change.Amount, static r => r.Change.CurrencyType)) { Heading = "report_amount" },
            new(1.4, Number(static r => r.Change.Before), Number(static r => r.Change.After)) { Heading = "report_before_after" },
            new(2.4, Text(static r => r.Change.Log, lines: 2), By(static r => r.AdminUserId)) { Heading = "adtool_reason" },
            new(1.6, Date(static r => r.Change.TsCreate, AdminTime.Second)) { Heading = "report_time" },
        ];
    }
}
