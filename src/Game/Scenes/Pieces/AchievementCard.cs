using SkiaSharp;

namespace Gridwise.Scenes.Pieces;

/// <summary>A ladder of achievements as a card: its medal, the level's name, and the way to the next one.</summary>
public static class AchievementCard
{
    public const float Width = 670, Height = 262;

    private const float TextLeft = 216, TextWidth = Width - TextLeft - 32, MedalX = 108, MedalY = 112, MedalRadius = 84;

    private static readonly Color Soft = Color.White.Fade(0.86f);
    private static readonly SKPath Ribbons = SKPath.ParseSvgPathData("M-46 30L-64 104L-36 92L-18 112L-4 44ZM46 30L64 104L36 92L18 112L4 44Z");

    public static Achievement Build(Node parent)
    {
        var card = Lay.Area(parent, "Achievement", 0, 0, Width, Height, Theme.OnColourDark, Theme.RadiusMedium);
        var badge = Node.Filling("Badge", card.Node);
        var ribbons = Node.At("Ribbons", badge, MedalX, MedalY, 0, 0).Add<Shape>(shape => (shape.Reach, shape.Paint) = (120, static (painter, _) => painter.Canvas.DrawPath(Ribbons, painter.Fill(Theme.Action))));
        ribbons.TakesHits = false;
        Node.At("Medal", badge, MedalX - MedalRadius, MedalY - MedalRadius, 2 * MedalRadius, 2 * MedalRadius).Add<Rosette>().TakesHits = false;
        var box = Details(card.Node, out var next, out var amount);
        var row = card.Node.Add<Achievement>(row =>
        {
            row.Badge = badge.Add<CanvasGroup>();
            row.Button = card.Node.Add<Button>(button => button.Tints = Tints.None);
            row.LevelIcon = Lay.Glyph(badge, "", MedalX - 44, MedalY - 44, 88, Theme.OnGold);
            row.Title = Lay.Words(card.Node, "", TextLeft, 18, TextWidth, 34, 30, Soft);
            row.LevelDescription = Lay.Words(card.Node, "", TextLeft, 56, TextWidth, 62, 56, Theme.OnColour, Face.Fraunces700);
            row.LevelDescription.ShrinkTo = 36;
            row.ProgressBar = Node.At("Bar", card.Node, TextLeft, 132, TextWidth, 28).Add<ProgressBar>(bar => (bar.Color, bar.TakesHits) = (Theme.TrackOnColour, false));
            row.MinText = Lay.Words(card.Node, "", TextLeft, 166, 200, 36, 30, Theme.OnColour, Face.Figtree700);
            row.MaxText = Lay.Words(card.Node, "", TextLeft + TextWidth - 200, 166, 200, 36, 30, Theme.OnColour, Face.Figtree700, TextAlign.Right);
            row.Description = Lay.Words(card.Node, "", TextLeft, 208, TextWidth, 36, 32, Theme.OnColour);
            (row.nextLevel, row.nextLevelDescription, row.nextLevelAmount) = (box, next, amount);
        });
        box.Node.ToFront();
        return row;
    }

    /// <summary>Gives a card another width.</summary>
    public static void Stretch(Achievement row, float width)
    {
        var text = width - TextLeft - 32;
        row.Title.Rect.Width = row.LevelDescription.Rect.Width = row.ProgressBar.Rect.Width = row.Description.Rect.Width = text;
        foreach (var (part, top, height) in new[] { (row.Title.Rect, 18f, 34f), (row.LevelDescription.Rect, 56, 62), (row.ProgressBar.Rect, 132, 28), (row.Description.Rect, 208, 36) }) part.Place(TextLeft, top, text, height);
        row.MaxText.Rect.Place(TextLeft + text - 200, 166, 200, 36);
        var box = row.nextLevel.Rect;
        box.Place(0, 0, width, Height);
        foreach (var words in box.Node.Children) words.Rect.Place(0, -words.Rect.OffsetMax.Y, width, words.Rect.Height);
    }

    /// <summary>What the next level is called and brings, over the whole card for a moment.</summary>
    private static Tween Details(Node card, out Text next, out Text amount)
    {
        var box = Lay.Area(card, "Next level", 0, 0, Width, Height, Theme.Paper, Theme.RadiusMedium);
        box.TakesHits = false;
        Lay.Words(box.Node, StringTable.Get("ladder_card"), 0, 40, Width, 40, Theme.Label, Theme.InkSoft, align: TextAlign.Centre);
        next = Lay.Words(box.Node, "", 0, 88, Width, 70, 56, Theme.Ink, Face.Fraunces700, TextAlign.Centre);
        amount = Lay.Words(box.Node, "", 0, 172, Width, 46, Theme.Body, Theme.Ink, align: TextAlign.Centre);
        return box.Node.Add<Tween>(tween => (tween.Duration, tween.ClosedAlpha) = (0.1f, 0));
    }
}
