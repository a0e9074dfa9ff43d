/*
 * Lets a player buy a gift card with gems for another player, and keeps the gifts as rows of one
 * table. Give checks, charges, then runs Send for the card, Count for the points and PutIntoChat
 * for a coin gift that the quickest reader takes. Open and Loot collect gifts: both go through
 * Asked, which refuses what may not be taken, and Take, which marks the row and pays. Season
 * points live in the player's GiftingRecord, so Refresh has to run before they are shown or
 * raised. OnMinute drops old rows and lets computer players take part.
 */
using System.Text.Json.Nodes;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>
/// Cards with gifts from player to player, while the season for them runs. Who gives collects points: they stand on a board, and bring rewards
/// by mail. With each card goes a small gift into the world chat, for whoever is first.
/// </summary>
internal sealed class Gifting(GameServer server) : Feature(server)
{
    /// <summary>
    /// A row with a card is a gift to a named player; a row without one is a coin gift in the chat,
    /// and Asked tells the two apart by that null. The indexes by season and player leave the chat
    /// gifts out, as the staff's counts do. Later parts change the table of the first, so their
    /// order matters.
    /// </summary>
    public static readonly Schema Tables = new(
        "gifting",
        """
        -- The receiver of a gift that lies in the chat is whoever has taken it, and nobody before. ts is by the server's clock.
        CREATE TABLE gift(
            id TEXT PRIMARY KEY,
            sender TEXT NOT NULL,
            receiver TEXT,
            card INTEGER,
            season INTEGER NOT NULL,
            message TEXT NOT NULL,
            ts INTEGER NOT NULL,
            is_opened INTEGER NOT NULL DEFAULT 0
        ) WITHOUT ROWID;
        CREATE INDEX gift_receiver ON gift(receiver, ts);
        """,
        """
        CREATE INDEX gift_sender ON gift(sender, ts);
        CREATE INDEX gift_givers ON gift(season, sender, card) WHERE card IS NOT NULL;
        CREATE INDEX gift_takers ON gift(season, receiver, card) WHERE card IS NOT NULL;
        """,
        "CREATE INDEX gift_season ON gift(season)",

        // The card as it was when it was given, written as in its table; in older gifts null.
        "ALTER TABLE gift ADD COLUMN content TEXT");

    /// <summary>
    /// Upper bound for one page of gifts or of the board, whatever number the client asks for.
    /// </summary>
    private const int MostListed = 100;
    private const int MostRows = 200;
    private const int ChatCoins = 5_000;
    private const int MostLooted = 10;
    /// <summary>
    /// While the board has fewer places taken than this, computer players fill it up in OnMinute.
    /// </summary>
    private const int LeastGivers = 25;
    /// <summary>
    /// Old gifts deleted in one run of OnMinute: 1,000 of them take ten runs.
    /// </summary>
    private const int MostForgotten = 100;

    /// <summary>Computer players give a card every so many minutes: a person who does so daily keeps up with them.</summary>
    private const int MinutesToCard = 10;
    /// <summary>
    /// The newest season is the highest number among the cards given, not the one in the timetable,
    /// so the staff's counts still have something to show between two seasons.
    /// </summary>
    private const string InNewestSeason = "season=(SELECT max(season) FROM gift WHERE card IS NOT NULL) AND card IS NOT NULL";
    /// <summary>
    /// Read takes the columns by their place in this list, and Keep binds its values in the same
    /// order: a change here needs both changed as well.
    /// </summary>
    private const string Columns = "id, sender, receiver, card, season, message, ts, is_opened, content";

    public override IReadOnlyList<Operation> Operations =>
    [
        new(OperationCode.GivingGift, Give),
        new(OperationCode.GetListGifting, List, IsForViewers: true),
        new(OperationCode.GetGiftingPointLeaderboard, Board, IsForViewers: true),
        new(OperationCode.ReceiveGifting, Open),
        new(OperationCode.LootGifting, Loot),
    ];

