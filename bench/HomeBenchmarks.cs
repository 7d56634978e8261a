using System.Diagnostics;
using Gridwise.Engine;
using Gridwise.Hub;
using Gridwise.Player.Content;
using Gridwise.Player.Save;
using Gridwise.Press.Covers;
using Gridwise.Rules;
using Gridwise.Scenes;

namespace Gridwise.Bench;

/// <summary>Measures the home screen for a player with five years of monthly issues and a hundred special issues, half of them solved.</summary>
internal static class HomeBenchmarks
{
    private const int Years = 5;
    private const int Specials = 100;
    private const int PuzzlesAPage = 11;

    private static readonly DateTime Today = new(2031, 9, 30, 8, 0, 0);

    public static IEnumerable<Benchmark> All =>
        [
            new("Home: set up", TimeSpan.FromMilliseconds(50), () => Measure(true)),
            new("Home: open", TimeSpan.FromMilliseconds(50), () => Measure(false)),
            new("Home: open solved specials", TimeSpan.FromMilliseconds(33), OpenSolvedSpecials),
        ];

    /// <param name="setUp">Whether to measure the setup at the start of the game.
    /// Otherwise, measures returning from a page to the home screen, up to the first frame.</param>
    private static TimeSpan Measure(bool setUp)
    {
        var folder = Directory.CreateTempSubdirectory("gridwise-bench");
        TimeSpan taken;
        using (
            var world = new World(
                new WorldOptions
                {
                    DataFolder = folder.FullName,
                    Headless = true,
                    Date = Today,
                }
            )
        )
        using (var picture = new Texture(810, 1080))
        {
            AllScenes.Register();
            world.LoadScene("Puzzle Data");
            GameSaveManager.instance!.Startup_SaveSystem();
            Publish(PuzzleDataManager.instance!);
            var scene = Node.Filling("Home");
            var issues = scene.Add<ManageIssues>();
            var home = HomeScene.Build(Node.Filling("Screen", scene), issues);
            home.Node.Get<Canvas>()!.Enabled = setUp;
            world.Show(scene);
            for (var frame = 0; frame < 10; frame++)
                world.Frame(1 / 60.0);
            var start = Stopwatch.GetTimestamp();
            issues.Decide();
            home.FinalizeSetup();
            GameSaveManager.tasks.BuildTasks();
            home.LinkSuggestionsToTasks(false);
            if (!setUp)
            {
                for (var frame = 0; frame < 10; frame++)
                    world.Frame(1 / 60.0);
                start = Stopwatch.GetTimestamp();
                home.Node.Get<Canvas>()!.Enabled = true;
                home.OnEntering(false);
                world.Frame(1 / 60.0);
                picture.Draw(home.Node, 810 / World.Width);
            }
            taken = Stopwatch.GetElapsedTime(start);
            foreach (var error in world.Log.Errors)
                Console.Error.WriteLine(error);
        }
        folder.Delete(true);
        return taken;
    }

    /// <summary>The longest frame while the special issues open, for a player who has solved them all for years.</summary>
    private static TimeSpan OpenSolvedSpecials()
    {
        const int loading = 100;
        const int opening = 60;
        var folder = Directory.CreateTempSubdirectory("gridwise-bench");
        var longest = TimeSpan.Zero;
        using (var world = new World(new WorldOptions { DataFolder = folder.FullName, Headless = true }))
        using (var window = new GameWindow(world, new WindowOptions { Title = "Bench", Size = (810, 1080) }))
        {
            AllScenes.Register();
            world.LoadScene("Home.Solved");
            window.Show();
            for (var frame = 0; frame < loading + opening; frame++)
            {
                if (frame == loading)
                    world.Root.GetAllBelow<HUBSpecials>()[0].panel.Pressed();
                window.TakeWaiting();
                var taken = Benchmark.Time(() => world.Frame(1 / 60.0));
                if (frame >= loading && taken > longest)
                    longest = taken;
            }
            foreach (var error in world.Log.Errors)
                Console.Error.WriteLine(error);
        }
        folder.Delete(true);
        return longest;
    }

    private static void Publish(PuzzleDataManager content)
    {
        var cover = CoverPainter.Paint("Sudoku", CoverTheme.Welcome, CoverBoard.Mixed);
        var id = 0;
        var first = new DateTime(Today.Year - Years, Today.Month, 1).AddMonths(1);
        for (var month = first; month <= Today; month = month.AddMonths(1))
            Add(
                month.Year * 100 + month.Month,
                month.ToString("MMMM yyyy"),
                "",
                1_000_000 + month.Month * 10_000 + month.Year,
                DateTime.DaysInMonth(month.Year, month.Month)
            );
        for (var special = 0; special < Specials; special++)
            Add(special + 1, $"#{special / 4 + 1}.Sudoku", $"#TAG:{(special % 4) switch { 0 => "sudo", 1 => "ksud", 2 => "picx", _ => "noux" }}", 0, 4);

        void Add(int issueID, string title, string description, int date, int pages)
        {
            var issue = new Issue();
            issue.Setup(issueID, title, description, date, 1);
            if (date == 0)
                issue.AddCustomImage(cover);
            for (var number = 1; number <= pages; number++)
            {
                var page = new PageDefinition(issueID * 100 + number, date == 0 ? 0 : date + (number - 1) * 1_000_000, number);
                for (var puzzle = 0; puzzle < PuzzlesAPage; puzzle++)
                {
                    page.AddPuzzle(PuzzleType.Sudoku, puzzle % 3, 1, 0, 0, 0, ++id);
                    if (id % 2 == 0)
                        GameSaveManager.instance!.SaveGameData(PuzzleType.Sudoku, id, null, 1, 60, true, false);
                }
                issue.Add(page);
            }
            issue.ComputeStats();
            content.Issues.Add(issue);
        }
    }
}
