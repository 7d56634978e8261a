using Gridwise.Content;
using Gridwise.Player.Content;
using Gridwise.Press.Kinds;
using Gridwise.Puzzles.Digits;
using Gridwise.Puzzles.PictureBlock;
using Gridwise.Puzzles.PicturePath;
using Gridwise.Rules;

namespace Gridwise.Game.Tests.Games;

public sealed class EasyBoardTests
{
    /// <summary>Players pay for an easy board, and want to solve it themselves. The smallest boards have the least left.</summary>
    /// <param name="fewest">How many blocks, paths, or cells with no digit and not just one pencil mark have to be left.</param>
    [Theory]
    [InlineData(PuzzleType.Sudoku, 6, 4)]
    [InlineData(PuzzleType.KillerSudoku, 4, 2)]
    [InlineData(PuzzleType.CrossSum, 3, 4)]
    [InlineData(PuzzleType.Kakuro, 6, 4)]
    [InlineData(PuzzleType.Futoshiki, 4, 4)]
    [InlineData(PuzzleType.PictureBlock, 5, 3)]
    [InlineData(PuzzleType.PicturePath, 5, 3)]
    public void An_easy_board_leaves_something_to_solve(PuzzleType type, int side, int fewest)
    {
        var kind = PrintedKinds.All.First(kind => kind.Type == type);
        var size = kind.Sizes.Union(kind.FirstSizes).First(size => size.Side == side);
        for (var board = 1; board <= 100; board++)
        {
            var row = new ContentRow(kind.Print(size, PrintContext.ForOne(board, 0)).Columns);
            var model = PuzzleKinds.Find(type)!.Read(type, board, row, null, 0)!;
            model.SetDifficultyLevel(PuzzleDifficulty.Easy);
            model.PerformDifficultyReveal();
            Assert.True(Left(model) >= fewest, $"Board {board} leaves {Left(model)}.");
        }
    }

    private static int Left(PuzzleData model) =>
        model switch
        {
            PuzzleData_PictureBlock blocks => blocks.Blocks.Count(static block => !block.Completed),
            PuzzleData_PicturePath paths => Cells(model)
                .Where(cell => paths.GetCellData(cell).Path > 0 && !paths.IsFilled(cell))
                .CountBy(cell => paths.GetCellData(cell).Path)
                .Count(),
            DigitPuzzle digits => Cells(model)
                .Select(cell => (Row: cell / model.Width, Column: cell % model.Width))
                .Count(cell =>
                    digits.GetSolutionValue(cell.Row, cell.Column) > 0
                    && digits.getCellNumber(cell.Row, cell.Column) == 0
                    && digits.getCellPencils(cell.Row, cell.Column).Count != 1
                ),
            _ => throw new ArgumentException("Nothing of this kind is counted."),
        };

    private static IEnumerable<int> Cells(PuzzleData model) => Enumerable.Range(0, model.Width * model.Height);
}
