using System.Globalization;
using System.Security.Claims;
using Gridwise.Server.Data;
using Gridwise.Server.Running;
using Microsoft.AspNetCore.Authentication.BearerToken;
using Microsoft.AspNetCore.Identity;
using Microsoft.EntityFrameworkCore;
using Microsoft.Extensions.Options;

namespace Gridwise.Server.Accounts;

/// <summary>Gives the tokens that a game shows with each later call. Every process of the server knows them.</summary>
internal sealed class SignIns(SignInManager<Player> doors, Magazine magazine, IOptionsMonitor<BearerTokenOptions> tokens, TimeProvider time)
{
    /// <summary>When the player last showed who it is, as against having a token renewed.</summary>
    public const string SignedInClaim = "signed_in";

    public Task<IResult> Open(Player player) => Open(player, time.GetUtcNow().ToUnixTimeSeconds().ToString(CultureInfo.InvariantCulture));

    /// <summary>Renews a token. One from before a new password, or of an account that is gone, is worth nothing.</summary>
    public async Task<IResult> GoOn(string token)
    {
        var ticket = tokens.Get(IdentityConstants.BearerScheme).RefreshTokenProtector.Unprotect(token);
        if (ticket?.Properties.ExpiresUtc is not { } ends || time.GetUtcNow() >= ends || await doors.ValidateSecurityStampAsync(ticket.Principal) is not { } player) throw Refusal.SignedOut;
        return await Open(player, ticket.Principal.FindFirstValue(SignedInClaim) ?? "0");
    }

    private async Task<IResult> Open(Player player, string signedIn)
    {
        var now = time.GetUtcNow().UtcDateTime;
        await magazine.Players.Where(one => one.Id == player.Id).ExecuteUpdateAsync(set => set.SetProperty(static one => one.Seen, now));
        var principal = await doors.CreateUserPrincipalAsync(player);
        ((ClaimsIdentity)principal.Identity!).AddClaim(new Claim(SignedInClaim, signedIn));
        return TypedResults.SignIn(principal, authenticationScheme: IdentityConstants.BearerScheme);
    }
}
