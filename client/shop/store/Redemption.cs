/*
 * Sends a stored receipt to the server through the call for its product class, and turns the
 * answer into what the player sees. Send gives Redeem two callbacks: Decide ends the matter,
 * granted or refused, while Fail either reports silence, so that Receipts tries later, or repeats
 * the call after a short wait. A grant goes on to Grant, which shows the winnings, and TakeGoods,
 * which updates the offer's own state. A refusal shows its message and releases the reservation.
 */
using System.Globalization;
using Velmora.Protocol;
using Velmora.Runtime;
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>Brings receipts to the game server, each with the operation of its kind, and shows the player what came of it.</summary>
internal sealed class Redemption : IReceiptSender
{
    private static readonly Results Refusals = new()
    {
        [ShopErrorCode.IdInvalid] = Results.Toast("popup_error_iteminfo_incorrect"),
        [ShopErrorCode.ReceiptInvalid] = Results.Toast("popup_error_recipe_incorrect"),
        [ShopErrorCode.AlreadyPossess] = Results.Toast("popup_already_bought"),
        [ShopErrorCode.TransactionIsUnderProcess] = Results.Toast("popup_purchase_transaction_under_process"),
    };

    /// <summary>
    /// Payments whose failure the player has heard of. Receipts reads a new record from its notes
    /// for each try, but records compare by value, so the same payment is recognized.
    /// </summary>
    private readonly HashSet<ReceiptRecord> told = [];

    public string UserId => Me.UserId;

    /// <summary>
    /// Receipts asks this only when its own notes of a purchase are gone. Null, for none or several
    /// matches, leaves the payment with the store. A daily chest's number is its distance from
    /// _dailyChest099 plus one, so that type gives 1 and the next gives 2; _dailyChest499 is set
    /// apart as 0. The first offer and the weekly and monthly packs get 1, which Redeem does not
    /// send.
    /// </summary>
    public int? ItemOf(IAPProductItem product) => product.Class switch
    {
        PurchaseClass.GemPack => Single(Config.shopGemInAppPurchaseItems.Where(p => p.ProductType == product.iapProductType).Select(static p => p.Id)),
        PurchaseClass.SpecialBundle => Single(Config.specialBundleItems.Where(b => b.ProductId == product.productId).Select(static b => b.Id)),
        PurchaseClass.PuzzleBundle => Single(IngameManager.instance.puzzleConfigGame.PuzzleMiniGames.Where(p => p.ProductId == product.productId).Select(static p => p.Id)),
        PurchaseClass.DailyChest => product.iapProductType == IAPProductType._dailyChest499 ? 0 : product.iapProductType - IAPProductType._dailyChest099 + 1,
        _ => 1,
    };

    public void Send(IAPProductItem product, ReceiptRecord record, Action onDecided, Action onSilence)
    {
        Redeem(product.Class, record, Decide, Fail);

        void Decide(CustomOperationResponse answer)
        {
            // Receipts deletes its note here, before anything is shown: an exception while showing
            // the goods can't cause the receipt to be sent again.
            onDecided();
            if (answer.Result == 0)
            {
                Grant(product, record, answer);
                return;
            }

            Refusals.FollowAnswer(answer);
            // Gem packs and bundles have no case there, so nothing is sent for them.
            Reservations.Cancel(product, record.Id);
        }

        // Null means that no answer came, and Receipts asks again after its pause. Otherwise the
        // call was turned away as a repeat: then neither callback runs yet, so the receipt still
        // counts as in flight and Receipts can't send it a second time meanwhile.
        void Fail(CustomOperationResponse? doubled)
        {
            if (doubled == null)
            {
                // It is tried again and again: once is enough to know.
                if (told.Add(record))
                {
                    FloatingTextController.ShowFloatingText("popup_purchase_failed_to_authenticate");
                }

                onSilence();
                return;
            }

            // It went out a moment ago, and the link broke: it is no double tap.
            Loop.Current.Enter(async () =>
            {
                // Waits out the window, or the repeat would be turned away again.
                await Loop.Current.Delay(DoubleTaps.UsualWindow / 1000.0);
                Redeem(product.Class, record, Decide, Fail);
            });
        }
    }

