using Gridwise.Games.Digits;

namespace Gridwise.Games.CrossSum;

/// <summary>The screen of cross sums.</summary>
public static class CrossSumScene
{
    public static CrossSumScreen Build(Node parent)
    {
        var desk = GameDesk.Build(parent, "Cross sum");
        var game = desk.Node.Add(new CrossSumGame { Board = new CrossSumBoard() });
        DigitDesk.Furnish(desk, game, "ShowPencilMarksCost");
        return desk.Node.Add(new CrossSumScreen { Game = game });
    }

    /// <summary>The view that draws tiles.</summary>
    public static GameView<PuzzleData_CrossSum> BuildMiniature(Node parent) => DigitDesk.BuildMiniature(parent, new CrossSumGame { RenderingForTexture = true, Board = new CrossSumBoard() });
}
