using System.Numerics;

namespace Gridwise.Scenes;

/// <summary>Builds the sheet for writing to the help desk, and shows which data is sent with the letter.</summary>
public static class LetterScene
{
    private const float Width = 1280;
    private const float Height = 1824;
    private const float Top = 152;
    private const float Padding = Theme.PopupPadding;
    private const float Inner = Width - 2 * Padding;
    private const float FactHeight = 104;
    private const float FactGap = 14;
    private const float LineHeight = 44;
    private const float DateWidth = 330;
    private const float FactsTop = 602;
    private const float LogTop = 1038;
    private const float LogHeight = 552;
    private const float Frame = 24;
    private const float LogLeft = 32;
    private const float Mark = 10;
    private const int FactsInRow = 3;

    // The sizes on the wide sheet, which it fills.
    private const float WideWidth = 2592;
    private const float WideHeight = 1440;
    private const float WideTop = 232;
    private const float WideRight = 1488;
    private const float WideInner = 1048;
    private const float WideFactHeight = 100;
    private const float WideLogTop = 776;
    private const float WideLogHeight = 440;
    private const float WideFoot = 1248;

    private static readonly Color Screen = Color.Bytes(33, 43, 66);
    private static readonly Color Topic = Color.Bytes(255, 214, 110);
    private static readonly Color Date = Color.Bytes(176, 190, 220);

    public static ContactSupport Build(Node layer)
    {
        var panel = PopupFrame.Build<ContactSupport>(layer, "Contact support", Height, Width);
        panel.Rect.Place((World.Width - Width) / 2, Top, Width, Height);
        panel.Node.Get<WidePlace>()!.OnPage = new(World.Width / 2, Top + Height / 2);
        var sheet = panel.Node.Add<ResponsiveLayout>();
        var title = Lay.Words(panel.Node, StringTable.Get("letter_title"), Padding, Padding, 900, 84, 72, Theme.Ink, Face.Fraunces700);
        var close = RoundButton.Build(panel.Node, "close", Width - 40 - RoundButton.Side, 40, true, color: Theme.PaperShade);
        close.Clicked += panel.Clicked_Close;
        Text[] headings =
        [
            Heading(panel, StringTable.Get("letter_words"), 176),
            Heading(panel, StringTable.Get("letter_facts"), 536),
            Heading(panel, StringTable.Get("letter_log"), 972),
        ];
        panel.Words = WritingPaper.Build(panel.Node, "What happened", Padding, 248, Inner, 252, Platform.Letter.LongestText);
        panel.Words.Prompt.Value = StringTable.Get("letter_prompt");
        panel.Words.Changed += panel.WordsChanged;

        var (facts, factsPrinted) = Window(panel, "Facts", FactsTop, 3 * FactHeight + 2 * FactGap, 16, Theme.InkFaint);
        IReadOnlyList<(string, string)> told = [];
        panel.ShowFacts = list =>
        {
            told = list;
            ShowFacts(facts.Content!, list);
            factsPrinted();
        };
        var (screen, log, logPrinted) = Log(panel);
        Foot(panel);

        sheet.Place(panel, (World.Width - WideWidth) / 2, Top + (Height - WideHeight) / 2, WideWidth, WideHeight);
        sheet.Place(title, Padding, 44, 1100, 96);
        sheet.Place(close, WideWidth - 40 - 96, 40, RoundButton.Side, RoundButton.Side, 96 / RoundButton.Side);
        sheet.Place(headings[0], Padding, 156, Inner, 60);
        sheet.Place(headings[1], WideRight, 156, WideInner, 60);
        sheet.Place(headings[2], WideRight, 704, WideInner, 60);
        sheet.Place(facts, WideRight, WideTop, WideInner, 4 * WideFactHeight + 3 * FactGap);
        sheet.Place(screen, WideRight, WideLogTop, WideInner, WideLogHeight);
        sheet.Place(log, WideRight, WideLogTop + Frame, WideInner, WideLogHeight - 2 * Frame);
        sheet.Place(panel.Where, WideRight, WideFoot, 540, 136);
        sheet.Place(panel.SendButton, WideWidth - Padding - 484, WideFoot, 484, 136);
        var placed = WritingPaper.PlaceOnWide(sheet, panel.Words, Padding, WideTop, 1336, 1152);
        sheet.LayoutChanged += Turned;
        Turned();
        panel.Node.Active = false;
        return ContactSupport.instance = panel;

        void Turned()
        {
            title.Size = WideSheet.IsShown ? 84 : 72;
            foreach (var heading in headings)
                heading.Size = WideSheet.IsShown ? 48 : 44;
            placed();
            ShowFacts(facts.Content!, told);
            factsPrinted();
            log.Content!.Rect.Width = log.Rect.Width;
            logPrinted();
        }
    }

    private static (Panel Screen, ScrollView View, Action Printed) Log(ContactSupport panel)
    {
        var screen = Lay.Area(panel.Node, "Screen", Padding, LogTop, Inner, LogHeight, Screen, Theme.RadiusMedium);
        screen.TakesHits = false;
        var (log, printed) = Window(panel, "Log", LogTop + Frame, LogHeight - 2 * Frame, -14 - Mark, Color.White.Fade(0.4f));
        log.Node.Add(
            new ScrollFade
            {
                View = log,
                Ground = Screen,
                Height = 50,
                Radius = 0,
            }
        );
        var lines = new List<(string Words, bool IsTopic)>();
        var list = Lines(log, lines);
        panel.ShowLog = topics =>
        {
            lines.Clear();
            foreach (var (topic, told) in topics)
                lines.AddRange([(topic, true), .. told.Select(static line => (line, false))]);
            list.Refresh(lines.Count);
            printed();
        };
        return (screen, log, printed);
    }

