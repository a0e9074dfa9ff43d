/*
 * Answers staff tools with pages of the log table: a player's balances, purchases and chips, what
 * staff have given, role changes, and who the staff are. Each command writes SQL whose own values
 * start at ?3, and AnswerRows adds LIMIT and OFFSET as ?1 and ?2. The currency lists share one
 * column order and one Reader, which has Reasons put coded reasons into words. Their queries name
 * the index they use, so the schema and the SQL here must change together.
 */
using System.Globalization;
using Microsoft.Data.Sqlite;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>What staff read in the log: where a player's money came from and went to, and what the staff itself has done.</summary>
internal sealed class LogReports(GameServer server) : Feature(server)
{
    /// <summary>
    /// SQLite refuses a statement with INDEXED BY when that index can't serve it, and a partial
    /// index serves only a query that repeats its condition. So a WHERE changed here must change in
    /// the query too. The first UPDATE turns 'CoinPack 3' with a negative amount into 'Buy CoinPack
    /// 3', which log_sale then covers; a second run would prefix it again, as it still matches
    /// '*Pack *'.
    /// </summary>
    public static readonly Schema Tables = new(
        "log_reports",
        """
        CREATE INDEX log_time ON log(account, ts);
        CREATE INDEX log_sale ON log(account, ts) WHERE reason GLOB 'Buy *';
        CREATE INDEX log_chip ON log(account, ts) WHERE what IN ('Chip', 'Point');
        CREATE INDEX log_staff ON log(ts, account) WHERE made_by IS NOT NULL;
        CREATE INDEX log_role ON log(ts) WHERE what='Role';
        CREATE INDEX account_role ON account(role) WHERE role<100;

        -- Sales were not told from gifts before.
        UPDATE log SET reason='Buy ' || reason WHERE amount<0 AND made_by IS NULL AND (reason GLOB '*Pack *' OR reason GLOB '*Shop *' OR reason GLOB 'EmojiSet *' OR reason GLOB 'GiftCard *'
            OR reason GLOB 'Pen *' OR reason IN ('DisplayName', 'LootBox', 'VipWheel', 'Piglet', 'PenRepair'));
        UPDATE log SET reason='Buy Store' WHERE reason='Store';
        """);

    private const int MostRows = 1000;
    /// <summary>
    /// The readers fetch by position, from 0 for amount to 6 for account, so a new column belongs
    /// at the end.
    /// </summary>
    private const string Columns = "SELECT amount, value, reason, what, ts, made_by, account FROM log";

    /// <summary>Energy comes back by itself, so its changes never add up.</summary>
    private static readonly string Balances = Names(Account.Currencies);
    private static readonly string Sold = Names([.. Account.Currencies, CurrencyType.Energy]);
    /// <summary>
    /// Must give the same names in the same order as the condition of log_chip.
    /// </summary>
    private static readonly string Chips = Names(CurrencyType.Chip, CurrencyType.Point);

    public override IReadOnlyList<Operation> Operations => [];

    public override IReadOnlyList<StaffCommand> StaffCommands =>
    [
        new(AdminToolCommand.GetCurrencyLogUser, GetCurrencyLog),
        new(AdminToolCommand.GetShopCurrencyLogUser, r => AnswerLog(r, $"{Columns} INDEXED BY log_sale WHERE account=?3 AND reason GLOB 'Buy *' AND ts>=?4 AND ts<?5 AND what IN ({Sold})")),
        new(AdminToolCommand.GetTournamentCurrencyLogUser, r => AnswerLog(r, $"{Columns} INDEXED BY log_chip WHERE account=?3 AND ts>=?4 AND ts<?5 AND what IN ({Chips})")),
        new(AdminToolCommand.GetAdminCurrencyLogUser, GetStaffCurrencyLog),
        new(AdminToolCommand.GetAdminUser, GetRoles),
        new(AdminToolCommand.GetAdminPlayer, GetStaff),
    ];

    private static string Names(params CurrencyType[] currencies) => string.Join(", ", currencies.Select(static c => $"'{c}'"));

