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

    /// <summary>What stands before a value.</summary>
    /// <param name="key">Of its text; none without one.</param>
    protected static IEnumerable<Inline> LabelOf(string key)
    {
        var soft = new Avalonia.Markup.Xaml.MarkupExtensions.DynamicResourceExtension("TextSoft");
        return key.Length == 0 ? [] : [new Run { [!Run.TextProperty] = Texts.Follow(key), [!TextElement.ForegroundProperty] = soft }, new Run(": ") { [!TextElement.ForegroundProperty] = soft }];
    }
}

/// <summary>A text, behind a label.</summary>
/// <param name="Label">The key of its text; empty without one.</param>
internal sealed record TextCell<T>(Func<T, string?> Read, string Label) : ListCell<T>
{
    /// <summary>The address of a picture before it.</summary>
    public Func<T, string?>? Picture { get; init; }

    /// <summary>As of a text block.</summary>
    public string Look { get; init; } = "plain";

    internal override (Control View, Action<T> Fill) Make()
    {
        var value = new Run();
        var text = new TextBlock { Classes = { "one", Look }, TextWrapping = Lines > 1 ? TextWrapping.Wrap : TextWrapping.NoWrap, MaxLines = Lines, VerticalAlignment = VerticalAlignment.Center };
        text.Inlines!.AddRange([.. LabelOf(Label), value]);
        var picture = new Image { Width = 26, Height = 26 };
        void Fill(T row)
        {
            value.Text = Read(row) ?? "";

            // Nothing to say, nothing to call it.
            text.IsVisible = Label.Length == 0 || value.Text.Length > 0;

            // What is cut off can be read all the same.
            ToolTip.SetTip(text, value.Text.Length > 24 ? value.Text : null);
            picture.Source = Picture?.Invoke(row) is { } address ? Content.Picture(address) : null;
            picture.IsVisible = picture.Source != null;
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
        var name = new TextBlock { Classes = { "strong", "one" }, VerticalAlignment = VerticalAlignment.Center };
        DockPanel.SetDock(avatar, Dock.Left);
        var view = new DockPanel { HorizontalSpacing = 12, Children = { avatar, name } };
        string id = "";
        avatar.PropertyChanged += (_, e) =>
        {
            if (e.Property == UIAvatar.DisplayNameProperty)
            {
                Write();
            }
        };
        return (view, row =>
        {
            id = UserId(row);
            view.IsVisible = id.Length > 0;
            if (id.Length > 0)
            {
                avatar.Init(Api.GetUserUnitFromUserId(id));
                Write();
            }
        }
        );

        // Whose name isn't known, or who is gone, is still somebody.
        void Write() => name.Text = avatar.DisplayName.Length > 0 ? avatar.DisplayName : id;
    }
}

/// <summary>Players by their names alone, whom the row is not mainly about.</summary>
/// <param name="Label">The key of its text; empty without one.</param>
internal sealed record NamesCell<T>(Func<T, string[]> UserIds, string Label = "") : ListCell<T>
{
    /// <summary>The key of what stands there when nobody is named. Without one the cell stays empty.</summary>
    public Func<T, string>? Nobody { get; init; }

    internal override (Control View, Action<T> Fill) Make()
    {
        var names = new PlayerNames();
        var text = new TextBlock { Classes = { "one" }, TextWrapping = Lines > 1 ? TextWrapping.Wrap : TextWrapping.NoWrap, MaxLines = Lines };
        text.Inlines!.AddRange([.. LabelOf(Label), names.Text]);
        names.Content = text;
        return (names, row =>
        {
            string[] ids = [.. UserIds(row).Where(static id => id.Length > 0)];
            names.IsVisible = ids.Length > 0 || Nobody != null;
            names.Show(ids, Nobody?.Invoke(row) ?? "");
        }
        );
    }
}
