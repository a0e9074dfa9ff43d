using System.Text.Json;
using System.Text.Json.Serialization;
using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>When players are kept out: the announced closing of the server, and repairs. Both end by themselves. Staff may always come in.</summary>
internal sealed class Closure(GameServer server) : Feature(server)
{
    private long tsOpen;
    private long tsRepaired;

    /// <summary>Held here, or it would be collected before its time.</summary>
    private ITimer? opening;

    /// <summary>Read from any thread.</summary>
    private volatile Notice notice = new(false, false, 0, 0);

    public override IReadOnlyList<Operation> Operations => [new(OperationCode.CheckRepairing, CheckRepairing, IsOpen: true)];

    public override IReadOnlyList<ConsoleCommand> ConsoleCommands =>
    [
        new("close IN [FOR]", "close in so many minutes, for so many; without FOR until \"open\"", Close),
        new("repair FOR", "send everybody away for so many minutes", Repair),
        new("open", "end closing and repair", _ =>
        {
            Open();
            return "The server is open.";
        }),
    ];

    /// <summary>The notice that clients fetch before they connect.</summary>
    public byte[] Status => JsonSerializer.SerializeToUtf8Bytes(notice with { IsUnderMaintenance = IsNow(notice) }, ClosureJson.Default.Notice);

    private Tables Tables => Server.Get<Tables>();

    /// <summary>Closes after a while, and for how long; without an end until <see cref="Open"/>.</summary>
    public void Close(TimeSpan delay, TimeSpan? length)
    {
        Tables.TsClose = Server.Clock.Now + (long)delay.TotalMilliseconds;
        tsOpen = length == null ? long.MaxValue : Tables.TsClose + (long)length.Value.TotalMilliseconds;
        notice = new(true, length == null, (int)(length?.TotalSeconds ?? 0), Tables.TsClose);
        Server.Raise(EventCode.OnServerClose, new() { [Key.TsClose] = Tables.TsClose, [Key.EstimateMaintenanceTime] = notice.EstimateTimeInSeconds });
        if (length != null)
        {
            long announced = Tables.TsClose;
            opening = Server.After(delay + length.Value, () =>
            {
                if (Tables.TsClose == announced)
                {
                    Open();
                }
            });
        }
    }

    /// <summary>Ends closing and repair at once.</summary>
    public void Open()
    {
        (Tables.TsClose, tsOpen, tsRepaired) = (long.MaxValue, 0, 0);
        notice = new(false, false, 0, 0);
        Server.Raise(EventCode.OnServerClose, new() { [Key.TsClose] = 0L });
    }

    /// <summary>Sends everybody but the staff away until the repair is done.</summary>
    public void Repair(TimeSpan length)
    {
        tsRepaired = Server.Clock.Now + (long)length.TotalMilliseconds;
        foreach (var account in Server.Online.Where(static a => a.Role >= UserRole.User))
        {
            account.Raise(EventCode.OnServerRepairing, new() { [RepairKey.IsRepairing] = true, [RepairKey.TsEnd] = tsRepaired });
            account.Session!.Leave();
        }
    }

    /// <summary>What keeps players of this role out now, as the answer to a login; nothing when the door is open.</summary>
    public Dictionary<byte, object?>? Refusal(UserRole role)
    {
        long now = Server.Clock.Now;
        long end = Math.Max(tsRepaired, Tables.TsClose <= now ? tsOpen : 0);
        return end <= now || role < UserRole.User
            ? null
            : new() { [Key.CurrentMillitime] = now, [Key.Repairing] = new Dictionary<byte, object?> { [RepairKey.TsEnd] = end } };
    }

    public override void OnLogin(Account account, Dictionary<byte, object?> reply)
    {
        if (Tables.TsClose != long.MaxValue)
        {
            (reply[Key.TsClose], reply[Key.EstimateMaintenanceTime]) = (Tables.TsClose, notice.EstimateTimeInSeconds);
        }
    }

    private string? Close(string[] words)
    {
        TimeSpan?[] times = [.. words.Select(ServerConsole.Minutes)];
        if (times.Length is not (1 or 2) || times.Contains(null))
        {
            return null;
        }

        Close(times[0]!.Value, times.ElementAtOrDefault(1));
        return "The server will close.";
    }

    private string? Repair(string[] words)
    {
        if (words is not [var text] || ServerConsole.Minutes(text) is not { } length)
        {
            return null;
        }

        Repair(length);
        return "The repair has begun.";
    }

    private bool IsNow(Notice told) => told.IsUnderMaintenance && told.StartingCloseInMiliseconds <= Server.Clock.Now;

    private void CheckRepairing(Request request) => request.Answer(0, new() { [RepairKey.IsRepairing] = tsRepaired > Server.Clock.Now, [RepairKey.TsEnd] = tsRepaired });

    internal sealed record Notice(
        [property: JsonPropertyName("isUnderMaintenance")] bool IsUnderMaintenance,
        [property: JsonPropertyName("serverShutDown")] bool ServerShutDown,
        [property: JsonPropertyName("estimateTimeInSeconds")] int EstimateTimeInSeconds,
        [property: JsonPropertyName("startingCloseInMiliseconds")] long StartingCloseInMiliseconds);
}

[JsonSerializable(typeof(Closure.Notice))]
internal sealed partial class ClosureJson : JsonSerializerContext;
