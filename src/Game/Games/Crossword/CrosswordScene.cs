/*
 * Assembles the nodes of a crossword and wires them to a single CrosswordGame, which Build also
 * hands to the screen. Presses on the clue card, the keys, the clue lists and the helper buttons
 * call the game's handlers, and the game writes the chosen clue to the card it was given.
 * BuildMiniature makes just a board and a tile around a game, with nothing to press.
 */
using System.Numerics;
using Gridwise.Games.Letters;

namespace Gridwise.Games.Crossword;

/// <summary>The screen of the crossword.</summary>
public static class CrosswordScene
{
    private const float Side = 1236, Top = 226, Left = 105, Width = 1326;
    /// <summary>
    /// These stack below the board, which ends at 226 + 1236 = 1462: the clue card covers 1480 to
    /// 1592 and the keys 1608 to 1860. Moving one means checking its neighbours.
    /// </summary>
    private const float ClueTop = 1480, ClueHeight = 112, Inset = 28, KeysTop = 1608, KeysHeight = 252;
    private const int MostLetters = 16;

    public static Crossword Build(Node parent)
    {
        var desk = GameDesk.Build(parent, "Crossword");
        var game = desk.Add<CrosswordGame>();
        var screen = desk.Add<Crossword>(screen => screen.Game = game);
        game.Board = Board(desk, game);
        game.Clue = Clue(desk, game.Clicked_Clue);
        game.Keys = LetterKeys.Build<CrosswordSelectionLetter>(desk, KeysTop, KeysHeight, MostLetters, game.SelectLetterClicked);
        game.Clues = Clues(desk);
        // An across and a down word can begin in the same cell and share its number, so the
        // direction has to decide which handler gets it.
        game.Clues.Pressed += (number, across) =>
        {
            if (across) game.Clicked_AcrossClue(number);
            else game.Clicked_DownClue(number);
        };
        // Each button is kept both in a field of its own and in this list, so a new helper needs
        // both, and the 2 in each call must grow with the count.
        game.Helpers =
        [
            game.helpButton_RevealNextLetter = GameDesk.Helper(desk, 0, 2, StringTable.Get("Crossword_solve.cell"), "wand", "RevealNextLetterCost", Transactions.Helper.SolveCell, "solve.cell", game.Clicked_RevealLetter),
            game.helpButton_RemoveWrongLetters = GameDesk.Helper(desk, 1, 2, StringTable.Get("Crossword_remove.letters"), "eraser", "RemoveWrongLettersCost", Transactions.Helper.RemoveLeters, "remove.letters", game.Clicked_RemoveWrongLetters),
        ];
        return screen;
    }

    /// <summary>The view that draws tiles.</summary>
    public static CrosswordGame BuildMiniature(Node parent)
    {
        var node = Node.At("Crossword miniature", parent, 0, 0, Side, Side);
        // Switched off before any component is added, and nothing here switches it on again, so
        // the caller receives an inactive node.
        node.Active = false;
        var board = Node.At("Board", node, 0, 0, Side, Side).Add(new CrosswordBoard { Miniature = true });
        var tile = node.Add<CrosswordTile>(tile =>
        {
            tile.Board = board;
            tile.acrossClues = Node.At("Across", node, 0, 0, 0, 0).Add<CluePanel>();
            tile.downClues = Node.At("Down", node, 0, 0, 0, 0).Add<CluePanel>();
        });
        return node.Add(new CrosswordGame { RenderingForTexture = true, Board = board, Tile = tile });
    }

    private static CrosswordBoard Board(Node desk, CrosswordGame game)
    {
        var node = Node.At("Board", desk, (World.Width - Side) / 2, Top, Side, Side);
        var board = node.Add<CrosswordBoard>();
        game.Touch = node.Add<TouchBox>();
        game.Coins = Node.At("Coins", node, 0, 0, 0, 0).Add<WordCoins>();
        game.InputBlocker = GameDesk.Blocker(node);
        return board;
    }

