using System.Diagnostics;

namespace Gridwise.Server.Tests.Stage;

/// <summary>Runs the server as a separate process, which can be killed.</summary>
public static class ServerProcess
{
    public static async Task<Process> Start(string address, string folder, string? database = null)
    {
        var words = new List<string>
        {
            Path.Combine(AppContext.BaseDirectory, "Gridwise.Server.dll"),
            "--Folder",
            folder,
            "--Urls",
            address,
            "--AccountCalls",
            "100000",
        };
        if (database is not null)
            words.AddRange(["--Database", database]);
        var server = Process.Start(new ProcessStartInfo("dotnet", words) { RedirectStandardOutput = true })!;
        // On a busy machine, the server can first warn that it is slow.
        string? line;
        do line = await server.StandardOutput.ReadLineAsync();
        while (line?.Contains(address, StringComparison.Ordinal) == false);
        Assert.NotNull(line);
        return server;
    }
}
