/*
 * Asks the server's "Mail" service for letters and news, and writes the answers into Data, whose
 * events tell the views. Requests go through Ask, which drops answers that belong to an earlier
 * login. Reading, claiming and deleting work on the open mail in Item. Reading and deleting change
 * the local state at once, while a claim waits for its answer before the mail counts as received.
 */
using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using Velmora.Protocol;
using Velmora.Runtime;
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>The player's mailbox, and the news. What it hears goes into <see cref="DataCenter"/>.</summary>
public sealed class MailManager
{
    private const int MostNews = short.MaxValue;

    /// <summary>Good news after which the player may like to rate the game.</summary>
    private static readonly string[] Successes = ["mailbox_krostel_event_content", "mailbox_seasonfinale_context", "mailbox_tourwin_context"];
    private static readonly string[] HighRanks = ["5", "8", "9", "10"];

    /// <summary>The login for which a claim is out. An older one's answer never comes.</summary>
    private SessionStart? receiving;

    public event Action? OnItemChangeValue;

    /// <summary>The mail that is open.</summary>
    public MailItem? Item
    {
        get;
        set
        {
            // Raised on every set, also for the same mail or null, so listeners refill each time
            // and must cope with null.
            field = value;
            OnItemChangeValue?.Invoke();
        }
    }

    /// <summary>The one that the player opened last: open again with the mailbox.</summary>
    public MailItem? lastMailItemReading { get; set; }

    private static NotificationManager Badges => NotificationManager.instance;

    public static void ShowMailPopup() => Api.SubscriberMail();

    public void HideMailPopup()
    {
        // lastMailItemReading is kept, so GetPlayerMail can open that letter again.
        Item = null;
        Api.UnsubscriberMail();
    }

    /// <summary>Once after the login: puts a badge on the mailbox when something waits there.</summary>
    public static void CheckNewMail() => Ask("CheckNewMail", content =>
    {
        // The flag comes as text, not as a JSON boolean, hence the parsing. An answer without
        // content leaves the badge as it is.
        if (content is { } found && bool.Parse(Text(found, "hasMail")))
        {
            Badges.MailNotSeeCount++;
        }
    });

    /// <param name="failed">There was no answer, or none that makes sense.</param>
    public void GetPlayerMail(int skip, int limit, Action failed)
    {
        Badges.MailNotSeeCount = 0;
        Ask("GetPlayerMail", content => TakeMails(content, failed), Page(skip, limit));
        // With no letter left there is nothing to reopen; otherwise the line below could open one
        // that is no longer in the list.
        if (!Data.MailItems.Exists(static m => !m.IsDelete))
        {
            lastMailItemReading = null;
        }

        Item = lastMailItemReading ?? Item;
    }

    public void ReadMail()
    {
        if (Item is { IsRead: false } mail)
        {
            // Set before the server is asked, so further calls for this mail, as when it is opened
            // again, send nothing.
            mail.IsRead = true;
            LoginPopup.CheckMailNotify();
            Ask("ReadMail", static _ => { }, Id(mail));
        }
    }

    /// <summary>Takes the gifts of the open mail. The currencies fly by themselves, see <see cref="CurrencyManager"/>.</summary>
    public void ReceiveMail()
    {
        // Blocks a second claim while one is out in this login. A claim left from an earlier login
        // does not block, as its session differs. The null test matters when there is no session:
        // null would equal null and block without any claim.
        if (Item is not { IsRecv: false } mail || (receiving != null && receiving == Data.SessionStart))
        {
            return;
        }

        receiving = Data.SessionStart;
        Ask("ReceiveMail", isShowLoading: true, more: Id(mail), answered: content =>
        {
            // Cleared before the content is looked at, so a claim that brought none can be tried
            // again.
            receiving = null;
            if (content is not { } told)
            {
                PopupManager.MentionError();
                return;
            }

            // Marks the mail the claim was made for; by now Item may be another one.
            mail.IsRecv = true;
            MusicManager.PlaySFS(MusicType.Avatar_FrameClaim);
            Own(told);
            if (IsSuccess(mail))
            {
                RatePopup.NeedShowDailyRate = MainScreenPopup.NeedRateApp = true;
            }

            LoginPopup.CheckMailNotify();
            FabricTrackingManager.CustomEvent("ReceiveMail", ("UserId", Data.applicationUser.UserId));
        });
    }

