using Gridwise.Games.Digits;

namespace Gridwise.Games.Futoshiki;

/// <summary>The screen of Futoshiki.</summary>
public static class FutoshikiScene
{
    public static Futoshiki Build(Node parent)
    {
        var desk = GameDesk.Build(parent, "Futoshiki");
        var game = desk.Node.Add(new FutoshikiGame { Board = new FutoshikiBoard() });
        DigitDesk.Furnish(desk, game, "ShowPencilNumbersCost");
        return desk.Node.Add(new Futoshiki { Game = game });
    }

    /// <summary>The view that draws tiles.</summary>
    public static GameView<PuzzleData_Futoshiki> BuildMiniature(Node parent) => DigitDesk.BuildMiniature(parent, new FutoshikiGame { RenderingForTexture = true, Board = new FutoshikiBoard() });
}
