/*
 * Builds a BanIP call from an address and a reason. It needs no arguments, as the command is
 * fixed.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Bans everybody who comes from an address.</summary>
public sealed class BanIPPopup : AdminForm
{
    public BanIPPopup()
        : base("adtool_ban_ip")
    {
        var address = Add(new TextEntry("adtool_ip") { Empty = static () => "0" });
        var reason = Add(new TextEntry("adtool_reason") { IsLong = true });
        // The success text is composed together with the call, so it names the address that was
        // sent, whatever the entry holds later.
        Call = () => new(AdminToolCommand.BanIP)
        {
            [AdminKey.Address] = address.Value,
            [AdminKey.Reason] = reason.Value,
            Asks = true,
            Success = LocalizationManager.GetText("popup_adtool_banip_success", ("ip", address.Value)),
            Failure = "popup_adtool_banip_fail",
        };
    }
}
