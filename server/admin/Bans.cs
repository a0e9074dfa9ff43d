/*
 * Keeps bans as rows of one SQL table, where a ban is in force while ts_end lies ahead of the
 * server's clock. Staff commands and console words meet in Begin and End, which cut short the
 * running ban, add a row if a new one starts, and let Follow apply the change to those concerned.
 * Bans on players and their chat are also copied into the player's BanRecord, which IsMuted reads;
 * those on addresses and devices are looked up in the table. The set of marked accounts remembers
 * whose client was told of a device mute.
 */
using System.Net;
using System.Net.Sockets;
using Velmora.Protocol;
using static Velmora.Server.OwnRecord;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>The kinds of bans: on whom or what, and from what.</summary>
internal enum BanKind
{
    /// <summary>
    /// The numbers are stored in the table's kind column, and queries take kind&lt;=1 for bans on
    /// players, so they can't be reordered.
    /// </summary>
    Player = 0,

    /// <summary>Nobody reads what the player writes.</summary>
    Chat = 1,
    /// <summary>
    /// From here on the target is the text of an address or device, no longer an account's id.
    /// </summary>
    Address = 2,
    Device = 3,
    ChatDevice = 4,
}

/// <summary>Shuts players, addresses and devices out and lets them in again, for the operator as for the staff.</summary>
public sealed class Bans(GameServer server) : Feature(server)
{
    /// <summary>
    /// The old documents hold no start, so copied rows take the time the account was last seen. A
    /// negative TsExpired becomes the largest long, so that the single test ts_end&gt;now covers
    /// endless bans too. The index ban_player fits ListPlayers, which asks for kind&lt;=1 in the
    /// order of ts.
    /// </summary>
    public static readonly Schema Tables = new(
        "ban",
        """
        -- All that ever were: kind tells what target names. made_by is empty for the operator. Times are by the server's clock; a ban
        -- without an end has the largest one, and one that was lifted the time of that.
        CREATE TABLE ban(
            id INTEGER PRIMARY KEY,
            kind INTEGER NOT NULL,
            target TEXT NOT NULL,
            reason TEXT NOT NULL,
            made_by TEXT NOT NULL,
            ts INTEGER NOT NULL,
            ts_end INTEGER NOT NULL
        );
        CREATE INDEX ban_target ON ban(target, kind, ts);
        CREATE INDEX ban_kind ON ban(kind, ts);

        -- The players who were shut out before there was this table.
        INSERT INTO ban(kind, target, reason, made_by, ts, ts_end)
        SELECT p.kind, account, json_extract(json, p.path || '.Reason'), '', account.ts_last_seen,
            iif(json_extract(json, p.path || '.TsExpired')<0, 9223372036854775807, json_extract(json, p.path || '.TsExpired'))
        FROM (SELECT 0 AS kind, '$.Normal' AS path UNION ALL SELECT 1, '$.Chat') AS p, document JOIN account ON account.id=document.account
        WHERE document.kind='ban' AND json_extract(json, p.path || '.IsBan');
        """,
        "CREATE INDEX ban_player ON ban(ts) WHERE kind<=1");

    /// <summary>
    /// The same number as in the table's script. It stays inside: players' records get
    /// SharedRules.BannedForGood instead, and device lists -1.
    /// </summary>
    private const long Never = long.MaxValue;
    private const int MostRows = 500;
    private const int LongestDevice = 200;

    /// <summary>Who was told that his device may not chat. Clients keep a mark for that and no end.</summary>
    private readonly HashSet<Account> marked = [];

    public override IReadOnlyList<Operation> Operations => [];

