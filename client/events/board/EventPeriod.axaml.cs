using Avalonia.Controls;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>When an event runs, and how long until it begins or ends. It follows what the server tells.</summary>
public partial class EventPeriod : View
{
    private EventWindow? window;
    private Control? body, about;

    public EventPeriod()
    {
        InitializeComponent();
        infoBtn.IsVisible = false;
        infoBtn.Click += (_, _) => ShowAbout(!about!.IsVisible);
    }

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

    /// <summary>Rewards can still be had after the end: it tells how long.</summary>
    public bool HasLastCall { get; set; }

    /// <summary>What follows a refusal because the event is not on: it may be back soon.</summary>
    /// <param name="other">The key of what else can be the reason, while the event is on.</param>
    internal static AnswerCallback TellClosed(Func<EventWindow> window, string other = "event_has_ended") => _ => PopupManager.Tell(window() switch
    {
        { IsRepairing: true } => "popup_currently_is_repairing_txt",
        { Phase: < EventPhase.Running } => "event_not_begun_txt",
        { Phase: EventPhase.Over } => "event_has_ended",
        _ => other,
    });

    /// <summary>Adds a button that shows what the event is about, in place of the rest of its page.</summary>
    public void Explain(Control rest, Control words)
    {
        (body, about, infoBtn.IsVisible) = (rest, words, true);
        ShowAbout(false);
    }

    protected override void OnEnabled()
    {
        ShowAbout(false);
        ListenAndCall(Show, h => Window.Changed += h, h => Window.Changed -= h);
    }

    protected override void OnTexts() => Show();

    private void ShowAbout(bool isShown)
    {
        body?.IsVisible = !isShown;
        about?.IsVisible = isShown;
    }

    private void Show()
    {
        if (window == null)
        {
            return;
        }

        var (from, to) = (CustomDateTime.GetDateTime(window.Start), CustomDateTime.GetDateTime(window.Stop));
        var ((day1, month1), (day2, month2)) = (CustomDateTime.DayAndMonth(from), CustomDateTime.DayAndMonth(to));
        textFromTimer.Text = LocalizationManager.GetText("event_duration_from", ("d1", day1), ("m1", month1), ("y1", from.Year))
            + " - " + LocalizationManager.GetText("event_duration_to", ("d2", day2), ("m2", month2), ("y2", to.Year));
        string? pattern = window.IsRepairing ? null : window.Phase switch
        {
            EventPhase.Running => $"{LocalizationManager.GetText("event_remaining_time_txt")} {LocalizationManager.GetText("event_remaining_time_amt")}",
            EventPhase.Ended when HasLastCall => LocalizationManager.GetText("event_last_call_txt"),
            EventPhase.Ended or EventPhase.Over => null,
            _ => LocalizationManager.GetText("event_open_countdown_time"),
        };
        (textStateTimer.IsVisible, endedTxt.IsVisible) = (pattern != null, pattern == null);
        endedTxt.Text = LocalizationManager.GetText(window.IsRepairing ? "event_repairing_txt" : "event_has_ended");
        if (pattern != null)
        {
            textStateTimer.Pattern = pattern;
            textStateTimer.Start(() => window.Left);
        }
    }
}
