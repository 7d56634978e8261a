using Gridwise.Puzzles.Pictures;

namespace Gridwise.Puzzles.PictureSweep;

/// <summary>The screen of picture sweep.</summary>
public static class PictureSweepScene
{
    private const float Top = 226;

    public static PictureSweep Build(Node parent)
    {
        var desk = GameDesk.Build(parent, "Picture sweep");
        var game = desk.Node.Add(new PictureSweepGame { Board = new() });
        var screen = desk.Node.Add(new PictureSweep { Game = game });
        (game.Zoom, game.Touch) = PictureSheet.Build(desk, Top, game.Board);
        game.InputBlocker = GameDesk.Blocker(game.Zoom.Node);

        game.miniPicColor_Completion = Print(desk);
        var row = ToolRow.Build(desk, sparesCorner: true).Node;
        game.cross = PlotTool.Build(row, PlotTool.Cross, game.Clicked_Blank);
        game.fill = PlotTool.Build(row, PlotTool.Cross + 1, game.Clicked_Fill);

        const float spared = AutoCompleteScene.Width + 24;
        game.Helpers =
        [
            game.helpButton_RevealErrors = GameDesk.ErrorCheck(
                desk,
                0,
                2,
                "helpme.errors",
                game.Clicked_CheckForErrors,
                PictureSheet.HelpersTop,
                PictureSheet.Side,
                spared
            ),
            game.helpButton_HelpMe = GameDesk.Helper(
                desk,
                1,
                2,
                StringTable.Get("PictureSweep_helpme"),
                "bulb",
                "SolveCellCost",
                Transactions.Helper.Help,
                "helpme",
                game.Clicked_HelpMe,
                PictureSheet.HelpersTop,
                PictureSheet.Side,
                spared
            ),
        ];
        game.autoCompleteButton = AutoCompleteScene.Build(
            desk.Column,
            PictureSheet.Left + PictureSheet.Side - AutoCompleteScene.Width,
            PictureSheet.HelpersTop,
            PuzzleType.PictureSweep,
            game.Clicked_RechargeAutoComplete
        );
        game.NoErrors = GameDesk.NoErrors(desk, Top + PictureSheet.Side / 2);
        return screen;
    }

    public static PictureSweepGame BuildMiniature(Node parent)
    {
        var board = new PictureSweepBoard { Miniature = true };
        return PictureSheet.Miniature(parent, "Picture sweep miniature", board).Add(new PictureSweepGame { RenderingForTexture = true, Board = board });
    }

    private static MiniPicPS Print(WideDesk desk)
    {
        const float side = PlotTool.Height;
        const float border = 12;
        const float large = 600;
        var hung = EnlargedPicture.Build(desk, "Print's place", PictureSheet.Left + PictureSheet.Side - side, ToolRow.Top, side, large, 64);
        var print = Lay.Card(hung.Picture, "Print", 0, 0, side, side, 14).Node;
        print.Rect.Rotation = -2;
        var face = Node.At("Face", print, border, border, side - 2 * border, side - 2 * border).Add<RawImage>(image => image.TakesHits = false);
        var back = Lay.Area(print, "Back", border, border, side - 2 * border, side - 2 * border, Theme.DeepBlue, 6).Node;
        Lay.Words(back, "?", 0, 0, side - 2 * border, side - 2 * border, 84, Theme.OnColour, Face.Fraunces700, TextAlign.Centre);
        return print.Add(new MiniPicPS { Face = face, Back = back });
    }
}
