using System.Text.Json;
using System.Text.Json.Nodes;
using Velmora.Client;
using Velmora.Protocol;

namespace Velmora.Tests;

/// <summary>Writes the log of a made-up hand: four players, three seconds from one thing to the next.</summary>
internal sealed class RecordedTable
{
    public const long Start = 1_772_643_967_000;
    private static readonly string[] Deck =
    [
        "3S 4H 4C 5D 6D 7S 8H 9C 10D JH QS AC 2H", "3C 4S 5S 5H 6S 6H 7C 7H 9D 10S QD KC 2S", "3D 4D 5C 6C 7D 8S 9S JS JC KD KS AS 2C", "3H 8C 8D 9H 10C 10H JD QC QH KH AD AH 2D",
    ];

    private readonly JsonArray steps = [];
    private readonly List<string>[] hands;
    private readonly EndTurnState[] states = [.. Enumerable.Repeat(EndTurnState.DANGDANH, 4)];
    private readonly List<(int Seat, string[] Cards)> plays = [];
    private readonly long[] money;
    private readonly bool isTournament;

    public RecordedTable(int players = 4, bool isTournament = false)
    {
        this.isTournament = isTournament;
        hands = [.. Deck.Take(players).Select(static h => h.Split(' ').ToList())];
        money = [.. new long[] { 128_450, 86_200, 1_200_000, 45_900 }.Take(players).Select(m => isTournament ? m % 997 : m)];
        Add(HandLogEventCode.OnStartGame, new() { ["IdTurn"] = 0, ["TimerTurn"] = Ts + 19_000, ["Details"] = Seats(i => new() { ["RemainCards"] = Cards(hands[i]), ["UserCurrency"] = Purse(i), ["UserStatistic"] = new JsonObject { ["MMR"] = 1250 }, ["UserTournamentInfo"] = Tour(i) }) });
    }

    private string Money => isTournament ? "Chip" : "Coin";

    /// <summary>The time of the next step.</summary>
    public long Ts { get; set; } = Start;

    public RecordedTable Play(int seat, string cards, int next)
    {
        string[] played = cards.Split(' ');
        hands[seat].RemoveAll(played.Contains);
        plays.Add((seat, played));
        return Update(next);
    }

    public RecordedTable Pass(int seat, int next)
    {
        states[seat] = EndTurnState.BOLUOT;
        return Update(next);
    }

    /// <summary>A trick is over.</summary>
    public RecordedTable Lead(int seat)
    {
        plays.Clear();
        Array.Fill(states, EndTurnState.DANGDANH);
        return Update(seat);
    }

    /// <summary>The next play is the one that beats a 2.</summary>
    public RecordedTable Beat(int loser, int winner, long amount)
    {
        (money[loser], money[winner]) = (money[loser] - amount, money[winner] + amount);
        Add(HandLogEventCode.OnBlockTwo, new() { ["Details"] = new JsonArray(Payment(loser, -amount), Payment(winner, amount)) }, seconds: 0);
        return this;
    }

    /// <param name="changes">Of each seat's money; the places follow from them.</param>
    public RecordedTable End(params long[] changes)
    {
        int[] places = [.. changes.Select(c => changes.Count(other => other > c))];
        Add(HandLogEventCode.OnEndGame, new()
        {
            ["Details"] = Seats(i =>
            {
                money[i] += changes[i];
                return new()
                {
                    ["RankId"] = places[i],
                    ["UserCurrency"] = Purse(i),
                    ["UserTournamentInfo"] = Tour(i),
                    ["UserStatistic"] = new JsonObject { ["MMR"] = 1250 + (changes[i] / 400) },
                    ["EndResult"] = new JsonObject { [Money] = changes[i], ["MMR"] = changes[i] / 400 },
                };
            }),
        });
        return this;
    }

    public RecordedTable Say(int seat, string message, string? userId = null) => Pass(HandLogEventCode.OnChat, seat, userId, ("Message", message));

