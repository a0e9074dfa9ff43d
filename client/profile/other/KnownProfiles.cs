using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The profiles that were looked at, and when each may be asked for again.</summary>
public sealed class KnownProfiles
{
    private const double TIMER_GET_USER_BASE = 300;

    /// <summary>The last profile of each player that came with the place on the board.</summary>
    private readonly Dictionary<string, UserBase> userBaseDic = [];
    private readonly Dictionary<string, double> timerGetUserBaseDic = [];
    private readonly Dictionary<string, double> timerGetUserBaseFullDic = [];

    public UserBase? Find(string userId) => userBaseDic.GetValueOrDefault(userId);

    /// <summary>Asks for a profile unless that was done a short while ago.</summary>
    /// <param name="isSparing">For a table, where the same profiles are opened again and again: then not even the short form is asked for each time.</param>
    /// <param name="onCome">There are new numbers.</param>
    public void AskProfile(string userId, bool isSparing, Action<UserBase> onCome)
    {
        double now = Loop.Current.Time;

        // A profile that has never come is asked for at once.
        bool isDue = IsOver(timerGetUserBaseDic) || Find(userId) == null;
        if (isSparing && !isDue && !IsOver(timerGetUserBaseFullDic))
        {
            return;
        }

        if (isDue)
        {
            timerGetUserBaseDic[userId] = now + TIMER_GET_USER_BASE;
        }

        timerGetUserBaseFullDic[userId] = now + TIMER_GET_USER_BASE;
        Api.GetUserBaseFromUserId(userId, isDue, profile =>
        {
            if (isDue)
            {
                userBaseDic[userId] = profile;
                onCome(profile);
            }
        });

        bool IsOver(Dictionary<string, double> timers) => timers.GetValueOrDefault(userId) <= now;
    }
}

public sealed partial class GameCache
{
    public KnownProfiles Profiles { get; } = new();
}
