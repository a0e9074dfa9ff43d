/*
 * Shows either a player's purchases or the currency changes of one month, as the second argument
 * says. MoneyLog supplies reader and columns; this class adds the query, the caption and one
 * filter for each currency on offer.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>All changes of a month, or what was bought.</summary>
public sealed class GetCurrencyLogUserPopup : MoneyLog
{
    public GetCurrencyLogUserPopup()
        : base("adtool_currency_log")
    {
        // True asks for the shop log, which takes no month. False asks for the full log and sends
        // the third argument as the month, or an empty text if that is null.
        Query = () => Argument<bool>(1)
            ? About(new(AdminToolCommand.GetShopCurrencyLogUser) { [AdminKey.Limit] = 1000, [AdminKey.Skip] = 0 })
            : About(new(AdminToolCommand.GetCurrencyLogUser) { [AdminKey.Limit] = 1000, [AdminKey.Skip] = 0, [AdminKey.Month] = Argument<string>(2) ?? "" });
        // Only the rating filter has filters within it. They look for a fixed piece of text in the
        // log, with exact case, so they depend on the wording in which the log is written.
        Filters =
        [
            All,
            Of("currency_Coin", CurrencyType.Coin),
            Of("currency_Gem", CurrencyType.Gem),
            Of("currency_PigSkin", CurrencyType.PigSkin),
            Of("report_mmr", CurrencyType.MMR, All, Mode("playnow_cardcount_txt", "đếm lá"), Mode("playnow_classic_txt", "1 2 3 4")),
            Of("currency_VipExp", CurrencyType.VipExp),
            Of("currency_Key", CurrencyType.Key),
            Of("report_trophy", CurrencyType.Trophy),
            Of("report_vipcoin", CurrencyType.VipCoin),
        ];
    }

    protected override string Caption => Argument<bool>(1) ? "adtool_shop_log" : base.Caption;

    /// <summary>The log names the mode in its text.</summary>
    private static ListFilter<CurrencyLogRow> Mode(string caption, string name) => new(caption, r => r.Log.Contains(name, StringComparison.Ordinal));
}
