namespace Velmora.Client;

/// <summary>The prompt for a rating of the game.</summary>
public partial class RatePopup
{
    /// <summary>It may be shown today.</summary>
    public static bool NeedShowDailyRate { get; set; }
}
