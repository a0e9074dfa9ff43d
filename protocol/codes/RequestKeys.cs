namespace Velmora.Protocol;

/// <summary>Keys of purchases.</summary>
public static class ShopKey
{
    /// <summary>What is bought.</summary>
    public const byte Id = 20;

    /// <summary>A <see cref="CurrencyType"/>, as a byte: what is paid with.</summary>
    public const byte Currency = 23;

    /// <summary>The store's proof of a payment.</summary>
    public const byte Receipt = 24;

    /// <summary>The player who asks; the server goes by the login.</summary>
    public const byte UserId = 25;
    public const byte Count = 26;
    public const byte LootBoxType = 166;

    /// <summary>What was drawn, in answers of loot boxes and the VIP wheel.</summary>
    public const byte Results = 147;

    /// <summary>What is bought in the VIP shop.</summary>
    public const byte Article = 23;

    /// <summary>Where the VIP wheel stops.</summary>
    public const byte WheelField = 205;
    public const byte WheelCounters = 207;
}

/// <summary>Keys of the event board's wheel.</summary>
public static class LuckyWheelKey
{
    public const byte IsSpecial = 19;

    /// <summary>The free spin, not the one for a video.</summary>
    public const byte IsFree = 20;
    public const byte Field = 21;
}

/// <summary>Which part of a long list is wanted.</summary>
public static class PageKey
{
    public const byte Skip = 20;
    public const byte Limit = 21;
}

/// <summary>Keys of gifts between players.</summary>
public static class GiftingKey
{
    public const byte GiftId = 21;
    public const byte FriendId = 22;
    public const byte Message = 23;

    /// <summary>One gift that was sent.</summary>
    public const byte GiftOId = 24;

    /// <summary>In the answer: all gifts, or the rows of the board.</summary>
    public const byte Gifts = 22;

    /// <summary>In the answer with the board: where the player stands, from 0.</summary>
    public const byte OwnPlace = 23;
}

/// <summary>Keys of the puzzles.</summary>
public static class PuzzleKey
{
    public const byte Id = 20;
    public const byte Pieces = 21;
    public const byte Steps = 26;
    public const byte Skip = 27;
    public const byte Limit = 28;
    public const byte Rows = 29;
    public const byte Own = 30;

    // Beside the player's records in the answer to a finished play, in milliseconds.
    public const byte Time = 1;
    public const byte Best = 2;
    public const byte OwnBest = 3;
    public const byte Place = 4;

    // For staff.
    public const byte Player = 26;
    public const byte Puzzle = 53;
}

/// <summary>Keys of the pig farm: a method's name and its arguments by name, and the answer in JSON.</summary>
public static class PigFarmKey
{
    public const byte Method = 1;
    public const byte Arguments = 2;
    public const byte Answer = 200;
}

/// <summary>Keys of a report about a player.</summary>
public static class ReportKey
{
    public const byte UserId = 20;
    public const byte Reason = 55;
    public const byte Type = 166;
    public const byte ReportId = 167;
    public const byte Note = 168;

    /// <summary>It adds to an earlier report.</summary>
    public const byte IsSub = 169;
}

/// <summary>Keys of the registration for a tournament.</summary>
public static class TournamentKey
{
    /// <summary>A <see cref="Protocol.RegisterType"/>.</summary>
    public const byte RegisterType = 20;
}
