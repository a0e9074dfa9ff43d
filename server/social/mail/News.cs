using Microsoft.Data.Sqlite;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>A line of news. Those of another language are another line.</summary>
/// <param name="Ts">By the server's clock.</param>
/// <param name="Language">0 is Vietnamese, 1 English.</param>
/// <param name="EmojiSet">With <paramref name="Emoji"/>, what stands for the sender's portrait.</param>
internal sealed record NewsLine(long Id, long Ts, string Name, string Message, byte EmojiSet, byte Emoji, byte Language, bool IsRemoved)
{
    public static NewsLine Read(SqliteDataReader r) =>
        new(r.GetInt64(0), r.GetInt64(1), r.GetString(2), r.GetString(3), r.GetByte(4), r.GetByte(5), r.GetByte(6), r.GetBoolean(7));

    public object?[] ToRow() => [$"{Id}", Name, Message, EmojiSet, Emoji, Language, IsRemoved, Ts];
}

/// <summary>What the makers of the game tell everybody, in each language for itself.</summary>
public sealed class News : Feature
{
    public static readonly Schema Tables = new(
        "news",
        """
        -- ts is by the server's clock; language is 0 for Vietnamese and 1 for English.
        CREATE TABLE news(
            id INTEGER PRIMARY KEY AUTOINCREMENT,
            ts INTEGER NOT NULL,
            name TEXT NOT NULL,
            message TEXT NOT NULL,
            emoji_set INTEGER NOT NULL,
            emoji INTEGER NOT NULL,
            language INTEGER NOT NULL,
            is_removed INTEGER NOT NULL DEFAULT 0
        );
        """);

    private const int MostListed = 100;
    private const int MaxName = 50;
    private const int MaxMessage = 2000;
    private const string Columns = "SELECT id, ts, name, message, emoji_set, emoji, language, is_removed FROM news";

    /// <summary>How many lines of each language are sent at the login: what the player has not read yet shows at once.</summary>
    private const int ToldAtLogin = 10;

    public News(GameServer server)
        : base(server) => server.Post(() =>
        {
            if (!server.Store.First("SELECT 1 FROM news LIMIT 1", static _ => true))
            {
                Array.ForEach(FirstNews.Lines(server.Clock.Now), line => Keep(line));
            }
        });

    public override IReadOnlyList<Operation> Operations =>
    [
        // Players are told each line whether they read the news or not: only so their badge can count what is new in their language.
        new(OperationCode.SubscriberNews, static r => r.Answer()),
        new(OperationCode.UnsubscriberNews, static r => r.Answer()),
    ];

    public override IReadOnlyList<StaffCommand> StaffCommands =>
        [new(AdminToolCommand.AddNewsMessage, Add), new(AdminToolCommand.EditNewsMessage, Edit, UserRole.Administrator)];

    public override IReadOnlyList<ConsoleCommand> ConsoleCommands =>
        [new("news vi|en TEXT", "tell the players of a language something", words => words is ["vi" or "en", _, ..] ? Write(words[0] == "vi", string.Join(' ', words[1..])) : null)];

    /// <summary>The news comes after the answer to the login.</summary>
    public override void OnLogin(Account account, Dictionary<byte, object?> reply) => Server.Post(() => account.Raise(EventCode.OnNews, Rows(Newest(0, 2 * ToldAtLogin))));

    /// <summary>What is to be read now, the newest first.</summary>
    internal List<NewsLine> Newest(int skip, int limit) =>
        Server.Store.Read($"{Columns} WHERE NOT is_removed ORDER BY ts DESC, id DESC LIMIT ?1 OFFSET ?2", NewsLine.Read, Math.Clamp(limit, 0, MostListed), Math.Max(0, skip));

    private static Dictionary<byte, object?> Rows(IEnumerable<NewsLine> lines) => new() { [SocialKey.News] = lines.Select(static l => (object?)l.ToRow()).ToArray() };

    private long Keep(NewsLine line)
    {
        Server.Store.Write(
            "INSERT INTO news(ts, name, message, emoji_set, emoji, language) VALUES(?1, ?2, ?3, ?4, ?5, ?6)",
            line.Ts, line.Name, line.Message, line.EmojiSet, line.Emoji, line.Language);
        return Server.Store.First("SELECT last_insert_rowid()", static r => r.GetInt64(0));
    }

    private void Tell(long id) => Server.Raise(EventCode.OnNews, Rows([Server.Store.First($"{Columns} WHERE id=?1", NewsLine.Read, id)!]));

    private string Write(bool isVietnamese, string text)
    {
        var first = FirstNews.Lines(Server.Clock.Now)[isVietnamese ? 0 : 1];
        Tell(Keep(first with { Message = text }));
        return "It is out.";
    }

    private void Add(Request request)
    {
        foreach (object? row in request.Get<object?[]>(AdminKey.News))
        {
            if (row is not object?[] { Length: 5 } r || r[0] is not string { Length: <= MaxName } name || r[1] is not string { Length: <= MaxMessage } message
                || r[2] is not byte set || r[3] is not byte emoji || r[4] is not byte language)
            {
                throw Request.Malformed();
            }

            if (string.IsNullOrWhiteSpace(name) || string.IsNullOrWhiteSpace(message) || language > 1)
            {
                throw Staff.Invalid();
            }

            Tell(Keep(new(0, Server.Clock.Now, name, message, set, emoji, language, false)));
            Server.Accounts.Log(request.Account, "News", 0, language, message, request.Account);
        }

        request.Answer();
    }

    /// <summary>Each row is the whole line as it shall be, with its id at the end.</summary>
    private void Edit(Request request)
    {
        foreach (object? row in request.Get<object?[]>(AdminKey.News))
        {
            if (row is not object?[] { Length: 7 } r || r[0] is not string { Length: <= MaxName } name || r[1] is not string { Length: <= MaxMessage } message
                || r[2] is not byte set || r[3] is not byte emoji || r[4] is not byte language || r[5] is not bool isRemoved || !long.TryParse(r[6] as string, out long id))
            {
                throw Request.Malformed();
            }

            int changed = Server.Store.Write(
                "UPDATE news SET name=?2, message=?3, emoji_set=?4, emoji=?5, language=?6, is_removed=?7 WHERE id=?1", id, name, message, set, emoji, language, isRemoved);
            if (changed == 0)
            {
                throw new RefusedException(NotThere);
            }

            Tell(id);
        }

        request.Answer();
    }

    private const short NotThere = 1;
}
