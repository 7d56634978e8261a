using Gridwise.Games.Digits;

namespace Gridwise.Games.Kakuro;

/// <summary>The screen of Kakuro.</summary>
public static class KakuroScene
{
    public static Kakuro Build(Node parent)
    {
        var desk = GameDesk.Build(parent, "Kakuro");
        var game = desk.Node.Add(new KakuroGame { Board = new KakuroBoard() });
        DigitDesk.Furnish(desk, game, "ShowPencilNumbersCost");
        return desk.Node.Add(new Kakuro { Game = game });
    }

    /// <summary>The view that draws tiles.</summary>
    public static GameView<PuzzleData_Kakuro> BuildMiniature(Node parent) => DigitDesk.BuildMiniature(parent, new KakuroGame { RenderingForTexture = true, Board = new KakuroBoard() });
}
