namespace Gridwise.Scenes;

/// <summary>The sheet for help pages, and how their pieces are printed.</summary>
public static class HelpScene
{
    public const float Width = 1280;

    private const float Tallest = 1620, Edge = 40, Padding = 72, Inner = Width - 2 * Padding, Fade = 56;

    public static HelpPages Build(Node layer)
    {
        var panel = PopupFrame.Build<HelpPages>(layer, "Help", Tallest, Width);
        var window = Node.At("Page", panel.Node, 0, Edge, Width, Tallest - 2 * Edge);
        window.Add<Mask>();
        window.Add<HitArea>();
        var content = Node.At("Content", window, 0, 0, Width, 100);
        panel.Pages = window.Add<ScrollView>(view => view.Content = content);
        // Shows that the text goes on.
        var fade = Lay.Area(panel.Node, "Foot", 0, 0, Width, Fade, Color.White);
        (fade.Gradient, fade.TakesHits) = (Gradient.Down(Theme.Paper.Fade(0), Theme.Paper), false);
        panel.Print = (page, blocks) =>
        {
            Print(page, blocks);
            Foot(panel, page, true);
            Fit(page);
        };
        panel.PrintList = (page, entries) =>
        {
            PrintList(panel, page, entries);
            Foot(panel, page, false);
            Fit(page);
        };
        var close = RoundButton.Build(panel.Node, "close", Width - 32 - RoundButton.Side, 32, true, color: Theme.PaperShade);
        close.Clicked += panel.ClosePressed;
        HelpPages.instance = panel;
        panel.Node.Active = false;
        return panel;

        void Fit(Node page)
        {
            // A short page lies on a short sheet.
            var height = Math.Min(Tallest, page.Rect.Height + 2 * Edge);
            panel.Rect.Place((World.Width - Width) / 2, Theme.HeaderHeight + (World.Height - Theme.HeaderHeight - height) / 2, Width, height);
            window.Rect.Place(0, Edge, Width, height - 2 * Edge);
            fade.Rect.Place(0, height - Edge - Fade, Width, Fade);
        }
    }

    /// <summary>Below each page: the way to the others, and to the help desk.</summary>
    private static void Foot(HelpPages panel, Node page, bool hasOthers)
    {
        const float gap = 20, height = 112;
        var (top, width) = (page.Rect.Height, hasOthers ? (Inner - gap) / 2 : Inner);
        if (hasOthers) PushButton.Build(page, StringTable.Get("letter_pages"), Padding, top, width, Theme.PaperShade, "help", height).Clicked += panel.ListPressed;
        PushButton.Build(page, StringTable.Get("letter_write"), Padding + Inner - width, top, width, Theme.PaperShade, "mail", height).Clicked += panel.WritePressed;
        page.Rect.Place(0, 0, Width, top + height + 40);
    }

    /// <summary>Two columns of names.</summary>
    private static void PrintList(HelpPages panel, Node page, IReadOnlyList<HelpPages.Entry> entries)
    {
        const float gap = 16, height = 92, width = (Inner - gap) / 2;
        Lay.Words(page, StringTable.Get("letter_list"), Padding, 40, Inner - RoundButton.Side, 90, Theme.Title, Theme.Ink, Face.Fraunces700);
        var place = 0;
        for (var i = 0; i < entries.Count; i++, place++)
        {
            var (name, title, sign) = entries[i];
            // The kinds of puzzle begin a row of their own.
            if (i > 0 && entries[i - 1].Sign.Length == 0 && sign.Length > 0) place += place % 2;
            var row = Lay.Area(page, title, Padding + place % 2 * (width + gap), 158 + place / 2 * (height + gap), width, height, Theme.PaperShade, Theme.RadiusMedium);
            Lay.Glyph(row.Node, sign.Length > 0 ? sign : "info", 24, 18, 56, sign.Length > 0 ? Theme.Ink : Theme.Action);
            Lay.Words(row.Node, title, 100, 0, width - 116, height, Theme.Body, Theme.Ink).ShrinkTo = Theme.Caption;
            row.Node.Add<Button>(button => button.Target = row).Clicked += () => panel.EntryPressed(name);
        }
        page.Rect.Place(0, 0, Width, 158 + (place + 1) / 2 * (height + gap) + 24);
    }

    /// <summary>Prints the pieces of a page from top to bottom.</summary>
    public static void Print(Node page, IReadOnlyList<HelpText.Block> blocks)
    {
        var top = 40f;
        foreach (var block in blocks)
        {
            switch (block.Kind)
            {
                case HelpText.Kind.Title:
                    top += Words(block.Words, 0, Theme.Title, Theme.Ink, Face.Fraunces700, Inner - RoundButton.Side) + 28;
                    break;
                case HelpText.Kind.Heading:
                    top += 20;
                    top += Words(block.Words, 0, Theme.Heading, Theme.Ink, Face.Fraunces700) + 18;
                    break;
                case HelpText.Kind.Item:
                    Lay.Area(page, "Point", Padding + 8, top + 20, 12, 12, Theme.Action, 6);
                    top += Words(block.Words, 48, Theme.Body, Theme.Ink, Face.Figtree500) + 14;
                    break;
                case HelpText.Kind.Board:
                    top = HelpBoard.Build(page, block.Board, Padding, top + 8, Inner) + 16;
                    top += Words(block.Words, 0, Theme.Label, Theme.InkSoft, Face.Figtree500) + 32;
                    break;
                default:
                    top += Words(block.Words, 0, Theme.Body, Theme.Ink, Face.Figtree500) + 24;
                    break;
            }
        }
        page.Rect.Place(0, 0, Width, top + 40);

        float Words(string words, float indent, float size, Color color, Face face, float width = Inner)
        {
            var text = Lay.Words(page, words, Padding + indent, top, width - indent, 10, size, color, face);
            text.Wrap = true;
            text.VerticalAlign = TextVerticalAlign.Top;
            var height = text.PreferredHeight(width - indent);
            text.Rect.Place(Padding + indent, top, width - indent, height);
            return height;
        }
    }
}
