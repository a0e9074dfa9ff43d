/*
 * Lists address and device bans, the devices and shared origins of a player, and chat lines that
 * were held back. Each class hands its base AdminList a query and columns in the constructor, and
 * most also a reader that turns the answer into rows. Where one class serves several commands or
 * kinds, an argument decides both the request and the caption. The position of that argument
 * differs between the classes, so whoever opens them must keep to it.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Addresses from which nobody comes in.</summary>
public sealed class GetAllBanIPPopup : AdminList<AddressBanRow>
{
    public GetAllBanIPPopup()
        : base("adtool_ban_ip_list")
    {
        // Asks for the first 200 addresses in a single request.
        Query = static () => new(AdminToolCommand.GetAllBanIP) { [AdminKey.Skip] = 0, [AdminKey.Limit] = 200 };
        Read = AddressBanRow.Read;
        // A press on a row does nothing in this list.
        Opens = static _ => { };
        (Total, Missing, Failure) = (static n => $"Total: {n}", "Total: FAIL", "Total: FAIL");
        Columns =
        [
            new(1.4, Text(static r => r.IPAddress, "IP: ")),
            new(2.4, Text(static r => r.Reason, "Reason: "), Text(static r => r.UserId, "UserIdCreate: ")),
            new(2, Flag(static r => r.Enable, "Enable: "), Date(static r => r.TsCreate, AdminTime.Exact, "TsCreate: ")),
        ];
    }
}

/// <summary>Devices that are shut out, from everything or only from the chat.</summary>
public sealed class GetAllBanDeviceInfoPopup : AdminList<DeviceBanRow>
{
    public GetAllBanDeviceInfoPopup()
        : base("adtool_ban_device_list")
    {
        NeedsArguments = true;
        // The command from the arguments is sent as it is, so one class lists both full bans and
        // chat bans.
        Query = () => new(adminToolCommand) { [AdminKey.Skip] = 0, [AdminKey.Limit] = 200 };
        Read = DeviceBanRow.Read;
        Opens = static _ => { };
        (Total, Missing, Failure) = (static n => $"Total: {n}", "Total: FAIL", "Total: FAIL");
        // Expiry gives an empty text in the list of full bans. For chat bans, -1 becomes MAX and
        // other values are written as a time.
        Columns =
        [
            new(2.2, Copy(static r => r.DeviceInfo)),
            new(2, Text(static r => r.Reason, "Reason: "), Text(static r => r.UserId, "UserIdCreate: ")),
            new(2, Flag(static r => r.Enable, "Enable: "), Date(static r => r.TsCreate, AdminTime.Exact, "TsCreate: "), Text(Expiry)),
        ];
    }

    /// <summary>
    /// The caption tests only for the full ban; any other command gets the chat caption.
    /// </summary>
    protected override string Caption => IsNormalBan ? base.Caption : "adtool_ban_chat_devices";

    private AdminToolCommand adminToolCommand => Argument<AdminToolCommand>(0);
    private bool IsNormalBan => adminToolCommand == AdminToolCommand.GetAllBanDeviceInfo;

    /// <summary>Whoever is shut out from everything is so for good.</summary>
    private string Expiry(DeviceBanRow row) => IsNormalBan ? "" : row.TsExpired == -1 ? "MAX" : $"TsExpire: {AdminTime.Write(row.TsExpired, AdminTime.Exact, "MAX")}";
}

/// <summary>The devices of a player, each of which can be shut out from the chat.</summary>
public sealed class GetDeviceInfoUserPopup : AdminList<string>
{
    public GetDeviceInfoUserPopup()
        : base("adtool_devices")
    {
        NeedsArguments = true;
        Query = () => About(new(AdminToolCommand.GetDeviceInfoUser));
        Opens = static _ => { };
        // BanDeviceInfoPopup reads the command at 0 and the device at 1, so this order matters. It
        // opens as a chat ban with the device filled in.
        RowButton = ("report_ban_device", static device => PopupManager.ShowPopup(PopupType.A_BanDeviceInfo, [AdminToolCommand.BanChatDeviceInfo, device]));
        (Total, Missing, Failure) = (static n => $"Total: {n}", "Total: FAIL", "Total: FAIL");
        // Rows are the bare ids, so no Read is set: RowsOf takes the strings from the answer
        // itself, skips anything else and turns their order round. An answer without rows gives
        // null, not an empty list.
        Columns = [new(1, Copy(static device => device)) { Heading = "adtool_device" }];
    }

    /// <summary>The newest first: the server counts from the first one.</summary>
    protected override IEnumerable<string>? RowsOf(CustomOperationResponse answer) => answer.ScriptData?.GetObjects(AdminKey.Rows)?.OfType<string>().Reverse();
}

/// <summary>Who else comes from the addresses of a player, or uses the same devices.</summary>
public sealed class GetAllSparkIPSameIPPopup : AdminList<SharedOriginRow>
{
    public GetAllSparkIPSameIPPopup()
        : base("adtool_same_ip")
    {
        (NeedsArguments, Pause, Failure) = (true, 5, "Lỗi");
        // The same query serves shared addresses and shared devices; only the command differs.
        Query = () => About(new(adminToolCommand));
        Read = SharedOriginRow.Read;
        // Each place ends in a line break, so they stand below each other, and the cell has room
        // for three lines.
        Columns =
        [
            new(1, Player(static r => r.UserId)) { Heading = "adtool_player" },
            new(2, Text(static r => string.Concat(r.IPLst.Select(static place => $"{place}\n")), lines: 3)) { Heading = "report_addresses" },
        ];
    }

    /// <summary>
    /// Any command but GetAllSparkIPSameIP gets the caption for shared devices.
    /// </summary>
    protected override string Caption => adminToolCommand == AdminToolCommand.GetAllSparkIPSameIP ? base.Caption : "adtool_same_device";

    /// <summary>
    /// The command is the second argument here, unlike in the device ban list, where it is the
    /// first.
    /// </summary>
    private AdminToolCommand adminToolCommand => Argument<AdminToolCommand>(1);
}

/// <summary>Lines of the chat that only their sender got to see, of all players or of one.</summary>
public sealed class GetAllBlockMessagePopup : AdminList<BlockedLineRow>
{
    public GetAllBlockMessagePopup()
        : base("adtool_blocked_all")
    {
        (NeedsArguments, UserIdAt) = (true, 0);
        // Kind narrows the request on the server; the rows are not filtered again here.
        Query = () => About(new(AdminToolCommand.GetAllBlockMessage) { [AdminKey.Skip] = 0, [AdminKey.Limit] = 200, [AdminKey.BlockKind] = Kind });
        Read = BlockedLineRow.Read;
        (Total, Missing, Failure) = (static n => $"Total: {n}", "Total: FAIL", "Total: FAIL");
        Columns =
        [
            new(1.6, Player(static r => r.UserId)) { Heading = "adtool_player" },
            new(3, Text(static r => r.Message, "Message: ", lines: 2)) { Heading = "report_message" },
            new(2, Member(static r => r.ChatType, "Chat Type: "), Flag(static r => r.IsBadLanguage, "IsBadLanguage: "), Date(static r => r.TsCreate, AdminTime.Exact, "TsCreate: ")) { Heading = "report_time" },
        ];
    }

    /// <summary>
    /// Kind is read from the last argument: from index 1 when a player stands before it, from index
    /// 0 when it is alone. Values other than 1 and 2 keep the general caption.
    /// </summary>
    protected override string Caption => Kind switch { 1 => "adtool_blocked_bad", 2 => "adtool_blocked_sell", _ => base.Caption };

    /// <summary>It stands last, behind the player if there is one.</summary>
    private int Kind => Argument<int>(Arguments.Length - 1);
}

/// <summary>Whose lines were held back most often.</summary>
public sealed class GetTopBlockMessagePopup : AdminList<TopRow>
{
    public GetTopBlockMessagePopup()
        : base("adtool_top_blocked_all")
    {
        (NeedsArguments, Pause) = (true, 1);
        // Up to 500 players in one request, for the kind that the caption names.
        Query = () => new(AdminToolCommand.GetTopBlockMessage) { [AdminKey.Limit] = 500, [AdminKey.Skip] = 0, [AdminKey.BlockKind] = badLanguageId };
        Read = TopRow.Read;
        (Loading, Total, Failure) = ("Report loading", static n => $"Report: {n}", "LỖI");
        // The player takes two thirds of the width shared by the columns, the count one third.
        Columns = [new(2, Player(static r => r.UserId)) { Heading = "adtool_player" }, new(1, Number(static r => r.Score)) { Heading = "adtool_blocked_all" }];
    }

    protected override string Caption => badLanguageId switch { 1 => "adtool_top_blocked_bad", 2 => "adtool_top_blocked_sell", _ => base.Caption };

    /// <summary>
    /// The first argument, with the same values as Kind in GetAllBlockMessagePopup: 1 and 2 have
    /// captions of their own.
    /// </summary>
    private int badLanguageId => Argument<int>(0);
}
