/*
 * Writes the entry fee and the start, last-entry and end times of the tournament. OnTexts does all
 * the drawing and is also the handler for the window's Changed event, so a new schedule rewrites
 * the texts.
 */
using System.Globalization;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>When the tournament is, by the clock on the player's wall, and what it costs.</summary>
public partial class TournamentInfoController : View
{
    public TournamentInfoController() => InitializeComponent();

    private static EventWindow Window => Data.Tournament;

    protected override void OnEnabled()
    {
        // Held in a local so that the handler is removed from the same window it was added to.
        var window = Window;
        Listen(OnTexts, h => window.Changed += h, h => window.Changed -= h);
    }

    protected override void OnTexts()
    {
        feeTxt.Text = Config.coinToFirstRegister.ToString("N0", CultureInfo.CurrentCulture);
        // The fee needs no schedule; the times wait until the window has its data.
        if (Window.IsInit)
        {
            (startTimeTxt.Text, registrationCloseTxt.Text, endTimerTxt.Text) = (Write(Window.Start), Write(Window.LastEntry), Write(Window.Stop));
        }
    }

    /// <summary>15:35 · 25 Dec.</summary>
    internal static string Write(long time)
    {
        var date = CustomDateTime.HereAt(time);
        var (day, month) = CustomDateTime.DayAndMonth(date);
        return LocalizationManager.GetText("tournament_schedule_info", ("day", day), ("month", month), ("year", $"{date:yyyy}"), ("hour", $"{date:HH}"), ("min", $"{date:mm}"));
    }
}
