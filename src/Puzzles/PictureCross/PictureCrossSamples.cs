using Gridwise.Rules.PictureCross;

namespace Gridwise.Puzzles.PictureCross;

/// <summary>Started puzzles of picture cross for the gallery.</summary>
public static class PictureCrossSamples
{
    private static readonly string[] Balloon =
    [
        ".....RYYBB.....",
        "...RRRYYYBBB...",
        "..RRRYYYYYBBB..",
        ".RRRRYYYYYBBBB.",
        ".RRRRYYYYYBBBB.",
        ".YYYYRRRRRYYYY.",
        ".RRRRYYYYYBBBB.",
        "..RRRYYYYYBBB..",
        "...RRRYYYBBB...",
        "....RRYYYBB....",
        ".....NNNNN.....",
        "......N.N......",
        "......NNN.....G",
        "GG....NNN...GGG",
        "GGGGG.....GGGGG",
    ];

    private static readonly string[] Duck =
    [
        "..###.....",
        ".##.##....",
        "######....",
        ".#####....",
        "..###....#",
        "..####..##",
        ".#########",
        ".#########",
        "..#######.",
        "...#####..",
    ];

    private static readonly PaletteColor[] Colors = [new(222, 66, 56), new(250, 200, 52), new(0, 140, 146), new(150, 96, 58), new(122, 190, 62)];

    public static PuzzleData_PictureCross Colored() => Model("Up, Up and Away", Balloon, true, PuzzleDifficulty.Medium, 7 * 15 - 7);

    public static PuzzleData_PictureCross InInk() => Model("At the Pond", Duck, false, PuzzleDifficulty.Hard, 46);

    public static PuzzleData_PictureCross Solved() => Model("Up, Up and Away", Balloon, true, PuzzleDifficulty.Medium, 15 * 15);

    /// <summary>A puzzle whose first cells, counted row by row, are solved.</summary>
    private static PuzzleData_PictureCross Model(string title, string[] picture, bool colored, PuzzleDifficulty difficulty, int marked)
    {
        var side = picture.Length;
        var cells = new byte[side, side];
        for (var row = 0; row < side; row++)
        for (var column = 0; column < side; column++)
            cells[row, column] = (byte)((colored ? ".RYBNG" : ".#").IndexOf(picture[row][column]));
        var model = new PuzzleData_PictureCross();
        model.Create(
            title,
            side,
            side,
            colored ? PictureCrossContent.Write(cells, Colors) : PictureCrossContent.Write(cells),
            colored,
            null,
            null,
            marked == side * side ? (int)difficulty : -(int)difficulty
        );
        for (var cell = 0; cell < marked; cell++)
            model.permResolvePixel(cell % side, cell / side);
        return model;
    }
}
