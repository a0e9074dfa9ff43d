/*
 * Stores letters with gifts and pays the gifts when the player takes them. Send and SendToAll
 * write a letter once through Keep, and Tell informs those who are online; the web route then
 * serves reading, taking and deleting through Answer. What a player has done with a letter stands
 * in mail_player, and the Mailbox query joins both tables, so each lookup for a player goes
 * through it. The listeners hold who is online from OnLogin to OnLeave. A letter has to be stored
 * before Tell, which reads it back.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>
/// Letters to the players, with gifts. Whoever owes a player something that no answer can bring sends it here: the gifts wait until they
/// are taken, and are paid once.
/// </summary>
public sealed class Mail(GameServer server) : Feature(server)
{
    /// <summary>
    /// A letter has one row however many get it; what differs by player is in mail_player. The ids
    /// only rise, thanks to AUTOINCREMENT, so ordering by id puts the newest first, and an id is
    /// not used again.
    /// </summary>
    public static readonly Schema Tables = new(
        "mail",
        """
        -- ts is by the server's clock; sender is empty for the game itself; replaces and gifts are lists in JSON.
        CREATE TABLE mail(
            id INTEGER PRIMARY KEY AUTOINCREMENT,
            ts INTEGER NOT NULL,
            sender TEXT NOT NULL,
            title TEXT NOT NULL,
            content TEXT NOT NULL,
            is_plain INTEGER NOT NULL,
            replaces TEXT NOT NULL,
            gifts TEXT NOT NULL,
            reason TEXT NOT NULL,
            is_for_all INTEGER NOT NULL
        );
        CREATE INDEX mail_for_all ON mail(ts) WHERE is_for_all;

        -- Who gets a mail. One for all has a row as soon as a player does something with it.
        CREATE TABLE mail_player(
            account TEXT NOT NULL,
            mail INTEGER NOT NULL,
            is_read INTEGER NOT NULL DEFAULT 0,
            is_received INTEGER NOT NULL DEFAULT 0,
            is_deleted INTEGER NOT NULL DEFAULT 0,
            PRIMARY KEY(account, mail)
        ) WITHOUT ROWID;
        CREATE INDEX mail_player_mail ON mail_player(mail);
        """,
        """
        -- Who of the staff has written it; empty for the game itself.
        ALTER TABLE mail ADD COLUMN made_by TEXT NOT NULL DEFAULT '';
        CREATE INDEX mail_made_by ON mail(id) WHERE made_by<>'';
        """);

    /// <summary>
    /// Upper bound for one page, and also for how many letters CheckNewMail looks at.
    /// </summary>
    private const int MostListed = 100;

    /// <summary>How many receivers of each mail are named to the staff.</summary>
    private const int MostNamed = 100;

    /// <summary>A mail for all goes to whoever was a player when it was written. Index and order are told: left to itself, SQLite reads everybody's mail.</summary>
    private const string Mailbox =
        """
        SELECT m.id, m.ts, m.sender, m.title, m.content, m.is_plain, m.replaces, m.gifts, m.reason, coalesce(p.is_read, 0), coalesce(p.is_received, 0)
        FROM (SELECT mail AS id FROM mail_player WHERE account=?1 UNION SELECT id FROM mail INDEXED BY mail_for_all WHERE is_for_all AND ts>=?2) mine
        CROSS JOIN mail m ON m.id=mine.id LEFT JOIN mail_player p ON p.account=?1 AND p.mail=m.id
        WHERE coalesce(p.is_deleted, 0)=0
        """;

    /// <summary>The players who are online, and whether their mailbox is open: then the letter itself is sent, otherwise a word that there is one.</summary>
    private readonly Dictionary<Account, bool> listeners = [];

    public override IReadOnlyList<Operation> Operations =>
    [
        new(OperationCode.SubscriberMail, r => Listen(r, isOpen: true)),
        new(OperationCode.UnsubscriberMail, r => Listen(r, isOpen: false)),
    ];

    public override IReadOnlyList<WebRoute> Routes => [new("Mail", Answer)];

    public override IReadOnlyList<StaffCommand> StaffCommands =>
    [
        new(AdminToolCommand.SendMail, r => StaffMail.Send(r, Server)),
        new(AdminToolCommand.GetHistorySendMail, GetSent),
    ];

    /// <summary>
    /// KIND is matched with the names of GiftType in ReadGift, and the number is an amount or an
    /// id, depending on the kind.
    /// </summary>
    public override IReadOnlyList<ConsoleCommand> ConsoleCommands =>
        [new("mail PLAYER|all [KIND:N ...] TEXT", "write to a player or to all, with gifts as coin:5000 or avatarframe:3", Write)];

    /// <summary>Sends a letter to some players. Computer players never look for their mail: they have at once what the game sends them.</summary>
    public void Send(Letter letter, params IEnumerable<Account> players)
    {
        var company = Server.Get<Tables>().Computers;
        // Under true stand those who get a letter, under false the computer players who are paid
        // at once. A letter written by staff goes to computer players as a letter too. Distinct is
        // needed because a player named twice would break the primary key of mail_player.
        var readers = players.Distinct().ToLookup(p => letter.MadeBy != null || !company.Has(p));
        foreach (var computer in readers[false])
        {
            Server.Get<Gifts>().Give(computer, letter.Gifts, letter.Reason);
        }

        // Nothing is stored if only computer players are meant, so no letter is left without a
        // receiver. The 0 is not used then, as the loop below has nobody to go through.
        long id = readers[true].Any() ? Keep(letter, isForAll: false) : 0;
        foreach (var player in readers[true])
        {
            // Comes before Tell: the letter belongs to the player only through this row, and Find
            // would not see it otherwise.
            Server.Store.Write("INSERT INTO mail_player(account, mail) VALUES(?1, ?2)", player.Id, id);
            Tell(player, id);
        }
    }

    /// <summary>Sends a letter to everybody who is a player by now.</summary>
    public void SendToAll(Letter letter)
    {
        // No rows are written for the players. The Mailbox query finds the letter by its time, if
        // it is not older than the account.
        long id = Keep(letter, isForAll: true);
        // Only for those online; the others find the letter when they next ask for their mail.
        foreach (var player in listeners.Keys)
        {
            Tell(player, id);
        }
    }

    /// <summary>
    /// This part of the server is the last one to hear of a login: what the others write to the player meanwhile is found by the client, which
    /// asks for its mail next.
    /// </summary>
    public override void OnLogin(Account account, Dictionary<byte, object?> reply)
    {
        if (!account.Read(MailRecord.Document).IsWelcome)
        {
            // Set before sending, so that a login after a failure does not bring the gifts a
            // second time.
            account.Edit(MailRecord.Document).IsWelcome = true;
            Send(Welcome, account);
        }

        // Comes after the welcome letter, so at a first login Tell finds no listener and stays
        // silent. The mailbox counts as closed until the client subscribes.
        listeners[account] = false;
    }

    /// <summary>
    /// From now on Tell passes over the player, and letters just wait in the table.
    /// </summary>
    public override void OnLeave(Account account) => listeners.Remove(account);

    /// <summary>What staff have given stays, and to whom: as in the log.</summary>
    public override void OnGone(Account account) => Server.Store.Write(
        "DELETE FROM mail_player WHERE account=?1 AND NOT EXISTS (SELECT 1 FROM mail WHERE id=mail_player.mail AND made_by<>'' AND NOT is_for_all)", account.Id);

    /// <summary>What a letter of the staff is called, and who made it.</summary>
    public (string Title, string By) Named(long id) => Server.Store.First("SELECT title, made_by FROM mail WHERE id=?1", static r => (r.GetString(0), r.GetString(1)), id);

    private static Letter Welcome => new("mailbox_welcome_title", "mailbox_welcome_context", "Welcome")
    {
        Gifts = [new(GiftType.Coin, 50_000), new(GiftType.Gem, 20), new(GiftType.Key, 3), new(GiftType.AvatarItem, OwnedRecord.FreePortraits)],
    };

    /// <summary>
    /// Reads by place, so the Mailbox query and the one in GetSent have to begin with the same
    /// eleven columns in the same order.
    /// </summary>
    private static MailRow Row(Microsoft.Data.Sqlite.SqliteDataReader r) => new(
        r.GetInt64(0), r.GetInt64(1), r.GetString(2), r.GetString(3), r.GetString(4), r.GetBoolean(5), r.GetString(6), r.GetString(7), r.GetString(8), r.GetBoolean(9),

        // Without gifts there is nothing to wait for: such a letter can be thrown away at once.
        r.GetBoolean(10) || r.GetString(7) == "[]");

    /// <summary>
    /// Closing keeps the player in the list with false, so that the short notice still arrives.
    /// </summary>
    private void Listen(Request request, bool isOpen)
    {
        listeners[request.Account] = isOpen;
        request.Answer();
    }

    /// <summary>What the staff has sent.</summary>
    private void GetSent(Request request)
    {
        var (skip, limit) = request.Page(MostListed);
        // The two zeros hold the places of is_read and is_received, which Row expects but which
        // have no meaning without a player. The columns after them are read here.
        var mails = Server.Store.Read(
            "SELECT id, ts, sender, title, content, is_plain, replaces, gifts, reason, 0, 0, is_for_all, made_by FROM mail WHERE made_by<>'' ORDER BY id DESC LIMIT ?1 OFFSET ?2",
            static r => (Mail: Row(r), IsForAll: r.GetBoolean(11), By: r.GetString(12)), limit, skip);
        // A letter for all names no receivers: its rows in mail_player show who has done something
        // with it, not who got it.
        request.AnswerRows(mails.Select(m => new SentMailRow(
            m.Mail.Sender,
            m.IsForAll ? [] : [.. Server.Store.Read("SELECT account FROM mail_player WHERE mail=?1 LIMIT ?2", static r => r.GetString(0), m.Mail.Id, MostNamed)],
            !m.Mail.IsPlain, m.Mail.Ts, m.Mail.Content, m.Mail.Title, m.Mail.GiftList, m.Mail.ReplacePairs, m.By, m.IsForAll).Wire));
    }

    /// <summary>
    /// Writes the letter itself and returns its id. Who gets it is settled by the caller, or by the
    /// mark for all.
    /// </summary>
    private long Keep(Letter letter, bool isForAll)
    {
        // An amount of 0 or less is dropped only for a currency: 0 coins vanish. For other kinds
        // the value need not be an amount, so a 0 stays.
        var gifts = letter.Gifts.Where(static g => g._GiftType.Currency() == null || g.Value > 0);
        Server.Store.Write(
            """
            INSERT INTO mail(ts, sender, title, content, is_plain, replaces, gifts, reason, is_for_all, made_by)
            VALUES(?1, ?2, ?3, ?4, ?5, ?6, ?7, ?8, ?9, ?10)
            """,
            Server.Clock.Now, letter.By?.Id ?? "", letter.Title, letter.Content, letter.IsPlain, MailRow.Write(letter.Replaces), MailRow.Write(gifts), letter.Reason, isForAll,
            letter.MadeBy?.Id ?? "");
        // Gives the id of the last row inserted on this connection, so no other insert may come
        // between the two statements.
        return Server.Store.First("SELECT last_insert_rowid()", static r => r.GetInt64(0));
    }

    /// <summary>
    /// Does one of three things: nothing for a player who is not online, a bare notice if the
    /// mailbox is closed, the whole letter if it is open.
    /// </summary>
    private void Tell(Account player, long id)
    {
        if (!listeners.TryGetValue(player, out bool isOpen))
        {
            return;
        }

        if (!isOpen)
        {
            player.Raise(EventCode.OnReceiveMailPing, []);
            return;
        }

        // Cannot be null as long as the letter was stored for this player first, which both
        // callers see to.
        var mail = Find(player, id)!;
        // A list without names, so the order of the values is fixed. Gifts go out as pairs of kind
        // and value, and the replacements as strings that each hold a small JSON list.
        player.Raise(EventCode.OnReceiveMail, new()
        {
            [SocialKey.Mail] = new object?[]
            {
                Text(mail.Id), mail.Sender, mail.IsRead, false, mail.IsReceived, mail.Ts, mail.Content,
                mail.GiftList.Select(static g => (object?)new object?[] { (byte)g._GiftType, g.Value }).ToArray(), mail.Title, !mail.IsPlain, mail.ReplaceList.Cast<object?>().ToArray(),
            },
        });
    }

    /// <summary>Letters with gifts to take come first, and then the newest: clients ask for the first ones only.</summary>
    private List<MailRow> List(Account player, int skip, int limit) =>
        Server.Store.Read($"{Mailbox} ORDER BY (m.gifts<>'[]' AND coalesce(p.is_received, 0)=0) DESC, m.id DESC LIMIT ?3 OFFSET ?4", Row, player.Id, player.TsCreate, Math.Clamp(limit, 0, MostListed), Math.Max(0, skip));

    /// <summary>
    /// Uses the conditions of the mailbox, so a letter of somebody else or a deleted one is not
    /// found even if its id is right.
    /// </summary>
    private MailRow? Find(Account player, long id) => Server.Store.First($"{Mailbox} AND m.id=?3", Row, player.Id, player.TsCreate, id);

    /// <summary>
    /// Also the check that the letter belongs to the player: reading, taking and deleting get their
    /// letter from here.
    /// </summary>
    private MailRow Asked(WebCall call) => Find(call.Player, Number(call, "mailId")) ?? throw new WebException(1, "MailNotExists");

    /// <summary>
    /// Takes digits alone: "-5", " 7" or a number too big for a long gives 0. As an id, 0 matches
    /// no letter, since SQLite counts from 1; as a limit it gives an empty page of letters.
    /// </summary>
    private static long Number(WebCall call, string name) => long.TryParse(call.Text(name), NumberStyles.None, CultureInfo.InvariantCulture, out long number) ? number : 0;

    private static string Text(long number) => number.ToString(CultureInfo.InvariantCulture);

    /// <summary>
    /// One web route for several questions, told apart by ParameterCode. Refusals leave as a
    /// WebException with a number and a word.
    /// </summary>
    private JsonNode? Answer(WebCall call)
    {
        string asked = call.Text("ParameterCode");
        // CheckNewMail answers with the text "True" or "False", not with a JSON boolean.
        // DeleteMail takes only letters whose gifts were received, so that nobody throws gifts
        // away; Row counts a letter without gifts as received, and it passes.
        var answer = asked switch
        {
            "CheckNewMail" => new() { ["hasMail"] = List(call.Player, 0, MostListed).Exists(static m => !m.IsRead || !m.IsReceived).ToString() },
            "GetPlayerMail" => new() { ["mailObjs"] = new JsonArray([.. List(call.Player, (int)Number(call, "skip"), (int)Number(call, "limit")).Select(Write)]) },
            "ReadMail" => Mark(call.Player, Asked(call), "is_read"),
            "ReceiveMail" => Receive(call.Player, Asked(call)),
            "GetListNews" => new() { ["Results"] = new JsonArray([.. Server.Get<News>().Newest((int)Number(call, "skip"), (int)Number(call, "limit")).Select(Write)]) },
            "DeleteMail" => Asked(call) is { IsReceived: true } mail ? Mark(call.Player, mail, "is_deleted") : throw new WebException(2, "MailNotReceived"),
            _ => throw new WebException(1, "ParameterCodeInvalid"),
        };
        // The code is repeated in the answer, whichever branch has made it.
        answer["ParameterCode"] = asked;
        return answer;
    }

    /// <param name="what">The name of a column, never anything from outside.</param>
    private JsonObject Mark(Account player, MailRow mail, string what)
    {
        // A letter for all has no row for the player until now, so this inserts one. If there is a
        // row, only the named column changes: marking a letter as deleted leaves is_read and
        // is_received as they were.
        Server.Store.Write($"INSERT INTO mail_player(account, mail, {what}) VALUES(?1, ?2, 1) ON CONFLICT DO UPDATE SET {what}=1", player.Id, mail.Id);
        return [];
    }

    /// <summary>Pays the gifts once; whoever asks again, since the answer was lost, is told the same.</summary>
    private JsonObject Receive(Account player, MailRow mail)
    {
        var gifts = mail.GiftList;
        // Only the payment depends on this. The answer below is built in both cases, from what the
        // player owns now.
        if (!mail.IsReceived)
        {
            // Marked before paying, so that a failure in between cannot lead to a second payment.
            Mark(player, mail, "is_received");
            // Letters of the staff share one reason, so the id is added to tell them apart in the
            // log. The reasons of other letters are used as they are, for instance "Welcome".
            Server.Get<Gifts>().Give(player, gifts, mail.Reason == StaffMail.Reason ? $"{mail.Reason} {mail.Id}" : mail.Reason);
        }

        var kinds = gifts.Select(static g => g._GiftType).ToHashSet();
        // Names the currencies of this letter only, each once however many gifts are of that kind;
        // kinds without a currency fall out through OfType.
        var answer = new JsonObject { ["Currency"] = player.Changes.ToWeb([.. kinds.Select(static k => k.Currency()).OfType<CurrencyType>()]) };
        var owned = player.Read(PlayerRecords.Owned);
        Add(GiftType.EmojiItem, "userEmojiResponse", "UserEmoji", owned.Emoji, Key.OwnedEmoji);
        Add(GiftType.Badge, "userBadgeResponse", "UserBadgeItem", owned.Badges, Key.OwnedBadges);
        Add(GiftType.AvatarItem, "userSelectAvatarResponse", "UserSelectAvatarItemJson", owned.Portraits, Key.UserSelectAvatarItemJson);
        Add(GiftType.AvatarFrame, "userAvatarFrameResponse", "UserAvatarFrameItemJson", owned.Frames, Key.UserAvatarFrameItemJson);
        return answer;

        // Adds a part to the answer only if the letter held a gift of that kind. The list is all
        // that the player owns of it, not just what is new.
        void Add(GiftType kind, string part, string name, IEnumerable<int> all, byte key)
        {
            if (kinds.Contains(kind))
            {
                // Told here, and not once more by itself.
                player.Changes.ToFly(key);
                answer[part] = new JsonObject { [name] = new JsonArray([.. all.Select(static id => (JsonNode?)id)]) };
            }
        }
    }

    /// <summary>
    /// Replaces is stored as JSON and is parsed here, so that it goes out as a list and not as a
    /// string with quotes in it. IsDelete can be fixed, as the Mailbox query leaves deleted letters
    /// out.
    /// </summary>
    private JsonNode Write(MailRow mail)
    {
        var json = new JsonObject
        {
            ["MailId"] = Text(mail.Id),
            ["UserId"] = mail.Sender,
            ["IsRead"] = mail.IsRead,
            ["IsDelete"] = false,
            ["IsRecv"] = mail.IsReceived,
            ["TsSend"] = mail.Ts,
            ["Content"] = mail.Content,
            ["Gift"] = new JsonArray([.. mail.GiftList.Select(static g => (JsonNode?)new JsonObject { ["GiftType"] = (int)g._GiftType, ["Value"] = g.Value })]),
            ["Title"] = mail.Title,
            ["IsLocalization"] = !mail.IsPlain,
            ["Replaces"] = JsonNode.Parse(mail.Replaces),
        };
        // Name and look are taken from the account at the time of asking, so an old letter shows
        // how the sender looks today. If no account is found, these fields are missing.
        if (Server.Accounts.Find(mail.Sender) is { } sender)
        {
            var look = sender.Read(PlayerRecords.Profile);
            json["DisplayName"] = sender.DisplayName;
            (json["AvatarType"], json["AvatarValue"], json["AvatarFrame"]) = ((int)look.AvatarType, look.Avatar, look.AvatarFrame);
            json["UserRole"] = sender.Role.ToString();
        }

        return json;
    }

    private static JsonNode Write(NewsLine line) => new JsonObject
    {
        ["NewsId"] = Text(line.Id),
        ["Name"] = line.Name,
        ["Message"] = line.Message,
        ["EmojiMainId"] = line.EmojiSet,
        ["EmojiChildId"] = line.Emoji,
        ["LanguageShow"] = line.Language,
        ["TsCreate"] = line.Ts,
    };

    /// <summary>
    /// With "all coin:5000 key:2 Hello there" the first word is the receiver, the next two are
    /// gifts and the text is "Hello there". Words count as gifts up to the first one without a
    /// colon, so the text itself cannot begin with a word that has one. Returns null if the input
    /// cannot be used.
    /// </summary>
    private string? Write(string[] words)
    {
        var gifts = words.Skip(1).TakeWhile(static w => w.Contains(':')).Select(ReadGift).ToArray();
        string text = string.Join(' ', words.Skip(1 + gifts.Length));
        var player = words is ["all", ..] or [] ? null : Server.Accounts.Find(words[0]);
        // The length is tested first: with no words at all the text is empty, and words[0] is not
        // reached. A single gift that cannot be read stops the whole letter, so nothing is sent
        // with a part missing.
        if (text.Length == 0 || gifts.Contains(null) || (player == null && words[0] != "all"))
        {
            return null;
        }

        // Title and content are keys, and what was typed goes in as the value of $text: the frame
        // is translated, the message is not.
        var letter = new Letter("mailbox_team_title", "mailbox_team_context", "Console") { Gifts = gifts!, Replaces = [("$text", text)] };
        if (player == null)
        {
            SendToAll(letter);
            return "Everybody gets it.";
        }

        Send(letter, player);
        return $"{player.DisplayName} gets it.";
    }

    /// <summary>
    /// Needs exactly two parts, a known kind and a number of digits alone. So "coin:5000" passes,
    /// while "coin:-5", "coin:1:2" and a number beyond the range of an int give null.
    /// </summary>
    private static Gift? ReadGift(string word) =>
        word.Split(':') is [var kind, var number] && ServerConsole.Member<GiftType>(kind) is { } type && int.TryParse(number, NumberStyles.None, CultureInfo.InvariantCulture, out int value)
            ? new(type, value)
            : null;
}

/// <summary>What is kept of a player's mailbox beside the letters.</summary>
internal sealed class MailRecord
{
    /// <summary>
    /// Kept with the account and not in the mail tables; OnLogin reads it to decide whether the
    /// welcome letter is still due.
    /// </summary>
    public static readonly Document<MailRecord> Document = new("mail", MailJson.Default.MailRecord);

    /// <summary>The first letter was sent.</summary>
    public bool IsWelcome { get; set; }
}

[JsonSerializable(typeof(MailRecord))]
internal sealed partial class MailJson : JsonSerializerContext;
