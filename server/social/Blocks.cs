/*
 * Keeps for each player a list of blocked players, by id with the time of blocking, in the
 * account's BlockRecord. Requests read and change the sender's own list, while other features ask
 * Has before they let one player reach another. When an account goes, OnGone also strikes it from
 * the lists of others.
 */
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>The players whom somebody does not want to hear.</summary>
internal sealed class Blocks(GameServer server) : Feature(server)
{
    public static readonly Schema Tables = new(
        "blocks",
        "CREATE INDEX document_blocks ON document(account) WHERE kind='blocks'");

    private const int MostBlocks = 500;

    public override IReadOnlyList<Operation> Operations =>
    [
        new(OperationCode.GetPlayerBlock, r => Answer(r, r.Account.Read(BlockRecord.Document).Players), IsForViewers: true),
        new(OperationCode.AddBlock, Add),
        new(OperationCode.UnBlock, Remove),
    ];

    /// <summary>
    /// This goes one way: true if account has blocked other, whatever other has done.
    /// </summary>
    public static bool Has(Account account, Account other) => account.Read(BlockRecord.Document).Players.ContainsKey(other.Id);

    /// <summary>Takes the player out of the lists of all who have blocked him.</summary>
    public override void OnGone(Account account)
    {
        // The quotes around the id make it match whole: 12 is not found inside "123".
        string[] others = [.. Server.Store.Read("SELECT account FROM document WHERE kind='blocks' AND instr(json, ?1) > 0", static r => r.GetString(0), $"\"{account.Id}\"")];
        Server.Each(others, other => Server.Accounts.Find(other)?.Edit(BlockRecord.Document).Players.Remove(account.Id));
    }

    private static void Answer(Request request, IEnumerable<KeyValuePair<string, long>> players) =>
        request.Answer(0, new() { [FriendKey.Blocked] = players.Select(static p => (object?)new object?[] { p.Key, Clock.ToUtc(p.Value) }).ToArray() });

    private void Add(Request request)
    {
        var account = request.Account;
        var other = Server.Accounts.Find(request.PlayerId(FriendKey.OtherId));
        if (other == null || other == account)
        {
            request.Answer((short)FriendErrorCode.UserDoesNotExists);
        }
        else if (!Has(account, other) && account.Read(BlockRecord.Document).Players.Count >= MostBlocks)
        {
            // Somebody already on the list gets past this limit, so blocking him again still
            // succeeds when the list is full.
            request.Answer((short)FriendErrorCode.TooManyBlocks);
        }
        else
        {
            var players = account.Edit(BlockRecord.Document).Players;
            // TryAdd keeps the time of the first block, and the answer below reports that one.
            players.TryAdd(other.Id, Server.Clock.Now);
            Answer(request, [new(other.Id, players[other.Id])]);
        }
    }

    private void Remove(Request request)
    {
        // The id is not looked up among the accounts, and one that isn't on the list is simply
        // answered as done.
        request.Account.Edit(BlockRecord.Document).Players.Remove(request.PlayerId(FriendKey.OtherId));
        request.Answer();
    }
}
