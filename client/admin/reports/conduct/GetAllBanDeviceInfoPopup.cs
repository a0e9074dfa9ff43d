/*
 * Lists banned devices for two kinds of ban, told apart by the command given as argument 0. That
 * one value decides the request, the caption and whether an end time is written, so the three
 * agree.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Devices that are shut out, from everything or only from the chat.</summary>
public sealed class GetAllBanDeviceInfoPopup : AdminList<DeviceBanRow>
{
    public GetAllBanDeviceInfoPopup()
        : base("adtool_ban_device_list")
    {
        NeedsArguments = true;
        // Reads the command at each request; in the constructor itself the arguments are not yet
        // there.
        Query = () => new(adminToolCommand) { [AdminKey.Skip] = 0, [AdminKey.Limit] = 200 };
        Read = DeviceBanRow.Read;
        Opens = static _ => { };
        // Enable tells whether a ban still holds, and the end time is not compared with the clock
        // here. Expiry gives an empty line for a full ban.
        Columns =
        [
            new(2.2, Copy(static r => r.DeviceInfo)) { Heading = "adtool_device" },
            new(2, Text(static r => r.Reason, lines: 2), By(static r => r.UserId)) { Heading = "adtool_reason" },
            new(2, Word(static r => r.Enable ? "report_ban_holds" : "report_ban_over"), Date(static r => r.TsCreate, AdminTime.Second, "report_since"), Text(Expiry)) { Heading = "report_time" },
        ];
    }

    protected override string Caption => IsNormalBan ? base.Caption : "adtool_ban_chat_devices";

    private AdminToolCommand adminToolCommand => Argument<AdminToolCommand>(0);
    /// <summary>
    /// Any command other than GetAllBanDeviceInfo is treated as a chat ban, with the chat caption
    /// and an end time.
    /// </summary>
    private bool IsNormalBan => adminToolCommand == AdminToolCommand.GetAllBanDeviceInfo;

    /// <summary>A ban from everything has no end.</summary>
    private string Expiry(DeviceBanRow row) => IsNormalBan ? "" : $"{LocalizationManager.GetText("report_until")}: {AdminTime.Write(row.TsExpired, AdminTime.Second, LocalizationManager.GetText("report_for_good"))}";
}
