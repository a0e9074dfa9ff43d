using System.Text.Json;
using System.Text.Json.Serialization;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Brings receipts to the game server, which gives what was paid for.</summary>
public interface IReceiptSender
{
    /// <summary>The player who is logged in; empty for nobody.</summary>
    string UserId { get; }

    /// <summary>The number of what this product buys; none where it can be several things.</summary>
    int? ItemOf(IAPProductItem product);

    /// <summary>Calls back exactly once: when the server has decided, or when it could not be asked.</summary>
    void Send(IAPProductItem product, ReceiptRecord record, Action onDecided, Action onSilence);
}

/// <summary>What is kept of a purchase: who buys what since when, and once it is paid the store's proof.</summary>
/// <param name="TimeStamp">By the server's UTC.</param>
public sealed record ReceiptRecord(string UserId, int Id, long TimeStamp, string? Receipt = null);

/// <summary>What became of something that the store has delivered.</summary>
public enum Delivery
{
    /// <summary>Safe on the disk, or dealt with long ago.</summary>
    Kept,

    /// <summary>The store has to keep it for now.</summary>
    Later,

    /// <summary>Another player has paid for it.</summary>
    Foreign,
}

/// <summary>
/// The way of money from the store to the game server, which may be cut anywhere: by a crash, a dead link, another player's login. Each step is on
/// the disk before the one before it is forgotten. So a payment may reach the server twice, but is never lost; the server gives what was paid for
/// only once.
/// </summary>
public sealed class Receipts(IAPProductItem[] products, IStore store, IReceiptSender sender, Preferences notes)
{
    private const long UnderWay = 60_000;
    private const double Patience = 20;

    /// <summary>Until the server is asked again after it could not answer.</summary>
    private const double Pause = 60;
    private const int KnownCount = 50;
    private const string KnownKey = "CapturedTransactions";
    private const string Mark = "_DelayReceipt";
    private const string BuyerMark = "UserId_Purchasing";

    private readonly HashSet<string> inFlight = [];

    /// <summary>The server could not answer: the player knows, and does not wait for these any more.</summary>
    private readonly HashSet<string> late = [];
    private bool isRunning;
    private bool isWanted;
    private bool isResting;

    /// <summary>The player waits for the server, or no longer.</summary>
    public Action<bool>? OnWait { get; set; }

    /// <summary>A note of somebody's payment, among all that is kept on this device.</summary>
    public static bool IsNote(string key) => key == KnownKey || key.Contains(Mark, StringComparison.Ordinal) || key.StartsWith(BuyerMark, StringComparison.Ordinal);

    /// <summary>Something with this product has not ended, and began less than a minute ago.</summary>
    public bool IsUnderWay(IAPProductItem product, long now) =>
        (Read(PendingKey(product)) ?? Read(ReceiptKey(product))) is { } record && now - record.TimeStamp is >= 0 and < UnderWay;

    /// <summary>Notes who buys what, before the store is asked.</summary>
    public void Begin(IAPProductItem product, int id, long now)
    {
        Write(PendingKey(product), new(sender.UserId, id, now));
        notes.Set(BuyerKey(product), sender.UserId);
        notes.Save();
    }

    /// <summary>The store has taken no money.</summary>
    public void Drop(IAPProductItem product)
    {
        notes.Delete(PendingKey(product));
        ForgetBuyer(product);
        notes.Save();
    }

    /// <summary>It has to wait. What it is for is noted with the payment: meanwhile something else may be bought as the same product.</summary>
    public void Defer(IAPProductItem product, StorePurchase purchase)
    {
        if (!notes.Has(DeferredKey(purchase)) && Read(PendingKey(product)) is { } record)
        {
            Write(DeferredKey(purchase), record);
            notes.Save();
        }
    }

    /// <summary>Takes over what was paid. Only what is <see cref="Delivery.Kept"/> may the store forget.</summary>
    public Delivery TakePurchase(IAPProductItem product, StorePurchase purchase)
    {
        var known = Known();
        if (known.Contains(purchase.Id))
        {
            return Save();
        }

        if (sender.UserId.Length == 0)
        {
            return Delivery.Later;
        }

        // Another payment for the same thing is still on its way: this one would take its place.
        if (Read(ReceiptKey(product)) is { Receipt: { } })
        {
            Defer(product, purchase);
            CheckOldReceipt();
            return Delivery.Later;
        }

        var pending = Read(PendingKey(product));
        var record = Read(DeferredKey(purchase)) ?? pending;
        if (record == null)
        {
            if (notes.GetText(BuyerKey(product), sender.UserId) != sender.UserId)
            {
                return Delivery.Foreign;
            }

            // The notes are lost, the money must not be.
            if (sender.ItemOf(product) is not { } id)
            {
                return Delivery.Later;
            }

            record = new(sender.UserId, id, 0);
        }

        Write(ReceiptKey(product), record with { Receipt = purchase.Receipt });
        notes.Delete(DeferredKey(purchase));
        if (record == pending)
        {
            notes.Delete(PendingKey(product));
        }

        notes.Set(KnownKey, string.Join(' ', known.Append(purchase.Id).TakeLast(KnownCount)));
        var delivery = Save();
        CheckOldReceipt();
        return delivery;
    }

