/*
 * Lays out groups of menu buttons and hides those that a role may not use. Setting Groups builds
 * the controls and collects one gate for each button. Show then goes through these gates and hides
 * a group left with no visible button, so it has to be called after Groups is set, and again when
 * the role may have changed.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Avalonia.Layout;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Buttons in groups. Players see only those that their role may use.</summary>
public sealed class AdminMenuPanel : Decorator
{
    private readonly List<ToolAdminComponent> toolAdminComponents = [];

    /// <summary>
    /// Read while Groups is being set, so an initializer has to give it before Groups.
    /// </summary>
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
        // A gate's parent is the grid, and the grid's parent is the stack that also holds the
        // heading. A group without buttons has no gate here and stays as it is.
        foreach (var group in toolAdminComponents.Select(static c => (Control)c.Parent!.Parent!).Distinct())
        {
            // IsVisible is the gate's own flag, not that of its ancestors, so a hidden group can
            // come back. With one of two gates visible the group stays; with none, its heading
            // goes too.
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
