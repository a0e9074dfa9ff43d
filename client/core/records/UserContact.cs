/*
 * Holds the ways to reach or recognise a player: linked accounts, mail address, phone number,
 * birthday and referral. Most of these records have a key map through which server data is stored
 * by the ordinary setters. Where a setter uses Observable.Change, listeners hear of real changes
 * and not of repeated values.
 */
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>The accounts elsewhere that open this one too; empty where there is none.</summary>
public sealed class UserExternal
{
    /// <summary>
    /// Or makes each key optional in a whole record: a missing id is overwritten with the given
    /// default, so an account that was unlinked does not linger. In a merge a missing id stays as
    /// it is.
    /// </summary>
    public static readonly RecordMap<UserExternal> Keys = new RecordMap<UserExternal>()
        .Text(Code.GoogleId, static r => r.GoogleId, static (r, v) => r.GoogleId = v).Or("")
        .Text(Code.AppleId, static r => r.AppleId, static (r, v) => r.AppleId = v).Or("")
        .Text(Code.GoogleUserId, static r => r.GoogleUserId, static (r, v) => r.GoogleUserId = v).Or("")
        .Text(Code.FacebookId, static r => r.FacebookId, static (r, v) => r.FacebookId = v).Or("");

    /// <summary>
    /// Shared by all the ids and raised once per changed one, so a map that changes two ids raises
    /// it twice, the first time before the second id is stored.
    /// </summary>
    public event Action? onUpdateUserExternal;

    public string GoogleId { get; set => Observable.Change(ref field, value, onUpdateUserExternal); } = "";
    public string AppleId { get; set => Observable.Change(ref field, value, onUpdateUserExternal); } = "";
    public string GoogleUserId { get; set => Observable.Change(ref field, value, onUpdateUserExternal); } = "";
    public string FacebookId { get; set => Observable.Change(ref field, value, onUpdateUserExternal); } = "";
    /// <summary>
    /// Has no line in Keys, so filling, merging and writing pass it by; it changes through this
    /// setter alone.
    /// </summary>
    public string DeviceId { get; set => Observable.Change(ref field, value, onUpdateUserExternal); } = "";
}

public sealed class UserEmail
{
    /// <summary>
    /// The order of the lines is the order of storing: Value is set, and its event raised, before
    /// IsConfirmed follows.
    /// </summary>
    public static readonly RecordMap<UserEmail> Keys = new RecordMap<UserEmail>()
        .Text(Code.Value, static r => r.Value, static (r, v) => r.Value = v)
        .Bool(Code.IsConfirmed, static r => r.IsConfirmed, static (r, v) => r.IsConfirmed = v);

    public event Action? onUpdateEmail;

    public string Value { get; set => Observable.Change(ref field, value, onUpdateEmail); } = "";
    public bool IsConfirmed { get; set => Observable.Change(ref field, value, onUpdateEmail); }
}

public sealed class UserPhoneNumber
{
    public static readonly RecordMap<UserPhoneNumber> Keys = new RecordMap<UserPhoneNumber>()
        .Text(Code.Value, static r => r.Value, static (r, v) => r.Value = v)
        .Bool(Code.IsConfirmed, static r => r.IsConfirmed, static (r, v) => r.IsConfirmed = v);

    /// <summary>
    /// Plain setters: unlike UserEmail, this record tells nobody of a change.
    /// </summary>
    public string Value { get; set; } = "";
    public bool IsConfirmed { get; set; }
}

/// <summary>The birthday as a form asks for it.</summary>
public sealed class UserBirthday
{
    /// <summary>
    /// Raised for each part by itself, so going from 0, 0, 0 to a full date raises it three times,
    /// twice with a date that is still partial.
    /// </summary>
    public event Action? OnUpdateUserBirthday;

    public int Day { get; set => Observable.Change(ref field, value, OnUpdateUserBirthday); }
    public int Month { get; set => Observable.Change(ref field, value, OnUpdateUserBirthday); }
    public int Year { get; set => Observable.Change(ref field, value, OnUpdateUserBirthday); }
}

/// <summary>The player who brought this one along.</summary>
public sealed class UserReferralCode
{
    public static readonly RecordMap<UserReferralCode> Keys = new RecordMap<UserReferralCode>()
        .Text(Code.ReferralCode, static r => r.ReferralCode, static (r, v) => r.ReferralCode = v)
        .Text(Code.UserId, static r => r.UserId, static (r, v) => r.UserId = v);

    public string ReferralCode { get; set; } = "";
    public string UserId { get; set; } = "";
}
