using System.Numerics;

namespace Gridwise.Events.Scenes;

/// <summary>Builds the cards of events. They are purple. The small card shows the kind's own drawing, the large one has space for the pieces.</summary>
public static class EventCardScene
{
    public const float Width = 1376;
    public const float Height = 440;
    public const float ArtWidth = 360;

    public static readonly Color Purple = Theme.Event;
    public static readonly Color Dark = Color.Bytes(28, 14, 62).Fade(0.5f);

    public static readonly Color Bottom = Color.Bytes(88, 56, 140);

    private static readonly Color Top = Color.Bytes(122, 78, 172);
    private static readonly Color Won = Color.Bytes(255, 226, 122);
    private static readonly Color Quiet = Color.White.Fade(0.2f);

    /// <summary>Builds a card with the kind's drawing at the left, and the numbers and buttons beside it.</summary>
    /// <param name="paintArt">Adds the drawing to an object of this width and height.</param>
    public static T Build<T>(Node parent, string findWords, Action<Node, float, float> paintArt, bool canPlay = true)
        where T : EventCard, new()
    {
        var card = Frame<T>(parent, Height, paintArt, out var face);
        var art = Node.At("Art", face, 0, 0, ArtWidth, Height);
        paintArt(art, ArtWidth, Height);
        const float left = 400;
        const float width = Width - left - 48;
        Head(card, face, left, 16);
        var numbers = Numbers(card, face);
        Found(card, numbers, "", left, 168, 96, 80, 34);
        Instructions(card, face, left, 150, width, 120);
        var half = (width - 20) / 2;
        card.findPieces = PushButton.Build(face, findWords, left, 292, canPlay ? half : width, canPlay ? Quiet : Theme.Action, height: 108);
        card.findPieces.Clicked += card.Clicked_Find;
        if (!canPlay)
            return card;
        card.playNow = PushButton.Build(face, StringTable.Get("button_play"), left + half + 20, 292, half, Theme.Action, height: 108);
        card.playNow.Clicked += card.Clicked_Play;
        return card;
    }

    /// <summary>Builds a card with a wide board between title and footer. The kind fills the board.</summary>
    public static T BuildWide<T>(Node parent, string findWords, string unit, Action<Node, float, float> paintArt, out Node board)
        where T : EventCard, new()
    {
        const float height = 872;
        const float head = 172;
        const float foot = 180;
        var card = Frame<T>(parent, height, paintArt, out var face);
        Head(card, face, 48, 24);
        board = Lay.Area(face, "Board", 0, head, Width, height - head - foot, Dark).Node;
        card.PuzzleCG = board.Add<CanvasGroup>();
        Instructions(card, face, 48, head + 40, Width - 96, height - head - foot - 80);
        Found(card, face, unit, 56, height - foot, foot, 92, 36);
        card.findPieces = PushButton.Build(face, findWords, Width - 48 - 368, height - foot + 28, 368, Theme.Action, height: 120);
        card.findPieces.Clicked += card.Clicked_Find;
        return card;
    }

    /// <summary>Builds the purple upper part of a sheet, decorated with letters.</summary>
    public static void LetterSky(Node sheet, float width, float height)
    {
        var sky = Node.At("Head", sheet, 0, 0, width, height);
        sky.Add<Mask>();
        // Make the background higher, so that its rounded lower corners are clipped.
        var ground = Lay.Area(sky, "Ground", 0, 0, width, height + Theme.RadiusLarge, Color.White, Theme.RadiusLarge);
        (ground.Gradient, ground.TakesHits) = (Gradient.Down(Color.Bytes(146, 100, 196), Bottom), false);
        foreach (
            var (letter, x, y, side, tilt) in (ReadOnlySpan<(string, float, float, float, float)>)
                [
                    ("W", 160, 72, 84, -8),
                    ("K", 602, 14, 88, -5),
                    ("N", 1018, 64, 76, 12),
                    ("Q", 46, 270, 128, 12),
                    ("S", 1156, 250, 140, -10),
                    ("E", 86, 566, 94, -12),
                    ("R", 332, 640, 86, 8),
                    ("D", 856, 640, 88, -10),
                    ("A", 1110, 556, 112, 8),
                ]
        )
        {
            var tile = Lay.Area(sky, letter, x - side / 2, y - side / 2, side, side, Color.White.Fade(0.12f), side / 6);
            (tile.TakesHits, tile.Rect.Rotation) = (false, tilt);
            Lay.Words(tile.Node, letter, 0, 0, side, side, side * 0.62f, Color.White.Fade(0.22f), Face.Figtree700, TextAlign.Centre);
        }
    }

