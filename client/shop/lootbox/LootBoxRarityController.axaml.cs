/*
 * Fills one card with the colour, chance and rewards of a rarity, and keeps the row so that
 * OnTexts can write the name again without another Show.
 */
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>All that a loot box can hold of one rarity.</summary>
public partial class LootBoxRarityController : View
{
    private MainLootBoxItem? shown;

    public LootBoxRarityController() => InitializeComponent();

    public void Show(MainLootBoxItem row)
    {
        shown = row;
        RarityLook.Paint(head, row.Rarity);
        percentageTxt.Text = LootBoxRewardController.Percent(row.RarityPercentage);
        GiftMailItemController.ShowAll(cells, row.RewardLst);
        OnTexts();
    }

    protected override void OnTexts()
    {
        // Nothing to name until Show has stored a row.
        if (shown != null)
        {
            nameTxt.Text = LocalizationManager.GetText(RarityLook.NameOf(shown.Rarity));
        }
    }
}
