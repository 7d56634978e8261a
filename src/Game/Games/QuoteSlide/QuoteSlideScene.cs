/*
 * Puts the quote slide screen together on a game desk: the game, the screen that refers to it, the
 * notice of a wrong solution and the board. Build hands the game its notice before
 * SlideDesk.Furnish lays out the rest, while the miniature is left to SlideDesk and gets no notice
 * here.
 */
using Gridwise.Games.Slides;

namespace Gridwise.Games.QuoteSlide;

/// <summary>The screen of quote slides.</summary>
public static class QuoteSlideScene
{
    private const float Top = 214, Height = 1570, NoticeTop = 1772, NoticeWidth = 900, NoticeHeight = 80;

    public static QuoteSlideScreen Build(Node parent)
    {
        var desk = GameDesk.Build(parent, "Quote slide");
        var game = desk.Add<QuoteSlideGame>();
        var screen = desk.Add<QuoteSlideScreen>(screen => screen.Game = game);
        game.notTheCorrectSolution = Notice(desk);
        SlideDesk.Furnish(desk, game, new QuoteSlideBoard(), Top, Height);
        return screen;
    }

    /// <summary>The view that draws tiles.</summary>
    public static QuoteSlideGame BuildMiniature(Node parent) =>
        SlideDesk.BuildMiniature<QuoteSlideGame, PuzzleData_QuoteSlide>(parent, "Quote slide miniature", new() { RenderingForTexture = true }, new QuoteSlideBoard { Miniature = true });

    private static Tween Notice(Node desk)
    {
        // Half of the width that the card leaves free goes to either side, which centres it; with
        // TakesHits off, it takes no touches itself.
        var card = Lay.Card(desk, "Wrong", (World.Width - NoticeWidth) / 2, NoticeTop, NoticeWidth, NoticeHeight, Theme.RadiusSmall);
        card.TakesHits = false;
        Lay.Words(card.Node, StringTable.Get("QuoteSlide_wrong"), 0, 0, NoticeWidth, NoticeHeight, Theme.Label, Theme.Ink, Face.Figtree600, TextAlign.Centre);
        return card.Node.Add<Tween>(tween => (tween.Duration, tween.CloseDuration, tween.ClosedAlpha) = (0.4f, 0.2f, 0));
    }
}
