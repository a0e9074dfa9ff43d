using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>What a store says of one of its products.</summary>
/// <param name="Price">As the player reads it.</param>
/// <param name="Amount">The same as a number, in that currency.</param>
public sealed record StoreProduct(string Id, string Price, decimal Amount, string Currency, bool IsAvailable = true);

/// <summary>Something that was paid for, or will be.</summary>
/// <param name="Id">Of the transaction: the store never gives it twice.</param>
/// <param name="Receipt">The store's proof, for the server. Empty while the money has not come.</param>
public sealed record StorePurchase(string Id, string ProductId, string Receipt)
{
    public bool IsDeferred => Receipt.Length == 0;
}

/// <summary>A store that takes money. It delivers each payment to its listener, and again in every run of the game until the listener has it safe.</summary>
public interface IStore
{
    /// <summary>Opens the store; its listener hears when that is done.</summary>
    void Open(IReadOnlyList<IAPProductItem> products, IStoreListener listener);

    /// <summary>None when the store doesn't know it.</summary>
    StoreProduct? Find(string productId);

    /// <summary>Asks the player for the money. The listener hears how it ended.</summary>
    void Buy(string productId);

    /// <summary>Delivers again what the listener has not taken yet.</summary>
    void Deliver();
}

public interface IStoreListener
{
    /// <summary>The reason that needs no words: the player did not want to pay.</summary>
    const string Cancelled = "UserCancelled";

    void OnInitialized();

    void OnInitializeFailed(string reason);

    /// <summary>True: it is safe, and the store may forget it.</summary>
    bool ProcessPurchase(StorePurchase purchase);

    /// <summary>No money was taken.</summary>
    void OnPurchaseFailed(string productId, string reason);
}
