namespace Gridwise.Scenes;

/// <summary>Builds the sheet for help pages, and lays out their contents.</summary>
public static class HelpScene
{
    public const float Width = 1280;

    private const float Tallest = 1620;
    private const float Edge = 40;
    private const float Fade = 56;

    // The sizes on the wide sheet, where the help page covers the column.
    private const float WideWidth = 1104;

    /// <summary>The height of the column, with the lower edge of its last buttons.</summary>
    private const float WideHeight = 1456;
    private const float BoardWidth = 324;
    private const float BoardGap = 40;

    private static float SheetWidth => WideSheet.IsShown ? WideWidth : Width;

    private static float Padding(float width) => width < Width ? 64 : 72;

    public static HelpPages Build(Node layer)
    {
        var (sheet, motion) = PopupFrame.Sheet(WidePlace.Layer(layer), "Help", Tallest, Width);
        sheet.Add(
            new WidePlace
            {
                OnPage = new(World.Width / 2, (World.Height + Theme.HeaderHeight) / 2),
                OnSheet = new(WideDesk.ColumnLeft + WideWidth / 2, WideSheet.Height / 2),
            }
        );
        var panel = sheet.Add<HelpPages>(panel => panel.Motion = motion);
        var window = Node.At("Page", panel.Node, 0, Edge, Width, Tallest - 2 * Edge);
        window.Add<Mask>();
        window.Add<HitArea>();
        var content = Node.At("Content", window, 0, 0, Width, 100);
        panel.Pages = window.Add<ScrollView>(view => (view.Content, view.IsText) = (content, true));
        // Fade the text out at the bottom, to show that there is more.
        var fade = Lay.Area(panel.Node, "Foot", 0, 0, Width, Fade, Color.White);
        (fade.Gradient, fade.TakesHits) = (Gradient.Down(Theme.Paper.Fade(0), Theme.Paper), false);
        // While a page is scrolled, its text ends below the close button, which would cover the ends of the lines.
        const float above = 4;
        const float row = 32 + RoundButton.Side - Edge;
        var clearing = Lay.Area(panel.Node, "Clearing", 0, 0, Width, row, Theme.Paper);
        clearing.TakesHits = false;
        var below = Lay.Area(clearing.Node, "Fade", 0, 0, Width, Fade / 2, Color.White);
        (below.Gradient, below.TakesHits) = (Gradient.Down(Theme.Paper, Theme.Paper.Fade(0)), false);
        var clears = clearing.Node.Add<CanvasGroup>(static group => group.Alpha = 0);
        panel.Pages.Moved += place => clears.Alpha = Math.Clamp((1 - place.Y) * (content.Rect.Height - window.Rect.Height) / row, 0, 1);
        var close = RoundButton.Build(panel.Node, "close", Width - 32 - RoundButton.Side, 32, true, color: Theme.PaperShade);
        close.Clicked += panel.ClosePressed;
        panel.Print = (page, blocks) =>
        {
            Print(page, blocks, SheetWidth);
            Foot(panel, page, true);
            Fit(page);
        };
        panel.PrintList = (page, entries) =>
        {
            PrintList(panel, page, entries);
            Foot(panel, page, false);
            Fit(page);
        };
        HelpPages.instance = panel;
        panel.Node.Active = false;
        return panel;

        void Fit(Node page)
        {
            // Fit the sheet's height to a short page. On the wide sheet, always cover the whole column.
            var (width, height) = (SheetWidth, WideSheet.IsShown ? WideHeight : Math.Min(Tallest, page.Rect.Height + 2 * Edge));
            panel.Rect.Place((World.Width - width) / 2, Theme.HeaderHeight + (World.Height - Theme.HeaderHeight - height) / 2, width, height);
            window.Rect.Place(0, Edge, width, height - 2 * Edge);
            fade.Rect.Place(0, height - Edge - Fade, width, Fade);
            clearing.Rect.Place(0, Edge - above, width, above + row);
            below.Rect.Place(0, above + row, width, Fade / 2);
            close.Rect.Place(width - 32 - RoundButton.Side, 32, RoundButton.Side, RoundButton.Side);
        }
    }

    /// <summary>Adds the buttons below each page, which lead to the other pages and to the help desk.</summary>
    private static void Foot(HelpPages panel, Node page, bool hasOthers)
    {
        const float gap = 20;
        const float height = 112;
        const float margin = 40;
        var (padding, inner) = (Padding(page.Rect.Width), page.Rect.Width - 2 * Padding(page.Rect.Width));
        var width = hasOthers ? (inner - gap) / 2 : inner;
        // In the column, put them at the bottom, even if the page is short.
        var top = Math.Max(page.Rect.Height, WideSheet.IsShown ? WideHeight - 2 * Edge - height - margin : 0);
        if (hasOthers)
            PushButton.Build(page, StringTable.Get("letter_pages"), padding, top, width, Theme.PaperShade, "help", height).Clicked += panel.ListPressed;
        PushButton.Build(page, StringTable.Get("letter_write"), padding + inner - width, top, width, Theme.PaperShade, "mail", height).Clicked +=
            panel.WritePressed;
        page.Rect.Place(0, 0, page.Rect.Width, top + height + margin);
    }

