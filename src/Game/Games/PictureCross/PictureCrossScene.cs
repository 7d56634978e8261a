/*
 * Builds the picture-cross screen, and a smaller inactive version of it from which tiles are
 * drawn. Both go through View, which creates the game with its clue strips, small pictures and
 * grid. Build then adds what a player needs: touch and wheel input, crosshair, tools, helpers and
 * the hint note. View has to run first, because the later steps connect their events to the game
 * it returns and store their controls in it.
 */
using System.Numerics;
using Gridwise.Games.Pictures;
using Gridwise.Rules.PictureCross;

namespace Gridwise.Games.PictureCross;

/// <summary>The screen of picture-cross: the small picture, the clues and the grid, the tools and the helpers.</summary>
public static class PictureCrossScene
{
    /// <summary>
    /// GridLeft serves as the grid's left and top alike. With GridSide it makes up Side (402 + 1060
    /// = 1462), so the grid ends at the view's edges, and the small picture of 390 leaves 12 free
    /// before it. Change these together.
    /// </summary>
    private const float Left = 37, Top = 226, Side = 1462, GridLeft = 402, GridSide = 1060, MiniSide = 390, MiniInset = 15;
    private const float ToolsTop = 1716, HelpersTop = 1894;

    public static PictureCross Build(Node parent)
    {
        var desk = GameDesk.Build(parent, "Picture cross");
        var view = Node.At("Board", desk, Left, Top, Side, Side);
        var game = View(view, false);
        var screen = desk.Add<PictureCross>(screen => screen.Game = game);

        // Starts at the grid's corner but reaches 30 past its right edge and 22 below it, so the
        // game can be given positions beyond the last cell. On the left and top it stops short of
        // the clues.
        var touch = Node.At("Touch", view, GridLeft, GridLeft, GridSide + 30, GridSide + 22);
        touch.Add<HitArea>();
        var box = touch.Add(new TouchBox { RightDraws = true });
        box.onTouchBegan += at => game.BeginTouch(at.position, at.button);
        box.onTouchMoved += at => game.TouchMoved(at.position);
        box.onTouchEnded += _ => game.EndTouch();
        // An aborted touch ends the stroke like a lifted finger, so none stays open.
        box.onTouchAborted += _ => game.EndTouch();
        // The sign is turned round: one step of the wheel forward by its count moves the tools by
        // -1.
        desk.Add<WheelSteps>().Turned += steps => game.TurnTools(-steps);

        // Needs the grid that View has made. It fills the whole view, so it takes no hits that are
        // meant for the clues or the touch area, and it starts switched off.
        game.Crosshair = Node.Filling("Crosshair", view).Add<Crosshair>(crosshair =>
        {
            crosshair.Grid = game.Grid;
            crosshair.TakesHits = false;
            crosshair.Enabled = false;
        });
        // Besides returning the list, Tools sets blankButton and dragActive and, through Ways, the
        // sign and words of the plotting button.
        game.fillButtons = Tools(desk, game);
        game.Helpers =
        [
            game.helpButton_RevealErrors = GameDesk.Helper(desk, 0, 2, StringTable.Get("PictureCross_helpme.errors"), "eye", "HelperCostText", Transactions.Helper.CheckForErrors, "helpme.errors", game.Clicked_CheckForErrors, HelpersTop, Side),
            game.helpButton_HelpMe = GameDesk.Helper(desk, 1, 2, StringTable.Get("PictureCross_helpme.advanced"), "bulb", "HelperCostText", Transactions.Helper.Help, "helpme.advanced", game.Clicked_HelpMe, HelpersTop, Side),
        ];
        // The height passed is the middle of the grid on the desk: 226 + 402 + 530 = 1158.
        game.NoErrors = GameDesk.NoErrors(desk, Top + GridLeft + GridSide / 2);
        game.HelperMessage = Message(view);
        game.InputBlocker = GameDesk.Blocker(view);
        return screen;
    }

    /// <summary>The view that draws tiles.</summary>
    public static PictureCrossGame BuildMiniature(Node parent)
    {
        var node = Node.At("Picture cross miniature", parent, 0, 0, Side, Side);
        node.Active = false;
        // Pale strips show paper through, whatever the color of their tile.
        node.Add<Panel>();
        return View(node, true);
    }

    private static PictureCrossGame View(Node view, bool forTiles)
    {
        var rows = new List<HorizontalValues>();
        var columns = new List<VerticalValues>();
        var game = new PictureCrossGame { RenderingForTexture = forTiles };
        // Strips are made for the largest board, whatever the puzzle's size, with names that count
        // from 1.
        for (var i = 0; i < PictureCrossGame.maxWidth; i++)
        {
            rows.Add(Strip(new HorizontalValues(), StringTable.Get("PictureCross_row", i + 1)));
            columns.Add(Strip(new VerticalValues(), StringTable.Get("PictureCross_column", i + 1)));
        }
        (game.HorizontalValuesList, game.VerticalValuesList) = (rows, columns);

        var paper = Lay.Card(view, "Picture", 0, 0, MiniSide, MiniSide, 18).Node;
        game.miniPic = Picture(paper, "Marks");
        game.miniPicColor_Completion = Picture(paper, "Finished");
        game.Grid = Lay.Card(view, "Grid", GridLeft, GridLeft, GridSide, GridSide, 0).Node.Add<PictureGrid>();
        // It lies over the clues.
        if (forTiles) game.Spread = finished => game.Grid.Rect.Place(finished ? 0 : GridLeft, finished ? 0 : GridLeft, finished ? Side : GridSide, finished ? Side : GridSide);
        // The game joins the node last, when its strips, pictures and grid are already set.
        return view.Add(game);

        // Being generic, it returns the strip in its own type, so one function can fill both the
        // list of rows and that of columns.
        T Strip<T>(T strip, string name) where T : ClueStrip
        {
            var node = Node.At(name, view, 0, 0, ClueStrip.Length, ClueStrip.Length);
            node.Add(strip);
            // Strips for tiles get no button, so their Button isn't set here.
            if (forTiles) return strip;
            strip.Button = node.Add<Button>(button =>
            {
                button.Target = strip;
                button.Tints = ClueStrip.Tints;
                // The clues can't be clicked until something else makes the button interactable.
                button.Interactable = false;
            });
            strip.Button.Clicked += () => game.ClickedValues(strip);
            return strip;
        }
    }

