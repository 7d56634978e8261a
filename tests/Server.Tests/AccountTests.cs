using System.IO.Compression;
using System.Net;
using System.Net.Http.Json;
using System.Text.Json;
using Gridwise.Platform;
using Gridwise.Platform.Server;
using Gridwise.Server.Accounts;
using Gridwise.Server.Commands;
using Gridwise.Server.Data;
using Gridwise.Server.Running;
using Gridwise.Server.Tests.Stage;
using Microsoft.EntityFrameworkCore;
using Microsoft.Extensions.DependencyInjection;
using static Gridwise.Server.Tests.DocumentTests;

namespace Gridwise.Server.Tests;

public sealed class AccountTests(PostgresCluster postgres)
{
    [Fact]
    public async Task A_computer_has_an_account_that_only_its_secret_opens()
    {
        await using var server = await TestServer.Start();
        var account = await server.NewGame("home").SignInDevice();
        var again = server.NewGame("home");
        Assert.Equal(account, again.Current);
        Assert.Equal(account, await again.SignInDevice());
        if (!OperatingSystem.IsWindows())
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(Path.Combine(server.Folder, "home", "server.json")));

        // A caller knows the device's ID, but sends another secret.
        var file = File.ReadAllText(Path.Combine(server.Folder, "home", "server.json"));
        File.WriteAllText(Path.Combine(server.Folder, "home", "server.json"), file.Replace("\"DeviceSecret\":\"", "\"DeviceSecret\":\"0"));
        await Refuses("WrongSecret", server.NewGame("home").SignInDevice);

        // Many requests at once, as from a game that is killed and restarted again and again.
        using var caller = new HttpClient();
        var answers = await Task.WhenAll(
            Enumerable
                .Range(0, 30)
                .Select(_ => caller.PostAsJsonAsync($"{server.Address}/accounts/device", new { Id = new string('a', 32), Secret = new string('b', 32) }))
        );
        Assert.All(answers, static answer => Assert.True(answer.IsSuccessStatusCode));

        // A copy of the data folder counts as another computer.
        Directory.CreateDirectory(Path.Combine(server.Folder, "copy"));
        File.WriteAllText(Path.Combine(server.Folder, "copy", "server.json"), file);
        var copy = server.NewGame("copy");
        Assert.Null(copy.Current);
        Assert.NotEqual(account.Id, (await copy.SignInDevice()).Id);

