using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The rewards of each rank, for reaching it and for ending the season in it.</summary>
public partial class SeasonDetailRankItemRewardController : View
{
    /// <summary>The ranks before it are worth nothing yet.</summary>
    private const int FirstRewarded = 3;

    public SeasonDetailRankItemRewardController()
    {
        InitializeComponent();
        container.Setup(static () => new SeasonDetailsItemController(), static (row, i) => row.Item = Ranks[FirstRewarded + i]);
    }

    private static RankItem[] Ranks => Config.rankItems;

    public void ScrollToTop() => container.ScrollTo(0);

    protected override void OnEnabled() => container.Refresh(Math.Max(0, Ranks.Length - FirstRewarded));
}
