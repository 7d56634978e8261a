using Gridwise.Rules.PicCross;
using Gridwise.Rules.PictureCross;

namespace Gridwise.Scenes;

/// <summary>Picture-cross under way, in several colours and in one, to be looked at without a magazine around it.</summary>
public static class PictureCrossGallery
{
    private static readonly string[] Balloon =
    [
        ".....RYYBB.....", "...RRRYYYBBB...", "..RRRYYYYYBBB..", ".RRRRYYYYYBBBB.", ".RRRRYYYYYBBBB.", ".YYYYRRRRRYYYY.", ".RRRRYYYYYBBBB.", "..RRRYYYYYBBB..",
        "...RRRYYYBBB...", "....RRYYYBB....", ".....NNNNN.....", "......N.N......", "......NNN.....G", "GG....NNN...GGG", "GGGGG.....GGGGG",
    ];

    private static readonly string[] Duck =
    [
        "..###.....", ".##.##....", "######....", ".#####....", "..###....#", "..####..##", ".#########", ".#########", "..#######.", "...#####..",
    ];

    private static readonly PaletteColor[] Colors = [new(222, 66, 56), new(250, 200, 52), new(0, 140, 146), new(150, 96, 58), new(122, 190, 62)];

    public static void Register()
    {
        SceneList.Add("Picture-cross", () => Build(Model("Up, Up and Away", Balloon, true, PuzzleDifficulty.Medium, 7 * 15 - 7), false));
        SceneList.Add("Picture-cross in ink", () => Build(Model("At the Pond", Duck, false, PuzzleDifficulty.Hard, 46), false));
        SceneList.Add("Picture-cross solved", () => Build(Model("Up, Up and Away", Balloon, true, PuzzleDifficulty.Medium, 225), false));
        SceneList.Add("Picture-cross tile", () => Build(Model("Up, Up and Away", Balloon, true, PuzzleDifficulty.Medium, 7 * 15 - 7), true));
    }

    private static Node Build(PuzzleData_PictureCross model, bool tile)
    {
        var scene = Node.Filling("Gallery");
        if (tile)
        {
            var miniature = PictureCrossScene.BuildMiniature(scene);
            miniature.Node.Active = true;
            scene.Add<ShowAtStart>(start => start.Show = () => miniature.PlayGame(17, model));
            return scene;
        }
        var screen = PictureCrossScene.Build(scene);
        var header = HeaderScene.Build(scene, Header.BarMode.Game);
        scene.Add<ShowAtStart>(start => start.Show = () =>
        {
            header.SetTitle(model.Title, 17, model.Difficulty);
            header.EnableUndo(model);
            screen.Game.puzzleType = PuzzleType.PictureCross;
            screen.Game.PlayGame(17, model);
            screen.Game.OnEntered();
        });
        return scene;
    }

    /// <summary>A puzzle of which the first cells, counted by rows, are marked as in the solution.</summary>
    private static PuzzleData_PictureCross Model(string title, string[] picture, bool colored, PuzzleDifficulty difficulty, int marked)
    {
        var side = picture.Length;
        var cells = new byte[side, side];
        for (var row = 0; row < side; row++)
            for (var column = 0; column < side; column++) cells[row, column] = (byte)((colored ? ".RYBNG" : ".#").IndexOf(picture[row][column]));
        var model = new PuzzleData_PictureCross { ID = 17 };
        model.Create(title, side, side, colored ? PictureCrossContent.Write(cells, Colors) : PictureCrossContent.Write(cells), colored, null, null, marked == side * side ? (int)difficulty : -(int)difficulty);
        for (var cell = 0; cell < marked; cell++) model.permResolvePixel(cell % side, cell / side);
        return model;
    }
}
