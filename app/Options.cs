using System.Globalization;
using System.Net;
using System.Security.Cryptography;
using Velmora.Client;
using Velmora.Server;

namespace Velmora.App;

/// <summary>What the player asks for on the command line or, where that is silent, through the environment. help.txt tells the options.</summary>
internal sealed record Options(ServerAddress? Server, ServerAddress? Preview, string Data, SystemLanguage? Language, string? Bench, int? Simulate, string? Console, int? Port, VideoSupply Videos, bool IsServerOnly, ServerSettings Own)
{
    private const string ServerOnly = "--serve";
    private static readonly string[] Names =
    [
        "server", "web", "preview", "data", "language", "bench", "simulate", "port", "certificate", "administrator", "seed", "deck", "pace", "season", "hands", "balances", "tournament", "console", "videos", "identities",
    ];

    private static readonly string[] Scenes = ["start", "rest", "tour", "deal", "dialog", "hand", "wait"];

    public static string Help
    {
        get
        {
            using var text = new StreamReader(typeof(Options).Assembly.GetManifestResourceStream("help")!);
            return text.ReadToEnd();
        }
    }

    /// <summary>Throws a <see cref="FormatException"/> that tells the player what is wrong.</summary>
    public static Options Read(string[] args, Func<string, string?> environment)
    {
        var told = new Dictionary<string, string>();
        foreach (string arg in args.Where(static a => a != ServerOnly))
        {
            string[] parts = arg.Split('=', 2);
            string name = parts[0].TrimStart('-');
            if (!arg.StartsWith("--", StringComparison.Ordinal) || parts.Length < 2 || !Names.Contains(name))
            {
                throw new FormatException($"Unknown option: {arg}");
            }

            told[name] = parts[1];
        }

        if (told.TryGetValue("bench", out string? scene) && !Scenes.Contains(scene))
        {
            throw new FormatException($"There is no scene {scene}, only {string.Join(", ", Scenes)}");
        }

        string? Option(string name) =>
            told.GetValueOrDefault(name) is { Length: > 0 } value ? value : environment($"VELMORA_{name.ToUpperInvariant()}") is { Length: > 0 } other ? other : null;

        return new(
            Option("server") is not { } server ? null : Option("web") is { } web ? new(ReadAddress(server), ReadWeb(web)) : new(ReadAddress(server)),
            Option("preview") is { } preview ? new(ReadAddress(preview)) : null,
            Option("data") ?? Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "velmora"),
            Option("language") is { } language ? ReadLanguage(language) : null,
            scene,
            told.TryGetValue("simulate", out string? hands) ? ReadCount(hands) : null,
            told.GetValueOrDefault("console"),
            Option("port") is { } port ? ReadPort(port) : null,
            Option("videos") is { } videos ? ReadVideos(videos) : VideoSupply.Plenty,
            args.Contains(ServerOnly),
            new()
            {
                Certificate = Option("certificate") is { } file ? ReadCertificate(file) : null,
                IsFirstPlayerAdministrator = Option("administrator") is { } who && (who == "first" ? true : throw new FormatException($"The administrator is first, or nobody, not {who}")),
                Seed = Option("seed") is { } seed ? ReadSeed(seed) : null,
                StackedDeck = Option("deck") is { } deck ? ReadDeck(deck) : null,
                ComputerPace = Option("pace") is { } pace ? ReadPace(pace) : 1,
                HasTestIdentities = Option("identities") is { } identities ? ReadIdentities(identities) : null,
                RankSeasonDays = Option("season") is { } days ? ReadCount(days) : ServerSettings.UsualSeasonDays,
                HandDays = Option("hands") is { } handDays ? ReadCount(handDays) : ServerSettings.UsualHandDays,
                BalanceDays = Option("balances") is { } balanceDays ? ReadCount(balanceDays) : ServerSettings.UsualBalanceDays,
                Tournament = Option("tournament") is { } minutes ? ReadTournament(minutes) : TournamentMinutes.Usual,
            });
    }

    private static DnsEndPoint ReadAddress(string text) =>
        Uri.TryCreate($"tcp://{text}", UriKind.Absolute, out var uri) && uri is { Port: > 0, AbsolutePath: "" or "/", UserInfo: "" }
            ? new DnsEndPoint(uri.DnsSafeHost, uri.Port)
            : throw new FormatException($"The server is told as HOST:PORT, not as {text}");

    private static Uri ReadWeb(string text) =>
        Uri.TryCreate(text, UriKind.Absolute, out var uri) && uri.Scheme is ("https" or "http") ? uri
        : throw new FormatException($"The web side is told as https://HOST, not as {text}");

    /// <summary>The web side takes the two after it.</summary>
    private static int ReadPort(string text) =>
        int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out int port) && port is > 0 and < 65534 ? port : throw new FormatException($"A port is a number from 1 to 65533, not {text}");

    private static ServerCertificate ReadCertificate(string file)
    {
        try
        {
            return new(file, DateTimeOffset.UtcNow);
        }
        catch (Exception e) when (e is CryptographicException or IOException or UnauthorizedAccessException)
        {
            throw new FormatException($"Nobody can be let in with the certificate in {file}: {e.Message}");
        }
    }

    private static int ReadCount(string text) =>
        int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out int count) && count > 0 ? count : throw new FormatException($"A whole number from 1 on is wanted, not {text}");

    private static TournamentMinutes ReadTournament(string text)
    {
        int[] times = [.. text.Split(',').Select(static t => int.TryParse(t, NumberStyles.None, CultureInfo.InvariantCulture, out int minutes) ? minutes : 0)];
        return times is [var register, var start, var stop, var final] && new TournamentMinutes(register, start, stop, final) is { IsInOrder: true } told
            ? told
            : throw new FormatException($"A tournament is told by four counts of minutes, as 15,10,25,28, not as {text}");
    }

    private static int ReadSeed(string text) =>
        int.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int seed) ? seed : throw new FormatException($"A seed is a whole number, not {text}");

    private static double ReadPace(string text) =>
        double.TryParse(text, NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out double pace) && pace <= 10 ? pace : throw new FormatException($"The pace is 0 to 10, not {text}");

    private static string ReadDeck(string file)
    {
        string text = File.Exists(file) ? File.ReadAllText(file) : throw new FormatException($"There is no file {file}");
        Deck.Stack(text);
        return text;
    }

    private static VideoSupply ReadVideos(string text) => text switch
    {
        "none" => VideoSupply.None,
        "broken" => VideoSupply.Broken,
        _ => throw new FormatException($"Videos are none or broken, not {text}"),
    };

    private static bool ReadIdentities(string text) => text is "test" or "none" ? text == "test" : throw new FormatException($"Identities are test or none, not {text}");

    private static SystemLanguage ReadLanguage(string text) => text.ToLowerInvariant() switch
    {
        "vi" => SystemLanguage.Vietnamese,
        "en" => SystemLanguage.English,
        _ => throw new FormatException($"The language is vi or en, not {text}"),
    };
}
