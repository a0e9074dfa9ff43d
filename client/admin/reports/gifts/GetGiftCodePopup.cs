/*
 * Lists up to 1000 gift codes with their maker, dates, gifts and uses. Its row button does not
 * copy just one code: PressCopy gathers the whole batch from the rows in Shown, puts it on the
 * clipboard and tells the operator how many codes that were.
 */
using System.Globalization;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The gift codes and how often each was used.</summary>
public sealed class GetGiftCodePopup : AdminList<GiftCodeRow>
{
    public GetGiftCodePopup()
        : base("adtool_giftcodes")
    {
        Query = static () => new(AdminToolCommand.GetGiftCode) { [AdminKey.Limit] = 1000, [AdminKey.Skip] = 0 };
        Read = GiftCodeRow.Read;
        Pause = 5;
        // Rows open nothing; what can be done with a code goes through the row button.
        Opens = static _ => { };
        RowButton = ("report_copy_codes", PressCopy);
        // A code of type 0 gets an empty text in place of its type; other types are written as
        // plain numbers, the same in every culture.
        Columns =
        [
            new(2.2, Copy(static r => r.GiftCode), By(static r => r.UserIdCreated), Text(static r => r.Reason, "adtool_reason", lines: 2)) { Heading = "report_code" },
            new(2, Date(static r => r.TsCreated, AdminTime.Minute, "report_made"), Date(static r => r.TsStart, AdminTime.Minute, "report_since"), Date(static r => r.TsExpired, AdminTime.Minute, "report_until", "report_for_good")) { Heading = "report_time" },
            new(1.2, Currency(static r => r.Coin, static _ => CurrencyType.Coin), Currency(static r => r.Gem, static _ => CurrencyType.Gem), Currency(static r => r.PigSkin, static _ => CurrencyType.PigSkin)) { Heading = "report_gifts" },
            new(1.5, Number(static r => r.UsedCount), Text(static r => r.Type == 0 ? "" : r.Type.ToString(CultureInfo.InvariantCulture), "adtool_giftcode_type"), new NamesCell<GiftCodeRow>(static r => r.UserIds) { Lines = 3 }) { Heading = "report_uses" },
        ];
    }

    /// <summary>Copies the code with all that were made at once with it, a line for each.</summary>
    private void PressCopy(GiftCodeRow row)
    {
        // IsMadeWith of the pressed row decides what belongs to the batch. Only rows in Shown are
        // searched, so a code that is not among them is not copied.
        string[] codes = [.. Shown.Where(row.IsMadeWith).Select(static r => r.GiftCode)];
        // The break stands only between codes: three codes give three lines and no empty one at
        // the end.
        Device.Copy(this, string.Join('\n', codes));
        FloatingTextController.ShowFloatingText("report_copied_codes", ("count", codes.Length));
    }
}
