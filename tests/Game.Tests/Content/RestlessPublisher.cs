using System.Text.Json;
using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Events;
using Gridwise.Game.Tests.AppFrame;
using Gridwise.Game.Tests.Pages;
using Gridwise.Hub;
using Gridwise.Pages;
using Gridwise.Player.Content;
using Gridwise.Player.Save;
using Gridwise.Press;
using Gridwise.Press.Database;
using Gridwise.Press.Publishing;
using Gridwise.Rules;
using Gridwise.Ui;

namespace Gridwise.Game.Tests.Content;

/// <summary>Simulates a publisher who keeps correcting his issues, rightly and wrongly, while a player presses anything at any time,
/// and sometimes plays another print on another computer. After each action, everything must show the same print,
/// and all that the player has begun must still be on its page.</summary>
internal sealed class RestlessPublisher : IDisposable
{
    public const string Word = "restless-publisher";

    private const int Actions = 150;
    private const int Earlier = 202609;

    /// <summary>A Sudoku with four open cells, so that the player can leave it half solved.</summary>
    private static readonly byte[] Board = [0x11, 0x12, 0x13, 0x14, 0x13, 0x14, 0x11, 0x12, 0x12, 0x11, 0x14, 0x13, 0x04, 0x03, 0x02, 0x01];

    private static readonly int[] Issues = [Magazine.Month, Magazine.Special, Earlier];

    private readonly Random random;
    private readonly Magazine magazine = new(null, "Firebase_Database");
    private readonly string press = Directory.CreateTempSubdirectory("gridwise-press-").FullName;
    private readonly string? shared;
    private readonly List<string> diary = [];

    /// <summary>What the player has begun on the other computer.</summary>
    private readonly HashSet<int> begunElsewhere = [];

    /// <summary>The board of each puzzle that the player has begun.</summary>
    private readonly Dictionary<int, string> boards = [];

    /// <summary>The puzzles in which he has drawn something, and the print that they were in.</summary>
    private readonly Dictionary<int, Issue> drawn = [];

    private DateTime published = new(2026, 10, 20, 9, 0, 0, DateTimeKind.Utc);
    private int lastPuzzle = 10_000;
    private int editions;
    private int printsElsewhere;

    private RestlessPublisher(int seed)
    {
        random = new(seed);
        if (seed % 2 == 0)
            Driver.Resize(1344, 768);
        Content.Database!.Run("UPDATE Sudoku SET Grid=?", Board);
        Magazine.BeginEvent();
        if (seed % 3 != 0)
            return;
        CloudSaveManager.SharedFolder = shared = Directory.CreateDirectory(Path.Combine(press, "shared")).FullName;
        Restart(false);
    }

    private Driver Driver => magazine.Driver;

    /// <summary>The folder for downloads. A file in its place refuses them, as a full disk would.</summary>
    private string Arriving => Path.Combine(Driver.Folder, "arriving");

    private string Feed => Path.Combine(Driver.Folder, "feed");

    private string EntryOf(int issue) =>
        Path.Combine(
            Directory.CreateDirectory(Path.Combine(Feed, IssueNumber.IsMonth(issue) ? PublishedFolder.Months : PublishedFolder.Specials)).FullName,
            $"{issue}.json"
        );

    private static PuzzleDataManager Content => PuzzleDataManager.instance!;

    /// <summary>Runs this many simulations. Returns the exit code.</summary>
    public static int Run(int times, int first) =>
        Trials.Run("Player", [.. Enumerable.Range(first, times)], Play, atOnce: Math.Max(1, Environment.ProcessorCount / 2));

    /// <summary>Runs one simulation. Returns what went wrong, with the last actions, or null.</summary>
    public static string? Play(int seed)
    {
        using var life = new RestlessPublisher(seed);
        try
        {
            life.Live();
            return null;
        }
        catch (Exception fault)
        {
            return $"{fault.Message}\n  {string.Join("\n  ", life.diary.TakeLast(25))}\n{fault.StackTrace}";
        }
    }

    public void Dispose()
    {
        magazine.Dispose();
        Directory.Delete(press, true);
    }

