using System.Diagnostics;
using Gridwise.Engine.Testing;
using Gridwise.Player.PlayerServices;
using Gridwise.PlayerServices;
using Gridwise.Rules;
using Gridwise.Scenes;

namespace Gridwise.Game.Tests.PlayerServices;

public sealed class MeasuredFileTests : IDisposable
{
    private static readonly DateTime start = new(2027, 3, 8, 7, 0, 0, DateTimeKind.Utc);

    private readonly string folder = Directory.CreateTempSubdirectory("gridwise-measured").FullName;
    private readonly List<string> told = [];

    private string Place => Path.Combine(folder, "measured.jsonl");

    public void Dispose() => Directory.Delete(folder, true);

    [Fact]
    public async Task Lines_come_back_as_they_were_and_go_once_they_are_sent()
    {
        var file = new MeasuredFile(Place, told.Add);
        const string title = "\"Sea\", page\r\n2 \u2028 <b> \ud83d\udc1f\0";
        Add(file, 0, title);
        await file.Working;
        // The power failed while a line was being written. The next start appends to it.
        File.AppendAllText(Place, "{\"time\":\"2027-");
        Add(file, 1, "half");
        for (var i = 2; i < 5; i++)
            Add(file, i, "");
        await file.Working;

        var (lines, length) = await file.Read(3);
        Assert.Equal((title, "2027-03-08T07:00:00.0000010Z"), (lines[0].Parameters.GetProperty("name").GetString(), lines[0].Time.ToString("O")));
        await file.Drop(length, file.Era);
        Assert.Equal([start.AddMicroseconds(5)], (await file.Read(10)).Lines.Select(static line => line.Time));

        // The file was cleared while the publisher's answer was on its way.
        var era = file.Era;
        file.Clear();
        Add(file, 7, "");
        await file.Drop(10, era);
        Assert.Single((await file.Read(10)).Lines);
        Assert.Empty(told);
    }

    /// <summary>The server is unavailable for a month, and the disk is full.</summary>
    [Fact]
    public async Task The_newest_stay_when_there_are_too_many_and_a_full_disk_harms_nobody()
    {
        var file = new MeasuredFile(Place, told.Add);
        for (var i = 0; i < 30; i++)
        {
            for (var j = 0; j < 400; j++)
                Add(file, i * 400 + j, new string('x', 50));
            await file.Working;
        }
        Assert.InRange(new FileInfo(Place).Length, MeasuredFile.Largest / 3, MeasuredFile.Largest);
        Assert.Equal(start.AddMicroseconds(12_000), (await file.Read(20_000)).Lines[^1].Time);

        Directory.CreateDirectory(Place + "x");
        var refused = new MeasuredFile(Place + "x", told.Add);
        Add(refused, 0, "");
        await refused.Working;
        refused.Clear();
        Assert.Empty((await refused.Read(1)).Lines);
        Assert.NotEmpty(told);
    }

    [Fact]
    public void An_event_costs_next_to_nothing()
    {
        const int events = 500;
        const int rounds = 20;
        using var game = new Driver(static world =>
        {
            Firebase_Database.Debugging = true;
            AllScenes.Register();
            world.LoadScene("Puzzle Data");
            world.LoadScene("Services");
        });
        game.StepSeconds(0.1);
        Analytics.Initialize();
        // Use the fastest of several rounds, as the computer may be busy.
        Assert.InRange(
            Enumerable
                .Range(0, rounds)
                .Min(static _ =>
                {
                    var watch = Stopwatch.StartNew();
                    for (var i = 0; i < events; i++)
                        Analytics.Record_PuzzleStart_Todays(false, PuzzleType.Sudoku, i, PuzzleDifficulty.Easy, 5);
                    return watch.Elapsed.TotalMilliseconds / events;
                }),
            0,
            0.05
        );
        game.AssertNoErrors();
        // While the disk is behind, further events may be dropped.
        game.StepUntil(static () => Firebase_Analytics.Instance!.File.Working.IsCompleted);

        // An error is recorded once, with its type and place. Its message is left out, as it may contain paths of the player's files.
        for (var i = 0; i < 3; i++)
        {
            game.World.Guard("A step", static () => throw new InvalidOperationException("/home/ann"));
            game.Step();
        }
        game.StepUntil(static () => Firebase_Analytics.Instance!.File.Working.IsCompleted);
        var last = File.ReadAllText(Path.Combine(game.Folder, Firebase_Analytics.FileName));
        Assert.Equal(2, last.Split("\"LOG_CAUGHT_EXCEPTION\":\"A step\",\"type\":\"InvalidOperationException\"").Length);
        Assert.DoesNotContain("ann", last);
    }

    private static void Add(MeasuredFile file, int number, string name) =>
        file.Add(AnalyticsEventLogger.Write(start.AddMicroseconds(number + 1), "x", [("name", name)]));
}