    /// <summary>
    /// The words "sender" and "receiver" become part of the SQL text as column names, so they have
    /// to stay literals and must not come from a request.
    /// </summary>
    public override IReadOnlyList<StaffCommand> StaffCommands =>
    [
        new(AdminToolCommand.GetGiftingUserSend, static r => AnswerCards(r, "sender", "receiver")),
        new(AdminToolCommand.GetGiftingUserRecv, static r => AnswerCards(r, "receiver", "sender")),
        new(AdminToolCommand.GetGiftingStatistic, CountCards),
        new(AdminToolCommand.GetGiftingUserSendLeaderboard, static r => AnswerMost(r, "sender")),
        new(AdminToolCommand.GetGiftingUserRecvLeaderboard, static r => AnswerMost(r, "receiver")),
    ];

    /// <summary>For a while after the end all gifts of the season stay listed; games count these minutes by themselves.</summary>
    public override IEnumerable<EventPlan> Events =>
    [
        new(TimedEvent.Gifting, TimeSpan.FromDays(10)) { Ended = TimeSpan.FromMinutes(15), Pause = TimeSpan.FromDays(4), Changed = _ => Server.Each(Server.Online, BeginAnew) },
    ];

    private Season? Season => Server.Get<Timetable>().Current(TimedEvent.Gifting);
    /// <summary>
    /// False as well when there is no season. A true answer means that Season is not null, on which
    /// Send and PutIntoChat rely.
    /// </summary>
    private bool IsRunning => Season is { Phase: EventPhase.Running, IsRepairing: false };

    private GiftForMyFriendItem[] Cards => Server.Get<Configuration>().Read(ConfigGameType.GiftingEventSystemConfigVersion, static d => GiftForMyFriendItem.Keys.Build(d.Object("Content").Rows("GiftForMyFriend")));
    /// <summary>
    /// Count walks these by index and stops at the first one out of reach, so they have to stand in
    /// rising order of GiftingPoint.
    /// </summary>
    private GiftForMeItem[] Tiers => Server.Get<Configuration>().Read(ConfigGameType.GiftingEventSystemConfigVersion, static d => GiftForMeItem.Keys.Build(d.Object("Content").Rows("GiftForMe")));

    public override void OnLogin(Account account, Dictionary<byte, object?> reply)
    {
        // Must come before the record is put into the reply; otherwise a player who was away at
        // the change of season would see the old points.
        Refresh(account);
        reply[PlayerParameterCode.UserGifting] = OwnRecord.Parts(account, PlayerParameterCode.UserGifting)[PlayerParameterCode.UserGifting];
    }

    /// <summary>Computer players give to each other, and now and then to a friend who is there. Cards of this season and of the last one can be seen; older ones go.</summary>
    public override void OnMinute()
    {
        // In season 7 the rows with a season below 6 go, and those of 6 and 7 stay. Without a
        // season the bound is -1, and nothing is deleted.
        Server.Each(
            Server.Store.Read("SELECT id FROM gift WHERE season<?1 LIMIT ?2", static r => r.GetString(0), (Season?.Number ?? 0) - 1, MostForgotten),
            id => Server.Store.Write("DELETE FROM gift WHERE id=?1", id));
        // From here on there is at least one card that can be given, so index 0 exists in the
        // draws below.
        if (!IsRunning || Array.FindAll(Cards, static c => !c.IsRepairing) is not { Length: > 0 } cards)
        {
            return;
        }

        var there = Server.Get<Tables>().Computers.All.Where(Server.Get<Presence>().IsOnline).ToArray();
        // Asks for the 25th place alone: if there is none, the board is still short of givers.
        bool isNew = Server.Get<Timetable>().Board(TimedEvent.Gifting).Rows(LeastGivers - 1, 1).Count == 0;
        // On a short board up to 25 computer players give in one go, in random order. Later it is
        // a single one, with a chance of one in ten per run.
        foreach (var giver in there.OrderBy(_ => Server.Random.Next()).Take(isNew ? LeastGivers : Server.Random.Next(MinutesToCard) == 0 ? 1 : 0))
        {
            // Draws from the first half of the list: with 5 cards index 0 or 1. With a single card
            // Next(0) yields 0, which is still a valid index.
            var card = cards[Server.Random.Next(cards.Length / 2)];
            // On a filled board with nobody online no row is written, but the points below count
            // all the same, so the board keeps moving.
            if (isNew || Server.Online.Count > 0)
            {
                // The receiver is the next in the array, and the remainder leads from the last one
                // back to the first.
                Send(giver, there[(Array.IndexOf(there, giver) + 1) % there.Length], card, "");
            }

            // May reach a reward too, which Mail hands to a computer player at once instead of as
            // a letter.
            Count(giver, card.GiftingPoint);
        }

        foreach (var player in Server.Online.ToArray())
        {
            // One chance in 90 per run for each player online, and then only if one of the
            // computer players who are there is a friend.
            if (Server.Random.Next(90) == 0 && Array.Find(there, c => Friends.Are(player, c)) is { } friend)
            {
                // Draws from the first third; with one or two cards that is index 0. Such a card
                // brings the friend no points, since Count is not called here.
                Send(friend, player, cards[Server.Random.Next(cards.Length / 3)], "");
            }
        }
    }

