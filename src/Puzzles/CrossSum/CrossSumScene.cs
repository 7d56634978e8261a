using Gridwise.Puzzles.Digits;

namespace Gridwise.Puzzles.CrossSum;

/// <summary>The screen of cross sums.</summary>
public static class CrossSumScene
{
    public static CrossSumScreen Build(Node parent)
    {
        var game = new CrossSumGame { Board = new CrossSumBoard() };
        return DigitDesk.Build(parent, "Cross sum", new CrossSumScreen { Game = game }, game, "ShowPencilMarksCost");
    }

    /// <summary>Creates the view that draws the puzzle's miniature for page tiles.</summary>
    public static GameView<PuzzleData_CrossSum> BuildMiniature(Node parent) =>
        DigitDesk.BuildMiniature(parent, new CrossSumGame { RenderingForTexture = true, Board = new CrossSumBoard() });
}
