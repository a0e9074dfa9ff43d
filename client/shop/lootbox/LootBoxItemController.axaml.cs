/*
 * Reveals one loot box reward with its name, rarity colours and picture, plus the currencies paid
 * for a duplicate. The owner sets Item and then calls Show, which draws and reveals it; Hide
 * clears both. A change of texts rewrites only the name and rarity, leaving pictures and
 * visibility alone.
 */
using Avalonia.Controls;
using Avalonia.Media;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>One thing from a loot box, in the colour of its rarity. If the player had it already, what came for it stands below.</summary>
public partial class LootBoxItemController : ScaleShowEffect
{
    private const double Glow = 0.3;

    public LootBoxItemController()
    {
        InitializeComponent();
        IsVisible = false;
    }

    /// <summary>
    /// Setting this draws nothing by itself; Show has to follow.
    /// </summary>
    public LootBoxItem? Item { get; set; }

    /// <summary>The thing appears.</summary>
    public void Show()
    {
        if (Item is not { IsShown: true } item)
        {
            IsVisible = false;
            return;
        }

        Draw(item);
        IsVisible = true;
    }

    /// <summary>
    /// Dropping the item too means that a later Show stays hidden until a new one is set.
    /// </summary>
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
        rewardTxt.Text = NameOf(item.Gift);
        rarityTxt.Text = LocalizationManager.GetText(RarityLook.NameOf(item.Rarity));
    }

    /// <summary>
    /// For avatars, frames and emoji the value picks an entry from a table; for the other kinds it
    /// is an amount and is written as a number.
    /// </summary>
    private static string NameOf(Gift gift) => gift._GiftType switch
    {
        GiftType.AvatarItem => ((ILookItem)IngameManager.instance.avatarConfigGame.GetAvatarItem(gift.Value)).Caption,
        GiftType.AvatarFrame => ((ILookItem)Catalogue.At(IngameManager.instance.avatarFrameConfigGame.avatarFrameItems, gift.Value)).Caption,
        GiftType.EmojiItem => LocalizationManager.GetText(Catalogue.At(Config.setEmojiItems, gift.Value).NameKey),
        _ => CommonHelper.CoinToString(gift.Value),
    };

    private void Draw(LootBoxItem item)
    {
        Write(item);
        var colour = RarityLook.Of(item.Rarity);
        circleImg.Stroke = new SolidColorBrush(colour);
        RarityLook.Paint(rewardImg, item.Rarity);
        RarityLook.Paint(duplicateImg, item.Rarity);
        // Common things glow at an opacity of 0.3, the rarer ones at 0.6.
        imageEffect.Fill = new SolidColorBrush(colour, item.Rarity == TitleRarity.Common ? Glow : 2 * Glow);
        duplicateImg.IsVisible = duplicateTransf.IsVisible = item.IsDuplicate;
        foreach (var (text, type) in new[] { (coinDuplicateTxt, GiftType.Coin), (gemDuplicateTxt, GiftType.Gem), (pigSkinDuplicateTxt, GiftType.PigSkin) })
        {
            // A currency that was not paid counts as 0 and its whole parent is hidden, not just
            // the text. With 500 coins and nothing else, only the coin entry shows.
            int amount = item.Duplicates.FirstOrDefault(d => d._GiftType == type)?.Value ?? 0;
            text.Text = "+" + CommonHelper.CoinToString(amount);
            ((Control)text.Parent!).IsVisible = amount > 0;
        }

        // Portraits and frames are drawn by the avatar control, everything else as a plain
        // picture.
        bool isWorn = item.Gift._GiftType is GiftType.AvatarItem or GiftType.AvatarFrame;
        (uIAvatar.IsVisible, thingImg.IsVisible) = (isWorn, !isWorn);
        if (isWorn)
        {
            uIAvatar.Init(item.Gift);
        }
        else
        {
            // The picture exists here: Show lets only items with IsShown through, and that demands
            // one for each kind except frames, which took the other branch.
            thingImg.Asset = GiftKind.Of(item.Gift._GiftType).Picture(item.Gift.Value);
        }
    }
}
