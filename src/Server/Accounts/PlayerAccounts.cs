using System.Net.Mail;
using System.Security.Cryptography;
using System.Text;
using Gridwise.Platform;
using Gridwise.Server.Data;
using Gridwise.Server.Running;
using Microsoft.AspNetCore.Identity;
using Microsoft.EntityFrameworkCore;

namespace Gridwise.Server.Accounts;

/// <summary>Finds, makes and ends the accounts of players.</summary>
internal sealed class PlayerAccounts(UserManager<Player> players, DoorTurn turn, WriteTurn writing, Doorsteps steps, DiskReserve disk, Magazine magazine, ServerSettings settings, TimeProvider time)
{
    private const int LongestAddress = 200, ShortestKey = 16, LongestKey = 100, MostNumbers = 1000;

    /// <summary>How long after signing in an account can be deleted without its password.</summary>
    private static readonly TimeSpan Fresh = TimeSpan.FromMinutes(5);

    public static Account Tell(Player player) => new(player.Id, player.Name, player.Email, player.Provider, player.Provider != Account.Mail || player.EmailConfirmed);

    /// <summary>The first call of a computer makes its account; later ones have to bring the same secret.</summary>
    public async Task<Player> FindDevice(DeviceKey device)
    {
        if (device.Id.Length is < ShortestKey or > LongestKey || device.Secret.Length is < ShortestKey or > LongestKey || !device.Id.All(char.IsAsciiLetterOrDigit)) throw new Refusal("InvalidDevice");
        // An e-mail address has no space, so nobody can register under this name.
        var name = $"device {device.Id}";
        var key = SHA256.HashData(Encoding.UTF8.GetBytes(device.Secret));
        var player = await players.FindByNameAsync(name) ?? await turn.Do(() => MakeDevice(name, key));
        return player.DeviceKey is { } known && CryptographicOperations.FixedTimeEquals(known, key) ? player : throw new Refusal("WrongSecret", StatusCodes.Status403Forbidden);
    }

    public async Task<Player> Register(Registration wanted)
    {
        var name = wanted.Name.Trim();
        if (!IsAddress(wanted.Email)) throw new Refusal("InvalidEmail");
        if (name.Length is 0 or > Player.LongestName || name.Any(char.IsControl)) throw new Refusal("InvalidName");
        if (disk.IsReached) throw Refusal.TryAgain;
        var player = new Player { UserName = wanted.Email, Email = wanted.Email, Name = name, Seen = time.GetUtcNow().UtcDateTime, Began = time.GetUtcNow().UtcTicks };
        Refusal.Unless(await turn.Do(() => players.CreateAsync(player, wanted.Password)));
        return player;
    }

    /// <summary>Five wrong passwords close an account for five minutes.</summary>
    public async Task<Player> Find(Login login)
    {
        var player = IsAddress(login.Email) ? await players.FindByNameAsync(login.Email) : null;
        if (player is null) throw new Refusal("WrongPassword", StatusCodes.Status403Forbidden);
        if (await steps.Try(player.Id) is not { } left) throw new Refusal("LockedOut", StatusCodes.Status403Forbidden);
        if (!await turn.Do(() => players.CheckPasswordAsync(player, login.Password))) throw new Refusal(left == 0 ? "LockedOut" : "WrongPassword", StatusCodes.Status403Forbidden);
        await steps.Welcome(player.Id);
        return player;
    }

    /// <summary>A player of another service is found by the id there, never by an address: that may have had another owner.</summary>
    public Task<Player?> Find(UserLoginInfo login) => players.FindByLoginAsync(login.LoginProvider, login.ProviderKey);

