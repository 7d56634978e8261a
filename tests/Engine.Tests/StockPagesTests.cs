using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Gridwise.Engine.Testing;

namespace Gridwise.Engine.Tests;

public sealed class StockPagesTests
{
    [Fact]
    public async Task Of_an_answer_without_end_only_the_beginning_is_fetched()
    {
        using var server = new TcpListener(IPAddress.Loopback, 0);
        server.Start();
        var sending = Send(server, 1L << 30);
        var answer = await WebRequestControlPanel.Get($"http://{server.LocalEndpoint}/", TestContext.Current.CancellationToken);
        Assert.Equal((200, 1 << 20), (answer.Code, answer.Text.Length));
        Assert.InRange(await sending, 1 << 20, 1 << 28);

        Assert.Null((await WebRequestControlPanel.Get("file:///etc/hosts", TestContext.Current.CancellationToken)).Code);
        Assert.Null((await WebRequestControlPanel.Get("no address", TestContext.Current.CancellationToken)).Code);
    }

    [Fact]
    public void A_folder_with_ten_thousand_files_is_looked_through_while_they_go()
    {
        using var driver = new Driver();
        var folder = Directory.CreateDirectory(Path.Combine(driver.Folder, "many")).FullName;
        for (var i = 0; i < 10_000; i++)
            File.WriteAllText(Path.Combine(folder, $"{i}.png"), "no picture");
        var files = new PersistentDataControlPanel(driver.World);
        driver.World.Developer.Add("Files", files.Draw);
        driver.World.Developer.Page = "Files";
        driver.World.Developer.Visible = true;
        files.Open(folder);
        driver.StepUntil(() => files.Folder == folder);
        var clock = Stopwatch.StartNew();
        driver.Step(60);
        Assert.InRange(clock.Elapsed.TotalSeconds, 0, 5);

        Directory.Delete(folder, true);
        driver.Step();
        files.Open(folder);
        driver.Step(60);
        driver.AssertNoErrors();
    }

    /// <summary>Answers a request with this many bytes, and returns how many were received.</summary>
    private static async Task<long> Send(TcpListener server, long length)
    {
        using var client = await server.AcceptTcpClientAsync();
        var (stream, piece, sent) = (client.GetStream(), new byte[1 << 16], 0L);
        _ = await stream.ReadAsync(piece);
        try
        {
            await stream.WriteAsync(System.Text.Encoding.ASCII.GetBytes($"HTTP/1.1 200 OK\r\nContent-Length: {length}\r\n\r\n"));
            piece.AsSpan().Fill((byte)'a');
            for (; sent < length; sent += piece.Length)
                await stream.WriteAsync(piece);
        }
        catch (IOException)
        {
            // The client has stopped reading.
        }
        return sent;
    }
}
