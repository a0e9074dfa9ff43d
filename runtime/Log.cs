using System.Text.RegularExpressions;

namespace Velmora.Runtime;

/// <summary>The one log. Lines never hold a password, key, token, PIN, e-mail address or receipt.</summary>
public static partial class Log
{
    /// <summary>Where lines go: standard error until the program names a file. Called from any thread.</summary>
    public static Action<string> Write { get; set; } = Console.Error.WriteLine;

    public static void Info(string text) => Line("info", text);
    public static void Warn(string text) => Line("warn", text);
    public static void Error(Exception e, string where) => Line("error", $"{where}: {Input().Replace(e.ToString(), "input string")}");

    private static void Line(string level, string text) => Write($"{DateTime.UtcNow:HH:mm:ss.fff} {level} {text}");

    /// <summary>What was typed where a number belongs, a PIN for example, which .NET tells in its message.</summary>
    [GeneratedRegex("input string '.*?'", RegexOptions.Singleline)]
    private static partial Regex Input();
}
