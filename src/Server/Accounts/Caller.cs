using System.Globalization;
using System.Security.Claims;
using Gridwise.Server.Data;
using Gridwise.Server.Running;
using Microsoft.AspNetCore.Identity;
using Microsoft.Extensions.Options;

namespace Gridwise.Server.Accounts;

/// <summary>The player who asks, by the token that came along.</summary>
internal sealed class Caller(IHttpContextAccessor context, IOptions<IdentityOptions> options)
{
    private ClaimsPrincipal Principal => context.HttpContext!.User;

    public string Id => Principal.FindFirstValue(ClaimTypes.NameIdentifier) ?? throw Refusal.SignedOut;

    public DateTimeOffset SignedIn => DateTimeOffset.FromUnixTimeSeconds(long.Parse(Principal.FindFirstValue(SignIns.SignedInClaim) ?? "0", CultureInfo.InvariantCulture));

    /// <summary>Another one comes with each new password.</summary>
    public string? Stamp => Principal.FindFirstValue(options.Value.ClaimsIdentity.SecurityStampClaimType);

    /// <summary>A token lives for an hour, but no longer than its account and the password it was had with.</summary>
    public async Task<Player> Player() => await context.HttpContext!.RequestServices.GetRequiredService<UserManager<Player>>().FindByIdAsync(Id) is { } player && player.SecurityStamp == Stamp ? player : throw Refusal.SignedOut;
}
