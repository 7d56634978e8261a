using System.Numerics;
using SkiaSharp;

namespace Gridwise.Scenes;

/// <summary>Builds the suggestions on the home screen: small cards in the closed panel, tickets and bonus cards in the open one.</summary>
public static class SuggestionsScene
{
    public const float BonusHeight = 292;

    private const float PrizeWidth = 200;
    private const float RingSide = 190;
    private const float Edge = 28;
    private const float BonusLeft = 358;
    private const float BonusTop = 116;
    private const float BonusWidth = 250;
    private const float BonusStep = 266.6f;

    public static HUBChallenges Build(HUBPanel panel)
    {
        var sheet = panel.Node;
        Lay.Words(sheet, StringTable.Get("suggestion_all"), 40, 24, 700, 60, Theme.Heading, Theme.OnColour, Face.Fraunces700);
        var window = Node.Filling("Cards", sheet);
        window.Add<Mask>();
        var cards = new Node("List", window) { FirstOnTop = true };
        cards.Add<ArrowList>();
        var scroller = window.Add<ScrollView>(scroll => (scroll.Content, scroll.ByHand) = (cards, false));
        window.Add(new ScrollFade { View = scroller, Ground = HomeScene.SuggestionsGround });
        var challenges = sheet.Add(
            new HUBChallenges
            {
                panel = panel,
                MakeCard = () => Ticket(cards),
                Scroller = scroller,
                Strip = SKRect.Create(36, 100, 1144, HUBTicket.SmallSize.Y),
                List = SKRect.Create(32, 426, 1376, 720),
                todo_Progress = Prize(sheet),
                PrizePlace = new Vector2(1204, 44),
                PrizeOpenPlace = new Vector2(82, 140),
                PrizeOpenScale = 1.24f,
                hubBonusCards = BonusCards(panel.OpenContent, BonusLeft, BonusTop, HUBScreen.PanelWidth - BonusLeft),
            }
        );
        challenges.hubBonusCards.bonusBrief = Brief(panel);
        return challenges;
    }

    /// <summary>Adds the number of bonus cards to the closed panel.</summary>
    private static Text Brief(HUBPanel panel)
    {
        const float width = 420;
        const float right = 1180;
        var brief = Lay.Words(panel.Node, "", right - width, 6, width, 88, 26, Theme.OnColour.Fade(0.86f), align: TextAlign.Right);
        brief.LineHeight = 1.08f;
        panel.ClosedContent = brief.Node;
        return brief;
    }

    private static CircularProgress Prize(Node sheet)
    {
        const float left = (PrizeWidth - RingSide) / 2;
        const float present = 104;
        var prize = Node.At("Prize", sheet, 0, 0, PrizeWidth, 244);
        var ring = Node.At("Ring", prize, left, left, RingSide, RingSide).Add<Ring>(ring => (ring.Thickness, ring.TakesHits) = (18, false));
        Lay.Glyph(prize, "present", (PrizeWidth - present) / 2, (PrizeWidth - present) / 2 - 4, present);
        var words = Lay.Words(prize, "", -20, 206, PrizeWidth + 40, 38, 30, Theme.OnColour, align: TextAlign.Centre);
        return prize.Add(
            new CircularProgress
            {
                Fill = ring,
                autoShake = Shaking(ring),
                Words = words,
                Track = Theme.OnColour.Fade(0.35f),
            }
        );
    }

    /// <summary>Adds the component that shakes a ring, by less than the angle of an arc.</summary>
    public static cwAutoShake Shaking(Ring ring) =>
        ring.Node.Add<cwAutoShake>(shake => (shake.leftAngle, shake.rightAngle, shake.largeScale, shake.Enabled) = (-7, 7, 1.06f, false));

    private static HUBSuggestion Ticket(Node parent)
    {
        const float mark = 140;
        const float markTop = 20;
        const float markRight = 108;
        const float todayMarkRight = 232;
        var ticket = new Node("Suggestion", parent);
        var ground = ticket.Add<HUBTicket>();
        ticket.Add<CanvasGroup>();
        ticket.Add<Tween>(fade => (fade.Duration, fade.ClosedAlpha) = (Theme.ScreenTime, 0)).Set(true);
        var paper = Node.At("Paper", ticket, 0, 0, 1376, HUBTicket.StubWidth);
        var card = ticket.Add(
            new HUBSuggestion
            {
                Ground = ground,
                puzzleIcon = Lay.Glyph(ticket, "", 0, 0, 92),
                Label = Lay.Words(ticket, "", 0, 0, HUBTicket.StubWidth, HUBTicket.LabelHeight, Theme.Caption, Theme.Ink, Face.Figtree700, TextAlign.Centre),
                Paper = paper.Add<CanvasGroup>(),
                description = Lay.Words(paper, "", 0, 0, 0, 0, 42, Theme.Ink),
                hubDay = Mark(todayMarkRight).Add<HUBDay>(day => (day.Look, day.TakesHits) = (DayLook.Paper, false)),
                specialIssue = Node.At("Cover", paper, 1376 - markRight - 120, markTop, 100, 140.6f)
                    .Add<HUBSpecialIssue>(cover => (cover.Plain, cover.TakesHits) = (true, false)),
                Badge = Mark(markRight).Add<LevelBadge>(badge => badge.TakesHits = false),
                Picture = Lay.Glyph(paper, "", 1376 - markRight - 120, markTop + 20, 100),
                Arrow = Lay.Glyph(paper, "right", 1376 - 32 - 56, 62, 56, Theme.InkFaint),
                PlayButton = PushButton.Build(paper, StringTable.Get("button_play"), 1376 - 28 - 158, 40, 158, Theme.Action, height: 92),
            }
        );
        card.Label.ShrinkTo = 22;
        (card.description.Wrap, card.description.LineHeight, card.description.ShrinkTo) = (true, 1.2f, 32);
        card.PlayButton.AnswersEnter = true;
        card.PlayButton.Clicked += card.Clicked_Play;
        ticket.Add<Button>(button => button.Target = ground).Clicked += card.Clicked_Card;
        return card;

        Node Mark(float right) => Node.At("Mark", paper, 1376 - right - mark, markTop, mark, mark);
    }