    /// <summary>
    /// Requests to ban an address or a device carry no length, so -1 makes these endless; a chat
    /// device comes with a Duration. Text that is no usable address ends the command as invalid
    /// before anything is written.
    /// </summary>
    public override IReadOnlyList<StaffCommand> StaffCommands =>
    [
        new(AdminToolCommand.BanUser, BanUser),
        new(AdminToolCommand.UnBanUser, UnbanUser),
        new(AdminToolCommand.ForceDisconnectUser, Disconnect),
        new(AdminToolCommand.BanIP, r => Ban(r, BanKind.Address, ReadAddress(r.Text(AdminKey.Address, LongestDevice)) ?? throw Staff.Invalid(), -1)),
        new(AdminToolCommand.UnBanIP, r => Unban(r, BanKind.Address, ReadAddress(r.Text(AdminKey.Address, LongestDevice)) ?? throw Staff.Invalid())),
        new(AdminToolCommand.BanDeviceInfo, r => Ban(r, BanKind.Device, ReadDevice(r), -1)),
        new(AdminToolCommand.BanChatDeviceInfo, r => Ban(r, BanKind.ChatDevice, ReadDevice(r), r.Get<long>(AdminKey.Duration))),
        new(AdminToolCommand.UnBanDeviceInfo, r => Unban(r, BanKind.Device, ReadDevice(r))),
        new(AdminToolCommand.UnBanChatDeviceInfo, r => Unban(r, BanKind.ChatDevice, ReadDevice(r))),
        new(AdminToolCommand.GetAllBan, ListPlayers),
        new(AdminToolCommand.GetAllBanIP, r => List(r, BanKind.Address, (target, reason, by, ts, end) => new AddressBanRow(target, reason, by, end > Server.Clock.Now, ts).Wire)),
        new(AdminToolCommand.GetAllBanDeviceInfo, r => ListDevices(r, BanKind.Device)),
        new(AdminToolCommand.GetAllBanChatDeviceInfo, r => ListDevices(r, BanKind.ChatDevice)),
    ];

    /// <summary>
    /// The kind given here is only where Find starts: for ban and unban it may become Address or
    /// Device by the look of the word, while mute and unmute stay with players.
    /// </summary>
    public override IReadOnlyList<ConsoleCommand> ConsoleCommands =>
    [
        new("ban WHOM FOR|ever [REASON]", "shut a player, an address or a device out, for so many minutes or for good", words => Type(words, BanKind.Player)),
        new("unban WHOM", "let the player, address or device in again", words => TypeEnd(words, BanKind.Player)),
        new("mute PLAYER FOR|ever [REASON]", "let nobody read what the player writes, who doesn't notice", words => Type(words, BanKind.Chat)),
        new("unmute PLAYER", "let the others read it again", words => TypeEnd(words, BanKind.Chat)),
    ];

    public override IReadOnlyList<Outfit> Outfits => [new("bans", GivePast)];

    /// <summary>What the device may not do is told after the player's record.</summary>
    public override void OnLogin(Account account, Dictionary<byte, object?> reply)
    {
        // A mark left from before would make Add in TellDevice return false, and the newly logged
        // in client would hear nothing.
        marked.Remove(account);
        if (IsDeviceMuted(account))
        {
            Server.Post(() => TellDevice(account));
        }
    }

    public override void OnLeave(Account account) => marked.Remove(account);

    public override void OnMinute()
    {
        // A mute that simply runs out passes through no command, so nobody calls Follow for it; it
        // is noticed here, up to a minute late. ToArray ends the query before TellDevice takes
        // accounts out of the set.
        foreach (var account in marked.Where(a => !IsDeviceMuted(a)).ToArray())
        {
            TellDevice(account);
        }
    }

    /// <summary>
    /// Kinds 0 and 1 have the account's id as target. Bans on its address or device stay.
    /// </summary>
    public override void OnGone(Account account) => Server.Store.Write("DELETE FROM ban WHERE target=?1 AND kind<=?2", account.Id, (int)BanKind.Chat);

    /// <summary>Why nobody comes in from where this client is.</summary>
    internal LoginErrorCode FaultOf(Session session) =>
        Holds(BanKind.Address, session.Address) ? LoginErrorCode.IPWasBlock
        : Holds(BanKind.Device, session.Device) ? LoginErrorCode.DeviceInfoWasBlock
        : LoginErrorCode.Ok;

    /// <summary>Nobody is to read what the player writes.</summary>
    internal bool IsMuted(Account account) =>
        account.Read(PlayerRecords.Ban).Chat.Holds(Server.Clock.Now) || IsDeviceMuted(account);

    /// <summary>Not for staff, whoever shut the device out.</summary>
    private bool IsDeviceMuted(Account account) => account.Session is { Role: >= UserRole.User } session && Holds(BanKind.ChatDevice, session.Device);