    /// <summary>Throws the open mail away, if there is nothing left in it.</summary>
    /// <param name="next">The newest of the others is to be opened.</param>
    public void DeleteMail(Action next)
    {
        if (Item is not { IsRecv: true } mail)
        {
            return;
        }

        Ask("DeleteMail", static _ => FabricTrackingManager.CustomEvent("DeleteMail", ("UserId", Data.applicationUser.UserId)), Id(mail));
        // The letter goes without waiting for the answer, and before the badge check, so that
        // check no longer finds it in the list.
        mail.IsDelete = true;
        Data.MailItems.Remove(mail);
        LoginPopup.CheckMailNotify();
        if (mail == lastMailItemReading)
        {
            // Must be set before next runs, because MailPopup's callback opens whatever
            // lastMailItemReading holds. MaxBy gives null when no letter is left; next is then
            // skipped and Item becomes null.
            lastMailItemReading = Data.MailItems.Where(static m => !m.IsDelete).MaxBy(static m => m.TsSend);
            if (lastMailItemReading != null)
            {
                next();
            }

            Item = lastMailItemReading;
        }

        // Comes last, when the next letter is settled: the list may raise Emptied on this signal,
        // and MailPopup then turns to the news.
        Data.OnUpdateMailItems?.Invoke();
    }

    /// <param name="failed">There was no answer, or none that makes sense.</param>
    public static void GetPlayerNews(int skip, int limit, Action failed) => Ask("GetListNews", content => TakeNews(content, failed), Page(skip, limit));

    /// <summary>Asks the server. Each call follows from a change, so none is a double tap. An answer that comes after another login is dropped.</summary>
    private static void Ask(string what, Action<JsonElement?> answered, JsonObject? more = null, bool isShowLoading = false)
    {
        // Remembered now and compared when the answer arrives, so letters or gifts of one login do
        // not land in the next.
        var session = Data.SessionStart;
        var question = new JsonObject { ["ParameterCode"] = what };
        foreach (var (name, value) in more ?? [])
        {
            // A JsonNode can have only one parent, so a value that already sits in another object
            // has to be cloned.
            question[name] = value?.DeepClone();
        }

        AWSManager.Instance.AskServer(
            "Mail",
            question,
            packet =>
            {
                if (session == Data.SessionStart)
                {
                    // A missing packet reaches the handler as null content, which is how the
                    // handlers recognise a failure.
                    answered(packet?.Content);
                }
            },
            isShowLoading: isShowLoading,
            delayNextRequestTime: DoubleTaps.NoWindow);
    }

    private static JsonObject Page(int skip, int limit) =>
        new() { ["skip"] = skip.ToString(CultureInfo.InvariantCulture), ["limit"] = limit.ToString(CultureInfo.InvariantCulture) };

    private static JsonObject Id(MailItem mail) => new() { ["mailId"] = mail.MailId };

    private static void TakeMails(JsonElement? content, Action failed)
    {
        if (content is not { } told)
        {
            failed();
            return;
        }

        // The whole answer is read into an array first, so a malformed row throws before the list
        // is changed.
        MailItem[] mails = [.. told.GetProperty("mailObjs").EnumerateArray().Select(ReadMail)];
        // Letters already held keep their local state, such as a fresh read mark, whatever the new
        // row says. With a and b held, an answer with b and c adds only c. ToArray finishes the
        // comparison before the list grows.
        Data.MailItems.AddRange(mails.Where(static mail => !Data.MailItems.Exists(m => m.MailId == mail.MailId)).ToArray());
        LoginPopup.CheckMailNotify();
        Data.OnUpdateMailItems?.Invoke();
    }

