using System.Net.Mail;
using System.Security.Cryptography;
using System.Text;
using Gridwise.Platform;
using Gridwise.Platform.Server;
using Gridwise.Server.Data;
using Gridwise.Server.Running;
using Microsoft.AspNetCore.Identity;
using Microsoft.EntityFrameworkCore;

namespace Gridwise.Server.Accounts;

/// <summary>Finds, creates and deletes players' accounts.</summary>
internal sealed class PlayerAccounts(
    UserManager<Player> players,
    PasswordHashQueue hashing,
    WriteQueue writing,
    SignInThrottle throttle,
    DiskReserve disk,
    Magazine magazine,
    ServerSettings settings,
    IConfiguration host,
    TimeProvider time
)
{
    private const int LongestAddress = 200;
    private const int ShortestKey = 16;
    private const int LongestKey = 100;
    private const int MostNumbers = 1000;

    /// <summary>The time after signing in during which an account can be deleted without entering its password.</summary>
    private static readonly TimeSpan RecentSignIn = TimeSpan.FromMinutes(5);

    public static Account ToAccount(Player player) =>
        new(player.Id, player.Name, player.Email, player.Provider, player.Provider != Account.Mail || player.EmailConfirmed);

    /// <summary>Finds the account of a computer. The first call creates it, and later ones have to send the same secret.</summary>
    public async Task<Player> FindDevice(DeviceKey device)
    {
        if (device.Secret.Length is < ShortestKey or > LongestKey)
            throw new RefusedException("InvalidDevice");
        var name = NameOf(device.Id);
        var key = SHA256.HashData(Encoding.UTF8.GetBytes(device.Secret));
        var player = await players.FindByNameAsync(name) ?? await hashing.Run(() => MakeDevice(name, key));
        return player.DeviceKey is { } known && CryptographicOperations.FixedTimeEquals(known, key)
            ? player
            : throw new RefusedException("WrongSecret", StatusCodes.Status403Forbidden);
    }

    /// <summary>Proves to a computer that this server knows its secret, for each address that belongs to the server.
    /// Empty if the computer is unknown.</summary>
    public async Task<IReadOnlyList<string>> Prove(string device, string nonce)
    {
        if (nonce.Length != ServerProof.NonceLength)
            throw new RefusedException("InvalidDevice");
        return await players.FindByNameAsync(NameOf(device)) is { DeviceKey: { } key }
            ? [.. MagazineServer.Identities(settings, host).Select(address => ServerProof.Of(key, nonce, address))]
            : [];
    }

    public async Task<Player> Register(Registration wanted)
    {
        var name = wanted.Name.Trim();
        // Quotation marks and a dot at the end would let one mailbox have many accounts, each with its own mails.
        if (!IsAddress(wanted.Email) || wanted.Email.AsSpan().ContainsAny('"', '\\') || wanted.Email.EndsWith('.'))
            throw new RefusedException("InvalidEmail");
        if (name.Length is 0 or > Player.LongestName || name.Any(char.IsControl))
            throw new RefusedException("InvalidName");
        if (disk.IsReached)
            throw RefusedException.TryAgain;
        var player = new Player
        {
            UserName = wanted.Email,
            Email = wanted.Email,
            Name = name,
            Seen = time.GetUtcNow().UtcDateTime,
            Began = time.GetUtcNow().UtcTicks,
        };
        RefusedException.Unless(await hashing.Run(() => players.CreateAsync(player, wanted.Password)));
        return player;
    }

    /// <summary>Finds the account for an e-mail address and password. After five wrong passwords, it is locked for five minutes.</summary>
    public async Task<Player> Find(Login login)
    {
        var player = IsAddress(login.Email) ? await players.FindByNameAsync(login.Email) : null;
        if (player is null)
            throw new RefusedException("WrongPassword", StatusCodes.Status403Forbidden);
        if (await throttle.CountAttempt(player.Id) is not { } left)
            throw new RefusedException("LockedOut", StatusCodes.Status403Forbidden);
        if (!await hashing.Run(() => players.CheckPasswordAsync(player, login.Password)))
            throw new RefusedException(left == 0 ? "LockedOut" : "WrongPassword", StatusCodes.Status403Forbidden);
        await throttle.RecordSuccess(player.Id);
        return player;
    }

    /// <summary>Finds the account of a user of another service by his id there.
    /// The e-mail address isn't used, as it may have had another owner before.</summary>
    public Task<Player?> Find(UserLoginInfo login) => players.FindByLoginAsync(login.LoginProvider, login.ProviderKey);

    /// <summary>Creates an account and its link to the other service in a single transaction. With only one of them, the player could never sign in.</summary>
    public async Task<Player> Make(UserLoginInfo login, string? email, string? name)
    {
        if (disk.IsReached)
            throw RefusedException.TryAgain;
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
        // Reuse an account without a link, which earlier versions of the server could leave behind if they were killed.
        var player = await players.FindByNameAsync(wanted.UserName) is { } half && half.UserName == wanted.UserName ? half : wanted;
        if (player == wanted)
            RefusedException.Unless(await players.CreateAsync(player));
        RefusedException.Unless(await players.AddLoginAsync(player, login));
        await change.CommitAsync();
        return player;
    }

    public Task<List<string>> ProvidersOf(string email)
    {
        var address = players.NormalizeEmail(email);
        return magazine.Players.Where(player => player.NormalizedEmail == address).Select(static player => player.Provider).Distinct().ToListAsync();
    }

    /// <summary>Returns those of the given accounts that can't be used any more, because they were deleted, or their sign-in service is no longer offered.
    /// Their games continue without them.</summary>
    public async Task<IEnumerable<string>> Ended(string[] accounts)
    {
        string[] ways = [Account.Mail, Account.Device, .. Providers.Offered(settings)];
        if (accounts.Length > MostNumbers || !accounts.All(static account => Guid.TryParse(account, out _)))
            throw new RefusedException("InvalidNumbers");
        return accounts.Except(
            await magazine
                .Players.Where(player => accounts.Contains(player.Id) && ways.Contains(player.Provider))
                .Select(static player => player.Id)
                .ToListAsync()
        );
    }

    public async Task Delete(Player player, string? password, DateTimeOffset signedIn)
    {
        if (password is not null)
            await Find(new Login(player.UserName!, password));
        else if (time.GetUtcNow() - signedIn > RecentSignIn)
            throw new RefusedException("PasswordNeeded", StatusCodes.Status403Forbidden);
        RefusedException.Unless(await players.DeleteAsync(player));
    }

    public async Task<bool> Confirm(string account, string token) =>
        await players.FindByIdAsync(account) is { } player && (await players.ConfirmEmailAsync(player, token)).Succeeded;

    /// <summary>Sets a new password. Returns the error code of an invalid link or password, or null if it succeeded.</summary>
    public async Task<string?> ResetPassword(string account, string token, string password)
    {
        if (await players.FindByIdAsync(account) is not { } player)
            return "InvalidToken";
        var answer = await hashing.Run(() => players.ResetPasswordAsync(player, token, password));
        if (!answer.Succeeded)
        {
            var problem = answer.Errors.First().Code;
            // A double click sends the form twice. The first one has set this password, and used up the link.
            return problem is "InvalidToken" or "ConcurrencyFailure" && await IsPassword(player.UserName!, password) ? null : problem;
        }
        // Unlock the account, as the wrong passwords may have been a stranger's. Do that first: a second click may already be trying the new password.
        await throttle.Forget(player.Id);
        // The player received the link by e-mail, which confirms his address.
        player.EmailConfirmed = true;
        RefusedException.Unless(await players.UpdateAsync(player));
        return null;
    }

    /// <summary>Whether a player could sign in with this password now. Wrong ones count as they do there.</summary>
    private async Task<bool> IsPassword(string name, string password)
    {
        magazine.ChangeTracker.Clear();
        try
        {
            await Find(new Login(name, password));
            return true;
        }
        catch (RefusedException)
        {
            return false;
        }
    }

    /// <summary>The user name of a computer. E-mail addresses contain no spaces, so nobody can register with it.</summary>
    private static string NameOf(string device) =>
        device.Length is >= ShortestKey and <= LongestKey && device.All(char.IsAsciiLetterOrDigit)
            ? $"device {device}"
            : throw new RefusedException("InvalidDevice");

    private async Task<Player> MakeDevice(string name, byte[] key)
    {
        if (disk.IsReached)
            throw RefusedException.TryAgain;
        var player = new Player
        {
            UserName = name,
            Provider = Account.Device,
            DeviceKey = key,
            Seen = time.GetUtcNow().UtcDateTime,
            Began = time.GetUtcNow().UtcTicks,
        };
        try
        {
            using (await writing.Take(CancellationToken.None))
                if ((await players.CreateAsync(player)).Succeeded)
                    return player;
        }
        catch (DbUpdateException)
        {
            magazine.ChangeTracker.Clear();
        }
        // The game was killed, and repeats its request while the first one is still being processed.
        return await players.FindByNameAsync(name) ?? throw RefusedException.TryAgain;
    }

    /// <summary>Cleans up and shortens a name from another service. PostgreSQL accepts neither null characters nor half of a surrogate pair.</summary>
    private static string Shorten(string name)
    {
        var plain = string.Concat(name.Where(static letter => !char.IsControl(letter))).Trim();
        return plain.Length <= Player.LongestName
            ? plain
            : plain[..(char.IsHighSurrogate(plain[Player.LongestName - 1]) ? Player.LongestName - 1 : Player.LongestName)];
    }

    private static bool IsAddress(string text) =>
        text.Length <= LongestAddress
        && !text.Any(static letter => char.IsWhiteSpace(letter) || char.IsControl(letter))
        && MailAddress.TryCreate(text, out var address)
        && address.Address == text;
}
