using Gridwise.Platform;
using Gridwise.Server.Documents;
using Gridwise.Server.Tests.Stage;
using Microsoft.Extensions.DependencyInjection;

namespace Gridwise.Server.Tests;

public sealed class DocumentTests(PostgresCluster postgres)
{
    [Theory, InlineData(false), InlineData(true)]
    public async Task No_reader_misses_what_is_written_through_another_process(bool withPostgres)
    {
        const int writers = 4;
        const int batches = 60;
        string[] database = withPostgres ? ["--Database", postgres.NewDatabase()] : [];
        await using var first = await TestServer.Start(database);
        await using var second = await TestServer.Start(withPostgres ? database : ["--Folder", first.Folder]);
        using var reader = await first.NewPlayer();
        var writing = Enumerable
            .Range(0, writers)
            .Select(async writer =>
            {
                using var game = (writer % 2 == 0 ? first : second).NewGame();
                await game.SignIn("anna@example.org", "secret1");
                for (var batch = 0; batch < batches; batch++)
                    await game.Write([new($"Save/{writer}/{batch}", "here", batch), new($"Count/{writer}", $"{batch}", batch)], default);
            })
            .ToList();

        var (seen, version) = (new Dictionary<string, string?>(), 0L);
        for (var done = false; !done; )
        {
            done = writing.TrueForAll(static task => task.IsCompleted);
            if (await reader.Read(version, default) is not { } changes)
                continue;
            version = changes.Version;
            foreach (var document in changes.Documents)
                seen[document.Path] = document.Text;
        }

        await Task.WhenAll(writing);
        Assert.Equal(writers * (batches + 1), seen.Count);
        Assert.All(Enumerable.Range(0, writers), writer => Assert.Equal($"{batches - 1}", seen[$"Count/{writer}"]));
    }

    [Theory, InlineData(false), InlineData(true)]
    public async Task Several_processes_can_begin_at_once_on_an_empty_database(bool withPostgres)
    {
        var folder = Directory.CreateTempSubdirectory("gridwise-server").FullName;
        string[] database = withPostgres ? ["--Database", postgres.NewDatabase()] : ["--Folder", folder];
        foreach (var server in await Task.WhenAll(Enumerable.Range(0, 4).Select(_ => Task.Run(() => TestServer.Start(database)))))
        {
            await server.NewGame().SignInDevice();
            await server.DisposeAsync();
        }
        Directory.Delete(folder, true);
    }

    [Theory, InlineData(false), InlineData(true)]
    public async Task A_batch_counts_as_a_whole_and_the_latest_word_holds(bool withPostgres)
    {
        await using var server = await TestServer.Start(withPostgres ? ["--Database", postgres.NewDatabase()] : []);
        var game = await server.NewPlayer();
        await game.Write([new("A", "new", 20), new("B", "here", 20)], default);

        await game.Write([new("A", "old", 10), new("B", null, 30), new("C", null, 30)], default);
        await Refuses("TooLarge", () => game.Write([new("A", "newer", 40), new("D", new string('x', (1 << 20) + 1), 40)], default));
        await Refuses("NotYours", () => game.Write([new("A", "newer", 40), new("Gifting/1", "{}", 40)], default));
        await Refuses("InvalidDocument", () => game.Write([new("A", "zero \0", 40)], default));

        var all = (await game.Read(0, default))!;
        Assert.Equal([new("A", "new", 20), new("B", null, 30)], all.Documents.OrderBy(static document => document.Path));
        Assert.Null(await game.Read(all.Version, default));
        // The server's database was restored from an earlier day.
        Assert.True(await game.Read(all.Version + 9, default) is { SetBack: true, Documents.Count: 2 });
    }

    [Theory, InlineData(false), InlineData(true)]
    public async Task A_long_save_comes_packed_unless_the_server_is_an_earlier_one(bool isEarlier)
    {
        await using var server = await TestServer.Start();
        server.IsEarlier = isEarlier;
        var (game, text) = (await server.NewPlayer(), string.Concat(Enumerable.Range(0, 20_000).Select(static line => $"{line}\"é😀\\")));

        await game.Write([new("Devices/desk/Transactions", text, 1)], default);

        Assert.Equal(text, Assert.Single((await game.Read(0, default))!.Documents).Text);
        Assert.Equal(isEarlier ? 0 : 1, server.PackedVisits);
    }

    [Fact]
    public async Task An_account_is_full_until_something_is_taken_away()
    {
        await using var server = await TestServer.Start();
        var game = server.NewGame();
        await game.SignInDevice();
        var text = new string('é', 1 << 19);
        for (var i = 0; i < 4; i++)
            await game.Write([new($"{i}", text, 1)], default);

        await Refuses("AccountFull", () => game.Write([new("4", text, 1)], default));
        await game.Write([new("3", null, 2)], default);
        await game.Write([new("4", text, 1)], default);
    }

    [Fact]
    public async Task A_gift_reaches_its_player_alone_and_can_be_taken_once()
    {
        await using var server = await TestServer.Start();
        var (anna, ben) = (await server.NewPlayer(), await server.NewPlayer("ben"));
        await using (var scope = server.Services.CreateAsyncScope())
            await scope.ServiceProvider.GetRequiredService<Gifts>().Give(anna.Current!.Id, "COIN.250;TOKEN.5;FH.30");

        Assert.Empty((await ben.Read(-1, default))!.Documents);
        var gift = Assert.Single((await anna.Read(0, default))!.Documents);
        Assert.Equal("""{"addCoins":250,"addTokens":5,"bonusCards":["FH.30"]}""", gift.Text);
        await anna.Write([gift with { Text = null, Written = gift.Written + 1 }], default);
        Assert.Null(Assert.Single((await anna.Read(0, default))!.Documents).Text);
    }

    internal static async Task Refuses(string reason, Func<Task> call) => Assert.Equal(reason, (await Assert.ThrowsAsync<ServerException>(call)).Reason);
}
