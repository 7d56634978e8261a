using Gridwise.Content;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Player.Content;
using Gridwise.Press.Kinds;
using Gridwise.Puzzles.CrossOut;
using Gridwise.Puzzles.Framework;
using Gridwise.Puzzles.Letters;
using Gridwise.Puzzles.LinkWords;
using Gridwise.Rules;
using Gridwise.Rules.Words;
using Gridwise.Scenes;

namespace Gridwise.Game.Tests.Games;

/// <summary>Solves printed boards word by word, without a mistake.</summary>
public sealed class SteadyTypistTests
{
    private static readonly int[] boards = [5, 8, 12, 30];

    public enum Habit
    {
        TypesGaps,
        TypesWords,

        /// <summary>And without looking at the board.</summary>
        TypesWordsSlowly,
        TypesOnFromFirstGap,
        PausesAndBeginsAgain,
    }

    /// <summary>Stands between the cells for a pause.</summary>
    private const int Pause = -1;

    public static MatrixTheoryData<PuzzleType, Habit> Hands =>
        new([PuzzleType.Crossword, PuzzleType.Crossword_Diamond, PuzzleType.OneClue, PuzzleType.LinkWords, PuzzleType.CrossOut], Enum.GetValues<Habit>());

    [Theory, MemberData(nameof(Hands))]
    public void Whoever_keeps_his_habit_finds_every_letter_in_its_place(PuzzleType type, Habit habit)
    {
        var (kind, printed) = (PuzzleKinds.Find(type)!, PrintedKinds.InPrint.First(kind => kind.Type == type));
        foreach (var board in boards)
        {
            var row = new ContentRow(printed.Print(printed.Sizes[0], PrintContext.ForOne(board)).Columns);
            var model = kind.Read(type, 5, row, null, -(int)PuzzleDifficulty.Medium)!;
            PuzzleScreen screen = null!;
            using var player = new Driver(world =>
            {
                AllScenes.Register();
                screen = kind.MakeScreen(world.Show(Node.Filling("Table")));
                screen.puzzleRenderer!.puzzleType = type;
                ((dynamic)screen.puzzleRenderer).PlayGame(5, (dynamic)model);
                screen.OnEntered();
            });
            while (!model.Completed)
                Write(player, screen, model, habit, $"Board {board}");
            player.AssertNoErrors();
        }
    }

    private static void Write(Driver player, PuzzleScreen screen, PuzzleData model, Habit habit, string where)
    {
        var (word, right, shown) = Look(screen, model);
        var first = habit == Habit.TypesOnFromFirstGap ? word.Cells.Index().First(cell => shown(cell.Item) == 0).Index : 0;
        var cells = word.Cells.Skip(first).Where(cell => habit != Habit.TypesGaps || shown(cell) == 0).ToArray();
        if (habit == Habit.PausesAndBeginsAgain)
            cells = [.. cells.Take(cells.Length / 2), Pause, .. cells];
        where +=
            $", {string.Concat(word.Cells.Select(right))} over {string.Concat(word.Cells.Select(cell => shown(cell) is > '\0' and var letter ? letter : '_'))}: ";
        foreach (var cell in cells)
        {
            if (cell == Pause)
            {
                player.StepSeconds(2.5);
                if (word.Cells.All(cell => shown(cell) != 0))
                    return;
                continue;
            }
            where += right(cell);
            player.Type(right(cell).ToString());
            player.StepSeconds(habit == Habit.TypesWordsSlowly ? 0.6 : 0.03);
            Assert.True(player.Find<CellBoard>().Rect.Shift.X == 0, $"{where} is refused");
            Assert.True(shown(cell) == right(cell), $"{where} is lost");
            if (model.Completed)
                return;
        }
    }

    /// <summary>The word that comes next, and the right and the visible letter of each cell.</summary>
    private static (WordRun Word, Func<int, char> Right, Func<int, char> Shown) Look(PuzzleScreen screen, PuzzleData model)
    {
        switch (model)
        {
            case WordPuzzle puzzle:
                var last = puzzle.Entry is { } entry ? puzzle.PlaceOf(entry.Word) : -1;
                return (puzzle.Words.Skip(last + 1).Concat(puzzle.Words).First(word => !puzzle.IsWordCorrect(word)), puzzle.GetSolutionLetter, cell =>
                    puzzle.letterFound(cell) ? puzzle.GetSolutionLetter(cell)
                    : puzzle.Entry?.PlaceOf(cell) is >= 0 and var place ? puzzle.Entry[place]
                    : '\0'
                );
            case PuzzleData_LinkWords puzzle:
                var board = ((LinkWordsGame)screen.puzzleRenderer!).Board;
                return (puzzle.Words.First(word => word.Cells.All(cell => board.Square(cell).Waits)), puzzle.GetSolution, cell =>
                    puzzle.IsBlank(cell) ? '\0' : char.ToUpperInvariant(puzzle.GetCell(cell))
                );
            default:
                var (grid, words) = (((PuzzleData_CrossOut)model).Grid, ((PuzzleData_CrossOut)model).Words);
                var start = model.Blank
                    ? Array.FindIndex(grid, static cell => cell is not null)
                    : words.SelectMany(static word => word.Cells).First(cell => grid[cell]!.Kept == 0);
                return (
                    words.First(word => word.Cells.Contains(start) && word.Cells.Any(cell => grid[cell]!.Kept == 0)),
                    cell => grid[cell]!.Solution,
                    cell => grid[cell]!.Kept
                );
        }
    }
}
