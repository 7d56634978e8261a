using System.Numerics;

namespace Gridwise.Scenes;

/// <summary>Builds the special issues on the home screen: the row of those in progress, and in the open panel all shelves.</summary>
public static class SpecialsScene
{
    private const float RowLeft = 316;
    private const float RowTop = 30;
    private const float Margin = 40;
    private const float ShelfTitle = 64;
    private const float ShelfGap = 44;
    private const float Edge = 28;
    private const float OpenShift = 110;

    public static HUBSpecials Build(HUBPanel panel)
    {
        var sheet = panel.Node;
        var height = panel.OpenContent.Rect.Height;
        var view = Node.At("Issues", sheet, 0, 0, HUBScreen.PanelWidth, height - OpenShift);
        view.Rect.Pivot = new Vector2(0, 1);
        view.Rect.Place(0, 0, HUBScreen.PanelWidth, height - OpenShift);
        var content = new Node("Content", view);
        content.Add<ArrowList>();
        content.Rect.Attach(new Vector2(0, 1), new Vector2(0, 1), default, new Vector2(HUBScreen.PanelWidth, height - OpenShift));
        var scroller = view.Add<ScrollView>(scroll =>
        {
            scroll.Content = content;
            scroll.ByHand = false;
        });
        view.Add(new ScrollFade { View = scroller, Ground = HomeScene.SpecialsFoot });
        var title = Lay.Words(sheet, StringTable.Get("specials_title"), Margin, 36, 260, 60, Theme.Heading, Theme.OnColour, Face.Fraunces700);
        title.ShrinkTo = 28;
        var specials = sheet.Add(
            new HUBSpecials
            {
                panel = panel,
                Scroller = scroller,
                title = title,
                continueTitle = Lay.Words(content, "", Margin, 102, 260, 88, 30, Theme.OnColour.Fade(0.86f)),
                TitleRise = OpenShift - RowTop + 20,
                OpenShift = OpenShift,
                ShelvesTop = RowTop + HUBSpecialIssue.Height + ShelfGap,
                ShelfStep = ShelfTitle + HUBSpecialIssue.Height + ShelfGap,
            }
        );
        (specials.continueTitle.VerticalAlign, specials.continueTitle.LineHeight, specials.continueTitle.ShrinkTo) = (TextVerticalAlign.Top, 1.3f, 20);
        specials.continueRow = AddEmpty(Row(specials, content, RowLeft, RowTop, HUBScreen.PanelWidth - RowLeft - Edge));
        specials.MakeShelf = parent => Shelf(specials, parent);

        var closed = Node.At("Closed", sheet, 0, 0, RowLeft, panel.ClosedHeight);
        panel.ClosedContent = closed;
        AllIssues(closed, Margin).Clicked += panel.Pressed;
        panel.OpenContent.ToFront();
        title.Node.ToFront();
        return specials;
    }

    /// <summary>Builds a copy of the closed panel, which stays in the wide sheet's column while the panel is open.</summary>
    public static (Node Card, Text Title, CoverRow Row) BuildInColumn(Node paper, HUBPanel panel)
    {
        const float rowLeft = RowLeft - 44;
        const float margin = Margin - 12;
        var place = panel.WidePlace;
        var card = Lay.Area(paper, "Specials in the column", place.Left, place.Top, place.Width, place.Height, Color.White, Theme.RadiusLarge);
        card.Gradient = panel.Get<Panel>()!.Gradient;
        card.Node.Add<Mask>();
        card.Node.Add<Button>(button => (button.TakesFocus, button.Toggles) = (false, true)).Clicked += panel.Toggle;
        var row = AddEmpty(Row(panel.Screen.specialIssues, card.Node, rowLeft, RowTop, place.Width - rowLeft - 20));
        Lay.Words(
            card.Node,
            StringTable.Get("specials_title"),
            margin,
            36,
            rowLeft - margin - 12,
            60,
            Theme.Heading,
            Theme.OnColour,
            Face.Fraunces700
        ).ShrinkTo = 28;
        var title = Lay.Words(card.Node, "", margin, 102, rowLeft - margin - 12, 88, Theme.Caption, Theme.OnColour.Fade(0.86f));
        (title.VerticalAlign, title.LineHeight, title.ShrinkTo) = (TextVerticalAlign.Top, 1.3f, 20);
        AllIssues(card.Node, margin).Clicked += panel.Toggle;
        card.Node.Active = false;
        return (card.Node, title, row);
    }

