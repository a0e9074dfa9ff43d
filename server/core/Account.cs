using System.Text.Json;
using Microsoft.Data.Sqlite;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>
/// A player as the server knows him. There is one object for each player, and what changes in it is kept when the operation
/// that changed it ends well; else it is as it was.
/// </summary>
public sealed class Account
{
    // Stored in columns, so that boards can be sorted by them.
    internal static readonly CurrencyType[] Currencies =
    [
        CurrencyType.Coin, CurrencyType.Gem, CurrencyType.PigSkin, CurrencyType.Key, CurrencyType.Trophy, CurrencyType.VipCoin, CurrencyType.VipExp, CurrencyType.MMR,
        CurrencyType.EventItem,
    ];

    private readonly Accounts accounts;
    private readonly long[] balances = new long[Currencies.Length];
    private readonly Dictionary<string, string> stored = [];
    private readonly Dictionary<string, object> documents = [];
    private readonly Dictionary<string, Func<string>> edited = [];
    private string displayName = "";
    private string? username;
    private UserRole role;
    private long tsLastSeen;

    internal Account(Accounts accounts, string id)
    {
        (this.accounts, Id, Changes) = (accounts, id, new(this));
        Load();
    }

    public string Id { get; }

    /// <summary>By the server's clock, like all times here.</summary>
    public long TsCreate { get; private set; }

    public string DisplayName
    {
        get => displayName;
        set => Change(ref displayName, value);
    }

    /// <summary>The name to log in with, for players who chose one.</summary>
    public string? Username
    {
        get => username;
        set => Change(ref username, value);
    }

    public UserRole Role => role;

    public long TsLastSeen
    {
        get => tsLastSeen;
        set => Change(ref tsLastSeen, value);
    }

    /// <summary>The link on which the player is logged in now.</summary>
    public Session? Session { get; internal set; }
    public bool IsOnline => Session != null;

    /// <summary>The links on which staff look at the game as this player. They don't make him be there.</summary>
    internal HashSet<Session> Views { get; } = [];

    /// <summary>What the player was not told yet.</summary>
    public Changes Changes { get; }

    public long this[CurrencyType currency] => balances[Column(currency)];

    /// <summary>Gives, or takes with a negative amount but never below 0; tells by how much the balance changed.</summary>
    public long ChangeBalance(CurrencyType currency, long amount, string reason, Account? by = null)
    {
        ref long balance = ref balances[Column(currency)];
        long most = currency == CurrencyType.Coin ? long.MaxValue : int.MaxValue;
        long old = balance;
        balance = amount > most - old ? most : Math.Max(0, old + amount);
        if (balance != old)
        {
            accounts.Changed(this);
            accounts.Log(this, currency.ToString(), balance - old, balance, reason, by);
            if (Views.Count > 0)
            {
                Changes.Show(OwnRecord.PartOf(currency));
                accounts.ToTell(this);
            }
        }

        return balance - old;
    }

    /// <summary>Takes a price, or nothing when the player hasn't got so much.</summary>
    public bool Pay(CurrencyType currency, long price, string reason)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(price);
        if (this[currency] < price)
        {
            return false;
        }

        ChangeBalance(currency, -price, reason);
        return true;
    }

    public void SetRole(UserRole value, string reason, Account? by = null)
    {
        Change(ref role, value);
        accounts.Log(this, "Role", 0, (long)value, reason, by);
    }

    /// <summary>A record to look at, for the operation at hand. What is changed in it is not kept: see <see cref="Edit"/>.</summary>
    public T Read<T>(Document<T> document)
        where T : class, new()
    {
        if (!documents.TryGetValue(document.Kind, out object? record))
        {
            record = (stored.TryGetValue(document.Kind, out string? json) ? JsonSerializer.Deserialize(json, document.Type) : null) ?? new T();
            documents[document.Kind] = record;
        }

        if (record is IAwaiting awaiting && accounts.Clock.IsSteady)
        {
            awaiting.Correct(accounts.Clock);
        }

        return (T)record;
    }

    /// <summary>A record to change.</summary>
    public T Edit<T>(Document<T> document)
        where T : class, new()
    {
        var record = Read(document);
        edited[document.Kind] = () => JsonSerializer.Serialize(record, document.Type);
        accounts.Changed(this);
        return record;
    }

    /// <summary>Tells the player, if online, and who looks at the game as him.</summary>
    public void Raise(EventCode code, Dictionary<byte, object?> parameters)
    {
        Session?.Raise(code, parameters);
        foreach (var view in Viewing.MayHear(code) ? Views : [])
        {
            view.Raise(code, parameters);
        }
    }

    /// <summary>
    /// Tells the player what changed in his own record: parts by their <see cref="PlayerParameterCode"/>, also single balances. It
    /// goes with the answer at hand if that takes it from the <see cref="Changes"/>, else right after.
    /// </summary>
    public void TellParts(params ReadOnlySpan<byte> parts)
    {
        Changes.Add(parts);
        accounts.ToTell(this);
    }

    /// <summary>Forgets what has not been saved. False: there is no such player.</summary>
    internal bool Load()
    {
        // If one of the two can't be read, the account stays whole.
        var kept = accounts.Store.Read("SELECT kind, json FROM document WHERE account=?1", static r => (Kind: r.GetString(0), Json: r.GetString(1)), Id);
        bool isThere = accounts.Store.First(
            "SELECT display_name, username, role, ts_create, ts_last_seen, coin, gem, pig_skin, key, trophy, vip_coin, vip_exp, mmr, event_item FROM account WHERE id=?1", Fill, Id);
        stored.Clear();
        documents.Clear();
        edited.Clear();
        foreach (var (kind, json) in kept)
        {
            stored[kind] = json;
        }

        return isThere;
    }

    internal void Save()
    {
        accounts.Store.Write(
            """
            UPDATE account SET display_name=?2, username=?3, role=?4, ts_last_seen=?5,
                coin=?6, gem=?7, pig_skin=?8, key=?9, trophy=?10, vip_coin=?11, vip_exp=?12, mmr=?13, event_item=?14, search_name=?15 WHERE id=?1
            """,
            [Id, displayName, username, (int)role, tsLastSeen, .. balances, FoldedText.Of(displayName)]);
        foreach (var (kind, write) in edited)
        {
            accounts.Store.Write("INSERT OR REPLACE INTO document(account, kind, json) VALUES(?1, ?2, ?3)", Id, kind, write());
        }

        edited.Clear();
    }

    private static int Column(CurrencyType currency) =>
        Array.IndexOf(Currencies, currency) is >= 0 and int column ? column : throw new ArgumentException($"{currency} is no balance of an account.");

    private bool Fill(SqliteDataReader row)
    {
        displayName = row.GetString(0);
        username = row.IsDBNull(1) ? null : row.GetString(1);
        role = (UserRole)row.GetInt32(2);
        TsCreate = row.GetInt64(3);
        tsLastSeen = row.GetInt64(4);
        for (int i = 0; i < balances.Length; i++)
        {
            balances[i] = row.GetInt64(5 + i);
        }

        return true;
    }

    private void Change<T>(ref T field, T value)
    {
        field = value;
        accounts.Changed(this);
    }
}
