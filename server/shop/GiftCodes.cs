/*
 * Makes codes in the gift_code table and lets players exchange them for coins, gems and pig skins.
 * The staff command and the console command both end in the public Create, which checks the length
 * and inserts the row. A player's web call reaches Use, which looks the code up, checks
 * gift_code_use for an earlier use, records the new one and hands the amounts to Gifts. The two
 * tables must change together: used on a code counts its rows in gift_code_use, and the limit is
 * judged by that count.
 */
using System.Globalization;
using System.Security.Cryptography;
using System.Text.Json.Nodes;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>Codes that bring whoever types them some currency, each player once.</summary>
public sealed class GiftCodes(GameServer server) : Feature(server)
{
    /// <summary>
    /// In gift_code_use, code holds the id from gift_code, not the text, and the primary key allows
    /// one use per player. NOCASE makes "abc" and "ABC" the same code, both for UNIQUE and for
    /// lookups with code=?1. The second script alters a table that the first one makes, so it must
    /// stay behind it.
    /// </summary>
    public static readonly Schema Tables = new(
        "gift_code",
        """
        -- most_uses: by how many players; 0 is no limit. Times are by the server's clock.
        CREATE TABLE gift_code(
            id INTEGER PRIMARY KEY,
            code TEXT NOT NULL UNIQUE COLLATE NOCASE,
            type INTEGER NOT NULL,
            made_by TEXT NOT NULL,
            ts_expired INTEGER NOT NULL,
            ts_created INTEGER NOT NULL,
            ts_start INTEGER NOT NULL,
            coin INTEGER NOT NULL,
            gem INTEGER NOT NULL,
            pig_skin INTEGER NOT NULL,
            most_uses INTEGER NOT NULL,
            used INTEGER NOT NULL DEFAULT 0
        );
        CREATE TABLE gift_code_use(
            code INTEGER NOT NULL,
            account TEXT NOT NULL,
            ts INTEGER NOT NULL,
            PRIMARY KEY(code, account)
        ) WITHOUT ROWID;

        -- For everybody.
        INSERT INTO gift_code(code, type, made_by, ts_expired, ts_created, ts_start, coin, gem, pig_skin, most_uses)
        VALUES('VELMORA2026', 0, '', 9223372036854775807, 0, 0, 100000, 20, 0, 0);
        """,
        """
        -- What it is for, in the words of who made it.
        ALTER TABLE gift_code ADD COLUMN reason TEXT NOT NULL DEFAULT '';
        """);

    /// <summary>Why a player has what such a code brought. The log puts the code's number behind it.</summary>
    public const string Reason = "GiftCode";

    /// <summary>Of codes that the server thinks of: no sign looks like another one.</summary>
    private const string Signs = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";
    /// <summary>
    /// Must lie within the length limits that Create checks, or every made code would be refused.
    /// Twelve places with 32 signs each give 2^60 possible codes.
    /// </summary>
    private const int MadeLength = 12;
    /// <summary>
    /// Bounds only codes that the server makes. With a typed code the count means players, and may
    /// be higher.
    /// </summary>
    private const int MostMade = 1000;

    /// <summary>All that were made at once.</summary>
    private const int MostRows = MostMade;

    /// <summary>How many players who have used a code are named to the staff.</summary>
    private const int MostNamed = 100;

    /// <summary>How long a code is good if nothing is said.</summary>
    private const long UsualLife = 30 * Clock.Day;

    /// <summary>A client that did not hear the answer asks again by itself within this time, sooner than a player can.</summary>
    private const long Repeat = 6000;

    public override IReadOnlyList<Operation> Operations => [];

    public override IReadOnlyList<WebRoute> Routes => [new("GiftCode", Use)];