    /// <summary>
    /// The places follow Columns. Receiver, card and content may be null and are tested first,
    /// since GetString and GetInt32 throw on a null.
    /// </summary>
    private static GiftRow Read(Microsoft.Data.Sqlite.SqliteDataReader r) => new(
        r.GetString(0), r.GetString(1), r.IsDBNull(2) ? null : r.GetString(2), r.IsDBNull(3) ? null : r.GetInt32(3), r.GetInt32(4), r.GetString(5), r.GetInt64(6), r.GetBoolean(7),
        r.IsDBNull(8) ? null : r.GetString(8));

    /// <summary>What the player has given stays with those who got it.</summary>
    public override void OnGone(Account account) => Server.Store.Write("DELETE FROM gift WHERE receiver=?1", account.Id);

    private static RefusedException Refusal(GiftingEventErrorCode why) => new((short)why);

    /// <summary>
    /// The checks come before the sale, so that a refused request costs no gems. What follows the
    /// sale relies on them: the season runs, the friend exists and the card is known.
    /// </summary>
    private void Give(Request request)
    {
        var (account, id, message) = (request.Account, request.Get<int>(GiftingKey.GiftId), request.Text(GiftingKey.Message, Constance.MAX_LENGTH_MESSAGE_CONFIRM_GIFT));
        var friend = Server.Accounts.Find(request.Get<string>(GiftingKey.FriendId));
        if (!IsRunning)
        {
            throw Refusal(GiftingEventErrorCode.GiftingEventNotStart);
        }

        // A friend who is not found and the player's own id get the same refusal; the second keeps
        // players from collecting points with cards to themselves.
        if (friend == null || friend == account)
        {
            throw Refusal(GiftingEventErrorCode.UserIsNull);
        }

        // A card under repair is refused just like an id that does not exist.
        var card = Array.Find(Cards, c => c.Id == id && !c.IsRepairing);
        if (card == null)
        {
            throw Refusal(GiftingEventErrorCode.GiftIdInvalid);
        }

        // The function picks the code for a sale that fails: with nothing named as lacking the
        // card counts as invalid, otherwise the player is told that the gems are not enough.
        Server.Get<Till>().Sell(account, CurrencyType.Gem, card.Gem, $"GiftCard {id}", static lacking => (short)(lacking == null ? GiftingEventErrorCode.GiftIdInvalid : GiftingEventErrorCode.UserNotEnoughtGem));
        Send(account, friend, card, message);
        Count(account, card.GiftingPoint);
        PutIntoChat(account);
        request.Answer(0, account.Changes.ToFly());
    }

    /// <summary>
    /// Writes the card and tells the friend, but neither charges nor counts points: that is up to
    /// the caller. Needs a season, so callers check IsRunning first.
    /// </summary>
    private void Send(Account sender, Account friend, GiftForMyFriendItem card, string message)
    {
        // Whom nobody is to read does not learn it, nor does a blocked player: the card comes, but without the words.
        string words = Blocks.Has(friend, sender) ? "" : Server.Get<Chat>().Heard(sender, message);
        // The card itself is stored along with its id, so the gift keeps its contents when the
        // configuration changes before it is opened.
        var gift = new GiftRow(Guid.NewGuid().ToString(), sender.Id, friend.Id, card.Id, Season!.Number, words, Server.Clock.Now, false, Write(card));
        // Stored before the friend hears of it, so that a request to open it at once finds the
        // row.
        Keep(gift);
        friend.Raise(EventCode.OnReceiveGifting, new() { [SocialKey.Gift] = Describe(gift, [card]) });
    }

