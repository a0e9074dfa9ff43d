using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Which quests of the new year were told at a table.</summary>
public static class NewYearChallengesManager
{
    private const string Told = "NotifyNewYearInroom_";
    private const long Day = 86_400_000;

    /// <summary>The quests that were reached and not told yet: each counts as told from now on, until the event's next day.</summary>
    public static EventGoal[] NewlyReached()
    {
        long today = Data.UTCTimeMilliseconds / Day;
        EventGoal[] reached = [.. IngameManager.instance.eventGoals.Quests.Where(g => g.IsClaimable && Preferences.Current.GetLong(Told + g.Item.Id) != today).Select(static g => g.Item)];
        Array.ForEach(reached, g => Preferences.Current.Set(Told + g.Id, today));
        return reached;
    }

    /// <summary>The event is over: the notes of which reached quests were told at a table can go.</summary>
    public static void ForgetNotices()
    {
        foreach (var goal in IngameManager.instance.eventGoals.Quests)
        {
            Preferences.Current.Delete(Told + goal.Item.Id);
        }
    }
}
