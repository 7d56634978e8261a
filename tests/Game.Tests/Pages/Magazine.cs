using System.Numerics;
using Gridwise.AppFrame;
using Gridwise.Engine.Testing;
using Gridwise.Events;
using Gridwise.Pages;
using Gridwise.Player.Content;
using Gridwise.Press.Composer;
using Gridwise.Press.Covers;
using Gridwise.Press.Database;
using Gridwise.Puzzles.Sudoku;
using Gridwise.Rules;
using Gridwise.Rules.WordStack;
using Gridwise.Scenes;

namespace Gridwise.Game.Tests.Pages;

/// <summary>The complete game with a small magazine: October 2026 with a few dated pages, and a special issue.</summary>
public sealed class Magazine : IDisposable
{
    public const int Month = 202610;
    public const int Special = 7;
    public const int PagesAMonth = 20;

    private const int SudokuSide = 4;

    /// <summary>The slots of a dated page: kind, first cell and size, which are the same on both grids. Special pages only have the first.</summary>
    private static readonly (PuzzleType Type, int Cell, int Size)[] Slots =
    [
        (PuzzleType.Sudoku, 11, 22),
        (PuzzleType.Sudoku, 31, 11),
        (PuzzleType.Custom, 13, 21),
    ];

    /// <summary>A Sudoku of 4 x 4 cells, in which only the last one is open. Its solution is 1.</summary>
    private static readonly byte[] Sudoku = [0x11, 0x12, 0x13, 0x14, 0x13, 0x14, 0x11, 0x12, 0x12, 0x11, 0x14, 0x13, 0x14, 0x13, 0x12, 0x01];

    private static readonly Lazy<byte[]> Cover = new(static () => new ShelfCover(Shelf.Mixed, 1).Paint());

    private readonly string folder = Directory.CreateTempSubdirectory("gridwise-page-").FullName;

    /// <summary>Features that start by themselves and would interfere with the tests.</summary>
    private static readonly string[] SwitchedOff = ["Game_Welcome", "Game_NewDay", "Game_Tutorial", "Game_PrintsMonths", "Firebase_Database"];

    public Magazine(DateTime? date = null, params string[] switchedOn)
    {
        Print(Path.Combine(folder, ContentFiles.WorkingName));
        var switches = string.Join(',', SwitchedOff.Except(switchedOn).Select(name => $"\"{name}\":false"));
        File.WriteAllText(Path.Combine(folder, "switches.json"), $$$"""{"Enabled":true,"Settings":{{{{switches}}}}}""");
        AllScenes.Register();
        Driver = new Driver(
            new DriverOptions
            {
                DataFolder = folder,
                Date = date ?? new DateTime(2026, 10, 14, 9, 0, 0),
                Start = static world => world.LoadScene("Game"),
            }
        );
        Driver.StepUntil(() => LoadGridwise.GamePlaying, 20, "the start of play");
        Driver.StepSeconds(1);
    }

    public Driver Driver { get; }

    public static DailyPage Page => DailyPageScreen.ActivePageView!;

    public static DailyPageScreen Screen => DailyPageScreen.instance!;

    /// <summary>Closes the game, or ends it like a power cut, and starts it again.</summary>
    public void Restart(bool isKilled)
    {
        if (isKilled)
            Driver.Kill();
        else
            Driver.Close();
        Driver.Begin();
        Driver.StepUntil(static () => LoadGridwise.GamePlaying, 20, "the start of play");
    }

    /// <summary>Opens a page from the home screen.</summary>
    public void Open(int issueID, int pageIndex)
    {
        var issue = PuzzleDataManager.instance!.GetIssueUsingDBID(issueID)!;
        ScreenTransitions.instance!.HideHUBSelectPage(issue, pageIndex, issue.Pages[pageIndex]);
        Driver.StepUntil(() => Screen.totallyVisible, 10, "the page");
        Driver.StepSeconds(1);
    }

