using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace Gridwise.Platform.Server;

/// <summary>What a server knows this computer and its player by. It lies in a file that only its owner can read.</summary>
/// <param name="Server">Nobody else is shown any of it.</param>
/// <param name="Place">The folder it was made in. A copy of that folder, on this computer or another, is another computer.</param>
internal sealed record Credentials(string Server, string Place, string DeviceId, string DeviceSecret, Account? Account = null, Tokens? Tokens = null)
{
    private const int SecretBytes = 32, IdBytes = 16;

    /// <summary>The same player on another computer; the computer's own account doesn't come along.</summary>
    public Credentials AsNewDevice()
    {
        var next = this with { DeviceId = Random(IdBytes), DeviceSecret = Random(SecretBytes), Tokens = Tokens is null ? null : Tokens with { IsCopy = true, Ends = DateTime.UnixEpoch } };
        return Account is { Provider: Account.Device } ? next with { Account = null, Tokens = null } : next;
    }

    /// <summary>Reads the file, or makes what a new computer needs.</summary>
    public static Credentials Open(string path, ServerAddress server)
    {
        var place = Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes($"{Environment.MachineName}|{Path.GetFullPath(path)}")));
        if (Read(path) is not { } known || known.Server != server.Identity) return new Credentials(server.Identity, place, "", "").AsNewDevice();
        return known.Place == place ? known : (known with { Place = place }).AsNewDevice();
    }

    public void Save(string path)
    {
        var next = path + ".next";
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        File.Delete(next);
        using (var file = new FileStream(next, options)) JsonSerializer.Serialize(file, this);
        File.Move(next, path, true);
    }

    private static Credentials? Read(string path)
    {
        try
        {
            return File.Exists(path) ? JsonSerializer.Deserialize<Credentials>(File.ReadAllBytes(path)) is { Server: not null, DeviceId: not null, DeviceSecret: not null } known ? known : null : null;
        }
        catch (Exception exception) when (exception is JsonException or IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    private static string Random(int bytes) => Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(bytes));
}

/// <param name="Renewal">Gets the next ones.</param>
/// <param name="IsCopy">Another computer has the same, until the next ones: then each signs out by itself.</param>
internal sealed record Tokens(string Access, string Renewal, DateTime Ends, bool IsCopy = false);
