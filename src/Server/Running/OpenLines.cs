using System.Collections.Concurrent;
using System.Net;
using Microsoft.AspNetCore.Connections;

namespace Gridwise.Server.Running;

/// <summary>Each open connection costs a little memory, also one on which nobody says anything. So an address has as many as a school needs, and no more.</summary>
internal sealed class OpenLines(ServerSettings settings)
{
    /// <summary>How many connections an address may have for each sign-in that it is allowed a minute. Without a setting that makes 1,000.</summary>
    private const int Most = 50;

    private readonly ConcurrentDictionary<string, int> open = [];

    public async Task Let(ConnectionContext line, ConnectionDelegate next)
    {
        var address = (line.RemoteEndPoint as IPEndPoint)?.Address;
        // A proxy speaks for all players.
        if (address is null || IPAddress.IsLoopback(address) || settings.Proxy is { } proxy && CallLimits.PlaceOf(address) == CallLimits.PlaceOf(IPAddress.Parse(proxy)))
        {
            await next(line);
            return;
        }
        var place = CallLimits.PlaceOf(address);
        try
        {
            if (open.AddOrUpdate(place, 1, static (_, count) => count + 1) <= Most * settings.AccountCalls) await next(line);
            else line.Abort();
        }
        finally
        {
            if (open.AddOrUpdate(place, 0, static (_, count) => count - 1) <= 0) open.TryRemove(new KeyValuePair<string, int>(place, 0));
        }
    }
}
