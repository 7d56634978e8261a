/*
 * Covers the number puzzles from stored bytes to the cage outline on screen. Saves and cages are
 * written, read back and then damaged, and a damaged copy has to be refused. Reveals and cage sums
 * are compared with results that can be worked out by hand.
 */
using Gridwise.Rules.KillerSudoku;
using Gridwise.Rules.Sudoku;

namespace Gridwise.Rules.Tests;

/// <summary>Tests how Sudoku and Killer Sudoku store their boards, reveal digits and handle cages.</summary>
public sealed class NumberRulesTests
{
    /// <summary>
    /// A valid 6×6 solution, so each digit stands six times.
    /// </summary>
    private static readonly byte[] solution = Digits("123456456123231564564231312645645312");

    [Fact]
    public void A_save_keeps_every_word_and_a_damaged_one_changes_nothing()
    {
        ushort[] words =
        [
            .. Enumerable
                .Range(0, 36)
                .Select(cell =>
                    (cell % 4) switch
                    {
                        0 => NumberCell.Fixed,
                        1 => (ushort)(NumberCell.Pencil | NumberCell.Digit(1) | NumberCell.Digit(6)),
                        2 => (ushort)(NumberCell.HumanFixed | NumberCell.Digit(3)),
                        _ => NumberCell.Digit(5),
                    }
                ),
        ];
        var save = SudokuSave.Write(PuzzleDifficulty.Medium, words);
        Assert.Equal(73, save.Length);
        // The difficulty takes one byte and each cell two, low byte first, which makes 1 + 36 × 2
        // = 73. The second cell is 0x4021: the pencil flag 0x4000 with bit 0 for digit 1 and bit 5
        // for digit 6.
        Assert.Equal([2, 0x00, 0x80, 0x21, 0x40], save[..5]);

        var read = new ushort[36];
        Assert.True(SudokuSave.TryRead(save, read));
        Assert.Equal(words, read);

        foreach (var damaged in new[] { [], save[..1], save[..^1], [.. save, 0] })
        {
            Assert.False(SudokuSave.TryRead(damaged, read));
            Assert.Equal(words, read);
        }
    }

    [Theory]
    [InlineData(0, false, false, false)]
    [InlineData(1, true, true, true)]
    [InlineData(2, true, true, false)]
    [InlineData(3, true, false, false)]
    [InlineData(4, false, false, false)]
    [InlineData(15, false, false, false)]
    public void A_digit_is_given_from_its_level_on(int level, bool easy, bool medium, bool hard)
    {
        // The level says how far a digit stays given: 1 up to hard, 2 up to medium and 3 on easy
        // only. Other levels never give it, but the digit can still be read.
        var cell = SudokuContent.Write([7], [(byte)level])[0];
        Assert.Equal(7, SudokuContent.Digit(cell));
        Assert.Equal(
            (easy, medium, hard),
            (
                SudokuContent.IsGiven(cell, PuzzleDifficulty.Easy),
                SudokuContent.IsGiven(cell, PuzzleDifficulty.Medium),
                SudokuContent.IsGiven(cell, PuzzleDifficulty.Hard)
            )
        );
        // An unspecified difficulty shows no more than hard does.
        Assert.Equal(hard, SudokuContent.IsGiven(cell, PuzzleDifficulty.NotSpecified));
    }

    [Fact]
    public void A_reveal_fills_the_rarest_digits_and_is_always_the_same()
    {
        ushort[] Reveal(int id)
        {
            var words = new ushort[36];
            // The digits 1 to 3 start complete and 4 to 6 are missing, so the six reveals must
            // spread evenly, two for each missing digit.
            for (var cell = 0; cell < 36; cell++)
                words[cell] = solution[cell] <= 3 ? NumberCell.Fixed : (ushort)0;
            SudokuReveal.Apply(id, 6, solution, words);
            return words;
        }

        var words = Reveal(42);
        Assert.Equal(words, Reveal(42));
        // One differing board among twenty shows that the id matters, without asking that all
        // differ.
        Assert.Contains(Enumerable.Range(0, 20), id => !Reveal(id).SequenceEqual(words));
        for (var digit = 4; digit <= 6; digit++)
            Assert.Equal(2, Enumerable.Range(0, 36).Count(cell => solution[cell] == digit && words[cell] == NumberCell.Fixed));

        Array.Fill(words, NumberCell.Fixed);
        // No cell is left to reveal here. The call must simply return, neither failing nor
        // searching on.
        SudokuReveal.Apply(42, 6, solution, words);
    }

