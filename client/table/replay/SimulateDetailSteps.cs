using System.Text.Json;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Something that happened in a recorded hand.</summary>
/// <param name="delay">Ms by which it is shown later than it was recorded.</param>
public abstract class SimulateDetailStepBase(JsonElement json, int delay = 0)
{
    /// <summary>By the server's clock.</summary>
    public long TsCreate { get; } = json.Long("TsCreate") + delay;
}

/// <summary>How the whole table stands.</summary>
public abstract class SimulateDetailTableStep(JsonElement json, SimulateDetailSeat?[] details, ShortSimulateCard[] currentCards) : SimulateDetailStepBase(json)
{
    /// <summary>Whose turn it is.</summary>
    public int IdTurn { get; } = json.Int("IdTurn");

    /// <summary>When that turn ends.</summary>
    public long TimerTurn { get; } = json.Long("TimerTurn");

    /// <summary>By seat; none where nobody sits.</summary>
    public SimulateDetailSeat?[] Details { get; } = details;

    /// <summary>What lies on the table, the play to beat last.</summary>
    public ShortSimulateCard[] CurrentCards { get; } = currentCards;
}

public sealed class SimulateDetailOnStartGameStep(JsonElement json, SimulateDetailSeat?[] details) : SimulateDetailTableStep(json, details, []);

public sealed class SimulateDetailOnUpdateGameStep(JsonElement json, SimulateDetailSeat?[] details)
    : SimulateDetailTableStep(json, details, [.. json.Rows("CurrentCards").Select(static play => new ShortSimulateCard(play))]);

/// <summary>Comes after the last play has been seen.</summary>
public sealed class SimulateDetailOnEndGameStep(JsonElement json, SimulateDetailOnEndGamePlayer?[] details) : SimulateDetailStepBase(json, 200)
{
    /// <summary>The hand was won at once.</summary>
    public bool IsGoWhite { get; } = json.Bool("IsGoWhite");

    /// <summary>By seat; null for a player who did not take part.</summary>
    public SimulateDetailOnEndGamePlayer?[] Details { get; } = details;
}

/// <summary>Comes before the play that beat the 2.</summary>
public sealed class SimulateDetailOnBlockTwoStep(JsonElement json) : SimulateDetailStepBase(json, -200)
{
    public SimulateDetailOnBlockTwoPlayer[] Details { get; } = [.. json.Rows("Details").Select(static d => new SimulateDetailOnBlockTwoPlayer(d)).Where(static p => p.UserId.Length > 0)];
}

public sealed class SimulateDetailOnPlayerJoinRoomStep(JsonElement json) : SimulateDetailStepBase(json)
{
    public SimulateDetailOnPlayerJoinRoomPlayer SimulateDetailPlayer { get; } = new(json);
}

public sealed class SimulateDetailOnPlayerLeaveRoomStep(JsonElement json) : SimulateDetailStepBase(json)
{
    public SimulateDetailPlayerBase SimulateDetailPlayer { get; } = new(json);
}

/// <summary>An emoji, or something thrown.</summary>
public sealed class SimulateDetailOnSendRPCForRoomStep(JsonElement json) : SimulateDetailStepBase(json)
{
    public SimulateDetailPlayerBase SimulateDetailPlayer { get; } = new(json);
    public RPCType RPCType { get; } = (RPCType)json.Byte("RPCType");
    public short Id { get; } = (short)json.Long("Id");

    /// <summary>The set of an emoji.</summary>
    public byte Type { get; } = json.Byte("Type");

    /// <summary>Who is hit by what was thrown.</summary>
    public string TargetUserId { get; } = json.Text("TargetUserId");
}

public sealed class SimulateDetailOnChatStep(JsonElement json) : SimulateDetailStepBase(json)
{
    public SimulateDetailPlayerBase SimulateDetailPlayer { get; } = new(json);
    public string Message { get; } = json.Text("Message");
}

/// <summary>A play on the table.</summary>
public sealed class ShortSimulateCard(JsonElement json)
{
    /// <summary>The seat that played it.</summary>
    public int PlayerId { get; } = json.Int("PlayerId");
    public CustomCard[] Content { get; } = CardsOf(json, "Content");

    /// <summary>Cards that don't exist are left out.</summary>
    internal static CustomCard[] CardsOf(JsonElement json, string name) =>
    [
        .. json.Rows(name).Select(static c => (Type: c.Long("CardType", -1), Value: c.Long("CardValue") - (int)CardValue.Two))
            .Where(static c => c is { Type: >= 0 and <= (int)CardType.Hearts, Value: >= 0 and < CardSet.Ranks })
            .Select(static c => CustomCard.All[(int)((c.Type * CardSet.Ranks) + c.Value)]),
    ];
}
