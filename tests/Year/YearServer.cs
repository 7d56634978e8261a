using Gridwise.Platform.Server;
using Gridwise.Server.Documents;
using Gridwise.Server.Running;
using Gridwise.Server.Tests.Stage;
using Microsoft.AspNetCore.Builder;
using Microsoft.Data.Sqlite;
using Microsoft.Extensions.DependencyInjection;

namespace Gridwise.Year;

/// <summary>The magazine's real server with a player's account. It lives through the same year as the games, and can be away.</summary>
internal sealed class YearServer(string folder) : TimeProvider, IDisposable
{
    private const string Email = "anna@example.org", Password = "secret1";

    /// <summary>Each so many stops it loses its disk.</summary>
    private const int LosesDisk = 10;

    private static readonly TimeSpan Patience = TimeSpan.FromMinutes(5);

    private WebApplication? running;
    private int stops;
    private TimeSpan ahead;
    private string? player;

    /// <summary>The same after each absence.</summary>
    public string Address { get; } = $"http://127.0.0.1:{FreePort.Find()}";

    public string Feed => Path.Combine(folder, "feed");

    public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + ahead;

    /// <summary>It is this time for the server too.</summary>
    public void Follow(DateTime date) => ahead = date.ToUniversalTime() - DateTime.UtcNow;

    public void Begin()
    {
        if (running is not null) return;
        // Limits go by the machine's own time, in which a year takes minutes.
        running = MagazineServer.Build(["--Folder", folder, "--Urls", Address, "--AccountCalls", "100000"], this);
        Wait(async () =>
        {
            await MagazineServer.Prepare(running);
            await running.StartAsync();
        });
    }

    public void Stop()
    {
        if (running is not { } server) return;
        running = null;
        Wait(async () =>
        {
            await server.StopAsync();
            await server.DisposeAsync();
        });
        Close();
        Copy();
    }

    /// <summary>Signs the player in on a computer that has yet to be played on.</summary>
    public void Join(string computer) => Wait(async () =>
    {
        if (!ServerAddress.TryParse(Address, out var address)) throw new InvalidOperationException(Address);
        using var game = new ServerConnection(address, Path.Combine(computer, "server.json"), Console.WriteLine);
        player = (player is null ? await game.Register(Email, Password, "Anna") : await game.SignIn(Email, Password)).Id;
    });

    /// <summary>The publisher pays for what the player has done on a page of his.</summary>
    public void Pay(string amount) => Wait(async () =>
    {
        await using var scope = running!.Services.CreateAsyncScope();
        await scope.ServiceProvider.GetRequiredService<Gifts>().Pay(player!, amount);
    });

    public void Dispose() => Stop();

    /// <summary>A process that ends closes its database. This one goes on, and on a busy machine somebody may still be reading there.</summary>
    private void Close()
    {
        if (!SpinWait.SpinUntil(IsClosed, Patience)) throw new TimeoutException("The stopped server still has its database open.");

        bool IsClosed()
        {
            SqliteConnection.ClearAllPools();
            // Of connections that close in the same moment none is the last, and the log stays. So one more comes after them.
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

    /// <summary>The publisher keeps a copy of the database from each stop. When the disk is lost, the one from the stop before comes back.</summary>
    private void Copy()
    {
        var (database, copy) = (Path.Combine(folder, "server.db"), Path.Combine(folder, "copy.db"));
        var (from, to) = ++stops % LosesDisk == 0 ? (copy, database) : (database, copy);
        File.Copy(from, to, true);
    }

    /// <summary>Games that wait here couldn't go on with what is posted to them.</summary>
    private static void Wait(Func<Task> work) => Task.Run(work).GetAwaiter().GetResult();
}
