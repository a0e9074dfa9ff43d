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

    /// <summary>Call it in the server's inbox. A command that makes no sense answers with the help.</summary>
    public string Run(string line)
    {
        string[] words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var meant = commands.Where(c => c.Name == words.FirstOrDefault()).ToArray();
        return meant.Select(c => c.Run(words[1..])).FirstOrDefault(static answer => answer != null) ?? Help(meant.Length > 0 ? meant : commands);
    }

    /// <summary>How long something takes, as the operator tells it.</summary>
    internal static TimeSpan? Minutes(string text) =>
        double.TryParse(text, NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out double minutes) && minutes is >= 0 and <= 1_000_000 ? TimeSpan.FromMinutes(minutes) : null;

    /// <summary>A member of an enumeration, however it is written. Numbers are none.</summary>
    internal static T? Member<T>(string text)
        where T : struct, Enum => Enum.TryParse(text, ignoreCase: true, out T member) && char.IsLetter(text[0]) ? member : null;

    private static string Help(ConsoleCommand[] some)
    {
        int width = some.Max(static c => c.Usage.Length) + 2;
        return string.Join('\n', some.Select(c => c.Usage.PadRight(width) + c.Help));
    }
}
