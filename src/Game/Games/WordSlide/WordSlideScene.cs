using Gridwise.Games.Slides;

namespace Gridwise.Games.WordSlide;

/// <summary>The screen of word slides.</summary>
public static class WordSlideScene
{
    private const float Top = 380;

    public static WordSlideScreen Build(Node parent)
    {
        var desk = GameDesk.Build(parent, "Word slide");
        var game = desk.Add<WordSlideGame>();
        var screen = desk.Add<WordSlideScreen>(screen => screen.Game = game);
        SlideDesk.Furnish(desk, game, new WordSlideBoard(), Top, SlideBoard.Width);
        return screen;
    }

    /// <summary>The view that draws tiles.</summary>
    public static WordSlideGame BuildMiniature(Node parent) =>
        SlideDesk.BuildMiniature<WordSlideGame, PuzzleData_WordSlide>(parent, "Word slide miniature", new() { RenderingForTexture = true }, new WordSlideBoard { Miniature = true });
}
