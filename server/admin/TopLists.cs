/*
 * Answers staff with ranked lists of players, by balances, by values inside JSON documents and by
 * what was won in total. The totals live in tables of their own, which triggers on the log keep up
 * to date, so no method here adds to them. Each command is a query that Top puts together when the
 * list is made, and Balance is the short form for columns of the account table. PigSkinsOf and
 * CoinsOf read the same totals for one player.
 */
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>The players with most of something, for the staff. Each list is read by an index.</summary>
internal sealed class TopLists(GameServer server) : Feature(server)
{
    /// <summary>
    /// Each total is first summed from the log, and only then does its trigger begin to add, so no
    /// entry counts twice. Only amounts above 0 count: winning 100, losing 30 and winning 50 makes
    /// 150. SQLite uses an index on an expression only when the query has the same expression, so
    /// the json_extract texts and kinds here must match those in StaffCommands.
    /// </summary>
    public static readonly Schema Tables = new(
        "tops",
        """
        CREATE INDEX account_gem ON account(gem);
        CREATE INDEX account_pig_skin ON account(pig_skin);
        CREATE INDEX account_vip_exp ON account(vip_exp);
        CREATE INDEX document_guild ON document(json_extract(json, '$.GuildPigSkin'), account) WHERE kind='quest';
        CREATE INDEX document_spent ON document(json_extract(json, '$.SpendGem'), account) WHERE kind='achievement';

        -- All pig skins that a player has ever won.
        CREATE TABLE won_pig_skin(
            account TEXT PRIMARY KEY,
            amount INTEGER NOT NULL
        ) WITHOUT ROWID;
        CREATE INDEX won_pig_skin_amount ON won_pig_skin(amount);
        INSERT INTO won_pig_skin SELECT account, sum(amount) FROM log WHERE what='PigSkin' AND amount>0 GROUP BY account;
        CREATE TRIGGER log_pig_skin AFTER INSERT ON log WHEN new.what='PigSkin' AND new.amount>0
        BEGIN
            INSERT INTO won_pig_skin VALUES(new.account, new.amount) ON CONFLICT(account) DO UPDATE SET amount=amount+excluded.amount;
        END;
        """,
        """
        -- The same of coins: the log doesn't hold everything for ever. To add them up the log is read in its own order, which is far faster than by an index.
        CREATE TABLE won_coin(
            account TEXT PRIMARY KEY,
            amount INTEGER NOT NULL
        ) WITHOUT ROWID;
        INSERT INTO won_coin SELECT account, CAST(total(amount) AS INTEGER) FROM log NOT INDEXED WHERE what='Coin' AND amount>0 GROUP BY account;
        CREATE TRIGGER log_coin AFTER INSERT ON log WHEN new.what='Coin' AND new.amount>0
        BEGIN
            INSERT INTO won_coin VALUES(new.account, new.amount) ON CONFLICT(account) DO UPDATE SET amount=amount+excluded.amount;
        END;
        """);

    private const int MostRows = 500;

    public override IReadOnlyList<Operation> Operations => [];

    public override IReadOnlyList<StaffCommand> StaffCommands =>
    [
        Balance(AdminToolCommand.GetTopCoin, "coin"),
        Balance(AdminToolCommand.GetTopGem, "gem"),
        Balance(AdminToolCommand.GetTopPigSkin, "pig_skin"),
        Balance(AdminToolCommand.GetTopMMR, "mmr"),
        Balance(AdminToolCommand.GetTopVipExp, "vip_exp"),
        Top(AdminToolCommand.GetTopTotalPigSkin, "account", "amount", "won_pig_skin"),
        Top(AdminToolCommand.GetTopTHG, "account", "json_extract(json, '$.GuildPigSkin')", "document", "kind='quest' AND"),
        Top(AdminToolCommand.GetTopSpendGem, "account", "json_extract(json, '$.SpendGem')", "document", "kind='achievement' AND"),
    ];

    /// <summary>
    /// The triggers only add, so the totals of an account that is gone must be deleted here.
    /// </summary>
    public override void OnGone(Account account)
    {
        Server.Store.Write("DELETE FROM won_pig_skin WHERE account=?1", account.Id);
        Server.Store.Write("DELETE FROM won_coin WHERE account=?1", account.Id);
    }

    /// <summary>All pig skins that the player has ever won.</summary>
    public int PigSkinsOf(Account account) => (int)Math.Min(int.MaxValue, Won("won_pig_skin", account));

    /// <summary>All coins that the player has ever won.</summary>
    public long CoinsOf(Account account) => Won("won_coin", account);

    /// <summary>
    /// A table name can't be an SQL parameter. It comes only from the two methods above.
    /// </summary>
    private long Won(string table, Account account) => Server.Store.First($"SELECT amount FROM {table} WHERE account=?1", static r => r.GetInt64(0), account.Id);

    private static StaffCommand Balance(AdminToolCommand code, string column) => Top(code, "id", column, "account");

    /// <summary>
    /// A condition must end in AND, because the test of the score follows it directly:
    /// "kind='quest' AND" becomes "WHERE kind='quest' AND json_extract(...)&gt;0". That test also
    /// drops documents without the value, since NULL&gt;0 isn't true. All names are put into the
    /// text as they are, so they must be constants of the code.
    /// </summary>
    private static StaffCommand Top(AdminToolCommand code, string player, string score, string table, string condition = "") => new(code, r => r.AnswerRows(
        MostRows, $"SELECT {player}, {score} FROM {table} WHERE {condition} {score}>0 ORDER BY {score} DESC", static r => new TopRow(r.GetString(0), r.GetInt64(1)).Wire));
}