    /// <summary>
    /// Only adds a row. Begin lifts the running ban first, so that a target has one ban in force
    /// per kind.
    /// </summary>
    private void Keep(BanKind kind, string target, string reason, string by, long ts, long end) => Server.Store.Write(
        "INSERT INTO ban(kind, target, reason, made_by, ts, ts_end) VALUES(?1, ?2, ?3, ?4, ?5, ?6)", (int)kind, target, reason, by, ts, end);

    /// <summary>A few computer players were shut out for a while, weeks ago.</summary>
    private void GivePast(Account account, Random random)
    {
        // One account in twenty gets a past ban, and two thirds of these are from chat.
        if (random.Next(20) == 0)
        {
            bool isChat = random.Next(3) > 0;
            string[] reasons = isChat ? ["Chửi tục ở chat thế giới", "Rao bán xu", "Spam"] : ["Thông đồng nhường bài", "Dùng nhiều tài khoản"];
            // The start is 1 to 28 days back and the length at most 23/24 of a day, so the ban is
            // over already. It only fills the lists, which is why Keep is enough and Follow isn't
            // called.
            long ts = Server.Clock.Now - (long)((1 + (random.NextDouble() * 27)) * Clock.Day);
            Keep(isChat ? BanKind.Chat : BanKind.Player, account.Id, reasons[random.Next(reasons.Length)], "", ts, ts + (random.Next(1, 24) * Clock.Day / 24));
        }
    }

    /// <summary>Only whole addresses, since short ones mean another than who typed them thinks; and none that means this machine or any.</summary>
    private static string? ReadAddress(string text)
    {
        text = text.Trim();
        if (!IPAddress.TryParse(text, out var address))
        {
            return null;
        }

        string told = TcpLink.Told(address);
        bool isWhole = address.AddressFamily == AddressFamily.InterNetworkV6 || told == text;
        return isWhole && !IPAddress.IsLoopback(IPAddress.Parse(told)) && told is not ("0.0.0.0" or "::") ? told : null;
    }

    /// <summary>
    /// Holds answers no for an empty target, so a ban on one would be stored and listed without
    /// effect.
    /// </summary>
    private static string ReadDevice(Request request) => request.Text(AdminKey.DeviceInfo, LongestDevice) is { Length: > 0 } device ? device : throw Staff.Invalid();

    /// <summary>
    /// Leaves the request inside UserBan, from where BanUser goes on into the returned part.
    /// Whatever lacks BanNormal counts as a chat ban.
    /// </summary>
    private static (BanKind Kind, byte Part) Asked(Request request)
    {
        request.Enter(AdminKey.User);
        request.Enter(Key.UserBan);
        return request.Has(Key.BanNormal) ? (BanKind.Player, Key.BanNormal) : (BanKind.Chat, Key.BanChat);
    }

    private void BanUser(Request request)
    {
        var target = Staff.Target(request);
        var (kind, part) = Asked(request);
        request.Enter(part);
        // TsExpired carries a length here, not a point in time: Begin adds it to the clock.
        Begin(kind, target.Id, request.Get<long>(Key.TsExpired), Staff.Reason(request, Key.Reason), request.Account);
        request.Answer();
    }

    /// <summary>Nobody lifts what others have decided about himself.</summary>
    private void UnbanUser(Request request)
    {
        var target = Staff.Target(request);
        if (target == request.Session.Account || target == request.Session.Viewer)
        {
            throw Staff.Invalid();
        }

        Unban(request, Asked(request).Kind, target.Id);
    }

    private void Ban(Request request, BanKind kind, string target, long length)
    {
        Begin(kind, target, length, Staff.Reason(request), request.Account);
        request.Answer();
    }

    private void Unban(Request request, BanKind kind, string target)
    {
        // Without this test End would log and announce the lifting of a ban that had already run
        // out.
        if (!Holds(kind, target))
        {
            throw Staff.Invalid();
        }

        End(kind, target, request.Account);
        request.Answer();
    }

    /// <summary>Sends away a player, who must be online. A computer player gets up from the table instead.</summary>
    private void Disconnect(Request request)
    {
        var target = Staff.Target(request);
        if (!Server.Get<Presence>().IsOnline(target))
        {
            throw Staff.Invalid();
        }

        Server.Accounts.Log(target, "Disconnect", 0, 0, "", request.Account);
        request.Answer();
        SendAway(target);
    }

    private void SendAway(Account account)
    {
        if (account.Session is { } session)
        {
            session.SendAway();
        }
        else
        {
            Server.Get<Tables>().Withdraw(account);
        }
    }

