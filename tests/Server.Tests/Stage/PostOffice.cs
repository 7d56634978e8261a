using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Text.RegularExpressions;

namespace Gridwise.Server.Tests.Stage;

/// <summary>Simulates a mail server, and keeps the mails it receives.</summary>
internal sealed partial class PostOffice : IDisposable
{
    private readonly TcpListener door = new(IPAddress.Loopback, 0);

    public PostOffice()
    {
        door.Start();
        _ = Open();
    }

    public string Address => $"smtp://127.0.0.1:{((IPEndPoint)door.LocalEndpoint).Port}";

    public List<string> Mails { get; } = [];

    /// <summary>Whether it refuses every mail.</summary>
    public bool Refuses { get; set; }

    /// <summary>The settings for a server that sends its mails here.</summary>
    /// <param name="address">The server's own address.</param>
    public string[] SettingsFor(string address) => ["--Urls", address, "--PublicAddress", address, "--Mail", Address, "--MailFrom", "magazine@example.org"];

    /// <summary>Returns the link in a mail, which must lead to this page.</summary>
    public Uri FindLink(int mail, string page)
    {
        var link = Link().Match(Mails[mail].Replace("=\r\n", "").Replace("=3D", "=")).Value;
        Assert.StartsWith(page, link);
        return new Uri(link);
    }

    public void Dispose() => door.Dispose();

    private async Task Open()
    {
        while (true)
        {
            using var visitor = await door.AcceptTcpClientAsync();
            using var reader = new StreamReader(visitor.GetStream());
            await using var writer = new StreamWriter(visitor.GetStream()) { AutoFlush = true, NewLine = "\r\n" };
            await writer.WriteLineAsync("220 here");
            for (var line = await reader.ReadLineAsync(); line is not null; line = await reader.ReadLineAsync())
            {
                if (line == "DATA")
                {
                    await writer.WriteLineAsync("354 go on");
                    var mail = new StringBuilder();
                    while (await reader.ReadLineAsync() is { } text && text != ".")
                        mail.Append(text).Append("\r\n");
                    Mails.Add(mail.ToString());
                }
                await writer.WriteLineAsync(
                    line == "QUIT" ? "221 bye"
                    : Refuses ? "451 not now"
                    : "250 ok"
                );
            }
        }
    }

    [GeneratedRegex(@"http://\S+")]
    private static partial Regex Link();
}
