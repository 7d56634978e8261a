using System.Text.Json;
using Gridwise.Platform;
using Gridwise.Platform.Server;

namespace Gridwise.Load;

/// <summary>Simulates a player with an account. It sends the same requests as the real game, and as often.</summary>
internal sealed class Reader(int number, bool plays, Trial trial)
{
    /// <summary>The seconds between checks of the account with its letters and issues; between checks of the feed; and between sending analytics.</summary>
    private const double Look = 30;
    private const double LookAtFeed = 5;
    private const double Measure = 300;

    /// <summary>The seconds between saves, and until the game is closed. After that, it starts again at once.</summary>
    private const int ShortestMove = 20;
    private const int LongestMove = 50;
    private const int ShortestEvening = 300;
    private const int LongestEvening = 900;

    private static readonly JsonElement Parameters = JsonSerializer.SerializeToElement(
        new
        {
            puzzle_type = "Sudoku",
            puzzle_id = 703762,
            difficulty = "Hard",
            seconds = 341,
        }
    );

    private readonly AccountSave save = new(plays);
    private readonly SemaphoreSlim turn = new(1);
    private long version;
    private long post;
    private bool hasHeardOfIssue;

    public int Answered => save.Answered;

    /// <summary>Whether it has received the issue that was published during the test.</summary>
    public bool HasNewIssue { get; private set; }

    /// <summary>Whether the player is signed in and shares the save with other computers, as every second one does. The others only store a backup.</summary>
    private bool IsMember => plays && number % 2 == 0;

    public async Task SignUp()
    {
        using var game = Open();
        await Ask("sign up", () => game.SignInDevice());
        if (IsMember)
            await Ask("register", () => game.Register($"reader{number}@example.org", "secret1", $"Reader {number}"));
        await Write(game, save.WriteAll());
    }

    public async Task Play(CancellationToken night)
    {
        await Rest(Random.Shared.NextDouble() * trial.Arrival, night);
        while (!night.IsCancellationRequested)
        {
            using var game = Open();
            using var evening = CancellationTokenSource.CreateLinkedTokenSource(night);
            evening.CancelAfter(trial.Pace * Random.Shared.Next(ShortestEvening, LongestEvening));
            await Play(game, evening.Token);
        }
    }

    /// <summary>Checks that the server has everything it has confirmed.</summary>
    public async Task ReadBack()
    {
        using var game = Open();
        version = 0;
        while (!await Read(game))
            await Task.Delay(1000);
    }

    private async Task Play(ServerConnection game, CancellationToken evening)
    {
        (version, post) = (0, 0);
        var (publisher, issues) = (
            new ServerPublisher(game) { Interval = trial.Pace * 60 },
            new ServerFiles(game, static (from, to) => File.Copy(from, to, true), static _ => { })
        );
        await Read(game);
        await Ask("offers", game.Offers);
        await Task.WhenAll(
            Every(ShortestMove, LongestMove, () => Exchange(game, true), evening),
            Every(Look, Look, () => LookAround(game, issues), evening),
            Every(LookAtFeed, LookAtFeed, () => ListenToFeed(publisher), evening),
            Every(
                Measure,
                Measure,
                () =>
                    Ask("measured", () =>
                        game.Send(
                            [.. Enumerable.Range(0, 30).Select(one => new Measurement(DateTime.UtcNow.AddSeconds(-one), "puzzle_start", Parameters))],
                            default
                        )
                    ),
                evening
            )
        );
        // Send the latest changes on closing.
        await Exchange(game, true);
    }

    private async Task LookAround(ServerConnection game, ServerFiles issues)
    {
        await Ask("letters", async () => post = (await game.ReadPost(post, default))?.Version ?? post);
        if (!IsMember)
            return;
        await Ask("issues", () => FollowIssues(issues));
        await Exchange(game, false);
    }

    private async Task Exchange(ServerConnection game, bool hasPlayed)
    {
        await turn.WaitAsync();
        try
        {
            if (await Read(game) && hasPlayed)
                await Write(game, save.WriteMove(Random.Shared.Next(3) == 0));
        }
        finally
        {
            turn.Release();
        }
    }

    private async Task<bool> Read(ServerConnection game)
    {
        Changes? changes = null;
        if (!await Ask(version == 0 ? "whole save" : "changes", async () => changes = await game.Read(version, default)))
            return false;
        if (changes is null && version > 0)
            return true;
        if (save.Check(changes?.Documents ?? [], version == 0) is { } fault)
            trial.NoteFault($"Account {number}: {fault}");
        version = changes?.Version ?? 0;
        return true;
    }

    private async Task Write(ServerConnection game, IReadOnlyList<Document> batch)
    {
        if (await Ask("save", () => game.Write(batch, default)))
            save.NoteAnswer();
    }

    /// <summary>Stores the issue of the month in which the player has begun.</summary>
    private async Task FollowIssues(ServerFiles issues)
    {
        if (!(await issues.Names(default)).Contains(Path.GetFileName(trial.BegunIssue)))
            await issues.Offer(trial.BegunIssue, default);
    }

    private async Task ListenToFeed(ServerPublisher publisher)
    {
        hasHeardOfIssue |= await publisher.News(Trial.IssueList, default) is { } list && list.ContainsKey(Trial.NewIssue);
        if (HasNewIssue || !hasHeardOfIssue)
            return;
        var path = FileOf("issue");
        await Ask("new issue", async () =>
            HasNewIssue = await publisher.Fetch($"{Trial.NewIssue}.db", path, default) && new FileInfo(path).Length == new FileInfo(trial.BegunIssue).Length
        );
        File.Delete(path);
    }

    private async Task Every(double shortest, double longest, Func<Task> step, CancellationToken end)
    {
        while (await Rest(shortest + Random.Shared.NextDouble() * (longest - shortest), end))
            await step();
    }

    private async Task<bool> Rest(double seconds, CancellationToken end)
    {
        await Task.Delay(trial.Pace * seconds, end).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        return !end.IsCancellationRequested;
    }

    private Task<bool> Ask(string question, Func<Task> ask) => trial.Answers.Note(question, ask);

    private ServerConnection Open() => new(trial.AddressOf(number), FileOf("json"), static _ => { });

    private string FileOf(string kind) => Path.Combine(trial.Folder, $"{number}.{kind}");
}
