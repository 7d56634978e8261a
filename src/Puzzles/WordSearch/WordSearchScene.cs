using Gridwise.Puzzles.Letters;

namespace Gridwise.Puzzles.WordSearch;

/// <summary>The screen of the word search.</summary>
public static class WordSearchScene
{
    public static Wordsearch Build(Node parent)
    {
        var desk = GameDesk.Build(parent, "Word search");
        var board = new WordSearchBoard();
        var (paper, zoom, touch) = Paper(desk, board);
        var list = Lay.Card(desk.Column, "List", 0, 0, 0, 0, 18).Node;
        var page = desk.Node.Add(
            new WordSearchPage
            {
                Board = board,
                List = new Node("Words", list).Add<WordList>(),
                Papers = (paper, list),
            }
        );
        list.Add(
            new CustomColumnPart
            {
                IsRead = true,
                InColumn = (_, height) => page.LayListInColumn(height),
                OnPage = page.LayListOnPage,
            }
        );
        var game = desk.Node.Add(
            new WordSearchGame
            {
                Board = board,
                Page = page,
                Zoom = zoom,
                Touch = touch,
            }
        );
        var screen = desk.Node.Add(new Wordsearch(PuzzleType.Wordsearch) { Game = game });
        game.InputBlocker = GameDesk.Blocker(zoom.Node);
        game.Coins = Node.At("Coins", board.Node, 0, 0, 0, 0).Add<WordCoins>();
        game.Helpers =
        [
            game.helpButton_RevealEndLetter = Helper(
                0,
                "reveal.end",
                "flag",
                "RevealEndLetterCost",
                Transactions.Helper.RevealEnd,
                game.Clicked_RevealEndLetter
            ),
            game.helpButton_RevealRandomWord = Helper(
                1,
                "reveal.word",
                "wand",
                "RevealNextWordCost",
                Transactions.Helper.RevealWord,
                game.Clicked_RevealRandomWord
            ),
            game.helpButton_RemoveUnusedLetters = Helper(
                2,
                "remove.unused",
                "eraser",
                "HideUnusedLettersCost",
                Transactions.Helper.RemoveLeters,
                game.Clicked_HideUnusedLetters
            ),
        ];
        var lens = new Node("Lens", desk.Board);
        lens.Rect.Pivot = new(0.5f, 0);
        lens.Rect.Size = new(2 * Magnifier.Radius, Magnifier.Radius + Magnifier.Above);
        game.magnifier = lens.Add(new Magnifier { TakesHits = false });
        lens.Active = false;
        return screen;

        HelpButton Helper(int place, string name, string sign, string costKey, Transactions.Helper kind, Action pressed) =>
            GameDesk.Helper(desk, place, 3, StringTable.Get($"Wordsearch_{name}"), sign, costKey, kind, name, pressed);
    }

    /// <summary>Creates the view that draws the puzzle's miniature for page tiles.</summary>
    public static WordSearchGame BuildMiniature(Node parent)
    {
        var node = Node.At("Word search miniature", parent, 0, 0, 0, 0);
        node.Active = false;
        node.Add<Panel>();
        var board = new Node("Board", node).Add(new WordSearchBoard { Miniature = true });
        var page = node.Add(
            new WordSearchPage
            {
                Title = GameDesk.TileTitle(node),
                Board = board,
                List = new Node("Words", node).Add<WordList>(static list => list.Smallest = 8.5f),
            }
        );
        return node.Add(
            new WordSearchGame
            {
                RenderingForTexture = true,
                Board = board,
                Page = page,
            }
        );
    }

    /// <summary>Creates the paper with the letters, which can be zoomed.</summary>
    public static (Node Paper, ScrollRectPinchZoom Zoom, TouchBox Touch) Paper(WideDesk desk, LetterBoard board)
    {
        var paper = Lay.Card(desk.Board, "Letters", 0, 0, 0, 0, 18).Node;
        var (zoom, touch) = GameDesk.Zoomed(Node.Filling("View", paper), board);
        return (paper, zoom, touch);
    }
}
