/*
 * Lists up to 100 purchase receipts with the player, the product, the gems added and the outcome.
 * It can be opened with a player as its first argument or without one.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>The receipts that players have brought, or one of them.</summary>
public sealed class GetIAPReceiptPopup : AdminList<ReceiptRow>
{
    public GetIAPReceiptPopup()
        : base("adtool_receipts")
    {
        (UserIdAt, Pause) = (0, 10);
        Query = () => About(new(AdminToolCommand.GetIAPReceipt) { [AdminKey.Skip] = 0, [AdminKey.Limit] = 100 });
        Read = ReceiptRow.Read;
        Columns =
        [
            new(1.8, Player(static r => r.UserId)) { Heading = "adtool_player" },
            new(1.4, Text(static r => ProductNames.Of(r.Product)), Currency(static r => r.GemAdd, static _ => CurrencyType.Gem)) { Heading = "report_product" },
            new(2.6, Text(static r => r.Receipt), Word(Verdict)) { Heading = "report_receipt" },
            new(1.4, Date(static r => r.TsCreate, AdminTime.Minute)) { Heading = "report_time" },
        ];
    }

    /// <summary>
    /// The return code comes as text and is compared with the names of the ShopErrorCode members,
    /// so renaming a member changes what matches here. A code outside these three is shown as it
    /// came.
    /// </summary>
    private static string Verdict(ReceiptRow row) => row.ReturnCode switch
    {
        nameof(ShopErrorCode.Ok) => "report_paid_ok",
        nameof(ShopErrorCode.TransactionIsUnderProcess) => "report_paid_pending",
        nameof(ShopErrorCode.ReceiptInvalid) => "report_paid_invalid",
        var code => code,
    };
}
