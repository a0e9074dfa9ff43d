using System.Globalization;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>What players say to everybody and at their tables, and what the game tells them all.</summary>
internal sealed class Chat : Feature
{
    private const int MostTyped = 300;
    private const int MostRead = 100;
    private const int MostRows = 500;

    /// <summary>How many hands a player must have played to speak, if nothing else is set.</summary>
    private const int UsualHands = 100;

    private static readonly CultureInfo Vietnam = CultureInfo.GetCultureInfo("vi-VN");
    private readonly HashSet<Account> readers = [];

    // Clients wait seven and three seconds and ten minutes, and not every line is under way equally long.
    private readonly Quota inWorld;
    private readonly Quota inRoom;
    private readonly Quota withNumber;
    private readonly ChatLog log;
    private readonly Talk talk;
    private bool? isClosed;

    public Chat(GameServer server)
        : base(server)
    {
        inWorld = new(server.Time, TimeSpan.FromSeconds(6.5));
        inRoom = new(server.Time, TimeSpan.FromSeconds(2.5));
        withNumber = new(server.Time, TimeSpan.FromMinutes(9.9));
        log = new(server.Store, server.Clock);
        talk = new(this, log, server);
    }

    public override IReadOnlyList<Operation> Operations =>
    [
        new(OperationCode.Chat, r => Say(r, isRefused: false)),
        new(OperationCode.BlockChat, r => Say(r, isRefused: true)),
        new(OperationCode.GetListChatWorld, History, IsForViewers: true),
        new(OperationCode.SubscriberWorldChat, r => Subscribe(r, readers.Add)),
        new(OperationCode.UnsubscriberWorldChat, r => Subscribe(r, readers.Remove)),
    ];

    public override IReadOnlyList<StaffCommand> StaffCommands =>
    [
        new(AdminToolCommand.NotifyInGame, Notify),
        new(AdminToolCommand.SetIsRepairingWorldChat, Close),
        new(AdminToolCommand.GetIsRepairingWorldChat, r => r.Answer(0, new() { [AdminKey.IsWorldChatClosed] = IsClosed })),
        new(AdminToolCommand.GetAllBlockMessage, ListHeld),
        new(AdminToolCommand.GetTopBlockMessage, static r => r.AnswerRows(MostRows, ChatLog.MostHeld, static r => new TopRow(r.GetString(0), r.GetInt64(1)).Wire, r.Get(AdminKey.BlockKind, 0))),
    ];

    public override IReadOnlyList<ConsoleCommand> ConsoleCommands =>
    [
        new("notice TEXT [| ENGLISH]", "tell everybody something, in Vietnamese and English", words =>
        {
            string[] texts = string.Join(' ', words).Split('|', 2, StringSplitOptions.TrimEntries);
            if (texts.Contains(""))
            {
                return null;
            }

            Notice(texts[0], texts[^1]);
            return "Everybody was told.";
        }),
    ];

    /// <summary>Nobody can write to the world. It stays so until staff open it again.</summary>
    public bool IsClosed => isClosed ??= log.WasClosed;

    /// <summary>A piece of work of its own: if it fails, the player is logged in all the same.</summary>
    public override void OnLogin(Account account, Dictionary<byte, object?> reply) => Server.Post(talk.Wake);

    public override void OnLeave(Account account) => readers.Remove(account);

    /// <summary>An error may have stopped the talk of the computer players.</summary>
    public override void OnMinute() => talk.Wake();

    public override void OnGone(Account account) => log.Forget(account);

    /// <summary>The game tells everybody something: it runs through the banner and stays in the world chat.</summary>
    public void Notice(string vietnamese, string english)
    {
        var line = ChatLine.Of(null, log.Next(), vietnamese, english);
        log.KeepLine(ChatKey.World, line);
        Server.Raise(EventCode.OnChat, ToNotice(line));
    }

    private Dictionary<byte, object?> ToNotice(ChatLine line)
    {
        var told = line.ToEvent(ChatType.System, ChatKey.World);
        if (Server.Get<GiftCodes>().In(line.Text) is { } code)
        {
            told[ChatKey.GiftCode] = code;
        }

        return told;
    }

