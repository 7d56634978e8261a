using System.Numerics;
using Gridwise.AppFrame;
using Gridwise.Content;
using Gridwise.Engine.Testing;
using Gridwise.Games.Framework;
using Gridwise.Games.Number;

namespace Gridwise.Tour;

/// <summary>Does what a player does: presses tiles, cells and keys. Only the answers are known beforehand.</summary>
internal sealed class Player(Driver driver)
{
    public static GameState.STATE Screen => GameState.currentState;

    public void WaitFor(GameState.STATE state)
    {
        driver.StepUntil(() => Screen == state && !driver.World.Input.IsClosed, 20, $"{state}, not {Screen}");
        driver.StepSeconds(0.5);
    }

    /// <summary>Opens the first tile of a kind, pays if it costs something, and plays it at Easy if asked.</summary>
    public void Open(PuzzleType type, Action<string> stop)
    {
        driver.Press(driver.FindAll<Puzzle_Panel>().First(tile => tile.PuzzleType == type));
        driver.StepSeconds(1);
        if (driver.TryFind("Play for") is { } pay)
        {
            stop("unlock");
            driver.Press(pay);
            driver.StepSeconds(1);
        }
        if (driver.TryFind("Easy") is { } easy)
        {
            stop("difficulty");
            driver.Press(easy);
        }
        WaitFor(GameState.STATE.ShowingPuzzle);
        driver.StepSeconds(1.5);
        stop(type.ToString());
    }

    /// <summary>Writes the right digit into every open cell of a Sudoku but the last few.</summary>
    public void FillSudoku(int leaveOpen = 0)
    {
        var board = driver.FindAll<SudokuBoard>().Single(board => !board.Miniature);
        var model = Model<PuzzleData_Sudoku>();
        var size = model.BlockWidth * model.BlockHeight;
        var open = new List<(int X, int Y)>();
        for (var y = 0; y < size; y++)
            for (var x = 0; x < size; x++)
            {
                var cell = new SudokuCell();
                model.SetupCell(y, x, cell);
                if (!cell.IsFixed() && !cell.IsPenned()) open.Add((x, y));
            }
        foreach (var (x, y) in open.SkipLast(leaveOpen))
        {
            driver.Press(MiddleOf(board, x, y, size));
            driver.StepSeconds(0.4);
            driver.Press($"Pen {model.GetSolutionValue(y, x)}");
            driver.StepSeconds(0.1);
        }
    }

    private static T Model<T>() where T : PuzzleData
    {
        var screens = ScreenTransitions.instance!;
        return PuzzleDataManager.instance!.GetPuzzle<T>(screens.screenActivePuzzleType, screens.screenActivePuzzleID)!;
    }

    private static Vector2 MiddleOf(SudokuBoard board, int x, int y, int size)
    {
        var cell = (board.Rect.Width - 2 * SudokuBoard.Frame) / size;
        return board.Rect.ToCanvas(new Vector2(board.Rect.LocalMin.X, board.Rect.LocalMax.Y) + new Vector2(SudokuBoard.Frame + (x + 0.5f) * cell, -SudokuBoard.Frame - (y + 0.5f) * cell));
    }
}
