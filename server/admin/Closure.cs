using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>
/// When players are kept out: the announced closing of the server, and repairs. Both survive restarts, because most of them are made for one.
/// Staff may always come in.
/// </summary>
internal sealed class Closure : Feature
{
    public static readonly Schema Tables = new("closure", "CREATE TABLE closure(json TEXT NOT NULL)");

    private const long NotByItself = long.MaxValue;

    /// <summary>Nobody closes for longer, or announces it sooner: that is a typing error.</summary>
    private static readonly TimeSpan Most = TimeSpan.FromDays(30);

    /// <summary>Milliseconds after the closing in which players end what they had begun, as a film that pays a reward.</summary>
    private const long TimeToEnd = 60_000;

    private static readonly Closing None = new(long.MaxValue, 0, new(false, false, 0, 0));

    /// <summary>Read from any thread.</summary>
    private volatile Closing closing = None;

    /// <summary>Runs when the server closes or opens, if that is within a minute.</summary>
    private ITimer? next;

    public Closure(GameServer server)
        : base(server) => server.Post(() =>
        {
            if (server.Store.First("SELECT json FROM closure", static r => r.GetString(0)) is { } json)
            {
                Apply(JsonSerializer.Deserialize(json, ClosureJson.Default.Closing)!);
            }
        });

    public override IReadOnlyList<Operation> Operations => [new(OperationCode.CheckRepairing, CheckRepairing, IsOpen: true, IsForViewers: true)];

    public override IReadOnlyList<WebRoute> Routes => [new("gameconfig/ChangeServerMaintenanceSetting", ChangeNotice, WebAccess.Staff) { TellsSuccess = true }];

    public override IReadOnlyList<StaffCommand> StaffCommands =>
    [
        new(AdminToolCommand.SetServerClose, Close),
        new(AdminToolCommand.StopServerClose, r =>
        {
            Open();
            Server.Accounts.Log(r.Account, "Closure", 0, 0, "", r.Account);
            r.Answer();
        }),
    ];

    public override IReadOnlyList<ConsoleCommand> ConsoleCommands =>
    [
        new("close IN [FOR]", "close in so many minutes, for so many, at most 30 days; without FOR until \"open\"", Close),
        new("repair FOR", "send everybody away for so many minutes, at most 30 days", Repair),
        new("open", "end closing and repair", _ =>
        {
            Open();
            return "The server is open.";
        }),
    ];

    /// <summary>The notice that clients fetch before they connect.</summary>
    public byte[] Status
    {
        get
        {
            var notice = closing.Notice;
            return JsonSerializer.SerializeToUtf8Bytes(
                notice with { IsUnderMaintenance = notice.IsUnderMaintenance && notice.StartingCloseInMiliseconds <= Server.Clock.Now }, ClosureJson.Default.Notice);
        }
    }

    /// <summary>Closes the server after a delay. Without a length it stays closed until <see cref="Open"/>.</summary>
    public void Close(TimeSpan delay, TimeSpan? length)
    {
        long close = Server.Clock.Now + (long)delay.TotalMilliseconds;
        Announce(close, length == null ? NotByItself : close + (long)length.Value.TotalMilliseconds, (int)(length?.TotalSeconds ?? 0));
    }

    /// <summary>Ends closing and repair at once.</summary>
    public void Open() => Open(None);

    private void Open(Closing rest)
    {
        Keep(rest);
        Server.Raise(EventCode.OnServerClose, new() { [Key.TsClose] = 0L });

        // Whoever still sits at a table plays on.
        Server.Get<Tables>().Settle();
    }

    /// <summary>Sends everybody but the staff away until the repair is done.</summary>
    public void Repair(TimeSpan length)
    {
        long end = Server.Clock.Now + (long)length.TotalMilliseconds;
        Keep(closing with { TsRepaired = end });

        // Who is sent away can't play to the end: no such hand counts.
        Server.Get<Tables>().BreakOff();
        foreach (var account in Server.Online.Where(static a => a.Session!.Role >= UserRole.User))
        {
            account.Raise(EventCode.OnServerRepairing, new() { [RepairKey.IsRepairing] = true, [RepairKey.TsEnd] = end });
            account.Session!.Leave();
        }
    }

    /// <summary>What keeps players of this role out now, as the answer to a login; nothing when the door is open.</summary>
    public Dictionary<byte, object?>? Refusal(UserRole role)
    {
        long now = Server.Clock.Now;
        long end = EndAt(now);
        return end <= now || role < UserRole.User
            ? null
            : new() { [Key.CurrentMillitime] = now, [Key.Repairing] = new Dictionary<byte, object?> { [RepairKey.TsEnd] = end } };
    }

    /// <summary>Whoever is here may still act: the server is open or has only just closed, or he has a hand to end.</summary>
    public bool MayAct(Account account, UserRole role) =>
        Refusal(role) == null || Server.Clock.Now - closing.TsClose is >= 0 and < TimeToEnd || Server.Get<Tables>().HandOf(account) != null;

    public override void OnLogin(Account account, Dictionary<byte, object?> reply)
    {
        if (closing.TsClose != None.TsClose)
        {
            (reply[Key.TsClose], reply[Key.EstimateMaintenanceTime]) = (closing.TsClose, closing.EstimateInSeconds);
        }
    }

