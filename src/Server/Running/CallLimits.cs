using System.Net;
using System.Net.Sockets;
using System.Security.Claims;
using System.Threading.RateLimiting;
using Microsoft.AspNetCore.RateLimiting;

namespace Gridwise.Server.Running;

/// <summary>Limits how often a caller may call, and how many calls run at once. They are counted by account, or by address without one: a whole school can share an address.</summary>
internal static class CallLimits
{
    /// <summary>For what a stranger could try by the thousand, such as passwords.</summary>
    public const string Accounts = "accounts";

    /// <summary>For what may be many megabytes: of one account, a few at once are taken up, and the others wait.</summary>
    public const string Large = "large";

    private const int LargeAtOnce = 4, LargeInLine = 500;

    /// <summary>How many minutes' calls an address can make at once. A class that starts together needs them, and somebody who guesses has them only once.</summary>
    private const int Saved = 30;

    /// <summary>The part of a long address that one household has to itself.</summary>
    private const int Household = 8;

    public static void Add(RateLimiterOptions limits, ServerSettings settings)
    {
        limits.RejectionStatusCode = StatusCodes.Status429TooManyRequests;
        limits.OnRejected = static (refused, _) =>
        {
            var caller = CallerOf(refused.HttpContext);
            refused.HttpContext.RequestServices.GetRequiredService<News>().TellOf(caller, $"{caller} calls too often and has to wait. If all players seem to come from there, the proxy doesn't send X-Forwarded-For; a large school needs a higher AccountCalls.");
            return ValueTask.CompletedTask;
        };
        limits.AddPolicy(Accounts, context => RateLimitPartition.GetTokenBucketLimiter(CallerOf(context), _ => new TokenBucketRateLimiterOptions
        {
            TokenLimit = Saved * settings.AccountCalls,
            TokensPerPeriod = settings.AccountCalls,
            ReplenishmentPeriod = TimeSpan.FromMinutes(1),
        }));
        limits.AddPolicy(Large, static context => RateLimitPartition.GetConcurrencyLimiter(CallerOf(context), static _ => new ConcurrencyLimiterOptions { PermitLimit = LargeAtOnce, QueueLimit = LargeInLine }));
    }

    /// <summary>A computer's address, or what the household's computers have in common of theirs.</summary>
    public static string PlaceOf(IPAddress? address) => address switch
    {
        null => "",
        { IsIPv4MappedToIPv6: true } => address.MapToIPv4().ToString(),
        { AddressFamily: AddressFamily.InterNetworkV6 } => new IPAddress([.. address.GetAddressBytes().Take(Household), .. new byte[Household]]).ToString(),
        _ => address.ToString(),
    };

    private static string CallerOf(HttpContext context) => context.User.FindFirstValue(ClaimTypes.NameIdentifier) is { } account ? $"Account {account}" : PlaceOf(context.Connection.RemoteIpAddress);
}
