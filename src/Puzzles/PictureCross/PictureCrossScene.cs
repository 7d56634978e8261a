using System.Numerics;
using Gridwise.Puzzles.Pictures;
using Gridwise.Rules.PictureCross;

namespace Gridwise.Puzzles.PictureCross;

/// <summary>The screen of picture cross.</summary>
public static class PictureCrossScene
{
    private const float Left = 37;
    private const float Top = 226;
    private const float Side = 1462;
    private const float GridLeft = 402;
    private const float GridSide = 1060;
    private const float MiniSide = 390;
    private const float MiniInset = 15;
    private const float HelpersTop = 1894;

    /// <summary>Half a cell of the smallest boards.</summary>
    private const float Beside = 108;

    /// <summary>The sizes on the wide sheet, where the clues are narrower and the small picture is in the column.</summary>
    private const float WideGridLeft = 360;
    private const float WideGridSide = 1080;
    private const float WideMiniSide = 836;

    public static PictureCross Build(Node parent)
    {
        var desk = GameDesk.Build(parent, "Picture cross");
        var view = Node.At("Board", desk.Board, Left, Top, Side, Side);
        var picture = EnlargedPicture.Build(desk, "Picture's place", Left, Top, MiniSide, WideMiniSide);
        var game = View(view, picture.Picture, false);
        // Keep the same corner radius at every size.
        picture.PlaceChanged += () => picture.Picture.GetBelow<Panel>()!.Radius = 18 / picture.Picture.Rect.Scale.X;
        var screen = desk.Node.Add(new PictureCross { Game = game });

        var touch = Touch(view, game);
        view.Add(new ClueDrag { Game = game });
        desk.Node.Add<WheelSteps>().Turned += steps => game.TurnTools(-steps);

        game.Crosshair = Node.Filling("Crosshair", view)
            .Add(
                new Crosshair
                {
                    Grid = game.Grid,
                    TakesHits = false,
                    Enabled = false,
                }
            );
        desk.SheetTurned += () =>
        {
            var (left, side) = desk.IsWide ? (WideGridLeft, WideGridSide) : (GridLeft, GridSide);
            view.Rect.Place(Left, Top, left + side, left + side);
            game.Grid.Rect.Place(left, left, side, side);
            // Strokes can also begin beside the grid: here between the clues and the grid, and after its end.
            touch.Rect.Place(left - ClueStrip.Distance, left - ClueStrip.Distance, side + ClueStrip.Distance + Beside, side + ClueStrip.Distance + Beside);
            game.LayClues();
        };
        game.fillButtons = Tools(desk, game);
        game.Helpers =
        [
            game.helpButton_RevealErrors = GameDesk.Helper(
                desk,
                0,
                2,
                StringTable.Get("PictureCross_helpme.errors"),
                "eye",
                "HelperCostText",
                Transactions.Helper.CheckForErrors,
                "helpme.errors",
                game.Clicked_CheckForErrors,
                HelpersTop,
                Side
            ),
            game.helpButton_HelpMe = GameDesk.HelpMe(desk, PuzzleType.PictureCross, game.Clicked_HelpMe, HelpersTop, Side, "HelperCostText"),
        ];
        game.NoErrors = GameDesk.NoErrors(desk, Top + GridLeft + GridSide / 2);
        game.HelperMessage = Message(picture);
        game.InputBlocker = GameDesk.Blocker(view);
        return screen;
    }

    /// <summary>Creates the view that draws the puzzle's miniature for page tiles.</summary>
    public static PictureCrossGame BuildMiniature(Node parent)
    {
        var node = Node.At("Picture cross miniature", parent, 0, 0, Side, Side);
        node.Active = false;
        // Pale strips let white paper show through, whatever the colour of the tile.
        node.Add<Panel>();
        return View(node, node, true);
    }

    private static PictureCrossGame View(Node view, Node picture, bool forTiles)
    {
        var rows = new List<HorizontalValues>();
        var columns = new List<VerticalValues>();
        for (var i = 0; i < PictureCrossGame.maxWidth; i++)
        {
            rows.Add(Strip(new HorizontalValues(), StringTable.Get("PictureCross_row", i + 1)));
            columns.Add(Strip(new VerticalValues(), StringTable.Get("PictureCross_column", i + 1)));
        }
        var paper = Lay.Card(picture, "Picture", 0, 0, MiniSide, MiniSide, 18).Node;
        var game = new PictureCrossGame
        {
            RenderingForTexture = forTiles,
            HorizontalValuesList = rows,
            VerticalValuesList = columns,
            miniPic = Picture(paper, "Marks"),
            miniPicColor_Completion = Picture(paper, "Finished"),
            Grid = Lay.Card(view, "Grid", GridLeft, GridLeft, GridSide, GridSide, 0).Node.Add<PictureGrid>(),
        };
        // A finished picture covers the clues.
        if (forTiles)
            game.Spread = finished =>
                game.Grid.Rect.Place(finished ? 0 : GridLeft, finished ? 0 : GridLeft, finished ? Side : GridSide, finished ? Side : GridSide);
        foreach (var strip in rows.Concat<ClueStrip>(columns))
            if (strip.Button is { } button)
                button.Clicked += () => game.ClickedValues(strip);
        return view.Add(game);

        T Strip<T>(T strip, string name)
            where T : ClueStrip
        {
            var node = Node.At(name, view, 0, 0, ClueStrip.Length, ClueStrip.Length);
            node.Add(strip);
            if (forTiles)
                return strip;
            strip.Button = node.Add<Button>(button =>
            {
                button.Target = strip;
                button.Tints = ClueStrip.Tints;
                button.Interactable = false;
            });
            return strip;
        }
    }

