using Velmora.Protocol;
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>Shuts a player out, from everything (0) or from the chat (1). A length below zero is for good.</summary>
public sealed class BanUserPopup : AdminForm
{
    public const int Normal = 0;
    public const int Chat = 1;
    private const long Minute = 60_000;

    public BanUserPopup()
        : base("adtool_ban_user")
    {
        NeedsArguments = true;
        var minutes = Add(new NumberEntry<int>("adtool_minutes") { Begins = static () => 10 });
        var reason = Add(new TextEntry("adtool_reason") { IsLong = true, Begins = static () => "" });
        Call = () => userUnit == null || minutes.Value == 0 ? null : Ban(userUnit.UserId, TypeBan == Normal ? Code.BanNormal : Code.BanChat, minutes.Value, reason.Value);
        Ends = FormEnd.Sent;
    }

    protected override string Caption => TypeBan == Normal ? "adtool_ban_user" : "adtool_ban_chat";

    private int TypeBan => Argument<int>(1);

    /// <param name="kind">What the player is shut out from.</param>
    internal static AdminCall Ban(string userId, byte kind, int minutes, string reason) => new(AdminToolCommand.BanUser)
    {
        [AdminKey.UserId] = userId,
        [AdminKey.User] = Record(kind, new Dictionary<byte, object?> { [Code.Reason] = reason, [Code.TsExpired] = minutes * Minute }),
        Success = "popup_adtool_banacc_success",
    };

    /// <summary>The part of a player's record that tells of a ban.</summary>
    internal static Dictionary<byte, object?> Record(byte kind, object value) => new() { [Code.UserBan] = new Dictionary<byte, object?> { [kind] = value } };
}
