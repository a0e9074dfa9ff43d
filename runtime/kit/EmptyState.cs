/*
 * Holds the picture and texts that a template lays out for an empty place, and passes a click on
 * the template's button on as Pressed, which can happen only once OnApplyTemplate has hooked that
 * button up.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Avalonia.Media;

namespace Velmora.Runtime;

/// <summary>Says why there is nothing here, with a picture and, if it has a ButtonText, what to do about it.</summary>
public class EmptyState : TemplatedControl
{
    public static readonly StyledProperty<IImage?> PictureProperty = GameButton.PictureProperty.AddOwner<EmptyState>();
    public static readonly StyledProperty<string?> TextProperty = AvaloniaProperty.Register<EmptyState, string?>(nameof(Text));
    public static readonly StyledProperty<string?> ButtonTextProperty = AvaloniaProperty.Register<EmptyState, string?>(nameof(ButtonText));

    public event Action? Pressed;

    public IImage? Picture { get => GetValue(PictureProperty); set => SetValue(PictureProperty, value); }
    public string? Text { get => GetValue(TextProperty); set => SetValue(TextProperty, value); }
    public string? ButtonText { get => GetValue(ButtonTextProperty); set => SetValue(ButtonTextProperty, value); }

    protected override void OnApplyTemplate(TemplateAppliedEventArgs e)
    {
        base.OnApplyTemplate(e);
        // The template must hold a Button named "button", or Get throws. Without a listener on
        // Pressed a click does nothing.
        e.NameScope.Get<Button>("button").Click += (_, _) => Pressed?.Invoke();
    }
}
