using System.Diagnostics;
using Gridwise.Platform.Server;

namespace Gridwise.Bench;

/// <summary>Runs the magazine's server in a separate process, with its own folder.</summary>
internal sealed class RunningServer : IDisposable
{
    private readonly Process process;

    public RunningServer()
    {
        process = Process.Start(
            new ProcessStartInfo(
                "dotnet",
                [Path.Combine(AppContext.BaseDirectory, "Gridwise.Server.dll"), "--Folder", Folder, "--Urls", "http://127.0.0.1:0", "--AccountCalls", "1000"]
            )
            {
                RedirectStandardOutput = true,
            }
        )!;
        Words = process.StandardOutput.ReadLine()!.Split(' ')[^1];
    }

    public string Folder { get; } = Directory.CreateTempSubdirectory("gridwise-bench").FullName;

    /// <summary>The server's address, in the form that a player enters.</summary>
    public string Words { get; }

    public ServerConnection Connect(string file) => Connect(Words, file);

    public static ServerConnection Connect(string words, string file) =>
        ServerAddress.TryParse(words, out var address)
            ? new ServerConnection(address, file, Console.WriteLine)
            : throw new InvalidOperationException($"{words} is no address.");

    public void Dispose()
    {
        process.Kill();
        process.WaitForExit();
        process.Dispose();
        Directory.Delete(Folder, true);
    }
}
