/*
 * Runs the whole way of downloadable content: a folder of files, a real web server on top of it,
 * and the client that lists, downloads, verifies and stores them. It is one long test whose steps
 * build on each other, so the expected sizes and files depend on what came before. The client's
 * work is started inside the game loop, which the test then drives until the task is done.
 * Content, Http.Local and GameManager.instance are shared static state, which is why the order of
 * setting and resetting them matters.
 */
using System.Security.Cryptography;
using System.Text;
using Avalonia.Headless.XUnit;
using Velmora.Client;
using Velmora.Runtime;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

/// <summary>Content beyond what the game ships with, over a real web server.</summary>
public class CatalogTests
{
    [AvaloniaFact]
    public async Task New_content_is_fetched_checked_and_kept()
    {
        string folder = Directory.CreateTempSubdirectory("www-").FullName;
        void Put(string path, string text)
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(folder, path))!);
            File.WriteAllText(Path.Combine(folder, path), text);
        }

        Put("content/note/a.txt", "first");
        Put("content/note/ồ b.txt", "second");
        Put("content/package/tet/flower.txt", "third");

        Put("localization/English.xml", "<texts>Thắng rồi</texts>");
        // The closing tag is missing on purpose: the server must notice that this table was cut
        // off.
        Put("localization/Vietnamese.xml", "<texts>Thắng");

        // Nobody would take it, and it must not keep players from the rest.
        Put("content/film.webm", "");
        using (var film = File.OpenWrite(Path.Combine(folder, "content/film.webm")))
        {
            // One byte over 64 MiB. SetLength gives the file its size without writing the bytes
            // out.
            film.SetLength((64 << 20) + 1);
        }

        using var world = new World();
        using var store = new Store();
        var lines = new List<string>();
        using var server = new GameServer(TimeProvider.System, store, new() { FilesFolder = folder, Log = lines.Add });
        await using var web = await WebServer.StartAsync(server.Web);
        // With no local handler in place, requests go over the network to the web server started
        // above.
        Http.Local = null;
        GameManager.instance.serverConfig.SetServer(new(new("127.0.0.1", 1), new(web.Urls.First())));
        var assets = GameAssetManager.instance;
        T Run<T>(Func<Task<T>> work)
        {
            Task<T>? task = null;
            // The task has to start on the game loop and can finish only while the world is
            // stepped, so blocking on it here would hang. GetResult rethrows the task's own
            // exception without wrapping it.
            world.Game.Loop.Enter(() => task = work());
            world.WaitUntil(() => task!.IsCompleted);
            return task!.GetAwaiter().GetResult();
        }

        // Operators write as they are used to, games read UTF-16.
        string Fetch(string language) => Encoding.Unicode.GetString(Run(() => Http.GetAsync($"{GameManager.instance.serverConfig.webAddress}/files/localization/{language}.xml")).Body);
        Assert.Equal("\uFEFF<texts>Thắng rồi</texts>", Fetch("English"));

        // One that isn't whole, or in another encoding, leaves players the game's own.
        Assert.Contains("account_back_btn", Fetch("Vietnamese"), StringComparison.Ordinal);
        // In Latin-1 the "à" is a single byte, E0, which followed by a space is not valid UTF-8.
        File.WriteAllBytes(Path.Combine(folder, "localization/English.xml"), Encoding.Latin1.GetBytes("<texts>Là vậy</texts>"));
        Assert.Contains("account_back_btn", Fetch("English"), StringComparison.Ordinal);
        // One log line for each refused table. Removing them leaves the film's line alone for the
        // Assert.Single below.
        Assert.Equal(2, lines.RemoveAll(static l => l.Contains("localization", StringComparison.Ordinal)));
        Run(assets.InitAddressableAsync);
        Assert.Equal(new AssetBundleCheckingResponse(0, true, false), Run(assets.CheckUpdateAssetBundleAsync));
        // The three small files: 5 + 6 + 5 bytes. The film is not counted.
        Assert.Equal(16, assets.downloadSizeTotal);
        Assert.Contains("film.webm", Assert.Single(lines), StringComparison.Ordinal);

        // The file changes between the list and the download: what comes is not what was promised.
        Put("content/note/ồ b.txt", "Second");
        // "Second" is as long as "second", so the size can't give the change away; the contents
        // must be compared.
        Assert.False(Run(assets.DownloadAssetBundleAsync));
        // What arrived whole before the failure stays usable and counted, here the 5 bytes of
        // a.txt.
        Assert.Equal((5, "first", false), (assets.downloadedSize, Content.Text("note/a.txt"), Content.Exists("note/ồ b.txt")));
        Put("content/note/ồ b.txt", "second");
        Assert.True(Run(assets.DownloadAssetBundleAsync));
        Assert.Equal((16, "second", "third"), (assets.downloadedSize, Content.Text("note/ồ b.txt"), Content.Text("package/tet/flower.txt")));
        Assert.Equal(new AssetBundleCheckingResponse(0, false, false), Run(assets.CheckUpdateAssetBundleAsync));

        var packages = GameManager.instance.assetPackages;
        int passes = 0;
        packages.OnUpdateAssetBundlePackage += () => passes++;
        packages.CheckAssetBundlePackageVersionVer2("{\"tet\":3.9,\"broken\":\"x\",\"late\":1}");
        // "broken" has no number for a version and "late" has no files on the server, so both are
        // dropped.
        Assert.Equal(["tet"], packages.assetBundleDic.Keys);
        Run(async () =>
        {
            await packages.DownloadAssetBundlePackageVer2();
            return 0;
        });
        // Version 3.9 is cut to 3, not rounded to 4.
        Assert.Equal((1, 3, "third"), (passes, packages.assetBundleDic["tet"].ClientAssetBundleVersionVer2, Content.Text("package/tet/flower.txt")));

        // One is damaged on the disk, as after a power cut, and one is no longer offered.
        string Held(string text) => Path.Combine(DataFolder.Folder("content"), Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(text))));
        // Stored files are named by the SHA-256 of their contents. The damaged one keeps its 5
        // bytes, so its length looks right and the hash must show the fault.
        File.WriteAllText(Held("first"), "f\0\0\0\0");
        File.Delete(Path.Combine(folder, "content/note/ồ b.txt"));
        // A new manager has to rebuild its view from the disk, as after a restart.
        assets = new GameAssetManager();
        Run(assets.InitAddressableAsync);
        // Before the server is asked, the file no longer offered is still there, while the damaged
        // one is already left out.
        Assert.Equal((true, false), (Content.Exists("note/ồ b.txt"), Content.Exists("note/a.txt")));
        Assert.True(Run(assets.CheckUpdateAssetBundleAsync).needDownload);
        Assert.True(Run(assets.DownloadAssetBundleAsync));
        // Just the damaged file is fetched again, and the one no longer offered is deleted from
        // the disk.
        Assert.Equal((5, "first", false, false), (assets.downloadedSize, Content.Text("note/a.txt"), Content.Exists("note/ồ b.txt"), File.Exists(Held("second"))));

        // The next run has it all without a server.
        await web.StopAsync(TestContext.Current.CancellationToken);
        Content.Reset();
        Assert.False(Content.Exists("note/a.txt"));
        var next = new GameAssetManager();
        Run(next.InitAddressableAsync);
        Assert.Equal("first", Content.Text("note/a.txt"));
        // The check reports an error instead of throwing, and the content on disk can be used
        // without it.
        Assert.True(Run(next.CheckUpdateAssetBundleAsync).error);
        Content.Reset();
        Directory.Delete(folder, recursive: true);
    }
}
