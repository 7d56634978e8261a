using System.Numerics;

namespace Gridwise.Scenes;

/// <summary>Builds the popups before a puzzle, for unlocking or replaying it, and for choosing the difficulty.</summary>
public static class PuzzlePopupScene
{
    private const float Width = PopupFrame.Width;
    private const float Tallest = 1144;
    private const float Desk = 448;
    private const float Picture = 400;

    public static T Build<T>(Node layer, string name)
        where T : PuzzlePopup, new()
    {
        var panel = PopupFrame.Build<T>(layer, name, Tallest);
        panel.Rect.AnchorMin = panel.Rect.AnchorMax = new Vector2(0.5f, 1);
        panel.Rect.X = 0;
        panel.Header = PopupFrame.Title(panel, "", 44);
        panel.payOptions = Node.Filling("Pay", panel.Node);
        panel.difficultyOptions = Node.Filling("Difficulties", panel.Node);
        Offer(panel);
        Missing(panel);
        Buttons(panel);
        Difficulties(panel);
        Event(panel);
        return panel;
    }

    /// <summary>Adds an event's badge at the corner, and an outline around the popup.</summary>
    private static void Event(PuzzlePopup panel)
    {
        const float line = 10;
        panel.eventOutline = Node.Filling("Event", panel.Node)
            .Add<Shape>(outline =>
                (outline.TakesHits, outline.Paint) = (false, static (painter, size) =>
                    painter.Canvas.DrawRoundRect(
                        line / 2,
                        line / 2,
                        size.Width - line,
                        size.Height - line,
                        Theme.RadiusLarge - line / 2,
                        Theme.RadiusLarge - line / 2,
                        painter.Stroke(Theme.Event, line)
                    )
                )
            );
        panel.eventIcon = Node.At("Event badge", panel.Node, Width - EventBadge.Side * 0.75f, -EventBadge.Side * 0.25f, EventBadge.Side, EventBadge.Side);
        panel.eventOutline.Node.Active = panel.eventIcon.Active = false;
    }

    private static void Offer(PuzzlePopup panel)
    {
        var desk = Lay.Area(panel.payOptions, "Desk", 0, 152, Width, Desk, Theme.Page).Node;
        desk.Add<Mask>();
        var line = Color.White.Fade(0.55f);
        for (var x = 10f; x < Width; x += 56)
            Lay.Area(desk, "Line", x, 0, 3, Desk, line);
        for (var y = 26f; y < Desk; y += 56)
            Lay.Area(desk, "Line", 0, y, Width, 3, line);
        var card = Lay.Card(desk, "Miniature", 0, 0, Picture, Picture, 7).Node;
        card.Rect.Attach(new Vector2(0.5f), new Vector2(0.5f), Vector2.Zero, new Vector2(Picture));
        panel.PuzzleImage = Node.At("Picture", card, 0, 0, Picture, Picture).Add<RawImage>();
        panel.PuzzleImage.Rect.Fill();
        var price = Lay.Area(card, "Price", 0, 0, 184, 88, Theme.Ink, 44).Node;
        price.Rect.Attach(new Vector2(1, 0), Vector2.Zero, new Vector2(-76, 14), new Vector2(184, 88));
        Lay.Glyph(price, "token", 14, 12, 64);
        panel.TokenCostAmount = Lay.Words(price, "", 90, 0, 80, 88, 48, Theme.OnColour, Face.Figtree700);
    }

    private static void Missing(PuzzlePopup panel)
    {
        var about = Lay.Words(
            panel.payOptions,
            StringTable.Get("pop_tokens"),
            Theme.PopupPadding,
            622,
            Width - 2 * Theme.PopupPadding,
            110,
            Theme.Label,
            Theme.InkSoft,
            align: TextAlign.Centre
        );
        about.Wrap = true;
        panel.AboutTokens = about.Node;
        panel.NotEnoughTokens = Node.At("Missing", panel.payOptions, 0, 630, Width, 140);
        var row = Node.At("Marks", panel.NotEnoughTokens, 0, 0, Width, 56);
        row.Add<HorizontalGroup>(group =>
        {
            group.Spacing = 8;
            group.Align = Align.MiddleCentre;
        });
        panel.TokenMarks = [.. Enumerable.Range(0, 10).Select(_ => Lay.Glyph(row, "token", 0, 0, 56))];
        panel.AmountRequiredText = Lay.Words(panel.NotEnoughTokens, "", 0, 66, Width, 56, Theme.Body, Theme.Ink, align: TextAlign.Centre);
    }

