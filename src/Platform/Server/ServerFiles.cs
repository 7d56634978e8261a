namespace Gridwise.Platform.Server;

/// <summary>Begun issues, kept for the account of whoever has signed in.</summary>
/// <param name="open">Writes a copy of a file without its key: then the same issue has the same bytes for all players, and is kept once.</param>
/// <param name="close">Gives such a copy its key again; an exception tells that it is none.</param>
public sealed class ServerFiles(ServerConnection server, Action<string, string> open, Action<string> close) : ISharedFiles
{
    private const long LargestFile = 10 << 20;

    public Task<IReadOnlyList<string>> Names(CancellationToken end) => ServerConnection.Try(() => Ask(end), []);

    public Task<bool> Fetch(string name, string path, CancellationToken end) => ServerConnection.Try(async () =>
    {
        var arrived = path + ".plain";
        try
        {
            if (!await server.Fetch(new ServerQuestion(HttpMethod.Get, AddressOf(name)) { Largest = LargestFile }, arrived, true, end)) return false;
            close(arrived);
            File.Move(arrived, path, true);
            return true;
        }
        finally
        {
            File.Delete(arrived);
        }
    }, false);

    public Task<bool> Offer(string path, CancellationToken end) => ServerConnection.Try(async () =>
    {
        var (name, plain) = (Path.GetFileName(path), path + ".plain");
        if ((await Ask(end)).Contains(name)) return true;
        try
        {
            open(path, plain);
            await server.Tell(new ServerQuestion(HttpMethod.Put, AddressOf(name), await File.ReadAllBytesAsync(plain, end)), end);
            return true;
        }
        finally
        {
            File.Delete(plain);
        }
    }, false);

    private static string AddressOf(string name) => "issues/" + Uri.EscapeDataString(name);

    private Task<IReadOnlyList<string>> Ask(CancellationToken end) => server.AskAsPlayer<IReadOnlyList<string>>(new ServerQuestion(HttpMethod.Get, "issues"), end);
}
