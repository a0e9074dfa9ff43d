using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Asks for a rating of the game at happy moments: once for each, and three times at most for a good run of hands.</summary>
public static class DataRateAppController
{
    private const string Record = "Data_RateApp_PointPlayingSession";
    private const string Times = "Data_RateApp_MaxTimesShowPlayingSession";
    private const int MostTimes = 2;
    private const float totalPointToShowRate = 4;
    private const int maxLoseHand = 2;
    private const float pointWin = 1;
    private const float pointLose = 0.75f;

    public static bool IsMaxTimesShowRateAppPlaying() => Preferences.Current.GetInt(Times) > MostTimes;

    public static void ShowRateClaimDay7() => ShowOnce("Data_RateApp_ClaimDay7");

    public static void ShowRateClaimDay14() => ShowOnce("Data_RateApp_ClaimDay14");

    public static void ShowRateReceiveUnique() => ShowOnce("Data_RateApp_UniqueItem");

    /// <summary>The player sits down at a table.</summary>
    public static void ResetPointPlayingSession()
    {
        if (!IsMaxTimesShowRateAppPlaying())
        {
            Preferences.Current.Set(Record, "");
        }
    }

    public static void AddResultPlayingSession(bool isWin)
    {
        if (!IsMaxTimesShowRateAppPlaying())
        {
            Preferences.Current.Set(Record, Preferences.Current.GetText(Record) + (isWin ? "W_" : "L_"));
        }
    }

    /// <summary>The player has left the table, in whatever way.</summary>
    public static void CalculatePointPlayingSession()
    {
        if (!IsMaxTimesShowRateAppPlaying() && IsGoodRun(Preferences.Current.GetText(Record)) && RatePopup.AskForRating())
        {
            Preferences.Current.Set(Times, Preferences.Current.GetInt(Times) + 1);
        }
    }

    /// <summary>Enough hands were won, and one of the last ones too.</summary>
    /// <param name="record">"W_" or "L_" for each hand, the oldest first.</param>
    internal static bool IsGoodRun(string record)
    {
        string[] hands = record.Split('_');
        int won = hands.Count(static h => h == "W"), lost = hands.Count(static h => h == "L");

        // The record ends with a separator, so the last part is empty.
        return (maxLoseHand >= hands.Length || hands[^(maxLoseHand + 1)..].Contains("W")) && (pointWin * won) - (pointLose * lost) >= totalPointToShowRate;
    }

    private static void ShowOnce(string key)
    {
        if (!Preferences.Current.Has(key))
        {
            Preferences.Current.Set(key, 1);
            RatePopup.AskForRating();
        }
    }
}
