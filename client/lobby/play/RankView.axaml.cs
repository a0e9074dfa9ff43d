using System.Globalization;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The player's rank, or how many games are still missing to the first one.</summary>
public partial class RankView : View
{
    /// <summary>What everybody starts with.</summary>
    private const int FirstRating = 1_000;

    public RankView() => InitializeComponent();

    private static ApplicationUser Player => GameManager.instance.dataCenter.applicationUser;

    protected override void OnEnabled()
    {
        var statistic = Player.UserStatistic;
        Listen(() => statistic.OnUpdateMMR += Refresh, () => statistic.OnUpdateMMR -= Refresh);
        Listen(() => statistic.OnUpdateRankBattleCount += Refresh, () => statistic.OnUpdateRankBattleCount -= Refresh);
        Listen(() => statistic.OnUpdateRankWinCount += Refresh, () => statistic.OnUpdateRankWinCount -= Refresh);
    }

    protected override void OnTexts() => Refresh();

    private static string Count(int value) => value.ToString("N0", CultureInfo.CurrentCulture);

    private void Refresh()
    {
        var config = IngameManager.instance.configGame;
        var own = Player.UserStatistic;
        bool isPlaced = own.RankBattleCount >= config.winAfterMMR;
        rankOpenTransf.IsVisible = nonRankTransf.IsVisible = !isPlaced;
        rankTransf.IsVisible = isPlaced;
        (winCountTxt.Text, winRatioTxt.Text) = (Count(own.RankWinCount), Count(own.RankBattleCount));
        nonRankProgressImg.Value = (double)own.RankBattleCount / config.winAfterMMR;
        nonRankProgressImg.Text = $"{own.RankBattleCount} / {config.winAfterMMR}";

        // The emblem follows the rank that the player was told of, not every point of the rating.
        var rank = isPlaced ? config.GetCurrentRankItem(own.OldMMR) : config.rankItems[0];
        (rankSkeletonGraphic.Skin, rankSkeletonGraphic.Animation) = (rank.SkinName, rank.AnimationName);
        rankNameTxt.Text = LocalizationManager.GetText(rank.NameKey);
        rankMMRTxt.Text = Count(own.MMR == UserStatistic.NotPlaced ? FirstRating : Math.Max(0, own.MMR));
        rankPosTxt.Text = own.RankMMR < 0 ? LocalizationManager.GetText("general_notavailable") : Count(own.RankMMR + 1);
    }
}
