using System.Security.Cryptography;
using System.Text.Json;
using System.Text.Json.Serialization;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A file that the server offers. Its hash tells whether the player has it already, never its name.</summary>
public sealed record CatalogFile(string Address, long Size, string Sha256, string[] Labels);

public sealed record CatalogDocument(int Version, CatalogFile[] Files)
{
    public static readonly CatalogDocument Empty = new(0, []);
}

[JsonSerializable(typeof(CatalogDocument))]
internal sealed partial class CatalogJson : JsonSerializerContext;

/// <summary>
/// Content beyond what the game ships with: a list from the server, and the files that were fetched by it. A file is used
/// once its hash is right; a broken download goes on where it stopped.
/// </summary>
public sealed class ContentCatalog
{
    private const string FolderName = "content";
    private const string ListName = "catalog.json";
    private const long LargestFile = 64 << 20;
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
        Offer(document.Files);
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
        Offer(document.Files);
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
            Offer([file]);
        }
    }

    /// <summary>A list with a file that makes no sense is refused whole.</summary>
    private static CatalogDocument? Read(byte[] json)
    {
        try
        {
            var read = JsonSerializer.Deserialize(json, CatalogJson.Default.CatalogDocument);
            return read?.Files?.All(static f => f is { Address.Length: > 0, Size: >= 0 and <= LargestFile, Labels: not null, Sha256.Length: 64 } && f.Sha256.All(char.IsAsciiHexDigitUpper)) == true ? read : null;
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

    private bool Has(CatalogFile file) => new FileInfo(PathOf(file)) is { Exists: true } there && there.Length == file.Size;

    private void Offer(IEnumerable<CatalogFile> files) =>
        Content.Add(files.Where(Has).Select(f => KeyValuePair.Create(f.Address, PathOf(f))));

    private async Task FetchAsync(CatalogFile file, IProgress<double> progress)
    {
        string fetched = PathOf(file) + ".fetched";
        string address = $"{Address}content/{string.Join('/', file.Address.Split('/').Select(Uri.EscapeDataString))}";
        await Http.DownloadAsync(address, fetched, new HttpOptions { Limit = file.Size, Progress = progress });
        await Task.Run(() =>
        {
            using (var stream = File.OpenRead(fetched))
            {
                if (Convert.ToHexString(SHA256.HashData(stream)) != file.Sha256)
                {
                    stream.Dispose();
                    File.Delete(fetched);
                    throw new HttpRequestException($"{file.Address} is not what the catalog promised.");
                }
            }

            File.Move(fetched, PathOf(file), overwrite: true);
        });
    }
}
