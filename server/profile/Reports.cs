/*
 * Stores what one player reports about another and lists it for the staff. Report checks a request
 * against its own fields, then the sender's reports of today, then a quota for the address, and
 * only then writes a row through KeepReport. The two staff commands read the same table, one row
 * by row and the other counted by player.
 */
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>What players tell the staff of each other.</summary>
internal sealed class Reports(GameServer server) : Feature(server)
{
    /// <summary>
    /// The index on made_by and ts serves the look-up of today's reports in Report. The one on ts
    /// and account holds both columns that the inner query of GetMostReported reads.
    /// </summary>
    public static readonly Schema Tables = new(
        "report",
        """
        -- account is who was reported, note is for the staff; ts is by the server's clock.
        CREATE TABLE report(
            id INTEGER PRIMARY KEY,
            account TEXT NOT NULL,
            type INTEGER NOT NULL,
            reason TEXT NOT NULL,
            note TEXT NOT NULL,
            made_by TEXT NOT NULL,
            ts INTEGER NOT NULL
        );
        CREATE INDEX report_account ON report(account, ts);
        CREATE INDEX report_made_by ON report(made_by, ts);
        """,
        "CREATE INDEX report_time ON report(ts, account)");

    private const int MostRows = 500;

    /// <summary>How many of the newest reports are counted to find who is reported most.</summary>
    private const int MostCounted = 20_000;

    private const int MostOfAddress = 20;

    private readonly Quota ofAddress = new(server.Time, MostOfAddress, TimeSpan.FromHours(1));

    public override IReadOnlyList<Operation> Operations => [new(OperationCode.ReportUser, Report)];

    public override IReadOnlyList<StaffCommand> StaffCommands =>
    [
        new(AdminToolCommand.GetAllReport, GetReports),
        new(AdminToolCommand.GetTopReport, GetMostReported),
    ];

    /// <summary>What the player has told of others still counts, but no longer says who it was.</summary>
    public override void OnGone(Account account)
    {
        // Reports about the account go with it. Those it made stay, so GetMostReported still
        // counts them for the players they are about.
        Server.Store.Write("DELETE FROM report WHERE account=?1", account.Id);
        Server.Store.Write("UPDATE report SET made_by='' WHERE made_by=?1", account.Id);
    }

    /// <summary>Five a day, and each player once: as the client counts them too. Who makes new accounts for more is held back by the address.</summary>
    private void Report(Request request)
    {
        var type = (ReportType)request.Get<byte>(ReportKey.Type);
        var (reason, note) = (request.Text(ReportKey.Reason, Constance.MAX_LENGTH_REPORT), request.Text(ReportKey.Note, Constance.MAX_LENGTH_REPORT));
        // The cast takes any byte, so IsDefined has to turn away numbers without a report type.
        // Players can't report themselves either.
        if (!Enum.IsDefined(type) || Server.Accounts.Find(request.PlayerId(ReportKey.UserId)) is not { } reported || reported == request.Account)
        {
            request.Answer((short)PlayerInfomationErrorCode.ItemInvalid);
            return;
        }

        string by = request.Account.Id;
        // Tomorrow less one day is the start of today, so the count begins anew at the server's
        // midnight.
        long today = Server.Clock.Tomorrow - Clock.Day;
        var told = Server.Store.Read("SELECT account FROM report WHERE made_by=?1 AND ts>=?2", static r => r.GetString(0), by, today);
        if (told.Count >= SharedRules.ReportsADay || told.Contains(reported.Id))
        {
            // A repeated report is named as such even if the day's number is used up too.
            request.Answer((short)(told.Contains(reported.Id) ? PlayerInfomationErrorCode.TimeInvalid : PlayerInfomationErrorCode.NoneLeftToday));
            return;
        }

        // Asked last, so that a request refused above takes nothing from the address's quota.
        if (!ofAddress.TryUse(Quota.PlaceOf(request.Session.Address)))
        {
            request.Answer((short)PlayerInfomationErrorCode.NoneLeftToday);
            return;
        }

        KeepReport(reported, type, reason.Trim(), note.Trim(), request.Account, Server.Clock.Now);
        request.Answer();
    }

    /// <summary>
    /// Checks no limits and takes the time as given: the caller answers for both.
    /// </summary>
    internal void KeepReport(Account reported, ReportType type, string reason, string note, Account by, long ts) => Server.Store.Write(
        "INSERT INTO report(account, type, reason, note, made_by, ts) VALUES(?1, ?2, ?3, ?4, ?5, ?6)", reported.Id, (int)type, reason, note, by.Id, ts);

    /// <summary>Of everybody, or about one player.</summary>
    private static void GetReports(Request request)
    {
        var subject = request.Subject();
        // Rows with the same ts come in the order of their id, the newest first. The subject's id
        // is bound as ?3, not put into the text.
        request.AnswerRows(
            MostRows,
            $"SELECT id, account, type, reason, note, made_by, ts FROM report {(subject == null ? "" : "WHERE account=?3")} ORDER BY ts DESC, id DESC",
            static r => new ReportRow($"{r.GetInt64(0)}", r.GetString(1), (ReportType)r.GetInt32(2), r.GetString(3), r.GetString(4), r.GetString(5), r.GetInt64(6)).Wire,
            subject?.Id);
    }

    /// <summary>
    /// The inner query cuts first and the outer one counts: a player with 30 reports, 10 of them
    /// among the newest 20,000, shows 10. Equal counts are sorted by account id.
    /// </summary>
    private static void GetMostReported(Request request) => request.AnswerRows(
        MostRows,
        "SELECT account, count(*) FROM (SELECT account FROM report ORDER BY ts DESC LIMIT ?3) GROUP BY account ORDER BY 2 DESC, 1",
        static r => new TopRow(r.GetString(0), r.GetInt64(1)).Wire,
        MostCounted);
}
