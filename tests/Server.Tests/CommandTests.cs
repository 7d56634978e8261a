using Gridwise.Server.Commands;
using Gridwise.Server.Data;
using Gridwise.Server.Running;
using Gridwise.Server.Tests.Stage;
using Microsoft.EntityFrameworkCore;
using Microsoft.Extensions.DependencyInjection;

namespace Gridwise.Server.Tests;

public sealed class CommandTests(PostgresCluster postgres)
{
    [Theory, InlineData(false), InlineData(true)]
    public async Task A_command_is_for_the_server_that_is_meant_and_disturbs_nobody_who_plays(bool withPostgres)
    {
        string[] database = withPostgres ? ["--Database", postgres.NewDatabase()] : [];
        await using var server = await TestServer.Start(database);
        var elsewhere = Path.Combine(server.Folder, "elsewhere");
        Assert.Equal(
            1,
            await ServerCommands.Run("letters", [], withPostgres ? ["--Folder", server.Folder, "--Database", postgres.NewDatabase()] : ["--Folder", elsewhere])
        );
        Assert.False(Directory.Exists(elsewhere));

        var game = await server.NewPlayer();
        await game.Write([new("Devices/desk/1", "text", 1)], default);
        var known = (await game.Read(0, default))!.Version;
        Assert.Equal(0, await ServerCommands.Run("gift", [game.Current!.Id, "COIN.5"], ["--Folder", server.Folder, .. database]));

        Assert.True(await game.Read(known, default) is { SetBack: false, Documents.Count: 1 });
        await game.Write([new("Devices/desk/1", "text", 2)], default, known);
    }

    /// <summary>The server starts after the command, and must still notice that the database was set back.</summary>
    [Fact]
    public async Task A_gift_hides_from_nobody_that_the_database_was_set_back()
    {
        await using var server = await TestServer.Start();
        var (desk, lap) = (await server.NewPlayer(), server.NewGame());
        await lap.SignIn("anna@example.org", "secret1");
        await desk.Write([new("Devices/desk/1", "early", 1)], default);
        var copied = (await desk.Read(0, default))!.Version;
        await desk.Write([new("Devices/desk/1", "late", 2)], default);
        var known = (await lap.Read(0, default))!.Version;
        await using (var scope = server.Services.CreateAsyncScope())
        {
            var magazine = scope.ServiceProvider.GetRequiredService<Magazine>();
            await magazine.Players.ExecuteUpdateAsync(set => set.SetProperty(static player => player.Version, copied));
            await magazine.Documents.ExecuteUpdateAsync(set => set.SetProperty(static document => document.Version, copied));
        }

        Assert.Equal(0, await ServerCommands.Run("gift", [desk.Current!.Id, "COIN.5"], ["--Folder", server.Folder]));
        await Databases.Prepare(server.Services, server.Services.GetRequiredService<ServerSettings>(), false);
        await desk.Write([new("Devices/desk/2", "new", 3)], default);

        Assert.True(await lap.Read(known, default) is { SetBack: true, Documents.Count: 3 });
    }

    /// <summary>A player who has lost the password can only write from a game that isn't signed in, so the letter has another account's number.</summary>
    [Fact]
    public async Task Who_has_lost_the_password_can_register_again_after_the_publisher_has_deleted_the_account()
    {
        await using var server = await TestServer.Start();
        await server.NewPlayer();
        var game = server.NewGame();
        await server.Run(new ForgetCommand(), "Anna@example.org");
        Assert.Equal("anna@example.org", (await game.Register("anna@example.org", "secret2", "Anna")).Email);
    }
}
