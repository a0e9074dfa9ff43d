using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>
/// A configuration table: the version held, and how its document is taken in. A document is read whole before anything of it is
/// stored, so that one with a fault leaves rows, version and cached copy as they were.
/// To make a table is enough for it to be asked for, applied and cached: see <see cref="ConfigGame"/> for examples.
/// </summary>
public sealed class ConfigTable
{
    private readonly Func<ConfigJson, Action> read;

    /// <param name="read">Checks the document and gives what stores it, as <see cref="RowMap{T}"/> does.</param>
    public ConfigTable(ConfigGameType type, Func<ConfigJson, Action> read)
    {
        (Type, this.read) = (type, read);
        ConfigManager.instance.Add(this);
    }

    /// <summary>A document was applied.</summary>
    public event Action? OnUpdate;

    public ConfigGameType Type { get; }

    /// <summary>Of the last document that was applied.</summary>
    public int Version { get; private set; }

    /// <summary>After a fault the cached copy is thrown away instead of taken in again; the next start has the shipped one.</summary>
    public bool IsBadCopyDropped { get; init; }

    /// <summary>The start of the game waits for this table: it is told that it may go on also when no document could be taken in.</summary>
    public bool IsAwaited { get; init; }

    /// <summary>The rows that the game ships with; their number is for good, and documents are laid over them.</summary>
    public static T[] Author<T>(ConfigGameType type, RowMap<T> keys)
        where T : class, new() => ConfigJson.Parse(ConfigManager.GetBuiltIn(type)) is var document && document.Has("Content") ? keys.Build(document.Rows("Content")) : [];

    /// <summary>Takes in a document of the server; when it has a fault, the cached one again.</summary>
    public void Set(string document)
    {
        if (Apply(document))
        {
            return;
        }

        if (IsBadCopyDropped)
        {
            ConfigManager.DeleteConfigGameCacheServer(Type);
        }
        else
        {
            Update();
        }
    }

    /// <summary>Takes in the cached document, or the one that the game ships with.</summary>
    public void Update()
    {
        if (!Apply(ConfigManager.GetConfigGameCacheServer(Type)) && IsAwaited)
        {
            Tell();
        }
    }

    private bool Apply(string text)
    {
        try
        {
            var document = ConfigJson.Parse(text);
            int version = document.Int("Version") ?? Version;
            read(document)();
            Version = version;
        }
        catch (InvalidDataException e)
        {
            Log.Warn($"{Type} stays as it was: {e.Message}");
            return false;
        }

        if (text != ConfigManager.GetConfigGameCacheServer(Type))
        {
            ConfigManager.SaveConfigGameCacheServer(Type, text);
        }

        Tell();
        return true;
    }

    /// <summary>A screen's mistake must not keep the other tables from being applied.</summary>
    private void Tell()
    {
        try
        {
            OnUpdate?.Invoke();
        }
        catch (Exception e)
        {
            Log.Error(e, $"A listener to {Type}");
        }
    }
}
