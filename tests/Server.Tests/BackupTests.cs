using Gridwise.Platform;
using Gridwise.Platform.Server;
using Gridwise.Server.Commands;
using Gridwise.Server.Documents;
using Gridwise.Server.Running;
using Gridwise.Server.Tests.Stage;
using Microsoft.Extensions.DependencyInjection;

namespace Gridwise.Server.Tests;

public sealed class BackupTests(PostgresCluster postgres)
{
    private static readonly TimeSpan Day = TimeSpan.FromDays(1);

    [Theory, InlineData(false), InlineData(true)]
    public async Task A_gift_brings_back_its_players_save_of_one_of_the_last_five_days_of_play(bool withPostgres)
    {
        await using var server = await TestServer.Start(withPostgres ? ["--Database", postgres.NewDatabase()] : []);
        var (anna, ben) = (await server.NewPlayer(), await server.NewPlayer("ben"));
        for (var day = 1; day <= 8; day++)
        {
            // The player saves several times a day; the backup holds the day's last state.
            foreach (var coins in new[] { 0, day })
                await anna.Write(
                    [new("Devices/desk/Wallet", $$$"""{"Wallet":{"Coins":{{{coins}}},"Tokens":"\u001b[2J"}}""", 10 * day + coins), new("Letters/1", "Help", 1)],
                    default
                );
            await ben.Write([new("Letters/1", "Help", 1)], default);
            server.Clock.Pass(2 * Day);
        }
        Assert.Equal(["B 7", "A 6", "E 5", "D 4", "C 3"], (await List(server, anna)).Select(static save => $"{save.Slot} {save.Coins}"));
        Assert.DoesNotContain('\u001b', await server.Run(new BackupsCommand(), anna.Current!.Id));
        Assert.Empty(await List(server, ben));

        foreach (var gift in new[] { "RESTORE.F", "RESTORE.", """{"restoreBackupSlot":"F"}""", """{"restoreBackupSaveFile":"x","restoreBackupSlot":"C"}""" })
            await Assert.ThrowsAsync<RefusedException>(() => Give(server, anna, gift));
        await Assert.ThrowsAsync<RefusedException>(() => Give(server, ben, "RESTORE.C"));
        var (third, fourth) = (await Give(server, anna, "RESTORE.C;COIN.5"), await Give(server, anna, """{"restoreBackupSlot":"D"}"""));
        Assert.Equal(3, await CoinsOf(third));
        await DocumentTests.Refuses("GiftTaken", () => ben.Backup(third).Read(0, default));
        // A backup promised in a gift is kept until the player takes the gift, even if he plays on for days, but no longer.
        await anna.Write([new(Gifting.PathOf(fourth), null, long.MaxValue)], default);
        for (var day = 9; day <= 15; day++)
        {
            await anna.Write([new("Devices/desk/Wallet", $$$"""{"Wallet":{"Coins":{{{day}}}}}""", 10 * day)], default);
            server.Clock.Pass(Day);
        }
        Assert.Equal(3, await CoinsOf(third));
        Assert.Equal(["14", "13", "12", "11", "3"], (await List(server, anna)).Select(static save => save.Coins));
        await DocumentTests.Refuses("GiftTaken", () => anna.Backup(fourth).Read(0, default));

        // When a player deletes his save from the server, its backups are deleted too.
        await anna.Write([new("Devices/desk/Wallet", null, long.MaxValue)], default);
        Assert.Empty(await List(server, anna));
        await DocumentTests.Refuses("BackupReplaced", () => anna.Backup(third).Read(0, default));

        async Task<int> CoinsOf(int gift) =>
            System.Text.Json.Nodes.JsonNode.Parse(Assert.Single((await anna.Backup(gift).Read(0, default))!.Documents).Text!)!["Wallet"]![
                "Coins"
            ]!.GetValue<int>();
    }

