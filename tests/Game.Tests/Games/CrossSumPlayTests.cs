using Gridwise.Engine;
using Gridwise.Puzzles.CrossSum;
using Gridwise.Puzzles.Digits;
using Gridwise.Rules;

namespace Gridwise.Game.Tests.Games;

public sealed class CrossSumPlayTests : IDisposable
{
    // 2 7 6 / 9 5 1 / 4 3 8.
    private const ulong Packed = 0x0360618723048561;

    private readonly GameTable<PuzzleData_CrossSum> table = new(CrossSumScene.Build, PuzzleType.CrossSum, Puzzle(PuzzleDifficulty.Hard));

    public void Dispose() => table.Dispose();

    [Fact]
    public void A_full_line_tells_whether_it_is_right()
    {
        Write(0, 2);
        Write(1, 7);
        Assert.Equal(0, Row());
        Write(2, 8);
        Assert.Equal(-1, Row());
        Write(2, 6);
        Assert.Equal(1, Row());
        Write(2, 6);
        Assert.Equal(0, Row());

        int Row() => table.Model.IsCorrect(table.Model.Lines[0]);
    }

    [Fact]
    public void A_placed_digit_is_used_up_and_leaves_all_marks()
    {
        Press(8);
        table.Player.Press("Pencil 2");
        table.Player.Press("Pencil 8");
        Write(0, 2);
        Assert.Equal([8], table.Model.getCellPencils(2, 2));
        Write(4, 2);
        Assert.Equal(0, table.Model.getCellNumber(1, 1));
        // Players without sound see where it is.
        table.Player.StepSeconds(1);
        Assert.Equal(1, ((DigitSquare)table.Player.Find<CrossSumBoard>()[0]).HighlightAlpha);
    }

    [Fact]
    public void A_printed_cell_leaves_the_selection_where_it_was()
    {
        var model = Puzzle(PuzzleDifficulty.Easy);
        using var easy = new GameTable<PuzzleData_CrossSum>(CrossSumScene.Build, PuzzleType.CrossSum, model);
        var game = (CrossSumGame)easy.Screen.Game;
        game.Clicked_Cell(0);
        game.Clicked_Cell(8);
        game.Clicked_Pen(2);
        Assert.Equal((2, 8), (model.getCellNumber(0, 0), model.getCellNumber(2, 2)));
        // The arrow keys go on from the selection, too. A digit typed on a given cell isn't entered anywhere else.
        easy.Player.Press(Key.Left);
        easy.Player.Press(Key.Up);
        Assert.Equal(8, game.Board.Cursor);
        easy.Player.Press(Key.D7);
        Assert.Equal(2, model.getCellNumber(0, 0));
    }

    [Fact]
    public void An_easy_board_does_not_show_its_solution_in_pencil()
    {
        // 7 4 6 / 5 1 2 / 8 9 3, where only one digit is possible in each open cell.
        var model = Puzzle(PuzzleDifficulty.Easy, 0x08bd428287104536);
        foreach (var (row, column) in (ReadOnlySpan<(int, int)>)[(0, 0), (0, 1), (1, 0), (1, 1)])
            Assert.InRange(model.getCellPencils(row, column).Count, 2, 4);
    }

    /// <summary>Many people see red and green as one color, to which red adds little.</summary>
    [Theory]
    [InlineData(0.11)]
    [InlineData(0.29)]
    public void Right_and_wrong_sums_differ_for_players_who_confuse_red_and_green(double red)
    {
        var (right, wrong) = (Seen(1), Seen(-1));
        Assert.True(Math.Abs(right.RedAndGreen - wrong.RedAndGreen) + Math.Abs(right.Blue - wrong.Blue) > 0.18);

        (double RedAndGreen, double Blue) Seen(int state)
        {
            var sum = new SumColor();
            sum.Show(state, false);
            var color = sum.Mix(Color.Black);
            return (Math.Sqrt(red * color.R * color.R + (1 - red) * color.G * color.G), color.B);
        }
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

    private static PuzzleData_CrossSum Puzzle(PuzzleDifficulty difficulty, ulong packed = Packed)
    {
        var model = new PuzzleData_CrossSum { ID = 5 };
        Assert.True(model.Create(packed, null, -(int)difficulty));
        return model;
    }
}
