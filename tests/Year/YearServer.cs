using Gridwise.Platform.Server;
using Gridwise.Server.Documents;
using Gridwise.Server.Running;
using Gridwise.Server.Tests.Stage;
using Microsoft.AspNetCore.Builder;
using Microsoft.Data.Sqlite;
using Microsoft.Extensions.DependencyInjection;

namespace Gridwise.Year;

/// <summary>Runs the magazine's real server with a player's account, at the same date as the games. It can be stopped and restarted.</summary>
internal sealed class YearServer(string folder) : TimeProvider, IDisposable
{
    private const string Email = "anna@example.org";
    private const string Password = "secret1";

    /// <summary>The server loses its disk each time it has been stopped this often.</summary>
    private const int LosesDisk = 10;

    private WebApplication? running;
    private int stops;
    private TimeSpan ahead;
    private string? player;

    /// <summary>Stays the same after each restart.</summary>
    public string Address { get; } = $"http://127.0.0.1:{FreePort.Find()}";

    public string Feed => Path.Combine(folder, "feed");

    public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + ahead;

    /// <summary>Sets the server's clock to the games' date.</summary>
    public void Follow(DateTime date) => ahead = date.ToUniversalTime() - DateTime.UtcNow;

    public void Begin()
    {
        if (running is not null)
            return;
        // Call limits count real time, and a simulated year takes only minutes.
        running = MagazineServer.Build(["--Folder", folder, "--Urls", Address, "--AccountCalls", "100000"], this);
        Wait(async () =>
        {
            await MagazineServer.Prepare(running);
            await running.StartAsync();
        });
    }

    public void Stop()
    {
        if (running is not { } server)
            return;
        running = null;
        Wait(async () =>
        {
            await server.StopAsync();
            await server.DisposeAsync();
        });
        Close();
        Copy();
    }

    /// <summary>Signs the player in on a new computer.</summary>
    public void Join(string computer) =>
        Wait(async () =>
        {
            if (!ServerAddress.TryParse(Address, out var address))
                throw new InvalidOperationException(Address);
            using var game = new ServerConnection(address, Path.Combine(computer, "server.json"), Console.WriteLine);
            player = (player is null ? await game.Register(Email, Password, "Anna") : await game.SignIn(Email, Password)).Id;
        });

    /// <summary>Pays the player for visiting one of the publisher's pages.</summary>
    public void Pay(string amount) =>
        Wait(async () =>
        {
            await using var scope = running!.Services.CreateAsyncScope();
            await scope.ServiceProvider.GetRequiredService<Gifts>().Pay(player!, amount);
        });

    public void Dispose() => Stop();

    /// <summary>Waits until the database is closed. A real server's process would end, but this one goes on,
    /// and on a busy machine a connection may still be reading.</summary>
    private void Close()
    {
        if (!SpinWait.SpinUntil(IsClosed, Household.Patience))
            throw new TimeoutException("The stopped server still has its database open.");

        bool IsClosed()
        {
            SqliteConnection.ClearAllPools();
            // If all connections close at the same moment, none counts as the last and the log file stays. So open and close another one after them.
            using (var last = new SqliteConnection($"Data Source={Path.Combine(folder, "server.db")};Pooling=false"))
            {
                last.Open();
                using var look = last.CreateCommand();
                look.CommandText = "SELECT COUNT(*) FROM sqlite_schema";
                look.ExecuteScalar();
            }
            return !File.Exists(Path.Combine(folder, "server.db-wal"));
        }
    }

    /// <summary>Backs up the database at each stop. When the disk is lost, restores the backup from the stop before.</summary>
    private void Copy()
    {
        var (database, copy) = (Path.Combine(folder, "server.db"), Path.Combine(folder, "copy.db"));
        var (from, to) = ++stops % LosesDisk == 0 ? (copy, database) : (database, copy);
        File.Copy(from, to, true);
    }

    /// <summary>Runs the work on another thread: a game's thread that waited here couldn't process what is posted to it.</summary>
    private static void Wait(Func<Task> work) => Task.Run(work).GetAwaiter().GetResult();
}