        // A data folder that was moved still counts as the same computer.
        File.WriteAllText(Path.Combine(server.Folder, "home", "server.json"), file);
        Directory.Move(Path.Combine(server.Folder, "home"), Path.Combine(server.Folder, "moved"));
        Assert.Equal(account, server.NewGame("moved").Current);
    }

    [Fact]
    public async Task A_computer_keeps_its_account_if_a_virus_scanner_has_locked_its_file()
    {
        await using var server = await TestServer.Start();
        var account = await server.NewGame("home").SignInDevice();
        var scanner = File.Open(Path.Combine(server.Folder, "home", "server.json"), FileMode.Open, FileAccess.Read, FileShare.None);
        using var release = new Timer(_ => scanner.Dispose(), null, 300, Timeout.Infinite);
        Assert.Equal(account, await server.NewGame("home").SignInDevice());
    }

    [Fact]
    public async Task A_player_stays_signed_in_when_the_computers_own_sign_in_is_answered_late()
    {
        await using var server = await TestServer.Start();
        var (game, isBack) = (server.NewGame(), new TaskCompletionSource());
        server.Delays = ("/accounts/device", isBack.Task);
        var late = game.SignInDevice();
        var player = await game.Register("anna@example.org", "secret1", "Anna");
        isBack.SetResult();
        Assert.Equal(player, await late);
        Assert.Equal(player, game.Current);
    }

    [Fact]
    public async Task A_computer_keeps_its_account_at_a_new_address_but_shows_its_secret_to_no_other_server()
    {
        await using var home = await TestServer.Start("--Urls", "https://127.0.0.1:0");
        var address = $"http://127.0.0.1:{FreePort.Find()}";
        await using var moved = await TestServer.Start("--Folder", home.Folder, "--Urls", address, "--PublicAddress", address);
        var game = home.NewGame("game");
        var (account, key) = (await game.SignInDevice(), game.DeviceKey);

        // The new address is out of reach at first, so nothing is decided yet.
        moved.IsAway = true;
        Assert.True((await Assert.ThrowsAsync<ServerException>(home.NewGame("game", address: address).SignInDevice)).OutOfReach);
        Assert.Equal(account, home.NewGame("game").Current);
        moved.IsAway = false;
        game = home.NewGame("game", address: address);
        Assert.Null(game.Current);
        Assert.Equal(account, await game.SignInDevice());
        Assert.Equal(account, await home.NewGame("game").SignInDevice());

        // Another server can only pass on this one's proofs, which are valid for this one's addresses.
        var other = address.Replace("127.0.0.1", "localhost", StringComparison.Ordinal);
        game = home.NewGame("game", address: other);
        await game.Register("anna@example.org", "secret1", "Anna");
        Assert.NotEqual(key, game.DeviceKey);

        // The new address was a mistake, and the game returns to the old one.
        Assert.Equal(account, await home.NewGame("game").SignInDevice());

        // Whoever was signed in at the other address isn't any more, or her game would open in place of the present one.
        Assert.Null(home.NewGame("game", address: other).Current);
    }

    [Fact]
    public async Task An_address_belongs_to_one_account_and_wrong_passwords_close_it_for_five_minutes()
    {
        await using var server = await TestServer.Start();
        var game = server.NewGame();
        await Refuses("PasswordTooShort", () => game.Register("anna@example.org", "12345", "Anna"));
        foreach (var address in new[] { "anna at home", "\"anna\"@example.org", "anna@example.org." })
            await Refuses("InvalidEmail", () => game.Register(address, "secret1", "Anna"));
        await Refuses("InvalidName", () => game.Register("anna@example.org", "secret1", " "));
        Assert.Empty(await game.ProvidersOf("anna@example.org"));
        var anna = await game.Register("anna@example.org", "secret1", "Anna");
        Assert.Equal(new Account(anna.Id, "Anna", "anna@example.org", Account.Mail, false), anna);
        Assert.Equal([Account.Mail], await game.ProvidersOf("Anna@Example.org"));
        await Refuses("DuplicateUserName", () => game.Register("ANNA@example.org", "secret2", "Other"));

        for (var i = 0; i < 4; i++)
            await Refuses("WrongPassword", () => game.SignIn("anna@example.org", "guess"));
        await Refuses("LockedOut", () => game.SignIn("anna@example.org", "guess"));
        await Refuses("LockedOut", () => game.SignIn("anna@example.org", "secret1"));
        await Refuses("WrongPassword", () => game.SignIn("nobody@example.org", "secret1"));
        Assert.Equal(anna, game.Current);

        server.Clock.Pass(TimeSpan.FromMinutes(4));
        await Refuses("LockedOut", () => game.SignIn("anna@example.org", "secret1"));
        server.Clock.Pass(TimeSpan.FromMinutes(1));
        await game.SignIn("anna@example.org", "secret1");
    }

    [Theory, InlineData(false), InlineData(true)]
    public async Task Anybody_can_ask_whether_an_account_is_no_more(bool withPostgres)
    {
        await using var server = await TestServer.Start(withPostgres ? ["--Database", postgres.NewDatabase()] : []);
        var (game, other) = (server.NewGame(), await server.NewPlayer());
        var anna = await game.Register("other@example.org", "secret1", "Anna");
        Assert.Empty(await other.Ended([anna.Id, other.Current!.Id]));
        // An account has ended if the server no longer offers the service that it signs in through.
        await using (var scope = server.Services.CreateAsyncScope())
            await scope
                .ServiceProvider.GetRequiredService<Magazine>()
                .Players.Where(player => player.Id == anna.Id)
                .ExecuteUpdateAsync(static player => player.SetProperty(static one => one.Provider, "google"));
        Assert.Equal([anna.Id], await other.Ended([anna.Id, other.Current!.Id]));
        await game.Delete(null);
        var never = Guid.NewGuid().ToString();
        Assert.Equal([anna.Id, never], await server.NewGame().Ended([anna.Id, other.Current!.Id, never]));
    }

    [Theory, InlineData(false), InlineData(true)]
    public async Task Strangers_have_five_guesses_however_many_try_at_once_and_keep_nobody_out_of_his_own_home(bool withPostgres)
    {
        await using var server = await TestServer.Start(withPostgres ? ["--Database", postgres.NewDatabase()] : []);
        var game = await server.NewPlayer();
        var answers = await Task.WhenAll(Enumerable.Range(0, 60).Select(guess => Guess($"192.0.2.{guess}", "guess")));

        Assert.Equal(4, answers.Count(static answer => answer == "WrongPassword"));
        Assert.Equal("LockedOut", await Guess("192.0.2.99", "secret1"));
        Assert.Equal("anna", (await game.SignIn("anna@example.org", "secret1")).Name);

        async Task<string> Guess(string address, string password)
        {
            using var caller = new HttpClient { DefaultRequestHeaders = { { "X-Forwarded-For", address }, { "X-Forwarded-Proto", "https" } } };
            using var answer = await caller.PostAsJsonAsync($"{server.Address}/accounts/login", new { Email = "anna@example.org", Password = password });
            return await answer.Content.ReadAsStringAsync();
        }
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
    public async Task What_a_player_writes_never_reaches_the_computers_own_account()
    {
        await using var server = await TestServer.Start();
        await server.NewPlayer();
        var game = server.NewGame();
        var text = new string('a', 900_000);
        for (var i = 0; i < 10; i++)
        {
            await game.SignIn("anna@example.org", "secret1");
            server.Clock.Pass(TimeSpan.FromHours(2));
            var writing = game.Write([.. Enumerable.Range(0, 4).Select(part => new Document($"{i}/{part}", text, i + 1))], default);
            game.SignOut();
            await game.SignInDevice();
            await Task.WhenAny(writing);
            Assert.Empty((await game.Read(-1, default))!.Documents);
        }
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
        // A computer can always sign in again with its device secret.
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
    public async Task Too_many_calls_from_one_address_have_to_wait_and_whoever_plays_there_goes_on()
    {
        await using var server = await TestServer.Start("--AccountCalls", "1");
        var game = await server.NewPlayer();
        using var caller = new HttpClient { BaseAddress = new(server.Address) };
        var device = await caller.PostAsJsonAsync("/accounts/device", new { Id = new string('a', 32), Secret = new string('b', 32) });
        var tokens = await device.Content.ReadFromJsonAsync<JsonElement>();
        for (var i = 0; i < 28; i++)
            await game.ProvidersOf("anna@example.org");
        await Refuses("TooManyRequests", () => game.ProvidersOf("anna@example.org"));
        // A token doesn't help, as anybody can get any number of them.
        caller.DefaultRequestHeaders.Authorization = new("Bearer", tokens.GetProperty("accessToken").GetString());
        Assert.Equal(HttpStatusCode.TooManyRequests, (await caller.PostAsJsonAsync("/accounts/providers", new { Email = "anna@example.org" })).StatusCode);

        await game.Offers();
        await game.Call("ClaimPayment", new { Gift = 1, Computer = "desk" }, default);
        server.Clock.Pass(TimeSpan.FromHours(2));
        await game.Write([new("A", "text", 1)], default);
    }

    /// <summary>Each row is something that one caller does many times, and what the server may have of it at most.</summary>
    [Fact]
    public async Task Other_names_and_tokens_raise_no_limit()
    {
        using var post = new PostOffice();
        await using var server = await TestServer.Start([.. post.SettingsFor($"http://127.0.0.1:{FreePort.Find()}"), "--AccountCalls", "1"]);
        using var caller = new HttpClient { BaseAddress = new(server.Address) };
        var device = await Call("accounts/device", NewDevice(0));
        caller.DefaultRequestHeaders.Authorization = new("Bearer", device.GetProperty("accessToken").GetString());
        string[] spellings = ["zoe@example.org", "z.oe@example.org", "zo.e@example.org", "zoe+1@example.org", "zoe@example\u3002org", "zoe@example.org\u3002"];
        foreach (
            var (times, least, most, act, count) in new (int, int, int, Func<int, Task>, Func<Magazine, int>)[]
            {
                (spellings.Length, 3, 3, i => Call("accounts/register", new Registration(spellings[i], "secret1", "Zoe")), _ => post.Mails.Count),
                // What strangers have used up is no player's loss.
                (1, 4, 4, _ => Call("accounts/reset", new Address("zoe@example.org")), _ => post.Mails.Count),
                (
                    40,
                    1,
                    1,
                    i => Call("functions/SignedInUserOnNewDevice", NewDevice(i + 1)),
                    static magazine => magazine.Players.Count(one => one.Provider == Account.Device)
                ),
                (40, 1, 30, _ => LeaveCopy(), static magazine => magazine.RevokedSessions.Count()),
            }
        )
        {
            for (var i = 0; i < times; i++)
                await act(i);
            await using var scope = server.Services.CreateAsyncScope();
            Assert.InRange(count(scope.ServiceProvider.GetRequiredService<Magazine>()), least, most);
        }

        static DeviceKey NewDevice(int number) => new($"{number:d32}", new string('b', 32));

        async Task LeaveCopy()
        {
            var copy = await Call("accounts/refresh", new Refresh(device.GetProperty("refreshToken").GetString()!, true));
            await Call("accounts/leave", new Refresh(copy.GetProperty("refreshToken").GetString()!));
        }

        async Task<JsonElement> Call(string path, object question)
        {
            using var answer = await caller.PostAsJsonAsync(path, question);
            return answer.Content.Headers.ContentType?.MediaType == "application/json" ? await answer.Content.ReadFromJsonAsync<JsonElement>() : default;
        }
    }

    /// <summary>Earlier server versions also limit how often a game may refresh its sign-in.</summary>
    [Fact]
    public async Task A_server_that_has_no_time_has_signed_nobody_out()
    {
        await using var server = await TestServer.Start();
        var game = await server.NewPlayer();
        var place = new DocumentKeyValueStore(game.DocumentsOfPlayer(), new NoForm(), static _ => { });
        server.Clock.Pass(TimeSpan.FromHours(2));
        server.Refuses = "/accounts/refresh";
        Assert.Null(await place.Read(default));
        Assert.False(place.IsRefused);
        server.Refuses = null;
        Assert.NotNull(await place.Read(default));
    }

    /// <summary>A computer writes for the first time in weeks, at the same moment as another one deletes its old save.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public async Task A_save_that_is_used_again_while_it_is_deleted_stays_whole(bool isDeletedFirst)
    {
        await using var server = await TestServer.Start();
        var game = await server.NewPlayer();
        await game.Write(
            [
                .. Enumerable
                    .Range(1, 12)
                    .SelectMany(static day => new Document[] { new($"Devices/{day}/Puzzles", "", day), new($"Devices/{day}/Wallet", "", day) }),
            ],
            default
        );
        var (places, now) = (new List<DocumentKeyValueStore>(), DateTime.UtcNow.Ticks);
        foreach (var _ in new[] { 1, 13 })
        {
            places.Add(new DocumentKeyValueStore(game.DocumentsOfPlayer(), new NoForm(), static _ => { }));
            await places[^1].Read(default);
        }
        var values = new Dictionary<string, TimedValue> { ["Puzzles"] = new("", 0), ["Wallet"] = new("", now) };
        foreach (var computer in isDeletedFirst ? new[] { 13, 1 } : [1, 13])
            Assert.True(await places[computer / 13].Write(new($"{computer}", values), default));
        var stored = (await game.Read(0, default))!.Documents.Where(static document => document.Text is not null).Select(static document => document.Path);
        Assert.Equal(["Devices/1/Puzzles", "Devices/1/Wallet"], stored.Where(static path => path.StartsWith("Devices/1/", StringComparison.Ordinal)).Order());
        Assert.DoesNotContain("Devices/2/Wallet", stored);
    }

    /// <summary>After some years, each save is large, and a computer that forgets everything each night still needs room for its own.</summary>
    [Fact]
    public async Task Large_old_saves_make_room_for_that_of_a_new_computer()
    {
        const int size = 1_000_000;
        await using var server = await TestServer.Start();
        var game = await server.NewPlayer();
        foreach (var day in Enumerable.Range(1, 10))
            await game.Write([new($"Devices/{day}/Puzzles", new string('x', size), day), new($"Devices/{day}/Wallet", new string('x', size), day)], default);
        var place = new DocumentKeyValueStore(game.DocumentsOfPlayer(), new NoForm(size), static _ => { });
        await place.Read(default);
        var values = new Dictionary<string, TimedValue> { ["Puzzles"] = new("", 0), ["Wallet"] = new("", DateTime.UtcNow.Ticks) };
        Assert.True(await place.Write(new("new", values), default));
    }

    /// <summary>"a" has written since the backup was restored, maybe as another copy of the same data folder.</summary>
    [Fact]
    public async Task What_a_restored_server_lacks_is_not_mixed_with_what_a_computer_has_written_since()
    {
        var server = new RestoredServer(
            new(5, [new("Devices/a/Puzzles", "", 30), new("Devices/a/Wallet", "", 30), new("Devices/b/Puzzles", "", 30)]),
            new(9, [new("Devices/a/Puzzles", "", 10), new("Devices/a/Wallet", "", 40), new("Devices/b/Puzzles", "", 10)], true)
        );
        var place = new DocumentKeyValueStore(server, new NoForm(), static _ => { });
        await place.Read(default);
        await place.Read(default);
        Assert.Equal("Devices/b/Puzzles", Assert.Single(server.Written).Path);
    }

    /// <summary>Each document has 31 MB in a hundred bytes.</summary>
    [Fact]
    public async Task Packed_documents_cant_fill_the_memory()
    {
        using var packed = new MemoryStream();
        await using (var packing = new BrotliStream(packed, CompressionLevel.Optimal))
            await packing.WriteAsync(new byte[31 << 20], TestContext.Current.CancellationToken);
        var text = "packed:" + Convert.ToBase64String(packed.ToArray());
        var server = new RestoredServer(new Changes(5, [.. Enumerable.Range(0, 20).Select(computer => new Document($"Devices/{computer}/Wallet", text, 5))]));
        var found = await new DocumentKeyValueStore(server, new NoForm(), static _ => { }).Read(default);
        Assert.Equal(5, found!.Count(static computer => computer.Values.Count > 0));
    }

    [Fact]
    public async Task Whoever_signs_out_takes_the_key_along()
    {
        await using var server = await TestServer.Start();
        var game = server.NewGame("home");
        await game.Register("anna@example.org", "secret1", "Anna");
        var file = Path.Combine(server.Folder, "home", "server.json");
        var kept = await File.ReadAllTextAsync(file);
        var (copy, other) = (server.NewGame("copy"), server.NewGame());
        await other.SignIn("anna@example.org", "secret1");
        // The data folder was copied to a new computer, and has been used there.
        await File.WriteAllTextAsync(Path.Combine(server.Folder, "copy", "server.json"), kept);
        copy = server.NewGame("copy");
        await copy.Write([new("A", "text", 1)], default);

        game.SignOut();
        await game.Leaving;

        await File.WriteAllTextAsync(file, kept);
        server.Clock.Pass(TimeSpan.FromHours(2));
        await Refuses("SignedOut", () => server.NewGame("home").Read(-1, default));
        foreach (var still in new[] { copy, other })
            Assert.NotNull(await still.Read(-1, default));
    }

    private sealed class RestoredServer(params Changes[] answers) : IDocuments
    {
        private int next;

        public IReadOnlyList<Document> Written { get; private set; } = [];

        public Task<Changes?> Read(long since, CancellationToken end) => Task.FromResult<Changes?>(answers[next++]);

        public Task Write(IReadOnlyList<Document> batch, CancellationToken end, long known = 0)
        {
            Written = batch;
            return Task.CompletedTask;
        }
    }

    private sealed class NoForm(int size = 0) : ISaveForm
    {
        public string SectionOf(string key) => key;

        public bool IsVital(string section) => false;

        public string Write(string section, IReadOnlyDictionary<string, TimedValue> values) => new('y', size);

        public IReadOnlyDictionary<string, TimedValue>? Read(string section, string text) => new Dictionary<string, TimedValue> { [section] = new(text, 0) };
    }

    [Fact]
    public async Task A_new_password_confirms_the_address()
    {
        using var post = new PostOffice();
        var address = $"http://127.0.0.1:{FreePort.Find()}";
        await using var server = await TestServer.Start(post.SettingsFor(address));
        var game = server.NewGame();
        await game.Register("anna@example.org", "secret1", "Anna");
        await game.SendPasswordReset("anna@example.org");
        var link = post.FindLink(1, $"{address}/accounts/password");
        var query = Microsoft.AspNetCore.WebUtilities.QueryHelpers.ParseQuery(link.Query);
        using var browser = new HttpClient();
        using var form = new FormUrlEncodedContent(
            new Dictionary<string, string>
            {
                ["account"] = $"{query["account"]}",
                ["token"] = $"{query["token"]}",
                ["password"] = "secret2",
            }
        );
        Assert.Contains("Sign in with your new password", await (await browser.PostAsync(link, form)).Content.ReadAsStringAsync());
        Assert.True((await game.SignIn("anna@example.org", "secret2")).Verified);
    }

    [Fact]
    public async Task A_forgotten_password_is_replaced_through_a_mail()
    {
        using var post = new PostOffice();
        var address = $"http://127.0.0.1:{FreePort.Find()}";
        await using var server = await TestServer.Start(post.SettingsFor(address));
        var game = server.NewGame();
        Assert.True((await game.Offers()).Mail);
        await game.Register("anna@example.org", "secret1", "Anna <b>");
        await game.SendPasswordReset("nobody@example.org");
        for (var i = 0; i < 5; i++)
            await game.SendPasswordReset("anna@example.org");
        Assert.Equal(4, post.Mails.Count);
        Assert.All(post.Mails, static mail => Assert.DoesNotContain("Anna <b>", mail));
        using var browser = new HttpClient();
        await browser.GetStringAsync(post.FindLink(0, $"{address}/accounts/confirm"));
        Assert.True((await game.SignIn("anna@example.org", "secret1")).Verified);
        var thief = server.NewGame();
        await thief.SignIn("anna@example.org", "secret1");
        var link = post.FindLink(1, $"{address}/accounts/password");
        Assert.Contains("<form", await browser.GetStringAsync(link));
        var query = Microsoft.AspNetCore.WebUtilities.QueryHelpers.ParseQuery(link.Query);
        foreach (
            var (password, answer) in new[]
            {
                ("short", "Please choose a longer one."),
                ("banana", "Please use more different letters"),
                ("secret2", "Sign in with your new password"),
                ("secret3", "This link no longer works"),
            }
        )
        {
            using var form = new FormUrlEncodedContent(
                new Dictionary<string, string>
                {
                    ["account"] = $"{query["account"]}",
                    ["token"] = $"{query["token"]}",
                    ["password"] = password,
                }
            );
            // Many people double-click every button.
            foreach (var page in await Task.WhenAll(browser.PostAsync(link, form), browser.PostAsync(link, form)))
                Assert.Contains(answer, await page.Content.ReadAsStringAsync());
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
        await using var server = await TestServer.Start(service.SettingsFor($"http://127.0.0.1:{FreePort.Find()}"));
        var game = server.NewGame(browse: OtherService.Visit);
        Assert.Equal(["google"], (await game.Offers()).Providers);

        using var patience = new CancellationTokenSource(TestServer.LongEnough);
        var account = await game.SignInThrough("google", patience.Token);

        Assert.Equal(new Account(account.Id, "Anna", "anna@example.org", "google", true), account);
        Assert.Equal(account, await server.NewGame(browse: OtherService.Visit).SignInThrough("google", patience.Token));
        // An equal email address proves nothing, so this creates another account.
        Assert.NotEqual(account.Id, (await game.Register("anna@example.org", "secret1", "Anna")).Id);
        Assert.Equal(["email", "google"], (await game.ProvidersOf("anna@example.org")).Order());
        // So the publisher has to say which one he means.
        Assert.Contains(account.Id, (await Assert.ThrowsAsync<RefusedException>(() => server.Run(new ForgetCommand(), "anna@example.org"))).Message);

        // If another person signs in to the service when asked to confirm this account, no new account is created.
        service.Id = "118";
        await Refuses("Cancelled", () => game.SignInThrough("google", patience.Token, account));
        await using (var scope = server.Services.CreateAsyncScope())
            Assert.Single(scope.ServiceProvider.GetRequiredService<Magazine>().Players, static player => player.Provider == "google");

        service.Refuses = true;
        await Refuses("Cancelled", () => game.SignInThrough("google", patience.Token));
    }

    /// <summary>Simulates a server of an earlier version that was killed after creating the account and before linking it to the service.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public async Task A_first_sign_in_that_was_cut_off_can_be_done_again(bool withPostgres)
    {
        // A long name is shortened, but never in the middle of a character.
        using var service = new OtherService { Name = new string('x', 59) + "\U0001F375" };
        await using var server = await TestServer.Start([
            .. service.SettingsFor($"http://127.0.0.1:{FreePort.Find()}"),
            .. withPostgres ? ["--Database", postgres.NewDatabase()] : Array.Empty<string>(),
        ]);
        using var patience = new CancellationTokenSource(TestServer.LongEnough);
        var account = await server.NewGame(browse: OtherService.Visit).SignInThrough("google", patience.Token);
        await using (var scope = server.Services.CreateAsyncScope())
            Assert.Equal(1, await scope.ServiceProvider.GetRequiredService<Magazine>().UserLogins.ExecuteDeleteAsync(patience.Token));

        Assert.Equal(account, await server.NewGame(browse: OtherService.Visit).SignInThrough("google", patience.Token));
        Assert.Equal(new string('x', 59), account.Name);
    }

    [Fact]
    public async Task Mails_that_fail_keep_nobody_from_his_account_and_newcomers_use_up_no_others()
    {
        using var post = new PostOffice();
        var address = $"http://127.0.0.1:{FreePort.Find()}";
        await using var server = await TestServer.Start(post.SettingsFor(address));
        await server.NewPlayer("ben");
        await using (var scope = server.Services.CreateAsyncScope())
        {
            var magazine = scope.ServiceProvider.GetRequiredService<Magazine>();
            magazine.Mails.AddRange(Enumerable.Range(0, 1_000).Select(one => new SentMail { Address = $"{one}", Sent = server.Clock.GetUtcNow().UtcDateTime }));
            await magazine.SaveChangesAsync();
        }
        var game = server.NewGame();
        await Refuses("MailFailed", () => game.Register("anna@example.org", "secret1", "Anna"));
        Assert.Equal("Anna", (await game.SignIn("anna@example.org", "secret1")).Name);
        await Refuses("MailFailed", () => game.Register("dora.@example.org", "secret1", "Dora"));
        await game.SendPasswordReset("ben@example.org");
        Assert.Equal(2, post.Mails.Count);

        // The mail server no longer answers.
        post.Dispose();
        server.Clock.Pass(TimeSpan.FromHours(2));
        await Refuses("MailFailed", () => game.Register("cleo@example.org", "secret1", "Cleo"));
        await Refuses("MailFailed", () => game.SendPasswordReset("ben@example.org"));
    }

    [Fact]
    public async Task Who_got_no_mail_after_registering_gets_it_later_at_most_once_a_day()
    {
        await using var withoutMail = await TestServer.Start();
        await withoutMail.NewPlayer("ben");
        using var post = new PostOffice { Refuses = true };
        var address = $"http://127.0.0.1:{FreePort.Find()}";
        await using var server = await TestServer.Start([.. post.SettingsFor(address), "--Folder", withoutMail.Folder]);
        var (anna, ben) = (server.NewGame(), server.NewGame());
        await Refuses("MailFailed", () => anna.Register("anna@example.org", "secret1", "Anna"));
        await anna.SignIn("anna@example.org", "secret1");
        await ben.SignIn("ben@example.org", "secret1");

        post.Refuses = false;
        server.Clock.Pass(TimeSpan.FromDays(1));
        for (var i = 0; i < 3; i++)
            Assert.False((await anna.LookUp()).Verified || (await ben.LookUp()).Verified);
        Assert.Equal(2, post.Mails.Count);
        using var browser = new HttpClient();
        foreach (var mail in new[] { 0, 1 })
            await browser.GetStringAsync(post.FindLink(mail, $"{address}/accounts/confirm"));

        server.Clock.Pass(TimeSpan.FromDays(1));
        Assert.True((await anna.LookUp()).Verified && (await ben.LookUp()).Verified);
        Assert.Equal(2, post.Mails.Count);
    }
}
