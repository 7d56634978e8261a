/*
 * Builds four popups for privacy: the settings, the question that confirms a revocation, the
 * question for each purpose, and the policy popup. Build creates their frames once, leaves them
 * inactive and publishes three of them through static instance fields, while the settings hold the
 * revocation question. Three get a Print delegate, which destroys the panel's children and builds
 * them anew from the current purposes or words, so references to old children don't survive a
 * print. The revocation question is built once and only its texts change. Clicks go to the panels'
 * own methods or, for the policy and the terms, to PrivacyFlow.
 */
namespace Gridwise.Scenes;

/// <summary>Builds the privacy settings, the popup that asks for each purpose, and the one that confirms revoking a purpose.</summary>
public static class PrivacyScene
{
    private const float Width = 1120;
    private const float Padding = Theme.PopupPadding;
    /// <summary>
    /// The width between the paddings, on which the cards and links of the settings base their own.
    /// </summary>
    private const float Inner = Width - 2 * Padding;

    private static readonly Color Safe = Color.Bytes(226, 240, 214);
    private static readonly Color Calm = Color.Bytes(33, 117, 156);
    private static readonly Color TickEdge = Color.Bytes(120, 132, 160);

    /// <param name="above">The layer for popups above the settings.</param>
    public static void Build(Node layer, Node above)
    {
        // The heights given to the printed popups here are only a start: each print sets a new one
        // through PopupFrame.Place, according to its content.
        var panel = PopupFrame.Build<PrivacySheet>(layer, "Privacy", 768, Width);
        panel.Print = purposes => Print(panel, purposes);
        // The revocation question goes into the layer above, since it opens over the settings and
        // would otherwise share their layer.
        panel.Question = BuildRevoke(above);
        panel.Node.Active = false;
        PrivacySheet.instance = panel;
        AskPurposes.instance = BuildQuestion(layer);
        var policy = PopupFrame.Build<PolicyPopup>(layer, "Policy", 900);
        policy.Print = (chooses, words) => PrintPolicy(policy, chooses, words);
        policy.Node.Active = false;
        PolicyPopup.instance = policy;
    }

    /// <summary>
    /// Prints one of two forms. If the player chooses, words[2] is a paragraph and there are two
    /// answers; otherwise it is a link to the terms and there is one button to accept. The list
    /// therefore needs six entries for a choice and five otherwise.
    /// </summary>
    private static void PrintPolicy(PolicyPopup panel, bool chooses, IReadOnlyList<string> words)
    {
        const float links = 464;
        const float step = 92;
        const float foot = 250;
        panel.Node.DestroyChildren();
        // Two rows of 92 below 464 and 250 for the buttons give a height of 898.
        PopupFrame.Place(panel, links + 2 * step + foot);
        PopupFrame.Head(panel, "shield", words[0], words[1]);
        if (chooses)
            PopupFrame.Paragraph(panel, words[2], links - 16, step);
        else
            Line(words[2], links).Clicked += static () => PrivacyFlow.Instance?.ShowTermsAndConditions();
        Line(words[3], links + step).Clicked += static () => PrivacyFlow.Instance?.ShowPrivacyPolicy();
        // Both answers have the same colour, so neither stands out. words[5] comes first and
        // passes false; words[4] comes second and passes true.
        if (chooses)
            PopupFrame.Buttons(
                panel,
                (words[5], Theme.ActionPale, () => panel.ChoicePressed(false)),
                (words[4], Theme.ActionPale, () => panel.ChoicePressed(true))
            );
        else
            PopupFrame.Buttons(panel, (words[4], Theme.Action, panel.AcceptPressed));

        // Makes a line of text that is itself the button, so the text has to take hits. It is 16
        // lower than the step, which keeps neighbouring lines apart.
        Button Line(string name, float top)
        {
            var line = Lay.Words(
                panel.Node,
                name,
                Padding,
                top,
                PopupFrame.Width - 2 * Padding,
                step - 16,
                Theme.Body,
                Theme.Action,
                Face.Figtree700,
                TextAlign.Centre
            );
            line.TakesHits = true;
            return line.Node.Add<Button>();
        }
    }