    /// <summary>Opens the first unsolved puzzle of a page, pays for it, and selects its open cell, whose solution is 1.</summary>
    public void OpenLastCell(int issueID, int pageIndex)
    {
        Open(issueID, pageIndex);
        Driver.Press(Page.ActivePanels.First(static tile => tile.HasPuzzle && !tile.IsComplete()));
        Driver.StepSeconds(1);
        Driver.Press("Play for");
        Driver.StepSeconds(1);
        if (GameState.currentState == GameState.STATE.ShowingDailyPage)
            Driver.Press("Hard");
        Driver.StepUntil(() => GameState.currentState == GameState.STATE.ShowingPuzzle, 5, "the game");
        Driver.StepSeconds(1);
        var board = Driver.Find<SudokuBoard>().Rect;
        Driver.Press(board.ToCanvas(board.LocalCentre + board.Size * new Vector2(0.375f, -0.375f)));
    }

    /// <summary>Sets the reward for the first levels of all achievements, in coins and tokens.</summary>
    public static void PayLevels(string price)
    {
        foreach (var level in new[] { "Beginner", "Novice", "Candidate" })
            PuzzleDataManager.instance!.Database!.Run("INSERT INTO Config_text VALUES (0, ?, ?)", "levelup_" + level, price);
        PuzzleDataManager.instance!.reloadConfig();
    }

    /// <summary>Adds a cover to the special issue, which has none, so that it can be advertised.</summary>
    public static void Advertise()
    {
        var issue = PuzzleDataManager.instance!.GetIssueUsingDBID(Special)!;
        if (issue.coverTexture is null)
            issue.AddCustomImage(Cover.Value);
    }

    /// <summary>Begins an event with a stack of words, whose boxes are won by solving puzzles.</summary>
    public static void BeginEvent()
    {
        PuzzleDataManager.instance!.Database!.Run(
            "INSERT INTO Events VALUES (?, ?, ?, ?, 'Piled up', '', 'Find it', 0, 0, 2, 0, 'COIN.250', ?, 'It is so.', NULL)",
            20261014,
            (int)PuzzleEventType.WORDSTACK,
            14_10_2026,
            18_10_2026,
            StackPuzzle.Write([new("Look up", 1, 1, 3, 1, [("SUN", [(0, 0), (1, 0), (2, 0)])])])
        );
        PuzzleEvents.ContentChanged();
    }

    public static Puzzle_Panel Tile(PuzzleType type) => Page.ActivePanels.Last(tile => tile.PuzzleType == type);

    public void Dispose()
    {
        Driver.Dispose();
        BusyFolder.Delete(folder);
    }

    private static void Print(string path)
    {
        using var writer = new ContentWriter(path);
        writer.CreateAllTables();
        writer.Add("Issue", Month, ContentSchema.WriteDate(new DateTime(2026, 10, 1)), "October 2026", "", 1_10_2026, 1, null, null);
        writer.Add("Issue", Special, ContentSchema.WriteDate(new DateTime(2026, 10, 1)), "1. Orchard", "#TAG:vary", 0, 0, null, null);
        for (var page = 0; page < PagesAMonth; page++)
            PrintPage(writer, Month, page, (page + 1) * 1_000_000 + 10_2026);
        for (var page = 0; page < 2; page++)
            PrintPage(writer, Special, PagesAMonth + page, 0);
        writer.Add("Config_int", 0, "PlayPuzzleAgainCost", 3);
        // Use a later date than that of the database that comes with the game, which would be merged otherwise.
        writer.Add("DataUpdates", ContentDatabase.ShippedDateName, ContentSchema.WriteDate(new DateTime(2100, 1, 1)));
        writer.Add("Snippet", 1, 4, null, "What has keys but opens no door?", "A piano");
        writer.Complete(ContentDatabase.SmallestFile);
    }

    private static void PrintPage(ContentWriter writer, int issue, int page, int date)
    {
        writer.Add("IssuePage", 1000 + page, issue, date, page % PagesAMonth + 1, 0, 0);
        for (var i = 0; i < (date == 0 ? 1 : Slots.Length); i++)
        {
            var (type, cell, size) = Slots[i];
            var id = type == PuzzleType.Custom ? 1 : page * 10 + i + 1;
            writer.Add("IssuePagePuzzle", 1000 + page, (int)type, 0, 1, cell * 256 + cell, size * 256 + size, 0, id);
            if (type == PuzzleType.Sudoku)
                writer.Add("Sudoku", id, SudokuSide, Sudoku);
        }
    }
}