    [Fact]
    public async Task What_was_kept_of_a_computer_comes_along_into_a_new_account()
    {
        await using var server = await TestServer.Start();
        var home = server.NewGame("home");
        await home.SignInDevice();
        for (var day = 1; day <= 2; day++)
        {
            await home.Write([new("Devices/desk/Wallet", $$$"""{"Wallet":{"Coins":{{{day}}}}}""", day)], default);
            server.Clock.Pass(Day);
        }
        var (key, computer, gift) = (home.DeviceKey, home.Current!.Id, await Give(server, home, "RESTORE.A"));
        await home.Register("anna@example.org", "secret1", "Anna");
        await home.Call("SignedInUserOnNewDevice", key!, default);
        Assert.Equal("1", Assert.Single(await List(server, home)).Coins);
        // The publisher may still use the account number from before.
        Assert.Contains("RESTORE.A", await server.Run(new BackupsCommand(), computer));
        Assert.Single((await home.Backup(gift).Read(0, default))!.Documents);
    }

    /// <summary>The publisher sees the earlier saves beside each letter.</summary>
    [Theory]
    [InlineData("Devices/Wallet", "{}", "5")]
    [InlineData("devices/Wallet/Wallet", "{}", "5")]
    [InlineData("Devices/Wallet/Wallet", """{"Wallet":{"Coins":1,"Coins":2}}""", "?")]
    [InlineData("Devices/Wallet/Wallet", """{"Wallet":{"Coins":"\ud800"}}""", "?")]
    [InlineData("Devices/Wallet/Wallet", "[5]", "?")]
    public async Task Earlier_saves_are_listed_whatever_somebody_has_left_there(string path, string text, string coins)
    {
        await using var server = await TestServer.Start();
        var anna = await server.NewPlayer();
        await anna.Write([new("Devices/Wallet/Wallet", """{"Wallet":{"Coins":5}}""", 1), new(path, text, 2)], default);
        server.Clock.Pass(Day);
        await anna.Write([new("Devices/Wallet/Wallet", "{}", 3)], default);
        Assert.Equal(coins, Assert.Single(await List(server, anna)).Coins);
    }

    [Fact]
    public async Task A_save_that_fills_its_account_gets_there_and_comes_back()
    {
        await using var server = await TestServer.Start();
        var anna = await server.NewPlayer();
        var text = string.Concat(Enumerable.Repeat("\"1234\",", 140_000));
        await anna.Write([.. Enumerable.Range(0, 18).Select(part => new Document($"Devices/desk/{part}", text, 1))], default);
        server.Clock.Pass(Day);
        await anna.Write([new("Devices/desk/0", "{}", 2)], default);
        Assert.Equal(18, (await anna.Backup(await Give(server, anna, "RESTORE.A")).Read(0, default))!.Documents.Count);
    }

    /// <summary>Around midnight, the player's game writes through both servers in turn.</summary>
    [Fact]
    public async Task Two_servers_whose_clocks_differ_keep_one_save_a_day()
    {
        await using var first = await TestServer.Start();
        await using var second = await TestServer.Start("--Folder", first.Folder);
        var games = new[] { await first.NewPlayer(), second.NewGame() };
        await games[1].SignIn("anna@example.org", "secret1");
        second.Clock.Pass(Day);
        for (var written = 0; written < 7; written++)
            await games[written % 2].Write([new("Devices/desk/Wallet", "{}", written)], default);
        Assert.Single(await List(first, games[0]));
    }

    private static async Task<IReadOnlyList<EarlierSave>> List(TestServer server, ServerConnection player)
    {
        await using var scope = server.Services.CreateAsyncScope();
        return await scope.ServiceProvider.GetRequiredService<Backups>().List(player.Current!.Id);
    }

    private static async Task<int> Give(TestServer server, ServerConnection player, string gift)
    {
        await using var scope = server.Services.CreateAsyncScope();
        return await scope.ServiceProvider.GetRequiredService<Gifts>().Give(player.Current!.Id, gift);
    }
}
