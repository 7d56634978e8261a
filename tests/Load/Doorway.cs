using System.Buffers;
using System.Net;
using System.Net.Sockets;

namespace Gridwise.Load;

/// <summary>The one address that games know. It leads to a server that answers, and there each game still comes from the address it has called: 127.1.0.7 is another household than 127.1.0.8.</summary>
internal sealed class Doorway : IDisposable
{
    private static readonly TimeSpan Pause = TimeSpan.FromMilliseconds(10);

    private readonly Socket door = new(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
    private readonly int[] servers;
    private int visits;
    private volatile bool isClosed;

    public Doorway(int[] servers)
    {
        this.servers = servers;
        door.Bind(new IPEndPoint(IPAddress.Any, 0));
        door.Listen(4096);
        _ = Open();
    }

    public int Port => ((IPEndPoint)door.LocalEndPoint!).Port;

    public void Dispose()
    {
        isClosed = true;
        door.Dispose();
    }

    private async Task Open()
    {
        while (!isClosed)
        {
            try
            {
                _ = Lead(await door.AcceptAsync());
            }
            catch (SocketException) when (!isClosed)
            {
                // This one has thought better of it, or there is no room for him now; the others still come.
                await Task.Delay(Pause);
            }
            catch (Exception exception) when (exception is SocketException or ObjectDisposedException)
            {
                // Everybody has gone home.
            }
        }
    }

    private async Task Lead(Socket game)
    {
        using var _ = game;
        using var server = await Find(((IPEndPoint)game.LocalEndPoint!).Address);
        if (server is null) return;
        game.NoDelay = true;
        await Task.WhenAny(Carry(game, server), Carry(server, game));
    }

    private async Task<Socket?> Find(IPAddress household)
    {
        var first = Interlocked.Increment(ref visits);
        for (var next = 0; next < servers.Length; next++)
        {
            var server = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
            try
            {
                server.Bind(new IPEndPoint(household, 0));
                await server.ConnectAsync(IPAddress.Loopback, servers[(first + next) % servers.Length]);
                return server;
            }
            catch (SocketException)
            {
                server.Dispose();
            }
        }
        return null;
    }

    private static async Task Carry(Socket from, Socket to)
    {
        try
        {
            while (true)
            {
                // Thousands wait here, and none of them needs room for it.
                await from.ReceiveAsync(Memory<byte>.Empty);
                var piece = ArrayPool<byte>.Shared.Rent(1 << 16);
                try
                {
                    var length = await from.ReceiveAsync(piece);
                    if (length == 0) return;
                    await to.SendAsync(piece.AsMemory(0, length));
                }
                finally
                {
                    ArrayPool<byte>.Shared.Return(piece);
                }
            }
        }
        catch (Exception exception) when (exception is SocketException or ObjectDisposedException)
        {
            // One of the two has hung up.
        }
    }
}
