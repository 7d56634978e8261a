using System.Diagnostics;
using System.Security.Cryptography;
using Gridwise.Platform.Server;
using Microsoft.Data.Sqlite;

namespace Gridwise.Load;

/// <summary>Runs the load test, which has several parts.</summary>
internal sealed class Trial : IDisposable
{
    public const string IssueList = "PuzzleData/specialIssues";
    public const string NewIssue = "94";

    private const int Chapters = 6;
    private const int Doors = 4;
    private const int SignUpsAtOnce = 16;
    private const int IssueSize = 700_000;
    private const int MostTold = 10;

    private readonly SmallMachine machine = new();
    private readonly Doorway[] doors;
    private readonly Reader[] accounts;
    private readonly int players;
    private readonly TimeSpan chapter;
    private readonly List<string> faults = [];

    /// <param name="all">The number of accounts.</param>
    public Trial(int players, int all, TimeSpan time)
    {
        (this.players, chapter) = (players, time / Chapters);
        doors = [.. Enumerable.Range(0, Doors).Select(_ => new Doorway(machine.Ports))];
        accounts = [.. Enumerable.Range(0, Math.Max(players, all)).Select(number => new Reader(number, number < players, this))];
        BegunIssue = Path.Combine(Folder, "202612.db");
        PrintIssue(BegunIssue);
        for (var issue = 0; issue < 40; issue++)
            Publish($"{issue}");
    }

    /// <summary>The real time for one second of play. In a short test, everything is faster.</summary>
    public TimeSpan Pace => TimeSpan.FromSeconds(Math.Min(1, chapter.TotalMinutes));

    /// <summary>The seconds of play within which all players have connected.</summary>
    public double Arrival => chapter / Pace * 0.8;

    public AnswerTimes Answers { get; private set; } = new();

    /// <summary>The folder for the players' computers.</summary>
    public string Folder { get; } = Directory.CreateTempSubdirectory("gridwise-players").FullName;

    public string BegunIssue { get; }

    /// <summary>Each account has its own address, like a separate household.</summary>
    public ServerAddress AddressOf(int account) =>
        AddressAt($"127.{1 + account / 60_000}.{account / 240 % 250}.{1 + account % 240}:{doors[account % Doors].Port}");

    public void NoteFault(string fault)
    {
        lock (faults)
            faults.Add(fault);
    }

    /// <summary>Returns true if there were no errors.</summary>
    public async Task<bool> Run()
    {
        machine.Start();
        Console.WriteLine(
            $"{players} players at once, {accounts.Length} accounts, "
                + $"{chapter.TotalSeconds:0} s a chapter, {1 / Pace.TotalSeconds:0.#} times as fast as they play"
        );
        Console.WriteLine(
            "                               seconds  answers  a second  median ms  99 %  unanswered   cores: servers  database   MB: servers  database"
        );
        await Tell("All sign up", SignUp, true);
        machine.PassNight();
        using var night = new CancellationTokenSource();
        var playing = accounts.Take(players).Select(player => Task.Run(() => player.Play(night.Token))).ToList();
        await Tell("They begin to play", () => Task.Delay(chapter), true);
        var calm = await Tell("They play", () => Task.Delay(chapter), true);
        await Tell("An issue is published", PublishNow, true);
        await Tell("A server is killed", LoseServer, false);
        await Tell("The database is killed", LoseDatabase, false);
        await Tell("They play on", () => Task.Delay(chapter), true);
        await Tell("They close their games", () => Close(night, playing), true);
        await Tell("All is read back", ReadBack, true);
        Console.WriteLine("\nWhile they play                answers  median ms  99 %");
        foreach (var question in calm.Questions)
            Console.WriteLine($"{question, -30} {calm.CountOf(question), 7}    {calm.Tell(question)}");
        var found = accounts.Take(players).Count(static player => player.HasNewIssue);
        if (found < players)
            NoteFault($"{players - found} players have not found the new issue");
        Console.WriteLine($"\n{accounts.Sum(static account => account.Answered)} batches were answered, {faults.Count} faults");
        foreach (var fault in faults.Take(MostTold))
            Console.WriteLine($"FAULT: {fault}");
        return faults.Count == 0;
    }

