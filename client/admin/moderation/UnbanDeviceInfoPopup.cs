/*
 * Lifts a ban from an address, a device or a device's chat, depending on the command in argument
 * 0. That command also picks the caption and which entry is wanted.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Lets a device or an address in again.</summary>
public sealed class UnbanDeviceInfoPopup : AdminForm
{
    public UnbanDeviceInfoPopup()
        : base("")
    {
        NeedsArguments = true;
        // Both entries are added once; IsWanted shows the one that fits the command.
        var device = Add(new TextEntry("adtool_device") { IsNeeded = true, IsWanted = () => !IsAddress });
        var address = Add(new TextEntry("adtool_ip") { IsNeeded = true, IsWanted = () => IsAddress });
        // Key and value hang on the same test, so an address can't go out under the device key.
        Call = () => new(Command)
        {
            [IsAddress ? AdminKey.Address : AdminKey.DeviceInfo] = (IsAddress ? address : device).Value,
            Success = "adtool_done",
            Failure = "popup_adtool_banip_fail",
        };
        Ends = FormEnd.Sent;
    }

    protected override string Caption => IsAddress ? "adtool_unban_ip" : Command == AdminToolCommand.UnBanChatDeviceInfo ? "adtool_unban_device_chat" : "adtool_unban_device";

    private AdminToolCommand Command => Argument<AdminToolCommand>(0);

    private bool IsAddress => Command == AdminToolCommand.UnBanIP;
}
