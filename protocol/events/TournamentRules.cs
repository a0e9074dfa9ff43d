namespace Velmora.Protocol;

/// <summary>The rules of tournaments that client and server share.</summary>
public static class TournamentRules
{
    /// <summary>The number of registrations in the record of a player who isn't registered. With 1 a player can buy back once, with 2 that is done.</summary>
    public const int NotRegistered = int.MaxValue;

    /// <summary>With fewer chips a player can't sit down.</summary>
    public const int Stake = 10;

    /// <summary>Nobody else can register, and the boards have no more rows.</summary>
    public const int MostPlayers = 2000;
}
