/*
 * Gives the currency logs a common reader, columns and filter builders. A subclass sets its own
 * Query and Filters in its constructor, which runs after this one, and builds the filters from All
 * and Of.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Where a player's money came from and went to.</summary>
public abstract class MoneyLog : AdminList<CurrencyLogRow>
{
    protected MoneyLog(string caption)
        : base(caption)
    {
        NeedsArguments = true;
        Read = CurrencyLogRow.Read;
        // Log rows have nothing behind them to open.
        Opens = static _ => { };
        Columns =
        [
            new(1.3, Currency(static r => r.Amount, static r => r.CurrencyType)) { Heading = "report_amount" },
            new(1.2, Number(static r => r.Before)) { Heading = "report_before" },
            new(1.2, Number(static r => r.After)) { Heading = "report_after" },
            new(3.2, Text(static r => r.Log, lines: 2)) { Heading = "adtool_reason" },
            new(1.6, Date(static r => r.TsCreate, AdminTime.Second)) { Heading = "report_time" },
        ];
    }

    /// <summary>
    /// One filter shared by all logs; it lets every row through.
    /// </summary>
    protected static ListFilter<CurrencyLogRow> All { get; } = new("report_all", static _ => true);

    /// <summary>
    /// Filters given as inner narrow the currency further; without them the array is empty.
    /// </summary>
    protected static ListFilter<CurrencyLogRow> Of(string caption, CurrencyType currency, params ListFilter<CurrencyLogRow>[] inner) => new(caption, r => r.CurrencyType == currency, inner);
}
