using System.Buffers;
using System.Diagnostics;
using System.Globalization;
using System.Net;
using System.Net.Sockets;

namespace Gridwise.Load;

/// <summary>The address that games know, in a process of its own: each visit opens two connections here, and one program may open only so many. It leads to a server that answers, and there each game still comes from the address it has called: 127.1.0.7 is another household than 127.1.0.8.</summary>
internal sealed class Doorway : IDisposable
{
    public const string Command = "door";

    private static readonly TimeSpan Pause = TimeSpan.FromMilliseconds(10);

    private readonly Process process;

    public Doorway(int[] servers)
    {
        process = Process.Start(new ProcessStartInfo(Environment.ProcessPath!, [Command, .. servers.Select(static port => port.ToString(CultureInfo.InvariantCulture))]) { RedirectStandardInput = true, RedirectStandardOutput = true })!;
        Port = int.Parse(process.StandardOutput.ReadLine()!, CultureInfo.InvariantCulture);
    }

    public int Port { get; }

    public void Dispose()
    {
        process.Kill();
        process.Dispose();
    }

    /// <summary>Is one, until whoever started it has ended.</summary>
    public static async Task Open(int[] servers)
    {
        using var door = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
        door.Bind(new IPEndPoint(IPAddress.Any, 0));
        door.Listen(4096);
        Console.WriteLine(((IPEndPoint)door.LocalEndPoint!).Port);
        _ = Welcome(door, new Way(servers));
        await Console.In.ReadToEndAsync();
    }

    private static async Task Welcome(Socket door, Way way)
    {
        while (true)
        {
            try
            {
                _ = way.Lead(await door.AcceptAsync());
            }
            catch (SocketException)
            {
                // This one has thought better of it, or there is no room for him now; the others still come.
                await Task.Delay(Pause);
            }
        }
    }

    private sealed class Way(int[] servers)
    {
        private int visits;

        public async Task Lead(Socket game)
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
}
