/*
 * Registers the samples that show the staff's console: each is a name and a lambda that puts one
 * screen up with made-up data. The lambda goes through Open or OpenAs, which first make the client
 * somebody with a role and then show the popup; Fill goes on from there and hands rows straight to
 * the list. Players and Somebody write names and avatars into the units that the client keeps by
 * id, so a screen that looks up the same ids finds them filled in.
 */
using System.Runtime.CompilerServices;
using Avalonia.VisualTree;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Tests;

/// <summary>The frame of the staff's console, its four kinds of screens, and the moderation.</summary>
internal static class AdminSamples
{
    /// <summary>
    /// Runs when the assembly is loaded, so the lambdas are only registered here and touch the
    /// client when a sample is opened. The failed list needs no server: its one row throws when it
    /// is enumerated.
    /// </summary>
    [ModuleInitializer]
    internal static void Add() => Sample.Add(
        new Sample("admin-1-server", static _ => Open(PopupType.A_ToolAdminManager)) { Large = true },
        new("admin-1-server-moderator", static _ => OpenAs(UserRole.Moderazor, PopupType.A_ToolAdminManager)),
        new("admin-2-player", static _ => Open(PopupType.A_ToolAdminPersionalManager, Somebody())),
        new("admin-2-player-moderator", static _ => OpenAs(UserRole.Moderazor, PopupType.A_ToolAdminPersionalManager, Somebody())),
        new("admin-bans", static _ => Fill(Bans(), PopupType.A_GetAllBan)),
        new("admin-ban-menu", static _ => Open(PopupType.A_BanMethods)),
        new("admin-ban-player", static _ => Open(PopupType.A_BanUser, Somebody(), 0)),
        new("admin-ban-device", static _ => Open(PopupType.A_BanDeviceInfo, AdminToolCommand.BanChatDeviceInfo, "Android_5b0c1b52-7f3c-4d7e-9a44-1f2e")),
        new("admin-edit", static _ => Open(PopupType.A_EditInfomation, Somebody())),
        new("admin-edit-coins", static w =>
        {
            var form = (ChangeCurrencyUserPopup)Open(PopupType.A_ChangeCurrencyUser, Somebody(), CurrencyType.Gem);
            w.Step(2);
            // More than a gem amount may be, so PressOk leaves the form open with an error at the
            // field. The steps before let the form build the fields that are searched here.
            form.GetVisualDescendants().OfType<Field>().First().Text = "5000000000";
            form.PressOk();
        }),
        new("admin-edit-role", static _ => Open(PopupType.A_ChangeUserRole, Somebody())),
        new("admin-menu", static _ => Open(PopupType.A_ManagerGetTop)),
        new("admin-form", static _ => Open(PopupType.A_BanIP)),
        new("admin-list", static _ => Fill(Players(40).Select(static (id, i) => new TopRow(id, (long)(98_000_000 * Math.Pow(0.87, i)))), PopupType.A_GetTop, TopItemType.Coin)),
        new("admin-list-empty", static _ => Fill<TopRow>([], PopupType.A_GetTop, TopItemType.Gem)),
        new("admin-list-failed", static _ => Fill(Enumerable.Range(0, 1).Select(static i => i > 0 ? default(TopRow) : throw new InvalidDataException()), PopupType.A_GetTop, TopItemType.Gem)),
        new("admin-list-asking", static _ => Open(PopupType.A_GetTop, TopItemType.Gem)) { Wait = 3 },
        new("admin-text", static _ => ((AdminText)Open(PopupType.A_GetCCUNumber, 0)).ShowLines(new(new() { [AdminKey.Count] = 1_284 }))));

    /// <summary>Shows a screen of the console to an administrator.</summary>
    internal static ToolAdmin Open(PopupType type, params object?[] arguments) => OpenAs(UserRole.Administrator, type, arguments);

    internal static ToolAdmin OpenAs(UserRole role, PopupType type, params object?[] arguments)
    {
        MainScreenSamples.Be("Nguyễn Thảo Vy", "7", 5_200, 2_128_450, 1_260);
        // Must come before ShowPopup, which doesn't open a screen that the role has no right to.
        GameManager.instance.dataCenter.applicationUser.UserRole = role;
        var screen = (ToolAdmin)PopupManager.ShowPopup(type, arguments)!;
        PopupManager.ShowLoading(false);
        return screen;
    }

    /// <summary>Shows a list as if the server had answered with these rows.</summary>
    internal static void Fill<T>(IEnumerable<T> rows, PopupType type, params object?[] arguments) => ((AdminList<T>)Open(type, arguments)).TakeRows(rows);

    internal static UserUnit Somebody() => PhotonNetworkAPI.instance.GetUserUnitFromUserId(Players(4)[3]);

    private static IEnumerable<BanRow> Bans()
    {
        const long now = 1_772_600_767_000;
        string[] reasons = ["Chửi tục ở chat thế giới", "Bán xu: zalo 09xx, nhận tiền rồi chặn người mua, đã nhắc hai lần", "Thông đồng ở bàn 3, xem ván 260304_118", ""];
        // Row 0 is a chat ban that ends at now, row 1 has -1 and so no end, row 3 has neither a
        // reason nor a name of who did it. The -1 and the reasons come again every four rows, the
        // chat bans every three.
        return Players(14).Select((id, i) => new BanRow(id, i % 4 == 1 ? -1 : now + (i * 7_654_321), now - (i * 98_765_432), reasons[i % 4], i % 3 == 0, i % 4 == 3 ? "" : "BV-100001"));
    }

    /// <summary>Ids of players whom the client knows.</summary>
    internal static string[] Players(int count) => [.. Enumerable.Range(0, count).Select(static i =>
    {
        // For i = 2 this is BV-103012, with the third name and avatar 3. Names repeat after ten
        // players and avatars after thirty.
        string id = $"BV-{102_938 + (i * 37)}";
        var user = PhotonNetworkAPI.instance.GetUserUnitFromUserId(id);
        (user.DisplayName, user.UserAvatar.Value) = (Names[i % Names.Length], $"{1 + (i % 30)}");
        return id;
    })];

    private static readonly string[] Names = ["Trần Thị Lộc", "Lê Thị Vỹ", "Phạm Văn Hường", "Hoàng Văn Thủy", "Vũ Văn Dũng", "Đặng Đức Phượng", "Bùi Đức Bảo", "Đỗ Đức Mỹ", "Ngô Ngọc Yến", "Nguyễn Ngọc Khuê"];
}
