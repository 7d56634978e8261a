namespace Gridwise.Engine;

/// <summary>The way to any address of the web. The magazine's own server has another, which knows its certificate.</summary>
public static class Web
{
    /// <summary>Whoever asks says how long he waits.</summary>
    public static HttpClient Client { get; } = new(new SocketsHttpHandler { PooledConnectionLifetime = TimeSpan.FromMinutes(5) }) { Timeout = Timeout.InfiniteTimeSpan };
}
