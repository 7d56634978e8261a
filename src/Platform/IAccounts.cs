namespace Gridwise.Platform;

/// <summary>Player accounts on the server. All calls end within 30 seconds, with a result or a <see cref="ServerException"/>, unless they wait for the player:
/// <see cref="SignInThrough"/>, and those with an <see cref="Admission"/>.</summary>
public interface IAccounts
{
    /// <summary>The account that is signed in, or null. Stored on this computer, so it is available without a network.</summary>
    Account? Current { get; }

    Task<Offers> Offers();

    /// <summary>Signs in with this computer's anonymous account, and creates it if necessary.</summary>
    Task<Account> SignInDevice();

    /// <param name="end">Cancelled when the player stops waiting.</param>
    /// <param name="admit">Called before the sign-in takes effect.</param>
    Task<Account> SignIn(string email, string password, CancellationToken end = default, Admission? admit = null);

    Task<Account> Register(string email, string password, string name, CancellationToken end = default);

    /// <summary>Signs in through another service, in the player's browser.</summary>
    /// <param name="again">The account whose owner has to confirm their identity again. Anybody else is refused.</param>
    Task<Account> SignInThrough(string provider, CancellationToken end, Account? again = null, Admission? admit = null);

    /// <summary>The ways in which the owner of an email address can sign in; empty if it isn't registered.</summary>
    Task<IReadOnlyList<string>> ProvidersOf(string email);

    Task SendPasswordReset(string email);

    /// <summary>Gets the current data of the signed-in account, as the email address may have been confirmed meanwhile.</summary>
    Task<Account> LookUp();

    /// <summary>Deletes the account with all its data on the server. The caller still has to sign out.</summary>
    /// <param name="password">Only needed if the player signed in more than five minutes ago.</param>
    Task Delete(string? password);

    void SignOut();
}

/// <summary>Decides whether a player's sign-in takes effect. It can take any time, for example to ask the player.
/// If it returns false, the previous account stays signed in.</summary>
/// <param name="documents">The player's documents, which can only be read.</param>
/// <param name="end">Cancelled when the player stops waiting.</param>
public delegate Task<bool> Admission(Account player, IDocuments documents, CancellationToken end);

/// <param name="Provider">"device", "email", or the name of another service.</param>
/// <param name="Verified">Whether the email address is confirmed.</param>
public record Account(string Id, string Name, string? Email, string Provider, bool Verified)
{
    public const string Device = "device";
    public const string Mail = "email";
}

/// <summary>What the server supports for accounts.</summary>
/// <param name="Providers">Other services that players can sign in with.</param>
/// <param name="Mail">Whether it can send emails, for example for a new password.</param>
/// <param name="Publisher">The name and contact details of the publisher.</param>
/// <param name="Proofs">If a computer has asked whether the server knows it: a <see cref="Server.ServerProof"/> for each of the server's addresses.
/// Earlier servers send none.</param>
public record Offers(IReadOnlyList<string> Providers, bool Mail, string? Publisher = null, IReadOnlyList<string>? Proofs = null);