    [Fact]
    public void Cages_survive_storage_and_damaged_ones_are_refused()
    {
        byte[] cageOf = [7, 7, 3, 3, 7, 9, 9, 3, 5, 5, 9, 1, 5, 8, 8, 1];
        byte[] digits = Digits("1234341221434321");
        var stored = CageLayout.Write(cageOf, digits);
        Assert.True(CageLayout.TryRead(stored, 4, out var layout));
        // Cages come in the order of their first cells and not of their ids, so cage 7 leads with
        // cells 0, 1 and 4. Sums are added up from the digits.
        Assert.Equal([(1 + 2 + 3), (3 + 4 + 2), (4 + 1 + 4), (2 + 1 + 4), (3 + 1), (3 + 2)], layout.Cages.Select(cage => cage.Sum));
        Assert.Equal([0, 1, 4], layout.Cages[0].Cells);
        for (var cell = 0; cell < 16; cell++)
            Assert.Contains(cell, layout.Cages.Single(cage => cage.Id == layout.CageIds[cell]).Cells);

        // A 4×4 board ends at cell 15, so 99 lies outside it.
        byte[] strayCell = [.. stored[..^1], 99];
        byte[] twice = [.. stored];
        twice[3] = twice[1];
        foreach (var damaged in new[] { [], stored[..^1], [.. stored, 1], strayCell, twice })
            Assert.False(CageLayout.TryRead(damaged, 4, out _));
    }

    /// <summary>
    /// Digits don't repeat in a cage: a 10 in two cells can't be 5 + 5, which rules 5 out. Null is
    /// the answer for sums that can't be made, such as 2 or 18 in two cells, and for an unknown
    /// board size such as 7. A single cell is answered on a 6×6 board but not on the other two
    /// sizes.
    /// </summary>
    [Theory]
    [InlineData(9, 2, 3, "3456789")]
    [InlineData(9, 2, 10, "5")]
    [InlineData(9, 8, 36, "9")]
    [InlineData(4, 3, 8, "2")]
    [InlineData(6, 1, 4, "12356")]
    [InlineData(9, 1, 5, null)]
    [InlineData(4, 1, 2, null)]
    [InlineData(9, 2, 2, null)]
    [InlineData(9, 2, 18, null)]
    [InlineData(9, 0, 0, null)]
    [InlineData(9, 3, -4, null)]
    [InlineData(7, 2, 3, null)]
    public void A_sum_rules_digits_out(int largest, int cells, int sum, string? impossible) =>
        Assert.Equal(impossible, CageSums.Impossible(largest, cells, sum) is { } digits ? string.Concat(digits) : null);

    /// <summary>
    /// On a 4×4 board the eight fit the sums 3, 4, 6 and 7 in two cells and 6 to 9 in three. A 5 in
    /// two cells or a 10 in four leaves all digits possible.
    /// </summary>
    [Theory]
    [InlineData(4, 8)]
    [InlineData(6, 30)]
    [InlineData(9, 64)]
    public void Every_sum_is_known(int largest, int entries) =>
        Assert.Equal(entries, Enumerable.Range(0, 10).Sum(cells => Enumerable.Range(0, 46).Count(sum => CageSums.Impossible(largest, cells, sum) is not null)));

    [Theory]
    [InlineData(0, 0, 7, 0)]
    [InlineData(0, 1, 8, 90)]
    [InlineData(1, 1, 7, 270)]
    public void A_corner_cage_is_outlined(int x, int y, int style, int rotation)
    {
        // The cage is an L of three cells. Its two ends share a style and differ in rotation,
        // while the bend has a style of its own. The test for membership answers false for places
        // off the board.
        var code = CageOutline.Code(x, y, (x, y) => (x, y) is (0, 0) or (0, 1) or (1, 1));
        Assert.True(CageOutline.TryFind(code, out var found, out var turn));
        Assert.Equal((style, rotation), (found, turn));
    }

    private static byte[] Digits(string text) => [.. text.Select(digit => (byte)(digit - '0'))];
}
