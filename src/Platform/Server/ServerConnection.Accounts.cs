using System.Net;
using System.Security.Cryptography;
using System.Text;

namespace Gridwise.Platform.Server;

public sealed partial class ServerConnection : IAccounts
{
    internal const string SignedOut = "SignedOut";

    /// <summary>Tokens are refreshed this long before they expire, as a request takes a moment.</summary>
    private static readonly TimeSpan RenewBeforeEnd = TimeSpan.FromMinutes(1);

    private readonly SemaphoreSlim turn = new(1);
    private volatile Credentials credentials;

    public Account? Current => credentials.Account;

    /// <summary>Opens a page in the player's browser.</summary>
    public Action<string> Browse { get; init; } = static _ => { };

    /// <summary>The credentials of this computer's anonymous account. A player who signs in here sends them to take over its letters and gifts.</summary>
    public object DeviceKey => new { Id = credentials.DeviceId, Secret = credentials.DeviceSecret };

    public Task<Offers> Offers() => InTime(end => Ask<Offers>(new ServerRequest(HttpMethod.Get, "accounts/offers"), end));

    public Task<Account> SignInDevice() => Enter("accounts/device", null);

    public Task<Account> SignIn(string email, string password, CancellationToken end = default, Admission? admit = null) =>
        Enter("accounts/login", new { Email = email, Password = password }, end, admit: admit);

    public Task<Account> Register(string email, string password, string name, CancellationToken end = default) =>
        Enter(
            "accounts/register",
            new
            {
                Email = email,
                Password = password,
                Name = name,
            },
            end
        );

    public async Task<Account> SignInThrough(string provider, CancellationToken end, Account? again = null, Admission? admit = null)
    {
        var who = await Task.Run(
            async () =>
            {
                using var visit = new BrowserCallback();
                Browse(
                    new Uri(
                        Address.Place,
                        $"accounts/browser/{Uri.EscapeDataString(provider)}?port={visit.Port}&nonce={visit.NonceHash}{(again is null ? "" : "&known=true")}"
                    ).ToString()
                );
                var code = await visit.WaitForCode(new Uri(Address.Place, "accounts/browser/done"), end) ?? throw new ServerException("Cancelled");
                return new { Value = code, visit.Nonce };
            },
            end
        );
        return await Enter("accounts/browser", who, end, again, admit);
    }

    public Task<IReadOnlyList<string>> ProvidersOf(string email) =>
        InTime(end => Ask<IReadOnlyList<string>>(new ServerRequest(HttpMethod.Post, "accounts/providers", new { Email = email }), end));

    /// <summary>Returns which of these account ids no longer exist. Doesn't require signing in.</summary>
    public Task<IReadOnlyList<string>> Ended(IReadOnlyList<string> accounts) =>
        InTime(end => Ask<IReadOnlyList<string>>(new ServerRequest(HttpMethod.Post, "accounts/ended", new { Accounts = accounts }), end));

    public Task SendPasswordReset(string email) =>
        InTime(async end =>
        {
            var (answer, body) = await Ask(new ServerRequest(HttpMethod.Post, "accounts/reset", new { Email = email }), end);
            Check(answer, body);
            return true;
        });

    public Task<Account> LookUp() =>
        InTime(async end =>
        {
            var player = credentials;
            var (answer, body) = await AskAs(player, new ServerRequest(HttpMethod.Get, "accounts/me"), end);
            var account = Parse<Account>(answer, body);
            await turn.WaitAsync(end);
            try
            {
                // Somebody else may have signed in meanwhile.
                if (Current?.Id == account.Id && Current != account)
                    Keep(credentials with { Account = account });
            }
            finally
            {
                turn.Release();
            }
            return account;
        });

    public Task Delete(string? password) =>
        InTime(async end =>
        {
            // A computer can prove its identity without a password.
            if (Current is { Provider: Account.Device })
                await Enter("accounts/device", null, end);
            await Send(new ServerRequest(HttpMethod.Post, "accounts/me/delete", new { Password = password }), end);
            return true;
        });

    public void SignOut()
    {
        // Have the server revoke the tokens, in case there is still a copy of them on the disk.
        if (credentials.Tokens is { } tokens)
            Leaving = Try(() => InTime(end => Ask(new ServerRequest(HttpMethod.Post, "accounts/leave", new { Token = tokens.Renewal }), end)), default);
        Keep(credentials with { Account = null, Tokens = null });
    }

    /// <summary>Completes when the server has been told that the player has signed out, or can't be reached.</summary>
    public Task Leaving { get; private set; } = Task.CompletedTask;

    /// <summary>Called when this data folder turns out to be a copy of another computer's. It gets a new anonymous account.</summary>
    public void BecomeNewDevice() => Keep(credentials.AsNewDevice());

