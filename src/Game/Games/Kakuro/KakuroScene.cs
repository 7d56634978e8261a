/*
 * Builds Kakuro's screen and its tile view on the shared digit desk, giving each a separate game
 * and board.
 */
using Gridwise.Games.Digits;

namespace Gridwise.Games.Kakuro;

/// <summary>The screen of Kakuro.</summary>
public static class KakuroScene
{
    public static Kakuro Build(Node parent)
    {
        var desk = GameDesk.Build(parent, "Kakuro");
        var game = desk.Add<KakuroGame>();
        DigitDesk.Furnish(desk, game, new KakuroBoard(), "ShowPencilNumbersCost");
        // The screen gets the same game that was just furnished.
        return desk.Add<Kakuro>(screen => screen.Game = game);
    }

    /// <summary>The view that draws tiles.</summary>
    public static KakuroGame BuildMiniature(Node parent) => DigitDesk.BuildMiniature(parent, new KakuroGame { RenderingForTexture = true }, new KakuroBoard());
}
