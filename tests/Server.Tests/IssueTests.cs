using Gridwise.Platform.Server;
using Gridwise.Server.Data;
using Gridwise.Server.Tests.Stage;
using Microsoft.Data.Sqlite;
using Microsoft.EntityFrameworkCore;
using Microsoft.Extensions.DependencyInjection;

namespace Gridwise.Server.Tests;

public sealed class IssueTests(PostgresCluster postgres)
{
    [Theory, InlineData(false), InlineData(true)]
    public async Task The_first_whole_issue_stays_and_is_kept_once_for_all(bool withPostgres)
    {
        await using var server = await TestServer.Start(withPostgres ? ["--Database", postgres.NewDatabase()] : []);
        var (anna, ben) = (Open(await server.NewPlayer()), Open(await server.NewPlayer("ben")));
        var (issue, arrived) = (Write("202612.db", "first"), Path.Combine(server.Folder, "arrived.db"));
        var damaged = Write("202701.db", new string('x', 100_000));
        using (var file = File.OpenWrite(damaged))
            file.SetLength(file.Length / 2);

        Assert.False(await anna.Offer(damaged, default));
        Assert.True(await anna.Offer(issue, default));
        Assert.True(await ben.Offer(issue, default));
        File.Delete(issue);
        Assert.True(await anna.Offer(Write("202612.db", "second"), default));

        Assert.Equal(["202612.db"], await anna.Names(default));
        Assert.True(await anna.Fetch("202612.db", arrived, default));
        Assert.Equal("first", Read(arrived));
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
            using var connection = Connect(path);
            using var command = connection.CreateCommand();
            command.CommandText = $"CREATE TABLE Page AS SELECT '{text}' AS Text";
            command.ExecuteNonQuery();
            return path;
        }
    }

    [Theory]
    [InlineData("CREATE TABLE Page (Text, Size GENERATED ALWAYS AS (length(hex(zeroblob(1000)))))")]
    [InlineData("CREATE VIEW Page AS SELECT 1 AS Text")]
    [InlineData("CREATE VIRTUAL TABLE Page USING fts5(Text)")]
    public async Task Nothing_that_a_file_wants_worked_out_is_taken(string content)
    {
        await using var server = await TestServer.Start();
        var path = Path.Combine(server.Folder, "202612.db");
        using (var connection = Connect(path))
        {
            using var command = connection.CreateCommand();
            command.CommandText = content;
            command.ExecuteNonQuery();
        }
        Assert.False(await Open(await server.NewPlayer()).Offer(path, default));
    }

    [Fact]
    public async Task A_computer_by_itself_keeps_its_issues_at_home()
    {
        await using var server = await TestServer.Start();
        var game = server.NewGame();
        await game.SignInDevice();
        var path = Path.Combine(server.Folder, "202612.db");
        using (Connect(path))
            Assert.False(await Open(game).Offer(path, default));
    }

    private static ServerFiles Open(ServerConnection game) => new(game, static (from, to) => File.Copy(from, to), static _ => { });

    private static string? Read(string path)
    {
        using var connection = Connect(path);
        using var command = connection.CreateCommand();
        command.CommandText = "SELECT Text FROM Page";
        return (string?)command.ExecuteScalar();
    }

    private static SqliteConnection Connect(string path)
    {
        var connection = new SqliteConnection($"Data Source={path};Pooling=False");
        connection.Open();
        return connection;
    }
}
