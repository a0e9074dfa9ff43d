using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Remembers which reached quests of the new year the player has already been told of at a table.</summary>
public static class NewYearChallengesManager
{
    private const string Told = "NotifyNewYearInroom_";

    /// <summary>Reached quests of which the player was not told yet. From now on they count as told, until the event's next day.</summary>
    public static EventGoal[] NewlyReached()
    {
        long today = Data.UTCTimeMilliseconds / CustomDateTime.Day;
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
