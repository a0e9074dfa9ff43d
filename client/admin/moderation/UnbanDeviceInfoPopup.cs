using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Lets a device in again.</summary>
public sealed class UnbanDeviceInfoPopup : AdminForm
{
    public UnbanDeviceInfoPopup()
        : base("")
    {
        NeedsArguments = true;
        var device = Add(new TextEntry("adtool_device") { IsNeeded = true });
        Call = () => new(Command) { [AdminKey.DeviceInfo] = device.Value, Success = "adtool_done", Failure = "popup_adtool_banip_fail" };
        Ends = FormEnd.Sent;
    }

    protected override string Caption => Command == AdminToolCommand.UnBanChatDeviceInfo ? "adtool_unban_device_chat" : "adtool_unban_device";

    private AdminToolCommand Command => Argument<AdminToolCommand>(0);

    protected override void OnShown()
    {
        base.OnShown();
        Status = Command.ToString();
    }
}
