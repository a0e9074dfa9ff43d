using System.Net.Security;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;

namespace Velmora.Server;

/// <summary>
/// What proves to callers from outside that they have reached this server: a PEM file with the certificate, behind it those that lead to its
/// authority, and its key. A renewed file counts without a restart.
/// </summary>
public sealed class ServerCertificate
{
    private const int DaysOfNotice = 14;
    private readonly string file;
    private string seen = "";
    private string? told;

    /// <summary>Throws where nobody could be let in with the file.</summary>
    public ServerCertificate(string file, DateTimeOffset now)
    {
        this.file = Path.GetFullPath(file);
        Context = Read(now);
    }

    /// <summary>From any thread.</summary>
    public SslStreamCertificateContext Context { get; private set; }

    /// <summary>Takes the file again if it has changed. Gives what the operator has to know, once: a fault, or each day that the end has come nearer.</summary>
    public string? Renew(DateTimeOffset now)
    {
        string? news = null;
        try
        {
            Context = Read(now);
            int days = (int)(Context.TargetCertificate.NotAfter.ToUniversalTime() - now.UtcDateTime).TotalDays;
            news = days < DaysOfNotice ? $"Days until the certificate ends: {days}. A renewed one is taken from {file} without a restart." : null;
        }
        catch (Exception e) when (e is CryptographicException or IOException or UnauthorizedAccessException)
        {
            news = $"{file} is passed over: {e.Message}";
        }

        bool isNew = news != told;
        told = news;
        return isNew ? news : null;
    }

    private SslStreamCertificateContext Read(DateTimeOffset now)
    {
        string text = File.ReadAllText(file);
        if (text == seen)
        {
            return Context;
        }

        var certificate = X509Certificate2.CreateFromPem(text, text);
        if (certificate.NotAfter.ToUniversalTime() <= now.UtcDateTime)
        {
            throw new CryptographicException($"It ended on {certificate.NotAfter:yyyy-MM-dd}.");
        }

        X509Certificate2Collection all = [];
        all.ImportFromPem(text);
        var context = SslStreamCertificateContext.Create(certificate, all, offline: true);
        seen = text;
        return context;
    }
}
