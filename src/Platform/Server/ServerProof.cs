using System.Security.Cryptography;
using System.Text;

namespace Gridwise.Platform.Server;

/// <summary>How a server at a new address proves to a computer that it is the one that already knows it.
/// It has to know the computer's secret, but doesn't reveal it.</summary>
public static class ServerProof
{
    /// <summary>The length of the random text that the computer sends with its question.
    /// It is fixed, so that a nonce can't contain the beginning of an address.</summary>
    public const int NonceLength = 32;

    /// <param name="key">The hash of the computer's secret, as the server stores it.</param>
    /// <param name="address">The <see cref="ServerAddress.Identity"/> for which the proof is valid.
    /// A server in between has another one, so it gains nothing by passing the proof on.</param>
    public static string Of(byte[] key, string nonce, string address) =>
        Convert.ToHexStringLower(HMACSHA256.HashData(key, Encoding.UTF8.GetBytes(nonce + address)));
}