    /// <summary>
    /// The row is read by column position, so the SELECT and the reader must change together. A
    /// time stored as 0 goes out as -1, and codes with no use yet skip the query for names.
    /// </summary>
    public override IReadOnlyList<StaffCommand> StaffCommands =>
    [
        new(AdminToolCommand.CreateGiftCode, Create),
        new(AdminToolCommand.GetGiftCode, r => r.AnswerRows(
            MostRows,

            // The one for everybody has always been there.
            """
            SELECT id, code, type, made_by, ts_expired, coalesce(nullif(ts_created, 0), -1), coalesce(nullif(ts_start, 0), -1), coin, gem, pig_skin, used, reason
            FROM gift_code ORDER BY id DESC
            """,
            r => new GiftCodeRow(
                $"{r.GetInt64(0)}", r.GetString(1), r.GetInt32(2), r.GetString(3), r.GetInt64(4), r.GetInt64(5), r.GetInt64(6), r.GetInt32(7), r.GetInt32(8), r.GetInt32(9), r.GetInt32(10), r.GetString(11),
                r.GetInt32(10) == 0 ? [] : UsersOf(r.GetInt64(0))).Wire)),
    ];

    public override IReadOnlyList<ConsoleCommand> ConsoleCommands =>
        [new("giftcode CODE COINS GEMS PIGSKINS [USES]", "make a code of 10 to 30 characters, good for 30 days and for so many players", Make)];

    /// <summary>How the code reads, and who made it.</summary>
    public (string Code, string By) Named(long id) => Server.Store.First("SELECT code, made_by FROM gift_code WHERE id=?1", static r => (r.GetString(0), r.GetString(1)), id);

    /// <param name="uses">By how many players; 0 is no limit.</param>
    /// <param name="by">Null for the operator.</param>
    /// <param name="reason">What it is for, as the staff read it.</param>
    /// <returns>False: there is such a code, or nobody could type it.</returns>
    public bool Create(string code, int type, int coins, int gems, int pigSkins, int uses, long start, long end, Account? by = null, string reason = "") =>
        code.Length is >= Constance.MIN_LENGTH_GIFT_CODE and <= Constance.MAX_LENGTH_GIFT_CODE && Server.Store.Write(
            """
            INSERT OR IGNORE INTO gift_code(code, type, made_by, ts_expired, ts_created, ts_start, coin, gem, pig_skin, most_uses, reason)
            VALUES(?1, ?2, ?3, ?4, ?5, ?6, ?7, ?8, ?9, ?10, ?11)
            """,
            code, type, by?.Id ?? "", end, Server.Clock.Now, start, coins, gems, pigSkins, uses, reason) > 0;

    /// <summary>The code in a text that players can use now; null when there is none.</summary>
    public string? In(string text) => text.Split([.. " \n.,:;!?\"'()[]"], StringSplitOptions.RemoveEmptyEntries)
        .FirstOrDefault(word => word.Length is >= Constance.MIN_LENGTH_GIFT_CODE and <= Constance.MAX_LENGTH_GIFT_CODE && Server.Store.First(
            "SELECT count(*) FROM gift_code WHERE code=?1 AND ts_start<=?2 AND ts_expired>?2", static r => r.GetInt64(0), word, Server.Clock.Now) > 0);

    /// <summary>
    /// Count has two meanings. With a typed code, 50 makes one code for 50 players; without one, it
    /// makes 50 codes for one player each.
    /// </summary>
    private void Create(Request request)
    {
        string reason = Staff.Reason(request);
        request.Enter(AdminKey.GiftCode);
        var (typed, count, type) = (request.Get(GiftCodeKey.Code, "").Trim(), request.Get<int>(GiftCodeKey.Count), request.Get(GiftCodeKey.Type, 0));
        var (start, end) = (request.Get<long>(GiftCodeKey.Start), request.Get<long>(GiftCodeKey.End));
        int[] amounts = [request.Get(GiftCodeKey.Coin, 0), request.Get(GiftCodeKey.Gem, 0), request.Get(GiftCodeKey.PigSkin, 0)];
        // No amount may be negative and at least one must be above 0: 0, 20, 0 passes, 0, 0, 0
        // does not. The start may lie in the past, but the end may not.
        bool isSound = count > 0 && amounts.Min() >= 0 && amounts.Max() > 0 && start < end && end > Server.Clock.Now && (typed.Length > 0 || count <= MostMade);
        // An unsound count becomes 0 here because Range throws on a negative one. The codes are
        // drawn lazily, so going through them a second time would give different ones.
        var codes = typed.Length > 0 ? [typed] : Enumerable.Range(0, isSound ? count : 0).Select(static _ => RandomNumberGenerator.GetString(Signs, MadeLength));
        int uses = typed.Length > 0 ? count : 1;
        if (!isSound || !codes.All(code => Create(code, type, amounts[0], amounts[1], amounts[2], uses, start, end, request.Account, reason)))
        {
            throw Staff.Invalid();
        }

        Server.Accounts.Log(request.Account, "GiftCode", 0, count, typed, request.Account);
        request.Answer();
    }

