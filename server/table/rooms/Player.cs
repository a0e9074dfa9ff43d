using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>Somebody on a seat of a table.</summary>
/// <param name="mind">What thinks for a computer player.</param>
public sealed class Player(Account account, byte seat, CardPlayer? mind)
{
    public Account Account => account;
    public byte Seat => seat;
    public bool IsComputer => Mind != null;
    public bool IsReady { get; internal set; }

    /// <summary>Has cards, or had them in the hand that runs.</summary>
    public bool IsInHand { get; internal set; }

    /// <summary>Taken away when staff play in the place of a computer player.</summary>
    internal CardPlayer? Mind { get; set; } = mind;

    /// <summary>Will leave when the hand is over.</summary>
    internal bool IsLeaving { get; set; }

    /// <summary>The link is lost. The seat is kept until the hand is over.</summary>
    internal bool IsLost { get; set; }

    /// <summary>Let the clock play to the end of the last hand.</summary>
    internal bool IsAway { get; set; }

    /// <summary>After how many hands a computer player has had enough.</summary>
    internal int Patience { get; set; }
}

/// <summary>What is played for: coins, or the chips of a tournament, which travel as smaller numbers.</summary>
internal static class Purse
{
    public static long Of(Account account, RoomKind kind) => kind.IsTournament ? account.Read(PlayerRecords.Tournament).Chip : account[CurrencyType.Coin];

    public static object Box(long amount, RoomKind kind) => kind.IsTournament ? (int)amount : amount;
}