    /// <summary>
    /// Names the buyer from the record, not whoever is logged in now, since a receipt may be sent
    /// again after a change of player.
    /// </summary>
    private static void Redeem(PurchaseClass purchase, ReceiptRecord record, AnswerCallback onAnswer, ErrorCallback onError)
    {
        // Never null here: Receipts passes on only records that hold a receipt.
        string receipt = record.Receipt!;
        switch (purchase)
        {
            case PurchaseClass.GemPack:
                Api.InAppPurchase(record.UserId, record.Id, receipt, onAnswer, onError);
                break;
            case PurchaseClass.SpecialBundle:
                Api.BuySpecialBundle(record.UserId, record.Id, receipt, onAnswer, onError);
                break;
            case PurchaseClass.PuzzleBundle:
                Api.BuyPuzzleBundle(record.UserId, record.Id, receipt, onAnswer, onError);
                break;
            case PurchaseClass.FirstOffer:
                Api.BuyFirstIAPOffer(record.UserId, receipt, onAnswer, onError);
                break;
            case PurchaseClass.WeeklyPack:
                Api.BuyWeeklyGemPack(record.UserId, receipt, onAnswer, onError);
                break;
            case PurchaseClass.MonthlyPack:
                Api.BuyMonthlyGemPack(record.UserId, receipt, onAnswer, onError);
                break;
            // Meant for the daily chest, but each class without a case above lands here too: a new
            // one needs its own case.
            default:
                Api.BuyDailySpecialItem(record.UserId, record.Id.ToString(CultureInfo.InvariantCulture), receipt, onAnswer, onError);
                break;
        }
    }

    /// <summary>Shows what was paid for, once it has come. Not to another player who may be logged in by now.</summary>
    private static void Grant(IAPProductItem product, ReceiptRecord record, CustomOperationResponse answer)
    {
        // Without the store's product there is no amount or currency to log, but the rest goes on
        // all the same.
        if (IAPManager.GetProduct(product.iapProductType) is { } sold)
        {
            FabricTrackingManager.LogPurchase(
                sold.Amount, sold.Currency, true, product.iapProductType.ToString(), null, record.Id.ToString(CultureInfo.InvariantCulture), Me.UserId, "");
        }

        FloatingTextController.ShowFloatingText(
            product.Class is PurchaseClass.SpecialBundle or PurchaseClass.FirstOffer or PurchaseClass.DailyChest ? "popup_bundles_purchase_successful" : "popup_purchase_successful");
        // From here on the answer changes the state of the player who is logged in, which must not
        // take in another buyer's goods.
        if (record.UserId != Me.UserId)
        {
            return;
        }

        // From the middle of what the player looks at.
        var from = PopupManager.currentPopup?.currencyEffectPoint ?? IngameManager.instance.hud;
        var won = IngameManager.instance.currencyManager.TakeWinnings(answer, from);
        TakeGoods(product, answer.ScriptData!);
        // Comes last, when the offer's state is up to date and its listeners have been told.
        won.Fly(from);
    }

    /// <summary>What the offer says of itself from now on.</summary>
    private static void TakeGoods(IAPProductItem product, CustomParameter answer)
    {
        // Where a guard fails, because the pack is not found or the answer lacks that part, the
        // old state stays. Bundles keep no state here.
        switch (product.Class)
        {
            case PurchaseClass.GemPack when Array.Find(Config.shopGemInAppPurchaseItems, p => p.ProductType == product.iapProductType) is { } pack:
                pack.IAPCount = answer.GetInt(Code.IAPCount);
                break;
            case PurchaseClass.FirstOffer:
                Me.FirstIAPOffer.isCanShowFirstIAPOffer = false;
                break;
            case PurchaseClass.WeeklyPack when answer.GetCustomParameters(Code.WeeklyGemPack) is { } weekly:
                TakePack(Me.WeeklyGemPack, weekly);
                break;
            case PurchaseClass.MonthlyPack when answer.GetCustomParameters(Code.MonthlyGemPack) is { } monthly:
                TakePack(Me.MonthlyGemPack, monthly);
                break;
            case PurchaseClass.DailyChest when answer.GetCustomParameters(Code.DailyChest) is { } chest:
                TakeChests(chest);
                break;
        }
    }

    /// <summary>
    /// The pack is changed in place, so whoever holds it sees the new values. The event follows the
    /// merge, because its handlers are given the pack to read.
    /// </summary>
    private static void TakePack(UserWeeklyMonthlyGemPack pack, CustomParameter told)
    {
        UserWeeklyMonthlyGemPack.Keys.Merge(pack, told.Parameters);
        pack.onUserWeeklyMonthlyGemPackChanged?.Invoke(pack);
    }

    private static void TakeChests(CustomParameter told)
    {
        string? id = told.GetString(PackKey.ItemId);
        // AllChests gives every chest the same time and status; any other id touches only the
        // chests that bear it. The copy lets a handler change the list during the loop.
        foreach (var chest in Me.userDailySpecialItem?.Where(c => id is DailySpecialItemConfig.AllChests || c.ID == id).ToArray() ?? [])
        {
            (chest.LastTimePurchase, chest.Status) = (told.GetLong(PackKey.ItemLastTimePurchase), told.GetString(PackKey.Status) ?? "None");
            chest.onUserDailySpecialItemChanged?.Invoke();
        }
    }

    /// <summary>
    /// Two are enough to tell one from several: [7] gives 7, while [] and [7, 9] give null.
    /// </summary>
    private static int? Single(IEnumerable<int> ids) => ids.Take(2).ToArray() is [var id] ? id : null;
}
