using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Gridwise.Files;

namespace Gridwise.Platform.Server;

/// <summary>The secrets that identify this computer and its player to the server, stored in a file that only its owner can read.</summary>
/// <param name="Server">The <see cref="ServerAddress.Identity"/> of the server that they belong to. They are never sent to any other.</param>
/// <param name="Place">Identifies the computer and the file for which they were made, so that a copied data folder is recognized.
/// Moving the folder or renaming the computer doesn't count as a copy.</param>
/// <param name="Former">Those for the last server before this one, in case the game returns to its address.</param>
internal sealed partial record Credentials(
    string Server,
    string Place,
    string DeviceId,
    string DeviceSecret,
    Account? Account = null,
    Tokens? Tokens = null,
    Credentials? Former = null
)
{
    private const int SecretBytes = 32;
    private const int IdBytes = 16;

    /// <summary>Creates credentials for a copied data folder: the same player, but a new anonymous account.</summary>
    public Credentials AsNewDevice()
    {
        var tokens = Tokens is null ? null : Tokens with { IsCopy = true, Ends = DateTime.UnixEpoch };
        var next = this with { DeviceId = Random(IdBytes), DeviceSecret = Random(SecretBytes), Tokens = tokens, Former = null };
        return Account is { Provider: Account.Device } ? next with { Account = null, Tokens = null } : next;
    }

    /// <summary>Creates credentials for another server, which never sees the present ones.</summary>
    public Credentials ForStranger(string server) => AsNewDevice() with { Server = server, Former = this with { Former = null } };

    /// <summary>Reads the file, or creates credentials for a new computer.
    /// If the server has another address than before, nobody is signed in, and it first has to prove that it is the same.</summary>
    public static Credentials Open(string path, ServerAddress server)
    {
        var (computer, here) = (Hash(LastingId()), Path.GetFullPath(path));
        var place = $"{computer}|{here}";
        if (Read(path) is not { } known)
            return new Credentials(server.Identity, place, "", "").AsNewDevice();
        if (known.Server != server.Identity)
        {
            // The former credentials must not sign anybody in again, as another player's game may be open by then.
            known = known with { Account = null, Tokens = null };
            if (known.Former?.Server == server.Identity)
                known = known.Former with { Place = known.Place, Former = known with { Former = null } };
        }
        var isSame =
            known.Place == Hash($"{Environment.MachineName}|{here}")
            || known.Place.Split('|', 2) is [var maker, var before] && maker == computer && (before == here || !File.Exists(before));
        return isSame ? known with { Place = place } : (known with { Place = place }).AsNewDevice();
    }

    public void Save(string path) => LockedFile.Replace(path, JsonSerializer.SerializeToUtf8Bytes(this), isPrivate: true);

    private static Credentials? Read(string path)
    {
        try
        {
            if (!File.Exists(path))
                return null;
            var text = LockedFile.Retry(() => File.ReadAllBytes(path));
            return JsonSerializer.Deserialize<Credentials>(text) is { Server: not null, DeviceId: not null, DeviceSecret: not null } known ? known : null;
        }
        catch (Exception exception) when (exception is JsonException or IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    /// <summary>The operating system's permanent id for this computer, or else the computer's name.</summary>
    private static string LastingId()
    {
        const string linux = "/etc/machine-id";
        const string windows = @"HKEY_LOCAL_MACHINE\SOFTWARE\Microsoft\Cryptography";
        try
        {
            var id =
                OperatingSystem.IsWindows() ? Microsoft.Win32.Registry.GetValue(windows, "MachineGuid", null) as string
                : OperatingSystem.IsMacOS() ? MacId()
                : File.Exists(linux) ? File.ReadAllText(linux)
                : null;
            return string.IsNullOrWhiteSpace(id) ? Environment.MachineName : id;
        }
        catch (Exception exception)
            when (exception
                    is IOException
                        or UnauthorizedAccessException
                        or System.Security.SecurityException
                        or DllNotFoundException
                        or EntryPointNotFoundException
            )
        {
            return Environment.MachineName;
        }
    }

    private static string? MacId()
    {
        var id = new byte[IdBytes];
        // A timeout of one second, as seconds and nanoseconds.
        return GetHostUuid(id, [1, 0]) == 0 && id.Any(static part => part > 0) ? Convert.ToHexStringLower(id) : null;
    }

    [LibraryImport("libSystem", EntryPoint = "gethostuuid")]
    private static partial int GetHostUuid(Span<byte> id, ReadOnlySpan<long> patience);

    private static string Hash(string text) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(text)));

    private static string Random(int bytes) => Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(bytes));
}

/// <param name="Renewal">The refresh token.</param>
/// <param name="IsCopy">Whether another computer has the same tokens. After the next refresh each has its own, and signs out independently.</param>
internal sealed record Tokens(string Access, string Renewal, DateTime Ends, bool IsCopy = false);