    private static T Frame<T>(Node parent, float openHeight, Action<Node, float, float> paintArt, out Node face)
        where T : EventCard, new()
    {
        const float label = HUBTicket.LabelHeight;
        var node = Node.At("Event", parent, 0, 0, Width, openHeight);
        node.Add<Panel>(panel =>
        {
            (panel.Color, panel.Radius, panel.Gradient) = (Purple, Theme.RadiusMedium, Gradient.Down(Top, Bottom));
            (panel.Shadow, panel.ShadowBlur, panel.ShadowOffset) = (Theme.PaperShadow, 28, new Vector2(0, -10));
        });
        node.Add<Button>(button => (button.Tints, button.TakesFocus, button.Toggles) = (Tints.None, false, true));
        node.Add<Mask>().Radius = Theme.RadiusMedium;
        var small = Node.At("Small", node, 0, 0, HUBTicket.SmallSize.X, HUBTicket.SmallSize.Y);
        var art = Node.At("Art", small, 0, 0, HUBTicket.SmallSize.X, HUBTicket.SmallSize.Y - label);
        paintArt(art, HUBTicket.SmallSize.X, HUBTicket.SmallSize.Y - label);
        var strip = Lay.Area(small, "Label", 0, HUBTicket.SmallSize.Y - label, HUBTicket.SmallSize.X, label, Theme.Paper);
        strip.TakesHits = false;
        var large = face = Node.At("Face", node, 0, 0, Width, openHeight);
        return node.Add<T>(card =>
        {
            card.OpenHeight = openHeight;
            card.Small = small.Add<CanvasGroup>();
            card.Face = large.Add<CanvasGroup>();
            card.SmallArt = art;
            card.LastDay = [LastDay(small, 4, 8, 104, 36, 23)];
            card.Count = Lay.Words(strip.Node, "", 0, 0, HUBTicket.SmallSize.X, label, Theme.Caption, Theme.Ink, Face.Figtree700, TextAlign.Centre);
            card.Count.ShrinkTo = 22;
        });
    }

    private static void Head(EventCard card, Node face, float left, float top)
    {
        card.TitleT = Lay.Words(face, "", left, top, Width - left - 200, 84, 68, Theme.OnColour, Face.Fraunces700);
        card.TitleT.ShrinkTo = 40;
        card.Remaining = Node.At("Remaining", face, left, top + 84, 356, 52);
        Lay.Glyph(card.Remaining, "clock", 2, 6, 40, Theme.OnColour);
        card.TimeRemainingT = Lay.Words(card.Remaining, "", 56, 0, 300, 52, 36, Theme.OnColour);
        card.LastDay = [.. card.LastDay, LastDay(card.Remaining, 240, 0, 172, 52, 34)];
        card.Info = RoundButton.Build(face, "info", Width - 132, 32, false, 92);
        card.Info.Toggles = true;
        card.Info.Clicked += card.Clicked_Info;
    }

    private static Node LastDay(Node parent, float left, float top, float width, float height, float size)
    {
        var mark = Lay.Area(parent, "Last day", left, top, width, height, Theme.Chosen, height / 2);
        mark.TakesHits = false;
        Lay.Words(mark.Node, StringTable.Get("event_last"), 0, 0, width, height, size, Theme.Ink, Face.Figtree700, TextAlign.Centre);
        mark.Node.Active = false;
        return mark.Node;
    }

    /// <summary>Shows the number of pieces found, with a text beside it.</summary>
    private static void Found(EventCard card, Node parent, string words, float left, float top, float height, float size, float wordSize)
    {
        var row = Node.At("Found", parent, left, top, 800, height);
        row.Add<HorizontalGroup>(row => (row.Align, row.GivesWidth, row.Spacing) = (Align.MiddleLeft, true, 32));
        card.PiecesFoundT = Lay.Words(row, "", 0, 0, 0, height, size, Won, Face.Figtree700);
        card.Lines = Lay.Words(row, words, 0, 0, 0, height, wordSize, Theme.OnColour);
    }

    private static Node Numbers(EventCard card, Node face)
    {
        var numbers = Node.Filling("Numbers", face);
        card.PuzzleCG = numbers.Add<CanvasGroup>();
        return numbers;
    }

    private static void Instructions(EventCard card, Node face, float left, float top, float width, float height)
    {
        card.InstructionsT = Lay.Words(face, "", left, top, width, height, 44, Theme.OnColour);
        (card.InstructionsT.Wrap, card.InstructionsT.ShrinkTo) = (true, 28);
        card.InstructionsCG = card.InstructionsT.Node.Add<CanvasGroup>();
    }
}
