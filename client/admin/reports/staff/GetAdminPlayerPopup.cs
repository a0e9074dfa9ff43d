/*
 * Lists up to 1000 staff members, each with the role held.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Who belongs to the staff.</summary>
public sealed class GetAdminPlayerPopup : AdminList<StaffMemberRow>
{
    public GetAdminPlayerPopup()
        : base("adtool_staff_players")
    {
        Query = static () => new(AdminToolCommand.GetAdminPlayer) { [AdminKey.Limit] = 1000, [AdminKey.Skip] = 0 };
        Read = StaffMemberRow.Read;
        Pause = 5;
        // The role is put into the text key, so Administrator looks up adtool_role_Administrator;
        // a new role needs a text under such a key.
        Columns = [new(2, Player(static r => r.UserId)) { Heading = "adtool_player" }, new(1, Word(static r => $"adtool_role_{r.UserRole}")) { Heading = "report_role" }];
    }
}
