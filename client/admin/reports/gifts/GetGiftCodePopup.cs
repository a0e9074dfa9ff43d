using System.Globalization;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>The gift codes and how often each was used.</summary>
public sealed class GetGiftCodePopup : AdminList<GiftCodeRow>
{
    public GetGiftCodePopup()
        : base("adtool_giftcodes")
    {
        Query = static () => new(AdminToolCommand.GetGiftCode) { [AdminKey.Limit] = 200, [AdminKey.Skip] = 0 };
        Read = GiftCodeRow.Read;
        Pause = 5;
        (Total, Failure) = (static n => $"GIFTCODE: {n}", "GIFTCODE: Lỗi");
        Opens = static _ => { };
        Columns =
        [
            new(2, new TextCell<GiftCodeRow>(static r => r.GiftCode, "") { Look = "strong" }, Text(static r => r.Type.ToString(CultureInfo.InvariantCulture)), Text(static r => r.UserIdCreated, "UserIdCreated: ")) { Heading = "report_code" },
            new(2.4, Date(static r => r.TsCreated, AdminTime.Exact, "TsCreated: "), Date(static r => r.TsStart, AdminTime.Exact, "TsStart: "), Date(static r => r.TsExpired, AdminTime.Exact, "TsExpired: ", never: "MAX")) { Heading = "report_time" },
            new(1.3, Number(static r => r.Coin, "Coin: "), Number(static r => r.Gem, "Gem: "), Number(static r => r.PigSkin, "PigSkin: ")) { Heading = "report_gifts" },
            new(1.1, Number(static r => r.UsedCount, "UsedCount: ")) { Heading = "report_uses" },
        ];
    }
}
