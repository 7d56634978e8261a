using System.Net;
using System.Net.Sockets;
using System.Threading.RateLimiting;
using Gridwise.Server.Running;
using Microsoft.AspNetCore.RateLimiting;

namespace Gridwise.Server.Accounts;

/// <summary>Lets nobody try passwords by the thousand.</summary>
internal static class AccountLimit
{
    public const string Name = "accounts";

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
    }

    private static string Group(IPAddress? address) => address switch
    {
        null => "",
        { IsIPv4MappedToIPv6: true } => address.MapToIPv4().ToString(),
        { AddressFamily: AddressFamily.InterNetworkV6 } => Convert.ToHexString(address.GetAddressBytes(), 0, Household),
        _ => address.ToString(),
    };
}
