using System.Globalization;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>Something that the operator of a server can type.</summary>
/// <param name="Usage">Its name and what follows, as "ban PLAYER FOR|ever [REASON]".</param>
/// <param name="Run">Gets the words after the name, and answers with a line or more; with null when they make no sense.</param>
public sealed record ConsoleCommand(string Usage, string Help, Func<string[], string?> Run)
{
    public string Name { get; } = Usage.Split(' ')[0];
}

/// <summary>What the operator of a server can type: what it does lies with the features.</summary>
public sealed class ServerConsole(GameServer server)
{
    private readonly ConsoleCommand[] commands = [.. server.ConsoleCommands];

    /// <summary>Call it in the server's inbox. A command that is written wrongly answers with how it is written.</summary>
    public string Run(string line)
    {
        string[] words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (words is [] or ["help"])
        {
            return Help(commands);
        }

        bool isHelp = words[0] == "help";
        string name = words[isHelp ? 1 : 0];
        var meant = commands.Where(c => c.Name == name).ToArray();
        return meant.Length == 0 ? $"There is no command {name}. \"help\" lists them all."
            : isHelp ? Help(meant)
            : meant.Select(c => c.Run(words[1..])).FirstOrDefault(static answer => answer != null) ?? FindStranger(meant[0], words) ?? Help(meant);
    }

    /// <summary>How long something takes, as the operator tells it.</summary>
    internal static TimeSpan? Minutes(string text) =>
        double.TryParse(text, NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out double minutes) && minutes is >= 0 and <= 1_000_000 ? TimeSpan.FromMinutes(minutes) : null;

    /// <summary>A member of an enumeration, however it is written. Numbers are none.</summary>
    internal static T? Member<T>(string text)
        where T : struct, Enum => Enum.TryParse(text, ignoreCase: true, out T member) && char.IsLetter(text[0]) ? member : null;

    /// <summary>The command is for a player, but what stands there is nobody's id.</summary>
    private string? FindStranger(ConsoleCommand command, string[] words)
    {
        var (usage, id) = (command.Usage.Split(' ').ElementAtOrDefault(1), words.ElementAtOrDefault(1));
        return id != null && usage is "PLAYER" or "PLAYER|all" && !usage.Split('|').Contains(id) && server.Accounts.Find(id) == null ? $"There is no player {id}." : null;
    }

    private static string Help(ConsoleCommand[] some)
    {
        int width = some.Max(static c => c.Usage.Length) + 2;
        return string.Join('\n', some.Select(c => c.Usage.PadRight(width) + c.Help));
    }
}
