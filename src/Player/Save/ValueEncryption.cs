using System.Security.Cryptography;
using System.Text;

namespace Gridwise.Player.Save;

/// <summary>Encrypts single values of the save with AES. Equal values give equal texts. Decrypting doesn't remove the padding.</summary>
internal static class ValueEncryption
{
    private static readonly byte[] Key = Encoding.UTF8.GetBytes(BuildSettings.SaveValueKey);
    private static readonly byte[] Vector = Encoding.UTF8.GetBytes(BuildSettings.SaveValueVector);

    [ThreadStatic]
    private static Aes? cipher;

    private static Aes Cipher
    {
        get
        {
            if (cipher is not null)
                return cipher;
            cipher = Aes.Create();
            cipher.Key = Key;
            return cipher;
        }
    }

    public static string Encrypt(ReadOnlySpan<byte> bytes) => Convert.ToBase64String(Cipher.EncryptCbc(bytes, Vector, PaddingMode.Zeros));

    public static byte[] Decrypt(string text) => Cipher.DecryptCbc(Convert.FromBase64String(text), Vector, PaddingMode.None);
}
