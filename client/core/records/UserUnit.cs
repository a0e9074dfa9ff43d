/*
 * Gathers a player's identity, looks, role, online state and nested records, and maps them to the
 * wire. Reading goes through Keys, which sets the plain properties and passes nested data on to
 * the objects that the unit already owns. Properties with an event report through Observable, and
 * the nested records raise their own events. A screen that shows a whole player thus has to listen
 * to both.
 */
using Velmora.Protocol;
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>What every player shows to others.</summary>
public class UserUnit
{
    /// <summary>
    /// The VIP entry hands the unit itself to its inner map, because the two values under that key
    /// live apart: Exp in UserVip, the free spins in the unit. Badges are read into a value of
    /// their own, which the existing UserBadgeEquip then takes over through Wear.
    /// </summary>
    public static readonly RecordMap<UserUnit> Keys = new RecordMap<UserUnit>()
        .Text(Code.UserId, static u => u.UserId, static (u, v) => u.UserId = v)
        .Text(Code.DisplayName, static u => u.DisplayName, static (u, v) => u.DisplayName = v)
        .Record(Code.UserAvatar, static u => u.UserAvatar, UserAvatar.Keys)
        .Record(Code.UserCurrency, static u => u.UserCurrency, UserCurrency.Keys)
        .Value(Code.UserRole, static u => u.UserRole.ToString(), WireValue.Name<UserRole>, static (u, v) => u.UserRole = v)
        .Value(Code.UserSex, static u => u.UserSex.ToString(), ReadSex, static (u, v) => u.UserSex = v)
        .Record(Code.UserVip, static u => u, new RecordMap<UserUnit>()
            .Int(Code.Exp, static u => u.UserVip.Exp, static (u, v) => u.UserVip.Exp = v)
            .Int(Code.FreeSpinAmountVipWheel, static u => u.FreeSpinAmountVipWheel, static (u, v) => u.FreeSpinAmountVipWheel = v).OrKept())
        .Byte(Code.UserTitle, static u => u.UserTitle, static (u, v) => u.UserTitle = v)
        .Int(Code.AvatarFrame, static u => u.AvatarFrame, static (u, v) => u.AvatarFrame = v)
        .Value(Code.UserBadgeEquip, static u => u.UserBadgeEquip.Write(), UserBadgeEquip.Read, static (u, v) => u.UserBadgeEquip.Wear(v)).OrKept()
        .Record(Code.UserTournamentInfo, static u => u.UserTournamentInfo, UserTournamentInfo.Keys).OrKept()
        .Bool(Code.IsOnline, static u => u.IsOnline, static (u, v) => u.IsOnline = v).OrKept()
        .Long(Code.TsLastSeen, static u => u.TsLastSeen, static (u, v) => u.TsLastSeen = v).OrKept();

    public event Action? OnUpdateIsOnline;
    public event Action? OnUpdateDisplayName;
    public event Action? OnUpdateAvatarFrame;
    public event Action? OnUpdateUserRole;
    public event Action? OnUpdateUserTitle;
    public event Action? OnUpdateFreeSpinAmountVipWheel;

    public string UserId { get; set; } = "";
    public bool IsOnline { get; set => Observable.Set(ref field, value, OnUpdateIsOnline); }
    /// <summary>
    /// Changes without an event, as UserId and UserSex do, so a screen that shows it needs another
    /// cause to redraw.
    /// </summary>
    public long TsLastSeen { get; set; }
    public string DisplayName { get; set => Observable.Set(ref field, value, OnUpdateDisplayName); } = "";

    /// <summary>0 is the frame that everybody has.</summary>
    public int AvatarFrame { get; set => Observable.Change(ref field, value, OnUpdateAvatarFrame); }
    /// <summary>
    /// Has no setter, like the other nested records: the object stays the same as long as the unit
    /// lives, and handlers added to its events stay attached.
    /// </summary>
    public UserAvatar UserAvatar { get; } = new();
    public UserCurrency UserCurrency { get; } = new();
    /// <summary>
    /// The initial value goes straight to the backing field, so it raises no event.
    /// </summary>
    public UserRole UserRole { get; set => Observable.Set(ref field, value, OnUpdateUserRole); } = UserRole.UserNonActivate;
    public UserTournamentInfo UserTournamentInfo { get; } = new();
    public UserBadgeEquip UserBadgeEquip { get; } = new();
    public int UserTitle { get; set => Observable.Set(ref field, value, OnUpdateUserTitle); }
    public UserVip UserVip { get; } = new();
    public UserSex UserSex { get; set; }
    public int FreeSpinAmountVipWheel { get; set => Observable.Set(ref field, value, OnUpdateFreeSpinAmountVipWheel); }

    /// <summary>
    /// More lenient than the role, where an unknown name throws: here any other string gives Other.
    /// Case counts, so "male" is Other too. Null or a number still throws, in WireValue.Of.
    /// </summary>
    private static UserSex ReadSex(object? value) => WireValue.Of<string>(value) switch
    {
        nameof(UserSex.Male) => UserSex.Male,
        nameof(UserSex.Female) => UserSex.Female,
        _ => UserSex.Other,
    };
}
