using Avalonia;
using Avalonia.Controls;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>What the desktop tells a player whose game is minimised.</summary>
public sealed class Reminders
{
    /// <summary>The preference behind the player's switch: 0 is off.</summary>
    public const string SwitchKey = "NOTIFICATION_ON";
    private const int LongAway = 72 * 60 * 60;
    private const long ClockKnown = 100_000_000;
    private const int Soon = 3;

    private bool isAway;

    /// <summary>Times are server time in epoch milliseconds; a clock near 0 is not known yet.</summary>
    public readonly record struct Times(bool IsLoggedIn, long Now, long GemVideo, long Tournament);

    public Reminders(Stage stage) => TopLevel.GetTopLevel(stage)!.PropertyChanged += (_, e) => OnWindow(e);

    /// <summary>Without a choice the player is reminded.</summary>
    public static bool IsOn => Preferences.Current.GetInt(SwitchKey, 1) != 0;

    private static bool IsWanted => LocalizationManager.GetCurrentLanguage() != null && IsOn;

    /// <summary>Tells who doesn't see the game what has just come, and what to do about it when it is back.</summary>
    public void TellOf(string text, ActionInNotification action)
    {
        if (isAway && IsWanted)
        {
            FirebaseManager.instance?.ScheduleNotification(0, LocalizationManager.GetText("popup_giftcode_title"), text, action);
        }
    }

    /// <summary>The game has gone to the background, or come back.</summary>
    public void OnPause(bool isAway)
    {
        this.isAway = isAway;
        if (FirebaseManager.instance is not { } desktop)
        {
            return;
        }

        desktop.CancelAllNotifications();
        if (!isAway)
        {
            MainScreenPopup.CheckActionInNotification();
        }

        if (isAway && IsWanted)
        {
            foreach (var (seconds, title, text) in Plan(Ahead()))
            {
                desktop.ScheduleNotification(seconds, LocalizationManager.GetText(title), LocalizationManager.GetText(text));
            }
        }
    }

    internal static IEnumerable<(int Seconds, string Title, string Text)> Plan(Times times)
    {
        int gems = Seconds(times.GemVideo - times.Now);
        if (times is { IsLoggedIn: true, Now: > ClockKnown } && gems > Soon)
        {
            yield return (gems, "local_notification_gem_ready_title", "local_notification_gem_ready_content");
        }

        yield return (LongAway, "local_notification_72h_title", "local_notification_72h_content");
        if (times.Tournament > times.Now)
        {
            yield return (Seconds(times.Tournament - times.Now), "notify_tour_start_title_txt", "notify_tour_start_txt");
        }
    }

    private static Times Ahead()
    {
        var data = Data;
        return new(data.applicationUser.UserId.Length > 0, data.CurrentMillitime, data.TsNextTimeRewardVideoGem, data.Tournament.Start);
    }

    private static int Seconds(long milliseconds) => (int)Math.Clamp(milliseconds / 1000, int.MinValue, int.MaxValue);

    private void OnWindow(AvaloniaPropertyChangedEventArgs change)
    {
        if (change.Property == Window.WindowStateProperty)
        {
            var (before, now) = change.GetOldAndNewValue<WindowState>();
            if (before == WindowState.Minimized || now == WindowState.Minimized)
            {
                OnPause(now == WindowState.Minimized);
            }
        }
    }
}
