using Microsoft.Data.Sqlite;

namespace Velmora.Server;

/// <summary>
/// SQLite writes to its write-ahead log first; a checkpoint moves that into the database file. It has to wait for the disk, so it is done on a
/// thread and a connection of its own while the rules go on, a little at a time.
/// </summary>
internal sealed class Checkpoints : IDisposable
{
    /// <summary>At so many pages the log has grown faster than it was moved: then the rules have to do it themselves.</summary>
    public const int MostPages = 16_000;

    /// <summary>How many transactions are committed between two checkpoints.</summary>
    private const int Pace = 25;

    /// <summary>
    /// From so many pages on the log should begin anew. SQLite does that when all of it is moved and nothing was committed meanwhile, so it may take
    /// several tries.
    /// </summary>
    private const int LongLog = 2_000;
    private const int MostTries = 50;
    private static readonly TimeSpan UntilNextTry = TimeSpan.FromMilliseconds(20);

    private readonly SqliteConnection db;
    private Task running = Task.CompletedTask;
    private int commits;

    public Checkpoints(string connection)
    {
        db = new(connection);
        db.Open();
    }

    /// <summary>To be called after each commit.</summary>
    public void CountCommit()
    {
        if (++commits % Pace == 0 && running.IsCompleted)
        {
            running = Task.Run(Run);
        }
    }

    public void Dispose()
    {
        running.Wait();
        db.Dispose();
    }

    private void Run()
    {
        try
        {
            using var command = db.CreateCommand();
            command.CommandText = "PRAGMA wal_checkpoint(PASSIVE)";
            for (int i = 0; i < MostTries; i++)
            {
                int before = Volatile.Read(ref commits);
                using (var pages = command.ExecuteReader())
                {
                    if (!pages.Read() || pages.GetInt32(1) < LongLog || before == Volatile.Read(ref commits))
                    {
                        return;
                    }
                }

                Thread.Sleep(UntilNextTry);
            }
        }
        catch (SqliteException)
        {
            // The disk is full, say. All is still in the log, and the next time comes soon.
        }
    }
}
