using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Xml;
using System.Xml.Linq;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>Files for download: what the operator offers, and string tables and lists, which the game has too.</summary>
public sealed class WebFiles(string? folder, Action<string> log)
{
    private const string Content = "content/";

    /// <summary>Texts, by the game's own file. Players fetch them in UTF-16, in whatever encoding they were written.</summary>
    private static readonly Dictionary<string, string> Texts = new()
    {
        ["localization/Vietnamese.xml"] = "text/Vietnamese.xml",
        ["localization/English.xml"] = "text/English.xml",
        ["csv/Preview/TournamentParticipantsCSV.csv"] = "config/TournamentParticipantsConfigVersion.csv",
        ["csv/Live/TournamentParticipantsCSV.csv"] = "config/TournamentParticipantsConfigVersion.csv",
    };

    private readonly Dictionary<string, (DateTime Written, string Hash)> hashes = [];

    private readonly HashSet<string> passedOver = [];

    public string? Folder => folder == null ? null : Path.GetFullPath(folder);

    public static bool IsText(string path) => Texts.ContainsKey(path);

    /// <summary>The terms and other pages to read. From any thread.</summary>
    public static WebAnswer? Page(string name)
    {
        string file = Path.Combine(AppContext.BaseDirectory, "content", "page", Path.GetFileName(name));
        return File.Exists(file) ? new(200, File.ReadAllBytes(file), name.EndsWith(".css", StringComparison.Ordinal) ? "text/css" : "text/html; charset=utf-8") : null;
    }

    /// <summary>The portrait of a player whose picture comes from another place, which this server stands for. From any thread.</summary>
    public static WebAnswer? Photo(string id)
    {
        string file = Path.Combine(AppContext.BaseDirectory, "content", "photo", Path.GetFileName(id) + ".webp");
        return File.Exists(file) ? new(200, File.ReadAllBytes(file), "image/webp") : null;
    }

    /// <summary>From any thread.</summary>
    public byte[]? Read(string path)
    {
        if (path is "catalog/dev.json" or "catalog/live.json")
        {
            return JsonSerializer.SerializeToUtf8Bytes(Catalog(), CatalogJson.Default.CatalogDocument);
        }

        string asked = Uri.UnescapeDataString(path);
        string? offered = Offered().FirstOrDefault(f => f.Path == asked).File;
        if (Texts.TryGetValue(path, out string? own))
        {
            string text = (offered == null ? null : ReadSound(path, offered)) ?? File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "content", own));
            return [.. Encoding.Unicode.GetPreamble(), .. Encoding.Unicode.GetBytes(text)];
        }

        return offered == null ? null : File.ReadAllBytes(offered);
    }

    /// <summary>What an operator has written, in UTF-8 or as the file's first bytes say. Letters of another encoding would reach all players as nonsense.</summary>
    internal static string ReadText(string file)
    {
        try
        {
            return File.ReadAllText(file, new UTF8Encoding(false, throwOnInvalidBytes: true));
        }
        catch (DecoderFallbackException e)
        {
            throw new InvalidDataException("It is not written in UTF-8.", e);
        }
    }

    /// <summary>None if it isn't whole: players then keep the game's own texts.</summary>
    private string? ReadSound(string path, string file)
    {
        try
        {
            string text = ReadText(file);
            if (path.EndsWith(".xml", StringComparison.Ordinal))
            {
                _ = XDocument.Parse(text);
            }

            return text;
        }
        catch (Exception e) when (e is XmlException or InvalidDataException or IOException or UnauthorizedAccessException)
        {
            PassOver(path, e.Message);
            return null;
        }
    }

    /// <summary>The list by which clients know what is new: its version changes with any file in it.</summary>
    private CatalogDocument Catalog()
    {
        var files = new List<CatalogFile>();
        int version = 0;
        foreach (var (path, file) in Offered().Where(static f => f.Path.StartsWith(Content, StringComparison.Ordinal)))
        {
            try
            {
                long size = new FileInfo(file).Length;
                if (size > CatalogFile.Largest)
                {
                    throw new IOException($"It is larger than {CatalogFile.Largest >> 20} MB.");
                }

                files.Add(new(path[Content.Length..], size, Hash(file), [CatalogFile.Preload]));
                version = unchecked((version * 31) + BitConverter.ToInt32(SHA256.HashData(Encoding.UTF8.GetBytes(path + files[^1].Sha256))));
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                PassOver(path, e.Message);
            }
        }

        return new(version, [.. files]);
    }

    /// <summary>One file must not keep players from all others. It is told once, not to each who asks.</summary>
    private void PassOver(string path, string why)
    {
        lock (hashes)
        {
            if (!passedOver.Add($"{path} {why}"))
            {
                return;
            }
        }

        log($"{path} reaches nobody: {why}");
    }

    private IEnumerable<(string Path, string File)> Offered() => Directory.Exists(folder)
        ? In(folder).Order(StringComparer.Ordinal).Select(f => (AddressOf(f), f))
        : [];

    private string AddressOf(string file) => Path.GetRelativePath(folder!, file).Replace('\\', '/');

    private IEnumerable<string> In(string place)
    {
        try
        {
            return Directory.GetFileSystemEntries(place).SelectMany(entry => Directory.Exists(entry) ? In(entry) : [entry]);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            PassOver(AddressOf(place), e.Message);
            return [];
        }
    }

    private string Hash(string file)
    {
        var written = File.GetLastWriteTimeUtc(file);
        lock (hashes)
        {
            if (!hashes.TryGetValue(file, out var known) || known.Written != written)
            {
                using var stream = File.OpenRead(file);
                hashes[file] = known = (written, Convert.ToHexString(SHA256.HashData(stream)));
            }

            return known.Hash;
        }
    }
}
