namespace Gridwise.Scenes;

/// <summary>Builds the popup for a gift. It only has the lines that the gift needs, and its height is adjusted to them.</summary>
public static class GiftScene
{
    private const float Width = PopupFrame.Width;
    private const float Padding = Theme.PopupPadding;
    private const float Inner = Width - 2 * Padding;
    private const float Present = 160;
    private const float LinesTop = 306;
    private const float Tallest = 1760;
    private const float Gap = 24;
    private const float SumHeight = 144;
    private const float CardWidth = 256;
    private const float CardHeight = 214;
    private const float CardGap = 20;
    private const float LineHeight = 54;
    private const int CardsInRow = 3;
    private const int MostLines = 8;

    public static HelpshiftGiftedPopup Build(Node layer)
    {
        var panel = PopupFrame.Build<HelpshiftGiftedPopup>(layer, "Gift", 1324);
        Lay.Glyph(panel.Node, "present", (Width - Present) / 2, 48, Present);
        PopupFrame.Title(panel, StringTable.Get("gift_title"), 218);
        var window = Node.At("Window", panel.Node, 0, LinesTop, Width, 100);
        window.Add<Mask>();
        window.Add<HitArea>();
        var lines = Node.At("Lines", window, 0, 0, Width, 100);
        var view = window.Add<ScrollView>(view => view.Content = lines);
        window.Add(new ScrollFade { View = view, Ground = Theme.Paper });
        var collect = PopupFrame.Buttons(panel, (StringTable.Get("button_collect"), Theme.Collect, panel.Clicked_Continue))[0];
        var restore = PopupFrame.Buttons(
            panel,
            (StringTable.Get("button_later"), Theme.PaperShade, panel.Clicked_Later),
            (StringTable.Get("account_restore"), Theme.Action, panel.Clicked_Restore)
        );
        // Don't let Enter press this button, as it replaces the player's save.
        restore[1].AnswersEnter = false;
        panel.Print = gift =>
        {
            lines.DestroyChildren();
            var whole = Print(panel, lines, gift);
            // Scroll if there are too many lines.
            var seen = Math.Min(whole, PopupFrame.AtMost(Tallest) - LinesTop - PushButton.Height - Padding);
            lines.Rect.Place(0, 0, Width, whole);
            window.Rect.Place(0, LinesTop, Width, seen);
            view.StopMovement();
            var foot = LinesTop + seen + (whole > seen ? Gap : 0);
            collect.Node.Active = !gift.RestoresSave;
            collect.Rect.Place(Padding, foot, Inner, PushButton.Height);
            for (var i = 0; i < restore.Length; i++)
            {
                restore[i].Node.Active = gift.RestoresSave;
                restore[i].Rect.Place(Padding + i * (Inner + CardGap) / 2, foot, (Inner - CardGap) / 2, PushButton.Height);
            }
            PopupFrame.Place(panel, foot + PushButton.Height + Padding);
        };
        panel.Node.Active = false;
        return HelpshiftGiftedPopup.instance = panel;
    }

    /// <summary>Builds the popup that explains how an earlier save is restored.</summary>
    public static Firebase_RestoreBackup_Popup BuildRestore(Node layer)
    {
        var panel = PopupFrame.Build<Firebase_RestoreBackup_Popup>(layer, "Earlier game", 760);
        PopupFrame.Title(panel, StringTable.Get("restore_title"));
        panel.messageTM = PopupFrame.Paragraph(panel, "", 170, 420);
        (panel.messageTM.Align, panel.messageTM.VerticalAlign) = (TextAlign.Left, TextVerticalAlign.Top);
        panel.continueButton = PopupFrame.Buttons(panel, (StringTable.Get("button_continue"), Theme.Action, panel.ContinuePressed))[0];
        panel.Node.Active = false;
        return Firebase_RestoreBackup_Popup.instance = panel;
    }

