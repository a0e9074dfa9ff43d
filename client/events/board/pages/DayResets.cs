using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>How long until the event's next day, which begins at midnight UTC. After the last day there is no other.</summary>
public sealed class DayResets : View
{
    private readonly Countdown left = new() { Classes = { "soft" }, HorizontalAlignment = Avalonia.Layout.HorizontalAlignment.Right };

    public DayResets()
    {
        left.Format = static t => LocalizationManager.GetText("new_day_resets_txt", ("timeLeft", TimeLook.Clock.Write((long)t.TotalSeconds)));
        left.Ended += Start;
        Content = left;
    }

    /// <summary>Of which event.</summary>
    public EventWindow Window { get; set; } = null!;

    protected override void OnEnabled()
    {
        ListenAndCall(Start, h => Window.Changed += h, h => Window.Changed -= h);
    }

    private void Start()
    {
        var data = Data;
        long end = CustomDateTime.Tomorrow0hMillitime(data.UTCTimeMilliseconds);
        left.IsVisible = end < Window.Stop;
        if (left.IsVisible)
        {
            left.Start(() => TimeSpan.FromMilliseconds(end - data.UTCTimeMilliseconds));
        }
    }
}
