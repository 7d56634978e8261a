using System.Globalization;
using System.Numerics;
using System.Runtime.CompilerServices;
using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Events;
using Gridwise.Events.PhotoAlbum;
using Gridwise.Pages;
using Gridwise.Player.Content;
using Gridwise.Player.PlayerServices;
using Gridwise.Puzzles.PictureCross;
using Gridwise.Puzzles.Sudoku;
using Gridwise.Rules;
using Gridwise.Rules.PictureCross;
using Gridwise.Scenes;
using Gridwise.Ui;
using SkiaSharp;

namespace Gridwise.Tour;

/// <summary>Simulates a player who clicks tiles, cells and keys, and draws strokes. Only the solutions are known in advance.</summary>
internal sealed class Player : IDisposable
{
    /// <summary>The folder for screenshots. Without it, none are taken.</summary>
    private static readonly string? Shots = Environment.GetEnvironmentVariable("GRIDWISE_SHOTS");

    /// <summary>Colours that differ by no more than this count as equal.</summary>
    private const int Flicker = 16;

    private readonly string way;

    /// <summary>A small screenshot of each stop so far.</summary>
    private readonly List<(string Name, byte[] Pixels)> stops = [];

    /// <param name="server">The address of the magazine's server, for a player who has one.</param>
    /// <param name="way">The test's source file, which names the folder of its screenshots.</param>
    public Player(DateTime date, string? server = null, (int, int)? window = null, [CallerFilePath] string way = "")
    {
        this.way = Path.GetFileNameWithoutExtension(way);
        Driver = new Driver(
            new DriverOptions
            {
                Date = date,
                Window = window ?? new DriverOptions().Window,
                Start = world =>
                {
                    AllScenes.Register();
                    // As on a developer's computer, every measured event is written to a file.
                    Firebase_Database.Debugging = true;
                    if (server is not null)
                        Firebase_App.Address = server;
                    world.LoadScene("Game");
                },
            }
        );
    }

    public Driver Driver { get; }

    private static GameState.STATE Screen => GameState.currentState;

    public void Dispose() => Driver.Dispose();

    /// <summary>Runs a test. If it fails, takes a screenshot of the last screen.</summary>
    public static void Walk(DateTime date, Action<Player> walk, string? server = null, (int, int)? window = null, [CallerFilePath] string way = "")
    {
        using var player = new Player(date, server, window, way);
        try
        {
            walk(player);
        }
        catch
        {
            player.Shoot("lost");
            throw;
        }
    }

    /// <summary>Checks that the log has no warnings or errors and that no earlier stop looked the same, and takes a screenshot.</summary>
    public void Look(string stop)
    {
        if (Driver.World.Log.Latest.FirstOrDefault(static line => line.Contains(" warn ") || line.Contains(" error ")) is { } trouble)
            throw new InvalidOperationException($"At \"{stop}\": {trouble}");
        var (width, height) = Driver.World.Window.Value;
        using var picture = SKBitmap.FromImage(Snapshot.Take(Driver.World, 256 * width / Math.Max(width, height), 256 * height / Math.Max(width, height)));
        var pixels = picture.Bytes;
        if (stops.Find(before => before.Pixels.Zip(pixels).All(static pair => Math.Abs(pair.First - pair.Second) <= Flicker)).Name is { } same)
            throw new InvalidOperationException($"\"{stop}\" looks like \"{same}\".");
        stops.Add((stop, pixels));
        Shoot(stop);
    }

    private void Shoot(string stop)
    {
        if (Shots is not null)
            Driver.Shot(Path.Combine(Shots, way, string.Create(CultureInfo.InvariantCulture, $"{stops.Count:00} {stop}.png")));
    }

    public void WaitFor(GameState.STATE state)
    {
        Driver.StepUntil(() => Screen == state && !Driver.World.Input.IsClosed, 20, $"{state} instead of {Screen}");
        Driver.StepSeconds(0.8);
    }

    /// <summary>Ends the guided introduction early.</summary>
    public void LeaveIntroduction()
    {
        WaitFor(GameState.STATE.ShowingDailyPage);
        Press("home");
        Press("Stop Tutorial");
        WaitFor(GameState.STATE.ShowingHUB);
    }

    /// <summary>Closes the game, and starts it again at the given time or at once.</summary>
    public void CloseAndStartAgain(DateTime? at = null)
    {
        Driver.Close();
        Driver.Begin(at);
    }

    /// <summary>Waits until this text is on the screen, and clicks it.</summary>
    public void Press(string words)
    {
        Driver.StepUntil(() => Driver.TryFind(words) is not null && !Driver.World.Input.IsClosed, 20, $"\"{words}\" to press");
        Driver.StepSeconds(0.6);
        // Meanwhile, the next popup may have begun to open.
        Driver.StepUntil(() => Driver.CanPress(words), 5, $"\"{words}\" to answer");
        Driver.Press(words);
        Driver.StepSeconds(0.6);
    }

