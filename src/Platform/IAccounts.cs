namespace Gridwise.Platform;

/// <summary>Who plays. Every call but <see cref="SignInThrough"/> ends within 30 seconds: with an answer, or with a <see cref="ServerException"/>.</summary>
public interface IAccounts
{
    /// <summary>Kept on this computer, so it is known without a network too.</summary>
    Account? Current { get; }

    Task<Offers> Offers();

    /// <summary>Opens this computer's own account, for which nobody is asked anything.</summary>
    Task<Account> SignInDevice();

    /// <param name="end">The player doesn't want to wait any longer.</param>
    Task<Account> SignIn(string email, string password, CancellationToken end = default);

    Task<Account> Register(string email, string password, string name, CancellationToken end = default);

    /// <summary>Signs in with another service, in the player's browser.</summary>
    /// <param name="again">Who has to show once more who it is: nobody else is signed in.</param>
    Task<Account> SignInThrough(string provider, CancellationToken end, Account? again = null);

    /// <summary>How the owner of an address signs in; empty for one that isn't registered.</summary>
    Task<IReadOnlyList<string>> ProvidersOf(string email);

    Task SendPasswordReset(string email);

    /// <summary>What the server knows of whoever is signed in: he may have confirmed his address meanwhile.</summary>
    Task<Account> LookUp();

    /// <summary>Ends the account and all that the server has of it. The game is still to sign out.</summary>
    /// <param name="password">Needed unless the player has signed in within the last five minutes.</param>
    Task Delete(string? password);

    void SignOut();
}

/// <param name="Provider">"device", "email", or the name of another service.</param>
/// <param name="Verified">The address is known to be the player's.</param>
public record Account(string Id, string Name, string? Email, string Provider, bool Verified)
{
    public const string Device = "device", Mail = "email";
}

/// <summary>What the server can do for an account.</summary>
/// <param name="Providers">Other services that one can sign in with.</param>
/// <param name="Mail">It can send a new password.</param>
/// <param name="Publisher">Who runs it, and how to reach them.</param>
public record Offers(IReadOnlyList<string> Providers, bool Mail, string? Publisher = null);
