using System.Globalization;
using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Documents;
using Avalonia.Layout;
using Avalonia.Media;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A column of an <see cref="AdminList{T}"/>: one cell, or several below each other.</summary>
/// <param name="Width">Its share of the list's width.</param>
public sealed record ListColumn<T>(double Width, params ListCell<T>[] Cells)
{
    /// <summary>The key of what stands above it.</summary>
    public string? Heading { get; init; }
}

/// <summary>What a cell shows of a row. What players have written is shown as it is: no tags.</summary>
public abstract record ListCell<T>
{
    public const double LineHeight = 23;

    /// <summary>How many lines it may take.</summary>
    public int Lines { get; init; } = 1;

    internal virtual double Height => Lines * LineHeight;

    /// <summary>The control that shows it, and how that is filled.</summary>
    internal abstract (Control View, Action<T> Fill) Make();
}

/// <summary>A text, behind a label that is shown as it is written.</summary>
internal sealed record TextCell<T>(Func<T, string?> Read, string Label) : ListCell<T>
{
    /// <summary>The address of a picture before it.</summary>
    public Func<T, string?>? Picture { get; init; }

    /// <summary>As of a text block.</summary>
    public string Look { get; init; } = "plain";

    internal override (Control View, Action<T> Fill) Make()
    {
        var (label, value) = (new Run(Label) { [!TextElement.ForegroundProperty] = new Avalonia.Markup.Xaml.MarkupExtensions.DynamicResourceExtension("TextSoft") }, new Run());
        var text = new TextBlock { Classes = { "one", Look }, TextWrapping = Lines > 1 ? TextWrapping.Wrap : TextWrapping.NoWrap, MaxLines = Lines, VerticalAlignment = VerticalAlignment.Center };
        text.Inlines!.AddRange([label, value]);
        var picture = new Image { Width = 26, Height = 26, IsVisible = Picture != null };
        void Fill(T row)
        {
            value.Text = Read(row) ?? "";

            // What is cut off can be read all the same.
            ToolTip.SetTip(text, value.Text.Length > 24 ? value.Text : null);
            picture.Source = Picture?.Invoke(row) is { } address ? Content.Picture(address) : null;
        }

        return (Picture == null ? text : new StackPanel { Orientation = Orientation.Horizontal, Spacing = 8, Children = { picture, text } }, Fill);
    }
}

/// <summary>A text that staff can copy.</summary>
internal sealed record CopyCell<T>(Func<T, string?> Read) : ListCell<T>
{
    internal override double Height => 44;

    internal override (Control View, Action<T> Fill) Make()
    {
        var field = new Field { IsReadOnly = true, MinHeight = 36, VerticalAlignment = VerticalAlignment.Center };
        var copy = new IconButton { Classes = { "small" }, Sign = "copy", Margin = new Thickness(8, 0, 0, 0), [!ToolTip.TipProperty] = Texts.Follow("adtool_copy") };
        copy.Click += (_, _) =>
        {
            Device.Copy(copy, field.Text ?? "");
            FloatingTextController.ShowFloatingText("general_copy_to_clipboard_txt");
        };
        DockPanel.SetDock(copy, Dock.Right);
        return (new DockPanel { Children = { copy, field } }, row => field.Text = Read(row));
    }
}

/// <summary>A player: portrait and name. Rows that name nobody stay empty there.</summary>
internal sealed record PlayerCell<T>(Func<T, string> UserId) : ListCell<T>
{
    internal override double Height => 44;

    internal override (Control View, Action<T> Fill) Make()
    {
        var avatar = new UIAvatar { Width = 42, Height = 42, isPlayAnimationFrame = false };
        var name = new TextBlock { Classes = { "strong", "one" }, VerticalAlignment = VerticalAlignment.Center, [!TextBlock.TextProperty] = avatar[!UIAvatar.DisplayNameProperty] };
        DockPanel.SetDock(avatar, Dock.Left);
        var view = new DockPanel { HorizontalSpacing = 12, Children = { avatar, name } };
        return (view, row => Show(view, avatar, UserId(row)));
    }

    internal static void Show(Control view, UIAvatar avatar, string userId)
    {
        view.IsVisible = userId.Length > 0;
        if (userId.Length > 0)
        {
            avatar.Init(Api.GetUserUnitFromUserId(userId));
        }
    }
}

/// <summary>A player's name alone, for a player whom the row is not mainly about.</summary>
internal sealed record NameCell<T>(Func<T, string> UserId, string Label = "") : ListCell<T>
{
    internal override (Control View, Action<T> Fill) Make()
    {
        // It only follows the player's name, so it takes no space.
        var avatar = new UIAvatar { Width = 0, Height = 0, isPlayAnimationFrame = false };
        var text = new TextBlock { Classes = { "one" } };
        text.Inlines!.AddRange([new Run(Label), new Run { [!Run.TextProperty] = avatar[!UIAvatar.DisplayNameProperty] }]);
        var view = new Panel { Children = { avatar, text } };
        return (view, row => PlayerCell<T>.Show(view, avatar, UserId(row)));
    }
}
