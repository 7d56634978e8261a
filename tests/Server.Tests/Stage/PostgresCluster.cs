[assembly: AssemblyFixture(typeof(Gridwise.Server.Tests.Stage.PostgresCluster))]

namespace Gridwise.Server.Tests.Stage;

/// <summary>One PostgreSQL server for all tests, started on first use.</summary>
public sealed class PostgresCluster : IDisposable
{
    private readonly Lock turn = new();
    private PostgresServer? server;
    private int databases;

    /// <summary>Returns the connection string of a new, empty database. Skips the test on computers without PostgreSQL.</summary>
    public string NewDatabase()
    {
        Assert.SkipWhen(PostgresServer.Programs is null, "There is no PostgreSQL on this computer.");
        lock (turn)
        {
            // The databases needn't survive a power cut.
            server ??= new PostgresServer([], "-F");
            return $"{server.AddressOf($"magazine{++databases}")};Maximum Pool Size=20";
        }
    }

    public void Dispose() => server?.Dispose();
}
