namespace Velmora.Server;

/// <summary>
/// The tables that a feature has in the store: SQL in steps. A step that players may have is never changed: what is new is a further
/// step. The store counts the steps of each feature by itself, so their order is sure whoever adds one meanwhile. A step may use the
/// server's own tables, which are always there first, but none of another feature.
/// </summary>
/// <param name="Name">Under which the store counts its steps: never changed.</param>
public sealed record Schema(string Name, params string[] Steps)
{
    /// <summary>All features with tables, one line each.</summary>
    public static readonly Schema[] All =
    [
        Timetable.Tables,
        Tournaments.Tables,
        Closure.Tables,
        GiftCodes.Tables,
        Tally.Tables,
        ReceiptDesk.Tables,
        Feedback.Tables,
        Boards.Tables,
        Mail.Tables,
        Gifting.Tables,
        Reports.Tables,
        Identities.Tables,
        Deletions.Tables,
        News.Tables,
        ChatLog.Tables,
        Blocks.Tables,
        Bans.Tables,
        Corrections.Tables,
        Origins.Tables,
        Ticks.Tables,
        TopLists.Tables,
        LogReports.Tables,
        Retention.Tables,
    ];

    /// <summary>The server's own tables.</summary>
    internal static readonly string[] Core =
    [
        """
        CREATE TABLE account(
            id TEXT PRIMARY KEY,
            display_name TEXT NOT NULL,
            username TEXT UNIQUE COLLATE NOCASE,
            password BLOB,
            role INTEGER NOT NULL,
            coin INTEGER NOT NULL DEFAULT 0,
            gem INTEGER NOT NULL DEFAULT 0,
            pig_skin INTEGER NOT NULL DEFAULT 0,
            key INTEGER NOT NULL DEFAULT 0,
            trophy INTEGER NOT NULL DEFAULT 0,
            vip_coin INTEGER NOT NULL DEFAULT 0,
            vip_exp INTEGER NOT NULL DEFAULT 0,
            mmr INTEGER NOT NULL DEFAULT 0,
            ts_create INTEGER NOT NULL,
            ts_last_seen INTEGER NOT NULL
        ) WITHOUT ROWID;
        CREATE INDEX account_coin ON account(coin);
        CREATE INDEX account_mmr ON account(mmr);

        -- A key opens its account: only its hash is kept. Each device has its own.
        CREATE TABLE signing_key(
            hash BLOB PRIMARY KEY,
            account TEXT NOT NULL,
            device TEXT NOT NULL,
            ts_create INTEGER NOT NULL
        ) WITHOUT ROWID;
        CREATE INDEX signing_key_account ON signing_key(account);

        -- What else a feature keeps about a player.
        CREATE TABLE document(
            account TEXT NOT NULL,
            kind TEXT NOT NULL,
            json TEXT NOT NULL,
            PRIMARY KEY(account, kind)
        ) WITHOUT ROWID;

        -- Each change of a balance, a role and the like, with who made it and why.
        CREATE TABLE log(
            id INTEGER PRIMARY KEY,
            ts INTEGER NOT NULL,
            account TEXT NOT NULL,
            what TEXT NOT NULL,
            amount INTEGER NOT NULL,
            value INTEGER NOT NULL,
            reason TEXT NOT NULL,
            made_by TEXT
        );
        CREATE INDEX log_account ON log(account, what, id);
        """,
        """
        -- The log of each hand, packed; last_id is the hand before at the same table.
        CREATE TABLE hand(
            id INTEGER PRIMARY KEY,
            last_id INTEGER NOT NULL,
            ts INTEGER NOT NULL,
            json BLOB NOT NULL
        );
        CREATE INDEX hand_last ON hand(last_id);
        CREATE TABLE hand_player(
            account TEXT NOT NULL,
            hand INTEGER NOT NULL,
            PRIMARY KEY(account, hand)
        ) WITHOUT ROWID;
        """,

        // The name as players search for it: without accents and capitals.
        "ALTER TABLE account ADD COLUMN search_name TEXT NOT NULL DEFAULT ''",
        "CREATE TABLE schema(name TEXT PRIMARY KEY, version INTEGER NOT NULL) WITHOUT ROWID",
        "ALTER TABLE account ADD COLUMN event_item INTEGER NOT NULL DEFAULT 0",
        "CREATE INDEX account_search_name ON account(search_name)",
        "CREATE INDEX document_computer ON document(account) WHERE kind='computer'",
    ];
}
