using System.Net;
using System.Net.Sockets;

namespace Gridwise.Server.Tests.Stage;

internal static class FreePort
{
    /// <summary>From 32768 on, the system may give a port to any outgoing connection before the server opens it.</summary>
    private const int First = 20_000;
    private const int End = 32_768;

    private const int MostClaims = 256;

    /// <summary>The open files that claim the latest ports for this process, as a test may stop its server for a while.
    /// Otherwise another test program could take the port meanwhile.</summary>
    private static readonly Queue<FileStream> held = [];
    private static readonly DirectoryInfo Folder = Directory.CreateDirectory(Path.Combine(Path.GetTempPath(), $"gridwise-ports-{Environment.UserName}"));

    public static int Find()
    {
        while (true)
        {
            var port = Random.Shared.Next(First, End);
            FileStream? claim = null;
            try
            {
                claim = new(Path.Combine(Folder.FullName, $"{port}"), FileMode.OpenOrCreate, FileAccess.Write, FileShare.None);
                using var listener = new TcpListener(IPAddress.Loopback, port);
                listener.Start();
            }
            catch (Exception exception) when (exception is IOException or SocketException { SocketErrorCode: SocketError.AddressAlreadyInUse })
            {
                // Another server uses this port, or will soon.
                claim?.Dispose();
                continue;
            }
            lock (held)
            {
                held.Enqueue(claim);
                if (held.Count > MostClaims)
                    held.Dequeue().Dispose();
            }
            return port;
        }
    }
}
