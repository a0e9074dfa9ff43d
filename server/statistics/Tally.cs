using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>Counts what staff want to know the number of, where it happens.</summary>
internal sealed class Tally(GameServer server) : Feature(server)
{
    public static readonly Schema Tables = new(
        "tally",
        """
        -- How often something has happened. Season and day are those of an event, else 0.
        CREATE TABLE tally(
            subject TEXT NOT NULL,
            season INTEGER NOT NULL,
            day INTEGER NOT NULL,
            name TEXT NOT NULL,
            count INTEGER NOT NULL,
            PRIMARY KEY(subject, season, day, name)
        ) WITHOUT ROWID;
        """);

    // The ways in which hands end, and how many players were locked in them.
    public const string Hands = "hand", White = "white", Plain = "plain", Beaten = "beaten", Locked = "locked";

    // What was in the loot boxes, by rarity and by kind.
    public const string LootBoxes = "lootbox", OtherThing = "thing", UniqueFrame = "frame";

    public override IReadOnlyList<Operation> Operations => [];

    public void Count(string subject, string name, long amount = 1, int season = 0, int day = 0)
    {
        if (amount > 0)
        {
            Server.Store.Write(
                "INSERT INTO tally(subject, season, day, name, count) VALUES(?1, ?2, ?3, ?4, ?5) ON CONFLICT DO UPDATE SET count=count+?5", subject, season, day, name, amount);
        }
    }

    public int Of(string subject, string name) =>
        (int)Math.Min(int.MaxValue, Server.Store.First("SELECT count FROM tally WHERE subject=?1 AND season=0 AND day=0 AND name=?2", static r => r.GetInt64(0), subject, name));

    /// <summary>All of a season, day by day.</summary>
    public List<(int Day, string Name, long Count)> Of(string subject, int season) =>
        Server.Store.Read("SELECT day, name, count FROM tally WHERE subject=?1 AND season=?2 ORDER BY day, name", static r => (r.GetInt32(0), r.GetString(1), r.GetInt64(2)), subject, season);
}
