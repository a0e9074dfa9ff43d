using System.Text.Json.Serialization;
using Velmora.Protocol;
using static Velmora.Server.OwnRecord;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>Who a player says to be, and how the player looks to others.</summary>
public sealed class ProfileRecord
{
    /// <summary>As the client numbers languages; 0 is not known yet.</summary>
    public int Language { get; set; }
    public string Fullname { get; set; } = "";
    public UserSex Sex { get; set; }
    public long TsBirthday { get; set; }
    public string Bio { get; set; } = "";
    public string City { get; set; } = "";
    public Proven PhoneNumber { get; set; } = new();
    public Proven Email { get; set; } = new();
    public UserAvatarType AvatarType { get; set; }

    /// <summary>The number of a built-in portrait, or where another one is found.</summary>
    public string Avatar { get; set; } = "0";
    public int AvatarFrame { get; set; }
    public byte Title { get; set; }

    /// <summary>How tables and cards look to the player.</summary>
    public string TableSet { get; set; } = SharedRules.UsualTableSet;

    /// <summary>The badge in each slot; a negative one is none.</summary>
    public int[] Badges { get; set; } = [.. Enumerable.Repeat(BadgeSlot.Empty, BadgeSlot.Count)];

    /// <summary>The player who brought this one along.</summary>
    public string ReferredBy { get; set; } = "";
    public bool IsRate { get; set; }
    public bool IsShowAnnihilation { get; set; }

    /// <summary>Something that the player told and may have proven.</summary>
    public sealed class Proven
    {
        public string Value { get; set; } = "";
        public bool IsConfirmed { get; set; }
    }
}

/// <summary>The accounts elsewhere that open this one too.</summary>
public sealed class ExternalRecord
{
    public string GoogleId { get; set; } = "";
    public string AppleId { get; set; } = "";
    public string GoogleUserId { get; set; } = "";
    public string FacebookId { get; set; } = "";
}

public static partial class PlayerRecords
{
    public static readonly Document<ProfileRecord> Profile = new("profile", ProfileJson.Default.ProfileRecord);
    public static readonly Document<ExternalRecord> External = new("external", ProfileJson.Default.ExternalRecord);

    internal static readonly OwnPart[] ProfileParts =
    [
        Profile.Part(Key.Fullname, static x => x.Fullname),
        Profile.Part(Key.UserAvatar, static x => Map((Key.AvatarType, (byte)x.AvatarType), (Key.Value, x.Avatar))),
        Profile.Part(Key.UserSex, static x => x.Sex.ToString()),
        Profile.Part(Key.UserTitle, static x => x.Title),
        Profile.Part(Key.TsBirthday, static x => x.TsBirthday),
        Profile.Part(Key.Bio, static x => x.Bio),
        Profile.Part(Key.City, static x => x.City),
        Profile.Part(Key.UserPhoneNumber, static x => Proven(x.PhoneNumber)),
        Profile.Part(Key.UserEmail, static x => Proven(x.Email)),
        Profile.Part(Key.AvatarFrame, static x => x.AvatarFrame),
        Profile.Part(Key.UserBadgeEquip, static x => x.Badges.Select(static (badge, slot) => (object?)new object?[] { slot, badge < 0 ? BadgeSlot.Empty : badge }).ToArray()),
        Profile.Part(Key.UserReferralCode, static x => Map((Key.ReferralCode, x.ReferredBy), (Key.UserId, x.ReferredBy))),
        Profile.Part(Key.IsRate, static x => x.IsRate),
        Profile.Part(Key.IsShowAnnihilation, static x => x.IsShowAnnihilation),
        External.Part(
            Key.UserExternal,
            static x => Map((Key.GoogleId, x.GoogleId), (Key.AppleId, x.AppleId), (Key.GoogleUserId, x.GoogleUserId), (Key.FacebookId, x.FacebookId))),
    ];

    private static Dictionary<byte, object?> Proven(ProfileRecord.Proven x) => Map((Key.Value, x.Value), (Key.IsConfirmed, x.IsConfirmed));
}

[JsonSerializable(typeof(ProfileRecord))]
[JsonSerializable(typeof(ExternalRecord))]
internal sealed partial class ProfileJson : JsonSerializerContext;