    /// <summary>
    /// CardOf builds the card again from this text through GiftForMyFriendItem.Keys, so the names
    /// have to be the ones used there. Price and points are left out: they matter only at the time
    /// of giving.
    /// </summary>
    private static string Write(GiftForMyFriendItem card) => new JsonObject
    {
        ["Id"] = card.Id,
        ["ItemName"] = card.ItemName,
        ["Name"] = card.Name,
        ["CardName"] = card.CardName,
        ["Gifts"] = new JsonArray([.. card.Gifts.Select(static g => (JsonNode?)new JsonObject { ["GiftType"] = (int)g._GiftType, ["Value"] = g.Value })]),
    }.ToJsonString();

    /// <summary>The operator may have put up other cards since it was given.</summary>
    private static GiftForMyFriendItem CardOf(GiftRow gift, GiftForMyFriendItem[] cards) =>
        gift.Content is { } content ? GiftForMyFriendItem.Keys.Build(ConfigJson.Parse(content)) : Array.Find(cards, c => c.Id == gift.Card) ?? new();

    /// <summary>The cards of one player.</summary>
    /// <param name="own">The name of a column, as <paramref name="other"/> is.</param>
    private static void AnswerCards(Request request, string own, string other) => request.AnswerRows(
        MostRows,
        $"SELECT {other}, card, ts FROM gift WHERE {own}=?3 AND card IS NOT NULL ORDER BY ts DESC",
        static r => new GivenCardRow(r.GetString(0), r.GetByte(1), r.GetInt64(2)).Wire,
        Staff.Target(request).Id);

    /// <summary>The players who have given or got most in the newest season.</summary>
    private static void AnswerMost(Request request, string who) => request.AnswerRows(
        MostRows,
        $"SELECT {who}, count(*) FROM gift WHERE {InNewestSeason} AND (?3<0 OR card=?3) GROUP BY {who} ORDER BY 2 DESC, 1",
        static r => new CardCountRow(r.GetString(0), r.GetInt32(1)).Wire,
        request.Get(AdminKey.Selector, -1));

    /// <summary>How often each card was given in the newest season.</summary>
    private void CountCards(Request request)
    {
        var counts = Server.Store.Read(
            $"SELECT card, count(*) FROM gift WHERE {InNewestSeason} GROUP BY card",
            static r => (Card: r.GetInt32(0), Count: r.GetInt32(1))).ToDictionary(static c => c.Card, static c => c.Count);
        // Goes by the configured cards: one that nobody has given gets a row with 0, and one that
        // is no longer configured has no row, even if it was given.
        request.AnswerRows(Cards.Select(c => new GiftCountRow((byte)c.Id, counts.GetValueOrDefault(c.Id)).Wire));
    }

    /// <summary>
    /// There are nine columns but eight values, as is_opened is written as 0 whatever the record
    /// says. A new column has to be added in Columns, here and in Read.
    /// </summary>
    private void Keep(GiftRow gift) => Server.Store.Write(
        $"INSERT INTO gift({Columns}) VALUES(?1, ?2, ?3, ?4, ?5, ?6, ?7, 0, ?8)", gift.Id, gift.Sender, gift.Receiver, gift.Card, gift.Season, gift.Message, gift.Ts, gift.Content);

    /// <summary>
    /// The missing card marks the row as a gift for the chat, and the missing receiver says that
    /// nobody has taken it. Take fills in the receiver.
    /// </summary>
    private void PutIntoChat(Account sender)
    {
        var gift = new GiftRow(Guid.NewGuid().ToString(), sender.Id, null, null, Season!.Number, "", Server.Clock.Now, false, null);
        Keep(gift);
        // Comes after Keep, since the first reader may ask for the gift at once. The doubled
        // braces put single ones into the text, so it ends in {gifting:ID} with the id by which
        // Asked finds the row.
        Server.Get<Chat>().TellWorld(sender, $"Mình vừa gửi một tấm thiệp! Ai nhanh tay thì có xu nè {{gifting:{gift.Id}}}", $"I’ve just sent a card! Coins for whoever is quick {{gifting:{gift.Id}}}");
    }

