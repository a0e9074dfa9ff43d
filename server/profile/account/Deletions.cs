using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>Players delete their account: nothing opens it any more, but for 15 days it can be restored. Then it goes, and its traces at friends.</summary>
internal sealed class Deletions(GameServer server) : Feature(server)
{
    public static readonly Schema Tables = new(
        "deletion",
        """
        -- Accounts that go at this time, in true UTC.
        CREATE TABLE deletion(
            account TEXT PRIMARY KEY,
            ts INTEGER NOT NULL
        ) WITHOUT ROWID;
        """);

    private const long Wait = 15 * Clock.Day;
    private const long AtOnce = 1;

    public override IReadOnlyList<Operation> Operations =>
    [
        new(OperationCode.DeleteAccount, Delete),
        new(OperationCode.RemovePendingDeletedAccount, Keep, IsOpen: true),
    ];

    public override IReadOnlyList<ConsoleCommand> ConsoleCommands =>
    [
        new("forget PLAYER", "let a deleted account go now, without its 15 days", words =>
            words is not [var id] || Server.Accounts.Find(id) is not { } account ? null
            : Server.Store.Write("UPDATE deletion SET ts=?2 WHERE account=?1", id, AtOnce) > 0 ? "It goes with the next minutes."
            : $"{account.DisplayName} has not deleted the account."),
    ];

    /// <summary>When the account goes, in true UTC; 0 if it stays.</summary>
    public long EndOf(Account account) => Server.Store.First("SELECT ts FROM deletion WHERE account=?1", static r => r.GetInt64(0), account.Id);

    /// <summary>By a clock that may be wrong only those go that the operator has let go.</summary>
    public override void OnMinute() =>
        Server.Each(Server.Store.Read("SELECT account FROM deletion WHERE ts<=?1", static r => r.GetString(0), Server.Clock.IsTrusted ? Server.Clock.Utc : AtOnce), Go);

    public override void OnGone(Account account) => Release(account.Id);

    /// <summary>Friends first, each a piece of its own: only an account that nobody knows any more goes itself, a minute later.</summary>
    private void Go(string id)
    {
        if (Server.Accounts.Find(id) is not { } account)
        {
            // When many go they may take longer than a minute.
            return;
        }

        string[] friends = [.. account.Read(FriendRecord.Document).Players.Keys];
        if (friends.Length > 0)
        {
            Server.Each(friends, friend => Friends.Part(account, friend, Server.Accounts.Find(friend)));
            return;
        }

        Server.Remove(account);
    }

    private void Delete(Request request)
    {
        var account = request.Account;
        Server.Store.Write("INSERT OR REPLACE INTO deletion(account, ts) VALUES(?1, ?2)", account.Id, Server.Clock.Utc + Wait);
        Server.Accounts.EndKeys(account);
        Server.Accounts.Log(account, "Delete", 0, 0, "Player");
        request.Session.Leave();
        request.Answer();
    }

    /// <summary>Keeps a deleted account. Only for a player who has just proven that it is his.</summary>
    private void Keep(Request request)
    {
        string id = request.Text(Key.UserId, 50);
        if (!Server.Get<Identities>().WasOffered(request.Session, id))
        {
            request.Answer((short)ConnectAccountReturnCode.CannnotFindAccount);
            return;
        }

        Release(id);
        request.Answer();
    }

    private void Release(string id) => Server.Store.Write("DELETE FROM deletion WHERE account=?1", id);
}
