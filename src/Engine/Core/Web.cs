namespace Gridwise.Engine;

/// <summary>The HTTP client for any web address. The magazine's own server has a separate client, which knows its certificate.</summary>
public static class Web
{
    /// <summary>The client has no timeout, so each caller has to set its own.</summary>
    public static HttpClient Client { get; } =
        new(new SocketsHttpHandler { PooledConnectionLifetime = TimeSpan.FromMinutes(5) }) { Timeout = Timeout.InfiniteTimeSpan };
}
