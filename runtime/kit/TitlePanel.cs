using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Avalonia.Interactivity;

namespace Velmora.Runtime;

/// <summary>The frame of a dialog: a gold line, a ribbon with the title (Header) and, if <see cref="CanClose"/>, a round close button on the corner.</summary>
public class TitlePanel : HeaderedContentControl
{
    public static readonly StyledProperty<bool> CanCloseProperty = AvaloniaProperty.Register<TitlePanel, bool>(nameof(CanClose), true);
    public static readonly RoutedEvent<RoutedEventArgs> ClosedEvent = RoutedEvent.Register<TitlePanel, RoutedEventArgs>(nameof(Closed), RoutingStrategies.Bubble);

    /// <summary>The close button was pressed. The panel itself does nothing: its dialog closes, unless this is handled.</summary>
    public event EventHandler<RoutedEventArgs> Closed { add => AddHandler(ClosedEvent, value); remove => RemoveHandler(ClosedEvent, value); }

    public bool CanClose { get => GetValue(CanCloseProperty); set => SetValue(CanCloseProperty, value); }

    protected override void OnApplyTemplate(TemplateAppliedEventArgs e)
    {
        base.OnApplyTemplate(e);
        if (e.NameScope.Find<Button>("close") is { } close)
        {
            close.Click += (_, _) => RaiseEvent(new RoutedEventArgs(ClosedEvent));
        }
    }
}