    /// <summary>Opens today's page from the home screen, which already shows the puzzles in the wide layout.</summary>
    public void PlayToday(string? stop = null)
    {
        if (!WideSheet.IsShown)
        {
            Press("Play Today");
            if (stop is not null)
                Look(stop);
        }
        Press("Play");
    }

    /// <summary>Collects the reward for a solved puzzle and everything that follows from it, and returns to the page.</summary>
    public void Collect(string? stop)
    {
        WaitFor(GameState.STATE.ShowingPuzzleComplete);
        Driver.StepUntil(() => Driver.CanPress("Collect"), 20, "the end of the reveal");
        Driver.StepSeconds(1);
        if (stop is not null)
            Look(stop);
        Press("Collect");
        GoOn(stop);
    }

    /// <summary>Returns to the page after the reward was collected.</summary>
    public void GoOn(string? stop)
    {
        Driver.StepSeconds(4);
        if (Driver.FindAll<TakePhoto>().FirstOrDefault() is { } camera)
            TakePicture(camera, stop);
        foreach (var (news, answer) in new[] { ("Event Updated!", "Continue"), ("Event Completed!", "Collect"), ("Suggestion completed!", "Continue") })
        {
            if (Driver.TryFind(news) is null)
                continue;
            if (stop is not null)
                Look($"{stop}, {news}");
            Press(answer);
            Driver.StepSeconds(3);
        }
        Driver.StepUntil(() => Screen is GameState.STATE.ShowingDailyPage or GameState.STATE.ShowingHUB, 20, "a page or the home screen");
        Driver.StepSeconds(0.8);
    }

    /// <summary>Takes the photograph for an event's album. A full album then opens by itself.</summary>
    private void TakePicture(TakePhoto camera, string? stop)
    {
        if (stop is not null)
            Look($"{stop}, camera");
        Driver.Press(camera.shutterButton);
        Driver.StepSeconds(4);
        if (stop is not null)
            Look($"{stop}, picture");
        Driver.Press(new Vector2(100, 100));
        Driver.StepSeconds(3);
        if (EventScreen.Open is null)
            return;
        if (stop is not null)
            Look($"{stop}, album");
        Driver.Press(Key.Escape);
        Driver.StepSeconds(1);
    }

    /// <summary>Goes to the first page that has an unsolved puzzle of this kind.</summary>
    public void GoTo(PuzzleType type)
    {
        var content = PuzzleDataManager.instance!;
        var (issue, page) = content
            .Issues.Where(static issue => !issue.Locked)
            .SelectMany(static issue => issue.Pages.Select((page, index) => (issue, index)))
            .First(place => place.issue.Pages[place.index].Puzzles.Any(puzzle => puzzle.Type == type && !content.IsPuzzleAwarded2(type, puzzle.ID)));
        GoTo(issue, page);
    }

    public void GoTo(Issue issue, int page)
    {
        if (Screen == GameState.STATE.ShowingDailyPage && DailyPageScreen.ActivePage == issue.Pages[page])
            return;
        GoHome();
        HearOfEvents();
        ScreenTransitions.instance!.HideHUBSelectPage(issue, page, issue.Pages[page]);
        WaitFor(GameState.STATE.ShowingDailyPage);
    }

    public void GoHome()
    {
        if (Screen != GameState.STATE.ShowingDailyPage)
            return;
        HearOfEvents();
        Press("home");
        WaitFor(GameState.STATE.ShowingHUB);
    }

    /// <summary>Collects the reward of a new day and closes the announcements of events, which appear at home and on pages.</summary>
    public void HearOfEvents()
    {
        Driver.StepSeconds(2.5);
        if (Driver.FindAll<DailyRewardGW>().Any())
            Press("Collect");
        while (Driver.TryFind("Let's find them") is not null)
            Press("Not now");
    }

    /// <summary>Solves the first puzzles of the introduction, until an event begins.</summary>
    public void SolveIntroduction(int puzzles)
    {
        var introduction = PuzzleDataManager.instance!.Issues.First(static issue => issue.Intro);
        foreach (
            var (page, puzzle) in introduction
                .Pages.SelectMany(
                    static (page, index) => page.Puzzles.Where(static puzzle => puzzle.Type >= PuzzleType.Codeword).Select(puzzle => (index, puzzle))
                )
                .Take(puzzles)
        )
        {
            GoTo(introduction, page);
            Solve(puzzle.Type, puzzle.ID, null);
        }
    }

    public void Solve(PuzzleType type, int id, string? stop)
    {
        Open(type, other => other == id);
        Finish();
        Collect(stop);
    }

    /// <summary>Fills in the rest of the open board, without playing.</summary>
    public void Finish()
    {
        Model<PuzzleData>().ForceCompleted();
        ScreenTransitions.instance!.screen_ActiveGame!.RedoUndoDone();
    }

    /// <summary>Opens the first unsolved puzzle of this kind, on this page or the nearest earlier one.
    /// Pays if it costs something, and chooses easy if asked.</summary>
    public void Open(PuzzleType type) => Open(type, id => !PuzzleDataManager.instance!.IsPuzzleAwarded2(type, id));

