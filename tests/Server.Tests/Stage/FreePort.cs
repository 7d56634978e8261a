using System.Net;
using System.Net.Sockets;

namespace Gridwise.Server.Tests.Stage;

internal static class FreePort
{
    /// <summary>From 32768 on, the system may give a port to any outgoing connection before the server opens it.</summary>
    private const int First = 20_000;
    private const int End = 32_768;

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
                // Another server uses this port.
            }
        }
    }
}
