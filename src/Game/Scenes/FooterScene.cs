using Gridwise.Events.Scenes;

namespace Gridwise.Scenes;

/// <summary>Builds the middle of the footer, between the arrows.</summary>
public static class FooterScene
{
    private const float Height = 100;
    private const float PillHeight = 104;

    /// <summary>Builds the footer. Returns the places for the issue's name, cover and progress, which the page's screen fills.</summary>
    public static (Text Name, RawImage Cover, Shape Progress) Build(Node foot, float left, float top)
    {
        const float coverWidth = 66;
        const float coverHeight = 92;
        var width = World.Width - 2 * left;
        var middle = Node.At("Footer", foot, left, top, width, Height);

        var issue = Row(middle, "Issue");
        var cover = Node.At("Cover", issue.Node, 0, 0, coverWidth, coverHeight);
        cover.Add<LayoutItem>(item => item.PreferredWidth = coverWidth);
        cover.Add<Mask>().Radius = 8;
        var picture = cover.Add<RawImage>(image => image.TakesHits = false);
        var name = Lay.Words(issue.Node, "", 0, 0, 10, Height, Theme.Heading, Theme.Ink, Face.Fraunces700);

        const float disc = 2 * HUBSpecialIssue.MarkRadius;
        var progress = Node.At("Progress", issue.Node, 0, 0, disc, disc);
        progress.Add<LayoutItem>(item => item.PreferredWidth = disc);
        var mark = progress.Add<Shape>(shape => (shape.TakesHits, shape.Reach) = (false, 16));

        var puzzle = Row(middle, "Puzzle");
        var icon = Lay.RowGlyph(puzzle.Node, "", 64, Theme.Ink);
        var type = Lay.Words(puzzle.Node, "", 0, 0, 10, Height, Theme.Heading, Theme.Ink, Face.Fraunces700);
        var number = Lay.Words(puzzle.Node, "", 0, 0, 10, Height, 44, Theme.InkSoft);
        var difficulty = Lay.RowGlyph(puzzle.Node, "", 56, Color.White);

        var running = Row(middle, "Event");
        var title = Lay.Words(running.Node, "", 0, 0, 10, Height, Theme.Heading, Theme.Ink, Face.Fraunces700);
        var pieces = Lay.Words(running.Node, "", 0, 0, 10, Height, Theme.Label, Theme.InkSoft);
        Lay.RowGlyph(running.Node, "clock", 48, Theme.InkSoft);
        var time = Lay.Words(running.Node, "", 0, 0, 10, Height, Theme.Label, Theme.Ink);
        // A long title may leave little space for the others.
        (title.ShrinkTo, pieces.ShrinkTo, time.ShrinkTo) = (40, 26, 26);
        var (toEvent, drawn) = EventCard(running.Node);

        var tutorial = Part(middle, "Tutorial");
        var ground = Lay.Area(tutorial.Node, "Pill", 24, (Height - PillHeight) / 2, width - 48, PillHeight, Theme.Chosen, 44);
        ground.TakesHits = false;
        var pill = ground.Node;
        var message = Lay.Words(pill, "", 36, 6, width - 120, PillHeight - 12, Theme.Label, Theme.Ink, align: TextAlign.Centre);
        (message.Wrap, message.ShrinkTo, message.LineHeight) = (true, 26, 1.15f);

        middle.Add(
            new Footer
            {
                issuePanel = issue,
                activePuzzlePanel = puzzle,
                tutorialPanel = tutorial,
                activeEventPanel = running,
                activeEventTitle = title,
                activeEventTilesRemaining = pieces,
                activeEventTimeRemaining = time,
                activeEventPieces = drawn,
                toActiveEvent = toEvent,
                activePuzzleIcon = icon,
                activePuzzleType = type,
                activePuzzleNumber = number,
                activePuzzleDifficulty = difficulty,
                tutorialMessage = message,
                tutorialTeletypeMessage = message.Node.Add<cwAutoTeletype>(),
                tutorialPulseMessage = pill.Add<cwAutoWobble>(wobble =>
                {
                    wobble.leftAngle = 0;
                    wobble.rightAngle = 0;
                    wobble.largeScale = 1.02f;
                    wobble.Enabled = false;
                }),
            }
        );
        return (name, picture, mark);
    }

    /// <summary>Makes this part a button that leads to the event, and puts a card behind it, which only the wide sheet shows.</summary>
    private static (Button ToEvent, Node Pieces) EventCard(Node running)
    {
        var card = Lay.Area(running, "Card", 0, 0, 10, 10, Color.White, Theme.RadiusLarge);
        card.Gradient = Gradient.Down(EventCardScene.Purple, Color.Bytes(96, 66, 146));
        card.TakesHits = false;
        running.Add<HitArea>();
        var toEvent = running.Add<Button>(button => button.Target = card);
        toEvent.Clicked += static () => GameState.instance?.GotoHUB(HUBMode.Challenges);
        card.Node.Add<LayoutItem>(static item => item.Ignored = true);
        card.Node.ToBack();
        card.Node.Active = false;
        return (toEvent, Node.At("Pieces", card.Node, 32, 28, PageHead.Width - 64, 128));
    }

