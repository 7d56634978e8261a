/*
 * Builds the one-clue crossword as a tree of nodes, once as a playable screen and once as an
 * inactive view for tiles. Build attaches the game to the desk and then hands it board, coins,
 * blocker, layout, keys and helpers. Both ways use Layout for the mat and the clue's picture,
 * whose sizes here are provisional: OneClueLayout places them when a puzzle is shown.
 */
using Gridwise.Games.Letters;

namespace Gridwise.Games.OneClue;

/// <summary>The screen of the crossword with one clue.</summary>
public static class OneClueScene
{
    private const float Side = 1326, WordsTop = 1528, WordsHeight = 68, KeysTop = 1608, KeysHeight = 252;
    private const int MostLetters = 14, MostInRow = 9;

    private static readonly Color Mat = Color.Bytes(214, 235, 250);

    public static OneClue Build(Node parent)
    {
        var desk = GameDesk.Build(parent, "One clue");
        var game = desk.Add<OneClueGame>();
        var screen = desk.Add<OneClue>(screen => screen.Game = game);
        var paper = Lay.Card(desk, "Picture", 0, 0, Side, Side, 18).Node;
        var board = Node.At("Board", desk, 0, 0, Side, Side);
        game.Board = board.Add(new CrosswordBoard { HasNumbers = false, LargestCell = OneClueLayout.LargestCell });
        game.Touch = board.Add<TouchBox>();
        game.Coins = Node.At("Coins", board, 0, 0, 0, 0).Add<WordCoins>();
        game.InputBlocker = GameDesk.Blocker(board);
        game.Layout = Layout(desk, paper, game.Board);
        // ShowOnDesk places Paper without a null check, so the desk's layout needs it; ShowOnTile
        // doesn't use it.
        game.Layout.Paper = paper;
        game.wordsAndLetters = Lay.Words(desk, "", 0, WordsTop, World.Width, WordsHeight, 44, Theme.Ink, align: TextAlign.Centre);
        // Makes all 14 keys at once, inactive; LetterKeys.Show later turns on as many as there are
        // letters. A click passes on the key's index, not its letter.
        game.Keys = LetterKeys.Build<CrosswordSelectionLetter>(desk, KeysTop, KeysHeight, MostLetters, game.SelectLetterClicked);
        game.Keys.MostInRow = MostInRow;
        game.Helpers =
        [
            game.helpButton_RevealNextLetter = GameDesk.Helper(desk, 0, 2, StringTable.Get("Crossword_solve.cell"), "wand", "RevealNextLetterCost", Transactions.Helper.SolveCell, "solve.cell", game.Clicked_RevealLetter),
            game.helpButton_RemoveWrongLetters = GameDesk.Helper(desk, 1, 2, StringTable.Get("Crossword_remove.letters"), "eraser", "RemoveWrongLettersCost", Transactions.Helper.RemoveLeters, "remove.letters", game.Clicked_RemoveWrongLetters),
        ];
        return screen;
    }

    /// <summary>The view that draws tiles.</summary>
    public static OneClueGame BuildMiniature(Node parent)
    {
        var node = Node.At("One clue miniature", parent, 0, 0, Side, Side);
        node.Active = false;
        node.Add<Panel>();
        var board = Node.At("Board", node, 0, 0, Side, Side).Add(new CrosswordBoard { HasNumbers = false, Miniature = true });
        // One node carries the layout and holds the picture, so the size that ShowOnTile gives it
        // spans both picture and grid.
        return node.Add(new OneClueGame { RenderingForTexture = true, Board = board, Layout = Layout(node, node, board) });
    }

    private static OneClueLayout Layout(Node node, Node picture, CrosswordBoard board)
    {
        var ground = Lay.Area(picture, "Mat", 0, 0, Side, Side, Mat);
        ground.TakesHits = false;
        // The image is a child of the mat, since PlacePicture centres it by coordinates counted
        // from the mat's corner.
        return node.Add(new OneClueLayout { Board = board, Ground = ground, imageView = Node.At("Clue", ground.Node, 0, 0, Side, Side).Add<RawImage>() });
    }
}
