namespace Velmora.Protocol;

/// <summary>To whom a line goes.</summary>
public enum ChatType : byte
{
    All = 0,
    Room = 1,
    UserId = 2,

    /// <summary>What the game itself tells everybody.</summary>
    System = 3,
    GroupId = 4,
    Clan = 5,
}

/// <summary>Key 0 of the answer to a line.</summary>
public enum ChatErrorCode : short
{
    Ok = 0,
    UserIsNull = 16,
    WorldChatIsRepairing = 17,
    SenderIsInvalid = 18,
    ChannelNameIsEmpty = 19,
    InvalidChannel = 20,
}

/// <summary>Keys of a line, in the request and in the event.</summary>
public static class ChatKey
{
    /// <summary>A <see cref="ChatType"/>, as a byte.</summary>
    public const byte Type = 20;
    public const byte Text = 21;
    public const byte UserId = 22;

    /// <summary>True UTC. No two lines have the same.</summary>
    public const byte TsSend = 24;

    /// <summary>Instead of one text: a text for each language, by its number.</summary>
    public const byte Texts = 25;

    /// <summary>The line stays in the world chat; else it is only told.</summary>
    public const byte IsKept = 26;

    /// <summary>The only language whose players see the line.</summary>
    public const byte LanguageShow = 27;

    /// <summary>Of a line that the sender's game has refused: for its words, not for its pattern.</summary>
    public const byte IsBadLanguage = 29;
    public const byte Channel = 30;
    public const byte DisplayName = 40;
    public const byte VipExp = 42;
    public const byte AvatarType = 43;
    public const byte AvatarValue = 44;
    public const byte UserRole = 45;

    /// <summary>The gift code that stands in a text of the game's own.</summary>
    public const byte GiftCode = 46;

    /// <summary>The lines of earlier, oldest first, as rows.</summary>
    public const byte Lines = 22;

    // The texts of a line that each player reads in the own language.
    public const byte English = (byte)SystemLanguage.English;
    public const byte Vietnamese = (byte)SystemLanguage.Vietnamese;

    public const string World = "world";

    /// <summary>The channel of a room.</summary>
    public static string Room(int roomId) => $"room_{roomId}";
}