    /// <summary>Adds the lines for a gift. Returns their height.</summary>
    private static float Print(HelpshiftGiftedPopup panel, Node lines, HelpshiftAttachmentObject gift)
    {
        var top = Gap;
        if (!string.IsNullOrWhiteSpace(gift.text))
            top = Letter(lines, gift.text, gift.sender ?? StringTable.Get("gift_desk"), top) + Gap;
        panel.GiftedCoins = panel.GiftedTokens = lines;
        if (gift.RestoresSave)
        {
            var words = Lay.Words(
                lines,
                gift.RestoredDay is { } day ? StringTable.Get("gift_restore.day", StringTable.Date(day, "dddd, MMMM d")) : StringTable.Get("gift_restore"),
                Padding,
                top,
                Inner,
                2 * LineHeight,
                Theme.Label,
                Theme.InkSoft,
                align: TextAlign.Centre
            );
            (words.Wrap, words.LineHeight) = (true, LineHeight / Theme.Label);
            return top + 2 * LineHeight + Padding;
        }
        if (gift.addCoins + gift.addTokens > 0)
        {
            var both = gift.addCoins > 0 && gift.addTokens > 0;
            if (gift.addCoins > 0)
                panel.GiftedCoins = Sum(lines, "coin", StringTable.Count("bonus_coins", gift.addCoins), Padding, top, both);
            if (gift.addTokens > 0)
                panel.GiftedTokens = Sum(
                    lines,
                    "token",
                    StringTable.Count("bonus_tokens", gift.addTokens),
                    both ? Padding + (Inner + CardGap) / 2 : Padding,
                    top,
                    both
                );
            top += SumHeight + 32;
        }
        foreach (var extra in Extras(gift))
        {
            Lay.Words(lines, extra, Padding, top, Inner, 54, Theme.Label, Theme.InkSoft, align: TextAlign.Centre);
            top += 54;
        }
        if (Extras(gift).Any())
            top += 12;
        if (gift.bonusCards is { Count: > 0 } cards)
            top = Cards(lines, cards, gift.addCoins + gift.addTokens > 0, top);
        return top + Padding;
    }

    private static float Letter(Node lines, string words, string sender, float top)
    {
        const float side = 40;
        const float above = 32;
        var paper = Lay.Area(lines, "Letter", Padding, top, Inner, 100, Theme.PaperShade, Theme.RadiusMedium);
        var window = Node.At("Words", paper.Node, side, above, Inner - 2 * side, 100);
        window.Add<Mask>();
        window.Add<HitArea>();
        var text = Lay.Words(window, words, 0, 0, Inner - 2 * side, 100, Theme.Body, Theme.Ink, Face.Figtree500);
        text.Tags = false;
        text.Wrap = true;
        text.LineHeight = LineHeight / Theme.Body;
        text.VerticalAlign = TextVerticalAlign.Top;
        var whole = text.PreferredHeight(Inner - 2 * side);
        var seen = Math.Min(whole, MostLines * LineHeight);
        text.Rect.Place(0, 0, Inner - 2 * side, whole);
        window.Rect.Place(side, above, Inner - 2 * side, seen);
        if (whole > seen)
            window.Add<ScrollView>(view => view.Content = text.Node);
        Lay.Words(paper.Node, sender, side, above + seen + 20, Inner - 2 * side, 44, Theme.Label, Theme.InkSoft);
        var height = seen + 2 * above + 64;
        paper.Rect.Place(Padding, top, Inner, height);
        return top + height;
    }

    private static Node Sum(Node lines, string sign, string words, float left, float top, bool isHalf)
    {
        var tile = Lay.Area(lines, words, left, top, isHalf ? (Inner - CardGap) / 2 : Inner, SumHeight, Theme.Page, Theme.RadiusMedium).Node;
        var row = Node.Filling("Row", tile);
        row.Add<HorizontalGroup>(static group => (group.Align, group.GivesWidth, group.Spacing) = (Align.MiddleCentre, true, 20));
        Lay.RowGlyph(row, sign, 88);
        Lay.Words(row, words, 0, 0, 10, 60, 48, Theme.Ink, Face.Figtree700);
        return tile;
    }

    private static IEnumerable<string> Extras(HelpshiftAttachmentObject gift)
    {
        if (gift.disableBanners)
            yield return StringTable.Get("gift_banners");
        if (gift.disableInterstitials)
            yield return StringTable.Get("gift_adverts");
        if (gift.recomputeAchievements)
            yield return StringTable.Get("gift_recompute");
        if (gift.unlockIssues is { Count: > 0 } issues)
            yield return StringTable.Count("gift_issues", issues.Count);
    }

    private static float Cards(Node lines, List<string> cards, bool hasMore, float top)
    {
        Lay.Words(
            lines,
            StringTable.Count(hasMore ? "gift_also" : "gift_cards", cards.Count),
            Padding,
            top,
            Inner,
            44,
            Theme.Label,
            Theme.InkSoft,
            align: TextAlign.Centre
        );
        top += 60;
        for (var i = 0; i < cards.Count; i++)
        {
            var (row, inRow) = (i / CardsInRow, Math.Min(CardsInRow, cards.Count - i / CardsInRow * CardsInRow));
            var left = (Width - inRow * CardWidth - (inRow - 1) * CardGap) / 2 + i % CardsInRow * (CardWidth + CardGap);
            var card = SuggestionsScene.BonusCard(lines);
            card.Configure(cards[i], false);
            card.button.Node.Active = false;
            card.Rect.Place(left, top + row * (CardHeight + CardGap), CardWidth, CardHeight);
        }
        return top + (cards.Count + CardsInRow - 1) / CardsInRow * (CardHeight + CardGap) - CardGap;
    }
}
