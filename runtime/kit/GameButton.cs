using Avalonia;
using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.Interactivity;
using Avalonia.Media;

namespace Velmora.Runtime;

/// <summary>
/// The button of the game. Colours by class: gold, green, blue, red, glass; grey without one. Sizes: small, large, hero.
/// A sign or a picture may stand before the text, a second line below it and a badge on the corner.
/// </summary>
public class GameButton : Button
{
    public static readonly StyledProperty<string?> SignProperty = AvaloniaProperty.Register<GameButton, string?>(nameof(Sign));
    public static readonly StyledProperty<IImage?> PictureProperty = AvaloniaProperty.Register<GameButton, IImage?>(nameof(Picture));
    public static readonly StyledProperty<string?> SubTextProperty = AvaloniaProperty.Register<GameButton, string?>(nameof(SubText));
    public static readonly StyledProperty<int> BadgeProperty = AvaloniaProperty.Register<GameButton, int>(nameof(Badge));

    public static readonly StyledProperty<bool> IsEnterProperty = AvaloniaProperty.Register<GameButton, bool>(nameof(IsEnter));

    /// <summary>The sound of a press: none set plays the usual click, an empty name is silent.</summary>
    public static readonly AttachedProperty<string?> SoundProperty = AvaloniaProperty.RegisterAttached<GameButton, Control, string?>("Sound", inherits: true);

    static GameButton()
    {
        ClickEvent.AddClassHandler<Button>(
            static (button, e) =>
            {
                if (e.Source == button)
                {
                    Tell(button);
                    return;
                }

                // A row that can be pressed does not hear the buttons in it.
                e.Handled = true;
            },
            handledEventsToo: true);
        InputElement.TappedEvent.AddClassHandler<Tab>(static (tab, _) => Tell(tab));
    }

    /// <summary>Anything was pressed that clicks (buttons, tabs, switches, boxes), with its own sound if it has one. The sound manager listens.</summary>
    public static event Action<string?>? Pressed;

    /// <summary>A small sign before the text.</summary>
    public string? Sign { get => GetValue(SignProperty); set => SetValue(SignProperty, value); }

    /// <summary>A picture before the text.</summary>
    public IImage? Picture { get => GetValue(PictureProperty); set => SetValue(PictureProperty, value); }

    /// <summary>A second, smaller line.</summary>
    public string? SubText { get => GetValue(SubTextProperty); set => SetValue(SubTextProperty, value); }

    /// <summary>The count on the corner, see <see cref="Runtime.Badge.Count"/>.</summary>
    public int Badge { get => GetValue(BadgeProperty); set => SetValue(BadgeProperty, value); }

    /// <summary>Enter presses it anywhere in its <see cref="Form"/>, or in its dialog if there is none.</summary>
    public bool IsEnter { get => GetValue(IsEnterProperty); set => SetValue(IsEnterProperty, value); }

    /// <summary>What the last press started is still under way: until it ends the button can't be pressed, even if it is enabled.</summary>
    public bool IsBusy
    {
        get;
        set
        {
            field = value;
            UpdateIsEffectivelyEnabled();
        }
    }

    protected override bool IsEnabledCore => base.IsEnabledCore && !IsBusy;

    /// <summary>Does what a click does.</summary>
    public void Press() => OnClick();

    public static string? GetSound(Control control) => control.GetValue(SoundProperty);

    public static void SetSound(Control control, string? value) => control.SetValue(SoundProperty, value);

    /// <summary>Runs the handlers inside the loop: what they await comes back there, and an exception in one stops nothing else.</summary>
    protected override void OnClick() => Loop.Current.Enter(base.OnClick);

    private static void Tell(Control control)
    {
        // Scroll bars and sliders page with repeat buttons: those are no presses.
        if (control is not RepeatButton && GetSound(control) != "")
        {
            Pressed?.Invoke(GetSound(control));
        }
    }
}

/// <summary>A button of one sign or picture: square, or round by class.</summary>
public class IconButton : GameButton
{
}

/// <summary>A coloured card of a menu: picture, title, second line. Colours by class: blue, pink, orange, purple, teal, amber, green, red.</summary>
public class TileButton : GameButton
{
}
