/*
 * Groups the ways to ban, unban and list addresses and devices. The device groups open the same
 * popups and differ only in the command they pass, which those popups read as argument 0.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>The menu of all that shuts out addresses and devices.</summary>
public sealed class ToolAdminBanMethodsPopup : AdminMenu
{
    /// <summary>
    /// The last two groups share captions, so the command alone separates a full ban from a chat
    /// ban. Unbanning an address goes through the device popup with UnBanIP.
    /// </summary>
    public ToolAdminBanMethodsPopup()
        : base("adtool_ban_methods") => Groups =
    [
        new("adtool_ban_addresses",
            new("adtool_ban_ip", PopupType.A_BanIP),
            new("adtool_unban_ip", PopupType.A_UnbanDeviceInfo, AdminToolCommand.UnBanIP),
            new("adtool_ban_ip_list", PopupType.A_GetAllBanIP)),
        new("adtool_ban_devices",
            new("adtool_ban_device", PopupType.A_BanDeviceInfo, AdminToolCommand.BanDeviceInfo),
            new("adtool_unban_device", PopupType.A_UnbanDeviceInfo, AdminToolCommand.UnBanDeviceInfo),
            new("adtool_ban_device_list", PopupType.A_GetAllBanDeviceInfo, AdminToolCommand.GetAllBanDeviceInfo)),
        new("adtool_ban_chat_devices",
            new("adtool_ban_device", PopupType.A_BanDeviceInfo, AdminToolCommand.BanChatDeviceInfo),
            new("adtool_unban_device", PopupType.A_UnbanDeviceInfo, AdminToolCommand.UnBanChatDeviceInfo),
            new("adtool_ban_device_list", PopupType.A_GetAllBanDeviceInfo, AdminToolCommand.GetAllBanChatDeviceInfo)),
    ];
}
