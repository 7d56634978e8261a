using Gridwise.Platform;
using Gridwise.Server.Data;
using Gridwise.Server.Tests.Stage;
using Microsoft.EntityFrameworkCore;
using Microsoft.Extensions.DependencyInjection;

namespace Gridwise.Server.Tests;

public sealed class KillTests(PostgresCluster postgres)
{
    [Theory, InlineData(false), InlineData(true)]
    public async Task A_server_that_is_killed_keeps_whole_batches_and_all_that_it_has_confirmed(bool withPostgres)
    {
        const int texts = 50;
        var folder = Directory.CreateTempSubdirectory("gridwise-server").FullName;
        var (address, database) = ($"http://127.0.0.1:{FreePort.Find()}", withPostgres ? postgres.NewDatabase() : null);
        using var game = TestServer.Connect(address, Path.Combine(folder, "game"), static _ => { });
        var confirmed = 0;
        for (var life = 0; life < 3; life++)
        {
            using var server = await ServerProcess.Start(address, folder, database);
            if (life == 0)
                await game.SignInDevice();
            if (await game.Read(0, default) is { } changes)
            {
                Assert.Equal(texts, changes.Documents.Count);
                Assert.InRange(int.Parse(Assert.Single(changes.Documents.Select(static document => document.Text).Distinct())!), confirmed, confirmed + 1);
            }
            Task? kill = null;
            try
            {
                while (true)
                {
                    var next = confirmed + 1;
                    await game.Write([.. Enumerable.Range(0, texts).Select(text => new Document($"Save/{text}", $"{next}", next))], default);
                    confirmed = next;
                    kill ??= Task.Delay(100 + life * 37).ContinueWith(_ => server.Kill(), TaskScheduler.Default);
                }
            }
            catch (ServerException problem) when (problem.OutOfReach)
            {
                await kill!;
            }
            await server.WaitForExitAsync();
        }
        Assert.NotEqual(0, confirmed);
        Directory.Delete(folder, true);
    }

    [Fact]
    public async Task A_game_that_is_killed_while_it_signs_in_finds_its_account_again()
    {
        await using var server = await TestServer.Start();
        for (var i = 0; i < 10; i++)
        {
            var dying = server.NewGame("home");
            var signing = dying.SignInDevice();
            await Task.Delay(i * 2);
            dying.Dispose();
            await Task.WhenAny(signing);
        }
        var account = await server.NewGame("home").SignInDevice();
        await using var scope = server.Services.CreateAsyncScope();
        Assert.Equal(account.Id, (await scope.ServiceProvider.GetRequiredService<Magazine>().Players.SingleAsync()).Id);
    }
}
