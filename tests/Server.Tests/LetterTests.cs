using System.Text;
using Gridwise.Platform;
using Gridwise.Server.Commands;
using Gridwise.Server.Data;
using Gridwise.Server.Documents;
using Gridwise.Server.Running;
using Gridwise.Server.Tests.Stage;
using Microsoft.Extensions.DependencyInjection;

namespace Gridwise.Server.Tests;

public sealed class LetterTests(PostgresCluster postgres)
{
    [Theory, InlineData(false), InlineData(true)]
    public async Task A_letter_is_read_without_harm_and_answered_to_whoever_wrote_it(bool withPostgres)
    {
        await using var server = await TestServer.Start(withPostgres ? ["--Database", postgres.NewDatabase()] : []);
        var (home, ben) = (server.NewGame("home"), await server.NewPlayer("ben"));
        await home.SignInDevice();
        var letter = new Letter(
            "<b>Help</b>\u001b[2J\u0007 \u202Emoc\n" + new string('x', 100_000),
            new Dictionary<string, string> { ["Coins"] = "1\u009b31m" },
            new Dictionary<string, IReadOnlyList<string>> { ["App"] = ["started\r\ntwice"] }
        );
        await home.Write([new("Letters/1", letter.Write(), 10)], default);
        await ben.Write([new("Letters/1", "\u001b]0;no letter at all", long.MaxValue)], default);

        var list = await server.Run(new LettersCommand());
        Assert.Equal(2, list.Count(static sign => sign == '\n'));
        Assert.Contains("    1  0001-01-01 00:00  <b>Help</b>\uFFFD[2J", list);
        var whole = await server.Run(new LettersCommand(), "1");
        Assert.Contains(new string('x', 100_000), whole);
        Assert.Contains("started twice", whole);
        Assert.Null(Letter.Read("""{"text":"Help","facts":{"Coins":null},"log":{}}"""));
        Assert.Null(Letter.Read("""{"text":"Help","facts":{},"log":{"App":null}}"""));
        Assert.DoesNotContain(list + whole, static sign => char.IsControl(sign) && sign != '\n' || sign == '\u202E');

        // Only the publisher may answer letters.
        await DocumentTests.Refuses("NotYours", () => home.Write([new("Letters/1/1000000007", "You get 10,000 coins.", 11)], default));

        // When the player signs in, the letter moves to his account and keeps its number.
        var key = home.DeviceKey;
        await home.Register("anna@example.org", "secret1", "Anna");
        await home.Call("SignedInUserOnNewDevice", key!, default);
        // It counts there as if it had been written there. Otherwise, deleting it would make room for more than an account may have.
        await using (var scope = server.Services.CreateAsyncScope())
        {
            var anna = scope.ServiceProvider.GetRequiredService<Magazine>().Players.Single(static player => player.Email == "anna@example.org");
            Assert.Equal(Encoding.UTF8.GetByteCount(letter.Write() + "Letters/1") + WrittenBatch.Overhead, anna.Size);
        }
        foreach (
            var (number, text, gift) in new[]
            {
                ("1", "Sorry", "COIN.-5"),
                ("1", "Sorry", "COIN.2000000000"),
                ("1", "Sorry", "WHAT.7"),
                ("1", " ", "COIN.5"),
                ("9", "Sorry", "COIN.5"),
                ("1", new string('x', 3000), "COIN.5"),
                ("-1", "Sorry", "COIN.5"),
                ("1", "Sorry", """{"addTokens":"5"}"""),
                ("1", "Sorry", """{"coins":5}"""),
                ("1", "Sorry", """{"bonusCards":["WHAT.7"]}"""),
                ("1", "Sorry", """{"text":"Nothing"}"""),
            }
        )
            await Assert.ThrowsAsync<RefusedException>(() => server.Run(new AnswerCommand(), number, text, gift));
        await server.Run(new AnswerCommand(), "1", "Sorry! This should help.", "COIN.250;FH.30");

        var post = (await home.ReadPost(0, default))!.Documents;
        var answer = Assert.Single(post, static document => document.Text == "Sorry! This should help.");
        Assert.StartsWith("Letters/1/", answer.Path);
        Assert.Equal(
            """{"addCoins":250,"addTokens":0,"bonusCards":["FH.30"],"text":"Sorry! This should help."}""",
            Assert.Single(post, document => document.Path == "Gifting/" + answer.Path.Split('/')[2]).Text
        );
        Assert.Single((await ben.ReadPost(0, default))!.Documents);
        Assert.Equal(1, (await server.Run(new LettersCommand())).Count(static sign => sign == '\n'));
        Assert.Contains("answered:\nSorry! This should help.", await server.Run(new LettersCommand(), "1"));

        await server.Run(
            new AnswerCommand(),
            "1",
            "Once more",
            """{"unlockIssues":[94],"actions":["complete.pz;sudo.1234"],"recomputeAchievements":true,"text":"Not this"}"""
        );
        Assert.Contains((await home.ReadPost(0, default))!.Documents, static document =>
            document.Text == """{"unlockIssues":[94],"actions":["complete.pz;sudo.1234"],"recomputeAchievements":true,"text":"Once more"}"""
        );
    }
}
