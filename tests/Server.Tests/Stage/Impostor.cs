using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Gridwise.Server.Tests.Stage;

/// <summary>Listens at a server's address, but isn't the magazine's server.</summary>
internal sealed class Impostor : IDisposable
{
    private readonly TcpListener door = new(IPAddress.Loopback, 0);
    private readonly Func<Stream, Task> behave;

    public Impostor(Func<Stream, Task> behave)
    {
        this.behave = behave;
        door.Start();
        _ = Open();
    }

    public string Address => $"http://127.0.0.1:{((IPEndPoint)door.LocalEndpoint).Port}";

    public int Visits { get; private set; }

    public static Func<Stream, Task> Says(string status, string text, int? length = null, string more = "") =>
        stream => Write(stream, $"HTTP/1.1 {status}\r\nConnection: close\r\n{more}Content-Length: {length ?? text.Length}\r\n\r\n{text}");

    public static Task Write(Stream stream, string text) => stream.WriteAsync(Encoding.ASCII.GetBytes(text)).AsTask();

    public void Dispose() => door.Dispose();

    private async Task Open()
    {
        while (true)
        {
            var visitor = await door.AcceptTcpClientAsync();
            Visits++;
            _ = Serve(visitor);
        }
    }

    private async Task Serve(TcpClient visitor)
    {
        using var _ = visitor;
        try
        {
            await visitor.GetStream().ReadAtLeastAsync(new byte[4096], 1);
            await behave(visitor.GetStream());
        }
        catch (IOException)
        {
            // The game has closed the connection.
        }
    }
}