    private void Live()
    {
        for (var action = 0; action < Actions; action++)
        {
            if (random.Next(6) == 0)
                Note(Publish());
            if (random.Next(30) == 0 && shared is not null)
                Note(PlayElsewhere());
            if (random.Next(File.Exists(Arriving) ? 8 : 40) == 0)
                Note(FillDisk());
            if (random.Next(60) == 0)
                Note(Restart(random.Next(2) == 0));
            if (random.Next(10) == 0 && GameState.currentState == GameState.STATE.ShowingDailyPage)
                Note(LookAtPage());
            else if (random.Next(6) == 0)
                Note(Rest());
            else
                Note($"{GameState.currentState}: {ImpatientPlayerTests.DoSomething(Driver, random)}");
            // Check while things move, too.
            for (var looks = random.Next(1, 4); looks > 0; looks--)
            {
                Driver.StepSeconds(random.Next(3) == 0 ? random.NextDouble() * 3 : random.NextDouble() * 0.2);
                Check();
            }
        }
        if (File.Exists(Arriving))
            File.Delete(Arriving);
        // In the end, a print that has all begun puzzles reaches whoever comes home. Another computer's print of the month may come before, with others.
        var last = Issues.Where(issue => issue != Magazine.Month || shared is null).ToList();
        foreach (var issue in last)
            Print(issue, PagesOf(issue), "Final");
        Note("The last corrections");
        ImpatientPlayerTests.GoHome(Driver, "the last action");
        // The purse may still be open.
        for (var tries = 0; tries < 5 && !Layers.PlayerIsFree; tries++)
        {
            Driver.Press(Key.Escape);
            Driver.StepSeconds(1);
        }
        Driver.StepUntil(() => last.TrueForAll(static issue => Content.GetIssueUsingDBID(issue)?.Title.EndsWith("Final") == true), 60, "the last corrections");
        Check();
        Driver.AssertNoErrors();
    }

    private void Note(string what) => diary.Add(what);

    /// <summary>The puzzles on each page of an issue as the player has it. The earlier month is new to him at first.</summary>
    private static List<int[]> PagesOf(int issue) =>
        Content.GetIssueUsingDBID(issue) is { } now
            ? now.Pages.ConvertAll(static page => page.Puzzles.Where(static slot => slot.Type == PuzzleType.Sudoku).Select(static slot => slot.ID).ToArray())
            : [.. Enumerable.Range(100, Magazine.PagesAMonth).Select(static page => new[] { page * 10 + 1, page * 10 + 2 })];

    private string Publish()
    {
        var issue = random.Next(2) == 0 && DailyPageScreen.ActiveIssue is { } open ? open.dbID : Issues[random.Next(Issues.Length)];
        var pages = PagesOf(issue);
        foreach (var page in pages)
            if (random.Next(4) == 0)
                page[random.Next(page.Length)] = ++lastPuzzle;
        var mistake = random.Next(15);
        var file = Print(issue, pages, $"Edition {editions}", alters: mistake == 0, isTooNew: mistake == 1);
        var place = Path.Combine(Feed, PublishedFolder.Files, file.Filename);
        if (mistake == 2)
            File.Delete(place);
        if (mistake == 3)
            File.WriteAllText(EntryOf(issue), JsonSerializer.Serialize<PublishedFile[]>([file with { CoverFilename = "mistyped.png" }]));
        if (mistake == 4)
            File.WriteAllBytes(place, File.ReadAllBytes(place)[..5000]);
        return $"Edition {editions} of {issue}{mistake switch { 0 => ", with other boards", 1 => " is too new", 2 => " has no file", 3 => " has no cover", 4 => " is cut off", _ => "" }}";
    }

    /// <param name="alters">Whether the puzzles have other boards under the same numbers.</param>
    /// <param name="isTooNew">Whether it has a puzzle that this game can't read.</param>
    private PublishedFile Print(int issue, List<int[]> pages, string title, bool alters = false, bool isTooNew = false)
    {
        var path = Path.Combine(press, $"{issue}_{++editions}.db");
        Write(path, issue, pages, title, alters, isTooNew);
        // An entry keeps its cover, even a mistyped one.
        File.Delete(EntryOf(issue));
        // Dates are only stored to the second.
        return PublishedFolder.Publish(path, Feed, published = published.AddMinutes(1), default, null)[0];
    }