    /// <summary>
    /// Everything below the title lies on a page that scrolls in a window, so tops on the page are
    /// those on the panel less the head of 160. For example, the first choice is at 464 - 160 =
    /// 304.
    /// </summary>
    private static void Print(PrivacySheet panel, IReadOnlyList<Purpose> purposes)
    {
        const float head = 160;
        const float top = 436 - head;
        const float step = 440;
        const float linkStep = 148;
        // Has to be read before the children are destroyed, as the scroll view is one of them. It
        // is restored at the end, so printing again after a choice doesn't make the page jump. On
        // the first print there is no view, and 1 is used.
        var reached = panel.Node.GetBelow<ScrollView>()?.NormalisedY ?? 1;
        panel.Node.DestroyChildren();
        // With two purposes this is 276 + 2 * 440 + 2 * 148 + 36 = 1488. The second link then ends
        // at 1428, so 60 remain below it.
        var whole = top + purposes.Count * step + 2 * linkStep + 36;
        PopupFrame.Place(panel, PopupFrame.AtMost(head + whole));
        Lay.Words(panel.Node, StringTable.Get("privacy_title"), Padding, Padding, 700, 78, Theme.Title, Theme.Ink, Face.Fraunces700);
        RoundButton.Build(panel.Node, "close", Width - 40 - RoundButton.Side, 40, true, color: Theme.PaperShade).Clicked += panel.ClosePressed;
        // The window takes its height from the panel as placed, not from the content, because
        // AtMost can make the panel lower than the whole page. So PopupFrame.Place has to come
        // first.
        var window = Node.At("Window", panel.Node, 0, head, Width, panel.Rect.Height - head);
        window.Add<Mask>();
        window.Add<HitArea>();
        var page = Node.At("Page", window, 0, 0, Width, whole);
        var kept = Lay.Area(page, "Kept", Padding, 184 - head, Inner, 232, Safe, Theme.RadiusMedium);
        Lay.Glyph(kept.Node, "padlock", 36, 36, 160);
        // The text starts at 232, after the padlock with 36 on both sides (36 + 160 + 36), and
        // ends 36 before the card's right edge. Its wording depends on whether Firebase is
        // available.
        var words = Lay.Words(
            kept.Node,
            StringTable.Get(Firebase_App.Available ? "privacy_kept.server" : "privacy_kept"),
            232,
            0,
            Inner - 268,
            232,
            42,
            Theme.Ink
        );
        (words.Wrap, words.LineHeight) = (true, 1.33f);
        for (var i = 0; i < purposes.Count; i++)
            Choice(panel, page, purposes[i], 464 - head + i * step);
        // The links follow the last choice, so their tops move by 440 for each purpose.
        var links = top + purposes.Count * step;
        Link(page, "shield", StringTable.Get("privacy_policy"), links).Clicked += () => PrivacyFlow.Instance?.ShowPrivacyPolicy();
        Link(page, "file", StringTable.Get("privacy_terms"), links + linkStep).Clicked += () => PrivacyFlow.Instance?.ShowTermsAndConditions();
        var view = window.Add<ScrollView>(view => (view.Content, view.IsText) = (page, true));
        // Only now does the view have its content, to which the position applies.
        view.NormalisedY = reached;
        window.Add(new ScrollFade { View = view, Ground = Theme.Paper });
    }

    /// <summary>
    /// Draws a purpose's title and two cards below it, "on" at the left and "off" at the right. The
    /// purpose's name is part of the keys, as in "privacy_HowYouPlay.on", so a new purpose needs
    /// its texts under such keys.
    /// </summary>
    private static void Choice(PrivacySheet panel, Node page, Purpose purpose, float top)
    {
        const float gap = 20;
        const float width = (Inner - gap) / 2;
        const float height = 272;
        // Without a PrivacyFlow instance the result is null, not true, so the purpose is shown as
        // off.
        var chosen = PrivacyFlow.Instance?.IsOn(purpose) == true;
        Lay.Words(page, StringTable.Get($"privacy_{purpose}"), Padding, top, Inner, 52, 48, Theme.Ink, Face.Fraunces700);
        foreach (var on in new[] { true, false })
        {
            var name = StringTable.Get(on ? "privacy_on" : "privacy_off");
            var card = Lay.Area(
                page,
                $"{purpose} {name}",
                on ? Padding : Padding + width + gap,
                top + 78,
                width,
                height,
                on == chosen ? Theme.Chosen : Theme.PaperShade,
                Theme.RadiusMedium
            );
            // Exactly one of the two cards equals the current state and gets the tick. The tick
            // covers 32 to 88, so the name moves from 32 to 102 to make room.
            if (on == chosen)
                Lay.Glyph(card.Node, "tick", 32, 32, 56, Theme.Ink);
            Lay.Words(card.Node, name, on == chosen ? 102 : 32, 30, 200, 60, 48, Theme.Ink, Face.Figtree700);
            var words = Lay.Words(
                card.Node,
                StringTable.Get($"privacy_{purpose}{(on ? ".on" : ".off")}"),
                32,
                104,
                width - 64,
                144,
                36,
                Theme.Ink,
                Face.Figtree500
            );
            words.Wrap = true;
            words.VerticalAlign = TextVerticalAlign.Top;
            words.LineHeight = 1.28f;
            words.ShrinkTo = Theme.Caption;
            // The handler keeps this card's own value of "on". The chosen card can be clicked too,
            // so ChoicePressed also gets choices that change nothing.
            card.Node.Add<Button>(button => button.Target = card).Clicked += () => panel.ChoicePressed(purpose, on);
        }
    }

