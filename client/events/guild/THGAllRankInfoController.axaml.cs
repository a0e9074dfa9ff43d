/*
 * Shows one guild rank at a time and pages through the rest. The rank on view is held in `level`;
 * buttons, OnEnabled and OnTexts all go through Show, which clamps the number, reads that rank
 * from Config and fills the whole view again. Enabling the view turns to the player's own rank,
 * found from the pig skins already turned in, while OnTexts draws the open page again.
 */
using Avalonia.Controls;
using Avalonia.Media;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>All ranks of the hunter guild, one after the other: what each brings, once and every day.</summary>
public partial class THGAllRankInfoController : View
{
    private int level = 1;

    public THGAllRankInfoController()
    {
        InitializeComponent();
        nextRankInfoButton.Click += (_, _) => Show(level + 1);
        previousRankInfoButton.Click += (_, _) => Show(level - 1);
    }

    private static int OwnLevel => Config.GetChildHunterGuildItem(Me.UserHunterGuild.PigSkin).HunterRankLevel;

    /// <summary>Turns to the player's own rank.</summary>
    public void ShowOwn() => Show(OwnLevel);

    protected override void OnEnabled() => ShowOwn();

    protected override void OnTexts() => Show(level);

    private void Show(int next)
    {
        // The callers need no check of their own: from rank 1 the previous button asks for 0 and
        // gets 1 again.
        level = Math.Clamp(next, 1, ChildHunterGuildItem.LastLevel);
        var rank = Config.GetChildHunterGuildItemByLevel(level);
        emblemImg.Source = HunterRankController.EmblemOf(rank) is { } emblem ? Runtime.Content.Picture(emblem) : null;
        THGRankTitle.Text = LocalizationManager.GetText(rank.TitleKey);
        numberTxt.Text = LocalizationManager.GetText("thg_rank_number", ("rank", level));
        currentRankPanel.IsVisible = level == OwnLevel;
        (nextRankInfoButton.IsEnabled, previousRankInfoButton.IsEnabled) = (level < ChildHunterGuildItem.LastLevel, level > 1);
        // Add only appends, so the rows of the rank shown before must go first, or they would pile
        // up.
        perks.Children.Clear();
        Add("thg_perk_gold", "gold", rank.DailyGoldRefresh);
        Add("thg_perk_quest", "questreward", rank.DailyQuestPsBonus);
        Add("thg_perk_energy", "energy", rank.BonusMaxEnergy);
        Add("thg_perk_discount", "discount", rank.ShopDiscount);
        // Coins and gems become gifts only above 0. Frames and avatar items give one gift for each
        // id, with the id in the place of the amount.
        Gift[] gifts =
        [
            .. new Gift[] { new(GiftType.Coin, rank.CoinReward), new(GiftType.Gem, rank.GemReward) }.Where(static g => g.Value > 0),
            .. rank.AvatarFrameItemsReward.Select(static id => new Gift(GiftType.AvatarFrame, id)), .. rank.SelectAvatarItemsReward.Select(static id => new Gift(GiftType.AvatarItem, id)),
        ];
        rewardItemHolder.IsVisible = gifts.Length > 0;
        GiftMailItemController.ShowAll(cells, gifts);
    }

    /// <summary>
    /// A perk of 0 or less gets no row, so low ranks may show fewer lines.
    /// </summary>
    private void Add(string key, string name, int value)
    {
        if (value > 0)
        {
            var sign = new Icon { Sign = "check", Size = 26, Fill = (IBrush)this.FindResource("TextGreen")! };
            perks.Children.Add(new StackPanel { Orientation = Avalonia.Layout.Orientation.Horizontal, Spacing = 10, Children = { sign, new TextBlock { Classes = { "subtitle" }, Text = LocalizationManager.GetText(key, (name, $"{value:N0}")) } } });
        }
    }
}
