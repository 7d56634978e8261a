namespace Gridwise.Rules.PictureCross;

/// <summary>Reads and writes the stored picture. With one colour: a bit per cell. With several: the number of colours, their bytes, then four bits per cell.
/// There are no gaps between rows.</summary>
public static class PictureCrossContent
{
    /// <summary>The maximum number of colours in a picture.</summary>
    public const int MostColors = 14;

    /// <summary>Reads the cells by row and column (see <see cref="PictureCrossCell"/>) without any player's marks, and the palette.
    /// A one-colour puzzle has no palette.</summary>
    public static byte[,] Read(int width, int height, ReadOnlySpan<byte> stored, bool colorPuzzle, out PaletteColor[]? palette)
    {
        palette = null;
        if (colorPuzzle)
            stored = ReadPalette(stored, out palette);
        var bits = colorPuzzle ? 4 : 1;
        if (width < 1 || height < 1 || stored.Length < (width * height * bits + 7) / 8)
            throw new InvalidDataException("The stored picture is shorter than its board.");

        var cells = new byte[height, width];
        for (int row = 0, position = 0; row < height; row++)
        {
            for (var column = 0; column < width; column++, position += bits)
            {
                var value = stored[position >> 3] >> (8 - bits - (position & 7)) & ((1 << bits) - 1);
                cells[row, column] = colorPuzzle
                    ? value == 0
                        ? (byte)0
                        : (byte)((value + 1) << 4)
                    : (byte)(value << 7);
            }
        }
        return cells;
    }

    /// <summary>Converts a one-colour picture to the stored format. A cell is 0 (empty) or filled.</summary>
    public static byte[] Write(byte[,] cells)
    {
        var stored = new byte[(cells.Length + 7) / 8];
        var position = 0;
        foreach (var cell in cells)
        {
            if (cell != 0)
                stored[position >> 3] |= (byte)(0x80 >> (position & 7));
            position++;
        }
        return stored;
    }

    /// <summary>Converts a picture with several colours to the stored format. A cell is 0 (empty) or the number of its colour, starting with 1.</summary>
    public static byte[] Write(byte[,] cells, IReadOnlyList<PaletteColor> colors)
    {
        if (colors.Count > MostColors)
            throw new ArgumentException($"A picture has {MostColors} colours at most.", nameof(colors));
        var start = 1 + 3 * colors.Count;
        var stored = new byte[start + (cells.Length + 1) / 2];
        stored[0] = (byte)colors.Count;
        for (var index = 0; index < colors.Count; index++)
        {
            stored[1 + 3 * index] = colors[index].Red;
            stored[2 + 3 * index] = colors[index].Green;
            stored[3 + 3 * index] = colors[index].Blue;
        }
        var position = 0;
        foreach (var cell in cells)
        {
            stored[start + position / 2] |= (byte)(position % 2 == 0 ? cell << 4 : cell);
            position++;
        }
        return stored;
    }

    private static ReadOnlySpan<byte> ReadPalette(ReadOnlySpan<byte> stored, out PaletteColor[] palette)
    {
        var end = stored.IsEmpty ? 1 : 1 + 3 * stored[0];
        if (stored.Length < end)
            throw new InvalidDataException("The stored picture ends within its palette.");
        palette = new PaletteColor[PictureCrossCell.FirstColor + stored[0]];
        for (var index = 0; index < stored[0]; index++)
        {
            palette[PictureCrossCell.FirstColor + index] = new(stored[1 + 3 * index], stored[2 + 3 * index], stored[3 + 3 * index]);
        }
        return stored[end..];
    }
}