    /// <summary>Opens a puzzle of this kind that is in progress, in the same way.</summary>
    public void GoOn(PuzzleType type) => Open(type, id => PuzzleDataManager.instance!.IsPuzzleInProgress(type, id));

    public void Open(PuzzleType type, Predicate<int> suits)
    {
        HearOfEvents();
        Puzzle_Panel? wanted;
        while ((wanted = Driver.FindAll<Puzzle_Panel>().FirstOrDefault(tile => tile.PuzzleType == type && suits(tile.PuzzleID))) is null)
        {
            Driver.StepUntil(() => DailyPageScreen.instance is { totallyVisible: true, IsHOTPActive: false }, 10, "a page to turn");
            var page = DailyPageScreen.ActivePage;
            Driver.Press(Key.PageUp);
            Driver.StepSeconds(2);
            if (page == DailyPageScreen.ActivePage)
                throw new InvalidOperationException($"No page before this one has {type}.");
        }
        Driver.Press(wanted);
        Driver.StepSeconds(1);
        if (Driver.TryFind("Play for") is not null)
            Press("Play for");
        // The header of a running game can say "Easy" too, so check that a question is open.
        if (Layers.AwaitAnswer && Driver.TryFind("Easy") is not null)
            Press("Easy");
        WaitFor(GameState.STATE.ShowingPuzzle);
        Driver.StepSeconds(1.5);
    }

    /// <summary>Starts one puzzle after another, page by page, until the next one costs more than the player has.</summary>
    public void SpendAllTokens()
    {
        while (true)
        {
            var tile = Driver
                .FindAll<Puzzle_Panel>()
                .FirstOrDefault(tile => tile.PuzzleType >= PuzzleType.Codeword && !PuzzleDataManager.DoPuzzleHaveSave(tile.PuzzleType, tile.PuzzleID));
            if (tile is null)
            {
                Press("right");
                WaitFor(GameState.STATE.ShowingDailyPage);
                continue;
            }
            Driver.Press(tile);
            Driver.StepSeconds(1);
            if (Driver.TryFind("Get tokens") is not null)
                return;
            Press("Play for");
            Press("Hard");
            WaitFor(GameState.STATE.ShowingPuzzle);
            Driver.StepSeconds(1.5);
            Press("back");
            WaitFor(GameState.STATE.ShowingDailyPage);
        }
    }

    /// <summary>Writes the right digit into every open cell of a Sudoku except the last few.</summary>
    public void WriteDigits(int leaveOpen = 0)
    {
        var board = Driver.Find<SudokuBoard>("Board");
        var model = Model<PuzzleData_Sudoku>();
        var open = Enumerable.Range(0, board.Count).Where(cell => model.Shown(cell) == 0).ToArray();
        foreach (var cell in open.SkipLast(leaveOpen))
        {
            Driver.Press(board.Rect.FromDrawing(board.MiddleOf(cell)));
            Driver.StepSeconds(0.4);
            Driver.Press($"Pen {model.GetSolutionValue(cell / model.Width, cell % model.Width)}");
            Driver.StepSeconds(0.1);
        }
    }

    /// <summary>Draws the runs of a picture, row by row.</summary>
    public void Draw(int rows = int.MaxValue)
    {
        var model = Model<PuzzleData_PictureCross>();
        var grid = Driver.FindAll<PictureGrid>().Single(grid => grid.Node.Parent!.GetAbove<PictureCrossGame>()?.RenderingForTexture == false);
        for (var row = 0; row < Math.Min(rows, model.Height); row++)
        {
            for (var column = 0; column < model.Width && !model.Completed; column++)
            {
                if (!IsOpen(column))
                    continue;
                var (from, color) = (column, ColorOf(column));
                while (column + 1 < model.Width && IsOpen(column + 1) && ColorOf(column + 1) == color)
                    column++;
                if (model.ColorPuzzle)
                    Driver.Press($"Colour {color - 1}");
                Driver.DragWith(PointerButton.Left, 4, Middle(grid, 0, grid.CellSize, from, row), Middle(grid, 0, grid.CellSize, column, row));
            }

            bool IsOpen(int column) => model.IsFilled(row, column) && model.RetrievePlayerPixel(row, column) == pixelstate.blank;

            int ColorOf(int column)
            {
                model.RetrieveSolutionColor(row, column, out var index);
                return index;
            }
        }
    }

    private static T Model<T>()
        where T : PuzzleData
    {
        var screens = ScreenTransitions.instance!;
        return PuzzleDataManager.instance!.GetPuzzle<T>(screens.screenActivePuzzleType, screens.screenActivePuzzleID)!;
    }

    private static Vector2 Middle(Graphic board, float frame, float cell, int x, int y) =>
        board.Rect.ToCanvas(new Vector2(board.Rect.LocalMin.X + frame + (x + 0.5f) * cell, board.Rect.LocalMax.Y - frame - (y + 0.5f) * cell));
}
