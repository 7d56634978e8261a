/*
 * Assembles the cross sum game in two forms: Build furnishes a desk with game and board and
 * returns the screen that holds this game, while BuildMiniature makes one flagged for rendering to
 * a texture.
 */
using Gridwise.Games.Digits;

namespace Gridwise.Games.CrossSum;

/// <summary>The screen of cross sums.</summary>
public static class CrossSumScene
{
    public static CrossSumScreen Build(Node parent)
    {
        var desk = GameDesk.Build(parent, "Cross sum");
        var game = desk.Add<CrossSumGame>();
        DigitDesk.Furnish(desk, game, new CrossSumBoard(), "ShowPencilMarksCost");
        return desk.Add<CrossSumScreen>(screen => screen.Game = game);
    }

    /// <summary>The view that draws tiles.</summary>
    public static CrossSumGame BuildMiniature(Node parent) => DigitDesk.BuildMiniature(parent, new CrossSumGame { RenderingForTexture = true }, new CrossSumBoard());
}
