using System.Net;
using System.Net.Sockets;
using System.Threading.RateLimiting;
using Gridwise.Server.Running;
using Microsoft.AspNetCore.RateLimiting;

namespace Gridwise.Server.Accounts;

/// <summary>Lets nobody try passwords by the thousand, or fill the server's memory.</summary>
internal static class AccountLimit
{
    public const string Name = "accounts";

    /// <summary>For what may be many megabytes: from one address, a few at once are taken up, and the others wait.</summary>
    public const string Large = "large";

    private const int LargeAtOnce = 4, LargeInLine = 500;

    /// <summary>The part of a long address that one household has to itself.</summary>
    private const int Household = 8;

    public static void Add(RateLimiterOptions limits, ServerSettings settings)
    {
        limits.RejectionStatusCode = StatusCodes.Status429TooManyRequests;
        limits.AddPolicy(Name, context => RateLimitPartition.GetFixedWindowLimiter(Group(context.Connection.RemoteIpAddress), _ => new FixedWindowRateLimiterOptions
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