    private static Button AllIssues(Node parent, float left)
    {
        var all = Lay.Area(parent, "All issues", left, 318, 222, 72, Theme.OnColour.Fade(0.14f), 36);
        Lay.Words(all.Node, StringTable.Get("specials_all"), 30, 0, 138, 72, 30, Theme.OnColour, Face.Figtree700).ShrinkTo = 20;
        Lay.Glyph(all.Node, "right", 168, 18, 36);
        return all.Node.Add<Button>(static button => button.Toggles = true);
    }

    /// <summary>Builds the popup that asks which page of an issue to play.</summary>
    public static HUBPopupSelectSpecialPage BuildPages(Node layer)
    {
        const float width = 1120;
        const float top = 176;
        const float pagesLeft = 372;
        const int mostPages = 12;
        const int columns = 4;
        var panel = PopupFrame.Build<HUBPopupSelectSpecialPage>(layer, "Pages", 880, width);
        panel.title = PopupFrame.Title(panel, "", 48);
        panel.specialIssue = Cover(panel.Node, Theme.PopupPadding, top);
        var grid = Node.At("Pages", panel.Node, pagesLeft, top, width - Theme.PopupPadding - pagesLeft, 800);
        grid.Add<ArrowList>();
        panel.layout = grid.Add<GridGroup>(group => (group.Columns, group.Spacing) = (columns, new Vector2(28, 20)));
        panel.pages = [.. Enumerable.Range(0, mostPages).Select(_ => Page(panel, grid))];
        panel.Frame = top + 56 + PushButton.Height + Theme.PopupPadding;
        Hang(PopupFrame.Buttons(panel, (StringTable.Get("button_later"), Theme.PaperShade, panel.Clicked_Cancel))[0]);
        panel.Node.Active = false;
        return panel;
    }

    /// <summary>Builds the popup that shows which issue has to be completed before a locked one.</summary>
    public static HUBPopupSelectSpecialPage BuildLocked(Node layer)
    {
        const float height = 890;
        const float top = 292;
        var panel = PopupFrame.Build<HUBPopupSelectSpecialPage>(layer, "Locked issue", height);
        panel.title = PopupFrame.Title(panel, "", 48);
        PopupFrame.Paragraph(panel, StringTable.Get("specials_locked"), 136, 60);
        panel.previousTitle = Lay.Words(
            panel.Node,
            "",
            Theme.PopupPadding,
            200,
            PopupFrame.Width - 2 * Theme.PopupPadding,
            60,
            46,
            Theme.Ink,
            Face.Fraunces700,
            TextAlign.Centre
        );
        panel.previousTitle.ShrinkTo = 30;
        var left = (PopupFrame.Width - 2 * HUBSpecialIssue.Width - 136) / 2;
        panel.previousSpecialIssue = Cover(panel.Node, left, top);
        Lay.Glyph(panel.Node, "right", left + HUBSpecialIssue.Width + 32, top + HUBSpecialIssue.Height / 2 - 36, 72, Theme.InkFaint);
        panel.specialIssue = Cover(panel.Node, left + HUBSpecialIssue.Width + 136, top);
        PopupFrame.Buttons(panel, (StringTable.Get("button_continue"), Theme.Action, panel.Clicked_Cancel));
        panel.Node.Active = false;
        return panel;
    }

    private static HUBSpecialIssue Cover(Node parent, float left, float top) =>
        Node.At("Cover", parent, left, top, HUBSpecialIssue.Width, HUBSpecialIssue.Height).Add<HUBSpecialIssue>(cover => cover.TakesHits = false);

    private static HUBSpecialIssue PressedCover(HUBSpecials specials, Node parent)
    {
        var cover = Cover(parent, 0, 0);
        cover.TakesHits = true;
        cover.Node.Add<Button>().Clicked += () => specials.Clicked_Issue(cover.issue!);
        return cover;
    }