    /// <param name="length">In milliseconds; a negative one is for ever.</param>
    private void Begin(BanKind kind, string target, long length, string reason, Account? by)
    {
        if (length == 0)
        {
            throw Staff.Invalid();
        }

        long now = Server.Clock.Now;
        // At 1,000 a length of 60,000 ends at 61,000, and -1 gives Never. The comparison with
        // Never - now catches lengths whose sum would overflow into a negative end.
        long end = length < 0 || length > Never - now ? Never : now + length;
        // The new ban replaces the running one even if it is shorter; an endless old row would
        // otherwise go on holding. Follow comes last, because TellDevice reads the table again.
        Lift(kind, target);
        Keep(kind, target, reason, by?.Id ?? "", now, end);
        Follow(kind, target, end, reason, by);
    }

    /// <summary>
    /// If nothing is in force, Lift changes no row, but Follow still runs and clears a player's
    /// record.
    /// </summary>
    private void End(BanKind kind, string target, Account? by)
    {
        Lift(kind, target);
        Follow(kind, target, 0, "", by);
    }

    /// <summary>
    /// Rows that have run out keep their true end for the lists. One that is cut to now stops
    /// holding at once, since Holds asks for an end after now.
    /// </summary>
    private void Lift(BanKind kind, string target) => Server.Store.Write("UPDATE ban SET ts_end=?3 WHERE target=?2 AND kind=?1 AND ts_end>?3", (int)kind, target, Server.Clock.Now);

    private bool Holds(BanKind kind, string target) =>
        target.Length > 0 && Server.Store.First("SELECT 1 FROM ban WHERE target=?2 AND kind=?1 AND ts_end>?3 LIMIT 1", static _ => true, (int)kind, target, Server.Clock.Now);

    /// <summary>Applies a change to those whom it is about at once. Staff stay in, from wherever they come.</summary>
    /// <param name="end">0: it is over.</param>
    private void Follow(BanKind kind, string target, long end, string reason, Account? by)
    {
        switch (kind)
        {
            // Set writes the log for these two, so they return before the entry below.
            case BanKind.Player or BanKind.Chat:
                // The target is the id of an account that Staff.Target or Find has already found,
                // hence no test for null.
                Set(Server.Accounts.Find(target)!, kind, end, reason, by);
                return;
            case BanKind.ChatDevice:
                // Serves the beginning and the end alike, as TellDevice works out the present
                // state by itself.
                foreach (var account in Server.Online.Where(a => a.Session!.Device == target))
                {
                    TellDevice(account);
                }

                break;
            default:
                // With end 0 nobody matches: lifting such a ban sends nobody away.
                foreach (var account in Server.Online.Where(a => end != 0 && a.Session!.Role >= UserRole.User && target == (kind == BanKind.Address ? a.Session!.Address : a.Session!.Device)))
                {
                    SendAway(account);
                }

                break;
        }

        // No single player is the subject of these bans, so the entry goes under whoever gave the
        // order. From the console there is nobody, and nothing is logged here.
        if (by != null)
        {
            Server.Accounts.Log(by, $"{kind}Ban", 0, end, $"{target} {reason}", by);
        }
    }

    private void Set(Account account, BanKind kind, long end, string reason, Account? by)
    {
        // An end of 0 clears IsBan, and Never becomes BannedForGood, which is what the record's
        // own Holds compares with. TellParts comes after the edit, so that the client is told the
        // new state.
        var record = account.Edit(PlayerRecords.Ban);
        var ban = kind == BanKind.Chat ? record.Chat : record.Normal;
        (ban.IsBan, ban.TsExpired, ban.Reason) = (end != 0, end == Never ? SharedRules.BannedForGood : end, reason);
        Server.Accounts.Log(account, kind == BanKind.Chat ? "ChatBan" : "Ban", 0, ban.TsExpired, by == null ? "Console" : reason, by);
        account.TellParts(Key.UserBan);
        // Unlike a ban on an address or device, this doesn't end the session: the player leaves
        // tables and chat. A mute changes neither, so that he doesn't notice.
        if (kind == BanKind.Player && end != 0)
        {
            Server.Get<Tables>().Withdraw(account);
            Server.Get<Chat>().OnLeave(account);
        }
    }

