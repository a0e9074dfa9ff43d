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
        Opens = static _ => { };
        (Total, Missing, Failure) = (static n => $"Total: {n}", "Total: FAIL", "Total: FAIL");
        Columns =
        [
            new(1.4, Text(static r => r.IPAddress, "IP: ")),
            new(2.4, Text(static r => r.Reason, "Reason: "), Text(static r => r.UserId, "UserIdCreate: ")),
            new(2, Flag(static r => r.Enable, "Enable: "), Date(static r => r.TsCreate, AdminTime.Exact, "TsCreate: ")),
        ];
    }
}
