using System.Buffers.Text;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Microsoft.Data.Sqlite;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>All players. An account opens for a signing key, or for its user name and password: for nothing else.</summary>
public sealed class Accounts(Store store, Clock clock)
{
    // One object for each player, as long as anyone holds it.
    private readonly Dictionary<string, WeakReference<Account>> known = [];
    private readonly HashSet<Account> changed = [];
    private readonly HashSet<Account> untold = [];

    /// <summary>Their last changes were not kept: they have to be read again before anything else is done to them.</summary>
    private readonly HashSet<Account> unread = [];

    internal Store Store => store;
    internal Clock Clock => clock;

    public Account? Find(string id)
    {
        if (known.TryGetValue(id, out var reference) && reference.TryGetTarget(out var account))
        {
            return account;
        }

        if (!store.First("SELECT 1 FROM account WHERE id=?1", static _ => true, id))
        {
            return null;
        }

        account = new Account(this, id);
        known[id] = new(account);
        return account;
    }

    /// <summary>Null when the player is away. Never asks the store.</summary>
    public Account? FindOnline(string id) => known.TryGetValue(id, out var reference) && reference.TryGetTarget(out var account) && account.IsOnline ? account : null;

    public Account? FindByKey(string key) => FindBy("SELECT account FROM signing_key WHERE hash=?1", Hash(key));

    public Account? FindByUsername(string username) => FindBy("SELECT id FROM account WHERE username=?1", username);

    /// <summary>The hash to check a password with, if the player has one.</summary>
    public byte[]? PasswordOf(Account account) => store.First("SELECT password FROM account WHERE id=?1", static r => r.IsDBNull(0) ? null : r.GetFieldValue<byte[]>(0), account.Id);

    public void SetPassword(Account account, byte[] hash) => store.Write("UPDATE account SET password=?2 WHERE id=?1", account.Id, hash);

    public Account Create(string displayName, UserRole role)
    {
        string id = NewId();
        store.Write(
            "INSERT INTO account(id, display_name, role, ts_create, ts_last_seen) VALUES(?1, ?2, ?3, ?4, ?4)",
            id, displayName, (int)role, clock.Now);
        var account = Find(id)!;
        Changed(account);
        return account;
    }

    /// <summary>A further key for an account. It is told this once: the store has only its hash.</summary>
    public string NewKey(Account account, string device)
    {
        string key = Base64Url.EncodeToString(RandomNumberGenerator.GetBytes(32));
        store.Write("INSERT INTO signing_key(hash, account, device, ts_create) VALUES(?1, ?2, ?3, ?4)", Hash(key), account.Id, device, clock.Now);
        return key;
    }

    /// <summary>The account's keys on this device, or on all devices, no longer open it.</summary>
    public void EndKeys(Account account, string? device = null) =>

        // The rows stay, and lead nowhere: they tell that somebody has been here.
        store.Write("UPDATE signing_key SET account='' WHERE account=?1 AND device=coalesce(?2, device)", account.Id, device);

    /// <summary>Nothing opens the account any more but this key, or nothing at all.</summary>
    public void EndOtherKeys(Account account, string? key) =>
        store.Write("UPDATE signing_key SET account='' WHERE account=?1 AND hash IS NOT ?2", account.Id, key == null ? null : Hash(key));

    /// <summary>The player is gone for good. The log stays: it tells of amounts, not of people.</summary>
    public void Remove(Account account)
    {
        EndKeys(account);
        store.Write("DELETE FROM document WHERE account=?1", account.Id);
        store.Write("DELETE FROM hand_player WHERE account=?1", account.Id);
        store.Write("DELETE FROM account WHERE id=?1", account.Id);
        known.Remove(account.Id);
        changed.Remove(account);
    }

    /// <summary>Somebody has been here before. Computer players have no keys and don't count.</summary>
    public bool HasAny() => store.First("SELECT 1 FROM signing_key LIMIT 1", static _ => true);

    /// <summary>Notes something that was done to a player.</summary>
    public void Log(Account account, string what, long amount, long value, string reason, Account? by = null) => store.Write(
        "INSERT INTO log(ts, account, what, amount, value, reason, made_by) VALUES(?1, ?2, ?3, ?4, ?5, ?6, ?7)",
        clock.Now, account.Id, what, amount, value, reason, by?.Id);

    /// <summary>Forgets the accounts that are no longer used anywhere.</summary>
    internal void Tidy()
    {
        foreach (var (id, reference) in known)
        {
            if (!reference.TryGetTarget(out _))
            {
                known.Remove(id);
            }
        }
    }

    internal void Changed(Account account)
    {
        if (unread.Contains(account))
        {
            throw new InvalidOperationException($"The account {account.Id} can't be read now.");
        }

        changed.Add(account);
    }

    /// <summary>The player is told of his <see cref="Account.Changes"/> when the operation is done.</summary>
    internal void ToTell(Account account) => untold.Add(account);

    internal void TellChanges()
    {
        foreach (var account in untold)
        {
            account.Changes.Raise();
        }
    }

    internal void Save()
    {
        foreach (var account in changed)
        {
            account.Save();
        }
    }

    /// <summary>The changes have been kept, or else are undone.</summary>
    internal void End(bool areKept)
    {
        foreach (var account in untold)
        {
            account.Changes.Clear();
        }

        unread.UnionWith(areKept ? [] : changed);
        changed.Clear();
        untold.Clear();
        Undo();
    }

    /// <summary>Brings accounts back to what was kept of them. One that can't be read stays as it is, and is read before anything else is done.</summary>
    internal void Undo()
    {
        foreach (var account in unread)
        {
            try
            {
                if (!account.Load())
                {
                    account.Session?.Forget();
                    known.Remove(account.Id);
                }
            }
            catch (SqliteException)
            {
                continue;
            }

            unread.Remove(account);
        }
    }

    private static byte[] Hash(string key) => SHA256.HashData(Encoding.UTF8.GetBytes(key));

    private Account? FindBy(string sql, object value) => store.First(sql, static r => r.GetString(0), value) is { } id ? Find(id) : null;

    // Short enough to be read out to a friend.
    private string NewId()
    {
        for (; ; )
        {
            string id = RandomNumberGenerator.GetInt32(10_000_000, 100_000_000).ToString(CultureInfo.InvariantCulture);
            if (Find(id) == null)
            {
                return id;
            }
        }
    }
}
