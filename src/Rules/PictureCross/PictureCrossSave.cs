namespace Gridwise.Rules.PictureCross;

/// <summary>The saved marks of the player. One colour: two bits for each cell, crossed and filled; several colours: the whole cell byte.</summary>
public static class PictureCrossSave
{
    public static int Length(int cells, bool colorPuzzle) => colorPuzzle ? cells : (cells + 3) / 4;

    public static byte[] Write(byte[,] pixels, bool colorPuzzle)
    {
        var save = new byte[Length(pixels.Length, colorPuzzle)];
        var position = 0;
        foreach (var cell in pixels)
        {
            if (colorPuzzle) save[position] = cell;
            else save[position / 4] |= (byte)(((cell & 1) << 1 | (cell >> 1 & 1)) << (6 - 2 * (position % 4)));
            position++;
        }
        return save;
    }

    /// <summary>Replaces the player's marks and leaves the solution alone. A save of another length is damaged: then nothing changes and the answer is false.</summary>
    public static bool TryRead(ReadOnlySpan<byte> save, byte[,] pixels, bool colorPuzzle)
    {
        if (save.Length != Length(pixels.Length, colorPuzzle)) return false;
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
