/*
 * Writes one balance of the player as text and rewrites it whenever the balance reports a change.
 * Attaching picks the balance and the user and starts listening; detaching ends that for the same
 * pair.
 */
using System.Globalization;
using Avalonia;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>What the player has of a currency, as a full number that follows every change: <c>&lt;c:ShowFullNumberCurrency Currency="Gem" /&gt;</c>.</summary>
public sealed class ShowFullNumberCurrency : ValueText
{
    public static readonly StyledProperty<CurrencyType> CurrencyProperty = AvaloniaProperty.Register<ShowFullNumberCurrency, CurrencyType>(nameof(Currency));
    private Balance? balance;
    private ApplicationUser? user;

    public CurrencyType Currency { get => GetValue(CurrencyProperty); set => SetValue(CurrencyProperty, value); }

    /// <summary>
    /// Empty until the first attach. The user and the balance are set together, so testing the user
    /// covers both.
    /// </summary>
    protected override string ValueToText() => user == null ? "" : balance!.Get(user).ToString("N0", CultureInfo.CurrentCulture);

    protected override void OnAttachedToVisualTree(VisualTreeAttachmentEventArgs e)
    {
        base.OnAttachedToVisualTree(e);
        (balance, user) = (Balance.All[Currency], Me);
        // Currency was read just before, so another value set later counts from the next attach.
        balance.Hear(user, Write);
        Write();
    }

    protected override void OnDetachedFromVisualTree(VisualTreeAttachmentEventArgs e)
    {
        base.OnDetachedFromVisualTree(e);
        balance!.Leave(user!, Write);
    }
}
