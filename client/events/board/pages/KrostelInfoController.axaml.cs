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
        tabs.SelectedIndex = Window.IsRunning && IngameManager.instance.eventGoals.Milestones.Any(static g => !g.IsClaimed) ? 0 : BoardPage;
        var (config, data) = (Config, Data);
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

    private void ShowPrizes()
    {
        shown =
        [
            .. Config.krostelSeasonFinalRewardItems.Select(static r => new PrizeRow(
                r.Id + 1,
                r.Id + 1,
                [new(GiftType.Coin, (int)r.CoinReward), new(GiftType.Gem, r.GemReward), new(GiftType.PigSkin, r.PigSkinReward), new(GiftType.Key, r.KeyReward)])),
        ];
        prizes.Refresh(shown.Length);
    }
}