    /// <summary>Places the footer. On the wide sheet, it is a card for the event or the tutorial: the issue's name is between the arrows there,
    /// and games have their own header.</summary>
    public static void Place(Footer footer, bool isWide, float left, float top)
    {
        const float cardTop = 1006;
        const float inset = 32;
        // If there is an advert, it takes the lower half.
        var isLow = BannerStrip.Instance is { Node.Active: true };
        var cardHeight = isLow ? 160 : 342;
        var lineTop = cardHeight - 72;
        if (isWide)
            footer.Rect.Place(PageHead.Left, cardTop, PageHead.Width, cardHeight);
        else
            footer.Rect.Place(left, top, World.Width - 2 * left, Height);
        footer.issuePanel.Node.Active = footer.activePuzzlePanel.Node.Active = !isWide;

        var (title, pieces, time) = (footer.activeEventTitle, footer.activeEventTilesRemaining, footer.activeEventTimeRemaining);
        var running = footer.activeEventPanel.Node;
        var (card, clock) = (running.Children[0], running.GetAllBelow<Icon>()[0]);
        card.Active = isWide;
        running.Get<HorizontalGroup>()!.Enabled = !isWide;
        (title.Color, pieces.Color, clock.Color, time.Color) = isWide
            ? (Theme.OnColour, Theme.OnColour, Theme.OnColour, Theme.OnColour)
            : (Theme.Ink, Theme.InkSoft, Theme.InkSoft, Theme.Ink);
        title.Wrap = isWide;
        footer.WriteFound();
        if (isWide)
        {
            card.Rect.Fill();
            footer.activeEventPieces.Active = !isLow;
            title.Rect.Place(inset, isLow ? 16 : 164, PageHead.Width - 2 * inset, isLow ? 72 : 100);
            pieces.Rect.Place(inset, lineTop, 272, 44);
            clock.Rect.Place(PageHead.Width - inset - 180, lineTop + 2, 40, 40);
            time.Rect.Place(PageHead.Width - inset - 132, lineTop, 132, 44);
        }
        else
        {
            // This may have been hidden on the wide sheet, where a special issue's column has no space for it.
            running.Active = true;
            foreach (var words in new[] { title, pieces, time })
                words.Rect.Place(0, 0, 10, Height);
            clock.Rect.Place(0, 0, 48, 48);
        }

        var (message, pill) = (footer.tutorialMessage, footer.tutorialPulseMessage.Rect);
        message.Size = isWide ? 44 : Theme.Label;
        if (isWide)
            pill.Place(0, 0, PageHead.Width, cardHeight);
        else
            pill.Place(24, (Height - PillHeight) / 2, footer.Rect.Width - 48, PillHeight);
        message.Rect.Place(isWide ? inset : 36, isWide ? 20 : 6, pill.Width - (isWide ? 2 * inset : 72), pill.Height - (isWide ? 40 : 12));
    }

    /// <summary>Builds the event's piece that can be won in a game, with a short text.
    /// It covers the game's title, or on the wide sheet the helpers, which aren't needed at the beginning.</summary>
    public static void BuildEventTile(Node parent, Footer footer)
    {
        const float side = 92;
        const float onPage = 146;
        const float helpersEdge = 8;
        var sheet = SheetLayer.Build("Event's piece", parent);
        var pill = Lay.Area(sheet.Node, "Piece to win", 0, 0, 10, 10, EventCardScene.Purple, Theme.RadiusMedium);
        footer.activeEventTilePanel = pill.Node.Add<Tween>(tween => (tween.Duration, tween.ClosedAlpha) = (0.5f, 0));
        footer.activeEventTilePanel.Set(false);
        footer.activeEventTilePanel.CloseDone += () => pill.Node.Active = false;
        pill.Node.Active = false;
        footer.activeEventTileLocator = Node.At("Piece", pill.Node, 0, 0, 10, 10);
        footer.activeEventTileMessage = Lay.Words(pill.Node, "", 0, 0, 10, 10, Theme.Label, Theme.OnColour);
        sheet.LayoutChanged += LayOut;
        LayOut();

        void LayOut()
        {
            if (WideSheet.IsShown)
                pill.Rect.Place(WideDesk.ColumnLeft, WideDesk.HelpersTop, WideDesk.ColumnWidth, WideDesk.HelpersHeight + helpersEdge);
            else
                pill.Rect.Place(176, (Theme.HeaderHeight - onPage) / 2, 664, onPage);
            var (width, height) = (pill.Rect.Width, pill.Rect.Height);
            var margin = (height - side) / 2;
            footer.activeEventTileLocator.Rect.Place(margin + 8, margin, side, side);
            footer.activeEventTileMessage.Rect.Place(side + 2 * margin + 20, 0, width - side - 3 * margin - 20, height);
        }
    }

    private static Tween Part(Node middle, string name) => Node.Filling(name, middle).Add<Tween>(tween => (tween.Duration, tween.ClosedAlpha) = (0.5f, 0));

    private static Tween Row(Node middle, string name)
    {
        var part = Part(middle, name);
        part.Node.Add<HorizontalGroup>(group =>
        {
            group.Align = Align.MiddleCentre;
            group.GivesWidth = true;
            group.Spacing = 28;
            group.Padding = new(20, 0, 20, 0);
        });
        return part;
    }
}
