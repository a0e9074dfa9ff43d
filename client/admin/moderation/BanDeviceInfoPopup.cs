/*
 * Collects a device id, a reason and, for chat bans only, a length, and turns them into one
 * AdminCall. The command in argument 0 decides caption, visible entries and whether a duration is
 * sent, so it has to be passed in.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Bans a device, from everything or from the chat. Its arguments are the command, which decides that, and the device if it is known.</summary>
public sealed class BanDeviceInfoPopup : AdminForm
{
    private const long Minute = 60_000;
    private readonly TextEntry device;
    private readonly NumberEntry<int> minutes;

    public BanDeviceInfoPopup()
        : base("")
    {
        NeedsArguments = true;
        // A device passed as argument 1 wins; without one, what was already typed stays.
        device = Add(new TextEntry("adtool_device") { Begins = () => Argument<string>(1) ?? device!.Text, IsNeeded = true });
        minutes = Add(new NumberEntry<int>("adtool_minutes") { IsWanted = () => IsChat, Begins = () => minutes!.Text.Length == 0 ? 10 : minutes.Value });
        var reason = Add(new TextEntry("adtool_reason") { IsLong = true });
        Call = () =>
        {
            var call = new AdminCall(Command)
            {
                [AdminKey.DeviceInfo] = device.Value,
                [AdminKey.Reason] = reason.Value,
                Asks = true,
                Success = "adtool_done",
                Failure = "popup_adtool_banip_fail",
            };
            if (IsChat)
            {
                // The server gets milliseconds: 10 minutes become 600,000. Only -1 goes out
                // unscaled, as the mark for a ban without end.
                call[AdminKey.Duration] = minutes.Value == -1 ? -1 : minutes.Value * Minute;
            }

            return call;
        };
    }

    protected override string Caption => IsChat ? "adtool_ban_device_chat" : "adtool_ban_device";

    private AdminToolCommand Command => Argument<AdminToolCommand>(0);

    private bool IsChat => Command == AdminToolCommand.BanChatDeviceInfo;
}
