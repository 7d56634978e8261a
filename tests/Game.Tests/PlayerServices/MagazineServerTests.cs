using System.Collections.Concurrent;
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Text.Json;
using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Game.Tests.Pages;
using Gridwise.Player.Configuration;
using Gridwise.Player.Content;
using Gridwise.Player.PlayerServices;
using Gridwise.Player.Save;
using Gridwise.PlayerServices;
using Gridwise.Press.Database;
using Gridwise.Rules;
using Gridwise.Server.Running;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.Data.Sqlite;
using Microsoft.EntityFrameworkCore;
using Microsoft.Extensions.DependencyInjection;

namespace Gridwise.Game.Tests.PlayerServices;

/// <summary>Tests the complete game with the real server.</summary>
public sealed class MagazineServerTests : IDisposable
{
    private const string Letter =
        """{"ID":ID,"PublishStatus":STATUS,"container":{"Height":420},"title":{"Message":"Hello"},"content":{"Description":"There is news."}}""";

    private readonly string folder = Directory.CreateTempSubdirectory("gridwise-server").FullName;
    private readonly Magazine magazine = new(null, "Firebase_Database");
    private readonly ConcurrentQueue<string> asked = [];
    private WebApplication? server;
    private Func<Task> hold = static () => Task.CompletedTask;
    private (int Status, string Reason)? refusal;

    private static int? Price => GameConfigData.GetCurrency(GameConfigData.Instance.GetJson("daily_puzzle_cost_today"), out _, out var tokens) ? tokens : null;

    [Fact]
    public void A_game_that_knows_a_server_has_an_account_and_all_its_news()
    {
        Assert.False(Firebase_App.Available);
        Assert.Equal("Network not reachable", Call("Nothing"));
        Assert.False(Firebase_Auth.SignedIn);
        // Only players who aren't new get letters.
        GameSaveManager.Stats.SetPuzzlesCompleted(PuzzleType.Sudoku, 20);
        Publish("notices/device_all/all.json", Letter.Replace("ID\":ID", "ID\":501").Replace("STATUS", "2"));
        Publish("notices/device_all/test.json", Letter.Replace("ID\":ID", "ID\":502").Replace("STATUS", "3"));
        Publish("Values/daily_puzzle_cost_today.json", """{"none":{"tokens":7}}""");
        Publish("Values/ABTestName.json", "\"blue\"");

        Begin($$$"""{"1.0":{"server":"{{{Start()}}}"}}""");
        magazine.Driver.StepUntil(
            static () => Firebase_Auth.SignedIn && Firebase_RemoteConfig.InABTest && ScreenTransitions.instance!.notices!.IsShowingNotice(501),
            20,
            "the server's news"
        );

        Assert.Equal((7, "blue", "Puzzle Player", true), (Price, Firebase_RemoteConfig.ABTestName, Firebase_Auth.PlayerName, Firebase_Auth.AnonymousAccount));
        Assert.False(ScreenTransitions.instance!.notices!.IsShowingNotice(502));
        var account = Firebase_Auth.Instance!.User!;
        Assert.Contains("UnknownFunction", Call("Nothing"));

        // A gift for this player is paid once.
        var (coins, gift) = (GameSaveManager.Coins, 0);
        Aside(async () =>
        {
            await using var scope = server!.Services.CreateAsyncScope();
            gift = await scope.ServiceProvider.GetRequiredService<Gridwise.Server.Documents.Gifts>().Give(account.Id, "COIN.250;FH.30");
        });
        Actions.Process("open.gift", $"{gift}");
        magazine.Driver.StepUntil(() => magazine.Driver.TryFind("250 Coins") is not null, 10, "the popup");
        magazine.Driver.StepSeconds(1);
        magazine.Driver.Press("Collect");
        magazine.Driver.StepUntil(() => GameSaveManager.Coins == coins + 250, 10, "the gift");
        magazine.Driver.StepUntil(() => Firebase_App.Server!.ReadPost(0, default).Result!.Documents.Single().Text is null, 10, "its end", 1);
        Actions.Process("open.gift", $"{gift}");
        magazine.Driver.StepSeconds(2);
        Assert.Equal(coins + 250, GameSaveManager.Coins);
        Assert.True(GameSaveManager.rewards.Holds("FH.30"));

        // The publisher makes this player a tester. Without a network, the game still knows the player.
        Publish("notices/testers/anna.json", $$"""{"deviceID":"{{account.Id}}"}""");
        Begin(null);
        magazine.Driver.StepUntil(static () => ScreenTransitions.instance!.notices!.IsShowingNotice(502), 20, "the letter for testers");
        Stop();
        Begin(null);
        magazine.Driver.StepUntil(static () => Firebase_Auth.SignedIn, 5, "the account");
        Assert.Equal(account, Firebase_Auth.Instance!.User);
    }

