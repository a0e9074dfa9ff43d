/*
 * Shows one blocked player with the age of the block and a button that lifts it. InitData fills
 * the row and keeps the id and the time, which the click handlers and a later change of texts read
 * again.
 */
using System.Globalization;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A blocked player: since when, and the way back.</summary>
public partial class UIBlockedUserItem : View
{
    /// <summary>
    /// Longest first, because Age takes the first that fits. The unit's name also completes the
    /// text key and is the word that gets its plural.
    /// </summary>
    private static readonly (string Unit, double Milliseconds)[] Units = [("day", 86_400_000), ("hour", 3_600_000), ("minute", 60_000), ("second", 1000)];

    private string userId = "";
    private long tsCreate;

    public UIBlockedUserItem()
    {
        InitializeComponent();
        // The id is read at the click, so a row given to another player opens the right profile.
        Main.Click += (_, _) => Profile.Open(userId);
        unBlockBtn.Click += (_, _) => FriendAnswers.Relate(Api.UnBlock, userId, "popup_unmute_player");
    }

    /// <param name="blockedTime">In true UTC.</param>
    public void InitData(string userId, long blockedTime)
    {
        (this.userId, tsCreate) = (userId, blockedTime);
        uIAvatar.Init(Api.GetUserUnitFromUserId(userId));
        textBlockTime.Text = Age(Data.UTCTimeMilliseconds - tsCreate);
    }

    /// <summary>In the largest unit that fits at least once, rounded; empty for what has only just been done.</summary>
    internal static string Age(long milliseconds)
    {
        foreach (var (unit, length) in Units)
        {
            // Halves go to the even number: 12 hours are 0.5 days, which becomes 0 and falls
            // through to "12 hours", while 13 hours already count as 1 day.
            double count = Math.Round(milliseconds / length);
            if (count > 0)
            {
                string text = LocalizationManager.GetText($"setting_blockedlist_blockedtime_{unit}").Replace("$", count.ToString(CultureInfo.CurrentCulture), StringComparison.Ordinal);
                // The plural is made by replacing the English unit word, so a text that does not
                // contain that word stays as it is.
                return count > 1 ? text.Replace(unit, $"{unit}s", StringComparison.Ordinal) : text;
            }
        }

        return "";
    }

    protected override void OnTexts()
    {
        // Before InitData there is no start time to count from.
        if (userId.Length > 0)
        {
            textBlockTime.Text = Age(Data.UTCTimeMilliseconds - tsCreate);
        }
    }
}
