using Gridwise.Files;

namespace Gridwise.Platform.Server;

/// <summary>The player's begun issues, stored on the server with the account.</summary>
/// <param name="open">Writes an unencrypted copy of a file. The same issue then has the same bytes for all players, so the server stores it only once.
/// Throws if the file is damaged, as the server doesn't check it.</param>
/// <param name="close">Encrypts such a copy again. Throws if the file is damaged.</param>
public sealed class ServerFiles(ServerConnection server, Action<string, string> open, Action<string> close) : ISharedFiles
{
    private const long LargestFile = 10 << 20;

    public Task<IReadOnlyList<string>> Names(CancellationToken end) => ServerConnection.Try(() => Ask(end), []);

    public Task<bool> Fetch(string name, string path, CancellationToken end) =>
        ServerConnection.Try(
            async () =>
            {
                var arrived = path + ".plain";
                try
                {
                    if (!await server.Fetch(new ServerRequest(HttpMethod.Get, AddressOf(name)) { Largest = LargestFile }, arrived, true, end))
                        return false;
                    try
                    {
                        close(arrived);
                    }
                    catch (InvalidDataException)
                    {
                        // Deliver it all the same. The game can't read it then, and asks the other computers for a good one.
                    }
                    LockedFile.Move(arrived, path);
                    return true;
                }
                finally
                {
                    File.Delete(arrived);
                }
            },
            false
        );

    public Task<bool> Offer(string path, CancellationToken end) =>
        ServerConnection.Try(
            async () =>
            {
                var (name, plain) = (Path.GetFileName(path), path + ".plain");
                if ((await Ask(end)).Contains(name))
                    return true;
                try
                {
                    open(path, plain);
                    await server.Send(new ServerRequest(HttpMethod.Put, AddressOf(name), await File.ReadAllBytesAsync(plain, end)), end);
                    return true;
                }
                finally
                {
                    File.Delete(plain);
                }
            },
            false
        );

    private static string AddressOf(string name) => "issues/" + Uri.EscapeDataString(name);

    private Task<IReadOnlyList<string>> Ask(CancellationToken end) =>
        server.AskAsPlayer<IReadOnlyList<string>>(new ServerRequest(HttpMethod.Get, "issues"), end);
}
