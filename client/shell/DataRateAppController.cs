namespace Velmora.Client;

/// <summary>Watches how the player's hands go, to ask for a rating at a good moment.</summary>
public static class DataRateAppController
{
    public static void ResetPointPlayingSession() { }

    public static void AddResultPlayingSession(bool isWin) { }

    public static void CalculatePointPlayingSession() { }
}
