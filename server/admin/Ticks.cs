/*
 * Keeps at most one mark for each account, with who made it and when. Tick sets or clears the mark
 * of the player whom Staff.Target finds, and the other two commands tell whether one player is
 * marked or list the marks, the newest first. Computer players get a few marks through the outfit,
 * which writes by the same Write as the staff's command.
 */
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>Staff mark the players whom they want to keep an eye on.</summary>
internal sealed class Ticks(GameServer server) : Feature(server)
{
    public static readonly Schema Tables = new(
        "tick",
        """
        -- ts is by the server's clock.
        CREATE TABLE tick(
            account TEXT PRIMARY KEY,
            made_by TEXT NOT NULL,
            ts INTEGER NOT NULL
        ) WITHOUT ROWID;
        CREATE INDEX tick_ts ON tick(ts);
        """);

    private const int MostRows = 500;

    public override IReadOnlyList<Operation> Operations => [];

    public override IReadOnlyList<StaffCommand> StaffCommands =>
    [
        new(AdminToolCommand.TickUser, Tick),
        new(AdminToolCommand.GetTickUser, r => r.Answer(0, new() { [AdminKey.IsTicked] = IsTicked(Staff.Target(r)) })),
        new(AdminToolCommand.GetAllTickUser, static r => r.AnswerRows(
            MostRows, "SELECT account, made_by, ts FROM tick ORDER BY ts DESC", static r => new TickRow(r.GetString(0), r.GetString(1), r.GetInt64(2)).Wire)),
    ];

    /// <summary>A few computer players have caught somebody's eye.</summary>
    public override IReadOnlyList<Outfit> Outfits =>
    [
        new("ticks", (account, random) =>
        {
            // One in 40 is marked, at a time within the last 28 days. No staff member did it, so
            // made_by stays empty.
            if (random.Next(40) == 0)
            {
                Write(account, "", Server.Clock.Now - (long)(random.NextDouble() * 28 * Clock.Day));
            }
        }),
    ];

    public override void OnGone(Account account) => Remove(account);

    /// <summary>
    /// Only whether there is a row matters, so the query reads a constant.
    /// </summary>
    private bool IsTicked(Account account) => Server.Store.First("SELECT 1 FROM tick WHERE account=?1", static _ => true, account.Id);

    private void Tick(Request request)
    {
        // Both values are read before anything is deleted, so a request that lacks one of them
        // leaves the old mark alone.
        var (target, isTicked) = (Staff.Target(request), request.Get<bool>(AdminKey.IsTicked));
        Remove(target);
        if (isTicked)
        {
            Write(target, request.Account.Id, Server.Clock.Now);
        }

        // Logged with 1 for marking and 0 for clearing, even if the player was already so.
        Server.Accounts.Log(target, "Tick", 0, isTicked ? 1 : 0, "", request.Account);
        request.Answer();
    }

    /// <summary>
    /// The account is the primary key, so a second mark takes the place of the first, with its own
    /// maker and time.
    /// </summary>
    private void Write(Account account, string by, long ts) => Server.Store.Write("INSERT OR REPLACE INTO tick(account, made_by, ts) VALUES(?1, ?2, ?3)", account.Id, by, ts);

    private void Remove(Account account) => Server.Store.Write("DELETE FROM tick WHERE account=?1", account.Id);
}
