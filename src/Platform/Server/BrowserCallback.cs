using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Text;

namespace Gridwise.Platform.Server;

/// <summary>Lets the player sign in with another service in the browser. Listens on a local port, to which the browser returns with a code.</summary>
internal sealed class BrowserCallback : IDisposable
{
    private const int LongestRequest = 1 << 16;

    /// <summary>The time limit for a request, as browsers also open connections without sending anything.</summary>
    private static readonly TimeSpan RequestTimeout = TimeSpan.FromSeconds(2);

    private readonly TcpListener door = new(IPAddress.Loopback, 0);

    public BrowserCallback() => door.Start();

    public int Port => ((IPEndPoint)door.LocalEndpoint).Port;

    /// <summary>A secret without which the code is useless.</summary>
    public string Nonce { get; } = RandomNumberGenerator.GetHexString(32, true);

    public string NonceHash => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(Nonce)));

    /// <summary>Waits for the browser's code, and sends the browser on to a final page. Null if the player or the service has refused.</summary>
    public async Task<string?> WaitForCode(Uri farewell, CancellationToken end)
    {
        while (true)
        {
            using var visitor = await door.AcceptTcpClientAsync(end);
            if (await Read(visitor, farewell, end) is not { } words)
                continue;
            if (words.StartsWith("code=", StringComparison.Ordinal))
                return words["code=".Length..];
            if (words.StartsWith("refused", StringComparison.Ordinal))
                return null;
        }
    }

    public void Dispose() => door.Dispose();

    /// <summary>Reads a request, and returns its query string. Other requests, such as for an icon, get a 404 and return null.</summary>
    private static async Task<string?> Read(TcpClient visitor, Uri farewell, CancellationToken end)
    {
        using var patience = CancellationTokenSource.CreateLinkedTokenSource(end);
        patience.CancelAfter(RequestTimeout);
        try
        {
            await using var stream = visitor.GetStream();
            var request = new byte[LongestRequest];
            var length = 0;
            // Read the whole request: if any of it is left unread, the browser gets no answer.
            while (
                length < request.Length
                && !request.AsSpan(0, length).EndsWith("\r\n\r\n"u8)
                && await stream.ReadAsync(request.AsMemory(length), patience.Token) is > 0 and var read
            )
                length += read;
            var line = Encoding.ASCII.GetString(request, 0, length).Split('\n')[0].Split(' ');
            var words = line is ["GET", ['/', '?', .. var rest], ..] ? rest : null;
            var answer = words is null ? "HTTP/1.1 404 Not Found" : $"HTTP/1.1 302 Found\r\nLocation: {farewell}";
            await stream.WriteAsync(Encoding.ASCII.GetBytes($"{answer}\r\nContent-Length: 0\r\nConnection: close\r\n\r\n"), patience.Token);
            return words;
        }
        catch (Exception exception) when (exception is IOException || (exception is OperationCanceledException && !end.IsCancellationRequested))
        {
            return null;
        }
    }
}
