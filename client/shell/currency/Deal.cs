using Avalonia.Controls;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>
/// The one way to buy and to claim. The button that was pressed rests until there is an answer, what went wrong is told in words, the
/// answer's balances are stored, and what was won flies to its counter: from the button, unless the screen lets it fly itself.
/// <code>
/// Deal.Buy(buyBtn, CurrencyType.Gem, pack.Gem, (ok, error) => Api.BuyVipExpByGem(pack.Id, ok, error), won => won.Fly(picture));
/// Deal.Claim(claimBtn, (ok, error) => Api.ReceiveDailyCoinBonus(false, ok, error));
/// </code>
/// </summary>
public static class Deal
{
    /// <summary>Seconds until a request that came too soon after its like is sent again.</summary>
    private const double UntilNext = 0.25;

    /// <summary>By the currency of which there is too little.</summary>
    private static readonly Dictionary<CurrencyType, string> Lacking = new()
    {
        [CurrencyType.Coin] = "popup_general_insufficient_gold",
        [CurrencyType.Gem] = "popup_general_insufficient_gem",
        [CurrencyType.PigSkin] = "popup_general_insufficient_pigskin",
        [CurrencyType.Key] = "popup_general_insufficient_key",
        [CurrencyType.Trophy] = "popup_general_insufficient_trophy",
        [CurrencyType.VipCoin] = "popup_general_insufficient_vipcoin",
    };

    /// <summary>What the player is told when a purchase is refused. Two kinds of result codes say so; their numbers don't overlap.</summary>
    internal static readonly Results Sale = new()
    {
        [ShopErrorCode.UserNotEnoughGem] = Results.Toast(Lacking[CurrencyType.Gem]),
        [ShopErrorCode.UserNotEnoughPigSkin] = Results.Toast(Lacking[CurrencyType.PigSkin]),
        [ShopErrorCode.UserNotEnoughTrophy] = Results.Toast(Lacking[CurrencyType.Trophy]),
        [ShopErrorCode.UserNotEnoughVipCoin] = Results.Toast(Lacking[CurrencyType.VipCoin]),
        [PlayerInfomationErrorCode.UserNotEnoughtGem] = Results.Toast(Lacking[CurrencyType.Gem]),
        [PlayerInfomationErrorCode.UserNotEnoughtPigSkin] = Results.Toast(Lacking[CurrencyType.PigSkin]),
        [PlayerInfomationErrorCode.UserNotEnoughtKey] = Results.Toast(Lacking[CurrencyType.Key]),
    };

    /// <summary>What a price of the tables comes to for this player: in pig skins, hunters pay less.</summary>
    public static int PriceOf(CurrencyType currency, int price) =>
        currency == CurrencyType.PigSkin ? Config.GetChildHunterGuildItem(Me.UserHunterGuild.PigSkin).Discounted(price) : price;

    /// <summary>Whether the player has that much; if not, he is told.</summary>
    /// <param name="price">As the tables name it.</param>
    public static bool CanPay(CurrencyType currency, int price)
    {
        if (Balance.All[currency].Get(Me) >= PriceOf(currency, price))
        {
            return true;
        }

        FloatingTextController.ShowFloatingText(Lacking[currency]);
        return false;
    }

    /// <summary>Buys something, once the player has said yes. False when there is too little to pay with.</summary>
    /// <param name="pressed">The button, or whatever else shows where it comes from.</param>
    /// <param name="price">As the tables name it.</param>
    /// <param name="onWon">Lets fly what has come, and shows the rest of it. Also called when the screen has gone: the balances are stored by then.</param>
    /// <param name="refusals">For an operation with results of its own.</param>
    /// <param name="asked">The dialog in which the player has just said yes: it closes, and nothing more is asked.</param>
    public static bool Buy(
        Control pressed, CurrencyType currency, int price, SendOperation send, Action<Winnings>? onWon = null, Results? refusals = null, PopupBase? asked = null, Action? onCancel = null)
    {
        if (!CanPay(currency, price))
        {
            return false;
        }

        if (asked != null)
        {
            asked.Close();
            Pay();
        }
        else
        {
            ConfirmPrice(Named(currency, price), Pay, onCancel);
        }

        return true;

        void Pay() => Claim(pressed, send, onWon, refusals ?? Sale);
    }

    /// <summary>A price in words: 1,250 gems.</summary>
    /// <param name="price">As the tables name it.</param>
    public static string Named(CurrencyType currency, int price) => LocalizationManager.GetText($"price_{currency}", ("amount", $"{PriceOf(currency, price):N0}"));

    /// <summary>Asks whether the player wants it at this price, in words. If the operator has changed a table meanwhile, nothing is paid.</summary>
    public static void ConfirmPrice(string price, Action onAccept, Action? onCancel = null) =>
        PopupManager.Ask("popup_shop_purchase_confirm", AtThisPrice(onAccept, onCancel), onCancel: onCancel, values: ("price", price));

    /// <summary>What follows a yes to a question that names a price: nothing is paid when the operator has changed a table since it was asked.</summary>
    public static Action AtThisPrice(Action onAccept, Action? onCancel = null)
    {
        int known = ConfigManager.instance.Changes;
        return () =>
        {
            if (known == ConfigManager.instance.Changes)
            {
                onAccept();
                return;
            }

            onCancel?.Invoke();
            PopupManager.Tell("price_changed_txt");
        };
    }

    /// <summary>Takes what the player has earned.</summary>
    /// <param name="onFailure">Called after the player was told.</param>
    /// <inheritdoc cref="Buy"/>
    public static void Claim(Control pressed, SendOperation send, Action<Winnings>? onWon = null, Results? refusals = null, Action? onFailure = null)
    {
        var button = pressed as GameButton;
        if (button?.IsBusy == true)
        {
            return;
        }

        Rest(true);
        Winnings? won = null;
        (refusals ?? Results.Plain).Send(
            Send,
            _ => (onWon ?? (w => w.Fly(pressed)))(won!),
            () =>
            {
                Rest(false);
                won?.Store();
                onFailure?.Invoke();
            });

        void Send(AnswerCallback onAnswer, ErrorCallback onError) => send(
            answer =>
            {
                Rest(false);
                won = IngameManager.instance.currencyManager.TakeWinnings(answer, pressed);
                onAnswer(answer);
            },
            failed =>
            {
                if (failed == null || button == null)
                {
                    onError(failed);
                    return;
                }

                // The same was bought a moment ago. But its button could be pressed again, so this is no double tap: it only goes out a little later.
                Loop.Current.Enter(async () =>
                {
                    await Loop.Current.Delay(UntilNext);
                    Send(onAnswer, onError);
                });
            });

        void Rest(bool isBusy)
        {
            if (button != null)
            {
                button.IsBusy = isBusy;
            }
        }
    }
}
