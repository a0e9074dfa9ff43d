using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>A line with its sender as he was when he wrote it.</summary>
/// <param name="TsSend">True UTC; names the line.</param>
/// <param name="English">Of a line that each player reads in the own language; the text is the Vietnamese one then.</param>
internal sealed record ChatLine(
    long TsSend, string UserId, string DisplayName, UserAvatarType AvatarType, string Avatar, int VipExp, UserRole Role, string Text, string? English = null)
{
    /// <summary>What the game itself tells is nobody's.</summary>
    public static ChatLine Of(Account? sender, long tsSend, string text, string? english = null) => sender?.Read(PlayerRecords.Profile) is { } profile
        ? new(tsSend, sender.Id, sender.DisplayName, profile.AvatarType, profile.Avatar, (int)sender[CurrencyType.VipExp], sender.Role, text, english)
        : new(tsSend, "", "Velmora", UserAvatarType.Basic, "0", 0, UserRole.Administrator, text, english);

    public Dictionary<byte, object?> ToEvent(ChatType type, string channel)
    {
        var told = new Dictionary<byte, object?>
        {
            [ChatKey.Type] = (byte)type,
            [ChatKey.UserId] = UserId,
            [ChatKey.TsSend] = TsSend,
            [ChatKey.Channel] = channel,
            [ChatKey.DisplayName] = DisplayName,
            [ChatKey.AvatarType] = (int)AvatarType,
            [ChatKey.AvatarValue] = Avatar,
            [ChatKey.VipExp] = VipExp,
            [ChatKey.UserRole] = (int)Role,
        };
        if (English == null)
        {
            told[ChatKey.Text] = Text;
        }
        else
        {
            told[ChatKey.Texts] = new Dictionary<byte, object?> { [ChatKey.Vietnamese] = Text, [ChatKey.English] = English };
        }

        return told;
    }

    /// <summary>The line in the list of earlier ones: a row for each language.</summary>
    public IEnumerable<object?[]> ToRows() => English == null ? [Row(Text, null)] : [Row(Text, ChatKey.Vietnamese), Row(English, ChatKey.English)];

    private object?[] Row(string text, byte? language) => [UserId, text, TsSend, language, DisplayName, (int)AvatarType, Avatar, VipExp, (int)Role];
}
