using System.Security.Cryptography;
using System.Text;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>
/// Fetches a newer game as a package. Only one that its publisher has signed is taken: beside the package lies "FILE.sig", a signature over
/// the announced version and the hash of the file, see ./publish.
/// </summary>
public sealed class AutoUpdateApkFile
{
    private const long Largest = 1L << 30;
    private Task<bool>? running;

    /// <summary>The publisher's public key. A game that was built without one takes no package.</summary>
    internal static string? PublisherKey { get; set; } = ReadKey();

    /// <summary>From 0 to 1.</summary>
    public double DownloadProgress { get; private set; }

    /// <summary>Where the package lies, once it is whole and proven.</summary>
    public string? File { get; private set; }

    /// <summary>
    /// Fetches the package; a call during a download waits for that one. False when it could not be fetched or is not genuine: then nothing of it is
    /// kept.
    /// </summary>
    public Task<bool> DownloadAsync(string versionName, string url) => running is { IsCompleted: false } ? running : running = FetchAsync(versionName, url);

    /// <summary>There is nothing newer than this game: packages that lie here have been unpacked, or are no longer offered.</summary>
    public static void Clear()
    {
        string folder = Path.Combine(DataFolder.Root, "update");
        try
        {
            Array.ForEach(Directory.Exists(folder) ? Directory.GetFiles(folder) : [], System.IO.File.Delete);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warn($"An old package stays: {e.Message}");
        }
    }

    private async Task<bool> FetchAsync(string versionName, string url)
    {
        (File, DownloadProgress) = (null, 0);
        string name = Uri.TryCreate(url, UriKind.Absolute, out var address) ? Path.GetFileName(address.LocalPath) : "";
        if (PublisherKey == null || name.Length == 0)
        {
            Log.Warn("There is no package that could be proven.");
            return false;
        }

        string file = Path.Combine(DataFolder.Folder("update"), name);
        try
        {
            var signature = await Http.GetAsync(url + ".sig");
            await Http.DownloadAsync(url, file, new() { Limit = Largest, Progress = new Progress<double>(p => DownloadProgress = p) });
            if (signature.IsSuccess && await Task.Run(() => IsGenuine(file, versionName, signature.Body)))
            {
                File = file;
                return true;
            }

            Log.Warn("A package is not signed by the publisher.");
        }
        catch (Exception e) when (e is HttpRequestException or IOException or UnauthorizedAccessException or CryptographicException)
        {
            Log.Error(e, "The package of a newer game");
        }

        System.IO.File.Delete(file);
        return false;
    }

    private static bool IsGenuine(string file, string versionName, byte[] signature)
    {
        using var stream = System.IO.File.OpenRead(file);
        string told = $"{versionName}\n{Convert.ToHexStringLower(SHA256.HashData(stream))}\n";
        using var key = ECDsa.Create();
        key.ImportFromPem(PublisherKey);
        return key.VerifyData(Encoding.UTF8.GetBytes(told), signature, HashAlgorithmName.SHA256, DSASignatureFormat.Rfc3279DerSequence);
    }

    private static string? ReadKey()
    {
        using var key = typeof(AutoUpdateApkFile).Assembly.GetManifestResourceStream("publisher.pem");
        using var reader = key == null ? null : new StreamReader(key);
        return reader?.ReadToEnd();
    }
}
