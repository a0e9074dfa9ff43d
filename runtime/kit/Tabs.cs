using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Avalonia.Input;
using Avalonia.Media;

namespace Velmora.Runtime;

/// <summary>
/// A row of tabs. By class: side (a column at the left of a dialog), segment (a small choice of equal parts), bar (the bottom bar of a screen).
/// With <see cref="Pages"/>, <c>Pages="{Binding #pages}"</c>, each tab shows the page in its place and hides the others.
/// </summary>
public class Tabs : TabStrip
{
    public static readonly StyledProperty<Panel?> PagesProperty = AvaloniaProperty.Register<Tabs, Panel?>(nameof(Pages));

    // The arrows lead from tab to tab, Tab on to what the open one shows.
    public Tabs() => KeyboardNavigation.SetTabNavigation(this, KeyboardNavigationMode.Once);

    /// <summary>Holds a page for each tab, in their order.</summary>
    public Panel? Pages { get => GetValue(PagesProperty); set => SetValue(PagesProperty, value); }

    /// <summary>Enter has nothing to choose on the tab that is open: it is for the button that goes on.</summary>
    protected override bool ShouldTriggerSelection(Visual selectable, KeyEventArgs eventArgs) =>
        (eventArgs.Key != Key.Enter || selectable is not Tab { IsSelected: true }) && base.ShouldTriggerSelection(selectable, eventArgs);

    protected override void OnPropertyChanged(AvaloniaPropertyChangedEventArgs change)
    {
        base.OnPropertyChanged(change);
        if (change.Property == SelectedIndexProperty)
        {
            ShowPage();
        }
        else if (change.Property == PagesProperty && Pages is { } pages)
        {
            // The panel is bound before its pages are in it.
            pages.Children.CollectionChanged += (_, _) => ShowPage();
            ShowPage();
        }
    }

    private void ShowPage()
    {
        for (int i = 0; i < Pages?.Children.Count; i++)
        {
            Pages.Children[i].IsVisible = i == SelectedIndex;
        }
    }
}

/// <summary>One tab: text, and if wanted a sign or picture and a badge.</summary>
public class Tab : TabStripItem
{
    public static readonly StyledProperty<string?> SignProperty = GameButton.SignProperty.AddOwner<Tab>();
    public static readonly StyledProperty<IImage?> PictureProperty = GameButton.PictureProperty.AddOwner<Tab>();
    public static readonly StyledProperty<int> BadgeProperty = GameButton.BadgeProperty.AddOwner<Tab>();

    public string? Sign { get => GetValue(SignProperty); set => SetValue(SignProperty, value); }
    public IImage? Picture { get => GetValue(PictureProperty); set => SetValue(PictureProperty, value); }
    public int Badge { get => GetValue(BadgeProperty); set => SetValue(BadgeProperty, value); }

    protected override void OnPropertyChanged(AvaloniaPropertyChangedEventArgs change)
    {
        base.OnPropertyChanged(change);
        if (change.Property == BadgeProperty)
        {
            PseudoClasses.Set(":badged", Badge != 0);
        }
    }
}