    private static MiniPic Picture(Node paper, string name)
    {
        // The inset counts on both sides: 390 - 2 * 15 leaves a picture of 360.
        var node = Node.At(name, paper, MiniInset, MiniInset, MiniSide - 2 * MiniInset, MiniSide - 2 * MiniInset);
        var image = node.Add<RawImage>(image => image.TakesHits = false);
        return node.Add<MiniPic>(picture => picture.Image = image);
    }

    /// <summary>The note that explains a hint, over the small picture.</summary>
    private static PictureCrossHelperMessage Message(Node view)
    {
        const float padding = 24, buttonHeight = 84;
        var card = Lay.Card(view, "Hint", 0, 0, MiniSide, MiniSide, 18);
        // The text ends at 18 + 258 = 276, just above the button, which begins at 390 - 24 - 84 =
        // 282. Longer text wraps and may shrink down to the caption size.
        var text = Lay.Words(card.Node, "", padding, padding - 6, MiniSide - 2 * padding, MiniSide - buttonHeight - 2 * padding, Theme.Body, Theme.Ink, Face.Figtree600);
        text.Wrap = true;
        text.VerticalAlign = TextVerticalAlign.Top;
        text.ShrinkTo = Theme.Caption;
        // The open position is where the card stands now, so it must be read before Set(false)
        // below puts the card in its closed state: 195 further left and invisible.
        var slide = card.Node.Add<Tween>(tween =>
        {
            tween.Duration = Theme.PanelTime;
            tween.CloseDuration = Theme.Fade;
            tween.OpenPosition = card.Rect.AnchoredPosition;
            tween.ClosedPosition = card.Rect.AnchoredPosition - new Vector2(MiniSide / 2, 0);
            tween.ClosedAlpha = 0;
        });
        slide.Set(false);
        // The node goes inactive when the closing movement is done; doing it earlier would cut the
        // movement off. Opening the note has to make the node active again.
        slide.CloseDone += () => card.Node.Active = false;
        card.Node.Active = false;
        var message = card.Node.Add<PictureCrossHelperMessage>(message => (message.Slide, message.messageText) = (slide, text));
        PushButton.Build(card.Node, StringTable.Get("PictureCross_hint.draw"), padding, MiniSide - padding - buttonHeight, MiniSide - 2 * padding, Theme.Collect, height: buttonHeight).Clicked += message.performAction;
        return message;
    }

    /// <summary>The button that changes how the pointer draws.</summary>
    private static void Ways(Node desk, PictureCrossGame game)
    {
        const float side = PlotTool.Height, sign = 72;
        // Lines up with the right edge of the view. The row in Tools is narrower by this button
        // and one Theme.Gap, so a change of width here must be made there too.
        var key = Lay.Area(desk, "Plotting", Left + Side - side, ToolsTop, side, side, Theme.Paper, Theme.RadiusMedium);
        (key.Edge, key.EdgeColor) = (8, Theme.ButtonEdge);
        game.plottingSign = Lay.Glyph(key.Node, "pencil", (side - sign) / 2, 18, sign, Theme.Action);
        game.plottingWords = Lay.Words(key.Node, "", 4, 96, side - 8, 40, Theme.Caption, Theme.Ink, align: TextAlign.Centre);
        game.plottingWords.ShrinkTo = 22;
        // Takes no focus, so a click leaves the keyboard where it was.
        key.Node.Add<Button>(button => (button.Target, button.TakesFocus) = (key, false)).Clicked += game.Clicked_TogglePlotting;
    }

    /// <summary>One tool for crosses and one for each colour a puzzle can have; a puzzle shows those it needs.</summary>
    private static List<PlotTool> Tools(Node desk, PictureCrossGame game)
    {
        var row = Node.At("Tools", desk, Left, ToolsTop, Side - PlotTool.Height - Theme.Gap, PlotTool.Height);
        row.Add<HorizontalGroup>(group =>
        {
            group.GivesWidth = true;
            group.ExpandsWidth = true;
            group.Spacing = Theme.Gap;
        });
        var tools = new List<PlotTool>();
        // Runs from the cross through the last possible colour, so the list's order follows the
        // colour numbers.
        for (var index = PlotTool.Cross; index < PictureCrossCell.FirstColor + PictureCrossContent.MostColors; index++)
        {
            // A for loop has one variable for all its rounds. Without this copy each button's
            // handler would see the value after the last round.
            var color = index;
            tools.Add(PlotTool.Build(row, color, () => game.Clicked_FingerPlot(color)));
        }
        // This tool and the next share PlotTool.Blank and differ by sign and handler. Neither
        // joins the returned list, so fillButtons holds the cross and the colours alone.
        game.blankButton = PlotTool.Build(row, PlotTool.Blank, game.Clicked_Blank, "eraser");
        game.dragActive = PlotTool.Build(row, PlotTool.Blank, game.Clicked_EnableDragPlotting, "wand");
        Ways(desk, game);
        return tools;
    }
}
