[assembly: AssemblyFixture(typeof(Gridwise.Server.Tests.Stage.PostgresCluster))]

namespace Gridwise.Server.Tests.Stage;

/// <summary>A PostgreSQL for all tests, started by the first that needs it, on computers that have one.</summary>
public sealed class PostgresCluster : IDisposable
{
    private readonly Lock turn = new();
    private PostgresServer? server;
    private int databases;

    /// <summary>How to reach a new, empty database; the test is skipped where there is no PostgreSQL.</summary>
    public string NewDatabase()
    {
        Assert.SkipWhen(PostgresServer.Programs is null, "There is no PostgreSQL on this computer.");
        lock (turn)
        {
            // Nothing here has to outlive a power cut.
            server ??= new PostgresServer([], "-F");
            return $"{server.AddressOf($"magazine{++databases}")};Maximum Pool Size=20";
        }
    }

    public void Dispose() => server?.Dispose();
}
