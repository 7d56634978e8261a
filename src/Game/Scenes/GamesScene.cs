using Gridwise.Games.NoughtsCrosses;
using Gridwise.Games.PictureCross;
using Gridwise.Games.Sudoku;

namespace Gridwise.Scenes;

/// <summary>All games, each with its screen and the view that draws its miniatures. A new game adds its line.</summary>
public static class GamesScene
{
    public static Node Build()
    {
        var scene = Node.Filling("Puzzles");
        var games = scene.Add<Puzzles>();
        games.gameScreen_Header = HeaderScene.Build(scene, Header.BarMode.Game);
        games.Add(SudokuScene.Build(scene), SudokuScene.BuildMiniature(scene), PuzzleType.Sudoku, PuzzleType.KillerSudoku);
        games.Add(NoughtsScene.Build(scene), NoughtsScene.BuildMiniature(scene), PuzzleType.NoughtsCrosses);
        games.Add(PictureCrossScene.Build(scene), PictureCrossScene.BuildMiniature(scene), PuzzleType.PictureCross);

        // Its menu drops down over the boards.
        games.gameScreen_Header.Node.ToFront();
        games.gameScreen_Header.Node.Active = false;
        return scene;
    }
}