    private static void Buttons(PuzzlePopup panel)
    {
        const float side = 168;
        const float gap = 20;
        const float main = Width - 2 * Theme.PopupPadding - 2 * (side + gap);
        var row = Node.At("Buttons", panel.payOptions, 0, 0, Width, PushButton.Height);
        row.Rect.Attach(Vector2.Zero, Vector2.Zero, new Vector2(0, Theme.PopupPadding), new Vector2(Width, PushButton.Height));
        PushButton.Build(row, StringTable.Get("button_no"), Theme.PopupPadding, 0, side, Theme.PaperShade).Clicked += panel.NoButtonPressed;

        var play = PushButton.Build(row, "", Theme.PopupPadding + side + gap, 0, main, Theme.Action);
        play.Clicked += panel.YesButtonPressed;
        play.AnswersEnter = true;
        play.Node.Name = "Play";
        var words = play.Node.Find("Row")!;
        var playFor = Lay.Words(words, StringTable.Get("pop_play"), 0, 0, 10, 64, 50, Theme.OnColour, Face.Figtree700);
        panel.PlayPriceSign = Lay.RowGlyph(words, "token", 64).Node;
        panel.PlayPrice = Lay.Words(words, "", 0, 0, 10, 64, 50, Theme.OnColour, Face.Figtree700);
        (panel.Button_Play, panel.PlayGround, panel.PlayWords) = (play.Node, play.Node.Get<Panel>()!, [playFor, panel.PlayPrice]);

        panel.Button_VisitStore = Store(Theme.Action);
        panel.Button_VisitStore_Below = Store(Theme.ActionPale);
        PushButton.Build(row, "", Width - Theme.PopupPadding - side, 0, side, Theme.PaperShade, "help").Clicked += panel.InstructionsButtonPressed;
        // An advert has its own line. If there is one, Enter starts it and doesn't spend tokens; so its button has the bright colour.
        const float line = -PushButton.Height - gap;
        const float whole = Width - 2 * Theme.PopupPadding;
        panel.Watch = EarnButton.Build(row, "", Theme.PopupPadding, line, whole, "video", "token");
        panel.Watch.Button.Clicked += panel.WatchPressed;
        panel.Watch.Button.AnswersEnter = true;
        var sponsored = PushButton.Build(row, StringTable.Get("pop_show.play"), Theme.PopupPadding, line, whole, Theme.Action, "video");
        sponsored.Clicked += panel.SponsoredPressed;
        sponsored.AnswersEnter = true;
        panel.Button_Sponsored = sponsored.Node;

        Node Store(Color color)
        {
            var store = PushButton.Build(row, StringTable.Get("pop_visit"), Theme.PopupPadding + side + gap, 0, main, color);
            store.Clicked += panel.VisitStorePressed;
            store.AnswersEnter = true;
            return store.Node;
        }
    }

    private static void Difficulties(PuzzlePopup panel)
    {
        panel.difficultyOptions.Add<ArrowList>().RowsGoOn = false;
        panel.Easy = Choice(panel, 0, "easy", StringTable.Get("button_easy"), panel.DifficultyEasyPressed);
        panel.Medium = Choice(panel, 1, "medium", StringTable.Get("button_medium"), panel.DifficultyMediumPressed);
        panel.Hard = Choice(panel, 2, "hard", StringTable.Get("button_hard"), panel.DifficultyHardPressed);
        var about = Lay.Words(
            panel.difficultyOptions,
            StringTable.Get("pop_levels"),
            Theme.PopupPadding,
            756,
            Width - 2 * Theme.PopupPadding,
            150,
            Theme.Label,
            Theme.InkSoft,
            align: TextAlign.Centre
        );
        about.Wrap = true;
        panel.AboutLevels = about.Node;
        var no = PushButton.Build(panel.difficultyOptions, StringTable.Get("button_later"), 330, 788, 260, Theme.PaperShade, height: 92);
        no.Rect.Attach(new Vector2(0.5f, 0), new Vector2(0.5f, 0), new Vector2(0, 40), new Vector2(260, 92));
        no.Clicked += panel.NoButtonPressed;
        OutOfCoins(panel);
    }

