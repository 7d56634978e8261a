using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using Gridwise.Platform;
using Gridwise.Platform.Server;
using Gridwise.Server.Tests.Stage;

namespace Gridwise.Server.Tests;

/// <summary>Whatever else answers at the server's address must change nothing, and is logged once.</summary>
public sealed class ImpostorTests
{
    private static readonly Dictionary<string, (Func<Stream, Task> Behaviour, string Told)> Impostors = new()
    {
        ["a hotel's sign-in page"] = (Impostor.Says("200 OK", "<html>Welcome to our hotel</html>"), "Something else answers"),
        ["a way elsewhere"] = (Impostor.Says("302 Found", "", more: "Location: https://example.org/\r\n"), "302"),
        ["other JSON"] = (Impostor.Says("200 OK", """{"notices/device_all":["a"],"accessToken":7,"version":"x"}"""), "Something else answers"),
        ["nothing in it"] = (Impostor.Says("200 OK", "null"), "Something else answers"),
        ["a broken proxy"] = (Impostor.Says("502 Bad Gateway", "<html>"), "502"),
        ["an answer that is cut short"] = (Impostor.Says("200 OK", "{\"notices", 500), "ended prematurely"),
        ["an answer without an end"] = (Endless, "too large"),
        ["silence"] = (static _ => Task.Delay(TimeSpan.FromSeconds(20)), "in time"),
    };

    public static TheoryData<string> Names => [.. Impostors.Keys];

    [Theory, MemberData(nameof(Names))]
    public async Task Nothing_changes(string name)
    {
        var (behaviour, expected) = Impostors[name];
        using var impostor = new Impostor(behaviour);
        var (folder, told) = (Directory.CreateTempSubdirectory("gridwise-server").FullName, new HashSet<string>());
        var patience = name == "silence" ? TimeSpan.FromSeconds(1) : TestServer.LongEnough;
        using (
            var game = TestServer.Connect(
                impostor.Address,
                folder,
                text =>
                {
                    lock (told)
                        told.Add(text);
                },
                patience
            )
        )
        {
            Assert.True((await Assert.ThrowsAsync<ServerException>(game.SignInDevice)).OutOfReach);
            Assert.Null(game.Current);
            var publisher = new ServerPublisher(game) { Interval = TimeSpan.Zero };
            for (var i = 0; i < 2; i++)
                Assert.Null(await publisher.News("notices/device_all", default));
            if (name is "an answer that is cut short" or "silence")
            {
                var file = Path.Combine(folder, "94.db");
                Assert.False(await publisher.Fetch("PuzzleData/94.db", file, default));
                Assert.False(File.Exists(file));
            }
        }
        Assert.Contains(expected, Assert.Single(told));
        Directory.Delete(folder, true);
    }

    /// <summary>The connection can break at any moment of a call, so the test makes many calls.</summary>
    [Fact]
    public async Task A_server_that_goes_while_it_is_called_is_out_of_reach()
    {
        using var door = new TcpListener(IPAddress.Loopback, 0);
        door.Start();
        var closing = Task.Factory.StartNew(
            () =>
            {
                try
                {
                    while (true)
                        door.AcceptSocket().Close(0);
                }
                catch (Exception problem) when (problem is SocketException or InvalidOperationException)
                {
                    // The test has ended.
                }
            },
            TaskCreationOptions.LongRunning
        );
        var folder = Directory.CreateTempSubdirectory("gridwise-server").FullName;
        using (var game = TestServer.Connect($"http://{door.LocalEndpoint}", folder, static _ => { }))
            for (var i = 0; i < 2000; i++)
                Assert.True((await Assert.ThrowsAsync<ServerException>(game.SignInDevice)).OutOfReach);
        door.Stop();
        await closing;
        Directory.Delete(folder, true);
    }

    [Fact]
    public async Task A_server_with_another_certificate_is_told_nothing()
    {
        await using var server = await TestServer.Start("--Urls", "https://127.0.0.1:0");
        var told = new List<string>();
        Assert.Equal(Account.Device, (await server.NewGame().SignInDevice()).Provider);
        foreach (var address in new[] { server.Address[..^1] + (server.Address[^1] == '0' ? '1' : '0'), server.Address.Split('#')[0] })
        {
            using var game = TestServer.Connect(address, Path.Combine(server.Folder, "other"), told.Add);
            Assert.True((await Assert.ThrowsAsync<ServerException>(game.SignInDevice)).OutOfReach);
        }
        // A publisher whose certificate has expired, or who has lost the server's own one, finds the reason in the log.
        Assert.Contains("fingerprint", told[0]);
        Assert.Contains(nameof(SslPolicyErrors.RemoteCertificateNameMismatch), told[1]);
    }

    [Theory]
    [InlineData("https://magazine.example.org", true)]
    [InlineData("http://127.0.0.1:5080", true)]
    [InlineData("http://magazine.example.org", false)]
    [InlineData("ftp://magazine.example.org", false)]
    [InlineData("https://user:password@magazine.example.org", false)]
    [InlineData("https://192.168.1.5:5443#12AB", false)]
    [InlineData("magazine.example.org", false)]
    public void Passwords_cross_no_network_in_the_clear(string text, bool good) => Assert.Equal(good, ServerAddress.TryParse(text, out _));

    private static async Task Endless(Stream stream)
    {
        await Impostor.Write(stream, "HTTP/1.1 200 OK\r\nConnection: close\r\n\r\n\"");
        var piece = new string('x', 1 << 20);
        for (var i = 0; i < 1024; i++)
            await Impostor.Write(stream, piece);
    }
}
