using System.Globalization;
using Avalonia.Controls;
using Avalonia.Media;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A chest of the day: what is in it and what it costs, or that it was bought.</summary>
public partial class DailySpecialItem : View
{
    private static readonly (IAPProductType Product, string Face, string Picture)[] Chests =
        [(IAPProductType._dailyChest099, "Teal", "ui/chest/2"), (IAPProductType._dailyChest199, "Purple", "ui/chest/3"), (IAPProductType._dailyChest299, "Orange", "ui/chest/5")];

    public DailySpecialItem() => InitializeComponent();

    /// <summary>1 to 3.</summary>
    public int ID { get; set; } = 1;

    private string Id => ID.ToString(CultureInfo.InvariantCulture);

    public void UpdateUI()
    {
        var mine = Array.Find(Me.userDailySpecialItem ?? [], c => c.ID == Id);
        var content = IngameManager.instance.dailySpecialItemConfig.itemConfigs.Find(c => c.ID == Id);

        // The store would take money also for a chest that the operator has put away.
        IsVisible = mine != null && content != null;
        bool isBought = mine?.isBoughtToday == true;
        var (product, face, picture) = Chests[ID - 1];
        Classes.Set("bought", isBought);
        paper.Face = (IBrush?)this.FindResource(isBought ? "PanelFace" : $"{face}Paper");
        chest.Source = Runtime.Content.Picture($"{picture}-{(isBought ? "closed" : "open")}.webp");
        nameTxt.Text = LocalizationManager.GetText($"daily_chest_{ID}");
        (textGem.Text, textGold.Text) = content == null ? ("", "") : (CommonHelper.CoinToString(content.Gem), CommonHelper.CoinToString(content.Gold));
        buyButton.Sell(ID, product, $"Buy Daily Special Item {ID}", isBought ? "bought_txt" : null);
    }
}