    /// <summary>Makes the account and its link to the other service in one: with one of them alone, the player could never sign in.</summary>
    public async Task<Player> Make(UserLoginInfo login, string? email, string? name)
    {
        if (disk.IsReached) throw Refusal.TryAgain;
        var wanted = new Player
        {
            UserName = $"{login.LoginProvider} {login.ProviderKey}",
            Email = email is not null && IsAddress(email) ? email : null,
            Name = Shorten(name ?? ""),
            Provider = login.LoginProvider,
            Seen = time.GetUtcNow().UtcDateTime,
            Began = time.GetUtcNow().UtcTicks,
        };
        using var mine = await writing.Take(CancellationToken.None);
        await using var change = await magazine.Database.BeginTransactionAsync();
        // An earlier version of the server may have been killed between the two.
        var player = await players.FindByNameAsync(wanted.UserName) is { } half && half.UserName == wanted.UserName ? half : wanted;
        if (player == wanted) Refusal.Unless(await players.CreateAsync(player));
        Refusal.Unless(await players.AddLoginAsync(player, login));
        await change.CommitAsync();
        return player;
    }

    public Task<List<string>> ProvidersOf(string email)
    {
        var address = players.NormalizeEmail(email);
        return magazine.Players.Where(player => player.NormalizedEmail == address).Select(static player => player.Provider).Distinct().ToListAsync();
    }

    /// <summary>Which of these accounts nobody can sign in to any more: they were deleted, or their sign-in service isn't offered now. Their games go on without them.</summary>
    public async Task<IEnumerable<string>> Ended(string[] accounts)
    {
        string[] ways = [Account.Mail, Account.Device, .. Providers.Offered(settings)];
        if (accounts.Length > MostNumbers || !accounts.All(static account => Guid.TryParse(account, out _))) throw new Refusal("InvalidNumbers");
        return accounts.Except(await magazine.Players.Where(player => accounts.Contains(player.Id) && ways.Contains(player.Provider)).Select(static player => player.Id).ToListAsync());
    }

    public async Task Delete(Player player, string? password, DateTimeOffset signedIn)
    {
        if (password is not null) await Find(new Login(player.UserName!, password));
        else if (time.GetUtcNow() - signedIn > Fresh) throw new Refusal("PasswordNeeded", StatusCodes.Status403Forbidden);
        Refusal.Unless(await players.DeleteAsync(player));
    }

    public async Task<bool> Confirm(string account, string token) =>
        await players.FindByIdAsync(account) is { } player && (await players.ConfirmEmailAsync(player, token)).Succeeded;

    /// <summary>Gives what is wrong with the new password or the link; null when all is well.</summary>
    public async Task<string?> ResetPassword(string account, string token, string password)
    {
        if (await players.FindByIdAsync(account) is not { } player) return "InvalidToken";
        var answer = await turn.Do(() => players.ResetPasswordAsync(player, token, password));
        if (!answer.Succeeded) return answer.Errors.First().Code;
        // The link came by mail, which proves the address. Wrong guesses, perhaps a stranger's, no longer lock the player out.
        player.EmailConfirmed = true;
        await steps.Forget(player.Id);
        return null;
    }

    private async Task<Player> MakeDevice(string name, byte[] key)
    {
        if (disk.IsReached) throw Refusal.TryAgain;
        var player = new Player { UserName = name, Provider = Account.Device, DeviceKey = key, Seen = time.GetUtcNow().UtcDateTime, Began = time.GetUtcNow().UtcTicks };
        try
        {
            using (await writing.Take(CancellationToken.None))
                if ((await players.CreateAsync(player)).Succeeded) return player;
        }
        catch (DbUpdateException)
        {
            magazine.ChangeTracker.Clear();
        }
        // The game was killed and asks again, while its first question is still being answered.
        return await players.FindByNameAsync(name) ?? throw Refusal.TryAgain;
    }

    /// <summary>Another service may send any name. PostgreSQL takes neither half a letter nor a zero.</summary>
    private static string Shorten(string name)
    {
        var plain = string.Concat(name.Where(static letter => !char.IsControl(letter))).Trim();
        return plain.Length <= Player.LongestName ? plain : plain[..(char.IsHighSurrogate(plain[Player.LongestName - 1]) ? Player.LongestName - 1 : Player.LongestName)];
    }

    private static bool IsAddress(string text) => text.Length <= LongestAddress && !text.Any(static letter => char.IsWhiteSpace(letter) || char.IsControl(letter)) && MailAddress.TryCreate(text, out var address) && address.Address == text;
}
