using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>When an event runs, and how long until it begins or ends. It follows what the server tells.</summary>
public partial class EventPeriod : View
{
    private EventWindow? window;

    public EventPeriod() => InitializeComponent();

    /// <summary>Of which event.</summary>
    public EventWindow Window
    {
        get => window!;
        set
        {
            window = value;
            Show();
        }
    }

    protected override void OnEnabled()
    {
        ListenAndCall(Show, h => Window.Changed += h, h => Window.Changed -= h);
    }

    protected override void OnTexts() => Show();

    private void Show()
    {
        if (window == null)
        {
            return;
        }

        var (from, to) = (CustomDateTime.GetDateTime(window.Start), CustomDateTime.GetDateTime(window.Stop));
        textFromTimer.Text = LocalizationManager.GetText("event_duration_from", ("d1", $"{from:dd}"), ("m1", $"{from:MM}"), ("y1", $"{from:yyyy}"))
            + " - " + LocalizationManager.GetText("event_duration_to", ("d2", $"{to:dd}"), ("m2", $"{to:MM}"), ("y2", $"{to:yyyy}"));
        endedTxt.IsVisible = window.Phase is EventPhase.Ended or EventPhase.Over;
        textStateTimer.IsVisible = !endedTxt.IsVisible;
        if (textStateTimer.IsVisible)
        {
            textStateTimer.Pattern = window.IsRunning
                ? $"{LocalizationManager.GetText("event_remaining_time_txt")} {LocalizationManager.GetText("event_remaining_time_amt")}"
                : LocalizationManager.GetText("event_open_countdown_time");
            textStateTimer.Start(() => window.Left);
        }
    }
}