    /// <summary>Covers the difficulties with the number of missing coins, and a button to the currency panel.</summary>
    private static void OutOfCoins(PuzzlePopup panel)
    {
        const float inner = Width - 2 * Theme.PopupPadding;
        const float gap = 20;
        const float button = (inner - gap) / 2;
        var sheet = Lay.Area(panel.difficultyOptions, "Out of coins", 0, 0, 0, 0, Theme.Paper).Node;
        sheet.Rect.Fill(Theme.PopupPadding, 148, Theme.PopupPadding, 20);
        sheet.Add<CanvasGroup>();
        // Centre the message, as the popup's height depends on its difficulties.
        var message = new Node("Message", sheet);
        message.Rect.Attach(new Vector2(0.5f), new Vector2(0.5f), new Vector2(0, 107), new Vector2(inner, 378));
        Lay.Glyph(message, "coin", (inner - 200) / 2, 0, 200);
        panel.outOfCoinsRequiredText = Lay.Words(message, "", 30, 244, inner - 60, 70, Theme.Heading, Theme.Ink, Face.Fraunces700, TextAlign.Centre);
        panel.outOfCoinsAmountText = Lay.Words(message, "", 30, 328, inner - 60, 50, Theme.Body, Theme.InkSoft, align: TextAlign.Centre);
        var buttons = new Node("Buttons", sheet);
        buttons.Rect.Attach(Vector2.Zero, Vector2.Zero, new Vector2(0, 36), new Vector2(inner, PushButton.Height));
        PushButton.Build(buttons, StringTable.Get("button_no"), 0, 0, button, Theme.PaperShade).Clicked += panel.DontVisitStorePressed;
        PushButton.Build(buttons, StringTable.Get("pop_visit_coins"), button + gap, 0, button, Theme.Action).Clicked += panel.VisitStoreCoinsPressed;
        panel.outOfCoins = sheet.Add<Tween>(tween => (tween.Duration, tween.ClosedAlpha, tween.ClosedScale) = (Theme.Fade, 0, new Vector2(0.9f)));
        panel.outOfCoins.CloseDone += () => sheet.Active = false;
        sheet.Active = false;
    }

    private static DifficultyChoice Choice(PuzzlePopup panel, int index, string sign, string words, Action pressed)
    {
        const float width = 256;
        const float height = 560;
        const float gap = 20;
        var card = Lay.Area(panel.difficultyOptions, words, Theme.PopupPadding + index * (width + gap), 168, width, height, Theme.Page, Theme.RadiusMedium);
        card.Edge = 8;
        card.EdgeColor = Theme.ButtonEdge;
        Lay.Glyph(card.Node, sign, (width - 184) / 2, 64, 184);
        Lay.Words(card.Node, words, 0, 284, width, 60, 50, Theme.Ink, Face.Fraunces700, TextAlign.Centre);
        var pill = Lay.Area(card.Node, "Price", 14, height - 32 - 96, width - 28, 96, Theme.Paper, 48);
        pill.Node.Add<HorizontalGroup>(group =>
        {
            group.Spacing = 12;
            group.Align = Align.MiddleCentre;
            group.GivesWidth = true;
        });
        var coin = Lay.RowGlyph(pill.Node, "coin", 60).Node;
        var show = Lay.RowGlyph(pill.Node, "video", 52, Theme.Action).Node;
        var price = Lay.Words(pill.Node, "", 0, 0, 10, 96, 48, Theme.Ink, Face.Figtree700);
        var button = card.Node.Add<Button>(button => button.Target = card);
        button.Clicked += pressed;
        return card.Node.Add(
            new DifficultyChoice
            {
                Button = button,
                Pill = pill,
                Price = price,
                CoinSign = coin,
                ShowSign = show,
            }
        );
    }
}