    /// <summary>
    /// The signs are centred in the height of 124: (124 - 56) / 2 = 34 and (124 - 48) / 2 = 38. The
    /// words end at Inner - 104, which is 24 before the arrow. The caller adds the click handler.
    /// </summary>
    private static Button Link(Node sheet, string sign, string words, float top)
    {
        const float height = 124;
        var row = Lay.Area(sheet, words, Padding, top, Inner, height, Theme.PaperShade, Theme.RadiusMedium);
        (row.Edge, row.EdgeColor) = (8, Theme.ButtonEdge);
        Lay.Glyph(row.Node, sign, 36, 34, 56, Theme.Action);
        Lay.Words(row.Node, words, 116, 0, Inner - 220, height, 42, Theme.Ink, Face.Figtree700);
        Lay.Glyph(row.Node, "right", Inner - 80, 38, 48, Theme.InkSoft);
        return row.Node.Add<Button>(button => button.Target = row);
    }

    private static RevokeQuestion BuildRevoke(Node layer)
    {
        const float width = 1000;
        const float height = 656;
        const float head = 176;
        var panel = PopupFrame.Build<RevokeQuestion>(layer, "End", height, width);
        // The coloured head is made higher than 176 by one corner radius, and the paper drawn next
        // covers that part. This hides its rounded lower corners, so the head ends in a straight
        // edge while its upper corners stay round. The order of the two areas matters.
        Lay.Area(panel.Node, "Head", 0, 0, width, head + Theme.RadiusLarge, Calm, Theme.RadiusLarge);
        Lay.Area(panel.Node, "Paper", 0, head, width, Theme.RadiusLarge + 4, Theme.Paper);
        panel.Title = Lay.Words(panel.Node, "", Padding, 0, width - 2 * Padding, head, 64, Theme.OnColour, Face.Fraunces700, TextAlign.Centre);
        panel.Title.ShrinkTo = 44;
        panel.Message = Lay.Words(panel.Node, "", 72, 216, width - 144, 190, 42, Theme.Ink, Face.Figtree500, TextAlign.Centre);
        (panel.Message.Wrap, panel.Message.LineHeight, panel.Message.ShrinkTo) = (true, 1.38f, Theme.Label);
        var buttons = PopupFrame.Buttons(
            panel,
            (StringTable.Get("privacy_end"), Theme.PaperShade, panel.RevokePressed),
            (StringTable.Get("privacy_keep"), Calm, panel.KeepPressed)
        );
        (panel.Revoke, panel.Keep) = (buttons[0].Node.GetBelow<Text>()!, buttons[1].Node.GetBelow<Text>()!);
        panel.Node.Active = false;
        return panel;
    }

    private static AskPurposes BuildQuestion(Node layer)
    {
        var panel = PopupFrame.Build<AskPurposes>(layer, "Purposes", 1100);
        panel.Print = purposes => PrintQuestion(panel, purposes);
        panel.Node.Active = false;
        return panel;
    }

