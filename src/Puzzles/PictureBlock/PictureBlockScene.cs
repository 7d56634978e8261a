using Gridwise.Puzzles.Pictures;

namespace Gridwise.Puzzles.PictureBlock;

/// <summary>The screen of picture block.</summary>
public static class PictureBlockScene
{
    public static PictureBlockScreen Build(Node parent)
    {
        var desk = GameDesk.Build(parent, "Picture block");
        var game = desk.Node.Add(new PictureBlockGame { Board = new() });
        var screen = desk.Node.Add(new PictureBlockScreen { Game = game });
        (game.Zoom, game.Touch) = PictureSheet.Build(desk, PictureSheet.MiddleTop, game.Board);
        game.InputBlocker = GameDesk.Blocker(game.Zoom.Node);
        (game.checkForErrors, game.helpMe) = PictureSheet.Helpers(
            desk,
            PuzzleType.PictureBlock,
            "HelperCost",
            game.Clicked_CheckForErrors,
            game.Clicked_HelpMe,
            AutoCompleteScene.Width
        );
        game.Helpers = [game.checkForErrors, game.helpMe];
        game.autoCompleteButton = AutoCompleteScene.Build(
            desk.Column,
            PictureSheet.Left + PictureSheet.Side - AutoCompleteScene.Width,
            PictureSheet.HelpersTop,
            PuzzleType.PictureBlock,
            game.Clicked_RechargeAutoComplete
        );
        game.NoErrors = GameDesk.NoErrors(desk, PictureSheet.MiddleTop + PictureSheet.Side / 2);
        game.currentBlockSize = Size(desk, game.Zoom.Node);
        return screen;
    }

    public static PictureBlockGame BuildMiniature(Node parent)
    {
        var board = new PictureBlockBoard { Miniature = true };
        return PictureSheet.Miniature(parent, "Picture block miniature", board).Add(new PictureBlockGame { RenderingForTexture = true, Board = board });
    }

    private static CurrentBlockSize Size(WideDesk desk, Node sheet)
    {
        const float width = 124;
        const float height = 104;
        var plate = Lay.Area(desk.Board, "Size", 0, 0, width, height, Theme.Ink, 22);
        plate.TakesHits = false;
        var number = Lay.Words(plate.Node, "", 0, 0, width, height, 64, Theme.OnColour, Face.Figtree700, TextAlign.Centre);
        var fade = plate.Node.Add<Tween>(tween => (tween.Duration, tween.ClosedAlpha) = (Theme.Fade, 0));
        fade.CloseDone += () => plate.Node.Active = false;
        plate.Node.Active = false;
        return plate.Node.Add(
            new CurrentBlockSize
            {
                Number = number,
                Fade = fade,
                Room = sheet,
            }
        );
    }
}
