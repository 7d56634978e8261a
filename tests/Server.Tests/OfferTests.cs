using System.Text.Json;
using Gridwise.Server.Commands;
using Gridwise.Server.Running;
using Gridwise.Server.Tests.Stage;
using Microsoft.Extensions.DependencyInjection;

namespace Gridwise.Server.Tests;

public sealed class OfferTests
{
    [Theory]
    [InlineData("pay 12 COIN.250 --Folder X", "pay 12 COIN.250", "--Folder X")]
    [InlineData("--Folder X --Urls=http://*:80 pay 12 COIN.250", "pay 12 COIN.250", "--Folder X --Urls=http://*:80")]
    [InlineData("--Folder X", "", "--Folder X")]
    public void Settings_can_stand_before_a_command(string line, string command, string settings)
    {
        var read = ServerCommands.Read(line.Split(' '));
        Assert.Equal((command, settings), (string.Join(' ', read.Words), string.Join(' ', read.Settings)));
    }

    /// <summary>A single unreadable answer would keep the publisher from reading all the others.</summary>
    [Fact]
    public async Task Only_answers_that_a_publisher_can_read_are_kept_and_they_come_along()
    {
        await using var server = await TestServer.Start();
        var home = server.NewGame("home");
        await home.SignInDevice();
        foreach (
            var text in new[]
            {
                "",
                "null",
                "no JSON",
                "[]",
                """{"a":5}""",
                """{"a":null}""",
                """{"a":{}}""",
                """{"a":"\u0000"}""",
                """{"\u0000":"a"}""",
                """{"a":"\u001b[2J"}""",
                """{"a":"\u0000","a":"b"}""",
                """{"a":"\ud800"}""",
                $$"""{"a":"{{new string('x', 100_000)}}"}""",
                JsonSerializer.Serialize(Enumerable.Range(0, 1000).ToDictionary(static i => $"{i}", static _ => "")),
            }
        )
            await DocumentTests.Refuses("InvalidDocument", () => home.Write([new("Answers/wishes", text, 10)], default));
        await home.Write([new("Answers/wishes", """{"a":"b"}""", 10)], default);
        var (key, computer) = (home.DeviceKey, home.Current!.Id);
        await home.Register("anna@example.org", "secret1", "Anna");
        await home.Call("SignedInUserOnNewDevice", key!, default);
        Assert.Equal("Answers/wishes", Assert.Single((await home.ReadPost(0, default))!.Documents).Path);
        // A payment to the computer's own account goes to the player's account.
        await using var scope = server.Services.CreateAsyncScope();
        await new PayCommand().Run([computer, "50"], scope.ServiceProvider, TextWriter.Null);
        Assert.Equal(2, (await home.ReadPost(0, default))!.Documents.Count);
    }

    [Fact]
    public async Task Only_sensible_amounts_are_paid()
    {
        await using var server = await TestServer.Start();
        var anna = await server.NewPlayer();
        await using var scope = server.Services.CreateAsyncScope();
        foreach (
            var amount in new[]
            {
                "-5",
                "0",
                "2000000000",
                "99999999999",
                "COIN.-5",
                "COIN.10001",
                "FH.30",
                "RESTORE.A",
                "",
                "much",
                """{"addCoins":5,"unlockIssues":[94]}""",
            }
        )
            await Assert.ThrowsAsync<RefusedException>(() => Pay(anna.Current!.Id, amount));
        await Assert.ThrowsAsync<RefusedException>(() => Pay("nobody", "50"));
        await Pay(anna.Current!.Id, "50");
        Assert.Equal("""{"addCoins":0,"addTokens":50,"bonusCards":[],"payment":true}""", Assert.Single((await anna.ReadPost(0, default))!.Documents).Text);

        Task Pay(string account, string amount) => new PayCommand().Run([account, amount], scope.ServiceProvider, TextWriter.Null);
    }
}