    [Fact]
    public void How_somebody_plays_is_told_only_while_he_agrees()
    {
        var driver = magazine.Driver;
        var address = Start();
        Begin($$$"""{"1.0":{"server":"{{{address}}}"}}""");
        driver.StepUntil(static () => Firebase_Auth.SignedIn && PrivacyFlow.Publisher.Length > 0, 20, "the account");
        var file = Path.Combine(driver.Folder, Firebase_Analytics.FileName);
        Play("before");
        PassTime();
        Assert.False(File.Exists(file));
        Assert.DoesNotContain(asked, IsMeasuring);

        // The player is asked after ten puzzles. Escape isn't an answer, and no purpose is selected in advance.
        Assert.Null(PrivacyFlow.Instance!.Ask());
        GameSaveManager.Stats.SetPuzzlesCompleted(PuzzleType.Sudoku, 10);
        Assert.NotNull(PrivacyFlow.Instance.Ask());
        driver.StepSeconds(1);
        driver.Press(Key.Escape);
        driver.StepSeconds(1);
        Assert.NotNull(PrivacyFlow.Instance.Ask());
        driver.StepSeconds(1);
        driver.Press("Allow");
        driver.StepSeconds(1);
        driver.Press("Privacy policy");
        driver.StepSeconds(1);
        Assert.Contains(driver.Words, static words => words.Contains("jo@example.org", StringComparison.Ordinal));
        driver.Press(Key.Escape);
        driver.StepSeconds(1);
        driver.Press("How you play");
        driver.Press("Allow");
        driver.StepSeconds(1);
        Assert.Null(PrivacyFlow.Instance.Ask());
        Play("\"while\"\n it's on");
        PassTime();
        driver.StepUntil(() => Kept().Count > 0, 10, "what he played", 1);
        Assert.Equal(["\"while\"\n it's on"], Kept());

        // The player revokes the consent while the server is unavailable, and while data is still being sent.
        var (question, answer) = (new TaskCompletionSource(), new TaskCompletionSource());
        hold = () =>
        {
            question.TrySetResult();
            return answer.Task;
        };
        Play("too late");
        PassTime(() => question.Task.IsCompleted);
        ScreenTransitions.instance!.settingsPanel!.Show();
        driver.StepSeconds(1);
        driver.Press("Privacy");
        driver.StepSeconds(1);
        driver.Press("HowYouPlay Off");
        driver.StepSeconds(1);
        driver.Press("Turn off");
        driver.StepSeconds(1);
        driver.StepUntil(() => !File.Exists(file), 5, "the end of the file");
        (hold, _) = (static () => Task.CompletedTask, answer.TrySetResult());
        driver.StepUntil(() => asked.Contains("DELETE /measurements") && Kept().Count == 0, 10, "the server to forget", 1);
        Play("after");
        PassTime();
        Assert.False(File.Exists(file));
        Assert.Empty(Kept());
        driver.AssertNoErrors();
    }

    [Fact]
    public void A_refused_batch_holds_up_nothing_and_a_full_day_is_waited_out()
    {
        var address = Start();
        Begin($$$"""{"1.0":{"server":"{{{address}}}"}}""");
        magazine.Driver.StepUntil(static () => Firebase_Auth.SignedIn, 20, "the account");
        PrivacyFlow.Instance!.Choose(Purpose.HowYouPlay, true);
        refusal = (StatusCodes.Status400BadRequest, "Unreadable");
        Play("never understood");
        PassTime(() => asked.Contains("POST /measurements"));
        magazine.Driver.StepSeconds(1);
        refusal = (StatusCodes.Status413PayloadTooLarge, "DayFull");
        Play("too much for today");
        PassTime(() => asked.Count(IsMeasuring) == 2);
        refusal = null;
        PassTime();
        Assert.Equal(2, asked.Count(IsMeasuring));
        magazine.Driver.World.Clock.Date += TimeSpan.FromHours(2);
        PassTime(() => Kept().Count > 0);
        Assert.Equal(["too much for today"], Kept());
    }

