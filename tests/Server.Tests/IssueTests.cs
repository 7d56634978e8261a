using Gridwise.Platform.Server;
using Gridwise.Server.Data;
using Gridwise.Server.Tests.Stage;
using Microsoft.EntityFrameworkCore;
using Microsoft.Extensions.DependencyInjection;

namespace Gridwise.Server.Tests;

public sealed class IssueTests(PostgresCluster postgres)
{
    [Theory, InlineData(false), InlineData(true)]
    public async Task The_first_file_of_an_issue_stays_and_is_kept_once_for_all(bool withPostgres)
    {
        await using var server = await TestServer.Start(withPostgres ? ["--Database", postgres.NewDatabase()] : []);
        var (anna, ben) = (Open(await server.NewPlayer()), Open(await server.NewPlayer("ben")));
        var (issue, arrived) = (Write("202612.db", "first"), Path.Combine(server.Folder, "arrived.db"));

        Assert.True(await anna.Offer(issue, default));
        Assert.True(await ben.Offer(issue, default));
        File.Delete(issue);
        Assert.True(await anna.Offer(Write("202612.db", "second"), default));

        Assert.Equal(["202612.db"], await anna.Names(default));
        Assert.True(await anna.Fetch("202612.db", arrived, default));
        Assert.Equal("first", File.ReadAllText(arrived));
        Assert.False(await ben.Fetch("202701.db", arrived, default));
        await using var scope = server.Services.CreateAsyncScope();
        var magazine = scope.ServiceProvider.GetRequiredService<Magazine>();
        Assert.Equal(1, await magazine.Files.CountAsync());

        // Small files could have any number of names otherwise.
        var kept = await magazine.Issues.FirstAsync();
        magazine.Issues.AddRange(
            Enumerable
                .Range(0, 1_999)
                .Select(copy => new BegunIssue
                {
                    Owner = kept.Owner,
                    Name = $"{copy}",
                    Hash = kept.Hash,
                })
        );
        await magazine.SaveChangesAsync();
        var next = Write("202702.db", "third");
        Assert.NotEqual(await anna.Offer(next, default), await ben.Offer(next, default));

        string Write(string name, string text)
        {
            var path = Path.Combine(server.Folder, name);
            File.WriteAllText(path, text);
            return path;
        }
    }

    [Fact]
    public async Task A_computer_by_itself_keeps_its_issues_at_home()
    {
        await using var server = await TestServer.Start();
        var game = server.NewGame();
        await game.SignInDevice();
        var path = Path.Combine(server.Folder, "202612.db");
        File.WriteAllText(path, "first");
        Assert.False(await Open(game).Offer(path, default));
    }

    private static ServerFiles Open(ServerConnection game) => new(game, static (from, to) => File.Copy(from, to), static _ => { });
}
