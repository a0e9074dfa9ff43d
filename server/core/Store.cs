using System.Runtime.InteropServices;
using Microsoft.Data.Sqlite;

namespace Velmora.Server;

/// <summary>
/// What lasts: one SQLite file, or memory when no path is given. Used by the server's rules only, one after the other.
/// Each statement is prepared once; its values are numbered ?1, ?2 and so on.
/// </summary>
public sealed class Store : IDisposable
{
    private const int Corrupt = 11;
    private const int NoDatabase = 26;

    /// <summary>A larger file is read through beside the running server, which takes seconds for each gigabyte.</summary>
    private const long MostReadFirst = 256 * 1024 * 1024;

    private readonly SqliteConnection db;

    /// <summary>None for a store in memory.</summary>
    private readonly Checkpoints? checkpoints;
    private readonly Dictionary<string, SqliteCommand> prepared = [];
    private bool isInTransaction;
    private bool hasBegun;
    private bool isFlushed;

    public Store(string path = ":memory:", Schema[]? schemas = null)
    {
        db = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false }.ToString());
        try
        {
            db.Open();
            Execute("PRAGMA journal_mode=WAL");
            Execute("PRAGMA synchronous=NORMAL");
            IsReadThrough = path == ":memory:" || new FileInfo(path).Length <= MostReadFirst;
            if (IsReadThrough && FaultOf(db) is { } fault)
            {
                throw new SqliteException(fault, Corrupt);
            }

            Migrate(schemas ?? Schema.All);
            if (path != ":memory:")
            {
                checkpoints = new(db.ConnectionString);
                Execute($"PRAGMA wal_autocheckpoint={Checkpoints.MostPages}");
            }
        }
        catch
        {
            checkpoints?.Dispose();
            db.Dispose();
            throw;
        }
    }

    /// <summary>The whole file was checked when it was opened. If not, <see cref="FindFault"/> should be asked what is wrong in it.</summary>
    public bool IsReadThrough { get; }

    /// <summary>Every statement that was used so far, once.</summary>
    internal IReadOnlyCollection<string> Statements => prepared.Keys;

    /// <summary>The file itself is damaged: trying again won't help.</summary>
    public static bool IsDamage(SqliteException e) => e.SqliteErrorCode is Corrupt or NoDatabase;

    /// <summary>All that is written within is kept together, or nothing of it when something is thrown.</summary>
    public void InTransaction(Action action)
    {
        if (isInTransaction)
        {
            action();
            return;
        }

        isInTransaction = true;
        try
        {
            action();
            if (hasBegun)
            {
                Execute("COMMIT");
                checkpoints?.CountCommit();
            }
        }
        catch
        {
            RollBack();
            throw;
        }
        finally
        {
            isInTransaction = hasBegun = false;
            if (isFlushed)
            {
                isFlushed = false;
                Execute("PRAGMA synchronous=NORMAL");
            }
        }
    }

    /// <summary>What is being written <see cref="InTransaction"/> must outlast a power cut too, from the moment it is kept. Call it before anything is written.</summary>
    public void FlushOnCommit()
    {
        if (!isInTransaction || hasBegun)
        {
            throw new InvalidOperationException("Too late, or nothing is being written together.");
        }

        isFlushed = true;
        Execute("PRAGMA synchronous=FULL");
    }

    /// <summary>Changes rows and tells how many.</summary>
    public int Write(string sql, params ReadOnlySpan<object?> values)
    {
        if (isInTransaction && !hasBegun)
        {
            // Only now: most of what a server does writes nothing.
            Execute("BEGIN IMMEDIATE");
            hasBegun = true;
        }

        return Prepare(sql, values).ExecuteNonQuery();
    }

    public List<T> Read<T>(string sql, Func<SqliteDataReader, T> row, params ReadOnlySpan<object?> values)
    {
        var rows = new List<T>();
        using var reader = Prepare(sql, values).ExecuteReader();
        while (reader.Read())
        {
            rows.Add(row(reader));
        }

        return rows;
    }

    /// <summary>The first row, or the default where there is none.</summary>
    public T? First<T>(string sql, Func<SqliteDataReader, T> row, params ReadOnlySpan<object?> values)
    {
        using var reader = Prepare(sql, values).ExecuteReader();
        return reader.Read() ? row(reader) : default;
    }

    /// <summary>From any thread: reads what was kept last, while the rules go on. For what has to look at very many rows.</summary>
    public List<T> ReadInBackground<T>(string sql, Func<SqliteDataReader, T> row, params object?[] values)
    {
        if (checkpoints == null)
        {
            // Nobody else reaches a store in memory.
            return Read(sql, row, values);
        }

        using var link = new SqliteConnection(db.ConnectionString);
        link.Open();
        using var command = link.CreateCommand();
        command.CommandText = sql;
        command.Parameters.AddRange(values.Select(static (value, i) => new SqliteParameter($"?{i + 1}", value ?? DBNull.Value)));
        using var reader = command.ExecuteReader();
        var rows = new List<T>();
        while (reader.Read())
        {
            rows.Add(row(reader));
        }

        return rows;
    }

    /// <summary>From any thread: reads the whole file, while the rules go on. None if all is well.</summary>
    public string? FindFault()
    {
        using var link = new SqliteConnection(db.ConnectionString);
        try
        {
            link.Open();
            return FaultOf(link);
        }
        catch (SqliteException e) when (IsDamage(e))
        {
            return e.Message;
        }
    }

    public void Dispose()
    {
        checkpoints?.Dispose();
        foreach (var command in prepared.Values)
        {
            command.Dispose();
        }

        db.Dispose();
    }

    private static string? FaultOf(SqliteConnection link)
    {
        using var command = link.CreateCommand();
        command.CommandText = "PRAGMA quick_check(1)";
        return command.ExecuteScalar() is string and not "ok" and var fault ? fault : null;
    }

    private void RollBack()
    {
        try
        {
            if (hasBegun)
            {
                Execute("ROLLBACK");
            }
        }
        catch (SqliteException)
        {
            // A full disk ends the transaction by itself. What led here is thrown on.
        }
    }

    private void Migrate(Schema[] schemas)
    {
        Migrate(Schema.Core, (int)First("PRAGMA user_version", static r => r.GetInt64(0)), static version => $"PRAGMA user_version={version}");
        var held = Read("SELECT name, version FROM schema", static r => (Name: r.GetString(0), Version: r.GetInt32(1))).ToDictionary(static s => s.Name, static s => s.Version);
        if (held.Keys.Except(schemas.Select(static s => s.Name)).Any())
        {
            throw Newer();
        }

        foreach (var (name, steps) in schemas)
        {
            Migrate(steps, held.GetValueOrDefault(name), version => $"INSERT OR REPLACE INTO schema VALUES('{name}', {version})");
        }
    }

    private void Migrate(string[] steps, int version, Func<int, string> count)
    {
        if (version > steps.Length)
        {
            throw Newer();
        }

        for (; version < steps.Length; version++)
        {
            Execute($"BEGIN; {steps[version]}; {count(version + 1)}; COMMIT");
        }
    }

    private static InvalidDataException Newer() => new("The server's data was written by a newer version of the game.");

    private void Execute(string sql)
    {
        using var command = db.CreateCommand();
        command.CommandText = sql;
        command.ExecuteNonQuery();
    }

    private SqliteCommand Prepare(string sql, ReadOnlySpan<object?> values)
    {
        ref var command = ref CollectionsMarshal.GetValueRefOrAddDefault(prepared, sql, out _);
        if (command == null)
        {
            command = db.CreateCommand();
            command.CommandText = sql;
            for (int i = 1; i <= values.Length; i++)
            {
                command.Parameters.Add(new SqliteParameter { ParameterName = $"?{i}" });
            }
        }

        for (int i = 0; i < values.Length; i++)
        {
            command.Parameters[i].Value = values[i] ?? DBNull.Value;
        }

        return command;
    }
}