    private static HUBSpecialPage Page(HUBPopupSelectSpecialPage panel, Node grid)
    {
        const float ring = 124;
        var tile = Node.At("Page", grid, 0, 0, 149, 235);
        var ground = tile.Add<Panel>(ground => (ground.Color, ground.Radius, ground.Border) = (Theme.PaperShade, Theme.RadiusSmall, Theme.Action));
        var day = new Node("Ring", tile);
        day.Rect.Attach(new Vector2(0.5f, 1), new Vector2(0.5f, 1), new Vector2(0, -14), new Vector2(ring));
        var words = new Node("Title", tile);
        words.Rect.Attach(new Vector2(0.5f, 0), new Vector2(0.5f, 0), new Vector2(0, 12), new Vector2(149, 40));
        // Place them below the ring, starting at the right.
        var pieces = new Node("Pieces", tile);
        pieces.Rect.Attach(new Vector2(0.5f, 1), new Vector2(0.5f, 1), default, new Vector2(149, 235));
        var page = tile.Add(
            new HUBSpecialPage
            {
                Day = day.Add<HUBDay>(day => (day.Look, day.TakesHits) = (DayLook.Paper, false)),
                Pieces = pieces.Add<EventTileContainer>(pieces => (pieces.First, pieces.Way) = (new(198, 240), -Vector2.UnitX)),
                Title = words.Add<Text>(text =>
                {
                    text.Size = 30;
                    text.Face = Face.Figtree600;
                    text.Color = Theme.Ink;
                    text.Align = TextAlign.Centre;
                    text.VerticalAlign = TextVerticalAlign.Middle;
                    text.TakesHits = false;
                }),
            }
        );
        tile.Add<Button>(button => button.Target = ground).Clicked += () => panel.Clicked_Page(page);
        return page;
    }

    private static void Hang(Button button)
    {
        var size = button.Rect.Size;
        button.Rect.Attach(new Vector2(0.5f, 0), new Vector2(0.5f, 0), new Vector2(0, Theme.PopupPadding), size);
    }

    private static CoverRow Row(HUBSpecials specials, Node parent, float left, float top, float width)
    {
        var height = HUBSpecialIssue.Height + 2 * Edge;
        var view = Node.At("Covers", parent, left - Edge, top - Edge, width + Edge, height);
        // Set the pivot to the left, as the width changes.
        view.Rect.Pivot = new Vector2(0, 1);
        view.Rect.Place(left - Edge, top - Edge, width + Edge, height);
        var scroller = Lay.Strip(view, width + Edge);
        return view.Add(
            new CoverRow
            {
                Scroller = scroller,
                Edge = Edge,
                MakeCover = node => PressedCover(specials, node),
            }
        );
    }

    /// <summary>Adds a message for players who have solved all special issues.</summary>
    private static CoverRow AddEmpty(CoverRow row)
    {
        row.Empty = new Node("Empty", row.Node);
        row.Empty.Rect.Fill(Edge, Edge, Edge, Edge);
        row.Empty.Add<Panel>(static panel => (panel.Color, panel.Radius, panel.TakesHits) = (Theme.OnColour.Fade(0.1f), Theme.RadiusMedium, false));
        Line("specials_none", 130, Theme.Heading, Face.Fraunces700);
        Line("specials_none.next", 200, 32, Face.Figtree600);
        return row;

        void Line(string words, float top, float size, Face face)
        {
            var line = Lay.Words(row.Empty, StringTable.Get(words), 0, 0, 0, 0, size, Theme.OnColour, face, TextAlign.Centre);
            line.Rect.Fill(20, top, 20, HUBSpecialIssue.Height - top - 60);
            line.ShrinkTo = 20;
        }
    }