    private static ClueCard Clue(Node desk, Action pressed)
    {
        const float sign = 44;
        var card = Lay.Card(desk, "Clue", Left, ClueTop, Width, ClueHeight, 18).Node;
        card.Add<Button>(button => button.TakesFocus = false).Clicked += pressed;
        Lay.Glyph(card, "up", Width - sign - Inset, (ClueHeight - sign) / 2, sign, Theme.InkSoft);
        return card.Add<ClueCard>(clue =>
        {
            // Room ends where the arrow begins, at 1326 - 44 - 28 = 1254. ClueCard.Show divides
            // it: a title 100 wide makes a tab of 156, and the clue runs from 184 to 1226, which
            // leaves 28 before the arrow.
            clue.Room = Width - sign - Inset;
            clue.Tab = Lay.Area(card, "Number", 0, 0, 100, ClueHeight, Theme.Chosen, 18);
            // Only the corners it shares with its card are round.
            var straight = Lay.Area(clue.Tab.Node, "Edge", 0, 0, 50, ClueHeight, Theme.Chosen);
            // Hung from the tab's right edge, so that it stays there when ClueCard.Show fits the
            // tab to its title.
            straight.Rect.Hang(Vector2.One, Vector2.One, default, new Vector2(50, ClueHeight));
            clue.ClueTitle = Lay.Words(clue.Tab.Node, "", 28, 0, 300, ClueHeight, 38, Theme.Ink, Face.Figtree700);
            clue.ClueText = Lay.Words(card, "", 28, 0, Width - 56, ClueHeight, 44, Theme.Ink);
            clue.ClueText.Wrap = true;
            clue.ClueText.ShrinkTo = 34;
        });
    }

    /// <summary>The lists lie over the clue and the keys.</summary>
    private static ClueSheet Clues(Node desk)
    {
        // Two columns with three insets: (1326 - 84) / 2 = 621, so the second begins at 677 and
        // ends 28 before the card's edge.
        const float column = (Width - 3 * Inset) / 2, head = 70;
        var card = Lay.Card(desk, "Clues", Left, ClueTop, Width, KeysTop + KeysHeight - ClueTop + 6, 18).Node;
        Lay.Words(card, StringTable.Get("Crossword_across"), Inset, 0, column, head, 44, Theme.Ink, Face.Fraunces700);
        Lay.Words(card, StringTable.Get("Crossword_down"), 2 * Inset + column, 0, column, head, 44, Theme.Ink, Face.Fraunces700);
        Lay.Words(card, StringTable.Get("Crossword_touch"), 2 * Inset + column, 0, column, head, 32, Theme.InkSoft, align: TextAlign.Right);
        return card.Add<ClueSheet>(clues =>
        {
            (clues.Across, clues.Down, clues.NewLine) = (List("Across", Inset), List("Down", 2 * Inset + column), Line);
        });

        ScrollView List(string name, float left)
        {
            var view = Node.At(name, card, left, head, column, card.Rect.Height - head - 8);
            var content = new Node("Lines", view);
            // The width must be right from the start, since lines take theirs from it. The height
            // of 100 is provisional: ClueSheet.Fill replaces it with the sum of its lines.
            content.Rect.Hang(new(0, 1), new(0, 1), default, new(column, 100));
            return view.Add<ScrollView>(scroll => scroll.Content = content);
        }
    }

    private static ClueLine Line(Node list, Action pressed)
    {
        const float size = 37, numberRoom = 66;
        // The height is provisional too. ClueLine.Write measures the wrapped words and adds the
        // padding twice, so words 80 high give a line of 98.
        var ground = Lay.Area(list, "Clue", 0, 0, list.Rect.Width, size, Theme.Paper, 10);
        ground.Node.Add<Button>(button => button.TakesFocus = false).Clicked += pressed;
        var number = Lay.Words(ground.Node, "", 0, ClueSheet.Padding, numberRoom - 14, size, size, Theme.Ink, Face.Figtree700, TextAlign.Right);
        var words = Lay.Words(ground.Node, "", numberRoom, ClueSheet.Padding, list.Rect.Width - numberRoom - ClueSheet.Padding, size, size, Theme.Ink, Face.Figtree500);
        number.VerticalAlign = words.VerticalAlign = TextVerticalAlign.Top;
        words.Wrap = true;
        // It grows downwards.
        words.Rect.Hang(new(0, 1), new(0, 1), new(numberRoom, -ClueSheet.Padding), words.Rect.Size);
        return ground.Node.Add(new ClueLine { Ground = ground, Number = number, Words = words });
    }
}
