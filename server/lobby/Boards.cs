using System.Globalization;
using System.Text.Json.Nodes;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>The boards of the best players. The computer players stand on them like everybody else.</summary>
internal sealed class Boards(GameServer server) : Feature(server)
{
    private const int MostRows = 100;

    /// <summary>What each board is sorted by: the column of the account, and the balance in it.</summary>
    private static readonly Dictionary<int, (string Column, CurrencyType Balance)> Known = new()
    {
        [BoardType.Coin] = ("coin", CurrencyType.Coin),
        [BoardType.MMR] = ("mmr", CurrencyType.MMR),
        [BoardType.Standing] = ("mmr", CurrencyType.MMR),
        [BoardType.Trophy] = ("trophy", CurrencyType.Trophy),
        [BoardType.TrophyTop] = ("trophy", CurrencyType.Trophy),
    };

    public override IReadOnlyList<Operation> Operations => [];

    public override IReadOnlyList<WebRoute> Routes => [new("GetLeaderBoard", GetLeaderBoard)];

    public override IReadOnlyList<Outfit> Outfits =>
    [
        new("trophies", static (account, random) =>
            account.Add(CurrencyType.Trophy, (long)(account.Read(PlayerRecords.Achievement).BattleCount * random.NextDouble() / 3), "Outfit")),
    ];

    /// <summary>How many stand before this player on a board of the <see cref="BoardType"/>s that are kept here.</summary>
    public int PlaceOf(Account player, int type)
    {
        var (column, balance) = Known[type];
        return Server.Store.First($"SELECT count(*) FROM account WHERE ({column}, id) > (?1, ?2)", static r => r.GetInt32(0), player[balance], player.Id);
    }

    private JsonObject GetLeaderBoard(WebCall call)
    {
        int type = Number(call, "type", -1);
        if (!Known.TryGetValue(type, out var board))
        {
            throw new WebException(1, "NoSuchBoard");
        }

        var (player, skip) = (call.Player, Math.Max(0, Number(call, "skip", 0)));
        var rows = Server.Store.Read(
            $"SELECT id, display_name, {board.Column} FROM account WHERE {board.Column} > 0 ORDER BY {board.Column} DESC, id DESC LIMIT ?1 OFFSET ?2",
            static r => (Id: r.GetString(0), Name: r.GetString(1), Value: r.GetInt64(2)),
            Math.Clamp(Number(call, "limit", MostRows), 1, MostRows),
            skip);
        var content = new JsonObject
        {
            ["LeaderBoard"] = type.ToString(CultureInfo.InvariantCulture),
            ["Result"] = new JsonArray([.. rows.Select((row, i) => Row(type, skip + i, row.Id, row.Name, row.Value))]).ToJsonString(),
        };
        AddOwn(content, type, player, PlaceOf(player, type), player[board.Balance]);
        return content;
    }

    private JsonObject Row(int type, int place, string id, string name, long value) => type switch
    {
        BoardType.Coin or BoardType.MMR => new() { ["Special"] = value, ["UserId"] = id, ["DisplayName"] = name },
        BoardType.Standing => new()
        {
            ["UserId"] = id,
            ["RankId"] = place,
            ["OldMMR"] = Server.Accounts.Find(id)!.Read(PlayerRecords.Statistic).OldMMR,
            ["MMR"] = value,
        },
        _ => new() { ["UserId"] = id, ["Score"] = value },
    };

    private static void AddOwn(JsonObject content, int type, Account player, int place, long value)
    {
        switch (type)
        {
            case BoardType.Coin or BoardType.MMR:
                content["RankUser"] = place.ToString(CultureInfo.InvariantCulture);
                content["Currency"] = value.ToString(CultureInfo.InvariantCulture);
                content["UserId"] = player.Id;
                content["DisplayName"] = player.DisplayName;
                break;
            case BoardType.Trophy or BoardType.TrophyTop when value > 0:
                content["RankUser"] = new JsonObject { ["RankId"] = place, ["Score"] = value }.ToJsonString();
                break;
        }
    }

    /// <summary>Whoever asks writes numbers as text.</summary>
    private static int Number(WebCall call, string name, int absent) => int.TryParse(call.Text(name), CultureInfo.InvariantCulture, out int number) ? number : absent;
}
