using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>The energy that ranked games take.</summary>
public sealed class UserEnergy
{
    public static readonly RecordMap<UserEnergy> Keys = new RecordMap<UserEnergy>()
        .Int(Code.MaxEnergy, static r => r.MaxEnergy, static (r, v) => r.MaxEnergy = v).Or(100)
        .Long(Code.TsLastUpdate, static r => r.TsLastUpdate, static (r, v) => r.TsLastUpdate = v)
        .Int(Code.BonusEnergy, static r => r.BonusEnergy, static (r, v) => r.BonusEnergy = v)
        .Int(Code.BonusMaxEnergy, static r => r.BonusMaxEnergy, static (r, v) => r.BonusMaxEnergy = v).Or(0)
        .Int(Code.BonusRefill, static r => r.BonusRefill, static (r, v) => r.BonusRefill = v).Or(0);

    /// <summary>The server has sent new values.</summary>
    public event Action? OnUpdate;

    public int MaxEnergy { get; set; }

    /// <summary>When the energy was last counted.</summary>
    public long TsLastUpdate { get; set => Observable.Set(ref field, value, OnUpdate); }

    /// <summary>Points above the maximum.</summary>
    public int BonusEnergy { get; set; }

    /// <summary>Added to the maximum.</summary>
    public int BonusMaxEnergy { get; set; }

    /// <summary>Milliseconds by which a point refills sooner.</summary>
    public int BonusRefill { get; set; }
}
