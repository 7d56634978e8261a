namespace Gridwise.Games.WordSearch;

/// <summary>The screen of the word snake.</summary>
public static class WordSnakeScene
{
    private const float Left = 105, Top = 226, Width = 1326, Height = 1320, ListTop = 1576, ListHeight = 284, Padding = 48, Foot = 14;

    public static Wordsearch Build(Node parent)
    {
        var desk = GameDesk.Build(parent, "Word snake");
        var game = desk.Add<WordSnakeGame>();
        var screen = desk.Add(new Wordsearch(PuzzleType.WordSearch_Snake) { Game = game });
        var paper = Lay.Card(desk, "Letters", Left, Top, Width, Height, 18).Node;
        (game.Zoom, game.Touch) = GameDesk.Zoomed(Node.At("View", paper, 0, 0, Width, Height), game.Board = new());
        game.InputBlocker = GameDesk.Blocker(game.Zoom.Node);
        var card = Lay.Card(desk, "List", Left, ListTop, Width, ListHeight, 18).Node;
        game.List = Node.At("Words", card, Padding, 0, Width - 2 * Padding, ListHeight - Foot).Add<SnakeList>();
        game.Helpers =
        [
            game.helpButton_RevealEndLetter = Helper(0, "next.word", "bulb", "RevealEndLetterCost", Transactions.Helper.RevealEnd, game.Clicked_RevealEndLetter),
            game.helpButton_RevealRandomWord = Helper(1, "reveal.word", "wand", "RevealNextWordCost", Transactions.Helper.RevealWord, game.Clicked_RevealRandomWord),
        ];
        return screen;

        HelpButton Helper(int place, string name, string sign, string costKey, Transactions.Helper kind, Action pressed) =>
            GameDesk.Helper(desk, place, 2, StringTable.Of(PuzzleType.WordSearch_Snake, name), sign, costKey, kind, name, pressed);
    }

    /// <summary>The view that draws tiles.</summary>
    public static WordSnakeGame BuildMiniature(Node parent)
    {
        var node = Node.At("Word snake miniature", parent, 0, 0, Width, Width);
        node.Active = false;
        node.Add<Panel>();
        var title = GameDesk.TileTitle(node);
        var board = Node.At("Board", node, 0, GameDesk.TileTitleHeight, Width, Width - GameDesk.TileTitleHeight).Add(new WordSnakeBoard { Miniature = true });
        return node.Add(new WordSnakeGame { RenderingForTexture = true, Board = board, TitleRenTex = title });
    }
}