    private string[] UsersOf(long code) =>
        [.. Server.Store.Read("SELECT account FROM gift_code_use WHERE code=?1 LIMIT ?2", static r => r.GetString(0), code, MostNamed)];

    private string? Make(string[] words)
    {
        // Signs, spaces, letters and numbers too big for an int all become -1, which the check
        // below turns away.
        int[] numbers = [.. words.Skip(1).Select(static w => int.TryParse(w, NumberStyles.None, CultureInfo.InvariantCulture, out int n) ? n : -1)];
        // The length is tested first because Min throws on an empty array.
        if (numbers.Length is not (3 or 4) || numbers.Min() < 0)
        {
            return null;
        }

        long now = Server.Clock.Now;
        // Without USES there is no fourth number, so ElementAtOrDefault gives 0, which means no
        // limit.
        return Create(words[0], 0, numbers[0], numbers[1], numbers[2], numbers.ElementAtOrDefault(3), now, now + UsualLife) ? $"{words[0]} can be used." : $"{words[0]} can't be made: there is one, or it hasn't 10 to 30 characters.";
    }

    private JsonObject Use(WebCall call)
    {
        var player = call.Player;
        long now = Server.Clock.Now;
        // The start counts as valid, the end no longer does. Without a matching row the id is 0,
        // which no stored code has, as SQLite numbers them from 1.
        var (id, coins, gems, pigSkins, isFree) = Server.Store.First(
            "SELECT id, coin, gem, pig_skin, most_uses=0 OR used<most_uses FROM gift_code WHERE code=?1 AND ts_start<=?2 AND ts_expired>?2",
            static r => (r.GetInt64(0), r.GetInt32(1), r.GetInt32(2), r.GetInt32(3), r.GetBoolean(4)), call.Text("giftCode").Trim(), now);
        if (id == 0)
        {
            throw new WebException(1, "GiftCodeInvalid");
        }

        long usedAt = Server.Store.First("SELECT ts FROM gift_code_use WHERE code=?1 AND account=?2", static r => r.GetInt64(0), id, player.Id);
        // The limit matters only to a player who hasn't used the code, so whoever took the last
        // use can still repeat the call. Used at 10000, a call at 15000 is answered again, while
        // one at 17000 is refused.
        if (usedAt == 0 ? !isFree : now - usedAt > Repeat)
        {
            throw new WebException(2, WebError.GiftCodeHasUsed);
        }

        // A repeated call skips this block and gets only the answer, so nothing is given or
        // counted twice.
        if (usedAt == 0)
        {
            Server.Store.Write("INSERT INTO gift_code_use(code, account, ts) VALUES(?1, ?2, ?3)", id, player.Id, now);
            Server.Store.Write("UPDATE gift_code SET used=used+1 WHERE id=?1", id);
            Server.Get<Gifts>().Give(player, [new(GiftType.Coin, coins), new(GiftType.Gem, gems), new(GiftType.PigSkin, pigSkins)], $"{Reason} {id}");
        }

        return new() { ["Currency"] = player.Changes.ToWeb(CurrencyType.Coin, CurrencyType.Gem, CurrencyType.PigSkin) };
    }
}
