using System.Security.Cryptography;

namespace Velmora.Runtime;

/// <summary>
/// A file that only the user can read and that is replaced as a whole: after a crash it holds the old content or the new one.
/// With a key file beside it its content is encrypted.
/// </summary>
public sealed class PrivateFile(string path, string? keyPath = null)
{
    private const int KeySize = 32;
    private const int NonceSize = 12;
    private const int TagSize = 16;
    private const UnixFileMode OwnerOnly = UnixFileMode.UserRead | UnixFileMode.UserWrite;

    public string Name => Path.GetFileName(path);

    /// <summary>None when there is no file yet; throws <see cref="InvalidDataException"/> when it can't be read.</summary>
    public byte[]? Read()
    {
        try
        {
            return !File.Exists(path) ? null : keyPath == null ? File.ReadAllBytes(path) : Decrypt(File.ReadAllBytes(path));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or CryptographicException)
        {
            throw new InvalidDataException($"{Name} can't be read.", e);
        }
    }

    public void Write(byte[] content)
    {
        try
        {
            Replace(path, keyPath == null ? content : Encrypt(content));
        }
        catch (CryptographicException e)
        {
            throw new IOException($"{Name} can't be encrypted.", e);
        }
    }

    /// <summary>Moves a damaged file out of the way, with its key: the next write starts both anew.</summary>
    public void SetAside() => SetAside(path, keyPath ?? path);

    /// <summary>The same for other files that belong together.</summary>
    public static void SetAside(params IEnumerable<string> files)
    {
        string ending = $".damaged-{DateTime.UtcNow:yyyyMMdd-HHmmss}";
        foreach (string file in files.Where(File.Exists))
        {
            File.Move(file, file + ending, overwrite: true);
        }
    }

    private static void Replace(string target, byte[] content)
    {
        string draft = target + ".new";
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
        {
            options.UnixCreateMode = OwnerOnly;
        }

        using (var stream = new FileStream(draft, options))
        {
            stream.Write(content);
            stream.Flush(flushToDisk: true);
        }

        File.Move(draft, target, overwrite: true);
    }

    private byte[] Encrypt(byte[] content)
    {
        if (!File.Exists(keyPath))
        {
            Replace(keyPath!, RandomNumberGenerator.GetBytes(KeySize));
        }

        byte[] sealedContent = new byte[NonceSize + TagSize + content.Length];
        var nonce = sealedContent.AsSpan(0, NonceSize);
        RandomNumberGenerator.Fill(nonce);
        using var cipher = new AesGcm(Key(), TagSize);
        cipher.Encrypt(nonce, content, sealedContent.AsSpan(NonceSize + TagSize), sealedContent.AsSpan(NonceSize, TagSize));
        return sealedContent;
    }

    private byte[] Decrypt(byte[] sealedContent)
    {
        if (sealedContent.Length < NonceSize + TagSize)
        {
            throw new CryptographicException("Too short.");
        }

        byte[] content = new byte[sealedContent.Length - NonceSize - TagSize];
        using var cipher = new AesGcm(Key(), TagSize);
        cipher.Decrypt(sealedContent.AsSpan(0, NonceSize), sealedContent.AsSpan(NonceSize + TagSize), sealedContent.AsSpan(NonceSize, TagSize), content);
        return content;
    }

    private byte[] Key()
    {
        byte[] key = File.ReadAllBytes(keyPath!);
        return key.Length == KeySize ? key : throw new CryptographicException("The key is damaged.");
    }
}
