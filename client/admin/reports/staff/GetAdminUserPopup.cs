/*
 * Lists granted roles with everything set in the constructor: one query asks for up to 1000 rows
 * from the first on, RoleRow.Read makes rows of the answer, and the columns draw a row's player,
 * role, reason with the granting admin, and time.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Who got which role, and from whom.</summary>
public sealed class GetAdminUserPopup : AdminList<RoleRow>
{
    public GetAdminUserPopup()
        : base("adtool_staff_roles")
    {
        Query = static () => new(AdminToolCommand.GetAdminUser) { [AdminKey.Limit] = 1000, [AdminKey.Skip] = 0 };
        Read = RoleRow.Read;
        Pause = 5;
        Columns =
        [
            new(2, Player(static r => r.UserId)) { Heading = "adtool_player" },
            new(1.2, Word(static r => $"adtool_role_{r.UserRole}")) { Heading = "report_role" },
            new(2.4, Text(static r => r.Reason, lines: 2), By(static r => r.AdminUserId)) { Heading = "adtool_reason" },
            new(1.4, Date(static r => r.TsCreate, AdminTime.Minute)) { Heading = "report_time" },
        ];
    }
}
