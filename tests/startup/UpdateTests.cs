/*
 * Checks how a newer version reaches the player: which package is accepted, what is offered, and
 * what happens when the announcement is taken back. The download test answers from its own little
 * web server, while the offer tests give version commands to the server's console and watch the
 * client's current popup. Two tests use the same update folder and the static PublisherKey, so
 * each sets the key it needs and deletes the folder at the end. Short tests of version numbers,
 * rating records and page reading follow.
 */
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Text;
using Avalonia.Headless.XUnit;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

public class UpdateTests
{
    /// <summary>Signed for another version, changed on the way, signed by somebody else, not signed at all.</summary>
    [AvaloniaTheory]
    [InlineData("2.0", "package", true, true, true)]
    [InlineData("1.9", "package", true, true, false)]
    [InlineData("2.0", "changed", true, true, false)]
    [InlineData("2.0", "package", false, true, false)]
    [InlineData("2.0", "package", true, false, false)]
    public async Task Only_the_publishers_package_is_taken(string signedVersion, string sent, bool isPublisher, bool isSigned, bool isTaken)
    {
        using var publisher = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        using var stranger = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        // The client is given the publisher's public key in every case. A signature by the
        // stranger is well formed, but doesn't match this key.
        AutoUpdateApkFile.PublisherKey = publisher.ExportSubjectPublicKeyInfoPem();
        // The signed text is the version, a line break, the SHA-256 of the package in small hex
        // letters and another line break. It covers the word "package" in every case, so sending
        // "changed" breaks the hash, and signing "1.9" breaks the version when 2.0 is asked for.
        string told = $"{signedVersion}\n{Convert.ToHexStringLower(SHA256.HashData("package"u8))}\n";
        byte[] signature = (isPublisher ? publisher : stranger).SignData(Encoding.UTF8.GetBytes(told), HashAlgorithmName.SHA256, DSASignatureFormat.Rfc3279DerSequence);
        // Port 0 lets the system pick a free port. It is released again at once, because
        // HttpListener needs a fixed number in its prefix.
        using var free = new TcpListener(IPAddress.Loopback, 0);
        free.Start();
        int port = ((IPEndPoint)free.LocalEndpoint).Port;
        free.Stop();
        using var server = new HttpListener();
        server.Prefixes.Add($"http://127.0.0.1:{port}/");
        server.Start();
        var answering = Task.Run(() =>
        {
            // Exactly two requests are answered, the package and its signature, in whichever order
            // they come.
            for (int i = 0; i < 2; i++)
            {
                var call = server.GetContext();
                bool isSignature = call.Request.Url!.AbsolutePath.EndsWith(".sig", StringComparison.Ordinal);
                call.Response.StatusCode = isSignature && !isSigned ? 404 : 200;
                call.Response.Close(isSignature ? signature : Encoding.UTF8.GetBytes(sent), willBlock: true);
            }
        });

        var package = new AutoUpdateApkFile();
        Assert.Equal(isTaken, await package.DownloadAsync("2.0", $"http://127.0.0.1:{port}/velmora.tar.gz"));
        Assert.Equal(isTaken, File.Exists(package.File));
        // Counts the files as well, so a refused package leaves nothing behind and an accepted one
        // leaves no signature or partial file beside it.
        Assert.Equal(isTaken ? 1 : 0, Directory.GetFiles(DataFolder.Folder("update")).Length);
        Directory.Delete(DataFolder.Folder("update"), recursive: true);
        // Ends when both requests have been made, also for a refused package, and brings out an
        // exception from the answering task.
        await answering;
    }

    /// <summary>The operator announces the number that the built game tells of itself. A game without a publisher's key can't take a package: its player gets it with the browser.</summary>
    [AvaloniaTheory]
    [InlineData(0, true, null)]
    [InlineData(1, true, "package")]
    [InlineData(1, false, "page")]
    public void A_newer_game_is_offered_until_it_is_there(int newer, bool hasKey, string? offered)
    {
        string folder = Directory.CreateTempSubdirectory("www-").FullName;
        Array.ForEach(["velmora-1.1.tar.gz", "velmora-1.1.tar.gz.sig"], name => File.WriteAllText(Path.Combine(folder, name), ""));
        // Here it matters only whether there is a key, since the test never starts a download. The
        // text "key" would not do for checking a signature.
        AutoUpdateApkFile.PublisherKey = hasKey ? "key" : null;
        string fetched = Path.Combine(DataFolder.Folder("update"), "velmora-1.1.tar.gz");
        // Stands for a package fetched earlier. It must survive while version 1.1 is still on
        // offer and be gone once the game is up to date.
        File.WriteAllText(fetched, "");
        using var world = new World { ServerSettings = new() { Seed = 1, FilesFolder = folder } };
        int own = GameManager.instance.serverConfig.appVersion;
        // The announced number is the game's own plus 0 or 1, so the test doesn't depend on the
        // number of the present build.
        world.Server.Do(() => Assert.Equal("1.1 is announced.", new ServerConsole(world.Server.Game).Run($"version {own + newer} 1.1 optional velmora-1.1.tar.gz")));
        world.Connect();
        PopupManager.ShowPopup(PopupType.SelectLogin);
        world.StepUntil(static () => PopupManager.currentPopup is MainScreenPopup or UpdateNewVersionController, 20);
        var update = PopupManager.currentPopup as UpdateNewVersionController;
        // No update popup gives null. "nothing" would mean a popup with neither button, which no
        // case expects, so it fails the test.
        Assert.Equal(offered, update == null ? null : update.goButtonDownload.IsVisible ? "package" : update.updateBtn.IsVisible ? "page" : "nothing");

        // Its package has done its work once it is there.
        Assert.Equal(offered != null, File.Exists(fetched));
        if (offered == "page")
        {
            Uri? opened = null;
            // Catches the address in place of opening a browser.
            Device.Launch = address => opened = address;
            world.Click(update!.updateBtn);
            Assert.Equal("/files/velmora-1.1.tar.gz", opened?.AbsolutePath);

            // Announced again meanwhile, it still lets the player in who wants it later.
            PhotonNetworkAPI.instance.CheckAppVersion(null);
            world.Pass(3);
            world.Click(update.cancelBtn);
            world.StepUntil(static () => PopupManager.currentPopup is MainScreenPopup, 20);
        }

        Directory.Delete(folder, recursive: true);
        Directory.Delete(DataFolder.Folder("update"), recursive: true);
    }

