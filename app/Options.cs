using System.Globalization;
using System.Net;
using System.Net.Mail;
using System.Security.Cryptography;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Server;

namespace Velmora.App;

/// <summary>What the player asks for on the command line or, where that is silent, through the environment. help.txt tells the options.</summary>
internal sealed record Options(ServerAddress? Server, ServerAddress? Preview, string Data, SystemLanguage? Language, string? Bench, int? Simulate, string? Console, int? Port, VideoSupply Videos, bool IsServerOnly, ServerSettings Own)
{
    private const string ServerOnly = "--serve";
    private static readonly string[] Names =
    [
        "server", "web", "preview", "data", "language", "bench", "simulate", "port", "certificate", "administrator", "seed", "deck", "pace", "season", "hands", "balances", "tournament", "console", "videos", "identities", "support",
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
    /// <param name="published">What ./publish has put beside the program, each as on the command line. It counts last.</param>
    public static Options Read(string[] args, Func<string, string?> environment, params string[] published)
    {
        var (told, beside) = (Split(args), Split(published));
        return new(
            Option("server", ReadAddress) is not { } server ? null : Option("web", ReadWeb) is { } web ? new(server, web) : new(server),
            Option("preview", ReadAddress) is { } preview ? new(preview) : null,
            Option("data", static t => t) ?? Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "velmora"),
            Option("language", ReadLanguage),
            Option("bench", ReadScene),
            Option("simulate", ReadCount),
            told.GetValueOrDefault("console"),
            Option("port", ReadPort),
            Option("videos", ReadVideos) ?? VideoSupply.Plenty,
            args.Contains(ServerOnly),
            new()
            {
                Certificate = Option("certificate", ReadCertificate),
                IsFirstPlayerAdministrator = Option("administrator", ReadAdministrator) ?? false,
                Seed = Option("seed", ReadSeed),
                StackedDeck = Option("deck", ReadDeck),
                ComputerPace = Option("pace", ReadPace) ?? 1,
                HasTestIdentities = Option("identities", ReadIdentities),
                RankSeasonDays = Option("season", ReadCount) ?? ServerSettings.UsualSeasonDays,
                HandDays = Option("hands", ReadCount) ?? ServerSettings.UsualHandDays,
                BalanceDays = Option("balances", ReadCount) ?? ServerSettings.UsualBalanceDays,
                Tournament = Option("tournament", ReadTournament) ?? TournamentMinutes.Usual,
                SupportAddress = Option("support", ReadMailAddress) ?? ServerSettings.UsualSupport,
            });

        T? Option<T>(string name, Func<string, T> read)
        {
            string variable = $"VELMORA_{name.ToUpperInvariant()}";
            (string Place, string? Value)[] places = [($"--{name}", told.GetValueOrDefault(name)), (variable, environment(variable)), ($"--{name} beside the program", beside.GetValueOrDefault(name))];
            var (place, value) = Array.Find(places, static p => p.Value is { Length: > 0 });
            try
            {
                return value == null ? default : read(value);
            }
            catch (FormatException e)
            {
                throw new FormatException($"{place}: {e.Message}");
            }
        }
    }

    private static Dictionary<string, string> Split(string[] args)
    {
        var told = new Dictionary<string, string>();
        foreach (string arg in args.Where(static a => a != ServerOnly))
        {
            string[] parts = arg.Split('=', 2);
            string name = parts[0].TrimStart('-');
            if (!arg.StartsWith("--", StringComparison.Ordinal) || !Names.Contains(name))
            {
                throw new FormatException($"Unknown option: {arg}. --help lists them all.");
            }

            told[name] = parts.Length == 2 ? parts[1] : throw new FormatException($"Write it as {arg}=VALUE");
        }

        return told;
    }

    private static string ReadScene(string text) => Scenes.Contains(text) ? text : throw new FormatException($"There is no scene {text}, only {string.Join(", ", Scenes)}");

    private static bool? ReadAdministrator(string text) => text == "first" ? true : throw new FormatException($"The administrator is first, or nobody, not {text}");

    private static string ReadMailAddress(string text) =>
        MailAddress.TryCreate(text, out var address) && address.Address == text ? text : throw new FormatException($"An address is told as NAME@HOST, not as {text}");

    private static DnsEndPoint ReadAddress(string text) =>
        Uri.TryCreate($"tcp://{text}", UriKind.Absolute, out var uri) && uri is { Port: > 0, AbsolutePath: "" or "/", UserInfo: "" }
            ? new DnsEndPoint(uri.DnsSafeHost, uri.Port)
            : throw new FormatException($"The server is told as HOST:PORT, not as {text}");

    private static Uri ReadWeb(string text) =>
        Uri.TryCreate(text, UriKind.Absolute, out var uri) && uri.Scheme is ("https" or "http") ? uri
        : throw new FormatException($"The web side is told as https://HOST, not as {text}");

    /// <summary>The web side takes the two after it.</summary>
    private static int? ReadPort(string text) =>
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

    private static int? ReadCount(string text) =>
        int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out int count) && count > 0 ? count : throw new FormatException($"A whole number from 1 on is wanted, not {text}");

    private static TournamentMinutes ReadTournament(string text)
    {
        int[] times = [.. text.Split(',').Select(static t => int.TryParse(t, NumberStyles.None, CultureInfo.InvariantCulture, out int minutes) ? minutes : 0)];
        return times is [var register, var start, var stop, var final] && new TournamentMinutes(register, start, stop, final) is { IsInOrder: true } told
            ? told
            : throw new FormatException($"A tournament is told by four counts of minutes, as 15,10,25,28, not as {text}");
    }

    private static int? ReadSeed(string text) =>
        int.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int seed) ? seed : throw new FormatException($"A seed is a whole number, not {text}");

    private static double? ReadPace(string text) =>
        double.TryParse(text, NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out double pace) && pace <= 10 ? pace : throw new FormatException($"The pace is 0 to 10, not {text}");

    private static string ReadDeck(string file)
    {
        string text = File.Exists(file) ? File.ReadAllText(file) : throw new FormatException($"There is no file {file}");
        Deck.Stack(text);
        return text;
    }

    private static VideoSupply? ReadVideos(string text) => text switch
    {
        "none" => VideoSupply.None,
        "broken" => VideoSupply.Broken,
        _ => throw new FormatException($"Videos are none or broken, not {text}"),
    };

    private static bool? ReadIdentities(string text) => text is "test" or "none" ? text == "test" : throw new FormatException($"Identities are test or none, not {text}");

    private static SystemLanguage? ReadLanguage(string text) => text.ToLowerInvariant() switch
    {
        "vi" => SystemLanguage.Vietnamese,
        "en" => SystemLanguage.English,
        _ => throw new FormatException($"The language is vi or en, not {text}"),
    };
}
