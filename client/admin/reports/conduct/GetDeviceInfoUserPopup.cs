using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>The devices of a player, each of which can be shut out from the chat.</summary>
public sealed class GetDeviceInfoUserPopup : AdminList<string>
{
    public GetDeviceInfoUserPopup()
        : base("adtool_devices")
    {
        NeedsArguments = true;
        Query = () => About(new(AdminToolCommand.GetDeviceInfoUser));
        Opens = static _ => { };
        RowButton = ("report_ban_device", static device => PopupManager.ShowPopup(PopupType.A_BanDeviceInfo, [AdminToolCommand.BanChatDeviceInfo, device]));
        Columns = [new(1, Copy(static device => device)) { Heading = "adtool_device" }];
    }

    /// <summary>The newest first: the server counts from the first one.</summary>
    protected override IEnumerable<string>? RowsOf(CustomOperationResponse answer) => answer.ScriptData?.GetObjects(AdminKey.Rows)?.OfType<string>().Reverse();
}