    /// <summary>Everybody hears what somebody has won by luck.</summary>
    /// <param name="place">Where, in Vietnamese.</param>
    /// <param name="englishPlace">The same in English.</param>
    public void TellLuck(Account account, Gift won, string place, string englishPlace)
    {
        var (what, english) = won._GiftType switch
        {
            GiftType.Coin => Amount("xu", "coins"),
            GiftType.Gem => Amount("kim cương", "gems"),
            GiftType.VipCoin => Amount("xu VIP", "VIP coins"),
            _ => ("một phần thưởng lớn", "a big prize"),
        };
        Notice($"{account.DisplayName} vừa quay trúng {what} ở {place}!", $"{account.DisplayName} has just won {english} on {englishPlace}!");

        // Each as its readers write numbers, whatever the server's own language is.
        (string, string) Amount(string unit, string englishUnit) =>
            ($"{won.Value.ToString("N0", Vietnam)} {unit}", $"{won.Value.ToString("N0", CultureInfo.InvariantCulture)} {englishUnit}");
    }

    /// <summary>Staff tell everybody something, or only some players: then it doesn't stay in the chat. Without English all read it in Vietnamese.</summary>
    private void Notify(Request request)
    {
        var texts = new CustomParameter(request.Get<Dictionary<byte, object?>>(AdminKey.Notice));
        string vietnamese = texts.GetString(ChatKey.Vietnamese, "")!.Trim(), english = texts.GetString(ChatKey.English, "")!.Trim();
        var receivers = Staff.Targets(request, request.Get<string[]>(AdminKey.UserIds, []));
        if (vietnamese.Length == 0 || Math.Max(vietnamese.Length, english.Length) > MostTyped || receivers.Contains(null) || (receivers.Length == 0 && request.Has(AdminKey.UserIds)))
        {
            throw Staff.Invalid();
        }

        english = english.Length == 0 ? vietnamese : english;
        if (receivers.Length == 0)
        {
            Notice(vietnamese, english);
        }

        foreach (var account in receivers)
        {
            var told = ToNotice(ChatLine.Of(null, log.Next(), vietnamese, english));
            told[ChatKey.IsKept] = false;
            account!.Raise(EventCode.OnChat, told);
        }

        Server.Accounts.Log(receivers.FirstOrDefault() ?? request.Account, "Notice", 0, receivers.Length, vietnamese, request.Account);
        request.Answer();
    }

    /// <summary>Somebody says something to the world. Who doesn't read along only hears that there is something.</summary>
    public void TellWorld(Account sender, string text, string? english = null)
    {
        if (IsClosed || Server.Get<Bans>().IsMuted(sender))
        {
            return;
        }

        var line = ChatLine.Of(sender, log.Next(), text, english);
        log.KeepLine(ChatKey.World, line);
        var told = line.ToEvent(ChatType.All, ChatKey.World);
        foreach (var account in Server.Online)
        {
            if (account == sender || readers.Contains(account))
            {
                account.Raise(EventCode.OnChat, told);
            }
            else
            {
                account.Raise(EventCode.OnChatPing, []);
            }
        }
    }

    /// <summary>Somebody says something at a table.</summary>
    public void TellRoom(Room room, Account sender, string text)
    {
        if (Server.Get<Bans>().IsMuted(sender))
        {
            return;
        }

        room.Raise(EventCode.OnChat, ChatLine.Of(sender, log.Next(), text).ToEvent(ChatType.Room, ChatKey.Room(room.Id)));
        room.Hand?.Log?.Chat(sender, text);
    }

    /// <summary>What a player writes to another one outside the chat; nothing if nobody is to read it.</summary>
    public string Heard(Account writer, string text) => Server.Get<Bans>().IsMuted(writer) || HasBadLanguage(text) || IsBlocked(text) ? "" : text;

    /// <summary>Notes a line of earlier, or of somebody without a client, that nobody got to see.</summary>
    /// <param name="ts">In true UTC.</param>
    internal void Hold(Account sender, string text, bool isBadLanguage, long ts) =>
        log.KeepLine(ChatKey.World, ChatLine.Of(sender, log.Free(ts), text), isHeld: true, isBadLanguage);

    private bool HasBadLanguage(string text) =>
        Server.Get<Configuration>().Build(ConfigGameType.LanguageFilterConfigVersion, static d => new BannedWords(d.Texts("Message"))).AreIn(text)
        || Server.Get<Configuration>().Build(ConfigGameType.BadWordFilterVersion, static d => new BannedWords((d.Text("Content") ?? "").Split(','))).AreIn(text);

    private bool IsBlocked(string text) => Server.Get<Configuration>().Build(ConfigGameType.BlockMessageConfigVersion, static d => new BlockedLines(d.TextLists("Content"))).Has(text);

    private static void Subscribe(Request request, Func<Account, bool> change)
    {
        change(request.Account);
        request.Answer();
    }

