using System.Globalization;
using Avalonia.Layout;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>What a set of emoji costs, with a button for each currency that buys it, or that the player has it.</summary>
public partial class EmojiPriceController : View
{
    public EmojiPriceController()
    {
        InitializeComponent();
        buyEmojiByGemBtn.Click += (_, _) => Buy(buyEmojiByGemBtn, CurrencyType.Gem);
        buyEmojiByPigSkinBtn.Click += (_, _) => Buy(buyEmojiByPigSkinBtn, CurrencyType.PigSkin);
    }

    public SetEmojiItem? Item
    {
        get;
        set
        {
            field = value;
            OnTexts();
        }
    }

    /// <summary>Whether the two prices stand side by side or one above the other.</summary>
    public Orientation Orientation { set => notOwnedEmojiBtnTransf.Orientation = value; }

    protected override void OnTexts()
    {
        if (Item is not { } set)
        {
            return;
        }

        (ownedEmojiBtnTransf.IsVisible, notOwnedEmojiBtnTransf.IsVisible) = (set.Owned, !set.Owned);
        Price(buyEmojiByGemBtn, CurrencyType.Gem);
        Price(buyEmojiByPigSkinBtn, CurrencyType.PigSkin);
    }

    private void Price(GameButton button, CurrencyType currency)
    {
        int price = Deal.PriceOf(currency, Item!.PriceIn(currency));
        button.IsVisible = price > 0;
        button.Content = price.ToString("N0", CultureInfo.CurrentCulture);
    }

    private void Buy(GameButton button, CurrencyType currency)
    {
        if (Item is not { Owned: false } set)
        {
            return;
        }

        Deal.Buy(button, currency, set.PriceIn(currency), (ok, error) => Api.BuyEmojiVer2(set.Id, currency, ok, error), won =>
        {
            set.Owned = true;
            OnTexts();
            won.Fly(this);
        });
    }
}
