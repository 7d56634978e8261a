using System.Globalization;
using System.Security.Claims;
using Gridwise.Server.Data;
using Gridwise.Server.Running;
using Microsoft.AspNetCore.Identity;

namespace Gridwise.Server.Accounts;

/// <summary>The player who asks, by the token that came along.</summary>
internal sealed class Caller(IHttpContextAccessor context, UserManager<Player> players)
{
    private ClaimsPrincipal Principal => context.HttpContext!.User;

    public string Id => Principal.FindFirstValue(ClaimTypes.NameIdentifier) ?? throw Refusal.SignedOut;

    public DateTimeOffset SignedIn => DateTimeOffset.FromUnixTimeSeconds(long.Parse(Principal.FindFirstValue(SignIns.SignedInClaim) ?? "0", CultureInfo.InvariantCulture));

    /// <summary>A token outlives its account by up to an hour.</summary>
    public async Task<Player> Player() => await players.FindByIdAsync(Id) ?? throw Refusal.SignedOut;
}
