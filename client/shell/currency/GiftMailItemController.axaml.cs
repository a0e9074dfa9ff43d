using Avalonia.Controls;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>One reward: a currency with its amount, a portrait, a frame, a badge or a set of emoji. Without a picture to show, the cell is hidden.</summary>
public partial class GiftMailItemController : View
{
    public GiftMailItemController() => InitializeComponent();

    public Gift? Item
    {
        get;
        set
        {
            field = value;
            IsVisible = value != null && IsShown(value);
            OnChangeItem();
        }
    }

    /// <summary>Shows rewards side by side. A row keeps the cells that it doesn't need for the next time.</summary>
    public static void ShowAll(Panel row, IReadOnlyList<Gift> gifts)
    {
        while (row.Children.Count < gifts.Count)
        {
            row.Children.Add(new GiftMailItemController());
        }

        for (int i = 0; i < row.Children.Count; i++)
        {
            ((GiftMailItemController)row.Children[i]).Item = i < gifts.Count ? gifts[i] : null;
        }
    }

    protected override void OnEnabled() => OnChangeItem();

    /// <summary>A number outside its catalogue leads to the first frame, but to no portrait, badge or emoji.</summary>
    private static bool IsShown(Gift gift) =>
        GiftKind.All.TryGetValue(gift._GiftType, out var kind)
        && (kind.IsAmount ? gift.Value is not (0 or -1) : gift._GiftType == GiftType.AvatarFrame || kind.Picture(gift.Value) != null);

    private void OnChangeItem()
    {
        if (!IsLive || Item is not { } gift)
        {
            return;
        }

        var kind = GiftKind.Of(gift._GiftType);
        bool isWorn = gift._GiftType is GiftType.AvatarItem or GiftType.AvatarFrame;
        (currencyTransf.IsVisible, uIAvatar.IsVisible, thingImg.IsVisible) = (kind.IsAmount, isWorn, !kind.IsAmount && !isWorn);
        if (isWorn)
        {
            uIAvatar.Init(gift);
            return;
        }

        (kind.IsAmount ? currencyImg : thingImg).Asset = kind.Picture(gift.Value);
        currencyTxt.Text = CommonHelper.CoinToString(gift.Value);
    }
}
