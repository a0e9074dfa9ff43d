using Microsoft.Data.Sqlite;
using Velmora.Client;
using Velmora.Runtime;
using Velmora.Server;

namespace Velmora.App;

/// <summary>Finds out why the data folder can't be used.</summary>
internal static class StartFaults
{
    private const long LeastSpace = 1024 * 1024;

    /// <summary>The error of a file that another program has locked.</summary>
    private const int WouldBlock = 11;

    /// <summary>Does something with the folder; what goes wrong is thrown in the player's words.</summary>
    public static T Explain<T>(Func<T> open)
    {
        try
        {
            return open();
        }
        catch (IOException e) when (e.HResult == WouldBlock)
        {
            throw new StartFault("start_twice", $"Velmora is already running with the data folder {DataFolder.Root}");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or InvalidDataException or SqliteException)
        {
            throw new StartFault(Key(e), $"The data folder {DataFolder.Root} can't be used: {e.Message}");
        }
    }

    /// <summary>
    /// Opens the store. A damaged one is set aside together with the key to the account in it, so that the next start makes a new one. A server
    /// that others play on doesn't begin anew by itself: it wants a back-up in that place.
    /// </summary>
    public static Store OpenStore(string path, bool isServerOnly = false)
    {
        if (isServerOnly && !File.Exists(path) && FindDamaged(path) is { } old)
        {
            throw WantBackup(path, old);
        }

        if (IsFull())
        {
            // It might open, but nobody could log in.
            throw new IOException("There is no space left.");
        }

        if (File.Exists(path) && !OperatingSystem.IsWindows())
        {
            // A back-up that was put back may be readable by everybody.
            File.SetUnixFileMode(path, UnixFileMode.UserRead | UnixFileMode.UserWrite);
        }

        try
        {
            return new Store(path);
        }
        catch (SqliteException e) when (Store.IsDamage(e))
        {
            PrivateFile.SetAside(path, $"{path}-wal", $"{path}-shm");
            if (isServerOnly)
            {
                throw WantBackup(path, FindDamaged(path)!);
            }

            StoredIdentity.Visit(ServerAddress.Own);
            StoredIdentity.SetAside();
            throw new StartFault("start_damaged", $"{path} is damaged: it is set aside and a new one is started.");
        }
    }

    /// <summary>The newest store that was set aside here.</summary>
    public static string? FindDamaged(string path) => Directory.GetFiles(Path.GetDirectoryName(path)!, $"{Path.GetFileName(path)}.damaged-*").Max(StringComparer.Ordinal);

    private static StartFault WantBackup(string path, string damaged) =>
        new("start_damaged", $"The server's data is damaged and lies now in {damaged}. Copy a back-up to {path}, or move the damaged file elsewhere to begin anew.");

    private static string Key(Exception e) => e is InvalidDataException ? "start_newer" : IsFull() ? "start_full" : "start_rights";

    private static bool IsFull()
    {
        try
        {
            return new DriveInfo(DataFolder.Root).AvailableFreeSpace < LeastSpace;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }
}
