using Microsoft.Data.Sqlite;

namespace Velmora.Server;

/// <summary>What lasts: one SQLite file, or memory when no path is given.</summary>
public sealed class Store : IDisposable
{
    private readonly SqliteConnection db;

    public Store(string path = ":memory:")
    {
        db = new SqliteConnection($"Data Source={path}");
        db.Open();
        Run("PRAGMA journal_mode=WAL; PRAGMA synchronous=NORMAL");
    }

    public void Dispose() => db.Dispose();

    private void Run(string sql)
    {
        using var command = db.CreateCommand();
        command.CommandText = sql;
        command.ExecuteNonQuery();
    }
}
