using Gridwise.Puzzles.Slides;

namespace Gridwise.Puzzles.QuoteSlide;

/// <summary>The screen of quote slides.</summary>
public static class QuoteSlideScene
{
    private const float Top = 214;
    private const float Height = 1570;
    private const float NoticeTop = 1772;
    private const float NoticeWidth = 900;
    private const float NoticeHeight = 80;

    public static QuoteSlideScreen Build(Node parent)
    {
        var desk = GameDesk.Build(parent, "Quote slide");
        var board = new QuoteSlideBoard();
        var game = desk.Node.Add(new QuoteSlideGame { Board = board });
        var screen = desk.Node.Add(new QuoteSlideScreen { Game = game });
        game.notTheCorrectSolution = Notice(desk);
        SlideDesk.AddParts(desk, game, Top, Height);
        desk.SheetTurned += () => board.NamesAuthor = !desk.IsWide;
        return screen;
    }

    /// <summary>Creates the view that draws the puzzle's miniature for page tiles.</summary>
    public static QuoteSlideGame BuildMiniature(Node parent) =>
        SlideDesk.BuildMiniature<QuoteSlideGame, PuzzleData_QuoteSlide>(
            parent,
            "Quote slide miniature",
            new()
            {
                RenderingForTexture = true,
                Board = new QuoteSlideBoard { Miniature = true },
            }
        );

    private static Tween Notice(WideDesk desk)
    {
        var card = Lay.Card(desk.Column, "Wrong", (World.Width - NoticeWidth) / 2, NoticeTop, NoticeWidth, NoticeHeight, Theme.RadiusSmall);
        card.TakesHits = false;
        var words = Lay.Words(
            card.Node,
            StringTable.Get("QuoteSlide_wrong"),
            0,
            0,
            NoticeWidth,
            NoticeHeight,
            Theme.Label,
            Theme.Ink,
            Face.Figtree600,
            TextAlign.Centre
        );
        card.Node.Add(
            new CustomColumnPart
            {
                // In the column, the notice is at the bottom, where there is nothing else.
                InColumn = (width, _) =>
                {
                    card.Rect.Place(WideDesk.ColumnLeft, WideDesk.HandFoot - NoticeHeight, width, NoticeHeight);
                    words.Rect.Place(0, 0, width, NoticeHeight);
                    return 0;
                },
                OnPage = () => words.Rect.Place(0, 0, NoticeWidth, NoticeHeight),
            }
        );
        return card.Node.Add<Tween>(tween => (tween.Duration, tween.CloseDuration, tween.ClosedAlpha) = (0.4f, 0.2f, 0));
    }
}
