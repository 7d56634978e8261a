using System.Diagnostics.CodeAnalysis;
using System.Net.Security;
using System.Security.Authentication;
using System.Security.Cryptography;

namespace Gridwise.Platform.Server;

/// <summary>A server's address, such as "https://magazine.example.org", or "https://192.168.1.5:5443#FINGERPRINT" for one with a self-signed
/// certificate.</summary>
public sealed class ServerAddress
{
    private const int FingerprintLength = 64;

    private readonly string? fingerprint;

    private ServerAddress(Uri place, string? fingerprint) => (Place, this.fingerprint) = (place, fingerprint);

    public Uri Place { get; }

    /// <summary>Identifies the server. For a self-signed certificate that is the fingerprint, so a server at home can get another IP address.</summary>
    public string Identity => fingerprint ?? Place.ToString();

    /// <summary>Parses an address. Only accepts HTTPS, except on this computer, as passwords and tokens are sent there.</summary>
    public static bool TryParse(string text, [NotNullWhen(true)] out ServerAddress? address)
    {
        address = null;
        if (
            text.Split('#', 2) is not [var place, .. var marks]
            || !Uri.TryCreate(place.TrimEnd('/') + "/", UriKind.Absolute, out var uri)
            || uri.UserInfo.Length > 0
            || uri.Query.Length > 0
        )
            return false;
        if (uri.Scheme != Uri.UriSchemeHttps && !(uri.Scheme == Uri.UriSchemeHttp && uri.IsLoopback))
            return false;
        if (marks is [var mark] && (mark.Length != FingerprintLength || !mark.All(char.IsAsciiHexDigit)))
            return false;
        address = new ServerAddress(uri, marks is [var known] ? known.ToUpperInvariant() : null);
        return true;
    }

    /// <summary>Accepts only the certificate with the fingerprint in the address. Null without a fingerprint: then the certificate has to be valid
    /// as usual, and .NET says what is wrong with it, such as that it has expired.</summary>
    internal RemoteCertificateValidationCallback? CertificateCheck =>
        fingerprint is null
            ? null
            : (_, certificate, _, _) =>
                certificate?.GetCertHashString(HashAlgorithmName.SHA256) == fingerprint
                    ? true
                    : throw new AuthenticationException("It has another certificate than the one whose fingerprint is in its address.");

    public override string ToString() => fingerprint is null ? Place.ToString() : $"{Place}#{fingerprint}";
}
