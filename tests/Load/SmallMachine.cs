using System.Diagnostics;
using Gridwise.Server.Tests.Stage;
using Npgsql;

namespace Gridwise.Load;

/// <summary>Runs two server processes and their database on two cores.</summary>
internal sealed class SmallMachine : IDisposable
{
    /// <summary>The number of file descriptors that a player needs if responses are slow.
    /// If there are none left, the runtime can't even start a thread.</summary>
    public const int FilesOfPlayer = 4;

    private const int Cores = 2;

    private readonly string folder = Directory.CreateTempSubdirectory("gridwise-load").FullName;
    private readonly string[] onItsCores = [];
    private readonly Process[] servers = new Process[2];
    private readonly PostgresServer database;

    public SmallMachine()
    {
        var mine = Enumerable.Range(0, Environment.ProcessorCount).ToList();
        if (OperatingSystem.IsLinux() && Process.GetCurrentProcess().ProcessorAffinity is var mask)
            mine = [.. Enumerable.Range(0, 64).Where(core => (mask >> core & 1) != 0)];
        if (mine.Count >= 2 * Cores)
        {
            onItsCores = ["taskset", "-c", string.Join(',', mine.Take(Cores))];
            // Run the simulated players on the other cores.
            using var moving = Process.Start(
                new ProcessStartInfo("taskset", ["-a", "-p", "-c", string.Join(',', mine.Skip(Cores)), $"{Environment.ProcessId}"])
                {
                    RedirectStandardOutput = true,
                }
            )!;
            moving.WaitForExit();
        }
        database = new PostgresServer(onItsCores);
    }

    /// <summary>The number of players for which this process can open enough file descriptors.</summary>
    public static int MostPlayers =>
        OperatingSystem.IsLinux()
        && File.ReadLines("/proc/self/limits")
            .First(static line => line.StartsWith("Max open files", StringComparison.Ordinal))
            .Split(' ', StringSplitOptions.RemoveEmptyEntries)
            is [_, _, _, var allowed, ..]
        && int.TryParse(allowed, out var files)
            ? files / FilesOfPlayer
            : int.MaxValue;

    public string Feed => Path.Combine(folder, "feed");

    /// <summary>The port of each server.</summary>
    public int[] Ports { get; } = [FreePort.Find(), FreePort.Find()];

    /// <summary>The fingerprint by which games recognise the servers.</summary>
    public string Fingerprint { get; private set; } = "";

    public ProcessGroup Servers => new([.. servers]);

    public ProcessGroup Database => new([database.Process]);

    public void Start()
    {
        for (var server = 0; server < servers.Length; server++)
            StartServer(server);
    }

    public void StartServer(int server)
    {
        string[] words =
        [
            .. onItsCores,
            "dotnet",
            Path.Combine(AppContext.BaseDirectory, "Gridwise.Server.dll"),
            "--Folder",
            folder,
            "--Urls",
            $"https://127.0.0.1:{Ports[server]}",
            "--Database",
            database.AddressOf("magazine"),
        ];
        var process = servers[server] = Process.Start(new ProcessStartInfo(words[0], words[1..]) { RedirectStandardOutput = true })!;
        Fingerprint = process.StandardOutput.ReadLine()?.Split('#') is [_, var mark] ? mark : throw new InvalidOperationException("The server doesn't start.");
        _ = Listen(process.StandardOutput);
    }

    /// <summary>Simulates a new day. With the first change on a day, the server stores a backup of the player's save.</summary>
    public void PassNight()
    {
        using var connection = new NpgsqlConnection(database.AddressOf("magazine"));
        connection.Open();
        using var command = new NpgsqlCommand("UPDATE \"Players\" SET \"PlayedUntil\"=1, \"DayBegan\"=1", connection);
        command.ExecuteNonQuery();
    }

    public void KillServer(int server)
    {
        servers[server].Kill(true);
        servers[server].WaitForExit();
    }

    public void KillDatabase() => database.Kill();

    public void StartDatabase() => database.StartAgain();

    public void Dispose()
    {
        foreach (var server in servers.Where(static server => server is { HasExited: false }))
            server.Kill(true);
        database.Dispose();
        Directory.Delete(folder, true);
    }

    private static async Task Listen(StreamReader log)
    {
        while (await log.ReadLineAsync() is { } line)
            Console.WriteLine($"  server: {line}");
    }
}
