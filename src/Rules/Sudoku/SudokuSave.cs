using System.Buffers.Binary;

namespace Gridwise.Rules.Sudoku;

/// <summary>Reads and writes the saved state of a Sudoku or Killer Sudoku: the difficulty, followed by the value of every cell (see <see cref="NumberCell"/>),
/// row by row.</summary>
public static class SudokuSave
{
    public static int Length(int cells) => 1 + 2 * cells;

    public static byte[] Write(PuzzleDifficulty difficulty, ReadOnlySpan<ushort> words)
    {
        var save = new byte[Length(words.Length)];
        save[0] = (byte)difficulty;
        for (var cell = 0; cell < words.Length; cell++)
            BinaryPrimitives.WriteUInt16LittleEndian(save.AsSpan(1 + 2 * cell), words[cell]);
        return save;
    }

    /// <summary>Reads the values of all cells. If the length is wrong, nothing is read and the result is false.</summary>
    public static bool TryRead(ReadOnlySpan<byte> save, Span<ushort> words)
    {
        if (save.Length != Length(words.Length))
            return false;
        const int known = NumberCell.AnyDigit | NumberCell.HumanFixed | NumberCell.Pencil | NumberCell.Fixed;
        for (var cell = 0; cell < words.Length; cell++)
            words[cell] = (ushort)(BinaryPrimitives.ReadUInt16LittleEndian(save[(1 + 2 * cell)..]) & known);
        return true;
    }

    /// <summary>Reads the difficulty from a save if none was recorded with the puzzle.
    /// Such saves number the difficulties in the opposite order to <see cref="Write"/>.</summary>
    public static PuzzleDifficulty UnrecordedDifficulty(ReadOnlySpan<byte> save) =>
        save.IsEmpty
            ? PuzzleDifficulty.NotSpecified
            : save[0] switch
            {
                1 => PuzzleDifficulty.Hard,
                2 => PuzzleDifficulty.Medium,
                3 => PuzzleDifficulty.Easy,
                _ => PuzzleDifficulty.NotSpecified,
            };
}
