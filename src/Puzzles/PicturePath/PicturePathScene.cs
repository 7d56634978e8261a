using System.Numerics;
using Gridwise.Puzzles.Pictures;

namespace Gridwise.Puzzles.PicturePath;

/// <summary>The screen of picture path.</summary>
public static class PicturePathScene
{
    public static PicturePathScreen Build(Node parent)
    {
        var desk = GameDesk.Build(parent, "Picture path");
        var game = desk.Node.Add(new PicturePathGame { Board = new() });
        var screen = desk.Node.Add(new PicturePathScreen { Game = game });
        (game.Zoom, game.Touch) = PictureSheet.Build(desk, PictureSheet.MiddleTop, game.Board);
        game.InputBlocker = GameDesk.Blocker(game.Zoom.Node);
        (game.checkForErrors, game.helpMe) = PictureSheet.Helpers(
            desk,
            PuzzleType.PicturePath,
            "HelperCostText",
            game.Clicked_CheckForErrors,
            game.Clicked_HelpMe
        );
        game.Helpers = [game.checkForErrors, game.helpMe];
        game.NoErrors = GameDesk.NoErrors(desk, PictureSheet.MiddleTop + PictureSheet.Side / 2);
        game.pathPen = Pen(desk);
        return screen;
    }

    public static PicturePathGame BuildMiniature(Node parent)
    {
        var board = new PicturePathBoard { Miniature = true };
        return PictureSheet.Miniature(parent, "Picture path miniature", board).Add(new PicturePathGame { RenderingForTexture = true, Board = board });
    }

    private static PathPen Pen(WideDesk desk)
    {
        const float side = 96;
        var sign = Lay.Glyph(desk.Board, "pencil", 0, 0, side);
        // The pen's tip is at the lower left corner.
        sign.Rect.Pivot = new Vector2(0.1f, 0.1f);
        sign.Node.Add<OutlineEffect>(outline => (outline.Thickness, outline.Color) = (5, Theme.Paper));
        var fade = sign.Node.Add<Tween>(tween => (tween.Duration, tween.CloseDuration, tween.ClosedAlpha) = (0.12f, 0.3f, 0));
        fade.CloseDone += () => sign.Node.Active = false;
        fade.Set(false);
        sign.Node.Active = false;
        return sign.Node.Add(new PathPen { Sign = sign, Fade = fade });
    }
}
