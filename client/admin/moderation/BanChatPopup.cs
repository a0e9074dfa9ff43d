using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>Bans a player from the chat because of a message. Its arguments are the sender's id, the name and the text.</summary>
public sealed class BanChatPopup : AdminForm
{
    public BanChatPopup()
        : base("adtool_ban_chat")
    {
        (NeedsArguments, UserIdAt) = (true, 0);
        var minutes = Add(new NumberEntry<int>("adtool_minutes") { Begins = static () => 10, IsNeeded = true });
        var reason = Add(new TextEntry("adtool_reason") { IsLong = true, Begins = () => Argument<string>(2) ?? "", IsNeeded = true });
        Call = () => userUnit == null || minutes.Value == 0 ? null : BanUserPopup.Ban(userUnit.UserId, Code.BanChat, minutes.Value, reason.Value);
        Ends = FormEnd.Sent;
    }
}