    public RecordedTable Throw(int seat, int target, short id) =>
        Pass(HandLogEventCode.OnSendRPCForRoom, seat, null, ("RPCType", (int)RPCType.ThrowTomato), ("Id", id), ("TargetUserId", $"p{target}"));

    public RecordedTable Show(int seat, short emoji) => Pass(HandLogEventCode.OnSendRPCForRoom, seat, null, ("RPCType", (int)RPCType.UseEmoji), ("Id", emoji), ("Type", 0));

    public RecordedTable Come(int seat) => Pass(HandLogEventCode.OnPlayerJoinRoom, seat, null);

    public RecordedTable Go(int seat) => Pass(HandLogEventCode.OnPlayerLeaveRoom, seat, null);

    /// <summary>Any step, as it stands in the document.</summary>
    public RecordedTable Add(string json)
    {
        steps.Add(JsonNode.Parse(json));
        return this;
    }

    public JsonElement Build(ThirteenCardGameMode mode = ThirteenCardGameMode.BasicMode, bool isRank = false)
    {
        var hand = new JsonObject
        {
            ["HandId"] = "260304_17",
            ["LastHandId"] = "",
            ["GamePlayMode"] = isTournament ? 1 : 0,
            ["GameMode"] = (int)mode,
            [$"{Money}Wager"] = isTournament ? 10 : 10_000,
            ["IsVisible"] = true,
            ["IsRank"] = isRank,
            ["HandCount"] = 3,
            ["TsCreate"] = Start,
            ["TsEndGame"] = Ts,
            ["Details"] = steps.DeepClone(),
        };
        return JsonDocument.Parse(hand.ToJsonString()).RootElement;
    }

    private static JsonArray Cards(IEnumerable<string> names) =>
        new([.. names.Select(static n => CustomCard.All.First(c => c.Name == n)).Select(static c => new JsonObject { ["CardType"] = (int)c.CardType, ["CardValue"] = (int)c.CardValue })]);

    private RecordedTable Update(int next)
    {
        Add(HandLogEventCode.OnUpdateGame, new()
        {
            ["IdTurn"] = next,
            ["TimerTurn"] = Ts + 15_000,
            ["CurrentCards"] = new JsonArray([.. plays.Select(static p => new JsonObject { ["PlayerId"] = p.Seat, ["Content"] = Cards(p.Cards) })]),
            ["Details"] = Seats(i => new() { ["EndTurnState"] = (int)states[i], ["RemainCards"] = Cards(hands[i]) }),
        });
        return this;
    }

    private RecordedTable Pass(HandLogEventCode code, int seat, string? userId, params ReadOnlySpan<(string Key, JsonNode Value)> more)
    {
        var step = new JsonObject { ["UserId"] = userId ?? $"p{seat}", ["PlayerId"] = seat };
        foreach (var (key, value) in more)
        {
            step[key] = value;
        }

        Add(code, step, seconds: 1);
        return this;
    }

    private void Add(HandLogEventCode code, JsonObject step, int seconds = 3)
    {
        (step["EventCode"], step["TsCreate"]) = ((int)code, Ts);
        steps.Add((JsonNode)step);
        Ts += seconds * 1000;
    }

    private JsonArray Seats(Func<int, JsonObject> tell) => new([.. Enumerable.Range(0, 4).Select(i =>
    {
        var seat = i < hands.Length ? tell(i) : [];
        if (i < hands.Length)
        {
            (seat["UserId"], seat["PlayerId"]) = ($"p{i}", i);
        }

        return seat;
    })]);

    private JsonObject Purse(int seat) => new() { ["Coin"] = money[seat], ["PigSkin"] = 12 };

    private JsonObject Tour(int seat) => new() { ["Chip"] = isTournament ? money[seat] : 0, ["Point"] = 3 };

    private JsonObject Payment(int seat, long amount) =>
        new() { ["UserId"] = $"p{seat}", ["PlayerId"] = seat, [Money] = amount, ["UserStatistic"] = new JsonObject { ["MMR"] = 1250 }, ["UserCurrency"] = Purse(seat), ["UserTournamentInfo"] = Tour(seat) };
}
