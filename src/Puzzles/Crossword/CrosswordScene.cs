using System.Numerics;
using Gridwise.Puzzles.Letters;

namespace Gridwise.Puzzles.Crossword;

/// <summary>The screen of the crossword.</summary>
public static class CrosswordScene
{
    private const float Side = 1236;
    private const float Top = 226;
    private const float Left = 105;
    private const float Width = 1326;
    private const float ClueTop = 1480;
    private const float ClueHeight = 112;
    private const float Inset = 28;
    private const float KeysTop = 1608;
    private const float KeysHeight = 252;
    private const int MostLetters = 16;

    public static Crossword Build(Node parent)
    {
        var desk = GameDesk.Build(parent, "Crossword");
        desk.IsLow = true;
        var board = Node.At("Board", desk.Board, (World.Width - Side) / 2, Top, Side, Side);
        var game = desk.Node.Add(new CrosswordGame { Board = board.Add<CrosswordBoard>() });
        var screen = desk.Node.Add(new Crossword { Game = game });
        game.Touch = board.Add<TouchBox>();
        game.Coins = Node.At("Coins", board, 0, 0, 0, 0).Add<WordCoins>();
        game.InputBlocker = GameDesk.Blocker(board);
        game.Clue = Clue(desk, game.Clicked_Clue);
        LetterKeys.Build<CrosswordSelectionLetter>(desk.Column, KeysTop, KeysHeight, MostLetters, game.SelectLetterClicked);
        game.Clues = Clues(desk);
        game.Clues.Pressed += (number, across) =>
        {
            if (across)
                game.Clicked_AcrossClue(number);
            else
                game.Clicked_DownClue(number);
        };
        desk.SheetTurned += () => game.AllCluesShow(desk.IsWide || desk.IsTall);
        game.AddHelpers(desk);
        return screen;
    }

    /// <summary>Creates the view that draws the puzzle's miniature for page tiles.</summary>
    public static CrosswordGame BuildMiniature(Node parent)
    {
        var node = Node.At("Crossword miniature", parent, 0, 0, Side, Side);
        node.Active = false;
        var board = Node.At("Board", node, 0, 0, Side, Side).Add(new CrosswordBoard { Miniature = true });
        var (across, down) = (Node.At("Across", node, 0, 0, 0, 0).Add<CluePanel>(), Node.At("Down", node, 0, 0, 0, 0).Add<CluePanel>());
        var tile = node.Add(
            new CrosswordTile
            {
                Board = board,
                acrossClues = across,
                downClues = down,
            }
        );
        return node.Add(
            new CrosswordGame
            {
                RenderingForTexture = true,
                Board = board,
                Tile = tile,
            }
        );
    }

    private static ClueCard Clue(WideDesk desk, Action pressed)
    {
        const float sign = 44;
        var card = Lay.Card(desk.Column, "Clue", Left, ClueTop, Width, ClueHeight, 18).Node;
        card.Add<Button>(button => button.TakesFocus = false).Clicked += pressed;
        Lay.Glyph(card, "up", Width - sign - Inset, (ClueHeight - sign) / 2, sign, Theme.InkSoft);
        var tab = Lay.Area(card, "Number", 0, 0, 100, ClueHeight, Theme.Chosen, 18);
        // Cover the inner corners, so that only those on the card's edge are round.
        var straight = Lay.Area(tab.Node, "Edge", 0, 0, 50, ClueHeight, Theme.Chosen);
        straight.Rect.Attach(Vector2.One, Vector2.One, default, new Vector2(50, ClueHeight));
        var title = Lay.Words(tab.Node, "", 28, 0, 300, ClueHeight, 38, Theme.Ink, Face.Figtree700);
        var words = Lay.Words(card, "", 28, 0, Width - 56, ClueHeight, 44, Theme.Ink);
        words.Wrap = true;
        words.ShrinkTo = 34;
        return card.Add(
            new ClueCard
            {
                Tab = tab,
                ClueTitle = title,
                ClueText = words,
                Room = Width - sign - Inset,
            }
        );
    }

    /// <summary>Creates the lists of clues. On the page, they cover the clue and the keys.</summary>
    private static ClueSheet Clues(WideDesk desk)
    {
        const float column = (Width - 3 * Inset) / 2;
        const float head = 70;
        const float height = KeysTop + KeysHeight - ClueTop + 6;
        var card = Lay.Card(desk.Column, "Clues", Left, ClueTop, Width, height, 18).Node;
        var across = Lay.Words(card, StringTable.Get("Crossword_across"), Inset, 0, column, head, 44, Theme.Ink, Face.Fraunces700);
        var down = Lay.Words(card, StringTable.Get("Crossword_down"), 2 * Inset + column, 0, column, head, 44, Theme.Ink, Face.Fraunces700);
        var hint = Lay.Words(card, StringTable.Get("Crossword_touch"), 0, 0, 0, 0, 32, Theme.InkSoft);
        hint.ShrinkTo = 20;
        var (acrossList, downList) = (List("Across"), List("Down"));
        return card.Add(
            new ClueSheet
            {
                Across = acrossList,
                Down = downList,
                AcrossTitle = across,
                DownTitle = down,
                Hint = hint,
                LayLists = LayLists,
                NewLine = Line,
            }
        );

        ScrollView List(string name)
        {
            var view = new Node(name, card);
            var content = new Node("Lines", view);
            content.Rect.Attach(new(0, 1), new(0, 1), default, new(column, 100));
            var list = view.Add<ScrollView>(scroll => scroll.Content = content);
            view.Add(
                new ScrollFade
                {
                    View = list,
                    Ground = Theme.Paper,
                    Height = 60,
                    Radius = 0,
                }
            );
            return list;
        }

        void LayLists()
        {
            foreach (var (title, list, left) in new[] { (across, acrossList, Inset), (down, downList, 2 * Inset + column) })
            {
                title.Rect.Place(left, 0, column, head);
                title.Size = 44;
                list.Rect.Place(left, head, column, height - head - 8);
            }
            var taken = down.PreferredWidth + 20;
            hint.Rect.Place(2 * Inset + column + taken, 0, column - taken, head);
        }
    }

    private static ClueLine Line(Node list, Action pressed)
    {
        var ground = Lay.Area(list, "Clue", 0, 0, list.Rect.Width, 0, Theme.Paper, 10);
        ground.Node.Add<Button>(button => button.TakesFocus = false).Clicked += pressed;
        var number = Lay.Words(ground.Node, "", 0, 0, 0, 0, 0, Theme.Ink, Face.Figtree700);
        var words = Lay.Words(ground.Node, "", 0, 0, 0, 0, 0, Theme.Ink, Face.Figtree500);
        number.VerticalAlign = words.VerticalAlign = TextVerticalAlign.Top;
        words.Wrap = true;
        return ground.Node.Add(
            new ClueLine
            {
                Ground = ground,
                Number = number,
                Words = words,
            }
        );
    }
}
