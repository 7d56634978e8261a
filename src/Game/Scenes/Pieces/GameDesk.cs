using System.Numerics;

namespace Gridwise.Scenes.Pieces;

/// <summary>What the screen of every game has beside its board: the desk, the paid helpers, the notice that nothing is wrong, and the sheet that keeps hands off a finished board.</summary>
public static class GameDesk
{
    public const float HelpersTop = 1884, TileTitleHeight = 136;

    private const float HelperHeight = 112, HelpersWidth = 1326;

    /// <summary>An empty screen for a game. Its header is shared by all games and lies above it.</summary>
    public static Node Build(Node parent, string name)
    {
        var desk = Node.Filling(name, parent);
        desk.Add<Canvas>();
        desk.Add<CanvasGroup>();
        desk.Add<Panel>(panel => panel.Color = Theme.Page);
        return desk;
    }

    /// <summary>Tells above a miniature what the puzzle is about.</summary>
    public static Text TileTitle(Node miniature)
    {
        var title = Lay.Words(miniature, "", 0, 0, miniature.Rect.Width, TileTitleHeight, 100, Theme.Ink, align: TextAlign.Centre);
        title.ShrinkTo = 60;
        return title;
    }

    /// <summary>One of a row of helpers, counted from the left.</summary>
    /// <param name="spared">Room at the right end of the row for something else.</param>
    public static HelpButton Helper(Node desk, int place, int count, string words, string sign, string costKey, Transactions.Helper kind, string analyticsName, Action pressed, float top = HelpersTop, float rowWidth = HelpersWidth, float spared = 0)
    {
        // Below a wide row of tools they share its gaps.
        var gap = rowWidth > HelpersWidth ? Theme.Gap : 24;
        var width = Math.Min((rowWidth - gap) / 2, (rowWidth - spared - (count - 1) * gap) / count);
        var left = (World.Width - spared - count * width - (count - 1) * gap) / 2 + place * (width + gap);
        var key = Lay.Area(desk, words, left, top, width, HelperHeight, Theme.Paper, Theme.RadiusMedium);
        key.Edge = 8;
        key.EdgeColor = Theme.ButtonEdge;
        // Three in a row stand closer than two.
        var (inset, size, coin) = width > 500 ? (28f, 36f, 40f) : (18f, Theme.Label, 38f);
        var priceLeft = width - inset - 2.05f * size;
        Lay.Glyph(key.Node, sign, inset, 30, 52, Theme.Action);
        Lay.Words(key.Node, words, inset + 52 + inset / 2, 0, priceLeft - coin - inset * 2 - 64, HelperHeight, size, Theme.Ink).ShrinkTo = 26;
        Lay.Glyph(key.Node, "coin", priceLeft - coin - 6, (HelperHeight - coin) / 2, coin);
        var price = Lay.Words(key.Node, "-20", priceLeft, 0, 2.1f * size, HelperHeight, size, Theme.Ink, Face.Figtree700);
        price.ShrinkTo = 24;
        var button = key.Node.Add<Button>(button =>
        {
            button.Target = key;
            button.FadedGroup = key.Node.Add<CanvasGroup>();
        });
        button.Clicked += key.Node.Add<HelpMessage>(message =>
        {
            message.Bubble = desk.GetBelow<ToolTipPopup>() ?? ToolTipScene.Build(desk);
            message.Game = desk.GetBelow<PuzzleRenderer>();
            message.GameFunction = pressed;
            message.Helper = analyticsName;
        }).Clicked;
        return key.Node.Add<HelpButton>(helper =>
        {
            helper.CostKey = costKey;
            helper.Kind = kind;
            helper.AnalyticsName = analyticsName;
            helper.Button = button;
            helper.Price = price;
        });
    }

    /// <summary>Add it after the board, whose middle it covers for a moment.</summary>
    public static PassingNotice NoErrors(Node desk, float middle)
    {
        const float width = 656, height = 200;
        var card = PassingNoticesScene.Card<PassingNotice>(desk, "No errors", middle, width, height, 2.1f);
        Lay.Glyph(card.Node, "tick", 56, 52, 96, Theme.Collect);
        Lay.Words(card.Node, StringTable.Get("Puzzle_errors.none"), 184, 0, width - 220, height, Theme.Heading, Theme.Ink, Face.Fraunces700);
        return card;
    }

    /// <summary>Puts a board into a view that can be zoomed, as large as the view.</summary>
    public static (ScrollRectPinchZoom Zoom, TouchBox Touch) Zoomed(Node view, Graphic board)
    {
        var paper = new Node("Board", view);
        paper.Rect.Hang(new Vector2(0, 1), new Vector2(0, 1), default, view.Rect.Size);
        paper.Add(board);
        var touch = paper.Add<TouchBox>();
        return (view.Add<ScrollRectPinchZoom>(zoom => zoom.Content = paper), touch);
    }

    /// <summary>Covers a finished board, unseen.</summary>
    public static Node Blocker(Node board)
    {
        var blocker = Node.Filling("Finished", board);
        blocker.Add<HitArea>();
        blocker.Add<Button>().TakesFocus = false;
        blocker.Active = false;
        return blocker;
    }
}
