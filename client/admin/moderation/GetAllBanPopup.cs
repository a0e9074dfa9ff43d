/*
 * Lists bans with player, kind, author, times and reason. The base class AdminList gets a query, a
 * reader for rows and the columns from the constructor.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>The players who are banned, or the bans of one player.</summary>
public sealed class GetAllBanPopup : AdminList<BanRow>
{
    public GetAllBanPopup()
        : base("adtool_bans")
    {
        UserIdAt = 0;
        // One request for up to 200 bans from the start; there is no paging here.
        Query = () => About(new(AdminToolCommand.GetAllBan) { [AdminKey.Skip] = 0, [AdminKey.Limit] = 200 });
        Read = BanRow.Read;
        // The numbers are shares of the width, not pixels.
        Columns =
        [
            new(2, Player(static r => r.UserId)) { Heading = "adtool_player" },
            new(2.2, Word(static r => r.IsChat ? "report_ban_chat" : "report_ban_all"), By(static r => r.UserIdCreate)) { Heading = "report_kind" },
            new(2.4, Date(static r => r.TsCreated, AdminTime.Second, "report_since"), Date(static r => r.TsExpired, AdminTime.Second, "report_until", "report_for_good")) { Heading = "report_time" },
            new(2.8, Text(static r => r.Reason, lines: 3)) { Heading = "adtool_reason" },
        ];
    }
}
