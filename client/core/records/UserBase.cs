/*
 * Extends UserUnit with profile fields and two nested records, all carried by one key map. The
 * nested objects are made once and filled in place, so a reference to them stays good after new
 * data arrives.
 */
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>A player's profile.</summary>
public class UserBase : UserUnit
{
    /// <summary>
    /// And takes in the lines of the base class. OrKept applies to the line just before it: a whole
    /// record may come without UserStatistic, but not without UserHunterGuild.
    /// </summary>
    public static new readonly RecordMap<UserBase> Keys = new RecordMap<UserBase>()
        .And(UserUnit.Keys)
        .Long(Code.TsBirthday, static u => u.TsBirthday, static (u, v) => u.TsBirthday = v)
        .Text(Code.Bio, static u => u.Bio, static (u, v) => u.Bio = v)
        .Text(Code.City, static u => u.City, static (u, v) => u.City = v)
        .Record(Code.UserStatistic, static u => u.UserStatistic, UserStatistic.Keys).OrKept()
        .Record(Code.UserHunterGuild, static u => u.UserHunterGuild, UserHunterGuild.Keys);

    public long TsBirthday { get; set; }
    public string Bio { get; set; } = "";
    public string City { get; set; } = "";
    public UserStatistic UserStatistic { get; } = new();
    public UserHunterGuild UserHunterGuild { get; } = new();
}

/// <summary>What a player has turned in to the hunters' guild.</summary>
public sealed class UserHunterGuild
{
    public static readonly RecordMap<UserHunterGuild> Keys = new RecordMap<UserHunterGuild>()
        .Int(Code.PigSkin, static r => r.PigSkin, static (r, v) => r.PigSkin = v);

    /// <summary>
    /// Raised at every store, also when the total is the same as before.
    /// </summary>
    public event Action? OnUpdatePigSkin;

    /// <summary>All that were ever turned in: they make the rank.</summary>
    public int PigSkin { get; set => Observable.Set(ref field, value, OnUpdatePigSkin); }
}
