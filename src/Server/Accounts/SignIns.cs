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

/// <summary>Issues the tokens that games send with their requests. They are valid for all processes of the server.</summary>
internal sealed class SignIns(SignInManager<Player> doors, Doorsteps steps, Magazine magazine, WriteTurn turn, IOptionsMonitor<BearerTokenOptions> tokens, TimeProvider time)
{
    /// <summary>The time of the last real sign-in. Renewing a token doesn't change it.</summary>
    public const string SignedInClaim = "signed_in";

    /// <summary>The id of the session that a token belongs to, which lasts from signing in to signing out; and the player's place when the token was issued.</summary>
    private const string VisitClaim = "visit", PlaceClaim = "place";

    public Task<IResult> Open(Player player) => Open(player, time.GetUtcNow().ToUnixTimeSeconds().ToString(CultureInfo.InvariantCulture), NewVisit(), null);

    /// <summary>Renews a token. It is refused if the password has changed, the account was deleted, or the player has signed out.</summary>
    /// <param name="isCopy">Whether the game's folder was copied together with the token. Both copies then get separate sessions. But if the copy is used in another place, it may be stolen, so it keeps the session and ends with the original.</param>
    public async Task<IResult> GoOn(string token, bool isCopy)
    {
        if (Read(token) is not { } ticket || await doors.ValidateSecurityStampAsync(ticket.Principal) is not { } player) throw Refusal.SignedOut;
        var visit = ticket.Principal.FindFirstValue(VisitClaim);
        if (visit is not null && await magazine.EndedVisits.AnyAsync(ended => ended.Id == visit)) throw Refusal.SignedOut;
        var place = ticket.Principal.FindFirstValue(PlaceClaim);
        return await Open(player, ticket.Principal.FindFirstValue(SignedInClaim) ?? "0", visit is null || isCopy && place == steps.Mark(player.Id) ? NewVisit() : visit, place);
    }

    /// <summary>Ends the session that a token belongs to.</summary>
    public async Task End(string token)
    {
        if (Read(token)?.Principal.FindFirstValue(VisitClaim) is not { } visit || await magazine.EndedVisits.AnyAsync(ended => ended.Id == visit)) return;
        magazine.EndedVisits.Add(new EndedVisit { Id = visit, Ended = time.GetUtcNow().UtcDateTime });
        await magazine.SaveChangesAsync();
    }

    private AuthenticationTicket? Read(string token) => tokens.Get(IdentityConstants.BearerScheme).RefreshTokenProtector.Unprotect(token) is { Properties.ExpiresUtc: { } ends } ticket && time.GetUtcNow() < ends ? ticket : null;

    /// <param name="place">The player's place when he last got a token.</param>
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