    /// <summary>Builds the scrolling row of the player's bonus cards.</summary>
    public static HUBBonusCards BonusCards(Node parent, float left, float top, float width)
    {
        const float height = BonusHeight + 2 * Edge;
        var view = Node.At("Bonus cards", parent, left - Edge, top - Edge, width + Edge, height);
        view.Add<ArrowList>();
        var scroller = Lay.Strip(view, width);
        var none = Node.At("None", view, Edge, Edge, 4 * BonusStep - 16, BonusHeight);
        none.Add<Panel>(panel => (panel.Color, panel.Radius, panel.TakesHits) = (Theme.OnColour.Fade(0.1f), Theme.RadiusMedium, false));
        Lay.Words(none, StringTable.Get("bonus_none"), 0, 90, 4 * BonusStep - 16, 56, Theme.Body, Theme.OnColour, Face.Figtree700, TextAlign.Centre).ShrinkTo =
            28;
        Lay.Words(none, StringTable.Get("bonus_none.how"), 0, 150, 4 * BonusStep - 16, 48, 30, Theme.OnColour.Fade(0.86f), align: TextAlign.Centre).ShrinkTo =
            20;
        return view.Add(
            new HUBBonusCards
            {
                Scroller = scroller,
                MakeCard = BonusCard,
                noBonusCard = none,
                Step = BonusStep,
                Edge = Edge,
            }
        );
    }

    public static HUBBonusCard BonusCard(Node row)
    {
        const float picture = 96;
        const float useWidth = BonusWidth - 28;
        const float useHeight = 76;
        var paper = Lay.Card(row, "Bonus card", 0, 0, BonusWidth, BonusHeight).Node;
        var use = Lay.Area(paper, "Use", 14, BonusHeight - 18 - useHeight, useWidth, useHeight, Theme.Paper, 16);
        use.EdgeColor = Theme.ButtonEdge;
        var card = paper.Add(
            new HUBBonusCard
            {
                SecondPicture = Lay.Glyph(paper, "coin", BonusWidth / 2 - picture / 2 + 24, 12, picture),
                Picture = Lay.Glyph(paper, "", (BonusWidth - picture) / 2, 12, picture),
                Title = Lay.Words(paper, "", 8, 108, BonusWidth - 16, 46, Theme.Body, Theme.Ink, Face.Figtree700, TextAlign.Centre),
                Note = Lay.Words(paper, "", 8, 152, BonusWidth - 16, 34, Theme.Caption, Theme.InkSoft, align: TextAlign.Centre),
                Number = Lay.Words(
                    Lay.Area(paper, "Number", BonusWidth - 72, -14, 82, 48, Theme.Ink, 24).Node,
                    "",
                    8,
                    0,
                    66,
                    48,
                    34,
                    Theme.OnColour,
                    Face.Figtree700,
                    TextAlign.Centre
                ),
                ButtonGround = use,
                buttonDescripton = Lay.Words(use.Node, "", 0, 0, useWidth, useHeight, 32, Theme.Ink, Face.Figtree700, TextAlign.Centre),
                buttonClock = Lay.Glyph(use.Node, "clock", 14, 18, 40, Theme.Ink),
                buttonTimeRemaining = Lay.Words(use.Node, "", 62, 0, useWidth - 66, useHeight, Theme.Caption, Theme.Ink, Face.Figtree700),
                button = use.Node.Add<Button>(button => button.Target = use),
            }
        );
        (card.Title.ShrinkTo, card.Note.ShrinkTo) = (30, 24);
        card.Number.ShrinkTo = 20;
        card.buttonTimeRemaining.LineHeight = 1.1f;
        card.buttonTimeRemaining.ShrinkTo = 24;
        card.button.Clicked += card.Clicked;
        return card;
    }
}