    [Fact]
    public void The_first_price_holds_at_once_and_a_changed_one_when_the_player_comes_back_after_half_an_hour()
    {
        var driver = magazine.Driver;
        Begin(null);
        driver.StepSeconds(5);
        // The server wasn't available at the start.
        Write(7);
        driver.StepUntil(static () => Price == 7, 60, "the publisher's price");
        Write(8);
        Return(20);
        Assert.Equal(7, Price);
        Return(11);
        driver.StepUntil(static () => Price == 8, 10, "the new price");

        void Write(int tokens)
        {
            var path = Path.Combine(driver.Folder, "feed", "Values", "daily_puzzle_cost_today.json");
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            File.WriteAllText(path, $$$"""{"none":{"tokens":{{{tokens}}}}}""" + new string(' ', tokens));
        }

        void Return(int minutes)
        {
            driver.World.Clock.Date += TimeSpan.FromMinutes(minutes);
            driver.World.NotifyFocus(true);
            driver.StepSeconds(6);
        }
    }

    [Fact]
    public void The_hosted_configuration_tells_what_is_used_of_the_publisher()
    {
        var feed = Path.Combine(magazine.Driver.Folder, "feed");
        foreach (var list in new[] { "Values", "PuzzleData/specialIssues" })
            Directory.CreateDirectory(Path.Combine(feed, list));
        File.WriteAllText(Path.Combine(feed, "Values", "daily_puzzle_cost_today.json"), """{"none":{"tokens":7}}""");
        File.WriteAllText(Path.Combine(feed, "PuzzleData/specialIssues", "99.json"), "no list");
        foreach (
            var (used, price, content) in new[]
            {
                ("""{"auth":true}""", 4, false),
                ("""{"auth":true,"database":true}""", 7, false),
                ("""{"database":true,"remotecontent":true}""", 7, true),
            }
        )
        {
            Begin($$$"""{"1.0":{"firebase":{{{used}}}}}""");
            magazine.Driver.StepSeconds(12);
            magazine.Driver.StepUntil(
                () => (Price, File.ReadAllText(Path.Combine(magazine.Driver.Folder, "gridwise.log")).Contains("specialIssues/99")) == (price, content),
                20,
                used
            );
        }
    }

    [Fact]
    public void The_game_plays_and_closes_beside_a_server_that_never_answers()
    {
        using var silence = new TcpListener(IPAddress.Loopback, 0);
        silence.Start();
        Begin($$$"""{"1.0":{"server":"http://{{{silence.LocalEndpoint}}}"}}""");
        magazine.Driver.StepUntil(silence.Pending, 10, "a question");
        magazine.Driver.StepSeconds(10);
        var closing = Stopwatch.StartNew();
        magazine.Driver.Close();
        Assert.InRange(closing.Elapsed, TimeSpan.Zero, TimeSpan.FromSeconds(10));
        magazine.Driver.Begin();
        magazine.Driver.StepUntil(static () => LoadGridwise.GamePlaying, 20, "the start of play");
        magazine.Open(Magazine.Month, 2);
        magazine.Driver.AssertNoErrors();
    }

    [Fact]
    public void Only_a_protected_configuration_names_a_server()
    {
        foreach (var (address, good) in new[] { ("https://magazine.example.org", true), ("http://magazine.example.org", false), ("magazine", false) })
        {
            Begin($$$"""{"1.0":{"server":"{{{address}}}"}}""");
            Assert.Equal((address, good), (address, Firebase_App.Available));
        }
        Firebase_App.Address = "https://other.example.org";
        Begin("{}");
        Assert.True(Firebase_App.Available);
    }