    /// <summary>Adds the button that sends the letter, and says beside it where the letter goes.</summary>
    private static void Foot(ContactSupport panel)
    {
        panel.Where = Lay.Words(panel.Node, "", Padding, Height - Padding - 124, 660, 124, Theme.Label, Theme.InkSoft, Face.Figtree500);
        (panel.Where.Wrap, panel.Where.LineHeight, panel.Where.ShrinkTo) = (true, 44 / Theme.Label, 24);
        panel.SendButton = PushButton.Build(panel.Node, "Send", Width - Padding - 472, Height - Padding - 124, 472, Theme.Action, "mail", 124);
        panel.SendButton.Clicked += panel.Clicked_Send;
        panel.SendWords = panel.SendButton.Node.GetBelow<Text>()!;
        panel.SendWords.Size = 50;
        panel.SendSign = panel.SendButton.Node.GetBelow<Icon>()!;
    }

    private static Text Heading(ContactSupport panel, string words, float top) =>
        Lay.Words(panel.Node, words, Padding, top, Inner, 54, 44, Theme.Ink, Face.Fraunces700);

    /// <summary>Adds a part that scrolls, with a scroll bar. It returns to the top when its content changes.</summary>
    /// <param name="panel">The sheet that contains it.</param>
    /// <param name="name">The name of the part.</param>
    /// <param name="top">Its top edge.</param>
    /// <param name="height">Its height.</param>
    /// <param name="beside">The distance of the scroll bar from the right edge.</param>
    /// <param name="color">The colour of the scroll bar.</param>
    private static (ScrollView View, Action Printed) Window(ContactSupport panel, string name, float top, float height, float beside, Color color)
    {
        var window = Node.At(name, panel.Node, Padding, top, Inner, height);
        window.Add<Mask>();
        window.Add<HitArea>();
        var content = new Node("Content", window);
        content.Rect.Attach(new Vector2(0, 1), new Vector2(0, 1), default, window.Rect.Size);
        var mark = Lay.Area(panel.Node, $"{name} seen", 0, top, Mark, height, color, Mark / 2);
        mark.TakesHits = false;
        var view = window.Add<ScrollView>(view => view.Content = content);
        view.Moved += _ => ShowSeen();
        return (view, () =>
        {
            view.StopMovement();
            view.NormalisedY = 1;
            ShowSeen();
        });

        void ShowSeen()
        {
            var (whole, shown, corner) = (content.Rect.Height, window.Rect.Height, panel.Rect.ToDrawing(window.Rect.FromDrawing(default)));
            mark.Node.Active = whole > shown + 1;
            var seen = shown * shown / Math.Max(shown, whole);
            mark.Rect.Place(corner.X + window.Rect.Width + beside, corner.Y + (1 - Math.Clamp(view.NormalisedY, 0, 1)) * (shown - seen), Mark, seen);
        }
    }

    private static void ShowFacts(Node content, IReadOnlyList<(string Name, string Value)> facts)
    {
        var isWide = WideSheet.IsShown;
        var width = ((isWide ? WideInner : Inner) - 2 * FactGap) / FactsInRow;
        var high = isWide ? WideFactHeight : FactHeight;
        content.DestroyChildren();
        for (var i = 0; i < facts.Count; i++)
        {
            var (name, value) = facts[i];
            var tile = Lay.Area(content, name, i % FactsInRow * (width + FactGap), i / FactsInRow * (high + FactGap), width, high, Theme.PaperShade, 18).Node;
            var about = Lay.Words(tile, StringTable.Get($"letter_fact.{name}"), 24, 14, width - 48, 34, Theme.Caption, Theme.InkSoft);
            if (isWide)
                about.ShrinkTo = 20;
            Lay.Words(tile, Text.Escape(value), 24, 48, width - 48, 42, 36, Theme.Ink, Face.Figtree700).ShrinkTo = 20;
        }
        content.Rect.Place(0, 0, isWide ? WideInner : Inner, (facts.Count + FactsInRow - 1) / FactsInRow * (high + FactGap) - FactGap);
    }

    /// <summary>Adds the lines of the log. As it can be long, only the visible ones are created.</summary>
    private static ScrollingList<LogLine> Lines(ScrollView view, List<(string Words, bool IsTopic)> lines)
    {
        var pool = view.Node.Add<UIPool<LogLine>>(pool => pool.originalObject = Line);
        return view.Node.Add<ScrollingList<LogLine>>(list =>
        {
            (list.scrollRect, list.Pool) = (view, pool);
            // Leave a gap before each topic.
            list.GetSize = index => index + 1 < lines.Count && lines[index + 1].IsTopic ? LineHeight + 14 : LineHeight;
            list.Fill = (line, index) => line.Show(lines[index].Words, lines[index].IsTopic);
        });
    }

    private static LogLine Line(Node parent)
    {
        var row = Node.At("Line", parent, 0, 0, Inner, LineHeight);
        return row.Add(
            new LogLine
            {
                Topic = Words(LogLeft, Topic, Face.Figtree700),
                Date = Words(LogLeft, Date, Face.Figtree500),
                Words = Words(LogLeft + DateWidth, Theme.OnColour, Face.Figtree500),
            }
        );

        Text Words(float left, Color color, Face face)
        {
            var text = Lay.Words(row, "", left, 0, Inner - left, LineHeight, 30, color, face);
            text.Tags = false;
            return text;
        }
    }
}
