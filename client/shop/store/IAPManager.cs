using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>How the start of a purchase went.</summary>
public enum IAPBuyState : int
{
    InstanceNull = 0,
    UnInitialized = 1,
    ProductNull = 2,

    /// <summary>Begun, or under way already.</summary>
    ProductPending = 3,
    ProductNotAvailableToPurchase = 4,
}

/// <summary>
/// Sells for money. A card shows what <see cref="GetProduct"/> says, anew at <see cref="OnUpdateHasInit"/>, and calls <see cref="BuyProduct"/>;
/// all that follows comes by itself, in this run of the game or in a later one.
/// </summary>
public sealed class IAPManager : IStoreListener
{
    private readonly IAPProductItem[] products = IAPProductItem.ReadAll(Content.Text(IAPProductItem.File) ?? "{}");
    private readonly IStore store;
    private readonly Redemption redemption = new();
    private readonly Receipts receipts;
    private bool isOpen;
    private bool hasInit;

    public IAPManager(IStore store)
    {
        this.store = store;
        receipts = new Receipts(products, store, redemption, Preferences.Current) { OnWait = static isWaiting => PopupManager.ShowLoadingWithoutAutoCancel(isWaiting) };
    }

    /// <summary>The store has opened: there are prices.</summary>
    public static event Action? OnUpdateHasInit;

    /// <summary>None outside a game.</summary>
    public static IAPManager? instance => GameManager.instance?.iapManager;

    public static bool HasInit => instance?.hasInit == true;

    /// <summary>
    /// False when the store has opened and takes money for nothing: then nothing leads to it. A store that is still opening may yet sell.
    /// </summary>
    public static bool IsSelling => !HasInit || Array.Exists(instance!.products, static p => instance!.store.Find(p.productId)?.IsAvailable == true);

    /// <summary>What the store sells, also while it isn't open; null for what it never sold.</summary>
    internal static IAPProductItem? Sold(IAPProductType type) => instance?.Find(type);

    /// <summary>None while the store isn't open, or when it doesn't know the product.</summary>
    public static StoreProduct? GetProduct(IAPProductType type) => HasInit && instance!.Find(type) is { } product ? instance.store.Find(product.productId) : null;

    /// <param name="id">The number of what is bought: of the gem pack, bundle, puzzle or chest (0 is all chests); 1 for what there is only once.</param>
    public static IAPBuyState BuyProduct(int id, IAPProductType type)
    {
        var state = instance == null ? IAPBuyState.InstanceNull : instance.Buy(id, type);
        if (state != IAPBuyState.ProductPending)
        {
            PopupManager.ShowLoading(false);
            FloatingTextController.ShowFloatingText("popup_purchase_product_not_available");
            FabricTrackingManager.LogPurchase(0, null, false, type.ToString(), null, null, instance == null ? "" : Data.applicationUser.UserId, state.ToString());
        }

        return state;
    }

    /// <summary>Sends what was paid for and has not come yet.</summary>
    public static void CheckOldReceipt() => instance?.receipts.CheckOldReceipt();

    /// <summary>Somebody has logged in: only then does the store open, or deliver what waited for him.</summary>
    public void OnLogin()
    {
        CheckOldReceipt();
        if (hasInit)
        {
            store.Deliver();
        }
        else if (!isOpen)
        {
            isOpen = true;
            store.Open(products, this);
        }
    }

    public void OnInitialized()
    {
        hasInit = true;
        OnUpdateHasInit?.Invoke();
        CheckOldReceipt();
    }

    public void OnInitializeFailed(string reason)
    {
        isOpen = false;
        Log.Warn($"The store does not open: {reason}");
    }

    public bool ProcessPurchase(StorePurchase purchase)
    {
        PopupManager.ShowLoading(false);
        if (Find(purchase.ProductId) is not { } product)
        {
            // Perhaps another version of the game knows it: the money is not thrown away.
            Log.Warn($"There is no product {purchase.ProductId}");
            return false;
        }

        if (purchase.IsDeferred)
        {
            receipts.Defer(product, purchase);
            FloatingTextController.ShowFloatingText("popup_purchase_your_transaction_is_under_processing");
            return false;
        }

        var delivery = receipts.TakePurchase(product, purchase);
        if (delivery == Delivery.Foreign)
        {
            FloatingTextController.ShowFloatingText("popup_purchase_product_invalid_user");
        }

        return delivery == Delivery.Kept;
    }

    public void OnPurchaseFailed(string productId, string reason)
    {
        PopupManager.ShowLoading(false);
        if (reason != IStoreListener.Cancelled)
        {
            FloatingTextController.ShowFloatingText("popup_purchase_product_not_available");
        }

        if (Find(productId) is { } product)
        {
            Log.Info($"{product.iapProductType} was not paid: {reason}");
            receipts.Drop(product);
            Reservations.Cancel(product, redemption.ItemOf(product) ?? 0);
        }
    }

    private IAPProductItem? Find(IAPProductType type) => Array.Find(products, p => p.iapProductType == type);

    private IAPProductItem? Find(string productId) => Array.Find(products, p => p.productId == productId);

    private IAPBuyState Buy(int id, IAPProductType type)
    {
        // Without a player who is logged in, nobody would get what was paid for.
        if (!hasInit || redemption.UserId.Length == 0)
        {
            return IAPBuyState.UnInitialized;
        }

        if (Find(type) is not { } product || store.Find(product.productId) is not { } sold)
        {
            return IAPBuyState.ProductNull;
        }

        if (!sold.IsAvailable)
        {
            return IAPBuyState.ProductNotAvailableToPurchase;
        }

        if (Reservations.AreFor(product))
        {
            Reservations.ReserveProduct(product, id, () => Pay(product, id));
        }
        else if (receipts.IsUnderWay(product, Data.UTCTimeMilliseconds))
        {
            PopupManager.ShowLoading(false);
            FloatingTextController.ShowFloatingText("popup_purchase_transaction_under_process");
        }
        else
        {
            Pay(product, id);
        }

        return IAPBuyState.ProductPending;
    }

    /// <summary>The player waits until the store has delivered, or has taken nothing.</summary>
    private void Pay(IAPProductItem product, int id)
    {
        PopupManager.ShowLoadingWithoutAutoCancel(true);
        receipts.Begin(product, id, Data.UTCTimeMilliseconds);
        store.Buy(product.productId);
    }
}

public sealed partial class GameManager
{
    public IAPManager iapManager { get; } = new(new TestStore(stage));
}
