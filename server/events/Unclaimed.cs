using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>What a player has reached in an event stays his when its time to be claimed is over.</summary>
internal static class Unclaimed
{
    /// <summary>Sends all of it in one letter; none where there are no gifts. To be called in the transaction that begins the new day or season.</summary>
    public static void Send(GameServer server, Account account, Letter letter)
    {
        Gift[] gifts = Puzzles.Together([.. letter.Gifts]);
        if (gifts.Length > 0)
        {
            server.Get<Mail>().Send(letter with { Gifts = gifts }, account);
        }
    }
}
