namespace Velmora.Client;

/// <summary>Counts anew what waits for the player; the badges follow. Each count belongs to its feature.</summary>
public static partial class LoginPopup
{
    public static void CheckMailNotify()
    {
    }

    public static void CheckNewsNotSeeCountNotify()
    {
    }

    public static void CheckGiftingCountNotify()
    {
    }

    public static void CheckAnnouncementNotify()
    {
    }

    public static void CheckAchievementNotify()
    {
    }

    public static void CheckTHGNotify()
    {
    }

    /// <summary>The puzzles that the player owns have changed.</summary>
    public static void OnUpdatePuzzleMiniGame()
    {
    }
}