    /// <summary>Adds the list of pages in two columns.</summary>
    private static void PrintList(HelpPages panel, Node page, IReadOnlyList<HelpPages.Entry> entries)
    {
        const float gap = 16;
        const float height = 92;
        var padding = Padding(SheetWidth);
        var inner = SheetWidth - 2 * padding;
        var width = (inner - gap) / 2;
        Lay.Words(page, StringTable.Get("letter_list"), padding, 40, inner - RoundButton.Side, 90, Theme.Title, Theme.Ink, Face.Fraunces700);
        var place = 0;
        for (var i = 0; i < entries.Count; i++, place++)
        {
            var (name, title, sign) = entries[i];
            // Begin a new row for the kinds of puzzle.
            if (i > 0 && entries[i - 1].Sign.Length == 0 && sign.Length > 0)
                place += place % 2;
            var row = Lay.Area(
                page,
                title,
                padding + place % 2 * (width + gap),
                158 + place / 2 * (height + gap),
                width,
                height,
                Theme.PaperShade,
                Theme.RadiusMedium
            );
            Lay.Glyph(row.Node, sign.Length > 0 ? sign : "info", 24, 18, 56, sign.Length > 0 ? Theme.Ink : Theme.Action);
            Lay.Words(row.Node, title, 100, 0, width - 116, height, Theme.Body, Theme.Ink).ShrinkTo = Theme.Caption;
            // Lighter, it would vanish on the white sheet.
            row.Node.Add<Button>(button => (button.Target, button.Tints) = (row, Tints.Default with { Highlighted = Color.White.Shade(0.96f) })).Clicked +=
                () => panel.EntryPressed(name);
        }
        page.Rect.Place(0, 0, SheetWidth, 158 + (place + 1) / 2 * (height + gap) + 24);
    }

    /// <summary>Adds the blocks of a page from top to bottom.</summary>
    public static void Print(Node page, IReadOnlyList<HelpText.Block> blocks, float sheet = Width)
    {
        var padding = Padding(sheet);
        var inner = sheet - 2 * padding;
        var top = 40f;
        foreach (var block in blocks)
        {
            switch (block.Kind)
            {
                case HelpText.Kind.Title:
                    top += Words(block.Words, 0, Theme.Title, Theme.Ink, Face.Fraunces700, inner - RoundButton.Side) + 28;
                    break;
                case HelpText.Kind.Heading:
                    top += 20;
                    top += Words(block.Words, 0, Theme.Heading, Theme.Ink, Face.Fraunces700) + 18;
                    break;
                case HelpText.Kind.Item:
                    Lay.Area(page, "Point", padding + 8, top + 20, 12, 12, Theme.Action, 6);
                    top += Words(block.Words, 48, Theme.Body, Theme.Ink, Face.Figtree500) + 14;
                    break;
                case HelpText.Kind.Board:
                    if (sheet < Width && HelpBoard.FitsIn(block.Board, BoardWidth))
                    {
                        // Put the text beside the board.
                        var (begins, ends) = (top + 8, HelpBoard.Build(page, block.Board, padding, top + 8, BoardWidth));
                        top = begins;
                        var words = Words(block.Words, BoardWidth + BoardGap, Theme.Label, Theme.InkSoft, Face.Figtree500);
                        page.Children[^1].Rect.Shift = new(0, -Math.Max(0, ends - begins - words) / 2);
                        top = Math.Max(ends, begins + words) + 32;
                        break;
                    }
                    top = HelpBoard.Build(page, block.Board, padding, top + 8, inner) + 16;
                    top += Words(block.Words, 0, Theme.Label, Theme.InkSoft, Face.Figtree500) + 32;
                    break;
                default:
                    top += Words(block.Words, 0, Theme.Body, Theme.Ink, Face.Figtree500) + 24;
                    break;
            }
        }
        page.Rect.Place(0, 0, sheet, top + 40);

        float Words(string words, float indent, float size, Color color, Face face, float width = 0)
        {
            if (width == 0)
                width = inner;
            var text = Lay.Words(page, words, padding + indent, top, width - indent, 10, size, color, face);
            text.Wrap = true;
            text.VerticalAlign = TextVerticalAlign.Top;
            var height = text.PreferredHeight(width - indent);
            text.Rect.Place(padding + indent, top, width - indent, height);
            return height;
        }
    }
}