    /// <summary>Of one month, or of all time when none is named.</summary>
    private void GetCurrencyLog(Request request)
    {
        string month = request.Get(AdminKey.Month, "");
        var start = DateTimeOffset.MinValue;
        // An empty month skips the parsing and leaves the earliest start. "2403" gives the first
        // of March 2024; AssumeUniversal makes that midnight UTC, whatever the server's time zone.
        if (month.Length > 0 && !DateTimeOffset.TryParseExact(month, "yyMM", CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal, out start))
        {
            throw Staff.Invalid();
        }

        // The end is exclusive, so an entry at midnight between two months belongs to the later
        // one only.
        AnswerLog(
            request,
            $"{Columns} INDEXED BY log_time WHERE account=?3 AND ts>=?4 AND ts<?5 AND what IN ({Balances})",
            start.ToUnixTimeMilliseconds(),
            month.Length > 0 ? start.AddMonths(1).ToUnixTimeMilliseconds() : long.MaxValue);
    }

    /// <summary>
    /// The SQL in rows must use ?3 for the player and ?4 and ?5 for the time, even where the
    /// defaults leave the time open. The id settles the order of entries with the same ts, which
    /// keeps pages from overlapping.
    /// </summary>
    private void AnswerLog(Request request, string rows, long from = long.MinValue, long to = long.MaxValue)
    {
        var read = Reader(request);
        request.AnswerRows(MostRows, $"{rows} ORDER BY ts DESC, id DESC", r => read(r).Wire, Staff.Target(request).Id, from, to);
    }

    private void GetStaffCurrencyLog(Request request)
    {
        var read = Reader(request);
        // Without a subject ?3 is null, and coalesce compares account with itself, which lets
        // everybody's rows through.
        request.AnswerRows(
            MostRows,
            $"{Columns} INDEXED BY log_staff WHERE made_by IS NOT NULL AND account=coalesce(?3, account) AND what IN ({Sold}, {Chips}) ORDER BY ts DESC, id DESC",
            r => new StaffCurrencyLogRow(read(r), r.GetString(5), r.GetString(6)).Wire,
            request.Subject()?.Id);
    }

    /// <summary>Staff read the log in their own language, but what one of them has written as it is.</summary>
    private Func<SqliteDataReader, CurrencyLogRow> Reader(Request request)
    {
        bool isEnglish = request.Account.Read(PlayerRecords.Profile).Language == (int)SystemLanguage.English;
        return r =>
        {
            var (amount, value, reason) = (r.GetInt64(0), r.GetInt64(1), r.GetString(2));
            // The row holds the change and the balance after it: amount -50 with value 150 gives
            // 200 before. Enum.Parse throws on a name that is no currency, such as 'Role', so each
            // query must filter what.
            return new(amount, value - amount, value, r.IsDBNull(5) ? Explain(reason, isEnglish) : reason, Enum.Parse<CurrencyType>(r.GetString(3)), r.GetInt64(4));
        };
    }

    /// <summary>Of what staff have given by a code or letter, the log has only its number: here it tells which one that is, and whose.</summary>
    private string Explain(string reason, bool isEnglish)
    {
        // Only two words, a known code and plain digits, get here past the test. All else goes to
        // Reasons.Read.
        if (reason.Split(' ') is not [(GiftCodes.Reason or StaffMail.Reason) and var code, var number] || !long.TryParse(number, NumberStyles.None, CultureInfo.InvariantCulture, out long id))
        {
            return Reasons.Read(reason, isEnglish);
        }

        var (name, by) = code == GiftCodes.Reason ? Server.Get<GiftCodes>().Named(id) : Server.Get<Mail>().Named(id);
        // No maker means the server's operator; a maker whose account isn't found is shown by id.
        string maker = string.IsNullOrEmpty(by) ? Reasons.Read("Console", isEnglish) : Server.Accounts.Find(by)?.DisplayName ?? by;
        // Write puts the name in as it is, where Read could take a word of it for a code. It has
        // no fallback, so both codes must be keys in Reasons.
        return Reasons.Write(code, isEnglish, name ?? number, maker);
    }

    /// <summary>
    /// For these entries value holds the number of the new role, not a balance.
    /// </summary>
    private static void GetRoles(Request request) => request.AnswerRows(
        MostRows,
        "SELECT account, coalesce(made_by, ''), value, reason, ts FROM log WHERE what='Role' ORDER BY ts DESC, id DESC",
        static r => new RoleRow(r.GetString(0), r.GetString(1), ((UserRole)r.GetInt32(2)).ToString(), r.GetString(3), r.GetInt64(4)).Wire);

    private static void GetStaff(Request request) => request.AnswerRows(
        MostRows, "SELECT id, role FROM account WHERE role<100 ORDER BY role, id", static r => new StaffMemberRow(r.GetString(0), ((UserRole)r.GetInt32(1)).ToString()).Wire);
}
