/*
 * Builds a chain of three certificates: a self-signed root, one in between that it signs, and at
 * each Write one for the given name. Write puts the lower two and the private key into a temporary
 * file, which Dispose deletes.
 */
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;

namespace Velmora.Tests;

/// <summary>Makes certificates as a public authority does: another one stands between it and those of its customers.</summary>
internal sealed class Authority : IDisposable
{
    private readonly DateTimeOffset begin;
    private readonly X509Certificate2 root;
    private readonly X509Certificate2 between;

    public Authority(DateTimeOffset now)
    {
        begin = now.AddDays(-1);
        // A certificate may not outlast its issuer, or signing throws: 1000 days, 900, then 90 by
        // default, all counted from yesterday.
        root = Make("CN=authority", null, 1000);
        between = Make("CN=between", root, 900);
    }

    /// <summary>What an operator has, with the key.</summary>
    public string File { get; } = Path.GetTempFileName();

    /// <summary>Gives the path.</summary>
    public string Write(string name, int days = 90)
    {
        using var own = Make(name, between, days);
        // The own certificate comes first, then its issuer, then the key. The root is left out, as
        // whoever checks the chain has to know it already.
        System.IO.File.WriteAllText(File, $"{own.ExportCertificatePem()}\n{between.ExportCertificatePem()}\n{own.GetECDsaPrivateKey()!.ExportPkcs8PrivateKeyPem()}\n");
        return File;
    }

    public void Dispose()
    {
        root.Dispose();
        between.Dispose();
        System.IO.File.Delete(File);
    }

    private X509Certificate2 Make(string name, X509Certificate2? issuer, int days)
    {
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var request = new CertificateRequest(name, key, HashAlgorithmName.SHA256);
        // The length tells the role: with more than 500 days it is an authority, so Write needs
        // fewer.
        request.CertificateExtensions.Add(new X509BasicConstraintsExtension(certificateAuthority: days > 500, false, 0, true));
        if (issuer == null)
        {
            return request.CreateSelfSigned(begin, begin.AddDays(days));
        }

        using var signed = request.Create(issuer, begin, begin.AddDays(days), RandomNumberGenerator.GetBytes(8));
        // Create gives a certificate without its private key, which is needed to sign others and
        // to be exported.
        return signed.CopyWithPrivateKey(key);
    }
}
