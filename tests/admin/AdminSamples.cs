using System.Runtime.CompilerServices;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Tests;

/// <summary>The frame of the staff's console, its four kinds of screens, and the moderation.</summary>
internal static class AdminSamples
{
    [ModuleInitializer]
    internal static void Add() => Sample.Add(
        new("admin-menu", static _ => Open(PopupType.A_ManagerGetTop)),
        new("admin-form", static _ => Open(PopupType.A_BanIP)),
        new("admin-list", static _ => Fill(Players(40).Select(static (id, i) => new TopRow(id, (long)(98_000_000 * Math.Pow(0.87, i)))), PopupType.A_GetTop, TopItemType.Coin)),
        new("admin-list-empty", static _ => Fill<TopRow>([], PopupType.A_GetTop, TopItemType.Gem)),
        new("admin-list-asking", static _ => Open(PopupType.A_GetTop, TopItemType.Gem)) { Wait = 3 },
        new("admin-text", static _ => Open(PopupType.A_GetCCUNumber, 0)));

    /// <summary>Shows a screen of the console to an administrator.</summary>
    internal static ToolAdmin Open(PopupType type, params object?[] arguments)
    {
        MainScreenSamples.Be("Nguyễn Thảo Vy", "7", 5_200, 2_128_450, 1_260);
        GameManager.instance.dataCenter.applicationUser.UserRole = UserRole.Administrator;
        return (ToolAdmin)PopupManager.ShowPopup(type, arguments)!;
    }

    /// <summary>Shows a list as if the server had answered with these rows.</summary>
    internal static void Fill<T>(IEnumerable<T> rows, PopupType type, params object?[] arguments)
    {
        ((AdminList<T>)Open(type, arguments)).Take(rows);
        PopupManager.ShowLoading(false);
    }

    /// <summary>Ids of players whom the client knows.</summary>
    internal static string[] Players(int count) => [.. Enumerable.Range(0, count).Select(static i =>
    {
        string id = $"BV-{102_938 + (i * 37)}";
        var user = PhotonNetworkAPI.instance.GetUserUnitFromUserId(id);
        (user.DisplayName, user.UserAvatar.Value) = (Names[i % Names.Length], $"{1 + (i % 30)}");
        return id;
    })];

    private static readonly string[] Names = ["Trần Thị Lộc", "Lê Thị Vỹ", "Phạm Văn Hường", "Hoàng Văn Thuỷ", "Vũ Văn Dũng", "Đặng Đức Phượng", "Bùi Đức Bảo", "Đỗ Đức Mỹ", "Ngô Ngọc Yến", "Nguyễn Ngọc Khuê"];
}
