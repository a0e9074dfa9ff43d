using System.Net;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Which game server the client talks to, as which version, and how fast it sends.</summary>
public sealed class ServerConfig
{
    private const string OwnServer = "127.0.0.1";

    /// <summary>What ./publish was told.</summary>
    private static readonly Version Built = typeof(ServerConfig).Assembly.GetName().Version!;

    /// <summary>The address on the preview stage.</summary>
    public string previewServerAddress { get; set; } = OwnServer;
    public string liveServerAddress { get; set; } = OwnServer;

    public int previewPort { get; set; } = Ports.Usual;
    public int livePort { get; set; } = Ports.Usual;
    public int port => previewMode ? previewPort : livePort;

    /// <summary>Preview or live.</summary>
    public bool previewMode { get; private set; }
    public string stage => previewMode ? "dev" : "live";
    public string serverAddress => previewMode ? previewServerAddress : liveServerAddress;

    /// <summary>The server runs on this machine: it needs no network.</summary>
    public bool IsLoopback => IsThisMachine(serverAddress);

    public string applicationName => "Server";

    /// <summary>How often a second the link sends.</summary>
    public int sendRate { get; private set; } = 25;
    public byte quickResendAttempts { get; private set; } = 2;
    public byte sentCountAllowance { get; private set; } = 7;

    /// <summary>The version as the back-end counts it.</summary>
    public int appVersion => NumberOf(Built);
    public string appVersionAtString => Built.ToString(Built.Build > 0 ? 3 : 2);
    public bool isTestAds => true;
    public bool debugMode => false;
    public int targetFrameRate => 60;

    /// <summary>A newer version has a higher number, as long as no part but the first is above 99.</summary>
    internal static int NumberOf(Version version) => (((version.Major * 100) + version.Minor) * 100) + version.Build;

    public static bool IsThisMachine(string host) => host == "localhost" || (IPAddress.TryParse(host, out var address) && IPAddress.IsLoopback(address));

    public void SetPreviewMode(bool isPreviewMode) => previewMode = isPreviewMode;

    public string previewWebAddress { get; private set; } = $"http://{OwnServer}:{Ports.Web(Ports.Usual)}";
    public string liveWebAddress { get; private set; } = $"http://{OwnServer}:{Ports.Web(Ports.Usual)}";

    /// <summary>Where the web API and the files for download are; no slash at the end.</summary>
    public string webAddress => previewMode ? previewWebAddress : liveWebAddress;

    /// <summary>Takes the servers that the program was started with.</summary>
    /// <param name="preview">For the preview stage; without one it is the same.</param>
    public void SetServer(ServerAddress live, ServerAddress? preview = null)
    {
        preview ??= live;
        (liveServerAddress, livePort, liveWebAddress) = (live.Game.Host, live.Game.Port, live.Web.ToString().TrimEnd('/'));
        (previewServerAddress, previewPort, previewWebAddress) = (preview.Game.Host, preview.Game.Port, preview.Web.ToString().TrimEnd('/'));
    }

    /// <summary>The link only keeps the lower eight bits of the last two.</summary>
    public void SetSendRate(int sendRate, int quickResendAttempts, int sentCountAllowance)
    {
        this.sendRate = sendRate;
        this.quickResendAttempts = unchecked((byte)quickResendAttempts);
        this.sentCountAllowance = unchecked((byte)sentCountAllowance);
    }
}

/// <summary>Where a server is: its game link and its web side.</summary>
public sealed record ServerAddress(DnsEndPoint Game, Uri Web)
{
    /// <summary>The web side lies beside the game link.</summary>
    public ServerAddress(DnsEndPoint game)
        : this(game, (ServerConfig.IsThisMachine(game.Host) ? new UriBuilder("http", game.Host, Ports.Web(game.Port)) : new UriBuilder("https", game.Host, Ports.SecureWeb(game.Port))).Uri)
    {
    }

    /// <summary>The name of the server that the game has started for itself: it is the same one at whatever port.</summary>
    public const string Own = "own";

    public bool IsOwn { get; init; }

    /// <summary>How accounts are told apart that are kept for several servers.</summary>
    public string Name => IsOwn ? Own : $"{Game.Host}:{Game.Port}".ToLowerInvariant();
}
