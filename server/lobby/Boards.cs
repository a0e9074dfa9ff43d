/*
 * Answers the web call for a leader board from one of three sources, chosen by the board's type.
 * Seasons of events come from the Timetable, tournaments from Tournaments, and the rest from SQL
 * over the store. For the latter, Known pairs a query that lists everybody with a function that
 * reads one player's own value, and the two must measure the same thing. PlaceOf counts in the
 * same order in which GetLeaderBoard sorts, so a player's own rank fits the listed rows. The
 * gifting board reads a table of its own, which a trigger fills whenever a gifting document is
 * inserted.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>The boards of the best players. The computer players stand on them like everybody else.</summary>
internal sealed class Boards(GameServer server) : Feature(server)
{
    /// <summary>
    /// Serves as the default number of rows and, except for tournaments, also as the cap.
    /// </summary>
    private const int MostRows = 100;

    /// <summary>Each board is read by index.</summary>
    public static readonly Schema Tables = new(
        "boards",
        """
        CREATE INDEX account_trophy ON account(trophy);
        CREATE INDEX document_gifting ON document(json_extract(json, '$.GiftingPoint'), account) WHERE kind='gifting';
        """,
        """
        -- What players have given in all seasons. By that index each row is looked up in the documents too, which takes too long to count them.
        CREATE TABLE given(
            account TEXT PRIMARY KEY,
            points INTEGER NOT NULL
        ) WITHOUT ROWID;
        INSERT INTO given SELECT account, coalesce(json_extract(json, '$.GiftingPoint'), 0) FROM document WHERE kind='gifting';
        CREATE INDEX given_points ON given(points);
        CREATE TRIGGER document_given AFTER INSERT ON document WHEN new.kind='gifting'
        BEGIN
            INSERT OR REPLACE INTO given VALUES(new.account, coalesce(json_extract(new.json, '$.GiftingPoint'), 0));
        END;
        DROP INDEX document_gifting;
        """);

    private static readonly Board Ratings = Balance("mmr", CurrencyType.MMR);
    private static readonly Board Trophies = Balance("trophy", CurrencyType.Trophy);

    /// <summary>
    /// Static fields are initialised from top to bottom, so Ratings and Trophies must stay above
    /// this or their entries would be null. Types that share a board differ only in how Row and
    /// AddOwn write it.
    /// </summary>
    private static readonly Dictionary<int, Board> Known = new()
    {
        [BoardType.Coin] = Balance("coin", CurrencyType.Coin),
        [BoardType.MMR] = Ratings,
        [BoardType.Standing] = Ratings,
        [BoardType.Trophy] = Trophies,
        [BoardType.TrophyTop] = Trophies,
        [BoardType.GiftingTop] = new("SELECT account AS id, points AS value FROM given", static a => a.Read(PlayerRecords.Gifting).GiftingPoint),
    };

    public override IReadOnlyList<Operation> Operations => [];

    public override IReadOnlyList<WebRoute> Routes => [new("GetLeaderBoard", GetLeaderBoard)];

    /// <summary>
    /// With 300 battles the trophies come to 0 to 99. For gifts, a random 0.5 gives 20 / 0.51 =
    /// 39.2, cut to 39, so 195 points; near 1 it is 95, and at 0 about 10000.
    /// </summary>
    public override IReadOnlyList<Outfit> Outfits =>
    [
        new("trophies", static (account, random) =>
            account.ChangeBalance(CurrencyType.Trophy, (long)(account.Read(PlayerRecords.Achievement).BattleCount * random.NextDouble() / 3), "Outfit")),

        // Most give little, few give a lot.
        new("gifts", static (account, random) => account.Edit(PlayerRecords.Gifting).GiftingPoint = 5 * (int)(20 / (0.01 + random.NextDouble()))),
    ];

    /// <summary>
    /// The trigger only follows inserts, so this row has to be deleted here. Otherwise the account
    /// would still be counted and listed, and Row needs to find it by its id.
    /// </summary>
    public override void OnGone(Account account) => Server.Store.Write("DELETE FROM given WHERE account=?1", account.Id);

    /// <summary>How many stand before this player on a board of the <see cref="BoardType"/>s that are kept here.</summary>
    public int PlaceOf(Account player, int type)
    {
        // The place counts from 0, and among equal values the higher id stands first. With b at
        // 70, and a and c at 50, a gets 1 + 1 = 2. A type that isn't in Known throws.
        var board = Known[type];

        // Two counts, each of one stretch of the index, take a fraction of what comparing each row does.
        return Server.Store.First(
            $"SELECT (SELECT count(*) FROM ({board.Rows}) WHERE value>?1) + (SELECT count(*) FROM ({board.Rows}) WHERE value=?1 AND id>?2)",
            static r => r.GetInt32(0), board.Own(player), player.Id);
    }

    /// <summary>
    /// The column becomes part of the SQL text, because a parameter can't stand for a column name;
    /// pass only literals.
    /// </summary>
    private static Board Balance(string column, CurrencyType balance) => new($"SELECT id, {column} AS value FROM account", a => a[balance]);

    private JsonObject GetLeaderBoard(WebCall call)
    {
        int type = Number(call, "type", -1);
        if (type is BoardType.Hunt or BoardType.LastHunt or BoardType.EventItem)
        {
            return SeasonBoard(call, type);
        }

        if (type is BoardType.Tournament or BoardType.TournamentOfDate)
        {
            // The date is told as "5-3-2026_17": the day for people, the number of the tournament for us.
            int? season = type == BoardType.Tournament ? null : int.TryParse(call.Text("date").Split('_')[^1], CultureInfo.InvariantCulture, out int number) ? number : 0;
            // Null asks for the tournament at hand, a number for one that is shown with prizes. A
            // date without an underscore is parsed whole, and what is no number becomes 0.
            // TournamentResults bounds skip and limit itself.
            var standing = Server.Get<Tournaments>().Board(call.Player, season, Number(call, "skip", 0), Number(call, "limit", MostRows));
            standing["LeaderBoard"] = type.ToString(CultureInfo.InvariantCulture);
            return standing;
        }

        if (!Known.TryGetValue(type, out var board))
        {
            throw new WebException(1, "NoSuchBoard");
        }

        var (player, skip) = (call.Player, Math.Max(0, Number(call, "skip", 0)));
        // The id breaks ties, so pages don't overlap while values stand still. The limit is at
        // least 1, since SQLite takes a negative one as no limit.
        var rows = Server.Store.Read(
            $"SELECT id, value FROM ({board.Rows}) WHERE value > 0 ORDER BY value DESC, id DESC LIMIT ?1 OFFSET ?2",
            static r => (Id: r.GetString(0), Value: r.GetInt64(1)),
            Math.Clamp(Number(call, "limit", MostRows), 1, MostRows),
            skip);
        // Result is an array written out as text, JSON within JSON. Row gets skip + i, the place
        // on the whole board and not on the page.
        var content = new JsonObject
        {
            ["LeaderBoard"] = type.ToString(CultureInfo.InvariantCulture),
            ["Result"] = new JsonArray([.. rows.Select((row, i) => Row(type, skip + i, row.Id, row.Value))]).ToJsonString(),
        };
        AddOwn(content, type, player, PlaceOf(player, type), board.Own(player));
        return content;
    }

    /// <summary>What was reached in a season of an event.</summary>
    private JsonObject SeasonBoard(WebCall call, int type)
    {
        var (timed, score) = type == BoardType.EventItem ? (TimedEvent.EventItem, "TotalItem") : (TimedEvent.Krostel, "PigCount");
        // Only the last hunt reads the date, as a season number.
        var board = Server.Get<Timetable>().Board(timed, season: type == BoardType.LastHunt ? Number(call, "date", 0) : null);
        var rows = board.Rows(Math.Max(0, Number(call, "skip", 0)), Math.Clamp(Number(call, "limit", MostRows), 1, MostRows));
        // The third player has Place 2: the own Rank is then 2 for event items but 3 for hunts,
        // while RankId in the rows is 3 for both. Without a place the object stays empty.
        var own = board.Of(call.Player) is { } place ? new JsonObject { ["Rank"] = place.Place + (type == BoardType.EventItem ? 0 : 1), [score] = place.Score } : [];
        return new()
        {
            ["LeaderBoard"] = type.ToString(CultureInfo.InvariantCulture),
            ["Result"] = new JsonArray([.. rows.Select(r => (JsonNode?)new JsonObject
            {
                ["UserId"] = r.Player, ["DisplayName"] = Server.Accounts.Find(r.Player)?.DisplayName ?? "", [score] = r.Score, ["RankId"] = r.Place + 1,
            })]).ToJsonString(),
            ["RankUser"] = own.ToJsonString(),
        };
    }

    /// <summary>
    /// Only the standing carries a place, counted from 0; in the other rows the order alone tells
    /// it.
    /// </summary>
    private JsonObject Row(int type, int place, string id, long value) => type switch
    {
        BoardType.Coin or BoardType.MMR => new() { ["Special"] = value, ["UserId"] = id, ["DisplayName"] = Server.Accounts.Find(id)!.DisplayName },
        BoardType.Standing => new() { ["UserId"] = id, ["RankId"] = place, ["OldMMR"] = Server.Accounts.Find(id)!.Read(PlayerRecords.Statistic).OldMMR, ["MMR"] = value },
        _ => new() { ["UserId"] = id, ["Score"] = value, ["DisplayName"] = Server.Accounts.Find(id)!.DisplayName },
    };

    private static void AddOwn(JsonObject content, int type, Account player, int place, long value)
    {
        // The condition holds for all three types of its case, so a player with no trophies or
        // gifts gets no RankUser. Coins and MMR are told even at 0, and the standing adds nothing.
        switch (type)
        {
            case BoardType.Coin or BoardType.MMR:
                content["RankUser"] = place.ToString(CultureInfo.InvariantCulture);
                content["Currency"] = value.ToString(CultureInfo.InvariantCulture);
                content["UserId"] = player.Id;
                content["DisplayName"] = player.DisplayName;
                break;
            case BoardType.Trophy or BoardType.TrophyTop or BoardType.GiftingTop when value > 0:
                content["RankUser"] = new JsonObject { ["RankId"] = place, ["Score"] = value }.ToJsonString();
                break;
        }
    }

    /// <summary>Whoever asks writes numbers as text.</summary>
    private static int Number(WebCall call, string name, int absent) => int.TryParse(call.Text(name), CultureInfo.InvariantCulture, out int number) ? number : absent;

    /// <param name="Rows">A query of id and value.</param>
    /// <param name="Own">What a player has of it.</param>
    private sealed record Board(string Rows, Func<Account, long> Own);
}
