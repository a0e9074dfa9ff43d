/*
 * Lays out a picture beside a column of title and wrapped text; Picture and Title are passed
 * straight to the inner controls, while Text is a styled property, which markup can bind or style.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.Media;

namespace Velmora.Client;

/// <summary>What an event is about: a picture and some lines.</summary>
public sealed class EventAbout : Border
{
    private readonly Image picture = new() { Width = 150, Height = 150, VerticalAlignment = Avalonia.Layout.VerticalAlignment.Center };
    private readonly TextBlock text = new() { Classes = { "wrap" }, FontSize = 18, LineHeight = 30, VerticalAlignment = Avalonia.Layout.VerticalAlignment.Center };

    private readonly TextBlock title = new() { Classes = { "heading" }, IsVisible = false };

    public static readonly StyledProperty<string?> TextProperty = AvaloniaProperty.Register<EventAbout, string?>(nameof(Text));

    public EventAbout()
    {
        Classes.Add("sunk");
        Padding = new(26);
        // The block follows the property itself, so a value set by a binding or a style arrives
        // too, without passing through the Text setter.
        text.Bind(TextBlock.TextProperty, this.GetObservable(TextProperty));
        var words = new StackPanel { Spacing = 10, VerticalAlignment = Avalonia.Layout.VerticalAlignment.Center, Children = { title, text } };
        Grid.SetColumn(words, 1);
        Child = new Grid { ColumnDefinitions = new("Auto,*"), ColumnSpacing = 26, Children = { picture, words } };
    }

    public IImage? Picture { get => picture.Source; set => picture.Source = value; }

    /// <summary>For events whose name is not told elsewhere.</summary>
    public string? Title
    {
        get => title.Text;
        // For null the comparison is false, as it is for "", so both hide the block and the text
        // below closes up.
        set => (title.Text, title.IsVisible) = (value, value?.Length > 0);
    }

    public string? Text { get => GetValue(TextProperty); set => SetValue(TextProperty, value); }
}
