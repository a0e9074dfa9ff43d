/*
 * Keeps a player's energy as the time when it will be full, not as a current amount, together with
 * the bonuses that change it, and maps it to the keys the player is told.
 */
using System.Text.Json.Serialization;
using static Velmora.Server.OwnRecord;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>The energy that ranked games take.</summary>
public sealed class EnergyRecord : IAwaiting
{
    public int Max { get; set; } = 100;

    /// <summary>When the energy is full again.</summary>
    public long TsFull { get; set; }
    public int Bonus { get; set; }
    public int BonusMax { get; set; }

    /// <summary>Milliseconds that each point comes back sooner.</summary>
    public int BonusRefill { get; set; }

    /// <summary>
    /// The limit handed over is a refill from nothing without BonusRefill: with Max 100 and
    /// BonusMax 20, 120 periods. The cast makes the product a long.
    /// </summary>
    void IAwaiting.Correct(Clock clock) => TsFull = Clock.Awaited(TsFull, clock.Now, (Max + BonusMax) * (long)Velmora.Server.Energy.Period);
}

public static partial class PlayerRecords
{
    public static readonly Document<EnergyRecord> Energy = new("energy", EnergyJson.Default.EnergyRecord);

    /// <summary>
    /// Must stay below Energy, since static fields are initialized in the order they are written.
    /// </summary>
    internal static readonly OwnPart[] EnergyParts =
    [
        Energy.Part(Key.UserEnergy, static x => Map(
            (Key.MaxEnergy, x.Max), (Key.TsLastUpdate, x.TsFull), (Key.BonusEnergy, x.Bonus), (Key.BonusMaxEnergy, x.BonusMax), (Key.BonusRefill, x.BonusRefill))),
    ];
}

[JsonSerializable(typeof(EnergyRecord))]
internal sealed partial class EnergyJson : JsonSerializerContext;
