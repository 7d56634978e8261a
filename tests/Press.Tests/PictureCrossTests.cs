using Gridwise.Press.Kinds;
using Gridwise.Press.Kinds.PictureCross;
using Gridwise.Rules.PictureCross;
using SkiaSharp;

namespace Gridwise.Press.Tests;

public sealed class PictureCrossTests
{
    public static TheoryData<int, int> Sizes => [.. new PrintedPictureCross().Sizes.Select(size => (size.Class, size.Side))];

    [Theory]
    [MemberData(nameof(Sizes))]
    public void Printed_puzzles_are_fit_for_the_board(int sizeClass, int side)
    {
        var kind = new PrintedPictureCross();
        var desk = new PrintContext(-1);
        var puzzles = Enumerable.Range(0, 42).Select(_ => kind.Print(new PrintedSize(sizeClass, side), desk)).ToArray();
        Assert.Equal(puzzles.Length, puzzles.Select(puzzle => puzzle.Title).Distinct().Count());
        foreach (var puzzle in puzzles)
        {
            var columns = puzzle.Columns.ToDictionary();
            var colored = columns["ColorPuzzle"] is 1L;
            Assert.Equal(sizeClass == 3, colored);
            var cells = PictureCrossContent.Read(side, side, (byte[])columns["Pixels"]!, colored, out var palette);

            var solution = new byte[side, side];
            for (var cell = 0; cell < cells.Length; cell++)
                solution[cell / side, cell % side] = (byte)(cells[cell / side, cell % side] >> (colored ? 4 : 7));
            Assert.Empty(new BoardProof(solution).OpenCells());
            Assert.True(new BoardPlay(solution, colored).IsSolved);
            Assert.All([.. PictureCrossClues.Rows(cells, colored), .. PictureCrossClues.Columns(cells, colored)], clues => Assert.InRange(clues.Length, 1, 6));

            using var picture = SKBitmap.Decode((byte[])columns["Color"]!);
            Assert.Equal((side, side), (picture.Width, picture.Height));
            if (!colored)
                continue;
            Assert.All([.. PictureCrossClues.RowColors(cells), .. PictureCrossClues.ColumnColors(cells)], clues => Assert.InRange(clues.GetLength(0), 1, 6));
            for (var cell = 0; cell < cells.Length; cell++)
            {
                if (PictureCrossCell.SolutionColor(cells[cell / side, cell % side]) is not 0 and var color)
                    Assert.Equal(
                        palette![color],
                        new(
                            picture.GetPixel(cell % side, cell / side).Red,
                            picture.GetPixel(cell % side, cell / side).Green,
                            picture.GetPixel(cell % side, cell / side).Blue
                        )
                    );
            }
        }
    }

    [Fact]
    public void A_board_with_two_solutions_is_found_out()
    {
        var diagonal = new byte[,]
        {
            { 1, 0 },
            { 0, 1 },
        };
        Assert.Equal([(0, 0), (0, 1), (1, 0), (1, 1)], new BoardProof(diagonal).OpenCells());
        Assert.False(new BoardPlay(diagonal, colorPuzzle: false).IsSolved);
        // With two colours the same shape has a single solution.
        diagonal[1, 1] = 2;
        Assert.Empty(new BoardProof(diagonal).OpenCells());
    }
}
