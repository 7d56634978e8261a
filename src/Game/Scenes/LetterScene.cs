namespace Gridwise.Scenes;

/// <summary>The sheet on which the player writes to the help desk, with all that goes along.</summary>
public static class LetterScene
{
    private const float Width = 1280, Height = 1824, Top = 152, Padding = Theme.PopupPadding, Inner = Width - 2 * Padding;
    private const float FactHeight = 104, FactGap = 14, LineHeight = 44, DateWidth = 330;
    private const float FactsTop = 602, LogTop = 1038, LogHeight = 552, Frame = 12, Mark = 10;
    private const int FactsInRow = 3, DateLength = 19;

    private static readonly Color Screen = Color.Bytes(33, 43, 66), Topic = Color.Bytes(255, 214, 110), Date = Color.Bytes(176, 190, 220);

    public static ContactSupport Build(Node layer)
    {
        var panel = PopupFrame.Build<ContactSupport>(layer, "Contact support", Height, Width);
        panel.Rect.Place((World.Width - Width) / 2, Top, Width, Height);
        Lay.Words(panel.Node, StringTable.Get("letter_title"), Padding, Padding, 900, 84, 72, Theme.Ink, Face.Fraunces700);
        RoundButton.Build(panel.Node, "close", Width - 40 - RoundButton.Side, 40, true, color: Theme.PaperShade).Clicked += panel.Clicked_Close;
        Heading(panel, StringTable.Get("letter_words"), 176);
        Heading(panel, StringTable.Get("letter_facts"), 536);
        Heading(panel, StringTable.Get("letter_log"), 972);
        panel.Words = Field(panel);
        panel.Words.Changed += panel.WordsChanged;

        var facts = Window(panel, "Facts", FactsTop, 3 * FactHeight + 2 * FactGap, Width - Padding + 16, Theme.InkFaint);
        panel.ShowFacts = list => facts(content => ShowFacts(content, list));
        Lay.Area(panel.Node, "Screen", Padding, LogTop, Inner, LogHeight, Screen, Theme.RadiusMedium).TakesHits = false;
        var log = Window(panel, "Log", LogTop + Frame, LogHeight - 2 * Frame, Width - Padding - 14 - Mark, Color.White.Fade(0.4f));
        panel.ShowLog = topics => log(content => ShowLog(content, topics));

        panel.Where = Lay.Words(panel.Node, "", Padding, Height - Padding - 124, 660, 124, Theme.Label, Theme.InkSoft, Face.Figtree500);
        (panel.Where.Wrap, panel.Where.LineHeight, panel.Where.ShrinkTo) = (true, 44 / Theme.Label, 24);
        panel.SendButton = PushButton.Build(panel.Node, "Send", Width - Padding - 472, Height - Padding - 124, 472, Theme.Action, "mail", 124);
        panel.SendButton.Clicked += panel.Clicked_Send;
        panel.SendWords = panel.SendButton.Node.GetBelow<Text>()!;
        panel.SendWords.Size = 50;
        panel.SendSign = panel.SendButton.Node.GetBelow<Icon>()!;
        panel.Node.Active = false;
        return ContactSupport.instance = panel;
    }

    private static void Heading(ContactSupport panel, string words, float top) => Lay.Words(panel.Node, words, Padding, top, Inner, 54, 44, Theme.Ink, Face.Fraunces700);

    private static InputField Field(ContactSupport panel)
    {
        const float edge = 5, side = 32, above = 20, height = 252;
        var paper = Lay.Area(panel.Node, "What happened", Padding, 248, Inner, height, Theme.Paper, Theme.RadiusMedium);
        (paper.Border, paper.BorderWidth) = (Theme.Action, edge);
        var place = Node.At("Words", paper.Node, 0, above, Inner, height - 2 * above);
        return place.Add<InputField>(field =>
        {
            (field.Multiline, field.MaxLength, field.Padding) = (true, Platform.Letter.LongestText, side);
            (field.Words.Face, field.Words.Size, field.Words.LineHeight, field.Words.Color) = (Face.PatrickHand, 52, 64 / 52f, GameSaveManager.InkColor);
            (field.Prompt.Face, field.Prompt.Size, field.Prompt.LineHeight, field.Prompt.Value) = (Face.PatrickHand, 52, 64 / 52f, StringTable.Get("letter_prompt"));
        });
    }

    /// <summary>A part of the sheet that scrolls, with a mark that shows how far. Gives what prints into it; a print tells how high it is.</summary>
    private static Action<Func<Node, float>> Window(ContactSupport panel, string name, float top, float height, float markLeft, Color color)
    {
        var window = Node.At(name, panel.Node, Padding, top, Inner, height);
        window.Add<Mask>();
        window.Add<HitArea>();
        var content = Node.At("Content", window, 0, 0, Inner, height);
        var mark = Lay.Area(panel.Node, $"{name} seen", markLeft, top, Mark, height, color, Mark / 2);
        mark.TakesHits = false;
        var view = window.Add<ScrollView>(view => view.Content = content);
        view.Moved += _ => ShowSeen();
        return print =>
        {
            content.DestroyChildren();
            content.Rect.Place(0, 0, Inner, Math.Max(height, print(content)));
            view.StopMovement();
            ShowSeen();
        };

        void ShowSeen()
        {
            var whole = content.Rect.Height;
            mark.Node.Active = whole > height + 1;
            var seen = height * height / whole;
            mark.Rect.Place(markLeft, top + (1 - Math.Clamp(view.NormalisedY, 0, 1)) * (height - seen), Mark, seen);
        }
    }

    private static float ShowFacts(Node content, IReadOnlyList<(string Name, string Value)> facts)
    {
        const float width = (Inner - 2 * FactGap) / FactsInRow;
        for (var i = 0; i < facts.Count; i++)
        {
            var (name, value) = facts[i];
            var tile = Lay.Area(content, name, i % FactsInRow * (width + FactGap), i / FactsInRow * (FactHeight + FactGap), width, FactHeight, Theme.PaperShade, 18).Node;
            Lay.Words(tile, StringTable.Get($"letter_fact.{name}"), 24, 14, width - 48, 34, Theme.Caption, Theme.InkSoft);
            Lay.Words(tile, Text.Escape(value), 24, 48, width - 48, 42, 36, Theme.Ink, Face.Figtree700).ShrinkTo = 20;
        }
        return (facts.Count + FactsInRow - 1) / FactsInRow * (FactHeight + FactGap) - FactGap;
    }

    private static float ShowLog(Node content, IReadOnlyDictionary<string, IReadOnlyList<string>> topics)
    {
        var top = 12f;
        foreach (var (topic, lines) in topics)
        {
            Lines(topic, 32, Topic, Face.Figtree700, 1);
            top += LineHeight;
            Lines(string.Join('\n', lines.Select(static line => line[..Math.Min(DateLength, line.Length)])), 32, Date, Face.Figtree500, lines.Count);
            Lines(string.Join('\n', lines.Select(static line => line[Math.Min(DateLength + 1, line.Length)..].ReplaceLineEndings(" "))), 32 + DateWidth, Theme.OnColour, Face.Figtree500, lines.Count);
            top += lines.Count * LineHeight + 14;
        }
        return top;

        void Lines(string words, float left, Color color, Face face, int count)
        {
            var text = Lay.Words(content, words, left, top, Inner - left, count * LineHeight, 30, color, face);
            (text.Tags, text.LineHeight) = (false, LineHeight / 30);
        }
    }
}
