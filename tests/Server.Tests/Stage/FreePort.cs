using System.Net;
using System.Net.Sockets;

namespace Gridwise.Server.Tests.Stage;

internal static class FreePort
{
    /// <summary>From 32768 on, any connection that somebody opens may take a port before its server does.</summary>
    private const int First = 20_000, End = 32_768;

    public static int Find()
    {
        while (true)
        {
            var port = Random.Shared.Next(First, End);
            try
            {
                using var listener = new TcpListener(IPAddress.Loopback, port);
                listener.Start();
                return port;
            }
            catch (SocketException problem) when (problem.SocketErrorCode == SocketError.AddressAlreadyInUse)
            {
                // Another server's.
            }
        }
    }
}
