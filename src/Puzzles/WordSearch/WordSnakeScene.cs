namespace Gridwise.Puzzles.WordSearch;

/// <summary>The screen of the word snake.</summary>
public static class WordSnakeScene
{
    private const float Left = 105;
    private const float Top = 226;
    private const float Width = 1326;
    private const float Height = 1320;
    private const float ListTop = 1576;
    private const float ListHeight = 284;
    private const float Padding = 48;
    private const float Foot = 14;

    public static Wordsearch Build(Node parent)
    {
        var desk = GameDesk.Build(parent, "Word snake");
        var game = desk.Node.Add(new WordSnakeGame { Board = new() });
        var screen = desk.Node.Add(new Wordsearch(PuzzleType.WordSearch_Snake) { Game = game });
        var paper = Lay.Card(desk.Board, "Letters", Left, Top, Width, Height, 18).Node;
        (game.Zoom, game.Touch) = GameDesk.Zoomed(Node.At("View", paper, 0, 0, Width, Height), game.Board);
        game.InputBlocker = GameDesk.Blocker(game.Zoom.Node);
        game.List = List(desk);
        game.Helpers =
        [
            game.helpButton_RevealEndLetter = Helper(
                0,
                "next.word",
                "bulb",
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
        ];
        return screen;

        HelpButton Helper(int place, string name, string sign, string costKey, Transactions.Helper kind, Action pressed) =>
            GameDesk.Helper(desk, place, 2, StringTable.Of(PuzzleType.WordSearch_Snake, name), sign, costKey, kind, name, pressed);
    }

    private static SnakeList List(WideDesk desk)
    {
        var place = Node.At("List", desk.Column, Left, ListTop, Width, ListHeight);
        var papers = (Lay.Card(place, "Letters' paper", 0, 0, 0, 0, 18), Lay.Card(place, "Words' paper", 0, 0, 0, 0, 18));
        var list = new Node("Words", place).Add(new SnakeList { Papers = papers });
        place.Add(
            new CustomColumnPart
            {
                IsRead = true,
                InColumn = list.LayInColumn,
                OnPage = LayOnPage,
            }
        );
        LayOnPage();
        return list;

        void LayOnPage() => list.LayOnPage(Width, ListHeight, Padding, Foot);
    }

    /// <summary>Creates the view that draws the puzzle's miniature for page tiles.</summary>
    public static WordSnakeGame BuildMiniature(Node parent)
    {
        var node = Node.At("Word snake miniature", parent, 0, 0, Width, Width);
        node.Active = false;
        node.Add<Panel>();
        var title = GameDesk.TileTitle(node);
        var board = Node.At("Board", node, 0, GameDesk.TileTitleHeight, Width, Width - GameDesk.TileTitleHeight).Add(new WordSnakeBoard { Miniature = true });
        return node.Add(
            new WordSnakeGame
            {
                RenderingForTexture = true,
                Board = board,
                TitleRenTex = title,
            }
        );
    }
}