    [AvaloniaFact]
    public void A_newer_version_says_what_is_new_and_keeps_nobody_out_once_it_is_taken_back()
    {
        using var world = new World();
        // The notes come in two languages with a bar between them. With English chosen before the
        // login, the part after the bar must be shown.
        LocalizationManager.ChooseLanguage(SystemLanguage.English);
        world.LogIn();
        var below = PopupManager.currentPopup;
        foreach (var (line, isOut) in new[] { ("version 990000 9.9 forced page/community-en.html Bài mới | New cards", true), ("version current", false) })
        {
            world.Server.Do(() => new ServerConsole(world.Server.Game).Run(line));
            // "is" binds tighter than "==", so this asks whether the update popup's presence
            // equals isOut. The same form is used for the table below.
            world.StepUntil(() => PopupManager.currentPopup is UpdateNewVersionController == isOut, 5);
            Assert.Equal(isOut ? "New cards" : null, (PopupManager.currentPopup as UpdateNewVersionController)?.serverOnChangeTxt.Text);
        }

        // The very popup from before must be on top again, not a new one of the same kind.
        Assert.Same(below, PopupManager.currentPopup);
    }

    [AvaloniaFact]
    public void Who_leaves_the_table_for_a_newer_game_is_in_the_lobby_when_that_is_taken_back()
    {
        using var table = new PlayedTable(ThirteenCardGameMode.BasicMode);
        foreach (var (line, isOut) in new[] { ("version 990000 9.9 forced page/community-en.html", true), ("version current", false) })
        {
            table.World.Server.Do(() => new ServerConsole(table.World.Server.Game).Run(line));
            table.StepUntil(() => PopupManager.currentPopup is UpdateNewVersionController == isOut, 5);
            // The table stays hidden in both rounds: the announcement takes the player away, and
            // taking it back doesn't return them there.
            Assert.False(table.Screen.IsVisible);
        }
    }

    /// <summary>Each is newer than the one before, also than the very first game, which was 1.</summary>
    [Fact]
    public void A_newer_version_has_a_higher_number()
    {
        int[] numbers = [1, .. new[] { "1.0.0", "1.0.9", "1.1.0", "1.9.99", "1.10.0", "2.0.0" }.Select(static v => ServerConfig.NumberOf(new(v)))];
        // Sorting and dropping duplicates changes nothing only if the numbers rise strictly. Two
        // equal ones would shorten the list, and 1.10.0 below 1.9.99, as in an order by text,
        // would change it.
        Assert.Equal(numbers.Order().Distinct(), numbers);
    }

    /// <summary>
    /// Four W are enough, while a single one or an empty record is not. After five W one L is still
    /// accepted, but two are not.
    /// </summary>
    [Theory]
    [InlineData("W_W_W_W_", true)]
    [InlineData("W_W_W_W_W_L_L_", false)]
    [InlineData("W_W_W_W_W_L_", true)]
    [InlineData("W_", false)]
    [InlineData("", false)]
    public void A_rating_is_asked_for_after_a_good_run(string record, bool isGood) => Assert.Equal(isGood, DataRateAppController.IsGoodRun(record));

    [Fact]
    public void Of_a_page_only_what_can_be_read_is_kept()
    {
        var blocks = Page.Read("""<title>No</title><h1>Help &amp; more</h1><script>x</script><p>Read <a class="x" href="terms-en.html?a=1&amp;b=2">the terms</a> now</p><ul><li>One</li></ul><p></p>""");
        // Title, script and the empty paragraph are gone, and &amp; has become a plain sign. The
        // link splits its paragraph into three pieces, joined here with a bar, so the link itself
        // is the piece with index 1.
        Assert.Equal(["h1 Help & more", "p Read |the terms| now", "li One"], blocks.Select(static b => $"{b.Kind} {string.Join('|', b.Pieces.Select(static p => p.Text))}"));
        Assert.Equal("terms-en.html?a=1&b=2", blocks[1].Pieces[1].Link);
    }
}