    [Fact]
    public void A_begun_issue_goes_to_the_server_without_its_key_and_is_the_same_from_everywhere()
    {
        var files = Enumerable
            .Range(0, 2)
            .Select(number =>
            {
                var (kept, plain) = (Path.Combine(folder, $"{number}.db"), Path.Combine(folder, $"{number}.plain"));
                using (var connection = ContentDatabase.Open(kept))
                    ContentMerge.Issue(connection, Path.Combine(magazine.Driver.Folder, ContentFiles.WorkingName), Magazine.Month);
                Firebase_Storage.Open(kept, plain);
                return plain;
            })
            .ToList();
        Assert.StartsWith("SQLite format 3", File.ReadAllText(files[0]));
        Assert.Equal(File.ReadAllBytes(files[0]), File.ReadAllBytes(files[1]));

        Firebase_Storage.Close(files[0]);
        using (var connection = ContentDatabase.Open(files[0], true))
            Assert.Equal((long)Magazine.Month, connection.Ask("SELECT IssueID FROM Issue"));
        using (var connection = new SqliteConnection($"Data Source={files[1]};Pooling=False"))
        {
            connection.Open();
            connection.Run("CREATE VIEW Trap AS SELECT 1");
        }
        Assert.Throws<InvalidDataException>(() => Firebase_Storage.Close(files[1]));
    }

    public void Dispose()
    {
        magazine.Dispose();
        Stop();
        Directory.Delete(folder, true);
    }

    /// <summary>Calls a function, and returns the server's error message.</summary>
    private string Call(string function)
    {
        var told = new List<string>();
        Firebase_Functions.Call(function, new { }, null, static (_, _, _) => Assert.Fail(), (_, _, message) => told.Add(message));
        magazine.Driver.StepUntil(() => told.Count > 0, 10, "an answer");
        return Assert.Single(told);
    }

    private static void Play(string title) => Analytics.Record_SpecialIssueCompleted(title);

    private static bool IsMeasuring(string question) => question.Contains("measurements", StringComparison.Ordinal);

    /// <summary>Lets six minutes pass, or waits until a condition is true.</summary>
    private void PassTime(Func<bool>? until = null)
    {
        if (until is null)
            magazine.Driver.StepSeconds(360);
        else
            magazine.Driver.StepUntil(until, 360, every: 1);
    }

    /// <summary>The titles that the server has received.</summary>
    private List<string> Kept()
    {
        List<string> kept = [];
        Aside(async () =>
        {
            await using var scope = server!.Services.CreateAsyncScope();
            kept = await scope
                .ServiceProvider.GetRequiredService<Gridwise.Server.Data.Magazine>()
                .Measurements.Where(static one => one.Name == "issue_completed")
                .Select(static one => one.Parameters)
                .ToListAsync();
        });
        return kept.ConvertAll(static text => JsonDocument.Parse(text).RootElement.GetProperty("name").GetString()!);
    }

    private string Start()
    {
        server = MagazineServer.Build(["--Folder", folder, "--Urls", "http://127.0.0.1:0", "--Publisher", "Jo Miller, jo@example.org"]);
        server.Use(
            async (context, next) =>
            {
                asked.Enqueue($"{context.Request.Method} {context.Request.Path}");
                if (IsMeasuring(context.Request.Path))
                    await hold();
                if (refusal is not var (status, reason) || context.Request.Path != "/measurements")
                {
                    await next(context);
                    return;
                }
                context.Response.StatusCode = status;
                await context.Response.WriteAsync(reason);
            }
        );
        Aside(async () =>
        {
            await MagazineServer.Prepare(server);
            await server.StartAsync();
        });
        return MagazineServer.AddressForGames(server);
    }

    private void Stop()
    {
        var stopping = server;
        server = null;
        if (stopping is not null)
            Aside(async () =>
            {
                await stopping.StopAsync();
                await stopping.DisposeAsync();
            });
    }

    /// <summary>Runs work on another thread. The game's own thread would wait for frames, which are blocked here.</summary>
    private static void Aside(Func<Task> work) => Task.Run(work).Wait();

    private void Begin(string? configuration)
    {
        magazine.Driver.Close();
        if (configuration is not null)
            File.WriteAllText(Path.Combine(magazine.Driver.Folder, AWSConfig.FileName), configuration);
        magazine.Driver.Begin();
        magazine.Driver.StepUntil(static () => LoadGridwise.GamePlaying, 20, "the start of play");
    }

    private void Publish(string file, string text)
    {
        var path = Path.Combine(folder, "feed", file);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
        // The server checks its files once per second.
        if (server is not null)
            Thread.Sleep(1100);
    }
}