    private static Node Touch(Node view, PictureCrossGame game)
    {
        var touch = new Node("Touch", view);
        touch.Add<HitArea>();
        var box = touch.Add(new TouchBox { RightDraws = true });
        box.PlaceAt = at => game.CellNear(touch.Rect.FromDrawing(at));
        box.onTouchBegan += at => game.BeginTouch(at.position, at.button, at.tapCount == 2);
        box.onTouchMoved += at => game.TouchMoved(at.position);
        box.onTouchEnded += _ => game.EndTouch();
        box.onTouchAborted += _ => game.EndTouch();
        return touch;
    }

    private static MiniPic Picture(Node paper, string name)
    {
        var node = Node.At(name, paper, MiniInset, MiniInset, MiniSide - 2 * MiniInset, MiniSide - 2 * MiniInset);
        var image = node.Add<RawImage>(image => image.TakesHits = false);
        return node.Add(new MiniPic { Image = image });
    }

    /// <summary>Creates the message that explains a hint. It covers the small picture.</summary>
    private static PictureCrossHelperMessage Message(EnlargedPicture picture)
    {
        const float padding = 24;
        const float buttonHeight = 84;
        const float large = 1.6f;
        var card = Lay.Card(picture.Node, "Hint", 0, 0, MiniSide, MiniSide, 18);
        var text = Lay.Words(
            card.Node,
            "",
            padding,
            padding - 6,
            MiniSide - 2 * padding,
            MiniSide - buttonHeight - 2 * padding,
            Theme.Body,
            Theme.Ink,
            Face.Figtree600
        );
        text.Wrap = true;
        text.VerticalAlign = TextVerticalAlign.Top;
        text.ShrinkTo = Theme.Caption;
        var slide = card.Node.Add<Tween>(tween =>
        {
            tween.Duration = Theme.PanelTime;
            tween.CloseDuration = Theme.Fade;
            tween.ClosedAlpha = 0;
        });
        LaySlide();
        picture.PlaceChanged += LaySlide;
        slide.Set(false);
        slide.CloseDone += () => card.Node.Active = false;
        card.Node.Active = false;
        var message = card.Node.Add(new PictureCrossHelperMessage { Slide = slide, messageText = text });
        PushButton
            .Build(
                card.Node,
                StringTable.Get("PictureCross_hint.draw"),
                padding,
                MiniSide - padding - buttonHeight,
                MiniSide - 2 * padding,
                Theme.Collect,
                height: buttonHeight
            )
            .Clicked += message.performAction;
        return message;

        // Centre the message on the picture. It is enlarged less than that.
        void LaySlide()
        {
            var hung = picture.Picture.Rect;
            var scale = hung.Scale.X > 1 ? large : 1;
            var inset = MiniSide * (hung.Scale.X - scale) / 2;
            var corner = hung.AnchoredPosition - new Vector2(MiniSide, -MiniSide) * hung.Scale / 2;
            Lay.Scaled(card.Rect, corner.X + inset, inset - corner.Y, MiniSide, MiniSide, scale);
            slide.OpenPosition = card.Rect.AnchoredPosition;
            slide.ClosedPosition = slide.OpenPosition - new Vector2(MiniSide * scale / 2, 0);
            if (!slide.IsOpen)
                card.Rect.AnchoredPosition = slide.ClosedPosition.Value;
        }
    }

    /// <summary>Creates the button that switches between the ways of drawing.</summary>
    private static Node Ways(Node row, PictureCrossGame game)
    {
        const float side = PlotTool.Height;
        const float sign = 72;
        var key = Lay.Area(row, "Plotting", 0, 0, side, side, Theme.Paper, Theme.RadiusMedium);
        (key.Edge, key.EdgeColor) = (8, Theme.ButtonEdge);
        game.plottingSign = Lay.Glyph(key.Node, "pencil", (side - sign) / 2, 18, sign, Theme.Action);
        game.plottingWords = Lay.Words(key.Node, "", 4, 96, side - 8, 40, Theme.Caption, Theme.Ink, align: TextAlign.Centre);
        game.plottingWords.ShrinkTo = 22;
        key.Node.Add<Button>(button => (button.Target, button.TakesFocus) = (key, false)).Clicked += game.Clicked_TogglePlotting;
        return key.Node;
    }

    /// <summary>Creates a tool for crosses, and one for each possible colour. The game only shows those that its puzzle needs.</summary>
    private static List<PlotTool> Tools(WideDesk desk, PictureCrossGame game)
    {
        var all = ToolRow.Build(desk);
        var row = all.Node;
        var tools = new List<PlotTool>();
        for (var index = PlotTool.Cross; index < PictureCrossCell.FirstColor + PictureCrossContent.MostColors; index++)
        {
            var color = index;
            tools.Add(PlotTool.Build(row, color, () => game.Clicked_FingerPlot(color)));
        }
        game.blankButton = PlotTool.Build(row, PlotTool.Blank, () => game.Clicked_FingerPlot(PlotTool.Blank), "eraser");
        game.dragActive = PlotTool.Build(row, PlotTool.Blank, game.Clicked_EnableDragPlotting, "wand");
        all.Last = Ways(row, game);
        return tools;
    }
}
