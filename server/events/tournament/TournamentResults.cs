using System.Globalization;
using System.Text;
using System.Text.Json.Nodes;
using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>The boards of the tournaments, and what the places are worth.</summary>
internal sealed class TournamentResults(GameServer server, Tournaments tournaments)
{
    /// <summary>By currency and place: those of the tournament that somebody looked at last, or that is being paid.</summary>
    private (int Season, long[][] Prizes) shared;

    /// <summary>The first rows of a board, and the player's own one wherever it stands. With prizes when the tournament is over.</summary>
    public JsonObject Board(Account viewer, ScoreBoard board, bool isOver, int skip, int limit) => new()
    {
        ["Result"] = new JsonArray([.. board.Rows(Math.Max(0, skip), Math.Clamp(limit, 0, TournamentRules.MostPlayers)).Select(r => (JsonNode?)Row(r, isOver))]).ToJsonString(),
        ["RankUser"] = (limit > 0 && board.Of(viewer) is { } own ? Row(own, isOver) : []).ToJsonString(),
        ["DisplayName"] = viewer.DisplayName,
    };

    /// <summary>The pools of this tournament have changed, and so have its prizes.</summary>
    public void Forget(int season) => shared = shared.Season == season ? default : shared;

    /// <summary>False: the place is worth nothing.</summary>
    public bool PayPlace(Account account, EventPlace place)
    {
        var (coins, gems, pigSkins) = PrizeOf(place);
        if (coins + gems + pigSkins == 0)
        {
            return false;
        }

        var record = account.Edit(PlayerRecords.Tournament);
        (record.TopWin, record.TopCoinWin) = (record.TopWin + 1, Math.Max(record.TopCoinWin, coins));
        account.TellParts(Key.UserTournamentStatistic);
        string reason = $"Tournament {place.Season}";
        Gift[] gifts = [new(GiftType.Coin, (int)Math.Min(int.MaxValue, coins)), new(GiftType.Gem, (int)gems), new(GiftType.PigSkin, (int)pigSkins)];
        (string Name, string Value)[] replaces =
        [
            ("$rank", $"{place.Place + 1}"), ("$sum", $"{tournaments.PoolsOf(place.Season)!.Players}"), ("$score", Tournaments.PointsOf(place).ToString("F0", CultureInfo.InvariantCulture)),
        ];
        server.Get<Mail>().Send(new("mailbox_tournament_title", "mailbox_tournament_content", reason) { Replaces = replaces, Gifts = gifts }, account);
        return true;
    }

    private JsonObject Row(EventPlace place, bool isOver)
    {
        var row = new JsonObject
        {
            [isOver ? "Top" : "Rank"] = place.Place,
            ["EndPoint"] = Tournaments.PointsOf(place),
            ["UserId"] = place.Player,
            ["DisplayName"] = server.Accounts.Find(place.Player)?.DisplayName ?? "",
        };
        if (isOver)
        {
            (row["Coin"], row["Gem"], row["PigSkin"]) = PrizeOf(place);
        }

        return row;
    }

    private (long Coins, long Gems, long PigSkins) PrizeOf(EventPlace place)
    {
        if (shared.Season != place.Season)
        {
            var pools = tournaments.PoolsOf(place.Season)!;
            float[] shares = Shares(server.Settings.FilesFolder, pools.Players) ?? Shares(null, pools.Players)!;
            shared = (place.Season, [TournamentPrizes.Split(pools.Coin, shares), TournamentPrizes.Split(pools.Gem, shares), TournamentPrizes.Split(pools.PigSkin, shares)]);
        }

        long[] prize = [.. shared.Prizes.Select(p => p.ElementAtOrDefault(place.Place))];
        return (prize[0], prize[1], prize[2]);
    }

    /// <summary>By the table that the players fetch from here: the operator's, or the game's own if that makes no sense.</summary>
    private static float[]? Shares(string? folder, int players)
    {
        using var file = new StreamReader(new MemoryStream(new WebFiles(folder, static _ => { }).Read("csv/Live/TournamentParticipantsCSV.csv") ?? []), Encoding.UTF8);
        return TournamentPrizes.Percentages(TournamentPrizes.ReadGrid(file.ReadToEnd().Split('\n')), Math.Max(players, TournamentPrizes.LeastPlayers));
    }
}
