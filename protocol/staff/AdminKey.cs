namespace Velmora.Protocol;

/// <summary>Keys of the staff's commands.</summary>
public static class AdminKey
{
    /// <summary>An <see cref="AdminToolCommand"/>.</summary>
    public const byte Command = 20;
    public const byte Parameters = 21;

    // Within the parameters.

    /// <summary>What a setter sets: a list, or a map.</summary>
    public const byte Values = 23;
    public const byte Skip = 24;
    public const byte Limit = 25;
    public const byte UserId = 26;

    /// <summary>Parts of a player's record, as <see cref="PlayerParameterCode"/> has them.</summary>
    public const byte User = 27;
    public const byte UserIds = 29;

    /// <summary>Which games must be updated: on this device, up to this version.</summary>
    public const byte Device = 30;
    public const byte Version = 31;
    public const byte Address = 32;
    public const byte Reason = 33;
    public const byte Mail = 34;
    public const byte GiftCode = 43;
    public const byte RoomId = 44;
    public const byte Notice = 45;

    /// <summary>In milliseconds.</summary>
    public const byte Duration = 46;

    /// <summary>A notice shows at once.</summary>
    public const byte IsNotice = 52;

    /// <summary>Which offer, bundle or gift.</summary>
    public const byte Selector = 53;
    public const byte DeviceInfo = 54;
    public const byte SubType = 60;

    /// <summary>As "yyMM".</summary>
    public const byte Month = 67;

    /// <summary>Which held messages: 0 all, 1 bad language, 2 selling.</summary>
    public const byte BlockKind = 68;

    /// <summary>Lines of news, each as a row.</summary>
    public const byte News = 66;

    // In answers.
    public const byte Count = 22;
    public const byte Rows = 23;
    public const byte LookerCount = 55;
    public const byte StuckRooms = 69;
    public const byte RemovedRooms = 70;

    // In both.
    public const byte IsWorldChatClosed = 41;
    public const byte IsTicked = 61;
}
