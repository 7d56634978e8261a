using Gridwise.Server.Data;
using Microsoft.AspNetCore.Identity;

namespace Gridwise.Server.Accounts;

/// <summary>Requires several different characters in a short password, as attackers try aaaaaa and 121212 first.</summary>
internal sealed class PasswordStrength : IPasswordValidator<Player>
{
    private const int Long = 12;
    private const int Different = 4;

    public Task<IdentityResult> ValidateAsync(UserManager<Player> manager, Player user, string? password) =>
        Task.FromResult(
            password is { Length: < Long } && password.Distinct().Count() < Different
                ? IdentityResult.Failed(new IdentityError { Code = "PasswordTooPlain" })
                : IdentityResult.Success
        );
}