    /// <summary>The points of a season begin at 0.</summary>
    private GiftingRecord Refresh(Account account)
    {
        // Without a season the number is 0, so the record is set back then as well. Points of all
        // seasons and the count of looted gifts are not touched.
        int season = Season?.Number ?? 0;
        var record = account.Read(PlayerRecords.Gifting);
        if (record.Season != season)
        {
            // Edit is called only when the season differs; otherwise the record is merely read.
            // Going from season 6 with 340 points and 2 paid tiers to season 7 leaves 0 and 0.
            record = account.Edit(PlayerRecords.Gifting);
            (record.Season, record.SeasonPoint, record.PaidTiers) = (season, 0, 0);
        }

        return record;
    }

    private void BeginAnew(Account account)
    {
        // A change within the same season, as from running to ended, finds the number unchanged
        // and sends nothing.
        if (account.Read(PlayerRecords.Gifting).Season != Season?.Number)
        {
            Refresh(account);
            account.TellParts(PlayerParameterCode.UserGifting);
        }
    }

    /// <summary>
    /// Adds the points, moves the player on the board and sends the rewards that are now reached.
    /// Used for players and computer players alike.
    /// </summary>
    private void Count(Account account, int points)
    {
        // First of all, or the points would be added to those of an earlier season.
        Refresh(account);
        var record = account.Edit(PlayerRecords.Gifting);
        record.GiftingPoint += points;
        record.SeasonPoint += points;
        account.TellParts(PlayerParameterCode.UserGifting);
        Server.Get<Timetable>().Board(TimedEvent.Gifting).Reach(account, record.SeasonPoint);
        // One gift can reach several tiers. With tiers at 100, 300 and 600, one of them paid and
        // 650 points, the loop sends those for 300 and 600. PaidTiers is then 3, where
        // ElementAtOrDefault gives null and the loop ends.
        for (var tiers = Tiers; tiers.ElementAtOrDefault(record.PaidTiers) is { } tier && tier.GiftingPoint <= record.SeasonPoint;)
        {
            // Raised before the letter is sent, so that a tier is not sent twice if sending fails.
            record.PaidTiers++;
            Server.Get<Mail>().Send(new("mailbox_gifting_title", "mailbox_gifting_context", $"Gifting {record.Season}") { Gifts = tier.Gifts, Replaces = [("$points", $"{tier.GiftingPoint}")] }, account);
        }
    }

    private void List(Request request)
    {
        int season = Season?.Number ?? 0;
        var cards = Cards;
        // Unopened gifts come first, the newest at the top within both groups. The limit is held
        // between 0 and 100, because SQLite takes a negative LIMIT as no limit.
        var gifts = Server.Store.Read(
            $"SELECT {Columns} FROM gift WHERE receiver=?1 AND card IS NOT NULL AND season>=?2 ORDER BY is_opened, ts DESC LIMIT ?3 OFFSET ?4",
            Read, request.Account.Id, season - 1, Math.Clamp(request.Get<int>(PageKey.Limit), 0, MostListed), Math.Max(0, request.Get<int>(PageKey.Skip)));
        request.Answer(0, new() { [GiftingKey.Gifts] = gifts.Select(g => (object?)Describe(g, cards)).ToArray() });
    }

    /// <summary>
    /// Clients get a list without names, so the order of the values is fixed. A gift without
    /// content whose card is no longer configured is shown with the values of an empty card.
    /// </summary>
    private static object?[] Describe(GiftRow gift, GiftForMyFriendItem[] cards)
    {
        var card = CardOf(gift, cards);
        return
        [
            gift.Id, (byte)card.Id, gift.Sender, gift.Message, gift.Season, gift.Ts, false, gift.IsOpened, card.ItemName, card.Name, "",
            card.Gifts.Select(static g => (object?)new object?[] { (byte)g._GiftType, g.Value }).ToArray(), card.CardName, card.Name,
        ];
    }

