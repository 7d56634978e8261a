using Gridwise.Events.Scenes;

namespace Gridwise.Scenes;

/// <summary>The middle of a page's foot, between its arrows.</summary>
public static class FooterScene
{
    private const float Height = 100, PillHeight = 104;

    /// <summary>Gives the places for the issue's name, its cover and its progress, which the page screen fills.</summary>
    public static (Text Name, RawImage Cover, Shape Progress) Build(Node foot, float left, float top)
    {
        const float coverWidth = 66, coverHeight = 92;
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
        // A long title takes the room of all.
        (title.ShrinkTo, pieces.ShrinkTo, time.ShrinkTo) = (40, 26, 26);

        var tutorial = Part(middle, "Tutorial");
        var ground = Lay.Area(tutorial.Node, "Pill", 24, (Height - PillHeight) / 2, width - 48, PillHeight, Theme.Chosen, 44);
        ground.TakesHits = false;
        var pill = ground.Node;
        var message = Lay.Words(pill, "", 36, 6, width - 120, PillHeight - 12, Theme.Label, Theme.Ink, align: TextAlign.Centre);
        (message.Wrap, message.ShrinkTo, message.LineHeight) = (true, 26, 1.15f);

        middle.Add<Footer>(footer =>
        {
            (footer.issuePanel, footer.activePuzzlePanel, footer.tutorialPanel) = (issue, puzzle, tutorial);
            (footer.activeEventPanel, footer.activeEventTitle, footer.activeEventTilesRemaining, footer.activeEventTimeRemaining) = (running, title, pieces, time);
            (footer.activePuzzleIcon, footer.activePuzzleType, footer.activePuzzleNumber, footer.activePuzzleDifficulty) = (icon, type, number, difficulty);
            footer.tutorialMessage = message;
            footer.tutorialTeletypeMessage = message.Node.Add<cwAutoTeletype>();
            footer.tutorialPulseMessage = pill.Add<cwAutoWobble>(wobble => (wobble.leftAngle, wobble.rightAngle, wobble.largeScale, wobble.Enabled) = (0, 0, 1.02f, false));
        });
        return (name, picture, mark);
    }

    /// <summary>The piece that can be won in a game, with a few words, over the game's title.</summary>
    public static void BuildEventTile(Node layer, Footer footer)
    {
        const float left = 176, width = 664, height = 146, side = 92, margin = (height - side) / 2;
        var pill = Lay.Area(layer, "Piece to win", left, (Theme.HeaderHeight - height) / 2, width, height, EventCardScene.Purple, Theme.RadiusMedium);
        pill.TakesHits = false;
        footer.activeEventTilePanel = pill.Node.Add<Tween>(tween => (tween.Duration, tween.ClosedAlpha) = (0.5f, 0));
        footer.activeEventTilePanel.Set(false);
        footer.activeEventTileLocator = Node.At("Piece", pill.Node, margin + 8, margin, side, side);
        footer.activeEventTileMessage = Lay.Words(pill.Node, "", side + 2 * margin + 20, 0, width - side - 3 * margin - 20, height, Theme.Label, Theme.OnColour);
    }

    private static Tween Part(Node middle, string name) =>
        Node.Filling(name, middle).Add<Tween>(tween => (tween.Duration, tween.ClosedAlpha) = (0.5f, 0));

    private static Tween Row(Node middle, string name)
    {
        var part = Part(middle, name);
        part.Node.Add<HorizontalGroup>(group => (group.Align, group.GivesWidth, group.Spacing, group.Padding) = (Align.MiddleCentre, true, 28, new(20, 0, 20, 0)));
        return part;
    }
}