    private static void Write(string path, int issue, List<int[]> pages, string title, bool alters = false, bool isTooNew = false)
    {
        using (var writer = new ContentWriter(path))
        {
            var isMonth = IssueNumber.IsMonth(issue);
            writer.Add(
                "Issue",
                issue,
                "01-10-2026 00:00:00",
                isMonth ? title : $"1. {title}",
                isMonth ? ""
                    : pages[0][0] % 2 == 0 ? "#TAG:vary"
                    : "#TAG:sudo",
                isMonth ? 1_000_000 + issue % 100 * 10_000 + issue / 100 : 0,
                1,
                null,
                null
            );
            var firstPage =
                issue == Earlier ? 2000
                : issue == Magazine.Month ? 1000
                : 1000 + Magazine.PagesAMonth;
            foreach (var (index, page) in pages.Index())
            {
                writer.Add("IssuePage", firstPage + index, issue, isMonth ? (index + 1) * 1_000_000 + issue % 100 * 10_000 + issue / 100 : 0, index + 1, 0, 0);
                foreach (var (slot, id) in page.Index())
                {
                    var (cell, size) = slot == 0 ? (11, 22) : (31, 11);
                    writer.Add("IssuePagePuzzle", firstPage + index, (int)PuzzleType.Sudoku, 0, 1, cell * 256 + cell, size * 256 + size, 0, id);
                    var board = Content.Database!.Ask("SELECT Grid FROM Sudoku WHERE PuzzleID=?", id) as byte[] ?? Board;
                    writer.Add("Sudoku", id, 4, alters ? board.Reverse().ToArray() : board);
                }
            }
            if (isTooNew)
                writer.Add("IssuePagePuzzle", firstPage, (int)PuzzleType.PictureCross, 0, 1, 13 * 256 + 13, 11 * 256 + 11, 0, 501);
            if (isTooNew)
                writer.Add("PictureCross", 501, "A tower", 10, 15, new byte[19], null, 0);
            writer.Complete();
        }
    }

    /// <summary>The player has another print of the month on another computer, and has begun some of its puzzles.</summary>
    private string PlayElsewhere()
    {
        var print = PagesOf(Magazine.Month).ConvertAll(page => page.Select(_ => ++lastPuzzle).ToArray());
        for (var count = random.Next(1, 8); count > 0; count--)
        {
            var page = random.Next(print.Count);
            begunElsewhere.Add(print[page][0]);
            GameSaveManager.instance!.SavePuzzleUnlocked(PuzzleType.Sudoku, print[page][0], PuzzleDifficulty.Hard);
        }
        var folder = Directory.CreateDirectory(Path.Combine(shared!, "issues")).FullName;
        // The game itself may use the next numbers.
        printsElsewhere += 100;
        var path = Path.Combine(press, $"{Magazine.Month}.{printsElsewhere}.db");
        Write(path, Magazine.Month, print, $"Print {printsElsewhere}");
        File.Move(path, Path.Combine(folder, Path.GetFileName(path)));
        return $"Print {printsElsewhere} from the other computer";
    }

    private string FillDisk()
    {
        if (File.Exists(Arriving))
        {
            File.Delete(Arriving);
            return "The disk has room again";
        }
        try
        {
            // This fails while there are downloads in it.
            if (Directory.Exists(Arriving))
                Directory.Delete(Arriving);
            File.WriteAllText(Arriving, "");
            return "The disk is full";
        }
        catch (Exception trouble) when (trouble is IOException or UnauthorizedAccessException)
        {
            return "The disk is nearly full";
        }
    }

    private string Restart(bool isKilled)
    {
        magazine.Restart(isKilled);
        drawn.Clear();
        return isKilled ? "The power fails" : "Starts again";
    }

    /// <summary>The player does nothing for some seconds, wherever he is, or goes home first.</summary>
    private string Rest()
    {
        if (random.Next(2) == 0)
            ScreenTransitions.instance!.GoHome();
        for (var seconds = random.Next(2, 12); seconds > 0; seconds--)
        {
            Driver.StepSeconds(1);
            // A second of the game takes much less, but downloads and merges need their time.
            Thread.Sleep(random.Next(60));
            Check();
        }
        return "rests";
    }

