using System.Net;
using System.Net.Sockets;
using System.Security.Claims;
using System.Threading.RateLimiting;
using Microsoft.AspNetCore.Authorization;
using Microsoft.AspNetCore.RateLimiting;

namespace Gridwise.Server.Running;

/// <summary>Limits how often a caller can send requests, and how many are processed at once. They are counted per account, or per address if there is none.
/// A whole school can share one address.</summary>
internal static class RateLimits
{
    /// <summary>The policy for requests that an attacker could try in large numbers, such as passwords.</summary>
    public const string Accounts = "accounts";

    /// <summary>The policy for requests with many megabytes. Only a few of each account are processed at once, and the others wait.</summary>
    public const string Large = "large";

    private const int LargeAtOnce = 4;
    private const int LargeInLine = 500;

    /// <summary>How many minutes' worth of requests an address can save up and send at once.
    /// A class that starts together needs that, while an attacker can only use it once.</summary>
    private const int Saved = 30;

    /// <summary>The number of bytes in an IPv6 address that identify a household.</summary>
    private const int Household = 8;

    public static void Add(RateLimiterOptions limits, ServerSettings settings)
    {
        limits.RejectionStatusCode = StatusCodes.Status429TooManyRequests;
        limits.OnRejected = static (refused, _) =>
        {
            var caller = CallerOf(refused.HttpContext);
            refused
                .HttpContext.RequestServices.GetRequiredService<ProblemLog>()
                .WarnOfCaller(
                    caller,
                    $"{caller} calls too often and has to wait. "
                        + "If all players seem to come from there, the proxy doesn't send X-Forwarded-For; a large school needs a higher AccountCalls."
                );
            return ValueTask.CompletedTask;
        };
        limits.AddPolicy(Accounts, context => RateLimitPartition.GetTokenBucketLimiter(CallerOf(context), _ => new TokenBucketRateLimiterOptions
            {
                TokenLimit = Saved * settings.AccountCalls,
                TokensPerPeriod = settings.AccountCalls,
                ReplenishmentPeriod = TimeSpan.FromMinutes(1),
            }));
        limits.AddPolicy(Large, static context =>
            RateLimitPartition.GetConcurrencyLimiter(CallerOf(context), static _ => new ConcurrencyLimiterOptions
            {
                PermitLimit = LargeAtOnce,
                QueueLimit = LargeInLine,
            })
        );
    }

    /// <summary>The address of a caller. For IPv6, only the part that all computers of a household share.</summary>
    public static string PlaceOf(IPAddress? address) =>
        address switch
        {
            null => "",
            { IsIPv4MappedToIPv6: true } => address.MapToIPv4().ToString(),
            { AddressFamily: AddressFamily.InterNetworkV6 } => new IPAddress([.. address.GetAddressBytes().Take(Household), .. new byte[Household]]).ToString(),
            _ => address.ToString(),
        };

    /// <summary>A player's account, or else the address. Where nobody has to be signed in, a token doesn't count, as anybody can get any number of them.</summary>
    private static string CallerOf(HttpContext context) =>
        context.GetEndpoint()?.Metadata.GetMetadata<IAuthorizeData>() is not null && context.User.FindFirstValue(ClaimTypes.NameIdentifier) is { } account
            ? $"Account {account}"
            : PlaceOf(context.Connection.RemoteIpAddress);
}