    private void Board(Request request)
    {
        var board = Server.Get<Timetable>().Board(TimedEvent.Gifting);
        var rows = board.Rows(Math.Max(0, request.Get<int>(PageKey.Skip)), Math.Clamp(request.Get<int>(PageKey.Limit), 0, MostListed));
        var answer = new Dictionary<byte, object?> { [GiftingKey.Gifts] = rows.Select(static r => (object?)new object?[] { r.Player, (int)r.Score }).ToArray() };
        // A player without a place on the board gets no such key at all, rather than a place of 0.
        if (board.Of(request.Account) is { } own)
        {
            answer[GiftingKey.OwnPlace] = own.Place;
        }

        request.Answer(0, answer);
    }

    /// <summary>
    /// Finds the gift that a player wants to take, or refuses. The season is not looked at, so
    /// gifts can still be taken after its end, as long as their row exists.
    /// </summary>
    private GiftRow Asked(Request request, bool isFromChat)
    {
        var gift = Server.Store.First($"SELECT {Columns} FROM gift WHERE id=?1", Read, request.Text(GiftingKey.GiftOId, 50));
        // The middle test keeps the two kinds apart: a chat gift has no card, so true != false
        // refuses it in Open. A card meant for somebody else gets the same answer as an unknown id
        // and so gives nothing away.
        if (gift == null || (gift.Card == null) != isFromChat || (!isFromChat && gift.Receiver != request.Account.Id))
        {
            throw Refusal(GiftingEventErrorCode.GiftIdInvalid);
        }

        // For the chat: whoever has given the card cannot take the coins that came with it.
        if (gift.Sender == request.Account.Id)
        {
            throw Refusal(GiftingEventErrorCode.GiftIsMine);
        }

        // Tells the slower ones in the chat that the gift is gone, and keeps a card from being
        // paid twice.
        if (gift.IsOpened)
        {
            throw Refusal(GiftingEventErrorCode.GiftHasReceived);
        }

        return gift;
    }

    private void Open(Request request)
    {
        var gift = Asked(request, isFromChat: false);
        // The gifts come from the card as it was stored with the row, if it was, and not from the
        // one configured today.
        Take(request, gift, CardOf(gift, Cards).Gifts);
    }

    private void Loot(Request request)
    {
        // Comes before the counting, so that a gift which is already gone does not use up one of
        // the ten for the day.
        var gift = Asked(request, isFromChat: true);
        var record = request.Account.Edit(PlayerRecords.Gifting);
        // A new record has 0 here, so the first gift starts a day too. After that the count begins
        // again once the time set by Clock.Tomorrow is reached.
        if (Server.Clock.Now >= record.TsNextLoot)
        {
            (record.Looted, record.TsNextLoot) = (0, Server.Clock.Tomorrow);
        }

        // Counts first and compares then: the tenth gift makes it 10 and passes, the eleventh
        // makes it 11 and is refused.
        if (++record.Looted > MostLooted)
        {
            throw Refusal(GiftingEventErrorCode.GiftReceiveLimited);
        }

        Take(request, gift, [new(GiftType.Coin, ChatCoins)]);
    }

    /// <summary>
    /// The common end of Open and Loot. The gift must come from Asked, as nothing is checked here.
    /// </summary>
    private void Take(Request request, GiftRow gift, Gift[] gifts)
    {
        // Marked before it is paid, so that a failure in between cannot lead to a second payment.
        // For a chat gift this also names the receiver; for a card it writes the same one again.
        Server.Store.Write("UPDATE gift SET is_opened=1, receiver=?2 WHERE id=?1", gift.Id, request.Account.Id);
        Server.Get<Gifts>().Give(request.Account, gifts, "GiftCard");
        request.Answer(0, request.Account.Changes.ToFly());
    }

    /// <param name="Receiver">None for a gift that still lies in the chat.</param>
    /// <param name="Card">None for a gift in the chat.</param>
    /// <param name="Content">See <see cref="CardOf"/>.</param>
    private sealed record GiftRow(string Id, string Sender, string? Receiver, int? Card, int Season, string Message, long Ts, bool IsOpened, string? Content);
}
