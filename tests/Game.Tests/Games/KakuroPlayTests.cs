using Gridwise.Engine;
using Gridwise.Puzzles.Kakuro;
using Gridwise.Rules;

namespace Gridwise.Game.Tests.Games;

public sealed class KakuroPlayTests : IDisposable
{
    // The board has 4 x 4 cells: 1 3 / 2 1 4 / 2 1, with the sums 4, 7, 3 across and 3, 6, 5 down.
    private static readonly byte[] grid = [0x0E, 0xE0, 0xD1, 0x3E, 0xD2, 0x14, 0x0D, 0x21];

    private readonly GameTable<PuzzleData_Kakuro> table = new(KakuroScene.Build, PuzzleType.Kakuro, Puzzle(PuzzleDifficulty.Hard));

    public void Dispose() => table.Dispose();

    [Fact]
    public void A_full_sum_tells_whether_it_is_right_unless_a_digit_stands_twice()
    {
        Assert.Equal([4, 7, 3, 3, 6, 5], table.Model.Sums);
        Write(5, 1);
        Assert.Equal(0, table.Model.IsCorrect(0));
        Write(6, 2);
        Assert.Equal(-1, table.Model.IsCorrect(0));
        Write(6, 3);
        Assert.Equal(1, table.Model.IsCorrect(0));
        Write(5, 3);
        Assert.Equal(0, table.Model.IsCorrect(0));
    }

    [Fact]
    public void Marks_follow_the_sums_and_what_is_written()
    {
        foreach (var cell in (ReadOnlySpan<int>)[9, 10])
        {
            Press(cell);
            foreach (var digit in (ReadOnlySpan<int>)[1, 2, 3, 7])
                table.Player.Press($"Pencil {digit}");
        }
        Write(5, 1);
        // The other cell of the sum 3 must be 2. The cell beside it isn't changed.
        Assert.Equal([2], table.Model.getCellPencils(2, 1));
        Assert.Equal([1, 2, 3, 7], table.Model.getCellPencils(2, 2));

        table.Model.Restart();
        table.Model.computeAllPencilNumbers();
        Assert.Equal(
            ["1", "3", "2", "12", "4", "2", "1"],
            new[] { 5, 6, 9, 10, 11, 14, 15 }.Select(cell => string.Concat(table.Model.getCellPencils(cell / 4, cell % 4)))
        );
    }

    [Fact]
    public void Arrows_skip_what_takes_no_digit_and_keys_solve_the_board()
    {
        // The first arrow key shows the cursor, which is in the middle, on the 1 of the second row.
        foreach (
            var key in (ReadOnlySpan<Key>)
                [Key.Up, Key.D1, Key.Right, Key.D4, Key.Right, Key.D2, Key.Up, Key.D1, Key.Right, Key.D3, Key.Up, Key.D2, Key.Right, Key.D1]
        )
            table.Player.Press(key);
        Assert.True(table.Model.Completed);
    }

    [Fact]
    public void The_first_key_shows_a_cell_that_takes_a_digit()
    {
        // The board has 3 x 3 cells. In the middle, there is the clue of the 2 beside it.
        using var small = new GameTable<PuzzleData_Kakuro>(
            KakuroScene.Build,
            PuzzleType.Kakuro,
            Puzzle(PuzzleDifficulty.Hard, 3, [0x00, 0xE0, 0xD2, 0x00, 0x00])
        );
        small.Player.Press(Key.Backspace);
        small.Player.Type("2");
        Assert.True(small.Screen.Game.announcedCompleted);
    }

    [Fact]
    public void A_save_that_names_no_difficulty_goes_on()
    {
        Write(5, 1);
        var model = new PuzzleData_Kakuro { ID = 5 };
        Assert.True(model.Create(4, 4, grid, table.Model.GetSave(), 0));
        Assert.Equal((PuzzleDifficulty.Hard, 1), (model.Difficulty, model.getCellNumber(1, 1)));
    }

    private void Write(int cell, int digit)
    {
        Press(cell);
        table.Player.Press($"Pen {digit}");
    }

    private void Press(int cell)
    {
        table.Player.Step(30);
        table.Press(cell);
    }

    /// <summary>Older boards can look like that.</summary>
    [Fact]
    public void A_run_of_one_cell_and_a_clue_of_none_can_be_played()
    {
        // The board has 3 x 3 cells: 1 2 / 3, with a clue below the 2 that has no cells.
        using var small = new GameTable<PuzzleData_Kakuro>(
            KakuroScene.Build,
            PuzzleType.Kakuro,
            Puzzle(PuzzleDifficulty.Easy, 3, [0x0E, 0xED, 0x12, 0xD3, 0xF0])
        );
        Assert.Equal([3, 3, 4, 2], small.Model.Sums);
        small.Model.LeaveLastMove();
        small.Screen.Game.RedoUndoDone();
        small.Press(7);
        small.Player.Type("3");
        Assert.True(small.Screen.Game.announcedCompleted);
    }

    private static PuzzleData_Kakuro Puzzle(PuzzleDifficulty difficulty, int side = 4, byte[]? stored = null)
    {
        var model = new PuzzleData_Kakuro { ID = 5 };
        Assert.True(model.Create(side, side, stored ?? grid, null, -(int)difficulty));
        return model;
    }
}
