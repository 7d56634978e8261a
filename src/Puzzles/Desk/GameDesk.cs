using System.Numerics;

namespace Gridwise.Puzzles.Desk;

/// <summary>Creates the parts that all game screens have: the background, the paid helpers, the notice that there are no errors,
/// and the cover that blocks a finished board.</summary>
public static class GameDesk
{
    public const float HelpersTop = 1884;
    public const float TileTitleHeight = 136;

    private const float HelperHeight = 112;
    private const float HelpersWidth = 1326;

    /// <summary>Creates an empty game screen, with a layout for the page and the wide sheet. All games share one header, which is above it.</summary>
    public static WideDesk Build(Node parent, string name)
    {
        var desk = Node.Filling(name, parent);
        desk.Add<Canvas>();
        desk.Add<CanvasGroup>();
        desk.Add<Panel>(panel => panel.Color = Theme.Page);
        var sheet = WideSheet.Build(desk, Theme.Page);
        var board = Node.At("Board's page", desk, 0, 0, World.Width, World.Height);
        board.Rect.Pivot = new Vector2(0, 1);
        board.Rect.AnchoredPosition = default;
        var ornament = Lay.Glyph(sheet.Paper, "", 0, 0, 0, Theme.PressedLine);
        ornament.Accent = Theme.PressedPart;
        return desk.Add(
            new WideDesk
            {
                Sheet = sheet,
                Ornament = ornament,
                Board = board,
                Layer = SheetLayer.Build("Column", desk, staysShort: true),
            }
        );
    }

    /// <summary>Creates a title above a miniature, with the puzzle's theme.</summary>
    public static Text TileTitle(Node miniature)
    {
        var title = Lay.Words(miniature, "", 0, 0, miniature.Rect.Width, TileTitleHeight, 100, Theme.Ink, align: TextAlign.Centre);
        Lay.FitTitle(title, 60);
        return title;
    }

    /// <summary>Creates one button in a row of helpers, counted from the left.</summary>
    /// <param name="spared">The width at the right end that stays free for something else.</param>
    public static HelpButton Helper(
        WideDesk desk,
        int place,
        int count,
        string words,
        string picture,
        string costKey,
        Transactions.Helper kind,
        string analyticsName,
        Action pressed,
        float top = HelpersTop,
        float rowWidth = HelpersWidth,
        float spared = 0
    )
    {
        // Below a wide row of tools, use the same gaps.
        var gap = rowWidth > HelpersWidth ? Theme.Gap : 24;
        var width = Math.Min((rowWidth - gap) / 2, (rowWidth - spared - (count - 1) * gap) / count);
        var left = (World.Width - spared - count * width - (count - 1) * gap) / 2 + place * (width + gap);
        var key = Lay.Area(desk.Column, words, left, top, width, HelperHeight, Theme.Paper, Theme.RadiusMedium);
        key.Edge = 8;
        key.EdgeColor = Theme.ButtonEdge;
        var sign = Lay.Glyph(key.Node, picture, 0, 0, 52, Theme.Action);
        var label = Lay.Words(key.Node, words, 0, 0, width, HelperHeight, 36, Theme.Ink);
        var coin = Lay.Glyph(key.Node, "coin", 0, 0, 40);
        var price = Lay.Words(key.Node, "-20", 0, 0, 76, HelperHeight, 36, Theme.Ink, Face.Figtree700);
        var button = key.Node.Add<Button>(button =>
        {
            button.Target = key;
            button.FadedGroup = key.Node.Add<CanvasGroup>();
        });
        button.Clicked += key
            .Node.Add(
                new HelpMessage
                {
                    Bubble = desk.Column.GetBelow<ToolTipPopup>() ?? ToolTipScene.Build(desk.Column),
                    Game = desk.Node.GetBelow<PuzzleRenderer>()!,
                    GameFunction = pressed,
                    Helper = analyticsName,
                }
            )
            .Clicked;
        var helper = key.Node.Add(
            new HelpButton
            {
                CostKey = costKey,
                Kind = kind,
                AnalyticsName = analyticsName,
                Button = button,
                Sign = sign,
                Words = label,
                Coin = coin,
                Price = price,
            }
        );
        helper.LayOnPage();
        return helper;
    }

    /// <summary>Creates the helper that shows errors.</summary>
    public static HelpButton ErrorCheck(
        WideDesk desk,
        int place,
        int count,
        string analyticsName,
        Action pressed,
        float top = HelpersTop,
        float rowWidth = HelpersWidth,
        float spared = 0,
        string costKey = "CheckForErrorsCost"
    ) =>
        Helper(
            desk,
            place,
            count,
            StringTable.Get("Puzzle_check.errors"),
            "eye",
            costKey,
            Transactions.Helper.CheckForErrors,
            analyticsName,
            pressed,
            top,
            rowWidth,
            spared
        );

    /// <summary>Creates the helper that shows the next step, to the right of the error check.</summary>
    public static HelpButton HelpMe(WideDesk desk, PuzzleType kind, Action pressed, float top, float rowWidth, string costKey = "HelperCost") =>
        Helper(desk, 1, 2, StringTable.Of(kind, "helpme.advanced"), "bulb", costKey, Transactions.Helper.Help, "helpme.advanced", pressed, top, rowWidth);

    /// <summary>Creates a line of text below the board.</summary>
    public static Text Line(WideDesk desk, float top, float height, float size, Face? face = null)
    {
        var words = Lay.Words(desk.Column, "", 0, top, World.Width, height, size, Theme.Ink, face, TextAlign.Centre);
        words.Node.Add(new StatusLine { Words = words });
        return words;
    }

    /// <summary>Creates the notice that there are no errors. Add it after the board, as it covers that for a moment.</summary>
    public static ErrorNotice NoErrors(WideDesk desk, float middle)
    {
        const float width = 656;
        const float height = 200;
        var card = ToastScene.Card<ErrorNotice>(desk.Column, "No errors", middle, width, height, 2.35f);
        (card.Notice.Duration, card.Notice.CloseDuration, card.Notice.ClosedScale, card.Notice.ClosedAlpha) = (0.25f, 0.1f, Vector2.Zero, 1);
        card.Sign = Lay.Glyph(card.Node, "tick", 56, 52, 96, Theme.Collect);
        card.Words = Lay.Words(card.Node, StringTable.Get("Puzzle_errors.none"), 184, 0, width - 220, height, Theme.Heading, Theme.Ink, Face.Fraunces700);
        card.Words.ShrinkTo = Theme.Label;
        return card;
    }

    /// <summary>Adds a board to a view that can be zoomed.</summary>
    public static (ScrollRectPinchZoom Zoom, TouchBox Touch) Zoomed(Node view, Graphic board)
    {
        var paper = new Node("Board", view);
        paper.Rect.Attach(new Vector2(0, 1), new Vector2(0, 1), default, view.Rect.Size);
        paper.Add(board);
        var touch = paper.Add<TouchBox>();
        var zoom = view.Add<ScrollRectPinchZoom>(zoom => zoom.Content = paper);
        zoom.StartedZoom += touch.Abort;
        // A board that still moves after a swipe stops under the finger.
        touch.onTouchBegan += _ => zoom.Velocity = default;
        return (zoom, touch);
    }

    /// <summary>Creates an invisible cover that blocks a finished board.</summary>
    public static Node Blocker(Node board)
    {
        var blocker = Node.Filling("Finished", board);
        blocker.Add<HitArea>();
        blocker.Add<Button>().TakesFocus = false;
        blocker.Active = false;
        return blocker;
    }
}
