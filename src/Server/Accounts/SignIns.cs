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
internal sealed class SignIns(
    SignInManager<Player> manager,
    SignInThrottle throttle,
    Magazine magazine,
    WriteQueue writing,
    IOptionsMonitor<BearerTokenOptions> tokens,
    TimeProvider time
)
{
    /// <summary>The time of the last real sign-in. Renewing a token doesn't change it.</summary>
    public const string SignedInClaim = "signed_in";

    /// <summary>The id of the session that a token belongs to, which lasts from signing in to signing out; and the player's place when the token was
    /// issued.</summary>
    private const string SessionClaim = "visit";
    private const string PlaceClaim = "place";

    public Task<IResult> Open(Player player) => Open(player, time.GetUtcNow().ToUnixTimeSeconds().ToString(CultureInfo.InvariantCulture), NewSession(), null);

    /// <summary>Renews a token. It is refused if the password has changed, the account was deleted, or the player has signed out.</summary>
    /// <param name="isCopy">Whether the game's folder was copied together with the token. Both copies then get separate sessions.
    /// But if the copy is used in another place, it may be stolen, so it keeps the session and ends with the original.</param>
    public async Task<IResult> Renew(string token, bool isCopy)
    {
        if (Read(token) is not { } ticket || await manager.ValidateSecurityStampAsync(ticket.Principal) is not { } player)
            throw RefusedException.SignedOut;
        var session = ticket.Principal.FindFirstValue(SessionClaim);
        if (session is not null && await magazine.RevokedSessions.AnyAsync(ended => ended.Id == session))
            throw RefusedException.SignedOut;
        var place = ticket.Principal.FindFirstValue(PlaceClaim);
        return await Open(
            player,
            ticket.Principal.FindFirstValue(SignedInClaim) ?? "0",
            session is null || isCopy && place == throttle.PlaceCode(player.Id) ? NewSession() : session,
            place
        );
    }

    /// <summary>Ends the session that a token belongs to.</summary>
    public async Task End(string token)
    {
        if (Read(token)?.Principal.FindFirstValue(SessionClaim) is not { } session || await magazine.RevokedSessions.AnyAsync(ended => ended.Id == session))
            return;
        magazine.RevokedSessions.Add(new RevokedSession { Id = session, Ended = time.GetUtcNow().UtcDateTime });
        await magazine.SaveChangesAsync();
    }

    private AuthenticationTicket? Read(string token) =>
        tokens.Get(IdentityConstants.BearerScheme).RefreshTokenProtector.Unprotect(token) is { Properties.ExpiresUtc: { } ends } ticket
        && time.GetUtcNow() < ends
            ? ticket
            : null;

    /// <param name="place">The player's place when he last got a token.</param>
    private async Task<IResult> Open(Player player, string signedIn, string session, string? place)
    {
        var (now, here) = (time.GetUtcNow().UtcDateTime, throttle.PlaceCode(player.Id));
        using (await writing.Take(CancellationToken.None))
            await magazine.Players.Where(one => one.Id == player.Id).ExecuteUpdateAsync(set => set.SetProperty(static one => one.Seen, now));
        if (player.Provider == Account.Mail && place != here)
            await throttle.RecordSuccess(player.Id);
        var principal = await manager.CreateUserPrincipalAsync(player);
        ((ClaimsIdentity)principal.Identity!).AddClaims([new Claim(SignedInClaim, signedIn), new Claim(SessionClaim, session), new Claim(PlaceClaim, here)]);
        return TypedResults.SignIn(principal, authenticationScheme: IdentityConstants.BearerScheme);
    }

    private static string NewSession() => Guid.NewGuid().ToString("N");
}
