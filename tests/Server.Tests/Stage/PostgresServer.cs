using System.Diagnostics;

namespace Gridwise.Server.Tests.Stage;

/// <summary>A PostgreSQL server with a temporary folder. It can be killed and restarted.</summary>
public sealed class PostgresServer : IDisposable
{
    private const string Versions = "/usr/lib/postgresql";

    private readonly int port = FreePort.Find();
    private readonly string folder = Directory.CreateTempSubdirectory("gridwise-postgres").FullName;
    private readonly string programs;
    private readonly string[] before;
    private readonly string[] settings;

    /// <param name="before">A command that starts the server, such as one that chooses its cores.</param>
    /// <param name="settings">Command-line arguments for PostgreSQL.</param>
    public PostgresServer(string[] before, params string[] settings)
    {
        programs = Programs ?? throw new InvalidOperationException("There is no PostgreSQL on this computer.");
        // PostgreSQL refuses to run as root, and build servers often do.
        this.before = Environment.UserName == "root" ? ["runuser", "-u", "postgres", "--", .. before] : before;
        this.settings = settings;
        if (Environment.UserName == "root")
            Run("chown", "postgres", folder).WaitForExit();
        Run([.. this.before, Path.Combine(programs, "initdb"), "-D", Data, "-U", "magazine", "--auth=trust", "--no-sync", "-E", "UTF8", "--locale=C"])
            .WaitForExit();
        Process = Start();
    }

    public static string? Programs =>
        Directory.Exists(Versions)
            ? Directory
                .GetDirectories(Versions)
                .Select(static version => Path.Combine(version, "bin"))
                .LastOrDefault(static bin => File.Exists(Path.Combine(bin, "initdb")))
            : null;

    public Process Process { get; private set; }

    private string Data => Path.Combine(folder, "data");

    public string AddressOf(string database) => $"Host=127.0.0.1;Port={port};Username=magazine;Database={database}";

    /// <summary>Kills the server without a clean shutdown.</summary>
    public void Kill()
    {
        Process.Kill(true);
        Process.WaitForExit();
    }

    public void StartAgain() => Process = Start();

    public void Dispose()
    {
        Kill();
        Directory.Delete(folder, true);
    }

    private Process Start()
    {
        for (var tries = 0; tries < 40; tries++)
        {
            var process = Run([.. before, Path.Combine(programs, "postgres"), "-D", Data, "-p", $"{port}", "-h", "127.0.0.1", "-k", folder, .. settings]);
            while (!process.HasExited)
            {
                if (
                    Run(Path.Combine(programs, "pg_isready"), "-h", "127.0.0.1", "-p", $"{port}", "-U", "magazine") is var ready
                    && ready.WaitForExit(5000)
                    && ready.ExitCode == 0
                )
                    return process;
                Thread.Sleep(50);
            }
            // The processes of a killed server take a moment to end.
            Thread.Sleep(250);
        }
        throw new InvalidOperationException("PostgreSQL doesn't start.");
    }

    private static Process Run(params string[] words)
    {
        var process = Process.Start(
            new ProcessStartInfo(words[0], words[1..])
            {
                RedirectStandardOutput = true,
                RedirectStandardError = true,
                WorkingDirectory = "/",
            }
        )!;
        process.BeginOutputReadLine();
        process.BeginErrorReadLine();
        return process;
    }
}
