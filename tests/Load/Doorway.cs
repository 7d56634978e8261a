using System.Buffers;
using System.Diagnostics;
using System.Globalization;
using System.Net;
using System.Net.Sockets;

namespace Gridwise.Load;

/// <summary>A proxy in a separate process, to which the simulated games connect.
/// It is needed because every connection uses two file descriptors, of which a process can only have a limited number.
/// It forwards connections to a server that responds, and keeps the address that the game has called,
/// so that 127.1.0.7 and 127.1.0.8 are different households.</summary>
internal sealed class Doorway : IDisposable
{
    public const string Command = "door";

    private static readonly TimeSpan Pause = TimeSpan.FromMilliseconds(10);

    private readonly Process process;

    public Doorway(int[] servers)
    {
        process = Process.Start(
            new ProcessStartInfo(Environment.ProcessPath!, [Command, .. servers.Select(static port => port.ToString(CultureInfo.InvariantCulture))])
            {
                RedirectStandardInput = true,
                RedirectStandardOutput = true,
            }
        )!;
        Port = int.Parse(process.StandardOutput.ReadLine()!, CultureInfo.InvariantCulture);
    }

    public int Port { get; }

    public void Dispose()
    {
        process.Kill();
        process.Dispose();
    }

    /// <summary>Runs the proxy until the process that started it has ended.</summary>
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
                // The client has disconnected, or there are no free descriptors at the moment. Continue with the others.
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
            if (server is null)
                return;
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
                    // Wait without a buffer, as there are thousands of connections.
                    await from.ReceiveAsync(Memory<byte>.Empty);
                    var piece = ArrayPool<byte>.Shared.Rent(1 << 16);
                    try
                    {
                        var length = await from.ReceiveAsync(piece);
                        if (length == 0)
                            return;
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
                // One side has closed the connection.
            }
        }
    }
}
