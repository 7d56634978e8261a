using System.Collections.Concurrent;
using System.Net;
using Microsoft.AspNetCore.Connections;

namespace Gridwise.Server.Running;

/// <summary>Limits the number of open connections per address, as each uses some memory even when idle. The limit is high enough for a school.</summary>
internal sealed class ConnectionLimits(ServerSettings settings)
{
    /// <summary>The number of connections for each sign-in per minute that the settings allow. By default, the limit is 1,000.</summary>
    private const int Most = 50;

    private readonly ConcurrentDictionary<string, int> open = [];

    public async Task Let(ConnectionContext line, ConnectionDelegate next)
    {
        var address = (line.RemoteEndPoint as IPEndPoint)?.Address;
        // Don't limit a proxy, as all players connect through it.
        if (
            address is null
            || IPAddress.IsLoopback(address)
            || settings.Proxy is { } proxy && RateLimits.PlaceOf(address) == RateLimits.PlaceOf(IPAddress.Parse(proxy))
        )
        {
            await next(line);
            return;
        }
        var place = RateLimits.PlaceOf(address);
        try
        {
            if (open.AddOrUpdate(place, 1, static (_, count) => count + 1) <= Most * settings.AccountCalls)
                await next(line);
            else
                line.Abort();
        }
        finally
        {
            if (open.AddOrUpdate(place, 0, static (_, count) => count - 1) <= 0)
                open.TryRemove(new KeyValuePair<string, int>(place, 0));
        }
    }
}
