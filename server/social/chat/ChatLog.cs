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
        "CREATE INDEX chat_account ON chat(account)");

    private const long Memory = 30 * Clock.Day;

    private long? last;

    /// <summary>When the last line was written, in true UTC; 0 where there is none.</summary>
    public long Last => last ??= store.First("SELECT max(ts_send) FROM chat", static r => r.IsDBNull(0) ? 0 : r.GetInt64(0));

    /// <summary>The name of a new line. Two of the same moment, or after the clock was set back, still differ.</summary>
    public long Next()
    {
        last = Math.Max(Last + 1, clock.Utc);
        return Last;
    }

    public void Keep(string channel, ChatLine line, bool isHeld = false, bool isBadLanguage = false)
    {
        last = Math.Max(Last, line.TsSend);
        store.Write("DELETE FROM chat WHERE ts_send<?1", clock.Utc - Memory);
        store.Write(
            "INSERT INTO chat VALUES(?1, ?2, ?3, ?4, ?5, ?6, ?7, ?8, ?9, ?10, ?11, ?12)",
            line.TsSend, channel, line.UserId, line.DisplayName, (int)line.AvatarType, line.Avatar, line.VipExp, (int)line.Role, line.Text, line.English, isHeld, isBadLanguage);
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
