/*
 * Fills the cover from Config: the chances of four kinds of goods, then a LootBoxRarityController
 * for each rarity. OnTexts does all of this; Show only makes the cover visible.
 */
using System.Globalization;
using Avalonia.Controls;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>What a loot box can hold, and how likely each kind and rarity is.</summary>
public partial class LootBoxRewardController : CoverView
{
    public LootBoxRewardController() => InitializeComponent();

    public void Show() => IsVisible = true;

    protected override void OnTexts()
    {
        var config = Config;
        foreach (var (text, chance) in new[]
        {
            (coinTypePercentageTxt, config.coinTypePercentage), (pigSkinTypePercentageTxt, config.pigSkinTypePercentage),
            (gemTypePercentageTxt, config.gemTypePercentage), (itemTypePercentageTxt, config.itemTypePercentage),
        })
        {
            // A kind with chance 0 disappears together with its parent, not just its number.
            text.Text = Percent(chance);
            ((Control)text.Parent!).IsVisible = chance != 0;
        }

        // The best first: that is what everybody wants to see.
        foreach (var (i, row) in config.mainLootBoxItems.Reverse().Index())
        {
            // Cards from an earlier call are filled again; a new one is made only where none
            // stands yet, so repeated calls don't lengthen the list.
            if (i == content.Children.Count)
            {
                content.Children.Add(new LootBoxRarityController());
            }

            ((LootBoxRarityController)content.Children[i]).Show(row);
        }
    }

    /// <summary>
    /// The chance is already in percent, so the sign is appended; inside the format it would
    /// multiply by 100. 12.5 gives "12.5%", 3 gives "3%".
    /// </summary>
    internal static string Percent(float chance) => chance.ToString("0.##", CultureInfo.CurrentCulture) + "%";
}
