using Gridwise.Puzzles.Digits;

namespace Gridwise.Puzzles.Kakuro;

/// <summary>The screen of Kakuro.</summary>
public static class KakuroScene
{
    public static Kakuro Build(Node parent)
    {
        var game = new KakuroGame { Board = new KakuroBoard() };
        return DigitDesk.Build(parent, "Kakuro", new Kakuro { Game = game }, game, "ShowPencilNumbersCost");
    }

    /// <summary>Creates the view that draws the puzzle's miniature for page tiles.</summary>
    public static GameView<PuzzleData_Kakuro> BuildMiniature(Node parent) =>
        DigitDesk.BuildMiniature(parent, new KakuroGame { RenderingForTexture = true, Board = new KakuroBoard() });
}
