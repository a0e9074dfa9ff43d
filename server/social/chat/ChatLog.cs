using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>What was said in the world, and everywhere what only its sender got to see: staff look through that.</summary>
internal sealed class ChatLog(Store store, Clock clock)
{
    public static readonly Schema Tables = new(
        "chat",
        """
        -- ts_send is true UTC and names the line. english is null for a line in one language; is_held: only the sender got it.
        CREATE TABLE chat(
            ts_send INTEGER PRIMARY KEY,
            channel TEXT NOT NULL,
            account TEXT NOT NULL,
            display_name TEXT NOT NULL,
            avatar_type INTEGER NOT NULL,
            avatar TEXT NOT NULL,
            vip_exp INTEGER NOT NULL,
            role INTEGER NOT NULL,
            message TEXT NOT NULL,
            english TEXT,
            is_held INTEGER NOT NULL,
            is_bad_language INTEGER NOT NULL
        )
        """,
        "CREATE INDEX chat_account ON chat(account)",
        """
        -- is_held is 1 where the sender's own game has refused the line, and 2 where the sender was muted.
        CREATE INDEX chat_held ON chat(ts_send) WHERE is_held;
        CREATE INDEX chat_held_of ON chat(account, is_held, is_bad_language) WHERE is_held;
        CREATE INDEX log_world_chat ON log(id) WHERE what='WorldChat';
        """);

    /// <summary>What the server's log calls it when staff close the world chat or open it again.</summary>
    public const string Closing = "WorldChat";

    /// <summary>?3 of the held lines: 0 is all, 1 those with bad language, 2 those that sell something.</summary>
    private const string Kind = "is_held AND (?3=0 OR (?3=1 AND is_bad_language) OR (?3=2 AND is_held=1 AND NOT is_bad_language))";
    private const string Columns = "SELECT account, channel, message, ts_send, is_bad_language, is_held=2 FROM chat";

    /// <summary>Lines that only their sender got to see, the newest first.</summary>
    public const string Held = $"{Columns} INDEXED BY chat_held WHERE {Kind} ORDER BY ts_send DESC";

    /// <summary>The same of player ?4.</summary>
    public const string HeldOf = $"{Columns} INDEXED BY chat_held_of WHERE account=?4 AND {Kind} ORDER BY ts_send DESC";

    /// <summary>The players with most of them.</summary>
    public const string MostHeld = $"SELECT account, count(*) FROM chat INDEXED BY chat_held_of WHERE {Kind} GROUP BY account ORDER BY 2 DESC, 1";

    private const long Memory = 30 * Clock.Day;

    private long? last;

    /// <summary>When the last line was written, in true UTC; 0 where there is none.</summary>
    public long Last => last ??= store.First("SELECT max(ts_send) FROM chat", static r => r.IsDBNull(0) ? 0 : r.GetInt64(0));

    /// <summary>How staff have left the world chat.</summary>
    public bool WasClosed => store.First("SELECT value FROM log INDEXED BY log_world_chat WHERE what='WorldChat' ORDER BY id DESC LIMIT 1", static r => r.GetBoolean(0));

    /// <summary>The name of a new line. Two of the same moment, or after the clock was set back, still differ.</summary>
    public long Next()
    {
        last = Math.Max(Last + 1, clock.Utc);
        return Last;
    }

    /// <summary>A name for a line that was written then, or a moment before.</summary>
    public long Free(long ts)
    {
        while (store.First("SELECT 1 FROM chat WHERE ts_send=?1", static _ => true, ts))
        {
            ts--;
        }

        return ts;
    }

    /// <param name="isMuted">It is held only because nobody is to read the sender.</param>
    public void KeepLine(string channel, ChatLine line, bool isHeld = false, bool isBadLanguage = false, bool isMuted = false)
    {
        last = Math.Max(Last, line.TsSend);
        if (clock.IsTrusted)
        {
            store.Write("DELETE FROM chat WHERE ts_send<?1", clock.Utc - Memory);
        }

        store.Write(
            "INSERT INTO chat VALUES(?1, ?2, ?3, ?4, ?5, ?6, ?7, ?8, ?9, ?10, ?11, ?12)",
            line.TsSend, channel, line.UserId, line.DisplayName, (int)line.AvatarType, line.Avatar, line.VipExp, (int)line.Role, line.Text, line.English, isMuted ? 2 : isHeld ? 1 : 0, isBadLanguage);
    }

    public void Forget(Account account) => store.Write("DELETE FROM chat WHERE account=?1", account.Id);

    /// <summary>Lines of the world as this player knows them, oldest first.</summary>
    /// <param name="skip">How many of the newest to pass over.</param>
    public IEnumerable<ChatLine> Read(string viewer, int skip, int limit) => store.Read(
        """
        SELECT ts_send, account, display_name, avatar_type, avatar, vip_exp, role, message, english FROM chat
        WHERE channel=?1 AND (NOT is_held OR account=?2) ORDER BY ts_send DESC LIMIT ?3 OFFSET ?4
        """,
        static r => new ChatLine(
            r.GetInt64(0), r.GetString(1), r.GetString(2), (UserAvatarType)r.GetInt32(3), r.GetString(4), r.GetInt32(5), (UserRole)r.GetInt32(6), r.GetString(7),
            r.IsDBNull(8) ? null : r.GetString(8)),
        ChatKey.World,
        viewer,
        limit,
        skip).AsEnumerable().Reverse();
}
