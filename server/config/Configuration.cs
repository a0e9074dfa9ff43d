using System.Text;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>
/// The documents of the configuration tables, for the players and for the server's own rules: those that the game ships with, and
/// in their place newer ones that the operator puts into a folder, also while the server runs.
/// </summary>
public sealed class Configuration : Feature
{
    /// <summary>These go out with every answer, whatever was asked for.</summary>
    private static readonly ConfigGameType[] Unasked =
        [ConfigGameType.PuzzleSystemConfigVersion, ConfigGameType.PuzzleSeasonFinalRewardConfigVersion, ConfigGameType.ChatSetting];

    private readonly Dictionary<ConfigGameType, Document> shipped;
    private Dictionary<ConfigGameType, Document> current = [];
    private string seen = "";

    public Configuration(GameServer server)
        : base(server)
    {
        current = shipped = Read(Files(Path.Combine(AppContext.BaseDirectory, "content", "config")));
        OnMinute();
    }

    public override IReadOnlyList<Operation> Operations => [new(OperationCode.GetConfigGame, Answer, IsOpen: true)];

    public override IReadOnlyList<StaffCommand> StaffCommands =>
    [
        new(AdminToolCommand.ForceUpdateConfig, r => Renew(r, EventCode.OnForceUpdateConfigVersion)),
        new(AdminToolCommand.ForceUpdateServerLocalization, r => Renew(r, EventCode.OnForceUpdateConfigVersion)),
        new(AdminToolCommand.ForceUpdateAssetBundle, r => Renew(r, EventCode.OnForceUpdateAssetBundle)),
    ];

    /// <summary>Looks whether the operator has changed anything, and tells the players to ask.</summary>
    public override void OnMinute()
    {
        var files = Files(Server.Settings.ConfigFolder);
        string now = string.Join('\n', files.Select(static f => $"{f.Name} {f.Length} {f.LastWriteTimeUtc.Ticks}"));
        if (now == seen)
        {
            return;
        }

        seen = now;
        var newer = Read(files).Where(d => d.Value.Version >= (shipped.GetValueOrDefault(d.Key)?.Version ?? 0));
        current = new(shipped.ExceptBy(newer.Select(static d => d.Key), static d => d.Key).Concat(newer));
        Server.Raise(EventCode.OnForceUpdateConfigVersion, []);
    }

    /// <summary>The rows of a table, as the players have them.</summary>
    public T[] Rows<T>(ConfigGameType type, RowMap<T> keys)
        where T : class, new() => Read(type, document => keys.Build(document.Rows("Content")));

    /// <summary>What a document says. One with a fault counts for nothing here, as it does for the players.</summary>
    public T Read<T>(ConfigGameType type, Func<ConfigJson, T> read) => ReadText(type, text => read(ConfigJson.Parse(text)));

    /// <summary>The same of a document that is a list.</summary>
    public T ReadList<T>(ConfigGameType type, Func<ConfigJson[], T> read) => ReadText(type, text => read(ConfigJson.ParseRows(text)));

    private T ReadText<T>(ConfigGameType type, Func<string, T> read)
    {
        try
        {
            return read(current[type].Text);
        }
        catch (InvalidDataException e) when (current[type] != shipped.GetValueOrDefault(type))
        {
            Server.Log($"{type} makes no sense: {e.Message}");
            return read(shipped[type].Text);
        }
    }

    /// <summary>Reads the operator's folder now, and has all players ask for what is new there or among the files for download.</summary>
    private void Renew(Request request, EventCode told)
    {
        OnMinute();
        Server.Accounts.Log(request.Account, "ForcedUpdate", 0, (long)told, "", request.Account);
        request.Answer();
        Server.Raise(told, []);
    }

    private void Answer(Request request)
    {
        var held = request.Get<Dictionary<byte, int>>(ConfigKey.Versions);
        var changed = current.Where(d => Unasked.Contains(d.Key) || (held.TryGetValue((byte)d.Key, out int version) && version != d.Value.Version));
        request.Answer(more: changed.ToDictionary(static d => (byte)d.Key, static object? (d) => Encoding.UTF8.GetBytes(d.Value.Text)));
    }

    private static FileInfo[] Files(string? folder) =>
        Directory.Exists(folder) ? [.. new DirectoryInfo(folder).EnumerateFiles("*.json").OrderBy(static f => f.Name, StringComparer.Ordinal)] : [];

    /// <summary>Where a file can't be read, the document that was there before stays.</summary>
    private Dictionary<ConfigGameType, Document> Read(FileInfo[] files)
    {
        var documents = new Dictionary<ConfigGameType, Document>();
        foreach (var file in files)
        {
            if (!Enum.TryParse<ConfigGameType>(Path.GetFileNameWithoutExtension(file.Name), out var type) || !Enum.IsDefined(type))
            {
                Server.Log($"There is no configuration table {file.Name}.");
            }
            else if ((Read(type, file) ?? current.GetValueOrDefault(type)) is { } document)
            {
                documents[type] = document;
            }
        }

        return documents;
    }

    private Document? Read(ConfigGameType type, FileInfo file)
    {
        try
        {
            string text = File.ReadAllText(file.FullName);
            if (type == ConfigGameType.ChatSetting)
            {
                _ = ConfigJson.ParseRows(text);
                return new(0, text);
            }

            return new(ConfigJson.Parse(text).Int("Version") ?? throw new InvalidDataException("It has no version."), text);
        }
        catch (Exception e) when (e is InvalidDataException or IOException or UnauthorizedAccessException)
        {
            Server.Log($"{file.Name} is passed over: {e.Message}");
            return null;
        }
    }

    private sealed record Document(int Version, string Text);
}
