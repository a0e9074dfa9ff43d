/*
 * Shows up to 1000 changes of a player's tournament currencies, with the reader and columns of
 * MoneyLog.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>A player's chips and points in tournaments.</summary>
public sealed class GetTournamentCurrencyLogUserPopup : MoneyLog
{
    public GetTournamentCurrencyLogUserPopup()
        : base("adtool_tournament_log")
    {
        Query = () => About(new(AdminToolCommand.GetTournamentCurrencyLogUser) { [AdminKey.Limit] = 1000, [AdminKey.Skip] = 0 });
        // Each filter but the first keeps exactly one currency.
        Filters = [All, Of("report_chip", CurrencyType.Chip), Of("report_point", CurrencyType.Point)];
    }
}
