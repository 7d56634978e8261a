using System.Diagnostics;
using Gridwise.Platform.Server;

namespace Gridwise.Bench;

/// <summary>The magazine's server in a process and a folder of its own.</summary>
internal sealed class RunningServer : IDisposable
{
    private readonly Process process;

    public RunningServer()
    {
        process = Process.Start(new ProcessStartInfo("dotnet", [Path.Combine(AppContext.BaseDirectory, "Gridwise.Server.dll"), "--Folder", Folder, "--Urls", "http://127.0.0.1:0", "--AccountCalls", "1000"]) { RedirectStandardOutput = true })!;
        Words = process.StandardOutput.ReadLine()!.Split(' ')[^1];
    }

    public string Folder { get; } = Directory.CreateTempSubdirectory("gridwise-bench").FullName;

    /// <summary>Its address, as a player would type it.</summary>
    public string Words { get; }

    public ServerConnection Connect(string file) => Connect(Words, file);

    public static ServerConnection Connect(string words, string file) => ServerAddress.TryParse(words, out var address) ? new ServerConnection(address, file, Console.WriteLine) : throw new InvalidOperationException($"{words} is no address.");

    public void Dispose()
    {
        process.Kill();
        process.WaitForExit();
        process.Dispose();
        Directory.Delete(Folder, true);
    }
}
