using System.Net;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Gridwise.Files;

namespace Gridwise.Server.Running;

/// <summary>A self-signed certificate that the server creates. Games identify it by its fingerprint, so no certificate authority is needed.</summary>
internal static class ServerCertificate
{
    private const string FileName = "certificate.pfx";

    private const int Years = 50;

    public static X509Certificate2 Open(ServerSettings settings)
    {
        var path = Path.Combine(settings.Folder, FileName);
        if (!File.Exists(path))
            Make(path);
        var file = File.ReadAllBytes(path);
        try
        {
            return X509CertificateLoader.LoadPkcs12(file, null);
        }
        catch (CryptographicException)
        {
            throw new InvalidDataException(
                $"{path} is damaged. Put back a copy of it: games know the server by this file. Without one, delete it, and tell the games the new address."
            );
        }
    }

    public static string Fingerprint(X509Certificate2 certificate) => certificate.GetCertHashString(HashAlgorithmName.SHA256);

    private static void Make(string path)
    {
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var request = new CertificateRequest("CN=Gridwise", key, HashAlgorithmName.SHA256);
        var names = new SubjectAlternativeNameBuilder();
        names.AddDnsName(Dns.GetHostName());
        names.AddDnsName("localhost");
        request.CertificateExtensions.Add(names.Build());
        var today = DateTimeOffset.UtcNow.Date;
        using var certificate = request.CreateSelfSigned(today.AddDays(-1), today.AddYears(Years));
        var next = $"{path}.{Guid.NewGuid():N}.next";
        // Only the server may read the file, as it contains the private key.
        using (var file = new FileStream(next, PrivateFile.Options(FileMode.CreateNew)))
            file.Write(certificate.Export(X509ContentType.Pfx));
        try
        {
            LockedFile.Retry(() => File.Move(next, path));
        }
        catch (IOException) when (File.Exists(path))
        {
            // Another process with the same folder has created it first.
            File.Delete(next);
        }
    }
}
