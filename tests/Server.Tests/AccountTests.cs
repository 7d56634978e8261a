using Gridwise.Platform;
using Gridwise.Server.Data;
using Gridwise.Server.Tests.Stage;
using Microsoft.AspNetCore.Identity;
using Microsoft.Extensions.DependencyInjection;
using static Gridwise.Server.Tests.DocumentTests;

namespace Gridwise.Server.Tests;

public sealed class AccountTests
{
    [Fact]
    public async Task A_computer_has_an_account_that_only_its_secret_opens()
    {
        await using var server = await TestServer.Start();
        var account = await server.NewGame("home").SignInDevice();
        var again = server.NewGame("home");
        Assert.Equal(account, again.Current);
        Assert.Equal(account, await again.SignInDevice());
        if (!OperatingSystem.IsWindows()) Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(Path.Combine(server.Folder, "home", "server.json")));

        // Somebody knows the id, and has another secret.
        var file = File.ReadAllText(Path.Combine(server.Folder, "home", "server.json"));
        File.WriteAllText(Path.Combine(server.Folder, "home", "server.json"), file.Replace("\"DeviceSecret\":\"", "\"DeviceSecret\":\"0"));
        await Refuses("WrongSecret", server.NewGame("home").SignInDevice);

        // A copy of the data folder is another computer.
        Directory.CreateDirectory(Path.Combine(server.Folder, "copy"));
        File.WriteAllText(Path.Combine(server.Folder, "copy", "server.json"), file);
        var copy = server.NewGame("copy");
        Assert.Null(copy.Current);
        Assert.NotEqual(account.Id, (await copy.SignInDevice()).Id);
    }

    [Fact]
    public async Task An_address_belongs_to_one_account_and_wrong_passwords_close_it_for_five_minutes()
    {
        await using var server = await TestServer.Start();
        var game = server.NewGame();
        await Refuses("PasswordTooShort", () => game.Register("anna@example.org", "12345", "Anna"));
        await Refuses("InvalidEmail", () => game.Register("anna at home", "secret1", "Anna"));
        await Refuses("InvalidName", () => game.Register("anna@example.org", "secret1", " "));
        Assert.Empty(await game.ProvidersOf("anna@example.org"));
        var anna = await game.Register("anna@example.org", "secret1", "Anna");
        Assert.Equal(new Account(anna.Id, "Anna", "anna@example.org", Account.Mail, false), anna);
        Assert.Equal([Account.Mail], await game.ProvidersOf("Anna@Example.org"));
        await Refuses("DuplicateUserName", () => game.Register("ANNA@example.org", "secret2", "Other"));

        for (var i = 0; i < 4; i++) await Refuses("WrongPassword", () => game.SignIn("anna@example.org", "guess"));
        await Refuses("LockedOut", () => game.SignIn("anna@example.org", "guess"));
        await Refuses("LockedOut", () => game.SignIn("anna@example.org", "secret1"));
        await Refuses("WrongPassword", () => game.SignIn("nobody@example.org", "secret1"));
        Assert.Equal(anna, game.Current);

        await using var scope = server.Services.CreateAsyncScope();
        var players = scope.ServiceProvider.GetRequiredService<UserManager<Player>>();
        var player = (await players.FindByIdAsync(anna.Id))!;
        Assert.InRange(player.LockoutEnd!.Value - DateTimeOffset.UtcNow, TimeSpan.FromMinutes(4), TimeSpan.FromMinutes(5));
        await players.SetLockoutEndDateAsync(player, DateTimeOffset.UtcNow);
        await game.SignIn("anna@example.org", "secret1");
    }

    [Fact]
    public async Task A_deleted_account_is_gone_at_once_and_a_late_write_does_not_bring_it_back()
    {
        await using var server = await TestServer.Start();
        var game = await server.NewPlayer();
        var other = server.NewGame();
        await other.SignIn("anna@example.org", "secret1");
        await other.Write([new("A", "text", 1)], default);
        server.Clock.Pass(TimeSpan.FromMinutes(6));

        await Refuses("PasswordNeeded", () => game.Delete(null));
        await Refuses("WrongPassword", () => game.Delete("guess"));
        await game.Delete("secret1");

        await Refuses("SignedOut", () => other.Write([new("A", "late", 2)], default));
        await Refuses("SignedOut", () => other.Read(0, default));
        Assert.Empty((await (await server.NewPlayer()).Read(-1, default))!.Documents);
    }

    [Fact]
    public async Task What_one_player_writes_never_reaches_the_next_who_signs_in()
    {
        await using var server = await TestServer.Start();
        var (ben, game) = (await server.NewPlayer("ben"), await server.NewPlayer());
        for (var i = 0; i < 10; i++)
        {
            await game.SignIn("anna@example.org", "secret1");
            server.Clock.Pass(TimeSpan.FromHours(2));
            var (writing, signing) = (game.Write([new($"{i}", "Anna's", i)], default), game.SignIn("ben@example.org", "secret1"));
            await Task.WhenAll(Task.WhenAny(writing), signing);
        }
        Assert.Empty((await ben.Read(-1, default))!.Documents);
    }

    [Fact]
    public async Task Whoever_comes_back_after_a_year_is_still_signed_in()
    {
        await using var server = await TestServer.Start();
        var (game, computer) = (await server.NewPlayer(), server.NewGame());
        var device = await computer.SignInDevice();
        server.Clock.Pass(TimeSpan.FromDays(390));
        Assert.NotNull(await game.Read(-1, default));
        Assert.Equal(device.Id, computer.Current!.Id);
        server.Clock.Pass(TimeSpan.FromDays(401));
        await Refuses("SignedOut", () => game.Read(-1, default));
        // A computer can show who it is at any time.
        Assert.NotNull(await computer.Read(-1, default));
    }

    [Fact]
    public async Task Signing_in_takes_along_what_the_publisher_has_sent_to_the_computer()
    {
        await using var server = await TestServer.Start();
        var game = server.NewGame();
        var device = await game.SignInDevice();
        await game.Write([new("Letters/1", "Hello", 1), new("Save/A", "text", 1)], default);
        var key = game.DeviceKey;
        await Refuses("SignInFirst", () => game.Call("ConvertAnonymousSaveToSignedIn", key, default));
        await game.Register("anna@example.org", "secret1", "Anna");

        Assert.True((await game.Call("ConvertAnonymousSaveToSignedIn", key, default)).GetProperty("success").GetBoolean());

        Assert.Equal(["Letters/1"], (await game.Read(0, default))!.Documents.Select(static document => document.Path));
        game.SignOut();
        Assert.NotEqual(device.Id, (await game.SignInDevice()).Id);
    }

    [Fact]
    public async Task Too_many_calls_from_one_address_have_to_wait()
    {
        await using var server = await TestServer.Start("--AccountCalls", "3");
        var game = server.NewGame();
        for (var i = 0; i < 3; i++) await game.Offers();
        await Refuses("TooManyRequests", game.Offers);
    }

    [Fact]
    public async Task A_forgotten_password_is_replaced_through_a_mail()
    {
        using var post = new PostOffice();
        var address = $"http://127.0.0.1:{FreePort.Find()}";
        await using var server = await TestServer.Start("--Urls", address, "--PublicAddress", address, "--Mail", post.Address, "--MailFrom", "magazine@example.org");
        var game = server.NewGame();
        Assert.True((await game.Offers()).Mail);
        await game.Register("anna@example.org", "secret1", "Anna <b>");
        await game.SendPasswordReset("nobody@example.org");
        for (var i = 0; i < 5; i++) await game.SendPasswordReset("anna@example.org");

        Assert.Equal(3, post.Mails.Count);
        Assert.All(post.Mails, static mail => Assert.DoesNotContain("Anna <b>", mail));
        using var browser = new HttpClient();
        await browser.GetStringAsync(post.FindLink(0, $"{address}/accounts/confirm"));
        Assert.True((await game.SignIn("anna@example.org", "secret1")).Verified);
        var thief = server.NewGame();
        await thief.SignIn("anna@example.org", "secret1");
        var link = post.FindLink(1, $"{address}/accounts/password");
        Assert.Contains("<form", await browser.GetStringAsync(link));
        var query = Microsoft.AspNetCore.WebUtilities.QueryHelpers.ParseQuery(link.Query);
        foreach (var (password, answer) in new[] { ("short", "Please choose a longer one."), ("secret2", "Sign in with your new password"), ("secret3", "This link no longer works") })
        {
            using var form = new FormUrlEncodedContent(new Dictionary<string, string> { ["account"] = $"{query["account"]}", ["token"] = $"{query["token"]}", ["password"] = password });
            Assert.Contains(answer, await (await browser.PostAsync(link, form)).Content.ReadAsStringAsync());
        }
        await Refuses("SignedOut", () => thief.Read(0, default));
        await Refuses("SignedOut", () => thief.Write([new("A", "text", 1)], default));
        await Refuses("WrongPassword", () => game.SignIn("anna@example.org", "secret1"));
        await game.SignIn("anna@example.org", "secret2");
    }

    [Fact]
    public async Task Another_service_vouches_for_a_player_in_the_browser()
    {
        using var service = new OtherService();
        var address = $"http://127.0.0.1:{FreePort.Find()}";
        await using var server = await TestServer.Start("--Urls", address, "--PublicAddress", address, "--Providers:google:ClientId", "id", "--Providers:google:ClientSecret", "secret",
            "--Providers:google:AuthorizationEndpoint", service.Address + "ask", "--Providers:google:TokenEndpoint", service.Address + "token", "--Providers:google:UserInformationEndpoint", service.Address + "who");
        var game = server.NewGame(browse: Visit);
        Assert.Equal(["google"], (await game.Offers()).Providers);

        using var patience = new CancellationTokenSource(TimeSpan.FromSeconds(20));
        var account = await game.SignInThrough("google", patience.Token);

        Assert.Equal(new Account(account.Id, "Anna", "anna@example.org", "google", true), account);
        Assert.Equal(account, await server.NewGame(browse: Visit).SignInThrough("google", patience.Token));
        // The same address proves nothing.
        Assert.NotEqual(account.Id, (await game.Register("anna@example.org", "secret1", "Anna")).Id);
        Assert.Equal(["email", "google"], (await game.ProvidersOf("anna@example.org")).Order());

        // Somebody else who answers for her gets no account by that.
        service.Id = "118";
        await Refuses("Cancelled", () => game.SignInThrough("google", patience.Token, account));
        await using (var scope = server.Services.CreateAsyncScope()) Assert.Single(scope.ServiceProvider.GetRequiredService<Magazine>().Players, static player => player.Provider == "google");

        service.Refuses = true;
        await Refuses("Cancelled", () => game.SignInThrough("google", patience.Token));

        static async void Visit(string page)
        {
            using var browser = new HttpClient();
            try
            {
                await browser.GetAsync(page);
            }
            catch (HttpRequestException)
            {
                // The last page may come when the test is over.
            }
        }
    }
}
