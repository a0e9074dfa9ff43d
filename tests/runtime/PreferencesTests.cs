/*
 * Checks that the preferences store keeps its values across restarts, damage and refused writes,
 * as plain text or encrypted. Each test works in a temporary folder of its own, and Open creates a
 * store on the same files each time, so disposing one and opening another stands for a restart.
 * Disposing a store writes what is still pending.
 */
using System.Diagnostics;
using Velmora.Runtime;
using Xunit;

namespace Velmora.Tests;

public sealed class PreferencesTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("preferences-").FullName;

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Values_keep_their_kind_over_a_restart(bool encrypted)
    {
        using (var first = Open(encrypted))
        {
            first.Set("int", -5);
            first.Set("long", long.MaxValue);
            first.Set("float", 0.1f);
            first.Set("whole float", 3.0);
            first.Set("text", "Đỗ \"Ánh\"\n\uD800");
            first.Set("flag", true);
            first.Set("gone", 1);
            first.Delete("gone");
        }

        using var again = Open(encrypted);
        // A long that does not fit an int is not cut short: the caller's default, 7, comes back.
        Assert.Equal((-5, long.MaxValue, 7), (again.GetInt("int"), again.GetLong("long"), again.GetInt("long", 7)));
        Assert.Equal((0.1f, 3f), (again.GetFloat("float"), again.GetFloat("whole float")));
        // Half a surrogate pair cannot be written as UTF-8 and returns as the replacement
        // character.
        Assert.Equal(("Đỗ \"Ánh\"\n\uFFFD", true, false), (again.GetText("text"), again.GetBool("flag"), again.Has("gone")));
        // A value of another kind counts as absent and gives the default.
        Assert.Equal(("", 4, false), (again.GetText("int"), again.GetInt("text", 4), again.GetBool("none")));
        Assert.Equal(encrypted, !File.ReadAllText(Store).Contains("flag", StringComparison.Ordinal));
        // The key file lies in the same folder and is covered too. Windows has no such modes and
        // is passed over.
        foreach (string file in Directory.GetFiles(folder))
        {
            Assert.True(OperatingSystem.IsWindows() || File.GetUnixFileMode(file) == (UnixFileMode.UserRead | UnixFileMode.UserWrite));
        }
    }

    [Theory]
    [InlineData(false, "values")]
    [InlineData(true, "values")]
    [InlineData(true, "key")]
    public void A_damaged_file_is_kept_aside_and_the_store_goes_on(bool encrypted, string damaged)
    {
        using (var first = Open(encrypted))
        {
            first.Set("coins", 5);
        }

        // Broken off in the middle, this is neither valid JSON nor a usable key or encrypted text.
        // The store has to open empty, move the file aside under a new name and write afresh.
        File.WriteAllText(Path.Combine(folder, damaged), "{\"coins\": 5");
        using (var second = Open(encrypted))
        {
            Assert.False(second.Has("coins"));
            second.Set("coins", 6);
        }

        Assert.NotEmpty(Directory.GetFiles(folder, damaged + ".damaged-*"));
        using var third = Open(encrypted);
        Assert.Equal(6, third.GetInt("coins"));
    }

    [Fact]
    public void A_burst_is_written_once_and_by_itself()
    {
        using var store = Open(encrypted: false);
        var time = Stopwatch.StartNew();
        for (int i = 0; i < 1000; i++)
        {
            store.Set("count", i);
        }

        // It gathers for half a second, which may be over on a busy machine: only then may a second write bring the rest.
        bool isWritten = File.Exists(Store), isQuick = time.ElapsedMilliseconds < 400;
        Assert.False(isWritten && isQuick);
        Assert.True(SpinWait.SpinUntil(() => File.Exists(Store) && (isQuick || File.ReadAllText(Store).Contains("999", StringComparison.Ordinal)), 10_000));
        Assert.Contains("999", File.ReadAllText(Store), StringComparison.Ordinal);
    }

    [Fact]
    public void After_a_write_that_the_disk_refused_the_next_change_is_written_by_itself()
    {
        using var store = Open(encrypted: false);
        // The store writes to this name first, and a directory in its place makes that fail.
        string obstacle = Directory.CreateDirectory(Store + ".new").FullName;
        store.Set("coins", 5);
        Assert.False(store.Save());
        Directory.Delete(obstacle);
        // The refused change must stay pending: this one triggers the write by itself, and coins
        // has to be in the file as well.
        store.Set("gems", 6);
        Assert.True(SpinWait.SpinUntil(() => File.Exists(Store), 10_000));
        Assert.Contains("coins", File.ReadAllText(Store), StringComparison.Ordinal);
    }

    public void Dispose() => Directory.Delete(folder, recursive: true);

    private string Store => Path.Combine(folder, "values");

    /// <summary>
    /// Without a key path the file is plain text.
    /// </summary>
    private Preferences Open(bool encrypted) => new(new PrivateFile(Store, encrypted ? Path.Combine(folder, "key") : null));
}