    /// <summary>Takes out what our clients never send: tokens of gifts, and emoji that the player doesn't own.</summary>
    private static string Clean(string typed, Account sender)
    {
        var owned = sender.Read(PlayerRecords.Owned).Emoji;
        string text = ChatText.Gifting().Replace(typed, " ");
        return ChatText.Emoji().Replace(text, token => owned.Contains(token.Groups[1].ValueSpan[0] - '0') ? token.Value : $"{{emoji:0,{token.Groups[2]}}}").Trim();
    }

    /// <param name="isRefused">The sender's own game found something in the line that others shouldn't read. What is found here counts as much.</param>
    private void Say(Request request, bool isRefused)
    {
        var account = request.Account;
        string text = Clean(request.Text(ChatKey.Text, MostTyped), account);
        string channel = request.Text(ChatKey.Channel, MostTyped);
        var type = (ChatType)request.Get<byte>(ChatKey.Type);
        var room = Server.Get<Tables>().RoomOf(account);
        if (channel != (type == ChatType.All ? ChatKey.World : type == ChatType.Room && room != null ? ChatKey.Room(room.Id) : null))
        {
            request.Answer((short)ChatErrorCode.InvalidChannel);
            return;
        }

        bool isWorld = type == ChatType.All;
        if (!(isWorld ? ChatText.IsForWorld(text) : ChatText.IsForRoom(text)))
        {
            throw Request.Malformed();
        }

        if (isWorld && IsClosed)
        {
            request.Answer((short)ChatErrorCode.WorldChatIsRepairing);
            return;
        }

        if (!MaySpeak(account, isWorld ? null : room) || !(isWorld ? inWorld : inRoom).TryUse(account.Id))
        {
            request.Answer((short)ChatErrorCode.SenderIsInvalid);
            return;
        }

        request.Answer();
        bool isBadLanguage = HasBadLanguage(text) || (isRefused && request.Get(ChatKey.IsBadLanguage, false));
        isRefused |= isBadLanguage || IsBlocked(text) || (ChatText.HasManyDigits(text) && !withNumber.TryUse(account.Id));
        if (isRefused || Server.Get<Bans>().IsMuted(account))
        {
            // The sender is not to notice.
            var line = ChatLine.Of(account, log.Next(), text);
            log.KeepLine(channel, line, isHeld: true, isBadLanguage, isMuted: !isRefused);
            account.Raise(EventCode.OnChat, line.ToEvent(type, channel));
        }
        else if (isWorld)
        {
            TellWorld(account, text);
            talk.Hear(account, text);
        }
        else
        {
            TellRoom(room!, account, text);
        }
    }

    /// <summary>
    /// A player with too few hands is only heard at the own table. At an open table only its players speak, and in a tournament nobody does.
    /// </summary>
    private bool MaySpeak(Account account, Room? room)
    {
        if (room?.Find(account) != null)
        {
            return !room.Kind.IsTournament;
        }

        if (room != null && (room.Kind.IsTournament || (room.Kind.IsVisible && account.Role != UserRole.Administrator)))
        {
            return false;
        }

        string setting = room == null ? "minHandsForChatWorld" : "minHandsForLookerChat";
        int needed = Server.Get<Configuration>().ReadList(ConfigGameType.ChatSetting, rows => rows.Where(r => r.Text("Name") == setting).Select(static r => r.Int("Value")).LastOrDefault()) ?? UsualHands;
        var statistic = account.Read(PlayerRecords.Statistic);
        return statistic.Win + statistic.Lose >= needed;
    }

    private void Close(Request request)
    {
        bool isToClose = request.Get<bool>(AdminKey.IsWorldChatClosed);
        Server.Accounts.Log(request.Account, ChatLog.Closing, 0, isToClose ? 1 : 0, "", request.Account);
        isClosed = isToClose;
        request.Answer();
        Server.Post(talk.Wake);
    }

    /// <summary>Of everybody, or of one player.</summary>
    private static void ListHeld(Request request)
    {
        var subject = request.Subject();
        request.AnswerRows(
            MostRows,
            subject == null ? ChatLog.Held : ChatLog.HeldOf,
            static r => new BlockedLineRow(
                r.GetString(0), r.GetString(1) == ChatKey.World ? ChatType.All : ChatType.Room, r.GetString(2), Clock.FromUtc(r.GetInt64(3)), r.GetBoolean(4), r.GetBoolean(5)).Wire,
            request.Get(AdminKey.BlockKind, 0),
            subject?.Id);
    }

    private void History(Request request)
    {
        var lines = log.Read(request.Account.Id, Math.Max(0, request.Get<int>(PageKey.Skip)), Math.Clamp(request.Get<int>(PageKey.Limit), 0, MostRead));
        request.Answer(0, new() { [ChatKey.Lines] = lines.SelectMany(static l => l.ToRows()).ToArray<object?>() });
    }
}
