using System.Numerics;
using SkiaSharp;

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
    private const float CardWidth = 620;
    private const float CardPadding = 28;
    private const float ButtonWidth = (CardWidth - 2 * CardPadding - 20) / 2;
    private const float ButtonHeight = 92;
    private const float ButtonTop = 310;

    /// <summary>The seconds for which the stars fly around a won card.</summary>
    private const float StarTime = 3;

    private static readonly Gradient RayGold = Gradient.Round((0, Theme.Done.Fade(0.55f)), (1, Theme.Done.Fade(0)));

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
            BonusCard(panel, sheet.Node);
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
        panel.collectButton.Clicked += panel.Clicked_Collect;
        panel.useNowButton.Clicked += panel.Clicked_UseNow;
        panel.continueButton.Clicked += panel.Clicked_Continue;
        return panel;
    }

    /// <summary>Adds a ring with fifteen arcs around a present.</summary>
    private static void Prize(SuggestionCompleted panel, Node sheet)
    {
        const float left = (Width - RingSide) / 2;
        const float present = 190;
        const float rays = 560;
        var light = Node.At("Rays", sheet, left, RingTop, RingSide, RingSide);
        light.Add<Shape>(shape => (shape.Paint, shape.Reach, shape.TakesHits) = (PaintRays, rays - RingSide / 2, false));
        light.ToBack();
        panel.Rays = light.Add<CanvasGroup>();
        var ring = Node.At("Ring", sheet, left, RingTop, RingSide, RingSide).Add<Ring>(ring => (ring.Thickness, ring.TakesHits) = (44, false));
        panel.Sparks = Node.At("Sparks", sheet, left, RingTop, RingSide, RingSide)
            .Add<ParticleBurst>(burst => (burst.Colors, burst.PieceSize, burst.Speed) = ([Theme.Done, Theme.Chosen, Theme.Going, Theme.Action], 20, 620));
        panel.Present = Node.At("Present", sheet, left + (RingSide - present) / 2, RingTop + (RingSide - present) / 2, present, present);
        Lay.Glyph(panel.Present, "present-box", 0, 0, present);
        panel.Lid = Node.Filling("Lid", panel.Present).Add<Icon>(static lid => (lid.Picture, lid.TakesHits) = ("present-lid", false));
        var words = Lay.Words(sheet, "", 0, RingTop + RingSide + 16, Width, 50, Theme.Body, Theme.InkSoft, align: TextAlign.Centre);
        panel.Progress = ring.Node.Add(
            new CircularProgress
            {
                Fill = ring,
                autoShake = SuggestionsScene.Shaking(ring),
                Words = words,
            }
        );

        void PaintRays(Painter painter, SKSize size)
        {
            painter.Canvas.Save();
            painter.Canvas.Translate(size.Width / 2 - rays, size.Height / 2 - rays);
            SolvedCelebration.PaintRays(painter, new(rays, rays), rays, painter.Fill(RayGold, new SKSize(2 * rays, 2 * rays)));
            painter.Canvas.Restore();
        }
    }

    /// <summary>Adds the bonus card that comes out of the present. It covers the ring.</summary>
    private static void BonusCard(SuggestionCompleted panel, Node sheet)
    {
        panel.StarBurst = Node.At("Stars", sheet, (Width - RingSide) / 2, RingTop, RingSide, RingSide)
            .Add<ParticleBurst>(burst => (burst.Picture, burst.PieceSize, burst.Speed, burst.Gravity, burst.Life) = ("gold-star", 64, 560, 90, StarTime));
        panel.CardLayer = Node.Filling("Prize", sheet);
        var card = Lay.Card(panel.CardLayer, "Bonus card", (Width - CardWidth) / 2, RingTop - 10, CardWidth, 436, Theme.RadiusLarge);
        panel.Card = card.Node;
        var track = Lay.Area(card.Node, "Time left", 70, 236, CardWidth - 140, 20, Theme.Track, 10);
        panel.giftcard = card.Node.Add(
            new GiftCard
            {
                Sign = Lay.Glyph(card.Node, "", (CardWidth - 110) / 2, 22, 110, Theme.Done),
                Description = Lay.Words(card.Node, "", 20, 136, CardWidth - 40, 96, 40, Theme.Ink, Face.Figtree700, TextAlign.Centre),
                timeRemaining_Bar = track.Node,
                BarFill = Lay.Area(track.Node, "Left", 0, 0, CardWidth - 140, 20, Theme.Right, 10),
                timeRemaining_Text = Lay.Words(card.Node, "", 20, 260, CardWidth - 40, 40, Theme.Label, Theme.InkSoft, align: TextAlign.Centre),
            }
        );
        panel.collectButton = PushButton.Build(card.Node, StringTable.Get("button_collect"), 0, 0, ButtonWidth, Theme.PaperShade, height: ButtonHeight);
        panel.useNowButton = PushButton.Build(
            card.Node,
            StringTable.Get("bonus_use"),
            CardWidth - CardPadding - ButtonWidth,
            ButtonTop,
            ButtonWidth,
            Theme.Collect,
            height: ButtonHeight
        );
    }

    /// <summary>Places the button beside "Use now", or in the middle if the card can't be used now.</summary>
    public static void PlaceCollect(Button collect, bool isBeside) =>
        collect.Rect.Place(isBeside ? CardPadding : (CardWidth - ButtonWidth) / 2, ButtonTop, ButtonWidth, ButtonHeight);

    private static SuggestionTicket Ticket(Node sheet, float top, Color stub)
    {
        var ticket = Lay.Area(sheet, "Ticket", Theme.PopupPadding, top, TicketWidth, TicketHeight, Theme.PaperShade, Theme.RadiusMedium);
        var end = Lay.Area(ticket.Node, "Stub", 0, 0, StubWidth, TicketHeight, stub, Theme.RadiusMedium);
        end.TakesHits = false;
        var words = Lay.Words(ticket.Node, "", StubWidth + 36, 0, TicketWidth - StubWidth - 190, TicketHeight, Theme.Label, Theme.Ink);
        (words.Wrap, words.ShrinkTo, words.LineHeight) = (true, 28, 1.25f);
        var sign = Lay.Glyph(end.Node, "", 44, 44, 92, Theme.OnColour);
        return ticket.Node.Add(
            new SuggestionTicket
            {
                Stub = end,
                Sign = sign,
                Words = words,
            }
        );
    }
}
