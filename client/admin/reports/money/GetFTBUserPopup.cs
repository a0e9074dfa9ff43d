/*
 * Lists the gem packs a player has already bought and lets staff reset them one by one. A
 * successful reset takes the row out of the list at hand, without a new query.
 */
using System.Globalization;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>The gem packs that no longer bring a player the bonus of a first purchase.</summary>
public sealed class GetFTBUserPopup : AdminList<BoughtPackRow>
{
    public GetFTBUserPopup()
        : base("adtool_offers")
    {
        (NeedsArguments, Pause) = (true, 10);
        Query = () => About(new(AdminToolCommand.GetFTBUser));
        Read = BoughtPackRow.Read;
        Opens = static _ => { };
        RowButton = ("report_reset", PressReset);
        // The id is used as a position in the configured packs. If there is no pack at that
        // position, the bare number is shown.
        Columns =
        [
            new(2, Text(static r => Config.shopGemInAppPurchaseItems.ElementAtOrDefault(r.Id) is { } pack ? ProductNames.Of(pack.ProductType) : $"{r.Id}")) { Heading = "report_product" },
            new(1, Number(static r => r.IAPCount)) { Heading = "report_uses" },
        ];
    }

    /// <summary>
    /// Packs with a count of zero are dropped. A null answer stays null and does not turn into an
    /// empty list.
    /// </summary>
    protected override IEnumerable<BoughtPackRow>? RowsOf(CustomOperationResponse answer) => base.RowsOf(answer)?.Where(static r => r.IAPCount > 0);

    /// <summary>
    /// Shown is read only when Done runs, and ToArray finishes the filtering before TakeRows gets
    /// the rows.
    /// </summary>
    private void PressReset(BoughtPackRow row) => About(new(AdminToolCommand.ResetFTBUser)
    {
        [AdminKey.Selector] = row.Id,
        Asks = true,
        Success = "adtool_done",
        Failure = "adtool_failed",
        Done = () => TakeRows(Shown.Where(r => r.Id != row.Id).ToArray()),
    }).Run();
}
