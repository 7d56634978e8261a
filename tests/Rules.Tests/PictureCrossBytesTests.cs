/*
 * Pins the byte layouts of Picture Cross and the rules for clues and revealed cells. A cell holds
 * the solution and the player's mark in one byte: in ink the solution is bit 0x80, and in colour
 * it is the high half. Saves carry only the marks, so the board must already hold its solution
 * before one is read into it.
 */
using Gridwise.Rules.PictureCross;

namespace Gridwise.Rules.Tests;

public sealed class PictureCrossBytesTests
{
    [Fact]
    public void A_cell_keeps_its_place_in_the_bytes()
    {
        // With three cells a row, rows don't start at a byte boundary.
        var mono = PictureCrossContent.Read(3, 3, [0b1010_0110, 0b1000_0000], colorPuzzle: false, out var none);
        Assert.Null(none);
        Assert.Equal([0x80, 0, 0x80, 0, 0, 0x80, 0x80, 0, 0x80], mono.Cast<byte>());
        // Bits are taken from the top of each byte, so the ninth cell is the highest bit of the
        // second byte.
        Assert.Equal([0b1010_0110, 0b1000_0000], PictureCrossContent.Write(mono));

        // The bytes are a count of two colours, three bytes for each, then half a byte a cell.
        // Stored colour 1 is number 2 on the board, as the palette keeps its first two places
        // free. The value 15 reads as blank and is written back as 0.
        byte[] stored = [2, 255, 0, 0, 0, 0, 128, 0x12, 0x0F, 0x20];
        var colored = PictureCrossContent.Read(1, 5, stored, colorPuzzle: true, out var palette);
        Assert.Equal([default, default, new(255, 0, 0), new(0, 0, 128)], palette!);
        Assert.Equal([0x20, 0x30, 0, 0, 0x30], colored.Cast<byte>());
        Assert.Equal(
            [2, 255, 0, 0, 0, 0, 128, 0x12, 0x00, 0x20],
            PictureCrossContent.Write(
                new byte[,]
                {
                    { 1 },
                    { 2 },
                    { 0 },
                    { 0 },
                    { 2 },
                },
                palette![2..]
            )
        );
        // In colour, 25 cells take 13 bytes, but only three follow the palette.
        Assert.Throws<InvalidDataException>(() => PictureCrossContent.Read(5, 5, stored, colorPuzzle: true, out _));
    }

    [Fact]
    public void A_save_brings_back_the_marks_and_nothing_else()
    {
        var board = new byte[5, 5];
        board[0, 0] = 0x81;
        board[0, 1] = 2;
        board[0, 3] = 0x80;
        board[4, 4] = 2;
        var save = PictureCrossSave.Write(board, colorPuzzle: false);
        // Each cell takes two bits, where mark 1 becomes 10 and mark 2 becomes 01. The fourth cell
        // has only a solution and saves as 00.
        Assert.Equal([0b10_01_00_00, 0, 0, 0, 0, 0, 0b01_000000], save);

        var other = new byte[5, 5];
        (other[0, 0], other[2, 2]) = (2, 0x81);
        Assert.False(PictureCrossSave.TryRead(save.AsSpan(1), other, colorPuzzle: false));
        Assert.Equal((2, 0x81), (other[0, 0], other[2, 2]));
        Assert.True(PictureCrossSave.TryRead(save, other, colorPuzzle: false));
        // Cell 2, 2 loses its mark but keeps its solution bit.
        Assert.Equal((1, 2, 0x80, 2), (other[0, 0], other[0, 1], other[2, 2], other[4, 4]));

        var colored = new byte[,]
        {
            { 0x23, 0x31 },
        };
        // A cell in colour takes a whole byte. Only its low half is read, so the wrong high halves
        // F and E can't replace the solution.
        Assert.True(PictureCrossSave.TryRead([0xF2, 0xE3], colored, colorPuzzle: true));
        Assert.Equal([0x22, 0x33], colored.Cast<byte>());
    }

    [Fact]
    public void Touching_colors_are_one_run_to_the_eye_and_two_clues()
    {
        var board = new byte[,]
        {
            { 0x20, 0x30, 0, 0x30 },
            { 0, 0, 0, 0 },
        };
        // Without colours the touching cells merge into a run of 2. With them each run is a pair
        // of length and colour: (1, 2), (1, 3), (1, 3). An empty line still has one clue, 0.
        Assert.Equal(
            [
                [2, 1],
                [0],
            ],
            PictureCrossClues.Rows(board, colorPuzzle: true)
        );
        Assert.Equal([1, 2, 1, 3, 1, 3], PictureCrossClues.RowColors(board)[0].Cast<byte>());
        Assert.Equal(
            [
                [0, 0],
                [1, 3],
            ],
            PictureCrossClues.ColumnColors(board)[2..].Select(column => column.Cast<byte>().ToArray())
        );
    }

    [Theory]
    [InlineData(PuzzleDifficulty.Easy, 4)]
    [InlineData(PuzzleDifficulty.Medium, 16)]
    [InlineData(PuzzleDifficulty.Hard, 36)]
    public void Revealed_rings_are_right_and_count_as_untouched(PuzzleDifficulty difficulty, int left)
    {
        var board = PictureCrossContent.Read(6, 6, [0xA5, 0x5A, 0xFF, 0x00, 0xF0], colorPuzzle: false, out _);
        PictureCrossReveal.Apply(board, colorPuzzle: false, PictureCrossReveal.Rings(difficulty));
        // Rings are taken from the edge inwards: two leave the middle 2×2, one leaves 4×4 and none
        // all 36.
        Assert.Equal(left, board.Cast<byte>().Count(cell => (cell & 0x7F) == 0));
        Assert.DoesNotContain(board.Cast<byte>(), cell => PictureCrossCell.IsMistake(cell, colorPuzzle: false));
        Assert.True(PictureCrossProgress.IsBlank(board, colorPuzzle: false, difficulty));

        // This cell lies inside the rings at each difficulty. It goes from 0x80 to 0x02, so a
        // single mark beyond the rings ends the blank state.
        board[2, 2] ^= 0x82;
        board[2, 2] |= 2;
        Assert.False(PictureCrossProgress.IsBlank(board, colorPuzzle: false, difficulty));
    }
}