    public void Dispose()
    {
        foreach (var door in doors)
            door.Dispose();
        machine.Dispose();
        Directory.Delete(Folder, true);
    }

    /// <param name="isCalm">Whether all servers are running, so that every request must be answered.</param>
    private async Task<AnswerTimes> Tell(string name, Func<Task> happens, bool isCalm)
    {
        var answers = Answers = new AnswerTimes();
        var (began, servers, database) = (Stopwatch.GetTimestamp(), machine.Servers.CoreTimes, machine.Database.CoreTimes);
        await happens();
        var seconds = Stopwatch.GetElapsedTime(began).TotalSeconds;
        Console.WriteLine(
            $"{name, -30} {seconds, 7:0} {answers.Count, 8} {answers.Count / seconds, 9:0}    {answers.Tell()} {answers.Unanswered, 11} "
                + $"{machine.Servers.CoreTimeSince(servers) / seconds, 16:0.00} {machine.Database.CoreTimeSince(database) / seconds, 9:0.00} "
                + $"{machine.Servers.Memory, 13} {machine.Database.Memory, 9}"
        );
        foreach (var (refusal, count) in answers.Refusals)
            NoteFault($"{name}: refused {count} times: {refusal}");
        if (isCalm && answers.Unanswered > 0)
            NoteFault($"{name}: {answers.Unanswered} questions were not answered");
        return answers;
    }

    private Task SignUp() =>
        Parallel.ForEachAsync(accounts, new ParallelOptions { MaxDegreeOfParallelism = SignUpsAtOnce }, static async (account, _) => await account.SignUp());

    private Task ReadBack() =>
        Parallel.ForEachAsync(accounts, new ParallelOptions { MaxDegreeOfParallelism = SignUpsAtOnce }, static async (account, _) => await account.ReadBack());

    private Task PublishNow()
    {
        Publish(NewIssue);
        return Task.Delay(chapter);
    }

    private async Task LoseServer()
    {
        machine.KillServer(0);
        await Task.Delay(chapter / 2);
        machine.StartServer(0);
        await Task.Delay(chapter / 2);
    }

    private async Task LoseDatabase()
    {
        machine.KillDatabase();
        await Task.Delay(chapter / 10);
        machine.StartDatabase();
        await Task.Delay(chapter * 0.9);
        // Send a request to each server, as an idle one may still use its old database connections.
        foreach (var port in machine.Ports)
        {
            using var visitor = new ServerConnection(AddressAt($"127.0.0.1:{port}"), Path.Combine(Folder, "visitor.json"), static _ => { });
            await Answers.Note("address", () => visitor.ProvidersOf("nobody@example.org"));
        }
    }

    private ServerAddress AddressAt(string place) =>
        ServerAddress.TryParse($"https://{place}#{machine.Fingerprint}", out var address)
            ? address
            : throw new InvalidOperationException("That is no address.");

    private static async Task Close(CancellationTokenSource night, List<Task> playing)
    {
        await night.CancelAsync();
        await Task.WhenAll(playing);
    }

    /// <summary>Publishes an issue. The file has to exist before its entry in the list.</summary>
    private void Publish(string issue)
    {
        var entry = Path.Combine(machine.Feed, IssueList, $"{issue}.json");
        Directory.CreateDirectory(Path.GetDirectoryName(entry)!);
        if (issue == NewIssue)
            File.Copy(BegunIssue, Path.Combine(machine.Feed, $"{issue}.db"));
        File.WriteAllText(entry, $$"""{"Filename":"{{issue}}.db","IssueID":{{issue}},"PublishedDate":"2026-12-24T08:00:00Z"}""");
    }

    private static void PrintIssue(string path)
    {
        using var connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false }.ConnectionString);
        connection.Open();
        using var command = connection.CreateCommand();
        command.CommandText = "CREATE TABLE Puzzle (Data BLOB); INSERT INTO Puzzle VALUES ($data)";
        command.Parameters.AddWithValue("$data", RandomNumberGenerator.GetBytes(IssueSize));
        command.ExecuteNonQuery();
    }
}