    private static MailItem ReadMail(JsonElement row)
    {
        var mail = new MailItem
        {
            MailId = Text(row, "MailId"),
            UserId = Text(row, "UserId"),
            IsRead = Is(row, "IsRead"),
            IsDelete = Is(row, "IsDelete"),
            IsRecv = Is(row, "IsRecv"),
            TsSend = row.GetProperty("TsSend").GetInt64(),
            Content = Text(row, "Content"),
            Title = Text(row, "Title"),
            IsLocalization = Is(row, "IsLocalization"),
            Replaces = [.. row.GetProperty("Replaces").EnumerateArray().Select(static r => r.GetString()!)],
        };
        mail.Gifts.AddRange(row.GetProperty("Gift").EnumerateArray().Select(static g => new Gift((GiftType)g.GetProperty("GiftType").GetInt32(), g.GetProperty("Value").GetInt32())));
        // DisplayName is the optional part of a row. When it is there, the four other sender
        // properties must be too, or reading throws. They are written into the shared cache entry
        // of that user, not into the mail.
        if (row.TryGetProperty("DisplayName", out var name))
        {
            var sender = GameManager.instance.gameCache.EntryOf(mail.UserId).Data!;
            sender.DisplayName = name.GetString() ?? "";
            sender.UserAvatar.AvatarType = (UserAvatarType)row.GetProperty("AvatarType").GetInt32();
            sender.UserAvatar.Value = Text(row, "AvatarValue");
            sender.AvatarFrame = row.GetProperty("AvatarFrame").GetInt32();
            sender.UserRole = Enum.Parse<UserRole>(Text(row, "UserRole"));
        }

        return mail;
    }

    private static void TakeNews(JsonElement? content, Action failed)
    {
        if (content is not { } told)
        {
            failed();
            return;
        }

        // With more than 32767 lines held, the rows are skipped, even those that would update a
        // known line; the notifications below still go out.
        foreach (var row in Data.NewsMessageItemLst.Count > MostNews ? [] : told.GetProperty("Results").EnumerateArray().ToArray())
        {
            string id = Text(row, "NewsId");
            var line = Data.NewsMessageItemLst.Find(n => n.NewsId == id);
            // A known line is updated in place, so views that hold the object see the new words.
            if (line == null)
            {
                Data.NewsMessageItemLst.Add(line = new NewsMessageItem { NewsId = id });
            }

            (line.Name, line.Message, line.TsCreate) = (Text(row, "Name"), Text(row, "Message"), row.GetProperty("TsCreate").GetInt64());
            line.EmojiAvatarItem = Config.GetEmojiItem(row.GetProperty("EmojiMainId").GetInt32(), row.GetProperty("EmojiChildId").GetInt32());
            line.LanguageShow = (SystemLanguageShortCode)row.GetProperty("LanguageShow").GetInt32();
        }

        LoginPopup.CheckNewsNotSeeCountNotify();
        Data.OnUpdateNewsMessageItem?.Invoke();
    }

    /// <summary>Each kind of thing that was in the mail comes with all that the player has of it.</summary>
    private static void Own(JsonElement told)
    {
        (string Part, string Name, byte Key)[] kinds =
        [
            ("userEmojiResponse", "UserEmoji", Code.OwnedEmoji), ("userBadgeResponse", "UserBadgeItem", Code.OwnedBadges),
            ("userSelectAvatarResponse", "UserSelectAvatarItemJson", Code.UserSelectAvatarItemJson), ("userAvatarFrameResponse", "UserAvatarFrameItemJson", Code.UserAvatarFrameItemJson),
        ];
        var owned = new Dictionary<byte, object?>();
        foreach (var (part, name, key) in kinds)
        {
            // Only the kinds present in the answer are passed on. With none of them, the listeners
            // still get an empty set.
            if (told.TryGetProperty(part, out var answer))
            {
                owned[key] = answer.GetProperty(name).EnumerateArray().Select(static id => (object?)id.GetInt32()).ToArray();
            }
        }

        Api.TellListeners(new CustomParameter(owned));
    }

    /// <summary>
    /// True for the listed contents, or for a rank-up whose $thgrank pair holds a high rank: "8"
    /// counts, "6" does not. If the pair is missing, FirstOrDefault gives a tuple with a null Name,
    /// which the pattern rejects.
    /// </summary>
    private static bool IsSuccess(MailItem mail) =>
        Successes.Contains(mail.Content)
        || (mail.Content == "mailbox_thgrankup_context" && MailTexts.Pairs(mail).FirstOrDefault(static p => p.Name == "$thgrank") is { Name: not null } rank && HighRanks.Contains(rank.Value));

    /// <summary>
    /// A JSON null becomes an empty string, but a missing property throws.
    /// </summary>
    private static string Text(JsonElement json, string name) => json.GetProperty(name).GetString() ?? "";

    private static bool Is(JsonElement json, string name) => json.GetProperty(name).GetBoolean();
}

public sealed partial class IngameManager
{
    /// <summary>
    /// Lives as long as its IngameManager, so the last opened letter outlasts the closing of the
    /// mailbox.
    /// </summary>
    public MailManager mailManager { get; } = new();
}
