/*
 * Assembles the playable screen and the tile view from the shared digit desk, each with its own
 * game and board.
 */
using Gridwise.Games.Digits;

namespace Gridwise.Games.Futoshiki;

/// <summary>The screen of Futoshiki.</summary>
public static class FutoshikiScene
{
    public static Futoshiki Build(Node parent)
    {
        var desk = GameDesk.Build(parent, "Futoshiki");
        var game = desk.Add<FutoshikiGame>();
        // The game is furnished with its board before the screen that refers to it is added.
        DigitDesk.Furnish(desk, game, new FutoshikiBoard(), "ShowPencilNumbersCost");
        return desk.Add<Futoshiki>(screen => screen.Game = game);
    }

    /// <summary>The view that draws tiles.</summary>
    public static FutoshikiGame BuildMiniature(Node parent) => DigitDesk.BuildMiniature(parent, new FutoshikiGame { RenderingForTexture = true }, new FutoshikiBoard());
}
