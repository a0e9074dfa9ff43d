using Avalonia.Controls;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A button of a menu: the key of its text, and what it does.</summary>
public sealed record MenuButton(string Caption, Action Press)
{
    /// <summary>Opens a screen with these arguments.</summary>
    public MenuButton(string caption, PopupType opens, params object?[] arguments)
        : this(caption, () => PopupManager.ShowPopup(opens, arguments))
    {
    }

    /// <summary>Sends a command.</summary>
    public MenuButton(string caption, Func<AdminCall> call)
        : this(caption, () => call().Run())
    {
    }

    /// <summary>The weakest role that sees it.</summary>
    public UserRole Weakest { get; init; } = UserRole.Moderazor;

    public string? Sign { get; init; }

    /// <summary>As of a <see cref="GameButton"/>.</summary>
    public string Colour { get; init; } = "glass";
}

/// <summary>Buttons under a heading; without one they stand alone.</summary>
public sealed record MenuGroup(string? Heading, params MenuButton[] Buttons);

/// <summary>
/// A menu of the staff's console:
/// <code>
/// public sealed class ToolAdminBanMethodsPopup : AdminMenu
/// {
///     public ToolAdminBanMethodsPopup()
///         : base("adtool_ban_methods") => Groups =
///     [
///         new("adtool_devices",
///             new("adtool_ban_device", PopupType.A_BanDeviceInfo, AdminToolCommand.BanDeviceInfo),
///             new("adtool_statistic", PressGetStatistic) { Weakest = UserRole.Administrator }),
///     ];
/// }
/// </code>
/// </summary>
public abstract class AdminMenu(string caption) : ToolAdmin(caption)
{
    private readonly AdminMenuPanel panel = new();
    private readonly TextBlock words = new() { Classes = { "wrap" } };
    private Border? page;

    protected MenuGroup[] Groups { init => panel.Groups = value; }

    /// <summary>What a button has found out, beside the buttons; null takes it away.</summary>
    protected internal string? Words
    {
        set
        {
            words.Text = value;
            page!.IsVisible = value != null;
        }
    }

    protected override bool CanRefresh => false;

    protected override Control MakeBody()
    {
        page = new Border { Classes = { "sunk" }, Width = 520, IsVisible = false, Child = new DragScroll { Content = words } };
        DockPanel.SetDock(page, Dock.Right);
        return new DockPanel { HorizontalSpacing = 20, Children = { page, new Border { Classes = { "sunk" }, Child = panel } } };
    }

    protected override void OnShown()
    {
        Words = null;
        panel.Show();
    }
}
