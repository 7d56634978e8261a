namespace Gridwise.Rules.KillerSudoku;

/// <summary>Which of the fourteen outline pictures a cell of a cage shows, and how far it is turned.</summary>
public static class CageOutline
{
    /// <summary>Sides and inner corners where the cage ends, as bits of the code.</summary>
    public const int Top = 1, Bottom = 2, Left = 4, Right = 8, TopLeft = 16, TopRight = 32, BottomLeft = 64, BottomRight = 128;

    // For each picture, the codes it serves when turned by 0, 90, 180 and 270 degrees.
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

    /// <summary>How many pictures there are.</summary>
    public static int Styles => codes.Length;

    /// <summary>The code that a picture serves as it is drawn, unturned.</summary>
    public static int CodeOf(int style) => codes[style][0];

    /// <summary>The code of the outline at a cell, from its cage's other cells.</summary>
    public static int Code(int x, int y, Func<int, int, bool> inCage)
    {
        bool above = inCage(x, y - 1), below = inCage(x, y + 1), left = inCage(x - 1, y), right = inCage(x + 1, y);
        return (above ? 0 : Top) | (below ? 0 : Bottom) | (left ? 0 : Left) | (right ? 0 : Right)
            | (above && left && !inCage(x - 1, y - 1) ? TopLeft : 0)
            | (above && right && !inCage(x + 1, y - 1) ? TopRight : 0)
            | (below && left && !inCage(x - 1, y + 1) ? BottomLeft : 0)
            | (below && right && !inCage(x + 1, y + 1) ? BottomRight : 0);
    }

    /// <summary>The picture for a code and its turn in degrees; false for the shapes that have none.</summary>
    public static bool TryFind(int code, out int style, out int rotation)
    {
        for (style = 0; style < codes.Length; style++)
        {
            var turns = Array.IndexOf(codes[style], code);
            if (turns < 0) continue;
            rotation = turns * 90;
            return true;
        }
        style = rotation = 0;
        return false;
    }
}
