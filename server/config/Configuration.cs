using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>
/// The documents of the configuration tables, for the players and for the server's own rules: those that the game ships with, and over
/// them what the operator puts into a folder, also while the server runs.
/// </summary>
public sealed class Configuration : Feature
{
    private const string VersionKey = "Version";

    /// <summary>These go out with every answer, whatever was asked for.</summary>
    private static readonly ConfigGameType[] Unasked =
        [ConfigGameType.PuzzleSystemConfigVersion, ConfigGameType.PuzzleSeasonFinalRewardConfigVersion, ConfigGameType.ChatSetting];

    private readonly Dictionary<ConfigGameType, Document> shipped = [];
    private Dictionary<ConfigGameType, Document> current;
    private string seen = "";

    public Configuration(GameServer server)
        : base(server)
    {
        foreach (var file in Files(Path.Combine(AppContext.BaseDirectory, "content", "config")))
        {
            var (type, text) = (Enum.Parse<ConfigGameType>(Path.GetFileNameWithoutExtension(file.Name)), File.ReadAllText(file.FullName));
            shipped[type] = new(type == ConfigGameType.ChatSetting ? 0 : ConfigJson.Parse(text).Int(VersionKey) ?? 0, text, () => ConfigForms.Lay(type, text, text).ToJsonString());
        }

        current = shipped;
        OnMinute();
    }

    public override IReadOnlyList<Operation> Operations => [new(OperationCode.GetConfigGame, Answer, IsOpen: true, IsForViewers: true)];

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
        string now = string.Join('\n', files.Select(static f => $"{f.Name} {LengthOf(f)} {f.LastWriteTimeUtc.Ticks}"));
        if (now == seen)
        {
            return;
        }

        seen = now;
        var next = new Dictionary<ConfigGameType, Document>(shipped);
        foreach (var file in files)
        {
            if (Enum.TryParse<ConfigGameType>(Path.GetFileNameWithoutExtension(file.Name), out var type) && shipped.ContainsKey(type))
            {
                next[type] = Read(type, file);
            }
            else
            {
                Server.Warn($"There is no configuration table {file.Name}.");
            }
        }

        current = next;
        Server.Raise(EventCode.OnForceUpdateConfigVersion, []);
    }

    /// <summary>The rows of a table, as the players have them.</summary>
    public T[] Rows<T>(ConfigGameType type, RowMap<T> keys)
        where T : class, new() => Read(type, document => keys.Build(document.Rows("Content")));

    /// <summary>What a document says, as the players have it.</summary>
    public T Read<T>(ConfigGameType type, Func<ConfigJson, T> read) => read(ConfigJson.Parse(current[type].Text));

    /// <summary>The same of a document that is a list.</summary>
    public T ReadList<T>(ConfigGameType type, Func<ConfigJson[], T> read) => read(ConfigJson.ParseRows(current[type].Text));

    /// <summary>What is made of a document, once: for what takes long to make. Each document has one reader of this kind.</summary>
    public T Build<T>(ConfigGameType type, Func<ConfigJson, T> build)
        where T : class
    {
        var document = current[type];
        return (T)(document.Built ??= build(ConfigJson.Parse(document.Text)));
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
        request.Answer(more: changed.ToDictionary(static d => (byte)d.Key, static object? (d) => d.Value.Told));
    }

    private static FileInfo[] Files(string? folder) =>
        Directory.Exists(folder) ? [.. new DirectoryInfo(folder).EnumerateFiles("*.json").OrderBy(static f => f.Name, StringComparer.Ordinal)] : [];

    /// <summary>Null for one that can't be read now: when its rights are put right, nothing else about it changes.</summary>
    private static long? LengthOf(FileInfo file)
    {
        try
        {
            using var stream = file.OpenRead();
            return stream.Length;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    /// <summary>A document with a fault changes nothing, neither here nor for the players.</summary>
    private Document Read(ConfigGameType type, FileInfo file)
    {
        try
        {
            return Lay(type, WebFiles.ReadText(file.FullName));
        }
        catch (Exception e) when (e is InvalidDataException or IOException or UnauthorizedAccessException)
        {
            Server.Warn($"{file.Name} is passed over: {e.Message}");
            return current[type];
        }
    }

    private Document Lay(ConfigGameType type, string text)
    {
        var laid = ConfigForms.Lay(type, text, shipped[type].Text);
        if (laid is not JsonObject document)
        {
            return new(0, laid.ToJsonString());
        }

        text = document.ToJsonString();
        int version = ConfigJson.Parse(text).Int(VersionKey) ?? 0;
        if (type == ConfigGameType.LocalizationConfigVersion)
        {
            // The operator's texts lie over those of each game, also of a newer one.
            document[VersionKey] = version += shipped[type].Version;
        }

        if (version < shipped[type].Version)
        {
            Server.Warn($"{type}.json counts for nothing: it is version {version}, written for an older game whose table has been renewed since.");
            return shipped[type];
        }

        if (document.Count > 1)
        {
            // The number follows from what the document says, so that no game keeps another one that once had the same.
            document[VersionKey] = version = BitConverter.ToInt32(SHA256.HashData(Encoding.UTF8.GetBytes(text))) & int.MaxValue;
        }

        return new(version, document.ToJsonString());
    }

    /// <param name="whole">Names every key; made when it is first told, which most of the shipped ones never are.</param>
    private sealed class Document(int version, string text, Func<string>? whole = null)
    {
        public int Version => version;
        public string Text => text;

        /// <summary>As players get it.</summary>
        public byte[] Told => field ??= Encoding.UTF8.GetBytes(whole?.Invoke() ?? text);

        public object? Built { get; set; }
    }
}
