namespace Velmora.Protocol;

/// <summary>A player who is shut out, from everything or from the chat.</summary>
/// <param name="TsExpired">The smallest number: never.</param>
/// <param name="UserIdCreate">Who did it; nobody for the server's own console.</param>
public readonly record struct BanRow(string UserId, long TsExpired, long TsCreated, string Reason, bool IsChat, string UserIdCreate)
{
    public object?[] Wire => [UserId, TsExpired, TsCreated, Reason, IsChat ? 1 : 0, UserIdCreate];

    public static BanRow Read(object?[] row) => new(row.Text(0), row.Long(1), row.Long(2), row.Text(3), row.Int(4) != 0, row.Text(5));
}

/// <summary>An address from which nobody comes in.</summary>
/// <param name="UserId">Who shut it out.</param>
public readonly record struct AddressBanRow(string IPAddress, string Reason, string UserId, bool Enable, long TsCreate)
{
    public object?[] Wire => [IPAddress, Reason, UserId, Enable, TsCreate];

    public static AddressBanRow Read(object?[] row) => new(row.Text(0), row.Text(1), row.Text(2), row.Flag(3), row.Long(4));
}

/// <summary>A device that is shut out, from everything or from the chat.</summary>
/// <param name="UserId">Who shut it out.</param>
/// <param name="TsExpired">-1: never.</param>
public readonly record struct DeviceBanRow(string DeviceInfo, string Reason, string UserId, bool Enable, long TsCreate, long TsExpired)
{
    public object?[] Wire => [DeviceInfo, Reason, UserId, Enable, TsCreate, TsExpired];

    public static DeviceBanRow Read(object?[] row) => new(row.Text(0), row.Text(1), row.Text(2), row.Flag(3), row.Long(4), row.Length > 5 ? row.Long(5) : 0);
}

/// <summary>Somebody who came from the same addresses as another player, or on the same devices.</summary>
/// <param name="IPLst">Those that they share.</param>
public readonly record struct SharedOriginRow(string UserId, string[] IPLst)
{
    public object?[] Wire => [UserId, IPLst];

    public static SharedOriginRow Read(object?[] row) => new(row.Text(0), row.Texts(1));
}

/// <summary>A line of chat that only its sender got to see.</summary>
/// <param name="IsMuted">There is nothing wrong with it: nobody was to read the sender.</param>
public readonly record struct BlockedLineRow(string UserId, ChatType ChatType, string Message, long TsCreate, bool IsBadLanguage, bool IsMuted = false)
{
    public object?[] Wire => [UserId, (byte)ChatType, Message, TsCreate, IsBadLanguage, IsMuted];

    public static BlockedLineRow Read(object?[] row) =>
        new(row.Text(0), (ChatType)row.Byte(1), row.Text(2), row.Long(3), row.Length > 4 && row.Flag(4), row.Length > 5 && row.Flag(5));
}
