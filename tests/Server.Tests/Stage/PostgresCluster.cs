using System.Diagnostics;

[assembly: AssemblyFixture(typeof(Gridwise.Server.Tests.Stage.PostgresCluster))]

namespace Gridwise.Server.Tests.Stage;

/// <summary>A PostgreSQL of our own, started by the first test that needs it, on computers that have one.</summary>
public sealed class PostgresCluster : IDisposable
{
    private const string Versions = "/usr/lib/postgresql";

    private readonly Lock turn = new();
    private readonly int port = FreePort.Find();
    private string? folder;
    private Process? process;
    private int databases;

    /// <summary>How to reach a new, empty database; the test is skipped where there is no PostgreSQL.</summary>
    public string NewDatabase()
    {
        var programs = Directory.Exists(Versions) ? Directory.GetDirectories(Versions).Select(static version => Path.Combine(version, "bin")).LastOrDefault(static bin => File.Exists(Path.Combine(bin, "initdb"))) : null;
        Assert.SkipWhen(programs is null, "There is no PostgreSQL on this computer.");
        lock (turn)
        {
            if (process is null) Start(programs!);
            return $"Host=127.0.0.1;Port={port};Username=magazine;Database=magazine{++databases};Maximum Pool Size=20";
        }
    }

    public void Dispose()
    {
        if (process is null) return;
        process.Kill(true);
        process.WaitForExit();
        Directory.Delete(folder!, true);
    }

    private void Start(string programs)
    {
        folder = Directory.CreateTempSubdirectory("gridwise-postgres").FullName;
        // It refuses to run as root, which a build server often is.
        string[] itself = Environment.UserName == "root" ? ["runuser", "-u", "postgres", "--"] : [];
        if (itself.Length > 0) Run("chown", "postgres", folder).WaitForExit();
        var data = Path.Combine(folder, "data");
        Run([.. itself, Path.Combine(programs, "initdb"), "-D", data, "-U", "magazine", "--auth=trust", "--no-sync", "-E", "UTF8", "--locale=C"]).WaitForExit();
        process = Run([.. itself, Path.Combine(programs, "postgres"), "-D", data, "-p", $"{port}", "-h", "127.0.0.1", "-k", folder, "-F"]);
        while (Run([.. itself, Path.Combine(programs, "pg_isready"), "-h", "127.0.0.1", "-p", $"{port}"]) is var ready && !ready.WaitForExit(5000) | ready.ExitCode != 0 && !process.HasExited) Thread.Sleep(50);
        Assert.False(process.HasExited);
    }

    private static Process Run(params string[] words)
    {
        var process = Process.Start(new ProcessStartInfo(words[0], words[1..]) { RedirectStandardOutput = true, RedirectStandardError = true, WorkingDirectory = "/" })!;
        process.BeginOutputReadLine();
        process.BeginErrorReadLine();
        return process;
    }
}
