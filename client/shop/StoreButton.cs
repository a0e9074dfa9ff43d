using Avalonia;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>
/// Buys something for money: what it costs in the player's own money stands on it.
/// <code>buyBtn.Sell(pack.Id, pack.ProductType, "OpenBuyProduct");</code>
/// </summary>
public sealed class StoreButton : GameButton
{
    private const double PauseTime = 5;

    /// <summary>Why the store can't even be asked.</summary>
    private static readonly Dictionary<IAPBuyState, string> Refusals = new()
    {
        [IAPBuyState.InstanceNull] = "popup_error_occur",
        [IAPBuyState.UnInitialized] = "popup_error_occur",
        [IAPBuyState.ProductNull] = "popup_error_shopitem_invalid",
        [IAPBuyState.ProductNotAvailableToPurchase] = "popup_error_shopitem_unavailable",
    };

    private int item;
    private IAPProductType? product;
    private string tracked = "";
    private string? refusal;
    private double next;

    public StoreButton() => Click += (_, _) => PressBuy();

    /// <summary>After a purchase was begun the next has to wait some seconds.</summary>
    public bool IsPaced { get; set; }

    /// <summary>The key of the word before the price.</summary>
    public string? Word { get; set; }

    protected override Type StyleKeyOverride => typeof(GameButton);

    /// <param name="soldItem">Its number, which goes with the receipt.</param>
    /// <param name="trackedAs">What the begun purchase is counted as.</param>
    /// <param name="instead">The key of what is said when it can't be bought now.</param>
    public void Sell(int soldItem, IAPProductType soldProduct, string trackedAs, string? instead = null)
    {
        (item, product, tracked, refusal, IsEnabled) = (soldItem, soldProduct, trackedAs, instead, instead == null);
        ShowPrice();
    }

    protected override void OnAttachedToVisualTree(VisualTreeAttachmentEventArgs e)
    {
        base.OnAttachedToVisualTree(e);
        IAPManager.OnUpdateHasInit += ShowPrice;
        LocalizationManager.OnUpdateText += ShowPrice;
        ShowPrice();
    }

    protected override void OnDetachedFromVisualTree(VisualTreeAttachmentEventArgs e)
    {
        IAPManager.OnUpdateHasInit -= ShowPrice;
        LocalizationManager.OnUpdateText -= ShowPrice;
        base.OnDetachedFromVisualTree(e);
    }

    private void ShowPrice()
    {
        if (product is { } sold)
        {
            string? price = IAPManager.GetProduct(sold)?.Price;
            string? missing = refusal ?? (!IAPManager.HasInit ? "popup_shop_updating" : price == null ? "popup_shop_failtoupdate" : null);
            Content = missing != null ? LocalizationManager.GetText(missing) : Word != null ? $"{LocalizationManager.GetText(Word)} {price}" : price;
        }
    }

    private void PressBuy()
    {
        // Staff who look at the game as a player would pay, and nobody would get anything.
        if (product is not { } sold || LogInAsStrip.Explain())
        {
            return;
        }

        double now = Loop.Current.RealTime;
        if (IsPaced && now < next)
        {
            FloatingTextController.ShowFloatingText("popup_purchase_too_often");
            return;
        }

        next = now + PauseTime;
        var state = IAPManager.BuyProduct(item, sold);
        if (Refusals.TryGetValue(state, out string? why))
        {
            PopupManager.TellError(why);
        }
        else
        {
            FabricTrackingManager.CustomEvent(tracked, ("UserId", Me.UserId), ("ProductType", sold));
        }
    }
}
