using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The goals of an event in a list, those first whose reward waits, and the one way to claim them.</summary>
public sealed class GoalList : View
{
    private readonly RowList rows = new() { RowHeight = 84, Gap = 8 };
    private Goal[] shown = [];

    public GoalList()
    {
        rows.Setup(MakeRow, (row, i) => row.Item = shown[i]);
        Content = rows;
    }

    /// <summary>Of which event.</summary>
    public required EventWindow Window { get; init; }

    /// <summary>The goals as they stand.</summary>
    public required Func<Goal[]> Goals { get; init; }

    /// <summary>Asks the server for the reward of the goal with this number or name.</summary>
    public required Action<string, AnswerCallback, ErrorCallback> Send { get; init; }

    /// <summary>Claims of the days of an event share their results with those of its quests.</summary>
    internal static void Claim(GameButton pressed, Avalonia.Visual from, SendOperation send, EventWindow window) => Deal.Claim(
        pressed,
        send,
        won =>
        {
            won.Fly(from);
            MusicManager.PlaySFS(MusicType.Avatar_FrameClaim);
            LoginPopup.CheckAnnouncementNotify();
        },
        window == Data.Krostel
            ? new() { [MilestoneRewardsReturnCode.Expired] = EventPeriod.TellClosed(() => window) }
            : new()
            {
                [NewYearChallengesReturnCode.Expired] = EventPeriod.TellClosed(() => window),

                // Only what was reached can be pressed: a new day has begun just now.
                [NewYearChallengesReturnCode.NotEnoughGoalCount] = Results.Toast("event_claim_late"),
            });

    protected override void OnEnabled()
    {
        var data = Data;
        ListenAndCall(Draw, h => data.OnUpdateEventProgress += h, h => data.OnUpdateEventProgress -= h);
        rows.ScrollTo(0);
    }

    private GoalItemController MakeRow()
    {
        var row = new GoalItemController();
        row.Claimed += () =>
        {
            string id = row.Item!.Item.Id;
            Claim(row.buttonClaim, row.containerReward, (ok, error) => Send(id, ok, error), Window);
        };
        return row;
    }

    private void Draw()
    {
        shown = [.. Goals().OrderBy(static g => g.IsClaimed ? 2 : g.IsClaimable ? 0 : 1)];
        rows.Refresh(shown.Length);
    }
}
