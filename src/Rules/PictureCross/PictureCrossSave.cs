namespace Gridwise.Rules.PictureCross;

/// <summary>Reads and writes the player's marks. With one colour: two bits per cell, for crossed and filled.
/// With several colours: the whole byte of each cell.</summary>
public static class PictureCrossSave
{
    public static int Length(int cells, bool colorPuzzle) => colorPuzzle ? cells : (cells + 3) / 4;

    public static byte[] Write(byte[,] pixels, bool colorPuzzle)
    {
        var save = new byte[Length(pixels.Length, colorPuzzle)];
        var position = 0;
        foreach (var cell in pixels)
        {
            if (colorPuzzle)
                save[position] = cell;
            else
                save[position / 4] |= (byte)(((cell & 1) << 1 | (cell >> 1 & 1)) << (6 - 2 * (position % 4)));
            position++;
        }
        return save;
    }

    /// <summary>Replaces the player's marks, but not the solution. If the length is wrong, nothing changes and the result is false.</summary>
    public static bool TryRead(ReadOnlySpan<byte> save, byte[,] pixels, bool colorPuzzle)
    {
        if (save.Length != Length(pixels.Length, colorPuzzle))
            return false;
        var solution = PictureCrossCell.SolutionMask(colorPuzzle);
        var width = pixels.GetLength(1);
        for (var position = 0; position < pixels.Length; position++)
        {
            ref var cell = ref pixels[position / width, position % width];
            var pair = save[colorPuzzle ? position : position / 4] >> (6 - 2 * (position % 4));
            var mark = colorPuzzle ? save[position] & 0x0F : (pair >> 1 & 1) | (pair & 1) << 1;
            cell = (byte)(cell & solution | mark);
        }
        return true;
    }
}
