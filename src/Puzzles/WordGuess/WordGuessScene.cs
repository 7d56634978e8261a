using Gridwise.Rules.WordGuess;

namespace Gridwise.Puzzles.WordGuess;

/// <summary>The screen of the word-guessing game: the lines, what their colors mean, and a keyboard.</summary>
public static class WordGuessScene
{
    private const float LinesTop = 226;
    private const float LinesHeight = 1110;
    private const float LegendTop = 1350;
    private const float LegendHeight = 96;
    private const float KeysTop = 1462;
    private const float KeyWidth = 118;
    private const float KeyHeight = 124;
    private const float KeyGap = 15;
    private const float RowStep = 137;
    private const float LetterSize = 60;
    private const float TileSide = WordGuessGame.TileSide;

    /// <summary>The distance between two entries of the legend, and the measures within each entry.</summary>
    private const float BetweenEntries = 64;
    private const float MarkSide = 56;
    private const float MarkGap = 18;

    /// <summary>The maximum enlargement on the wide sheet, for lines of short words.</summary>
    private const float LargestWide = 1.25f;

    private static readonly string[] Rows = ["QWERTYUIOP", "ASDFGHJKL", "ZXCVBNM"];

    public static WordGuessScreen Build(Node parent)
    {
        var desk = GameDesk.Build(parent, "Word guess");
        var view = new Node("Lines", desk.Board);
        view.Rect.Attach(new(0.5f, 1), new(0.5f), new(0, -LinesTop - LinesHeight / 2), new(WordGuessBoard.Width, LinesHeight));
        var lines = Node.At("Board", view, 0, 0, WordGuessBoard.Width, LinesHeight);
        var game = desk.Node.Add(new WordGuessGame { Board = lines.Add<WordGuessBoard>() });
        desk.Printed = () => WideDesk.Around(game.Board.PrintedIn(view.Rect.Size), 1, LargestWide);
        var screen = desk.Node.Add(new WordGuessScreen { Game = game });

        game.Board.Clicked += game.Clicked_Cell;
        game.scrollRect = view.Add<ScrollView>(scroll => scroll.Content = lines);
        game.InputBlocker = GameDesk.Blocker(view);

        BelowLines(desk, game);
        game.keyboardContainer = Node.At("Keyboard", desk.Column, 0, KeysTop, World.Width, 3 * RowStep);
        game.keyboardLetters = Keyboard(game.keyboardContainer, game);
        Found(desk, game);
        game.Helpers =
        [
            game.helpButton_HelpMe = GameDesk.Helper(
                desk,
                0,
                1,
                StringTable.Get("WordGuess_helpme"),
                "wand",
                "HelperCost",
                Transactions.Helper.Help,
                "helpme",
                game.Clicked_HelpMe
            ),
        ];
        return screen;
    }

    /// <summary>Creates the legend, and the button that replaces it when a line is full.</summary>
    private static void BelowLines(WideDesk desk, WordGuessGame game)
    {
        const float height = 104;
        const float width = 640;
        const float heightInColumn = 64;
        const float keysGap = 28;
        var place = Node.At("Legend or button", desk.Column, 0, LegendTop - 4, World.Width, height);
        var legend = game.keyColors = Legend(place);
        game.submitButton = PushButton.Build(place, StringTable.Get("WordGuess_submit"), (World.Width - width) / 2, 0, width, Theme.Action, height: height);
        game.submitButton.TakesFocus = false;
        game.submitButton.Clicked += game.Clicked_Submit;
        game.submitButtonText = game.submitButton.Node.GetBelow<Text>();
        place.Add(
            new CustomColumnPart
            {
                InColumn = (room, _) =>
                {
                    // Distribute the entries over the whole width.
                    var entries = legend.Children.Sum(static entry => MarkSide + MarkGap + entry.GetBelow<Text>()!.PreferredWidth);
                    LayLegend(0, room, heightInColumn, (room - entries) / (legend.Children.Count - 1));
                    game.submitButton.Rect.Place((room - width) / 2, heightInColumn - height, width, height);
                    return heightInColumn + keysGap;
                },
                OnPage = () =>
                {
                    LayLegend(4, World.Width, LegendHeight, BetweenEntries);
                    game.submitButton.Rect.Place((World.Width - width) / 2, 0, width, height);
                },
            }
        );

        void LayLegend(float top, float room, float high, float between)
        {
            legend.Rect.Place(0, top, room, high);
            legend.Get<HorizontalGroup>()!.Spacing = between;
        }
    }

