using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>The players who are banned, or the bans of one player.</summary>
public sealed class GetAllBanPopup : AdminList<BanRow>
{
    public GetAllBanPopup()
        : base("adtool_bans")
    {
        UserIdAt = 0;
        Query = () => About(new(AdminToolCommand.GetAllBan) { [AdminKey.Skip] = 0, [AdminKey.Limit] = 200 });
        Read = BanRow.Read;
        (Total, Missing, Failure) = (static n => $"Total: {n}", "Total: FAIL", "Total: FAIL");
        Columns =
        [
            new(2, Player(static r => r.UserId)),
            new(2, Text(static r => r.IsChat ? "Chat" : "Normal", "Type: "), Text(static r => r.UserIdCreate, "UserIdCreate: ")),
            new(2.9, Date(static r => r.TsCreated, AdminTime.Exact, "TsCreated: "), Date(static r => r.TsExpired, AdminTime.Exact, "TsExpired: ", "MAX")),
            new(2.5, Text(static r => r.Reason, "Reason: ", lines: 2)),
        ];
    }
}
