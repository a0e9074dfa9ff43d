using System.Text.Json;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Somebody in a step of a recorded hand.</summary>
public class SimulateDetailPlayerBase(JsonElement json)
{
    public string UserId { get; } = json.Text("UserId");

    /// <summary>The number of the seat, 0 to 3; any other number is a spectator's.</summary>
    public int PlayerId { get; } = json.Int("PlayerId");

    /// <summary>What the player held after the step, where it tells.</summary>
    public virtual ShortUserCurrency? Balances => null;
}

/// <summary>What a player holds.</summary>
public sealed record ShortUserCurrency(long Coin, int PigSkin, int MMR, int Chip, int Point)
{
    public static readonly ShortUserCurrency None = new(0, 0, 0, 0, 0);

    internal static ShortUserCurrency Read(JsonElement json)
    {
        var (purse, tour) = (json.At("UserCurrency"), json.At("UserTournamentInfo"));
        return new(purse.Long("Coin"), purse.Int("PigSkin"), json.At("UserStatistic").Int("MMR"), tour.Int("Chip"), tour.Int("Point"));
    }
}

/// <summary>A seat as it stands: who sits there, with which cards, and how the hand goes for them.</summary>
public abstract class SimulateDetailSeat(JsonElement json, ShortUserCurrency balances, EndTurnState state) : SimulateDetailPlayerBase(json)
{
    public override ShortUserCurrency Balances { get; } = balances;
    public EndTurnState EndTurnState { get; } = state;
    public CustomCard[] RemainCards { get; } = ShortSimulateCard.CardsOf(json, "RemainCards");
}

/// <summary>After the deal.</summary>
public sealed class SimulateDetailOnStartGamePlayer(JsonElement json) : SimulateDetailSeat(json, ShortUserCurrency.Read(json), EndTurnState.DANGDANH);

/// <summary>During the hand. What the player holds is told only where it changes.</summary>
public sealed class SimulateDetailOnUpdateGamePlayer(JsonElement json, ShortUserCurrency balances) : SimulateDetailSeat(json, balances, (EndTurnState)json.Byte("EndTurnState"));

/// <summary>Came during the hand, and waits for the next one.</summary>
public sealed class SimulateDetailOnPlayerJoinRoomPlayer(JsonElement json) : SimulateDetailSeat(json, ShortUserCurrency.Read(json), EndTurnState.DANGXEM);

/// <summary>Paid, or was paid, for a beaten 2.</summary>
public sealed class SimulateDetailOnBlockTwoPlayer(JsonElement json) : SimulateDetailPlayerBase(json)
{
    public long Coin { get; } = json.Long("Coin");
    public int Chip { get; } = json.Int("Chip");
    public override ShortUserCurrency Balances { get; } = ShortUserCurrency.Read(json);
}

/// <summary>How the hand ended for a player.</summary>
public sealed class SimulateDetailOnEndGamePlayer(JsonElement json) : SimulateDetailPlayerBase(json)
{
    /// <summary>From 0; <see cref="HandPlace.Unplaced"/> and above did not place.</summary>
    public int RankId { get; } = json.Int("RankId");
    public SimulateEndResult EndResult { get; } = new(json.At("EndResult"));
    public override ShortUserCurrency Balances { get; } = ShortUserCurrency.Read(json);
}

/// <summary>What a hand brought or cost.</summary>
public sealed class SimulateEndResult(JsonElement json)
{
    public long Coin { get; } = json.Long("Coin");
    public int PigSkin { get; } = json.Int("PigSkin");
    public int MMR { get; } = json.Int("MMR");
    public int Chip { get; } = json.Int("Chip");
}

/// <summary>Somebody at the table of a recorded hand: the profile as it is now, and the record of the hand.</summary>
public sealed record SimulatePlayer(UserUnit UserUnit, SimulateDetailPlayerBase SimulateDetailPlayerBase);