    /// <summary>Creates the message for a solved puzzle. It is below the last guess, or in place of the keys.</summary>
    private static void Found(WideDesk desk, WordGuessGame game)
    {
        const float topInColumn = 420;
        const float heightInColumn = 560;
        var (words, top) = (Lay.Words(desk.Column, "", 0, 0, 0, 0, Theme.Title, Theme.Ink, Face.Fraunces700, TextAlign.Centre), KeysTop);
        words.Wrap = true;
        game.foundText = words;
        game.LayFound = foot =>
        {
            top = LinesTop + LinesHeight / 2 + foot;
            if (!desk.IsWide)
                LayOnPage();
        };
        words.Node.Add(
            new CustomColumnPart
            {
                InColumn = (_, _) =>
                {
                    words.Rect.Place(WideDesk.ColumnLeft, topInColumn, WideDesk.ColumnWidth, heightInColumn);
                    return 0;
                },
                OnPage = LayOnPage,
            }
        );

        void LayOnPage() => words.Rect.Place(Theme.Margin, top, World.Width - 2 * Theme.Margin, GameDesk.HelpersTop - top);
    }

    /// <summary>Creates the view that draws the puzzle's miniature for page tiles.</summary>
    public static WordGuessGame BuildMiniature(Node parent)
    {
        var node = Node.At("Word guess miniature", parent, 0, 0, TileSide, TileSide);
        node.Active = false;
        node.Add<Panel>();
        var board = new Node("Board", node);
        var sign = Node.Filling("Sign", node);
        // The text is above the icon, as an event's badge covers the lower right corner.
        const float side = 60;
        var icon = Node.At("Icon", sign, side, 450, TileSide - 2 * side, 480).Add<WordGuessIcon>();
        return node.Add(
            new WordGuessGame
            {
                RenderingForTexture = true,
                Board = board.Add<WordGuessBoard>(),
                wordGuessIcon = sign,
                wordGuessIconImage = icon,
                wordGuessIconText = Lay.Words(sign, "", 0, 130, TileSide, 180, 150, Theme.Ink, Face.Figtree700, TextAlign.Centre),
            }
        );
    }

    private static List<WordGuessLetterButton> Keyboard(Node board, WordGuessGame game)
    {
        const float widthInColumn = 99.6f;
        const float heightInColumn = 152;
        const float gapInColumn = 12;
        const float letterInColumn = 64;
        var keys = new List<WordGuessLetterButton>();
        foreach (var letter in Rows.SelectMany(static row => row))
        {
            var node = new Node($"Key {letter}", board);
            var key = node.Add(new WordGuessLetterButton { AssignedLetter = letter });
            node.Add<Button>(button =>
            {
                button.Target = key;
                button.TakesFocus = false;
            });
            key.Button.Clicked += () => game.Clicked_EnterLetter(letter);
            keys.Add(key);
        }
        board.Add(
            new CustomColumnPart
            {
                InColumn = (width, _) =>
                {
                    LayRows(width, widthInColumn, heightInColumn, gapInColumn, heightInColumn + WideDesk.Gap, letterInColumn);
                    return 3 * (heightInColumn + WideDesk.Gap) - WideDesk.Gap;
                },
                OnPage = LayOnPage,
            }
        );
        LayOnPage();
        return keys;

        void LayOnPage() => LayRows(World.Width, KeyWidth, KeyHeight, KeyGap, RowStep, LetterSize);

        void LayRows(float room, float width, float height, float gap, float step, float size)
        {
            var next = 0;
            foreach (var (row, letters) in Rows.Index())
            {
                var left = (room - letters.Length * (width + gap) + gap) / 2;
                for (var place = 0; place < letters.Length; place++)
                {
                    var key = keys[next++];
                    key.Rect.Place(left + place * (width + gap), row * step, width, height);
                    key.LetterSize = size;
                }
            }
        }
    }

    /// <summary>Creates the legend for the colours and icons.</summary>
    private static Node Legend(Node place)
    {
        const float side = MarkSide;
        var legend = Node.At("Legend", place, 0, 4, World.Width, LegendHeight);
        legend.Add<HorizontalGroup>(group =>
        {
            group.Align = Align.MiddleCentre;
            group.Spacing = BetweenEntries;
            group.GivesWidth = true;
        });
        foreach (var (mark, words) in new[] { (GuessMark.Right, "right"), (GuessMark.Elsewhere, "elsewhere"), (GuessMark.Absent, "absent") })
        {
            var entry = Node.At(words, legend, 0, 0, 100, side);
            entry.Add<HorizontalGroup>(group =>
            {
                group.Align = Align.MiddleLeft;
                group.Spacing = MarkGap;
                group.GivesWidth = true;
            });
            var square = Node.At("Mark", entry, 0, 0, side, side);
            square.Add<LayoutItem>(item => item.PreferredWidth = side);
            square.Add<Shape>(shape =>
                shape.Paint = (painter, size) =>
                {
                    painter.Canvas.DrawRoundRect(0, 0, side, side, 10, 10, painter.Fill(WordGuessColors.Of(mark)));
                    WordGuessColors.PaintSign(painter, mark, side / 2, side / 2, 1.3f);
                }
            );
            Lay.Words(entry, StringTable.Get($"WordGuess_{words}"), 0, 0, 10, side, Theme.Label, Theme.Ink);
        }
        return legend;
    }
}
