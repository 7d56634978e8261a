namespace Gridwise.Scenes;

/// <summary>The games, each built when it is first opened, and the header they share.</summary>
public static class GamesScene
{
    public static Node Build()
    {
        var scene = Node.Filling("Puzzles");
        var games = scene.Add<Puzzles>();
        games.gameScreen_Header = HeaderScene.Build(scene, Header.BarMode.Game);
        games.gameScreen_Header.Node.Active = false;
        return scene;
    }
}
