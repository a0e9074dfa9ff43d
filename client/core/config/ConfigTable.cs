using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>
/// A configuration table: its version, and how its document is read. A document is checked as a whole before anything of it is stored, so a faulty
/// one changes neither rows nor version nor cached copy. A table only has to be constructed to be asked for, applied and cached: see
/// <see cref="ConfigGame"/> for examples.
/// </summary>
public sealed class ConfigTable
{
    private readonly Func<ConfigJson, Action> read;

    /// <param name="read">Checks the document and returns the action that stores it, as <see cref="RowMap{T}"/> does.</param>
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

    /// <summary>After a faulty document the cached copy is deleted instead of applied again; the next start uses the shipped one.</summary>
    public bool IsBadCopyDropped { get; init; }

    /// <summary>The start of the game waits for this table, so <see cref="OnUpdate"/> is raised even if no document could be applied.</summary>
    public bool IsAwaited { get; init; }

    /// <summary>The rows that the game ships with. Documents change them, but never their number.</summary>
    public static T[] Author<T>(ConfigGameType type, RowMap<T> keys)
        where T : class, new() => ConfigJson.Parse(ConfigManager.GetBuiltIn(type)) is var document && document.Has("Content") ? keys.Build(document.Rows("Content")) : [];

    /// <summary>Applies a document of the server; if it is faulty, the cached one again.</summary>
    public void SetDocument(string document)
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
            ConfigManager.instance.OnChanged();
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
