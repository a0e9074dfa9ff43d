/*
 * Has the server hold an offer before money is asked for, and release it when the purchase comes
 * to nothing. AreFor tells which products need this. ReserveProduct sends the request for the
 * product's class, and its caller goes on through onHeld only if the server answers with result 0.
 * Cancel sends the matching release and does not follow up a failure.
 */
using System.Globalization;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Offers that can be bought only once, or once a day: the server holds them for the player while the store asks for the money.</summary>
internal static class Reservations
{
    private static readonly Results Refusals = new()
    {
        [ShopErrorCode.AlreadyPossess] = Results.Toast("popup_purchase_already_possess"),
        [ShopErrorCode.CannotBuy] = Results.Toast("popup_purchase_cannot_buy"),
        [ShopErrorCode.TransactionIsUnderProcess] = Results.Toast("popup_purchase_transaction_under_process"),
    };

    /// <summary>
    /// Relies on the order of PurchaseClass: FirstOffer and whatever is declared after it gets
    /// reserved. A new class that needs no reservation must stand before it.
    /// </summary>
    public static bool AreFor(IAPProductItem product) => product.Class >= PurchaseClass.FirstOffer;

    public static void ReserveProduct(IAPProductItem product, int id, Action onHeld)
    {
        switch (product.Class)
        {
            case PurchaseClass.FirstOffer:
                Api.PendingFirstIAPOffer(Me.UserId, answer => Take(answer, static last => Me.FirstIAPOffer.LastTimePurchase = last), Fail);
                break;
            case PurchaseClass.WeeklyPack:
                Api.PendingWeeklyGemPack(Me.UserId, answer => Take(answer, static last => Me.WeeklyGemPack.LastTimePurchase = last), Fail);
                break;
            case PurchaseClass.MonthlyPack:
                Api.PendingMonthlyGemPack(Me.UserId, answer => Take(answer, static last => Me.MonthlyGemPack.LastTimePurchase = last), Fail);
                break;
            // For the daily chest, which alone has to say which item is meant. Other classes would
            // land here too, so ask AreFor first.
            default:
                Api.PendingDailySpecialItem(Me.UserId, Text(id), answer => Take(answer, static _ => { }), Fail);
                break;
        }

        void Take(CustomOperationResponse answer, Action<long> noteLast)
        {
            if (answer.Result != 0)
            {
                Refusals.FollowAnswer(answer);
                return;
            }

            // The time is noted before onHeld, so that what follows already sees it; -1 stands for
            // an answer without one.
            noteLast(answer.ScriptData!.GetLong(PlayerParameterCode.LastTimePurchase, -1));
            onHeld();
        }

        // Silence and a call turned away as a repeat look the same to the player. As onHeld is not
        // called, the purchase ends here.
        static void Fail(CustomOperationResponse? doubled) => FloatingTextController.ShowFloatingText("popup_purchase_product_not_available");
    }

    /// <summary>Releases an offer that was not paid for. If this message is lost, the server releases the offer by itself.</summary>
    public static void Cancel(IAPProductItem product, int id)
    {
        // Classes without a reservation match no case, so callers need not ask AreFor first.
        switch (product.Class)
        {
            case PurchaseClass.FirstOffer:
                // Result 0 means that the offer was released and may be shown again; any other
                // answer hides it.
                Api.RemovePendingFirstIAPOffer(Me.UserId, static answer => Me.FirstIAPOffer.isCanShowFirstIAPOffer = answer.Result == 0, static _ => { });
                break;
            case PurchaseClass.WeeklyPack:
                Api.RemovePendingWeeklyGemPack(Me.UserId, Results.Silence, static _ => { });
                break;
            case PurchaseClass.MonthlyPack:
                Api.RemovePendingMonthlyGemPack(Me.UserId, Results.Silence, static _ => { });
                break;
            case PurchaseClass.DailyChest:
                Api.RemovePendingDailySpecialItem(Me.UserId, Text(id), Results.Silence, static _ => { });
                break;
        }
    }

    private static string Text(int id) => id.ToString(CultureInfo.InvariantCulture);
}
