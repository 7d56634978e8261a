using System.Numerics;

namespace Gridwise.Scenes;

/// <summary>Builds the sheet that follows the reward if the puzzle was a suggestion.</summary>
public static class SuggestionCompletedScene
{
    private const float Width = 1240;
    private const float Height = 1440;
    private const float TicketWidth = Width - 2 * Theme.PopupPadding;
    private const float TicketHeight = 180;
    private const float StubWidth = 180;
    private const float RingSide = 420;
    private const float RingTop = 420;

    public static SuggestionCompleted Build(Node layer)
    {
        var cover = Node.Filling("Suggestion completed", layer);
        Lay.Dim(cover);
        cover.Active = false;
        var skip = cover.Add<Button>(button => (button.Tints, button.TakesFocus) = (Tints.None, false));
        var sheet = Lay.Area(WidePlace.Layer(cover), "Sheet", (World.Width - Width) / 2, 300, Width, Height, Theme.Paper, Theme.RadiusLarge);
        (sheet.Shadow, sheet.ShadowBlur, sheet.ShadowOffset) = (Theme.PopupShadow, 90, new Vector2(0, -30));
        sheet.Node.Add(WidePlace.InMiddle(300 + Height / 2, Height));
        Lay.Words(sheet.Node, StringTable.Get("suggestion_completed"), 0, 52, Width, 84, 68, Theme.Ink, Face.Fraunces700, TextAlign.Centre);

        var panel = cover.Add<SuggestionCompleted>(panel =>
        {
            panel.Sheet = sheet.Node.Add<Tween>(tween => (tween.Duration, tween.ClosedAlpha, tween.ClosedScale) = (Theme.PanelTime, 0, new Vector2(0.6f)));
            panel.Done = Ticket(sheet.Node, 176, Theme.Right);
            var tick = Lay.Area(panel.Done.Node, "Tick", TicketWidth - 136, 42, 96, 96, Theme.Done, 48);
            Lay.Glyph(tick.Node, "tick", 18, 18, 60, Theme.Ink);
            panel.Tick = tick.Node;
            Prize(panel, sheet.Node);
            var after = Node.Filling("After", sheet.Node);
            panel.NewGroup = after.Add<CanvasGroup>();
            panel.New = Ticket(after, 1026, Theme.Action);
            Lay.Words(panel.New.Node, StringTable.Get("suggestion_next"), 0, -66, TicketWidth, 50, Theme.Body, Theme.InkSoft);
            Lay.Glyph(panel.New.Node, "right", TicketWidth - 84, 62, 56, Theme.InkFaint);
            panel.bonusCards = SuggestionsScene.BonusCards(after, Theme.PopupPadding, 0, Width - Theme.PopupPadding);
            panel.continueButton = PushButton.Build(
                sheet.Node,
                StringTable.Get("button_continue"),
                (Width - 560) / 2,
                Height - Theme.PopupPadding - PushButton.Height,
                560,
                Theme.Action
            );
            panel.continueButton.AnswersEnter = true;
            panel.continueButton.Rect.Attach(
                new Vector2(0.5f, 0),
                new Vector2(0.5f, 0),
                new Vector2(0, Theme.PopupPadding),
                new Vector2(560, PushButton.Height)
            );
        });
        skip.Clicked += panel.Clicked_Skip;
        panel.New.Node.Add<Button>().Clicked += panel.Clicked_New;
        panel.useNowButton.Clicked += panel.Clicked_UseNow;
        panel.continueButton.Clicked += panel.Clicked_Continue;
        return panel;
    }

    /// <summary>Adds a ring with fifteen arcs around a present, and the bonus card that comes out of it.</summary>
    private static void Prize(SuggestionCompleted panel, Node sheet)
    {
        const float left = (Width - RingSide) / 2;
        var ring = Node.At("Ring", sheet, left, RingTop, RingSide, RingSide).Add<Ring>(ring => (ring.Thickness, ring.TakesHits) = (44, false));
        panel.Burst = Node.At("Burst", sheet, left, RingTop, RingSide, RingSide)
            .Add<ParticleBurst>(burst => (burst.Colors, burst.PieceSize) = ([Theme.Done, Theme.Chosen, Theme.Going, Theme.Action], 26));
        panel.Present = Lay.Glyph(sheet, "present", left + 115, RingTop + 105, 190).Node;
        var words = Lay.Words(sheet, "", 0, RingTop + RingSide + 16, Width, 50, Theme.Body, Theme.InkSoft, align: TextAlign.Centre);
        panel.Progress = ring.Node.Add<CircularProgress>(progress =>
            (progress.Fill, progress.autoShake, progress.Words) = (ring, SuggestionsScene.Shaking(ring), words)
        );
        // The card covers the whole ring.
        var card = Lay.Card(sheet, "Bonus card", (Width - 620) / 2, RingTop - 10, 620, 436, Theme.RadiusLarge);
        panel.Card = card.Node;
        var track = Lay.Area(card.Node, "Time left", 70, 312, 480, 24, Theme.Track, 12);
        panel.giftcard = card.Node.Add<GiftCard>(gift =>
        {
            gift.Sign = Lay.Glyph(card.Node, "", 250, 40, 120, Theme.Done);
            gift.Description = Lay.Words(card.Node, "", 20, 172, 580, 100, 40, Theme.Ink, Face.Figtree700, TextAlign.Centre);
            (gift.timeRemaining_Bar, gift.BarFill) = (track.Node, Lay.Area(track.Node, "Left", 0, 0, 480, 24, Theme.Right, 12));
            gift.timeRemaining_Text = Lay.Words(card.Node, "", 20, 348, 580, 44, Theme.Label, Theme.InkSoft, align: TextAlign.Centre);
        });
        panel.useNowButton = PushButton.Build(card.Node, StringTable.Get("bonus_use"), 150, 300, 320, Theme.Collect, height: 92);
    }

    private static SuggestionTicket Ticket(Node sheet, float top, Color stub)
    {
        var ticket = Lay.Area(sheet, "Ticket", Theme.PopupPadding, top, TicketWidth, TicketHeight, Theme.PaperShade, Theme.RadiusMedium);
        var end = Lay.Area(ticket.Node, "Stub", 0, 0, StubWidth, TicketHeight, stub, Theme.RadiusMedium);
        end.TakesHits = false;
        var words = Lay.Words(ticket.Node, "", StubWidth + 36, 0, TicketWidth - StubWidth - 190, TicketHeight, Theme.Label, Theme.Ink);
        (words.Wrap, words.ShrinkTo, words.LineHeight) = (true, 28, 1.25f);
        var sign = Lay.Glyph(end.Node, "", 44, 44, 92, Theme.OnColour);
        return ticket.Node.Add<SuggestionTicket>(all => (all.Stub, all.Sign, all.Words) = (end, sign, words));
    }
}