    /// <summary>Closes and opens in time, also when an error has stopped the timer.</summary>
    public override void OnMinute()
    {
        long now = Server.Clock.Now;
        if (closing.TsOpen > 0 && closing.TsOpen <= now)
        {
            // A repair may take longer.
            Open(None with { TsRepaired = closing.TsRepaired });
            return;
        }

        long left = (closing.TsClose > now ? closing.TsClose : closing.TsOpen) - now;
        next?.Dispose();
        next = left is > 0 and < 60_000 ? Server.After(TimeSpan.FromMilliseconds(left), OnMinute) : null;
        if (closing.TsClose <= now)
        {
            // Nobody sits on at a table where no hand runs.
            Server.Get<Tables>().Settle();
        }
    }

    private void Announce(long tsClose, long tsOpen, int estimate)
    {
        Keep(new(tsClose, tsOpen, new(true, estimate == 0, estimate, tsClose)) { EstimateInSeconds = estimate, TsRepaired = closing.TsRepaired });
        Server.Raise(EventCode.OnServerClose, new() { [Key.TsClose] = tsClose, [Key.EstimateMaintenanceTime] = estimate });
    }

    private void Keep(Closing next)
    {
        Server.Store.Write("DELETE FROM closure");
        if (next != None)
        {
            Server.Store.Write("INSERT INTO closure VALUES(?1)", JsonSerializer.Serialize(next, ClosureJson.Default.Closing));
        }

        Apply(next);
    }

    private void Apply(Closing next)
    {
        closing = next;
        Server.Get<Tables>().TsClose = next.TsClose;
        OnMinute();
    }

    /// <summary>The length that staff give is only a guess for the players: the server stays closed until somebody opens it.</summary>
    private void Close(Request request)
    {
        if (request.Get<object?[]>(AdminKey.Values) is not [long close, int estimate])
        {
            throw Request.Malformed();
        }

        if (close <= 0 || estimate <= 0 || !Clock.IsDate(close) || close + (estimate * 1000L) <= Server.Clock.Now
            || estimate > Most.TotalSeconds || close - Server.Clock.Now > Most.TotalMilliseconds)
        {
            throw Staff.Invalid();
        }

        Announce(close, NotByItself, estimate);
        Server.Accounts.Log(request.Account, "Closure", estimate, close, "", request.Account);
        request.Answer();
    }

    private JsonNode? ChangeNotice(WebCall call)
    {
        var notice = new Notice(
            call.Flag("isUnderMaintenance"), call.Flag("serverShutDown"), (int)Math.Clamp(call.Long("estimateTimeInSeconds"), 0, int.MaxValue), call.Long("startingCloseInMiliseconds"));
        Keep(closing with { Notice = notice });
        Server.Accounts.Log(call.Player, "MaintenanceNotice", notice.EstimateTimeInSeconds, notice.StartingCloseInMiliseconds, "", call.Player);
        return null;
    }

    private static TimeSpan? Minutes(string text) => ServerConsole.Minutes(text) is { } length && length <= Most ? length : null;

    private string? Close(string[] words)
    {
        TimeSpan?[] times = [.. words.Select(Minutes)];
        if (times.Length is not (1 or 2) || times.Contains(null))
        {
            return null;
        }

        Close(times[0]!.Value, times.ElementAtOrDefault(1));
        return "The server will close.";
    }

    private string? Repair(string[] words)
    {
        if (words is not [var text] || Minutes(text) is not { } length)
        {
            return null;
        }

        Repair(length);
        return "The repair has begun.";
    }

    private void CheckRepairing(Request request)
    {
        long now = Server.Clock.Now;
        long end = EndAt(now);
        request.Answer(0, new() { [RepairKey.IsRepairing] = end > now, [RepairKey.TsEnd] = end });
    }

    /// <summary>When players may come in again; not ahead while the door is open.</summary>
    private long EndAt(long now) => Math.Max(closing.TsRepaired, closing.TsClose <= now ? closing.EndAt(now) : 0);

    /// <param name="TsClose">By the server's clock, like all times here.</param>
    /// <param name="TsOpen">When it opens by itself, if it does.</param>
    internal sealed record Closing(long TsClose, long TsOpen, Notice Notice)
    {
        /// <summary>0: nobody knows.</summary>
        public int EstimateInSeconds { get; init; }

        /// <summary>Until then players are kept out by a repair.</summary>
        public long TsRepaired { get; init; }

        /// <summary>When it will be open again, as far as that can be told.</summary>
        public long EndAt(long now) =>
            TsOpen != NotByItself ? TsOpen : TsClose + (EstimateInSeconds * 1000L) is var end && end > now ? end : long.MaxValue;
    }

    internal sealed record Notice(
        [property: JsonPropertyName("isUnderMaintenance")] bool IsUnderMaintenance,
        [property: JsonPropertyName("serverShutDown")] bool ServerShutDown,
        [property: JsonPropertyName("estimateTimeInSeconds")] int EstimateTimeInSeconds,
        [property: JsonPropertyName("startingCloseInMiliseconds")] long StartingCloseInMiliseconds);
}

[JsonSerializable(typeof(Closure.Closing))]
[JsonSerializable(typeof(Closure.Notice))]
internal sealed partial class ClosureJson : JsonSerializerContext;
