using Gridwise.Puzzles.Slides;

namespace Gridwise.Puzzles.WordSlide;

/// <summary>The screen of word slides.</summary>
public static class WordSlideScene
{
    private const float Top = 380;

    public static WordSlideScreen Build(Node parent)
    {
        var desk = GameDesk.Build(parent, "Word slide");
        var game = desk.Node.Add(new WordSlideGame { Board = new WordSlideBoard() });
        var screen = desk.Node.Add(new WordSlideScreen { Game = game });
        SlideDesk.AddParts(desk, game, Top, SlideBoard.Width);
        return screen;
    }

    /// <summary>Creates the view that draws the puzzle's miniature for page tiles.</summary>
    public static WordSlideGame BuildMiniature(Node parent) =>
        SlideDesk.BuildMiniature<WordSlideGame, PuzzleData_WordSlide>(
            parent,
            "Word slide miniature",
            new()
            {
                RenderingForTexture = true,
                Board = new WordSlideBoard { Miniature = true },
            }
        );
}
