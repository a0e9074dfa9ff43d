/*
 * Draws one player's rank, or the progress of the placement games before there is one. Numbers
 * picks the record, either the Statistic that was set or the player's own, and shown ties Refresh
 * to that record's events. Enabling attaches the handlers and disabling detaches them by setting
 * shown to null, while Refresh redraws everything from the current values.
 */
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A player's rank, or how many games are still missing to the first one.</summary>
public partial class RankView : View
{
    public RankView() => InitializeComponent();

    /// <summary>The record whose rank is shown; that of the player of this game unless it is set.</summary>
    public UserStatistic? Statistic
    {
        get;
        set
        {
            // When the view is not live only the value is kept, and OnEnabled picks it up later
            // through Numbers.
            field = value;
            if (IsLive)
            {
                shown = Numbers;
                Refresh();
            }
        }
    }

    private UserStatistic Numbers => Statistic ?? Me.UserStatistic;

    private UserStatistic? shown
    {
        get;
        set => Observable.Follow(
            ref field,
            value,
            s =>
            {
                s.OnUpdateMMR += Refresh;
                s.OnUpdateRankBattleCount += Refresh;
                s.OnUpdateRankWinCount += Refresh;
            },
            s =>
            {
                s.OnUpdateMMR -= Refresh;
                s.OnUpdateRankBattleCount -= Refresh;
                s.OnUpdateRankWinCount -= Refresh;
            });
    }

    protected override void OnEnabled() => shown = Numbers;

    protected override void OnDisabled() => shown = null;

    protected override void OnTexts() => Refresh();

    private void Refresh()
    {
        var config = Config;
        var numbers = Numbers;
        // Placement ends at the exact count: if winAfterMMR is 10, nine games still show progress
        // and the tenth shows the rank.
        bool isPlaced = numbers.RankBattleCount >= config.winAfterMMR;
        rankOpenTransf.IsVisible = nonRankTransf.IsVisible = !isPlaced;
        rankTransf.IsVisible = isPlaced;
        Classes.Set("placed", isPlaced);
        (winCountTxt.Text, winRatioTxt.Text) = ($"{numbers.RankWinCount:N0}", $"{numbers.RankBattleCount:N0}");
        invitationTxt.Text = LocalizationManager.GetText("playnow_placement_txt", ("hands", config.winAfterMMR));
        // The cast keeps the fraction, so 3 of 10 games gives 0.3 where integer division would
        // give 0.
        nonRankProgressImg.Value = (double)numbers.RankBattleCount / config.winAfterMMR;
        nonRankProgressImg.Text = $"{numbers.RankBattleCount} / {config.winAfterMMR}";

        // The emblem follows the rank that the player was told of, not every point of the rating.
        var rank = isPlaced ? config.GetCurrentRankItem(numbers.OldMMR) : config.rankItems[0];
        (rankSkeletonGraphic.Skin, rankSkeletonGraphic.Animation) = (rank.SkinName, rank.AnimationName);
        rankNameTxt.Text = LocalizationManager.GetText(rank.NameKey);
        // An unplaced rating shows the first rating, and other negative ratings show as 0.
        rankMMRTxt.Text = $"{(numbers.MMR == SharedRules.NotPlaced ? SharedRules.FirstRating : Math.Max(0, numbers.MMR)):N0}";
        // RankMMR counts from zero, so 0 is written as position 1, and a negative value means
        // there is no position.
        rankPosTxt.Text = !isPlaced || numbers.RankMMR < 0 ? LocalizationManager.GetText("general_notavailable") : $"{numbers.RankMMR + 1:N0}";
    }
}
