namespace Gridwise.Scenes.Pieces;

/// <summary>Builds the card of an achievement, with its badge, the name of the level, and the progress to the next one.</summary>
public static class AchievementCard
{
    public const float Width = 670;
    public const float Height = 262;

    private const float TextLeft = 216;
    private const float TextWidth = Width - TextLeft - 32;
    private const float BadgeLeft = 8;
    private const float BadgeTop = 20;
    private const float BadgeSide = 200;

    private static readonly Color Soft = Color.White.Fade(0.86f);

    public static Achievement Build(Node parent)
    {
        var card = Lay.Area(parent, "Achievement", 0, 0, Width, Height, Theme.OnColourDark, Theme.RadiusMedium);
        var row = card.Node.Add<Achievement>(row =>
        {
            row.LevelIcon = Badge(card.Node);
            row.Button = card.Node.Add<Button>(button => button.Tints = Tints.None);
            row.Title = Lay.Words(card.Node, "", TextLeft, 18, TextWidth, 34, 30, Soft);
            row.LevelDescription = Lay.Words(card.Node, "", TextLeft, 56, TextWidth, 62, 56, Theme.OnColour, Face.Fraunces700);
            row.LevelDescription.ShrinkTo = 36;
            row.ProgressBar = Node.At("Bar", card.Node, TextLeft, 132, TextWidth, 28)
                .Add<ProgressBar>(bar => (bar.Color, bar.TakesHits) = (Theme.TrackOnColour, false));
            row.MinText = Lay.Words(card.Node, "", TextLeft, 166, 200, 36, 30, Theme.OnColour, Face.Figtree700);
            row.MaxText = Lay.Words(card.Node, "", TextLeft + TextWidth - 200, 166, 200, 36, 30, Theme.OnColour, Face.Figtree700, TextAlign.Right);
            row.Description = Lay.Words(card.Node, "", TextLeft, 208, TextWidth, 36, 32, Theme.OnColour);
            Details(card.Node, row);
        });
        return row;
    }

    /// <summary>Changes the width of a card.</summary>
    public static void Stretch(Achievement row, float width)
    {
        var text = width - TextLeft - 32;
        row.Title.Rect.Width = row.LevelDescription.Rect.Width = row.ProgressBar.Rect.Width = row.Description.Rect.Width = text;
        foreach (
            var (part, top, height) in new[]
            {
                (row.Title.Rect, 18f, 34f),
                (row.LevelDescription.Rect, 56, 62),
                (row.ProgressBar.Rect, 132, 28),
                (row.Description.Rect, 208, 36),
            }
        )
            part.Place(TextLeft, top, text, height);
        row.MaxText.Rect.Place(TextLeft + text - 200, 166, 200, 36);
        var box = row.nextLevel.Rect;
        box.Place(0, 0, width, Height);
        foreach (var words in box.Node.Children.Skip(1))
            words.Rect.Place(TextLeft, -words.Rect.OffsetMax.Y, text, words.Rect.Height);
    }

    private static LevelBadge Badge(Node parent) =>
        Node.At("Badge", parent, BadgeLeft, BadgeTop, BadgeSide, BadgeSide).Add<LevelBadge>(badge => badge.TakesHits = false);

    /// <summary>Builds the box with the name and the reward of the next level. It covers the card for a moment.</summary>
    private static void Details(Node card, Achievement row)
    {
        var box = Lay.Area(card, "Next level", 0, 0, Width, Height, Theme.Paper, Theme.RadiusMedium);
        box.TakesHits = false;
        row.nextLevelIcon = Badge(box.Node);
        Lay.Words(box.Node, StringTable.Get("ladder_card"), TextLeft, 40, TextWidth, 40, Theme.Label, Theme.InkSoft);
        row.nextLevelDescription = Lay.Words(box.Node, "", TextLeft, 88, TextWidth, 70, 56, Theme.Ink, Face.Fraunces700);
        row.nextLevelAmount = Lay.Words(box.Node, "", TextLeft, 172, TextWidth, 46, Theme.Body, Theme.Ink);
        row.nextLevelDescription.ShrinkTo = row.nextLevelAmount.ShrinkTo = 32;
        row.nextLevel = box.Node.Add<Tween>(tween => (tween.Duration, tween.ClosedAlpha) = (0.1f, 0));
    }
}
