namespace Gridwise.Rules.KillerSudoku;

/// <summary>Finds the picture for a cell's part of the cage outline, and its rotation. There are fourteen different pictures.</summary>
public static class CageOutline
{
    /// <summary>The bits of an outline code: the sides and inner corners where the cage ends.</summary>
    public const int Top = 1;
    public const int Bottom = 2;
    public const int Left = 4;
    public const int Right = 8;
    public const int TopLeft = 16;
    public const int TopRight = 32;
    public const int BottomLeft = 64;
    public const int BottomRight = 128;

    // For each picture, the codes that it shows when rotated by 0, 90, 180 and 270 degrees.
    private static readonly int[][] codes =
    [
        [0],
        [4, 2, 8, 1],
        [12, 3],
        [132, 34, 24, 65],
        [36, 18, 72, 129],
        [164, 50, 88, 193],
        [5, 6, 10, 9],
        [13, 7, 14, 11],
        [133, 38, 26, 73],
        [32, 16, 64, 128],
        [160, 48, 80, 192],
        [224, 176, 112, 208],
        [240],
        [15],
    ];

    /// <summary>The number of pictures.</summary>
    public static int Styles => codes.Length;

    /// <summary>The code that a picture shows without rotation.</summary>
    public static int CodeOf(int style) => codes[style][0];

    /// <summary>Calculates a cell's outline code from the neighbours that belong to the same cage.</summary>
    public static int Code(int x, int y, Func<int, int, bool> inCage)
    {
        bool above = inCage(x, y - 1);
        bool below = inCage(x, y + 1);
        bool left = inCage(x - 1, y);
        bool right = inCage(x + 1, y);
        return (above ? 0 : Top)
            | (below ? 0 : Bottom)
            | (left ? 0 : Left)
            | (right ? 0 : Right)
            | (above && left && !inCage(x - 1, y - 1) ? TopLeft : 0)
            | (above && right && !inCage(x + 1, y - 1) ? TopRight : 0)
            | (below && left && !inCage(x - 1, y + 1) ? BottomLeft : 0)
            | (below && right && !inCage(x + 1, y + 1) ? BottomRight : 0);
    }

    /// <summary>Finds the picture for a code, and its rotation in degrees. False if there is none.</summary>
    public static bool TryFind(int code, out int style, out int rotation)
    {
        for (style = 0; style < codes.Length; style++)
        {
            var turns = Array.IndexOf(codes[style], code);
            if (turns < 0)
                continue;
            rotation = turns * 90;
            return true;
        }
        style = rotation = 0;
        return false;
    }
}
