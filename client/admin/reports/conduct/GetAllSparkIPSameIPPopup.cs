/*
 * Shows which players share an origin with one player, for two commands in one popup: the second
 * argument is the command itself, sent as it is and used to pick the caption.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Players who come from the same addresses as one player, or use the same devices.</summary>
public sealed class GetAllSparkIPSameIPPopup : AdminList<SharedOriginRow>
{
    public GetAllSparkIPSameIPPopup()
        : base("adtool_same_ip")
    {
        (NeedsArguments, Pause) = (true, 5);
        Query = () => About(new(adminToolCommand));
        Read = SharedOriginRow.Read;
        Columns =
        [
            new(1, Player(static r => r.UserId)) { Heading = "adtool_player" },
            new(2, Text(static r => string.Join('\n', r.IPLst), lines: 3)) { Heading = "report_shared" },
        ];
    }

    /// <summary>
    /// Only the address command keeps the base caption; any other is headed as the device list.
    /// </summary>
    protected override string Caption => adminToolCommand == AdminToolCommand.GetAllSparkIPSameIP ? base.Caption : "adtool_same_device";

    /// <summary>
    /// Read from the arguments at each use, so caption and query agree.
    /// </summary>
    private AdminToolCommand adminToolCommand => Argument<AdminToolCommand>(1);
}
