/*
 * Tests a 3×3 puzzle in which each row and column is a small sum over the digits 1 to 9. Digits
 * and signs are packed into one number, from which the lines and their totals are worked out. The
 * last test plays many random boards to check the marks offered for open cells.
 */
using Gridwise.Rules.CrossSum;

namespace Gridwise.Rules.Tests;

public sealed class CrossSumTests
{
    [Fact]
    public void A_stored_grid_gives_its_digits_signs_and_totals()
    {
        const ulong packed = 0x0360618723048561;
        Assert.True(CrossSumContent.TryRead(packed, out var digits));
        Assert.Equal("276951438", string.Concat(digits));
        var lines = CrossSumContent.Lines(packed, digits);
        // The three rows come first, then the three columns. The first row reads (2 + 7) × 6 = 54,
        // and the second column (7 + 5) ÷ 3 = 4.
        Assert.Equal([54, 5, 4, 7, 4, 14], lines.Select(line => line.Total));
        Assert.Equal((Operator.add, Operator.divide), (lines[4].FirstSign, lines[4].SecondSign));
        // Signs are written in another order than the lines have them: both signs of each row in
        // turn, then the first signs of all columns, then their second signs.
        Assert.Equal(
            packed,
            CrossSumContent.Write(
                digits,
                [
                    .. lines[..3].SelectMany(row => new[] { row.FirstSign, row.SecondSign }),
                    .. lines[3..].Select(column => column.FirstSign),
                    .. lines[3..].Select(column => column.SecondSign),
                ]
            )
        );
        Assert.False(CrossSumContent.TryRead(packed ^ 1, out _));
    }

    [Theory]
    [InlineData(Operator.multiply, Operator.subtract, 2, "234", true)]
    [InlineData(Operator.divide, Operator.multiply, 18, "924", true)]
    [InlineData(Operator.divide, Operator.multiply, 21, "739", true)]
    [InlineData(Operator.subtract, Operator.divide, 0, "753", false)]
    [InlineData(Operator.add, Operator.multiply, 14, "234", false)]
    public void A_line_is_worked_out_from_left_to_right_in_fractions(Operator first, Operator second, int total, string digits, bool isRight) =>
        Assert.Equal(isRight, new SumLine(0, 1, 2, first, second, total).IsRight(digits[0] - '0', digits[1] - '0', digits[2] - '0'));

    /// <summary>Whatever digits are on the board, the marks of every open cell include the right one, and few others.</summary>
    [Fact]
    public void Marks_hold_the_solution()
    {
        var random = new SeededRandom(1);
        var trimmed = 0;
        for (var turn = 0; turn < 3000; turn++)
        {
            byte[] solution = [1, 2, 3, 4, 5, 6, 7, 8, 9];
            random.Mix<byte>(solution);
            // Totals are worked out from the solution, so any mix of signs makes a valid board.
            var packed = CrossSumContent.Write(solution, [.. Enumerable.Range(0, CrossSumContent.Signs).Select(_ => (Operator)random.Next(4))]);
            // Some digits are filled in, a few of them wrong.
            int[] shown =
            [
                .. solution.Select(digit =>
                    random.Next(3) > 0 ? 0
                    : random.Next(8) == 0 ? 1 + random.Next(9)
                    : digit
                ),
            ];
            var marks = new CrossSumMarks(CrossSumContent.Lines(packed, solution), shown, solution, new SeededRandom(turn));
            for (var cell = 0; cell < solution.Length; cell++)
            {
                // A filled cell has no marks, even if its digit is wrong. Wrong digits elsewhere
                // must not push the right one out of an open cell.
                if (shown[cell] > 0)
                    Assert.Empty(marks[cell]);
                else
                    Assert.Contains(solution[cell], marks[cell]);
                Assert.InRange(marks[cell].Count(), 0, 5);
                // Showing the solution alone would pass all checks above, so cells with a real
                // choice are counted too.
                if (marks[cell].Count() is > 1 and < 6)
                    trimmed++;
            }
        }
        Assert.True(trimmed > 3000, "The marks give everything away.");
    }
}
