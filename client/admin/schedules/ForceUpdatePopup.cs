/*
 * Asks for a version number and a device and sends both for the player in userUnit; without a
 * player there is no call. The version entry starts with the server configuration's appVersion,
 * and the device goes out as the position of the choice, 0 for the first.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Lets one player play on only with a newer game.</summary>
public sealed class ForceUpdatePopup : AdminForm
{
    public ForceUpdatePopup()
        : base("adtool_force_update")
    {
        NeedsArguments = true;
        var version = Add(new NumberEntry<int>("adtool_version"));
        version.Text = $"{GameManager.instance.serverConfig.appVersion}";
        var device = Add(new ChoiceEntry("adtool_device", "adtool_device_all", "adtool_device_desktop"));
        Ends = FormEnd.Sent;
        Call = () => userUnit == null ? null : new(AdminToolCommand.ForceUpdateForOneUser)
        {
            [AdminKey.UserId] = userUnit.UserId,
            [AdminKey.Version] = version.Value,
            [AdminKey.Device] = (byte)device.Value,
            Question = "popup_adtool_forceupd_question",
            Success = "popup_adtool_forceupd_success",
            Failure = "popup_adtool_forceupd_fail",
        };
    }
}
