namespace Gridwise.Scenes;

/// <summary>All games, each with its screen and the view that draws its miniatures. A new game adds its line.</summary>
public static class GamesScene
{
    public static Node Build()
    {
        var scene = Node.Filling("Puzzles");
        var games = scene.Add<Puzzles>();
        games.gameScreen_Header = null;
        return scene;
    }
}
