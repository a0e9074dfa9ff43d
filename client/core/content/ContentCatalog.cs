using System.Security.Cryptography;
using System.Text.Json;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>
/// Content beyond what the game ships with: a list from the server, and the files that were fetched by it. A file is used
/// once its hash is right; a broken download goes on where it stopped.
/// </summary>
public sealed class ContentCatalog
{
    private const string FolderName = "content";
    private const string ListName = "catalog.json";

    /// <summary>The hashes of the files that are here and whole.</summary>
    private HashSet<string> held = [];
    private CatalogDocument document = CatalogDocument.Empty;
    private CatalogDocument? newer;

    /// <summary>Only made when it is needed: a game that merely tells why it can't start has no data folder.</summary>
    private static string Folder => DataFolder.Folder(FolderName);

    private static string Address => $"{GameManager.instance.serverConfig.webAddress}/files/";
    private string ListFile => Path.Combine(Folder, GameAssetManager.stage + "-" + ListName);

    /// <summary>Takes up what earlier runs have fetched.</summary>
    public async Task InitializeAsync()
    {
        document = await Task.Run(() => File.Exists(ListFile) ? Read(File.ReadAllBytes(ListFile)) : null) ?? CatalogDocument.Empty;
        await ReviewAsync();
    }

    /// <summary>Whether the server has a newer list. Throws where it can't be asked.</summary>
    public async Task<bool> CheckForUpdatesAsync()
    {
        var reply = await Http.GetAsync($"{Address}catalog/{GameAssetManager.stage}.json");
        newer = reply.IsSuccess ? Read(reply.Body) : null;
        return newer == null
            ? throw new HttpRequestException($"There is no catalog: {reply.Status}")
            : newer.Version != document.Version;
    }

    /// <summary>Takes over the newer list.</summary>
    public async Task UpdateAsync()
    {
        document = newer ?? document;
        byte[] json = JsonSerializer.SerializeToUtf8Bytes(document, CatalogJson.Default.CatalogDocument);
        await Task.Run(() =>
        {
            File.WriteAllBytes(ListFile + ".new", json);
            File.Move(ListFile + ".new", ListFile, overwrite: true);
        });
        await ReviewAsync();
    }

    /// <summary>The addresses behind a label or an address; none for what the catalog does not know.</summary>
    public IEnumerable<string> Locate(string key) => Find(key).Select(static f => f.Address);

    /// <summary>How many bytes are still to be fetched.</summary>
    public long MissingBytes(IEnumerable<string> keys) => keys.SelectMany(Find).DistinctBy(static f => f.Sha256).Where(f => !Has(f)).Sum(static f => f.Size);

    /// <summary>Fetches what is missing behind a key and tells the bytes as they come.</summary>
    public async Task DownloadAsync(string key, Action<long> onBytes)
    {
        long done = 0;
        foreach (var file in Find(key).Where(f => !Has(f)).ToArray())
        {
            long before = done;
            var progress = new Progress<double>(part => onBytes(before + (long)(part * file.Size)));
            await FetchAsync(file, progress);
            done += file.Size;
            onBytes(done);
            Offer();
        }
    }

    /// <summary>A file that makes no sense is passed over.</summary>
    private static CatalogDocument? Read(byte[] json)
    {
        try
        {
            var read = JsonSerializer.Deserialize(json, CatalogJson.Default.CatalogDocument);
            return read?.Files == null ? null : read with { Files = [.. read.Files.Where(static f => f?.IsSound == true)] };
        }
        catch (JsonException e)
        {
            Log.Error(e, "The content catalog");
            return null;
        }
    }

    private IEnumerable<CatalogFile> Find(string key) => document.Files.Where(f => f.Address == key || f.Labels.Contains(key));

    /// <summary>The hash names the file, so that nothing that the server writes becomes part of a path.</summary>
    private string PathOf(CatalogFile file) => Path.Combine(Folder, file.Sha256);

    private bool Has(CatalogFile file) => held.Contains(file.Sha256);

    private void Offer() => Content.Use(document.Files.Where(Has).Select(f => KeyValuePair.Create(f.Address, PathOf(f))));

    /// <summary>
    /// Deletes what no list names any more, of whatever stage, and what is damaged: a power cut can leave a file of the right length with
    /// nothing in it. Each file is read once in a run.
    /// </summary>
    private async Task ReviewAsync()
    {
        var known = held;
        held = await Task.Run(() =>
        {
            var named = Directory.GetFiles(Folder, "*" + ListName).SelectMany(static f => Read(File.ReadAllBytes(f))?.Files ?? []).Select(static f => f.Sha256).ToHashSet();
            var whole = new HashSet<string>();
            foreach (string file in Directory.GetFiles(Folder).Where(static f => !f.EndsWith(ListName, StringComparison.Ordinal)))
            {
                string name = Path.GetFileName(file);
                bool isPart = name.Length > CatalogFile.HashLength;
                if (!named.Contains(isPart ? name[..CatalogFile.HashLength] : name) || (!isPart && !known.Contains(name) && HashOf(file) != name))
                {
                    File.Delete(file);
                }
                else if (!isPart)
                {
                    whole.Add(name);
                }
            }

            return whole;
        });
        Offer();
    }

    private static string HashOf(string file)
    {
        using var stream = File.OpenRead(file);
        return Convert.ToHexString(SHA256.HashData(stream));
    }

    private async Task FetchAsync(CatalogFile file, IProgress<double> progress)
    {
        string fetched = PathOf(file) + ".fetched";
        string address = $"{Address}content/{string.Join('/', file.Address.Split('/').Select(Uri.EscapeDataString))}";
        await Http.DownloadAsync(address, fetched, new HttpOptions { Limit = file.Size, Progress = progress });
        await Task.Run(() =>
        {
            if (HashOf(fetched) != file.Sha256)
            {
                File.Delete(fetched);
                throw new HttpRequestException($"{file.Address} is not what the catalog promised.");
            }

            File.Move(fetched, PathOf(file), overwrite: true);
        });
        held.Add(file.Sha256);
    }
}
