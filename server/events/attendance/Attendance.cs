using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>Players check in once a day, and each day is worth more than the one before. Who stays away begins anew.</summary>
internal sealed class Attendance(GameServer server) : Feature(server)
{
    private const int LongestId = 100;
    private const byte Board = 1;
    private const byte WatchedAds = 2;

    private static readonly AttendanceBaseData[] Boards = AttendanceBaseData.ReadAll(File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "content", AttendanceBaseData.File)));

    public override IReadOnlyList<Operation> Operations =>
    [
        new(OperationCode.AttendanceCheckIn, CheckIn),
        new(OperationCode.AttendanceRequestInfo, r => r.Answer(0, new() { [Key.Attandance] = Describe(r.Account) }), IsForViewers: true),
    ];

    public override void OnLogin(Account account, Dictionary<byte, object?> reply) => reply[Key.Attandance] = Describe(account);

    /// <summary>The clients reckon in these: tenths of a microsecond since the year 1.</summary>
    private static long Ticks(long ms) => DateTime.UnixEpoch.Ticks + (ms * TimeSpan.TicksPerMillisecond);

    private static AttendanceRecord.Progress ProgressOf(Account account, AttendanceBaseData board) => account.Read(AttendanceRecord.Document).Boards.GetValueOrDefault(board.id) ?? new();

    /// <summary>A day takes some minutes longer for a player who has not checked in yet.</summary>
    private long Now(Account account)
    {
        long late = Server.Clock.Now - Clock.Late;
        return Boards.All(b => ProgressOf(account, b).TsLast / Clock.Day < late / Clock.Day) ? late : Server.Clock.Now;
    }

    /// <summary>After a day away, and after the last day, it is day 1 again.</summary>
    private int DaysOf(Account account, AttendanceBaseData board)
    {
        var record = ProgressOf(account, board);
        long days = (Now(account) / Clock.Day) - (record.TsLast / Clock.Day);
        return days > 0 && (record.Count >= board.maxCheckInCount || (board.resetIfAbsent && days > 1)) ? 0 : record.Count;
    }

    private string Describe(Account account) => new JsonObject
    {
        ["AttendanceList"] = new JsonArray([.. Boards.Select(board => (JsonNode?)new JsonObject
        {
            ["id"] = board.id,
            ["lastCheckInTime"] = ProgressOf(account, board) is { TsLast: > 0 and var last } ? Ticks(last) : 0,
            ["checkInCount"] = DaysOf(account, board),
        })]),
        ["ServerTime"] = Ticks(Now(account)),
    }.ToJsonString();

    private void CheckIn(Request request)
    {
        var (account, id, hasWatched) = (request.Account, request.Text(Board, LongestId), request.Get<bool>(WatchedAds));
        var board = Array.Find(Boards, b => b.id == id) ?? throw Request.Malformed();
        var (now, days) = (Now(account), DaysOf(account, board));
        var boards = account.Edit(AttendanceRecord.Document).Boards;
        if (now / Clock.Day <= ProgressOf(account, board).TsLast / Clock.Day || Array.Find(board.rewardSetting, d => d.day == days + 1) is not { } day)
        {
            throw new RefusedException((short)PlayerInfomationErrorCode.TimeInvalid);
        }

        boards[id] = new() { Count = days + 1, TsLast = now };
        int times = hasWatched ? Math.Max(1, day.adsModify) : 1;
        if (hasWatched)
        {
            Server.Get<Videos>().CountWatched(account);
        }

        Server.Get<Gifts>().Give(account, day.rewards.Select(g => g._GiftType.Currency() == null ? g : g with { Value = g.Value * times }), $"Attendance {day.day}");
        var answer = account.Changes.ToStore();
        answer[Key.Attandance] = Describe(account);
        request.Answer(0, answer);
    }
}

internal sealed class AttendanceRecord : IAwaiting
{
    public static readonly Document<AttendanceRecord> Document = new("attendance", AttendanceJson.Default.AttendanceRecord);

    public Dictionary<string, Progress> Boards { get; set; } = [];

    /// <summary>A last check-in on a day that is still to come was noted by a wrong clock: the run of days goes on today.</summary>
    void IAwaiting.Correct(Clock clock)
    {
        foreach (var board in Boards.Values.Where(b => b.TsLast >= clock.Tomorrow))
        {
            board.TsLast = clock.Now - Clock.Day;
        }
    }

    public sealed class Progress
    {
        public int Count { get; set; }

        /// <summary>By the server's clock.</summary>
        public long TsLast { get; set; }
    }
}

[JsonSerializable(typeof(AttendanceRecord))]
internal sealed partial class AttendanceJson : JsonSerializerContext;
