using System.Globalization;
using System.IO.Compression;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Velmora.Server;

/// <summary>
/// The logs of all hands in the store, each under its number. Staff call a hand by the day on which it began, by the server's clock,
/// and that number: 260304_17.
/// </summary>
public static class HandLogs
{
    /// <summary>The number of the hand that staff call so; none if there is no such hand.</summary>
    public static long? NumberOf(Store store, string id) =>
        id.Split('_') is [_, var text] && long.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out long number) && IdOf(store, number) == id ? number : null;

    /// <summary>The hand that came after this one at the same table.</summary>
    public static long? After(Store store, long number) => store.First("SELECT id FROM hand WHERE last_id=?1", static r => (long?)r.GetInt64(0), number);

    /// <summary>The document of a hand.</summary>
    public static JsonObject? Find(Store store, long number)
    {
        if (store.First("SELECT last_id, json FROM hand WHERE id=?1", static r => (Last: r.GetInt64(0), Json: r.GetFieldValue<byte[]>(1)), number) is not { Json: { } json, Last: var last })
        {
            return null;
        }

        using var unpacked = new BrotliStream(new MemoryStream(json), CompressionMode.Decompress);
        var hand = JsonNode.Parse(unpacked)!.AsObject();
        (hand["HandId"], hand["LastHandId"]) = (IdOf(store, number), IdOf(store, last) ?? "");
        return hand;
    }

    /// <summary>What the rules need to play a finished hand again.</summary>
    public static HandRecord? FindRecord(Store store, long number) => Find(store, number)?["Record"]?.Deserialize(HandJson.Default.HandRecord);

    /// <summary>The hands of a player and when they began, the newest first.</summary>
    /// <param name="without">The numbers of hands that are passed over.</param>
    public static List<(string Id, long TsCreate)> Of(Store store, string account, int skip, int most, params IEnumerable<long> without) => store.Read(
        "SELECT id, ts FROM hand_player JOIN hand ON id=hand WHERE account=?1 AND hand NOT IN (SELECT value FROM json_each(?4)) ORDER BY hand DESC LIMIT ?2 OFFSET ?3",
        static r => (IdOf(r.GetInt64(0), r.GetInt64(1)), r.GetInt64(1)), account, most, skip, $"[{string.Join(',', without)}]");

    internal static long LastId(Store store) => store.First("SELECT coalesce(max(id), 0) FROM hand", static r => r.GetInt64(0));

    internal static void Write(Store store, long id, long lastId, long ts, byte[] json, IReadOnlyList<Player> players)
    {
        store.Write("INSERT OR REPLACE INTO hand(id, last_id, ts, json) VALUES(?1, ?2, ?3, ?4)", id, lastId, ts, json);
        foreach (var player in players)
        {
            store.Write("INSERT OR IGNORE INTO hand_player(account, hand) VALUES(?1, ?2)", player.Account.Id, id);
        }
    }

    private static string? IdOf(Store store, long number) => store.First("SELECT ts FROM hand WHERE id=?1", static r => (long?)r.GetInt64(0), number) is { } ts ? IdOf(number, ts) : null;

    internal static string IdOf(long number, long ts) => string.Create(CultureInfo.InvariantCulture, $"{DateTimeOffset.FromUnixTimeMilliseconds(ts):yyMMdd}_{number}");
}