    /// <summary>The client keeps one mark for both: a player who is muted stays so when the device no longer is.</summary>
    private void TellDevice(Account account)
    {
        // Add and Remove return true only if the set changed, so a second mute of the same device
        // raises no second event.
        if (account.Session is { } session && (IsDeviceMuted(account) ? marked.Add(account) : marked.Remove(account)))
        {
            session.Raise(EventCode.OnPlayerInfomationChange, new() { [Key.UserBan] = Map((Key.BanChatDevice, Map((Key.IsBan, IsMuted(account)), (Key.Device, session.Device)))) });
        }
    }

    private static void ListPlayers(Request request)
    {
        var subject = request.Subject();
        // Arguments given here are numbered from ?3. Without a subject the condition is left out
        // and the null goes unused. Ordering by id as well settles rows with the same ts.
        request.AnswerRows(
            MostRows,
            $"SELECT target, ts_end, ts, reason, kind, made_by FROM ban WHERE {(subject == null ? "" : "target=?3 AND ")}kind<=1 ORDER BY ts DESC, id DESC",
            static r => new BanRow(r.GetString(0), r.GetInt64(1) is not Never and var end ? end : SharedRules.BannedForGood, r.GetInt64(2), r.GetString(3), r.GetInt32(4) == (int)BanKind.Chat, r.GetString(5)).Wire,
            subject?.Id);
    }

    /// <summary>
    /// A lifted ban has its end at the moment of lifting, so it is listed as no longer in force.
    /// </summary>
    private void ListDevices(Request request, BanKind kind) =>
        List(request, kind, (target, reason, by, ts, end) => new DeviceBanRow(target, reason, by, end > Server.Clock.Now, ts, end == Never ? -1 : end).Wire);

    /// <summary>
    /// The row function gets the columns in the order of the SELECT; reason and made_by are both
    /// strings, so swapping them would go unnoticed by the compiler.
    /// </summary>
    private static void List(Request request, BanKind kind, Func<string, string, string, long, long, object?[]> row) => request.AnswerRows(
        MostRows,
        "SELECT target, reason, made_by, ts, ts_end FROM ban WHERE kind=?3 ORDER BY ts DESC, id DESC",
        r => row(r.GetString(0), r.GetString(1), r.GetString(2), r.GetInt64(3), r.GetInt64(4)),
        (int)kind);

    /// <summary>What the operator means: the id of a player, or else what looks like an address or a device.</summary>
    private (BanKind Kind, string Target)? Find(string word, BanKind kind) =>
        Server.Accounts.Find(word) != null ? (kind, word)
        : kind == BanKind.Chat ? null
        : word.AsSpan().ContainsAny('.', ':') && ReadAddress(word) is { } address ? (BanKind.Address, address)
        : word.Contains('_') ? (BanKind.Device, word)
        : null;

    private string? Type(string[] words, BanKind kind)
    {
        // The reason may be several words or none; none gives an empty text.
        if (words is not [var whom, var time, .. var reason])
        {
            return null;
        }

        if (Find(whom, kind) is not { } found)
        {
            return $"There is no player {whom}.";
        }

        // "90" gives 5,400,000 milliseconds, "ever" -1. A time that can't be read gives null; 0 is
        // stopped here too, as Begin would throw on it.
        long? length = time == "ever" ? -1 : (long?)ServerConsole.Minutes(time)?.TotalMilliseconds;
        if (length is null or 0)
        {
            return null;
        }

        Begin(found.Kind, found.Target, length.Value, string.Join(' ', reason), by: null);
        // An address or device has no account, so its target is shown in place of a name.
        return $"{Server.Accounts.Find(whom)?.DisplayName ?? found.Target} {(kind == BanKind.Chat ? "talks to nobody" : "is shut out")}.";
    }

    private string? TypeEnd(string[] words, BanKind kind)
    {
        if (words is not [var whom])
        {
            return null;
        }

        if (Find(whom, kind) is not { } found)
        {
            return $"There is no player {whom}.";
        }

        // Unlike Unban for staff, this doesn't ask whether a ban is in force; the reply is the
        // same either way.
        End(found.Kind, found.Target, by: null);
        return $"{Server.Accounts.Find(whom)?.DisplayName ?? found.Target} {(kind == BanKind.Chat ? "is heard again" : "may play again")}.";
    }
}
