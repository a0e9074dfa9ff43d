using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Avalonia.Interactivity;

namespace Velmora.Runtime;

/// <summary>The frame of a dialog: a gold line, a ribbon with the title (Header) and, if <see cref="CanClose"/>, a round close button on the corner.</summary>
public class TitlePanel : HeaderedContentControl
{
    public static readonly StyledProperty<bool> CanCloseProperty = AvaloniaProperty.Register<TitlePanel, bool>(nameof(CanClose), true);

    /// <summary>The close button was pressed. The panel itself does nothing: its dialog closes, unless this is handled.</summary>
    public static readonly RoutedEvent<RoutedEventArgs> ClosedEvent = RoutedEvent.Register<TitlePanel, RoutedEventArgs>("Closed", RoutingStrategies.Bubble);

    public bool CanClose { get => GetValue(CanCloseProperty); set => SetValue(CanCloseProperty, value); }

    /// <summary>Has the close button in here do this, instead of what the back key does.</summary>
    public static void CloseWith(Interactive panel, Action close) => panel.AddHandler(ClosedEvent, (_, e) =>
    {
        e.Handled = true;
        close();
    });

    protected override void OnApplyTemplate(TemplateAppliedEventArgs e)
    {
        base.OnApplyTemplate(e);
        if (e.NameScope.Find<Button>("close") is { } close)
        {
            close.Click += (_, _) => RaiseEvent(new RoutedEventArgs(ClosedEvent));
        }
    }
}
