using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Avalonia.Layout;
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

/// <summary>Buttons in groups. Each is seen only by whom it is for.</summary>
public sealed class AdminMenuPanel : Decorator
{
    private readonly List<ToolAdminComponent> toolAdminComponents = [];

    public int Columns { get; init; } = 4;

    public MenuGroup[] Groups
    {
        set
        {
            var lines = new StackPanel { Spacing = 20, Margin = new Thickness(4, 4, 16, 8) };
            lines.Children.AddRange(value.Select(Make));
            Child = new DragScroll { Content = lines };
        }
    }

    /// <summary>A console: what it is about at the left, and what can be done.</summary>
    internal static Control Beside(Control about, AdminMenuPanel menu)
    {
        var left = new Border { Classes = { "sunk" }, Width = 348, VerticalAlignment = VerticalAlignment.Top, Child = about };
        DockPanel.SetDock(left, Dock.Left);
        return new DockPanel { HorizontalSpacing = 20, Children = { left, new Border { Classes = { "sunk" }, Child = menu } } };
    }

    /// <summary>Decides anew who sees what.</summary>
    public void Show()
    {
        toolAdminComponents.ForEach(static c => c.Show());
        foreach (var group in toolAdminComponents.Select(static c => (Control)c.Parent!.Parent!).Distinct())
        {
            group.IsVisible = toolAdminComponents.Exists(c => c.Parent!.Parent == group && c.IsVisible);
        }
    }

    private Control Make(MenuGroup group)
    {
        var lines = new StackPanel { Spacing = 8 };
        if (group.Heading != null)
        {
            lines.Children.Add(new TextBlock { Classes = { "heading" }, [!TextBlock.TextProperty] = Texts.Follow(group.Heading) });
        }

        var grid = new UniformGrid { Columns = Columns, ColumnSpacing = 10, RowSpacing = 8 };
        grid.Children.AddRange(group.Buttons.Select(Make));
        lines.Children.Add(grid);
        return lines;
    }

    private ToolAdminComponent Make(MenuButton entry)
    {
        var button = new GameButton { Classes = { "small", entry.Colour }, Sign = entry.Sign, MinHeight = 44, [!ContentControl.ContentProperty] = Texts.Follow(entry.Caption) };
        button.Click += (_, _) => entry.Press();
        var gate = new ToolAdminComponent { roleCanUse = entry.Weakest, Child = button };
        toolAdminComponents.Add(gate);
        return gate;
    }
}