    private static HUBShelf Shelf(HUBSpecials specials, Node parent)
    {
        var shelf = Node.At("Shelf", parent, 0, 0, HUBScreen.PanelWidth, 0);
        var row = Row(specials, shelf, Margin, ShelfTitle, HUBScreen.PanelWidth - Margin);
        var stack = Completed(specials, row.Scroller.Content!);
        // Cache the shelf as one picture for scrolling, including the events' pieces on its covers.
        shelf.Add<Canvas>();
        shelf.Active = false;
        var title = Lay.Words(shelf, "", Margin, 0, 900, 52, 44, Theme.OnColour, Face.Fraunces700);
        var miniProgressStack = Node.At(
                "Dots",
                shelf,
                HUBScreen.PanelWidth - Margin - HUBMiniProgressStack.Width,
                0,
                HUBMiniProgressStack.Width,
                HUBMiniProgressStack.Dot
            )
            .Add<HUBMiniProgressStack>(dots => dots.TakesHits = false);
        // Set the pivots to the left, as the width changes.
        foreach (var part in (ReadOnlySpan<RectTransform>)[title.Rect, miniProgressStack.Rect, row.Rect])
        {
            var (corner, size) = (part.AnchoredPosition - part.Pivot * part.Size, part.Size);
            part.Pivot = new Vector2(0, 1);
            part.Place(corner.X, -corner.Y - size.Y, size.X, size.Y);
        }
        return shelf.Add(
            new HUBShelf
            {
                title = title,
                miniProgressStack = miniProgressStack,
                Row = row,
                completedIssues = stack,
            }
        );
    }

    /// <summary>Adds the pile of completed issues to a shelf, with a label for their number and medal.</summary>
    private static HUBCompletedSpecialsStack Completed(HUBSpecials specials, Node row)
    {
        // The label and the badges are as wide as the top cover.
        const float coverLeft = 33;
        const float coverWidth = 230;
        var pile = Node.At("Completed", row, Edge, 0, HUBSpecialIssue.Width, HUBSpecialIssue.Height + 2 * Edge);
        pile.Rect.Pivot = new Vector2(0, 1);
        pile.Rect.Place(Edge, 0, HUBSpecialIssue.Width, HUBSpecialIssue.Height + 2 * Edge);
        pile.Add<HitArea>();
        var below = Node.At("Below", pile, 0, Edge, HUBSpecialIssue.Width, HUBSpecialIssue.Height);
        var label = Lay.Area(pile, "Award", coverLeft, Edge + 196, coverWidth, 146, Theme.Paper, Theme.RadiusSmall);
        (label.TakesHits, label.Shadow, label.ShadowBlur) = (false, Theme.PaperShadow, 28);
        var medal = Node.At("Medal", label.Node, 6, 8, 62, 62);
        var stack = pile.Add(
            new HUBCompletedSpecialsStack
            {
                Spread = Node.Filling("Spread", pile).Add<Tween>(tween => tween.Duration = Theme.PanelTime),
                Top = Edge,
                MakeCover = node => PressedCover(specials, node),
                Below = below.Add<Shape>(shape => (shape.TakesHits, shape.Reach) = (false, HUBCompletedSpecialsStack.EdgesReach)),
                infoPanel = label.Node,
                medal = medal.Add<Rosette>(gold => gold.TakesHits = false),
                Trophy = Lay.Glyph(medal, "trophy", 15, 15, 32),
                infoTitle = Lines(label.Node, 6, Theme.Ink, Face.Figtree700),
                infoAmount = Lines(label.Node, 74, Theme.InkSoft, Face.Figtree600),
                Pieces = Node.Filling("Pieces", label.Node)
                    .Add<EventTileContainer>(pieces => (pieces.First, pieces.Way, pieces.Most) = (new(50, -49), Vector2.UnitX, 3)),
            }
        );
        stack.Below.Paint = (painter, _) => stack.PaintBelow(painter);
        pile.Add<Button>(button => (button.Tints, button.Toggles) = (Tints.None, true)).Clicked += stack.Clicked;
        pile.Active = false;
        return stack;

        static Text Lines(Node label, float top, Color color, Face face)
        {
            var text = Lay.Words(label, "", 74, top, coverWidth - 84, 66, Theme.Caption, color, face);
            (text.LineHeight, text.ShrinkTo) = (1.2f, 20);
            return text;
        }
    }
}
