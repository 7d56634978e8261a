using System.Globalization;
using System.Security.Claims;
using Gridwise.Platform;
using Gridwise.Server.Data;
using Gridwise.Server.Running;
using Microsoft.AspNetCore.Authentication;
using Microsoft.AspNetCore.Authentication.BearerToken;
using Microsoft.AspNetCore.Identity;
using Microsoft.EntityFrameworkCore;
using Microsoft.Extensions.Options;

namespace Gridwise.Server.Accounts;

/// <summary>Gives the tokens that a game shows with each later call. Every process of the server knows them.</summary>
internal sealed class SignIns(SignInManager<Player> doors, Doorsteps steps, Magazine magazine, WriteTurn turn, IOptionsMonitor<BearerTokenOptions> tokens, TimeProvider time)
{
    /// <summary>When the player last showed who it is, as against having a token renewed.</summary>
    public const string SignedInClaim = "signed_in";

    /// <summary>The session that a token belongs to, from signing in to signing out, and where the player was when he got the token.</summary>
    private const string VisitClaim = "visit", PlaceClaim = "place";

    public Task<IResult> Open(Player player) => Open(player, time.GetUtcNow().ToUnixTimeSeconds().ToString(CultureInfo.InvariantCulture), NewVisit(), null);

    /// <summary>Renews a token. One from before a new password, of an account that is gone, or of somebody who has signed out, is worth nothing.</summary>
    /// <param name="isCopy">The game's folder was copied with it. From now on the two sign out each by itself, unless the copy is used somewhere else: then it may have been stolen, and ends with the other.</param>
    public async Task<IResult> GoOn(string token, bool isCopy)
    {
        if (Read(token) is not { } ticket || await doors.ValidateSecurityStampAsync(ticket.Principal) is not { } player) throw Refusal.SignedOut;
        var visit = ticket.Principal.FindFirstValue(VisitClaim);
        if (visit is not null && await magazine.EndedVisits.AnyAsync(ended => ended.Id == visit)) throw Refusal.SignedOut;
        var place = ticket.Principal.FindFirstValue(PlaceClaim);
        return await Open(player, ticket.Principal.FindFirstValue(SignedInClaim) ?? "0", visit is null || isCopy && place == steps.Mark(player.Id) ? NewVisit() : visit, place);
    }

    /// <summary>Ends the visit that a token belongs to.</summary>
    public async Task End(string token)
    {
        if (Read(token)?.Principal.FindFirstValue(VisitClaim) is not { } visit || await magazine.EndedVisits.AnyAsync(ended => ended.Id == visit)) return;
        magazine.EndedVisits.Add(new EndedVisit { Id = visit, Ended = time.GetUtcNow().UtcDateTime });
        await magazine.SaveChangesAsync();
    }

    private AuthenticationTicket? Read(string token) => tokens.Get(IdentityConstants.BearerScheme).RefreshTokenProtector.Unprotect(token) is { Properties.ExpiresUtc: { } ends } ticket && time.GetUtcNow() < ends ? ticket : null;

    /// <param name="place">Where the player was when he last got a token.</param>
    private async Task<IResult> Open(Player player, string signedIn, string visit, string? place)
    {
        var (now, here) = (time.GetUtcNow().UtcDateTime, steps.Mark(player.Id));
        using (await turn.Take(CancellationToken.None)) await magazine.Players.Where(one => one.Id == player.Id).ExecuteUpdateAsync(set => set.SetProperty(static one => one.Seen, now));
        if (player.Provider == Account.Mail && place != here) await steps.Welcome(player.Id);
        var principal = await doors.CreateUserPrincipalAsync(player);
        ((ClaimsIdentity)principal.Identity!).AddClaims([new Claim(SignedInClaim, signedIn), new Claim(VisitClaim, visit), new Claim(PlaceClaim, here)]);
        return TypedResults.SignIn(principal, authenticationScheme: IdentityConstants.BearerScheme);
    }

    private static string NewVisit() => Guid.NewGuid().ToString("N");
}