    /// <summary>Signs in. The account only changes after every step has succeeded, so if the game is killed meanwhile, the previous account stays.</summary>
    /// <param name="who">Null for this computer's anonymous account.</param>
    private async Task<Account> Enter(string path, object? who, CancellationToken end = default, Account? again = null, Admission? admit = null)
    {
        if (credentials.Server != Address.Identity)
            await InTime(Move, end);
        // Save the secret before an account is created with it, in case the game is killed.
        if (credentials.Tokens is null)
            Keep(credentials);
        var next = await InTime(soon => Identify(path, who ?? DeviceKey, soon), end);
        var account = next.Account!;
        if (again is not null && again.Id != account.Id)
            throw new ServerException("SomebodyElse");
        // This may wait for the player, so it has no time limit, and the previous account can still be used.
        if (admit is not null && !await admit(account, new FixedDocuments(this, next, "documents?since=0"), end))
            throw new OperationCanceledException();
        await turn.WaitAsync(CancellationToken.None);
        try
        {
            // A player may have signed in while the computer's own sign-in was waiting for its answer.
            if (who is null && Current is { Provider: not Account.Device } player)
                return player;
            Keep(credentials with { Account = account, Tokens = next.Tokens });
        }
        finally
        {
            turn.Release();
        }
        return account;
    }

    /// <summary>Called before anybody signs in at a new address. If the server proves that it already knows this computer, the anonymous account stays.
    /// Otherwise the computer gets a new one, and the server never sees the former secret.</summary>
    /// <returns>Whether the account stays.</returns>
    private async Task<bool> Move(CancellationToken end)
    {
        await turn.WaitAsync(end);
        try
        {
            if (credentials.Server == Address.Identity)
                return true;
            var nonce = RandomNumberGenerator.GetHexString(ServerProof.NonceLength, true);
            var offers = await Ask<Offers>(new ServerRequest(HttpMethod.Get, $"accounts/offers?device={credentials.DeviceId}&nonce={nonce}"), end);
            var isKnown =
                offers.Proofs?.Contains(ServerProof.Of(SHA256.HashData(Encoding.UTF8.GetBytes(credentials.DeviceSecret)), nonce, Address.Identity)) == true;
            Keep(isKnown ? credentials with { Server = Address.Identity } : credentials.ForStranger(Address.Identity));
            return isKnown;
        }
        finally
        {
            turn.Release();
        }
    }

    /// <summary>Returns the credentials of whoever this is, without using them yet.</summary>
    private async Task<Credentials> Identify(string path, object who, CancellationToken end)
    {
        var tokens = await AskForTokens(path, who, end);
        var (answer, body) = await Ask(new ServerRequest(HttpMethod.Get, "accounts/me"), tokens.Access, end);
        return credentials with { Account = Parse<Account>(answer, body), Tokens = tokens };
    }

    private async Task<(ServerResponse, byte[])> AskAs(Credentials player, ServerRequest question, CancellationToken end)
    {
        using var body = new MemoryStream();
        var answer = await AskAs(player, question, body, false, end);
        return (answer, body.ToArray());
    }

    /// <summary>Sends a request as the given player, and refreshes the tokens if they have expired.</summary>
    private async Task<ServerResponse> AskAs(Credentials player, ServerRequest question, Stream target, bool isFile, CancellationToken end)
    {
        var tokens = player.Tokens ?? throw new ServerException(SignedOut);
        if (DateTime.UtcNow > tokens.Ends - RenewBeforeEnd)
            tokens = await Renew(player, tokens, end);
        var answer = await Ask(question, tokens.Access, target, isFile, end);
        if (answer.Status != HttpStatusCode.Unauthorized)
            return answer;
        target.SetLength(0);
        return await Ask(question, (await Renew(player, tokens, end)).Access, target, isFile, end);
    }

    private async Task<Tokens> Renew(Credentials player, Tokens old, CancellationToken end)
    {
        try
        {
            return await RenewInTurn(player, old, end);
        }
        catch (ServerException refusal) when (refusal.Reason == nameof(HttpStatusCode.TooManyRequests))
        {
            throw OutOfReach("Too many have called from this address.");
        }
    }

    private async Task<Tokens> RenewInTurn(Credentials player, Tokens old, CancellationToken end)
    {
        await turn.WaitAsync(end);
        try
        {
            // Never use another player's tokens, or one player's save could end up in another's account.
            if (credentials.Tokens is not { } current || credentials.Account?.Id != player.Account?.Id)
                throw new ServerException(SignedOut);
            if (current != old)
                return current;
            var renewed = await AskForTokens("accounts/refresh", new { Token = old.Renewal, old.IsCopy }, end);
            Keep(credentials with { Tokens = renewed });
            return renewed;
        }
        catch (ServerException refusal)
            when (refusal.Reason == SignedOut && player.Account is { Provider: Account.Device } && Current is { Provider: Account.Device })
        {
            // The server no longer knows this computer's tokens, but the computer can sign in again.
            Keep(await Identify("accounts/device", DeviceKey, end));
            return credentials.Tokens!;
        }
        finally
        {
            turn.Release();
        }
    }

    private async Task<Tokens> AskForTokens(string path, object who, CancellationToken end)
    {
        var (answer, body) = await Ask(new ServerRequest(HttpMethod.Post, path, who), end);
        var given = Parse<GivenTokens>(answer, body);
        return new Tokens(given.AccessToken, given.RefreshToken, DateTime.UtcNow.AddSeconds(given.ExpiresIn));
    }

    private void Keep(Credentials next)
    {
        credentials = next;
        try
        {
            next.Save(file);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            tell($"Who plays here can't be kept for the next start. {exception.Message}");
        }
    }

    private sealed record GivenTokens(string AccessToken, string RefreshToken, double ExpiresIn);
}
