/*
 * Fills one row of the season's reward list from a RankItem: emblem, name, and the coins, gems and
 * keys for reaching the rank and for ending the season in it. Draw does all the work and passes
 * each amount to a small helper, which picks the number format.
 */
using System.Globalization;
using Avalonia.Controls;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The rewards of one rank; the player's own rank stands out.</summary>
public partial class SeasonDetailsItemController : ItemView<RankItem>
{
    public SeasonDetailsItemController() => InitializeComponent();

    /// <summary>
    /// An amount of zero makes the label's parent transparent instead of collapsing it, so the
    /// columns of neighbouring rows stay aligned.
    /// </summary>
    private static void Show(int amount, string text, TextBlock label)
    {
        label.Text = text;
        ((Control)label.Parent!).Opacity = amount > 0 ? 1 : 0;
    }

    private static void ShowCoins(int amount, TextBlock label) => Show(amount, ThirteenCardRoomPopup.ConvertIntToString(amount), label);

    private static void ShowCount(int amount, TextBlock label) => Show(amount, amount.ToString("N0", CultureInfo.CurrentCulture), label);

    protected override void Draw()
    {
        row.IsVisible = Item != null;
        if (Item == null)
        {
            return;
        }

        var own = Me.UserStatistic;
        var config = Config;
        // The rank comes from OldMMR, as in RankView, and no row is marked before the placement
        // games are done.
        row.Classes.Set("own", own.RankBattleCount >= config.winAfterMMR && config.GetCurrentRankItem(own.OldMMR) == Item);
        shieldImg.Source = Runtime.Content.Picture(Item.Spr);
        nameTxt.Text = LocalizationManager.GetText(Item.NameKey);
        ShowCoins(Item.RankUpCoinReward, rankupGoldRewardTxt);
        ShowCount(Item.RankUpGemReward, rankupGemRewardTxt);
        ShowCount(Item.RankUpKeyReward, rankupKeyRewardTxt);
        ShowCoins(Item.SeasonFinalCoinReward, finalGoldRewardTxt);
        ShowCount(Item.SeasonFinalGemReward, finalGemRewardTxt);
        ShowCount(Item.SeasonFinalKeyReward, finalKeyRewardTxt);
    }
}
