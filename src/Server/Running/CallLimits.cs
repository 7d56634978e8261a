using System.Net;
using System.Net.Sockets;
using System.Threading.RateLimiting;
using Microsoft.AspNetCore.RateLimiting;

namespace Gridwise.Server.Running;

/// <summary>How often and how many at once may call from one address: nobody tries passwords by the thousand, or fills the server's memory.</summary>
internal static class CallLimits
{
    public const string Accounts = "accounts";

    /// <summary>For what may be many megabytes: from one address, a few at once are taken up, and the others wait.</summary>
    public const string Large = "large";

    private const int LargeAtOnce = 4, LargeInLine = 500;

    /// <summary>The part of a long address that one household has to itself.</summary>
    private const int Household = 8;

    public static void Add(RateLimiterOptions limits, ServerSettings settings)
    {
        limits.RejectionStatusCode = StatusCodes.Status429TooManyRequests;
        limits.AddPolicy(Accounts, context => RateLimitPartition.GetFixedWindowLimiter(Group(context.Connection.RemoteIpAddress), _ => new FixedWindowRateLimiterOptions
        {
            PermitLimit = settings.AccountCalls,
            Window = TimeSpan.FromMinutes(1),
        }));
        limits.AddPolicy(Large, static context => RateLimitPartition.GetConcurrencyLimiter(Group(context.Connection.RemoteIpAddress), static _ => new ConcurrencyLimiterOptions { PermitLimit = LargeAtOnce, QueueLimit = LargeInLine }));
    }

    private static string Group(IPAddress? address) => address switch
    {
        null => "",
        { IsIPv4MappedToIPv6: true } => address.MapToIPv4().ToString(),
        { AddressFamily: AddressFamily.InterNetworkV6 } => Convert.ToHexString(address.GetAddressBytes(), 0, Household),
        _ => address.ToString(),
    };
}