    /// <summary>
    /// Prints a row with a tick for each purpose, then the links and the answers. With two purposes
    /// the height is 464 + 2 * 208 + 268 = 1148, and the links are at 892.
    /// </summary>
    private static void PrintQuestion(AskPurposes panel, IReadOnlyList<Purpose> purposes)
    {
        const float first = 464;
        const float step = 208;
        const float foot = 268;
        // The result is read by position, in the order of these texts: title, text, a title and a
        // text for each of two purposes, and the link's words at 6. Changing the order here breaks
        // the indices below.
        var words = PrivacyConfig.Popup.Words(
            PrivacyFlow.Instance?.Config.privacyPolicyAndTargetedAdsPopupConfig,
            StringTable.Get("privacy_ask"),
            StringTable.Get("privacy_ask.text"),
            StringTable.Get("privacy_HowYouPlay"),
            StringTable.Get("privacy_HowYouPlay.text"),
            StringTable.Get("privacy_AdsThatSuit"),
            StringTable.Get("privacy_AdsThatSuit.text"),
            StringTable.Get("privacy_policy")
        );
        panel.Node.DestroyChildren();
        PopupFrame.Place(panel, first + purposes.Count * step + foot);
        PopupFrame.Head(panel, "shield", words[0], words[1]);
        // The old toggles were destroyed with the children, so they mustn't stay in the
        // collection.
        panel.Ticks.Clear();
        // The words are found by the purpose's numeric value, not by its place in the list: value
        // 0 reads entries 2 and 3, value 1 reads 4 and 5. A value of 2 would run into the link's
        // words.
        for (var i = 0; i < purposes.Count; i++)
            panel.Ticks[purposes[i]] = Row(panel, words[2 + 2 * (int)purposes[i]], words[3 + 2 * (int)purposes[i]], first + i * step);
        var links = first + purposes.Count * step + 12;
        PolicyLink(panel, words[6], 0.3f, links, static () => PrivacyFlow.Instance?.ShowPrivacyPolicy());
        PolicyLink(panel, StringTable.Get("privacy_terms"), 0.7f, links, static () => PrivacyFlow.Instance?.ShowTermsAndConditions());
        var buttons = PopupFrame.Buttons(
            panel,
            (StringTable.Get("privacy_decline"), Theme.ActionPale, panel.DeclinePressed),
            (StringTable.Get("privacy_allow"), Theme.ActionPale, panel.AllowPressed)
        );
        // The button is new after each print, so the panel's reference, the canvas group and the
        // Enter setting have to be renewed every time.
        panel.AllowButton = buttons[1];
        panel.AllowButton.Node.Add<CanvasGroup>();
        // Don't let Enter choose one of the answers.
        panel.AllowButton.AnswersEnter = false;
    }

    /// <summary>
    /// The whole row is the toggle. The box and the mark don't take hits, so clicks on them go to
    /// the row.
    /// </summary>
    private static Toggle Row(AskPurposes panel, string title, string what, float top)
    {
        const float height = 188;
        const float tick = 76;
        var row = Lay.Area(panel.Node, title, Padding, top, PopupFrame.Width - 2 * Padding, height, Theme.PaperShade, Theme.RadiusMedium);
        var box = Lay.Area(row.Node, "Box", 32, (height - tick) / 2, tick, tick, Theme.Paper, 18);
        (box.Border, box.BorderWidth, box.TakesHits) = (TickEdge, 5, false);
        // The mark fills the box, and its glyph is its child, so the toggle shows or hides both
        // through this one node.
        var mark = Lay.Area(box.Node, "Tick", 0, 0, tick, tick, Theme.Chosen, 18);
        mark.TakesHits = false;
        Lay.Glyph(mark.Node, "tick", 10, 10, 56, Theme.Ink);
        Lay.Words(row.Node, title, 136, 22, row.Rect.Width - 168, 52, 42, Theme.Ink, Face.Figtree700);
        var text = Lay.Words(row.Node, what, 136, 76, row.Rect.Width - 168, 92, Theme.Label, Theme.InkSoft, Face.Figtree500);
        text.Wrap = true;
        text.VerticalAlign = TextVerticalAlign.Top;
        text.LineHeight = 1.3f;
        text.ShrinkTo = Theme.Caption;
        var toggle = row.Node.Add<Toggle>(toggle => (toggle.Target, toggle.Mark) = (row, mark.Node));
        // The new value is ignored here; the panel is only told that some tick has changed.
        toggle.Changed += _ => panel.TickChanged();
        return toggle;
    }

    /// <param name="middle">The link's middle, as a share of the popup's width.</param>
    private static void PolicyLink(AskPurposes panel, string words, float middle, float top, Action open)
    {
        const float width = 420;
        const float height = 48;
        // Subtracting half the width turns the middle into a left edge. The area, not just the
        // text, takes the hits, so short words are as easy to click as long ones.
        var area = Node.At(words, panel.Node, PopupFrame.Width * middle - width / 2, top, width, height);
        area.Add<HitArea>();
        var link = Lay.Words(area, words, 0, 0, width, height, 36, Theme.OnActionPale, align: TextAlign.Centre);
        // Measured from the text itself, so that the line below is as long as the words and
        // centred like them.
        var line = link.PreferredWidth;
        Lay.Area(area, "Line", (width - line) / 2, 46, line, 3, Theme.OnActionPale);
        area.Add<Button>(button => button.Target = link).Clicked += open;
    }
}
