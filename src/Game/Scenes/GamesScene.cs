namespace Gridwise.Scenes;

/// <summary>All games, each with its screen and the view that draws its miniatures.</summary>
public static class GamesScene
{
    public static Node Build()
    {
        var scene = Node.Filling("Puzzles");
        var games = scene.Add<Puzzles>();
        games.gameScreen_Header = HeaderScene.Build(scene, Header.BarMode.Game);
        foreach (var kind in PuzzleKinds.All) kind.Build(scene, games);

        // Its menu drops down over the boards.
        games.gameScreen_Header.Node.ToFront();
        games.gameScreen_Header.Node.Active = false;
        return scene;
    }
}