    /// <summary>The player looks at a page for some minutes. If he is led home, the new print has to be there.</summary>
    private string LookAtPage()
    {
        // He may be about to leave it.
        Driver.StepSeconds(2);
        if (GameState.currentState != GameState.STATE.ShowingDailyPage || DailyPageScreen.ActiveIssue is not { } issue)
            return "looks";
        var until = Driver.World.Clock.Now + 170;
        Driver.StepUntil(() => GameState.currentState != GameState.STATE.ShowingDailyPage || Driver.World.Clock.Now > until, 200);
        if (GameState.currentState is not (GameState.STATE.SwitchingToHUB or GameState.STATE.ShowingHUB))
            return $"looks at {issue.Title}";
        Driver.StepUntil(() => Content.GetIssueUsingDBID(issue.dbID) != issue, 20, $"what {issue.Title} was closed for");
        return $"is led home from {issue.Title}";
    }

    private void Check()
    {
        foreach (var issue in Content.Issues)
        {
            var shown = issue.Pages.SelectMany(static page => page.Puzzles).Where(static slot => slot.Type == PuzzleType.Sudoku).Select(static slot => slot.ID);
            var stored = new List<int>();
            Content.Query(
                "SELECT PuzzleID FROM IssuePagePuzzle JOIN IssuePage USING (IssuePageID) WHERE IssueID=? AND Type=?",
                row => stored.Add(row.Int("PuzzleID")),
                issue.dbID,
                (int)PuzzleType.Sudoku
            );
            Assert.Equal(stored.Order(), shown.Order());
        }
        foreach (var (place, issue) in Shown())
            if (issue is not null && !Content.Issues.Contains(issue))
                Assert.Fail($"{place} still has {issue.Title}");
        foreach (var task in GameSaveManager.tasks.ActiveTasks.Where(static task => task is { completed: false, nowInvalid: false, puzzleID: > 0 }))
            Assert.True(task.issue!.FindPuzzle(task.puzzleType, task.puzzleID, out _), $"A suggestion leads to {task.puzzleID}");
        foreach (var (_, piece) in PuzzleEvents.OpenPieces)
            if (piece.PuzzleLocation is { issue: { } issue } found)
                Assert.True(issue.FindPuzzle(found.type, found.ID, out var page) && page == found.page, $"A piece lies on {found.ID}");

        foreach (var id in GameSaveManager.instance!.RetreiveSavePuzzleIDs(PuzzleType.Sudoku))
        {
            if (Content.FindIssue(PuzzleType.Sudoku, id, out _) is not { } issue)
            {
                Assert.True(begunElsewhere.Contains(id), $"Puzzle {id} was begun, and is gone");
                continue;
            }
            begunElsewhere.Remove(id);
            var board = Convert.ToHexString((byte[])Content.Database!.Ask("SELECT Grid FROM Sudoku WHERE PuzzleID=?", id)!);
            Assert.True(boards.TryAdd(id, board) || boards[id] == board, $"Puzzle {id} was begun, and has another board");
            if (PuzzleDataManager.retrieveSave(PuzzleType.Sudoku, id, out var solved, out _, out _) is { Length: > 0 } || solved > 0)
                drawn[id] = issue;
            // The player may begin a puzzle again, but not in the moment in which a new print comes.
            else if (drawn.Remove(id, out var before))
                Assert.True(before == issue, $"Puzzle {id} is empty again");
        }
    }

    private static IEnumerable<(string Place, Issue? Issue)> Shown()
    {
        var issues = ManageIssues.instance!;
        var calendar = (HUBScrollableCalendar)issues.hubCalendar!;
        yield return ("The calendar", calendar.ActiveIssue);
        yield return ("Today", calendar.TodaysIssue);
        yield return ("The chosen day", calendar.SelectedIssue);
        yield return ("The large day", calendar.OpenDay?.Issue);
        yield return ("The month being played", issues.ActiveIssue);
        yield return ("The special issue being played", issues.ActiveSpecialIssue);
        yield return ("The page", DailyPageScreen.ActiveIssue);
        foreach (var (_, issue) in issues.Months)
            yield return ("The months", issue);
        foreach (var issue in issues.SpecialIssues)
            yield return ("The special issues", issue);
        foreach (var issue in ((HUBSpecials)issues.hubSpecials!).Shelves.SelectMany(static shelf => shelf.Issues))
            yield return ("A shelf", issue);
        foreach (var task in GameSaveManager.tasks.ActiveTasks)
            yield return ("A suggestion", task is { completed: false, nowInvalid: false } ? task.issue : null);
        foreach (var (_, piece) in PuzzleEvents.OpenPieces)
            yield return ("A piece", piece.PuzzleLocation?.issue);
    }
}
