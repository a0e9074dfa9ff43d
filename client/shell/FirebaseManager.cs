using System.ComponentModel;
using System.Diagnostics;
using System.Text.Json;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Something that a notification asks the game to do.</summary>
public sealed record ActionInNotification(string ActionCode, string Sub)
{
    /// <summary>Opens the dialog with the gift code in <see cref="Sub"/>.</summary>
    public const string OPEN_GIFT_CODE = "OpenGiftCode";
}

/// <summary>
/// Notifications of the desktop, and where analytics go: into a file of the data folder when the preference "AnalyticsFile" is true,
/// else nowhere.
/// </summary>
public sealed class FirebaseManager : IDisposable
{
    private const string FileKey = "AnalyticsFile";
    public static FirebaseManager? instance;

    /// <summary>What the player's last notification asks for, until the main screen has done it.</summary>
    public static ActionInNotification? ActionInNotification { get; set; }

    private readonly List<Routine> scheduled = [];
    private StreamWriter? events;

    public FirebaseManager()
    {
        if (Preferences.Current.GetBool(FileKey))
        {
            Open();
        }
    }

    /// <summary>Events are taken; before that they are lost.</summary>
    public static bool inited => instance?.events != null;

    /// <summary>Shows a title and a text on the desktop; tests put their own here.</summary>
    public static Action<string, string> Notify { get; set; } = Send;

    /// <summary>Comes after so many seconds, if the program still runs; -1 when that lies in the past.</summary>
    /// <param name="action">What it asks for. One that waits already goes first.</param>
    public int ScheduleNotification(int triggerInSeconds, string title, string text, ActionInNotification? action = null)
    {
        if (triggerInSeconds < 0)
        {
            return -1;
        }

        scheduled.Add(Loop.Current.Start(Wake(triggerInSeconds, title, text, action)));
        return 0;
    }

    public void CancelAllNotifications()
    {
        scheduled.ForEach(static r => r.Dispose());
        scheduled.Clear();
    }

    /// <summary>Writes one event as a line; what the disk refuses is dropped.</summary>
    internal void LogEvent(string name, ReadOnlySpan<(string Name, object? Value)> parameters)
    {
        using var line = new MemoryStream();
        using (var json = new Utf8JsonWriter(line))
        {
            json.WriteStartObject();
            json.WriteString("time", DateTime.UtcNow);
            json.WriteString("event", name);
            foreach (var (key, value) in parameters)
            {
                if (value is long or int or short or byte)
                {
                    json.WriteNumber(key, Convert.ToInt64(value, null));
                }
                else
                {
                    json.WriteString(key, value?.ToString());
                }
            }

            json.WriteEndObject();
        }

        try
        {
            events?.WriteLine(System.Text.Encoding.UTF8.GetString(line.GetBuffer(), 0, (int)line.Length));
        }
        catch (IOException e)
        {
            Log.Error(e, "Analytics");
            events = null;
        }
    }

    public void Dispose()
    {
        CancelAllNotifications();
        events?.Dispose();
        events = null;
    }

    private static IEnumerable<Wait> Wake(int seconds, string title, string text, ActionInNotification? action)
    {
        yield return Wait.Real(seconds);
        ActionInNotification ??= action;
        Notify(title, text);
    }

    /// <summary>Title and text are arguments of the program and never pass a shell. Where it is missing, nothing is shown.</summary>
    private static void Send(string title, string text)
    {
        if (!OperatingSystem.IsLinux())
        {
            return;
        }

        try
        {
            using var program = Process.Start(new ProcessStartInfo("notify-send", ["--app-name=Velmora", "--", title, text]));
        }
        catch (Win32Exception)
        {
            Log.Info("This desktop shows no notifications");
        }
    }

    private void Open()
    {
        try
        {
            events = new StreamWriter(Path.Combine(DataFolder.Folder("log"), "analytics.jsonl"), append: true) { AutoFlush = true };
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error(e, "Analytics");
        }
    }
}