    /// <summary>Sends what lies here of the player who is logged in, one after the other. Call it as often as you like.</summary>
    public void CheckOldReceipt()
    {
        isWanted = true;
        if (!isRunning)
        {
            isRunning = true;
            Loop.Current.Start(SendAll());
        }
    }

    private IEnumerable<Wait> SendAll()
    {
        try
        {
            while (isWanted)
            {
                isWanted = false;
                foreach (var product in products)
                {
                    string key = ReceiptKey(product);
                    if (Read(key) is not { Receipt: { } } record || !inFlight.Add(key))
                    {
                        continue;
                    }

                    if (late.Contains(key))
                    {
                        Send(product, key, record);
                        continue;
                    }

                    OnWait?.Invoke(true);
                    Send(product, key, record);
                    double end = Loop.Current.RealTime + Patience;
                    yield return Wait.Until(() => !inFlight.Contains(key) || Loop.Current.RealTime > end);
                    OnWait?.Invoke(false);
                }
            }
        }
        finally
        {
            isRunning = false;
        }
    }

    private void Send(IAPProductItem product, string key, ReceiptRecord record)
    {
        try
        {
            sender.Send(product, record, () => Forget(product, key), () => Rest(key));
        }
        catch (Exception e)
        {
            Log.Error(e, $"The receipt for {product.iapProductType}");
            Rest(key);
        }
    }

    private void Rest(string key)
    {
        inFlight.Remove(key);
        late.Add(key);
        if (!isResting)
        {
            isResting = true;
            Loop.Current.Start(TryAgain());
        }
    }

    private IEnumerable<Wait> TryAgain()
    {
        yield return Wait.Real(Pause);
        isResting = false;
        CheckOldReceipt();
    }

    /// <summary>The server has decided. If this isn't kept it is asked again, and answers the same.</summary>
    private void Forget(IAPProductItem product, string key)
    {
        inFlight.Remove(key);
        late.Remove(key);
        notes.Delete(key);
        if (!notes.Has(PendingKey(product)))
        {
            ForgetBuyer(product);
        }

        notes.Save();

        // There is room for the next payment of that kind.
        Loop.Current.Post(store.Deliver);
    }

    private void ForgetBuyer(IAPProductItem product)
    {
        if (notes.GetText(BuyerKey(product)) == sender.UserId)
        {
            notes.Delete(BuyerKey(product));
        }
    }

    private Delivery Save() => notes.Save() ? Delivery.Kept : Delivery.Later;

    private string[] Known() => notes.GetText(KnownKey).Split(' ', StringSplitOptions.RemoveEmptyEntries);

    private void Write(string key, ReceiptRecord record) => notes.Set(key, JsonSerializer.Serialize(record, ReceiptJson.Default.ReceiptRecord));

    /// <summary>One that can't be read counts as none: the next is written over it.</summary>
    private ReceiptRecord? Read(string key)
    {
        try
        {
            return notes.GetText(key) is { Length: > 0 } text && JsonSerializer.Deserialize(text, ReceiptJson.Default.ReceiptRecord) is { UserId.Length: > 0 } record ? record : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    private string PendingKey(IAPProductItem product) => $"{sender.UserId}{Mark}{Tag(product)}Pending_{product.productId}";

    private string DeferredKey(StorePurchase purchase) => $"{sender.UserId}{Mark}Later_{purchase.Id}";

    private string ReceiptKey(IAPProductItem product) => $"{sender.UserId}{Mark}{Tag(product)}_{product.productId}";

    /// <summary>The player who bought the product last on this device.</summary>
    private static string BuyerKey(IAPProductItem product) => $"{BuyerMark}{product.productId}";

    private static string Tag(IAPProductItem product) => product.Class switch
    {
        PurchaseClass.SpecialBundle => "SpecialBundle",
        PurchaseClass.PuzzleBundle => "PuzzleBundle",
        PurchaseClass.FirstOffer => "FirstIAP",
        PurchaseClass.WeeklyPack => "WeeklyGemPack",
        PurchaseClass.MonthlyPack => "MonthlyGemPack",
        PurchaseClass.DailyChest => "DailySpecialItem",
        _ => "",
    };
}

[JsonSerializable(typeof(ReceiptRecord))]
internal sealed partial class ReceiptJson : JsonSerializerContext;
