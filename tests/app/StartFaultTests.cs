/*
 * Checks what a player or operator is told when the program can't start, and what becomes of the
 * stored data. The tests write a real database, overwrite it with junk and open it through
 * StartFaults.OpenStore, which throws a StartFault and puts the damaged file aside under a new
 * name. A game then begins with an empty store and forgets its signing key, while a server refuses
 * to start until a backup is put back. The last test checks how exceptions become title keys.
 */
using Velmora.App;
using Velmora.Client;
using Velmora.Runtime;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

public sealed class StartFaultTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance for each test case, so no case sees another's database.
    /// </summary>
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("fault-");

    private string Database => Path.Combine(folder.FullName, "server.db");

    public void Dispose() => folder.Delete(recursive: true);

    [Theory]
    [InlineData(0.0)]
    [InlineData(0.5)]
    public void A_damaged_store_is_set_aside_and_the_next_start_is_anew(double place)
    {
        using (var store = new Store(Database))
        {
            // This row is the mark by which the later query tells old data from a new store.
            store.Write("INSERT INTO signing_key VALUES(x'01', 'an', 'device', 0)");
        }

        using (var file = File.OpenWrite(Database))
        {
            // Rounds down to a multiple of 4096: in a file of 12,288 bytes, 0.5 gives 6144 and
            // then 4096. Place 0.0 hits the file's beginning.
            file.Position = (long)(file.Length * place) / 4096 * 4096;
            file.Write(new byte[8192].Select(static _ => (byte)'x').ToArray());
        }

        StoredIdentity.KeepKey("key");
        Assert.Equal("start_damaged_title", Assert.Throws<StartFault>(() => StartFaults.OpenStore(Database)).TitleKey);
        // The key goes together with the store that was set aside.
        Assert.Equal("", StoredIdentity.SigningKey);
        Assert.Single(folder.GetFiles("server.db.damaged-*"));
        using var next = StartFaults.OpenStore(Database);
        Assert.False(next.First("SELECT 1 FROM signing_key", static _ => true));
    }

    /// <summary>Nobody sits before a server: started again by itself, it must not begin anew.</summary>
    [Fact]
    public void A_server_with_a_damaged_store_waits_for_a_backup()
    {
        using (var store = new Store(Database))
        {
            store.Write("INSERT INTO signing_key VALUES(x'01', 'an', 'device', 0)");
        }

        string backup = $"{Database}.copy";
        File.Copy(Database, backup);
        File.WriteAllText(Database, new string('x', 10_000));
        StoredIdentity.KeepKey("key");
        // Later starts must fail as the first did, and Single shows that they add no further
        // damaged copies.
        for (int start = 0; start < 3; start++)
        {
            var fault = Assert.Throws<StartFault>(() => StartFaults.OpenStore(Database, isServerOnly: true));
            Assert.Contains(folder.GetFiles("server.db.damaged-*").Single().FullName, fault.Message, StringComparison.Ordinal);
        }

        Assert.Equal("key", StoredIdentity.SigningKey);
        Assert.NotNull(StartFaults.FindDamaged(Database));
        // File.Move without overwrite throws if the target exists, so this also proves that the
        // refused starts left no new database there.
        File.Move(backup, Database);
        if (!OperatingSystem.IsWindows())
        {
            // Gives the backup mode 644, readable by others; opening the store has to narrow it to
            // 600.
            File.SetUnixFileMode(Database, (UnixFileMode)0b110_100_100);
        }

        using var next = StartFaults.OpenStore(Database, isServerOnly: true);
        Assert.True(next.First("SELECT 1 FROM signing_key", static _ => true));
        Assert.True(OperatingSystem.IsWindows() || File.GetUnixFileMode(Database) == (UnixFileMode)0b110_000_000);
    }

    [Fact]
    public void What_keeps_the_game_from_its_folder_is_told_apart()
    {
        string path = Path.Combine(folder.FullName, "lock");
        using var taken = Lock();
        // The lock is already held with FileShare.None, so opening it again fails with an
        // IOException, as a second running game would.
        Assert.Equal("start_twice_title", Fault(Lock));
        Assert.Equal("start_rights_title", Fault(static () => throw new UnauthorizedAccessException()));
        Assert.Equal("start_newer_title", Fault(static () => throw new InvalidDataException()));

        FileStream Lock() => new(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);

        static string Fault(Func<FileStream> open) => Assert.Throws<StartFault>(() => StartFaults.Explain(open)).TitleKey;
    }
}
