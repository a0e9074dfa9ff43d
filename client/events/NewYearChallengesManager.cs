namespace Velmora.Client;

/// <summary>The challenges of the new year.</summary>
public static class NewYearChallengesManager
{
    /// <summary>The event is over: the notes of which reached quests were told at a table can go.</summary>
    public static void ForgetNotices()
    {
    }
}
