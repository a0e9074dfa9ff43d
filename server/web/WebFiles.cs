using System.Text;

namespace Velmora.Server;

/// <summary>The static files that are made from the game's own content: string tables and lists in the form in which they are fetched (UTF-16).</summary>
internal static class WebFiles
{
    private static readonly Dictionary<string, string> Sources = new()
    {
        ["localization/Vietnamese.xml"] = "text/Vietnamese.xml",
        ["localization/English.xml"] = "text/English.xml",
        ["csv/Preview/TournamentParticipantsCSV.csv"] = "config/TournamentParticipants.csv",
        ["csv/Live/TournamentParticipantsCSV.csv"] = "config/TournamentParticipants.csv",
    };

    public static byte[]? Read(string path)
    {
        if (!Sources.TryGetValue(path, out string? source))
        {
            return null;
        }

        string file = Path.Combine(AppContext.BaseDirectory, "content", source);
        return File.Exists(file) ? [.. Encoding.Unicode.GetPreamble(), .. Encoding.Unicode.GetBytes(File.ReadAllText(file))] : null;
    }
}
