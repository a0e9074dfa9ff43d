namespace Velmora.Protocol;

/// <summary>Keys of all that staff are told about one player. The groups hold what they hold in the player's record.</summary>
public static class StatKey
{
    /// <summary>Rows of a name and a number.</summary>
    public const byte Versions = 31;

    // Groups.
    public const byte Currency = 35;
    public const byte Achievement = 36;
    public const byte Guild = 37;
    public const byte Statistic = 38;
    public const byte Tournament = 39;

    /// <summary>Below the currencies, with its text under <see cref="PlayerParameterCode.Value"/>.</summary>
    public const byte PhoneNumber = 46;

    public const byte TsCreate = 40;
    public const byte IsRate = 48;
    public const byte Language = 49;
    public const byte TsLastSeen = 50;
    public const byte IpAddress = 51;

    /// <summary>A group.</summary>
    public const byte Vip = 65;
}
