/*
 * Stores one row for each combination of account, address and device, and answers staff who ask
 * which devices a player used or who else shares an address or a device. KeepOrigin inserts or
 * refreshes a row, and LastOf and the lists read the same table. ListCompany first takes the
 * player's own places and then looks up other accounts at each of them. Give fills the table with
 * invented places, a few of them shared, so that these lists have something to show.
 */
using System.Globalization;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>Keeps from where players come in, so that staff find the accounts that belong together.</summary>
internal sealed class Origins(GameServer server) : Feature(server)
{
    /// <summary>
    /// The primary key is also the conflict target in KeepOrigin, so the two must change together.
    /// Each index ends in ts because the queries want the latest rows of one account, address or
    /// device.
    /// </summary>
    public static readonly Schema Tables = new(
        "origin",
        """
        -- version and language are those of the last login from there, at ts by the server's clock.
        CREATE TABLE origin(
            account TEXT NOT NULL,
            address TEXT NOT NULL,
            device TEXT NOT NULL,
            version INTEGER NOT NULL,
            language INTEGER NOT NULL,
            ts_first INTEGER NOT NULL,
            ts INTEGER NOT NULL,
            PRIMARY KEY(account, address, device)
        ) WITHOUT ROWID;
        CREATE INDEX origin_account ON origin(account, ts);
        CREATE INDEX origin_address ON origin(address, ts);
        CREATE INDEX origin_device ON origin(device, ts);
        """);

    private const int MostRows = 200;
    /// <summary>
    /// Bounds the work of ListCompany: at most 20 places with 200 rows each, so 4000 rows, are
    /// grouped before the answer is cut to 200 accounts.
    /// </summary>
    private const int MostCompared = 20;

    public override IReadOnlyList<Operation> Operations => [];

    public override IReadOnlyList<StaffCommand> StaffCommands =>
    [
        new(AdminToolCommand.GetDeviceInfoUser, ListDevices),
        new(AdminToolCommand.GetAllSparkIPSameIP, r => ListCompany(r, "address")),
        new(AdminToolCommand.GetAllSparkDeviceInfoSameDeviceInfo, r => ListCompany(r, "device")),
    ];

    public override IReadOnlyList<Outfit> Outfits => [new("origins", Give)];

    public override void OnGone(Account account) => Server.Store.Write("DELETE FROM origin WHERE account=?1", account.Id);

    /// <summary>
    /// A second login from the same place changes version, language and ts but leaves ts_first, by
    /// which ListDevices sorts. Without a ts the server's clock counts.
    /// </summary>
    public void KeepOrigin(Account account, string address, string device, int version, int language, long? ts = null) => Server.Store.Write(
        """
        INSERT INTO origin(account, address, device, version, language, ts_first, ts) VALUES(?1, ?2, ?3, ?4, ?5, ?6, ?6)
        ON CONFLICT(account, address, device) DO UPDATE SET version=?4, language=?5, ts=?6
        """,
        account.Id, address, device, version, language, ts ?? Server.Clock.Now);

    /// <summary>From where the player came in last, and with which game.</summary>
    public (string Address, string Device, int Version, int Language) LastOf(Account account) => Server.Store.First(
        "SELECT address, device, version, language FROM origin WHERE account=?1 ORDER BY ts DESC LIMIT 1", static r => (r.GetString(0), r.GetString(1), r.GetInt32(2), r.GetInt32(3)), account.Id);

    /// <summary>The oldest first: clients turn the list round.</summary>
    private static void ListDevices(Request request) => request.Answer(0, new()
    {
        [AdminKey.Rows] = request.Session.Server.Store.Read(
            "SELECT device FROM origin WHERE account=?1 AND device<>'' GROUP BY device ORDER BY min(ts_first) LIMIT ?2", static r => (object?)r.GetString(0), Staff.Target(request).Id, MostRows).ToArray(),
    });

    /// <summary>Other players who have come in from there, the latest first.</summary>
    /// <param name="place">The name of a column.</param>
    private void ListCompany(Request request, string place)
    {
        var target = Staff.Target(request);
        // A column name can't be an SQL parameter, so it is put into the text. It must come from
        // the code, as the two constants in StaffCommands do, and not from a request. Rows with an
        // empty place are left out, or all players without a known device would seem to belong
        // together.
        var shared = Server.Store.Read($"SELECT {place} FROM origin WHERE account=?1 AND {place}<>'' GROUP BY {place} ORDER BY max(ts) DESC LIMIT ?2", static r => r.GetString(0), target.Id, MostCompared)
            .SelectMany(where => Server.Store.Read(
                $"SELECT account, ts FROM origin WHERE {place}=?1 AND account<>?2 ORDER BY ts DESC LIMIT ?3", r => (Account: r.GetString(0), Where: where, Ts: r.GetInt64(1)), where, target.Id, MostRows));
        // An account can turn up at several places, and several times at one: the same device from
        // two addresses makes two rows. Grouping makes one row of them, placed by its latest time,
        // and Distinct names each place once.
        request.AnswerRows(shared
            .GroupBy(static s => s.Account).OrderByDescending(static g => g.Max(static s => s.Ts)).Take(MostRows)
            .Select(static g => new SharedOriginRow(g.Key, [.. g.Select(static s => s.Where).Distinct()]).Wire));
    }

    /// <summary>Most have a telephone of their own. Some share one, or a line with their family.</summary>
    private void Give(Account account, Random random)
    {
        // One in nine gets a number from 0 to 11 and so probably shares a device. The others start
        // at 100, which keeps them out of that small pool.
        string device = $"{Platform.Android}_{Part(random.Next(9) == 0 ? random.Next(12) : random.Next(100, int.MaxValue))}";
        for (int i = random.Next(1, 4); i > 0; i--)
        {
            int line = random.Next(7) == 0 ? random.Next(20) : random.Next(100, 1 << 22);

            // From a range that is never used on the internet.
            string address = string.Create(CultureInfo.InvariantCulture, $"100.{64 + (line >> 16)}.{(line >> 8) & 255}.{line & 255}");
            KeepOrigin(account, address, device, 1, (int)SystemLanguage.Vietnamese, Server.Clock.Now - (long)(random.NextDouble() * 28 * Clock.Day));
        }

        // The number is the seed, so equal numbers give equal devices, which is what makes sharing
        // work. From 1L << 60 upwards the text has 16 hexadecimal digits without padding.
        static string Part(int number) => new Random(number).NextInt64(1L << 60, long.MaxValue).ToString("x", CultureInfo.InvariantCulture);
    }
}
