using System.Globalization;
using System.Security.Claims;
using Gridwise.Server.Data;
using Gridwise.Server.Running;
using Microsoft.AspNetCore.Identity;
using Microsoft.Extensions.Options;

namespace Gridwise.Server.Accounts;

/// <summary>The player who sent the current request, identified by its token.</summary>
internal sealed class Caller(IHttpContextAccessor context, IOptions<IdentityOptions> options)
{
    private ClaimsPrincipal Principal => context.HttpContext!.User;

    public string Id => Principal.FindFirstValue(ClaimTypes.NameIdentifier) ?? throw RefusedException.SignedOut;

    public DateTimeOffset SignedIn =>
        DateTimeOffset.FromUnixTimeSeconds(long.Parse(Principal.FindFirstValue(SignIns.SignedInClaim) ?? "0", CultureInfo.InvariantCulture));

    /// <summary>The security stamp in the token. A new password changes the account's stamp.</summary>
    public string? Stamp => Principal.FindFirstValue(options.Value.ClaimsIdentity.SecurityStampClaimType);

    /// <summary>Loads the player's account. A token is valid for an hour, but not after its account was deleted or the password was changed.</summary>
    public async Task<Player> Player() =>
        await context.HttpContext!.RequestServices.GetRequiredService<UserManager<Player>>().FindByIdAsync(Id) is { } player && player.SecurityStamp == Stamp
            ? player
            : throw RefusedException.SignedOut;
}
