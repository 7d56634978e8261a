using Gridwise.Puzzles.Digits;

namespace Gridwise.Puzzles.Futoshiki;

/// <summary>The screen of Futoshiki.</summary>
public static class FutoshikiScene
{
    public static Futoshiki Build(Node parent)
    {
        var game = new FutoshikiGame { Board = new FutoshikiBoard() };
        return DigitDesk.Build(parent, "Futoshiki", new Futoshiki { Game = game }, game, "ShowPencilNumbersCost");
    }

    /// <summary>Creates the view that draws the puzzle's miniature for page tiles.</summary>
    public static GameView<PuzzleData_Futoshiki> BuildMiniature(Node parent) =>
        DigitDesk.BuildMiniature(parent, new FutoshikiGame { RenderingForTexture = true, Board = new FutoshikiBoard() });
}
