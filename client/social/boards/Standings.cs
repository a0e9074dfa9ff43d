/*
 * Polls three leaderboards from the Watch loop, with the time at which each is next due kept in
 * next. An answer with content puts the next request off by Life, one without only by Pause. A
 * change of role makes the trophy and gifting boards due at once.
 */
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Keeps the boards fresh that players see beside the chat, as long as somebody looks.</summary>
public sealed class Standings
{
    private const double Patience = 120;
    private const double Life = 1920;
    private const double Pause = 30;
    private const double Step = 1;
    private readonly Dictionary<int, double> next = new() { [BoardType.Standing] = 0, [BoardType.TrophyTop] = 0, [BoardType.GiftingTop] = 0 };

    public Standings() => Me.OnUpdateUserRole += () => (next[BoardType.TrophyTop], next[BoardType.GiftingTop]) = (0, 0);

    public IEnumerable<Wait> Watch()
    {
        while (true)
        {
            foreach (int type in next.Keys.Where(type => next[type] <= Loop.Current.Time).ToArray())
            {
                // Set before asking, so a request still waiting for its answer isn't sent again at
                // the next step.
                next[type] = Loop.Current.Time + Patience;
                LeaderBoardManager.SendRequest_GetLeaderBoard(type, 0, 100, "", false, answer => next[type] = Loop.Current.Time + (answer?.Content == null ? Pause : Life));
            }

            yield return Step;
        }
    }
}

public sealed partial class IngameManager
{
    public Standings standings { get; } = new();
}
