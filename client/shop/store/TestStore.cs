using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>
/// Plays the store of a platform, without money. What was paid lies in a file of its own until the game has it safe; the game server's half of
/// the store signs the receipts. It is open where test identities are allowed.
/// </summary>
internal sealed class TestStore(Stage stage) : IStore
{
    private const string Currency = "USD";

    /// <summary>What is paid later is paid after a minute.</summary>
    private const long LaterTime = 60_000;
    private const double PauseTime = 5;

    private readonly PrivateFile file = new(Path.Combine(DataFolder.Root, "test-store.json"));
    private readonly HashSet<string> signing = [];

    /// <summary>The player knows that the money is on its way.</summary>
    private readonly HashSet<string> deferred = [];

    /// <summary>The game does not want them yet.</summary>
    private readonly HashSet<string> held = [];
    private List<Payment> payments = [];
    private IReadOnlyList<IAPProductItem> products = [];
    private IStoreListener listener = null!;
    private bool isWaiting;

    private static string UserId => Me.UserId;

    /// <summary>Only the buyer can have his receipts signed.</summary>
    private IEnumerable<Payment> Mine => payments.Where(static p => p.UserId == UserId);

    public void Open(IReadOnlyList<IAPProductItem> products, IStoreListener listener)
    {
        (this.products, this.listener) = (products, listener);
        try
        {
            payments = file.Read() is { } text ? JsonSerializer.Deserialize(text, PaymentJson.Default.ListPayment) ?? [] : [];
        }
        catch (Exception e) when (e is InvalidDataException or JsonException)
        {
            Log.Error(e, "The test store's payments");
            file.SetAside();
        }

        listener.OnInitialized();
        Deliver();
    }

    public StoreProduct? Find(string productId) => products.FirstOrDefault(p => p.productId == productId) is { } product
        ? new(productId, string.Create(CultureInfo.InvariantCulture, $"${product.Price:F2}"), product.Price, Currency, Data.HasTestIdentities)
        : null;

    public void Buy(string productId)
    {
        var (product, buyer) = (products.First(p => p.productId == productId), UserId);
        var (pay, payLater) = (Paying(false), Paying(true));
        stage.Top.Children.Add(new TestStoreView(product, Find(productId)!.Price, choice =>
            (choice switch { TestStoreChoice.Pay => pay, TestStoreChoice.Later => payLater, _ => Cancel })()));

        // The price stays, but the operator may put less into the pack while the window is open.
        Action Paying(bool isLater) => Deal.AtThisPrice(() => Pay(productId, buyer, isLater), Cancel);
        void Cancel() => listener.OnPurchaseFailed(productId, IStoreListener.Cancelled);
    }

    public void Deliver()
    {
        held.Clear();
        Settle();
    }

    /// <summary>From here on the money counts as taken.</summary>
    private void Pay(string productId, string buyer, bool isLater)
    {
        var payment = new Payment(Guid.NewGuid().ToString("N"), productId, buyer, CustomDateTime.CurrentMilliTimeUTC() + (isLater ? LaterTime : 0));
        payments.Add(payment);
        if (!Save())
        {
            payments.Remove(payment);
            listener.OnPurchaseFailed(productId, "The disk is full");
            return;
        }

        if (isLater)
        {
            Defer(payment);
        }

        Settle();
    }

    private void Defer(Payment payment)
    {
        if (deferred.Add(payment.Id))
        {
            listener.ProcessPurchase(new(payment.Id, payment.ProductId, ""));
        }
    }

    /// <summary>Delivers what is due, and looks again as long as there is more to come.</summary>
    private void Settle()
    {
        foreach (var payment in Mine.Where(p => p.TsPaid <= CustomDateTime.CurrentMilliTimeUTC() && !held.Contains(p.Id) && signing.Add(p.Id)).ToArray())
        {
            Loop.Current.Enter(() => Hand(payment));
        }

        if (!isWaiting && Mine.Any(p => !held.Contains(p.Id)))
        {
            isWaiting = true;
            Loop.Current.Start(LookAgain());
        }
    }

    private IEnumerable<Wait> LookAgain()
    {
        yield return Wait.Real(PauseTime);
        isWaiting = false;
        Settle();
    }

    private async void Hand(Payment payment)
    {
        try
        {
            var answer = await Sign(payment);
            if (payment.UserId != UserId)
            {
                // He has logged out meanwhile.
                return;
            }

            if (answer?.Error is { } refusal)
            {
                payments.Remove(payment);
                Save();
                listener.OnPurchaseFailed(payment.ProductId, refusal.ErrorMessage);
            }
            else if (answer?.Content?.TryGetProperty("Receipt", out var receipt) != true)
            {
                Defer(payment);
            }
            else if (listener.ProcessPurchase(new(payment.Id, payment.ProductId, receipt.GetString()!)))
            {
                payments.Remove(payment);
                Save();
            }
            else
            {
                held.Add(payment.Id);
            }
        }
        finally
        {
            signing.Remove(payment.Id);
        }
    }

    /// <summary>None while the server can't be asked.</summary>
    private static async Task<AWSManager.Packet?> Sign(Payment payment)
    {
        try
        {
            var order = new JsonObject { ["Transaction"] = payment.Id, ["Product"] = payment.ProductId };
            string answer = await AWSManager.Instance.SendRequestAsync($"StoreReceipt/{payment.UserId}", order.ToJsonString(), isShowLoading: false, retrialCount: 0, delayNextRequestTime: 0);
            return answer.Length > 0 ? AWSManager.Packet.Read(answer) : null;
        }
        catch (HttpRequestException e)
        {
            Log.Warn($"The test store can't reach the server: {e.Message}");
            return null;
        }
    }

    private bool Save()
    {
        try
        {
            file.Write(JsonSerializer.SerializeToUtf8Bytes(payments, PaymentJson.Default.ListPayment));
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error(e, "The test store's payments");
            return false;
        }
    }
}

/// <summary>A transaction that the game has not taken over yet.</summary>
/// <param name="TsPaid">By true UTC; what is paid later has a time to come.</param>
internal sealed record Payment(string Id, string ProductId, string UserId, long TsPaid);

[JsonSerializable(typeof(List<Payment>))]
internal sealed partial class PaymentJson : JsonSerializerContext;
