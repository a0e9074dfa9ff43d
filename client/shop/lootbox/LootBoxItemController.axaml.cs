using Avalonia.Controls;
using Avalonia.Media;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>One thing from a loot box, in the colour of its rarity. If the player had it already, what came for it stands below.</summary>
public partial class LootBoxItemController : View
{
    private const double GrowTime = 0.35;
    private const double Glow = 0.3;

    private static readonly Dictionary<GiftType, string> Captions = new()
    {
        [GiftType.AvatarItem] = "lootbox_itemtype_avatar",
        [GiftType.EmojiItem] = "lootbox_itemtype_emoji",
        [GiftType.AvatarFrame] = "lootbox_itemtype_frame",
    };

    public LootBoxItemController()
    {
        InitializeComponent();
        IsVisible = false;
    }

    public LootBoxItem? Item { get; set; }

    /// <summary>The thing appears.</summary>
    public void Show()
    {
        if (Item is not { IsShown: true } item)
        {
            IsVisible = false;
            return;
        }

        IsVisible = itemTransf.IsVisible = true;
        Draw(item);
        Pose.Of(itemTransf).Reset();
        itemTransf.ScaleTo(0.2, 0);
        itemTransf.ScaleTo(1, GrowTime).Ease(Ease.OutBack);
    }

    public void Hide() => (IsVisible, Item) = (false, null);

    protected override void OnTexts()
    {
        if (Item is { } item)
        {
            Write(item);
        }
    }

    private void Write(LootBoxItem item)
    {
        rewardTxt.Text = Captions.TryGetValue(item.Gift._GiftType, out string? caption) ? LocalizationManager.GetText(caption) : CommonHelper.CoinToString(item.Gift.Value);
        rarityTxt.Text = LocalizationManager.GetText(RarityLook.NameOf(item.Rarity));
    }

    private void Draw(LootBoxItem item)
    {
        Write(item);
        var colour = RarityLook.Of(item.Rarity);
        circleImg.Stroke = rewardImg.Background = duplicateImg.Background = new SolidColorBrush(colour);
        imageEffect.Fill = new SolidColorBrush(colour, item.Rarity == TitleRarity.Common ? Glow : 2 * Glow);
        duplicateImg.IsVisible = duplicateTransf.IsVisible = item.IsDuplicate;
        foreach (var (text, type) in new[] { (coinDuplicateTxt, GiftType.Coin), (gemDuplicateTxt, GiftType.Gem), (pigSkinDuplicateTxt, GiftType.PigSkin) })
        {
            int amount = item.Duplicates.FirstOrDefault(d => d._GiftType == type)?.Value ?? 0;
            text.Text = "+" + CommonHelper.CoinToString(amount);
            ((Control)text.Parent!).IsVisible = amount > 0;
        }

        bool isWorn = item.Gift._GiftType is GiftType.AvatarItem or GiftType.AvatarFrame;
        (uIAvatar.IsVisible, thingImg.IsVisible) = (isWorn, !isWorn);
        if (isWorn)
        {
            uIAvatar.Init(item.Gift);
        }
        else
        {
            thingImg.Asset = GiftKind.Of(item.Gift._GiftType).Picture(item.Gift.Value);
        }
    }
}
