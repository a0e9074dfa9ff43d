using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>Everything about the server that can be set from outside.</summary>
public sealed record ServerSettings
{
    public const int UsualSeasonDays = 28;
    public const int UsualHandDays = 90;
    public const int UsualBalanceDays = 365;
    public const string UsualSupport = "support@velmora.example";

    /// <summary>With a certificate the server also listens to callers from outside, over TLS; without one only on loopback.</summary>
    public ServerCertificate? Certificate { get; init; }

    /// <summary>The server's log, one line a call.</summary>
    public Action<string> Log { get; init; } = static _ => { };

    /// <summary>The same for what the operator has to see to.</summary>
    public Action<string> Warn { get => field ?? Log; init; }

    /// <summary>Files that the operator offers for download. What lies in "content" in it goes to every player by its address.</summary>
    public string? FilesFolder { get; init; }

    /// <summary>Where the operator puts what configuration tables shall say instead of the game's own: "ConfigGameType member.json".</summary>
    public string? ConfigFolder { get; init; }

    /// <summary>Where letters to players are put, one file each. Without it there are none.</summary>
    public string? MailFolder { get; init; }

    /// <summary>Whom letters to players come from.</summary>
    public string SupportAddress { get; init; } = UsualSupport;

    /// <summary>Players may link made-up accounts from elsewhere. If it isn't set, only on a server that lets nobody in from outside.</summary>
    public bool? HasTestIdentities { get; init; }

    /// <summary>Makes chance repeat itself, for tests and for looking at something twice.</summary>
    public int? Seed { get; init; }

    /// <summary>What a new player has to play with: enough to learn from some lost hands.</summary>
    public long StartCoins { get; init; } = 500_000;

    /// <summary>The cards that are dealt in every hand, see <see cref="Deck.Stack"/>.</summary>
    public string? StackedDeck { get; init; }

    /// <summary>How long computer players take for everything, as a factor: 0 is at once.</summary>
    public double ComputerPace { get; init; } = 1;

    /// <summary>How long a season of ranked play takes; the next one follows at once. With 0 there are no seasons.</summary>
    public int RankSeasonDays { get; init; } = UsualSeasonDays;

    /// <summary>How long the log of a hand is kept.</summary>
    public int HandDays { get; init; } = UsualHandDays;

    /// <summary>How long each change of a balance is kept. What is older becomes one entry.</summary>
    public int BalanceDays { get; init; } = UsualBalanceDays;

    /// <summary>The times of the tournaments, which follow one another. Without them there are no tournaments.</summary>
    public TournamentMinutes? Tournament { get; init; }

    /// <summary>The first player of a new store becomes administrator.</summary>
    public bool IsFirstPlayerAdministrator { get; init; }
}

/// <summary>The way of a tournament, in minutes from when its registration opens.</summary>
/// <param name="StopRegister">When it closes: before the start or after it.</param>
/// <param name="Final">When the prizes are given, and the next registration opens.</param>
public sealed record TournamentMinutes(int StopRegister, int Start, int Stop, int Final)
{
    public static readonly TournamentMinutes Usual = new(15, 10, 25, 28);

    public bool IsInOrder => StopRegister > 0 && Start > 0 && StopRegister <= Stop && Start < Stop && Stop <= Final;
}
