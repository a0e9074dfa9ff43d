/*
 * Draws one goal as a list row, with its progress, rewards and claim button; a click only raises
 * Claimed, so whoever made the row has to send the claim.
 */
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A goal with its progress and its reward.</summary>
public partial class GoalItemController : ItemView<Goal>
{
    public GoalItemController()
    {
        InitializeComponent();
        buttonClaim.Click += (_, _) => Claimed?.Invoke();
    }

    /// <summary>The player wants the reward.</summary>
    public event Action? Claimed;

    protected override void Draw()
    {
        if (Item is not { } goal)
        {
            return;
        }

        // Progress past the goal is cut to it: 12 of 10 shows as "10 / 10" with a full bar. A goal
        // of 0 gives 0 / 1, an empty bar.
        int reached = Math.Min(goal.Reached, goal.Item.GoalCount);
        imageIcon.Source = Runtime.Content.Picture(goal.Item.Icon);
        textDescriptionQuest.Text = LocalizationManager.GetText(
            goal.Item.Description, ("quantity", $"{goal.Item.GoalCount:N0}"), ("currentPoint", reached), ("tierPoint", goal.Item.GoalCount));
        (imageProgress.Value, imageProgress.Text) = (reached / (double)Math.Max(1, goal.Item.GoalCount), $"{reached:N0} / {goal.Item.GoalCount:N0}");
        containerReward.Show(goal.Item.Rewards);
        (buttonClaim.IsVisible, buttonClaim.IsEnabled, goClaimed.IsVisible) = (!goal.IsClaimed, goal.IsClaimable, goal.IsClaimed);
    }
}
