/*
 * Joins a list of milestones, which GoalList draws and claims, with a table of prizes by place.
 * OnEnabled chooses the tab, listens to progress, prize config and the window, and then asks the
 * server for the milestones. ShowPhase swaps the milestones for a text while the hunt is not on,
 * and ShowPrizes folds the config into rows.
 */
using System.Globalization;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The hunt: milestones to claim while it runs, the best hunters, and what their places pay at the end.</summary>
public partial class KrostelInfoController : View
{
    private const int BoardPage = 1;
    private PrizeRow[] shown = [];

    public KrostelInfoController()
    {
        InitializeComponent();
        period.Window = Window;
        goMilestoneRewards.Content = new GoalList
        {
            Window = Window,
            Goals = static () => IngameManager.instance.eventGoals.Milestones,
            Send = static (id, ok, error) => Api.MilestoneRewardsClaim(int.Parse(id, CultureInfo.InvariantCulture), ok, error),
        };
        prizes.Setup(static () => new PrizeRowController(), (row, i) => row.Item = shown[i]);
    }

    private static EventWindow Window => Data.Krostel;

    /// <summary>Opens what matters now.</summary>
    protected override void OnEnabled()
    {
        // One milestone not yet claimed is enough for the first tab, even if it can't be claimed
        // yet.
        tabs.SelectedIndex = Window.IsRunning && IngameManager.instance.eventGoals.Milestones.Any(static g => !g.IsClaimed) ? 0 : BoardPage;
        var (config, data) = (Config, Data);
        // Listen is enough here, since ShowPhase below sets the badge at once.
        Listen(ShowBadge, h => data.OnUpdateEventProgress += h, h => data.OnUpdateEventProgress -= h);
        ListenAndCall(ShowPrizes, h => config.OnUpdateKrostelSeasonFinalRewardConfig += h, h => config.OnUpdateKrostelSeasonFinalRewardConfig -= h);
        ListenAndCall(ShowPhase, h => data.Krostel.Changed += h, h => data.Krostel.Changed -= h);
        prizes.ScrollTo(0);
        Api.MilestoneRewardsRequestInfo();
    }

    private void ShowPhase()
    {
        (goMilestoneRewards.IsVisible, restTxt.IsVisible) = (Window.IsRunning, !Window.IsRunning);
        ShowBadge();
    }

    private void ShowBadge() => milestoneTab.Badge = Window is { IsRunning: true, IsRepairing: false } ? IngameManager.instance.eventGoals.Milestones.Count(static g => g.IsClaimable) : 0;

    /// <summary>Places that pay the same stand in one row.</summary>
    private void ShowPrizes()
    {
        List<PrizeRow> rows = [];
        foreach (var place in Config.krostelSeasonFinalRewardItems)
        {
            Gift[] gifts = [new(GiftType.Coin, (int)place.CoinReward), new(GiftType.Gem, place.GemReward), new(GiftType.PigSkin, place.PigSkinReward), new(GiftType.Key, place.KeyReward)];
            // Ids count from 0 and rows from 1, so Last equals the Id of the place right after the
            // row. With equal gifts for Ids 1 and 2, the row 2 to 2 meets Id 2 and becomes 2 to 3.
            // Only neighbours in the config merge, so its order matters.
            if (rows.Count > 0 && rows[^1] is var above && above.Last == place.Id && above.Gifts.SequenceEqual(gifts))
            {
                rows[^1] = above with { Last = place.Id + 1 };
            }
            else
            {
                rows.Add(new(place.Id + 1, place.Id + 1, gifts));
            }
        }

        shown = [.. rows];
        prizes.Refresh(shown.Length);
    }
}
