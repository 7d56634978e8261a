using Gridwise.Puzzles.Letters;
using SkiaSharp;

namespace Gridwise.Puzzles.OneClue;

/// <summary>The screen of the crossword with one clue.</summary>
public static class OneClueScene
{
    private const float Side = 1326;
    private const float WordsTop = 1528;
    private const float WordsHeight = 68;
    private const float OutlineWidth = 6;
    private const float KeysTop = 1608;
    private const float KeysHeight = 252;
    private const int MostLetters = 14;
    private const int MostInRow = 9;

    public static OneClue Build(Node parent)
    {
        const float frame = 16;
        var desk = GameDesk.Build(parent, "One clue");
        desk.IsLow = true;
        var picture = new Node("Picture", desk.Column);
        var paper = Lay.Card(picture, "Paper", 0, 0, 0, 0, 18);
        var board = Node.At("Board", desk.Board, 0, 0, Side, Side);
        var grid = board.Add(new CrosswordBoard { HasNumbers = false, LargestCell = OneClueLayout.LargestCell });
        desk.Printed = () => WideDesk.Around(SKRect.Inflate(grid.Area, OutlineWidth, OutlineWidth), grid.CellSide, OneClueLayout.LargestWideCell);
        var layout = desk.Node.Add(
            new OneClueLayout
            {
                Board = grid,
                Picture = picture.Add(
                    new FramedPicture
                    {
                        Paper = paper,
                        Image = Clue(picture),
                        Frame = frame,
                    }
                ),
            }
        );
        var game = desk.Node.Add(new OneClueGame { Board = grid, Layout = layout });
        var screen = desk.Node.Add(new OneClue { Game = game });
        game.Touch = board.Add<TouchBox>();
        game.Coins = Node.At("Coins", board, 0, 0, 0, 0).Add<WordCoins>();
        game.InputBlocker = GameDesk.Blocker(board);
        game.wordsAndLetters = Asked(desk);
        LetterKeys.Build<CrosswordSelectionLetter>(desk.Column, KeysTop, KeysHeight, MostLetters, game.SelectLetterClicked).MostInRow = MostInRow;
        game.AddHelpers(desk);
        return screen;
    }

    /// <summary>Creates the view that draws the puzzle's miniature for page tiles.</summary>
    public static OneClueGame BuildMiniature(Node parent)
    {
        var node = Node.At("One clue miniature", parent, 0, 0, Side, Side);
        node.Active = false;
        node.Add<Panel>();
        var picture = new Node("Picture", node);
        var board = Node.At("Board", node, 0, 0, Side, Side).Add(new CrosswordBoard { HasNumbers = false, Miniature = true });
        return node.Add(
            new OneClueGame
            {
                RenderingForTexture = true,
                Board = board,
                Layout = node.Add(
                    new OneClueLayout
                    {
                        Board = board,
                        Picture = picture.Add(
                            new FramedPicture
                            {
                                Paper = null,
                                Image = Clue(picture),
                                Frame = 0,
                            }
                        ),
                    }
                ),
            }
        );
    }

    private static RawImage Clue(Node parent) => new Node("Clue", parent).Add<RawImage>();

    private static Text Asked(WideDesk desk)
    {
        // In the column, the line has more space below it than there is between the keys.
        const float height = 64;
        const float room = 72;
        var line = Node.At("Asked", desk.Column, 0, WordsTop, World.Width, WordsHeight);
        var words = Lay.Words(line, "", 0, 0, World.Width, WordsHeight, 44, Theme.Ink, align: TextAlign.Centre);
        line.Add(
            new CustomColumnPart
            {
                InColumn = (width, _) =>
                {
                    words.Rect.Place(0, 0, width, height);
                    return room;
                },
                OnPage = () => words.Rect.Place(0, 0, World.Width, WordsHeight),
            }
        );
        return words;
    }
}
